/*
 * Connects controls and labels, mostly found by object and path, with actions, sounds and texts.
 * The overloads that take a path look the component up and hand it to those that take the
 * component; where none is found, nothing is set. Button clicks also run the one-shot callback, a
 * single slot shared by the whole program, which is emptied as it runs.
 */
#include "src/ui/UtilBinding.h"

#include "engine/assets/Resources.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilText.h"
#include "src/ui/ControlSound.h"
#include "src/ui/widgets/LongPressButton.h"

namespace tovrik::Util {

namespace {

// Holds one action at a time: registering another replaces one that hasn't run yet.
Action _one_shot_callback;

}  // namespace

void EntryOneShotCallback(Action action) {
  VekDbg::Log("******** OneShotCallback の登録");
  _one_shot_callback = std::move(action);
}

void RemoveOneShotCallback() {
  _one_shot_callback = nullptr;
}

const Action& GetOneShotCallback() {
  return _one_shot_callback;
}

void RunOneShotCallback() {
  // Cleared first: the callback may register the next one.
  Run(std::exchange(_one_shot_callback, nullptr));
}

Ref<Button> SetButtonAct(Ref<SceneObject> obj, std::string_view path, Action action, DEFAULT_SE se_id) {
  const Ref<Button> button = GetFindGameObjComponent<Button>(obj, path);
  return SetButtonAct(button, std::move(action), se_id);
}

Ref<Button> SetButtonAct(Ref<Button> button, Action action, DEFAULT_SE se_id) {
  if (!button) return nullptr;
  button->Clicked().Set([button, action = std::move(action)] {
    // Before the action, which may destroy the button.
    const std::string name = GetObjPath(button->Owner()) + "/" + button->Owner().Name();
    // The one-shot callback comes after the action, so one that the action registers runs in this
    // same click. Long presses and toggles don't run it.
    Run(action);
    VekDbg::Log("押されたボタン : " + name);
    RunOneShotCallback();
  });
  ControlSound::Set({button}, se_id);
  return button;
}

Ref<LongPressButton> SetLongPressButtonAct(Ref<LongPressButton> button, std::function<void(int)> action,
                                           DEFAULT_SE se_id) {
  if (!button) return nullptr;
  button->SetPressDownFunc([button, action = std::move(action), se_id](int count) {
    // Without an action there is no sound either. With one, the sound depends on the button being
    // interactable, but the action runs in both cases.
    if (!action) return;
    if (button && button->IsInteractable()) ControlSound::Play(se_id);
    action(count);
  });
  return button;
}

Ref<Toggle> SetToggleAct(Ref<SceneObject> obj, std::string_view path, std::function<void(bool)> action,
                         DEFAULT_SE se_id) {
  return SetToggleAct(GetFindGameObjComponent<Toggle>(obj, path), std::move(action), se_id);
}

Ref<Toggle> SetToggleAct(Ref<Toggle> toggle, std::function<void(bool)> action, DEFAULT_SE se_id) {
  if (!toggle) return nullptr;
  toggle->Changed().Set(std::move(action));
  ControlSound::Set({toggle}, se_id);
  return toggle;
}

void SetUIText(Ref<SceneObject> obj, std::string_view path, const std::string& text) {
  // The type is spelled out because a bare nullptr would fit the overload with a font name as
  // well.
  SetUIText(obj, path, text, std::shared_ptr<Font>());
}

void SetUIText(Ref<SceneObject> obj, std::string_view path, const std::string& text,
               std::shared_ptr<Font> font) {
  // The path may lead to either kind of label, so both are tried. The font is for RichText alone,
  // and without one the label keeps its own.
  if (const Ref<Text> label = GetFindGameObjComponent<Text>(obj, path)) label->SetText(text);
  const Ref<RichText> label = GetFindGameObjComponent<RichText>(obj, path);
  if (!label) return;
  label->SetText(text);
  if (font) label->SetFont(std::move(font));
}

void SetUIText(Ref<SceneObject> obj, std::string_view path, const std::string& text,
               const std::string& font_name) {
  SetUIText(obj, path, text, LoadFont(font_name));
}

void SetUITextInputField(Ref<SceneObject> obj, std::string_view path, const std::string& text,
                         std::function<void(const std::string&)> end_action) {
  const Ref<InputField> field = GetFindGameObjComponent<InputField>(obj, path);
  if (!field) return;
  field->SetText(text);
  field->Ended().Set(std::move(end_action));
}

void UpdateLocalizaionSteringAll(Ref<SceneObject> obj, bool is_force) {
  if (!obj) return;
  for (LocalizationString* label : obj->GetAllBelow<LocalizationString>(true)) {
    // The target is set up before the data is updated, for inactive order of calls matters on each
    // label.
    label->SetupTarget();
    label->UpdateLocalizationData(is_force);
  }
}

bool VerifyCharForInputField(char16_t unit) {
  // The check sees single UTF-16 units. The first range is the surrogates, so a character beyond
  // U+FFFF is refused by both halves: U+1F600 comes as D83D and DE00. The second also takes in
  // punctuation such as the ellipsis, U+2026. A plain letter like 0x41 lies in no range and
  // passes.
  constexpr std::pair<char16_t, char16_t> REFUSED[] = {{0xD800, 0xDFFF}, {0x2000, 0x206F}, {0x2600, 0x27FF},
                                                       {0x2B00, 0x2BFF}, {0xFE00, 0xFE0F}, {0xFFF0, 0xFFFF}};
  return std::none_of(std::begin(REFUSED), std::end(REFUSED),
                      [&](auto range) { return unit >= range.first && unit <= range.second; });
}

void SetAspectRatio(Ref<SceneObject> obj, const std::shared_ptr<Texture>& texture) {
  const Ref<AspectFitter> fitter = obj ? obj->Get<AspectFitter>() : nullptr;
  if (!fitter || !texture) return;
  // A square texture is neither, so it takes the mode of a portrait but the middle pivot. One of
  // 800 by 600 lets the height set the width, with ratio 1.33; one of 600 by 800 lets the width
  // set the height, with ratio 0.75 and the pivot at 0.6.
  const bool is_landscape = texture->Width() > texture->Height();
  const bool is_portrait = texture->Width() < texture->Height();
  fitter->SetMode(is_landscape ? AspectMode::HeightControlsWidth : AspectMode::WidthControlsHeight);
  obj->Rect().SetPivot({0.5f, is_portrait ? 0.6f : 0.5f});
  fitter->SetRatio(static_cast<float>(texture->Width()) / static_cast<float>(texture->Height()));
}

}  // namespace tovrik::Util
