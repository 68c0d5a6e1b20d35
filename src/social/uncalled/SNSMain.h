// The hashtag feed: posts of outside networks that the game server has gathered. No screen calls this;
// only the download page has old pictures deleted.
#pragma once

#include "platform/DeviceClock.h"
#include "src/net/curl/CurlConnection.h"
#include "src/social/ImageData.h"
#include "src/social/uncalled/SNSDialogView.h"
#include "src/social/uncalled/SNSHashTagListDialog.h"
#include "src/social/uncalled/SNSReportDialog.h"
#include "src/ui/CustomScroll.h"

#include <map>
#include <set>

namespace engine {
class InputField;
}

namespace tovrik {

class CheckBox;

// A panel ("SNS/SNSMain") for whoever has a place for it: Init, StartShow each time that it opens, and before
// it goes Release. Pictures are kept on the device for two days after their last use.
class SNSMain : public AnimEndBehaviour,
                public CustomScroll::ICustomScroll,
                public SNSDialogView::ISNSDialogView,
                public SNSHashTagListDialog::ISNSHashTagListDialog,
                public SNSReportDialog::ISNSReportDialog {
 public:
  using Post = SNSDialogView::Post;

  class ISNSMain {
   public:
    virtual ~ISNSMain() = default;
    virtual void OnClose() = 0;
    virtual void OnSelectTweet() = 0;  // a post opens
    virtual void OnCloseTweet() = 0;
  };

  void Init(Host<ISNSMain> host);
  void StartShow();
  // Lets nothing new begin. What runs ends soon after: IsLoadingEnd.
  void WillDestory();
  bool IsLoadingEnd() const { return _curlConnection.GetLeft() == 0 && !_isNowTextureLoading; }
  void Release();
  void ReportUnsuitableSNSData(const Post& post, int reason_id);

  // Deletes old pictures, one a frame, and none while a feed is open.
  static void StartDeleteCacheFileCoroutine();

  void OnBackKey() override { CloseFeed(); }
  void OnFrame() override;
  void OnDestroyed() override { Release(); }

  std::unique_ptr<CustomScroll::ListElementObject> CreateListElementClass() override;
  void OnContentsHead() override;
  void OnContentsEnd() override;
  std::shared_ptr<Sprite> GetSprite(const std::string& url) override;
  void LoadImage(const SNSData& post, const std::string& url) override {
    RequestLoadTexture(post, url, true);
  }
  void StartLoadImage() override { _curlConnection.Start(); }
  void OnClose() override { _interfaceObject->OnCloseTweet(); }
  void OnReportButtonDown(const Post& post, bool is_not_reported) override;
  void TouchHashTag(const std::string& tag) override { ChangeHashTag(tag); }
  void OnSearchButtonDown(const std::string& tag) override;
  void OnSelect(int reason_id) override { ReportUnsuitableSNSData(_reportSNSData, reason_id); }

 private:
  struct SNSScrollData;
  class SNSListElement;
  // Pictures that are on the device, in the order in which they come into memory.
  struct QueuedImage {
    std::string url;
    std::string path;
  };

  void CloseFeed();
  void OpenPost(const Post& post);
  void OpenHashTagList();
  void ChangeHashTag(const std::string& tag);
  void UpdateTagButtons();

  void StartGetSNSData(const std::string& tag, bool is_next_page);
  static Task AddPage(Ref<SNSMain> feed, int request_number, std::shared_ptr<ResponseSNSGetDataModel> page);
  void ResetScrollList();

  void RequestLoadTexture(const SNSData& post, const std::string& url, bool can_download);
  void OnDownloaded(int64_t man_id, const std::string& url, const std::string& path, bool is_success);
  void QueueImage(const std::string& url, const std::string& path);
  static Task LoadTexture(Ref<SNSMain> feed, QueuedImage image);
  static Task SendReport(Ref<SNSMain> feed, Post post, int reason_id);

  inline static bool _isStopCacheFileDelete = false;
  // When the first feed opened. Pictures that were last used before are marked as used anew.
  inline static platform::DeviceClock::TimePoint _launchTime;

  Ref<CustomScroll> _customScroll;
  Ref<SceneObject> _listElementObject;
  Ref<SceneObject> _nowLoadingObject;
  Ref<CheckBox> _twitterCheckBox;
  Ref<CheckBox> _instagramCheckBox;
  Ref<Button> _hashTagSearchWindowButton;
  Ref<Button> _clearHashTagButton;
  Ref<Button> _hashTagChangeButton;
  Ref<Button> _toHomeButton;
  Ref<InputField> _hashTagInputField;
  Ref<SNSDialogView> _snsDialogView;
  Ref<SceneObject> _dialogLayer;

  LibCurl::CurlConnection _curlConnection;
  Host<ISNSMain> _interfaceObject;
  std::map<int64_t, std::shared_ptr<SNSScrollData>> _allDataDict;  // by man_id
  SNSSpriteHolder<ImageData> _spriteHolder;
  bool _isShow = false;
  std::string _hashTag;
  std::string _search_start_date;
  int _next_offset = 0;
  int64_t _headDataManId = -1;
  bool _isEndGetSNSData = false;
  int _request_number = 0;  // of the last page that was asked for: older ones no longer count
  platform::DeviceClock::TimePoint _headDataRequestTime;
  std::optional<CustomScroll::ScrollPosInfo> _scrollPosInfo;  // where the end was last pulled
  Ref<SNSHashTagListDialog> _hashTagListDialog;
  int _waitFrame = 0;
  std::set<std::string> _requestURLList;
  std::vector<QueuedImage> _loadTexturePool;
  std::vector<int64_t> _downloadErrorManIdList;
  bool _isWillDestory = false;
  bool _isNowTextureLoading = false;
  bool _isUpdateTextureTiming = false;
  Post _reportSNSData;
  Ref<SceneObject> _dialogObject;

  ENGINE_DESCRIBE(SNSMain, AnimEndBehaviour, _customScroll, _listElementObject, _nowLoadingObject,
                  _twitterCheckBox, _instagramCheckBox, _hashTagSearchWindowButton, _clearHashTagButton,
                  _hashTagChangeButton, _toHomeButton, _hashTagInputField, _snsDialogView, _dialogLayer)
};

}  // namespace tovrik
