// The choice of photo effects and filters, out of those that the user owns.
#pragma once

#include "src/ui/VekVerticalScrollView.h"

namespace engine {
class Button;
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

struct MPhotoEffectModel;
class TabColorButton;

using PhotoEffectRow = std::shared_ptr<const MPhotoEffectModel>;  // none: the photo as it is

struct PhotoEffectItemModel : Vek::VekScrollDataBase {
  PhotoEffectRow m_photo_effect_model;
  bool is_select = false;
};

class PhotoEffectItem : public Vek::VekScrollItem {
 public:
  void OnCreated() override;
  void UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) override;
  void UpdateSelect();
  const std::shared_ptr<PhotoEffectItemModel>& GetData() const { return _data; }

  Ref<RichText> _name_text;
  Ref<Image> _stamp_image;
  Ref<Button> _button;
  Ref<SceneObject> _select_obj;

 private:
  std::shared_ptr<PhotoEffectItemModel> _data;
  TaskHandle _loading;

  ENGINE_DESCRIBE(PhotoEffectItem, VekScrollItem, _name_text, _stamp_image, _button, _select_obj)
};

// A tab for each kind: effects, filters.
class PhotoEffectListView : public Component {
 public:
  // The function gets what was tapped; none when that was the chosen one.
  void SetData(int select_photo_effect_id, std::function<void(const PhotoEffectRow&)> func);
  void SetSelectPhotoEffectId(int id);
  void OnStampTypeButton(int type);

  std::vector<Ref<TabColorButton>> _type_button;
  Ref<Vek::VekVerticalScrollView> _scroll_view;

 private:
  void UpdateList();
  void OnSelectItem(const PhotoEffectItem& item);

  int _select_type = 1;
  int _select_photo_effect_id = -1;
  std::function<void(const PhotoEffectRow&)> _select_func;

  ENGINE_DESCRIBE(PhotoEffectListView, Component, _type_button, _scroll_view)
};

class PhotoEffectManager : public Component {
 public:
  using SelectCallback = std::function<void(const PhotoEffectRow&)>;

  // Runs with false before each choice of the user.
  void SetAddBackupLogAct(std::function<void(bool)> action) { _add_backup_log_act = std::move(action); }
  void OpenListView(SelectCallback on_select, Action on_end);
  void SetSelect(const PhotoEffectRow& row);
  int GetSelectPhotoEffectId() const { return _select_photo_effect_id; }  // -1: none

  Ref<PhotoEffectListView> _photo_effect_list_view;
  Ref<Button> _reset_button;
  Ref<Button> _close_button;

 private:
  void OnSelectItem(const PhotoEffectRow& row);
  void OnCloseButton();

  int _select_photo_effect_id = -1;
  SelectCallback _on_select_callback;
  Action _edit_end_callback;
  std::function<void(bool)> _add_backup_log_act;

  ENGINE_DESCRIBE(PhotoEffectManager, Component, _photo_effect_list_view, _reset_button, _close_button)
};

}  // namespace tovrik
