/*
 * Turns the server's reply into a sorted list of the lotras that can still be bought, and checks
 * the result of a draw. OverrideLotraData changes only the stored reply, so CreateLotraData must
 * run after it before Find and the list show the new state.
 */
#include "src/economy/LotraApi.h"

#include "src/core/VekDbg.h"

#include <algorithm>

namespace tovrik {

void ApiLotraMgr::CreateLotraData(const MLotraModelMgr& rows) {
  _lotraDataList.clear();
  for (const ResponseLotraData& data : List(&ResponseLotraModel::lotra_data)) {
    const auto row = rows.Find(data.lotra_id);
    if (!row) {
      VekDbg::Log("the lotra " + std::to_string(data.lotra_id) + " isn't in the tables");
      continue;
    }
    if (IsSoldOut(row->purchases_count, data.purchases_count)) continue;
    _lotraDataList.push_back(
        std::make_shared<LotraDataModel>(LotraDataModel{.purchases_count = data.purchases_count,
                                                        .end_time = data.end_time,
                                                        .box_max_num = data.box_max_num,
                                                        .box_num = data.box_num,
                                                        .lotra_discount_list = data.lotra_discount_list,
                                                        .model = row}));
  }
  // The highest priority comes first, and the lower id among equals: priorities 5, 9, 9 with ids
  // 1, 4, 3 give the ids 3, 4, 1. The priority is widened before the minus, as the smallest int
  // has no positive counterpart.
  std::ranges::stable_sort(_lotraDataList, {}, [](const auto& lotra) {
    return std::pair(-int64_t{lotra->model->priority}, lotra->model->lotra_id);
  });
}

// None for a sold-out lotra too, since the list doesn't have it.
std::shared_ptr<ApiLotraMgr::LotraDataModel> ApiLotraMgr::Find(int lotra_id) const {
  for (const auto& lotra : _lotraDataList)
    if (lotra->model->lotra_id == lotra_id) return lotra;
  return nullptr;
}

void ApiLotraMgr::OverrideLotraData(const std::vector<ResponseLotraData>& lotra_data) {
  if (!_response) _response = std::make_shared<ResponseLotraModel>();
  Response()->lotra_data = lotra_data;
}

void ApiLotraResultMgr::Load() {
  // The base goes first, as the results checked below come from the reply.
  ApiMgrOf::Load();
  const auto& results = List(&ResponseLotraResultModel::result_data);
  const auto is_nothing = [](const ResponseLotraResultData& result) { return result.item.empty(); };
  // A single result without items fails the whole reply, even when the others have some.
  if (results.empty() || std::ranges::any_of(results, is_nothing))
    throw std::runtime_error("the draw has given nothing");
}

}  // namespace tovrik
