/*
 * Runs the contest tab, which shows either the list or the page of one contest. A contest number
 * below zero leads to the list; any other starts a coroutine that notes the visit, waits until the
 * page is set up and then swaps it for the list. _opening holds that coroutine, so that a newer
 * choice can stop it. Init must come first, since it makes the badge store and sets up both
 * children.
 */
#include "src/home/HomeContestView.h"

#include "engine/core/ComponentType.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/TimeUtil.h"
#include "src/ui/AndroidBackButtonMgr.h"

#include <charconv>

namespace tovrik {

ENGINE_COMPONENT(HomeContestView)

// ---- What the user has seen -------------------------------------------------------------------

static std::string BadgeFile() {
  return VekPath::GetDataPath("contestbadge.dat");
}

// What stands before a damaged entry counts.
HomeContestView::BadgeManager::BadgeManager() {
  const auto saved = Util::JsonDeserializeToDict(SavedText::Read(BadgeFile()).value_or(""));
  if (!saved) return;
  for (const auto& [key, value] : *saved) {
    int contest_id = 0;
    // The whole key must be a number: "12" is taken, while "12a" stops at the "a" and ends the
    // loading there.
    const auto [end, error] = std::from_chars(key.data(), key.data() + key.size(), contest_id);
    if (error != std::errc() || end != key.data() + key.size() || !value.is_string()) return;
    const auto time = TimeUtil::TryParseDateString(std::string_view(value.get_string()));
    if (!time) return;
    _dict[contest_id] = *time;
  }
}

JapanTime HomeContestView::BadgeManager::GetShowTime(int contest_id) const {
  const auto found = _dict.find(contest_id);
  return found == _dict.end() ? JapanTime() + std::chrono::seconds(1) : found->second;
}

void HomeContestView::BadgeManager::SetShowTime(int contest_id, const JapanTime& time) {
  _dict[contest_id] = time;
  // The whole map is written again after each change, so a visit doesn't wait for the tab to close
  // before it is kept.
  Save();
}

void HomeContestView::BadgeManager::Save() const {
  Util::JsonDict times;
  for (const auto& [contest_id, time] : _dict)
    times[std::to_string(contest_id)] = time.InJapan().Format("yyyy/MM/dd H:mm:ss");
  SavedText::Write(BadgeFile(), Util::JsonSerialize(times));
}

// ---- The tab ----------------------------------------------------------------------------------

void HomeContestView::Init(Host<IHomeContestView> host, AppSNS::AppSNSResourceManager& media) {
  _interfaceObject = host;
  _badgeManager = std::make_unique<BadgeManager>();
  _contestMainView->Init(*this, media, *this);
  _contestMainView->Hide();
  _contestList->Init(*this);
  _contestList->Hide();
}

void HomeContestView::Show(int contest_id, Action way_back) {
  Owner().SetActive(true);
  if (contest_id < 0)
    ShowList();
  else
    OpenContest(contest_id, std::move(way_back));
}

void HomeContestView::ShowList() {
  // Without this, a contest that is still being set up would later put its page over the list.
  _opening.Stop();
  _contestMainView->Hide();
  if (!_contestList->IsShow()) _contestList->Show();
}

void HomeContestView::Hide() {
  _contestMainView->Close();
  _contestList->Close();
  _contestMainView->Hide();
  _contestList->Hide();
  Owner().SetActive(false);
}

void HomeContestView::OpenContest(int contest_id, Action way_back) {
  _opening.Stop();
  _opening = StartTask(ShowMainViewCoroutine(contest_id, std::move(way_back)));
}

Task HomeContestView::ShowMainViewCoroutine(int contest_id, Action way_back) {
  // Noted before the setup, so a contest counts as opened even if the user leaves while it loads.
  _badgeManager->SetShowTime(contest_id, TimeUtil::GetNowInJapan());
  _contestMainView->SetupContest(contest_id);
  // Calls the page's UpdateFrame once a frame until the setup ends; the list is hidden only
  // afterwards.
  while (!_contestMainView->IsSetupEnd(contest_id)) {
    _contestMainView->UpdateFrame();
    co_await NextFrame{};
  }
  _contestMainView->Show();
  _contestList->Hide();
  if (!way_back) way_back = [this] { ShowList(); };
  AndroidBackButtonMgr::Instance().AddBackBtnAct(way_back, _contestMainView->Owner());
}

}  // namespace tovrik
