/*
 * Offers the album's entries for a choice and hands the chosen record to a callback. A factory
 * function creates the layer and calls Init(), which must come before Show(), because the first
 * Show() builds the rows from the mode and the earlier choice. A tap then either selects at once
 * or only marks a cell for the decide button. Both ways end in Select(), which runs the callback
 * and closes the window in two of the modes. Hiding the window destroys the whole layer, while
 * sleeping keeps it with its rows and its mark.
 */
#include "src/photo/AlbumDialogWithCanvas.h"

#include "engine/anim/Animator.h"
#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "src/app/VekApp.h"
#include "src/core/FilledText.h"
#include "src/core/Localization.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilObject.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/WebviewDialogView.h"

namespace tovrik {

ENGINE_COMPONENT(AlbumDialog)
ENGINE_COMPONENT(AlbumDialogWithCanvas)

// They tell where the user was: others in the app don't see them.
static bool ShowsSurroundings(const Album::Entry& entry) {
  return entry->data.IsArMode() || entry->data.IsBackCamMode();
}

void AlbumDialog::Init(Mode mode, SelectCallback on_select, const std::string& selected_name) {
  _mode = mode;
  _on_select = std::move(on_select);
  _selected_name = selected_name;
  // Help and limits belong to posting alone; in the other modes both are switched off.
  const bool is_post = mode == Mode::AppSNSPost;
  _help_button->Owner().SetActive(is_post);
  _post_limit_obj->SetActive(is_post);
  if (is_post) ShowPostLimit();
  Util::SetButtonAct(_help_button, [this] {
    Prefab::WebviewDialogView::OpenPage(VekApp::Instance().GetAppSNSPostHelpURL(), Owner().Parent());
  });
  // _marked can be followed here because Mark() enables the button only while there is a marked
  // cell.
  Util::SetButtonAct(_decide_button, [this] { Select(*_marked); });
}

void AlbumDialog::Show() {
  ClosableWindow::Show();
  // The rows are made once. Waking the dialog comes through here too and finds the list and the
  // mark as they were.
  if (!_scroller->GetScrollerDataList()) SetupScroller();
}

void AlbumDialog::OnHideCallback() {
  // The window can't be shown again after this: the layer above it goes as well.
  Owner().GetAbove<AlbumDialogWithCanvas>()->Hide();
}

// ---- What is offered --------------------------------------------------------------------------

void AlbumDialog::SetupScroller() {
  const Scroller::Rows rows = CreateRows();
  // For a user icon the list isn't empty even without photos, as the reset cell is in it.
  _none_obj->SetActive(rows->empty());
  _decide_button->Owner().SetActive(_is_use_decide_button);
  // The switch is read at each tap, so it decides between marking and selecting at that moment.
  _scroller->_item_listener = [this](const Scroller::Row& row) {
    auto cell = std::static_pointer_cast<AlbumScrollerData>(row);
    _is_use_decide_button ? OnTapToMark(std::move(cell)) : Select(*cell);
  };
  _scroller->Startup(Scroller::SCROLL_MODE::vertical, rows);
  // Looks through the rows for the key of the earlier choice. It may be missing, for instance
  // because its photo has been deleted since.
  const auto selected = std::ranges::find(*rows, _selected_name, &ScrollerData::key);
  // An empty name is ruled out first, so that it can't match a row with an empty key. Mark() is
  // called even without a match, as it also sets the state of the decide button.
  Mark(_selected_name.empty() || selected == rows->end()
           ? nullptr
           : std::static_pointer_cast<AlbumScrollerData>(*selected));
}

Scroller::Rows AlbumDialog::CreateRows() const {
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  // This cell has no entry, which is how Select() comes to pass null for it.
  if (_mode == Mode::UserIconSelect) {
    const auto usual = std::make_shared<AlbumScrollerData>();
    usual->key = "リセット";
    usual->image_path = "UI/Profile/cmn_user_icon";
    usual->load_mode = Scroller::LOAD_MODE::resources;
    AlbumScroller::AddCell(*rows, GetTextData("リセット")->text, usual);
  }
  const std::vector<Album::Entry> album = Album::Read();
  // Album::Read() gives the latest first, so cells of one day follow each other.
  for (const Album::Entry& entry : album)
    if (auto cell = CreateCell(entry)) AlbumScroller::AddCell(*rows, AlbumScroller::DayOf(*entry), cell);
  // The notice is about the surroundings only: movies left out of a choice of photos don't bring
  // it up. With Mode::None nothing is left out.
  _left_out_obj->SetActive(_mode != Mode::None && std::ranges::any_of(album, &ShowsSurroundings));
  return rows;
}

std::shared_ptr<AlbumScrollerData> AlbumDialog::CreateCell(const Album::Entry& entry) const {
  const PhotographingData& data = entry->data;
  // Everything is offered here, even an entry whose medium is missing.
  if (_mode == Mode::None) return AlbumScrollerData::Of(entry);
  const bool is_post = _mode == Mode::AppSNSPost;
  const bool is_photo = data.IsPhotoData();
  // Null leaves the entry out altogether. Movies are offered for posting only; what is merely not
  // selectable still gets a cell further down.
  if (ShowsSurroundings(entry) || (!is_photo && !is_post)) return nullptr;
  auto cell = AlbumScrollerData::Of(entry);
  cell->is_selectable = VekPath::ExistFile(entry->MediaPath());
  if (!is_post) return cell;
  IDataMgr& user = UserData::Instance().IDataMgr();
  // The first value is about today, the second about the posts as a whole. ShowPostLimit() uses
  // the second for its warning.
  const auto [fits_today, fits] = is_photo ? user.IAppSNSInfo().GetCanPostPhoto(user.IAppSNSLimit())
                                           : user.IAppSNSInfo().GetCanPostMovie(user.IAppSNSLimit());
  cell->is_uploaded_sns = user.IAppSNSInfo().IsPosted(data.file_name, data.is_uploaded_sns);
  // All conditions must hold. A photo that fits today's number but not the whole one is shown and
  // can't be selected, and so is one that was posted before.
  cell->is_selectable = cell->is_selectable && fits_today && fits && !cell->is_uploaded_sns;
  return cell;
}

void AlbumDialog::ShowPostLimit() {
  const VekApp& app = VekApp::Instance();
  IDataMgr& user = UserData::Instance().IDataMgr();
  const IAppSNSInfo& posts = user.IAppSNSInfo();
  const IAppSNSLimit& limit = user.IAppSNSLimit();
  // The numbers stop at 0: with a limit of 5 and 7 posts the text says 0, not -2.
  _post_limit_text->SetText(
      FilledText("本日はあと<color=\"red\">画像{0}件 動画{1}件</color>の投稿ができます",
                 {{"{0}", std::max(limit.daliy_limit_photo - posts.daily_post_photo_num, 0)},
                  {"{1}", std::max(limit.daliy_limit_movie - posts.daily_post_movie_num, 0)}})
          ->text);
  const bool can_post_photo = posts.GetCanPostPhoto(limit).second;
  // Shown when either kind is full. If both are, the text below speaks of the photos, as those are
  // asked about first.
  _post_limit_warning_text->Owner().SetActive(!can_post_photo || !posts.GetCanPostMovie(limit).second);
  app.LocalizationTableStringManager()->SetText(
      _post_limit_warning_text,
      can_post_photo
          ? "<color=\"red\">動画は投稿の上限</color>に達しています。\n投稿一覧から削除してください。"
          : "<color=\"red\">画像は投稿の上限</color>に達しています。\n投稿一覧から削除してください。");
}

// ---- Choosing ---------------------------------------------------------------------------------

// A second tap takes the mark away. What was chosen before needs no decision.
void AlbumDialog::OnTapToMark(std::shared_ptr<AlbumScrollerData> cell) {
  // With "a" chosen before, a tap on "b" marks "b", a tap on "a" then changes nothing, and another
  // tap on "b" clears the mark.
  if (cell == _marked)
    Mark(nullptr);
  else if (cell->key != _selected_name)
    Mark(std::move(cell));
}

void AlbumDialog::Mark(std::shared_ptr<AlbumScrollerData> cell) {
  _marked = std::move(cell);
  // The old key goes before the new one is added, so that at most one cell is marked.
  _scroller->ClearSelectingKeyList();
  if (_marked) _scroller->AddSelectingKey(_marked->key);
  // The earlier choice can be marked but not decided on again.
  _decide_button->SetInteractable(_marked && _marked->key != _selected_name);
}

void AlbumDialog::Select(const AlbumScrollerData& cell) {
  // The callback and the mode are read beforehand, because the owner may hide the dialog from
  // inside the callback, and its members are gone then.
  const SelectCallback on_select = _on_select;
  const bool closes = _mode == Mode::GalleryPhotoSelect || _mode == Mode::None;
  // The pointer leads to the record but shares ownership of the entry, so the receiver may keep it
  // after the dialog and its rows are gone.
  on_select(cell.entry ? std::shared_ptr<const PhotographingData>(cell.entry, &cell.entry->data) : nullptr);
  if (closes) Close();
}

// ---- The layer --------------------------------------------------------------------------------

AlbumDialogWithCanvas& AlbumDialogWithCanvas::CreateAlbumDialogWithCanvas(AlbumDialog::Mode mode,
                                                                          SelectCallback on_select,
                                                                          const std::string& selected_name) {
  auto& made =
      Resources::Load<Template>("Prefabs/AlbumDialogWithCanvas")->Instantiate<AlbumDialogWithCanvas>();
  // Put in front before Init(), while the caller has yet to call Show().
  Util::PutInFront(*made._canvas);
  made._album_dialog->Init(mode, std::move(on_select), selected_name);
  return made;
}

AlbumDialogWithCanvas& AlbumDialogWithCanvas::CreateForUserIcon(SelectCallback on_select) {
  return CreateAlbumDialogWithCanvas(AlbumDialog::Mode::UserIconSelect, std::move(on_select));
}
AlbumDialogWithCanvas& AlbumDialogWithCanvas::CreateForAppSNSPost(SelectCallback on_select) {
  return CreateAlbumDialogWithCanvas(AlbumDialog::Mode::AppSNSPost, std::move(on_select));
}
AlbumDialogWithCanvas& AlbumDialogWithCanvas::CreateForContestPost(SelectCallback on_select,
                                                                   const std::string& selected_name) {
  return CreateAlbumDialogWithCanvas(AlbumDialog::Mode::ContestPost, std::move(on_select), selected_name);
}
AlbumDialogWithCanvas& AlbumDialogWithCanvas::CreateForGalleryPhotoSelect(Ref<Camera> camera,
                                                                          SelectCallback on_select) {
  auto& made = CreateAlbumDialogWithCanvas(AlbumDialog::Mode::GalleryPhotoSelect, std::move(on_select));
  // The camera is set on the finished layer, so it has to come after the creation.
  made._canvas->_camera = camera;
  return made;
}

void AlbumDialogWithCanvas::SleepHide() {
  // Only the window is switched off. The layer stays, and with it the callback, the rows and the
  // mark.
  _album_dialog->Owner().SetActive(false);
}

void AlbumDialogWithCanvas::WakeupShow() {
  _album_dialog->Show();
  _album_dialog->_hide_animator->Play("Show", 0, 1);  // from its end: it was there all the time
}

}  // namespace tovrik
