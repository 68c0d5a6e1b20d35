// A long list of rows of any length, shown by a small pool of elements.
#pragma once

#include "engine/ui/ScrollView.h"
#include "src/core/Common.h"
#include "src/core/Host.h"

namespace tovrik {

// Stands beside a scroll view, whose direction is the list's. Rows are laid out once, each in the columns
// whose bottom is highest; while the user scrolls, the pool is bound to those in view. Pulling the list
// beyond an end tells the host once a drag, so that it can fetch more.
class CustomScroll : public Component, public PointerHandler {
 public:
  // A row; lists derive their own.
  struct ScrollData {
    virtual ~ScrollData() = default;
    virtual float GetHeight() const = 0;  // its length along the list, in element widths
    virtual int GetUseCol() const { return 1; }
  };

  // Binds one element of the pool.
  class ListElementObject {
   public:
    virtual ~ListElementObject() = default;
    virtual void InitListSceneObject(SceneObject& element) = 0;
    virtual void SetListElemData(const std::shared_ptr<ScrollData>& data) = 0;
    virtual void OnDestroy(SceneObject& /*element*/) {}
    Ref<SceneObject> _mainObject;
  };

  class ICustomScroll {
   public:
    virtual ~ICustomScroll() = default;
    virtual std::unique_ptr<ListElementObject> CreateListElementClass() = 0;
    virtual void OnContentsHead() = 0;
    virtual void OnContentsEnd() = 0;
  };

  // How far the content has moved from its place at the list's start.
  struct ScrollPosInfo {
    Vec3 _pos{0};

    // ---- No screen calls these ----
    float GetScrollAmount() const { return _pos.y; }
  };

  // The list is shared: the host extends it and calls Relocate.
  using Rows = std::shared_ptr<std::vector<std::shared_ptr<ScrollData>>>;

  void Init(Host<ICustomScroll> host);
  void AddElemObject(SceneObject& base_object, int num);
  void SetData(Rows rows);
  void SetupEnd();
  void Relocate();
  void UpdateList() { UpdateListElement(); }
  void Reset();

  void EnableNoneObject(bool enable) { _isEnableNoneObject = enable; }
  void SetMargin(int top, int left, int bottom, int right);
  void GetMargin(int& top, int& left, int& bottom, int& right) const;
  void SetColNum(int col_num) { _colNum = col_num; }
  // The number is for a phone: wider lists have more columns, of about the same size.
  void EnableMoreCols(bool is_on) { _isMoreCols = is_on; }

  void ResetScrollPos();
  void SetScrollPos(const ScrollPosInfo& info);
  ScrollPosInfo GetScrollPos() const { return {Vec3(Content().Rect().AnchoredPosition(), 0)}; }

  // Sees the drags of the scroll view on the same object, and the wheel.
  bool Handles(PointerEventKind kind) const override;
  void OnPointer(PointerEventKind kind, PointerEvent& event) override;
  void OnFrame() override;

  int _leftMargin = 0, _rightMargin = 0, _topMargin = 0, _bottomMargin = 0;
  int _interval = 5;   // between elements, one above the other
  int _hInterval = 5;  // side by side
  int _colNum = 1;
  Ref<SceneObject> _emptyObject;  // shown when there are no rows; may be none

  // ---- No screen calls these ----
  void Destroy();
  void ClearList() { Reset(); }
  void SetInterval(int interval) { _interval = interval; }
  void SetEnableScroll(bool enable);

 private:
  // Where a row stands: offsets along the list from its start. Also what a column ends with.
  struct ColLayoutData {
    int _colIndex = 0;
    int _start = -1;
    int _end = -1;
    int _width = 0;
    int _height = 0;
    int _dataIndex = 0;
    std::shared_ptr<ScrollData> _data;  // the host may change its list before it calls Relocate
  };
  // A start that differs from that of the row before.
  struct LayoutInfo {
    int _scroll = 0;
    int _drawStartDataIndex = 0;  // the oldest row that still reaches here
  };
  struct ListElement {
    std::shared_ptr<ListElementObject> _elementObject;
    Ref<SceneObject> _gameObject;
    std::shared_ptr<ScrollData> _data;  // the row that it was last bound to
  };

  SceneObject& Content() const { return *_scrollRect->_content; }
  SceneObject& Viewport() const { return *Content().Parent(); }
  // Grows towards the list's end.
  float ScrollAmount(Vec3 position) const { return _isVScroll ? position.y : -position.x; }
  void PreLayout();
  void PlaceRow(int index, std::vector<ColLayoutData>& columns);
  void CenterEmptyObject();
  int CalcDrawContentsLayoutNumber(Vec3 position) const;
  void UpdateListElement();
  void ShowElement(ListElement& element, const ColLayoutData& layout) const;
  void TellEnds(float amount, float old_amount);
  // A wheel can't pull the list beyond its end: turned on there, it asks for more.
  void OnWheel(Vec2 scroll);

  Host<ICustomScroll> _interface;
  Ref<ScrollView> _scrollRect;
  Rows _dataList;
  std::vector<ListElement> _elemList;
  std::vector<LayoutInfo> _contentLayoutNumberList;
  std::vector<ColLayoutData> _layoutDataList;  // one a row
  Vec3 _prevPos{-1};
  int _defaultContentSize = 0;  // the viewport's length
  int _elementObjectWidth = 0;  // of one column
  int _shownColNum = 1;
  int _sideRoom = 0;  // left free on both sides of a list that goes down
  Vec2 _room{0};      // the viewport's size, when the rows got their places
  int _drawContentsLayoutNumber = -1;
  int _contentsEndPosition = 0;  // scrolling beyond it by a drag asks for more
  bool _isSetupEnd = false;
  bool _isDestory = false;
  bool _isVScroll = true;
  bool _isHeadScroll = true;  // this drag has told the host
  bool _isDrag = false;
  bool _isEnableNoneObject = true;
  bool _isMoreCols = false;

  ENGINE_DESCRIBE(CustomScroll, Component, _leftMargin, _rightMargin, _topMargin, _bottomMargin, _interval,
                  _hInterval, _colNum, _emptyObject)
};

}  // namespace tovrik
