/*
 * Starts the parts that all pages share and passes the pages' calls on to them. Startup loads the
 * settings, has CreateScreenObjects build the footer, fades, loading panels and dialogs below one
 * persistent object, and then loads the services and starts the footer. Reset loads the data again
 * but keeps those objects. The fade and loading methods rely on components made in Startup and use
 * nearly all of them unchecked, so they must not be called earlier.
 */
#include "src/app/VekApp.h"

#include "engine/assets/Resources.h"
#include "engine/core/Project.h"
#include "engine/core/Template.h"
#include "engine/graphics/Camera.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/UiLayer.h"
#include "src/app/Footer.h"
#include "src/app/NewsReadData.h"
#include "src/app/PrevScene.h"
#include "src/app/UserLogin.h"
#include "src/app/VekAppSysObj.h"
#include "src/app/tutorial/TutorialManager.h"
#include "src/content/ABMgr.h"
#include "src/content/DLFileMgr.h"
#include "src/content/MDataMgr.h"
#include "src/core/AppSettingData.h"
#include "src/core/Localization.h"
#include "src/core/OneDateOnlySettingData.h"
#include "src/core/VekDbg.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/missions/MissionService.h"
#include "src/net/AuthInfo.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/VekWebApi.h"
#include "src/net/curl/CurlConnection.h"
#include "src/sharing/SNSUtil.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/FadeManager.h"
#include "src/ui/LoadingManager.h"
#include "src/ui/SoundManager.h"
#include "src/ui/widgets/TouchEffectManager.h"
#include "src/works/GalleryService.h"
#include "src/works/WorkingDataService.h"

