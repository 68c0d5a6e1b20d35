/*
 * Lays out rows of data in columns and shows those near the view with a fixed set of elements that
 * are bound again as the list moves. Init comes first, then AddElemObject, SetMargin and SetData
 * in any order, and SetupEnd last; before that nothing is laid out. PreLayout places all rows and
 * notes the lines where they start, and UpdateListElement binds elements from the current line on.
 * OnFrame watches position and size, starts both steps when needed and tells the host when a drag
 * reaches an end.
 */
#include "src/ui/CustomScroll.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/UiLayer.h"
#include "src/core/VekDbg.h"
#include "src/ui/MatchViews.h"

namespace tovrik {

ENGINE_COMPONENT(CustomScroll)

constexpr int WIDEST = 960;  // a tablet's width

void CustomScroll::Init(Host<ICustomScroll> host) {
  _interface = host;
  _scrollRect = Get<ScrollView>();
  _isVScroll = _scrollRect->_vertical;
  // The content hangs at the list's start and grows from there.
  UiRect& content = Content().Rect();
  content.SetPivot({0, 1});
  // A vertical list gets (0, 1) to (1, 1), so the content stretches with the width; a horizontal
  // one gets (0, 0) to (0, 1) and stretches with the height. Only the length is set later, by
  // PreLayout.
  content.SetAnchors({0, _isVScroll ? 1 : 0}, {_isVScroll ? 1 : 0, 1});
  ResetScrollPos();
  const Vec2 size = Owner().Rect().Size();
  _defaultContentSize = static_cast<int>(_isVScroll ? size.y : size.x);
  if (_emptyObject) _emptyObject->SetActive(false);
}

// `num` limits how many rows can be seen at once: with too few elements the end of the view stays
// empty. Needs the host from Init, which makes the binders.
void CustomScroll::AddElemObject(SceneObject& base_object, int num) {
  for (int i = 1; i <= num; ++i) {
    SceneObject& element = base_object.Copy(Content());
    element.SetName("obj" + std::to_string(i));
    element.SetLocalRotation(NO_ROTATION);
    std::shared_ptr<ListElementObject> binder = _interface->CreateListElementClass();
    binder->_mainObject = element;
    binder->InitListSceneObject(element);
    _elemList.push_back({std::move(binder), element, nullptr});
  }
}

void CustomScroll::SetMargin(int top, int left, int bottom, int right) {
  _topMargin = top;
  _leftMargin = left;
  _bottomMargin = bottom;
  _rightMargin = right;
}

void CustomScroll::GetMargin(int& top, int& left, int& bottom, int& right) const {
  top = _topMargin;
  left = _leftMargin;
  bottom = _bottomMargin;
  right = _rightMargin;
}

// Compares the list itself, not its rows: the same list with new contents goes on moving. Nothing
// is redrawn until SetupEnd or Relocate.
void CustomScroll::SetData(Rows rows) {
  if (std::exchange(_dataList, rows) != rows) _scrollRect->StopMovement();
}

void CustomScroll::SetupEnd() {
  _isSetupEnd = true;
  Relocate();
}

void CustomScroll::Relocate() {
  if (!_isSetupEnd) return;
  PreLayout();
  // There may be fewer lines than before.
  _drawContentsLayoutNumber = CalcDrawContentsLayoutNumber(GetScrollPos()._pos);
  UpdateListElement();
}

// Back to the state before AddElemObject: elements, data and SetupEnd are needed again, while
// margins and host remain. Each binder hears of the end while its object still exists.
void CustomScroll::Reset() {
  for (const ListElement& element : _elemList) {
    if (!element._gameObject) continue;
    element._elementObject->OnDestroy(*element._gameObject);
    element._gameObject->SetActive(false);
    element._gameObject->Destroy();
  }
  _elemList.clear();
  _contentLayoutNumberList.clear();
  _layoutDataList.clear();
  _dataList = nullptr;
  Content().Rect().SetSize(_isVScroll ? Axis::Vertical : Axis::Horizontal, 0);
  _isSetupEnd = false;
  // Comes after the lists are cleared, as it updates the elements and must find no rows.
  ResetScrollPos();
  _prevPos = Vec3(0);
}

// Leaves the elements as they are; UpdateListElement and OnFrame return at once from here on.
void CustomScroll::Destroy() {
  SetEnabled(false);
  _isDestory = true;
}

void CustomScroll::SetEnableScroll(bool enable) {
  _scrollRect->SetEnabled(enable);
  for (const Ref<ScrollBar>& bar : {_scrollRect->_horizontal_bar, _scrollRect->_vertical_bar})
    if (bar) bar->SetEnabled(enable);
}

void CustomScroll::ResetScrollPos() {
  _scrollRect->StopMovement();
  Content().Rect().SetAnchoredPosition(Vec2(0));
  _drawContentsLayoutNumber = 0;
  UpdateListElement();
}

// Elements are bound again only if the line changes, unlike in ResetScrollPos, which always does
// it.
void CustomScroll::SetScrollPos(const ScrollPosInfo& info) {
  _scrollRect->StopMovement();
  Content().Rect().SetAnchoredPosition(Vec2(info._pos));
  const int line = CalcDrawContentsLayoutNumber(info._pos);
  if (std::exchange(_drawContentsLayoutNumber, line) != line) UpdateListElement();
}

// ---- Layout ---------------------------------------------------------------------------------

void CustomScroll::PreLayout() {
  // Cleared before the check of _colNum, so that a wrong value gives an empty list and not the old
  // layout.
  _contentLayoutNumberList.clear();
  _layoutDataList.clear();
  // OnFrame compares the viewport with this and lays out anew when they differ.
  _room = Viewport().Rect().Size();
  if (_colNum <= 0) return VekDbg::LogError("error : must be _colNum > 0");

  const int width = static_cast<int>(_room.x);
  const int height = static_cast<int>(_room.y);
  // Rows get higher as they get wider, and in a wide window none would be seen whole.
  const int used_width = _isMoreCols ? width : std::min(width, WIDEST);
  // Centres the columns: a width of 1200 uses 960 and leaves 120 on each side.
  _sideRoom = (width - used_width) / 2;
  // With _isMoreCols a wide view gets more columns, not wider ones: 2 columns at 1.5 times
  // UiLayer::WIDTH become 3. Narrow views keep _colNum, as the factor is at least 1.
  const float phones = _isMoreCols ? std::max(_room.x / UiLayer::WIDTH, 1.0f) : 1;
  _shownColNum = static_cast<int>(std::lround(static_cast<float>(_colNum) * phones));
  if (_isVScroll) {
    _defaultContentSize = std::max(height, _topMargin);
    // There is one gap fewer than columns, so one is added before dividing and taken off after. A
    // width of 640 with margins of 10, gaps of 10 and 3 columns gives 630 / 3 - 10 = 200.
    _elementObjectWidth = (used_width + _hInterval - _leftMargin - _rightMargin) / _shownColNum - _hInterval;
  } else {
    _defaultContentSize = std::max(width, _leftMargin);
    _elementObjectWidth = (height + _interval - _topMargin - _bottomMargin) / _shownColNum - _interval;
  }

  // Holds the last row placed in each column. It has at least one entry, which minmax below
  // requires.
  std::vector<ColLayoutData> columns(static_cast<size_t>(_shownColNum));
  const int count = _dataList ? static_cast<int>(_dataList->size()) : 0;
  for (int index = 0; index < count; ++index) PlaceRow(index, columns);

  const auto [shortest, longest] = std::ranges::minmax(columns, {}, &ColLayoutData::_end);
  const int end_margin = _isVScroll ? _bottomMargin : _rightMargin;
  Content().Rect().SetSize(_isVScroll ? Axis::Vertical : Axis::Horizontal,
                           static_cast<float>(std::max(longest._end + end_margin, _defaultContentSize)));
  // The scroll amount beyond which the end counts as reached, 5 before the shortest column runs
  // out: if that ends at 1500 in a view of 1000, it is 495. If all columns end within the view, a
  // pull of more than 10 is needed.
  _contentsEndPosition = longest._end >= _defaultContentSize ? shortest._end - _defaultContentSize - 5 : 10;
  if (count == 0 && _emptyObject) CenterEmptyObject();
}

void CustomScroll::PlaceRow(int index, std::vector<ColLayoutData>& columns) {
  const std::shared_ptr<ScrollData>& data = (*_dataList)[static_cast<size_t>(index)];
  // A row that wants 3 columns where 2 are shown gets 2.
  const int span = std::clamp(data->GetUseCol(), 1, _shownColNum);
  const auto bottom_of = [&](int first) {
    int bottom = -1;
    for (int column = first; column < first + span; ++column)
      bottom = std::max(bottom, columns[static_cast<size_t>(column)]._end);
    return bottom;
  };
  // Takes the place where the row can start earliest, and the first of equals. With columns ending
  // at 100, 50 and 50, a row of span 2 goes to column 1, since column 0 would push it below 100.
  int first = 0;
  for (int column = 1; column + span <= _shownColNum; ++column)
    if (bottom_of(column) < bottom_of(first)) first = column;

  ColLayoutData layout;
  const int bottom = bottom_of(first);
  const int across_gap = _isVScroll ? _hInterval : _interval;
  const int along_gap = _isVScroll ? _interval : _hInterval;
  // GetHeight is a factor of one column's breadth, whatever the span: 0.5 at a breadth of 200
  // gives 100.
  const int length = static_cast<int>(data->GetHeight() * static_cast<float>(_elementObjectWidth));
  const int breadth = span * _elementObjectWidth + (span - 1) * across_gap;
  layout._colIndex = first;
  layout._dataIndex = index;
  layout._data = data;
  layout._start = bottom < 0 ? (_isVScroll ? _topMargin : _leftMargin) : bottom + along_gap;
  layout._end = layout._start + length;
  layout._width = _isVScroll ? breadth : length;
  layout._height = _isVScroll ? length : breadth;
  _layoutDataList.push_back(layout);

  // The oldest row beside this one that still reaches its start.
  int draw_start = -1;
  // If row 3 reaches down to 500 in one column and row 4 starts at 300 in the next, the line at
  // 300 has to draw from row 3, or that would vanish while still in view.
  for (int column = 0; column < _shownColNum; ++column) {
    ColLayoutData& last = columns[static_cast<size_t>(column)];
    if (column >= first && column < first + span)
      last = layout;
    else if (last._end >= layout._start && (draw_start < 0 || last._dataIndex < draw_start))
      draw_start = last._dataIndex;
  }
  // Rows that start level with the one before share its line.
  if (!_contentLayoutNumberList.empty() && _contentLayoutNumberList.back()._scroll == layout._start) return;
  _contentLayoutNumberList.push_back({layout._start, draw_start >= 0 ? draw_start : columns[0]._dataIndex});
}

void CustomScroll::CenterEmptyObject() {
  // The topmost parent with a rect stands for the screen. A list may reach beyond it, and the
  // object should be centred in the part that is seen.
  SceneObject* root = &Owner();
  while (root->Parent() && root->Parent()->HasRect()) root = root->Parent().Get();
  const std::array<Vec3, 4> screen = root->Rect().WorldCorners();
  const std::array<Vec3, 4> list = Owner().Rect().WorldCorners();
  // World lengths are divided by this to get the root's units; the lower limit prevents a division
  // by zero.
  const float unit = std::max(root->Scale().y, 1e-6f);
  const float seen = (std::min(list[1].y, screen[1].y) - std::max(list[0].y, screen[0].y)) / unit;

  _emptyObject->SetParent(Owner());
  _emptyObject->SetLocalScale(Vec3(1));
  UiRect& rect = _emptyObject->Rect();
  const float height = rect.Height();
  // With 800 seen and a height of 200 the inset is 300. A list wholly off screen counts as 0 seen.
  rect.SetInset(Axis::Vertical, false, (std::max(seen, 0.0f) - height) / 2, height);
}

// ---- Elements -------------------------------------------------------------------------------

int CustomScroll::CalcDrawContentsLayoutNumber(Vec3 position) const {
  const int amount = static_cast<int>(ScrollAmount(position));
  const auto next = std::ranges::find_if(_contentLayoutNumberList,
                                         [&](const LayoutInfo& line) { return line._scroll >= amount; });
  return std::max(static_cast<int>(next - _contentLayoutNumberList.begin()) - 1, 0);
}

void CustomScroll::UpdateListElement() {
  if (_isDestory) return;
  if (_emptyObject) _emptyObject->SetActive(_isEnableNoneObject && _isSetupEnd && _layoutDataList.empty());

  std::vector<size_t> rows;
  if (!_contentLayoutNumberList.empty()) {
    const size_t line = static_cast<size_t>(std::max(_drawContentsLayoutNumber, 0));
    const LayoutInfo& from = _contentLayoutNumberList[line];
    int end = static_cast<int>(ScrollAmount(GetScrollPos()._pos)) + _defaultContentSize;
    if (_isVScroll) end += static_cast<int>(SeenBelow(Viewport()));
    if (line == 0) end += _isVScroll ? _topMargin : _leftMargin;
    if (line + 1 < _contentLayoutNumberList.size())
      end += _contentLayoutNumberList[line + 1]._scroll - from._scroll;
    const size_t first = static_cast<size_t>(from._drawStartDataIndex);
    const size_t last = std::min(first + _elemList.size(), _layoutDataList.size());
    // Rows too far down are skipped without ending the loop, as a later row may start higher in
    // another column.
    for (size_t i = first; i < last; ++i)
      if (_layoutDataList[i]._start <= end) rows.push_back(i);
  }
  // elements[i] is the element for rows[i]. The test lets an element that already holds a row's
  // data be recognised. There are never more rows than elements.
  const std::vector<size_t> elements =
      MatchViews(rows.size(), _elemList.size(), [&](size_t row, size_t element) {
        return _elemList[element]._data == _layoutDataList[rows[row]]._data;
      });
  for (size_t i = 0; i < _elemList.size(); ++i)
    if (_elemList[i]._gameObject && std::ranges::count(elements, i) == 0)
      _elemList[i]._gameObject->SetActive(false);
  for (size_t i = 0; i < rows.size(); ++i) ShowElement(_elemList[elements[i]], _layoutDataList[rows[i]]);
}

void CustomScroll::ShowElement(ListElement& element, const ColLayoutData& layout) const {
  if (!element._gameObject) return;
  const Vec2 size(layout._width, layout._height);
  const int column_pitch = _elementObjectWidth + (_isVScroll ? _hInterval : _interval);
  const int across = layout._colIndex * column_pitch;
  const Vec2 corner = _isVScroll ? Vec2(_sideRoom + _leftMargin + across, -layout._start)
                                 : Vec2(layout._start, -(_topMargin + across));
  UiRect& rect = element._gameObject->Rect();
  const Vec2 anchor_min = rect.AnchorMin();
  const Vec2 anchor_max = rect.AnchorMax();
  // Size and position are plain offsets from the top left corner only with these anchors; the
  // element's own are put back below without moving it.
  rect.SetAnchors({0, 1}, {0, 1});
  rect.SetSize(size);
  // The position is that of the pivot, and y points up: a size of 200 by 100 with its pivot in the
  // middle moves 100 right and 50 down from the corner.
  rect.SetAnchoredPosition(
      corner + Vec2(std::nearbyint(rect.Pivot().x * size.x), -std::nearbyint((1 - rect.Pivot().y) * size.y)));
  rect.SetAnchorsInPlace(anchor_min, anchor_max);
  element._data = layout._data;
  element._elementObject->SetListElemData(layout._data);
  // Shown only once it has its new data. The object is checked again, as the binder's code has run
  // in between.
  if (element._gameObject) element._gameObject->SetActive(true);
}

// ---- Drags ----------------------------------------------------------------------------------

bool CustomScroll::Handles(PointerEventKind kind) const {
  return kind == PointerEventKind::BeginDrag || kind == PointerEventKind::EndDrag ||
         kind == PointerEventKind::Scroll;
}

void CustomScroll::OnPointer(PointerEventKind kind, PointerEvent& event) {
  if (kind == PointerEventKind::Scroll) return OnWheel(event.scroll);
  // Handles lets only the begin and end of a drag get here. The end clears _isHeadScroll, so each
  // drag can report once more.
  _isDrag = kind == PointerEventKind::BeginDrag;
  if (!_isDrag) _isHeadScroll = false;
}

void CustomScroll::OnFrame() {
  if (!_isSetupEnd || _isDestory) return;
  if (Viewport().Rect().Size() != _room) Relocate();  // the screen may turn, or its window get another size
  const Vec3 position = GetScrollPos()._pos;
  // _prevPos stays as it was, so very slow movement adds up until it counts.
  if (Near(position, _prevPos)) return;
  const int line = CalcDrawContentsLayoutNumber(position);
  if (std::exchange(_drawContentsLayoutNumber, line) != line) UpdateListElement();
  const Vec3 old = std::exchange(_prevPos, position);
  TellEnds(ScrollAmount(position), ScrollAmount(old));
}

// Speaks only during a drag, not while the list runs on by itself, and only when moving towards
// the end in question. Despite its name, _isHeadScroll blocks further reports from both ends.
void CustomScroll::TellEnds(float amount, float old_amount) {
  if (!_isDrag || _isHeadScroll || !_interface) return;
  if (amount > old_amount && amount > static_cast<float>(_contentsEndPosition)) {
    _isHeadScroll = true;
    _interface->OnContentsEnd();
  } else if (amount < 0 && amount < old_amount) {
    _isHeadScroll = true;
    _interface->OnContentsHead();
  }
}

// A wheel has no drag to limit the reports: each turn towards the end calls OnContentsEnd again
// while the list is there, so the host must cope with repeats. The head is never reported from
// here.
void CustomScroll::OnWheel(Vec2 scroll) {
  if (!_isSetupEnd || _isDestory || !_interface) return;
  const bool is_across = !_isVScroll && scroll.x != 0;
  const float way = is_across ? scroll.x : -scroll.y;  // towards the list's end
  const int axis = _isVScroll ? 1 : 0;
  const float hidden = Content().Rect().Size()[axis] - Viewport().Rect().Size()[axis];
  // A content of 1000 in a view of 1000 hides 0, which gives -1, so even an unmoved list at 0
  // counts as at its end.
  const float end = std::min(static_cast<float>(_contentsEndPosition), hidden - 1);  // short lists can't move
  if (way > 0 && ScrollAmount(GetScrollPos()._pos) > end) _interface->OnContentsEnd();
}

}  // namespace tovrik
