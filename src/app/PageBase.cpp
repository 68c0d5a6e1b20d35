/*
 * Leads a page through its start and then passes the engine's frame calls on to it. OnStart
 * prepares what pages share; on the first page of the process it also starts the app and calls
 * Begin itself. Begin sets the parameters and then runs StartFrame. Until _is_start_frame_cmp is
 * set, the frame hooks stay silent.
 */
#include "src/app/PageBase.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Camera.h"
#include "src/app/VekApp.h"
#include "src/app/tutorial/TutorialManager.h"
#include "src/app/tutorial/TutorialView.h"
#include "src/content/DLFileMgr.h"
#include "src/core/BootSetting.h"
#include "src/core/OneDateOnlySettingData.h"
#include "src/core/VekPath.h"
#include "src/missions/MissionService.h"
#include "src/net/AnalysisLogData.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/SoundManager.h"

namespace tovrik {

ENGINE_COMPONENT(PageBase)

void PageBase::OnPreStartFrame() {
  VekApp& app = VekApp::Instance();
  app.SetupSceneAppSystem(Camera::Main());
  app.SetupFooterCamera(Camera::Main());
}

void PageBase::OnPlayBgm() {
  if (const Ref<SoundManager> sound = VekApp::Instance().Sound()) sound->PlayLoadBGM(1);
}

void PageBase::StartFrame() {
  if (!IsStartFrameCmpCustom()) SetStartFrameCmp();
}

void PageBase::OnStart() {
  if (VekApp::IsSetup())
    OnStartFrameBase();
  else
    tmp_StartFrame();
}

// For the first page, which nobody else begins: it gets empty parameters and fades in by itself.
// The app has to be started before OnStartFrameBase uses its parts.
void PageBase::tmp_StartFrame() {
  BootSetting::Instance();
  VekPath::Init();
  VekApp& app = VekApp::Instance();
  app.Startup();
  StartTask(VekApp::GetUserAgentCoroutine());
  AnalysisLogData::Instance().LoadAnalysisLogSaveData();
  OnStartFrameBase();
  Begin("");
  app.FadeInScene();
}

void PageBase::OnStartFrameBase() {
  VekApp& app = VekApp::Instance();
  app.ResetFooter();
  app.CreateLocalizationTable();
  AndroidBackButtonMgr& back_key = app.AndroidBackBtnMgr();
  // A tutorial that is playing keeps its back key actions across the page change.
  if (!app.IsTutorialPlaying()) back_key.Reset();
  app.GetOneDateOnlySettingData().Reset();
  back_key.SetEnableByPage(true);
  OnPlayBgm();
  OnPreStartFrame();
}

void PageBase::Begin(const std::string& params) {
  Init_SetParamsStr(params);
  Time::SetTargetFrameRate(30);
  OnPreStartFrame();
  VekApp::Instance().ShowWarningNotice();  // until now the page before was on top
  StartFrame();
  // Asked after StartFrame, because pages read their parameters there; before that, no key would
  // have been used.
  for (const std::string& key : _params_str.Ignored())
    Log::Warning("the page \"" + Scenes::Active().Name() + "\" has no parameter \"" + key + "\"");
  // Repeated from the base StartFrame, since a page that overrides it need not call it. Pages with
  // a custom start stay incomplete until they report it themselves.
  if (!IsStartFrameCmpCustom()) SetStartFrameCmp();
}

Task PageBase::EndFrame_Base() {
  co_await MissionService::Instance().SendMissionCnt();
  co_await AnalysisLogData::Instance().SendAnalysisLog();
  DLFileMgr::Instance().ClenupWork();
}

void PageBase::StartTutorial(ProjectDefine::TutorialSceneNo scene_no, Ref<Camera> camera) {
  Tutorial::TutorialManager* const tutorials = VekApp::Instance().tutorial_manager();
  // A view that is still active on this page is not doubled.
  if (tutorials == nullptr || (_tutorial_view && _tutorial_view->Owner().IsActiveSelf())) return;
  const auto partial = tutorials->GetStartTutorialPartialManager(scene_no);
  const auto playing = partial ? partial : tutorials->GetPlayingTutorialPartialManager();
  if (!playing && !tutorials->IsTutorialMainPlaying()) return;
  // The main tutorial goes before a partial one, and a partial one that starts at this scene
  // before one already playing. The check above ensures that playing is there whenever the main
  // one isn't running.
  Tutorial::TutorialManager& manager = tutorials->IsTutorialMainPlaying() ? *tutorials : *playing;
  _tutorial_view = manager.CreateTutorialView(*this, camera ? camera : Camera::Main());
  manager.SetPreSceneNo(scene_no);  // on a page that its next step isn't for it waits
  // Set before the script runs, so that its steps can find their targets. The page is held as a
  // reference that is tested, as the view may ask after the page has gone.
  _tutorial_view->EntryFindObjPageFunc(
      [page = Ref(*this)](int script_no, const std::vector<std::string>& params) -> Ref<SceneObject> {
        return page ? page->FindTutorialGuidTargetObj(script_no, params) : nullptr;
      });
  _tutorial_view->ExeTutorialScript();
}

void PageBase::OnFixedStep() {
  if (_is_start_frame_cmp) FixedUpdateFrame();
}

void PageBase::OnFrame() {
  if (!_is_start_frame_cmp) return;
  UpdateFrame();
  // The back key comes after the page's own update, and not at all while the page is still
  // starting.
  VekApp::Instance().AndroidBackBtnMgr().UpdateFrame();
}

void PageBase::OnLateFrame() {
  if (_is_start_frame_cmp) LateUpdateFrame();
}

Ref<PageBase> PageBase::GetActivePageBase() {
  return Find(Scenes::Active());
}

Ref<PageBase> PageBase::Find(const Scene& scene) {
  // Looks at root objects only; a page further down isn't found.
  for (const SceneObject& root : scene.Roots())
    if (const Ref<PageBase> page = root.Get<PageBase>()) return page;
  return nullptr;
}

}  // namespace tovrik
