/*
 * Builds the question before a room is published or hidden, and the message afterwards, from text
 * keys.
 */
#include "src/gallery/GalleryUploadDialog.h"

#include "engine/core/ComponentType.h"
#include "src/core/FilledText.h"
#include "src/core/Localization.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/SimpleDialog.h"

namespace tovrik {

ENGINE_COMPONENT(GalleryUploadDialog)

TaskOf<bool> GalleryUploadDialog::StartUploadDialog(bool is_published, int published_slot_id) {
  // Three cases: a published room is to be hidden; no room is published yet (-1); or another one
  // is, say slot 3, whose number then fills #GALLERY_INDEX#.
  const char* const question = is_published              ? "gallery_data_private"
                               : published_slot_id == -1 ? "gallery_data_public_1"
                                                         : "gallery_data_public_2";
  const auto text = FilledText(question, {{"#GALLERY_INDEX#", published_slot_id}});
  const char* const yes = is_published ? "非公開にする" : "公開する";
  return _dialog->Ask(GetTextData(yes), text, yes);
}

Task GalleryUploadDialog::StartConfirmationDailog(bool was_published, bool is_successful) {
  // Hiding successfully gives "result_gallery_data_private_0"; the last digit is 1 on failure.
  return DoneDialog::Tell(is_successful, std::string("result_gallery_data_") +
                                             (was_published ? "private_" : "public_") +
                                             (is_successful ? "0" : "1"));
}

}  // namespace tovrik
