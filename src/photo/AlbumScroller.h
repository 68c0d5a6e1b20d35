// The grid of the album: the photos and movies of each day below its date.
#pragma once

#include "src/photo/Album.h"
#include "src/ui/Scroller.h"

namespace tovrik {

// A cell, or a day's date.
struct AlbumScrollerData : ScrollerData {
  // Shows an entry; the key is its name.
  static std::shared_ptr<AlbumScrollerData> Of(Album::Entry entry);

  bool is_album_data = true;
  Album::Entry entry;  // dates have none
  bool is_favorite = false;
  bool is_selectable = true;
  bool is_uploaded_sns = false;
};

// "Viewport/Content/BaseObj" is the template of the cells, with any of the marks "MovieIcon", "FavoriteIcon",
// "Posted" and "Selected".
class AlbumScroller : public Scroller_SelectingActive {
 public:
  AlbumScroller() { _keeps_file_pictures = true; }
  // Adds a cell, below a new date where that isn't the one of the last cell.
  static void AddCell(std::vector<Row>& rows, const std::string& date,
                      std::shared_ptr<AlbumScrollerData> cell);
  // In the user's language.
  static std::string DayOf(const AlbumEntry& entry);

  // After a change of the rows the list stays where it was.
  void SetupScrollItem() override;
  void CreateViewObj() override;
  void UpdateItemListForVertical(Vec2 scroll_pos) override;
  void UpdateItem(int index, SceneObject& view, bool should_show) override;
  void UpdateItemView(int index, SceneObject& view) override;
  void Destroy() override;

  Ref<SceneObject> _base_date_item_obj;
  float _drawing_area_offset_height = 600;  // how much more than can be seen is kept ready

 private:
  // Cells side by side, or a date.
  struct Line {
    int first;  // row
    int count;
    float top, height;
  };
  std::shared_ptr<AlbumScrollerData> GetAlbumData(int index) const {
    return std::static_pointer_cast<AlbumScrollerData>(GetScrollerData(index));
  }
  void CreateDataList();

  std::vector<Line> _lines;
  Views _date_views;

  ENGINE_DESCRIBE(AlbumScroller, Scroller_SelectingActive, _base_date_item_obj, _drawing_area_offset_height)
};

}  // namespace tovrik
