// What one reward consists of.
#pragma once

#include "src/net/apimgr/ResponseItemData.h"
#include "src/ui/ClosableWindow.h"
#include "src/ui/CustomScrollView.h"

namespace engine {
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

// An item with its icon, name and number.
class RewardItemDetailView : public CustomScrollView::ITEM {
 public:
  void SetData(const ResponseItemData& item);

  Ref<Image> _item_icon;
  Ref<RichText> _item_name_text;
  Ref<RichText> _item_num_text;

 private:
  ENGINE_DESCRIBE(RewardItemDetailView, ITEM, _item_icon, _item_name_text, _item_num_text)
};

// "Prefabs/RewardItemDetailDialog": SetData, then Show.
class RewardItemDetailDialog : public ClosableWindow {
 public:
  void SetData(const std::vector<ResponseItemData>& items);
  void SetData(const std::vector<RewardItemData>& items) {
    SetData(std::vector<ResponseItemData>(items.begin(), items.end()));
  }

  Ref<CustomScrollView> _list;

 private:
  ENGINE_DESCRIBE(RewardItemDetailDialog, ClosableWindow, _list)
};

}  // namespace tovrik
