/*
 * Tests the table of translated texts: finding rows, filling in dates and values, and switching
 * labels through the language picker. The second half reads the source and asset folders, relative
 * to the working directory, and checks that their keys have rows, that translated labels fit their
 * places and that rows are complete. The language is a setting shared through the app instance, so
 * a test sets it before it asks for a text.
 */
#include "src/content/MTableRows.h"
#include "src/core/Localization.h"

#include "engine/assets/Resources.h"
#include "engine/core/Template.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "platform/DeviceClock.h"
#include "platform/Storage.h"
#include "src/app/LanguageSelectView.h"
#include "src/app/VekApp.h"
#include "src/core/AppSettingData.h"
#include "src/core/FilledText.h"
#include "src/core/ShownDate.h"
#include "src/core/util/TimeUtil.h"
#include "src/net/IPassMgr.h"
#include "src/ui/widgets/CmnButton.h"
#include "tests/app/FreshDevice.h"

#include <gtest/gtest.h>
#include <boost/core/demangle.hpp>

#include <regex>
#include <set>
#include <sstream>

namespace tovrik {
namespace {

class LocalizationTest : public testing::Test {
 protected:
  LocalizationTest() { VekApp::Instance().CreateLocalizationTable(); }

  static LocalizationTableStringManager& Table() {
    return *VekApp::Instance().LocalizationTableStringManager();
  }
  static void Speak(LocalizationType language) {
    VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(language);
  }
  // Only for keys and languages that give a text, as the result is used without a check for null.
  static std::string TextOf(const std::string& key) { return Table().GetTextDataByKey(key)->text; }

