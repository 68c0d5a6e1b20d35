/*
 * Builds a list of 22 rows and lets buttons delete, add and insert rows in it. A press on a cell
 * reaches OnSelectItem, which moves the selection from the old cell to the new one; the delete and
 * insert buttons then work on the row that GetSelectData returns.
 */
#include "src/debug/scenes/VekScrollTest.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilText.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(TestScrollItem)
ENGINE_COMPONENT(VekScrollTest)

void TestScrollItem::OnCreated() {
  // The function is read at the press and not here, so it may be set after the cell was created.
  Util::SetButtonAct(
      _button, [this] { _onSelectItemFunc(*this); }, DEFAULT_SE::NONE);
}

void TestScrollItem::UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) {
  VekScrollItem::UpdateItemData(data);
  // Needs a VekTestModel, as the cast isn't checked. It must come before ShowSelection, which
  // reads _data.
  _data = std::static_pointer_cast<VekTestModel>(data);
  _name_text->SetText(_data->name);
  ShowSelection();
  Show();
}

void TestScrollItem::Select() {
  // Keeps the row itself, since _data changes as soon as the cell is given another one.
  _select_data = _data;
  _select_item_index = _data->_item_index;
  ShowSelection();
}

void TestScrollItem::Unselect() {
  _select_item_index = -1;
  ShowSelection();
}

void TestScrollItem::ShowSelection() {
  // A cell that now shows another row loses the red: selected at index 3 and then given the row at
  // index 15, it compares 15 with 3.
  const bool is_selected = _data->_item_index == _select_item_index;
  _image->SetColor(is_selected ? Color{1, 0, 0, 1} : Color());
}

void VekScrollTest::OnStart() {
  constexpr int ROWS = 22;
  std::vector<Vek::VekVerticalScrollView::Data> list;
  std::string names;
  for (int i = 0; i < ROWS; ++i) {
    const auto row = CreateRow("テスト" + Util::Digits(i + 1, 3));
    names += (names.empty() ? "" : ",") + row->name;
    list.push_back(row);
  }
  VekDbg::Log("list = " + names);
  VekDbg::Log("list.Count = " + std::to_string(list.size()));
  _vertical_scroll_view->CreateScrollItem(std::move(list),
                                          [this](Vek::VekScrollItem& item) { OnSelectItem(item); });

  // The actions are plain function pointers, so they can't capture anything and get the page as
  // their argument.
  const auto bind = [this](Ref<Button> button, void (*act)(VekScrollTest&)) {
    Util::SetButtonAct(
        button, [this, act] { act(*this); }, DEFAULT_SE::NONE);
  };
  bind(_delete_button, [](VekScrollTest& test) {
    const TestScrollItem::Data selected = test.GetSelectData();
    if (!selected) return;
    VekDbg::Log(selected->name + " の削除");
    test._vertical_scroll_view->DeleteItemById(selected->_item_unique_id);
  });
  bind(_add_button, [](VekScrollTest& test) {
    test._vertical_scroll_view->AddItem(test.CreateRow("追加テスト"));
  });
  bind(_insert_button, [](VekScrollTest& test) {
    if (const TestScrollItem::Data selected = test.GetSelectData())
      test._vertical_scroll_view->InsertItemByIndex(selected->_item_index, test.CreateRow("挿入テスト"));
  });
}

// Rows are deleted by their number, so each has its own.
TestScrollItem::Data VekScrollTest::CreateRow(const std::string& name) {
  // The 22 rows from OnStart take 0 to 21, so the first one added or inserted gets 22. A number
  // isn't given out again after a delete.
  return std::make_shared<VekTestModel>(_next_id++, name);
}

void VekScrollTest::OnSelectItem(Vek::VekScrollItem& item) {
  // The old cell comes first: if the same cell is pressed again, it is cleared and then selected
  // with the row that it shows now.
  if (_select_item) _select_item->Unselect();
  _select_item = static_cast<TestScrollItem&>(item);
  _select_item->Select();
  VekDbg::Log("選択データ : " + _select_item->GetSelectData()->name);
}

TestScrollItem::Data VekScrollTest::GetSelectData() const {
  return _select_item ? _select_item->GetSelectData() : nullptr;
}

}  // namespace tovrik
