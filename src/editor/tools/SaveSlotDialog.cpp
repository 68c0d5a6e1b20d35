/*
 * Lists the slots that a derived dialog reports, lets one be chosen and waits until the window
 * closes. Only the save button marks the answer as a yes before closing, so any other way of
 * closing gives -1.
 */
#include "src/editor/tools/SaveSlotDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/core/Localization.h"
#include "src/core/util/PlainText.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/Scroller.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT_BASE(SaveSlotDialog)

TaskOf<int> SaveSlotDialog::StartSaveDialog(int slot_num) {
  _is_save = false;
  Util::SetButtonAct(_save_button, [this] {
    _is_save = true;
    Close();
  });
  Show();
  // The slots are read anew at each start, and before Select, which checks the number against
  // them.
  _slots = GetSlots();
  ShowSlots();
  Select(slot_num == -1 ? GetFreeSlotNum() : slot_num);
  _scroller->ShowRow(std::to_string(_select_slot_num));
  co_await WaitClosed();
  co_return _is_save ? _select_slot_num : -1;
}

Task SaveSlotDialog::StartConfirmatioDialog(bool is_successful) {
  return DoneDialog::Tell(is_successful, is_successful ? "保存しました。" : "保存できませんでした。");
}

void SaveSlotDialog::ShowSlots() {
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  for (const std::optional<Slot>& slot : _slots) {
    // The rows made so far plus one, so the first is 1. It also serves as the key that the
    // listener turns back into a slot number.
    const std::string number = std::to_string(rows->size() + 1);
    const auto row = std::make_shared<ScrollerData>();
    row->key = number;
    row->text = slot ? Util::PlainText(slot->name) : GetTextData("スロット")->text + number;
    row->image_path = slot ? slot->image_path : "";
    row->load_mode = Scroller::LOAD_MODE::app;
    rows->push_back(row);
  }
  _scroller->Startup(Scroller::SCROLL_MODE::vertical, rows);
  _scroller->_item_listener = [this](const Scroller::Row& row) { Select(std::stoi(row->key)); };
}

void SaveSlotDialog::Select(int slot_num) {
  const auto count = static_cast<int>(_slots.size());
  // A number outside the slots, such as 0, becomes -1, as does having no free slot. The save
  // button then stays off until a row is picked.
  _select_slot_num = slot_num >= 1 && slot_num <= count ? slot_num : -1;
  const bool is_selected = _select_slot_num != -1;
  // Whether one is selected has to be asked first, as -1 would index outside the vector.
  const bool is_used = is_selected && _slots[static_cast<size_t>(_select_slot_num - 1)];
  _scroller->ClearSelectingKeyList();
  if (is_selected) _scroller->AddSelectingKey(std::to_string(_select_slot_num));
  _save_button->SetInteractable(is_selected);
  GetTextData(is_used ? "上書き保存" : "保存")->Apply_ToUI(_save_text);
  _warning_obj->SetActive(is_used);
}

}  // namespace tovrik
