// The bar and the list that lead through the steps in which a diorama is made.
#pragma once

#include "src/editor/EditedWork.h"

namespace tovrik {

class EditSteps : EditPart {
 public:
  using ChangeStep = std::function<void(STEP_ITEMS)>;

  EditSteps(EditedWork& work, ChangeStep change);

  void UpdateStepHeaderTgl();
  void TellStep(STEP_ITEMS item);
  // After the present one, or before; at the ends it's the present one.
  STEP_ITEMS GetNextStepItem(bool is_next) const;
  Task ShowStepItemsListCoroutine(bool is_new_edit);  // a new one is told how it goes on

 private:
  const ChangeStep _change;
};

}  // namespace tovrik
