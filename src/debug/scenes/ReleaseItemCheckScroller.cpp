/*
 * Fills the cells of a list in which each row holds the result for one pose. UpdateItemView gets
 * the row by its index, writes figure and pose with their ids, and turns each of the four lists of
 * differences into one text through ListText.
 */
#include "src/debug/scenes/ReleaseItemCheckScroller.h"

#include "engine/core/ComponentType.h"
#include "src/core/util/UtilText.h"
#include "src/ui/UtilBinding.h"

#include <boost/algorithm/string/join.hpp>

namespace tovrik {

ENGINE_COMPONENT(ReleaseItemCheckScroller)

bool ReleaseItemCheckScrollerData::HasAny() const {
  // One entry in one of the four lists is enough; the ids and names of figure and pose don't
  // count.
  return !required_undefined_parts_name_list.empty() || !unnecessary_undefined_parts_name_list.empty() ||
         !required_undefined_release_item_data_id_list.empty() ||
         !unnecessary_undefined_release_item_data_id_list.empty();
}

std::string ListText(const std::vector<std::string>& names) {
  return names.empty() ? "-" : boost::algorithm::join(names, ",");
}

// Goes through the version for names, so both give the same form: {3, 7} becomes "3,7" and an
// empty list "-".
std::string ListText(const std::vector<int>& ids) {
  std::vector<std::string> texts;
  for (const int id : ids) texts.push_back(std::to_string(id));
  return ListText(texts);
}

void ReleaseItemCheckScroller::UpdateItemView(int index, SceneObject& view) {
  // Set before the row is looked up, so the view has its index even when there is no row and its
  // texts stay as they were.
  view.Get<ViewData>()->index = index;
  const Row any_row = GetScrollerData(index);
  if (!any_row) return;
  // The cast isn't checked: this scroller may only be given rows of this type.
  const auto& row = static_cast<const ReleaseItemCheckScrollerData&>(*any_row);
  Util::SetUIText(view, "FigureText",
                  Util::Format("フィギュア名：{0}({1})", row.figure_name, row.zr_package_id));
  Util::SetUIText(view, "PoseText", Util::Format("ポーズ名：{0}({1})", row.pose_name, row.zr_pose_id));
  Util::SetUIText(view, "MZRPoseGroup/NecessaryText", ListText(row.required_undefined_parts_name_list));
  Util::SetUIText(view, "MZRPoseGroup/UnnecessaryText", ListText(row.unnecessary_undefined_parts_name_list));
  Util::SetUIText(view, "MReleaseItemGroup/NecessaryText",
                  ListText(row.required_undefined_release_item_data_id_list));
  Util::SetUIText(view, "MReleaseItemGroup/UnnecessaryText",
                  ListText(row.unnecessary_undefined_release_item_data_id_list));
}

}  // namespace tovrik