  FreshDevice device;
  TestDriver app{TestScreen{.draws = true}};
};

TEST_F(LocalizationTest, FindsTextsWhateverTheirLineBreaks) {
  Speak(LocalizationType::En);
  EXPECT_EQ(TextOf("キャン\nセル"), "Cancel");
  // Here the line break is spelled out as backslash letters, as it may stand in a document, and is
  // ignored like a real one.
  EXPECT_EQ(TextOf("キャン\\r\\nセル"), "Cancel");
  EXPECT_TRUE(Table().ContainsKey("キャンセル\r\n"));
  Speak(LocalizationType::None);
  EXPECT_EQ(TextOf("キャンセル"), "キャンセル");

  const auto unknown = Table().GetTextDataByKey("no\nsuch key");
  // An unknown key comes back as its own text with the line break taken out and no space put in
  // its place.
  EXPECT_EQ(unknown->text, "nosuch key");
  EXPECT_EQ(unknown->font_name, "FOT-UDKAKUGO_LARGEPRO-R SDF");
  // A language number without a text gives null even for a known key; there is no falling back to
  // Japanese.
  Speak(static_cast<LocalizationType>(8));
  EXPECT_EQ(Table().GetTextDataByKey("キャンセル"), nullptr);
}

TEST_F(LocalizationTest, LabelsTheCommonButton) {
  auto& button =
      *app.LoadDocument(R"({ "name": "Leave", "rect": { "size": [200, 80] }, "Image": {}, "Button": {},
    "CmnButton": { "_button": "", "_button_text": "Label" },
    "children": [{ "name": "Label", "RichText": { "_catches_touches": false } }] })")
           .Get<CmnButton>();
  // The language has to be set first, since the key is turned into text when the label is changed.
  Speak(LocalizationType::En);
  button.ChangeButtonTextByKey("キャンセル");
  EXPECT_EQ(app.TextOf("Leave"), "Cancel");
  int clicks = 0;
  button.SetButtonAct([&] { ++clicks; });
  app.Tap("Leave");
  button.SetInteractable(false);
  app.Tap("Leave");
  EXPECT_EQ(clicks, 1);
  EXPECT_FALSE(button.interactable());
}

TEST_F(LocalizationTest, WritesDatesAsTheLanguageDoes) {
  RichText& label = SceneObject::Create("Label").Add<RichText>();
  // The first flag adds the year, the second the word for "until". Seconds are dropped and the
  // hour loses its leading zero.
  EXPECT_TRUE(Table().SetDateTextFromDateString(label, "2024/03/05 07:09:02", true, true));
  EXPECT_EQ(label.GetText(), "2024年3月5日 7:09まで");
  Speak(LocalizationType::De);
  EXPECT_TRUE(Table().SetDateTextFromDateString(label, "2024/03/05 07:09:02", false, true));
  EXPECT_EQ(label.GetText(), "bis 5.3. 7:09");
  platform::DeviceClock::Set({}, std::chrono::hours(-8));  // his own time, not the server's
  // The given time is Japanese, nine hours ahead of UTC, and the device is eight behind. 7:09 on
  // the 5th minus 17 hours is 14:09 on the 4th.
  EXPECT_TRUE(Table().SetDateTextFromDateString(label, "2024/03/05 07:09:02", false, true));
  EXPECT_EQ(label.GetText(), "bis 4.3. 14:09");
  EXPECT_EQ(ShownDate("2024/03/05 07:09"), "4.3.2024 14:09");
  EXPECT_EQ(ShownDate("soon"), "soon");
  platform::DeviceClock::Set({});
  // False means that there was no date, not that the label was left alone: it gets the text for
  // "unlimited", or is emptied when the last flag is off.
  EXPECT_FALSE(Table().SetDateTextFromDateString(label, "", false, true));
  EXPECT_EQ(label.GetText(), "Unbegrenzt");
  EXPECT_FALSE(Table().SetDateTextFromDateString(label, "", false, false));
  EXPECT_EQ(label.GetText(), "");

  const std::string text = "#YEAR#/#MONTH#/#DAY# #HOUR#:#MINUTE#:#SECOND# #DAY#";
  // Month and day lose their leading zeros, while hour, minute and second keep two digits. A place
  // that occurs twice is filled twice, and an empty date leaves all places as they are.
  EXPECT_EQ(LocalizationTextData::ReplaceWord_TimeStr(text, "2024/03/05 07:09:02"), "2024/3/5 07:09:02 5");
  EXPECT_EQ(LocalizationTextData::ReplaceWord_TimeStr(text, ""), text);

  IPass pass;
  // 29 hours are one whole day and five hours, and only the day is shown. The language is still
  // the German set above.
  pass.limit_date = TimeUtil::GetNowInJapan() + std::chrono::hours(29);
  EXPECT_EQ(pass.GetLimitText(), "1 Tag");
}

TEST_F(LocalizationTest, PickerChangesAllLabelsAtOnce) {
  // "Shown" names its key, while "Hidden" has none, so its Japanese text serves as the key.
  // "Hidden" is also inactive, which shows that the picker reaches labels that are not on screen.
  SceneObject& root = app.LoadDocument(R"({ "name": "Root", "UiLayer": {}, "children": [
      { "name": "Shown", "RichText": {}, "LocalizationString": { "_key": "キャンセル" } },
      { "name": "Hidden", "active": false, "RichText": { "_text": "期限なし" }, "LocalizationString": {} },
      { "name": "Picker", "use": "Prefabs/LanguageManager" } ] })");
  root.SetName("Root");
  LanguageManager& picker = *root.Find("Picker")->Get<LanguageManager>();
  picker.Initialize();
  picker.ShowFirst();
  app.Step(2);
  app.TakePicture("language");
  EXPECT_EQ(app.TextOf("Root/Shown"), "キャンセル");

  app.Tap("Root/Picker/LanguageSelectView/Window/Languages/Fr");
  EXPECT_EQ(app.TextOf("Root/Shown"), "Annuler");
  EXPECT_EQ(app.TextOf("Root/Picker/LanguageSelectView/Window/Close"), "Fermer");
  EXPECT_EQ(app.TextOf("Root/Picker/LanguageSelectView/Window/Title"), "Langue");
  app.Tap("Root/Picker/LanguageSelectView/Window/Close");
  EXPECT_EQ(root.Find("Hidden")->Get<RichText>()->GetText(), "Sans limite");
  // A new object that loads from storage proves that the choice was saved and not just kept in the
  // running app.
  AppSettingData saved;
  saved.LoadSettingData();
  EXPECT_EQ(saved.GetLanguaueCode(), "fr");
}

// ---- The built-in table -----------------------------------------------------------------------

using Keys = std::set<std::string>;

// The texts in a statement of the code; pieces that stand side by side are one.
Keys TextsIn(const std::string& code) {
  Keys texts;
  std::string text;
  for (size_t at = code.find('"'); at < code.size(); ++at) {
    for (++at; at < code.size() && code[at] != '"'; ++at) {
      // Only escaped quotes and backslashes are resolved. A \n stays as two characters, which the
      // table ignores when it looks up a key.
      if (code[at] == '\\' && at + 1 < code.size() && (code[at + 1] == '"' || code[at + 1] == '\\')) ++at;
      text += code[at];
    }
    const size_t next = code.find_first_not_of(" \n", at + 1);
    if (next < code.size() && code[next] == '"') {
      // The loop's own step then lands on the next opening quote with the text kept, so "ab" "cd"
      // gives abcd.
      at = next - 1;
      continue;
    }
    texts.insert(std::exchange(text, ""));
    // When no quote is left, find gives npos; one less, plus the loop's step, is npos again, which
    // ends the loop.
    at = code.find('"', at + 1) - 1;
  }
  return texts;
}

