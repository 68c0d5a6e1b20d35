// What the user gets on the next level.
#pragma once

#include "src/net/apimgr/ResponseItemData.h"
#include "src/ui/ClosableWindow.h"
#include "src/ui/CustomScrollView.h"

namespace engine {
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

// Its icon tells more of the item.
class LvupRewardDialogViewRewardObject : public CustomScrollView::ITEM {
 public:
  void SetData(const RewardItemData& reward);

  Ref<Button> _iconButton;
  Ref<Image> _image;
  Ref<RichText> _text;

 private:
  ENGINE_DESCRIBE(LvupRewardDialogViewRewardObject, ITEM, _iconButton, _image, _text)
};

// In front of everything; gone when it has closed.
class LvupRewardDialogViewWithCanvas : public ClosableWindow {
 public:
  static LvupRewardDialogViewWithCanvas& Open();
  void OnHideCallback() override { Owner().Destroy(); }

  Ref<CustomScrollView> _list;
  Ref<SceneObject> _noRewardText;

 private:
  void SetRewardList();

  ENGINE_DESCRIBE(LvupRewardDialogViewWithCanvas, ClosableWindow, _list, _noRewardText)
};

}  // namespace tovrik
