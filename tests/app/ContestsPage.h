// Stands in for the home page's tab of contests: the list, and the page of what is chosen there.
#pragma once

#include "src/missions/MissionNoticeManager.h"
#include "src/social/contest/ContestDetailView.h"
#include "src/social/contest/ContestList.h"
#include "src/social/contest/ContestMainView.h"
#include "tests/app/SocialStage.h"

namespace tovrik {

// Gives itself to the contest views as the receiver of their callbacks. Opening takes several
// frames: the callbacks note what is wanted, and OnFrame shows it once it is loaded.
class ContestsPage : public PageBase,
                     public AppSNS::Contest::ContestMainView::IContestMainView,
                     public AppSNS::Contest::ContestList::IContestList,
                     public AppSNS::Contest::ContestDetailView::IContestDetailView,
                     public AppSNS::AppSNSResourceManager::IAppSNSResourceManager {
 public:
  using Entry = std::shared_ptr<AppSNS::ContestData>;

  void StartFrame() override {
    PageBase::StartFrame();
    // The pictures are set up before the contest view is handed them.
    _media.Setup(*this);
    _contest->Init(*this, _media, *this);
    _contest->Hide();
    _list->Init(*this);
    _detail->Init(*this);
    MissionNoticeManager::OfApp()->_is_enable_notice = false;  // they would hide what is looked at
    VekApp::Instance().FadeInScene();
  }
  void OnFrame() override {
    PageBase::OnFrame();
    _media.Update();
    _contest->UpdateFrame();
    // The old view stays until the new contest is ready, so no half-filled page is seen. Putting 0
    // back is also the sign that tests wait for.
    if (_opening != 0 && _contest->IsSetupEnd(_opening)) {
      _opening = 0;
      _contest->Show();
      _list->Hide();
    }
    if (!_opening_entry || !_media.IsEndLoadResource()) return;
    // Taking the entry out makes this happen once, and not again in the next frame.
    const Entry entry = std::exchange(_opening_entry, nullptr);
    _detail->SetData(_contest_id, entry, _media.GetImageSpriteAndRequestLoad(*entry),
                     _media.GetShownUserIcon(entry->user_id));
    _detail->Show();
  }
  void OpenContest(int contest_id) {
    _opening = contest_id;
    _contest->SetupContest(contest_id);
  }
  void OnCallbackLoadEndResource() override {}

  void OnCallbackSelectContestData(int contest_id, const Entry& entry) override {
    _contest_id = contest_id;
    _opening_entry = entry;
    // The picture and the icon are asked for now, and the icon's result is dropped: this starts
    // the loading that OnFrame waits for.
    _media.AddContestImageRequest(*entry);
    _media.GetShownUserIcon(entry->user_id);
  }
  void OnCallbackSelectUser(int, const std::string& user_name) override { _log += "user " + user_name + " "; }
  void OnShowContestList() override {
    _contest->Hide();
    _list->Show();
  }
  // A contest without an entry in the map gets an empty time, which the list takes as not yet
  // looked at.
  JapanTime GetShowTime(int contest_id) override { return _show_times[contest_id]; }
  void OnSelect(const AppSNS::Contest::MContestPtr& contest) override { OpenContest(contest->contest_id); }

  void OnTouchUser(const AppSNS::AppSNSUser& user) override {
    _log += "user " + user.name + " ";
    _detail->Hide();
  }
  // Releases the picture that OnFrame fetched for the detail view.
  void OnClose(const Entry& entry) override { _media.ReleaseImageSprite(*entry); }
  void Block(const AppSNS::AppSNSUser&) override { _contest->BlockRefresh(); }
  void Revoke(const Entry&) override {
    // The detail view goes first, as its entry is about to leave the list.
    _detail->Hide();
    _contest->UpdateAfterRevoke();
  }

  Ref<AppSNS::Contest::ContestMainView> _contest;
  Ref<AppSNS::Contest::ContestList> _list;
  Ref<AppSNS::Contest::ContestDetailView> _detail;
  AppSNS::AppSNSResourceManager _media;
  std::map<int, JapanTime> _show_times;
  int _opening = 0;
  int _contest_id = 0;
  Entry _opening_entry;
  std::string _log;

  ENGINE_DESCRIBE(ContestsPage, PageBase, _contest, _list, _detail)
};

}  // namespace tovrik
