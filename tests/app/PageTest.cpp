/*
 * Checks how a page's parameter text, such as "A=1,b=2", becomes values, and how the first page
 * brings up the app. The text is split into keys and values, and numbers, enum names or a whole
 * record are then read from the result. The later tests load a scene through App, because the
 * active page and the frame rate exist from then on.
 */
#include "src/app/PageBase.h"

#include "src/app/VekApp.h"
#include "tests/app/App.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

enum class Mode { VIEW = 0, EDIT = 1 };
BOOST_DESCRIBE_ENUM(Mode, VIEW, EDIT)

TEST(PageParameters, AreReadFromTheirText) {
  struct Case {
    const char* text;
    const char* key;
    const char* value;  // none: the key isn't there
  };
  for (const Case& example : {
           // A key without "=" is its own value, a second "=" ends the value, and keys differ by
           // case. In the last text the five codes are decoded while the lone percent sign at the
           // end stays, which gives "%%".
           Case{"", "", ""},
           Case{"MODE", "MODE", "MODE"},
           Case{"A=1=2", "A", "1"},
           Case{"A=", "A", ""},
           Case{"A=1,b=2", "b", "2"},
           Case{"A=1", "a", nullptr},
           Case{"A=a%2Cb%3D%23%2F%25%", "A", "a,b=#/%%"},
       }) {
    const ParamsStr params(example.text);
    EXPECT_EQ(params.ContainsKey(example.key), example.value != nullptr) << example.text;
    EXPECT_EQ(params.GetParamString(example.key, "none"), example.value ? example.value : "none")
        << example.text;
  }
  // A repeated key is refused; the second text repeats the empty key.
  EXPECT_ANY_THROW(ParamsStr("A=1,A=2"));
  EXPECT_ANY_THROW(ParamsStr(",,"));
}

// Names that users give may hold any sign, and a text for a later page travels inside another one.
TEST(PageParameters, CarryAnyText) {
  const std::string name = "x,TARGET_USER_ID=1 100%2C #1/2";
  const std::string inner = "NAME=" + ParamsStr::Escape(name);
  // The percent signs of the first escaping are escaped again here, so one reading takes off one
  // layer.
  const ParamsStr outer("NEXT=" + ParamsStr::Escape(inner) + ",ID=7");
  EXPECT_EQ(outer.GetParamInt("ID"), 7);
  EXPECT_EQ(ParamsStr(outer.GetParamString("NEXT")).GetParamString("NAME"), name);
}

TEST(PageParameters, BecomeNumbersAndNames) {
  PageBase page;
  // The fallback is for an absent key. A number that can't be read or doesn't fit an int gives 0,
  // and an unknown enum name gives VIEW; an empty enum value counts as absent.
  page.Init_SetParamsStr("N= -12 ,BIG=99999999999,X=x,MODE=EDIT,NUMBER=1,WRONG=edit,EMPTY=");
  EXPECT_EQ(page.GetParam_Int("N", 5), -12);
  EXPECT_EQ(page.GetParam_Int("BIG", 5), 0);
  EXPECT_EQ(page.GetParam_Int("X", 5), 0);
  EXPECT_EQ(page.GetParam_Int("absent", 5), 5);
  EXPECT_EQ(page.GetParam_Enum("MODE", Mode::VIEW), Mode::EDIT);
  EXPECT_EQ(page.GetParam_Enum("NUMBER", Mode::VIEW), Mode::EDIT);
  EXPECT_EQ(page.GetParam_Enum("WRONG", Mode::EDIT), Mode::VIEW);
  EXPECT_EQ(page.GetParam_Enum("EMPTY", Mode::EDIT), Mode::EDIT);
  EXPECT_EQ(page.GetParam_Enum("absent", Mode::EDIT), Mode::EDIT);
}

struct Params {
  std::optional<std::string> NAME;
  std::optional<int> ID;
  std::optional<Mode> MODE;
  std::optional<bool> IS_NEW;
  BOOST_DESCRIBE_CLASS(Params, (), (NAME, ID, MODE, IS_NEW), (), ())
};

TEST(PageParameters, AreARecordInCode) {
  const std::string text = ParamsStr::Write(Params{.NAME = "a,b=c", .MODE = Mode::EDIT, .IS_NEW = false});
  EXPECT_EQ(text, "NAME=a%2Cb%3Dc,MODE=EDIT,IS_NEW=0");
  const auto read = ParamsStr(text).Read<Params>();
  EXPECT_EQ(read.NAME, "a,b=c");
  EXPECT_EQ(read.ID, std::nullopt);
  EXPECT_EQ(read.MODE, Mode::EDIT);
  EXPECT_EQ(read.IS_NEW, false);

  // GetParam_Int gives 0 for text like "x", but a record leaves the field unset.
  const ParamsStr by_hand("ID=x,MODE=1,IS_NEU=1,");
  EXPECT_EQ(by_hand.Read<Params>().ID, std::nullopt);
  EXPECT_EQ(by_hand.Read<Params>().MODE, Mode::EDIT);
  EXPECT_EQ(by_hand.Ignored(), std::set<std::string>{"IS_NEU"});
}

TEST(PageParameters, AreToldWhenThePageDoesntKnowThem) {
  App app;
  app.LoadScene("RecordingA");
  std::string told;
  Log::SetWatcher([&](const std::string& message, const std::string&, LogType) { told += message; });
  PageBase::GetActivePageBase()->Begin("IS_NEU=1");
  // The watcher holds a reference to told, so it is taken off while told still exists.
  Log::SetWatcher(nullptr);
  EXPECT_NE(told.find("\"RecordingA\" has no parameter \"IS_NEU\""), told.npos) << told;
}

TEST(Page, FirstOneStartsTheApp) {
  App app;
  EXPECT_FALSE(VekApp::IsSetup());
  app.LoadScene("RecordingA");
  ASSERT_TRUE(VekApp::IsSetup());
  EXPECT_EQ(RecordingPage::TakeLog(), "A.bgm A.prestart A.prestart A.start() A.frame");
  EXPECT_EQ(VekApp::GetFPS(), 30);
  // At 30 frames a second, 0.5 s is frame 15, and 0.01 s is 0.3 of a frame, which gives 0.
  EXPECT_EQ(VekApp::GetFrame(0.5f), 15);
  EXPECT_EQ(VekApp::GetFrame(0.01f), 0);
}

}  // namespace
}  // namespace tovrik
