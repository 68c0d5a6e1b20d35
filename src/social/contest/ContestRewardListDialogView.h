// What a contest gives: for its missions, and for the ranks.
#pragma once

#include "src/social/FrontWindow.h"
#include "src/social/contest/ContestRecords.h"
#include "src/ui/CustomScrollView.h"

namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

namespace tovrik {
class HomeTopViewToggleText;
}

namespace tovrik::AppSNS::Contest {

// An item; its icon tells more of it.
class RewardLineObject : public Component {
 public:
  void SetData(const RewardItemData& item);

  Ref<Button> _button;
  Ref<Image> _image;
  Ref<Text> _text;

 private:
  ENGINE_DESCRIBE(RewardLineObject, Component, _button, _image, _text)
};

// What is given for one thing.
class RewaredObject : public CustomScrollView::ITEM {
 public:
  void SetData(const RewardData& reward);

  Ref<Text> _titleText;
  Ref<RewardLineObject> _oneLineObject;  // copied for each item
  Ref<SceneObject> _missionAchievedIcon;

 private:
  ENGINE_DESCRIBE(RewaredObject, ITEM, _titleText, _oneLineObject, _missionAchievedIcon)
};

//   auto& rewards = ContestRewardListDialogView::Create();
//   rewards.SetData(contest);
//   rewards.Show();
class ContestRewardListDialogView : public FrontWindow {
 public:
  enum class RewardCategory { None, Mission, Ranking };

  static ContestRewardListDialogView& Create();
  void SetData(MContestPtr contest);  // with the missions first
  void ChangeCategory(RewardCategory category);
  // Of the missions that watch the counter; none for an empty one.
  static std::vector<RewardData> GetRewardDataListFormMMission(const std::string& mission_cnt_id);

  Ref<HomeTopViewToggleText> _toggleMission;
  Ref<HomeTopViewToggleText> _toggleRanking;
  Ref<Button> _missionButton;  // to the missions' page
  Ref<CustomScrollView> _scrollRect;
  Ref<SceneObject> _noneObject;

 private:
  std::vector<RewardData> GetRewardDataList(RewardCategory category) const;
  void SetRewardList(const std::vector<RewardData>& rewards);

  MContestPtr _mContest;
  RewardCategory _category = RewardCategory::None;

  ENGINE_DESCRIBE(ContestRewardListDialogView, FrontWindow, _toggleMission, _toggleRanking, _missionButton,
                  _scrollRect, _noneObject)
};

}  // namespace tovrik::AppSNS::Contest
