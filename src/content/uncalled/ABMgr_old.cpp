/*
 * Shares one opened bundle among its callers by counting claims: loading finds or makes the handle
 * for a path and adds a claim, and the Unload that takes the last claim closes the bundle and
 * drops the handle from the list.
 */
#include "src/content/uncalled/ABMgr_old.h"

#include <boost/algorithm/string/predicate.hpp>

#include <algorithm>

namespace tovrik {

ABMgr_old::HandlePtr ABMgr_old::LoadABFile_Async(const std::string& file_path) {
  HandlePtr handle = GetFindHandle(file_path);
  if (!handle) {
    handle = std::make_shared<Handle_old>(file_path);
    _handle_list.push_back(handle);
  }
  ++handle->_cnt;
  return handle;
}

ABMgr_old::HandlePtr ABMgr_old::GetFindHandle(const std::string& file_path) const {
  const auto found = std::ranges::find_if(
      _handle_list, [&](const HandlePtr& handle) { return boost::iequals(handle->_file_path, file_path); });
  return found == _handle_list.end() ? nullptr : *found;
}

ABMgr_old::Handle_old::Handle_old(std::string file_path)
    : _file_path(std::move(file_path)),
      _request(Bundle::OpenAsync(FileStream::Open(_file_path), _file_path)) {}

Task ABMgr_old::Handle_old::WaitLoad() {
  const BundleRequest request = _request;  // the handle may go meanwhile
  co_await Until{[&request] { return request.IsDone(); }};
}

void ABMgr_old::Handle_old::Unload() {
  // With two claims the first call leaves 1 and returns; at zero a call does nothing, so the count
  // can't go negative.
  if (_cnt == 0 || --_cnt > 0) return;
  if (const auto bundle = GetAssetBundle()) bundle->Unload();
  // Must stay last: the list may hold the last pointer to this handle, whose members are gone
  // then.
  std::erase_if(ABMgr_old::Instance()._handle_list,
                [this](const HandlePtr& handle) { return handle.get() == this; });
}

}  // namespace tovrik
