/*
 * Runs the feed: it asks the server for pages of posts, fetches their pictures and shows them in a
 * scrolling list that can be filtered and searched by tag. StartGetSNSData sends a request,
 * AddPage merges the answer into _allDataDict, and ResetScrollList builds the visible rows from
 * that. Pictures go their own way: RequestLoadTexture finds or downloads the file, QueueImage
 * lines it up, OnFrame starts LoadTexture for one at a time, and the list is updated once the
 * sprite is there. Tasks run outside the feed, so they hold a Ref and check it after waiting.
 */
#include "src/social/uncalled/SNSMain.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "platform/Storage.h"
#include "src/app/VekApp.h"
#include "src/app/VekAppSysObj.h"
#include "src/core/VekPath.h"
#include "src/net/SendMessage.h"
#include "src/net/WebApi_AppSNS.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/social/CacheTrim.h"
#include "src/social/PictureFile.h"
#include "src/social/uncalled/SNSHashTag.h"
#include "src/ui/SoundManager.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/uncalled/CheckBox.h"

namespace tovrik {

ENGINE_COMPONENT(SNSMain)

namespace {

namespace fs = std::filesystem;
using platform::DeviceClock;
using namespace std::chrono_literals;

constexpr int ELEMENTS = 48;
constexpr float NEXT_PAGE_WAY = 100;  // that the list must have moved since its end was last pulled
constexpr auto REFRESH_PAUSE = 5s;
constexpr int LOAD_PAUSE = 2;  // frames between two pictures

std::string CacheFolder() {
  return VekPath::GetTemporaryDirPath() + "/sns";
}

// The query is cut off, so a picture keeps its file when just the part behind the question mark
// changes: post 42 with "a/b.jpg?x=1" gives "42_b.jpg". The number in front keeps apart posts
// whose pictures have the same file name.
std::string CachePath(int64_t man_id, const std::string& url) {
  const std::string path = url.substr(0, url.find_first_of("?#"));
  return CacheFolder() + "/" + std::to_string(man_id) + "_" + VekPath::GetFileName(path);
}

auto FileTime(DeviceClock::TimePoint time) {
  return std::chrono::file_clock::from_sys(time);
}

}  // namespace

// ---- The list -------------------------------------------------------------------------------

struct SNSMain::SNSScrollData : CustomScroll::ScrollData {
  explicit SNSScrollData(Post post) : _snsData(std::move(post)) {
    // Needs at least one picture, which AddPage ensures by skipping posts without any. A picture
    // 1080 wide and 1350 high gives 1.25; if a size is missing, the row stays square.
    const MediaInfo& media = _snsData->media_info_list.front();
    if (media.w > 0 && media.h > 0) _aspect = static_cast<float>(media.h) / static_cast<float>(media.w);
  }
  float GetHeight() const override { return _aspect; }
  Post _snsData;
  float _aspect = 1;
};

class SNSMain::SNSListElement : public CustomScroll::ListElementObject {
 public:
  explicit SNSListElement(SNSMain& feed) : _feed(feed) {}

  void InitListSceneObject(SceneObject& element) override {
    _image = element.Get<Image>();
    _empty_color = _image->GetColor();
    Util::SetButtonAct(element, "", [this] { _feed.OpenPost(_snsData); });
  }
  void SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) override {
    _snsData = static_cast<const SNSScrollData&>(*data)._snsData;
    const std::string& url = _snsData->media_info_list.front().url;
    const auto sprite = _feed.GetSprite(url);
    // No download starts from here: a file on the device is queued, and otherwise the element
    // keeps its empty colour until a later update of the list finds the sprite.
    if (!sprite) _feed.RequestLoadTexture(*_snsData, url, false);
    _image->SetSprite(sprite);
    _image->SetColor(sprite ? Color() : _empty_color);
    _mainObject->Find("multiIcon")->SetActive(_snsData->media_info_list.size() > 1);
    // Whatever isn't from Twitter gets the other icon.
    const bool is_twitter = _snsData->sns_type == SNSData::Twitter;
    _mainObject->Find("snsIcon")->Get<Image>()->SetSprite(
        Resources::Load<Sprite>(is_twitter ? "SNS/twitter" : "SNS/instagram"));
  }

