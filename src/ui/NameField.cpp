#include "src/ui/NameField.h"

#include "engine/text/Font.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"
#include "engine/ui/InputField.h"
#include "src/net/UserData.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

// The wide blank of Japanese keyboards is one too.
bool IsBlankName(const std::string& name) {
  return ToUtf16(name).find_first_not_of(u" \t\r\n\u00A0\u3000") == std::u16string::npos;
}

void SetupNameField(InputField& field, std::function<void(bool is_name)> on_change) {
  SetupNameField(field, UserData::UserNameMaxLength, std::move(on_change));
}

void SetupNameField(InputField& field, size_t max_length, std::function<void(bool is_name)> on_change) {
  field.SetFilter([field = Ref(field)](char16_t unit) -> char16_t {
    const std::shared_ptr<Font>& own = field->_label->GetFont();
    const Font& font = own ? *own : *Font::Default();
    return font.HasGlyph(unit) && Util::VerifyCharForInputField(unit) ? unit : 0;
  });
  field.Changed().Set(
      [field = Ref(field), max_length, on_change = std::move(on_change)](const std::string& text) {
        const std::u16string units = ToUtf16(text);
        if (units.size() > max_length)
          field->SetText(ToUtf8(units.substr(0, max_length)));  // comes back here
        else
          on_change(!IsBlankName(text));
      });
}

}  // namespace tovrik
