// Chooses the slot in which a pose of a figure is saved.
#pragma once

#include "src/editor/tools/SaveSlotDialog.h"
#include "src/figure/ZRObj.h"

namespace tovrik {

// "EditPage/PoseSaveSlotDialog" in a scene.
class PoseSaveSlotDialog : public SaveSlotDialog {
 public:
  static std::string GetPicturePath(const ZRObj& figure, int slot_num);
  static int FindFreeSlot(const ZRObj& figure);  // -1 for none

  Ref<ZRObj> _zr_obj;  // whose slots they are

 protected:
  std::vector<std::optional<Slot>> GetSlots() const override;
  int GetFreeSlotNum() const override { return FindFreeSlot(*_zr_obj); }

 private:
  ENGINE_DESCRIBE(PoseSaveSlotDialog, SaveSlotDialog)
};

}  // namespace tovrik
