// The app root's services for pages: pictures, addresses, the device, dialogs.
#include "engine/assets/Resources.h"
#include "engine/core/Answer.h"
#include "engine/core/Template.h"
#include "engine/graphics/Photo.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/UiLayer.h"
#include "platform/ActivityBridge.h"
#include "platform/Storage.h"
#include "src/app/Footer.h"
#include "src/app/NewsDialog.h"
#include "src/app/VekApp.h"
#include "src/app/VekAppSysObj.h"
#include "src/core/BootSetting.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/DeviceGalleryWrapper.h"
#include "src/core/Localization.h"
#include "src/core/SizeFitting.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilRandom.h"
#include "src/figure/Screenshot.h"
#include "src/missions/MissionService.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/BrowserDialog.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

namespace {

// The result is logged first and then handed on. An empty completion is allowed: the outcome is
// then just in the log.
DeviceGalleryWrapper::MediaSaveCallback LoggedResult(VekApp::SaveResult completion) {
  return [completion = std::move(completion)](bool is_success, const std::string& path) {
    VekDbg::Log("Media save result: " + std::string(is_success ? "True" : "False") + ", path:" + path);
    if (completion) completion(is_success);
  };
}

// Encoding a large photo would hold up the frames. Nobody changes the picture meanwhile.
Task SaveLater(std::shared_ptr<Texture> picture, std::string file_name, bool is_png,
               VekApp::SaveResult completion) {
  // Declared outside the inner block, so the bytes outlive the loading panel, which goes away when
  // the encoding is done and before the gallery is called.
  std::string bytes;
  {
    const LightLoadingPanel panel;
    TaskOf<std::string> encoding = is_png ? EncodePngLater(picture) : EncodeJpegLater(picture);
    bytes = co_await std::move(encoding);
  }
  // A dot anywhere counts as an extension: "photo" saved as PNG becomes "photo.png", while
  // "photo.v2" stays as it is.
  if (file_name.find('.') == std::string::npos)
    file_name += is_png ? ".png" : ".jpg";  // other programs go by it
  DeviceGalleryWrapper::SaveImageToGallery(bytes, file_name, LoggedResult(std::move(completion)));
}

// The two parts are joined as they are, so the path has to bring its own leading slash.
std::string PageAddress(const std::string& path) {
  return BootSetting::HtmlServerUrl() + path;
}

constexpr const char* WEBSITE = "https://tovrik.example";

}  // namespace

// ---- Pictures and movies ----

void VekApp::SaveTextureToDevice(const std::shared_ptr<Texture>& picture, const std::string& file_name,
                                 bool is_png, SaveResult completion) {
  // Returns before the picture is encoded to the end. The outcome comes through completion, and
  // the task holds its own share of the picture until then.
  CoroutineHandler::StartStaticCoroutine(SaveLater(picture, file_name, is_png, std::move(completion)));
}

void VekApp::SaveMovieToDevice_Path(const std::string& movie_path, const std::string& file_name,
                                    SaveResult completion) {
  DeviceGalleryWrapper::SaveVideoFileToGallery(movie_path, file_name, LoggedResult(std::move(completion)));
}

void VekApp::SaveMovieToDevice_byte(const std::string& folder, const std::string& file_name,
                                    SaveResult completion) {
  // No separator is put in between, so the folder must end with one: "movies/" and "a.mp4" give
  // "movies/a.mp4".
  SaveMovieToDevice_Path(folder + file_name, file_name, std::move(completion));
}

bool VekApp::SaveTextureToApp(const std::shared_ptr<Texture>& picture, const std::string& path, float ratio,
                              bool is_png) {
  return Util::SaveTextureToApp(picture, path, ratio, is_png);
}

bool VekApp::SaveMovieToApp_Path(const std::string& movie_path, const std::string& file_name) {
  // The whole movie is read into memory before the copy is written, so its size counts. A file
  // that can't be read is logged and gives false.
  const auto movie = platform::Storage::ReadFile(movie_path);
  if (movie) return Util::SaveToApp(Screenshot::GetFilePath(file_name), *movie);
  VekDbg::Log("error message : " + movie_path + " can't be read");
  return false;
}

std::shared_ptr<Texture> VekApp::ResizeTexture(const std::shared_ptr<Texture>& picture, float ratio) {
  return Util::ResizeTexture(picture, ratio);
}

