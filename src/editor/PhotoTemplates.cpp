// Decorations that the user keeps by name, for other photos.
#include "src/content/TextTables.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/PlainText.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/editor/PhotoDecorationPanel.h"
#include "src/photo/PhotoDecorationScroller.h"
#include "src/photo/SavePhotoDecorationDialog.h"
#include "src/ui/ClosableWindow.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/HalfSheet.h"
#include "src/ui/SimpleDialog.h"

namespace tovrik {

namespace {

// The first that is free.
std::string CreateTemplateName() {
  // Counts up from 1 and takes the first number without a file, so gaps are filled: with 1 and 3
  // in use, the proposal ends in 2.
  const std::string base = GetTextData("カスタム")->text;
  for (int n = 1;; ++n) {
    std::string name = base + std::to_string(n);
    if (!VekPath::ExistFile(ZRPhotoDecorationModel::GetZRPhotoDecorationPath(name))) return name;
  }
}

}  // namespace

// ---- Keeping one ------------------------------------------------------------------------------

Task PhotoDecorationPanel::StartSavePhotoDecorationDataCoroutine() {
  // The panel and the change of world can both ask for this; while the dialog is open, a second
  // request does nothing.
  if (_save_template_dialog->IsActive()) co_return;
  // A decoration that already has a name proposes it again, so confirming saves to the same path.
  std::string name = Decoration().name.empty() ? CreateTemplateName() : Decoration().name;
  // Repeats until a write succeeds or the dialog gives an empty name. After a failure the name
  // just entered is the next proposal.
  for (bool is_saved = false; !is_saved;) {
    name = co_await _save_template_dialog->StartDialog(name);
    if (name.empty()) co_return;
    // The new name goes to a copy first. Only when the file is written do the decoration and
    // _now_photo_decoration_name take it over, so a failed save leaves both as they were.
    ZRPhotoDecorationModel saved = Decoration();
    saved.name = name;
    is_saved = saved.Save(saved.GetZRPhotoDecorationPath());
    if (is_saved) {
      Decoration() = saved;
      _now_photo_decoration_name = name;
    }
    co_await DoneDialog::Tell(is_saved, is_saved ? "保存しました。" : "保存できませんでした。");
  }
}

// ---- The list ---------------------------------------------------------------------------------

Task PhotoDecorationPanel::StartSelectPhotoDecorationCoroutine() {
  if (!_select_template_sheet->IsEnd()) co_return;
  LoadPhotoDecorationDataAll();
  _select_template_sheet->Owner().SetActive(true);
  // Tapping the template in use passes an empty name, which SelectTemplate turns into a new, empty
  // decoration: a second tap takes the template off.
  _template_scroller->_item_listener = [this](const Scroller::Row& row) {
    SelectTemplate(row->key == _now_photo_decoration_name ? "" : row->key);
  };
  _template_scroller->_delete_listener = [this](const std::string& name) {
    _sub->GetEditPage().StartTask(DeleteTemplate(name));
  };
  ShowTemplates();
  co_await _select_template_sheet->Open();
  // Choosing a row doesn't end the sheet here, so the user can try several templates before
  // closing it. The rows are destroyed only after the closing is through.
  co_await Until{[this] { return _select_template_sheet->IsEnd(); }};
  co_await _select_template_sheet->Close();
  _template_scroller->Destroy();
}

// The newest first, those without a date last.
void PhotoDecorationPanel::LoadPhotoDecorationDataAll() {
  _zr_photo_decoration_model_list.clear();
  const std::string folder = ZRPhotoDecorationModel::GetZRPhotoDecorationDirPath();
  for (const std::string& file : VekPath::GetFindFileList(folder, true, ".*\\.json$")) {
    const std::string path = folder + "/" + file;
    // A file that can't be loaded is logged and left out; the others still appear.
    if (const DecorationPtr decoration = ZRPhotoDecorationModel::CreateLoad(path))
      _zr_photo_decoration_model_list.push_back(decoration);
    else
      VekDbg::LogError("User ZRPhotoDecorationModel Not Found:" + path);
  }
  // Dates are compared as strings in descending order. A missing one counts as the empty string,
  // the smallest of all, and so comes last. Equal dates keep the order in which the files were
  // found.
  std::ranges::stable_sort(
      _zr_photo_decoration_model_list, std::greater(),
      [](const DecorationPtr& decoration) { return decoration->_update_date.value_or(""); });
}

void PhotoDecorationPanel::ShowTemplates() {
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  for (const DecorationPtr& decoration : _zr_photo_decoration_model_list) {
    const auto row = std::make_shared<PhotoDecorationRow>();
    // The key is the name as saved, by which rows are chosen, marked and deleted; the text is only
    // for display.
    row->key = decoration->name;
    row->text = Util::PlainText(decoration->name);
    row->world_id = decoration->world_id;
    rows->push_back(row);
  }
  _template_scroller->Startup(Scroller::SCROLL_MODE::vertical, rows);
  _template_scroller->ClearSelectingKeyList();
  // Starting the list anew needs the mark set again for the template in use.
  _template_scroller->AddSelectingKey(_now_photo_decoration_name);
  _no_template_obj->SetActive(rows->empty());
}

// An empty name: an empty decoration.
void PhotoDecorationPanel::ApplySelectPhotoDecorationData(const std::string& name) {
  if (name.empty()) return StartNewDecoration();
  // A name that isn't in the list changes nothing.
  const auto found = std::ranges::find(_zr_photo_decoration_model_list, name, &ZRPhotoDecorationModel::name);
  if (found != _zr_photo_decoration_model_list.end()) SetDecoration(*found);
}

void PhotoDecorationPanel::SelectTemplate(const std::string& name) {
  // Logged before the decoration is replaced, so that undo leads back to it.
  AddBackupZRPhotoDecorationLog();
  ApplySelectPhotoDecorationData(name);
  _template_scroller->ClearSelectingKeyList();
  _template_scroller->AddSelectingKey(name);
  _template_scroller->RefreshItemView();  // the world may be another one
}

// The photo stays as it is.
Task PhotoDecorationPanel::DeleteTemplate(std::string name) {
  // The name is held by value, because this coroutine outlives the listener call that passed it.
  // One question at a time: a second request is dropped.
  if (_delete_template_dialog->IsActive()) co_return;
  if (!co_await _delete_template_dialog->Ask(GetTextData("テンプレートの削除"),
                                             GetTextData("このテンプレートを削除しますか？"), "削除する"))
    co_return;
  // The file goes first. If that fails, the list still shows the template, in line with what is on
  // the disk.
  const auto result = VekPath::FileDelete(ZRPhotoDecorationModel::GetZRPhotoDecorationPath(name));
  if (result.status_code == VekPath::FILE_STATUS_CODE::FAILURE) {
    co_await DoneDialog::Tell(false, "削除できませんでした。");
    co_return;
  }
  std::erase_if(_zr_photo_decoration_model_list,
                [&name](const DecorationPtr& decoration) { return decoration->name == name; });
  // Only the link to the template is cut, so no row is marked as in use.
  if (_now_photo_decoration_name == name) _now_photo_decoration_name.clear();
  // ShowTemplates starts the list anew, so the place where the user had scrolled to is read before
  // and set after.
  const float position = _template_scroller->GetScrollBarPos();
  ShowTemplates();
  _template_scroller->SetScrollBarPos(position);
  co_await DoneDialog::Tell(true, "削除しました。");
}

}  // namespace tovrik
