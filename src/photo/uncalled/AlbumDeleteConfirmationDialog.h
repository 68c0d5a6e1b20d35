// A notice that photos are deleted, for a scene that has one. The album itself tells it in a line.
// No screen calls this.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace tovrik {

class AlbumDeleteConfirmationDialog : public ClosableWindow {
 public:
  AlbumDeleteConfirmationDialog() { _closing_sound = DEFAULT_SE::OK; }
  void ShowDialog(Action end_act);  // that runs when it has closed
  void OnHideCallback() override { Run(std::exchange(_end_act, nullptr)); }

 private:
  Action _end_act;

  ENGINE_DESCRIBE(AlbumDeleteConfirmationDialog, ClosableWindow)
};

}  // namespace tovrik
