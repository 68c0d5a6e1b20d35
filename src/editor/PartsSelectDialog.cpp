/*
 * Lets the user change a figure's parts and funnel poses from a scroller, with each tap applied at
 * once. Edit shows the rows and waits for the end; OnRowTap sorts out rows that are locked or not
 * yet owned, and Use makes the change between begin_change and end_change, taking it back if it
 * became too costly. The figure itself holds the result, and the marks on the rows are read from
 * it again after each change. A row's key has to be the name under which the figure or the funnel
 * pose table finds the item.
 */
#include "src/editor/PartsSelectDialog.h"

#include "engine/core/ComponentType.h"
#include "src/content/MDataMgr.h"
#include "src/core/ItemParam.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilObject.h"

namespace tovrik {

ENGINE_COMPONENT(PartsSelectScroller)
ENGINE_COMPONENT(PartsSelectDialog)

using PARTS_TYPE = MZRPartsModel::PARTS_TYPE;

namespace {

// Some parts don't go with some poses.
bool IsFitting(const MZRPartsModel& parts, const ZRObj& figure) {
  // Without a pose, or with one whose name isn't in the table for this package, nothing is ruled
  // out.
  if (!figure._now_zr_pose) return true;
  const auto pose =
      MDataMgr::Instance().GetMZRPoseModelMgr().GetData(parts.zr_package_id, figure._now_zr_pose->_name);
  return !pose || parts.IsUseOkPose(pose->zr_pose_id);
}

std::shared_ptr<DataSelectScrollerData> CreateRow(const MZRPartsModel& parts, const ZRObj& figure) {
  const auto row = std::make_shared<DataSelectScrollerData>();
  row->SetParts(parts);
  row->is_lock = !IsFitting(parts, figure);
  return row;
}

std::shared_ptr<DataSelectScrollerData> CreateRow(const MZRPoseFunnelModel& pose, const ZRPackage& package) {
  const auto row = std::make_shared<DataSelectScrollerData>();
  row->key = row->name = pose.name;
  row->SetText(MDataMgr::Instance().GetTextData(pose.disp_name_id));
  row->assets_path = VekPath::GetABPath_PoseFunnel(package.GetName());
  row->image_path = pose.GetPoseFunnelImageName();
  row->item_type = ItemType::FunnelPose;
  row->is_getting = true;  // they come with the figure
  return row;
}

}  // namespace

void PartsSelectScroller::UpdateItemView(int index, SceneObject& view) {
  DataSelectScroller::UpdateItemView(index, view);
  if (const Row row = GetScrollerData(index)) Util::SetActive_ObjPath(view, "NotFitting", row->is_lock);
}

Task PartsSelectDialog::Edit(Work work) {
  _work = std::move(work);
  _scroller->_item_listener = [this](const Scroller::Row& row) {
    // The cast holds because ShowList fills the scroller with CreateRow's results only.
    OnRowTap(static_cast<const DataSelectScrollerData&>(*row));
  };
  Owner().SetActive(true);
  ShowList();
  co_await Open();
  // The figure may go while the sheet is open. Then the sheet closes by itself, and OnRowTap drops
  // the taps that still come.
  co_await Until{[this] { return IsEnd() || !_work.figure; }};
  co_await Close();
}

void PartsSelectDialog::OnDisabled() {
  _scroller->Destroy();
}

void PartsSelectDialog::ShowList() {
  const MDataMgr& master = MDataMgr::Instance();
  const ZRPackage& package = *_work.figure->_zr_package;
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  for (const auto& parts :
       SortedForList(master.GetMZRPartsModelMgr().GetFindDataList_byZRPackageId(package.GetId())))
    rows->push_back(CreateRow(*parts, *_work.figure));
  // This check also covers TakeFunnelPose, which uses the handle without asking and is reached
  // through these rows.
  if (package._ab_handle_pose_funnel)
    for (const auto& pose : SortedForList(master.GetMZRPoseFunnelModelMgr().GetFindDataList(package.GetId())))
      rows->push_back(CreateRow(*pose, package));
  _scroller->Startup(Scroller::SCROLL_MODE::vertical, rows);
  ShowUsed();
}

void PartsSelectDialog::ShowUsed() {
  _scroller->ClearSelectingKeyList();
  const ZRPose::Ptr now = _work.figure->CreateZRPose("", -1);
  for (const std::string& name : now->_parts.GetUseAllPartsNameList()) _scroller->AddSelectingKey(name);
}

// ---- A choice ---------------------------------------------------------------------------------

void PartsSelectDialog::OnRowTap(const DataSelectScrollerData& row) {
  // The lock counts first, so a part that doesn't go with the pose isn't offered for unlocking.
  if (!_work.figure || row.is_lock) return;
  if (row.is_getting) return Use(row);
  _scroller->Unlock(row, _work.release_item_dialog, nullptr);
}

void PartsSelectDialog::Use(const DataSelectScrollerData& row) {
  ZRObj& figure = *_work.figure;
  Run(_work.begin_change);
  const ZRPose::Ptr before = figure.CreateZRPose("", -1);
  // Only a rise is checked, and only once the change is made. If the cost goes from 40 to 55 and
  // is_cost_fine says no, the pose in before is applied again; from 40 to 35 it isn't even asked,
  // so a work that is over its limit can still be made cheaper.
  const int cost = figure.GetCost();
  if (row.item_type == ItemType::FunnelPose)
    TakeFunnelPose(row.key);
  else if (const Ref<ZRExPartsGroup> group = figure.GetFindZRPartsGroup(row.key))
    PutToNextPlace(*group);
  else if (const Ref<ZRChangeParts> parts = figure.GetFindZRChangeParts(row.key))
    figure.SetUseChangeParts(parts->_group_name, row.key);
  else if (const Ref<ZRTransformParts> arrangement = figure.GetFindZRTransformParts(row.key))
    figure.SetUseTransformParts(arrangement->_group_name, row.key);
  figure.UpdateCheckRemoveUseParts();
  // What a change costs depends on all that it takes off.
  if (figure.GetCost() > cost && !_work.is_cost_fine()) figure.SetupApplyPoseParts(*before, false);
  Run(_work.end_change);
  ShowUsed();
}

// With the active points A, B and C, a part at B goes to C. At C there is no next place: a funnel,
// or a group with float parts, is set free, and anything else comes off. What floats already comes
// off, whatever places there are. A group that isn't worn starts at A.
void PartsSelectDialog::PutToNextPlace(ZRExPartsGroup& group) {
  ZRObj& figure = *_work.figure;
  std::vector<Ref<SceneObject>> places;
  for (const Ref<ZRParts>& parts : group._zr_parts_list)
    if (parts)
      for (const Ref<ZRPartsJointPoint>& point : parts->_can_zr_parts_joint_point_list)
        if (point && point->Owner().IsActive()) places.emplace_back(point->Owner());
  const Ref<ZRParts> used = group.GetFindUseZRParts();
  const Ref<ZRPartsJoint> joint = used ? used->GetZRPartsJoint() : nullptr;
  const bool is_floating = group.GetUseParsJointType() == ZRPartsJoint::JointType::WORLD;
  const auto now = joint ? std::ranges::find(places, joint->GetAttachObj()) : places.end();
  // There is no step beyond the end, so one is added only to a place that was found. Not being
  // worn and being worn at a point that isn't among the active ones both lead to the first place.
  const auto next = now == places.end() ? places.begin() : now + 1;
  if (!is_floating && next != places.end())
    figure.SetUseZRPartsGroup(group, figure.GetObjLocalPath(*next), false, true);
  else if (!is_floating && (group.IsPartsType_Funnel() || group.GetFunnelFloatParts()))
    group.SetParentWorldFree(figure);
  else
    group.RemoveUseParts(figure, true);
}

void PartsSelectDialog::TakeFunnelPose(const std::string& name) {
  const ZRPackage& package = *_work.figure->_zr_package;
  const auto row = MDataMgr::Instance().GetMZRPoseFunnelModelMgr().GetData(package.GetId(), name);
  const auto text = package._ab_handle_pose_funnel->LoadAsset<TextFile>(row->GetPoseFunnelJsonName());
  const auto pose = text ? ZRPose_Funnel::CreateLoadFunnel_fromJson(text->text) : nullptr;
  // Nothing has been touched so far, so a missing file or one that gives no pose leaves the figure
  // as it was.
  if (!pose) return;
  // It says nothing of the body: the figure is still in the pose whose slot and name it has.
  const ZRPose::Ptr now = _work.figure->_now_zr_pose;
  _work.figure->SetPoseFunnel(pose, true);
  // IsFitting looks up this pose's name, so a list made later still locks parts by the pose of the
  // body.
  _work.figure->_now_zr_pose = now;
}

}  // namespace tovrik
