/*
 * Shows a flat list of rows, dates and cells mixed, as a grid that has views only for what is near
 * the visible part. AddCell builds the rows, and CreateDataList groups them into lines with a top
 * and a height. UpdateItemListForVertical turns the scroll position into row indexes for two pools
 * of views, one for dates and one for cells; UpdateItem then places a view and UpdateItemView
 * fills it. The lines have to be rebuilt after each change of the rows, because placing and
 * scrolling both read them.
 */
#include "src/photo/AlbumScroller.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilObject.h"
#include "src/ui/ControlSound.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(AlbumScroller)

std::shared_ptr<AlbumScrollerData> AlbumScrollerData::Of(Album::Entry entry) {
  auto cell = std::make_shared<AlbumScrollerData>();
  cell->key = entry->Name();
  cell->image_path = Screenshot::GetPhotographingThumbnailFilePath(entry->Name());
  cell->load_mode = Scroller::LOAD_MODE::app;
  // Moved last, since the key and the path above still read the name through it.
  cell->entry = std::move(entry);
  return cell;
}

// Compares only with the last row, so entries have to come sorted by day. Days A, A, B give A,
// cell, cell, B, cell; the order A, B, A would show the date A twice.
void AlbumScroller::AddCell(std::vector<Row>& rows, const std::string& date,
                            std::shared_ptr<AlbumScrollerData> cell) {
  // The cell keeps the date too, so that the next call can compare with it whether the last row is
  // a header or a cell.
  cell->text = date;
  if (rows.empty() || rows.back()->text != date) {
    const auto header = std::make_shared<AlbumScrollerData>();
    header->is_album_data = false;
    header->text = date;
    rows.push_back(header);
  }
  rows.push_back(std::move(cell));
}

// AddCell groups by this text, so the format decides which entries share a header. Entries with a
// default date all get the same label.
std::string AlbumScroller::DayOf(const AlbumEntry& entry) {
  return entry.date == DateTime() ? GetTextData("日付不明")->text
                                  : entry.date.Format(GetTextData("date_format_string_text")->text);
}

// ---- Lines ------------------------------------------------------------------------------------

void AlbumScroller::CreateDataList() {
  _lines.clear();
  float top = _padding_top;
  // True at the start, so that the first row opens a line and _lines.back() isn't read while there
  // are no lines.
  bool is_after_date = true;
  for (int row = 0; row < GetScrollerDataCount(); ++row) {
    const bool is_date = !GetAlbumData(row)->is_album_data;
    // A date stands alone, so a line ends before it, after it, or when it is full. With three
    // cells in a line, a date and four cells give lines that start at rows 0, 1 and 4 and hold 1,
    // 3 and 1.
    if (is_date || is_after_date || _lines.back().count == CellsInLine()) {
      const float height = is_date ? _base_date_item_obj->Rect().Height() : _item_size.y;
      _lines.push_back({row, 0, top, height});
      top += height + _space_vertical;
    }
    ++_lines.back().count;
    is_after_date = is_date;
  }
  // The loop also adds a gap below the last line, which is taken off here. Paddings of 10, a gap
  // of 5 and heights of 40 and 100 give 160 - 5 + 10 = 165.
  _content_area_height = top - _space_vertical + _padding_bottom;
}

void AlbumScroller::SetupScrollItem() {
  CreateDataList();
  const float scrolled = _content_area_obj->Rect().AnchoredPosition().y;
  SetupContent(_content_area_height);
  // Not below zero, so the bounds of the clamp stay in order when everything fits in the viewport.
  const float hidden = std::max(_content_area_height - ViewportLength(), 0.0f);
  _content_area_obj->Rect().SetAnchoredPosition({0, std::clamp(scrolled, 0.0f, hidden)});
  _scroll_rect->Changed().Add([this](Vec2 position) { UpdateItemListForVertical(position); });
}

