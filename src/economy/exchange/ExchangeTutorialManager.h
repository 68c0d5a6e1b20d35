// What the tutorial lights up in an exchange, and what it covers.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

// The tutorial's own view points at one thing at a time. Here the user chooses: frames stand around several
// goods. While he looks at one of them, the footer's menu is covered: only the way back is open.
class ExchangeTutorialManager : public Component {
 public:
  // Puts a frame around a cell, and follows it until the grid has come to rest. The next frame that isn't
  // there yet is made. Without a cell there is none.
  void SetUnMask(int index, Ref<SceneObject> target);
  void ShowUnMask() { un_mask_view_obj->SetActive(true); }
  void HideUnMask() { un_mask_view_obj->SetActive(false); }
  // Puts the cover over something.
  void SetMask(Ref<SceneObject> target) { SetMaskSizeAndPos(*_mask_obj, *target, 1.4f); }
  void ShowMask() { _mask_view_obj->SetActive(true); }
  void HideMask() { _mask_view_obj->SetActive(false); }
  // The detail view came or went. Without a tutorial nothing happens.
  void OnDetailShown(bool is_shown);

  std::vector<Ref<SceneObject>> _un_mask_objs;  // the first is there from the beginning
  Ref<SceneObject> _mask_obj;
  Ref<SceneObject> un_mask_view_obj;  // all frames
  Ref<SceneObject> _mask_view_obj;

 private:
  static void SetMaskSizeAndPos(SceneObject& mask, const SceneObject& target, float size_rate);
  static Task ForcusUnMaskObj(Ref<SceneObject> un_mask, Ref<SceneObject> target);

  ENGINE_DESCRIBE(ExchangeTutorialManager, Component, _un_mask_objs, _mask_obj, un_mask_view_obj,
                  _mask_view_obj)
};

}  // namespace tovrik
