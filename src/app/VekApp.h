// The app root: everything that lives from the first page to the end, and the services that all pages share.
#pragma once

#include "src/core/AppRoot.h"
#include "src/core/Singleton.h"
#include "src/ui/ErrorDialog.h"

#include <optional>
#include <source_location>

namespace engine {
class Camera;
class Scene;
class SceneObject;
class Sprite;
class Texture;
class UiLayer;
}  // namespace engine

namespace tovrik {

namespace LibCurl {
class CurlConnection;
}
namespace Tutorial {
class TutorialManager;
}
class AndroidBackButtonMgr;
class AppSettingData;
class AuthInfo;
class DebugMenu;
class DebugPageView;
struct DebugSetting;
class FadeManager;
struct FavoritePhotoData;
class Footer;
class LoadingManager;
class LocalizationTableImageManager;
struct LocalizationTextData;
class LocalizationTableStringManager;
class MissionNoticeManager;
class NewsData;
class NewsReadData;
class OneDateOnlySettingData;
class PageBase;
class PrevScene;
class SoundManager;
class TouchEffectManager;
struct ResponseWarningNoticeModel;
class VekAppSysObj;

// VekApp::IsSetup() decides whether a page is the first one and has to start the app. So nothing
// that runs before may ask for the instance; static members are fine.
//
// What it owns is there after Startup.
class VekApp : public Singleton<VekApp>, public AppRoot {
 public:
  VekApp();
  ~VekApp();

  void Startup();
  void Update();
  // Back to a fresh state, from the title page.
  void Reset();

  // ---- What it owns or knows; components and the last three may be none ----
  static tovrik::AndroidBackButtonMgr& AndroidBackBtnMgr();
  static AppSettingData& GetAppSettingData();
  static OneDateOnlySettingData& GetOneDateOnlySettingData();
  static tovrik::AuthInfo& AuthInfo();
  tovrik::PrevScene& PrevScene() const { return *_prev_scene; }
  NewsReadData& GetNewsReadData() const { return *_news_read_data; }
  static ErrorDialog& GetErrorDialog();
  static LibCurl::CurlConnection& GetCurlConnection();
  static void ReleaseCurlConnection();
  Ref<tovrik::Footer> Footer() const { return _footer; }
  Ref<SceneObject> FooterObj() const override { return _footer_obj; }
  Ref<UiLayer> FooterCanvas() const override { return _footer_canvas; }
  static Ref<SoundManager> Sound();
  Ref<tovrik::TouchEffectManager> TouchEffectManager() const { return _touch_effect_manager; }
  static Ref<MissionNoticeManager> GetMissionNoticeManager();
  Ref<SceneObject> ProfileObj() const { return _profile_obj; }
  static tovrik::LocalizationTableStringManager* LocalizationTableStringManager();
  static tovrik::LocalizationTableImageManager* LocalizationTableImageManager();
  Tutorial::TutorialManager* tutorial_manager() const { return _tutorial_manager.get(); }

  // For screen objects that every page has, in front of the pages: below the persistent system object, made
  // from a template or empty.
  SceneObject& CreateSysObj(const std::string& template_path = "") override;
  // Hosts tasks that outlast their page.
  VekAppSysObj& GetVekSystemBehaviour();

  // ---- Installation, login, tutorial ----
  void OnEndCoreDataInstall();
  void OnEndInstall();
  void StartupTutorial();
  void DeleteTutorialManager();
  bool IsTutorialPlaying() const override;
  bool IsTutorialMainPlaying() const;
  static bool IsLoginGame();
  bool IsLoggedIn() const override { return IsLoginGame(); }
  Task LoginGame_AndEndWait() override;
  // Stamps of the downloaded content: as saved (none is not the same as empty), and as the server has it.
  static std::optional<std::string> GetCCV_Local();
  static std::string GetCCV_Server();
  static void SetCCV_Local(const std::string& ccv);

  // ---- Scenes; `params` is a text for ParamsStr ----
  void LoadScene(const std::string& scene_name, const std::string& params = "") override;
  void LoadPrevScene(const std::string& params = "");  // empty: those of the last visit
  static std::string GetActiveScene();
  void SetActiveFooterBtn(const std::string& scene_name, const std::string& params);
  void CrearPrevSceneData();
  void ResetFooter();
  void OnShowFooterMenu();
  void OnCloseFooterMenu();

  // ---- First connection: the settings of this run from the game server ----
  Task StartApplicationFirstConnection_Enumerator();
  bool IsEndFirstConnection() const { return _isEndFirstConnection; }
  std::string TermsVer;

