/*
 * Gathers the parts of one editing step in _next, and Save appends it to the history.
 */
#include "src/photo/uncalled/Stamp2EditHistory.h"

namespace tovrik {

void Stamp2EditHistory::EntryHistoryData(Ref<Stamp2CreateItem> stamp, int index) {
  _next.stamp = stamp;
  _next.stamp_index = index;
}

void Stamp2EditHistory::EntryHistoryData(Ref<Stamp2CreateListItem> list_item, int index) {
  _next.list_item = list_item;
  _next.list_index = index;
}

void Stamp2EditHistory::EntryPtiorityData(int before, int after) {
  _next.undo_priority = before;
  _next.redo_priority = after;
}

void Stamp2EditHistory::Save(HistoryType type) {
  _next.type = type;
  // Steps that were undone are dropped: with three steps and one undone, _index is 2, so the third
  // goes and the new one takes its place.
  _history.resize(_index);
  _history.push_back(std::exchange(_next, {}));
  ++_index;
}

void Stamp2EditHistory::ClearAll() {
  _history.clear();
  _index = 0;
}

}  // namespace tovrik