 private:
  SNSMain& _feed;
  Ref<Image> _image;
  Color _empty_color;
  Post _snsData;
};

std::unique_ptr<CustomScroll::ListElementObject> SNSMain::CreateListElementClass() {
  return std::make_unique<SNSListElement>(*this);
}

// The newest first.
void SNSMain::ResetScrollList() {
  std::vector<std::shared_ptr<SNSScrollData>> all;
  for (const auto& [man_id, row] : _allDataDict) all.push_back(row);
  std::ranges::sort(all, std::ranges::greater(), [](const auto& row) {
    return std::pair(row->_snsData->created_at, row->_snsData->man_id);
  });
  // Taken before the filter below, so the boxes don't change what the next page request names as
  // its head.
  _headDataManId = all.empty() ? -1 : all.front()->_snsData->man_id;

  const auto shown = std::make_shared<std::vector<std::shared_ptr<CustomScroll::ScrollData>>>();
  for (const auto& row : all) {
    // A post of neither network passes both checks and is shown whatever the boxes say.
    const int network = row->_snsData->sns_type;
    if (network == SNSData::Twitter && !_twitterCheckBox->IsSelect()) continue;
    if (network == SNSData::Instagram && !_instagramCheckBox->IsSelect()) continue;
    shown->push_back(row);
  }
  // Rebuilding starts with a Reset, so the place is saved before it and set again once the new
  // rows are in.
  const CustomScroll::ScrollPosInfo place = _customScroll->GetScrollPos();
  _customScroll->EnableNoneObject(_isEndGetSNSData);
  _customScroll->Reset();
  _customScroll->AddElemObject(*_listElementObject, ELEMENTS);
  _customScroll->SetData(shown);
  _customScroll->SetupEnd();
  _customScroll->SetScrollPos(place);
}

void SNSMain::OnContentsEnd() {
  if (!_isEndGetSNSData || _curlConnection.GetLeft() > 0) return;
  const CustomScroll::ScrollPosInfo place = _customScroll->GetScrollPos();
  // The place is stored even when no page is asked for, so small moves don't add up: after a pull
  // at 500, pulls at 560 and 640 are 60 and 80 away from the one before, and neither loads.
  // Without a stored place the first pull loads at once.
  const auto last = std::exchange(_scrollPosInfo, place);
  if (!last || std::abs(place.GetScrollAmount() - last->GetScrollAmount()) > NEXT_PAGE_WAY)
    StartGetSNSData(_hashTag, true);
}

void SNSMain::OnContentsHead() {
  const auto now = DeviceClock::Now();
  // A request time that lies ahead of now means that the clock was set back; it doesn't count as
  // too soon, or refreshing could stay blocked until the clock caught up.
  const bool is_too_soon = _headDataRequestTime <= now && now - _headDataRequestTime <= REFRESH_PAUSE;
  if (!_isEndGetSNSData || is_too_soon) return;
  _headDataRequestTime = now;
  StartGetSNSData(_hashTag, false);
}

// ---- Opening and closing ----------------------------------------------------------------------

void SNSMain::Init(Host<ISNSMain> host) {
  // The time is shared by all feeds and set once, so a later Init doesn't move it.
  if (_launchTime == DeviceClock::TimePoint()) _launchTime = DeviceClock::Now();
  _interfaceObject = host;
  _listElementObject->SetActive(false);
  _customScroll->Init(*this);
  _customScroll->EnableMoreCols(true);
  for (const Ref<CheckBox>& box : {_twitterCheckBox, _instagramCheckBox}) {
    box->SetSelect(true);
    box->AddListener([this] { ResetScrollList(); });
  }
  Util::SetButtonAct(_hashTagSearchWindowButton, [this] { OpenHashTagList(); });
  Util::SetButtonAct(
      _toHomeButton, [this] { CloseFeed(); }, DEFAULT_SE::NONE);
  Util::SetButtonAct(_clearHashTagButton, [this] { ChangeHashTag(""); });
  Util::SetButtonAct(_hashTagChangeButton, [this] { ChangeHashTag(_hashTagInputField->GetText()); });
  for (auto* event : {&_hashTagInputField->Changed(), &_hashTagInputField->Ended()})
    event->Set([this](const std::string&) { UpdateTagButtons(); });
  UpdateTagButtons();
  if (_snsDialogView) _snsDialogView->Init(*this);
  Owner().SetActive(false);
}

