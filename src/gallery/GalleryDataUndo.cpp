// The log of a room's changes: whole documents, of which the room shows one.
#include "src/core/VekDbg.h"
#include "src/gallery/GalleryData.h"
#include "src/ui/LightLoadingPanel.h"

namespace tovrik {

// An empty log counts as the bottom as well, since 0 >= -1.
bool GalleryData::IsUndoIndexBottom() const {
  return _undo_index >= static_cast<int>(_undo_data_list.size()) - 1;
}

void GalleryData::AddUndoIndex(int steps) {
  const int newest = static_cast<int>(_undo_data_list.size()) - 1;
  // The upper bound is kept at 0 for an empty log, because clamp needs bounds in order.
  _undo_index = std::clamp(_undo_index + steps, 0, std::max(newest, 0));
}

void GalleryData::RemoveUndoData(int count) {
  const int left = std::max(static_cast<int>(_undo_data_list.size()) - std::max(count, 0), 0);
  _undo_data_list.resize(static_cast<size_t>(left));
  // Moving by 0 pulls the index back if the document it pointed to is gone.
  AddUndoIndex(0);
}

void GalleryData::AddUndoData() {
  tmp_AddUndoData();
  Run(_add_undo_data_act);
}

// Records the room unless it equals the shown document. Steps that could have been redone are cut
// off first: with five documents and index 2, three stay, the new one becomes the fourth and the
// index 3.
bool GalleryData::tmp_AddUndoData() {
  const DocumentPtr document = CreateGalleryDataModel(false);
  if (!_undo_data_list.empty()) {
    const auto shown = static_cast<size_t>(_undo_index);
    if (_undo_data_list[shown]->IsValEqual(*document)) return false;
    _undo_data_list.resize(shown + 1);
  }
  _undo_data_list.push_back(document);
  AddUndoIndex(1);
  VekDbg::LogFormat("_undo_index={0} _undo_data_list.count={1}",
                    {std::to_string(_undo_index), std::to_string(_undo_data_list.size())});
  return true;
}

void GalleryData::OnUndoAction(Action completion) {
  // A call during a restore is dropped, and its completion is not run.
  if (_restoring.IsRunning()) return;
  tmp_AddUndoData();  // a change that was only recorded before it was made is a step, too
  AddUndoIndex(-1);
  _restoring = StartTask(RestorUndoData_IEnumerator(std::move(completion)));
}

void GalleryData::OnRedoAction(Action completion) {
  if (_restoring.IsRunning()) return;
  // Nothing is recorded here, as a new step would cut off the ones to be redone.
  AddUndoIndex(1);
  _restoring = StartTask(RestorUndoData_IEnumerator(std::move(completion)));
}

Task GalleryData::RestorUndoData_IEnumerator(Action completion) {
  const LightLoadingPanel panel;
  if (!_undo_data_list.empty()) {
    const DocumentPtr document = _undo_data_list[static_cast<size_t>(_undo_index)];
    const bool is_reuse = IsReuseOK(*document);
    VekDbg::Log(is_reuse ? "Undo:Reuse" : "Undo:Reload");
    if (is_reuse)
      ReuseLoad_GalleryData_fromModel(*document);
    else
      co_await Load_GalleryData_IEnumerator_fromModel(document);
    co_await NextFrame{};
  }
  // Reached with an empty log too, so the completion still runs.
  UpdateUI_GalleryItemHitArea(nullptr);
  Run(completion);
}

}  // namespace tovrik
