// Chooses the slot in which a pose of a figure is saved.
#pragma once

#include "src/editor/tools/SaveSlotDialog.h"
#include "src/figure/ZRObj.h"

namespace tovrik {

// "EditPage/PoseSaveSlotDialog" in a scene.
class PoseSaveSlotDialog : public SaveSlotDialog {
 public:
  static std::string GetPicturePath(const ZRObj& figure, int slot_num);

  Ref<ZRObj> _zr_obj;  // whose slots they are

 protected:
  std::vector<std::optional<Slot>> GetSlots() const override;

 private:
  ENGINE_DESCRIBE(PoseSaveSlotDialog, SaveSlotDialog)
};

}  // namespace tovrik
