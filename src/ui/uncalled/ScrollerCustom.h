// A thumbnail list whose rows follow a block of templates of different sizes, over and over.
// No screen calls this.
#pragma once

#include "src/ui/Scroller.h"

namespace tovrik {

// Each template is a row with its cells as children. All rows are made at once, for at most 60 rows of data,
// and stay. A horizontal list is an ordinary Scroller.
class ScrollerCustom : public Scroller {
 public:
  static constexpr int LARGEST_COUNT = 60;

  void Initialized(SCROLL_MODE mode, bool is_page_scroll) override;
  void SetupScrollItem() override;
  void CreateViewObj() override;
  void RefreshItemView() override;
  int GetStartIndex(Vec2 scroll_pos) const override;
  void UpdateItemListForVertical(Vec2 scroll_pos) override;
  void UpdateItem(int index, SceneObject& view, bool should_show) override;
  float GetPaddingHorizontal() const override;
  void Destroy() override;
  void OnEnabled() override;

  float CalcBlockItemHeight() const;
  int GetBlockItenCnt() const;
  float CalcViewPosY(int index) const;

  std::vector<Ref<SceneObject>> _scroll_item_list;  // the templates of a block

 private:
  // Of the n-th row of the list, with the space below it.
  float LineHeight(int line) const;

  std::vector<Ref<SceneObject>> _lines;
  int _line_count = 0;
  int _block_item_cnt = 0;   // cells in a block
  int _block_disp_cnt = 0;   // whole blocks that were made
  int _block_total_cnt = 0;  // blocks that all data would need
  float _block_item_size_height = 0;

  ENGINE_DESCRIBE(ScrollerCustom, Scroller, _scroll_item_list)
};

}  // namespace tovrik
