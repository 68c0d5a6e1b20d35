/*
 * Lets the user choose an object for the diorama, loads it and stands it in the scene. Adding and
 * exchanging share one path, SelectZRObj and then PlaceZRObj, and differ only in whether there is
 * an object to replace. An exchanged object takes over the old one's position and rotation. An
 * added one lands at the camera's look point, and MoveToFreePlace then shifts it if something
 * stands there.
 */
#include "src/editor/EditAdding.h"

#include "engine/graphics/WorldRenderer.h"
#include "src/app/VekApp.h"
#include "src/core/util/MathUtil.h"
#include "src/core/util/ModeScope.h"
#include "src/editor/AddZRObjDialog.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditIcons.h"
#include "src/editor/EditSelection.h"
#include "src/editor/PoseSelectDialog.h"
#include "src/editor/tools/CamViewCtrl.h"
#include "src/editor/tools/EditGuidManager.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

EditAdding::EditAdding(EditedWork& work, EditIcons& icons, EditSelection& selection)
    : EditPart(work), _icons(icons), _selection(selection) {
  Util::SetButtonAct(_page._layers->_step_ui_layers_add_btn, [this] {
    if (_work._diorama_step_target_zr_type != ZRPackage::ZR_TYPE::NONE)
      _page.StartTask(tmp_StartAddZRObjSelectCoroutin(_work._diorama_step_target_zr_type));
  });
}

Task EditAdding::tmp_StartAddZRObjSelectCoroutin(ZRPackage::ZR_TYPE type) {
  return SelectZRObj(type, nullptr);
}

Task EditAdding::tmp_StartChangeZRObjSelectCoroutin(ZRPackage::ZR_TYPE type) {
  // Without this check a null selection would go on as an addition, since null is how SelectZRObj
  // tells the two apart.
  if (_work._select_zr_obj) co_await SelectZRObj(type, _work._select_zr_obj);
}

Task EditAdding::SelectZRObj(ZRPackage::ZR_TYPE type, Ref<ZRObj> replaced) {
  const Ref<AddZRObjDialog> dialog = _page.Owner().Find("Dialog-DioramaFigure")->Get<AddZRObjDialog>();
  // An open dialog already belongs to a running choice, so a second request is dropped.
  if (dialog->Owner().IsActiveSelf()) co_return;
  const bool is_figure = type == ZRPackage::ZR_TYPE::ZR;
  ModeScope mode(_page, [this] { _page._cam_view_ctrl->SetOperationEnabled(true); });
  mode.AddBackupAndSetActive(VekApp::Instance().FooterObj(), false);  // gone until the object stands
  _page._cam_view_ctrl->SetOperationEnabled(false);
  // What a figure costs depends on its pose.
  dialog->Startup(type, _work._zr_diorama, [this, is_figure, replaced](int cost) {
    using enum EditPage::COST_CHECK_TYPE;
    // Figures pass at any cost here. Other types are checked at once, an exchange together with
    // the object that it replaces.
    return is_figure || _work.IsExchangeFine(replaced ? CHANGE_PARTS : ADD_DIORAMA_PARTS, replaced, cost);
  });
  std::string package_name;
  std::string pose_name;
  do {
    package_name = co_await dialog->Choose();
    // An empty name means that nothing was chosen. Only figures go on to a pose, and an empty pose
    // name leads back to the package list.
    if (package_name.empty() || !is_figure) break;
    pose_name = co_await _page.ChoosePose(package_name, replaced);
    co_await _page.GetPoseSelectDialog()->Close();
  } while (pose_name.empty());
  dialog->Clear();

  if (package_name.empty())
    _icons.CheckDeployObjIcon();
  else
    co_await PlaceZRObj(package_name, pose_name, replaced);
  _work.UpdateCostDisplay();
}

