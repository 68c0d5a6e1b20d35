/*
 * Builds one row a world from the master tables and the user's inventory, filters and sorts the
 * rows, and hands them to the scroll view, which shows them in WorldSelectItem cells. A new filter
 * or order runs CretaeScrollItem again, which makes new row objects and drops the choice. The
 * choice is kept twice, as _select_row in the list and as _is_selected in the row, and Select
 * keeps the two in step. SetData has to come before the first tap, as OnItemSelect calls the
 * function stored there without a check.
 */
#include "src/browse/WorldSelectListView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/content/FigureTables.h"
#include "src/content/ItemTables.h"
#include "src/content/MDataMgr.h"
#include "src/content/TextTables.h"
#include "src/content/UtilLoader.h"
#include "src/core/ItemParam.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/UtilBinding.h"
#include "src/works/DioramaSlotService.h"

namespace tovrik {

ENGINE_COMPONENT(WorldSelectItem)
ENGINE_COMPONENT(WorldSelectListView)

namespace {

// Of each item that the user owns. One without a released row counts nowhere.
std::vector<int> TitlesOfOwned(int item_type) {
  const MDataMgr& master = MDataMgr::Instance();
  std::vector<int> titles;
  const auto add = [&titles](const auto& row) {
    if (row) titles.push_back(row->title_id);
  };
  const auto* items = UserData::Instance().IDataMgr().IItemMgr().inventory_item.GetItemList(item_type);
  // No list for this type counts as nothing owned.
  if (items == nullptr) return titles;
  for (const auto& item : *items) {
    // An entry with 5 pieces adds its title once, as one with 1 piece does. Two different items of
    // title 7 add 7 twice, and both are counted later.
    if (item->num <= 0) continue;
    // Stamps are looked up in a table of their own, the other types asked for here in the package
    // table.
    if (item_type == ItemType::Stamp)
      add(master.GetMStampModelMgr().Find(item->item_id));
    else
      add(master.GetMZRPackageModelMgr().GetFindData(item->item_id));
  }
  return titles;
}

}  // namespace

// ---- A row ------------------------------------------------------------------------------------

void WorldSelectItem::OnCreated() {
  Util::SetButtonAct(_button, [this] {
    if (_onSelectItemFunc) _onSelectItemFunc(*this);
  });
}

void WorldSelectItem::UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) {
  VekScrollItem::UpdateItemData(data);
  // The cast holds because WorldSelectListView gives its scroll view rows of this type only.
  _data = std::static_pointer_cast<WorldScrollItemModel>(data);
  // A cell is used for one row after another. The former picture's loading is stopped, or it could
  // still end later and put the wrong world's picture here.
  _loading.Stop();
  _loading = StartTask(Util::SetWorldThumbnailImage(_world_thumbnail_image, _data->_model->world_id));
  MDataMgr::Instance().SetText(_name_text, _data->_model->disp_name_id);
  for (const auto& [label, number] : {std::pair(_create_dioramanum_num_text, _data->_create_diorama_num),
                                      {_have_figure_num_text, _data->_have_figure_num},
                                      {_have_diorama_base_num_text, _data->_have_diorama_base_num},
                                      {_have_diorama_parts_num_text, _data->_have_diorama_parts_num},
                                      {_have_stamp_num_text, _data->_have_stamp_num}})
    label->SetText(std::to_string(number));
  // The cell may still show the mark of the row it had before.
  UpdateSelected();
}

// ---- The list ---------------------------------------------------------------------------------

void WorldSelectListView::SetData(FigureFilter::FigureFilterData filter, Sort::SortData sort,
                                  std::function<void(const Row&)> select_world_func) {
  _figure_filter_data = std::move(filter);
  _sort_data = sort;
  _select_world_func = std::move(select_world_func);
  // Comes after the filter and the order are stored, as it reads both.
  CretaeScrollItem();
  if (VekApp::Instance().IsTutorialPlaying()) _scroll_view->SetScrollActive(false);
}

