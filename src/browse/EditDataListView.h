// The poses and parts of a figure: to be unlocked, renamed, deleted, and taken into the editor.
#pragma once

#include "src/browse/FigureSelectScroller.h"
#include "src/figure/ZRPose.h"

namespace engine {
class Button;
class RichText;
}  // namespace engine

namespace tovrik {

class ConfirmDialog;
class CreateDataNameChangeDialog;
class ReleaseItemAllDialog;
class ShopTagButton;

class EditDataListView : public Component {
 public:
  void OnCreated() override;
  // Begins with the poses that come with the figure.
  void Show(std::shared_ptr<const MZRPackageModel> package);
  void Hide();

  Ref<RichText> _figure_name_text;
  Ref<Button> _release_all_button;
  Ref<ShopTagButton> _preset_tab;
  Ref<ShopTagButton> _user_tab;
  Ref<ShopTagButton> _parts_tab;
  Ref<EditDataScroller2> _scroller;
  Ref<SceneObject> _select_obj;  // what can be done with the chosen one
  Ref<RichText> _select_name_text;
  Ref<Button> _next_button;
  Ref<Button> _rename_button;
  Ref<Button> _delete_button;
  Ref<Button> _release_button;
  Ref<ReleaseItemDialog> _release_item_dialog;
  Ref<ReleaseItemAllDialog> _release_item_all_dialog;
  Ref<ReleaseMissingItmeDialog> _release_missing_item_dialog;
  Ref<CreateDataNameChangeDialog> _name_change_dialog;
  Ref<ConfirmDialog> _confirm_dialog;

 private:
  enum class LIST { PRESET, USER, PARTS };
  using Row = std::shared_ptr<const DataSelectScrollerData>;

  void ShowList(LIST list);
  Scroller::Rows CreateRows() const;
  void Select(const Row& row);
  void LogSelection() const;
  void UpdateButtons();
  void OpenEditor();
  void ReleaseAll();
  // One thing at a time: what is asked for during another is left out.
  void Do(Task (EditDataListView::*what)(Row row), const Row& row);
  Task Rename(Row row);
  // Here only, and tells the user what came of it. None if it couldn't be saved.
  TaskOf<ZRPose::ModelPtr> NameChangePoseData(Row row, std::string name);
  Task Delete(Row row);

  std::shared_ptr<const MZRPackageModel> _package;
  LIST _list = LIST::PRESET;
  Row _select_row;
  TaskHandle _work;

  ENGINE_DESCRIBE(EditDataListView, Component, _figure_name_text, _release_all_button, _preset_tab, _user_tab,
                  _parts_tab, _scroller, _select_obj, _select_name_text, _next_button, _rename_button,
                  _delete_button, _release_button, _release_item_dialog, _release_item_all_dialog,
                  _release_missing_item_dialog, _name_change_dialog, _confirm_dialog)
};

}  // namespace tovrik
