// What there is to know about a world, and the way into it.
#pragma once

#include "src/content/TextTables.h"
#include "src/ui/ClosableWindow.h"

namespace engine {
class Animator;
class Image;
class RichText;
class ScrollView;
}  // namespace engine

namespace tovrik {

class CustomScrollView;

// The names of a world's titles, side by side as far as they fit.
class WorldEntryTitleView : public Component {
 public:
  // Ends with the first title that has no name or one that is too long for a row.
  void SetData(const std::vector<int>& title_ids);

  Ref<ScrollView> _scroll_rect;
  Ref<SceneObject> _entry_title_horizontal_view_base;  // a row, with one name
  int _max_title_length = 20;                          // of the names in a row, in UTF-16 units

 private:
  ENGINE_DESCRIBE(WorldEntryTitleView, Component, _scroll_rect, _entry_title_horizontal_view_base,
                  _max_title_length)
};

// The items that a world doesn't have.
class WorldExclusionView : public ClosableWindow {
 public:
  void SetData(const MWorldExclusionModelMgr::List& exclusions);

  Ref<CustomScrollView> _list;

 private:
  ENGINE_DESCRIBE(WorldExclusionView, ClosableWindow, _list)
};

class WorldInfoView : public Component {
 public:
  // Shows it, also in place of another one.
  void SetData(const MWorldModel& world, Action on_play, Action on_close);
  void Hide() { Owner().SetActive(false); }
  Ref<SceneObject> GetPlayButtonObj() const;

 private:
  void Show();

  Ref<Image> _world_icon_image;
  Ref<RichText> _name_text;
  Ref<RichText> _description_text;
  Ref<WorldEntryTitleView> _entry_title_view;
  Ref<Button> _ok_button;
  Ref<Button> _close_button;
  Ref<Button> _exclusion_button;
  Ref<WorldExclusionView> _world_exclusion_view;
  Ref<Animator> _animation;
  TaskHandle _loading;  // of the picture

  ENGINE_DESCRIBE(WorldInfoView, Component, _world_icon_image, _name_text, _description_text,
                  _entry_title_view, _ok_button, _close_button, _exclusion_button, _world_exclusion_view,
                  _animation)
};

}  // namespace tovrik
