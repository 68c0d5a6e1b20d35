/*
 * Leads the user through posting a photo or movie: network, logo, text, done. Create sets up the
 * dialog and Show opens it on the network step; Choose goes on to the logo, or for a movie
 * straight to the text. OnDecide takes the stamped photo and InputTextMode prepares the text,
 * after which Post writes the file, sends it and tells the result. ShowStep switches the visible
 * step, and OnBackKey asks the active objects where the user is. Linking and posting run in _work,
 * and the buttons wired in Setup and the back key do nothing meanwhile.
 */
#include "src/sharing/SNSPostDialogView.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Project.h"
#include "engine/graphics/Photo.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "platform/ActivityBridge.h"
#include "platform/Desktop.h"
#include "platform/Storage.h"
#include "src/core/AppRoot.h"
#include "src/core/DeviceGalleryWrapper.h"
#include "src/core/Localization.h"
#include "src/core/VekPath.h"
#include "src/missions/MissionService.h"
#include "src/net/AnalysisLogData.h"
#include "src/sharing/HashTagList.h"
#include "src/sharing/SNSUtil.h"
#include "src/sharing/SharePicture.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/MoviePlayerManager.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(SNSPostDialogView)

// ---- Opening and closing ----------------------------------------------------------------------

SNSPostDialogView& SNSPostDialogView::Create(const std::vector<std::string>& hashtags, std::string copyright,
                                             Action on_close) {
  auto& dialog = Resources::Load<Template>("SNS/SNSPostDialog")
                     ->Instantiate<SNSPostDialogView>(AppRoot::Get().DialogParent());
  dialog._hashTagList->SetData(hashtags);
  dialog._copyright = std::move(copyright);
  dialog._onCloseCallback = std::move(on_close);
  // Needs no photo or path yet: the caller adds one of them before Show.
  dialog.Setup();
  return dialog;
}

void SNSPostDialogView::SNSPostDialogViewClass::ShowDialogForPhoto(std::shared_ptr<Texture> photo,
                                                                   std::vector<std::string> hashtags,
                                                                   std::string copyright, Action on_close) {
  SNSPostDialogView& dialog = Create(hashtags, std::move(copyright), std::move(on_close));
  dialog._tex = std::move(photo);
  dialog.Show();
}

void SNSPostDialogView::SNSPostDialogViewClass::ShowDialogForVideo(std::string movie_path,
                                                                   std::vector<std::string> hashtags,
                                                                   std::string copyright, Action on_close) {
  SNSPostDialogView& dialog = Create(hashtags, std::move(copyright), std::move(on_close));
  dialog._videoFilePath = std::move(movie_path);
  dialog.Show();
}

void SNSPostDialogView::Setup() {
  // Mask, cancel and OK all just close the dialog, but not while a task still uses it.
  for (const Ref<Button>& button : {_maskButton, _selectSNSCancelButton, _okButton})
    Util::SetButtonAct(button, [this] {
      if (!_work.IsRunning()) HideAnim();
    });
  // Makes the button's action for one network; Twitter has its own, as it must be linked first.
  const auto choose = [this](SNS_TYPE type) {
    return [this, type] {
      if (!_work.IsRunning()) Choose(type);
    };
  };
  Util::SetButtonAct(_instagramButton, choose(SNS_TYPE::INSTAGRAM));
  Util::SetButtonAct(_facebookButton, choose(SNS_TYPE::FACEBOOK));
  Util::SetButtonAct(_twitterButton, [this] {
    if (!_work.IsRunning()) _work = StartTask(ChooseTwitter());
  });
  Util::SetButtonAct(_tweetButton, [this] {
    if (!_work.IsRunning()) _work = StartTask(Post());
  });
  Util::SetButtonAct(_backButton, [this] { OnBackKey(); });
  _logoAndCopyrightUI->Init(*this);
  for (AuthoredEvent<std::string>* event : {&_inputField->Changed(), &_inputField->Ended()})
    event->Set([this](const std::string& text) { AnalyzeText(text); });
}

void SNSPostDialogView::Show() {
  SelectSNSMode();
  AnimEndBehaviour::Show();
}

void SNSPostDialogView::OnBackKey() {
  if (_work.IsRunning()) return;
  // From a photo's text back to its logo; from the first or last step out; from the logo, or a
  // movie's text, to the networks.
  if (_textInputObject->IsActiveSelf() && IsPhoto())
    ShowStep(_logoAndCopyrightUI->Owner().Parent());
  else if (_selectSNSObject->IsActiveSelf() || _postCompleteObject->IsActiveSelf())
    HideAnim();
  else
    SelectSNSMode();
}

