/*
 * Offers what can be placed in a room, saved dioramas as well as gallery objects, and returns the
 * one tapped. Floor or wall decides the kinds, and the kind decides the rows: ShowKinds builds the
 * tabs, ShowList fills the scroller for the selected one. A tap goes through OnSelect, which
 * stores the choice and ends the sheet, and Choose returns it. Rows carry costs and usage counts
 * taken from the room that was passed to Choose.
 */
#include "src/gallery/ItemArrangementManager.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Text.h"
#include "shared/Limits.h"
#include "src/content/MDataMgr.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/core/util/PlainText.h"
#include "src/core/util/UtilText.h"
#include "src/economy/ShopTagButton.h"
#include "src/net/InventoryItem.h"
#include "src/ui/widgets/TabRow.h"
#include "src/works/DioramaSlotService.h"

namespace tovrik {

ENGINE_COMPONENT(ItemArrangementManager)

namespace {

using ElementTab = ItemArrangementManager::ElementTab;

struct Kind {
  ElementTab tab;
  int name_no;                      // of its text
  std::vector<std::string> params;  // that its rows have; dioramas have no rows
};

const std::vector<Kind>& KindsOn(bool is_wall) {
  // The order is that of the tabs, and the first kind is the one shown after a switch between
  // floor and wall. Being static, the lists outlive the references that callers hold.
  static const std::vector<Kind> FLOOR = {
      {ElementTab::Diorama, 11, {}},
      {ElementTab::Base, 12, {"FLOOR", "STAND"}},
      {ElementTab::PlaneDecoration, 13, {"FLOOR", "ITEM"}},
      {ElementTab::PlaneFrameForExhibition, 14, {"FLOOR", "WORKS_FRAME"}}};
  static const std::vector<Kind> WALL = {{ElementTab::WallDecoration, 13, {"WALL", "ITEM"}},
                                         {ElementTab::InstallationPlate, 12, {"WALL", "STAND"}},
                                         {ElementTab::WallFrameForExhibition, 14, {"WALL", "WORKS_FRAME"}}};
  return is_wall ? WALL : FLOOR;
}

}  // namespace

TaskOf<ItemArrangementManager::Choice> ItemArrangementManager::Choose(Ref<GalleryData> room) {
  _gallery_data = room;
  // Stays empty when the sheet is closed without a tap.
  _choice = {};
  Owner().SetActive(true);
  _plane_tab->SetButtonFunc([this] { OnValueChangeByBaseTab(false); });
  _wall_tab->SetButtonFunc([this] { OnValueChangeByBaseTab(true); });
  _item_arrangement_scroller->_item_listener = [this](const Scroller::Row& row) {
    OnSelect(static_cast<const ItemArrangementSelectScrollerData&>(*row));
  };
  _cost_text->SetText(Util::Format("{0}/{1}", room->GetCost(), GALLERY_MAX_COST));
  ShowKinds(false, ElementTab::Diorama);
  co_await Open();
  co_await Until{[this] { return IsEnd(); }};
  co_await Close();
  co_return _choice;
}

void ItemArrangementManager::OnDisabled() {
  _item_arrangement_scroller->Destroy();
}

void ItemArrangementManager::OnSelect(const ItemArrangementSelectScrollerData& row) {
  // The two kinds of row fill different fields: CreateScrollerDataByDiorama sets the path and
  // leaves gallery_obj unset, and for objects it is the other way round.
  _choice = {row.gallery_obj, row.diorama_json_path};
  End();
}

// ---- Tabs -------------------------------------------------------------------------------------

void ItemArrangementManager::OnValueChangeByBaseTab(bool is_wall) {
  ShowKinds(is_wall, KindsOn(is_wall).front().tab);
}

void ItemArrangementManager::ShowKinds(bool is_wall, ElementTab chosen) {
  _plane_tab->SetSelected(!is_wall);
  _wall_tab->SetSelected(is_wall);
  _element_tabs->Begin([this, is_wall] { ShowList(is_wall); });
  for (const Kind& kind : KindsOn(is_wall))
    _element_tabs->AddTab(static_cast<int>(kind.tab),
                          GetTextData("item_arrangement_tab_" + std::to_string(kind.name_no))->text);
  // A tab that is selected already gets its list here; for any other, that is left to Select and
  // the callback given to Begin.
  if (_element_tabs->GetSelectId() == static_cast<int>(chosen)) ShowList(is_wall);
  _element_tabs->Select(static_cast<int>(chosen));
}

void ItemArrangementManager::ShowList(bool is_wall) {
  const auto tab = static_cast<ElementTab>(_element_tabs->GetSelectId());
  // The selected tab must be among the kinds of this side, as its params are read through the
  // result. Dioramas don't use them, since their rows come from saved slots.
  const auto kind = std::ranges::find(KindsOn(is_wall), tab, &Kind::tab);
  const Scroller::Rows rows = tab == ElementTab::Diorama ? CreateScrollerDataByDiorama()
                                                         : CreateScrollerDataByGalleryObj(kind->params);
  _none_obj->SetActive(rows->empty());
  // Many come here first to hang a photo.
  constexpr const char* NO_DIORAMAS =
      "ジオラマを保存すると、ここに並びます。\n写真を飾る額は「壁」の「写真」にあります。";
  _none_obj->Get<RichText>()->SetText(
      GetTextData(tab == ElementTab::Diorama ? NO_DIORAMAS : "置けるものがありません。")->text);
  _item_arrangement_scroller->Startup(Scroller::SCROLL_MODE::vertical, rows);
}

// ---- Rows -------------------------------------------------------------------------------------

namespace {

void Add(ItemArrangementSelectScrollerData row, int room_cost, const Scroller::Rows& rows) {
  row.is_getting = row.possession_count > 0;
  // What is placed comes on top of the room, so nothing is taken off as with interior parts: 90 in
  // the room and 15 for the row are compared as 105.
  row.is_cost_over = room_cost + row.cost > GALLERY_MAX_COST;
  rows->push_back(std::make_shared<ItemArrangementSelectScrollerData>(std::move(row)));
}

}  // namespace

Scroller::Rows ItemArrangementManager::CreateScrollerDataByDiorama() const {
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  const int room_cost = _gallery_data->GetCost();
  for (const ZRDiorama::ModelPtr& diorama : DioramaSlotService::Instance().GetZRDioramaModelList()) {
    ItemArrangementSelectScrollerData row;
    row.key = row.name = diorama->GetUniqueName();
    row.text = Util::PlainText(diorama->name);
    row.image_path = DioramaSlotService::GetThumbnailPath(diorama->slot_num);
    row.load_mode = Scroller::LOAD_MODE::app;
    row.diorama_json_path = DioramaSlotService::GetZRDioramaDataPath(diorama->slot_num);
    row.cost = diorama->GetCost();
    // A saved diorama counts as owned once, so Add always sets is_getting for it.
    row.possession_count = 1;
    // Counted by key, which has to happen before the row is moved away in the next line.
    row.usage_count = _gallery_data->GetGalleryItemCount_forDiorama(row.key);
    Add(std::move(row), room_cost, rows);
  }
  return rows;
}

Scroller::Rows ItemArrangementManager::CreateScrollerDataByGalleryObj(
    const std::vector<std::string>& params) const {
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  const int room_cost = _gallery_data->GetCost();
  const MDataMgr& master = MDataMgr::Instance();
  for (const auto& item : master.GetMGalleryObjModelMgr().GetDataList_byInfoParamIsAllMatch(
           _gallery_data->_gallery_base_id, GalleryParam::GalleryObjType::Item, 1, params)) {
    const int id = item->gallery_obj_id;
    ItemArrangementSelectScrollerData row;
    row.key = row.name = std::to_string(id);
    row.SetText(master.GetTextData(item->disp_name_id));
    row.SetItemIcon(ItemType::GalleryObj, id);
    row.gallery_obj = item;
    row.cost = item->cost;
    // Objects the user has none of stay in the list: a count of 0 only makes Add leave is_getting
    // false.
    row.possession_count = InventoryItem::OfUser().GetHaveItemNum(ItemType::GalleryObj, id, 0, 0);
    // Usage is counted in this room alone, and it isn't subtracted from the possession count here.
    row.usage_count = _gallery_data->GetGalleryItemCount_forGalleryObjId(id);
    Add(std::move(row), room_cost, rows);
  }
  return rows;
}

}  // namespace tovrik
