/*
 * Shows a long list through a pool of cells, a line more than fits in view, which are moved and
 * refilled as it scrolls. Set-up measures the content, hooks the scroll event and makes the cells.
 * After that a scroll position becomes a start line, RecycleViews lists the rows from there, and
 * ShowRows deals them out to cells. The ViewData on a cell holds its row index, picture paths and
 * loading task, and decides whether a refill or a load is needed. Page mode adds snapping after a
 * release, and the selecting variant marks the cells of chosen keys.
 */
#include "src/ui/Scroller.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Work.h"
#include "engine/graphics/Renderer.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "src/content/UtilLoader.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/ui/MatchViews.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/TextScroll.h"

namespace tovrik {

using ScrollerViewData = Scroller::ViewData;
ENGINE_COMPONENT(ScrollerViewData)
ENGINE_COMPONENT(Scroller)
ENGINE_COMPONENT(Scroller_SelectingActive)

namespace {

constexpr float SNAP_SPEED = 20;  // units a second; a faster list isn't snapped

// None, without reading it, when the reader has gone meanwhile.
TaskOf<std::shared_ptr<Texture>> ReadPicture(std::string path, std::weak_ptr<const bool> reader) {
  return Work([path = std::move(path), reader = std::move(reader)] {
    return reader.expired() ? nullptr : Texture::FromFile(path);
  });
}

}  // namespace

// Null data leaves the text and font as they were.
void ScrollerData::SetText(const std::shared_ptr<LocalizationTextData>& data) {
  if (!data) return;
  text = data->text;
  text_font_name = data->font_name;
}

// LoadThumbnail takes the picture image_path out of the bundle assets_path, which it does in asset
// mode alone, so the three fields are set together.
void ScrollerData::SetItemIcon(int item_type, int item_id, int param1, int param2) {
  const std::string icon = Util::CreateItemIconName(item_type, item_id, param1, param2);
  assets_path = VekPath::GetABPath_ItemIcon(icon);
  image_path = VekPath::GetABResourcesPath("item_icon/" + icon + ".png");
  load_mode = Scroller::LOAD_MODE::asset;
}

// ---- Set-up ---------------------------------------------------------------------------------

void Scroller::Startup(SCROLL_MODE mode, Rows scroller_data_list, bool is_page_scroll) {
  // The rows must be in place first, since Initialized counts them to size the content and the
  // pool.
  _scroller_data_list = std::move(scroller_data_list);
  Initialized(mode, is_page_scroll);
}

void Scroller::Initialized(SCROLL_MODE mode, bool is_page_scroll) {
  _mode = mode;
  _is_page_scroll = is_page_scroll;
  // Comes before CountColumns, which divides by the cell size measured here. Further down,
  // SetupScrollItem has to precede CreateViewObj, because it works out how many cells are to be
  // made.
  FindParts();
  if (_fills_width) CountColumns();  // its width may have changed while it was hidden
  ResetPosition();
  if (!_item_views.empty()) Destroy();
  _coroutine.Stop();
  SetupScrollItem();
  CreateViewObj();
}

void Scroller::FindParts() {
  _scroll_rect = Get<ScrollView>();
  _viewport_obj = Find("Viewport");
  _content_area_obj = _viewport_obj ? _viewport_obj->Find("Content") : Find("Content");
  const auto find_bar = [this](const char* name) {
    const Ref<SceneObject> bar = Find(name);
    return bar ? bar->Get<ScrollBar>() : nullptr;
  };
  _scrollbar_horaizontal = find_bar("Scrollbar Horizontal");
  _scrollbar_vertical = find_bar("Scrollbar Vertical");
  // A template that is already set wins over the child "BaseObj". Its size counts as the size of
  // all cells; without a template the former size stays.
  if (!_base_item_obj) _base_item_obj = _content_area_obj->Find("BaseObj");
  if (_base_item_obj) _item_size = _base_item_obj->Rect().Size();
}

void Scroller::ResetPosition() {
  _scroll_rect->StopMovement();
  _content_area_obj->Rect().SetAnchoredPosition(Vec2(0));
  if (_scrollbar_horaizontal) _scrollbar_horaizontal->SetValue(0);
  // Vertical positions are counted from the bottom, so 1 is the top. That is why the vertical
  // cases elsewhere work with 1 - y.
  if (_scrollbar_vertical) _scrollbar_vertical->SetValue(1);
}

void Scroller::SetupContent(float length) {
  const bool is_vertical = IsVerticalScrollMode();
  // OnFrame compares the present size with these two to see whether the list must be laid out
  // again.
  _laid_out_width = Owner().Rect().Width();
  _laid_out_length = GetListLength();
  _scroll_rect->StopMovement();
  // SetupScrollItem adds a handler after each call, so the old one has to go, or a scroll would be
  // handled several times.
  _scroll_rect->Changed().RemoveAll();
  _scroll_rect->_vertical = is_vertical;
  _scroll_rect->_horizontal = !is_vertical;
  _scroll_rect->_horizontal_bar_visibility = is_vertical ? BarVisibility::HideAndWiden : BarVisibility::Hide;
  _scroll_rect->_vertical_bar_visibility = is_vertical ? BarVisibility::Hide : BarVisibility::HideAndWiden;
  UiRect& content = _content_area_obj->Rect();
  content.SetPivot({0, 1});
  // A vertical list hangs from the top edge and stretches across the width, a horizontal one
  // starts at the left edge and stretches over the height. So a length is set for the main axis
  // alone.
  content.SetAnchors({0, is_vertical ? 1 : 0}, {is_vertical ? 1 : 0, 1});
  content.SetAnchoredPosition(Vec2(0));
  content.SetSize(MainAxis(), length);
}

void Scroller::SetupScrollItem() {
  _total_item_count = GetScrollerDataCount();
  if (IsVerticalScrollMode()) {
    _max_row_count = LinesFor(_total_item_count);
    // The last line has no gap after it, hence the one taken off: 3 lines of 100 with gaps of 10
    // and paddings of 5 give 10 + 330 - 10 = 330.
    _content_area_height = _padding_top + _padding_bottom +
                           static_cast<float>(_max_row_count) * (_item_size.y + _space_vertical) -
                           _space_vertical;
    SetupContent(_content_area_height);
    _scroll_rect->Changed().Add([this](Vec2 position) { UpdateItemListForVertical(position); });
  } else {
    _max_column_count = LinesFor(_total_item_count);
    _content_area_width = _padding_left + _padding_right +
                          static_cast<float>(_max_column_count) * (_item_size.x + _space_horizontal) -
                          _space_horizontal;
    SetupContent(_content_area_width);
    _scroll_rect->Changed().Add([this](Vec2 position) { UpdateItemListForHoraizontal(position); });
  }
  // One line more than can be seen.
  const float length = GetListLength() + (IsVerticalScrollMode() ? SeenBelow(_viewport_obj) : 0);
  // Rounded up, so that a line partly in view counts. A length of 450 with a pitch of 110 gives 5
  // lines; with 3 cells in a line the pool is then 3 + 15 = 18 cells, which leaves a spare line
  // while lines are cut off at both ends.
  const int lines = static_cast<int>(std::ceil(length / LinePitch()));
  _max_valiable_item_count = CellsInLine() + CellsInLine() * lines;
  VekDbg::Log("_max_valiable_item_count 1 : " + std::to_string(_max_valiable_item_count));
  // There are never more cells than rows. When the rows all have a cell, GetStartIndex stays at 0
  // and nothing is recycled.
  _max_valiable_item_count = std::clamp(_max_valiable_item_count, 0, GetScrollerDataCount());
  VekDbg::Log("_max_valiable_item_count 2 : " + std::to_string(_max_valiable_item_count));
}

void Scroller::LoadPlaceholder() {
  // Once loaded it is kept. LoadThumbnail falls back on it when a picture isn't in the resources.
  if (_temp_texture) return;
  constexpr const char* PATH = "TestThumbnail/Artwork_bd76e352";
  const bool is_there = Resources::Exists(PATH, AssetType::Of(typeid(Texture)));
  _temp_texture = is_there ? Resources::Load<Texture>(PATH) : Texture::Black();
  VekDbg::Log("LoadTempThumbnail() : " + _temp_texture->Name());
}

// A template that has these parts already keeps its own. UpdateItemView uses both without a check,
// so a cell must pass through here before it joins the pool.
void Scroller::AddCellParts(SceneObject& cell) {
  cell.GetOrAdd<Button>();
  cell.GetOrAdd<ViewData>();
}

void Scroller::CreateViewObj() {
  LoadPlaceholder();
  if (!_base_item_obj) return;
  // This only tops the pool up. Cells that ChangeScrollerData has kept stay in it, along with
  // their pictures.
  while (static_cast<int>(_item_views.size()) < _max_valiable_item_count) {
    SceneObject& view = _base_item_obj->Copy(_content_area_obj);
    AddCellParts(view);
    _item_views.push_back(view);
  }
  // No row has the index -1, so ShowRows treats these cells as free and fills them again, even
  // where a row's index is the same as before but its contents have changed.
  for (const Ref<SceneObject>& view : _item_views) view->Get<ViewData>()->index = -1;
  _rendered_start_row_index = _rendered_start_column_index = 0;
  RefreshViewObj();
  _base_item_obj->SetActive(false);
}

// Lays the list out again for changed rows or another mode. With is_init the cells and recent
// pictures are thrown away; without it the cells stay, and those whose picture is still right need
// no new load. The content goes back to its start in both cases. The parts aren't looked up here,
// so FindParts must have run earlier.
void Scroller::ChangeScrollerData(bool is_init, SCROLL_MODE mode, bool is_page_scroll) {
  _mode = mode;
  _is_page_scroll = is_page_scroll;
  if (_fills_width) CountColumns();
  _coroutine.Stop();
  if (is_init) {
    if (!_item_views.empty()) Destroy();
    ResetPosition();
  }
  SetupScrollItem();
  CreateViewObj();
}

// Loading ends when the list is switched off.
void Scroller::OnEnabled() {
  // Must come before the refresh, which would otherwise find the paths unchanged and leave the
  // placeholders standing.
  for (const Ref<SceneObject>& view : _item_views) ForgetUnfinished(*view);
  RefreshItemView();
}

// BeginLoading hides the image and ShowThumbnail shows it again, so a hidden one means that no
// picture arrived. With the path cleared, the cell no longer matches a row that has a picture, and
// the next UpdateItemView loads it anew.
void Scroller::ForgetUnfinished(const SceneObject& cell) const {
  if (const Ref<SceneObject> image = FindImage(cell); image && !image->IsActiveSelf())
    cell.Get<ViewData>()->image_path.clear();
}

// The screen may turn, or its window get another size.
void Scroller::OnFrame() {
  if (_item_views.empty() || !IsVerticalScrollMode()) return;
  // Any change of width counts, but for the length only growth does: a shorter list already has
  // cells enough.
  if (Owner().Rect().Width() == _laid_out_width && GetListLength() <= _laid_out_length) return;
  // The new layout puts the content back to its start, so the place is read before it and restored
  // after it.
  const float place = GetScrollBarPos();
  ChangeScrollerData(false, _mode, _is_page_scroll);
  SetScrollBarPos(place);
}

void Scroller::Destroy() {
  for (const Ref<SceneObject>& view : _item_views) {
    if (!view) continue;
    // The task was started on the list, not on the cell, so it has to be stopped here before its
    // cell goes.
    view->Get<ViewData>()->coroutine.Stop();
    view->Destroy();
  }
  _item_views.clear();
  // The list's own hold on these pictures must end before unused resources are released.
  _recent_pictures.clear();
  Resources::ReleaseUnused();
}

// ---- Sizes ----------------------------------------------------------------------------------

float Scroller::GetScreenLength(Axis axis) const {
  const int i = static_cast<int>(axis);
  if (_canvas_obj) return _canvas_obj->Rect().Size()[i];
  if (_is_screen_size_fixed_value) return i == 0 ? _screen_width : _screen_height;
  return Renderer::ScreenSize()[i];
}

float Scroller::GetListLength() const {
  const UiRect& rect = Owner().Rect();
  const int i = static_cast<int>(MainAxis());
  // With anchors at 0 and 1, SizeDelta is the difference from the parent's size. A delta of -200
  // on a screen length of 1920 makes the list 1720 long.
  const bool fills_parent = rect.AnchorMin() == Vec2(0) && rect.AnchorMax() == Vec2(1);
  return fills_parent ? rect.SizeDelta()[i] + GetScreenLength(MainAxis()) : rect.Size()[i];
}

float Scroller::ViewportLength() const {
  const SceneObject& viewport = _viewport_obj ? *_viewport_obj : Owner();
  return viewport.Rect().Size()[static_cast<int>(MainAxis())];
}

float Scroller::LinePitch() const {
  // At least 1, because the pool size, the start line and the page number are all found by
  // dividing by it.
  return std::max(IsVerticalScrollMode() ? _item_size.y + _space_vertical : _item_size.x + _space_horizontal,
                  1.0f);
}

float Scroller::GetPaddingHorizontal() const {
  if (!_align_to_center || !_canvas_obj) return _padding_left;
  const float columns = static_cast<float>(_max_column_count);
  // For example, 4 columns of 200 with gaps of 20 take 860; in a content width of 1000 that leaves
  // 70 on the left. A grid wider than the content starts at 0.
  const float grid = columns * _item_size.x + (columns - 1) * _space_horizontal;
  return std::max((_content_area_obj->Rect().Width() - grid) / 2, 0.0f);
}

float Scroller::GetScrollBarPos() const {
  const Vec2 position = _scroll_rect->NormalizedPosition();
  return IsVerticalScrollMode() ? position.y : position.x;
}

void Scroller::SetScrollBarPos(float position) {
  position = std::clamp(position, 0.0f, 1.0f);
  _scroll_rect->SetNormalizedPosition(MainAxis(), position);
  const Ref<ScrollBar> bar = IsVerticalScrollMode() ? _scrollbar_vertical : _scrollbar_horaizontal;
  if (bar) bar->SetValue(position);  // it would move the list back
  // Updates the cells at once instead of leaving it to the scroll event. The position fills both
  // components, as GetStartIndex reads just the one of the current mode.
  IsVerticalScrollMode() ? UpdateItemListForVertical(Vec2(position))
                         : UpdateItemListForHoraizontal(Vec2(position));
}

// From here on the column count follows the width, at this call and whenever the list is laid out
// again.
void Scroller::FillWidth() {
  _fills_width = true;
  FindParts();
  CountColumns();
}

void Scroller::CountColumns() {
  constexpr float MARGIN = 24;  // the pages' own
  // One gap is added because the last column has none after it. A width of 1000 with cells of 200
  // and gaps of 20 gives 972 / 220, so 4 columns; however narrow the list is, there is one.
  const float width = Owner().Rect().Width() - 2 * MARGIN + _space_horizontal;
  _max_column_count = std::max(static_cast<int>(width / (_item_size.x + _space_horizontal)), 1);
}

// Scrolls just far enough to bring the row with this key into view. Nothing moves if it can be
// seen already, if no row has the key, or if the whole content fits. The rows must have been set
// before.
void Scroller::ShowRow(const std::string& key) {
  const auto row = std::ranges::find(*_scroller_data_list, key, &ScrollerData::key);
  const float hidden =
      (IsVerticalScrollMode() ? _content_area_height : _content_area_width) - ViewportLength();
  if (row == _scroller_data_list->end() || hidden <= 0) return;
  const int line = static_cast<int>(row - _scroller_data_list->begin()) / CellsInLine();
  const float head = static_cast<float>(line) * LinePitch();
  const float end = head + LinePitch() + (IsVerticalScrollMode() ? _padding_top : _padding_left);
  const float share = IsVerticalScrollMode() ? 1 - GetScrollBarPos() : GetScrollBarPos();
  const float place = std::clamp(share * hidden, std::min(end - ViewportLength(), head), head) / hidden;
  SetScrollBarPos(IsVerticalScrollMode() ? 1 - place : place);
}

// ---- Rows and cells -------------------------------------------------------------------------

int Scroller::GetScrollerDataCount() const {
  return _scroller_data_list ? static_cast<int>(_scroller_data_list->size()) : 0;
}

// Null for an index out of range, which covers the -1 of a cell without a row and an index that a
// shortened list no longer has.
Scroller::Row Scroller::GetScrollerData(int index) const {
  return index >= 0 && index < GetScrollerDataCount() ? (*_scroller_data_list)[static_cast<size_t>(index)]
                                                      : nullptr;
}

Ref<SceneObject> Scroller::GetItemObj(int index) const {
  return index >= 0 && index < static_cast<int>(_item_views.size()) ? _item_views[static_cast<size_t>(index)]
                                                                    : nullptr;
}

void Scroller::RefreshItemView() {
  for (const Ref<SceneObject>& view : _item_views)
    if (view->IsActiveSelf()) UpdateItemView(view->Get<ViewData>()->index, *view);
}

void Scroller::UpdateItem(int index, SceneObject& view, bool should_show) {
  const int cells = CellsInLine();
  // Rows fill a line across the scrolling direction first. With 3 cells in a line, index 7 is row
  // 2, column 1 in a vertical list, and row 1, column 2 in a horizontal one.
  const int row = IsVerticalScrollMode() ? index / cells : index % cells;
  const int column = IsVerticalScrollMode() ? index % cells : index / cells;
  const float left = IsVerticalScrollMode() ? GetPaddingHorizontal() : _padding_left;
  const float x = left + static_cast<float>(column) * (_item_size.x + _space_horizontal);
  const float y = _padding_top + static_cast<float>(row) * (_item_size.y + _space_vertical);
  const Vec2 pivot = view.Rect().Pivot();
  // Here y grows upwards from the content's top, so the distance down is negated, and the pivot is
  // added in. A cell of 100 by 100 with its pivot in the middle, meant for 10 across and 20 down,
  // goes to (60, -70).
  view.SetLocalPosition({x + _item_size.x * pivot.x, -(y + _item_size.y * (1 - pivot.y)), 0});
  view.SetActive(should_show);
  if (should_show) UpdateItemView(index, view);
}

void Scroller::UpdateItemView(int index, SceneObject& view) {
  const Ref<ViewData> data = view.Get<ViewData>();
  data->index = index;
  const Row row = GetScrollerData(index);
  if (!row) return;
  // A cell that is given the same picture again keeps it, or the load still under way. Otherwise
  // the old task is stopped first, so that it can't put a late picture into the new row.
  if (!IsSameImage(data->image_path, data->assets_path, row->image_path, row->assets_path)) {
    data->coroutine.Stop();
    data->coroutine = StartTask(LoadThumbnail(view, row->assets_path, row->image_path, row->load_mode));
  }
  Util::SetUIText(view, view.Find("Text") ? "Text" : "Name/Text", row->text, row->text_font_name);
  // Cells are reused, so the handler is set, not added: a click must not reach the rows that the
  // cell showed before.
  view.Get<Button>()->Clicked().Set(
      [this, self = Ref<Scroller>(this), cell = Ref<SceneObject>(view), key = row->key] {
        if (self && cell) OnItemObjClicked(*cell, key);
      });
}

void Scroller::OnItemObjClicked(SceneObject& view, const std::string&) {
  // Called through a copy, so the listener may replace itself while it runs. It gets the row that
  // the cell's index names at the moment of the click, which is null if the list has lost it.
  const auto listener = _item_listener;
  if (listener) listener(GetScrollerData(view.Get<ViewData>()->index));
  Util::RunOneShotCallback();
}

// ---- Scrolling ------------------------------------------------------------------------------

int Scroller::GetStartIndex(Vec2 scroll_pos) const {
  const int views = static_cast<int>(_item_views.size());
  const int count = GetScrollerDataCount();
  const float share = IsVerticalScrollMode() ? 1 - scroll_pos.y : scroll_pos.x;
  const float length = IsVerticalScrollMode() ? _content_area_height : _content_area_width;
  const float padding = IsVerticalScrollMode() ? _padding_top : _padding_left;
  const int line = static_cast<int>((share * (length - ViewportLength()) - padding) / LinePitch());
  if (views >= count || line < 0) return 0;
  return std::min(line * CellsInLine(), count - views + 1);
}

void Scroller::UpdateItemListForVertical(Vec2 scroll_pos) {
  _rendered_start_row_index = LinesFor(GetStartIndex(scroll_pos));
  RecycleViews(_rendered_start_row_index);
}

void Scroller::UpdateItemListForHoraizontal(Vec2 scroll_pos) {
  _rendered_start_column_index = LinesFor(GetStartIndex(scroll_pos));
  RecycleViews(_rendered_start_column_index);
}

void Scroller::RefreshViewObj() {
  RecycleViews(IsVerticalScrollMode() ? _rendered_start_row_index : _rendered_start_column_index);
}

// The range stops at the last row, so the final cells may get none. An empty list gives an empty
// range, on which ShowRows hides the whole pool.
void Scroller::RecycleViews(int start_line) {
  const int first = start_line * CellsInLine();
  const int end = std::min(first + static_cast<int>(_item_views.size()), GetScrollerDataCount());
  std::vector<int> rows;
  for (int row = first; row < end; ++row) rows.push_back(row);
  ShowRows(std::move(rows), _item_views, _base_item_obj);
}

// Gives each of the rows a cell. One that holds a wanted row is only switched on, neither moved
// nor refilled, and its row is struck off so that no second cell takes it. The others are free,
// and MatchViews is told which of them show a row's picture already, so that a load can be spared.
void Scroller::ShowRows(std::vector<int> rows, Views& views, const Ref<SceneObject>& base_obj) {
  std::vector<SceneObject*> free;
  for (const Ref<SceneObject>& view : views) {
    const auto row = std::ranges::find(rows, view->Get<ViewData>()->index);
    if (row != rows.end()) {
      rows.erase(row);
      view->SetActive(true);
    } else {
      free.push_back(view.Get());
    }
  }
  // When the free cells are too few, more are copied from the template. They join the pool and are
  // reused from then on.
  while (free.size() < rows.size()) {
    SceneObject& view = base_obj->Copy(_content_area_obj);
    AddCellParts(view);
    views.push_back(view);
    free.push_back(&view);
  }
  const std::vector<size_t> chosen = MatchViews(rows.size(), free.size(), [&](size_t row, size_t view) {
    return ShowsImage(*free[view], GetScrollerData(rows[row]));
  });
  // A cell that is taken becomes null in the free list, so the loop after this one hides just
  // those that no row needed.
  for (size_t i = 0; i < rows.size(); ++i)
    UpdateItem(rows[i], *std::exchange(free[chosen[i]], nullptr), true);
  for (SceneObject* view : free)
    if (view != nullptr) view->SetActive(false);
}

// A row without a picture matches no cell, as there is no load to spare.
bool Scroller::ShowsImage(const SceneObject& view, const Row& row) {
  const Ref<ViewData> data = view.Get<ViewData>();
  return row && !row->image_path.empty() &&
         IsSameImage(data->image_path, data->assets_path, row->image_path, row->assets_path);
}

// ---- Whole pages ----------------------------------------------------------------------------

// A press on a cell is the cell's, but a drag may come from it.
bool Scroller::Handles(PointerEventKind kind) const {
  return kind == PointerEventKind::PotentialDrag;
}

void Scroller::OnPointer(PointerEventKind, PointerEvent& event) {
  OnPointerDown(event);
  _touch_task.Stop();
  _touch_task = StartTask(WaitForRelease(event));
}

// The event is taken by value, since the caller's may be gone before the finger lifts. The list
// handles just the potential drag, not the release, so the input is asked until the pointer is up.
Task Scroller::WaitForRelease(PointerEvent event) {
  co_await Until{[] { return !Input::PointerIsDown(); }};
  OnPointerUp(event);
}

void Scroller::OnPointerDown(PointerEvent&) {
  // Set while a finger is down; UpdatePageScrollItemView doesn't snap as long as it is.
  _tap_flag = true;
}

void Scroller::OnPointerUp(PointerEvent&) {
  _tap_flag = false;
  if (_is_page_scroll) UpdatePageScrollItemView();
}

void Scroller::UpdatePageScrollItemView() {
  if (!_is_page_scroll || GetScrollerDataCount() == 0) return;
  const int axis = static_cast<int>(MainAxis());
  const Vec2 position = _content_area_obj->Rect().AnchoredPosition();
  // Halves go to the even page.
  int page = static_cast<int>(std::nearbyint(position[axis] / LinePitch()));
  const int last = GetScrollerDataCount() - 1;
  if (std::abs(page) > last) page = IsVerticalScrollMode() ? last : -last;  // those of a row count downwards
  Vec2 target = position;
  // A horizontal list at x = -250 with a pitch of 110 is nearest to page -2 and aims at -220. The
  // clamp below keeps the target where the content still covers the list: with 1000 of content in
  // a list of 400, between -600 and 0.
  const float wanted = static_cast<float>(page) * LinePitch();
  if (IsVerticalScrollMode())
    target.y = std::clamp(wanted, 0.0f, std::max(_content_area_height - GetListLength(), 0.0f));
  else
    target.x = std::clamp(wanted, std::min(-(_content_area_width - GetListLength()), 0.0f), 0.0f);

  if (_tap_flag || std::abs(_scroll_rect->Velocity()[axis]) > SNAP_SPEED) return;
  const bool is_at_rest_elsewhere = !_coroutine.IsRunning() && !Near(position, target);
  // The same page needs a new move only when the list has come to rest off its place, as after a
  // drag too short to reach the next page.
  if (page == _active_page_index && !is_at_rest_elsewhere) return;
  _coroutine.Stop();
  _active_page_index = page;
  _scroll_rect->StopMovement();
  _coroutine = StartTask(MoveItemToPrescribedPosition(target));
}

// Moves by a fixed step each frame, so the step must be above 0 to arrive from below. The last
// step ends on the target itself: from 95 to 130 in steps of 20 it goes 115, then 130 instead of
// 135. Then the listener learns the active row's key.
Task Scroller::MoveItemToPrescribedPosition(Vec2 target_pos) {
  const int axis = static_cast<int>(MainAxis());
  const bool is_below = _content_area_obj->Rect().AnchoredPosition()[axis] < target_pos[axis];
  for (bool is_there = false; !is_there;) {
    Vec2 position = _content_area_obj->Rect().AnchoredPosition();
    position[axis] += is_below ? _move_verocity : -_move_verocity;
    is_there = is_below ? position[axis] >= target_pos[axis] : position[axis] <= target_pos[axis];
    _content_area_obj->Rect().SetAnchoredPosition(is_there ? target_pos : position);
    _scroll_rect->StopMovement();  // it pulls too where the list was beyond its end
    co_await NextFrame{};
  }
  // Cleared before the listener is called, so that the list counts as at rest by then and a move
  // started by the listener isn't wiped out.
  _coroutine = {};
  if (const Row row = GetActiveScrollData(); row && _active_item_listener) _active_item_listener(row->key);
}

// ---- Pictures -------------------------------------------------------------------------------

Ref<SceneObject> Scroller::FindImage(const SceneObject& view) const {
  const Ref<SceneObject> image = view.Find(_image_obj_path);
  return image ? image : view.Find("Artwork");
}

// No value means that the picture isn't remembered; a null texture inside means that it was tried
// in its bundle and couldn't be had, so it isn't tried again while it's kept here.
std::optional<std::shared_ptr<Texture>> Scroller::FindRecent(const std::string& path) const {
  const auto found = std::ranges::find(_recent_pictures, path, &RecentPicture::first);
  return found != _recent_pictures.end() ? std::optional(found->second) : std::nullopt;
}

void Scroller::KeepRecent(const std::string& path, const std::shared_ptr<Texture>& texture) {
  constexpr size_t MOST = 128;
  // The picture added first goes first, whether or not it has been used since.
  if (_recent_pictures.size() == MOST) _recent_pictures.pop_front();
  _recent_pictures.emplace_back(path, texture);
}

void Scroller::BeginLoading(SceneObject& view, const std::string& assets_path,
                            const std::string& image_path) {
  const Ref<ViewData> data = view.Get<ViewData>();
  // The paths are recorded before the picture is there, so that a refresh in the meantime sees a
  // load under way and doesn't start another.
  data->assets_path = assets_path;
  data->image_path = image_path;
  if (const Ref<SceneObject> image = FindImage(view)) image->SetActive(false);
  if (const Ref<SceneObject> dummy = view.Find("DummyImage")) dummy->SetActive(true);
}

void Scroller::ShowThumbnail(Ref<SceneObject> view, const std::shared_ptr<Texture>& texture) {
  // The cell may have been destroyed during the wait. Without a texture the placeholder from
  // BeginLoading stays.
  if (!view || !texture) return;
  const Ref<SceneObject> image = FindImage(*view);
  if (!image) return;
  if (const Ref<Image> graphic = image->Get<Image>()) graphic->SetSprite(Sprite::Of(texture, Vec2(0)));
  Util::SetAspectRatio(image, texture);
  image->SetActive(true);
  if (const Ref<SceneObject> dummy = view->Find("DummyImage")) dummy->SetActive(false);
}

// The strings are taken by value because the task outlives the call, and the row they come from
// may be gone by then. Each branch calls BeginLoading before it waits, so the cell stops showing
// its former row's picture right away.
Task Scroller::LoadThumbnail(Ref<SceneObject> view, std::string assets_path, std::string image_path,
                             LOAD_MODE load_mode) {
  if (image_path.empty()) {
    BeginLoading(*view, assets_path, image_path);  // the placeholder stays: there is no picture
  } else if (load_mode == LOAD_MODE::asset) {
    BeginLoading(*view, assets_path, image_path);
    // Bundle and name together make the key, since two bundles may hold pictures of the same name.
    const std::string path = assets_path + "/" + image_path;
    std::optional<std::shared_ptr<Texture>> texture = FindRecent(path);
    if (!texture) {
      const ABMgr::Claim bundle(assets_path);  // ends when the cell is needed for another row
      co_await bundle->WaitLoad();
      texture = bundle->LoadAsset<Texture>(image_path);
      KeepRecent(path, *texture);
    }
    ShowThumbnail(view, *texture);  // a picture that can't be had leaves the placeholder
  } else if (load_mode == LOAD_MODE::app) {
    BeginLoading(*view, "", image_path);
    std::shared_ptr<Texture> texture = FindRecent(image_path).value_or(nullptr);
    if (!texture) {
      const auto reader = std::make_shared<const bool>();  // goes with this task
      TaskOf<std::shared_ptr<Texture>> picture = ReadPicture(image_path, reader);
      co_await NextFrame{};
      texture = co_await std::move(picture);
      if (!texture) VekDbg::LogError("サムネイル読み込み失敗 : " + image_path);
      // Unlike in asset mode, a failure isn't remembered here, so the file is tried again the next
      // time a cell needs it.
      if (texture && _keeps_file_pictures) KeepRecent(image_path, texture);
    }
    ShowThumbnail(view, texture);
  } else {
    BeginLoading(*view, assets_path, image_path);
    const std::shared_ptr<Texture> texture = Resources::Load<Texture>(image_path);
    ShowThumbnail(view, texture ? texture : _temp_texture);
  }
}

TaskHandle Scroller::LoadThumbnail2(Ref<SceneObject> view, const std::string& assets_path,
                                    const std::string& image_path, LOAD_MODE load_mode) {
  const TaskHandle task = StartTask(LoadThumbnail(view, assets_path, image_path, load_mode));
  // Loading from the resources has no wait in it, so the caller gets an empty handle: there is
  // nothing left to stop.
  return load_mode == LOAD_MODE::resources ? TaskHandle() : task;
}

// ---- Selection ------------------------------------------------------------------------------

void Scroller_SelectingActive::AddSelectingKey(const std::string& key) {
  // A key is held once at most, however often it's added.
  if (!IsSelecting(key)) _selecting_key_list.push_back(key);
  UpdateAllSelectionStateUI();
}

void Scroller_SelectingActive::RemoveSelectKey(const std::string& key) {
  std::erase(_selecting_key_list, key);
  UpdateAllSelectionStateUI();
}

void Scroller_SelectingActive::ClearSelectingKeyList() {
  _selecting_key_list.clear();
  UpdateAllSelectionStateUI();
}

void Scroller_SelectingActive::UpdateAllSelectionStateUI() {
  for (const Ref<SceneObject>& view : _item_views) ShowSelection(*view);
}

void Scroller_SelectingActive::ShowSelection(const SceneObject& view) const {
  // A cell without a row gets its mark switched off; one without a "Selected" child is left alone.
  const Row row = GetScrollerData(view.Get<ViewData>()->index);
  if (const Ref<SceneObject> mark = view.Find("Selected")) mark->SetActive(row && IsSelecting(row->key));
}

void Scroller_SelectingActive::UpdateItemView(int index, SceneObject& view) {
  // Must run first, because it stores the index by which ShowSelection finds the row.
  Scroller::UpdateItemView(index, view);
  ShowSelection(view);
}

// The selection is lost along with the cells. The base version comes last, as it empties the pool
// that the loop needs to stop the running texts.
void Scroller_SelectingActive::Destroy() {
  for (const Ref<SceneObject>& view : _item_views) {
    const Ref<SceneObject> name = view ? view->Find("Name/Text") : nullptr;
    const Ref<TextScroll> marquee = name ? name->Get<TextScroll>() : nullptr;
    if (marquee) marquee->StopAnim();
  }
  _selecting_key_list.clear();
  Scroller::Destroy();
}

}  // namespace tovrik
