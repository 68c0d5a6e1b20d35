// What a photo will show: the rest of the screen is darker.
#pragma once

#include "engine/ui/UiLayer.h"
#include "src/core/Common.h"

namespace tovrik {

// Stands on a UI layer of its own, beside the object that it shows and hides.
class AspectMaskManager : public Component {
 public:
  void SetSortingOrder(int order);  // 0: behind the controls
  void Show() { _mask_obj->SetActive(true); }
  void Hide() { _mask_obj->SetActive(false); }
  void OnRectChanged() override;
  // As photos are cut: 4 to 5, out of the middle.
  static Vec2 PhotoSize(Vec2 screen);

  Ref<SceneObject> _mask_obj;
  Ref<SceneObject> _frame_obj;  // as wide and high as the photo; the darkness is around it

 private:
  ENGINE_DESCRIBE(AspectMaskManager, Component, _mask_obj, _frame_obj)
};

}  // namespace tovrik
