// Covers and uncovers the screen.
#pragma once

#include "engine/ui/UiDrawing.h"
#include "engine/ui/UiLayer.h"
#include "src/core/Common.h"

namespace tovrik {

// One overlay. Its opacity moves in ticks of 0.03 seconds; a slow frame catches up.
class FadeView : public Component {
 public:
  void Initialize();  // uncovers at once; a fade that covers ends
  // To be started by whoever is sure to live on. An older fade the other way ends, and so does one that
  // covers, whose callback never runs: of two scene changes the later one counts.
  Task FadeOut(Action end_callback);  // covers
  Task FadeIn(Action end_callback);   // uncovers
  void ResetFadeSpeed() { _actual_fade_alpha_value = _fade_alpha_value; }
  bool IsFade() const;
  bool IsFinishedFadeOut() const;
  void OnFrame() override;

  Ref<GroupAlpha> _canvas_group;
  float _fade_alpha_value = 0.2f;
  Ref<SceneObject> _logo;
  Ref<SceneObject> _waiting;  // shown where the next page takes long

  // ---- No screen calls these ----
  void StopFade() { _is_fade_foce_end = true; }
  void ChangeFadeSpeed(float speed) { _actual_fade_alpha_value = speed; }  // opacity a tick
  void SetActiveLogo(bool is_active);

 private:
  void Advance(float ticks);
  void Uncover();

  float _actual_fade_alpha_value = 0.2f;
  bool _is_fade_in = false;
  bool _is_fade_foce_end = false;
  int _resets = 0;
  int _fade_outs = 0;
  float _covered_seconds = 0;
  float _loading_seconds = 0;

  ENGINE_DESCRIBE(FadeView, Component, _canvas_group, _fade_alpha_value, _logo, _waiting)
};

// Overlays are addressed by their place in the list; -1 stands for any or every one.
class FadeManager : public Component {
 public:
  int Initialize() { return CreateFadeView(); }
  int CreateFadeView();
  void SetCamera(Ref<Camera> camera);

  int FadeOut(int index, Action end_callback);  // -1: on a new overlay
  // -1 when that overlay covers nothing; the callback then runs at once.
  int FadeIn(int index, Action end_callback = nullptr);
  void DeleteFade(int index);  // those behind move down
  bool IsFade(int index) const;

  Ref<SceneObject> _fade_parent;
  Ref<UiLayer> _canvas;

  // ---- No screen calls these ----
  void ResetFadeSpeed(int index);
  bool IsFinishedFadeOut(int index) const;
  int GetCanUseIndex() const;  // -1 when all cover
  int FadeOut(Action end_callback) { return FadeOut(GetCanUseIndex(), std::move(end_callback)); }
  void FadeHide(int index, Action end_callback = nullptr);
  void FadeAllHide(Action end_callback = nullptr);
  void ChangeFadeSpeed(int index, float speed);
  void SetActiveFadeLogo(int index, bool is_active);

 private:
  Ref<FadeView> ViewAt(int index) const;

  std::vector<Ref<FadeView>> _fade_view_list;

  ENGINE_DESCRIBE(FadeManager, Component, _fade_parent, _canvas)
};

}  // namespace tovrik
