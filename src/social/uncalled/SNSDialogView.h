// One post of the hashtag feed. No screen calls this.
#pragma once

#include "src/core/Host.h"
#include "src/net/uncalled/SNSApi.h"
#include "src/ui/AnimEndBehaviour.h"

#include <optional>

namespace engine {
class Button;
class Image;
class RichText;
class ScrollView;
class Sprite;
}  // namespace engine

namespace tovrik {

class ClickableLinkText;
class FlickObject;

// Shows its pictures, through which the user flicks, and its text with hashtags to tap.
class SNSDialogView : public AnimEndBehaviour {
 public:
  using Post = std::shared_ptr<SNSData>;

  class ISNSDialogView {
   public:
    virtual ~ISNSDialogView() = default;
    virtual std::shared_ptr<Sprite> GetSprite(const std::string& url) = 0;  // may be none yet
    virtual void LoadImage(const SNSData& post, const std::string& url) = 0;
    virtual void StartLoadImage() = 0;
    virtual void OnClose() = 0;
    virtual void OnReportButtonDown(const Post& post, bool is_not_reported) = 0;
    virtual void TouchHashTag(const std::string& tag) = 0;
  };

  void Init(Host<ISNSDialogView> host);
  void SetData(const Post& post);
  // Whenever a picture has arrived.
  void UpdateMedia();
  void AfterReported(const Post& post);
  void Close();
  void Release();
  void OnBackKey() override { Close(); }

 private:
  void SetMedia();
  void SetReportButton(const SNSData& post);
  void FlickMedia(int direction);
  Task ChangeMedia(int direction);
  void PutStripBack();
  int WrappedIndex(int index) const;
  void OnTouchHashTag(const std::string& tag);

  Host<ISNSDialogView> _interfaceObject;
  Ref<FlickObject> _flickObject;  // on the strip that holds the pictures
  std::vector<Ref<Image>> _imageList;
  Ref<ClickableLinkText> _text;
  Ref<RichText> _pageText;
  Ref<ScrollView> _scrollRect;
  Ref<Button> _reportButton;
  Ref<SceneObject> _reportedObject;
  Ref<SceneObject> _notReportedObject;
  int _mediaIndex = 0;  // of the picture in the middle
  Post _snsData;
  TaskHandle _changeCoroutinue;
  std::optional<Vec3> _strip_place;  // while it slides: where it belongs

  ENGINE_DESCRIBE(SNSDialogView, AnimEndBehaviour, _reportButton, _reportedObject, _notReportedObject)
};

}  // namespace tovrik
