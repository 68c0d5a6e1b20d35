// The part of a post's dialog that has to do with reactions: the user's own, and the list of all.
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "src/core/Localization.h"
#include "src/core/util/TimeUtil.h"
#include "src/core/util/UtilText.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/social/AppSNSDialogView2.h"
#include "src/social/AppSNSReactionPickers.h"
#include "src/social/ReactionPictures.h"
#include "src/ui/ErrorDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AppSNS {

namespace {

constexpr int ELEMENTS = 20;
constexpr int NONE = -1;

int OwnId() {
  return UserData::Instance().IDataMgr().IUser().user_id;
}

// A text alone or an icon alone is already a reaction.
bool HasReaction(const AppSNSData& post) {
  return post.reaction_text_id != NONE || post.reaction_icon_id != NONE;
}

}  // namespace

// ---- The user's own ---------------------------------------------------------------------------

void AppSNSDialogView2::BindReactionButtons() {
  Util::SetButtonAct(_reactionTextButton, [this] {
    const auto select = [dialog = Ref(*this)](const MReactionText& row) {
      // A picker changes one half of the choice. The other half is read when the user picks, not
      // when the picker opens, so the latest choice is kept.
      if (dialog) dialog->SelectReaction(row.reaction_text_id, dialog->_selectReactionIconId);
    };
    AppSNSReactionTextView::Create(select).Show();
  });
  Util::SetButtonAct(_reactionIconButton, [this] {
    const auto select = [dialog = Ref(*this)](const MReactionIcon& row) {
      if (dialog) dialog->SelectReaction(dialog->_selectReactionTextId, row.reaction_icon_id);
    };
    AppSNSReactionIconView::Create(select).Show();
  });
  Util::SetButtonAct(_reactionButton, [this] { OnReactionButtonDown(); });
  Util::SetButtonAct(_reactionDeleteButton, [this] { DeleteReaction(); });
}

// Changes only what is chosen on screen; nothing is sent before the reaction button is pressed. It
// needs an open post, because UpdateReactionButton compares the choice with it.
void AppSNSDialogView2::SelectReaction(int text_id, int icon_id) {
  _selectReactionTextId = text_id;
  _selectReactionIconId = icon_id;
  const std::string text = ReactionText(text_id);
  _reactionText->SetText(text);
  _reactionTextHint->SetActive(text.empty());
  const auto icon = ReactionIcon(icon_id);
  _reactionIcon->SetSprite(icon);
  _reactionIcon->Owner().SetActive(icon != nullptr);
  UpdateReactionButton();
}

void AppSNSDialogView2::UpdateReactionButton() {
  // If the post has text 3 and no icon, choosing icon 5 enables the button, while choosing text 3
  // again leaves it off. Each of the two buttons has an inactive twin that shows in its place.
  const bool is_changed = _selectReactionTextId != _appSNSData->reaction_text_id ||
                          _selectReactionIconId != _appSNSData->reaction_icon_id;
  _reactionButton->Owner().SetActive(is_changed);
  _reactionInvalidButton->SetActive(!is_changed);
  _reactionDeleteButton->Owner().SetActive(HasReaction(*_appSNSData));
  _reactionInvalidDeleteButton->SetActive(!HasReaction(*_appSNSData));
  _reactionNumText->SetText(Util::WithSeparators(_appSNSData->reaction_num));
}

void AppSNSDialogView2::OnReactionButtonDown() {
  // With neither text nor icon there is nothing to set, so the request goes out as a removal.
  if (_selectReactionTextId == NONE && _selectReactionIconId == NONE) return DeleteReaction();
  const auto on_end = [dialog = Ref(*this), post = _appSNSData](const AppSNSReactionApiHandler& result) {
    // The user may have gone on to another post, whose list this answer must not touch.
    if (!dialog || dialog->_appSNSData != post) return;
    ++dialog->_openingNumber;  // a page that is under way belongs to the old list
    // The reply to that page will be ignored and can't set this, and while it is false
    // OnContentsEnd asks for nothing more.
    dialog->_isEndReqeust = true;
    dialog->_reactionUserList.clear();
    dialog->_isResponseIncludeOwnData = false;
    // A default time means that the answer brought none, and the old moment stays. Otherwise later
    // pages have to use the new one, to which this first page belongs.
    if (result.LastDataCreateAt != JapanTime()) dialog->_getDateDateTime = result.LastDataCreateAt;
    // Offset 0 treats the answer as a first page, which is what lets the user's own reaction in.
    // The list and the flag have to be reset before this.
    dialog->UpdateUserReactionListData(result.ReactionUserList, result.OwnReaction, 0, result.IsListEnd);
    dialog->SetReactionScrollList();
    dialog->UpdateReactionButton();
  };
  AppSNSReactionApiHandler::StartReaction(_appSNSData, _selectReactionTextId, _selectReactionIconId, false,
                                          on_end);
}

