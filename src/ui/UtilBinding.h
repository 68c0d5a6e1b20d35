// What controls do, say and sound like.
#pragma once

#include "src/core/Common.h"
#include "src/core/DefaultSe.h"

namespace engine {
class Button;
class Font;
class InputField;
class Texture;
class Toggle;
}  // namespace engine

namespace tovrik {
class LongPressButton;
}

// A control has one action: binding removes what the template or an earlier binding gave it. Its sound comes
// with the finger going down, while the control is interactable. What isn't there is passed over.
namespace tovrik::Util {

// Runs once, after the next click on any button bound here. There is one for the whole app.
void EntryOneShotCallback(Action action);
void RemoveOneShotCallback();
// For controls that count as such a button: runs and clears it.
void RunOneShotCallback();

Ref<Button> SetButtonAct(Ref<SceneObject> obj, std::string_view path, Action action,
                         DEFAULT_SE se_id = DEFAULT_SE::OK);
Ref<Button> SetButtonAct(Ref<Button> button, Action action, DEFAULT_SE se_id = DEFAULT_SE::OK);
// Told 0 for a short press, and 1, 2, 3 ... while it is held. It sounds each time.
Ref<LongPressButton> SetLongPressButtonAct(Ref<LongPressButton> button, std::function<void(int)> action,
                                           DEFAULT_SE se_id = DEFAULT_SE::OK);
Ref<Toggle> SetToggleAct(Ref<Toggle> toggle, std::function<void(bool)> action,
                         DEFAULT_SE se_id = DEFAULT_SE::OK);

// On the plain and on the rich text of the object; the font, if any, goes to the rich one.
void SetUIText(Ref<SceneObject> obj, std::string_view path, const std::string& text);
void SetUIText(Ref<SceneObject> obj, std::string_view path, const std::string& text,
               std::shared_ptr<Font> font);
void SetUIText(Ref<SceneObject> obj, std::string_view path, const std::string& text,
               const std::string& font_name);
// All localized labels below, inactive ones too.
void UpdateLocalizaionSteringAll(Ref<SceneObject> obj, bool is_force = false);
// Whether a UTF-16 unit may stand in a name: no emoji, symbols and special punctuation.
bool VerifyCharForInputField(char16_t unit);
// Gives a picture's frame the shape of the picture.
void SetAspectRatio(Ref<SceneObject> obj, const std::shared_ptr<Texture>& texture);

// ---- No screen calls these ----
const Action& GetOneShotCallback();
Ref<Toggle> SetToggleAct(Ref<SceneObject> obj, std::string_view path, std::function<void(bool)> action,
                         DEFAULT_SE se_id = DEFAULT_SE::OK);
void SetUITextInputField(Ref<SceneObject> obj, std::string_view path, const std::string& text,
                         std::function<void(const std::string&)> end_action = {});

}  // namespace tovrik::Util
