/*
 * Covers the screen with overlays and uncovers it by moving their opacity between 0 and 1 over
 * several frames. FadeManager keeps the overlays in a list, finds one by its index and starts its
 * coroutine. FadeOut and FadeIn then wait frame by frame, and after each wait they look at the
 * view's shared flags and counters to see whether another call has replaced, reset or stopped
 * them. The queries go by opacity alone: above 0 counts as a fade, 1 as fully covered.
 */
#include "src/ui/FadeManager.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Project.h"
#include "src/core/AppRoot.h"

namespace tovrik {

ENGINE_COMPONENT(FadeView)
ENGINE_COMPONENT(FadeManager)

namespace {

// The whole ticks in the frame times since it last gave any.
class TickCounter {
 public:
  // Two frames of 0.02 seconds give 0 and then 1 tick; one frame of 0.1 seconds gives 3. What is
  // left over is dropped, since the sum goes back to 0 whenever ticks are given.
  float Next() {
    static constexpr float TICK = 0.03f;
    _gathered += Time::Delta();
    const float ticks = std::floor(_gathered / TICK);
    if (ticks > 0) _gathered = 0;
    return ticks;
  }

 private:
  float _gathered = 0;
};

}  // namespace

void FadeView::Initialize() {
  _is_fade_in = false;
  _is_fade_foce_end = false;
  // A waiting FadeOut compares this with the count it began with, and then ends with its callback
  // instead of covering again. A waiting FadeIn ends because _is_fade_in is false.
  ++_resets;
  ResetFadeSpeed();
  Uncover();
}

void FadeView::Uncover() {
  _canvas_group->_alpha = 0;
  Owner().SetActive(false);
}

Task FadeView::FadeOut(Action end_callback) {
  // The view can be destroyed during a wait, by DeleteFade for one; this has to be tested after
  // the wait before any member is used.
  const Ref<FadeView> self = this;
  _is_fade_in = false;
  _is_fade_foce_end = false;
  Owner().SetActive(true);
  const int resets = _resets;
  // Makes this the latest call; an older FadeOut finds a different number after its wait.
  const int number = ++_fade_outs;
  TickCounter ticks;
  while (!IsFinishedFadeOut() && !_is_fade_foce_end) {
    // A FadeIn has taken over, so this ends without its callback.
    if (_is_fade_in) co_return;
    co_await NextFrame{};
    if (!self || number != _fade_outs) co_return;
    if (_resets != resets) {  // uncovered meanwhile; whoever waits goes on
      Run(end_callback);
      co_return;
    }
    if (!_is_fade_in) Advance(ticks.Next());
  }
  // After StopFade the overlay doesn't stay half covered: it goes at once, and the callback still
  // runs. A fade that got to 1 by itself stays covered.
  if (std::exchange(_is_fade_foce_end, false)) Uncover();
  Run(end_callback);
}

Task FadeView::FadeIn(Action end_callback) {
  const Ref<FadeView> self = this;
  _is_fade_in = true;
  _is_fade_foce_end = false;
  TickCounter ticks;
  // An overlay that covers nothing skips the loop, so its callback runs without waiting for a
  // frame.
  while (IsFade() && !_is_fade_foce_end) {
    co_await NextFrame{};
    if (!self) co_return;
    if (!_is_fade_in) {  // covering again
      Run(end_callback);
      co_return;
    }
    Advance(-ticks.Next());
  }
  Uncover();
  _is_fade_foce_end = false;
  Run(end_callback);
}

void FadeView::Advance(float ticks) {
  // At 0.2 a tick, about five ticks lead from 0 to 1, which is at least 0.15 seconds. The clamp
  // lets a frame with many ticks end exactly at 1 or 0, the values the loops test for.
  _canvas_group->_alpha = std::clamp(_canvas_group->_alpha + ticks * _actual_fade_alpha_value, 0.0f, 1.0f);
}

void FadeView::OnFrame() {
  constexpr float LONG = 1, MOST = 0.1f;  // seconds; in a frame that takes longer nobody sees anything
  constexpr float OTHER_SIGN = 0.3f;      // until a request's own sign comes
  const float passed = std::min(Time::UnscaledDelta(), MOST);
  const bool is_loading = AppRoot::Find() && AppRoot::Get().IsLoading();
  _covered_seconds = IsFinishedFadeOut() ? _covered_seconds + passed : 0;
  _loading_seconds = is_loading ? _loading_seconds + passed : 0;
  // Without a request _loading_seconds is 0, so the sign comes after a second of full cover; once
  // a request has lasted 0.3 seconds it goes again. Both sums restart when their condition ends.
  if (_waiting) _waiting->SetActive(_covered_seconds > LONG && _loading_seconds < OTHER_SIGN);
}

void FadeView::SetActiveLogo(bool is_active) {
  if (_logo) _logo->SetActive(is_active);
}

bool FadeView::IsFade() const {
  return _canvas_group->_alpha > 0;
}

bool FadeView::IsFinishedFadeOut() const {
  return _canvas_group->_alpha >= 1;
}

int FadeManager::CreateFadeView() {
  const auto view = Resources::Load<Template>("Prefabs/FadeView");
  if (!view) throw std::runtime_error("there is no overlay for fades");
  _fade_view_list.push_back(view->Instantiate<FadeView>(_fade_parent));
  _fade_view_list.back()->Initialize();
  return static_cast<int>(_fade_view_list.size()) - 1;
}

void FadeManager::SetCamera(Ref<Camera> camera) {
  _canvas->_camera = camera;
  _canvas->_sorting_layer = Project::SortingLayerId("System");
  _canvas->_order = 5000;
}

Ref<FadeView> FadeManager::ViewAt(int index) const {
  return index >= 0 && index < static_cast<int>(_fade_view_list.size())
             ? _fade_view_list[static_cast<size_t>(index)]
             : nullptr;
}

int FadeManager::GetCanUseIndex() const {
  const auto free = std::ranges::find_if(_fade_view_list, [](const auto& view) { return !view->IsFade(); });
  return free == _fade_view_list.end() ? -1 : static_cast<int>(free - _fade_view_list.begin());
}

int FadeManager::FadeOut(int index, Action end_callback) {
  // An index without a view, -1 among them, gets a new overlay at the end of the list: with three
  // overlays, 7 becomes 3. The caller has to go on with the returned index.
  if (!ViewAt(index)) index = CreateFadeView();
  StartTask(ViewAt(index)->FadeOut(std::move(end_callback)));
  return index;
}

int FadeManager::FadeIn(int index, Action end_callback) {
  if (index == -1) {
    // The exchange gives the callback to the first covering overlay and null to the others, so it
    // doesn't run once for each. It waits for that first one, not for all.
    for (const Ref<FadeView>& view : std::vector(_fade_view_list))
      if (view && view->IsFade()) StartTask(view->FadeIn(std::exchange(end_callback, nullptr)));
    return -1;
  }
  const Ref<FadeView> view = ViewAt(index);
  if (!view || !view->IsFade()) {
    Run(end_callback);
    return -1;
  }
  StartTask(view->FadeIn(std::move(end_callback)));
  return index;
}

void FadeManager::FadeHide(int index, Action end_callback) {
  // The overlay is gone before the callback runs; a fade still under way on it ends only after its
  // next frame.
  if (const Ref<FadeView> view = ViewAt(index)) view->Initialize();
  Run(end_callback);
}

void FadeManager::FadeAllHide(Action end_callback) {
  for (const Ref<FadeView>& view : _fade_view_list) view->Initialize();
  Run(end_callback);
}

void FadeManager::DeleteFade(int index) {
  const Ref<FadeView> view = ViewAt(index);
  if (!view) return;
  view->Owner().Destroy();
  _fade_view_list.erase(_fade_view_list.begin() + index);
}

void FadeManager::ChangeFadeSpeed(int index, float speed) {
  if (const Ref<FadeView> view = ViewAt(index)) view->ChangeFadeSpeed(speed);
}

void FadeManager::ResetFadeSpeed(int index) {
  if (const Ref<FadeView> view = ViewAt(index)) view->ResetFadeSpeed();
}

void FadeManager::SetActiveFadeLogo(int index, bool is_active) {
  if (const Ref<FadeView> view = ViewAt(index)) view->SetActiveLogo(is_active);
}

bool FadeManager::IsFade(int index) const {
  if (index == -1)
    return std::ranges::any_of(_fade_view_list, [](const auto& view) { return view->IsFade(); });
  const Ref<FadeView> view = ViewAt(index);
  return view && view->IsFade();
}

bool FadeManager::IsFinishedFadeOut(int index) const {
  if (index == -1)
    return std::ranges::any_of(_fade_view_list, [](const auto& view) { return view->IsFinishedFadeOut(); });
  const Ref<FadeView> view = ViewAt(index);
  return view && view->IsFinishedFadeOut();
}

}  // namespace tovrik
