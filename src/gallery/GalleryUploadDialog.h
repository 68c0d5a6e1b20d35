// Asks whether visitors may see an exhibition room from now on, or no longer.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

class ConfirmDialog;

// Beside a "Prefabs/ConfirmDialog".
class GalleryUploadDialog : public Component {
 public:
  // For a published room: whether to hide it. The slot is that of the published one; -1: none.
  TaskOf<bool> StartUploadDialog(bool is_published, int published_slot_id);
  // Says how it went, until that is closed.
  static Task StartConfirmationDailog(bool was_published, bool is_successful);

  Ref<ConfirmDialog> _dialog;

 private:
  ENGINE_DESCRIBE(GalleryUploadDialog, Component, _dialog)
};

}  // namespace tovrik
