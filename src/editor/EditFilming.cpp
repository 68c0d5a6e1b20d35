// Filming the automatic camera's way round the scene.
#include "engine/video/MovieCapture.h"
#include "src/app/VekApp.h"
#include "src/app/tutorial/TutorialView.h"
#include "src/content/TextTables.h"
#include "src/core/VekDbg.h"
#include "src/editor/CaptureManager.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditPage.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "src/editor/tools/EditGuidManager.h"
#include "src/editor/tools/ZR_AutoCamera.h"
#include "src/sharing/SNSPostDialogView.h"
#include "src/ui/AspectMaskManager.h"

namespace tovrik {

// Has to run before any filming, as it hands over the panel, the functions to call and the camera
// for the water mark.
void EditPage::SetupCapture() {
  _capture_manager->_photo_decoration_panel = _photo_decoration_panel;
  _capture_manager->SetData(
      camera_oab,
      [this] {
        _aspect_mask_manager->Hide();
        _edit_guid_manager->HideStepInfo();
      },
      [this] { OnCaptureEnd(); });
  _capture_manager->SetupWaterMark(_cam->cam(), _capture_manager->_capture->_stamp_camera);
}

void EditPage::OnCaptureEnd() {
  _zr_autoCamera->SetShutterEnd();  // it waits until the user is done, as for a photo
  // Changes made through camera_oab are remembered there, and OnMovieSaved undoes them with one
  // Restore.
  camera_oab.AddBackupAndSetActive(_take_photo->Owner(), false);
  camera_oab.AddBackupAndSetActive(VekApp::Instance().FooterObj(), true);
  _photo_decoration_panel->OpenSaveCaptureMovie();
  if (_tutorial_view) _tutorial_view->SetCanvasAlpha(0);
  // Sets the mask to nothing and keeps the old one in a single step. The function below holds it
  // by value, since this method has long returned when the user answers.
  const LayerMask seen = std::exchange(MainCamera()._culling_mask, LayerMask(0));  // the dialog covers it all
  _capture_manager->OpenSaveDialog(
      [this, seen](bool is_save, bool is_album_save, bool is_successful) {
        // After a save the scene stays undrawn, because OnMovieSaved then shows the confirmation
        // and returns early.
        if (!is_save) MainCamera()._culling_mask = seen;
        OnMovieSaved(is_save, is_album_save, is_successful);
      },
      [this] { ShareMovie(); });
}

void EditPage::OnMovieSaved(bool is_save, bool is_album_save, bool is_successful) {
  VekDbg::Log(is_save ? "端末かアルバムに保存" : "キャンセル");
  if (is_save) return _photo_decoration_panel->OpenSaveConfirm(is_successful, is_album_save);
  if (_tutorial_view) _tutorial_view->SetCanvasAlpha(1);
  _photo_decoration_panel->CloseSaveCaptureMovie();
  // Brings back the photo controls and the footer as they were before OnCaptureEnd.
  camera_oab.Restore();
  _aspect_mask_manager->Show();
  // The counterpart of SetShutterEnd, for which PlayAutoCamera is waiting.
  _zr_autoCamera->PhotographingEnd();
}

void EditPage::ShareMovie() {
  std::vector<std::string> hashtags;
  CopyrightBuilder copyright;
  // Fills both arguments from the diorama as it is now, at the moment of sharing.
  _photo_decoration_panel->PickupTextDataFormDiorama(hashtags, copyright);
  SNSPostDialogView::SNSPostDialogViewClass::ShowDialogForVideo(_capture_manager->GetCaptuerLastFilePath(),
                                                                hashtags, copyright.GetCopyrightText());
}

}  // namespace tovrik
