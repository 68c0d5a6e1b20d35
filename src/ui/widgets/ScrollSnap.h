// A carousel: a horizontal scroll view that rests on whole cells, if wished without an end.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/ScrollView.h"
#include "src/core/Common.h"

namespace engine {
class GroupAlpha;
}

namespace tovrik {

// Stands beside the scroll view. Filling it: Initilize(true), ReleaseAllLayoutElement(), a PushLayoutElement
// for each cell, SetupEnd().
class ScrollSnap : public Component, public PointerHandler {
 public:
  using OnLerpCompleteEvent = Event<>;
  using OnReleaseEvent = Event<int, int>;  // actual index, cell index

  void Initilize(bool is_force);
  void SetupEnd();
  void PushLayoutElement(SceneObject& element);
  void ReleaseAllLayoutElement();
  int LayoutElementCount() const;

  // Ignored while it moves or a finger drags it, unless forced.
  void SnapToNext(bool is_play_se = false, bool is_force = false);
  void SnapToPrev(bool is_play_se = false, bool is_force = false);
  void SnapBy(int cells, bool is_play_se, bool is_force);
  void SnapToCellIndex(int new_cell_index, bool is_force = false);
  void MoveToIndex(int new_cell_index);  // at once

  int GetActualIndex() const { return _actual_index; }  // counts on where the cells wrap around
  bool is_last_index() const { return _is_last_index; }

  bool Handles(PointerEventKind kind) const override;
  void OnPointer(PointerEventKind kind, PointerEvent& event) override;
  void OnCreated() override { Initilize(false); }
  void OnLateFrame() override;
  void OnDisabled() override { _is_drag_change_triggered = false; }

  OnLerpCompleteEvent onLerpComplete;
  OnReleaseEvent onRelease;

  int startingIndex = 0;
  bool wrapAround = false;
  float lerpTimeMilliSeconds = 200;
  float triggerPercent = 5;       // of a cell
  float triggerAcceleration = 1;  // pixels a millisecond
  bool isUseCellSize = true;      // else a cell is as large as the content's parent

  // ---- No screen calls these ----
  int GetIndex() const { return _cell_index; }
  void PopLayoutElement();
  void UnshiftLayoutElement(SceneObject& element);
  void ShiftLayoutElement();
  void SnapToIndex(int index, bool is_force = false);
  int CurrentIndex() const;  // of the element that is shown, in the order in which they were put in
  bool IsLerping() const { return _is_lerping; }

 private:
  std::vector<SceneObject*> Elements() const;
  int CalculateMaxIndex() const;  // the last cell that the view can begin with
  float ContentX() const;
  void SetContentX(float x);
  void MeasureCells();
  void SetContentSize(int element_count);
  void MoveCells(int count);
  void LastToFront();
  void FirstToEnd();
  void WrapElementAround();
  void SetCellIndex(int index, bool is_last);
  void ShowCell();
  bool IsBusy() const;
  void SnapTo(int cell_index);
  void StartLerping();
  void OnDrag(PointerEvent& event);
  void OnEndDrag(const PointerEvent& event);
  void SnapByDrag(const PointerEvent& event);
  float CellsMoved() const;
  int DragAmount() const;

  int _actual_index = 0;
  int _cell_index = 0;
  Ref<ScrollView> _scroll_rect;
  Ref<GroupAlpha> _canvas_group;
  Ref<SceneObject> _content;
  Vec2 _cell_size{0};
  bool _is_drag_change_triggered = false;  // this drag has moved the cells already
  bool _is_lerping = false;
  bool _wraps_when_complete = false;
  double _lerp_started_at = 0;
  float _released_x = 0;
  bool _is_end_awake = false;
  bool _is_last_index = false;

  ENGINE_DESCRIBE(ScrollSnap, Component, startingIndex, wrapAround, lerpTimeMilliSeconds, triggerPercent,
                  triggerAcceleration, isUseCellSize)
};

}  // namespace tovrik
