// Notices for one user: a text or a picture, and a button that leads somewhere.
#pragma once

#include "src/core/Host.h"
#include "src/core/util/UtilJson.h"
#include "src/ui/AnimEndBehaviour.h"

namespace engine {
class Button;
class Image;
class RichText;
class UiLayer;
}  // namespace engine

namespace tovrik {
struct MIndividualNotice;
}

namespace tovrik::IndividualNotice {

// The dialog itself, for a page that is its host or for the wrapper below. After Init it is filled
// either by SetNoticeData from a row or by the single setters, and then shown.
class IndividualNoticeDialogView : public AnimEndBehaviour {
 public:
  // What the host hears: OnAction brings the action button's JSON with its placeholders filled in,
  // and OnClose comes from the hide callback, whichever way the notice was closed.
  struct IIndividualNoticeDialogView {
    virtual ~IIndividualNoticeDialogView() = default;
    virtual void OnAction(const std::string& json) = 0;
    virtual void OnClose() = 0;
  };
  // What dismisses the notice for good: any close, only the action button, or nothing.
  enum class DisplayedType { Once, UntilOKButton, DuringSatisfiedCondition };
  // Rows and setters carry this as an int; each colour has a button object of its own, and just
  // one of the two is active.
  enum class ButtonColor { Normal, Red };

  void Init(Host<IIndividualNoticeDialogView> host, const std::string& param);
  // With an image_id other than -1 the title and description are not set.
  void SetNoticeData(const MIndividualNotice& row);
  // Also makes the text part visible, which Init has hidden.
  void SetNoticeText(const std::string& title, const std::string& description);
  void SetNoticeButton(const std::string& text, int button_color);  // an empty text leaves the label
  void SetNoticeTypeId(int notice_type_id) { _noticeTypeId = notice_type_id; }
  void SetParamJsonString(const std::string& json) { _jsonString = json; }
  // Has to come before Show, where the loading starts.
  void SetImageId(int image_id) { _imageId = image_id; }
  // Takes the number of a DisplayedType, 0 to 2; with a negative one no close is noted.
  void SetDisplayedType(int displayed_type) { _displayedType = displayed_type; }
  // Replaces each "#key#" by the value that Init's param has for the key.
  std::string ReplaceParamString(std::string text) const;

  void Show() override;
  void OnHideCallback() override;
  // Counts like a tap on the mask or the back button, so a notice of type Once is noted here too.
  void OnBackKey() override { OnDismiss(); }

  Ref<Button> _maskButton;
  Ref<Button> _backButton;
  Ref<Button> _actionButton;
  Ref<Button> _actionRedButton;
  Ref<SceneObject> _imageRootObject;
  Ref<Image> _image;
  Ref<SceneObject> _textRootObject;
  Ref<RichText> _titleText;
  Ref<RichText> _descriptionText;
  Ref<RichText> _buttonText;
  Ref<RichText> _buttonRedText;

 private:
  bool IsDismissedBy(DisplayedType last) const;
  void OnDismiss();
  void OnActionButton();
  Task LoadImage(int image_id);

  // Tested before each call, so the notice also closes without a host.
  Host<IIndividualNoticeDialogView> _interfaceObject;
  int _noticeTypeId = 0;
  // Kept beyond Init, because texts set later and the action's JSON are filled from it.
  Util::JsonDict _paramDict;
  // Holds the placeholders still unfilled; they are replaced when the action button is tapped.
  std::string _jsonString;
  // 0 is Once: if nobody sets a type, any close by the user notes the notice.
  int _displayedType = 0;
  int _imageId = -1;  // -1: a notice of text

  ENGINE_DESCRIBE(IndividualNoticeDialogView, AnimEndBehaviour, _maskButton, _backButton, _actionButton,
                  _actionRedButton, _imageRootObject, _image, _textRootObject, _titleText, _descriptionText,
                  _buttonText, _buttonRedText)
};

// In front of everything; gone when it has closed.
class IndividualNoticeDialogViewWithCanvas : public Component,
                                             public IndividualNoticeDialogView::IIndividualNoticeDialogView {
 public:
  using ActionCallback = std::function<void(const std::string& json)>;
  // The caller fills the returned dialog and calls Show. The reference must not be used after the
  // notice has closed, since the object is then destroyed.
  static IndividualNoticeDialogViewWithCanvas& Create(ActionCallback on_action, const std::string& param);

  void SetNoticeData(const MIndividualNotice& row) { View().SetNoticeData(row); }
  void SetNoticeTypeId(int notice_type_id) { View().SetNoticeTypeId(notice_type_id); }
  void SetDisplayedType(int displayed_type) { View().SetDisplayedType(displayed_type); }
  void SetParamJsonString(const std::string& json) { View().SetParamJsonString(json); }
  void SetNoticeText(const std::string& title, const std::string& text) { View().SetNoticeText(title, text); }
  void SetNoticeButton(const std::string& text, int button_color) {
    View().SetNoticeButton(text, button_color);
  }
  void SetImageId(int image_id) { View().SetImageId(image_id); }
  void Show() { View().Show(); }
  // Destroys the object directly: called from outside, it skips the closing animation and doesn't
  // note the notice's type.
  void Close() { Owner().Destroy(); }

  void OnAction(const std::string& json) override;
  void OnClose() override { Close(); }

  Ref<UiLayer> _canvas;
  Ref<IndividualNoticeDialogView> _individualNoticeDialogView;

 private:
  // Not tested for null, so the template has to have this reference filled in before Create calls
  // Init.
  IndividualNoticeDialogView& View() const { return *_individualNoticeDialogView; }

  // May be empty; the action button then only closes the notice.
  ActionCallback _onActionCallback;

  ENGINE_DESCRIBE(IndividualNoticeDialogViewWithCanvas, Component, _canvas, _individualNoticeDialogView)
};

}  // namespace tovrik::IndividualNotice
