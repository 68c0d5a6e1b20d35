/*
 * Feeds the slot dialog from the saved dioramas and tells it how many slots are free.
 */
#include "src/editor/tools/DioramaSaveSlotDialog.h"

#include "engine/core/ComponentType.h"
#include "src/works/DioramaSlotService.h"

namespace tovrik {

ENGINE_COMPONENT(DioramaSaveSlotDialog)

std::vector<std::optional<SaveSlotDialog::Slot>> DioramaSaveSlotDialog::GetSlots() const {
  // Slot numbers start at 1 and indices at 0, so slot 3 lands at index 2. Slots without a diorama
  // stay empty, and numbers out of range are skipped.
  std::vector<std::optional<Slot>> slots(DioramaSlotService::SLOT_NUM);
  for (const auto& diorama : DioramaSlotService::Instance().GetZRDioramaModelList())
    if (diorama->slot_num >= 1 && diorama->slot_num <= DioramaSlotService::SLOT_NUM)
      slots[static_cast<size_t>(diorama->slot_num - 1)] = {
          diorama->name, DioramaSlotService::GetThumbnailPath(diorama->slot_num)};
  return slots;
}

int DioramaSaveSlotDialog::GetFreeSlotNum() const {
  return DioramaSlotService::GetSlotUnusedNum();
}

}  // namespace tovrik
