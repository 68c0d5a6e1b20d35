/*
 * Edits a contest entry and lets the user post, change or revoke it. Two records drive it: the one
 * being edited and the one the user had before, if any. Both ways of showing an entry end in
 * SetData, which fills the fields and opens the window; from then on each change of the comment
 * goes through UpdatePostButton, which sets the count and the buttons anew.
 */
#include "src/social/uncalled/ContestPostDialogView.h"

#include "engine/core/ComponentType.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "src/core/util/UtilText.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AppSNS::Contest {

ENGINE_COMPONENT(ContestPostDialogView)

void ContestPostDialogView::Init(Host<IContestPostDialogView> host) {
  _interfaceObject = host;
  Util::SetButtonAct(_changeImageButton, [this] {
    _interfaceObject->OnChangeImage(_editPostData ? _editPostData->_originalFileName : "");
  });
  Util::SetButtonAct(_revokeButton, [this] { _interfaceObject->OnRevoke(); });
  Util::SetButtonAct(_postButton, [this] {
    // Typing changes only the field, so the record still has the comment it was opened with.
    // CanPost keeps the button off while there is no record, which is what makes the access valid.
    _editPostData->_comment = _commentInputField->GetText();
    _interfaceObject->OnPost(*_editPostData);
  });
  _commentInputField->Changed().Set([this](const std::string&) { UpdatePostButton(); });
  Owner().SetActive(false);
}

void ContestPostDialogView::ShowWithBeforeData(const std::string& file_path, const std::string& comment,
                                               const std::string& meta_data,
                                               const std::string& original_file_name) {
  // The record wants the meta data before the comment, the reverse of the arguments. The false
  // says that the photo is unchanged.
  _beforePostData = {file_path, meta_data, comment, original_file_name, false};
  SetData(*_beforePostData);
}

void ContestPostDialogView::ShowAfterSelect(const std::string& file_path, const std::string& meta_data,
                                            const std::string& original_file_name) {
  // Choosing the same photo again is no change: with an earlier entry from a.jpg, a.jpg gives
  // false and b.jpg true. Without an earlier entry it is true for any photo.
  const bool is_new = !_beforePostData || _beforePostData->_originalFileName != original_file_name;
  SetData({file_path, meta_data, "", original_file_name, is_new});
}

void ContestPostDialogView::SetData(const PostData& data) {
  _editPostData = data;
  SetComment(data._comment);
  SetImage(data._imageFilePath);
  // Comes last, because Show works out the buttons from the record and the comment set above.
  Show();
}

void ContestPostDialogView::SetComment(const std::string& comment) {
  _commentInputField->SetText(comment);
}

void ContestPostDialogView::SetImage(const std::string& file_path) {
  _postImage->SetSprite(_interfaceObject->GetImage(file_path));
}

void ContestPostDialogView::Show() {
  _postButtonPostTextObject->SetActive(!_beforePostData);
  _postButtonUpdateTextObject->SetActive(_beforePostData.has_value());
  UpdatePostButton();
  ClosableWindow::Show();
}

void ContestPostDialogView::OnHideCallback() {
  // Lets go of the picture while the window is hidden. SetData puts one in again, a plain Show
  // doesn't.
  _postImage->SetSprite(nullptr);
}

void ContestPostDialogView::UpdatePostButton() {
  // Counts UTF-16 units, so a character outside the basic plane, such as many emoji, counts as
  // two.
  const size_t length = ToUtf16(_commentInputField->GetText()).size();
  _mojiCountText->SetText(Util::Format("{0} / {1}", length, MaxMojiCount));
  // Outside the join period the window is for reading only: the comment is locked and the three
  // buttons are gone.
  const bool is_open = _contestStatus == ContestStatus::JoinPeriod;
  _commentInputField->SetInteractable(is_open);
  for (const Ref<Button>& button : {_changeImageButton, _postButton}) button->Owner().SetActive(is_open);
  _revokeButton->Owner().SetActive(is_open && _beforePostData);
  _postButton->SetInteractable(length <= MaxMojiCount && CanPost());
}

bool ContestPostDialogView::CanPost() const {
  if (!_editPostData) return false;
  // A first entry may go without a comment. A later one must differ in photo or comment, so typing
  // a letter and deleting it turns the button off again.
  return !_beforePostData || _editPostData->_isChangeImage ||
         _commentInputField->GetText() != _beforePostData->_comment;
}

}  // namespace tovrik::AppSNS::Contest
