// Lets the user choose how many tickets to give for an entry, and votes.
#pragma once

#include "src/core/Host.h"
#include "src/social/contest/ContestRecords.h"
#include "src/ui/CostQuestion.h"

namespace engine {
class Image;
class RichText;
}  // namespace engine

namespace tovrik::AppSNS::Contest {

// Contests that limit the votes themselves take no tickets: the number is 0 then, and can't be changed.
class ContestVoteDialogView : public CostQuestion {
 public:
  class IContestVoteDialogView {
   public:
    virtual ~IContestVoteDialogView() = default;
    virtual void AfterVoteCallback() = 0;  // the entry has the new number
  };

  void Init(Host<IContestVoteDialogView> host);
  void SetData(int contest_id, std::shared_ptr<ContestData> entry);

  Ref<Button> _minusButton;
  Ref<Button> _plusButton;
  Ref<Button> _resetButton;
  Ref<Button> _maxButton;
  Ref<Button> _voteButton;
  Ref<SceneObject> _ticketObject;  // all about tickets
  Ref<SceneObject> _freeObject;    // in its place where they don't count
  Ref<SceneObject> _noTicketObject;
  Ref<Image> _ticketImage;
  Ref<RichText> _numText;
  Ref<RichText> _beforeText;
  Ref<RichText> _afterText;

 private:
  void SetUseNum(int num);
  void OnVote();

  Host<IContestVoteDialogView> _interfaceObject;
  int _contestId = 0;
  std::shared_ptr<ContestData> _contestData;
  int _useNum = 1;
  int _maxNum = 1;
  int _minNum = 1;
  int _haveNum = 0;

  ENGINE_DESCRIBE(ContestVoteDialogView, CostQuestion, _minusButton, _plusButton, _resetButton, _maxButton,
                  _voteButton, _ticketObject, _freeObject, _noTicketObject, _ticketImage, _numText,
                  _beforeText, _afterText)
};

}  // namespace tovrik::AppSNS::Contest
