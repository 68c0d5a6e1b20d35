// The contests' dialogs for entries with a comment, and for the best entries.
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "src/social/contest/ContestApiHandlers.h"
#include "src/social/uncalled/ContestListDialogView.h"
#include "src/social/uncalled/ContestNotices.h"
#include "src/social/uncalled/ContestPostDialogView.h"
#include "src/social/uncalled/VoteImageDialogView.h"
#include "tests/app/App.h"
#include "tests/app/Master.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

using AppSNS::Contest::ContestPostDialogView;
using AppSNS::Contest::ContestStatus;

// What the dialogs tell their host.
struct Hosts : ContestPostDialogView::IContestPostDialogView,
               Contest::ContestGridObject::IContestGridObject,
               Contest::VoteImageDialogView::IVoteImageDialogView,
               Contest::ContestListDialogView::IContestListDialogView,
               Contest::ConfirmRemoveDialogView::IConfirmRemoveDialogView {
  void OnChangeImage(const std::string& file_name) override { log += "change " + file_name + " "; }
  void OnPost(const ContestPostDialogView::PostData& post) override {
    // An empty comment with a new picture gives two spaces in a row, "post  new ", which the
    // expected log has to repeat.
    log += "post " + post._comment + (post._isChangeImage ? " new " : " ");
  }
  void OnRevoke() override { log += "revoke "; }
  // No picture is ever supplied, so the dialogs under test have to manage with a null sprite.
  std::shared_ptr<Sprite> GetImage(const std::string&) override { return nullptr; }
  std::shared_ptr<Sprite> GetSprite(const std::string& url) override {
    pictures += url + " ";
    return nullptr;
  }
  void OnImageSelect(const Contest::ExcellentImage& image) override { log += "image " + image.img_url + " "; }
  void OnVote(const Contest::ExcellentImage& image, int num) override {
    log += "vote " + image.img_url + " " + std::to_string(num) + " ";
  }
  // One override serves each base that declares this call, so the log tells that something closed
  // but not which dialog it was.
  void OnClose() override { log += "close "; }
  void OnSelect(const Contest::MContestPtr& contest) override {
    log += "contest " + std::to_string(contest->contest_id) + " ";
  }
  void OnOK() override { log += "ok "; }

  // Events are added in the order in which they come, each followed by a space. One comparison at
  // the end of a test thus checks which calls were made, how often and in what order.
  std::string log;
  // Requests for pictures are kept out of the log, because their order is checked by itself: it
  // shows how the grid has sorted its entries.
  std::string pictures;
};

class ContestDialogs : public testing::Test {
 protected:
  ContestDialogs() { app.LoadScene("RecordingA"); }

  // Declared before the app, and so destroyed after it: the dialogs that live in the app report to
  // this object from Init onwards.
  Hosts hosts;
  App app;
};

