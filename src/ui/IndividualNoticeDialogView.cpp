/*
 * Shows a notice of text or a picture, and reports the action and the closing to a host. Init
 * comes first, as it parses the values for placeholders and hides the text and picture roots; run
 * later, it would hide a text already set. A row or the single setters then fill the view, and
 * Show starts the loading of a picture. OnDismiss and OnActionButton note the notice's type in a
 * list shared through IndividualNoticeUtil where its displayed type asks for that. The variant
 * with a canvas is its own view's host and destroys itself on OnClose.
 */
#include "src/ui/IndividualNoticeDialogView.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "src/content/ABMgr.h"
#include "src/content/MDataMgr.h"
#include "src/content/SocialTables.h"
#include "src/core/FilledText.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilText.h"
#include "src/net/IndividualNoticeUtil.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::IndividualNotice {

ENGINE_COMPONENT(IndividualNoticeDialogView)
ENGINE_COMPONENT(IndividualNoticeDialogViewWithCanvas)

void IndividualNoticeDialogView::Init(Host<IIndividualNoticeDialogView> host, const std::string& param) {
  _interfaceObject = host;
  // A param that can't be parsed counts as one without values.
  _paramDict = Util::JsonDeserializeToDict(param).value_or(Util::JsonDict());
  for (const Ref<Button>& button : {_maskButton, _backButton})
    Util::SetButtonAct(button, [this] { OnDismiss(); });
  for (const Ref<Button>& button : {_actionButton, _actionRedButton})
    Util::SetButtonAct(button, [this] { OnActionButton(); });
  _imageRootObject->SetActive(false);
  _textRootObject->SetActive(false);
  SetNoticeButton("", static_cast<int>(ButtonColor::Normal));
  Owner().SetActive(false);
}

void IndividualNoticeDialogView::SetNoticeData(const MIndividualNotice& row) {
  const MDataMgr& texts = MDataMgr::Instance();
  _noticeTypeId = row.notice_type_id;
  // A text is filled in and shown here, but of a picture only the id is kept until Show.
  if (row.image_id == -1)
    SetNoticeText(texts.GetTextString(row.title_text_id), texts.GetTextString(row.description_text_id));
  else
    _imageId = row.image_id;
  SetNoticeButton(texts.GetTextString(row.button_text_id), row.button_color);
  _jsonString = row.param_json;
  _displayedType = row.displayed_type;
}

void IndividualNoticeDialogView::SetNoticeText(const std::string& title, const std::string& description) {
  _titleText->SetText(ReplaceParamString(title));
  _descriptionText->SetText(ReplaceParamString(description));
  _textRootObject->SetActive(true);
}

void IndividualNoticeDialogView::SetNoticeButton(const std::string& text, int button_color) {
  // Both labels get the text, so a later change of colour needs no new one.
  if (!text.empty())
    for (const Ref<RichText>& label : {_buttonText, _buttonRedText}) label->SetText(ReplaceParamString(text));
  // Whatever isn't Normal, which is 0, shows the red button: 1, but also 7.
  const bool is_normal = button_color == static_cast<int>(ButtonColor::Normal);
  _actionButton->Owner().SetActive(is_normal);
  _actionRedButton->Owner().SetActive(!is_normal);
}

std::string IndividualNoticeDialogView::ReplaceParamString(std::string text) const {
  std::vector<TextValue> values;
  for (const auto& [key, value] : _paramDict) {
    // A param of {"count": 3} turns "#count#" into "3". Strings are taken as they are because
    // serialize would put quotes around them, and doubles go through ToText because it would write
    // 1.5 as 1.5E0.
    const std::string shown = value.is_string()   ? std::string(value.get_string())
                              : value.is_double() ? Util::ToText(value.get_double())
                                                  : boost::json::serialize(value);
    values.emplace_back("#" + std::string(key) + "#", shown);
  }
  return FillText(text, values);
}

void IndividualNoticeDialogView::Show() {
  AnimEndBehaviour::Show();
  // Neither -1 nor 0 loads anything.
  if (_imageId > 0) StartTask(LoadImage(_imageId));
}

void IndividualNoticeDialogView::OnHideCallback() {
  if (_interfaceObject) _interfaceObject->OnClose();
}

bool IndividualNoticeDialogView::IsDismissedBy(DisplayedType last) const {
  // Relies on the order of the enum: Once accepts only 0, UntilOKButton accepts 0 and 1. A type of
  // 2 passes neither call below, and a negative one never passes.
  return _displayedType >= 0 && _displayedType <= static_cast<int>(last);
}

void IndividualNoticeDialogView::OnDismiss() {
  // A second tap during the closing would note the type twice.
  if (IsClosing()) return;
  if (IsDismissedBy(DisplayedType::Once))
    IndividualNoticeUtil::_displayedNoticeTypeIdList.push_back(_noticeTypeId);
  HideAnim();
}

void IndividualNoticeDialogView::OnActionButton() {
  if (IsClosing()) return;
  if (IsDismissedBy(DisplayedType::UntilOKButton))
    IndividualNoticeUtil::_displayedNoticeTypeIdList.push_back(_noticeTypeId);
  // The host is told before the closing starts, and must leave this view alive, since HideAnim
  // still needs it.
  if (_interfaceObject) _interfaceObject->OnAction(ReplaceParamString(_jsonString));
  HideAnim();
}

Task IndividualNoticeDialogView::LoadImage(int image_id) {
  const std::string name = "individual_notice_" + Util::Digits(image_id, 6);
  // A local of the coroutine, so the claim is held through the wait and until the sprite has been
  // handed over.
  const ABMgr::Claim bundle(VekPath::GetABDataPath("individual_notice/" + name));
  co_await bundle->WaitLoad();
  const auto picture = bundle->LoadAsset<Sprite>(name);
  if (!picture) co_return;
  _image->SetSprite(picture);
  // Switched on only now, so no empty frame shows during the load; without a sprite it stays
  // hidden.
  _imageRootObject->SetActive(true);
}

// ---- In front of everything -------------------------------------------------------------------

IndividualNoticeDialogViewWithCanvas& IndividualNoticeDialogViewWithCanvas::Create(ActionCallback on_action,
                                                                                   const std::string& param) {
  auto& wrapper = Resources::Load<Template>("Prefabs/individualNoticeDialogViewWithCanvas")
                      ->Instantiate<IndividualNoticeDialogViewWithCanvas>();
  Util::PutInFront(*wrapper._canvas);
  // Init has to be done before the caller gets the wrapper, whose setters write straight into the
  // view. It also leaves the view hidden until Show.
  wrapper.View().Init(wrapper, param);
  wrapper._onActionCallback = std::move(on_action);
  return wrapper;
}

void IndividualNoticeDialogViewWithCanvas::OnAction(const std::string& json) {
  if (_onActionCallback) _onActionCallback(json);
}

}  // namespace tovrik::IndividualNotice
