// What every room may ask of the app root.
#pragma once

#include "src/core/Basics.h"

namespace engine {
class SceneObject;
class UiLayer;
}  // namespace engine

namespace tovrik {

struct LocalizationTextData;
class ConfirmDialog;
class SimpleDialog;

// The app root as the rooms below it know it. Texts, settings, sound, the back key and the connection aren't
// here: they are asked where they live.
class AppRoot {
 public:
  static AppRoot* Find() { return _app; }  // none before the first page starts
  static AppRoot& Get();                   // throws then

  virtual void LoadScene(const std::string& scene_name, const std::string& params = "") = 0;
  virtual bool IsLeavingScene() const = 0;  // from the request until the new page starts
  virtual bool IsFade(int index) const = 0;
  virtual bool IsTutorialPlaying() const = 0;
  virtual void ShowDarkLoadingPanel() = 0;
  virtual void HideDarkLoadingPanel() = 0;
  virtual void ShowLightLoadingPanel() = 0;
  virtual void HideLightLoadingPanel(bool is_forced = false) = 0;
  virtual bool IsLoading() const = 0;  // one of the panels keeps fingers off

  virtual bool IsLoggedIn() const = 0;
  virtual Task LoginGame_AndEndWait() = 0;

  // ---- In front of the pages ----
  virtual SceneObject& CreateSysObj(const std::string& template_path = "") = 0;
  virtual Ref<UiLayer> FooterCanvas() const = 0;
  virtual Ref<SceneObject> FooterObj() const = 0;
  virtual void PressBackButton() = 0;                 // the footer's
  virtual Ref<SceneObject> DialogParent() const = 0;  // for dialogs that outlive a page
  virtual Ref<SimpleDialog> GetSimpleDialog() const = 0;
  virtual Ref<ConfirmDialog> GetConfirmDialog() const = 0;
  virtual void ShowInfoPopup(const std::string& key) = 0;
  // Sends a report, once a login, and shows the app-wide error dialog if it isn't shown yet.
  virtual void ShowErrorReport(std::shared_ptr<LocalizationTextData> text, const std::string& report,
                               const std::string& file_name, int line) = 0;

  // ---- What the app says of itself ----
  static std::string GetVerStr() { return "0.0.4"; }
  static int GetPlatformNo() { return 2; }
  static int GetFPS();
  static std::string GetUserAgent();
  inline static std::string userAgentString;

 protected:
  AppRoot() { _app = this; }
  virtual ~AppRoot() { _app = nullptr; }

 private:
  inline static AppRoot* _app = nullptr;
};

}  // namespace tovrik