TEST_F(ContestDialogs, CommentsHaveALimit) {
  app.LoadDocument(R"({ "name": "Post", "active": false, "rect": { "anchor": "fill" },
    "ContestPostDialogView": { "_mask": "Mask", "_close_button": "Cancel", "_changeImageButton": "Change", "_postButton": "Send",
      "_postButtonPostTextObject": "Send/Post", "_postButtonUpdateTextObject": "Send/Update", "_revokeButton": "Revoke", "_postImage": "Photo",
      "_commentInputField": "Comment", "_mojiCountText": "Count" },
    "children": [
      { "name": "Mask", "use": "Style/Mask" },
      { "name": "Photo", "rect": { "anchor": "top", "size": [400, 400] }, "Image": {} },
      { "name": "Comment", "use": "Style/InputField" },
      { "name": "Count", "rect": { "anchor": "center", "position": [0, -80] }, "Text": {} },
      { "name": "Change", "use": "Style/ButtonQuiet", "rect": { "anchor": "bottom_left", "position": [0, 200] } },
      { "name": "Revoke", "use": "Style/ButtonQuiet", "rect": { "anchor": "bottom_right", "position": [0, 200] } },
      { "name": "Cancel", "use": "Style/ButtonQuiet", "rect": { "anchor": "bottom_left" } },
      { "name": "Send", "use": "Style/Button", "rect": { "anchor": "bottom_right" }, "children": [ { "name": "Post" }, { "name": "Update" } ] } ] })");
  auto& dialog = app.Get<ContestPostDialogView>("Post");
  // Reads the button afresh at each call, so the same check can be repeated after every change of
  // the text.
  const auto can_post = [&] { return dialog._postButton->IsInteractable(); };
  dialog.Init(hosts);

  // A first entry may be sent without a comment, and there is nothing yet to revoke.
  dialog.ShowAfterSelect("a.png", "{}", "a");
  EXPECT_TRUE(can_post() && app.IsShown("Post/Send/Post") && !app.IsShown("Post/Revoke"));
  // One character above the limit. The text isn't cut down to 120: the counter shows the excess,
  // and the button is locked instead.
  dialog._commentInputField->SetText(std::string(121, 'a'));
  EXPECT_FALSE(can_post());
  EXPECT_EQ(app.TextOf("Post/Count"), "121 / 120");

  // An entry that exists already opens with its old comment, "moon". As long as nothing differs
  // from it there is nothing to send, so the button stays locked until the text becomes "moon!".
  dialog.ShowWithBeforeData("a.png", "moon", "{}", "a");
  EXPECT_TRUE(!can_post() && app.IsShown("Post/Send/Update") && app.IsShown("Post/Revoke"));
  dialog._commentInputField->SetText("moon!");
  EXPECT_TRUE(can_post());
  app.Tap("Post/Send");
  // Opening the dialog for a newly selected picture drops the comment of the update before it. The
  // next post is therefore empty and marked as new, whereas the one with "moon!" kept its picture
  // and has no such mark.
  dialog.ShowAfterSelect("b.png", "{}", "b");
  app.Tap("Post/Send");
  app.Tap("Post/Change");
  // The change is reported with "b", the third argument of ShowAfterSelect, and not with the
  // picture "b.png".
  EXPECT_EQ(hosts.log, "post moon! post  new change b ");

  // Once the votes have begun an entry is fixed: after the dialog is shown again, the buttons for
  // sending, changing and revoking are all gone.
  dialog.SetContestJoinStatus(ContestStatus::VotePeriod);
  dialog.Hide();
  dialog.Show();
  EXPECT_FALSE(app.IsShown("Post/Send") || app.IsShown("Post/Change") || app.IsShown("Post/Revoke"));
}

