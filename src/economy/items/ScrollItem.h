// A cell of the list of what the user owns.
#pragma once

#include "src/content/MDataMgr.h"
#include "src/net/apimgr/ResponseItemData.h"
#include "src/ui/VekVerticalScrollView.h"

namespace engine {
class Button;
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

class ItemRarityView;

namespace ItemSale {

struct ScrollItemModel : Vek::VekScrollDataBase {
  explicit ScrollItemModel(std::shared_ptr<ResponseItemData> item);

  std::shared_ptr<ResponseItemData> _item_data;  // the user's own record
  ItemCommonData _item_common_data;
  bool _is_lock_mode = false;
  bool _is_lock_mode_select = false;  // in lock mode: shall be locked

  // Replies of the server replace the user's records, also while the list is seen.
  void FollowInventory();
};

class ScrollItem : public Vek::VekScrollItem {
 public:
  using Row = std::shared_ptr<ScrollItemModel>;

  void OnCreated() override;
  void UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) override;
  // The number and the marks, after they have changed.
  void UpdateState();
  const Row& GetData() const { return _data; }

 private:
  Ref<Image> _thumb_image;
  Ref<Button> _thumb_button;
  Ref<RichText> _name_text;
  Ref<RichText> _num_text;
  Ref<RichText> _limit_text;  // in a row of its own
  Ref<SceneObject> _lock_icon_obj;
  Ref<SceneObject> _lock_mode_select_obj;
  Ref<ItemRarityView> _item_rarity_view;
  Row _data;
  TaskHandle _loading;  // of the picture

  ENGINE_DESCRIBE(ScrollItem, VekScrollItem, _thumb_image, _thumb_button, _name_text, _num_text, _limit_text,
                  _lock_icon_obj, _lock_mode_select_obj, _item_rarity_view)
};

// How rare an item is, of those that tell it; else 0.
int RankToShow(int item_type, const ItemCommonData& item);

}  // namespace ItemSale

}  // namespace tovrik
