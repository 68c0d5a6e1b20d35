// Lets the user choose one of the contests that are announced. No screen calls this.
#pragma once

#include "src/core/Host.h"
#include "src/social/contest/ContestRecords.h"
#include "src/ui/ClosableWindow.h"
#include "src/ui/CustomScroll.h"

namespace tovrik::Contest {

using AppSNS::Contest::MContestPtr;

// The window is also the callback object of its scroll list, which is why Init passes it on.
class ContestListDialogView : public ClosableWindow, public CustomScroll::ICustomScroll {
 public:
  class IContestListDialogView {
   public:
    virtual ~IContestListDialogView() = default;
    virtual void OnSelect(const MContestPtr& contest) = 0;
  };

  ContestListDialogView() { _closing_sound = DEFAULT_SE::OK; }
  void Init(Host<IContestListDialogView> host);
  void SetDefaultContest(MContestPtr contest) { _defaultContest = std::move(contest); }
  // Only decides which row is ticked. A choice by the user doesn't change it, so the owner has to
  // set it again if the tick is to move.
  void SetSelectContest(MContestPtr contest) { _selectMContest = std::move(contest); }
  // No selection gives -1, which ticks no row as long as no contest has that id.
  int GetSelectContestId() const { return _selectMContest ? _selectMContest->contest_id : -1; }
  void Show() override;
  void OnSelectContest(const MContestPtr& contest);

  std::unique_ptr<CustomScroll::ListElementObject> CreateListElementClass() override;
  // All rows are handed over at once, so there is nothing to fetch at either end.
  void OnContentsHead() override {}
  void OnContentsEnd() override {}

  Ref<CustomScroll> _customScroll;
  Ref<SceneObject> _listObject;  // a row
  Ref<Button> _selectButton;     // takes the default one

 private:
  struct ContestListData;
  class ListElement;

  void SetupList();

  Host<IContestListDialogView> _interfaceObject;
  MContestPtr _selectMContest;
  MContestPtr _defaultContest;
  // Isn't set back to false, so the rows are built once in the life of the window.
  bool _isSetList = false;

  ENGINE_DESCRIBE(ContestListDialogView, ClosableWindow, _customScroll, _listObject, _selectButton)
};

}  // namespace tovrik::Contest