void SNSPostDialogView::OnHideCallback() {
  Run(_onCloseCallback);
  Owner().Destroy();
}

void SNSPostDialogView::ShowStep(const Ref<SceneObject>& step) {
  for (const Ref<SceneObject>& each :
       {_selectSNSObject, _logoAndCopyrightUI->Owner().Parent(), _textInputObject, _postCompleteObject})
    each->SetActive(each == step);
}

// ---- The network ------------------------------------------------------------------------------

void SNSPostDialogView::SelectSNSMode() {
  // Asked at each return to this step, so an app installed meanwhile is noticed.
  const bool is_installed = SNSUtil::InstagramLib::IsInstagramInstalled();
  _instagramButton->SetInteractable(is_installed);
  _instagramNotInstallText->SetActive(!is_installed);
  ShowStep(_selectSNSObject);
}

Task SNSPostDialogView::ChooseTwitter() {
  co_await SNSUtil::TwitterAuthenticationCoroutinue();
  // Without a link the dialog stays at the networks.
  if (SNSUtil::TwitterLib::IsAuthed()) Choose(SNS_TYPE::TWITTER);
}

void SNSPostDialogView::Choose(SNS_TYPE type) {
  // The others share one size. The panel keeps the logo while the size stays.
  const bool is_twitter = type == SNS_TYPE::TWITTER;
  // Only a change to or from Twitter calls for a new size: Twitter to Instagram does, Instagram to
  // Facebook doesn't. A first choice of Instagram compares equal with NONE, which is why the flag
  // starts as true.
  if (is_twitter != (_select_sns_type == SNS_TYPE::TWITTER)) _isResizeTextureReset = true;
  _select_sns_type = type;
  if (!IsPhoto()) return InputTextMode();
  // Clears the flag as it reads it, so that coming back with the same size skips SetData.
  if (std::exchange(_isResizeTextureReset, false))
    _logoAndCopyrightUI->SetData(SNSUtil::Picture::ResizeTexture(*_tex, is_twitter), _copyright,
                                 GetTextData("この画像を投稿しますか？")->text);
  ShowStep(_logoAndCopyrightUI->Owner().Parent());
}

// ---- The text ---------------------------------------------------------------------------------

void SNSPostDialogView::OnDecide(std::shared_ptr<Texture> photo) {
  // Twitter's picture alone gets the data block; for the others the photo is passed on unchanged.
  _postTexture =
      _select_sns_type == SNS_TYPE::TWITTER
          ? SNSUtil::Picture::EembedData(*photo, SNSUtil::Picture::CreateDataBlock(EMBED_MAGIC_STRING))
          : std::move(photo);
  _photoImage->SetSprite(Sprite::Of(_postTexture));
  InputTextMode();
}

void SNSPostDialogView::InputTextMode() {
  ShowStep(_textInputObject);
  _photoImage->Owner().SetActive(IsPhoto());
  if (!IsPhoto()) ShowMovie();

  // Off for Facebook, since Send gives it DEFAULT_HASH_TAG and not the field's text.
  const bool has_text = _select_sns_type != SNS_TYPE::FACEBOOK;
  _inputField->SetInteractable(has_text);
  _inputField->Get<Image>()->SetTint(has_text ? Color{1, 1, 1, 1} : Color{0.5f, 0.5f, 0.5f, 1});
  // What was typed outlasts another look at the photo. Facebook takes the hashtag only.
  if (!has_text || _inputField->GetText().empty()) _inputField->SetText(DEFAULT_HASH_TAG);
  _inputLimit->SetActive(_select_sns_type == SNS_TYPE::INSTAGRAM);
  _maxText->SetText("/" + std::to_string(INSTAGRAM_TEXT_MAX_LENGTH));
  // AnalyzeText leaves the button alone except for Instagram, so one switched off by a too long
  // text must come on again here for another network.
  _tweetButton->SetInteractable(true);
  AnalyzeText(_inputField->GetText());
  if (has_text) _inputField->Focus();
}

void SNSPostDialogView::AnalyzeText(const std::string& text) {
  if (_select_sns_type != SNS_TYPE::INSTAGRAM) return;
  // UTF-16 units, not bytes or letters: "#トヴリク" counts 5 though it has 13 bytes in UTF-8, and 😀
  // counts 2.
  const size_t length = ToUtf16(text).size();
  const bool is_short_enough = length <= INSTAGRAM_TEXT_MAX_LENGTH;
  _nowText->SetText(std::to_string(length));
  _nowText->SetColor(*Project::FindColor(is_short_enough ? "text_quiet" : "danger"));
  _tweetButton->SetInteractable(is_short_enough);
}