void SNSMain::StartShow() {
  _isStopCacheFileDelete = true;
  if (IsClosing()) Hide();  // it opens anew
  Show();
  // Just the first opening loads by itself; later ones show the posts that are still held. Show
  // has to come first, because Init leaves the panel inactive and StartGetSNSData returns without
  // a request while it is.
  if (!std::exchange(_isShow, true)) StartGetSNSData("", false);
  VekApp::Instance().Sound()->PlayDefaultSlideSE();
}

// Posts and running downloads are kept for the next opening. The deletion of old files also stays
// stopped, as Release is what clears that flag.
void SNSMain::CloseFeed() {
  if (IsClosing()) return;
  _interfaceObject->OnClose();
  CancelHideAnim();
  VekApp::Instance().Sound()->PlayDefaultSlideSE();
}

void SNSMain::WillDestory() {
  _curlConnection.RevokeALLRequest();
  // Nothing sets this back: from here on OnFrame neither loads queued pictures nor updates the
  // list.
  _isWillDestory = true;
}

void SNSMain::Release() {
  WillDestory();
  // A page still on its way now carries an old number, so AddPage drops it even if the feed object
  // lives on.
  ++_request_number;
  _curlConnection.Stop();
  _curlConnection.Release();
  _spriteHolder.Release();
  // Release may run twice, by the owner and again from OnDestroyed. The exchange lets just the
  // first call after an opening clear the shared flag, so the second can't undo what another feed
  // has set meanwhile.
  if (std::exchange(_isShow, false)) _isStopCacheFileDelete = false;
}

// ---- Posts and tags -------------------------------------------------------------------------

void SNSMain::OpenPost(const Post& post) {
  _interfaceObject->OnSelectTweet();
  if (_snsDialogView) _snsDialogView->SetData(post);
}

void SNSMain::OpenHashTagList() {
  // Made at the first use and then kept, which is also why the tag ticked there is still ticked at
  // the next visit.
  if (!_hashTagListDialog) {
    _hashTagListDialog =
        Resources::Load<Template>("SNS/SNSHashTagListDialog")->Instantiate<SNSHashTagListDialog>(Owner());
    _hashTagListDialog->Init(*this);
  }
  _hashTagListDialog->Show();
}

void SNSMain::OnSearchButtonDown(const std::string& tag) {
  // Searching with nothing ticked leaves the current search as it is instead of ending it.
  if (!tag.empty()) ChangeHashTag(tag);
}

// The tag may come as somebody has typed it; all posts are shown without one.
void SNSMain::ChangeHashTag(const std::string& tag) {
  const std::string bare = SNSHashTag::Bare(tag);
  _hashTagInputField->SetTextQuietly(bare);
  // Typing " #Cat " while "Cat" is being searched for just tidies the field and sends no request.
  // The buttons are updated last because StartGetSNSData is what changes _hashTag, with which they
  // compare the field.
  if (bare != _hashTag) StartGetSNSData(bare, false);
  UpdateTagButtons();
}

// One takes over what was typed, the other ends the search for it.
void SNSMain::UpdateTagButtons() {
  // Compares the raw text: "#Cat" in the field counts as a change although "Cat" is the current
  // tag, until ChangeHashTag has stripped it.
  const bool is_current = !_hashTag.empty() && _hashTagInputField->GetText() == _hashTag;
  _hashTagChangeButton->Owner().SetActive(!is_current);
  _clearHashTagButton->Owner().SetActive(is_current);
}

void SNSMain::OnReportButtonDown(const Post& post, bool is_not_reported) {
  if (!is_not_reported) return;
  if (_dialogObject) _dialogObject->Destroy();
  // Kept because the dialog's OnSelect hands back just the reason and not the post.
  _reportSNSData = post;
  auto& dialog = Resources::Load<Template>("SNS/SNSReportDialog")->Instantiate<SNSReportDialog>(_dialogLayer);
  _dialogObject = dialog.Owner();
  dialog.Init(*this);
  dialog.Show();
}

void SNSMain::ReportUnsuitableSNSData(const Post& post, int reason_id) {
  VekApp::Instance().GetVekSystemBehaviour().StartTask(SendReport(Ref(*this), post, reason_id));
}

