// The pages of the debug menu, of which it shows one.
#pragma once

#include "src/debug/menu/DebugPageView.h"

namespace tovrik {

// Its object's children are the pages, in their order.
class DebugPageManager : public Component {
 public:
  void Initialize();
  // Those that needed a login, and have one now, too.
  void InitializeSubPage();
  void SetActivePage(int index);  // below 0: the last
  void EndDialog();

  int GetPageNum() const { return static_cast<int>(_page_list.size()); }
  Ref<DebugPageView> GetDebugPage(int index) const;  // none for an index without a page
  Ref<DebugPageView> GetActivePage() const { return GetDebugPage(_active_page_index); }
  int GetActivePageIndex() const { return _active_page_index; }

 private:
  std::vector<Ref<DebugPageView>> _page_list;
  bool _is_initialized = false;
  Ref<SceneObject> _logout_not_support_msg_obj;  // in place of a page that needs a login; may be none
  int _active_page_index = -1;

  ENGINE_DESCRIBE(DebugPageManager, Component)
};

}  // namespace tovrik
