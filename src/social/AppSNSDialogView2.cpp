// The dialog's own part: the post and its media. AppSNSReactionList.cpp has the reactions.
#include "src/social/AppSNSDialogView2.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/TimeUtil.h"
#include "src/core/util/UtilText.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/UserIcon.h"
#include "src/ui/MoviePlayerManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AppSNS {

ENGINE_COMPONENT(AppSNSDialogView2)

namespace {

constexpr const char* DATE_FORMAT = "yyyy-MM-dd HH:mm:ss";
constexpr float MOVIE_CONTROLS = 112;  // below the movie, in the player

}  // namespace

void AppSNSDialogView2::Init(Host<IAppSNSDialogView> host) {
  _interfaceObject = host;
  _listElementObject->SetActive(false);
  _customScroll->Init(*this);
  BindButtons();
  Owner().SetActive(false);
}

void AppSNSDialogView2::BindButtons() {
  // The buttons are bound once but read _appSNSData when they are pressed, so the same bindings
  // serve whichever post is open.
  Util::SetButtonAct(_footerBackButton, [this] { Hide(); });
  Util::SetButtonAct(_iconButton, [this] {
    AppSNSUser user;
    user.user_id = _appSNSData->user_id;
    user.name = _appSNSData->user_name;
    _interfaceObject->OnTouchUser(user);
  });
  Util::SetButtonAct(_actionButton, [this] { OnNiceButtonDown(); });
  Util::SetButtonAct(_menuButton, [this] {
    AppSNSMenu& menu = AppSNSMenu::Create(*this);
    menu.SetData(_appSNSData);
    menu.Show();
  });
  BindReactionButtons();
}

bool AppSNSDialogView2::IsOwnPost() const {
  return _appSNSData->user_id == UserData::Instance().IDataMgr().IUser().user_id;
}

// ---- Opening and closing ----------------------------------------------------------------------

void AppSNSDialogView2::SetUserIcon(std::shared_ptr<Sprite> icon) {
  _userIconSprite = icon ? std::move(icon) : UserIcon::GetDefaultUserIconSprite();
  _iconImage->SetSprite(_userIconSprite);
}

void AppSNSDialogView2::SetImage(const Post& post, std::shared_ptr<Sprite> image) {
  SetData(post);
  ShowImage(std::move(image));
}

// Without a picture the image is tinted with Color(0), and a square as wide as the list allows
// holds its place. A later call with the picture fits the layout again.
void AppSNSDialogView2::ShowImage(std::shared_ptr<Sprite> image) {
  _image->SetSprite(image);
  _image->SetColor(image ? Color() : Color(0));
  FitMedia({_imageParentObject, image ? image->Size() : Vec2(1), 0});
}

// SetData comes first because it switches the movie's place on. The size isn't known before the
// player has read the file, so a square stands in for it.
void AppSNSDialogView2::SetMovie(const Post& post, const std::string& movie_path) {
  SetData(post);
  FitMedia({_movieParentObject, Vec2(1), MOVIE_CONTROLS});
  ShowMovie(movie_path);
}

void AppSNSDialogView2::ShowMovie(const std::string& movie_path) {
  // May be called again when the file has arrived: a missing file changes nothing, and a player
  // that exists already is kept.
  if (_moviePlayerManager || !VekPath::ExistFile(movie_path)) return;  // only the icon may have been late
  _moviePlayerManager =
      Resources::Load<Template>("Photo/MoviePlayer")->Instantiate<MoviePlayerManager>(*_movieParentObject);
  constexpr float EDGE = 20;  // the screen's own belongs to the system's gestures
  UiRect& bar = _moviePlayerManager->Owner().Find("Player/Bar")->Rect();
  // The bar becomes 40 narrower in all, EDGE for either side.
  bar.SetSizeDelta(bar.SizeDelta() - Vec2(2 * EDGE, 0));
  _moviePlayerManager->SetData(movie_path, [dialog = Ref(*this), movie = _moviePlayerManager] {
    // Loading may end after the dialog was closed or has made another player. Comparing the
    // players keeps a late one from resizing the wrong post.
    if (!dialog || !movie || dialog->_moviePlayerManager != movie) return;
    movie->Owner().SetActive(!movie->IsFileEerror);
    if (movie->IsFileEerror) return;
    VekDbg::Log("SNS：動画読み込み完了");
    dialog->FitMedia({dialog->_movieParentObject, movie->GetMovieSizeVector(), MOVIE_CONTROLS});
  });
}

void AppSNSDialogView2::SetData(const Post& post) {
  _appSNSResourceManager.Setup(*this);
  // Compared before _listManId is overwritten. A post closed with 3 reactions and opened again
  // with 3 keeps its list and goes on paging from there; with 4 the list is emptied and read anew.
  const bool is_list_kept = _listManId == post->man_id && _listReactionNum == post->reaction_num;
  _listManId = post->man_id;
  if (!is_list_kept) {
    _reactionUserList.clear();
    _isListEnd = false;
  }
  // The calls below read the post from this member, so it has to be set before them.
  _appSNSData = post;
  _imageParentObject->SetActive(!post->is_movie);
  _movieParentObject->SetActive(post->is_movie);
  _nameText->SetText(post->user_name);
  _lvText->SetText("Lv." + Util::WithSeparators(post->user_lv));
  _dateText->SetText(TimeUtil::ToDeviceTime(post->created_at).Format(DATE_FORMAT));
  _snsUniqueIdText->SetText(post->unique_id);
  UpdateAfterActionAccess();
  SelectReaction(post->reaction_text_id, post->reaction_icon_id);
  // On their own post the user gets no reaction controls, nice button or menu. This has to precede
  // FitMedia, since AdjustObjectPosition leaves out a hidden block.
  for (const Ref<SceneObject>& object :
       {_reactionCommandObject, Ref(_actionButton->Owner()), Ref(_menuButton->Owner())})
    object->SetActive(!IsOwnPost());
}

