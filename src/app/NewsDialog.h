// The app's news.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
}

namespace tovrik {

// What the server has told; the home page fetches it.
class NewsData {};

// It can't show them yet, and says so.
class NewsDialog : public Component {
 public:
  // Its whole life, up to the user's closing it. Then the action runs, which destroys it.
  Task Startup(Action close_action, std::shared_ptr<NewsData> news_data);

  Ref<Button> _mask;
  Ref<Button> _close_button;

 private:
  bool _is_end = false;

  ENGINE_DESCRIBE(NewsDialog, Component, _mask, _close_button)
};

}  // namespace tovrik