void WorldSelectListView::SetFigureFilterData(FigureFilter::FigureFilterData filter) {
  _figure_filter_data = std::move(filter);
  CretaeScrollItem();
}

void WorldSelectListView::SetSortData(Sort::SortData sort) {
  _sort_data = sort;
  CretaeScrollItem();
}

void WorldSelectListView::CretaeScrollItem() {
  // The rows are replaced, so the chosen one is let go. The page isn't told: it closes its info
  // view itself after it has set a filter or an order.
  _select_row = nullptr;
  std::vector<Row> rows = CreateRows();
  std::erase_if(rows, [this](const Row& row) { return !CheckInputText(*row); });
  SortList(rows);
  _scroll_view->CreateScrollItem({rows.begin(), rows.end()}, [this](Vek::VekScrollItem& item) {
    OnItemSelect(static_cast<WorldSelectItem&>(item));
  });
}

std::vector<WorldSelectListView::Row> WorldSelectListView::CreateRows() const {
  const MDataMgr& master = MDataMgr::Instance();
  const auto worlds = master.GetMWorldModelMgr().GetAllData();
  const auto count_dioramas = [](const auto& world) {
    return DioramaSlotService::Instance().GetDioramaCntAppropriateInWorld(world->world_id);
  };
  // Taken once before the loop, so that the inventory isn't walked again for each world.
  const std::vector<int> figures = TitlesOfOwned(ItemType::Figure);
  const std::vector<int> bases = TitlesOfOwned(ItemType::Diorama);
  const std::vector<int> parts = TitlesOfOwned(ItemType::DioramaParts);
  const std::vector<int> stamps = TitlesOfOwned(ItemType::Stamp);

  std::vector<Row> rows;
  for (const auto& world : worlds) {
    if (world->world_id == ProjectDefine::DebugAllWorldId) continue;
    // Counts entries, not different titles: with 7, 7, 9 and a world that contains only 7, the
    // result is 2.
    const auto count_in = [&world](const std::vector<int>& titles) {
      return static_cast<int>(
          std::ranges::count_if(titles, [&](int title_id) { return world->Contains(title_id, true); }));
    };
    const auto row = std::make_shared<WorldScrollItemModel>();
    row->_item_unique_id = world->world_id;
    row->_model = world;
    // Kept as text for the search in CheckInputText; the cell sets its own label from the id.
    row->_disp_name = master.GetTextString(world->disp_name_id);
    row->_have_figure_num = count_in(figures);
    row->_have_diorama_base_num = count_in(bases);
    row->_have_diorama_parts_num = count_in(parts);
    row->_have_stamp_num = count_in(stamps);
    row->_create_diorama_num = count_dioramas(world);
    // A world of all titles shows the sum over the whole table instead of its own count. The sum
    // runs over `worlds`, not over the rows, so the world skipped above is in it too: 2, 0 and 3
    // give 5.
    if (world->IsAllTitle()) {
      row->_create_diorama_num = 0;
      for (const auto& any : worlds) row->_create_diorama_num += count_dioramas(any);
    }
    rows.push_back(row);
  }
  return rows;
}

bool WorldSelectListView::CheckInputText(const WorldScrollItemModel& row) const {
  using FigureFilter::InputSearchType;
  const FigureFilter::FigureFilterData& filter = _figure_filter_data;
  // An empty text lets every row through. Otherwise the world's name or the name of one of its
  // titles is enough, and the titles are only looked up when the world's name doesn't match.
  return filter.input_text.empty() || filter.Finds(InputSearchType::World, row._disp_name) ||
         std::ranges::any_of(row._model->GetEntryTitleIdList(), [&](int title_id) {
           return filter.Finds(InputSearchType::Title, MDataMgr::Instance().GetTitleName(title_id));
         });
}