void AppSNSDialogView2::Show() {
  ++_openingNumber;
  _isFirstGetReactionList = true;
  _isResponseIncludeOwnData = false;
  // A request from an earlier opening may have left this false, because its reply is ignored.
  _isEndReqeust = true;
  // Held for the whole opening, so that offsets keep counting in the same list while others go on
  // reacting.
  _getDateDateTime = TimeUtil::GetNowInJapan();
  _customScroll->ResetScrollPos();
  AnimEndBehaviour::Show();
  // Reactions kept from the last opening show at once. The request then fetches what follows them,
  // or does nothing if the list was complete.
  SetReactionScrollList();
  RequestActionList();
}

void AppSNSDialogView2::OnHideCallback() {
  // Without a post there is nothing to close, so a second call doesn't tell the host again.
  if (!_appSNSData) return;
  ++_openingNumber;
  _appSNSResourceManager.Release();
  _customScroll->Reset();
  if (_moviePlayerManager) _moviePlayerManager->Owner().Destroy();
  _moviePlayerManager = nullptr;
  _image->SetSprite(nullptr);
  // The post is taken out before the host is told, so IsShown is already false for it in OnClose.
  // The count at closing is what SetData compares with at the next opening.
  const Post post = std::exchange(_appSNSData, nullptr);
  _listReactionNum = post->reaction_num;
  if (_interfaceObject) _interfaceObject->OnClose(post);
}

void AppSNSDialogView2::Block(const AppSNSUser& user) {
  Hide();
  _interfaceObject->Block(user);
}

// ---- Layout -----------------------------------------------------------------------------------

void AppSNSDialogView2::OnFrame() {
  _appSNSResourceManager.Update();
  // The window may get another size while a post is open.
  if (_appSNSData && _customScroll->Owner().Rect().Size() != _fittedRoom) FitMedia(_media);
}

// As wide as the list, unless the picture is then higher than it.
void AppSNSDialogView2::FitMedia(const Media& media) {
  // Remembered so that OnFrame can repeat the fit when the list's size changes.
  _media = media;
  _fittedRoom = _customScroll->Owner().Rect().Size();
  const Vec2 picture = media.size;
  const Vec2 room = _fittedRoom - Vec2(0, media.extra_height);
  // In a list of 400 by 600, a picture of 800 by 1600 would be 400 by 800. That is too high, so it
  // becomes 300 by 600, with 50 free at either side.
  Vec2 size(room.x, room.x * picture.y / picture.x);
  if (size.y > room.y) size = {room.y * picture.x / picture.y, room.y};
  if (media.extra_height > 0) size.x = room.x;  // the controls need it
  UiRect& rect = media.place->Rect();
  rect.SetInset(Axis::Horizontal, true, (room.x - size.x) / 2, size.x);
  rect.SetInset(Axis::Vertical, false, 0, size.y + media.extra_height);
  AdjustObjectPosition(size.y + media.extra_height);
}

// One below the other, and the reactions below all.
void AppSNSDialogView2::AdjustObjectPosition(float media_height) {
  // Rounded down so that the blocks start at a whole number. With media 300.5 high and blocks of
  // 120 and 80, the rows begin at 500; if the second block is hidden, at 420.
  float top = std::floor(media_height);
  for (const Ref<SceneObject>& block : {_underImageObject, _reactionCommandObject}) {
    if (!block->IsActiveSelf()) continue;
    const float height = block->Rect().Height();
    block->Rect().SetInset(Axis::Vertical, false, top, height);
    top += height;
  }
  // SetMargin takes all four margins, so the other three are read first and handed back unchanged.
  int old_top = 0, left = 0, bottom = 0, right = 0;
  _customScroll->GetMargin(old_top, left, bottom, right);
  _customScroll->SetMargin(static_cast<int>(top), left, bottom, right);
  _customScroll->Relocate();
}

// ---- Nice -------------------------------------------------------------------------------------

void AppSNSDialogView2::UpdateAfterActionAccess() {
  _actionNumText->SetText(Util::WithSeparators(_appSNSData->action_num));
  _actionOnObject->SetActive(_appSNSData->action != 0);
  _actionOffObject->SetActive(_appSNSData->action == 0);
}

void AppSNSDialogView2::OnNiceButtonDown() {
  // The post is captured because another one may be open when the reply comes. The dialog then
  // leaves its own display alone, but the host still hears which post has changed.
  AppSNSActionApiHandler::StartAction(_appSNSData, [dialog = Ref(*this), post = _appSNSData] {
    if (!dialog) return;
    if (dialog->_appSNSData == post) dialog->UpdateAfterActionAccess();
    if (dialog->_interfaceObject) dialog->_interfaceObject->Action(post);
  });
}

}  // namespace tovrik::AppSNS
