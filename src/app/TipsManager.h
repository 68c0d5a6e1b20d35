// Pictures that explain the app, to page through.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

// One tip at a time. It can be closed on the last one.
class TipsView : public Component {
 public:
  void Startup(std::vector<int> tip_ids, Action close_action);
  void ShowTip(size_t index);

  Ref<Image> _image;
  Ref<RichText> _page_text;  // "1 / 3"
  Ref<Button> _prev_button;
  Ref<Button> _next_button;
  Ref<Button> _close_button;

 private:
  Task LoadPicture(int tip_id);

  std::vector<int> _tip_ids;
  size_t _index = 0;
  TaskHandle _load_task;

  ENGINE_DESCRIBE(TipsView, Component, _image, _page_text, _prev_button, _next_button, _close_button)
};

class TipsManager : public Component {
 public:
  // The view is made once.
  void CreateTipsView(std::vector<int> tip_ids, Action close_action = nullptr);

 private:
  Ref<TipsView> _tips_view;

  ENGINE_DESCRIBE(TipsManager, Component)
};

}  // namespace tovrik