void AppSNSDialogView2::DeleteReaction() {
  const auto on_end = [dialog = Ref(*this), post = _appSNSData](const AppSNSReactionApiHandler&) {
    if (!dialog || dialog->_appSNSData != post) return;
    // The answer to a removal carries no list, so the user's entry is taken out here and the pages
    // already read stay.
    std::erase_if(dialog->_reactionUserList,
                  [own = OwnId()](const AppSNSReactionUser& user) { return user.user_id == own; });
    dialog->_isResponseIncludeOwnData = false;
    dialog->SetReactionScrollList();
    // Comes after the post has changed: it clears the choice and also brings the buttons and the
    // count up to date.
    dialog->SelectReaction(NONE, NONE);
  };
  AppSNSReactionApiHandler::StartReaction(_appSNSData, NONE, NONE, true, on_end);
}

// ---- Pages ------------------------------------------------------------------------------------

void AppSNSDialogView2::OnContentsEnd() {
  // The end may be reached again while a page is still under way; asking then would fetch the same
  // offset twice.
  if (_isEndReqeust && !_isListEnd) RequestActionList();
}

void AppSNSDialogView2::RequestActionList() {
  if (_isListEnd) return;
  _isEndReqeust = false;
  // The user's own may stand in the list although no page has had it.
  const bool has_extra =
      HasReaction(*_appSNSData) && !_isResponseIncludeOwnData && !_reactionUserList.empty();
  // The offset counts what the pages have brought. If a first page had 20 entries and the user's
  // own was added from further down, the list holds 21 and the next page starts at 20.
  const int offset = static_cast<int>(_reactionUserList.size()) - (has_extra ? 1 : 0);
  const auto on_end = [dialog = Ref(*this), number = _openingNumber,
                       offset](const AppSNSReactionListApiHandler& page) {
    // A changed number means that the dialog was closed, opened again or given a new list since,
    // and the page no longer fits.
    if (dialog && dialog->_openingNumber == number) dialog->OnReactionPage(page, offset);
  };
  AppSNSReactionListApiHandler::StartGetActionList(_appSNSData->man_id, _getDateDateTime, offset, on_end);
}

void AppSNSDialogView2::OnReactionPage(const AppSNSReactionListApiHandler& page, int offset) {
  _isEndReqeust = true;
  const bool is_first = std::exchange(_isFirstGetReactionList, false);
  if (page.IsDataDelete) {
    _isListEnd = true;
    // SetData then takes the post for another one and clears _isListEnd, which would otherwise
    // stop the request.
    _listManId = NONE;  // opened again, it asks and tells again
    StartTask(TellWithdrawn(is_first));
    return;
  }
  UpdateUserReactionListData(page.ReactionUserList, page.OwnReaction, offset, page.IsListEnd);
  SetReactionScrollList();
}

Task AppSNSDialogView2::TellWithdrawn(bool is_first_page) {
  ErrorDialog& message = ErrorDialog::OfApp();
  message.SetWindowText(GetTextData("この作品は取り下げられました")).SetButton1(GetTextData("OK"), [] {});
  co_await message.ShowDialog(ErrorDialog::DialogType::TYPE_BUTTON_ONE, ErrorDialog::FadeType::TYPE_LIGHT);
  // Waits until the message is closed. Only the first page of an opening closes the dialog too; if
  // the post goes while the user is paging, what was already read stays open.
  if (is_first_page) Hide();
}

void AppSNSDialogView2::UpdateUserReactionListData(const std::vector<AppSNSReactionUser>& users,
                                                   const std::shared_ptr<AppSNSReactionUser>& own, int offset,
                                                   bool is_end) {
  const bool is_first = offset <= 0;
  for (const AppSNSReactionUser& user : users) {
    const bool is_own = user.user_id == OwnId();
    // The first page has already dealt with the user's own entry. Skipping it here leaves the next
    // offset one short at most, so one entry comes twice and AddReaction replaces it.
    if (is_own && !is_first) continue;
    _isResponseIncludeOwnData |= is_own;
    AddReaction(user);
  }
  // The answer names the user's reaction separately, as it may lie beyond this page. It is added
  // only if the page itself didn't have it.
  if (is_first && own && !_isResponseIncludeOwnData) AddReaction(*own);
  // Called once, after all users of the page have been added, so that one call covers their icons.
  _appSNSResourceManager.StartLoadResource();
  _isListEnd = is_end;
}