void WorldSelectListView::SortList(std::vector<Row>& rows) const {
  const auto sort = [&](const std::function<int(const WorldScrollItemModel&)>& key) {
    std::ranges::stable_sort(rows, {}, [&](const Row& row) {
      // The world id decides between equal keys. Downwards both numbers are negated, so the result
      // is the exact reverse: worlds 3 and 5 with 4 items each come as (4, 3), (4, 5) upwards, and
      // as (-4, -5), (-4, -3) downwards, with 5 first.
      const std::pair keys(key(*row), row->_model->world_id);
      return _sort_data.sort_order == static_cast<int>(Sort::SortOrder::Down)
                 ? std::pair(-keys.first, -keys.second)
                 : keys;
    });
  };
  switch (static_cast<Sort::SortType>(_sort_data.sort_type)) {
    case Sort::SortType::ReleaseDate:
      return sort([](const auto& row) { return row._model->sort_order; });
    case Sort::SortType::HaveItemNum:
      return sort(&WorldScrollItemModel::GetTotalHaveItemNum);
    case Sort::SortType::CreateDioramaNum:
      return sort(&WorldScrollItemModel::_create_diorama_num);
    default:
      return;  // in the order of the table
  }
}

void WorldSelectListView::OnItemSelect(const WorldSelectItem& item) {
  // A tap on the chosen row clears the choice. Select runs first, so that the function below is
  // given the new state, null included.
  Select(item.GetData() == _select_row ? nullptr : item.GetData());
  _select_world_func(_select_row);
}

void WorldSelectListView::Select(const Row& row) {
  if (_select_row) _select_row->_is_selected = false;
  if (row) row->_is_selected = true;
  _select_row = row;
  // Only the cells that exist now are renewed. A cell that gets the row later reads the flag in
  // UpdateItemData.
  for (const Ref<Vek::VekScrollItem>& item : _scroll_view->GetScrollItemList())
    item.As<WorldSelectItem>()->UpdateSelected();
}

Ref<SceneObject> WorldSelectListView::FindWorldSelectListItemObj(const std::string& world_id) const {
  // Scrolling stops even when no cell is found below.
  _scroll_view->SetScrollActive(false);
  for (const Ref<Vek::VekScrollItem>& item : _scroll_view->GetScrollItemList()) {
    const Ref<WorldSelectItem> cell = item.As<WorldSelectItem>();
    if (cell->Owner().IsActive() && cell->GetData() &&
        std::to_string(cell->GetData()->_model->world_id) == world_id)
      return cell->Owner();
  }
  return nullptr;
}

void WorldSelectListView::SetBottom(float height) {
  // Has to come before the height is read, as it changes the room that the list has.
  Owner().Rect().SetOffsetMin({Owner().Rect().OffsetMin().x, height});
  if (!_select_row) return;
  const float room = Owner().Rect().Height();
  const float hidden = _scroll_view->GetContent()->Rect().Height() - room;
  const float line = _scroll_view->_base_item->Owner().Rect().Height() + _scroll_view->_spacing.y;
  const float top = static_cast<float>(_select_row->_item_index) * line;
  // Everything fits, so there is nowhere to scroll to, and the division below would be by zero.
  if (hidden <= 0) return;
  // The scroll position is 1 at the top and 0 at the bottom; `place` is the distance from the top.
  const float place = (1 - _scroll_view->GetScrollPosition()) * hidden;
  const float end = top + line + _scroll_view->_padding.Top - room;
  // The row is in sight while `place` lies between `end` and `top`. With lines of 100, no padding,
  // a room of 300 and index 5, top is 500 and end 300, so a list at 0 moves to 300. The inner min
  // keeps the lower bound from passing the upper one when a line is higher than the room.
  const float seen = std::clamp(place, std::min(end, top), top);
  if (seen != place) _scroll_view->SetScrollPosition(1 - std::clamp(seen / hidden, 0.0f, 1.0f));
}

}  // namespace tovrik
