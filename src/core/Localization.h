// The app's languages: texts and pictures by key.
#pragma once

#include "src/core/Common.h"
#include "src/core/MModelBase.h"
#include "src/core/Singleton.h"

#include <unordered_map>

namespace engine {
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

enum class LocalizationType { None = 0, Jp, En, Fr, De, Ko, Zh_TW, Es };
BOOST_DESCRIBE_ENUM(LocalizationType, None, Jp, En, Fr, De, Ko, Zh_TW, Es)

// The language that the app speaks now, from the user settings.
LocalizationType CurrentLanguage();

// Gives texts keys that sort as the present language orders them.
std::function<std::string(const std::string& text)> TextOrder();

class LanguageCodes {
 public:
  // "ja", "en", "fr", "de", "ko", "zh-TW", "es"; "ja" for None and for numbers that stand for no language.
  static std::string GetCode(LocalizationType type);
  static std::string GetCode(int type) { return GetCode(static_cast<LocalizationType>(type)); }
  // Whether a folder of downloads belongs to a language, or to all ("common").
  static bool IsLangAndCmnDir(const std::string& text);
};

// A text and the font that it is written in.
struct LocalizationTextData {
  std::string font_name;
  std::string text;

  // Both empty; shared by all.
  static const std::shared_ptr<LocalizationTextData>& Nop();
  std::shared_ptr<LocalizationTextData> Clone() const {
    return std::make_shared<LocalizationTextData>(*this);
  }
  void Apply_ToUI(Ref<RichText> label) const;

  // ---- No screen calls these ----
  void Apply_ToUI_TimeWordRep(Ref<RichText> label, const std::string& time_stamp) const;
  // "#YEAR#", "#MONTH#", "#DAY#", "#HOUR#", "#MINUTE#" and "#SECOND#" stand for the parts of the time stamp.
  static std::string ReplaceWord_TimeStr(const std::string& text, const std::string& time_stamp);
};

// In the present language; never none.
std::shared_ptr<LocalizationTextData> GetTextData(const std::string& key);

struct LocalizationTableStringModel : MModelBase {
  std::string key;
  std::string jp_font_name, jp_text;
  std::string en_font_name, en_text;
  std::string fr_font_name, fr_text;
  std::string de_font_name, de_text;
  std::string ko_font_name, ko_text;
  std::string zh_TW_font_name, zh_TW_text;
  std::string es_font_name, es_text;

  // None only for what is no language, as damaged settings may hold.
  std::shared_ptr<LocalizationTextData> In(LocalizationType type) const;
  std::shared_ptr<LocalizationTextData> InCurrentLanguage() const { return In(CurrentLanguage()); }
  BOOST_DESCRIBE_CLASS(LocalizationTableStringModel, (MModelBase),
                       (key, jp_font_name, jp_text, en_font_name, en_text, fr_font_name, fr_text,
                        de_font_name, de_text, ko_font_name, ko_text, zh_TW_font_name, zh_TW_text,
                        es_font_name, es_text),
                       (), ())
};

// What both tables share. The built-in one holds all that the app knows; a downloaded one may take its place.
class LocalizationTable : public MModelMgrBase {
 public:
  void Reload() {
    _is_can_load = true;
    Load();
  }

 protected:
  template <class Row>
  std::vector<Row> ReadRows();
  bool _is_can_load = true;

 private:
  bool _is_use_local_faile = true;
};

// All texts. Keys are, as a rule, the Japanese sentences themselves; line breaks in them don't count.
class LocalizationTableStringManager : public LocalizationTable,
                                       public Singleton<LocalizationTableStringManager> {
 public:
  std::string _local_file_path() const override { return "LocalizeString"; }
  std::string _install_file_path() const override { return "mdata/LocalizeString.json"; }
  void ClearAll() override { _localizeStringDictionary.clear(); }
  void Load() override;

  static std::string ReplaceKey(const std::string& key);
  const LocalizationTableStringModel* FindByKey(const std::string& key) const;  // until the next load
  // In the present language. A key without a row shows itself; none only while the settings hold no language.
  std::shared_ptr<LocalizationTextData> GetTextDataByKey(const std::string& key) const;
  std::string GetDefaultFontName() const;

  void SetText(Ref<RichText> label, const std::string& key) const;
  void SetText(Ref<RichText> label, const std::shared_ptr<LocalizationTextData>& text) const;
  // Writes a time limit; false when there is none: then "no limit" or nothing is shown.
  bool SetDateTextFromDateString(Ref<RichText> label, const std::string& date, bool is_display_year,
                                 bool is_disp__none_time) const;
  bool SetDateTextFromDateString2(Ref<RichText> label, const std::string& date,
                                  const std::shared_ptr<LocalizationTextData>& pattern,
                                  bool is_disp__none_time) const;

  // ---- No screen calls these ----
  bool ContainsKey(const std::string& key) const;

 private:
  std::unordered_map<std::string, LocalizationTableStringModel> _localizeStringDictionary;
};

// Paths of built-in sprites.
struct LocalizationTableImageModel : MModelBase {
  std::string key;
  std::string jp_path, en_path, fr_path, de_path, ko_path, zh_TW_path, es_path;
  BOOST_DESCRIBE_CLASS(LocalizationTableImageModel, (MModelBase),
                       (key, jp_path, en_path, fr_path, de_path, ko_path, zh_TW_path, es_path), (), ())
};

// Pictures that carry words.
class LocalizationTableImageManager : public LocalizationTable,
                                      public Singleton<LocalizationTableImageManager> {
 public:
  std::string _local_file_path() const override { return "LocalizeImage"; }
  std::string _install_file_path() const override { return "mdata/LocalizeImage.json"; }
  void ClearAll() override { _localizeImageDictionary.clear(); }
  void Load() override;
  const LocalizationTableImageModel* FindByKey(const std::string& key) const;  // until the next load

 private:
  std::unordered_map<std::string, LocalizationTableImageModel> _localizeImageDictionary;
};

// Keeps a label in the present language. Its key may come from the label's own text.
class LocalizationString : public Component {
 public:
  // Both: the first page's labels are there before the texts, others may be drawn before they start.
  void OnEnabled() override { UpdateLocalizationData(); }
  void OnStart() override;
  void UpdateLocalizationData(bool is_force = false);
  void SetupTarget();  // the label on the same object, if none is set
  void SetKey(const std::string& key);

  // ---- No screen calls these ----
  Ref<RichText> GetText() const { return _text; }
  void SetData();  // that label, with its present text as the key
  const std::string& GetKey() const { return _key; }

 private:
  Ref<RichText> _text;
  std::string _key;
  LocalizationType _select_localization_type = LocalizationType::None;  // as it was last drawn
  ENGINE_DESCRIBE(LocalizationString, Component, _text, _key)
};

// Keeps a picture in the present language.
class LocalizationImage : public Component {
 public:
  void OnEnabled() override { UpdateLocalizationData(); }
  void OnStart() override;
  void UpdateLocalizationData(bool is_force = false);
  // An empty key means the name of the picture that is shown.
  void SetData(const std::string& key);

  // ---- No screen calls these ----
  Ref<Image> GetImage() const { return _image; }
  const std::string& GetKey() const { return _key; }

 private:
  Ref<Image> _image;
  std::string _key;
  LocalizationType _select_localization_type = LocalizationType::Jp;  // authored pictures are Japanese
  ENGINE_DESCRIBE(LocalizationImage, Component, _image, _key)
};

}  // namespace tovrik
