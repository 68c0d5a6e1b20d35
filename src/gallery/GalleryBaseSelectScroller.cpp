/*
 * Lists the rooms' bases for choosing and marks those the user doesn't have. CreateRows turns the
 * master table into rows, UpdateItemView shows a row, and OnItemObjClicked passes a tap on to the
 * base class only for an owned one.
 */
#include "src/gallery/GalleryBaseSelectScroller.h"

#include "engine/core/ComponentType.h"
#include "src/content/GalleryTables.h"
#include "src/content/MDataMgr.h"
#include "src/core/AppRoot.h"
#include "src/core/ItemParam.h"
#include "src/core/util/UtilObject.h"
#include "src/economy/WhereToGet.h"
#include "src/net/InventoryItem.h"

namespace tovrik {

ENGINE_COMPONENT(GalleryBaseSelectScroller)

Scroller::Rows GalleryBaseSelectScroller::CreateRows() {
  const MDataMgr& master = MDataMgr::Instance();
  const auto rows = std::make_shared<std::vector<Row>>();
  for (const auto& base : master.GetMGalleryBaseModelMgr().GetList()) {
    const auto row = std::make_shared<GalleryBaseSelectScrollerData>();
    row->m_gallery_base_model = base;
    row->key = row->name = std::to_string(base->gallery_base_id);
    row->SetText(master.GetTextData(base->disp_name_id));
    row->SetItemIcon(ItemType::GalleryBase, base->gallery_base_id);
    row->cost = base->cost;
    // Looked up once per row; a base obtained later shows as owned after the rows are created
    // again.
    row->is_getting = InventoryItem::OfUser().IsHaveItem(ItemType::GalleryBase, base->gallery_base_id, 0, 0);
    rows->push_back(row);
  }
  return rows;
}

void GalleryBaseSelectScroller::UpdateItemView(int index, SceneObject& view) {
  ItemSelectScroller::UpdateItemView(index, view);
  // Set both ways, so a view that showed another row before doesn't keep its mark.
  if (const auto row = GetData<GalleryBaseSelectScrollerData>(index))
    Util::SetActive_ObjPath(view, "NotPossessed", !row->is_getting);
}

void GalleryBaseSelectScroller::OnItemObjClicked(SceneObject& view, const std::string& key) {
  // The row is found by the view's index; key is only handed on.
  const auto row = GetData<GalleryBaseSelectScrollerData>(view.Get<ViewData>()->index);
  if (!row) return;
  if (row->is_getting) return ItemSelectScroller::OnItemObjClicked(view, key);
  // Nothing is chosen here; the popup tells about the missing base instead.
  AppRoot::Get().ShowInfoPopup(
      GetNoticeOfMissingItem(ItemType::GalleryBase, row->m_gallery_base_model->gallery_base_id));
}

}  // namespace tovrik
