// Whether the tables of poses say what the figures themselves do.
#pragma once

#include "src/app/PageBase.h"
#include "src/debug/scenes/ReleaseItemCheckScroller.h"
#include "src/figure/ZRPose.h"

namespace engine {
class Button;
class Dropdown;
class TextGraphic;
class Toggle;
}  // namespace engine

namespace tovrik {

// Loads one figure after the other, and compares the parts that its preset poses use with those that the
// tables have for them.
class ReleaseItemCheckPage : public PageBase {
 public:
  inline static const std::string FOLDER_NAME = "パーツチェック";
  inline static const std::string FILENAME_PREFIX = "PartsCheck_";
  inline static const std::string DATE_TIME_FORMAT = "yyyyMMddHHmmssfff";

  void StartFrame() override;

  using Row = std::shared_ptr<ReleaseItemCheckScrollerData>;
  // None when all is as it should be.
  static Row CreateScrollerData(const MZRPackageModel& package, const ZRPose& pose);
  // The rows' file, in a folder of the app's own.
  static std::string CreateExportText(const Scroller::Rows& rows);
  static std::string GetExportPath();  // empty when the setting leads out of the app's folder

 private:
  using PackageRow = std::shared_ptr<const MZRPackageModel>;

  void SetupFigureSelectUIGroup();
  void SetupPoseSelectUIGroup(int zr_package_id);
  // What the chosen figure or pose is for: there is nothing to choose for all of them.
  void SetChoiceEnabled(bool is_figure_too, bool is_enabled);
  std::vector<PackageRow> GetPackagesToCheck() const;
  Task Execution();
  void CheckPoses(const MZRPackageModel& package, const std::vector<ZRPose::Ptr>& poses);
  void Export() const;

  Ref<Dropdown> _figure_dropdown;
  Ref<Toggle> _figure_all_tgl;
  Ref<Toggle> _figure_individual_tgl;
  Ref<Dropdown> _pose_dropdown;
  Ref<Toggle> _pose_all_tgl;
  Ref<Toggle> _pose_individual_tgl;
  Ref<Button> _exe_btn;
  Ref<Button> _export_btn;
  Ref<ReleaseItemCheckScroller> _scroller;
  Ref<TextGraphic> _result_text;
  Ref<SceneObject> _stage;  // where the figure stands that is being looked at

  Scroller::Rows _scroller_data_list;
  std::vector<int> _zr_package_id_list;  // of the choice's rows
  std::vector<int> _zr_pose_id_list;

  ENGINE_DESCRIBE(ReleaseItemCheckPage, PageBase, _figure_dropdown, _figure_all_tgl, _figure_individual_tgl,
                  _pose_dropdown, _pose_all_tgl, _pose_individual_tgl, _exe_btn, _export_btn, _scroller,
                  _result_text, _stage)
};

}  // namespace tovrik
