/*
 * Slides the content of a scroll view so that it rests with a whole cell at the view's edge, where
 * its x is minus the cell width times _cell_index. Buttons and drags end in SnapTo, which chooses
 * the cell, raises onRelease and starts a lerp; OnLateFrame carries that on and raises
 * onLerpComplete. To go round without an end, cells are moved from one side to the other while
 * index and content shift along, so the picture stands still. _actual_index ignores these shifts
 * and goes on counting.
 */
#include "src/ui/widgets/ScrollSnap.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/UiDrawing.h"
#include "src/ui/SoundManager.h"

#include <algorithm>
#include <cmath>

namespace tovrik {

ENGINE_COMPONENT(ScrollSnap)

namespace {

void PlaySlideSound() {
  if (const Ref<SoundManager> sound = SoundManager::OfApp()) sound->PlayDefaultSlideSE();
}

}  // namespace

// ---- Set-up and elements ----------------------------------------------------------------------

void ScrollSnap::Initilize(bool is_force) {
  // OnCreated comes here without force. A forced call also removes the listeners of both events,
  // so they have to be added after it.
  if (_is_end_awake && !is_force) return;
  _actual_index = _cell_index = startingIndex;
  onLerpComplete.RemoveAll();
  onRelease.RemoveAll();
  _scroll_rect = Get<ScrollView>();
  _canvas_group = Owner().GetOrAdd<GroupAlpha>();
  _content = _scroll_rect->_content;
  MeasureCells();
  if (startingIndex < LayoutElementCount()) MoveToIndex(startingIndex);
  _is_end_awake = true;
  _is_last_index = false;
}

void ScrollSnap::MeasureCells() {
  const Ref<GridGroup> grid = _content->Get<GridGroup>();
  if (!isUseCellSize) grid->SetCellSize(_content->Parent()->Rect().Size());
  _cell_size = grid->CellSize();
  // The content's x depends on the cell width, so it is set anew for the same cell.
  ShowCell();
  SetContentSize(LayoutElementCount());
}

void ScrollSnap::SetupEnd() {
  if (wrapAround) WrapElementAround();
}

std::vector<SceneObject*> ScrollSnap::Elements() const {
  std::vector<SceneObject*> elements;
  for (SceneObject& child : _content->Children())
    if (child.IsActiveSelf()) elements.push_back(&child);
  return elements;
}

int ScrollSnap::LayoutElementCount() const {
  return static_cast<int>(Elements().size());
}

// A view 1080 wide shows three cells of 360, so with five elements the last start is 5 - 3 = 2.
// Without a cell width, -1 makes every index too large for MoveToIndex.
int ScrollSnap::CalculateMaxIndex() const {
  if (_cell_size.x <= 0) return -1;
  return LayoutElementCount() - static_cast<int>(Owner().Rect().Width() / _cell_size.x);
}

void ScrollSnap::SetContentSize(int element_count) {
  _content->Rect().SetSize(Axis::Horizontal, _cell_size.x * static_cast<float>(element_count));
}

float ScrollSnap::ContentX() const {
  return _content->Rect().AnchoredPosition().x;
}

void ScrollSnap::SetContentX(float x) {
  _content->Rect().SetAnchoredPosition({x, _content->Rect().AnchoredPosition().y});
}

void ScrollSnap::PushLayoutElement(SceneObject& element) {
  element.SetParent(_content);
  SetContentSize(LayoutElementCount());
}

void ScrollSnap::UnshiftLayoutElement(SceneObject& element) {
  element.SetParent(_content);
  element.MoveToBack();
  SetContentSize(LayoutElementCount());
  MoveCells(1);
}

void ScrollSnap::PopLayoutElement() {
  const std::vector<SceneObject*> elements = Elements();
  if (elements.empty()) return;
  // Checked before the cell goes, while the maximum still counts it.
  if (_cell_index > 0 && _cell_index == CalculateMaxIndex()) --_cell_index;
  elements.back()->Destroy();
  SetContentSize(LayoutElementCount());
}

void ScrollSnap::ShiftLayoutElement() {
  const std::vector<SceneObject*> elements = Elements();
  if (elements.empty()) return;
  elements.front()->Destroy();
  SetContentSize(LayoutElementCount());
  MoveCells(-1);
}

void ScrollSnap::ReleaseAllLayoutElement() {
  for (SceneObject* element : Elements()) element->Destroy();
  SetContentSize(0);
  _actual_index = _cell_index = startingIndex;
  MoveToIndex(startingIndex);
}

// Cells came or went in front of the one that is shown, which stays in view.
void ScrollSnap::MoveCells(int count) {
  // With cells 300 wide, a count of 1 turns index 0 at x 0 into index 1 at x -300. The same
  // element is shown, so _actual_index stays.
  _cell_index += count;
  SetContentX(ContentX() - _cell_size.x * static_cast<float>(count));
}

void ScrollSnap::LastToFront() {
  Elements().back()->MoveToBack();
  MoveCells(1);
}

void ScrollSnap::FirstToEnd() {
  Elements().front()->MoveToFront();
  MoveCells(-1);
}

// Resting at either end, the view gets a cell from the far end, so that the next step that way has
// something to show.
void ScrollSnap::WrapElementAround() {
  const int max = CalculateMaxIndex();
  if (max < 1) return;  // there is nothing to bring to the other side
  if (_cell_index <= 0)
    LastToFront();
  else if (_cell_index >= max)
    FirstToEnd();
}

// ---- Moving -----------------------------------------------------------------------------------

void ScrollSnap::MoveToIndex(int new_cell_index) {
  if (_is_lerping) return;
  const int max = CalculateMaxIndex();
  if (new_cell_index >= 0 && new_cell_index <= max) SetCellIndex(new_cell_index, new_cell_index == max);
  // Raised for an index out of range too, with the old values.
  onRelease.Raise(_actual_index, _cell_index);
  ShowCell();
}

void ScrollSnap::SetCellIndex(int index, bool is_last) {
  // Grows by the step alone, not by the shifts of MoveCells, and so can leave the range of the
  // cells or fall below zero.
  _actual_index += index - _cell_index;
  _cell_index = index;
  _is_last_index = is_last;
}

bool ScrollSnap::IsBusy() const {
  return _is_lerping || _is_drag_change_triggered || _scroll_rect->IsDragging();
}

void ScrollSnap::SnapToCellIndex(int new_cell_index, bool is_force) {
  if (!IsBusy() || is_force) SnapTo(new_cell_index);
}

void ScrollSnap::SnapTo(int new_cell_index) {
  const int max = CalculateMaxIndex();
  _wraps_when_complete = wrapAround && max >= 1;
  // With a maximum of 4, going from 4 to 5 moves one cell to the end: the current index becomes 3
  // and the target 4, so _actual_index still grows by 1.
  if (_wraps_when_complete) {
    // A longer way needs more cells on that side.
    for (; new_cell_index < 0; ++new_cell_index) LastToFront();
    for (; new_cell_index > max; --new_cell_index) FirstToEnd();
    SetCellIndex(new_cell_index, _is_last_index);
  } else {
    // Zero is applied last, since the maximum is negative when the cells do not fill the view.
    const int held = std::max(std::min(new_cell_index, max), 0);
    SetCellIndex(held, held == max);
  }
  onRelease.Raise(_actual_index, _cell_index);
  StartLerping();
}

void ScrollSnap::SnapToNext(bool is_play_se, bool is_force) {
  SnapBy(1, is_play_se, is_force);
}

void ScrollSnap::SnapToPrev(bool is_play_se, bool is_force) {
  SnapBy(-1, is_play_se, is_force);
}

void ScrollSnap::SnapBy(int cells, bool is_play_se, bool is_force) {
  if (IsBusy() && !is_force) return;
  SnapTo(_cell_index + cells);
  if (is_play_se) PlaySlideSound();
}

void ScrollSnap::SnapToIndex(int index, bool is_force) {
  const int max = CalculateMaxIndex();
  SnapToCellIndex((max > 0 ? (max + 1) * (_actual_index / max) : 0) + index, is_force);
}

int ScrollSnap::CurrentIndex() const {
  const int count = LayoutElementCount();
  // The remainder of a negative number is negative in C++: -1 of 5 elements becomes (-1 + 5) % 5 =
  // 4.
  return count == 0 ? 0 : (_actual_index % count + count) % count;
}

// Starts from where the content is now, so SnapTo has to move its cells around before this. The
// view's own movement is stopped, or it would work against the lerp, and the group catches no
// touches until the lerp is over.
void ScrollSnap::StartLerping() {
  _scroll_rect->StopMovement();
  _released_x = ContentX();
  _lerp_started_at = Time::UnscaledNow();
  _canvas_group->_catches_touches = false;
  _is_lerping = true;
}

void ScrollSnap::OnLateFrame() {
  if (!_is_lerping) {
    // The screen may turn, or its window get another size.
    if (!isUseCellSize && _cell_size != _content->Parent()->Rect().Size()) MeasureCells();
    return;
  }
  const auto passed = static_cast<float>((Time::UnscaledNow() - _lerp_started_at) * 1000);
  const float target = -_cell_size.x * static_cast<float>(_cell_index);
  SetContentX(lerpTimeMilliSeconds > 0 ? Lerp(_released_x, target, passed / lerpTimeMilliSeconds) : target);
  if (std::abs(ContentX() - target) >= 0.001f) return;
  _is_lerping = false;
  _canvas_group->_catches_touches = true;
  // Done before the event, so that listeners find the cells in their final order.
  if (std::exchange(_wraps_when_complete, false)) WrapElementAround();
  onLerpComplete.Raise();
}

void ScrollSnap::ShowCell() {
  SetContentX(-_cell_size.x * static_cast<float>(_cell_index));
}

// ---- Fingers ----------------------------------------------------------------------------------

bool ScrollSnap::Handles(PointerEventKind kind) const {
  return kind == PointerEventKind::Drag || kind == PointerEventKind::EndDrag;
}

void ScrollSnap::OnPointer(PointerEventKind kind, PointerEvent& event) {
  if (kind == PointerEventKind::Drag)
    OnDrag(event);
  else
    OnEndDrag(event);
}

void ScrollSnap::OnDrag(PointerEvent& event) {
  if (_is_drag_change_triggered || _is_lerping) return;
  const float speed = std::abs(event.delta.x) / (Time::UnscaledDelta() * 1000);
  // A frame without duration gives infinity or no number, which must not count as a fast swipe.
  if (!std::isfinite(speed) || speed <= triggerAcceleration) return;
  // Makes OnDrag ignore the rest of this drag, and OnEndDrag leave out a second snap.
  _is_drag_change_triggered = true;
  // The rest of the drag would pull the cells away again.
  _scroll_rect->OnEndDrag(event);
  SnapByDrag(event);
}

void ScrollSnap::OnEndDrag(const PointerEvent& event) {
  if (std::exchange(_is_drag_change_triggered, false) || _is_lerping) return;
  // A drag that is too short slides back to the cell it came from.
  if (CellsMoved() * 100 > triggerPercent)
    SnapByDrag(event);
  else
    StartLerping();
}

void ScrollSnap::SnapByDrag(const PointerEvent& event) {
  const int amount = DragAmount();
  // A finger that went left, from 500 to 300, asks for the cells that follow.
  SnapTo(_cell_index + (event.press_position.x > event.position.x ? amount : -amount));
  PlaySlideSound();
}

float ScrollSnap::CellsMoved() const {
  if (_cell_size.x <= 0) return 0;
  // At rest the sum is zero. With cells 300 wide, index 2 and x -660 it is -2.2 + 2, so 0.2 of a
  // cell.
  return std::abs(ContentX() / _cell_size.x + static_cast<float>(_cell_index));
}

int ScrollSnap::DragAmount() const {
  const float moved = CellsMoved();
  const float whole = std::floor(moved);
  // Any drag that gets here moves at least one cell. Beyond that the rest has to pass the trigger:
  // at 5 percent, 1.04 cells give 1 and 1.2 give 2.
  if (whole < 1) return 1;
  return static_cast<int>(whole) + ((moved - whole) * 100 > triggerPercent ? 1 : 0);
}

}  // namespace tovrik
