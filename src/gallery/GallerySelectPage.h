// The user's exhibition rooms, and the way to new ones.
#pragma once

#include "src/app/PageBase.h"
#include "src/gallery/GallerySelectItem.h"
#include "src/ui/ClosableWindow.h"

namespace tovrik {

class CreateDataNameChangeDialog;
class CustomToggle;
class GalleryBaseSelectScroller;

class GalleryDeleteDialog : public ClosableWindow {
 public:
  TaskOf<bool> StartDeleteDialog(std::string gallery_name);
  // Says whether it is gone, until that is closed.
  static Task StartConfirmationDailog(bool is_successful);

  Ref<RichText> _name_text;
  Ref<Button> _ok_btn;

 private:
  bool _is_delete = false;

  ENGINE_DESCRIBE(GalleryDeleteDialog, ClosableWindow, _name_text, _ok_btn)
};

class GallerySelectPage : public PageBase {
 public:
  void StartFrame() override;
  Ref<SceneObject> FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>& params) override;

  Ref<SceneObject> _gallery_select_obj;       // the slots
  Ref<SceneObject> _gallery_base_select_obj;  // what a new room can be
  Ref<CustomToggle> _delete_tgl;
  Ref<SceneObject> _delete_mode_obj;  // seen while rooms can be deleted
  Ref<GallerySelectItem> _base_gallery_select_item;
  Ref<SceneObject> _base_gallery_select_item_parent;
  Ref<GalleryBaseSelectScroller> _gallery_base_select_scroller;
  Ref<GalleryDeleteDialog> _gallery_delete_dialog;
  Ref<CreateDataNameChangeDialog> _gallery_name_change_dialog;

 private:
  static GallerySelectItem::GalleryPtr LoadGalleryData(int slot_id);
  void CreateItemList();
  void SetDeleteMode(bool is_delete_mode);
  void ShowBases(bool is_shown);
  void ShowGalleryBaseSelect();
  void HideGalleryBaseSelect();
  void OnGalleryBaseSelect(const std::string& gallery_base_id) const;
  void OnSelectItem(int slot_id);
  void Open(int slot_id) const;
  GallerySelectItem& GetGallerySelectItem(int slot_id) const;
  // One thing at a time: what is asked for during another is left out.
  void Do(Task (GallerySelectPage::*what)(int slot_id), int slot_id);
  Task StartGalleryNameChangeCoroutine(int slot_id);
  Task DeleteGalleryData(int slot_id);

  std::vector<Ref<GallerySelectItem>> _item_list;
  int _select_slot_id = -1;  // that a room is chosen for
  int _published_slot_id = -1;
  TaskHandle _work;

  ENGINE_DESCRIBE(GallerySelectPage, PageBase, _gallery_select_obj, _gallery_base_select_obj, _delete_tgl,
                  _delete_mode_obj, _base_gallery_select_item, _base_gallery_select_item_parent,
                  _gallery_base_select_scroller, _gallery_delete_dialog, _gallery_name_change_dialog)
};

}  // namespace tovrik
