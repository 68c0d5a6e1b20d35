#include "src/ui/VekVerticalScrollView.h"

#include "engine/core/ComponentType.h"
#include "src/core/VekDbg.h"
#include "src/ui/MatchViews.h"

namespace tovrik::Vek {

ENGINE_COMPONENT(VekScrollItem)
ENGINE_COMPONENT(VekVerticalScrollView)

void VekScrollItem::UpdateItemData(const std::shared_ptr<VekScrollDataBase>&) {
  Show();
}

void VekVerticalScrollView::OnCreated() {
  _scroll_rect->_horizontal = false;
  _scroll_rect->_vertical = true;
  _scroll_rect->_horizontal_bar = nullptr;
  _scroll_rect->Changed().Add([this](Vec2) { OnScrolled(); });
}

// ---- Rows -----------------------------------------------------------------------------------

void VekVerticalScrollView::CreateScrollItem(std::vector<Data> data_list, SelectItemFunc func) {
  _item_data_list = std::move(data_list);
  _onSelectItemFunc = std::move(func);
  MeasureItem();
  LayOutContent();
  CreateViews(RingSize());
  _scroll_rect->StopMovement();
  _scroll_rect->SetNormalizedPosition(Axis::Vertical, 1);
  _display_start_line_index = 0;
  BindRing();
  _base_item->Owner().SetActive(false);
}

void VekVerticalScrollView::UpdateScrollItem() {
  VekDbg::Log("UpdateScrollItem()");
  MeasureItem();
  VekDbg::Log("item_num = " + std::to_string(GetScrollDataNum()));
  VekDbg::Log("max_line_num = " + std::to_string(LineCount()));
  LayOutContent();
  CreateViews(RingSize());
  _display_start_line_index = LineAtTop();  // there may be fewer lines than before
  BindRing();
}

VekVerticalScrollView::Data VekVerticalScrollView::AddItem(Data data) {
  _item_data_list.push_back(data);
  UpdateScrollItem();
  return data;
}

void VekVerticalScrollView::InsertItemByIndex(int index, Data data) {
  _item_data_list.insert(_item_data_list.begin() + std::clamp(index, 0, GetScrollDataNum()), std::move(data));
  UpdateScrollItem();
}

void VekVerticalScrollView::InsertItemById(int id, Data data) {
  if (const int index = FindById(id); index >= 0)
    _item_data_list.insert(_item_data_list.begin() + index, std::move(data));
  UpdateScrollItem();
}

void VekVerticalScrollView::DeleteItemByIndex(int index) {
  if (index >= 0 && index < GetScrollDataNum()) _item_data_list.erase(_item_data_list.begin() + index);
  UpdateScrollItem();
}

void VekVerticalScrollView::DeleteItemById(int id) {
  DeleteItemByIndex(FindById(id));
}

void VekVerticalScrollView::SwapItem(int index, int target_index) {
  Data& first = _item_data_list.at(static_cast<size_t>(index));
  Data& second = _item_data_list.at(static_cast<size_t>(target_index));
  std::swap(first, second);
  std::swap(first->_item_index, second->_item_index);
  UpdateScrollItem();
}

void VekVerticalScrollView::ClearAll() {
  _item_data_list.clear();
  _scroll_rect->StopMovement();
  _scroll_rect->SetNormalizedPosition(Axis::Vertical, 1);
  UpdateScrollItem();
  _base_item->Owner().SetActive(false);
}

int VekVerticalScrollView::FindById(int id) const {
  const auto found =
      std::ranges::find(_item_data_list, id, [](const Data& data) { return data->_item_unique_id; });
  return found != _item_data_list.end() ? static_cast<int>(found - _item_data_list.begin()) : -1;
}

// ---- Views ----------------------------------------------------------------------------------

Ref<VekScrollItem> VekVerticalScrollView::GetScrollItemByIndex(int index) const {
  if (_scroll_item_list.empty()) return nullptr;
  const size_t place = static_cast<size_t>(std::max(index, 0));
  return _scroll_item_list[place < _scroll_item_list.size() ? place : 0];
}

float VekVerticalScrollView::ViewportHeight() const {
  return (_scroll_rect->_viewport ? *_scroll_rect->_viewport : _scroll_rect->Owner()).Rect().Height();
}

int VekVerticalScrollView::LinesNeeded() const {
  const float height = ViewportHeight() + SeenBelow(_scroll_rect->_viewport);
  const int seen = Pitch().y > 0 ? static_cast<int>(std::ceil(height / Pitch().y)) : 0;
  return std::max(_instantiate_item_line, seen + 1);
}

void VekVerticalScrollView::MeasureItem() {
  _item_size = _base_item->Owner().Rect().Size();
  if (_is_auto_column_max_num) {
    const float room = GetContent()->Rect().Width() - (_padding.Left + _padding.Right);
    _column_num =
        std::max(static_cast<int>(std::floor(room / Pitch().x)), 1);  // also before there is any room
  }
  _ring_line_num = LinesNeeded();
}

void VekVerticalScrollView::LayOutContent() {
  if (_no_list_show_obj) _no_list_show_obj->SetActive(_item_data_list.empty());
  const float height = _padding.Top + _padding.Bottom + static_cast<float>(LineCount()) * Pitch().y;
  GetContent()->Rect().SetSize(Axis::Vertical, height);
  _laid_out_width = GetContent()->Rect().Width();
}

void VekVerticalScrollView::CreateViews(int count) {
  while (static_cast<int>(_scroll_item_list.size()) < count)
    _scroll_item_list.push_back(_base_item->Owner().Copy(GetContent()).Get<VekScrollItem>());
}

void VekVerticalScrollView::BindRing() {
  const size_t ring = static_cast<size_t>(RingSize());
  const size_t first = static_cast<size_t>(_display_start_line_index * _column_num);
  const auto row_at = [&](size_t place) {
    const size_t index = first + (place + ring - first % ring) % ring;
    return index < _item_data_list.size() ? _item_data_list[index] : nullptr;
  };
  std::vector<Ref<VekScrollItem>> sorted;
  for (const size_t view : MatchViews(ring, _scroll_item_list.size(), [&](size_t place, size_t view) {
         const Data row = row_at(place);
         return row && _scroll_item_list[view]->_row == row;
       }))
    sorted.push_back(std::exchange(_scroll_item_list[view], nullptr));
  // There may have been more columns.
  for (const Ref<VekScrollItem>& item : _scroll_item_list) {
    if (!item) continue;
    item->Hide();
    sorted.push_back(item);
  }
  _scroll_item_list = std::move(sorted);
  for (int i = 0; i < _ring_line_num; ++i) BindLine(_display_start_line_index + i);
}

void VekVerticalScrollView::BindLine(int line) {
  const Vec2 pitch = Pitch();
  const UiRect& content = GetContent()->Rect();
  const float columns = static_cast<float>(_column_num);
  const float first_x = _anchor == Anchor::Left ? _item_size.x / 2 + _padding.Left
                                                : content.Width() / 2 + _padding.Left -
                                                      (columns / 2 * pitch.x - _item_size.x / 2);
  const float y = -(_item_size.y / 2 + _padding.Top) - static_cast<float>(line) * pitch.y;
  // Places count from the content's upper left corner, whatever its pivot.
  const Vec2 corner(content.Box().x, content.Box().y + content.Height());
  for (int column = 0; column < _column_num; ++column) {
    const int index = line * _column_num + column;
    VekScrollItem& item = *_scroll_item_list[static_cast<size_t>(index % RingSize())];
    if (index >= GetScrollDataNum()) {
      item.Hide();
      continue;
    }
    const Vec2 middle = corner + Vec2(first_x + static_cast<float>(column) * pitch.x, y);
    const Vec2 to_pivot = (item.Owner().Rect().Pivot() - 0.5f) * _item_size;
    item.Owner().SetLocalPosition(Vec3(middle + to_pivot, 0));
    item.Show();
    const Data& data = _item_data_list[static_cast<size_t>(index)];
    data->_item_index = index;
    item._row = data;
    item.SetSelectItemFunc(_onSelectItemFunc);
    item.UpdateItemData(data);
  }
}

// ---- Scrolling ------------------------------------------------------------------------------

void VekVerticalScrollView::SetScrollPosition(float position) {
  _scroll_rect->StopMovement();
  _scroll_rect->SetNormalizedPosition(Axis::Vertical, position);
  OnScrolled();
}

void VekVerticalScrollView::SetScrollActive(bool active) {
  _scroll_rect->_horizontal = false;
  _scroll_rect->_vertical = active;
}

int VekVerticalScrollView::LineAtTop() const {
  const float hidden = GetContent()->Rect().Height() - ViewportHeight();
  const float top = (1 - std::clamp(GetScrollPosition(), 0.0f, 1.0f)) * hidden - _padding.Top;
  return Pitch().y > 0 ? std::max(static_cast<int>(std::floor(top / Pitch().y)), 0) : 0;
}

void VekVerticalScrollView::OnScrolled() {
  if (_scroll_item_list.empty()) return;
  // The screen may turn, or its window get another size.
  if (GetContent()->Rect().Width() != _laid_out_width || LinesNeeded() > _ring_line_num)
    return UpdateScrollItem();
  const int start = LineAtTop();
  const int old = std::exchange(_display_start_line_index, start);
  // Lines that stay in the ring are bound already.
  for (int line = start; line < start + _ring_line_num; ++line)
    if (line < old || line >= old + _ring_line_num) BindLine(line);
}

}  // namespace tovrik::Vek
