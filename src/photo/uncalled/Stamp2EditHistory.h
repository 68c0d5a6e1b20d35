// What was done to the stamps on a photo, step by step. No screen calls this.
#pragma once

#include "src/core/Common.h"
#include "src/core/Singleton.h"

namespace tovrik {

class Stamp2CreateItem;
class Stamp2CreateListItem;

// A step is put together with the Entry... calls and ends with one of the Save... calls.
class Stamp2EditHistory : public Singleton<Stamp2EditHistory> {
 public:
  enum class HistoryType { Add = 0, Delete = 1, Edit = 2, Priority = 3 };
  struct Place {
    Vec3 pos{0};
    Vec3 scale{1};
    float rot_z = 0;
    bool operator==(const Place&) const = default;
  };
  struct HistoryData {
    HistoryType type = HistoryType::Add;
    Ref<Stamp2CreateItem> stamp;
    int stamp_index = 0;
    Ref<Stamp2CreateListItem> list_item;
    int list_index = 0;
    Place undo;
    Place redo;
    int undo_priority = 0;
    int redo_priority = 0;
  };

  void EntryHistoryData(Ref<Stamp2CreateItem> stamp, int index);
  void EntryHistoryData(Ref<Stamp2CreateListItem> list_item, int index);
  void EntryUndoData(const Place& before) { _next.undo = before; }
  void EntryRedoData(const Place& after) { _next.redo = after; }
  void EntryPtiorityData(int before, int after);
  void SaveAdd() { Save(HistoryType::Add); }
  void SaveDelete() { Save(HistoryType::Delete); }
  void SaveEdit() { Save(HistoryType::Edit); }
  void SavePriority() { Save(HistoryType::Priority); }

  // None at either end.
  const HistoryData* GetUndoHistoryData() const { return IsEnableUndo() ? &_history[_index - 1] : nullptr; }
  const HistoryData* GetRedoHistoryData() const { return IsEnableRedo() ? &_history[_index] : nullptr; }
  void EndUndo() { _index -= IsEnableUndo() ? 1 : 0; }
  void EndRedo() { _index += IsEnableRedo() ? 1 : 0; }
  bool IsEnableUndo() const { return _index > 0; }
  bool IsEnableRedo() const { return _index < _history.size(); }
  void ClearAll();

 private:
  void Save(HistoryType type);

  HistoryData _next;
  std::vector<HistoryData> _history;
  size_t _index = 0;  // what can be undone lies before it
};

}  // namespace tovrik