// The arguments are taken by value since the task goes on after its caller has returned. The post
// is the object that the list's row holds too, so the mark set on it is still there when the post
// is opened again.
Task SNSMain::SendReport(Ref<SNSMain> feed, Post post, int reason_id) {
  WebApi_ReportSNSData::Request body;
  body.man_id = post->man_id;
  body.reason = reason_id;
  co_await SendMessage<WebApi_ReportSNSData>(body);
  post->reported = 1;
  if (feed && feed->_snsDialogView) feed->_snsDialogView->AfterReported(post);
}

// ---- Pages ------------------------------------------------------------------------------------

void SNSMain::StartGetSNSData(const std::string& tag, bool is_next_page) {
  if (!IsActiveAndEnabled()) return;
  RequestSNSGetDataModel request;
  request.hash_tag = tag;
  request.head_data_man_id = -1;
  request.error_man_id_list = _downloadErrorManIdList;
  // Three cases: another tag drops what is held and starts from the beginning; a next page goes on
  // from the offset and start date of the last answer; the same tag without a next page is a
  // refresh, which starts from the beginning but keeps the posts.
  if (tag != _hashTag) {
    _customScroll->Reset();
    _scrollPosInfo.reset();
    _allDataDict.clear();
    _hashTag = tag;
  } else if (is_next_page) {
    request.start_offset_info = request.search_start_date = _search_start_date;
    request.offset = _next_offset;
    request.head_data_man_id = _headDataManId;
  }
  // Blocks OnContentsHead and OnContentsEnd until AddPage has taken in an answer.
  _isEndGetSNSData = false;
  _nowLoadingObject->SetActive(true);

  auto& api = ApiManager::Instance();
  api.CreateRequest<ApiSNSGetDataMgr>(request);
  // The number is raised as the request goes out: if the tag changes from A to B while A's page is
  // under way, A's answer carries 1 against the current 2 and is dropped.
  api.SendApi<ApiSNSGetDataMgr>([feed = Ref(*this), number = ++_request_number, &api] {
    // The feed may be hidden by now, and opened again later.
    VekApp::Instance().GetVekSystemBehaviour().StartTask(
        AddPage(feed, number, api.GetTypeApiMgr<ApiSNSGetDataMgr>().Response()));
  });
}

Task SNSMain::AddPage(Ref<SNSMain> feed, int request_number, std::shared_ptr<ResponseSNSGetDataModel> page) {
  if (!feed || !page || feed->_request_number != request_number) co_return;
  // Compared with the size after the loop to see whether the page brought anything new.
  const size_t known = feed->_allDataDict.size();
  for (const SNSData& post : page->sns_data_list) {
    // A post that is already held keeps its object, and with it a mark that it was reported.
    if (post.media_info_list.empty() || feed->_allDataDict.contains(post.man_id)) continue;
    feed->RequestLoadTexture(post, post.media_info_list.front().url, true);
    feed->_allDataDict[post.man_id] = std::make_shared<SNSScrollData>(std::make_shared<SNSData>(post));
  }
  // After a refresh the next pages are known, and the list's end stays where it was last pulled.
  if (!page->sns_data_list.empty() && feed->_allDataDict.size() == known) feed->_scrollPosInfo.reset();
  feed->_curlConnection.Start();
  feed->_search_start_date = page->search_start_date;
  feed->_next_offset = page->next_offset;
  co_await NextFrame{};
  // Checked again because during the frame's wait the feed may have gone or another request may
  // have begun.
  if (!feed || feed->_request_number != request_number) co_return;
  // Must be set before the list is rebuilt, which passes it on to EnableNoneObject.
  feed->_isEndGetSNSData = true;
  feed->ResetScrollList();
  feed->_nowLoadingObject->SetActive(false);
}

// ---- Pictures ---------------------------------------------------------------------------------

std::shared_ptr<Sprite> SNSMain::GetSprite(const std::string& url) {
  const auto image = _spriteHolder.GetImage(url);
  return image ? image->_sprite : nullptr;
}

