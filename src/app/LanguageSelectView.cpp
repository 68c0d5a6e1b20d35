/*
 * Wires the language buttons, writes the chosen language into the app's settings and redraws what
 * is already on screen. A tap runs through the button's callback to OnSelectLanguage, which moves
 * the mark and applies the language at once, but saves nothing. Hide applies the marked language
 * again and saves it. SetData connects the buttons and takes the first mark from the current
 * language, so it has to run before the view can be used.
 */
#include "src/app/LanguageSelectView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/core/AppSettingData.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(LanguageButton)
ENGINE_COMPONENT(LanguageSelectView)
ENGINE_COMPONENT(LanguageManager)

namespace {

void Redraw(Ref<SceneObject> obj) {
  Util::UpdateLocalizaionSteringAll(obj);
  // Texts that stay the same may still have other letter forms.
  for (TextGraphic* text : obj->GetAllBelow<TextGraphic>(true)) text->ShapeAnew();
  for (LocalizationImage* image : obj->GetAllBelow<LocalizationImage>(true)) image->UpdateLocalizationData();
}

}  // namespace

void LanguageButton::SetData(int index, std::function<void(int index)> on_select) {
  Util::SetButtonAct(_button, [index, on_select = std::move(on_select)] { on_select(index); });
  // Forced, because the state is compared with itself here: without the force SetSelect would
  // return early and leave the text in the wrong colour for that state.
  SetSelect(_select_object->IsActiveSelf(), true);
}

void LanguageButton::SetSelect(bool is_select, bool is_force) {
  if (is_select == _select_object->IsActiveSelf() && !is_force) return;
  _select_object->SetActive(is_select);
  _text->SetColor(is_select ? _select_text_color : _default_text_color);
}

void LanguageSelectView::SetData() {
  Util::SetButtonAct(_mask, [this] { Hide(); });
  Util::SetButtonAct(_close_button, [this] { Hide(); });
  for (size_t i = 0; i < _language_button_list.size(); ++i)
    _language_button_list[i]->SetData(static_cast<int>(i), [this](int index) { OnSelectLanguage(index); });
  // Button indices start at 0, languages at 1: language 3 marks button 2. Language 0 would give
  // -1, so it is raised to the first button.
  Mark(std::max(0, static_cast<int>(CurrentLanguage()) - 1));
}

void LanguageSelectView::Mark(int index) {
  _select_index = index;
  for (size_t i = 0; i < _language_button_list.size(); ++i)
    _language_button_list[i]->SetSelect(static_cast<int>(i) == index);
}

void LanguageSelectView::OnSelectLanguage(int index) {
  Mark(index);
  Speak();
}

void LanguageSelectView::Speak() {
  VekApp::Instance().GetAppSettingData().localization_type = _select_index + 1;
  // Other screens are drawn in the new language when they open; the footer and the like never open again.
  for (Scene* scene : {&Scenes::Active(), &Scenes::Persistent()})
    for (SceneObject& root : scene->Roots()) Redraw(root);
}

void LanguageSelectView::Show() {
  Owner().SetActive(true);
  VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct([this] { Hide(); }, Owner());
}

void LanguageSelectView::Hide() {
  // A second call, such as the back key after the close button, must not apply and save again.
  if (!Owner().IsActiveSelf()) return;
  Owner().SetActive(false);
  Speak();  // also what was only marked
  VekApp::Instance().GetAppSettingData().Save();
}

}  // namespace tovrik
