/*
 * Shows the user's own profile and lets him change his name, icon and honour. A new name is
 * requested from the server directly, while a new icon or honour is only noted through UserProfile
 * and sent by the coroutine that closes the window. _isChange links the two halves: each kind of
 * change sets it, and closing runs the update and reports to the host by it. The close button, the
 * mask and the back key all go through StartClosing, because calling Close directly would skip
 * that update.
 */
#include "src/home/HomeMyProfile.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/Texture.h"
#include "engine/input/Clipboard.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "src/content/MDataMgr.h"
#include "src/content/SocialTables.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/Localization.h"
#include "src/core/util/PlainText.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilPicture.h"
#include "src/figure/Screenshot.h"
#include "src/home/HonorListDialogViewWithCanvas.h"
#include "src/home/LvupRewardDialogViewWithCanvas.h"
#include "src/home/PlayerInfo.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/UserIcon.h"
#include "src/net/UserProfile.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/UserApi.h"
#include "src/photo/AlbumDialogWithCanvas.h"
#include "src/social/AppSNSApiHandlers.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/CircleButton.h"

#include <utility>

namespace tovrik {

ENGINE_COMPONENT(HomeMyProfile)

static IUser& User() {
  return UserData::Instance().IDataMgr().IUser();
}

HomeMyProfile& HomeMyProfile::Open(Host<IHomeMyProfile> host) {
  // The static Ref outlasts the page. Once the window has gone with its page the test below finds
  // it empty, and a new one is made.
  static Ref<HomeMyProfile> of_page;  // goes with its page
  if (!of_page) of_page = Resources::Load<Template>("UI/Home/MyProfile")->Instantiate<HomeMyProfile>();
  of_page->Setup(host);
  of_page->Show();
  return *of_page;
}

void HomeMyProfile::Setup(Host<IHomeMyProfile> host) {
  _interfaceObject = host;
  // The host is replaced at each opening, but the exchange lets only the first call go on to bind
  // the buttons and fill in the user.
  if (std::exchange(_isSetupEnd, true)) return;
  BindButtons();
  ShowUser();
}

void HomeMyProfile::BindButtons() {
  Util::SetButtonAct(_userIconButton, [this] { ChangeIcon(); });
  Util::SetButtonAct(_playerNameChangeButton, [this] {
    auto& dialog = NameChangeDialogView::Create(*this);
    dialog.SetData(User().name);
    dialog.Show();
  });
  Util::SetButtonAct(_playerIDCopyButton, [this] { CopyId(); });
  Util::SetButtonAct(_lvupRewardButton, [] { LvupRewardDialogViewWithCanvas::Open(); });
  Util::SetButtonAct(_changeHonorButton, [this] { ChangeHonor(); });
  Util::SetButtonAct(_blockListButton, [this] {
    AppSNS::BlockUserListDialogView::CreateBlockUserListDialogView(*this).Show();
  });
}

void HomeMyProfile::Show() {
  Util::PutInFront(*Get<UiLayer>());
  // Counts from this opening on; left set, it would make the next closing send the profile again
  // without a change.
  _isChange = false;
  _copyDoneObject->SetActive(false);
  ClosableWindow::Show();
  for (const Ref<Button>& button : {_mask, _close_button})
    Util::SetButtonAct(
        button, [this] { StartClosing(); }, DEFAULT_SE::CANCEL);
  // Needed at each opening, not just the first, because OnHideCallback has let go of the picture.
  SetUserHonor();
}

void HomeMyProfile::OnHideCallback() {
  _honorImage->SetSprite(Util::NullSprite());  // lets go of its picture
}

// ---- What it shows ----------------------------------------------------------------------------

void HomeMyProfile::ShowUser() {
  const IUser& user = User();
  _playerNameText->SetText(Util::PlainText(user.name));
  _playerIDText->SetText(std::to_string(user.user_id));
  _levelText->SetText(std::to_string(user.lv));
  const MUserLvExpHolder& levels = MDataMgr::Instance().GetMUserLvExpHolder();
  // The goal is the entry of the next level: at level 10 with 250 points, and 300 in the entry of
  // level 11, the text is "250/300". Without an entry for the next level it is "250/---".
  const auto next = levels.GetMUserLvExp(user.lv + 1);
  _expText->SetText(std::to_string(user.exp) + "/" + (next ? std::to_string(next->exp) : "---"));
  _expGage->SetValue(levels.GetProgress(user.lv, user.exp));
  SetUserIcon();
}

void HomeMyProfile::SetUserIcon() {
  PlayerInfo::ShowUserIcon(*_userIconImage);
}

void HomeMyProfile::SetUserHonor() {
  const auto honor = MDataMgr::Instance().GetMHonorHolder().GetMHonor(User().honor_id);
  _honorImage->Owner().SetActive(honor != nullptr);
  _noHonorObject->SetActive(honor == nullptr);
  // An earlier load must end before the sprite is cleared, or its picture could arrive afterwards
  // and stand for the wrong honour.
  _honorLoading.Stop();
  _honorImage->SetSprite(Util::NullSprite());
  if (!honor) return;
  _honorLoading = StartTask(Util::SetHonorImage(_honorImage, honor->honor_id));
  MDataMgr::Instance().SetText(_honorText, honor->honor_text_id);
}

void HomeMyProfile::CopyId() {
  Clipboard::SetText(std::to_string(User().user_id));
  _copyDoneObject->SetActive(false);  // the notice starts anew
  _copyDoneObject->SetActive(true);
}

void HomeMyProfile::OnBlockCallback(const AppSNS::AppSNSUser& user, bool is_start_block) {
  if (_interfaceObject) _interfaceObject->OnBlockCallback(user, is_start_block);
}

// ---- Name -------------------------------------------------------------------------------------

void HomeMyProfile::StartChangeName(const std::string& name) {
  // Kept until the reply comes, because the user's data and the shown name change only when the
  // server agrees.
  _afterName = name;
  ApiManager& api = ApiManager::Instance();
  RequestUserChangeNameModel request;
  request.name = name;
  api.CreateRequest<ApiUserChangeNameMgr>(request);
  // The reply brings the user as the server knows him: it is told of a new honour when this closes.
  api.SendApi<ApiUserChangeNameMgr>([profile = Ref(*this), honor_id = User().honor_id] {
    // Done before the window is tested, since the user's data must be put right even if the window
    // has gone by then.
    User().honor_id = honor_id;
    if (profile) profile->OnEndChangeName();
  });
}

void HomeMyProfile::OnEndChangeName() {
  const auto reply = ApiManager::Instance().GetTypeApiMgr<ApiUserChangeNameMgr>().Response();
  // Any value other than 1 is a refusal: its message is told, and name and _isChange stay as they
  // were.
  if (reply->is_success != 1) {
    AppSNS::TellRefusal(reply->error_msg);
    return;
  }
  CoroutineHandler::StartStaticCoroutine(DoneDialog::Tell(true, "変更しました。"));
  _isChange = true;
  User().name = _afterName;
  _playerNameText->SetText(Util::PlainText(_afterName));
}

// ---- Icon -------------------------------------------------------------------------------------

void HomeMyProfile::ChangeIcon() {
  if (_album) return;
  _album = AlbumDialogWithCanvas::CreateForUserIcon([this](const auto& photo) {
    // Set as soon as something is chosen, so closing runs the update even if the clipping is then
    // given up.
    _isChange = true;
    // No photo means that the user wants the default icon back.
    photo ? ClipIcon(photo) : ResetIcon();
  });
  _album->Show();
}

void HomeMyProfile::ResetIcon() {
  _album->Hide();
  UserIcon::ResetUserIcon();
  UserIcon::CreateDefaultUserIcon();
  SetUserIcon();
}

void HomeMyProfile::ClipIcon(const std::shared_ptr<const PhotographingData>& photo) {
  // Loaded before the album is put to sleep, so that a missing photo leaves the album open for
  // another choice.
  const auto picture = Util::LoadTexture(Screenshot::GetFilePath(photo->GetFileName()));
  if (!picture) {
    CoroutineHandler::StartStaticCoroutine(DoneDialog::Tell(false, "写真が見つかりませんでした。"));
    return;
  }
  // The album only sleeps during the clipping: giving up or a failed save wakes it, and a
  // successful save hides it for good.
  _album->SleepHide();
  auto& dialog = ClipIconDialogWithCanvas::CreateClipIconDialogWithCanvas();
  // The first action carries the picture along, because this method has long returned when the
  // user decides.
  dialog.SetData(
      picture, [this, picture](const IconClip::ClipInfo& part) { SaveIcon(*picture, part); },
      [this] { _album->WakeupShow(); });
  dialog.Show();
}

void HomeMyProfile::SaveIcon(const Texture& photo, const IconClip::ClipInfo& part) {
  // The clip comes as shares of the picture and is saved in pixels, with fractions dropped: 0.25
  // of a width of 1080 is 270, and 0.33 of 50 is 16.
  const auto pixels = [](float share, int size) {
    return static_cast<int>(share * static_cast<float>(size));
  };
  UserProfile::SetUserIconChangeFlag();  // first: killed in between, the app would never send the new one
  try {
    UserIcon::SaveUserIconImage(
        photo, pixels(part.LeftTexCoord, photo.Width()), pixels(part.BottomTexCoord, photo.Height()),
        pixels(part.TexCoordWidth, photo.Width()), pixels(part.TexCoordHeight, photo.Height()));
  } catch (const std::runtime_error&) {
    // Nothing new is shown after a failed save; the user is back in the album and can try again.
    CoroutineHandler::StartStaticCoroutine(DoneDialog::Tell(false, "保存できませんでした。"));
    return _album->WakeupShow();
  }
  _album->Hide();
  SetUserIcon();
}

// ---- Honour -----------------------------------------------------------------------------------

void HomeMyProfile::ChangeHonor() {
  auto& list = HonorListDialogViewWithCanvas::CreateHonorListDialogView([this](int honor_id) {
    // Choosing the present honour again changes nothing, so it must not set _isChange and cause an
    // update.
    if (honor_id == User().honor_id) return;
    User().honor_id = honor_id;
    UserProfile::SetHonorId(honor_id);
    _isChange = true;
    SetUserHonor();
  });
  list.SetHonorId(User().honor_id);
  list.Show();
}

// ---- The end ----------------------------------------------------------------------------------

void HomeMyProfile::StartClosing() {
  // Taps and the back key can come while the update is still running; a second coroutine would
  // send the profile and tell the host twice.
  if (!_closing.IsRunning()) _closing = StartTask(UpdateUserProfileCoroutinue());
}

Task HomeMyProfile::UpdateUserProfileCoroutinue() {
  if (_isChange) {
    UserProfile profile;
    // The profile is a local of the coroutine and so lives across the waits, which the reference
    // in the condition relies on.
    profile.StartUserProfileUpdate();
    co_await Until{[&profile] { return profile.IsUpdateEnd(); }};
    if (!profile.ErrorMsg().empty()) co_await DoneDialog::Tell(false, profile.ErrorMsg());
  }
  // The host is told even after a failed update, because the data on this device has changed all
  // the same.
  if (_interfaceObject) _interfaceObject->Close(_isChange);
  Close();
}

}  // namespace tovrik
