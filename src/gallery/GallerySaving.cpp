// Saving, publishing and leaving an exhibition room.
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/core/Localization.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/gallery/Gallery.h"
#include "src/gallery/GallerySaveDailog.h"
#include "src/gallery/GalleryUploadDialog.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/SimpleDialog.h"
#include "src/works/GalleryService.h"

namespace tovrik {

TaskOf<Gallery::SaveResult> Gallery::StartGalleryUploadAndSave(bool is_publishing, int public_slot_id) {
  const LightLoadingPanel panel;
  // Looks anew at how everything stands before the document is made, because what is red isn't
  // saved.
  _gallery_data->UpdateUI_GalleryItemHitArea(GetSelectItem());
  const GalleryData::DocumentPtr document = _gallery_data->CreateGalleryDataModel(true);
  WorkingDataService::Instance().SaveTmpData();  // an untouched room, too, lasts without a server
  // Filed under the document's own edit date, by which the list of rooms looks for it.
  SavePicture(document->edit_date);
  SaveResult result;
  result.is_server_success = co_await StartGalleryUpload(document, is_publishing, public_slot_id);
  // The upload has written it, unless the device is full.
  const auto written = platform::Storage::ReadFile(GalleryService::GetGalleryDataPath(_gallery_slot_id));
  // Success on the device needs both: the server took the room, and the file holds exactly this
  // document's text. A file left from an earlier save differs and counts as a failure.
  result.is_local_success = result.is_server_success && written == Util::JsonSerializeObject(*document);
  // Nothing is left to go on with, unless some of it is red.
  if (result.is_local_success && _gallery_data->IsValEqual())
    WorkingDataService::Instance().SetupTmpSaveForGallery(*_gallery_data);
  co_return result;
}

TaskOf<bool> Gallery::StartGalleryUpload(GalleryData::DocumentPtr document, bool is_publishing,
                                         int public_slot_id) {
  const bool is_taken = co_await GalleryService::Instance().UploadGalleryData(document, is_publishing);
  // Changes only when the server has taken it, so a failed upload leaves the earlier slot marked.
  // MakePrivate passes -1, after which no slot counts as published.
  if (is_taken) _published_slot_id = public_slot_id;
  UpdateUI_Public();
  co_return is_taken;
}

namespace {

// Does nothing but last: StartSave keeps it in _save_pause, which thus still runs for 0.3 seconds
// after a save.
Task Pause() {
  co_await Seconds{0.3f};
}

}  // namespace

TaskOf<bool> Gallery::AskWithoutRed() {
  // Without a selection no box stays blue, and the look that follows brings the marks up to date
  // before they are asked for. If all stands well, the answer is true without a dialog.
  CancelSelectItem();
  _gallery_data->UpdateUI_GalleryItemHitArea(nullptr);
  if (_gallery_data->IsBoundingCheckOKAll()) co_return true;
  co_return co_await _gallery_message_dlg->Ask(GetTextData("GALLERY_SAVE_TITLE"),
                                               GetTextData("GALLERY_SAVE_MSG"), "GALLERY_SAVE_OK");
}

Task Gallery::StartSave() {
  if (!co_await AskWithoutRed()) co_return;
  const SaveResult result = co_await SaveAsItIs();
  VekApp::Instance().ShowInfoPopup(result.is_local_success ? "edit_data_save_success"
                                                           : "edit_data_save_failure");
  _save_pause = StartTask(Pause());
}

Task Gallery::Publish() {
  // One button for both ways. With this room in slot 2 and slot 2 published, it is made private
  // and the published slot becomes -1; with slot 1 published, this room is uploaded and 2 takes
  // its place.
  const bool is_published = _gallery_slot_id == _published_slot_id;
  if (!co_await _gallery_upload_dialog->StartUploadDialog(is_published, _published_slot_id)) co_return;
  if (is_published) {
    const bool is_private = co_await MakePrivate();
    co_await GalleryUploadDialog::StartConfirmationDailog(true, is_private);
    co_return;
  }
  if (!co_await AskWithoutRed()) co_return;
  const SaveResult result = co_await StartGalleryUploadAndSave(true, _gallery_slot_id);
  // The dialog reports only what the server said. That the device couldn't keep the room is told
  // apart from it, as it is published all the same.
  co_await GalleryUploadDialog::StartConfirmationDailog(false, result.is_server_success);
  if (result.is_server_success && !result.is_local_success)
    VekApp::Instance().ShowInfoPopup("この端末には、空き容量が足りず\n保存できませんでした。");
}

// As it is saved: whatever the user has changed since, he may only be trying out.
TaskOf<bool> Gallery::MakePrivate() {
  // Without a readable record there is nothing to send, and it counts as failed.
  const auto saved = ReadSavedRecord<GalleryDataModel>(GalleryService::GetGalleryDataPath(_gallery_slot_id));
  if (!saved) co_return false;
  const LightLoadingPanel panel;
  saved->slot_id = _gallery_slot_id;
  co_return co_await StartGalleryUpload(saved, false, -1);
}

// Another device may have furnished it, or an earlier version.
void Gallery::SaveMissingPicture() {
  const auto saved = GalleryDataModel::CreateLoad(GalleryService::GetGalleryDataPath(_gallery_slot_id));
  if (!saved || VekPath::FileExists(GalleryService::GetRoomPicturePath(_gallery_slot_id, saved->edit_date)))
    return;
  // The selection goes first, or its blue box would be in the picture. BackToGallerySelected comes
  // here only when nothing has changed, so the room looks as the record says.
  CancelSelectItem();
  _gallery_data->UpdateUI_GalleryItemHitArea(nullptr);
  SavePicture(saved->edit_date);
}

Task Gallery::BackToGallerySelected() {
  if (!_gallery_data->IsValEqual()) {
    const bool has_file = VekPath::FileExists(GalleryService::GetGalleryDataPath(_gallery_slot_id));
    const auto answer = co_await _gallery_save_dialog->StartSaveDailog(has_file);
    // Cancel stays in the room. Any answer but SAVE falls through to the end and leaves without
    // saving.
    if (answer == GallerySaveDailog::ANSWER::CANCEL) co_return;
    CancelSelectItem();
    if (answer == GallerySaveDailog::ANSWER::SAVE) {
      if (!co_await AskWithoutRed()) co_return;
      const SaveResult result = co_await SaveAsItIs();
      co_await GallerySaveDailog::StartConfirmatioDialog(result.is_local_success);
      // Stays in the room when saving has failed, as leaving would clear the working data and lose
      // the changes.
      if (!result.is_local_success) co_return;
    }
  } else {
    SaveMissingPicture();
  }
  WorkingDataService::Instance().Clear();
  VekApp::Instance().LoadScene("gallery_select");
}

}  // namespace tovrik