  // ---- Errors ----
  static std::string CreateErrorCode(const std::string& file_name, int line, const std::string& type);
  // Changes the dialog when it is open already.
  static ErrorDialog& ShowErrorDialog(ErrorDialog::Label text, ErrorDialog::DialogType type,
                                      ErrorDialog::FadeType fade);
  void ShowErrorReport(std::shared_ptr<LocalizationTextData> text, const std::string& report,
                       const std::string& file_name, int line) override;
  void ResetSendedErrorReportFlg() { _is_sended_error_report = false; }
  // Sends at most one report a login.
  Task tmp_SendErrorReport(std::string code, std::string message);
  void OnLogMessageReceived(const std::string& message, const std::string& stack, LogType type);

  // ---- Loading panels: the light one goes when it was hidden as often as shown ----
  void ShowDarkLoadingPanel() override;
  void HideDarkLoadingPanel() override;
  bool IsDisplayingDarkLoadingPanel() const;
  void ShowLightLoadingPanel() override;
  void HideLightLoadingPanel(bool is_forced = false) override;
  bool IsDisplayingLightLoadingPanel() const;
  bool IsLoading() const override {
    return IsDisplayingDarkLoadingPanel() || IsDisplayingLightLoadingPanel();
  }

  // ---- Fades; the operations of FadeManager ----
  int FadeOut(int index, Action end_action);
  void FadeIn(int index, Action end_action = nullptr);
  // The page's own: does nothing for one that is being left.
  void FadeInScene();
  void FadeDelete(int index);
  bool IsLeavingScene() const override { return _is_leaving_scene; }
  bool IsFade(int index) const override;

  // ---- Pictures and movies ----
  using SaveResult = std::function<void(bool is_success)>;
  static void SaveTextureToDevice(const std::shared_ptr<Texture>& picture, const std::string& file_name,
                                  bool is_png, SaveResult completion = nullptr);
  static void SaveMovieToDevice_Path(const std::string& movie_path, const std::string& file_name,
                                     SaveResult completion = nullptr);
  static bool SaveTextureToApp(const std::shared_ptr<Texture>& picture, const std::string& path, float ratio,
                               bool is_png);
  // The caller saves the movie's thumbnail.
  static bool SaveMovieToApp_Path(const std::string& movie_path, const std::string& file_name);
  // Scaled so that the shorter side fits a thumbnail, and the middle of that.
  static void ProcessImageForThumbnail(std::shared_ptr<Texture>& picture, int clip_width, int clip_height);
  static std::shared_ptr<Texture> LoadTexture(const std::string& path);  // none without a file
  static FavoritePhotoData LoadFavoritePhotoData();

  // ---- Web pages ----
  std::string GetPrivacyPolicyURL() const;
  std::string GetTermsURL() const;
  std::string GetCopyrightURL() const;
  std::string GetHelpURL() const;
  std::string GetAppSNSPostHelpURL() const;
  std::string GetSpecifiedCommercialTransactionLawURL() const;
  std::string GetPayMentServicesActLawURL() const;
  std::string GetEnquireURL() const;

  // ---- Device ----
  static Task GetUserAgentCoroutine();
  static std::string GetCountryCode();
  inline static std::string PushNotificationDeviceToken;
  inline static std::string AdvertiseId;

  // ---- Dialogs ----
  void PressBackButton() override;
  Ref<SceneObject> DialogParent() const override;
  Ref<SimpleDialog> GetSimpleDialog() const override;
  Ref<ConfirmDialog> GetConfirmDialog() const override;
  void ShowInfoPopup(const std::string& key) override;
  // Without a parent beside the footer; without news the dialog fetches its own.
  void ShowNewsDialog(Ref<SceneObject> parent = nullptr, std::shared_ptr<NewsData> news = nullptr,
                      Action end_action = nullptr);
  Task StartAppEndConfirmationDialogCoroutine();
  // The same as a back action, for pages from which there is no way back.
  Action ActionToConfirmAppEnd();
  void SetWarningNoticeManager(const std::vector<ResponseWarningNoticeModel>& notices);
  void ShowWarningNotice();
  bool IsDispWarningNotice() const;

  // ---- For developers (src/debug/VekAppDebug.cpp); a build for users has no menu ----
  void ShowDebugMenu(int page_index);  // -1: the last
  void HideDebugMenu();
  static std::shared_ptr<const DebugSetting> debugTutorialSetting();  // may be none

