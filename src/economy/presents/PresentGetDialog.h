// What came of receiving presents: what the user got, and what he may sell because he has no room for it.
#pragma once

#include "src/net/apimgr/PresentApi.h"
#include "src/ui/ClosableWindow.h"
#include "src/ui/CostQuestion.h"

namespace engine {
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

namespace Vek {
class VekVerticalScrollView;
}

// Lists what was received, if it has a list for it, and says why the rest wasn't.
class PresentGetDialog : public ClosableWindow {
 public:
  // The action runs when it closes, whichever way.
  void OpenDialog(const ResponsePresentGetModel& reply, Action callback);

  Ref<RichText> _title_text;
  Ref<SceneObject> _have_limit_obj;
  Ref<SceneObject> _time_limit_obj;
  Ref<Vek::VekVerticalScrollView> _scroll_view;

 private:
  ENGINE_DESCRIBE(PresentGetDialog, ClosableWindow, _title_text, _have_limit_obj, _time_limit_obj,
                  _scroll_view)
};

// Offers what found no room for sale. What isn't sold stays in the box.
class PresentSaleCheckDialog : public CostQuestion {
 public:
  void OpenDialog(const ResponsePresentGetModel& reply, Action on_ok);

  Ref<RichText> _dialog_text;
  Ref<RichText> _before_point_num_text;
  Ref<RichText> _after_point_num_text;
  Ref<Vek::VekVerticalScrollView> _scroll_view;
  Ref<Button> _ok_button;
  Ref<Image> _point_icon;
  Ref<SceneObject> _over_warning_obj;  // so many points can't be held

 private:
  ENGINE_DESCRIBE(PresentSaleCheckDialog, CostQuestion, _dialog_text, _before_point_num_text,
                  _after_point_num_text, _scroll_view, _ok_button, _point_icon, _over_warning_obj)
};

// Tells what a sale has brought.
class PresentSaleEndDialog : public ClosableWindow {
 public:
  void OpenDialog(const ResponsePresentSaleModel& reply);

  Ref<RichText> _dialog_text;
  Ref<RichText> _point_num_text;
  Ref<Image> _point_icon;

 private:
  ENGINE_DESCRIBE(PresentSaleEndDialog, ClosableWindow, _dialog_text, _point_num_text, _point_icon)
};

}  // namespace tovrik