void SNSMain::RequestLoadTexture(const SNSData& post, const std::string& url, bool can_download) {
  // Comes before the look at the file, because while the download runs a file may already be there
  // that is not yet complete.
  if (_requestURLList.contains(url)) return;
  const std::string path = CachePath(post.man_id, url);
  if (VekPath::ExistFile(path)) return QueueImage(url, path);
  if (!can_download || platform::Storage::MakeFolder(CacheFolder())) return;
  _requestURLList.insert(url);
  const auto request = std::make_shared<LibCurl::CurlConnection::WebRequest>();
  request->URL = url;
  request->OutputFilePath = path;
  request->callback = [feed = Ref(*this), man_id = post.man_id, path](
                          const std::string& address, bool is_success, int status, const auto&, const auto&) {
    if (feed) feed->OnDownloaded(man_id, address, path, is_success && status >= 200 && status <= 299);
  };
  _curlConnection.AddRequest(request);
}

void SNSMain::OnDownloaded(int64_t man_id, const std::string& url, const std::string& path, bool is_success) {
  // Taken out whatever the result, so that after a failure the picture can be asked for again.
  _requestURLList.erase(url);
  if (is_success) return QueueImage(url, path);
  // What a failed download has left must go, or RequestLoadTexture would take it for the finished
  // picture next time.
  if (VekPath::ExistFile(path)) VekPath::FileDelete(path);
  _downloadErrorManIdList.push_back(man_id);  // the server hears of it with the next page
}

void SNSMain::QueueImage(const std::string& url, const std::string& path) {
  // The list asks again each time an element is filled while its sprite is missing, so the same
  // address can come repeatedly before it is loaded.
  if (std::ranges::find(_loadTexturePool, url, &QueuedImage::url) == _loadTexturePool.end())
    _loadTexturePool.push_back({url, path});
}

void SNSMain::OnFrame() {
  if (_isWillDestory) return;
  if (!_isNowTextureLoading && !_loadTexturePool.empty()) {
    if (_waitFrame > 0) {
      // With a pause of 2, the two frames after a load has ended count 2 to 1 and 1 to 0, and the
      // third starts the next picture. The count stands still while a picture loads or the queue
      // is empty.
      --_waitFrame;
    } else if (const QueuedImage image = _loadTexturePool.front(); _spriteHolder.GetImage(image.url)) {
      _loadTexturePool.erase(_loadTexturePool.begin());
    } else {
      // Set before the task starts: should the task end at once, it clears the flag, and setting
      // it afterwards would block the queue for good.
      _isNowTextureLoading = true;
      _waitFrame = LOAD_PAUSE;
      VekApp::Instance().GetVekSystemBehaviour().StartTask(LoadTexture(Ref(*this), image));
    }
  }
  if (!std::exchange(_isUpdateTextureTiming, false)) return;
  _customScroll->UpdateList();
  if (_snsDialogView) _snsDialogView->UpdateMedia();
}

Task SNSMain::LoadTexture(Ref<SNSMain> feed, QueuedImage image) {
  std::error_code error;
  const auto last_use = fs::last_write_time(image.path, error);
  // Writes the time at most once per file in a run: with a launch at 12:00, yesterday's file is
  // stamped at its first load, and later loads find a time after 12:00. A failure here doesn't
  // keep the picture from loading.
  if (!error && last_use < FileTime(_launchTime))
    fs::last_write_time(image.path, FileTime(DeviceClock::Now()), error);
  const std::shared_ptr<Texture> texture = co_await ReadPictureFile(image.path);
  // An unreadable file is removed even if the feed has gone, so that a later request downloads it
  // anew instead of queueing it again.
  if (!texture) fs::remove(image.path, error);
  if (!feed) co_return;
  // In any case: one that can't be loaded would keep back all others.
  std::erase_if(feed->_loadTexturePool, [&](const QueuedImage& queued) { return queued.url == image.url; });
  feed->_isNowTextureLoading = false;
  if (!texture) co_return;
  feed->_spriteHolder.SetImage(image.url, texture);
  // Leaves the redrawing to OnFrame, which refreshes both the list and an open post.
  feed->_isUpdateTextureTiming = true;
}

// ---- The pictures' files ------------------------------------------------------------------------

void SNSMain::StartDeleteCacheFileCoroutine() {
  // Needs no feed: it works on the folder that CachePath points into and on the static flag that
  // StartShow sets.
  VekApp::Instance().GetVekSystemBehaviour().StartTask(TrimCache(CacheFolder(), _isStopCacheFileDelete));
}

}  // namespace tovrik
