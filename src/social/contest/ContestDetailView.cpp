/*
 * Shows one contest entry at a time and passes what the user does with it to the host. Init binds
 * the buttons once; their actions read the current contest and entry when pressed, so SetData can
 * change both without binding again. SetData fills the texts and pictures and decides which
 * buttons stand there. While an entry is held, OnFrame compares the view's size with the one the
 * picture was fitted to, and hiding gives the entry back to the host.
 */
#include "src/social/contest/ContestDetailView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/core/FilledText.h"
#include "src/core/util/TimeUtil.h"
#include "src/core/util/UtilText.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/social/AppSNSApiHandlers.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AppSNS::Contest {

ENGINE_COMPONENT(ContestDetailView)

void ContestDetailView::Init(Host<IContestDetailView> host) {
  _interfaceObject = host;
  Util::SetButtonAct(_menuButton, [this] {
    AppSNSMenu& menu = AppSNSMenu::Create(*this);
    menu.SetData(_contestData);
    menu.Show();
  });
  Util::SetButtonAct(_footerBackButton, [this] { HideAnim(); });
  Util::SetButtonAct(_iconButton, [this] {
    AppSNSUser user;
    user.user_id = _contestData->user_id;
    user.name = _contestData->user_name;
    _interfaceObject->OnTouchUser(user);
  });
  Util::SetButtonAct(_voteButton, [this] {
    _contestVoteDialogView->SetData(_contestId, _contestData);
    _contestVoteDialogView->Show();
  });
  Util::SetButtonAct(_revokeButton, [this] { OnRevoke(); });
  _contestVoteDialogView->Init(*this);
  Owner().SetActive(false);
}

void ContestDetailView::SetData(int contest_id, const Entry& entry, std::shared_ptr<Sprite> image,
                                std::shared_ptr<Sprite> icon) {
  _contestId = contest_id;
  _contestData = entry;
  _nameText->SetText(entry->user_name);
  _lvText->SetText("Lv." + Util::WithSeparators(entry->user_lv));
  _snsUniqueIdText->SetText(entry->unique_id);
  _rankText->SetText(FilledText("{0}位", {{"{0}", Util::WithSeparators(entry->rank)}})->text);
  UpdateAfterVoteCallback();

  const bool is_own = entry->user_id == UserData::Instance().IDataMgr().IUser().user_id;
  _menuButton->Owner().SetActive(!is_own);
  const bool can_vote = !is_own && CanVote();
  _voteParentObject->SetActive(can_vote);
  _voteButton->Owner().SetActive(can_vote);
  _revokeButton->Owner().SetActive(false);
  SetPictures(image, std::move(icon));
}

void ContestDetailView::SetPictures(const std::shared_ptr<Sprite>& image, std::shared_ptr<Sprite> icon) {
  _iconImage->SetSprite(std::move(icon));
  FitImage(image);
}

bool ContestDetailView::CanVote() const {
  const MContestPtr contest = MDataMgr::Instance().GetMContestHolder().GetData(_contestId);
  const JapanTime now = TimeUtil::GetNowInJapan();
  // The end is exclusive: with a period from 10:00 to 12:00, a vote is offered at 10:00 but no
  // longer at 12:00. Without a contest there is no vote.
  return contest && contest->second_period_start_time <= now && now < contest->second_period_end_time;
}

void ContestDetailView::OnFrame() {
  // The window may get another size while an entry is open.
  if (_contestData && _imageScrollRect->Owner().Rect().Size() != _fittedRoom) FitImage(_image->GetSprite());
}

// As wide as the view, but in a wide window no wider than that is high. A short picture stands in the middle,
// a high one opens at its middle.
void ContestDetailView::FitImage(const std::shared_ptr<Sprite>& image) {
  const Vec2 room = _imageScrollRect->Owner().Rect().Size();
  // Noted before the return for a missing picture, or OnFrame would fit again on each frame while
  // there is none.
  _fittedRoom = room;
  SetPicture(*_image, image);
  if (!image) return;
  // In a room of 400 by 600, a picture of 300 by 150 becomes 400 by 200 and starts 200 from the
  // edge; one of 300 by 900 becomes 400 by 1200, and the content grows to 1200. In a room of 1000
  // by 600 the width is 600, with 200 left on either side.
  const float width = std::min(room.x, room.y);
  const float height = width * image->Size().y / image->Size().x;
  _imageScrollRect->_content->Rect().SetSize(Axis::Vertical, std::max(room.y, height));
  _image->Owner().Rect().SetInset(Axis::Horizontal, true, (room.x - width) / 2, width);
  _image->Owner().Rect().SetInset(Axis::Vertical, false, std::max(0.0f, (room.y - height) / 2), height);
  _imageScrollRect->StopMovement();
  _imageScrollRect->SetNormalizedPosition(Axis::Vertical, 0.5f);
}

void ContestDetailView::OnHideCallback() {
  _contestVoteDialogView->Hide();
  // Emptied before the host is told, so IsShown no longer holds for the entry during OnClose, and
  // a second hide tells nothing.
  if (const Entry entry = std::exchange(_contestData, nullptr)) _interfaceObject->OnClose(entry);
}

void ContestDetailView::Block(const AppSNSUser& user) {
  Hide();
  _interfaceObject->Block(user);
}

void ContestDetailView::UpdateAfterVoteCallback() {
  if (!_contestData) return;
  _voteNumText->SetText(Util::WithSeparators(_contestData->vote));
  _rankingPointText->SetText(
      FilledText("{0}票", {{"{0}", Util::WithSeparators(_contestData->ranking_point)}})->text);
}

void ContestDetailView::OnRevoke() {
  // The entry is captured now, since _contestData may be empty or another by the time the server
  // answers; the view is checked then, as it may be gone.
  AppSNSRevokeApiHandler::ShowContestRevokeConfirmDialogView([view = Ref(*this), entry = _contestData] {
    AppSNSRevokeApiHandler::StartRevoke({entry->man_id}, [view, entry] {
      if (view) view->_interfaceObject->Revoke(entry);
    });
  });
}

}  // namespace tovrik::AppSNS::Contest