  // ---- For pages ----
  void SetupSceneAppSystem(Ref<Camera> camera);
  void SetupFooterCamera(Ref<Camera> camera);
  static void CreateLocalizationTable();  // when missing
  // In the present language; never none.
  static std::shared_ptr<LocalizationTextData> GetTextData(const std::string& key);
  static void ReloadLocalizationTable();

  // ---- No screen calls these ----
  Ref<DebugPageView> GetDebugPage(int index) const;
  bool dbg_IsFigureAdditionalUnlimitedMode() const;
  bool dbg_IsGalleryAdditionalUnlimitedMode() const;
  bool dbg_IsFpsDispMode() const;
  static bool IsUseTutorialDebugSetting();
  static bool IsUseTutorialPartialDebugSetting();
  Ref<SceneObject> AppEndConfirmationDialogObj() const { return _app_end_confirmation_dialog_obj; }
  bool IsEndInstall() const { return _is_end_install; }
  void ClearEndInstall() { _is_end_install = false; }
  static Ref<PageBase> GetFindPageBase(const Scene& scene);
  // Tells the user of a failure of the app, unless something is shown already.
  static ErrorDialog& CreateErrorDialog(std::source_location place = std::source_location::current());
  void SetSendedErrorReport(bool is_sent) { _is_sended_error_report = is_sent; }
  bool IsSendedErrorReport() const { return _is_sended_error_report; }
  int FadeOut(Action end_action);  // on a new overlay
  void FadeHideScene();
  void FadeAllHide();
  bool IsFinishedFadeOut(int index) const;
  void ChangeFadeSpeed(int index, float speed);
  void ResetFadeSpeed(int index);
  void ChangeSceneFadeSpeed(float speed);
  void ResetSceneFadeSpeed();
  void SetActiveFadeLogo(int index, bool is_active);
  int GetSceneFadeIndex() const { return _scene_fade_index; }
  static void SaveMovieToDevice_byte(const std::string& folder, const std::string& file_name,
                                     SaveResult completion = nullptr);
  static std::shared_ptr<Texture> ResizeTexture(const std::shared_ptr<Texture>& picture, float ratio);
  static void ProcessClipImage(std::shared_ptr<Texture>& picture, int clip_width, int clip_height,
                               int start_x, int start_y);
  static std::shared_ptr<Texture> GetFavoritePhotoTextureAtRandom();
  static const std::shared_ptr<Sprite>& NullSprite();  // for views without a picture
  static const std::shared_ptr<Texture>& Tex2D_GlayAlphaTexture2D();
  std::string GetExternalSiteURL() const;
  void OpenVelmorWebWebsite();
  static int GetFrame(float seconds);
  static void Vibrate() {}
  void SetEnableTouchEfect(bool is_enabled);

 private:
  class FooterHost;

  void CreateScreenObjects();
  void CreateDebugMenu();
  void BeginSceneChange();
  void StartSceneChange(const std::string& scene_name, const std::string& params);
  Task ChangeScene(std::string scene_name, std::string params);
  Task EndPage(Task step);
  void ApplyFirstConnection(const std::string& reply, const std::string& sent_bytes);

  std::shared_ptr<Tutorial::TutorialManager> _tutorial_manager;
  std::unique_ptr<NewsReadData> _news_read_data;
  std::unique_ptr<tovrik::PrevScene> _prev_scene;
  std::unique_ptr<FooterHost> _footer_host;
  bool _is_end_install = false;
  bool _is_sended_error_report = false;
  bool _isEndFirstConnection = false;
  TaskHandle _scene_change;
  TaskHandle _page_end;            // its present step
  bool _is_leaving_scene = false;  // from the request until the new page starts

  Ref<VekAppSysObj> _vek_app_sys_obj;
  Ref<SceneObject> _profile_obj;
  Ref<SceneObject> _footer_obj;
  Ref<UiLayer> _footer_canvas;
  Ref<tovrik::Footer> _footer;
  Ref<SceneObject> _news_obj;
  Ref<FadeManager> _fade_manager;
  int _scene_fade_index = -1;
  Ref<SceneObject> _app_end_confirmation_dialog_obj;
  Ref<UiLayer> _loading_canvas;
  Ref<LoadingManager> _dark_loading_mgr;
  Ref<LoadingManager> _light_loading_mgr;
  int _light_loading_mgr_cnt = 0;
  Ref<tovrik::TouchEffectManager> _touch_effect_manager;
  Ref<DebugMenu> _debug_menu;
};

}  // namespace tovrik
