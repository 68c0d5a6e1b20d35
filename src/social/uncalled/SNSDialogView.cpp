/*
 * Shows one post with its text and its pictures, which the user turns over by flicking. Three
 * image objects lie in a strip: the middle one has the current picture and the outer ones its
 * neighbours, so a slide can show the next picture before the index changes. SetData asks the host
 * to load the pictures and shows what is there; UpdateMedia fills in those that come later.
 * _snsData marks the view as open: Close empties it, after which flicks and updates do nothing.
 */
#include "src/social/uncalled/SNSDialogView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "src/core/util/PlainText.h"
#include "src/social/uncalled/SNSHashTag.h"
#include "src/ui/BrowserDialog.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/uncalled/ClickableLinkText.h"
#include "src/ui/uncalled/FlickObject.h"

namespace tovrik {

ENGINE_COMPONENT(SNSDialogView)

namespace {

// These are positions in _imageList, so they must match the order of the names in Init.
enum ImageIndex { LeftImageIndex = 0, CenterImageIndex = 1, RightImageIndex = 2 };
constexpr int SLIDE_FRAMES = 5;

}  // namespace

void SNSDialogView::Init(Host<ISNSDialogView> host) {
  _interfaceObject = host;
  const Ref<SceneObject> window = Find("DialogWindow");
  _scrollRect = window->Find("Scroll View")->Get<ScrollView>();
  _text = window->Find("Scroll View/Viewport/Content/Text")->Get<ClickableLinkText>();
  _pageText = window->Find("MediaPageText")->Get<RichText>();
  _flickObject = window->Find("flickObject")->Get<FlickObject>();
  _imageList.clear();
  for (const char* name : {"ImageLeft", "Image", "ImageRight"})
    _imageList.push_back(_flickObject->Find(name)->Get<Image>());

  const Ref<SceneObject> view = Owner();
  Util::SetButtonAct(view, "Mask", [this] { Close(); });
  Util::SetButtonAct(window, "CloseButton", [this] { Close(); });
  Util::SetButtonAct(window, "SNSButton", [this] {
    if (_snsData) BrowserDialog::OpenWebPage(_snsData->url);
  });
  Util::SetButtonAct(_reportButton, [this] {
    // The flag is true while the post isn't reported, so a press asks for the opposite of the
    // present state.
    if (_snsData) _interfaceObject->OnReportButtonDown(_snsData, _snsData->reported <= 0);
  });
  _text->onClick.Set([this](const std::string& tag) { OnTouchHashTag(tag); });
  using Direction = FlickObject::FlickCallback::Direction;
  _flickObject->ClearFlickCallback();
  _flickObject->AddFlickCallback([this] { FlickMedia(-1); }, Direction::Plus);
  _flickObject->AddFlickCallback([this] { FlickMedia(1); }, Direction::Minus);
  Owner().SetActive(false);
}

void SNSDialogView::SetData(const Post& post) {
  // Comes before the new post is stored, or a slide still under way would go on to change the new
  // post's index.
  Release();
  if (IsClosing()) Hide();  // it opens anew
  _snsData = post;
  _mediaIndex = 0;
  _text->SetText(SNSHashTag::MakeTweetLinkText(Util::PlainText(post->text)));
  _scrollRect->SetNormalizedPosition(Axis::Vertical, 1);
  SetReportButton(*post);
  for (const MediaInfo& media : post->media_info_list) _interfaceObject->LoadImage(*post, media.url);
  _interfaceObject->StartLoadImage();
  // A single picture would be its own neighbour on both sides, so there is nothing to flick to.
  _flickObject->SetEnabled(post->media_info_list.size() > 1);
  SetMedia();
  Show();
}

void SNSDialogView::UpdateMedia() {
  if (_snsData) SetMedia();
}

int SNSDialogView::WrappedIndex(int index) const {
  const int count = static_cast<int>(_snsData->media_info_list.size());
  // Adding count keeps the remainder from going negative: with 3 pictures, -1 gives 2 and 3 gives
  // 0. That is enough for one step past either end. The list must not be empty, as this would
  // divide by zero; SetMedia returns early for that reason.
  return (index + count) % count;
}

void SNSDialogView::SetMedia() {
  if (_snsData->media_info_list.empty()) return;
  for (int i = LeftImageIndex; i <= RightImageIndex; ++i) {
    // With 4 pictures and _mediaIndex 0, the left, middle and right image get pictures 3, 0 and 1.
    const auto index = static_cast<size_t>(WrappedIndex(_mediaIndex + i - CenterImageIndex));
    const auto sprite = _interfaceObject->GetSprite(_snsData->media_info_list[index].url);
    Image& image = *_imageList[static_cast<size_t>(i)];
    image.SetSprite(sprite);
    image.SetEnabled(sprite != nullptr);  // until then one sees the strip's ground
  }
  _pageText->SetText(std::to_string(_mediaIndex + 1) + "/" +
                     std::to_string(_snsData->media_info_list.size()));
}

void SNSDialogView::FlickMedia(int direction) {
  // _strip_place has a value only while a slide runs, so a flick in the middle of one is dropped.
  if (_snsData && !_strip_place) _changeCoroutinue = StartTask(ChangeMedia(direction));
}

Task SNSDialogView::ChangeMedia(int direction) {
  _flickObject->SetEnabled(false);
  _strip_place = _flickObject->Owner().LocalPosition();
  const auto place_of = [this](int index) {
    return _imageList[static_cast<size_t>(index)]->Owner().LocalPosition().x;
  };
  // The distance that brings the neighbour to the middle. With images at -300, 0 and 300,
  // direction 1 gives -300 and direction -1 gives 300.
  const float way = place_of(CenterImageIndex) - place_of(direction < 0 ? LeftImageIndex : RightImageIndex);
  for (int i = 1; i <= SLIDE_FRAMES; ++i) {
    // Each step counts from the place at rest, so rounding doesn't add up: a way of -300 goes
    // through -60, -120, -180 and -240 to -300.
    _flickObject->Owner().SetLocalPosition(*_strip_place +
                                           Vec3(way * static_cast<float>(i) / SLIDE_FRAMES, 0, 0));
    co_await NextFrame{};
  }
  // The strip jumps back and SetMedia shifts the pictures by one image without a frame in between,
  // so the picture that slid in stays where the user sees it.
  PutStripBack();
  if (!_snsData) co_return;  // it closes
  _mediaIndex = WrappedIndex(_mediaIndex + direction);
  SetMedia();
  _flickObject->SetEnabled(true);
}

void SNSDialogView::PutStripBack() {
  // Empties the place as it uses it, so a second call does nothing and a strip at rest isn't
  // moved.
  if (_strip_place) _flickObject->Owner().SetLocalPosition(*std::exchange(_strip_place, std::nullopt));
}

// The slide may have ended in its middle, with the view.
void SNSDialogView::Release() {
  // The task stops first, or its next step would move the strip away again.
  if (_changeCoroutinue) _changeCoroutinue.Stop();
  PutStripBack();
}

void SNSDialogView::SetReportButton(const SNSData& post) {
  _reportedObject->SetActive(post.reported > 0);
  _notReportedObject->SetActive(post.reported <= 0);
}

// The user may look at another post by now.
void SNSDialogView::AfterReported(const Post& post) {
  // Compares the pointers, not the contents, so another object for the same post doesn't count.
  if (post == _snsData) SetReportButton(*post);
}

void SNSDialogView::Close() {
  // Presses that come while the view is already closing stop here, so the host gets OnClose once
  // for each post shown.
  if (!_snsData) return;
  // Emptied before the host is told, so a call from OnClose back into the view finds it closed.
  _snsData = nullptr;
  _interfaceObject->OnClose();
  CancelHideAnim();
}

void SNSDialogView::OnTouchHashTag(const std::string& tag) {
  Close();
  _interfaceObject->TouchHashTag(tag);
}

}  // namespace tovrik
