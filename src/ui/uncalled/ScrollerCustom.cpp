/*
 * Lays out a vertical list whose rows repeat a block of templates with different heights.
 * SetupScrollItem measures the block and works out the content height and the number of rows;
 * CreateViewObj needs those numbers to copy the templates into _lines and to fill the rows through
 * UpdateItem. Scrolling then goes through UpdateItemListForVertical and GetStartIndex. A
 * horizontal list is left to Scroller, and _lines stays empty for it, so the loops over _lines do
 * nothing there.
 */
#include "src/ui/uncalled/ScrollerCustom.h"

#include "engine/core/ComponentType.h"
#include "src/core/VekDbg.h"

namespace tovrik {

ENGINE_COMPONENT(ScrollerCustom)

void ScrollerCustom::Initialized(SCROLL_MODE mode, bool is_page_scroll) {
  Scroller::Initialized(mode, is_page_scroll);
  if (!IsVerticalScrollMode()) return;
  // The templates only serve to be copied; UpdateItem decides which copies are visible.
  for (const Ref<SceneObject>& line : _scroll_item_list) line->SetActive(false);
}

float ScrollerCustom::LineHeight(int line) const {
  // Rows go round the block: with 3 templates, row 7 takes template 1. The list must not be empty,
  // as this divides by its size.
  const size_t place = static_cast<size_t>(line) % _scroll_item_list.size();
  return _scroll_item_list[place]->Rect().Height() + _space_vertical;
}

float ScrollerCustom::CalcBlockItemHeight() const {
  float height = 0;
  for (size_t line = 0; line < _scroll_item_list.size(); ++line) height += LineHeight(static_cast<int>(line));
  return height;
}

int ScrollerCustom::GetBlockItenCnt() const {
  int cells = 0;
  for (const Ref<SceneObject>& line : _scroll_item_list) cells += line->ChildCount();
  return cells;
}

void ScrollerCustom::SetupScrollItem() {
  if (!IsVerticalScrollMode()) return Scroller::SetupScrollItem();
  _total_item_count = GetScrollerDataCount();
  VekDbg::Log("_total_item_count : " + std::to_string(_total_item_count));
  _block_item_size_height = CalcBlockItemHeight();
  // At least 1, because the next line divides by it.
  _block_item_cnt = std::max(GetBlockItenCnt(), 1);
  // Rounds up: 25 items in blocks of 6 cells need (25 + 5) / 6 = 5 blocks.
  _block_total_cnt = (_total_item_count + _block_item_cnt - 1) / _block_item_cnt;

  const int block_lines = static_cast<int>(_scroll_item_list.size());
  // Whole rows that the last block leaves unused. With 25 items, 5 blocks of 6 cells and 2 cells
  // in a row, (30 - 25) / 2 = 2 rows stay empty.
  const int empty_lines = (_block_item_cnt * _block_total_cnt - _total_item_count) / CellsInLine();
  float empty_height = 0;
  // The unused rows are the last ones of the block, and as heights differ, each has to be added by
  // itself.
  for (int line = std::max(block_lines - empty_lines, 0); line < block_lines; ++line)
    empty_height += LineHeight(line);
  // LineHeight includes the space below a row, so the one after the last row is taken off again.
  const float blocks_height =
      _block_item_size_height * static_cast<float>(_block_total_cnt) - _space_vertical;
  _content_area_height = _padding_top + _padding_bottom + blocks_height - empty_height;
  SetupContent(_content_area_height);
  _scroll_rect->Changed().Add([this](Vec2 position) { UpdateItemListForVertical(position); });

  _max_valiable_item_count = std::min(_total_item_count, LARGEST_COUNT);
  _line_count = LinesFor(_max_valiable_item_count);
  if (_line_count % block_lines != 0) ++_line_count;
  _block_disp_cnt = _line_count / block_lines;
}

void ScrollerCustom::CreateViewObj() {
  if (!IsVerticalScrollMode()) return Scroller::CreateViewObj();
  LoadPlaceholder();
  // Adds only the rows that are lacking, so a second call makes no duplicates. Rows beyond
  // _line_count are kept and hidden by the loop below.
  while (static_cast<int>(_lines.size()) < _line_count) {
    SceneObject& view = _scroll_item_list[_lines.size() % _scroll_item_list.size()]->Copy(_content_area_obj);
    for (SceneObject& cell : view.Children()) AddCellParts(cell);
    _lines.push_back(view);
  }
  for (int line = 0; line < static_cast<int>(_lines.size()); ++line)
    UpdateItem(line * CellsInLine(), *_lines[static_cast<size_t>(line)], line < _line_count);
}

void ScrollerCustom::UpdateItem(int index, SceneObject& view, bool should_show) {
  if (!IsVerticalScrollMode()) return Scroller::UpdateItem(index, view, should_show);
  const UiRect& rect = view.Rect();
  // Leads from the top left corner of the row to its pivot, with y pointing up: a row of 200 by
  // 100 with its pivot in the middle gives (100, -50).
  const Vec2 to_pivot(rect.Pivot().x * rect.Width(), -(1 - rect.Pivot().y) * rect.Height());
  view.SetLocalPosition(Vec3(Vec2(GetPaddingHorizontal(), -CalcViewPosY(index)) + to_pivot, 0));
  view.SetActive(should_show);
  if (!should_show) return;
  for (SceneObject& cell : view.Children()) {
    // A last row may be partly filled: with 25 items and 2 cells in a row, the row from index 24
    // shows its first cell and hides the second.
    const bool has_row = index < GetScrollerDataCount();
    cell.SetActive(has_row);
    if (has_row) UpdateItemView(index, cell);
    ++index;
  }
}

void ScrollerCustom::RefreshItemView() {
  Scroller::RefreshItemView();
  // Hidden cells are passed over, because they may have no data behind them.
  for (const Ref<SceneObject>& line : _lines)
    for (SceneObject& cell : line->Children())
      if (line->IsActiveSelf() && cell.IsActiveSelf()) UpdateItemView(cell.Get<ViewData>()->index, cell);
}

void ScrollerCustom::OnEnabled() {
  for (const Ref<SceneObject>& line : _lines)
    for (const SceneObject& cell : line->Children()) ForgetUnfinished(cell);
  Scroller::OnEnabled();
}

float ScrollerCustom::CalcViewPosY(int index) const {
  float y = _padding_top;
  // Row heights differ, so the rows above are added up: index 7 with 3 cells in a row lies in row
  // 2, below rows 0 and 1.
  for (int line = 0; line < index / CellsInLine(); ++line) y += LineHeight(line);
  return y;
}

float ScrollerCustom::GetPaddingHorizontal() const {
  if (!IsVerticalScrollMode()) return Scroller::GetPaddingHorizontal();
  if (!_align_to_center || !_canvas_obj || _scroll_item_list.empty()) return _padding_left;
  // The first template's width stands for all rows: 700 in a content of 1000 gives 150 on the
  // left, and a wider one gives 0.
  return std::max((_content_area_obj->Rect().Width() - _scroll_item_list.front()->Rect().Width()) / 2, 0.0f);
}

int ScrollerCustom::GetStartIndex(Vec2 scroll_pos) const {
  if (!IsVerticalScrollMode()) return Scroller::GetStartIndex(scroll_pos);
  // A scroll position of 1 is the top and 0 the bottom. With a content of 3000, a viewport of 1000
  // and a padding of 20, position 0.75 gives 0.25 * 2000 - 20 = 480.
  const float top = std::abs(scroll_pos.y - 1) * (_content_area_height - ViewportLength()) - _padding_top;
  const int block = static_cast<int>(top / (_block_item_size_height + _space_vertical));
  // If the blocks made hold all the data, or the position is still in the top padding by a block
  // or more, the start stays at 0.
  if (_block_disp_cnt * _block_item_cnt >= GetScrollerDataCount() || block < 0) return 0;
  // Keeps the blocks made within the data: with 10 blocks in all and 4 made, the start is at most
  // 6.
  return std::min(block, _block_total_cnt - _block_disp_cnt);
}

void ScrollerCustom::UpdateItemListForVertical(Vec2 scroll_pos) {
  if (!IsVerticalScrollMode()) return Scroller::UpdateItemListForVertical(scroll_pos);
  _rendered_start_row_index = GetStartIndex(scroll_pos);
  UpdatePageScrollItemView();
}

void ScrollerCustom::Destroy() {
  // The list is emptied first, so a later CreateViewObj starts again from row 0 and finds no
  // destroyed rows.
  for (const Ref<SceneObject>& line : std::exchange(_lines, {}))
    if (line) line->Destroy();
  Scroller::Destroy();
}

}  // namespace tovrik
