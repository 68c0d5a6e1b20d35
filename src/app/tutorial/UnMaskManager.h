// Darkens the screen but for what the tutorial points at.
#pragma once

#include "engine/ui/Image.h"
#include "src/content/MissionTables.h"
#include "src/core/Common.h"

namespace engine {
class GroupAlpha;
}

namespace tovrik {

class Footer;

namespace Tutorial {

// The page's object that a script points at, by the script's number and parameters; none when it isn't there.
using FindObjPageFunc =
    std::function<Ref<SceneObject>(int script_no, const std::vector<std::string>& params)>;

// Covers its rectangle but for a window. Touches go through the window only; without one, anywhere.
class CutOutImage : public Image {
 public:
  // As seen from the pivot; empty when nothing is to be seen through it.
  void SetWindow(Box2 window);
  void SetBlocking(bool is_blocking) { _is_blocking = is_blocking; }
  bool IsHit(Vec2 local_point) const override;

 private:
  Box2 _window;
  bool _is_blocking = false;

  ENGINE_DESCRIBE(CutOutImage, Image)
};

// The window stays over its target wherever that moves, and closes while the target isn't to be seen.
class UnMaskManager : public Component {
 public:
  void SetData_HomeFooterGuid(const MTutorialModel& row);
  void SetData_FooterMenuGuid(const MTutorialModel& row);
  void SetData_FindObjGuid(const MTutorialModel& row, const FindObjPageFunc& find);
  void SetGuidArrowPositionType(const MTutorialModel& row);
  void HideGuid();
  void HideArrow();
  void SetBalckBackAlpha(float alpha);
  // Whether it points at something, or looks for it.
  bool IsGuiding() const { return _guide.IsRunning(); }

  bool is_exe_next_script = false;  // a press of the target is to lead on

 private:
  enum ARROW { ABOVE, BELOW, LEFT, RIGHT };
  struct Window {
    Vec2 addition{0};
    Vec2 offset{0};
  };

  // With the four values from a place in the parameters on, if they are there.
  static Window ReadWindow(const std::vector<std::string>& params, size_t first);
  void Point(Ref<SceneObject> target, Window window);
  Task FindAndFollow(FindObjPageFunc find, std::shared_ptr<const MTutorialModel> row);
  Task ForcusUnMaskObj(Ref<SceneObject> target, Window window);
  void Place(const SceneObject& target, Window window);
  void ShowWindow(bool is_shown);
  void UpdateArrow();

  Ref<SceneObject> _un_mask_image;  // the window, with what frames it
  Ref<SceneObject> _guid_arrow_obj;
  Ref<GroupAlpha> _black_back;
  Ref<CutOutImage> _black_image;
  int _guid_arrow_position_type = ABOVE;
  bool _is_arrow_shown = false;
  TaskHandle _guide;
  Ref<SceneObject> _before_target_obj;

  ENGINE_DESCRIBE(UnMaskManager, Component, _un_mask_image, _guid_arrow_obj, _black_back, _black_image)
};

}  // namespace Tutorial

}  // namespace tovrik
