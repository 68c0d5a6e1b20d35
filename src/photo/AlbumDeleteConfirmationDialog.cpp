/*
 * Keeps the caller's action, in place of any earlier one, before showing itself.
 */
#include "src/photo/AlbumDeleteConfirmationDialog.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(AlbumDeleteConfirmationDialog)

void AlbumDeleteConfirmationDialog::ShowDialog(Action end_act) {
  _end_act = std::move(end_act);
  Show();
}

}  // namespace tovrik
