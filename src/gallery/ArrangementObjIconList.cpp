/*
 * Fills the strip with one icon for each thing in the room and keeps both in step. Startup takes
 * the page and the room and calls AddIcon for each thing; later taps come back through the two
 * button actions to OnSelect and OnDelete. An icon knows its thing by unique_id alone and looks it
 * up in the room when needed. Startup has to come first, as selecting and removing go through the
 * page and the room it stores.
 */
#include "src/gallery/ArrangementObjIconList.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Image.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/ItemParam.h"
#include "src/core/VekDbg.h"
#include "src/gallery/GalleryItem_ZRDiorama.h"
#include "src/social/PictureFile.h"
#include "src/ui/UtilBinding.h"
#include "src/works/GalleryService.h"

namespace tovrik {

ENGINE_COMPONENT(ArrangementObjIconData)
ENGINE_COMPONENT(ArrangementObjIconList)

void ArrangementObjIconList::Startup(Host<IGallery> page, Ref<GalleryData> room) {
  _gallery = page;
  _gallery_data = room;
  _icon_data_index = 0;
  for (const Ref<GalleryItem>& item : _gallery_data->GetGalleryItemList()) AddIcon(*item, false);
  // Copies are made from the pattern, so it is hidden only once they are there; AddIcon switches
  // each copy on itself, which later ones need.
  _icon_obj->SetActive(false);
}

void ArrangementObjIconList::AddIcon(GalleryItem& item, bool is_select) {
  // A number is not a place in the list and isn't given twice between two Startups: with icons 0,
  // 1 and 2, removing 1 leaves 0 and 2, and the next gets 3. The button actions can therefore hold
  // on to theirs.
  const int index = _icon_data_index++;
  SceneObject& icon = _icon_obj->Copy(_icon_obj_parent);
  icon.SetActive(true);
  auto& data = icon.GetOrAdd<ArrangementObjIconData>();
  data.index = index;
  data.unique_id = item._unique_id;
  // Has to be in the list before SetActiveSelectIcon below, which finds the icon by searching
  // there.
  _icon_data_list.emplace_back(data);

  const Ref<ArrangementObjIconList> self = this;
  Util::SetButtonAct(icon, "", [self, index] { self->OnSelect(index); });
  Util::SetButtonAct(icon, "DelButton", [self, index] { self->OnDelete(index); });
  SetActiveSelectIcon(index, is_select);

  const Ref<SceneObject> picture = icon.Find("Mask/Image");
  const Ref<Image> image = picture ? picture->Get<Image>() : nullptr;
  const bool has_icon = item.IsWallType() || item.IsFloorType() || item.IsStandType();
  if (has_icon) Util::SetUIText(icon, "Cost/Text", std::to_string(item.GetCost()));
  // A diorama shows its own thumbnail from a file, even if it is also of a type with a cost;
  // walls, floors and stands take theirs from the asset bundle. Anything else keeps the pattern's
  // picture.
  if (const auto* diorama = dynamic_cast<GalleryItem_ZRDiorama*>(&item))
    CoroutineHandler::StartStaticCoroutine(
        StartLoadDioramaIcon(image, GalleryService::GetDioramaThumbnailPathForGallery(
                                        _gallery_data->slot_id, diorama->GetModel()->img_file)));
  else if (has_icon)
    CoroutineHandler::StartStaticCoroutine(Util::SetItemIconImageAssetBundle(
        image, ItemType::GalleryObj, item._m_gallery_obj_model->gallery_obj_id));
}

Task ArrangementObjIconList::StartLoadDioramaIcon(Ref<Image> image, std::string file_path) {
  const std::shared_ptr<Texture> picture = co_await ReadPictureFile(file_path);
  // Looked at after the wait, since the icon may have been removed while the file was read.
  if (!image || !picture) co_return;
  image->SetSprite(Sprite::Of(picture));
  Util::SetAspectRatio(image->Owner(), picture);
}

// ---- Which one is selected --------------------------------------------------------------------

Ref<ArrangementObjIconData> ArrangementObjIconList::GetIconData(int index) const {
  const auto found = std::ranges::find_if(
      _icon_data_list, [&](const Ref<ArrangementObjIconData>& icon) { return icon->index == index; });
  return found == _icon_data_list.end() ? nullptr : *found;
}

void ArrangementObjIconList::SetActiveSelectIcon(int index, bool is_active) {
  if (!_gallery || _gallery->IsViewMode()) return;
  const Ref<ArrangementObjIconData> icon = GetIconData(index);
  if (const Ref<SceneObject> mark = icon ? icon->Find("Selected") : nullptr) mark->SetActive(is_active);
}

void ArrangementObjIconList::SetActiveSelectIcon(Ref<GalleryItem> item, bool is_active) {
  if (!_gallery || _gallery->IsViewMode()) return;
  const auto icon = std::ranges::find_if(_icon_data_list, [&](const Ref<ArrangementObjIconData>& each) {
    // Without an item nothing matches, and the call ends in the log entry below.
    return item && each->unique_id == item->_unique_id;
  });
  if (icon != _icon_data_list.end())
    SetActiveSelectIcon((*icon)->index, is_active);
  else
    VekDbg::LogError("icon_data null");
}

void ArrangementObjIconList::CanselSelectIcon() {
  for (const Ref<ArrangementObjIconData>& icon : _icon_data_list) SetActiveSelectIcon(icon->index, false);
}

void ArrangementObjIconList::OnSelect(int index) {
  const Ref<ArrangementObjIconData> icon = GetIconData(index);
  if (!icon) return;
  // Both are read before the selection is cancelled. Tapping the selected thing's icon therefore
  // only deselects it, while tapping another moves the selection there.
  const Ref<GalleryItem> selected = _gallery->GetSelectItem(), item = FindItem(*icon);
  if (selected) _gallery->CancelSelectItem();
  if (selected != item) _gallery->SetSelectItem(item);
}

// ---- Taking away ------------------------------------------------------------------------------

void ArrangementObjIconList::OnDelete(int index) {
  if (!GetIconData(index)) return;
  Remove(index);
  // Recorded after Remove, so that the new state is the room without the thing. Remove itself
  // records and saves nothing.
  _gallery_data->AddUndoData();
  WorkingDataService::Instance().SaveTmpData();
}

void ArrangementObjIconList::Remove(int index) {
  const Ref<ArrangementObjIconData> icon = GetIconData(index);
  if (!icon) return;
  const Ref<GalleryItem> item = FindItem(*icon);
  // Deselected while the thing still exists; the hit areas are then worked out with whatever
  // selection is left.
  if (_gallery->GetSelectItem() == item) _gallery->CancelSelectItem();
  _gallery_data->DeleteGalleryItem(item);
  _gallery_data->UpdateUI_GalleryItemHitArea(_gallery->GetSelectItem());  // it may have been in another's way
  std::erase(_icon_data_list, icon);
  icon->Owner().Destroy();
  _gallery->UpdateCostDisplay(_gallery_data->GetCost());
}

void ArrangementObjIconList::RemoveAll() {
  // The list is emptied before the first icon is destroyed, so nothing finds a half-removed one in
  // it. The numbering goes on until Startup sets it back.
  for (const Ref<ArrangementObjIconData>& icon : std::exchange(_icon_data_list, {}))
    if (icon) icon->Owner().Destroy();
}

}  // namespace tovrik