namespace tovrik {

namespace {

// A missing layer is skipped, so callers can pass on the result of Get without checking it.
void DrawWith(Ref<UiLayer> layer, Ref<Camera> camera) {
  if (layer) layer->_camera = camera;
}

void PutInSystemLayer(Ref<UiLayer> layer) {
  if (layer) layer->_sorting_layer = Project::SortingLayerId("System");
}

}  // namespace

// Tells the active page of the footer's menu.
class VekApp::FooterHost : public Footer::IFooter {
 public:
  void OnShowFooterMenu() override { VekApp::Instance().OnShowFooterMenu(); }
  void OnCloseFooterMenu() override { VekApp::Instance().OnCloseFooterMenu(); }
};

// These exist from construction on, because the getters hand out references to two of them and
// Startup uses the news data and the host without a check.
VekApp::VekApp()
    : _news_read_data(std::make_unique<NewsReadData>()),
      _prev_scene(std::make_unique<tovrik::PrevScene>()),
      _footer_host(std::make_unique<FooterHost>()) {}

// Defaulted here, where the types held by the unique_ptr members are complete; the header only
// declares them, and they couldn't be deleted there.
VekApp::~VekApp() = default;

void VekApp::Startup() {
  // Set first, so that messages logged by the steps below already reach OnLogMessageReceived.
  Log::SetHook([](const std::string& message, const std::string& stack, LogType type) {
    VekApp::Instance().OnLogMessageReceived(message, stack, type);
  });
  Time::SetTargetFrameRate(30);
  GetAppSettingData().LoadSettingData();
  CreateScreenObjects();
  // AuthInfo() returns a reference to the shared instance, so this empties it in place.
  AuthInfo() = {};
  MissionService::Instance().Load();
  GalleryService::Instance().Init();
  WorkingDataService::Instance().Init();
  SNSUtil::FacebookLib::Initialize();
  GetOneDateOnlySettingData().Load();
  AndroidBackBtnMgr().Startup();
  _news_read_data->Load();
  VekDbg::Log("scene_name : " + GetActiveScene());
  if (_footer) _footer->Startup(*_footer_host);
  if (Sound()) Sound()->Startup();
  VekWebApi::Instance().Statup();
  _is_end_install = false;
}

void VekApp::CreateScreenObjects() {
  const Ref<Camera> camera = Camera::Main();
  _profile_obj = CreateSysObj("MainLoopProfiling/ProfileCanvas");

  SceneObject& footer = CreateSysObj("FooterCanvas2");
  _footer_canvas = footer.Get<UiLayer>();
  _footer = footer.GetBelow<tovrik::Footer>(true);
  // The object that carries the Footer component, which may lie below the canvas object kept in
  // _footer_canvas.
  if (_footer) _footer_obj = _footer->Owner();
  PutInSystemLayer(_footer_canvas);

  _fade_manager = CreateSysObj("Prefabs/FadeManager").Get<FadeManager>();
  // The overlay for scene changes. FadeInScene, FadeHideScene and the scene fade speed methods all
  // use this index.
  _scene_fade_index = _fade_manager->Initialize();

  SceneObject& loading = CreateSysObj("LoadingCanvas");
  _loading_canvas = loading.Get<UiLayer>();
  PutInSystemLayer(_loading_canvas);
  // The footer and the end confirmation are in the same sorting layer, so this number ranks the
  // loading panels against them.
  _loading_canvas->_order = 6000;
  _dark_loading_mgr = loading.Find("DarkLoadingPanelObj")->Get<LoadingManager>();
  // Both panels get the persistent system object, not one of a page, since they can be needed
  // while pages change.
  _dark_loading_mgr->Startup(GetVekSystemBehaviour());
  _light_loading_mgr = loading.Find("LightLoadingPanelObj")->Get<LoadingManager>();
  _light_loading_mgr->Startup(GetVekSystemBehaviour());

  _touch_effect_manager = CreateSysObj("Prefabs/TouchEffectManager").Get<tovrik::TouchEffectManager>();
  CreateLocalizationTable();
  SoundManager::CreateForApp();

  SceneObject& end_confirmation = CreateSysObj("AppEndConfirmationDialog");
  _app_end_confirmation_dialog_obj = end_confirmation;
  PutInSystemLayer(end_confirmation.Get<UiLayer>());
  end_confirmation.SetActive(false);

  MissionNoticeManager::CreateForApp();
  _profile_obj->SetActive(false);
  SetupSceneAppSystem(camera);
  // Has to come after the objects above are made: it uses the fade manager and the confirmation
  // dialog without a check.
  SetupFooterCamera(camera);
}

void VekApp::Update() {
  DLFileMgr::Instance().Update();
  ABMgr::Instance().Update();
}

// Repeats the loading steps of Startup without setting the log hook or building screen objects a
// second time. The login isn't touched here; UserLogin::Logout ends that.
void VekApp::Reset() {
  ABMgr::Instance().UnloadAll_Force();
  VekWebApi::Instance().ReStart();
  if (Sound()) Sound()->RemoveCache();
  GetOneDateOnlySettingData().Load();
  GetAppSettingData().LoadSettingData();
  _news_read_data->Load();
  if (GetMissionNoticeManager()) GetMissionNoticeManager()->ResetData();
  MissionService::Instance().Load();
  GalleryService::Instance().Init();
  WorkingDataService::Instance().Init();
  AuthInfo() = {};
}

AndroidBackButtonMgr& VekApp::AndroidBackBtnMgr() {
  return AndroidBackButtonMgr::Instance();
}

AppSettingData& VekApp::GetAppSettingData() {
  return AppSettingData::Instance();
}

OneDateOnlySettingData& VekApp::GetOneDateOnlySettingData() {
  return OneDateOnlySettingData::Instance();
}

tovrik::AuthInfo& VekApp::AuthInfo() {
  return tovrik::AuthInfo::Instance();
}

Ref<SoundManager> VekApp::Sound() {
  return SoundManager::OfApp();
}

Ref<MissionNoticeManager> VekApp::GetMissionNoticeManager() {
  return MissionNoticeManager::OfApp();
}

LibCurl::CurlConnection& VekApp::GetCurlConnection() {
  return LibCurl::CurlConnection::Instance();
}

void VekApp::ReleaseCurlConnection() {
  // Asked first, because Instance would otherwise make a connection just to release it.
  if (!LibCurl::CurlConnection::IsSetup()) return;
  GetCurlConnection().Stop();
  GetCurlConnection().Release();
}

// Whatever is made here hangs below the persistent object and so outlives the page that asked for
// it. An empty path gives a bare child named "SysObj".
SceneObject& VekApp::CreateSysObj(const std::string& template_path) {
  SceneObject& parent = GetVekSystemBehaviour().Owner();
  if (template_path.empty()) return parent.AddChild("SysObj");
  const auto shown = Resources::Load<Template>(template_path);
  // Callers use the returned reference at once, so a missing template ends here with its path in
  // the message.
  if (!shown) throw std::runtime_error("the app lacks its template \"" + template_path + "\"");
  return shown->Instantiate(parent);
}

VekAppSysObj& VekApp::GetVekSystemBehaviour() {
  // Made at the first request, so CreateSysObj needs no setup before it. MakePersistent keeps the
  // object, and all that hangs below it, when the scene changes.
  if (!_vek_app_sys_obj) {
    SceneObject& object = SceneObject::Create("_vek_app_sys_obj");
    Scenes::MakePersistent(object);
    _vek_app_sys_obj = object.Add<VekAppSysObj>();
  }
  return *_vek_app_sys_obj;
}

// ---- Texts ----

LocalizationTableStringManager* VekApp::LocalizationTableStringManager() {
  using Texts = tovrik::LocalizationTableStringManager;
  // Gives null instead of creating the table. CreateLocalizationTable relies on this to see
  // whether it still has to load one.
  return Texts::IsSetup() ? &Texts::Instance() : nullptr;
}

LocalizationTableImageManager* VekApp::LocalizationTableImageManager() {
  using Images = tovrik::LocalizationTableImageManager;
  return Images::IsSetup() ? &Images::Instance() : nullptr;
}

void VekApp::CreateLocalizationTable() {
  // Passed as a function and not as a value, so the language can be asked for again after it has
  // changed.
  TextLayout::SetUsualLanguage([] { return LanguageCodes::GetCode(CurrentLanguage()); });
  if (!LocalizationTableStringManager()) tovrik::LocalizationTableStringManager::Instance().Load();
  if (!LocalizationTableImageManager()) tovrik::LocalizationTableImageManager::Instance().Load();
}

void VekApp::ReloadLocalizationTable() {
  // Only tables that exist are reloaded; a missing one is left to CreateLocalizationTable.
  if (auto* const texts = LocalizationTableStringManager()) texts->Reload();
  if (auto* const images = LocalizationTableImageManager()) images->Reload();
}

std::shared_ptr<LocalizationTextData> VekApp::GetTextData(const std::string& key) {
  return tovrik::GetTextData(key);
}

// ---- Installation, login, tutorial ----

void VekApp::OnEndCoreDataInstall() {
  MDataMgr::Instance().StartupLoad();
}

void VekApp::OnEndInstall() {
  _is_end_install = true;
  StartupTutorial();
}

void VekApp::StartupTutorial() {
  // A second call keeps the running manager. Logout deletes it, so the next call builds one from
  // the state of the user who is logged in by then.
  if (_tutorial_manager) return;
  _tutorial_manager = std::make_shared<Tutorial::TutorialManager>();
  const ITutorial& state = UserData::Instance().IDataMgr().ITutorial();
  // A user who stopped at tutorial_id 30 passes on 30; once is_tutorial_end is set it is -1,
  // whatever the id says.
  _tutorial_manager->Startup(state.is_tutorial_end ? -1 : state.tutorial_id, state.tutorial_partial_list);
}

void VekApp::DeleteTutorialManager() {
  _tutorial_manager = nullptr;
}

bool VekApp::IsTutorialPlaying() const {
  return _tutorial_manager && _tutorial_manager->IsTutorialPlaying();
}

bool VekApp::IsTutorialMainPlaying() const {
  return _tutorial_manager && _tutorial_manager->IsTutorialMainPlaying();
}

bool VekApp::IsLoginGame() {
  return UserLogin::Instance().IsLogin();
}

Task VekApp::LoginGame_AndEndWait() {
  co_await UserLogin::Instance().Login();
}

std::optional<std::string> VekApp::GetCCV_Local() {
  return GetAppSettingData().ccv;
}

std::string VekApp::GetCCV_Server() {
  return AuthInfo()._ccv;
}

void VekApp::SetCCV_Local(const std::string& ccv) {
  GetAppSettingData().ccv = ccv;
  // Written out at once, so the stamp doesn't depend on a later save of the settings.
  GetAppSettingData().Save();
}

int VekApp::GetFrame(float seconds) {
  // The cast cuts the fraction off. At 30 frames a second, 0.5 s gives 15, 0.05 s gives 1 (from
  // 1.5) and 0.02 s gives 0, so short times can end up as no frame at all.
  return static_cast<int>(static_cast<float>(GetFPS()) * seconds);
}

// ---- Loading panels ----

void VekApp::ShowDarkLoadingPanel() {
  // VekApp keeps no count for this panel, unlike for the light one.
  _dark_loading_mgr->Show();
}

void VekApp::HideDarkLoadingPanel() {
  _dark_loading_mgr->Hide();
}

bool VekApp::IsDisplayingDarkLoadingPanel() const {
  return _dark_loading_mgr->IsDisplaying();
}

void VekApp::ShowLightLoadingPanel() {
  _light_loading_mgr->Show();
  ++_light_loading_mgr_cnt;
}

void VekApp::HideLightLoadingPanel(bool is_forced) {
  // After two shows the count is 2: the first hide leaves 1 and the panel stays, the second
  // reaches 0 and hides it. A forced hide closes it at any count.
  if (--_light_loading_mgr_cnt > 0 && !is_forced) return;
  if (_light_loading_mgr) _light_loading_mgr->Hide();  // gone when the app ends
  // Also catches a hide without a show: the count would stay at -1, and the next show would bring
  // it only to 0.
  _light_loading_mgr_cnt = 0;
}

bool VekApp::IsDisplayingLightLoadingPanel() const {
  return _light_loading_mgr->IsDisplaying();
}

// ---- Fades and cameras ----

int VekApp::FadeOut(Action end_action) {
  // The returned index is what names this overlay in later calls such as FadeIn, IsFade or
  // FadeDelete, so the caller has to keep it.
  return FadeOut(-1, std::move(end_action));
}

int VekApp::FadeOut(int index, Action end_action) {
  return _fade_manager->FadeOut(index, std::move(end_action));
}

void VekApp::FadeIn(int index, Action end_action) {
  _fade_manager->FadeIn(index, std::move(end_action));
}

void VekApp::FadeInScene() {
  // The old and the new page share this overlay, so a late call from the page being left must not
  // uncover the screen.
  if (!_is_leaving_scene) FadeIn(_scene_fade_index);
}

void VekApp::FadeHideScene() {
  if (!_is_leaving_scene) _fade_manager->FadeHide(_scene_fade_index);
}

void VekApp::FadeAllHide() {
  _fade_manager->FadeAllHide();
}

void VekApp::FadeDelete(int index) {
  _fade_manager->DeleteFade(index);
}

bool VekApp::IsFade(int index) const {
  return _fade_manager->IsFade(index);
}

bool VekApp::IsFinishedFadeOut(int index) const {
  return _fade_manager->IsFinishedFadeOut(index);
}

void VekApp::ChangeFadeSpeed(int index, float speed) {
  _fade_manager->ChangeFadeSpeed(index, speed);
}

void VekApp::ResetFadeSpeed(int index) {
  _fade_manager->ResetFadeSpeed(index);
}

void VekApp::ChangeSceneFadeSpeed(float speed) {
  ChangeFadeSpeed(_scene_fade_index, speed);
}

void VekApp::ResetSceneFadeSpeed() {
  ResetFadeSpeed(_scene_fade_index);
}

void VekApp::SetActiveFadeLogo(int index, bool is_active) {
  _fade_manager->SetActiveFadeLogo(index, is_active);
}

void VekApp::SetupSceneAppSystem(Ref<Camera> camera) {
  // The effect manager outlives the pages, so it has to be given the camera of the new one.
  if (_touch_effect_manager) _touch_effect_manager->Restart(camera);
}

// These objects also outlive a page's camera. The footer, the layers and the mission notices may
// be missing and are skipped then; the fade manager and the confirmation dialog must exist.
void VekApp::SetupFooterCamera(Ref<Camera> camera) {
  DrawWith(_footer_canvas, camera);
  if (_footer) _footer->SetReleaseLockTargetCamera(camera);
  _fade_manager->SetCamera(camera);
  DrawWith(_loading_canvas, camera);
  if (GetMissionNoticeManager()) GetMissionNoticeManager()->SetCamera(camera);
  DrawWith(_app_end_confirmation_dialog_obj->Get<UiLayer>(), camera);
}

void VekApp::SetEnableTouchEfect(bool is_enabled) {
  if (_touch_effect_manager) _touch_effect_manager->SetEnableEfect(is_enabled);
}

}  // namespace tovrik