void SNSPostDialogView::ShowMovie() {
  // Made at the first movie step and kept; going back and choosing again only sets the data anew.
  if (!_moviePlayer)
    _moviePlayer =
        Resources::Load<Template>("Photo/MoviePlayer")->Instantiate<MoviePlayerManager>(*_mediaArea);
  _moviePlayer->SetData(_videoFilePath, nullptr);
}

// ---- Posting ----------------------------------------------------------------------------------

Task SNSPostDialogView::Post() {
  // Asked before anything is counted or sent; the dialog stays on the text, so the user can try
  // again.
  if (DeviceGalleryWrapper::CheckPermission() != DeviceGalleryWrapper::Permission::Granted) {
    // A member, since this coroutine ends at once while the notice is still up; OnDestroyed lets
    // it go.
    _permissionNotice = std::make_unique<GotoSettingDialogView::GotoSettingDialogViewClass>();
    _permissionNotice->ShowDialog();
    co_return;
  }
  // Counted before sending, so a failed post counts too and a second try counts again.
  for (const char* counter : {"SNS_UPLOAD_WEEKLY", "SNS_UPLOAD"})
    MissionService::Instance().AddMissionCnt(counter, 1);
  // Indexed by SNS_TYPE, so the order must follow the enum: FACEBOOK = 3 gives "facebook".
  static constexpr const char* NAMES[] = {"", "twitter", "instagram", "facebook"};
  AnalysisLogData::Instance().AddLog("c_sns_upload",
                                     boost::json::object{{"sns", NAMES[static_cast<int>(_select_sns_type)]}});

  bool is_sent = false;
  {
    // Lives for this block only, so the loading panel is gone before the result is told.
    const LightLoadingPanel panel;
    const std::string file = co_await WritePostFile();
    // An empty name means that writing failed and counts as not sent.
    if (!file.empty()) is_sent = co_await Send(file);
  }
  if (!is_sent) {
    co_await DoneDialog::Tell(false, "投稿できませんでした。");
  } else if (_select_sns_type == SNS_TYPE::TWITTER) {
    ShowStep(_postCompleteObject);
  } else {
    TellWhereItIs();
  }
}

// The user goes on in the other app. On a desktop that may be any program, which needs the file.
void SNSPostDialogView::TellWhereItIs() {
  const std::string folder = platform::ProjectZRActivity::OutboxFolder();
  const auto text = GetTextData(_select_sns_type == SNS_TYPE::INSTAGRAM
                                    ? "Instagramに渡しました。\n文章は貼り付けてください。"
                                    : "Facebookに渡しました。")
                        ->Clone();
  // Goes into the clone, so the text from GetTextData doesn't grow by a folder each time.
  text->text += "\n\n" + folder;
  SimpleDialog& dialog = *AppRoot::Get().GetSimpleDialog();
  dialog.OpenDialog(GetTextData("シェア"), text, nullptr,
                    [folder] { platform::Desktop::ShowFolder(folder); });
  dialog.ChangeCancelButtonText(GetTextData("閉じる"));
  dialog.ChangeOkButtonText(GetTextData("フォルダーを開く"));
}

// Empty when it can't be written.
TaskOf<std::string> SNSPostDialogView::WritePostFile() {
  if (!IsPhoto()) co_return _videoFilePath;
  const std::string path = VekPath::GetTemporaryDirPath() + "/post_sns.png";
  const std::string png = co_await EncodePngLater(_postTexture);
  co_return platform::Storage::WriteFile(path, png) ? path : "";
}

TaskOf<bool> SNSPostDialogView::Send(std::string file) {
  const std::string& text = _inputField->GetText();
  switch (_select_sns_type) {
    case SNS_TYPE::TWITTER:
      co_return co_await SNSUtil::TwitterLib::Post(text, file);
    case SNS_TYPE::FACEBOOK:
      co_return IsPhoto() ? SNSUtil::FacebookLib::ShareImage(file, DEFAULT_HASH_TAG)
                          : SNSUtil::FacebookLib::ShareVideo(file, DEFAULT_HASH_TAG);
    // Instagram is what remains, as the text step is reached only through Choose.
    default:
      co_return SNSUtil::InstagramLib::Post(text, IsPhoto(), file);
  }
}

}  // namespace tovrik
