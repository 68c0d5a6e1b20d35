// Between the title and home: connects, logs in and gets the content.
#pragma once

#include "src/app/PageBase.h"
#include "src/net/AccountParams.h"

namespace engine {
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

class ConfirmDialog;
class NameEntryView;
class TermsView;

class DownloadPage : public PageBase {
 public:
  void StartFrame() override;
  void UpdateFrame() override;
  void OnAppPause(bool paused) override;
  bool IsAfterDownloadPage() override { return false; }
  bool IsAfterUserAuthPage() override { return false; }

 protected:
  virtual TaskOf<bool> Login();  // false where the way ends
  // What the user is asked on the way, and where it leads.
  virtual TaskOf<bool> AskForTerms();
  virtual Task AskForName();
  virtual TaskOf<bool> AskForDownload();
  virtual void GoOn();
  Task ResumeWorkOrGoHome();

 private:
  Task Run();
  // These give false where the way ends: at a dialog that leads to the title, or on the way there.
  TaskOf<bool> Connect();
  TaskOf<bool> InstallContent();
  TaskOf<bool> LoadLists();
  TaskOf<bool> AskForRetry();
  static bool HasRoomForDownload();
  static bool ReadTables();  // false when some must be fetched anew
  Task FinishInstallation();
  static Task LoadMissions();
  bool BackToTitle();  // false
  void ShowState(const std::string& key);

  AccountParams _params;
  Ref<RichText> _state;
  Ref<SceneObject> _progress;  // shown while files arrive
  Ref<Image> _progress_bar;
  Ref<RichText> _progress_text;
  Ref<ConfirmDialog> _confirm_dialog;
  Ref<TermsView> _terms_view;
  Ref<NameEntryView> _name_entry;
  bool _is_downloading = false;

  ENGINE_DESCRIBE(DownloadPage, PageBase, _state, _progress, _progress_bar, _progress_text, _confirm_dialog,
                  _terms_view, _name_entry)
};

}  // namespace tovrik
