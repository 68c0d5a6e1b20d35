// Thumbnail lists and grids that keep only as many cells as can be seen.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "src/content/ABMgr.h"
#include "src/core/Common.h"

#include <deque>

namespace tovrik {

struct LocalizationTextData;
struct ScrollerData;

// Stands on the object of a scroll view with the children "Viewport/Content/BaseObj" (the cell's template),
// "Scrollbar Horizontal" and "Scrollbar Vertical". A cell shows its picture on "Image" or "Artwork",
// "DummyImage" while it loads, and its text on "Text" or "Name/Text". While the user scrolls, cells that have
// left are bound to the rows that come. Derived lists bind their own cells in UpdateItemView.
class Scroller : public Component, public PointerHandler {
 public:
  enum class SCROLL_MODE { horizontal, vertical };
  enum class LOAD_MODE { asset, app, resources };  // a bundle's asset, a file of the app, a built-in resource

  // On every cell.
  class ViewData : public Component {
   public:
    int index = -1;             // the row that it is bound to
    bool is_selecting = false;  // for callers to come
    std::string assets_path;    // what it shows or is loading
    std::string image_path;
    TaskHandle coroutine;  // that loads its picture

   private:
    ENGINE_DESCRIBE(ViewData, Component)
  };
  using Row = std::shared_ptr<ScrollerData>;
  // Shared with the list's owner.
  using Rows = std::shared_ptr<std::vector<Row>>;

  virtual void Startup(SCROLL_MODE mode, Rows scroller_data_list, bool is_page_scroll = false);
  virtual void Initialized(SCROLL_MODE mode, bool is_page_scroll);
  virtual void SetupScrollItem();
  virtual void CreateViewObj();
  virtual void RefreshViewObj();
  // Binds every shown cell to its own row again.
  virtual void RefreshItemView();
  // After the rows have changed; the list starts from its head. With is_init the cells are made anew, without
  // it rows that stay keep theirs: for a list that is filtered while the user types.
  virtual void ChangeScrollerData(bool is_init, SCROLL_MODE mode, bool is_page_scroll = false);
  virtual int GetStartIndex(Vec2 scroll_pos) const;
  virtual void UpdateItemListForVertical(Vec2 scroll_pos);
  virtual void UpdateItemListForHoraizontal(Vec2 scroll_pos);
  // Puts a cell to its place; a shown one is bound.
  virtual void UpdateItem(int index, SceneObject& view, bool should_show);
  virtual void UpdateItemView(int index, SceneObject& view);
  virtual int GetScrollerDataCount() const;
  virtual float GetPaddingHorizontal() const;
  virtual void OnItemObjClicked(SceneObject& view, const std::string& key);
  virtual void OnPointerUp(PointerEvent& event);
  virtual void OnPointerDown(PointerEvent& event);
  virtual Ref<SceneObject> GetItemObj(int index) const;
  // For the end of the screen: gives back the cells and their pictures.
  virtual void Destroy();

  Row GetScrollerData(int index) const;
  const Rows& GetScrollerDataList() const { return _scroller_data_list; }
  void SetScrollerData(Rows rows) { _scroller_data_list = std::move(rows); }
  Row GetActiveScrollData() const { return GetScrollerData(std::abs(_active_page_index)); }
  float GetScrollBarPos() const;  // vertical lists: 1 is the top
  void SetScrollBarPos(float position);
  // Before the list starts: as many cells side by side as there is room for, also when that changes.
  void FillWidth();
  // Brings a row into sight, and moves the list no further than it must.
  void ShowRow(const std::string& key);
  bool IsVerticalScrollMode() const { return _mode == SCROLL_MODE::vertical; }
  static bool IsSameImage(const std::string& now_image, const std::string& now_bundle,
                          const std::string& next_image, const std::string& next_bundle) {
    return now_image == next_image && now_bundle == next_bundle;
  }
  Task LoadThumbnail(Ref<SceneObject> view, std::string assets_path, std::string image_path,
                     LOAD_MODE load_mode);

  void OnEnabled() override;
  void OnFrame() override;
  bool Handles(PointerEventKind kind) const override;
  void OnPointer(PointerEventKind kind, PointerEvent& event) override;

  std::function<void(const Row& row)> _item_listener;                 // a cell was tapped
  std::function<void(const std::string& key)> _active_item_listener;  // a page move has ended

  Ref<SceneObject> _base_item_obj;
  Ref<SceneObject> _canvas_obj;  // whose rectangle is the screen
  std::string _image_obj_path = "Image";
  bool _align_to_center = true;
  float _padding_left = 0, _padding_right = 0, _padding_top = 0, _padding_bottom = 0;
  float _space_horizontal = 10, _space_vertical = 10;
  int _max_row_count = 3, _max_column_count = 3;
  bool _is_screen_size_fixed_value = true;
  float _screen_width = 720, _screen_height = 1280;
  float _move_verocity = 10;  // units a frame

  // ---- No screen calls these ----
  // Starts it; built-in pictures are there at once and give no task.
  TaskHandle LoadThumbnail2(Ref<SceneObject> view, const std::string& assets_path,
                            const std::string& image_path, LOAD_MODE load_mode);

