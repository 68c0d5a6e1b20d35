// Where to save: the slots, with what is in them.
#pragma once

#include "src/ui/ClosableWindow.h"

#include <optional>

namespace engine {
class RichText;
}

namespace tovrik {

class Scroller_SelectingActive;

// What kind of work it is for says the derived dialog. Stands hidden in a scene, in a UI layer.
//
//   const int slot_num = co_await dialog->StartSaveDialog(now);
//   if (slot_num != -1) co_await dialog->StartConfirmatioDialog(Save(slot_num));
class SaveSlotDialog : public ClosableWindow {
 public:
  // Gives the slot that the user wants it in; -1: not to save it. It starts at the given one, or for none
  // (-1) at the first free one, and is closed when the answer is there.
  TaskOf<int> StartSaveDialog(int slot_num);
  // Says whether it was saved, until that is closed.
  static Task StartConfirmatioDialog(bool is_successful);

  Ref<Scroller_SelectingActive> _scroller;
  Ref<Button> _save_button;
  Ref<RichText> _save_text;
  Ref<SceneObject> _warning_obj;  // that the slot is in use

 protected:
  struct Slot {
    std::string name;
    std::string image_path;  // a file of the app
  };
  // Slot 1 first; none for an empty one.
  virtual std::vector<std::optional<Slot>> GetSlots() const = 0;
  // The first, -1 for none. One whose file can't be read isn't free.
  virtual int GetFreeSlotNum() const = 0;

 private:
  void ShowSlots();
  void Select(int slot_num);

  std::vector<std::optional<Slot>> _slots;
  int _select_slot_num = -1;
  bool _is_save = false;

  ENGINE_DESCRIBE(SaveSlotDialog, ClosableWindow, _scroller, _save_button, _save_text, _warning_obj)
};

}  // namespace tovrik
