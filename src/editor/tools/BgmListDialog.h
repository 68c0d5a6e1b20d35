// The user's music: what is chosen plays in the editor.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace tovrik {

class BgmListDialog : public ClosableWindow {
 public:
  void OpenDialog();
  bool IsOpen() const { return IsActive(); }

  Ref<Button> _shop_button;  // the editor leads there
  Ref<SceneObject> _row;     // of the list, to be copied: "Icon", "Text" and, for what plays, "Playing"

 private:
  void Fill();
  void Choose(int sound_id);
  void ShowPlaying();

  std::vector<std::pair<int, Ref<SceneObject>>> _rows;  // by the music's id

  ENGINE_DESCRIBE(BgmListDialog, ClosableWindow, _shop_button, _row)
};

}  // namespace tovrik