void VekApp::ProcessImageForThumbnail(std::shared_ptr<Texture>& picture, int clip_width, int clip_height) {
  Util::ProcessImageForThumbnail(picture, clip_width, clip_height);
}

void VekApp::ProcessClipImage(std::shared_ptr<Texture>& picture, int clip_width, int clip_height, int start_x,
                              int start_y) {
  Util::ProcessClipImage(picture, clip_width, clip_height, start_x, start_y);
}

std::shared_ptr<Texture> VekApp::LoadTexture(const std::string& path) {
  return Util::LoadTexture(path);
}

FavoritePhotoData VekApp::LoadFavoritePhotoData() {
  const auto record = ReadSavedRecord<FavoritePhotoData>(Screenshot::GetFavoritePhotoDataPath(),
                                                         "お気に入りを読み込みました");
  // Without a readable record the caller gets an empty one, not an error.
  return record ? *record : FavoritePhotoData();
}

std::shared_ptr<Texture> VekApp::GetFavoritePhotoTextureAtRandom() {
  const std::vector<std::string> names = LoadFavoritePhotoData().photo_name_list;
  // Must come before the draw, whose upper bound would be -1 for an empty list. With three names
  // the bounds are 0 and 2. Callers have to expect null when there are no favorites.
  if (names.empty()) return nullptr;
  const int drawn = Util::DrawNumber(0, static_cast<int>(names.size()) - 1);
  return LoadTexture(Screenshot::GetPhotographingFilePath(names[static_cast<size_t>(drawn)], true));
}

const std::shared_ptr<Sprite>& VekApp::NullSprite() {
  return Util::NullSprite();
}

// Made at the first call and then shared by all callers, so a change to its one pixel would show
// wherever it is used. An alpha of 128 out of 255 covers about half.
const std::shared_ptr<Texture>& VekApp::Tex2D_GlayAlphaTexture2D() {
  static const auto texture = std::make_shared<Texture>(1, 1, Pixel{0, 0, 0, 128});
  return texture;
}

// ---- Web pages ----

std::string VekApp::GetPrivacyPolicyURL() const {
  return PageAddress("/privacy/privacypolicy.html");
}

std::string VekApp::GetTermsURL() const {
  return PageAddress("/terms/terms.html");
}

std::string VekApp::GetCopyrightURL() const {
  return PageAddress("/copyright/copyright.html");
}

std::string VekApp::GetHelpURL() const {
  return PageAddress("/help/help.html");
}

// Leads to an anchor within the help page, so it depends on that page keeping the name "menu2".
std::string VekApp::GetAppSNSPostHelpURL() const {
  return GetHelpURL() + "#menu2";
}

std::string VekApp::GetSpecifiedCommercialTransactionLawURL() const {
  return PageAddress("/law/specified_commercial_transaction_law.html");
}

std::string VekApp::GetPayMentServicesActLawURL() const {
  return PageAddress("/law/payment_services_act_law.html");
}

// Unlike the pages above, this one is on the API server, not on the HTML server.
std::string VekApp::GetEnquireURL() const {
  return BootSetting::ApiServerUrl() + "/Enquire/contact_input.php";
}

std::string VekApp::GetExternalSiteURL() const {
  return WEBSITE;
}

void VekApp::OpenVelmorWebWebsite() {
  BrowserDialog::OpenWebPage(WEBSITE);
  // The visit counts for the mission just when somebody is logged in. The page opens either way.
  if (IsLoginGame()) MissionService::Instance().AddMissionCnt("VELMOR_WEB_ACCESS_CNT_DAILY", 1);
}

// ---- Device ----

// What the phone can't tell is done without.
Task VekApp::GetUserAgentCoroutine() {
  // A string once fetched is kept for later calls. After a failure it is still empty, so the next
  // call asks again.
  if (!userAgentString.empty()) co_return;
  try {
    // The bridge answers later: it is asked once, looked at every frame until it is done, and then
    // read. An exception in any of the three steps ends the wait and is logged.
    platform::ProjectZRActivity::GetInstance().StartGetUserAgent();
    while (!platform::ProjectZRActivity::GetInstance().IsEndSetUserAgent()) co_await NextFrame{};
    userAgentString = platform::ProjectZRActivity::GetInstance().GetUserAgent();
  } catch (const std::exception& failure) {
    VekDbg::LogError("there is no user agent: " + std::string(failure.what()));
  }
}

