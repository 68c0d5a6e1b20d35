/*
 * Lists the album by tab and order, opens single entries and deletes several at once. The page
 * holds the entries and the favourites; UpdateList() builds the rows anew from them after each
 * change of tab, order or content. Taps open the detail view, or in delete mode change the
 * selection, which is kept by the scroller as keys. Delete mode ends through the hiding of its
 * bar, whether the user or a finished deletion closes it, so the cleaning up is done in one place.
 */
#include "src/photo/AlbumPage.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/core/FilledText.h"
#include "src/core/Localization.h"
#include "src/photo/AlbumDetailView.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/CustomToggle.h"

namespace tovrik {

ENGINE_COMPONENT(AlbumPage)

static constexpr const char* SORT_NAME = "album";

void AlbumPage::StartFrame() {
  PageBase::StartFrame();
  // Entries, favourites and order have to be there before UpdateList() is called at the end.
  _entries = Album::Read();
  _favorites.Load();
  _sort_data = Sort::SortDialog::LoadSortData(SORT_NAME, Sort::SortOrder::Down, Sort::SortType::SaveDate);
  for (const Ref<Toggle>& tab : {_all_button, _photo_button, _movie_button, _favorite_button})
    Util::SetToggleAct(tab, [this](bool is_on) {
      // A change of tab may tell the tab that goes off as well; reacting to the other one alone
      // builds the list once.
      if (is_on) UpdateList();
    });
  Util::SetButtonAct(_sort_button, [this] {
    _sort_dialog->OpneDialog(
        {Sort::SortType::SaveDate},
        [this](const Sort::SortData& data) {
          _sort_data = data;
          UpdateList();
        },
        SORT_NAME);
  });
  // Switching off just closes the bar; EndDeleteMode() follows when that hides.
  _delete_icon_tgl->SetOnValueChangedAct(
      [this](bool is_on) { is_on ? StartDeleteMode() : _delete_mode_ui->Close(); });
  _delete_mode_ui->SetHideAnimFunc([this] { EndDeleteMode(); });
  Util::SetButtonAct(_delete_button, [this] { AskToDelete(); });
  _album_scroller->_item_listener = [this](const Scroller::Row& row) {
    OnTap(std::static_pointer_cast<AlbumScrollerData>(row));
  };
  _album_scroller->FillWidth();
  // Starts without rows, which UpdateList() then sets the same way as for every later change.
  _album_scroller->Startup(Scroller::SCROLL_MODE::vertical, nullptr);
  UpdateList();
  UpdatePhotoCount();
  VekApp::Instance().FadeInScene();
}

void AlbumPage::DestroyFrame() {
  _album_scroller->Destroy();
}

// ---- The list ---------------------------------------------------------------------------------

bool AlbumPage::IsInTab(const AlbumEntry& entry) const {
  // The tab for everything needs no question of its own: when none of the other three is on, the
  // last line gives true.
  if (_photo_button->Value()) return entry.data.IsPhotoData();
  if (_movie_button->Value()) return !entry.data.IsPhotoData();
  return !_favorite_button->Value() || _favorites.Contains(entry);
}

Scroller::Rows AlbumPage::CreateRows() const {
  std::vector<Album::Entry> entries;
  std::ranges::copy_if(_entries, std::back_inserter(entries),
                       [this](const Album::Entry& entry) { return IsInTab(*entry); });
  // Album::Read() has sorted them with the latest first, which is the descending order, so
  // ascending only needs turning round.
  if (_sort_data.sort_order == static_cast<int>(Sort::SortOrder::Up)) std::ranges::reverse(entries);
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  for (const Album::Entry& entry : entries) {
    const auto cell = AlbumScrollerData::Of(entry);
    cell->is_favorite = _favorites.Contains(*entry);
    AlbumScroller::AddCell(*rows, AlbumScroller::DayOf(*entry), cell);
  }
  return rows;
}

void AlbumPage::UpdateList() {
  // The selection goes with the old rows. Otherwise entries of another tab could stay selected
  // unseen and be deleted along.
  _album_scroller->ClearSelectingKeyList();
  _album_scroller->SetScrollerData(CreateRows());
  _album_scroller->ChangeScrollerData(false, Scroller::SCROLL_MODE::vertical);
  const bool is_empty = _album_scroller->GetScrollerDataCount() == 0;
  // An empty favourites tab has a notice of its own, so at most one of the two is shown.
  _none_obj->SetActive(is_empty && !_favorite_button->Value());
  _none_obj_fav->SetActive(is_empty && _favorite_button->Value());
  _delete_icon_tgl->SetInteractable(!is_empty);
  UpdateDeleteButton();
}

void AlbumPage::UpdatePhotoCount() {
  const auto photos =
      std::ranges::count_if(_entries, [](const Album::Entry& entry) { return entry->data.IsPhotoData(); });
  _photo_count_text->SetText(std::to_string(photos));
  // Movies are what remains: 12 entries with 9 photos give 3. The signed size matches the signed
  // count.
  _movie_count_text->SetText(std::to_string(std::ssize(_entries) - photos));
}

void AlbumPage::OnTap(std::shared_ptr<AlbumScrollerData> cell) {
  if (!_is_delete_mode) {
    VekApp::Instance().Footer()->HideFooterButton();
    _detail_view->Open(cell->entry, _favorites);
    // Set anew at each opening, as it holds the cell that was tapped. Holding it keeps the cell
    // alive even if the rows are replaced meanwhile.
    _detail_view->SetHideAnimFunc([this, cell] { OnEndDetail(*cell); });
    return;
  }
  // A second tap takes an entry out of the selection again.
  if (_album_scroller->IsSelecting(cell->key))
    _album_scroller->RemoveSelectKey(cell->key);
  else
    _album_scroller->AddSelectingKey(cell->key);
  UpdateDeleteButton();
}

void AlbumPage::OnEndDetail(AlbumScrollerData& cell) {
  VekApp::Instance().Footer()->ShowFooterButton();
  // The user may have changed the mark in the detail view. Only the cell is brought up to date,
  // not the rows: in the favourites tab an entry that lost its mark stays until the next
  // UpdateList().
  cell.is_favorite = _favorites.Contains(*cell.entry);
  _album_scroller->RefreshItemView();
}

// ---- Deleting several -------------------------------------------------------------------------

void AlbumPage::StartDeleteMode() {
  _is_delete_mode = true;
  _delete_mode_ui->Show();
  UpdateDeleteButton();
  VekApp::Instance().Footer()->HideFooterButton();
}

void AlbumPage::EndDeleteMode() {
  _is_delete_mode = false;
  // Without notice, as the toggle's handler would close the bar that is just being hidden.
  _delete_icon_tgl->SetIsOnWithoutNotify(false);
  _album_scroller->ClearSelectingKeyList();
  VekApp::Instance().Footer()->ShowFooterButton();
}

void AlbumPage::UpdateDeleteButton() {
  _delete_button->SetInteractable(!GetSelectedEntries().empty());
}

std::vector<Album::Entry> AlbumPage::GetSelectedEntries() const {
  std::vector<Album::Entry> selected;
  // Works as long as the key of a cell is the name of its entry. The result has the order of
  // _entries, not that of the taps.
  std::ranges::copy_if(_entries, std::back_inserter(selected), [this](const Album::Entry& entry) {
    return _album_scroller->IsSelecting(entry->Name());
  });
  return selected;
}

void AlbumPage::AskToDelete() {
  const std::vector<Album::Entry> entries = GetSelectedEntries();
  const auto text = FilledText("album_delete_dialog_text", {{"#NUM#", entries.size()}});
  // One favourite among them is enough for the extra line.
  if (std::ranges::any_of(entries, [this](const Album::Entry& entry) { return _favorites.Contains(*entry); }))
    text->text += "\n" + GetTextData("お気に入りが含まれています。")->text;
  // The dialog keeps its own copy of the list, so what is deleted is what the user was asked
  // about, whatever is selected by then.
  _delete_dialog->OpenDialog(GetTextData("確認"), text, nullptr, [this, entries] { Delete(entries); });
  _delete_dialog->ChangeOkButtonText(GetTextData("削除する"));
}

void AlbumPage::Delete(const std::vector<Album::Entry>& entries) {
  std::vector<Album::Entry> deleted;
  // A failure doesn't stop the others. Only those that are really gone are taken from the
  // favourites and from the page.
  std::ranges::copy_if(entries, std::back_inserter(deleted),
                       [](const Album::Entry& entry) { return Album::Delete(*entry); });
  _favorites.Remove(deleted);
  // Compares pointers, which works because the list to delete was copied from _entries and shares
  // its objects.
  std::erase_if(_entries, [&](const Album::Entry& entry) { return std::ranges::count(deleted, entry) > 0; });
  UpdateList();
  UpdatePhotoCount();
  // Ends delete mode through the bar's hiding, which also brings the footer back.
  _delete_mode_ui->Close();
  // If 2 of 3 were deleted, the sizes differ and the popup says that some are left.
  VekApp::Instance().ShowInfoPopup(deleted.size() == entries.size() ? "album_delete_popup_text"
                                                                    : "削除できなかったものがあります。");
}

}  // namespace tovrik
