/*
 * Fills and finds cells in lists of things that have a cost and may be locked. SetPackage turns a
 * master entry into a row, and UpdateItemView puts that row on a cell. The searches go the other
 * way, from a row's name to the cell now showing it.
 */
#include "src/browse/ItemSelectScroller.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "src/content/FigureTables.h"
#include "src/content/MDataMgr.h"
#include "src/core/util/UtilObject.h"
#include "src/net/InventoryItem.h"
#include "src/ui/ControlSound.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ItemSelectScroller)

void ItemSelectScrollerData::SetPackage(const MZRPackageModel& package) {
  key = name = package.name;
  SetText(MDataMgr::Instance().GetTextData(package.disp_name_id));
  SetItemIcon(MDataMgr::GetItemTypeForZRType(static_cast<int>(package.zr_type)), package.id);
  cost = package.cost;
  // Ownership is read here and kept in the row; after the user obtains the thing, the row must be
  // set again to lose its lock.
  is_getting = InventoryItem::OfUser().IsHaveItem(package.zr_type, package.id, 0, 0);
}

Ref<SceneObject> ItemSelectScroller::FindItemView(const std::string& name) const {
  for (const Ref<SceneObject>& view : _item_views) {
    // The cell knows only its index; the name is in the row behind it.
    const auto row = GetData<ItemSelectScrollerData>(view->Get<ViewData>()->index);
    // Inactive cells are passed over even if their row has the name.
    if (view->IsActiveSelf() && row && row->name == name) return view;
  }
  return nullptr;
}

Ref<SceneObject> ItemSelectScroller::HoldItemView(const std::string& name) const {
  const Ref<ScrollView> view = Get<ScrollView>();
  // Scrolling stops on both axes before the search, and stays off even if no cell is found.
  view->_horizontal = view->_vertical = false;
  return FindItemView(name);
}

void ItemSelectScroller::UpdateItemView(int index, SceneObject& view) {
  Scroller_SelectingActive::UpdateItemView(index, view);
  const auto row = GetData<ItemSelectScrollerData>(index);
  if (!row) return;
  Util::SetUIText(view, "Cost/Text", std::to_string(row->cost));
  Util::SetActive_ObjPath(view, "Lock", !row->is_getting);
  ControlSound::Set({view.Get<Button>()}, DEFAULT_SE::OK);
}

}  // namespace tovrik
