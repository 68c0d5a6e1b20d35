/*
 * Lets a loading page offer the user their unsaved work, and puts the page back as it was if they
 * decline.
 */
#include "src/app/ResumeOtherWork.h"

#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/core/util/ObjActiveBackup.h"
#include "src/ui/SimpleDialog.h"
#include "src/works/WorkingDataService.h"

namespace tovrik {

TaskOf<bool> ResumeOtherWork(Ref<SceneObject> controls) {
  VekApp& app = VekApp::Instance();
  WorkingDataService& work = WorkingDataService::Instance();
  if (!work.ExistsWorkData() || app.IsTutorialPlaying()) co_return false;
  ObjActiveBackup hidden;
  // Hidden before the dark panel lifts, so that the controls can't be used while the question
  // stands.
  hidden.AddBackupAndSetActive(controls, false);
  app.HideDarkLoadingPanel();
  app.FadeInScene();
  const bool is_to_resume =
      co_await work.StartWorkingRestartConfirmationDialog(app.Footer()->GetConfirmDialog()->Owner().Parent());
  if (is_to_resume)
    work.RestartWork();
  else
    app.ShowDarkLoadingPanel();
  // Reached after either answer, so the controls get back their former state.
  hidden.Restore();
  co_return is_to_resume;
}

}  // namespace tovrik
