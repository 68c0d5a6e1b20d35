// A list of equal cells whose rows come and go.
#pragma once

#include "src/ui/VekVerticalScrollView.h"

namespace engine {
class Button;
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

// A row with nothing but a name of its own; its number and its index are in the base.
struct VekTestModel : Vek::VekScrollDataBase {
  // The number is set in the body because a constructor's initializer list can't name a member of
  // the base.
  VekTestModel(int id, std::string row_name) : name(std::move(row_name)) { _item_unique_id = id; }
  std::string name;
};

// A cell that shows one row at a time and remembers the row with which it was last selected.
class TestScrollItem : public Vek::VekScrollItem {
 public:
  using Data = std::shared_ptr<VekTestModel>;

  void OnCreated() override;
  void UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) override;
  void Select();
  void Unselect();
  // None until the first Select; Unselect leaves it as it is.
  const Data& GetSelectData() const { return _select_data; }

 private:
  void ShowSelection();

  Ref<RichText> _name_text;
  Ref<Button> _button;
  Ref<Image> _image;
  // The row shown now; Select, Unselect and ShowSelection need it to be set.
  Data _data;
  Data _select_data;
  int _select_item_index = -1;  // -1: not selected

  ENGINE_DESCRIBE(TestScrollItem, VekScrollItem, _name_text, _button, _image)
};

class VekScrollTest : public Component {
 public:
  void OnStart() override;

 private:
  void OnSelectItem(Vek::VekScrollItem& item);
  TestScrollItem::Data GetSelectData() const;  // none while nothing is selected
  TestScrollItem::Data CreateRow(const std::string& name);

  Ref<Vek::VekVerticalScrollView> _vertical_scroll_view;
  Ref<Button> _delete_button;
  Ref<Button> _add_button;
  Ref<Button> _insert_button;
  // The cell, not the row: the row is asked from it when a button needs it.
  Ref<TestScrollItem> _select_item;
  int _next_id = 0;

  ENGINE_DESCRIBE(VekScrollTest, Component, _vertical_scroll_view, _delete_button, _add_button,
                  _insert_button)
};

}  // namespace tovrik
