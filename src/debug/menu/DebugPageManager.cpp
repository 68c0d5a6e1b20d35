/*
 * Gathers the page components on the child objects and shows one at a time. Initialize hides the
 * children and fills the list, InitializeSubPage then prepares the pages that the current login
 * allows, and SetActivePage closes the old page before it opens the next. A page that can't be
 * used leaves the login message in its place.
 */
#include "src/debug/menu/DebugPageManager.h"

#include "engine/core/ComponentType.h"
#include "src/app/UserLogin.h"

namespace tovrik {

ENGINE_COMPONENT(DebugPageManager)

void DebugPageManager::Initialize() {
  _logout_not_support_msg_obj = Find("LogoutNotSupportMsg");
  if (_logout_not_support_msg_obj) _logout_not_support_msg_obj->SetActive(false);
  // A second call looks up the message again but must not add the pages to the list twice.
  if (std::exchange(_is_initialized, true)) return;
  for (SceneObject& child : Owner().Children()) {
    child.SetActive(false);
    if (const Ref<DebugPageView> page = child.Get<DebugPageView>()) _page_list.push_back(page);
  }
}

void DebugPageManager::InitializeSubPage() {
  for (const Ref<DebugPageView>& page : _page_list) {
    const bool is_usable = UserLogin::Instance().IsLogin() || page->IsLogoutSupport();
    if (page->IsInitializeOK() || !is_usable) continue;
    page->Initialize();
    page->SetInitializeOK(true);
  }
}

Ref<DebugPageView> DebugPageManager::GetDebugPage(int index) const {
  return index >= 0 && index < GetPageNum() ? _page_list[static_cast<size_t>(index)] : nullptr;
}

void DebugPageManager::SetActivePage(int index) {
  if (index < 0) index = GetPageNum() - 1;
  // With three pages, -1 has become 2 by now; with none it stays -1.
  if (index == _active_page_index) return;
  if (const Ref<DebugPageView> left = GetActivePage()) {
    left->Hide();
    left->End();
  }
  _active_page_index = index;
  const Ref<DebugPageView> page = GetActivePage();
  if (!page) return;
  // A page that came to need a login only now has nothing to show either.
  const bool is_usable =
      page->IsInitializeOK() && (page->IsLogoutSupport() || !UserLogin::Instance().IsLogout());
  if (_logout_not_support_msg_obj) _logout_not_support_msg_obj->SetActive(!is_usable);
  if (!is_usable) return;
  page->Startup();
  page->Show();
}

void DebugPageManager::EndDialog() {
  // Otherwise SetActivePage would take the same page for still open and skip it.
  _active_page_index = -1;
  for (const Ref<DebugPageView>& page : _page_list) {
    page->Hide();
    page->End();
  }
}

}  // namespace tovrik
