/*
 * Shows one slot of the list in one of three states: a room, free, or damaged, which means there
 * is a file but no room could be read from it. New data redraws all texts and marks, then starts a
 * task for the picture. That task tries the room's own picture, then those of its dioramas, and at
 * last an icon of its wall or shell. Switching the entry on again restarts a picture that wasn't
 * finished.
 */
#include "src/gallery/GallerySelectItem.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/GalleryTables.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/FilledText.h"
#include "src/core/ItemParam.h"
#include "src/core/VekPath.h"
#include "src/core/util/PlainText.h"
#include "src/core/util/UtilText.h"
#include "src/social/PictureFile.h"
#include "src/ui/UtilBinding.h"
#include "src/works/GalleryService.h"

namespace tovrik {

ENGINE_COMPONENT(GallerySelectItem)

// Loading ends when the list is switched off.
void GallerySelectItem::OnEnabled() {
  if (_gallery_data_model && !_loading.IsCompleted()) ShowGalleryBase();
}

void GallerySelectItem::SetData(int slot_id, GalleryPtr gallery, bool is_published, SlotAction select_act,
                                SlotAction name_change_act) {
  _slot_id = slot_id;
  _is_published = is_published;
  // The buttons keep the slot's number by value, so they have to be set anew whenever the entry
  // gets another slot, as SetData does.
  Util::SetButtonAct(_btn_obj, [slot_id, act = std::move(select_act)] { act(slot_id); });
  Util::SetButtonAct(_name_change_btn, [slot_id, act = std::move(name_change_act)] { act(slot_id); });
  SetGalleryData(std::move(gallery));
}

void GallerySelectItem::SetGalleryData(GalleryPtr gallery) {
  _gallery_data_model = std::move(gallery);
  UpdateUI();
}

bool GallerySelectItem::IsDamaged() const {
  // Asks the disk at each call, so the answer follows a file that is deleted or written meanwhile.
  return !_gallery_data_model && VekPath::FileExists(GalleryService::GetGalleryDataPath(_slot_id));
}

std::string GallerySelectItem::NumberText(int slot_id) {
  return FilledText("No.{0}", {{"{0}", slot_id}})->text;
}

void GallerySelectItem::UpdateUI() {
  const bool is_room = _gallery_data_model != nullptr;
  _available_obj->SetActive(is_room);
  _not_available_obj->SetActive(IsEmptyData());
  _damaged_obj->SetActive(IsDamaged());
  _cost_obj->SetActive(!IsDamaged());
  _edit_date_text->Owner().SetActive(!IsDamaged());
  _name_change_btn->Owner().SetActive(is_room);
  // Hidden at each redraw, so SetDeleteMode has to be called again after new data.
  _delete_warning_obj->SetActive(false);
  _public_icon_obj->SetActive(_is_published && !IsEmptyData());
  _no_text->SetText(NumberText(_slot_id));
  const GalleryDataModel& gallery = is_room ? *_gallery_data_model : GalleryDataModel();
  _cost_text->SetText(is_room ? Util::Format("{0}/{1}", gallery.cost, gallery.max_cost) : "-/-");
  _galley_name_text->SetText(Util::PlainText(gallery.gallery_name));
  _edit_date_text->SetText(is_room ? gallery.edit_date : "----/--/-- --:--");
  ShowGalleryBase();
}

void GallerySelectItem::ShowGalleryBase() {
  const auto interior = _gallery_data_model ? _gallery_data_model->interior_save_data : nullptr;
  const auto base =
      MDataMgr::Instance().GetMGalleryBaseModelMgr().Find(interior ? interior->gallery_base_id : 0);
  _gallery_base_name_text->SetText("");
  // Stopped even if no base is found, or the picture of the room shown before could still arrive
  // here.
  _loading.Stop();
  if (!base) return;
  MDataMgr::Instance().SetText(_gallery_base_name_text, base->disp_name_id);
  // Until it has a picture: the shell's own shows it furnished, as this one isn't, but its walls do.
  std::pair icon(ItemType::GalleryBase, base->gallery_base_id);
  // The last wall with a known id wins: with 12 known and 99 unknown, in this order, the icon
  // stays that of 12. Without any, the shell's icon is used.
  for (const InteriorObjSaveData& part : interior->interior_obj_list)
    if (part.gallery_obj_type == GalleryParam::GalleryObjType::Wall &&
        MDataMgr::Instance().GetMGalleryObjModelMgr().Find(part.gallery_obj_id))
      icon = {ItemType::GalleryObj, part.gallery_obj_id};
  _loading = StartTask(ShowPicture(icon.first, icon.second));
}

Task GallerySelectItem::ShowPicture(int wall_type, int wall_id) {
  // All paths are collected before the first wait, so that the model isn't read again after it,
  // when the entry may hold another one. For two dioramas with usable names there are three paths,
  // and the first that can be read ends the search.
  std::vector<std::string> paths = {
      GalleryService::GetRoomPicturePath(_slot_id, _gallery_data_model->edit_date)};
  // Earlier versions sent a room without it, but with those of its dioramas.
  for (const GalleryItemModel& item : _gallery_data_model->gallery_item_list)
    if (item.zr_diorama_model && VekPath::IsPlainFileName(item.zr_diorama_model->img_file))
      paths.push_back(
          GalleryService::GetDioramaThumbnailPathForGallery(_slot_id, item.zr_diorama_model->img_file));
  for (const std::string& path : paths) {
    const auto picture = co_await ReadPictureFile(path);
    if (!picture) continue;
    _gallery_base_image->SetSprite(Sprite::Of(picture));
    co_return;
  }
  // Reached only when none of the pictures could be read.
  co_await Util::SetItemIconImageAssetBundle(_gallery_base_image, wall_type, wall_id);
}

void GallerySelectItem::SetDeleteMode(bool is_delete_mode) {
  // A damaged slot isn't empty, so unless it is published it can be chosen for deletion, which
  // frees it. Published rooms and free slots can't be chosen, and of these only the published ones
  // show the warning.
  const bool is_kept = _is_published || IsEmptyData();
  _btn_obj->SetInteractable(!is_delete_mode || !is_kept);
  _name_change_btn->SetInteractable(!is_delete_mode || _is_published);
  _delete_warning_obj->SetActive(is_delete_mode && _is_published && !IsEmptyData());
}

}  // namespace tovrik