void AlbumScroller::CreateViewObj() {
  LoadPlaceholder();
  _base_item_obj->SetActive(false);
  _base_date_item_obj->SetActive(false);
  // No row has the index -1, so views left from an earlier list don't pass for rows of the new
  // one.
  for (const Views& views : {_item_views, _date_views})
    for (const Ref<SceneObject>& view : views) view->Get<ViewData>()->index = -1;
  UpdateItemListForVertical(_scroll_rect->NormalizedPosition());
}

void AlbumScroller::UpdateItemListForVertical(Vec2 scroll_pos) {
  // The normalized position is 1 at the top. With a content of 2000, a viewport of 800 and y at
  // 0.75, the list is scrolled by 0.25 * 1200 = 300.
  const float scrolled = (1 - scroll_pos.y) * std::max(_content_area_height - ViewportLength(), 0.0f);
  const auto seen =
      std::ranges::find_if(_lines, [&](const Line& line) { return line.top + line.height > scrolled; });
  // Up to two lines above the first visible one are kept, fewer at the start of the list.
  const auto first = seen - std::min<ptrdiff_t>(seen - _lines.begin(), 2);
  const float end = scrolled + ViewportLength() + _drawing_area_offset_height;
  std::vector<int> cells, dates;
  const auto add = [&](const Line& line) {
    // The first row speaks for the whole line, as dates and cells never share one.
    std::vector<int>& rows = GetAlbumData(line.first)->is_album_data ? cells : dates;
    for (int i = 0; i < line.count; ++i) rows.push_back(line.first + i);
  };
  // What can be seen gets its pictures before what is above.
  for (auto line = seen; line != _lines.end() && line->top < end; ++line) add(*line);
  for (auto line = first; line != seen; ++line) add(*line);
  ShowRows(std::move(dates), _date_views, _base_date_item_obj);
  ShowRows(std::move(cells), _item_views, _base_item_obj);
}

void AlbumScroller::UpdateItem(int index, SceneObject& view, bool should_show) {
  // The first line that starts after the row, less one, is the line that holds it. With lines
  // starting at 0, 1 and 4, row 3 is the third cell of the line at 1.
  const Line& line = *std::prev(std::ranges::upper_bound(_lines, index, {}, &Line::first));
  const Vec2 size = view.Rect().Size();
  const Vec2 pivot = view.Rect().Pivot();
  const float left =
      GetPaddingHorizontal() + static_cast<float>(index - line.first) * (_item_size.x + _space_horizontal);
  // The position is that of the pivot, and y falls going down. A view of 100 by 100 with its pivot
  // in the middle, at left 20 and top 200, goes to (70, -250).
  view.SetLocalPosition({left + size.x * pivot.x, -(line.top + size.y * (1 - pivot.y)), 0});
  view.SetActive(should_show);
  if (should_show) UpdateItemView(index, view);
}

void AlbumScroller::UpdateItemView(int index, SceneObject& view) {
  const auto data = GetAlbumData(index);
  if (!data) return;
  // Dates return before the base class is called, so their index is recorded here.
  if (!data->is_album_data) {
    view.Get<ViewData>()->index = index;
    Util::SetUIText(view, "Text", data->text);
    return;
  }
  Scroller_SelectingActive::UpdateItemView(index, view);
  // Views are reused for other rows, so each mark is set both ways and not just switched on.
  Util::SetActive_ObjPath(view, "MovieIcon", data->entry && !data->entry->data.IsPhotoData());
  Util::SetActive_ObjPath(view, "FavoriteIcon", data->is_favorite);
  Util::SetActive_ObjPath(view, "Posted", data->is_uploaded_sns);
  view.Get<Button>()->SetInteractable(data->is_selectable);
  ControlSound::Set({view.Get<Button>()}, DEFAULT_SE::OK);
}

void AlbumScroller::Destroy() {
  // The pool is emptied before its views are destroyed, so it keeps no reference to them; the base
  // class clears up the rest.
  for (const Ref<SceneObject>& view : std::exchange(_date_views, {}))
    if (view) view->Destroy();
  Scroller_SelectingActive::Destroy();
}

}  // namespace tovrik
