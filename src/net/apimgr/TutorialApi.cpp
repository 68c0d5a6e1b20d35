#include "src/net/apimgr/TutorialApi.h"

#include "src/net/UserData.h"

namespace tovrik {

void ApiTutorialSaveMgr::Load() {
  ApiMgrOf::Load();
  const auto reply = Response();
  const auto& login = UserData::Instance()._userRegisterResponse;
  if (!reply || !reply->login_bonus_data || !login) return;
  login->login_bonus_data = std::move(*reply->login_bonus_data);
  reply->login_bonus_data.reset();
  if (!login->login_bonus_data.empty()) UserData::Instance().KeepLoginBonus();
}

void ApiTutorialPartialSaveMgr::Load() {
  ApiMgrOf::Load();
  const auto& locks = List(&ResponseTutorialPartialSaveModel::lock_target_param_list);
  if (!locks.empty()) UserData::Instance().IDataMgr().ITutorial().lock_target_param_list = locks;
}

}  // namespace tovrik