TEST_F(ContestDialogs, TheBestStandInAGridAndTakeVotes) {
  app.LoadDocument(R"({ "name": "Root", "rect": { "anchor": "fill" }, "children": [
    { "name": "Grid", "rect": { "anchor": "fill" }, "GridGroup": { "_cell_size": [160, 160] }, "ContestGridObject": { "_gridObject": "Grid", "_contestGridItem": "Cell" } },
    { "name": "Cell", "ContestGridItem": { "_button": "Cell", "_image": "Cell", "_myObject": "Cell/Mine", "_top1Object": "Cell/Top1", "_top10Object": "Cell/Top10" }, "Image": {}, "Button": {},
      "children": [ { "name": "Mine" }, { "name": "Top1" }, { "name": "Top10" } ] },
    { "name": "Entry", "rect": { "anchor": "fill" },
      "VoteImageDialogView": { "_mask": "Entry/Mask", "_close_button": "Entry/Close", "_image": "Entry/Photo", "_text": "Entry/Comment", "_userNameText": "Entry/User", "_voteButton": "Entry/Vote",
        "_itemObject": "Entry/Cost", "_itemNumText": "Entry/Cost", "_voteConfirmDialogView": "Entry/Sure" },
      "children": [
        { "name": "Mask", "use": "Style/Mask" }, { "name": "Photo", "Image": {} }, { "name": "Comment", "Text": {} }, { "name": "User", "Text": {} }, { "name": "Cost", "Text": {} },
        { "name": "Close", "use": "Style/ButtonQuiet", "rect": { "anchor": "bottom_left" } },
        { "name": "Vote", "use": "Style/Button", "rect": { "anchor": "bottom_right" } },
        { "name": "Sure", "rect": { "anchor": "fill" }, "VoteConfirmDialogView": { "_mask": "Entry/Sure/Mask", "_close_button": "Entry/Sure/No", "_decideButton": "Entry/Sure/Yes" },
          "children": [ { "name": "Mask", "use": "Style/Mask" }, { "name": "No", "use": "Style/Button", "rect": { "anchor": "top" } }, { "name": "Yes", "use": "Style/Button" } ] } ] } ] })");
  auto& grid = app.Get<Contest::ContestGridObject>("Grid");
  auto& entry = app.Get<Contest::VoteImageDialogView>("Entry");
  entry.Init(hosts);
  grid.Init(hosts);
  // The ranks come unsorted, and the 4 at the end is the image_no of the user's own entry.
  grid.SetData({{.image_no = 1, .img_url = "third", .rank = 3},
                {.image_no = 2, .img_url = "none", .rank = -1},
                {.image_no = 3, .img_url = "first", .rank = 1},
                {.image_no = 4, .img_url = "own", .rank = 2}},
               4);
  // The own entry comes first in spite of its rank 2, then the others by rank, 1 before 3. A rank
  // of -1 goes to the end, although it is the smallest number. The pictures are asked for within
  // SetData, before a frame has passed.
  EXPECT_EQ(hosts.pictures, "own first third none ");
  app.Step();
  std::vector<Ref<SceneObject>> cells;
  for (SceneObject& cell : app.Object("Grid").Children()) cells.push_back(cell);
  // The first cell is the own entry with rank 2, so it bears two marks at once. The second has
  // rank 1 and bears the mark Top1.
  EXPECT_TRUE(cells[0]->Find("Mine")->IsActive() && cells[0]->Find("Top10")->IsActive());
  EXPECT_TRUE(cells[1]->Find("Top1")->IsActive() && !cells[1]->Find("Mine")->IsActive());
  app.Tap(*cells[1]);

  const Contest::ExcellentImage first{.image_no = 3, .img_url = "first"};
  // Sums up the dialog in one word. "closed" means that there is no button for votes, and "used
  // up" that the button is there but is locked or lacks its cost. The words are C strings, hence
  // the comparisons by content with EXPECT_STREQ.
  const auto shown = [&](ContestStatus status, int left_vote) {
    entry.SetData(status, first, left_vote);
    entry.Show();
    if (!app.IsShown("Entry/Vote")) return "closed";
    return entry._voteButton->IsInteractable() && app.IsShown("Entry/Cost") ? "open" : "used up";
  };
  // The period outweighs the votes: one is left, but the button is hidden once the results are
  // out.
  EXPECT_STREQ(shown(ContestStatus::ResultPeriod, 1), "closed");
  EXPECT_STREQ(shown(ContestStatus::VotePeriod, 0), "used up");
  // This case has to come last, because the taps below need the dialog as it leaves it, with a
  // button that works.
  EXPECT_STREQ(shown(ContestStatus::VotePeriod, 1), "open");
  app.Step();
  app.Tap("Entry/Vote");
  app.Step();
  // The first tap on Vote just opens the question; the host hears of the vote after the answer
  // Yes.
  app.Tap("Entry/Sure/Yes");
  app.Tap("Entry/Close");
  app.Wait(0.5f);
  EXPECT_EQ(hosts.log, "image first vote first 1 close ");
}

