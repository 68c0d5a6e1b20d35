// The world that the photo of a figure belongs to, and the choice of another one.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace engine {
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

struct MWorldModel;
struct MZRPackageModel;
class PhotoDecorationPanel;
class SimpleDialog;
class ZRObj;

using WorldRow = std::shared_ptr<const MWorldModel>;

class FigureWorldSelectItem : public Component {
 public:
  void SetData(const WorldRow& world, Action on_select);
  // Kinds of stamps that the user owns and the world takes.
  int GetHaveItemNum() const;
  const WorldRow& GetWorldModel() const { return _m_world_model; }

  Ref<Button> _button;
  Ref<Image> _world_icon;
  Ref<RichText> _world_name_text;
  Ref<RichText> _stamp_num_text;
  Ref<SceneObject> _select_obj;
  Ref<SceneObject> _now_world_obj;

 private:
  WorldRow _m_world_model;

  ENGINE_DESCRIBE(FigureWorldSelectItem, Component, _button, _world_icon, _world_name_text, _stamp_num_text,
                  _select_obj, _now_world_obj)
};

class FigureWorldSelectDialog : public ClosableWindow {
 public:
  void SetData(const std::vector<WorldRow>& worlds);
  // Gives the world that the user decided on; -1 for none. The window stays open then.
  void Open(int now_world_id, std::function<void(int world_id)> on_decide);

  Ref<Button> _ok_button;
  Ref<SceneObject> _item_base;

 private:
  void Select(int world_id);

  std::vector<Ref<FigureWorldSelectItem>> _item_list;
  int _select_world_id = -1;

  ENGINE_DESCRIBE(FigureWorldSelectDialog, ClosableWindow, _ok_button, _item_base)
};

// Hidden while no figure is photographed alone. Each figure keeps its world, also after the app has ended.
class WorldInfo : public Component {
 public:
  // The action runs after the user has changed the world.
  void SetData(const ZRObj& figure, Action on_world_selected);
  static std::vector<WorldRow> CreateWorldList(const MZRPackageModel& package);
  static std::string GetPackageWorldKey(int package_id);
  // Of a decoration that is taken up again. It may be another figure's: then this one stays in its world.
  void RestoreWorld(const ZRObj& figure, int world_id);

  Ref<Button> _world_select_button;
  Ref<RichText> _world_name_text;
  Ref<FigureWorldSelectDialog> _figure_world_select_dialog;
  Ref<SimpleDialog> _world_change_warning;
  Ref<PhotoDecorationPanel> _photo_decoration_panel;

 private:
  void UpdateUI(int world_id);
  Task ChangeWorld(int world_id);

  int _package_id = -1;
  Action _on_world_selected;
  TaskHandle _change;

  ENGINE_DESCRIBE(WorldInfo, Component, _world_select_button, _world_name_text, _figure_world_select_dialog,
                  _world_change_warning, _photo_decoration_panel)
};

}  // namespace tovrik
