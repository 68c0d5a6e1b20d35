#include "src/app/tutorial/TutorialManager.h"

#include "engine/assets/Resources.h"
#include "engine/core/Template.h"
#include "src/app/PageBase.h"
#include "src/app/VekApp.h"
#include "src/app/tutorial/TutorialParams.h"
#include "src/app/tutorial/TutorialView.h"
#include "src/core/VekDbg.h"
#include "src/figure/ZRPose.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/works/WorkParams.h"
#include "src/works/WorkingDataService.h"

namespace tovrik::Tutorial {

using Script = ProjectDefine::TutorialScriptNo;

// ---- Beginning --------------------------------------------------------------------------------

void TutorialManager::Startup(int tutorial_id, const std::vector<TutorialPartial>& tutorial_partial_list) {
  _tutorial_partial_list = tutorial_partial_list;
  SetupTutorialMain(tutorial_id);
  SetupTutorialPartial();
}

void TutorialManager::SetupTutorialMain(int tutorial_id) {
  if (tutorial_id < 0) return;
  MTutorialModelMgr table;
  table.Load();
  _m_tutorial_model_list = table.GetList();
  _tutorial_index = GetIndex(tutorial_id);
  if (_tutorial_index < 0)
    return VekDbg::LogFormat("There is no tutorial step {0}.", {std::to_string(tutorial_id)});
  _is_tutorial_playing = true;
  if (_tutorial_index == 0) return;
  // The user had done that before.
  const auto is_wait = [](const MTutorialModel& row) {
    return row.tutorial_script_no == Script::UserOperationWait ||
           row.tutorial_script_no == Script::ExchangePurchaseDialogWait;
  };
  const int last = static_cast<int>(_m_tutorial_model_list.size()) - 1;
  while (_tutorial_index < last && is_wait(*_m_tutorial_model_list[static_cast<size_t>(_tutorial_index)]))
    ++_tutorial_index;
  const Row& row = _m_tutorial_model_list[static_cast<size_t>(_tutorial_index)];
  restart_skip_tutorial_id = row->tutorial_id;
  pre_scene_no = row->tutorial_scene_no;
  is_skip = true;
  SetRestartInfo();
}

// Only when all is installed: the page that does it must not be gone before.
bool TutorialManager::GoOn() {
  if (!IsTutorialMainPlaying()) return false;
  VekApp::AndroidBackBtnMgr().SetEnable(false);  // until the next page is there
  if (!is_skip) return false;
  TutorialSceneLoad(pre_scene_no);
  return true;
}

void TutorialManager::SetRestartInfo() {
  for (const Row& row : _m_tutorial_model_list) {
    if (row->tutorial_script_no == Script::FigureSelectFigureGuid ||
        row->tutorial_script_no == Script::DioramaFigureGuid)
      _guid_package_name = Params(*row).front();
    if (row->tutorial_script_no == Script::FigureSelectPoseGuid ||
        row->tutorial_script_no == Script::DioramaPoseGuid)
      _guid_pose_name = Params(*row).front();
    if (row->tutorial_id == restart_skip_tutorial_id) return;
  }
}

void TutorialManager::SetupTutorialPartial() {
  if (_tutorial_partial_list.empty() || IsTutorialMainPlaying()) return;
  MTutorialPartialModelMgr table;
  table.Load();
  for (const TutorialPartial& partial : _tutorial_partial_list) {
    const auto manager = std::make_shared<TutorialPartialManager>();
    if (manager->Startup(table, partial)) _tutorial_partial_manager_list.push_back(manager);
  }
}

// ---- Rows -------------------------------------------------------------------------------------

int TutorialManager::GetIndex(int tutorial_id) const {
  const auto& rows = _m_tutorial_model_list;
  const auto found =
      std::ranges::find_if(rows, [&](const Row& row) { return row->tutorial_id == tutorial_id; });
  return found != rows.end() ? static_cast<int>(found - rows.begin()) : -1;
}

int TutorialManager::GetSceneFirstIndex(SceneNo scene_no) const {
  const auto& rows = _m_tutorial_model_list;
  const auto found =
      std::ranges::find_if(rows, [&](const Row& row) { return row->tutorial_scene_no == scene_no; });
  return found != rows.end() ? static_cast<int>(found - rows.begin()) : -1;
}

TutorialManager::Row TutorialManager::NextTutorial() {
  const Row row = _m_tutorial_model_list.at(static_cast<size_t>(_tutorial_index++));
  if (_tutorial_index == static_cast<int>(_m_tutorial_model_list.size())) OnLastTutorial();
  return row;
}

TutorialManager::Row TutorialManager::LastTutorial() {
  _tutorial_index = static_cast<int>(_m_tutorial_model_list.size()) - 1;
  return NextTutorial();
}

void TutorialManager::OnLastTutorial() {
  _is_tutorial_playing = false;
  SetupTutorialPartial();
}

// ---- Scenes -----------------------------------------------------------------------------------

namespace {

// The user had posed it when the tutorial was left.
bool IsPoseCutOff(const std::string& figure_name) {
  const WorkingDataService& work = WorkingDataService::Instance();
  return work._working_data.data_type == WorkingDataService::ZR_POSE &&
         work._working_data.figure_name == figure_name && work.ExistsWorkData();
}

}  // namespace

void TutorialManager::TutorialSceneLoad(SceneNo scene_no) {
  is_scene_load = true;
  VekApp& app = VekApp::Instance();
  switch (scene_no) {
    case SceneNo::Home:
      return app.LoadScene("Home");
    case SceneNo::FigureSelect:
      return app.LoadScene("figure_select");
    case SceneNo::Figure_ZR_Edit:
      return app.LoadScene("zr_edit", ParamsStr::Write(EditParams{
                                          .EDIT_MODE = EDIT_MODE::ZR_FIGURA2,
                                          .ZR_NAME = _guid_package_name,
                                          .POSE_NAME = ZRPose::s_GetUniqueName(true, _guid_pose_name, -1),
                                          .IS_PRISET_POSE = true,
                                          .SHOULD_RECOVER_WORK_DATA = IsPoseCutOff(_guid_package_name)}));
    case SceneNo::DioramaSelect:
      return app.LoadScene("diorama_select");
    case SceneNo::Diorama_ZR_Edit:
      return app.LoadScene("zr_edit", ParamsStr::Write(EditParams{.EDIT_MODE = EDIT_MODE::ZR_DIORAMA_EDIT}));
    case SceneNo::Exchange:
      return app.LoadScene("exchange");
    case SceneNo::WorldSelect:
      return app.LoadScene("world_select");
    case SceneNo::Shop:
      return app.LoadScene("shop");
    case SceneNo::Lotra:
      return app.LoadScene("lotra");
    case SceneNo::ItemSale:
      return app.LoadScene("ItemSale");
    case SceneNo::GallerySelect:
      return app.LoadScene("gallery_select");
    case SceneNo::Gallery:
      return app.LoadScene("gallery");
    default:
      return;
  }
}

bool TutorialManager::IsTutorialSkipSceneLoad() const {
  return is_scene_load || std::ranges::any_of(_tutorial_partial_manager_list,
                                              [](const auto& it) { return it->is_scene_load; });
}

std::shared_ptr<TutorialPartialManager> TutorialManager::GetStartTutorialPartialManager(SceneNo scene_no) {
  is_scene_load = false;
  for (const auto& partial : _tutorial_partial_manager_list)
    if (partial->IsExistStartTutorialPartial(scene_no)) return partial;
  return nullptr;
}

std::shared_ptr<TutorialPartialManager> TutorialManager::GetPlayingTutorialPartialManager() const {
  const auto& partials = _tutorial_partial_manager_list;
  const auto playing = std::ranges::find_if(partials, [](const auto& it) { return it->IsTutorialPlaying(); });
  return playing != partials.end() ? *playing : nullptr;
}

void TutorialManager::TutorialPartialEnd(const TutorialPartialManager& partial) {
  std::erase_if(_tutorial_partial_manager_list, [&](const auto& it) { return it.get() == &partial; });
}

Ref<TutorialView> TutorialManager::CreateTutorialView(PageBase& page, Ref<Camera> camera) {
  VekDbg::Log("CreateTutorialView()");
  const Ref<TutorialView> view =
      Resources::Load<Template>("Prefabs/TutorialView")->Instantiate<TutorialView>(page.Owner());
  view->Owner().SetName("TutorialView_Main");
  view->Startup(camera, shared_from_this());
  pre_scene_no = SceneNo::None;
  return view;
}

// ---- One feature ------------------------------------------------------------------------------

bool TutorialPartialManager::Startup(const MTutorialPartialModelMgr& table, const TutorialPartial& partial) {
  for (const auto& row : table.GetListByCategory(partial.partial_category))
    _m_tutorial_model_list.push_back(row);
  _tutorial_index = GetIndex(partial.tutorial_partial_id);
  if (_tutorial_index < 0) {
    VekDbg::LogFormat("There is no tutorial step {0}.", {std::to_string(partial.tutorial_partial_id)});
    return false;
  }
  if (_tutorial_index == 0) return true;
  // From the beginning of its scene, without stops up to where it was left.
  restart_skip_tutorial_id = partial.tutorial_partial_id;
  const SceneNo scene_no = _m_tutorial_model_list[static_cast<size_t>(_tutorial_index)]->tutorial_scene_no;
  _tutorial_index = GetSceneFirstIndex(scene_no);
  is_skip = true;
  SetRestartInfo();
  return true;
}

bool TutorialPartialManager::IsExistStartTutorialPartial(SceneNo scene_no) {
  is_scene_load = false;
  const auto& rows = _m_tutorial_model_list;
  if (GetSceneFirstIndex(scene_no) < 0 || _tutorial_index >= static_cast<int>(rows.size())) return false;
  const SceneNo next = rows[static_cast<size_t>(_tutorial_index)]->tutorial_scene_no;
  if (next != scene_no) {
    TutorialSceneLoad(next);
    return false;
  }
  return std::ranges::any_of(rows, [scene_no](const Row& row) {
    return row->tutorial_scene_no == scene_no && row->tutorial_state == 1;
  });
}

Ref<TutorialView> TutorialPartialManager::CreateTutorialView(PageBase& page, Ref<Camera> camera) {
  const Ref<TutorialView> view = TutorialManager::CreateTutorialView(page, camera);
  view->Owner().SetName("TutorialView_Partial");
  _is_tutorial_playing = true;
  return view;
}

void TutorialPartialManager::TutorialEnd() {
  if (TutorialManager* const app_manager = VekApp::Instance().tutorial_manager())
    app_manager->TutorialPartialEnd(*this);
}

int TutorialPartialManager::GetTutorialSelectWorldId() const {
  const auto row = std::ranges::find(_m_tutorial_model_list, Script::WorldSelectListGuid,
                                     [](const Row& it) { return it->tutorial_script_no; });
  constexpr int EVERYTHING = ProjectDefine::DebugAllWorldId;
  return row != _m_tutorial_model_list.end() ? ToNumber(Params(**row).front(), EVERYTHING) : EVERYTHING;
}

}  // namespace tovrik::Tutorial