 protected:
  void FindParts();
  void ResetPosition();
  // What both modes have in common: scrolling along one axis, the content anchored at the list's head.
  void SetupContent(float length);
  void LoadPlaceholder();
  void AddCellParts(SceneObject& cell);
  void ForgetUnfinished(const SceneObject& cell) const;  // its picture is loaded anew then
  using Views = std::vector<Ref<SceneObject>>;
  // These and no others, in views that are free for them or new. The first get their pictures first.
  void ShowRows(std::vector<int> rows, Views& views, const Ref<SceneObject>& base_obj);
  float GetScreenLength(Axis axis) const;
  float GetListLength() const;
  float ViewportLength() const;
  Axis MainAxis() const { return IsVerticalScrollMode() ? Axis::Vertical : Axis::Horizontal; }
  // Cells side by side, and from one line of them to the next.
  int CellsInLine() const { return std::max(IsVerticalScrollMode() ? _max_column_count : _max_row_count, 1); }
  int LinesFor(int count) const { return (count + CellsInLine() - 1) / CellsInLine(); }
  float LinePitch() const;
  void UpdatePageScrollItemView();

  Ref<SceneObject> _viewport_obj;
  Ref<SceneObject> _content_area_obj;
  Ref<ScrollBar> _scrollbar_horaizontal;
  Ref<ScrollBar> _scrollbar_vertical;
  Ref<ScrollView> _scroll_rect;
  Rows _scroller_data_list;
  Views _item_views;
  bool _keeps_file_pictures = false;  // for files that never change
  SCROLL_MODE _mode = SCROLL_MODE::vertical;
  bool _is_page_scroll = false;
  float _content_area_height = 0, _content_area_width = 0;
  Vec2 _item_size{50};
  int _total_item_count = 0;
  int _max_valiable_item_count = 0;  // cells
  int _rendered_start_row_index = 0, _rendered_start_column_index = 0;

 private:
  void CountColumns();
  Task WaitForRelease(PointerEvent event);
  void RecycleViews(int start_line);
  static bool ShowsImage(const SceneObject& view, const Row& row);
  Task MoveItemToPrescribedPosition(Vec2 target_pos);
  std::optional<std::shared_ptr<Texture>> FindRecent(const std::string& path) const;
  void KeepRecent(const std::string& path, const std::shared_ptr<Texture>& texture);
  void BeginLoading(SceneObject& view, const std::string& assets_path, const std::string& image_path);
  void ShowThumbnail(Ref<SceneObject> view, const std::shared_ptr<Texture>& texture);
  Ref<SceneObject> FindImage(const SceneObject& view) const;

  // Those loaded last stay, so that scrolling back shows them at once; none for what can't be had.
  using RecentPicture = std::pair<std::string, std::shared_ptr<Texture>>;
  std::deque<RecentPicture> _recent_pictures;
  std::shared_ptr<Texture> _temp_texture;
  TaskHandle _coroutine;  // of a page move
  int _active_page_index = 0;
  bool _fills_width = false;
  float _laid_out_width = 0;   // the list's own, when its cells got their places
  float _laid_out_length = 0;  // for which there are cells enough
  bool _tap_flag = false;      // a finger is on the list
  TaskHandle _touch_task;

  ENGINE_DESCRIBE(Scroller, Component, _base_item_obj, _canvas_obj, _image_obj_path, _align_to_center,
                  _padding_left, _padding_right, _padding_top, _padding_bottom, _space_horizontal,
                  _space_vertical, _max_row_count, _max_column_count, _is_screen_size_fixed_value,
                  _screen_width, _screen_height, _move_verocity)
};

// A row; lists derive their own.
struct ScrollerData {
  virtual ~ScrollerData() = default;
  void SetText(const std::shared_ptr<LocalizationTextData>& data);  // may be none
  // Its icon as the picture.
  void SetItemIcon(int item_type, int item_id, int param1 = 0, int param2 = 0);

  std::string key;
  std::string text;
  std::string text_font_name;
  std::string assets_path;  // the bundle
  std::string image_path;   // asset, file or resource
  bool is_preset = false;
  bool is_lock = false;
  Scroller::LOAD_MODE load_mode = Scroller::LOAD_MODE::asset;
};

// Marks the cells of chosen rows by their child "Selected".
class Scroller_SelectingActive : public Scroller {
 public:
  void AddSelectingKey(const std::string& key);
  void RemoveSelectKey(const std::string& key);
  void ClearSelectingKeyList();
  bool IsSelecting(const std::string& key) const { return std::ranges::count(_selecting_key_list, key) > 0; }
  virtual void UpdateAllSelectionStateUI();

  void UpdateItemView(int index, SceneObject& view) override;
  void Destroy() override;

 protected:
  std::vector<std::string> _selecting_key_list;

 private:
  void ShowSelection(const SceneObject& view) const;
  ENGINE_DESCRIBE(Scroller_SelectingActive, Scroller)
};

}  // namespace tovrik
