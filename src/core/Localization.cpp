/*
 * Turns keys into texts, fonts and pictures in the language of the user settings. Load fills one
 * dictionary per table from the built-in or the downloaded file; a lookup finds the row of a key,
 * and the list in Languages() tells which of its columns belong to the language. The two
 * components draw the result on their label or image and note the language they drew, so that
 * repeated updates stop early. A new language shows when a component is next enabled or told to
 * update.
 */
#include "src/core/Localization.h"
#include "engine/core/ComponentType.h"
#include "src/core/MTableFile.h"

#include "engine/assets/Resources.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "shared/Languages.h"
#include "src/core/AppSettingData.h"
#include "src/core/VekDbg.h"
#include "src/core/util/TimeUtil.h"
#include "src/core/util/UtilText.h"

#include <unicode/coll.h>

namespace tovrik {

ENGINE_COMPONENT(LocalizationString)
ENGINE_COMPONENT(LocalizationImage)

namespace {

constexpr const char* USUAL_FONT = "FOT-UDKAKUGO_LARGEPRO-R SDF";

// What a language has in the tables; in the order of LocalizationType, whose None is Japanese.
struct Language {
  std::string LocalizationTableStringModel::*font_name;
  std::string LocalizationTableStringModel::*text;
  std::string LocalizationTableImageModel::*path;
};
const std::vector<Language>& Languages() {
  using Texts = LocalizationTableStringModel;
  using Images = LocalizationTableImageModel;
  // A language's number is its index here: En (2) finds the third entry. A new language needs its
  // entry at the place that its enum value gives, or those behind it read the wrong columns.
  static const std::vector<Language> languages{
      {&Texts::jp_font_name, &Texts::jp_text, &Images::jp_path},
      {&Texts::jp_font_name, &Texts::jp_text, &Images::jp_path},
      {&Texts::en_font_name, &Texts::en_text, &Images::en_path},
      {&Texts::fr_font_name, &Texts::fr_text, &Images::fr_path},
      {&Texts::de_font_name, &Texts::de_text, &Images::de_path},
      {&Texts::ko_font_name, &Texts::ko_text, &Images::ko_path},
      {&Texts::zh_TW_font_name, &Texts::zh_TW_text, &Images::zh_TW_path},
      {&Texts::es_font_name, &Texts::es_text, &Images::es_path}};
  return languages;
}
const Language* FindLanguage(LocalizationType type) {
  // A negative number becomes a huge index, so the one comparison below turns away both ends.
  const auto index = static_cast<size_t>(type);
  return index < Languages().size() ? &Languages()[index] : nullptr;
}

const LocalizationTableStringManager* TextTable() {
  return LocalizationTableStringManager::IsSetup() ? &LocalizationTableStringManager::Instance() : nullptr;
}

// Goes on behind what it put in, so a replacement that contains the searched text isn't replaced
// again. The searched text must not be empty, as it would be found without end.
void ReplaceAll(std::string& text, std::string_view what, std::string_view by) {
  for (size_t at = text.find(what); at != text.npos; at = text.find(what, at + by.size()))
    text.replace(at, what.size(), by);
}

}  // namespace

LocalizationType CurrentLanguage() {
  return AppSettingData::Instance().GetLocalizationType();
}

std::shared_ptr<LocalizationTextData> GetTextData(const std::string& key) {
  const auto* const table = TextTable();
  auto text = table != nullptr ? table->GetTextDataByKey(key) : nullptr;
  // Reached before the table is set up, and for a row that exists while the settings hold no known
  // language. The empty font name leaves the label's font as it is.
  return text ? text : std::make_shared<LocalizationTextData>("", key);
}

std::function<std::string(const std::string&)> TextOrder() {
  UErrorCode error = U_ZERO_ERROR;
  const icu::Locale language(LanguageCodes::GetCode(CurrentLanguage()).c_str());
  // The returned function and its copies share this collator. It stays with the language that was
  // set when it was made, so a switch of language needs a new one.
  const std::shared_ptr<icu::Collator> order(icu::Collator::createInstance(language, error));
  // Without a collator the texts are their own keys and sort by their bytes.
  if (!order) return std::identity();
  return [order](const std::string& text) {
    const icu::UnicodeString units = icu::UnicodeString::fromUTF8(text);
    // The first call only measures, the second fills. The key is binary, made to be compared byte
    // by byte and not to be shown.
    std::string key(static_cast<size_t>(order->getSortKey(units, nullptr, 0)), '\0');
    order->getSortKey(units, reinterpret_cast<uint8_t*>(key.data()), static_cast<int32_t>(key.size()));
    return key;
  };
}

std::string LanguageCodes::GetCode(LocalizationType type) {
  // None (0) minus 1 wraps round to the largest size_t and so falls back to index 0, while Fr (3)
  // gives index 2.
  const size_t index = static_cast<size_t>(type) - 1;
  return LANGUAGES[index < std::size(LANGUAGES) ? index : 0].code;
}

bool LanguageCodes::IsLangAndCmnDir(const std::string& text) {
  return text == "common" || std::ranges::count(LANGUAGES, text, &SpokenLanguage::code) > 0;
}

// ---- Texts ------------------------------------------------------------------------------------

const std::shared_ptr<LocalizationTextData>& LocalizationTextData::Nop() {
  static const auto nop = std::make_shared<LocalizationTextData>();
  return nop;
}

void LocalizationTextData::Apply_ToUI(Ref<RichText> label) const {
  if (!label) return;
  label->SetText(text);
  // Most texts are written in whatever font the label has.
  if (!font_name.empty()) label->SetFont(Util::LoadFont(font_name));
}

void LocalizationTextData::Apply_ToUI_TimeWordRep(Ref<RichText> label, const std::string& time_stamp) const {
  LocalizationTextData{font_name, ReplaceWord_TimeStr(text, time_stamp)}.Apply_ToUI(label);
}

std::string LocalizationTextData::ReplaceWord_TimeStr(const std::string& text,
                                                      const std::string& time_stamp) {
  const auto time = time_stamp.empty() ? std::nullopt : TimeUtil::TryParseDateString(time_stamp);
  // A time stamp that is empty or can't be parsed leaves the places in the text as they are.
  if (!time) return text;
  // Converted before the date is taken apart, so even the day or the year may differ from the one
  // in the stamp.
  const DateTime date = TimeUtil::ToDeviceTime(*time);
  std::string replaced = text;
  ReplaceAll(replaced, "#YEAR#", std::to_string(date.Year()));
  ReplaceAll(replaced, "#MONTH#", std::to_string(date.Month()));
  ReplaceAll(replaced, "#DAY#", std::to_string(date.Day()));
  ReplaceAll(replaced, "#HOUR#", Util::Digits(date.Hour(), 2));
  ReplaceAll(replaced, "#MINUTE#", Util::Digits(date.Minute(), 2));
  ReplaceAll(replaced, "#SECOND#", Util::Digits(date.Second(), 2));
  return replaced;
}

std::shared_ptr<LocalizationTextData> LocalizationTableStringModel::In(LocalizationType type) const {
  const Language* language = FindLanguage(type);
  if (language == nullptr) return nullptr;
  // Only the font falls back to the Japanese one; a text that is empty in this language stays
  // empty.
  const std::string& font = this->*language->font_name;
  return std::make_shared<LocalizationTextData>(font.empty() ? jp_font_name : font, this->*language->text);
}

template <class Row>
std::vector<Row> LocalizationTable::ReadRows() {
  if (!_is_use_local_faile && !_is_force_use_local_faile) {
    std::vector<Row> rows = LoadInstallData<Row>();
    // Downloaded rows close the table to further loads until Reload. An empty result keeps it
    // open, and the built-in rows stand in.
    _is_can_load = rows.empty();
    if (!rows.empty()) return rows;
    VekDbg::Log("多言語対応jsonがインストールデータに無いのでResourcesのデータを使用");
  }
  return LoadLocalData<Row>();
}

void LocalizationTableStringManager::Load() {
  if (!_is_can_load) return;
  // Adds to what is there: a row with a known key replaces the old one, and keys that the new data
  // lacks stay until ClearAll.
  for (auto& row : ReadRows<LocalizationTableStringModel>())
    _localizeStringDictionary.insert_or_assign(ReplaceKey(row.key), std::move(row));
}

std::string LocalizationTableStringManager::ReplaceKey(const std::string& key) {
  std::string plain = key;
  // Drops both the written-out form, a backslash and a letter, and the real character. A label
  // broken over two lines so finds the same row as one on a single line. Rows are stored under
  // this form, so a lookup has to bring its key into it too.
  for (const char* line_break : {"\\n", "\\r", "\n", "\r"}) ReplaceAll(plain, line_break, "");
  return plain;
}

bool LocalizationTableStringManager::ContainsKey(const std::string& key) const {
  return _localizeStringDictionary.contains(ReplaceKey(key));
}

const LocalizationTableStringModel* LocalizationTableStringManager::FindByKey(const std::string& key) const {
  const std::string plain = ReplaceKey(key);
  const auto found = _localizeStringDictionary.find(plain);
  if (found != _localizeStringDictionary.end()) return &found->second;
  VekDbg::Log("多言語対応データ無し : " + plain);
  return nullptr;
}

std::shared_ptr<LocalizationTextData> LocalizationTableStringManager::GetTextDataByKey(
    const std::string& key) const {
  const LocalizationTableStringModel* row = FindByKey(key);
  if (row == nullptr) return std::make_shared<LocalizationTextData>(USUAL_FONT, ReplaceKey(key));
  return row->InCurrentLanguage();
}

std::string LocalizationTableStringManager::GetDefaultFontName() const {
  const auto text = GetTextDataByKey("default");
  // Without a "default" row the lookup itself gives the usual font; the fallback here is for
  // settings with no known language.
  return text ? text->font_name : USUAL_FONT;
}

void LocalizationTableStringManager::SetText(Ref<RichText> label, const std::string& key) const {
  SetText(label, GetTextDataByKey(key));
}

void LocalizationTableStringManager::SetText(Ref<RichText> label,
                                             const std::shared_ptr<LocalizationTextData>& text) const {
  if (text) text->Apply_ToUI(label);
}

bool LocalizationTableStringManager::SetDateTextFromDateString(Ref<RichText> label, const std::string& date,
                                                               bool is_display_year,
                                                               bool is_disp__none_time) const {
  const auto pattern = GetTextDataByKey(is_display_year ? "year_time_limit_text" : "time_limit_text");
  return SetDateTextFromDateString2(label, date, pattern, is_disp__none_time);
}

bool LocalizationTableStringManager::SetDateTextFromDateString2(
    Ref<RichText> label, const std::string& date, const std::shared_ptr<LocalizationTextData>& pattern,
    bool is_disp__none_time) const {
  // A date that can be read is written by the pattern. An empty one shows the text for no limit if
  // that is wanted. The rest clears the label: an empty date without that wish, one that can't be
  // parsed, or a date that comes without a pattern.
  const auto limit = date.empty() || !pattern ? std::nullopt : TimeUtil::TryParseDateString(date);
  if (limit) {
    const std::string text = TimeUtil::ToDeviceTime(*limit).Format(pattern->text);
    LocalizationTextData{pattern->font_name, text}.Apply_ToUI(label);
  } else if (date.empty() && is_disp__none_time) {
    SetText(label, "期限なし");
  } else if (label) {
    label->SetText("");
  }
  return limit.has_value();
}

// ---- Pictures ---------------------------------------------------------------------------------

void LocalizationTableImageManager::Load() {
  if (!_is_can_load) return;
  // The key is copied, because the row that holds it is moved in the same call.
  for (auto& row : ReadRows<LocalizationTableImageModel>())
    _localizeImageDictionary.insert_or_assign(std::string(row.key), std::move(row));
}

const LocalizationTableImageModel* LocalizationTableImageManager::FindByKey(const std::string& key) const {
  const auto found = _localizeImageDictionary.find(key);
  if (found != _localizeImageDictionary.end()) return &found->second;
  VekDbg::Log("多言語対応データ無し : " + key);
  return nullptr;
}

// ---- Components -------------------------------------------------------------------------------

void LocalizationString::OnStart() {
  UpdateLocalizationData();
}

void LocalizationString::SetupTarget() {
  if (!_text) _text = Get<RichText>();
}

void LocalizationString::SetKey(const std::string& key) {
  _key = key;
  // Forced, because the language is the same as before and the update would otherwise keep the old
  // text.
  UpdateLocalizationData(true);
}

void LocalizationString::SetData() {
  _text = Get<RichText>();
  if (_text) _key = _text->GetText();
}

void LocalizationString::UpdateLocalizationData(bool is_force) {
  if (!IsEnabled()) return;  // the label has a text of its own
  SetupTarget();
  // Has to come before the first drawing: after it the label holds a translation, which is no key.
  if (_text && _key.empty()) _key = _text->GetText();
  const auto* table = TextTable();
  const LocalizationType language = CurrentLanguage();
  // Leaves before the language is noted, so an update that came too early for the label or the
  // table is made up for by a later one.
  if (!_text || table == nullptr || (language == _select_localization_type && !is_force)) return;
  _select_localization_type = language;
  if (const auto text = table->GetTextDataByKey(_key))
    text->Apply_ToUI(_text);
  else
    VekDbg::LogError("LocalizationTableStringManager no data【" + _key + "】\n" + Owner().Path());
}

void LocalizationImage::OnStart() {
  VekDbg::Log("LocalizationImage Start");
  UpdateLocalizationData();
}

void LocalizationImage::SetData(const std::string& key) {
  _image = Get<Image>();
  const auto sprite = _image ? _image->GetSprite() : nullptr;
  // Only stores the key; the picture changes with the next update that gets past the language
  // check.
  _key = key.empty() && sprite ? sprite->Name() : key;
}

void LocalizationImage::UpdateLocalizationData(bool is_force) {
  if (!_image) _image = Get<Image>();
  const LocalizationType language = CurrentLanguage();
  const auto* table =
      LocalizationTableImageManager::IsSetup() ? &LocalizationTableImageManager::Instance() : nullptr;
  // The noted language starts as Japanese, so in Japanese the authored picture stays and the table
  // isn't looked at unless forced.
  if (!_image || table == nullptr || (language == _select_localization_type && !is_force)) return;
  // Noted before the lookup, so a missing row or sprite isn't tried again until the language
  // changes or an update is forced.
  _select_localization_type = language;
  const auto* row = table->FindByKey(_key);
  const Language* column = FindLanguage(language);
  if (row == nullptr || column == nullptr) return;
  // A picture in another language is better than none.
  if (auto sprite = Resources::Load<Sprite>(row->*column->path)) _image->SetSprite(std::move(sprite));
}

}  // namespace tovrik
