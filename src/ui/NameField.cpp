/*
 * Wires an input field for names: a filter drops characters that the font can't draw or that
 * aren't allowed, and a change handler cuts text that is too long, shows the problem and reports
 * whether a name is there.
 */
#include "src/ui/NameField.h"

#include "engine/text/Font.h"
#include "engine/text/Unicode.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "shared/Accounts.h"
#include "src/core/FilledText.h"
#include "src/net/UserData.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

void SetupNameField(InputField& field, RichText& problem, std::function<void(bool is_name)> on_change) {
  SetupNameField(field, problem, UserData::UserNameMaxLength, std::move(on_change));
}

void SetupNameField(InputField& field, RichText& problem, size_t max_length,
                    std::function<void(bool is_name)> on_change) {
  problem.SetText("");
  field.SetFilter([field = Ref(field)](char16_t unit) -> char16_t {
    const std::shared_ptr<Font>& own = field->_label->GetFont();
    const Font& font = own ? *own : *Font::Default();
    return font.HasGlyph(unit) && Util::VerifyCharForInputField(unit) ? unit : 0;
  });
  field.Changed().Set([field = Ref(field), problem = Ref(problem), max_length,
                       on_change = std::move(on_change)](const std::string& text) {
    const std::u16string units = ToUtf16(text);
    if (units.size() > max_length) {
      // Setting the cut text runs this handler again, which clears the problem and calls
      // on_change. The message must therefore be shown after it, or it would be wiped at once.
      field->SetText(ToUtf8(units.substr(0, max_length)));  // comes back
      return FilledText("名前は{0}文字までです。", {{"{0}", max_length}})->Apply_ToUI(problem);
    }
    const bool is_name = !IsBlankName(text);
    problem->SetText("");
    if (!is_name && !text.empty()) GetTextData("この名前は使用できません")->Apply_ToUI(problem);
    on_change(is_name);
  });
}

}  // namespace tovrik