TEST_F(ContestDialogs, NoticesTellAndAsk) {
  app.LoadDocument(R"({ "name": "Root", "rect": { "anchor": "fill" }, "children": [
    { "name": "Done", "active": false, "rect": { "anchor": "fill" },
      "DoneObject": { "_close_button": "Done/Close", "_joinTextObject": "Done/Join", "_updateTextObject": "Done/Update", "_voteTextObject": "Done/Vote" },
      "children": [ { "name": "Close", "use": "Style/Button" }, { "name": "Join" }, { "name": "Update" }, { "name": "Vote" } ] },
    { "name": "Remove", "rect": { "anchor": "fill" }, "ConfirmRemoveDialogView": { "_close_button": "Remove/No", "_okButton": "Remove/Yes" },
      "children": [ { "name": "No", "use": "Style/Button", "rect": { "anchor": "top" } }, { "name": "Yes", "use": "Style/Button" } ] } ] })");
  auto& remove = app.Get<Contest::ConfirmRemoveDialogView>("Remove");
  remove.Init(hosts);
  auto& done = app.Get<Contest::DoneObject>("Done");
  done.SetTextType(Contest::DoneObject::TextType::JoinUpdateText);
  done.Show();
  app.Step();
  // Of the three texts in the document exactly the one for the chosen type may be seen.
  EXPECT_TRUE(app.IsShown("Done/Update") && !app.IsShown("Done/Join") && !app.IsShown("Done/Vote"));
  app.Tap("Done/Close");
  app.Wait(0.5f);
  EXPECT_FALSE(app.IsShown("Done"));

  for (const char* answer : {"Remove/No", "Remove/Yes"}) {
    remove.Show();
    app.Step();
    app.Tap(answer);
    app.Wait(0.5f);
    EXPECT_FALSE(app.IsShown("Remove"));
    // The dot ends a round, so the log shows which answer caused what: "No" leaves nothing before
    // its dot, not even "close", and "Yes" leaves "ok".
    hosts.log += ". ";
  }
  EXPECT_EQ(hosts.log, ". ok . ");
}

TEST_F(ContestDialogs, ChoosesAmongAnnouncedContests) {
  // Two contests were announced in 2024. The third is announced in 2099, so it has to be missing
  // from the list.
  const Master master(
      {{"m_text", R"({"text_id":1,"jp_text":"月夜"})"},
       {"m_contest", R"({"contest_id":1,"title_id":1,"yokoku_start_time":"2024/04/01 12:00:00"},
                                        {"contest_id":2,"title_id":1,"yokoku_start_time":"2024/05/01 12:00:00"},
                                        {"contest_id":3,"title_id":1,"yokoku_start_time":"2099/05/01 12:00:00"})"}});
  app.LoadDocument(R"({ "name": "Contests", "rect": { "anchor": "fill" },
    "ContestListDialogView": { "_mask": "Mask", "_close_button": "Close", "_customScroll": "List", "_listObject": "Row", "_selectButton": "Select" },
    "children": [
      { "name": "Mask", "use": "Style/Mask" },
      { "name": "List", "use": "Style/ListView", "rect": { "anchor": "fill", "margin": [0, 100, 0, 0] }, "CustomScroll": {} },
      { "name": "Close", "use": "Style/ButtonQuiet", "rect": { "anchor": "bottom_left" } },
      { "name": "Select", "use": "Style/Button", "rect": { "anchor": "bottom_right" } },
      { "name": "Row", "rect": { "size": [700, 100] },
        "children": [ { "name": "Button", "rect": { "anchor": "fill" }, "Image": {}, "Button": {} }, { "name": "Label", "Text": { "_catches_touches": false } }, { "name": "check" } ] } ] })");
  auto& list = app.Get<Contest::ContestListDialogView>("Contests");
  list.Init(hosts);
  EXPECT_EQ(list.GetSelectContestId(), -1);
  // The chosen contest and the default one differ on purpose, so that the log can tell which of
  // them a tap reports.
  list.SetSelectContest(master->GetMContestHolder().GetData(2));
  list.SetDefaultContest(master->GetMContestHolder().GetData(1));
  list.Show();
  app.Step();
  const std::string rows = "Contests/List/Viewport/Content/obj";
  EXPECT_TRUE(!app.IsShown(rows + "1/check") && app.IsShown(rows + "2/check") && !app.IsShown(rows + "3"));
  // A tap on a row reports its contest at once, without the button Select. After the list is shown
  // again, Select reports the default, contest 1, and not the row tapped before.
  app.Tap(rows + "2/Button");
  app.Wait(0.5f);
  list.Show();
  app.Step();
  app.Tap("Contests/Select");
  EXPECT_EQ(hosts.log, "contest 2 contest 1 ");
}

}  // namespace
}  // namespace tovrik
