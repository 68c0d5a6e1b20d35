/*
 * Ties the save dialog to a figure's numbered pose files: a slot counts as free while its file is
 * missing, and a filled one shows the loaded pose's name with a picture whose path is derived from
 * the pose's own.
 */
#include "src/editor/tools/PoseSaveSlotDialog.h"

#include "engine/core/ComponentType.h"
#include "src/core/VekPath.h"
#include "src/works/SlotFiles.h"
#include "src/works/ZRPoseService.h"

namespace tovrik {

ENGINE_COMPONENT(PoseSaveSlotDialog)

std::string PoseSaveSlotDialog::GetPicturePath(const ZRObj& figure, int slot_num) {
  return SlotFiles::GetImagePath(figure.GetZRPosePath_User(slot_num));
}

int PoseSaveSlotDialog::FindFreeSlot(const ZRObj& figure) {
  for (int slot_num = 1; slot_num <= ZRPoseService::SLOT_NUM; ++slot_num)
    if (!VekPath::FileExists(figure.GetZRPosePath_User(slot_num))) return slot_num;
  return -1;
}

std::vector<std::optional<SaveSlotDialog::Slot>> PoseSaveSlotDialog::GetSlots() const {
  std::vector<std::optional<Slot>> slots(ZRPoseService::SLOT_NUM);
  // Loaded before the loop asks for the poses by number. Slot 3 lands at index 2, and a slot
  // without a pose stays empty.
  _zr_obj->LoadPoseAll_User();
  for (int slot_num = 1; slot_num <= ZRPoseService::SLOT_NUM; ++slot_num)
    if (const ZRPose::Ptr pose = _zr_obj->GetUserZRPose_bySlotNum(slot_num))
      slots[static_cast<size_t>(slot_num - 1)] = {pose->_name, GetPicturePath(*_zr_obj, slot_num)};
  return slots;
}

}  // namespace tovrik
