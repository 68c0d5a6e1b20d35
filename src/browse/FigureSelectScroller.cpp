#include "src/browse/FigureSelectScroller.h"

#include "engine/core/ComponentType.h"
#include "src/content/UtilLoader.h"
#include "src/core/ItemParam.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilText.h"
#include "src/net/InventoryItem.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(FigureSelectScroller)
ENGINE_COMPONENT(EditDataScroller2)

void FigureSelectScroller::UpdateItemView(int index, SceneObject& view) {
  ItemSelectScroller::UpdateItemView(index, view);
  const auto row = GetData<FigureSelectScrollerData>(index);
  if (!row) return;
  Util::SetUIText(view, "AllocableNum/Text", std::to_string(row->possession_num));
  Util::SetActive_ObjPath(view, "AllocableNum", row->is_getting);
}

void EditDataScroller2::UpdateItemView(int index, SceneObject& view) {
  PoseSelectScroller::UpdateItemView(index, view);
  const auto row = GetData<DataSelectScrollerData>(index);
  if (!row) return;
  const Ref<SceneObject> keys = view.Find("Lock/Keys");
  keys->SetActive(!row->is_getting && row->needs_release_item_num > 0);
  if (!keys->IsActiveSelf()) return;
  const int owned =
      InventoryItem::OfUser().GetHaveItemNum(ItemType::ReleaseKey, row->release_key_item_id, 0, 0);
  Util::SetUIText(keys, "Text", Util::Format("{0}/{1}", owned, row->needs_release_item_num));
  const auto [icon, is_new] = _release_key_sprite_dic.try_emplace(row->release_key_item_id);
  if (is_new) StartTask(LoadReleaseKeyIcon(row->release_key_item_id));
  keys->Find("Icon")->Get<Image>()->SetSprite(icon->second);
  Util::SetActive_ObjPath(keys, "Icon", static_cast<bool>(icon->second));
}

Task EditDataScroller2::LoadReleaseKeyIcon(int key_item_id) {
  const auto icon = co_await Util::LoadItemSmallIcon_ABFile_Async(ItemType::ReleaseKey, key_item_id);
  if (!icon) co_return;
  _release_key_sprite_dic[key_item_id] = icon;
  RefreshItemView();
}

void EditDataScroller2::Destroy() {
  StopTasks();
  _release_key_sprite_dic.clear();
  PoseSelectScroller::Destroy();
}

}  // namespace tovrik
