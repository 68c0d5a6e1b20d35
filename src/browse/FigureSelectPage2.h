// The user's figures, and the way to their poses and into the editor.
#pragma once

#include "src/app/PageBase.h"
#include "src/browse/FigureFilterDialog.h"
#include "src/browse/SortDialog.h"

namespace tovrik {

class EditDataListView;
class FigureInfoView;
class FigureSelectScroller;
struct MZRPackageModel;

class FigureSelectPage2 : public PageBase {
 public:
  struct Params {
    std::optional<std::string> ZR_NAME;  // the figure to begin with; the editor leads back with it
    BOOST_DESCRIBE_CLASS(Params, (), (ZR_NAME), (), ())
  };
  void OnPlayBgm() override;
  void StartFrame() override;
  bool IsStartFrameCmpCustom() override { return true; }
  Task PreEndFrame() override;

  Ref<SceneObject> FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>& params) override;

  Ref<SceneObject> _figure_list_panel;  // all that is seen while no figure's poses are
  Ref<FigureSelectScroller> _figure_list;
  Ref<SceneObject> _no_figure_obj;
  Ref<FigureInfoView> _info_view;
  Ref<EditDataListView> _edit_data_view;
  Ref<Button> _filter_button;
  Ref<Button> _sort_button;
  Ref<FigureFilter::FigureFilterDialog> _filter_dialog;
  Ref<Sort::SortDialog> _sort_dialog;

 private:
  using Package = std::shared_ptr<const MZRPackageModel>;

  Task Start();
  // The chosen figure stays so while it is still to be seen.
  void CreateFigureScroller();
  std::vector<Package> GetFilterApplyingMZRPackageModelData() const;
  void Select(const std::string& name);
  void MakeRoomForInfo();
  void OpenPoses();
  void ClosePoses();

  FigureFilter::FigureFilterData _figure_filter_data;
  Sort::SortData _sort_data;
  std::string _select_name;  // empty: none

  ENGINE_DESCRIBE(FigureSelectPage2, PageBase, _figure_list_panel, _figure_list, _no_figure_obj, _info_view,
                  _edit_data_view, _filter_button, _sort_button, _filter_dialog, _sort_dialog)
};

}  // namespace tovrik
