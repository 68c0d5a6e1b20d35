/*
 * Lists the user's gallery slots and leads from a slot to the gallery scene, either with its saved
 * data or with a base chosen for a new room. StartFrame reads the published slot, builds one item
 * for each slot and hands taps to OnSelectItem, which deletes, opens, reports damage or shows the
 * bases. Deleting and renaming run as coroutines through Do, one at a time. Both change the stored
 * data first and then bring the item on the page into line with it.
 */
#include "src/gallery/GallerySelectPage.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/PlainText.h"
#include "src/gallery/GalleryBaseSelectScroller.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/CreateDataNameChangeDialog.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/CustomToggle.h"
#include "src/works/GalleryService.h"
#include "src/works/WorkParams.h"

namespace tovrik {

ENGINE_COMPONENT(GalleryDeleteDialog)
ENGINE_COMPONENT(GallerySelectPage)

TaskOf<bool> GalleryDeleteDialog::StartDeleteDialog(std::string gallery_name) {
  // Cleared on each call because the dialog object is reused: a yes from last time would otherwise
  // count when the user closes it without the OK button. Only that button sets it, before Close
  // lets the wait below end.
  _is_delete = false;
  _name_text->SetText(Util::PlainText(gallery_name));
  Util::SetButtonAct(_ok_btn, [this] {
    _is_delete = true;
    Close();
  });
  Show();
  co_await WaitClosed();
  co_return _is_delete;
}

Task GalleryDeleteDialog::StartConfirmationDailog(bool is_successful) {
  return DoneDialog::Tell(is_successful, is_successful ? "削除しました。" : "削除できませんでした。");
}

// ---- The page ---------------------------------------------------------------------------------

void GallerySelectPage::StartFrame() {
  PageBase::StartFrame();
  // This must be known before CreateItemList, which marks the published item by it. The list in
  // turn must exist before FindTutorialGuidTargetObj is asked for its first item.
  _published_slot_id = GalleryService::Instance().GetSlotIdPublishedGallery();
  ShowBases(false);
  _delete_tgl->SetOnValueChangedAct([this](bool is_on) { SetDeleteMode(is_on); });
  _gallery_base_select_scroller->_item_listener = [this](const auto& row) { OnGalleryBaseSelect(row->key); };
  _gallery_base_select_scroller->FillWidth();
  CreateItemList();
  StartTutorial(ProjectDefine::TutorialSceneNo::GallerySelect);
  VekApp::Instance().FadeInScene();
}

GallerySelectItem::GalleryPtr GallerySelectPage::LoadGalleryData(int slot_id) {
  return GalleryDataModel::CreateLoad(GalleryService::GetGalleryDataPath(slot_id));
}

void GallerySelectPage::CreateItemList() {
  // Slots count from 1 and each gets an item even when it has no data, so the item of slot 3 is at
  // index 2. GetGallerySelectItem relies on this order.
  for (int slot_id = 1; slot_id <= GalleryService::GALLERY_DATA_CNT; ++slot_id) {
    const auto gallery = LoadGalleryData(slot_id);
    SceneObject& made = _base_gallery_select_item->Owner().Copy(_base_gallery_select_item_parent);
    made.SetActive(true);
    const Ref<GallerySelectItem> item = made.Get<GallerySelectItem>();
    item->SetData(
        slot_id, gallery, (gallery ? gallery->slot_id : slot_id) == _published_slot_id,
        [this](int slot) { OnSelectItem(slot); },
        [this](int slot) { Do(&GallerySelectPage::StartGalleryNameChangeCoroutine, slot); });
    _item_list.push_back(item);
  }
  _base_gallery_select_item->Owner().SetActive(false);
}

// An id below 1 or above the number of slots makes at() throw; for 0 the index wraps round to a
// huge number.
GallerySelectItem& GallerySelectPage::GetGallerySelectItem(int slot_id) const {
  return *_item_list.at(static_cast<size_t>(slot_id) - 1);
}

Ref<SceneObject> GallerySelectPage::FindTutorialGuidTargetObj(int script_no,
                                                              const std::vector<std::string>&) {
  using enum ProjectDefine::TutorialScriptNo;
  switch (static_cast<ProjectDefine::TutorialScriptNo>(script_no)) {
    case GallerySelectListButtonGuid:
      return _item_list.front()->Owner();
    case GallerySelectDeleteButtonGuid:
      return _delete_tgl->Owner();
    case GallerySelectGalleryBaseButtonGuid:
      return _gallery_base_select_scroller->GetItemObj(0);
    default:
      return nullptr;
  }
}

void GallerySelectPage::Do(Task (GallerySelectPage::*what)(int slot_id), int slot_id) {
  // The coroutine is created only when nothing is running, so a second tap on delete or rename
  // starts nothing and isn't queued.
  if (!_work.IsRunning()) _work = StartTask((this->*what)(slot_id));
}

void GallerySelectPage::OnSelectItem(int slot_id) {
  const GallerySelectItem& item = GetGallerySelectItem(slot_id);
  // Delete mode comes first, so that a tap on a slot with data asks to delete it instead of
  // opening it, and a damaged one can be deleted too.
  if (_delete_tgl->isOn()) return Do(&GallerySelectPage::DeleteGalleryData, slot_id);
  if (item.GetGalleryData()) return Open(slot_id);
  if (item.IsDamaged())  // the next start fetches it
    return VekApp::Instance().Footer()->GetSimpleDialog()->OpenDialog(
        GetTextData("ギャラリー"), GetTextData("データの読み込みに失敗しました"), nullptr);
  // Kept for OnGalleryBaseSelect, which learns only the base from the scroller and not the slot.
  _select_slot_id = slot_id;
  ShowGalleryBaseSelect();
}

// ---- Into a room ------------------------------------------------------------------------------

void GallerySelectPage::Open(int slot_id) const {
  const auto& interior = GetGallerySelectItem(slot_id).GetGalleryData()->interior_save_data;
  VekApp::Instance().LoadScene(
      "gallery",
      ParamsStr::Write(GalleryParams{.GALLERY_JSON_PATH = GalleryService::GetGalleryDataPath(slot_id),
                                     .GALLERY_SLOT_ID = slot_id,
                                     .GALLERY_BASE_ID = interior ? interior->gallery_base_id : 0,
                                     .PUBLISHED_SLOT_ID = _published_slot_id}));
}

void GallerySelectPage::ShowBases(bool is_shown) {
  _gallery_base_select_obj->SetActive(is_shown);
  _gallery_select_obj->SetActive(!is_shown);
  _delete_tgl->Owner().SetActive(!is_shown);
}

void GallerySelectPage::ShowGalleryBaseSelect() {
  ShowBases(true);
  AndroidBackButtonMgr::Instance().AddBackBtnAct([this] { HideGalleryBaseSelect(); },
                                                 _gallery_base_select_obj);
  _gallery_base_select_scroller->Startup(Scroller::SCROLL_MODE::vertical,
                                         GalleryBaseSelectScroller::CreateRows());
}

void GallerySelectPage::HideGalleryBaseSelect() {
  _gallery_base_select_scroller->Destroy();
  ShowBases(false);
}

// No JSON path is passed, which sets a new room apart from Open. The key must begin with a number,
// as std::stoi throws otherwise: "12" gives base 12.
void GallerySelectPage::OnGalleryBaseSelect(const std::string& gallery_base_id) const {
  VekApp::Instance().LoadScene("gallery",
                               ParamsStr::Write(GalleryParams{.GALLERY_SLOT_ID = _select_slot_id,
                                                              .GALLERY_BASE_ID = std::stoi(gallery_base_id),
                                                              .PUBLISHED_SLOT_ID = _published_slot_id}));
}

// ---- Changing what is there -------------------------------------------------------------------

void GallerySelectPage::SetDeleteMode(bool is_delete_mode) {
  _delete_mode_obj->SetActive(is_delete_mode);
  // The back button works through the toggle because OnSelectItem asks the toggle whether a tap
  // deletes.
  if (is_delete_mode)
    AndroidBackButtonMgr::Instance().AddBackBtnAct([this] { _delete_tgl->SetIsOn(false); }, _delete_mode_obj);
  for (const Ref<GallerySelectItem>& item : _item_list) item->SetDeleteMode(is_delete_mode);
}

Task GallerySelectPage::DeleteGalleryData(int slot_id) {
  GallerySelectItem& item = GetGallerySelectItem(slot_id);
  const std::string name =
      item.GetGalleryData() ? item.GetGalleryData()->gallery_name : GallerySelectItem::NumberText(slot_id);
  if (!co_await _gallery_delete_dialog->StartDeleteDialog(name)) co_return;
  // The local data goes first and alone decides what the user is told. If that fails, the
  // coroutine ends after the message and GalleryService::Delete isn't called.
  const bool is_deleted = GalleryService::Instance().DeleteLocal(slot_id);
  if (is_deleted) {
    item.SetGalleryData(nullptr);
    item.SetDeleteMode(_delete_tgl->isOn());
  }
  co_await GalleryDeleteDialog::StartConfirmationDailog(is_deleted);
  if (!is_deleted) co_return;
  const LightLoadingPanel panel;
  co_await GalleryService::Instance().Delete(slot_id);
}

Task GallerySelectPage::StartGalleryNameChangeCoroutine(int slot_id) {
  GallerySelectItem& item = GetGallerySelectItem(slot_id);
  // Changes go into a copy, so a cancelled dialog or a failed upload leaves the item's model as it
  // was. The slot must have data, because that model is dereferenced here.
  const auto renamed = std::make_shared<GalleryDataModel>(*item.GetGalleryData());
  const std::string name = co_await _gallery_name_change_dialog->StartDialog(
      GetTextData("ギャラリー名を変更しますか？"), renamed->gallery_name);
  if (name.empty()) co_return;
  renamed->gallery_name = name;
  renamed->slot_id = slot_id;  // that's where it will be written
  bool is_taken = false;
  {
    // The panel lives only in this block, so it's gone before the confirmation opens.
    const LightLoadingPanel panel;
    is_taken = co_await GalleryService::Instance().UploadGalleryData(renamed, item.IsPublished());
  }
  if (!is_taken) co_return;
  // The upload has written it, unless the device is full.
  const auto written = LoadGalleryData(slot_id);
  // Reading the data back tells whether the new name has arrived: if "A" became "B" but the file
  // still says "A", the item keeps its model and the dialog reports failure.
  const bool is_written = written && written->gallery_name == name;
  if (is_written) {
    item.SetGalleryData(written);
    item.SetDeleteMode(_delete_tgl->isOn());
  }
  co_await CreateDataNameChangeDialog::StartConfirmationDailog(is_written);
}

}  // namespace tovrik
