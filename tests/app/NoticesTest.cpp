/*
 * Checks which notices open by themselves and what keeps them from opening again. Warnings are
 * handed to the footer's manager as a list and are chosen by page, platform and switch; those
 * shown in this run are remembered in memory, those a user has ticked in the preferences under
 * that user's number. The notices for one user are dialogs of their own, which fill placeholders
 * from JSON and count as seen depending on their kind and on how they are closed.
 */
#include "platform/Preferences.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/net/IndividualNoticeUtil.h"
#include "src/net/UserData.h"
#include "src/ui/IndividualNoticeDialogView.h"
#include "tests/app/App.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

using IndividualNotice::IndividualNoticeDialogViewWithCanvas;
using IndividualNotice::IndividualNoticeUtil;
using Type = IndividualNotice::IndividualNoticeDialogView::DisplayedType;
using Ids = std::vector<int>;

class NoticesTest : public testing::Test {
 protected:
  NoticesTest() {
    app.LoadScene("RecordingA");
    app.Wait(0.5f);
    notices = VekApp::Instance().Footer()->GetWarningNoticeManager();
  }
  // The default scene is in lower case while the page is called RecordingA; such a notice still
  // has to open there, so case makes no difference.
  static ResponseWarningNoticeModel Notice(int id, const std::string& scene = "recordinga",
                                           int platform = 0) {
    return {.warning_notice_id = id,
            .scene_name = scene,
            .platform = platform,
            .hide_check = true,
            .disp_flg = true};
  }
  // What is open for the user of that number after the start of a page.
  Ids Show(int user_id, const std::vector<ResponseWarningNoticeModel>& list) {
    // The user is set before the notices are shown, because the ticks are looked up under this
    // number.
    UserData::Instance()._user_data.user_id = user_id;
    notices->SetData(list);
    notices->ShowWarningNotice();
    app.Wait(0.4f);
    return notices->_disp_warning_notice_id_list;
  }
  void Close(const std::string& dialog) {
    app.Tap(dialog + "/Window/Buttons/Close");
    app.Wait(0.4f);
  }
  // Stands for a restart: the memory of the run is emptied while the preferences stay as they are.
  void ForgetThisRun() { notices->_disped_warning_notice_id_list.clear(); }

  App app{{.width = 720, .height = 1280, .draws = true}};
  Ref<WarningNoticeManager> notices;
};

TEST_F(NoticesTest, WarnOnceOnTheRightPageAndDevice) {
  auto switched_off = Notice(5);
  switched_off.disp_flg = false;
  EXPECT_EQ(Show(1, {Notice(1), Notice(2, "RecordingA", 1), Notice(3, "RecordingA", 2), Notice(4, "Home"),
                     switched_off}),
            (Ids{2, 1}));
  app.TakePicture("Notices.warning");
  EXPECT_TRUE(VekApp::Instance().IsDispWarningNotice());
  Close("WarningNotices/Dialog(Clone)[1]");  // the first notice lies on top
  EXPECT_EQ(notices->_disp_warning_notice_id_list, Ids{2});
  Close("WarningNotices/Dialog(Clone)");
  EXPECT_FALSE(VekApp::Instance().IsDispWarningNotice());
  EXPECT_EQ(Show(1, {Notice(1), Notice(2)}), Ids{}) << "once a run";
}

TEST_F(NoticesTest, WaitForTheirPageToBeOnTop) {
  notices->SetData({Notice(1)});
  // The list is set while its page is already open, so nothing shows until that page is entered
  // again, and the page in between must stay free of it.
  for (const auto& [scene, shown] : {std::pair("RecordingB", Ids{}), {"RecordingA", Ids{1}}}) {
    VekApp::Instance().LoadScene(scene);
    app.WaitFor("the page", [&] { return VekApp::GetActiveScene() == scene; });
    app.Wait(0.5f);
    EXPECT_EQ(notices->_disp_warning_notice_id_list, shown) << scene;
  }
}

TEST_F(NoticesTest, StayAwayForTheUserWhoTickedThem) {
  Show(1, {Notice(12), Notice(40)});
  // From the front to the back, as the one in front covers the other. This order, 12 and then 40,
  // is also the order in the stored text.
  for (const char* dialog : {"WarningNotices/Dialog(Clone)[1]", "WarningNotices/Dialog(Clone)"}) {
    app.Tap(std::string(dialog) + "/Window/HideCheck");
    Close(dialog);
  }
  EXPECT_EQ(platform::Preferences::GetText("tovrik_hide_warning_notice_key1"), "12,40,");
  ForgetThisRun();
  EXPECT_EQ(Show(1, {Notice(12), Notice(40)}), Ids{});
  // The ticks belong to user 1, so user 2 still gets notice 12.
  EXPECT_EQ(Show(2, {Notice(12)}), Ids{12});
  Close("WarningNotices/Dialog(Clone)");

  ForgetThisRun();
  // One entry that is no number spoils the stored text as a whole, and even the readable 12 no
  // longer holds its notice back.
  platform::Preferences::SetText("tovrik_hide_warning_notice_key1", "12,x,");
  EXPECT_EQ(Show(1, {Notice(12)}), Ids{12});
}

// ---- For one user -----------------------------------------------------------------------------

TEST_F(NoticesTest, OfOneUserCountAsSeenByTheirKind) {
  struct Case {
    Type type;
    const char* button;
    bool is_seen;
  };
  // Once is seen however it is closed, UntilOKButton only through its action button, and
  // DuringSatisfiedCondition not even then.
  for (const Case& example :
       {Case{Type::Once, "View/Mask", true}, Case{Type::Once, "Window/Action", true},
        Case{Type::UntilOKButton, "Window/Back", false}, Case{Type::UntilOKButton, "Window/Action", true},
        Case{Type::DuringSatisfiedCondition, "Window/Action", false}}) {
    // The list is static and would carry the 7 of one example over into the next.
    IndividualNoticeUtil::_displayedNoticeTypeIdList.clear();
    std::string done;
    auto& notice = IndividualNoticeDialogViewWithCanvas::Create([&](const std::string& json) { done = json; },
                                                                R"({"NAME":"ミオ","N":3,"KG":1.5})");
    notice.SetNoticeTypeId(7);
    notice.SetDisplayedType(static_cast<int>(example.type));
    notice.SetParamJsonString(R"({"scene":"#NAME#"})");
    // NAME, N and KG are filled in from the JSON above, numbers as they are written: 3 and 1.5.
    // OTHER has no value there, so its placeholder stays in the text.
    notice.SetNoticeText("#NAME#さんへ", "贈り物が#N#つ届きました。#KG# kg#OTHER#");
    notice.SetNoticeButton("受け取る", 0);
    notice.Show();
    app.Wait(0.4f);
    EXPECT_EQ(app.TextOf("Window/Words"), "ミオさんへ\n贈り物が3つ届きました。1.5 kg#OTHER#");
    app.TakePicture("Notices.individual");
    if (std::string(example.button) == "View/Mask")
      app.Tap(Spot::Units(360, 1240));
    else
      app.Tap(example.button);
    app.Wait(0.4f);
    EXPECT_EQ(IndividualNoticeUtil::_displayedNoticeTypeIdList, example.is_seen ? Ids{7} : Ids{})
        << example.button;
    // Only the action button passes the parameters on, with the name already filled in; the mask
    // and the back button leave the text empty.
    EXPECT_EQ(done, std::string(example.button) == "Window/Action" ? R"({"scene":"ミオ"})" : "");
    EXPECT_FALSE(app.IsShown("individualNoticeDialogViewWithCanvas"));
  }
}

}  // namespace
}  // namespace tovrik
