// What a user can answer to a post with: a text, and an icon.
#pragma once

#include "src/content/SocialTables.h"
#include "src/social/FrontWindow.h"
#include "src/ui/CustomScroll.h"

namespace tovrik::AppSNS {

//   AppSNSReactionTextView::Create([...](const MReactionText& row) { ... }).Show();
class AppSNSReactionTextView : public FrontWindow, public CustomScroll::ICustomScroll {
 public:
  // Nothing is called for who closes it without a choice.
  using SelectCallback = std::function<void(const MReactionText& row)>;
  static AppSNSReactionTextView& Create(SelectCallback on_select);

  std::unique_ptr<CustomScroll::ListElementObject> CreateListElementClass() override;
  void OnContentsHead() override {}
  void OnContentsEnd() override {}

  Ref<SceneObject> _listObject;  // a row
  Ref<CustomScroll> _customScroll;

 private:
  struct ReactionTextScrollData;
  class ListElement;
  void Setup();
  void OnSelect(const MReactionText& row);

  SelectCallback _onSelectCallback;

  ENGINE_DESCRIBE(AppSNSReactionTextView, FrontWindow, _listObject, _customScroll)
};

class AppSNSReactionIconView : public FrontWindow {
 public:
  // The row for no icon has the id -1.
  using SelectCallback = std::function<void(const MReactionIcon& row)>;
  static AppSNSReactionIconView& Create(SelectCallback on_select);

  Ref<SceneObject> _gridObject;
  Ref<SceneObject> _noneIconObject;
  Ref<SceneObject> _iconButtonObject;

 private:
  void Setup();

  SelectCallback _onSelectCallback;

  ENGINE_DESCRIBE(AppSNSReactionIconView, FrontWindow, _gridObject, _noneIconObject, _iconButtonObject)
};

}  // namespace tovrik::AppSNS
