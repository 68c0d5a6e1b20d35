/*
 * Turns the user's inventory into rows for the chosen tab, filters and sorts them and hands them
 * to the scroll view. UpdateList does the whole round and runs again on a tab change and after a
 * sale; the setters for filter and order only store their values, so an update has to follow them.
 * A tap opens a detail dialog with a sale, a way to another scene or just a close button, or in
 * lock mode flips a mark on the row. Rows are shared pointers, so the view, the list of changed
 * locks and the sale work on the same objects.
 */
#include "src/economy/items/ItemListManager.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/app/VekApp.h"
#include "src/content/EconomyTables.h"
#include "src/content/ItemTables.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/economy/exchange/ExchangePage.h"
#include "src/economy/items/ItemDetailDialog.h"
#include "src/economy/items/ItemSaleDialog.h"
#include "src/economy/lotra/LotraPage.h"
#include "src/net/InventoryItem.h"

namespace tovrik::ItemSale {

ENGINE_COMPONENT(ItemListManager)

namespace {

// Missions show their points themselves.
bool IsMissionPoint(const ResponseItemData& item) {
  if (item.item_type != ItemType::Point) return false;
  // A point that the table lacks is no mission point; it goes on to the check for a definition in
  // IsListed.
  const auto point = MDataMgr::Instance().GetMPointModelMgr().Find(item.item_id);
  return point && point->point_type == ProjectDefine::PointType::MissionPoint;
}

void LogLeftOut(const ResponseItemData& item, const std::string& reason) {
  VekDbg::LogFormat(reason + " : item_type={0}, item_id={1}, item_id_param1={2}, item_id_param2={3}",
                    {std::to_string(item.item_type), std::to_string(item.item_id),
                     std::to_string(item.item_id_param1), std::to_string(item.item_id_param2)});
}

bool IsListed(const ResponseItemData& item) {
  // Tested first, so mission points are left out without a log line, unlike the two cases below.
  if (IsMissionPoint(item)) return false;
  const bool is_known = MDataMgr::Instance().IsDataExistMTable(item.item_type, item.item_id,
                                                               item.item_id_param1, item.item_id_param2);
  // An item that is both undefined and past its limit logs only the missing definition.
  if (!is_known)
    LogLeftOut(item, "M系テーブルに定義なし");
  else if (item.is_limit_time_over != 0)
    LogLeftOut(item, "所持期限が過ぎている");
  return is_known && item.is_limit_time_over == 0;
}

}  // namespace

// ---- What is listed ---------------------------------------------------------------------------

void ItemListManager::ChangeListType(ItemToggleType type) {
  // Set before UpdateList, which takes the item types and the use of the filter from it.
  _select_item_toggle_type = type;
  // Everybody has figures: only the filter leaves none.
  _no_item_text->SetKey(type == ItemToggleType::Figure ? "条件に合うフィギュアは\nありません。"
                                                       : "ここに並ぶアイテムは、\nまだありません。");
  UpdateList();
}

void ItemListManager::UpdateList() {
  std::vector<Row> rows = CreateRows();
  // Other tabs ignore the stored figure filter, whatever it holds.
  if (_select_item_toggle_type == ItemToggleType::Figure)
    std::erase_if(rows, [this](const Row& row) { return !PassesFilter(*row); });
  SortList(rows);
  // The view hands back its base cell type; the cast relies on its cells being ScrollItem.
  _scroll_view->CreateScrollItem({rows.begin(), rows.end()}, [this](Vek::VekScrollItem& cell) {
    OnItemSelect(static_cast<ScrollItem&>(cell));
  });
}

std::vector<ItemListManager::Row> ItemListManager::CreateRows() const {
  std::vector<Row> rows;
  for (const auto& item :
       InventoryItem::OfUser().GetItemList(ItemTab::Of(_select_item_toggle_type).item_types))
    if (IsListed(*item)) rows.push_back(std::make_shared<ScrollItemModel>(item));
  return rows;
}

// Ownership, brand and text must all pass; within the text one hit is enough.
bool ItemListManager::PassesFilter(const ScrollItemModel& row) const {
  using FigureFilter::FilterHaveType;
  using FigureFilter::InputSearchType;
  const FigureFilter::FigureFilterData& filter = _figure_filter_data;
  const auto have_type = static_cast<FilterHaveType>(filter.filter_have_type);
  // A record may stand for a figure with num 0: Have drops it, Other keeps only such ones.
  const bool is_owned = row._item_data->num > 0;
  if ((have_type == FilterHaveType::Have && !is_owned) || (have_type == FilterHaveType::Other && is_owned))
    return false;
  const ItemCommonData& item = row._item_common_data;
  // -1 stands for no choice of brand and lets each one through.
  if (filter.select_brand_id != -1 && filter.select_brand_id != item.brand_id) return false;
  const MDataMgr& master = MDataMgr::Instance();
  return filter.input_text.empty() ||
         filter.Finds(InputSearchType::Series, master.GetSeriesName(item.series_id)) ||
         filter.Finds(InputSearchType::Title, master.GetTitleName(item.title_id)) ||
         filter.Finds(InputSearchType::Name, item.disp_name) ||
         filter.Finds(InputSearchType::Name, item.code_name);
}

void ItemListManager::SortList(std::vector<Row>& rows) const {
  // Works out each row's key once and sorts pairs of key and sort_order, so that sort_order
  // settles equal keys. The call on rows.front() stands only inside decltype and never runs, so an
  // empty list does no harm.
  const auto sort = [&](const auto& key) {
    using Key = std::pair<std::decay_t<decltype(key(*rows.front()))>, int>;
    std::vector<std::pair<Key, Row>> sorted;
    for (const Row& row : rows) sorted.emplace_back(Key(key(*row), row->_item_common_data.sort_order), row);
    // Down turns the whole pair round, sort_order included. With cost and sort_order (3,2), (3,1),
    // (1,5), Up gives (1,5), (3,1), (3,2) and Down gives (3,2), (3,1), (1,5). Rows with equal
    // pairs keep their inventory order both ways, as the sort is stable.
    if (_sort_data.sort_order == static_cast<int>(Sort::SortOrder::Down))
      std::ranges::stable_sort(sorted, std::greater(), &std::pair<Key, Row>::first);
    else
      std::ranges::stable_sort(sorted, std::less(), &std::pair<Key, Row>::first);
    std::ranges::transform(sorted, rows.begin(), &std::pair<Key, Row>::second);
  };
  switch (static_cast<Sort::SortType>(_sort_data.sort_type)) {
    case Sort::SortType::ReleaseDate:
      return sort([](const ScrollItemModel& row) { return row._item_common_data.release_date; });
    case Sort::SortType::ItemName:
      // The order object is made once and kept in the lambda, not built for each row.
      return sort([order = TextOrder()](const ScrollItemModel& row) {
        return order(row._item_common_data.disp_name);
      });
    case Sort::SortType::Cost:
      return sort([](const ScrollItemModel& row) { return row._item_common_data.cost; });
    case Sort::SortType::GetTime:
      return sort([](const ScrollItemModel& row) { return row._item_data->get_time; });
    default:
      return;  // as the user got them
  }
}

void ItemListManager::OnItemSelect(ScrollItem& cell) {
  if (!_is_lock_mode) return OpenDetailDialog(cell);
  const Row& row = cell.GetData();
  // A second tap takes the row out again, so the list holds only rows whose mark differs from the
  // lock they began with. An unlocked row tapped three times is in, out and in again, with its
  // mark set.
  if (std::erase(_lock_mode_select_item_data_list, row) == 0) _lock_mode_select_item_data_list.push_back(row);
  row->_is_lock_mode_select = !row->_is_lock_mode_select;
  cell.UpdateState();
}

void ItemListManager::ChangeLockMode() {
  _is_lock_mode = !_is_lock_mode;
  // Emptied on the way in and on the way out, so whoever wants the changes must copy them before
  // lock mode ends.
  _lock_mode_select_item_data_list.clear();
  for (const Vek::VekVerticalScrollView::Data& data : _scroll_view->GetScrollIItemDataList()) {
    auto& row = static_cast<ScrollItemModel&>(*data);
    // Comes before item_lock is read, so that the mark starts from the record the row holds after
    // this call.
    row.FollowInventory();
    row._is_lock_mode = _is_lock_mode;
    // On entry the mark equals the present lock and taps flip it from there; on leaving it is
    // cleared.
    row._is_lock_mode_select = _is_lock_mode && row._item_data->item_lock != 0;
  }
  // The loop above changes only the rows, so the cells have to be told to show it.
  for (const Ref<Vek::VekScrollItem>& cell : _scroll_view->GetScrollItemList())
    cell.As<ScrollItem>()->UpdateState();
}

// ---- What is told of an item ------------------------------------------------------------------

void ItemListManager::OpenDetailDialog(ScrollItem& cell) {
  const Row& row = cell.GetData();
  // Done before SetItem, which reads the count and the lock from this row.
  row->FollowInventory();
  cell.UpdateState();
  const bool is_figure = _select_item_toggle_type == ItemToggleType::Figure;
  ItemDetailDialog& dialog = is_figure ? *_figure_detail_dialog : *_item_detail_dialog;
  dialog.SetItem(cell, _select_item_toggle_type);
  if (ItemTab::Of(_select_item_toggle_type).can_sell)
    OpenWithSale(dialog, row);
  else
    OpenWithWayOn(*row->_item_data);
}

void ItemListManager::OpenWithSale(ItemDetailDialog& dialog, const Row& row) {
  dialog.ChangeOkButtonText(GetTextData("売却"));
  // SetItem has already settled whether OK can be pressed; the log gives the three values that
  // decided it.
  if (!dialog._ok_button->IsInteractable())
    VekDbg::LogFormat("change_gold = {0} have_num = {1} item_lock = {2}",
                      {std::to_string(row->_item_common_data.change_gold),
                       std::to_string(row->_item_data->num), std::to_string(row->_item_data->item_lock)});
  // The action holds the row itself, so it stays valid if the list is rebuilt before OK is
  // pressed. After the sale UpdateList makes new rows.
  const Action sell = [this, row] { _item_sale_dialog->OpenDialog(row, [this] { UpdateList(); }); };
  dialog.OpenDialog("", SimpleDialog::SimpleDialogButtonType::Cancel_OK, nullptr, sell, nullptr);
}

// To where points and tickets are spent.
void ItemListManager::OpenWithWayOn(const ResponseItemData& item) {
  using ProjectDefine::PointType;
  using ProjectDefine::TicketType;
  using ButtonType = SimpleDialog::SimpleDialogButtonType;
  const MDataMgr& master = MDataMgr::Instance();
  // Each table is asked only for its own item type, so at most one of point and ticket is set. An
  // id that the table lacks leaves both null and ends at the plain close button.
  const auto point =
      item.item_type == ItemType::Point ? master.GetMPointModelMgr().Find(item.item_id) : nullptr;
  const auto ticket =
      item.item_type == ItemType::Ticket ? master.GetMTicketModelMgr().Find(item.item_id) : nullptr;
  // The inner action copies scene and params, because it runs at the press of OK, when the strings
  // passed in here are gone.
  const auto open = [this](const char* label, const std::string& scene, const std::string& params) {
    _item_detail_dialog->ChangeOkButtonText(GetTextData(label));
    const Action go = [scene, params] { VekApp::Instance().LoadScene(scene, params); };
    _item_detail_dialog->OpenDialog("", ButtonType::Cancel_OK, nullptr, go, nullptr);
  };
  if ((point && (point->point_type == PointType::ZR_Point || point->point_type == PointType::LotraPoint)) ||
      (ticket && ticket->ticket_type == TicketType::Eechange)) {
    MExchangeModelMgr exchanges;
    exchanges.Load();
    // If no exchange takes this item as payment, the page opens with -1 in place of an id.
    const auto row =
        exchanges.FindByPayItem(item.item_type, item.item_id, item.item_id_param1, item.item_id_param2);
    open("交換所へ", "exchange",
         ParamsStr::Write(ExchangePage::Params{.SELECT_EXCHANGE_ID = row ? row->exchange_id : -1}));
  } else if (ticket && ticket->ticket_type == TicketType::Lotra) {
    MLotraModelMgr lotras;
    lotras.Load();
    // Found by the ticket's id alone; here too -1 is passed when nothing fits.
    const auto row = lotras.FindByTicketId(item.item_id);
    open("ロトラへ", "lotra",
         ParamsStr::Write(LotraPage::Params{.SELECT_LOTRA_ID = row ? row->lotra_id : -1}));
  } else {
    // Also reached by points and tickets of the other kinds, which lead nowhere from here.
    _item_detail_dialog->OpenDialog("", ButtonType::Close, nullptr, nullptr, nullptr);
  }
}

}  // namespace tovrik::ItemSale
