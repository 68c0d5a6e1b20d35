// A vertical grid of equal cells that keeps only some lines of views.
#pragma once

#include "engine/ui/ScrollView.h"
#include "src/core/Common.h"

namespace tovrik::Vek {

// A row of the list; lists derive their own.
struct VekScrollDataBase {
  virtual ~VekScrollDataBase() = default;
  int _item_index = 0;      // written when the row is bound
  int _item_unique_id = 0;  // the caller's key
};

class VekScrollItem;
// Gets the cell that was chosen.
using SelectItemFunc = std::function<void(VekScrollItem&)>;

class IVekScrollItem {
 public:
  virtual ~IVekScrollItem() = default;
  virtual void UpdateItemData(const std::shared_ptr<VekScrollDataBase>& data) = 0;
  virtual void SetSelectItemFunc(SelectItemFunc func) = 0;
  virtual void Show() = 0;
  virtual void Hide() = 0;
  virtual Ref<SceneObject> GetSceneObject() = 0;
};

// A cell's view. Derived ones bind their data in UpdateItemData, call the base's, and tell of taps.
class VekScrollItem : public Component, public IVekScrollItem {
 public:
  void UpdateItemData(const std::shared_ptr<VekScrollDataBase>& data) override;
  void SetSelectItemFunc(SelectItemFunc func) override { _onSelectItemFunc = std::move(func); }
  void Show() override { Owner().SetActive(true); }
  void Hide() override { Owner().SetActive(false); }
  Ref<SceneObject> GetSceneObject() override { return Owner(); }
  virtual void Destroy() {}

 protected:
  SelectItemFunc _onSelectItemFunc;

 private:
  friend class VekVerticalScrollView;
  std::shared_ptr<VekScrollDataBase> _row;  // that it was last bound to

  ENGINE_DESCRIBE(VekScrollItem, Component)
};

// The lines of views form a ring: when another data line comes to the top, as many lines as have left at one
// end are bound anew at the other.
class VekVerticalScrollView : public Component {
 public:
  using Data = std::shared_ptr<VekScrollDataBase>;
  struct Padding {
    float Left = 0, Right = 0, Top = 0, Bottom = 0;
    BOOST_DESCRIBE_CLASS(Padding, (), (Left, Right, Top, Bottom), (), ())
  };
  enum class Anchor { Left, Center };
  BOOST_DESCRIBE_NESTED_ENUM(Anchor, Left, Center)

  void OnCreated() override;
  void OnStart() override { UpdateScrollItem(); }

  void CreateScrollItem(std::vector<Data> data_list, SelectItemFunc func);
  // Lays out again and binds from the current line.
  void UpdateScrollItem();

  Data AddItem(Data data);
  void InsertItemByIndex(int index, Data data);
  void DeleteItemByIndex(int index);
  void DeleteItemById(int id);
  void ClearAll();

  const std::vector<Ref<VekScrollItem>>& GetScrollItemList() const { return _scroll_item_list; }
  Ref<VekScrollItem> GetScrollItemByIndex(int index) const;
  const std::vector<Data>& GetScrollIItemDataList() const { return _item_data_list; }
  int GetScrollDataNum() const { return static_cast<int>(_item_data_list.size()); }
  float GetScrollPosition() const { return _scroll_rect->NormalizedPosition().y; }  // 1 is the top
  void SetScrollPosition(float position);
  void SetScrollActive(bool active);
  Ref<SceneObject> GetContent() const { return _scroll_rect->_content; }

  Padding _padding;
  Vec2 _spacing{0};  // between columns and between lines
  Anchor _anchor = Anchor::Left;
  bool _is_auto_column_max_num = false;
  int _column_num = 1;
  int _instantiate_item_line = 5;
  Ref<ScrollView> _scroll_rect;
  Ref<VekScrollItem> _base_item;
  Ref<SceneObject> _no_list_show_obj;  // shown when there are no rows; may be none

  // ---- No screen calls these ----
  void InsertItemById(int id, Data data);  // before the first row with that id; nothing when there is none
  void SwapItem(int index, int target_index);
  void EntrySelectItemFunc(SelectItemFunc func) { _onSelectItemFunc = std::move(func); }

 private:
  Vec2 Pitch() const { return _item_size + _spacing; }
  int LineCount() const { return (GetScrollDataNum() + _column_num - 1) / _column_num; }
  float ViewportHeight() const;
  int LinesNeeded() const;  // in the ring
  int RingSize() const { return _column_num * _ring_line_num; }
  int FindById(int id) const;
  void MeasureItem();
  void LayOutContent();
  void CreateViews(int count);
  // Rows that are shown already keep their views, which then change their places in the ring.
  void BindRing();
  // The views of a data line's place in the ring, put there and bound; those without a row are hidden.
  void BindLine(int line);
  int LineAtTop() const;
  void OnScrolled();

  std::vector<Data> _item_data_list;
  std::vector<Ref<VekScrollItem>> _scroll_item_list;
  Vec2 _item_size{0};
  int _ring_line_num = 0;             // enough for the screen, however high that is
  int _display_start_line_index = 0;  // the data line at the ring's start
  float _laid_out_width = 0;          // the content's, when its rows got their places
  SelectItemFunc _onSelectItemFunc;

  ENGINE_DESCRIBE(VekVerticalScrollView, Component, _padding, _spacing, _anchor, _is_auto_column_max_num,
                  _column_num, _instantiate_item_line, _scroll_rect, _base_item, _no_list_show_obj)
};

}  // namespace tovrik::Vek
