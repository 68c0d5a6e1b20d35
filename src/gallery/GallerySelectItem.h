// One of the user's slots for exhibition rooms, in the list of them.
#pragma once

#include "src/core/Common.h"
#include "src/works/GalleryDataModel.h"

namespace engine {
class Button;
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

class GallerySelectItem : public Component {
 public:
  using GalleryPtr = std::shared_ptr<GalleryDataModel>;
  using SlotAction = std::function<void(int slot_id)>;

  void OnEnabled() override;
  // No room: the slot is free, or what is in it can't be read.
  void SetData(int slot_id, GalleryPtr gallery, bool is_published, SlotAction select_act,
               SlotAction name_change_act);
  void SetGalleryData(GalleryPtr gallery);
  void SetDeleteMode(bool is_delete_mode);

  const GalleryPtr& GetGalleryData() const { return _gallery_data_model; }
  bool IsPublished() const { return _is_published; }
  bool IsDamaged() const;
  bool IsEmptyData() const { return !_gallery_data_model && !IsDamaged(); }
  static std::string NumberText(int slot_id);

  Ref<Button> _btn_obj;
  Ref<Button> _name_change_btn;
  Ref<SceneObject> _available_obj;
  Ref<SceneObject> _not_available_obj;
  Ref<SceneObject> _damaged_obj;
  Ref<SceneObject> _cost_obj;
  Ref<SceneObject> _public_icon_obj;
  Ref<SceneObject> _delete_warning_obj;  // why it can't be deleted
  Ref<Image> _gallery_base_image;
  Ref<RichText> _no_text;
  Ref<RichText> _cost_text;
  Ref<RichText> _galley_name_text;
  Ref<RichText> _gallery_base_name_text;
  Ref<RichText> _edit_date_text;

  // ---- No screen calls these ----
  int GetSlotId() const { return _slot_id; }

 private:
  void UpdateUI();
  void ShowGalleryBase();
  Task ShowPicture(int wall_type, int wall_id);

  GalleryPtr _gallery_data_model;
  int _slot_id = -1;
  bool _is_published = false;
  TaskHandle _loading;  // of the picture

  ENGINE_DESCRIBE(GallerySelectItem, Component, _btn_obj, _name_change_btn, _available_obj,
                  _not_available_obj, _damaged_obj, _cost_obj, _public_icon_obj, _delete_warning_obj,
                  _gallery_base_image, _no_text, _cost_text, _galley_name_text, _gallery_base_name_text,
                  _edit_date_text)
};

}  // namespace tovrik