// In UTF-8 the lead bytes E3 to E9 cover U+3000 to U+9FFF, which holds kana and the common kanji.
// Following bytes lie between 80 and BF and accented Latin letters start lower, so neither is
// mistaken for Japanese.
bool IsJapanese(const std::string& text) {
  return std::any_of(text.begin(), text.end(), [](char byte) { return byte >= '\xe3' && byte <= '\xe9'; });
}

// What the code writes in Japanese whatever the language.
const Keys PLAIN{"{0}日", "{0}時間", "{0}分", "1分未満", "DebugDataDownload : 通信エラー"};

// Japanese texts of the code are keys, but for these and for those that go into the log.
Keys KeysInCode(const std::string& code) {
  Keys keys;
  std::istringstream statements(code);
  // Cutting at semicolons makes a word such as "throw" exempt its whole statement, even when the
  // text stands some lines further down.
  for (std::string statement; std::getline(statements, statement, ';');) {
    const auto has = [&](const char* word) { return statement.find(word) != statement.npos; };
    // Case counts, so "Log" does not match ErrorDialog, and the space before "Fail(" spares names
    // that merely end in it.
    if (has("Log") || has("throw") || has("SavedRecord") || has(" Fail(") || has("case ItemType::")) continue;
    for (const std::string& text : TextsIn(statement))
      if (IsJapanese(text) && !PLAIN.contains(text)) keys.insert(text);
  }
  return keys;
}

// A label without a key of its own is looked up by the text it was written with, so this must be
// read before that text is replaced.
std::string KeyOf(const LocalizationString& text) {
  return text.GetKey().empty() ? text.Get<RichText>()->GetText() : text.GetKey();
}

// None for files that are no templates.
std::shared_ptr<Template> ReadDocument(const std::filesystem::path& file) {
  if (file.extension() != ".json" || file.stem().has_extension()) return nullptr;
  const boost::json::value document = ParseJson(*platform::Storage::ReadFile(file));
  if (!document.is_object() || !document.get_object().contains("name")) return nullptr;
  // Resources go by their path below assets without the extension:
  // assets/Prefabs/LanguageManager.json is loaded as Prefabs/LanguageManager.
  return Resources::Load<Template>(file.lexically_relative("assets").replace_extension().string());
}

TEST_F(LocalizationTest, EveryKeyHasARow) {
  size_t count = 0;
  for (const char* folder : {"src", "assets"})
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      Keys keys;
      const bool is_for_debugging = entry.path().filename() == "ItemParam.cpp" ||
                                    entry.path().string().starts_with("src/debug/") ||
                                    entry.path().string().starts_with("assets/Debug/");
      if (is_for_debugging) continue;
      if (entry.path().extension() == ".cpp") keys = KeysInCode(*platform::Storage::ReadFile(entry.path()));
      if (const auto document = ReadDocument(entry.path()))
        for (const LocalizationString* text : document->Prototype().GetAllBelow<LocalizationString>(true))
          if (!KeyOf(*text).empty()) keys.insert(KeyOf(*text));
      for (const std::string& key : keys)
        EXPECT_TRUE(Table().ContainsKey(key)) << key << " in " << entry.path();
      count += keys.size();
    }
  // Guards against passing with nothing checked, for instance when the scan no longer recognizes
  // keys. A key used in two files counts twice.
  EXPECT_GT(count, 20u);
}

bool HasRoom(const RichText& label) {
  const UiRect& rect = label.Owner().Rect();
  if (rect.Width() <= 0) return true;  // the top of a row, which gets its place from a list
  if (std::ranges::any_of(label.Arranged().Lines(), &TextLayout::Line::has_marker)) return false;
  // The tolerance for each measure: in a place 100 wide, 106 still passes and 107 does not.
  constexpr float NOT_SEEN = 6;
  const TextFormat format = label.Format();
  // Text that adapts its size is judged by its lines as arranged, in width and summed height.
  // Other text is judged by the size it would like to have: the height if it wraps, the width if
  // it does not.
  if (format.best_fit) {
    float height = 0;
    for (const TextLayout::Line& line : label.Arranged().Lines()) {
      height += line.box.height;
      if (line.width > rect.Width() + NOT_SEEN) return false;
    }
    return height <= rect.Height() + NOT_SEEN;
  }
  return format.wrap ? label.PreferredHeight() <= rect.Height() + NOT_SEEN
                     : label.PreferredWidth() <= rect.Width() + NOT_SEEN;
}

