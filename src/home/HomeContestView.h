// The home page's tab of contests: their list, and the page of one of them.
#pragma once

#include "src/social/contest/ContestList.h"
#include "src/social/contest/ContestMainView.h"

namespace tovrik {

class HomeContestView : public Component,
                        public AppSNS::Contest::ContestMainView::IContestMainView,
                        public AppSNS::Contest::ContestList::IContestList {
 public:
  using Entry = std::shared_ptr<AppSNS::ContestData>;

  class IHomeContestView {
   public:
    virtual ~IHomeContestView() = default;
    virtual void OnCallbackSelectContestData(int contest_id, const Entry& entry) = 0;
    virtual void OnCallbackSelectUser(int user_id, const std::string& user_name) = 0;
  };

  // When the user last opened each contest, so that the list can mark those that took entries since. Kept as
  // "contestbadge.dat".
  class BadgeManager {
   public:
    BadgeManager();
    JapanTime GetShowTime(int contest_id) const;  // before all contests if never
    void SetShowTime(int contest_id, const JapanTime& time);

   private:
    void Save() const;

    std::map<int, JapanTime> _dict;
  };

  void Init(Host<IHomeContestView> host, AppSNS::AppSNSResourceManager& media);
  // A negative number shows the list. The back key leads there from a contest that has no other way back.
  void Show(int contest_id, Action way_back = nullptr);
  void Hide();
  void UpdateFrame() { _contestMainView->UpdateFrame(); }
  void UpdateAfterRevoke() { _contestMainView->UpdateAfterRevoke(); }
  void ReSearch() { _contestMainView->ReSearch(); }
  void BlockRefresh() { _contestMainView->BlockRefresh(); }

  void OnCallbackSelectContestData(int contest_id, const Entry& entry) override {
    _interfaceObject->OnCallbackSelectContestData(contest_id, entry);
  }
  void OnCallbackSelectUser(int user_id, const std::string& user_name) override {
    _interfaceObject->OnCallbackSelectUser(user_id, user_name);
  }
  void OnShowContestList() override { ShowList(); }
  void OnChangeEntry() override { _contestList->Forget(); }
  JapanTime GetShowTime(int contest_id) override { return _badgeManager->GetShowTime(contest_id); }
  void OnSelect(const AppSNS::Contest::MContestPtr& contest) override { OpenContest(contest->contest_id); }

  Ref<AppSNS::Contest::ContestMainView> _contestMainView;
  Ref<AppSNS::Contest::ContestList> _contestList;

 private:
  void ShowList();
  void OpenContest(int contest_id, Action way_back = nullptr);
  Task ShowMainViewCoroutine(int contest_id, Action way_back);

  Host<IHomeContestView> _interfaceObject;
  std::unique_ptr<BadgeManager> _badgeManager;
  TaskHandle _opening;

  ENGINE_DESCRIBE(HomeContestView, Component, _contestMainView, _contestList)
};

}  // namespace tovrik
