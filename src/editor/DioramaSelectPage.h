// The user's saved dioramas, and the way to new ones.
#pragma once

#include "src/app/PageBase.h"
#include "src/figure/ZRDiorama.h"
#include "src/ui/Scroller.h"

namespace engine {
class Button;
class RichText;
}  // namespace engine

namespace tovrik {

class ClosableWindow;
class ConfirmDialog;
class CreateDataNameChangeDialog;

struct DioramaSelectScrollerData : ScrollerData {
  int slot_num = -1;
  int cost = 0;
  int world_id = -1;
};

// A cell has "World", "Cost/Text" and the button "More" beside its picture and name.
class DioramaSelectScroller : public Scroller {
 public:
  void UpdateItemView(int index, SceneObject& view) override;

  std::function<void(const Row& row)> _more_listener;

 private:
  ENGINE_DESCRIBE(DioramaSelectScroller, Scroller)
};

class DioramaSelectPage : public PageBase {
 public:
  void OnPlayBgm() override;
  void StartFrame() override;
  Ref<SceneObject> FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>& params) override;
  Task PreEndFrame() override;

  // What the device must have left for a new diorama.
  inline static int64_t NeededSpaceMB = 50;

  Ref<DioramaSelectScroller> _list;
  Ref<SceneObject> _no_diorama_obj;
  Ref<Button> _create_button;
  Ref<ClosableWindow> _menu;  // of one diorama
  Ref<RichText> _menu_name;
  Ref<Button> _rename_button;
  Ref<Button> _delete_button;
  Ref<ConfirmDialog> _confirm_dialog;
  Ref<ConfirmDialog> _delete_dialog;
  Ref<CreateDataNameChangeDialog> _name_change_dialog;

 private:
  void ReadDioramas();
  void ShowDioramas();
  // One thing at a time: what is asked for during another is left out.
  void Do(Task (DioramaSelectPage::*what)(int slot_num), int slot_num);
  void Create();
  void OpenMenu(const Scroller::Row& row);
  Task Open(int slot_num);
  Task Rename(int slot_num);
  Task Delete(int slot_num);
  // As it is now on the device; none after telling the user that it can't be read.
  ZRDiorama::ModelPtr Load(int slot_num);
  TaskOf<bool> AskToOpenWithout(std::vector<MissingZRObjData> missing);

  TaskHandle _work;
  bool _is_leaving = false;

  ENGINE_DESCRIBE(DioramaSelectPage, PageBase, _list, _no_diorama_obj, _create_button, _menu, _menu_name,
                  _rename_button, _delete_button, _confirm_dialog, _delete_dialog, _name_change_dialog)
};

}  // namespace tovrik
