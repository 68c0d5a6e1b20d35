#include "src/works/ZRDataServerService.h"

#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/UtilText.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/works/GalleryService.h"
#include "src/works/ZRDioramaService.h"
#include "src/works/ZRPoseService.h"

namespace tovrik {

namespace {

std::string FilePath() {
  return VekPath::GetDataPath("UserEditDataCheckHashData.dat");
}

}  // namespace

ZRDataServerService::ZRDataServerService() {
  const auto record =
      ReadSavedRecord<UserEditDataCheckHashData>(FilePath(), "サーバとの差異確認用ハッシュ値");
  if (record)
    _user_edit_data_check_hash_data = *record;
  else
    Save();
}

Task ZRDataServerService::DifferencialCheckAndDownload() {
  const LightLoadingPanel panel;
  co_await ZRDioramaService::Instance().DifferencialCheckAndDownload();
  co_await ZRPoseService::Instance().DifferencialCheckAndDownload();
  co_await GalleryService::Instance().DifferencialCheckAndDownload();
}

void ZRDataServerService::SetHash(std::string UserEditDataCheckHashData::*kind, const std::string& hash) {
  if (Util::IsBlank(hash)) return;
  _user_edit_data_check_hash_data.*kind = hash;
  Save();
}

void ZRDataServerService::Save() const {
  WriteSavedRecord(_user_edit_data_check_hash_data, FilePath(), "サーバとの差異確認用ハッシュ値保存");
}

}  // namespace tovrik
