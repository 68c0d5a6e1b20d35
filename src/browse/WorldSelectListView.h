// The worlds as a list, with what the user has and has made in each.
#pragma once

#include "src/browse/FigureFilterDialog.h"
#include "src/browse/SortDialog.h"
#include "src/ui/VekVerticalScrollView.h"

namespace engine {
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

struct MWorldModel;

struct WorldScrollItemModel : Vek::VekScrollDataBase {
  std::shared_ptr<const MWorldModel> _model;
  std::string _disp_name;  // in the present language
  int _create_diorama_num = 0;
  int _have_figure_num = 0;
  int _have_diorama_base_num = 0;
  int _have_diorama_parts_num = 0;
  int _have_stamp_num = 0;
  bool _is_selected = false;

  int GetTotalHaveItemNum() const {
    return _have_figure_num + _have_diorama_base_num + _have_diorama_parts_num + _have_stamp_num;
  }
};

class WorldSelectItem : public Vek::VekScrollItem {
 public:
  void OnCreated() override;
  void UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) override;
  void UpdateSelected() { _select_obj->SetActive(_data && _data->_is_selected); }
  const std::shared_ptr<WorldScrollItemModel>& GetData() const { return _data; }

 private:
  Ref<Image> _world_thumbnail_image;
  Ref<Button> _button;
  Ref<RichText> _name_text;
  Ref<RichText> _create_dioramanum_num_text;
  Ref<RichText> _have_figure_num_text;
  Ref<RichText> _have_diorama_base_num_text;
  Ref<RichText> _have_diorama_parts_num_text;
  Ref<RichText> _have_stamp_num_text;
  Ref<SceneObject> _select_obj;
  std::shared_ptr<WorldScrollItemModel> _data;
  TaskHandle _loading;  // of the picture

  ENGINE_DESCRIBE(WorldSelectItem, VekScrollItem, _world_thumbnail_image, _button, _name_text,
                  _create_dioramanum_num_text, _have_figure_num_text, _have_diorama_base_num_text,
                  _have_diorama_parts_num_text, _have_stamp_num_text, _select_obj)
};

// All worlds that are released, but for the one of everything.
class WorldSelectListView : public Component {
 public:
  using Row = std::shared_ptr<WorldScrollItemModel>;

  // Told the row that the user has chosen; none when a second tap takes the choice back.
  void SetData(FigureFilter::FigureFilterData filter, Sort::SortData sort,
               std::function<void(const Row&)> select_world_func);
  // These begin again at the top, with nothing chosen.
  void SetFigureFilterData(FigureFilter::FigureFilterData filter);
  void SetSortData(Sort::SortData sort);
  void SetDisableSelect() { Select(nullptr); }
  // Leaves room for something below the list, and keeps the chosen row in sight.
  void SetBottom(float height);
  // The cell of a world, which then stays where it is; none while it isn't seen.
  Ref<SceneObject> FindWorldSelectListItemObj(const std::string& world_id) const;

  Ref<Vek::VekVerticalScrollView> _scroll_view;

 private:
  void CretaeScrollItem();
  std::vector<Row> CreateRows() const;
  bool CheckInputText(const WorldScrollItemModel& row) const;
  void SortList(std::vector<Row>& rows) const;
  void OnItemSelect(const WorldSelectItem& item);
  void Select(const Row& row);

  FigureFilter::FigureFilterData _figure_filter_data;
  Sort::SortData _sort_data;
  std::function<void(const Row&)> _select_world_func;
  Row _select_row;

  ENGINE_DESCRIBE(WorldSelectListView, Component, _scroll_view)
};

}  // namespace tovrik