Task EditAdding::PlaceZRObj(std::string package_name, std::string pose_name, Ref<ZRObj> replaced) {
  Ref<ZRObj> obj;
  {
    // Covers the load alone: the block ends before the failure message is shown.
    const LightLoadingPanel panel;
    // Logged before the load, so that the backup holds the diorama without the new object.
    _work.AddBackupZRDioramaLog();
    obj = co_await _work._zr_diorama->CreateLoadZRObj_LoadPackage_Coroutine(_page._zr_base, package_name,
                                                                            pose_name, false);
  }
  // On failure the replaced object is still in its place, as it's removed only further down.
  if (!obj) {
    co_await DoneDialog::Tell(false, "データの読み込みに失敗しました");
    co_return;
  }
  SceneObject& top = *obj->_top_obj;
  if (replaced) {
    top.SetPosition(replaced->_top_obj->Position());
    top.SetRotation(replaced->_top_obj->Rotation());
    _selection.RemoveZRObj(replaced);
  } else {
    // Upright at the point that the camera turns about, facing the camera.
    top.SetPosition(_page._cam_look_pos_obj->Position());
    // Needs the position set above. A camera higher or lower than the object would tilt it, which
    // the next line takes out again.
    top.LookAt(_page.MainCamera().Owner().Position());
    top.SetRotation(MathUtil::ResetRot(top.Rotation(), MathUtil::X));
    // Landing comes before the search for a place, which takes the bottom of the object's box as
    // the floor's height.
    _selection.tmp_LandingZR(*obj);
    MoveToFreePlace(*obj);
  }
  _icons.CheckDeployObjIcon();
  _selection.SetSelectZRObj(obj);
  WorkingDataService::Instance().SaveTmpData();
  _page._edit_guid_manager->ShowNextStepHint();
}

// Where something stands already, the new one comes beside it, the nearer the better.
void EditAdding::MoveToFreePlace(ZRObj& obj) {
  constexpr float STEP = 0.1f, FARTHEST = 4;
  constexpr float THICKNESS = 0.05f;              // on what is flatter one can stand
  const auto get_box = [](const ZRObj& placed) {  // its collider's grows when it's turned
    // Grows from the first renderer's box, not from an empty one, which would draw in a point that
    // isn't part of the object. Without renderers it's a box of no size at the object's position.
    std::optional<Bounds> box;
    for (const WorldRenderer* renderer : placed.Owner().GetAllBelow<WorldRenderer>()) {
      if (!box) box = renderer->WorldBounds();
      box->Grow(renderer->WorldBounds());
    }
    return box.value_or(Bounds{placed.Owner().Position(), Vec3(0)});
  };
  std::vector<Bounds> taken;
  for (const Ref<ZRObj>& other : _work._zr_diorama->_zr_obj_list)
    if (other && other != &obj) taken.push_back(get_box(*other));
  const Bounds box = get_box(obj);
  const auto is_free = [&](Vec3 way) {
    return std::ranges::none_of(taken, [&](const Bounds& other) {
      // The depth of overlap on each axis: both half sizes less the distance of the centres. Half
      // sizes of 0.3 and 0.2 with centres 0.4 apart share 0.1 and collide; 0.6 apart gives -0.1,
      // which is free.
      const Vec3 shared = box.extents + other.extents - glm::abs(box.center + way - other.center);
      return shared.x > 0 && shared.y > THICKNESS && shared.z > 0;
    });
  };
  // With its corners: what belongs to the base is in the way, too.
  const auto is_on_same_floor = [&](Vec3 way) {
    constexpr std::array CORNERS{Vec2(0), Vec2(-1, -1), Vec2(-1, 1), Vec2(1, -1), Vec2(1, 1)};
    return std::ranges::all_of(CORNERS, [&](Vec2 corner) {
      const Vec3 top = box.center + way + box.extents * Vec3(corner.x, 1, corner.y);
      // Looks down from the top of the box at its centre and four corners. No ground, or ground
      // 0.05 or more off the box's bottom, rules the place out.
      const std::optional<float> ground = _selection.GetGroundBelow(top);
      return ground && std::abs(*ground - box.Min().y) < THICKNESS;
    });
  };
  if (is_free(Vec3(0))) return;
  // Flattened, so that steps stay level when the camera is rolled, and normalized, so that
  // distance is true.
  const Vec3 right = Normalized(_page.MainCamera().Owner().Right() * Vec3(1, 0, 1));
  // Tries rings 0.1 apart, right and left first in each, and takes the first fit. If none fits
  // below 4, the object stays where it landed.
  for (float distance = STEP; distance < FARTHEST; distance += STEP)
    for (const float angle : {0.0f, 180.0f, -45.0f, -135.0f, -90.0f, 45.0f, 135.0f}) {  // not before it
      const Vec3 way = AngleAxis(angle, {0, 1, 0}) * right * distance;
      if (!is_free(way) || !is_on_same_floor(way)) continue;
      obj._top_obj->SetPosition(obj._top_obj->Position() + way);
      return;
    }
}

}  // namespace tovrik