// In what is seen of each document without the app's own components.
TEST_F(LocalizationTest, LabelsHaveRoomInEveryLanguage) {
  size_t count = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator("assets")) {
    const std::shared_ptr<Template> document = ReadDocument(entry.path());
    if (!document || !document->Prototype().GetBelow<LocalizationString>(true)) continue;
    const bool has_layer = document->Prototype().GetBelow<UiLayer>(true) != nullptr;
    // The holder starts inactive so that nothing below it comes alive before the app's components
    // are switched off. It brings a layer only if the document has none.
    SceneObject& holder =
        app.LoadDocument(has_layer ? R"({ "name": "Holder", "active": false })"
                                   : R"({ "name": "Holder", "active": false, "rect": {}, "UiLayer": {} })");
    SceneObject& top = document->Instantiate(holder);
    for (Component* component : top.GetAllBelow<Component>(true))
      if (boost::core::demangle(typeid(*component).name()).starts_with("tovrik::"))
        component->SetEnabled(false);
    top.SetActive(true);
    holder.SetActive(true);
    for (LocalizationString* text : top.GetAllBelow<LocalizationString>()) {
      text->SetupTarget();
      const Ref<RichText> label = text->GetText();
      // Taken before the loop, because SetText overwrites what KeyOf falls back to. Inside the
      // loop, a label without a key would be looked up by its previous translation.
      const std::string key = KeyOf(*text);
      for (int language = 1; language <= static_cast<int>(LocalizationType::Es); ++language) {
        Speak(static_cast<LocalizationType>(language));
        label->SetText(TextOf(key));
        EXPECT_TRUE(HasRoom(*label)) << label->GetText() << " in " << entry.path() << ", "
                                     << label->Owner().Path();
      }
      ++count;
    }
    // Removes this document before the next one is loaded.
    holder.Destroy();
    app.Step();
  }
  EXPECT_GT(count, 500u);
}

TEST_F(LocalizationTest, FillsEachPlaceOnce) {
  Speak(LocalizationType::En);
  // The name put in looks like a place itself but is not filled again: "#NAME#: +#VALUE#" becomes
  // "#VALUE#: +3". The next line checks that the row in the table kept its places.
  EXPECT_EQ(FilledText("get_lotra_point_text", {{"#NAME#", "#VALUE#"}, {"#VALUE#", 3}})->text, "#VALUE#: +3");
  EXPECT_EQ(TextOf("get_lotra_point_text"), "#NAME#: +#VALUE#");
  // Places may come in any order, and one without a value, here {2}, stays in the text.
  EXPECT_EQ(FillText("{1}{0}{2}", {{"{0}", "a"}, {"{1}", 2.5}}), "2.5a{2}");
}

// What a text is filled with: "#NAME#", "{0}".
std::set<std::string> PlacesIn(const std::string& text) {
  static const std::regex PLACE("#[A-Z_]+#|\\{[0-9]\\}");
  // As a set, neither order nor repetition matters: "{0} {1}" and "{1} {0} {1}" have the same
  // places, so a translation can arrange them to suit its grammar.
  return {std::sregex_token_iterator(text.begin(), text.end(), PLACE), {}};
}

TEST_F(LocalizationTest, EveryRowSpeaksAllLanguages) {
  const auto rows = FromJson<MTableFile<LocalizationTableStringModel>>(
      *platform::Storage::ReadFile("assets/LocalizeString.json"));
  std::string last;
  for (const LocalizationTableStringModel& row : rows.record_data) {
    // Equal keys are neighbours in a sorted file, so comparing with the row before is enough to
    // find duplicates. The order is that of the bytes, not of any language.
    EXPECT_NE(last, row.key) << "has two rows";
    EXPECT_LE(last, row.key) << "stands behind it, but belongs before: format_documents sorts the rows";
    // Set before "default" is skipped, so that row takes part in the order although its texts are
    // not checked.
    last = row.key;
    if (row.key == "default") continue;
    for (const auto& [language, text] : {std::pair("jp_text", &row.jp_text),
                                         {"en_text", &row.en_text},
                                         {"fr_text", &row.fr_text},
                                         {"de_text", &row.de_text},
                                         {"ko_text", &row.ko_text},
                                         {"zh_TW_text", &row.zh_TW_text},
                                         {"es_text", &row.es_text}}) {
      EXPECT_FALSE(text->empty()) << "\"" << row.key << "\" has no " << language;
      // Japanese is the measure: a translation that loses or misspells a place would show a gap or
      // the raw marker to the player.
      EXPECT_EQ(PlacesIn(*text), PlacesIn(row.jp_text)) << "\"" << row.key << "\", " << language;
    }
  }
}

}  // namespace
}  // namespace tovrik
