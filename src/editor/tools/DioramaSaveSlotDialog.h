// Chooses the slot in which a diorama is saved.
#pragma once

#include "src/editor/tools/SaveSlotDialog.h"

namespace tovrik {

// "EditPage/DioramaSaveSlotDialog" in a scene.
class DioramaSaveSlotDialog : public SaveSlotDialog {
 protected:
  std::vector<std::optional<Slot>> GetSlots() const override;
  int GetFreeSlotNum() const override;

 private:
  ENGINE_DESCRIBE(DioramaSaveSlotDialog, SaveSlotDialog)
};

}  // namespace tovrik
