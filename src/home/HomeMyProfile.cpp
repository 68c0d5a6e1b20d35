#include "src/home/HomeMyProfile.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/graphics/Texture.h"
#include "engine/input/Clipboard.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UiLayer.h"
#include "src/app/VekApp.h"
#include "src/content/MDataMgr.h"
#include "src/content/SocialTables.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/Localization.h"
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
#include "src/social/BlockUserListDialogView.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(HomeMyProfile)

static IUser& User() {
  return UserData::Instance().IDataMgr().IUser();
}

HomeMyProfile& HomeMyProfile::Open(std::function<void(bool is_changed)> on_close) {
  auto& profile = Resources::Load<Template>("UI/Home/MyProfile")->Instantiate<HomeMyProfile>();
  Util::PutInFront(*profile.Get<UiLayer>());
  profile._on_close = std::move(on_close);
  profile.Show();
  return profile;
}

void HomeMyProfile::Show() {
  ClosableWindow::Show();
  for (const Ref<Button>& button : {_mask, _close_button})
    Util::SetButtonAct(
        button, [this] { StartClosing(); }, DEFAULT_SE::CANCEL);
  Util::SetButtonAct(_icon_button, [this] { ChangeIcon(); });
  Util::SetButtonAct(_name_change_button, [this] {
    auto& dialog = NameChangeDialogView::Create(*this);
    dialog.SetData(User().name);
    dialog.Show();
  });
  Util::SetButtonAct(_id_copy_button, [] {
    Clipboard::SetText(std::to_string(User().user_id));
    VekApp::Instance().ShowInfoPopup("コピーしました。");
  });
  Util::SetButtonAct(_lvup_reward_button, [] { LvupRewardDialogViewWithCanvas::Open(); });
  Util::SetButtonAct(_honor_button, [this] { ChangeHonor(); });
  Util::SetButtonAct(_block_list_button,
                     [] { AppSNS::BlockUserListDialogView::CreateBlockUserListDialogView(nullptr).Show(); });
  ShowUser();
  SetUserHonor();
}

void HomeMyProfile::ShowUser() {
  const IUser& user = User();
  _name_text->SetText(user.name);
  _id_text->SetText("ID " + std::to_string(user.user_id));
  _lv_text->SetText("Lv." + std::to_string(user.lv));
  const MUserLvExpHolder& levels = MDataMgr::Instance().GetMUserLvExpHolder();
  const auto next = levels.GetMUserLvExp(user.lv + 1);
  _exp_text->SetText(std::to_string(user.exp) + "/" + (next ? std::to_string(next->exp) : "---"));
  _exp_gage->SetValue(levels.GetProgress(user.lv, user.exp));
  PlayerInfo::ShowUserIcon(*_icon_image);
}

void HomeMyProfile::SetUserHonor() {
  const auto honor = MDataMgr::Instance().GetMHonorHolder().GetMHonor(User().honor_id);
  _honor_image->Owner().SetActive(honor != nullptr);
  _no_honor_obj->SetActive(honor == nullptr);
  _honor_loading.Stop();
  if (!honor) return;
  _honor_image->SetSprite(Util::NullSprite());
  _honor_loading = StartTask(Util::SetHonorImage(_honor_image, honor->honor_id));
  MDataMgr::Instance().SetText(_honor_text, honor->honor_text_id);
}

// ---- Name -------------------------------------------------------------------------------------

void HomeMyProfile::OnDecide(const std::string& new_name) {
  ApiManager& api = ApiManager::Instance();
  RequestUserChangeNameModel request;
  request.name = new_name;
  api.CreateRequest<ApiUserChangeNameMgr>(request);
  api.SendApi<ApiUserChangeNameMgr>([profile = Ref(*this), new_name] {
    const auto reply = ApiManager::Instance().GetTypeApiMgr<ApiUserChangeNameMgr>().Response();
    const bool is_changed = reply && reply->is_success != 0;
    const std::string problem = reply ? reply->error_msg : "エラーが発生しました";
    CoroutineHandler::StartStaticCoroutine(
        DoneDialog::Tell(is_changed, is_changed ? "変更しました。" : problem));
    if (!is_changed) return;
    User().name = new_name;
    if (!profile) return;
    profile->_isChange = true;
    profile->ShowUser();
  });
}

// ---- Icon -------------------------------------------------------------------------------------

void HomeMyProfile::ChangeIcon() {
  if (_album) return;
  _album = AlbumDialogWithCanvas::CreateForUserIcon([this](const auto& photo) {
    if (photo) return ClipIcon(photo);
    _album->Hide();
    UserIcon::ResetUserIcon();
    UserIcon::CreateDefaultUserIcon();
    _isChange = true;
    ShowUser();
  });
  _album->Show();
}

void HomeMyProfile::ClipIcon(const std::shared_ptr<const PhotographingData>& photo) {
  const auto picture = Util::LoadTexture(Screenshot::GetFilePath(photo->GetFileName()));
  if (!picture) {
    CoroutineHandler::StartStaticCoroutine(DoneDialog::Tell(false, "写真が見つかりませんでした。"));
    return;
  }
  _album->SleepHide();
  auto& dialog = ClipIconDialogWithCanvas::CreateClipIconDialogWithCanvas();
  dialog.SetData(
      picture, [this, picture](const IconClip::ClipInfo& part) { SaveIcon(*picture, part); },
      [this] { _album->WakeupShow(); });
  dialog.Show();
}

void HomeMyProfile::SaveIcon(const Texture& photo, const IconClip::ClipInfo& part) {
  const auto pixels = [](float share, int size) {
    return static_cast<int>(share * static_cast<float>(size));
  };
  try {
    UserIcon::SaveUserIconImage(
        photo, pixels(part.LeftTexCoord, photo.Width()), pixels(part.BottomTexCoord, photo.Height()),
        pixels(part.TexCoordWidth, photo.Width()), pixels(part.TexCoordHeight, photo.Height()));
  } catch (const std::runtime_error&) {
    CoroutineHandler::StartStaticCoroutine(DoneDialog::Tell(false, "保存できませんでした。"));
    return _album->WakeupShow();
  }
  UserProfile::SetUserIconChangeFlag();
  _album->Hide();
  _isChange = true;
  ShowUser();
}

// ---- Honour -----------------------------------------------------------------------------------

void HomeMyProfile::ChangeHonor() {
  auto& list = HonorListDialogViewWithCanvas::CreateHonorListDialogView([this](int honor_id) {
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
  if (!_closing.IsRunning()) _closing = StartTask(UpdateUserProfileCoroutinue());
}

Task HomeMyProfile::UpdateUserProfileCoroutinue() {
  if (_isChange) {
    UserProfile profile;
    profile.StartUserProfileUpdate();
    co_await Until{[&profile] { return profile.IsUpdateEnd(); }};
    if (!profile.ErrorMsg().empty()) co_await DoneDialog::Tell(false, profile.ErrorMsg());
  }
  Close();
  if (_on_close) _on_close(_isChange);
}

}  // namespace tovrik
