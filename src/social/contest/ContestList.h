// All contests that the user may know of, by how far they are.
#pragma once

#include "src/core/Host.h"
#include "src/social/contest/ContestRecords.h"
#include "src/ui/CustomScroll.h"

namespace engine {
class Image;
}

namespace tovrik::AppSNS::Contest {

// Asks the server once; later shows have the same rows, until a contest's next phase begins or they are
// forgotten.
class ContestList : public Component, public CustomScroll::ICustomScroll {
 public:
  enum class ContestListStatus { None, Yokoku, JoinPeriod, VotePeriod, Result };

  class IContestList {
   public:
    virtual ~IContestList() = default;
    // When the user last opened the contest's page; earlier than all contests if never.
    virtual JapanTime GetShowTime(int contest_id) = 0;
    virtual void OnSelect(const MContestPtr& contest) = 0;
  };

  void Init(Host<IContestList> host);
  void Show();
  void Hide() { Owner().SetActive(false); }
  bool IsShow() const { return Owner().IsActiveSelf(); }
  void Close() { _customScroll->Reset(); }  // nobody looks any more: gives back the banners
  void Forget() { _begunPhases = -1; }      // the user's marks have changed

  std::unique_ptr<CustomScroll::ListElementObject> CreateListElementClass() override;
  void OnContentsHead() override {}
  void OnContentsEnd() override {}

  Ref<CustomScroll> _customScroll;
  Ref<SceneObject> _listObject;  // a row

 private:
  struct ContestListData;
  class ListElementOwn;

  Task ShowRows();
  float BannerHeight(const ContestListData& row) const;
  void SetRows(const WebApi_GetContestList::Response& reply);

  Host<IContestList> _interfaceObject;
  int _begunPhases = -1;  // when the rows came
  CustomScroll::Rows _contestListDataList = std::make_shared<CustomScroll::Rows::element_type>();

  ENGINE_DESCRIBE(ContestList, Component, _customScroll, _listObject)
};

}  // namespace tovrik::AppSNS::Contest