// A failure gives an empty string, so callers must be ready for a country that isn't known.
std::string VekApp::GetCountryCode() {
  try {
    return platform::ProjectZRActivity::GetInstance().GetCountryCode();
  } catch (const std::exception& failure) {
    VekDbg::LogError("there is no country code: " + std::string(failure.what()));
    return "";
  }
}

// ---- Dialogs ----

void VekApp::PressBackButton() {
  if (_footer) _footer->BackButtonProcessingCalling();
}

// Null when there is no footer or the footer has no dialog canvas.
Ref<SceneObject> VekApp::DialogParent() const {
  return _footer && _footer->dialog_canvas() ? Ref(_footer->dialog_canvas()->Owner()) : nullptr;
}

Ref<SimpleDialog> VekApp::GetSimpleDialog() const {
  return _footer ? _footer->GetSimpleDialog() : nullptr;
}

Ref<ConfirmDialog> VekApp::GetConfirmDialog() const {
  return _footer ? _footer->GetConfirmDialog() : nullptr;
}

void VekApp::ShowInfoPopup(const std::string& key) {
  if (_footer) _footer->ShowInfoPopup(key);
}

// One news dialog at a time. If one is up, the new news isn't shown, but its end_action is added
// to that dialog, so a caller waiting for the close still hears of it.
void VekApp::ShowNewsDialog(Ref<SceneObject> parent, std::shared_ptr<NewsData> news, Action end_action) {
  if (_news_obj) return _news_obj->Get<NewsDialog>()->AddCloseAction(std::move(end_action));
  // Without a parent from the caller, the dialog goes beside the footer, under the same parent.
  if (!parent && _footer_obj) parent = _footer_obj->Parent();
  NewsDialog& dialog = Resources::Load<Template>("Prefabs/NewsDialog")->Instantiate<NewsDialog>(parent);
  // Has to be set before the close action is made, which takes a copy of it. With an empty copy,
  // closing would destroy nothing.
  _news_obj = dialog.Owner();
  // The object may be gone by the time of closing, hence the check. The caller's action runs last,
  // after the badge is updated.
  const Action close = [this, news = _news_obj, end_action = std::move(end_action)] {
    if (news) news->Destroy();
    if (_footer) _footer->UpdateBadge();
    Run(end_action);
  };
  CoroutineHandler::StartStaticCoroutine(dialog.Startup(close, std::move(news)));
}

// The OK button gives true, the other button and the back button give false. The task sleeps until
// one of them answers, then hides the dialog, and quits just for true.
Task VekApp::StartAppEndConfirmationDialogCoroutine() {
  const Answer<bool> quits;
  const Ref<SceneObject> dialog = _app_end_confirmation_dialog_obj;
  dialog->SetActive(true);
  Util::SetButtonAct(dialog, "Dialog/Window/Buttons/OKButton", quits.Gives(true));
  Util::SetButtonAct(dialog, "Dialog/Window/Buttons/CanselButton", quits.Gives(false));
  // The back button acts as a refusal here, so pressing it again closes the question and doesn't
  // quit.
  AndroidBackBtnMgr().AddBackBtnAct(quits.Gives(false), dialog);
  co_await quits;
  dialog->SetActive(false);
  if (*quits) Engine::Quit();
}

Action VekApp::ActionToConfirmAppEnd() {
  return [this] {
    // While the question is up, a further press does nothing. Otherwise a second task would bind
    // the same buttons to its own answer.
    if (!_app_end_confirmation_dialog_obj->IsActive())
      GetVekSystemBehaviour().StartTask(StartAppEndConfirmationDialogCoroutine());
  };
}

// Without a footer there is nothing to hold the notices, and they are dropped.
void VekApp::SetWarningNoticeManager(const std::vector<ResponseWarningNoticeModel>& notices) {
  if (_footer) _footer->GetWarningNoticeManager()->SetData(notices);
}

void VekApp::ShowWarningNotice() {
  if (_footer) _footer->GetWarningNoticeManager()->ShowWarningNotice();
}

bool VekApp::IsDispWarningNotice() const {
  return _footer && _footer->GetWarningNoticeManager()->IsDispDialog();
}

}  // namespace tovrik
