/*
 * Lets the user choose how many tickets to spend on a contest entry, and sends the vote. Init
 * wires the buttons and hides the dialog; SetData then takes the entry and fixes the range from
 * _minNum to _maxNum, within which SetUseNum keeps the chosen number. After a vote, OnVote adds to
 * the counts in the entry, which is shared with whoever passed it in, before it tells the host and
 * hides the dialog.
 */
#include "src/social/contest/ContestVoteDialogView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilText.h"
#include "src/net/InventoryItem.h"
#include "src/social/contest/ContestApiHandlers.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AppSNS::Contest {

ENGINE_COMPONENT(ContestVoteDialogView)

void ContestVoteDialogView::Init(Host<IContestVoteDialogView> host) {
  _interfaceObject = host;
  Util::SetButtonAct(_minusButton, [this] { SetUseNum(_useNum - 1); });
  Util::SetButtonAct(_plusButton, [this] { SetUseNum(_useNum + 1); });
  Util::SetButtonAct(_resetButton, [this] { SetUseNum(_minNum); });
  Util::SetButtonAct(_maxButton, [this] { SetUseNum(_maxNum); });
  Util::SetButtonAct(_voteButton, [this] { OnVote(); });
  Owner().SetActive(false);
}

void ContestVoteDialogView::SetData(int contest_id, std::shared_ptr<ContestData> entry) {
  constexpr int TICKET = ItemType::Ticket;
  const MContestPtr contest = MDataMgr::Instance().GetMContestHolder().GetData(contest_id);
  _contestId = contest_id;
  _contestData = std::move(entry);
  _haveNum = InventoryItem::OfUser().GetHaveItemNum(TICKET, contest->ticket_id, 0, 0);
  // Tickets are spent only in contests of type NoLimit. In the others the range is 0 to 0, so
  // _useNum stays 0.
  const bool takes_tickets = contest->limit_type == MContest::LimitType::NoLimit;
  _maxNum = takes_tickets ? _haveNum : 0;
  // With 5 tickets the range is 1 to 5; with none it is 0 to 0. The minimum thus never exceeds the
  // maximum, which std::clamp requires.
  _minNum = std::min(1, _maxNum);
  const bool can_vote = !takes_tickets || _haveNum > 0;
  _voteButton->SetInteractable(can_vote);
  _resetButton->SetInteractable(can_vote);
  _ticketObject->SetActive(takes_tickets);
  _freeObject->SetActive(!takes_tickets);
  _noTicketObject->SetActive(!can_vote);
  _ticketImage->SetSprite(Util::NullSprite());
  CoroutineHandler::StartStaticCoroutine(
      Util::SetItemIconImageAssetBundle(_ticketImage, TICKET, contest->ticket_id));
  // Comes last because it reads _haveNum and both limits; it also drops the number chosen for an
  // earlier entry.
  SetUseNum(_minNum);
}

void ContestVoteDialogView::SetUseNum(int num) {
  // The buttons may ask for one step too many. With a range of 1 to 5, a 6 becomes 5, and plus and
  // max are switched off.
  _useNum = std::clamp(num, _minNum, _maxNum);
  _numText->SetText(Util::WithSeparators(_useNum));
  _beforeText->SetText(Util::WithSeparators(_haveNum));
  _afterText->SetText(Util::WithSeparators(_haveNum - _useNum));
  _minusButton->SetInteractable(_minNum < _useNum);
  _plusButton->SetInteractable(_useNum < _maxNum);
  _maxButton->SetInteractable(_useNum < _maxNum);
}

void ContestVoteDialogView::OnVote() {
  // Holds copies of the entry and the number, since SetData may change both before the answer
  // comes. The counts are raised even if the dialog is gone by then; only the steps after the
  // check need it.
  const auto on_voted = [dialog = Ref(*this), entry = _contestData, num = _useNum] {
    const int votes = std::max(num, 1);  // without tickets each call is one vote
    entry->vote += votes;
    entry->ranking_point += votes;
    if (!dialog) return;
    dialog->_interfaceObject->AfterVoteCallback();
    dialog->Hide();
    DoneDialog::Show(GetTextData("投票しました。")->text, nullptr);
  };
  _voteButton->SetInteractable(false);  // a second finger would vote, and pay, again
  // A contest without tickets sends 0 here, while on_voted counts one vote. on_voted leaves the
  // button off; the last callback or the next SetData can switch it on again.
  ContestVoteApiHandler::StartVote(_contestId, _contestData->man_id, _useNum, on_voted,
                                   [button = _voteButton] {
                                     if (button) button->SetInteractable(true);
                                   });
}

}  // namespace tovrik::AppSNS::Contest
