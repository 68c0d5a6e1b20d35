// Calls that save how far the user is in the tutorial.
#pragma once

#include "src/net/IDataMgr.h"
#include "src/net/apimgr/ApiMgrBase.h"
#include "src/net/apimgr/ResponseLoginBonusModel.h"

#include <optional>

namespace tovrik {

struct TutorialSaveData {
  int tutorial_id = 0;
  int is_skip = 0;
  BOOST_DESCRIBE_CLASS(TutorialSaveData, (), (tutorial_id, is_skip), (), ())
};

struct RequestTutorialSaveModel : RequestModelBase {
  std::optional<TutorialSaveData> tutorial_data;
  BOOST_DESCRIBE_CLASS(RequestTutorialSaveModel, (RequestModelBase), (tutorial_data), (), ())
};

struct TutorialPartialSaveData {
  int partial_category = 0;
  int tutorial_partial_id = 0;
  int is_skip = 0;
  BOOST_DESCRIBE_CLASS(TutorialPartialSaveData, (), (partial_category, tutorial_partial_id, is_skip), (), ())
};

struct RequestTutorialPartialSaveModel : RequestModelBase {
  std::optional<TutorialPartialSaveData> tutorial_partial_data;
  BOOST_DESCRIBE_CLASS(RequestTutorialPartialSaveModel, (RequestModelBase), (tutorial_partial_data), (), ())
};

struct ResponseTutorialSaveModel : ResponseModelBase {
  std::optional<std::vector<ResponseLoginBonusModel>> login_bonus_data;
  BOOST_DESCRIBE_CLASS(ResponseTutorialSaveModel, (ResponseModelBase), (login_bonus_data), (), ())
};

struct ResponseTutorialPartialSaveModel : ResponseModelBase {
  std::vector<ITutorial::TargetLockParam> lock_target_param_list;
  BOOST_DESCRIBE_CLASS(ResponseTutorialPartialSaveModel, (ResponseModelBase), (lock_target_param_list), (),
                       ())
};

// Its login bonuses replace those that are due.
class ApiTutorialSaveMgr : public ApiMgrOf<ResponseTutorialSaveModel> {
 public:
  ApiTutorialSaveMgr() : ApiMgrOf("tutorial/save", VekHttp::LoadingPanelMode::MODE_NONE) {}
  void CreateRequest(const std::optional<TutorialSaveData>& tutorial_data) {
    SetRequest(RequestTutorialSaveModel{.tutorial_data = tutorial_data});
  }

 protected:
  void Load() override;
};

// Its feature locks replace those of the user state.
class ApiTutorialPartialSaveMgr : public ApiMgrOf<ResponseTutorialPartialSaveModel> {
 public:
  ApiTutorialPartialSaveMgr() : ApiMgrOf("tutorial_partial/save", VekHttp::LoadingPanelMode::MODE_NONE) {}
  void CreateRequest(const std::optional<TutorialPartialSaveData>& tutorial_partial_data) {
    SetRequest(RequestTutorialPartialSaveModel{.tutorial_partial_data = tutorial_partial_data});
  }

 protected:
  void Load() override;
};

}  // namespace tovrik
