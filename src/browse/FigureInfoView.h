// What there is to know about a figure, and the way to its poses.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Animator;
class Button;
class GroupAlpha;
}  // namespace engine

namespace tovrik {

class ItemDetailInfoView;
struct MZRPackageModel;

class FigureInfoView : public Component {
 public:
  void OnCreated() override;
  void OnLateFrame() override;
  // Shows it, also in place of another one. It is as high as the user has left it; after it was hidden,
  // folded.
  void SetData(const MZRPackageModel& package);
  void Hide();  // its details go first
  bool IsOpen() const { return _is_open; }

  Ref<ItemDetailInfoView> _item_detail_info_view;
  Ref<SceneObject> _detail_obj;  // all but the name
  Ref<Button> _open_button;
  Ref<Button> _close_button;
  Ref<Button> _next_button;
  Ref<Animator> _animation;
  Ref<GroupAlpha> _group;
  Action _height_changed_act;

 private:
  void ChangeDispInfo(bool is_opened);
  Task PlayAnimForFigureInfo(bool is_opening, Action end_action);
  void ShowDetails(bool is_shown);

  bool _is_open = false;
  bool _has_figure_info_opened = true;
  float _lowered = 0;  // by which part of the details; its animations change it
  TaskHandle _playing;

  ENGINE_DESCRIBE(FigureInfoView, Component, _item_detail_info_view, _detail_obj, _open_button, _close_button,
                  _next_button, _animation, _group, _lowered)
};

}  // namespace tovrik
