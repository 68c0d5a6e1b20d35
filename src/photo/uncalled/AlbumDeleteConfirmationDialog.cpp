#include "src/photo/uncalled/AlbumDeleteConfirmationDialog.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(AlbumDeleteConfirmationDialog)

void AlbumDeleteConfirmationDialog::ShowDialog(Action end_act) {
  Show();  // first: a notice that still closes ends here, with its own action
  _end_act = std::move(end_act);
}

}  // namespace tovrik