// In place of an earlier one of the same user: pages may overlap.
void AppSNSDialogView2::AddReaction(const AppSNSReactionUser& user) {
  _appSNSResourceManager.DeleteUserIconCache(user.user_id, user.icon_set_date);
  std::erase(_reactionUserList, user);
  // The place in the vector doesn't matter, because SetReactionScrollList sorts it before showing
  // it.
  _reactionUserList.push_back(user);
}

// ---- The list ---------------------------------------------------------------------------------

struct AppSNSDialogView2::ReactionListData : CustomScroll::ScrollData {
  float GetHeight() const override { return _aspect; }
  AppSNSReactionUser _appSNSReactionUser;
  float _aspect = 1;
};

// One row on screen, which is filled with different users in turn. The icon button is bound once
// and reads _user when it is pressed, so it opens the user the row shows at that time.
class AppSNSDialogView2::RactionListElementObject : public CustomScroll::ListElementObject {
 public:
  explicit RactionListElementObject(AppSNSDialogView2& dialog) : _dialog(dialog) {}

  void InitListSceneObject(SceneObject& element) override {
    Util::SetButtonAct(element, "_userIcon", [this] { _dialog.OnTouchUserIcon(_user); });
  }
  void SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) override {
    // The cast holds because SetReactionScrollList puts nothing but ReactionListData into the
    // rows.
    _user = static_cast<const ReactionListData&>(*data)._appSNSReactionUser;
    Util::SetUIText(_mainObject, "_nameText", _user.name);
    Util::SetUIText(_mainObject, "_dateText",
                    TimeUtil::ToDeviceTime(_user.reaction_date).Format("yyyy-MM-dd HH:mm:ss"));
    Util::SetUIText(_mainObject, "_reactionText", ReactionText(_user.text_id));
    // The icon may still be loading. OnCallbackLoadEndResource updates the list afterwards, which
    // fills the row again.
    _mainObject->Find("_userIcon")
        ->Get<Image>()
        ->SetSprite(_dialog._appSNSResourceManager.GetShownUserIcon(_user.user_id));
    const auto icon = ReactionIcon(_user.icon_id);
    // Switched both ways, or a reused row would keep the state of the user it showed before.
    _mainObject->Find("_reactionIcon")->SetActive(icon != nullptr);
    _mainObject->Find("_reactionIcon")->Get<Image>()->SetSprite(icon);
  }

 private:
  AppSNSDialogView2& _dialog;
  AppSNSReactionUser _user;
};

std::unique_ptr<CustomScroll::ListElementObject> AppSNSDialogView2::CreateListElementClass() {
  return std::make_unique<RactionListElementObject>(*this);
}

void AppSNSDialogView2::OnTouchUserIcon(const AppSNSUser& user) {
  _interfaceObject->OnTouchUser(user);
}

// The user's own first, then the newest.
void AppSNSDialogView2::SetReactionScrollList() {
  std::ranges::sort(_reactionUserList, [](const AppSNSReactionUser& a, const AppSNSReactionUser& b) {
    // The dates are swapped and the ids are not: later dates come first, and at equal dates the
    // lower id. Of users 5 and 3 with the same date, 3 comes first, so the order stays the same
    // from one rebuild to the next.
    return std::tuple(b.reaction_date, a.user_id) < std::tuple(a.reaction_date, b.user_id);
  });
  const Vec2 size = _listElementObject->Rect().Size();
  const auto rows = std::make_shared<CustomScroll::Rows::element_type>();
  for (const AppSNSReactionUser& user : _reactionUserList) {
    // Blocked users get no row but stay in _reactionUserList, because its size gives the offset of
    // the next page.
    if (UserData::Instance().IDataMgr().IAppSNSBlockMgr().IsBlock(user.user_id)) continue;
    const auto row = std::make_shared<ReactionListData>();
    row->_appSNSReactionUser = user;
    // Height as a share of the width: a template of 1000 by 150 gives 0.15.
    row->_aspect = size.y / size.x;
    // The sort knows nothing of the user's own entry; putting it at the front here lifts it above
    // newer ones.
    rows->insert(user.user_id == OwnId() ? rows->begin() : rows->end(), row);
  }
  // Read before Reset and put back after SetupEnd, so that a new page doesn't move the reader away
  // from where they were.
  const CustomScroll::ScrollPosInfo place = _customScroll->GetScrollPos();
  _customScroll->Reset();
  _customScroll->AddElemObject(*_listElementObject, ELEMENTS);
  _customScroll->SetData(rows);
  _customScroll->SetupEnd();
  _customScroll->SetScrollPos(place);
}

}  // namespace tovrik::AppSNS
