/*
 * Gives windows that list users their scroll, with a name and an icon in each row; the derived
 * window adds the rest of a row through ShowUser. InitList has to run once before any SetupList,
 * as it ties the scroll and the icon loader to this window. Each SetupList then replaces all rows
 * with copies of the given users.
 */
#include "src/social/UserListWindow.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace tovrik::AppSNS {

ENGINE_COMPONENT_BASE(UserListWindow)

namespace {

constexpr int ELEMENTS = 11;

}  // namespace

struct UserListWindow::UserListData : CustomScroll::ScrollData {
  float GetHeight() const override { return _aspect; }
  AppSNSUser _appSNSUser;
  float _aspect = 1;
};

class UserListWindow::ListElementOwn : public CustomScroll::ListElementObject {
 public:
  explicit ListElementOwn(UserListWindow& window) : _window(window) {}

  // Nothing is bound here, because ShowUser sets up the row anew for each user it shows.
  void InitListSceneObject(SceneObject&) override {}
  void SetListElemData(const std::shared_ptr<CustomScroll::ScrollData>& data) override {
    // Each row of this scroll is made in SetupList as a UserListData, which the cast relies on.
    const AppSNSUser& user = static_cast<const UserListData&>(*data)._appSNSUser;
    _mainObject->Find("nameText")->Get<Text>()->SetText(user.name);
    _mainObject->Find("UserIcon/_userIcon")
        ->Get<Image>()
        ->SetSprite(_window._appSNSResourceManager.GetShownUserIcon(user.user_id));
    _window.ShowUser(*_mainObject, user);
  }

 private:
  UserListWindow& _window;
};

void UserListWindow::InitList() {
  _listObject->SetActive(false);
  _appSNSResourceManager.Setup(*this);
  _customScroll->Init(*this);
}

void UserListWindow::SetupList(const std::vector<AppSNSUser>& users, bool is_scroll_position_reset) {
  const Vec2 size = _listObject->Rect().Size();
  const auto rows = std::make_shared<CustomScroll::Rows::element_type>();
  for (const AppSNSUser& user : users) {
    const auto row = std::make_shared<UserListData>();
    row->_appSNSUser = user;
    // Height for a width of 1: a pattern 800 wide and 200 high gives 0.25.
    row->_aspect = size.y / size.x;
    rows->push_back(row);
  }
  // Read before the reset loses it, and put back only once the new rows are set up. This keeps the
  // user's place when a page is added.
  const CustomScroll::ScrollPosInfo position = _customScroll->GetScrollPos();
  _customScroll->Reset();
  _customScroll->AddElemObject(*_listObject, ELEMENTS);
  _customScroll->SetData(rows);
  _customScroll->SetupEnd();
  if (!is_scroll_position_reset) _customScroll->SetScrollPos(position);
}

std::unique_ptr<CustomScroll::ListElementObject> UserListWindow::CreateListElementClass() {
  return std::make_unique<ListElementOwn>(*this);
}

void UserListWindow::OnHideCallback() {
  // The icons are released while the window still exists; the base call then destroys its layer.
  _appSNSResourceManager.Release();
  FrontWindow::OnHideCallback();
}

}  // namespace tovrik::AppSNS
