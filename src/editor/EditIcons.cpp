/*
 * Ties placed objects to icons copied from a template layer, through a number that both carry in a
 * DeployIconData. The icon's buttons keep only that number and look the object up in the diorama's
 * list when tapped, before _on_tap or _on_delete gets it. CheckDeployObjIcon brings icons and list
 * together again after a change.
 */
#include "src/editor/EditIcons.h"

#include "engine/core/ComponentType.h"
#include "src/content/FigureTables.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilObject.h"
#include "src/editor/EditControls.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(DeployIconData)

int EditIcons::IndexOf(const Ref<ZRObj>& obj) {
  const Ref<DeployIconData> data = obj ? obj->Get<DeployIconData>() : nullptr;
  return data ? data->index : -1;
}

void EditIcons::AddDeployObjIcon(ZRObj& obj) {
  const Ref<SceneObject> layer = _page._layers->_step_ui_layers_scroll_layer_obj;
  SceneObject& icon = layer->Copy(_page._layers->_step_ui_layers_scroll_content_obj);
  // From the second icon on, the template is already hidden when it is copied, so the copy is
  // switched on explicitly.
  layer->SetActive(false);
  icon.SetActive(true);
  _add_zr_obj_icon_list.emplace_back(icon);
  // Numbers aren't reused while icons remain: after 0, 1 and 2, with 1 deleted, the next is 3.
  const int index = _deploy_obj_icon_index_cnt++;
  obj.Owner().GetOrAdd<DeployIconData>().index = index;
  icon.Add<DeployIconData>().index = index;
  Util::SetButtonAct(icon, "", [this, index] { _on_tap(GetDeployedZRObj(index)); });
  Util::SetButtonAct(icon, "DelButton", [this, index] { _on_delete(GetDeployedZRObj(index)); });
  if (const auto& package = obj._m_zr_package)
    _page.StartTask(Util::SetItemIconImageAssetBundle(
        icon.Find("Mask/Image")->Get<Image>(),
        MDataMgr::GetItemTypeForZRType(static_cast<int>(package->zr_type)), package->id));
  UpdateDispDeployObjIcon(obj);
}

// Null when no object in the list carries the number. -1 would match the first object without an
// icon, so pass only an icon's number.
Ref<ZRObj> EditIcons::GetDeployedZRObj(int index) const {
  const auto& objs = _work._zr_diorama->_zr_obj_list;
  const auto found = std::ranges::find(objs, index, IndexOf);
  return found != objs.end() ? *found : nullptr;
}

Ref<SceneObject> EditIcons::GetDeployObjIconObj(int index) const {
  for (const Ref<SceneObject>& icon : _add_zr_obj_icon_list)
    if (icon->Get<DeployIconData>()->index == index) return icon;
  return nullptr;
}

void EditIcons::RemoveAllDeployObjIcon() {
  for (const Ref<SceneObject>& icon : std::exchange(_add_zr_obj_icon_list, {})) icon->Destroy();
  // The objects lose their numbers too: the count restarts at 0, and CheckDeployObjIcon adds icons
  // only for objects without this data.
  for (const Ref<ZRObj>& obj : _work._zr_diorama->_zr_obj_list)
    if (IndexOf(obj) != -1) SceneObject::DestroyComponent(*obj->Get<DeployIconData>());
  _deploy_obj_icon_index_cnt = 0;
}

void EditIcons::CheckDeployObjIcon() {
  // Icons whose object is gone go first; then the objects of the step's type are refreshed, or get
  // an icon.
  std::erase_if(_add_zr_obj_icon_list, [this](const Ref<SceneObject>& icon) {
    if (GetDeployedZRObj(icon->Get<DeployIconData>()->index)) return false;
    icon->Destroy();
    return true;
  });
  for (const Ref<ZRObj>& obj : _work._zr_diorama->GetZRObjList(_work._diorama_step_target_zr_type))
    obj->Get<DeployIconData>() ? UpdateDispDeployObjIcon(*obj) : AddDeployObjIcon(*obj);
}

void EditIcons::UpdateDispDeployObjIcon(ZRObj& obj) {
  const Ref<SceneObject> icon = GetDeployObjIconObj(IndexOf(obj));
  Util::SetActive_ObjPath(icon, "LockImg", obj._is_lock);
  Util::SetActive_ObjPath(icon, "DelButton", _work._select_zr_obj == &obj && !obj._is_lock);
}

void EditIcons::UpdateDeployObjIconSelectionDisplay(int index, bool is_enable) {
  VekDbg::LogFormat("UpdateDeployObjIconSelectionDisplay() -----\ntarget_index : {0}",
                    {std::to_string(index)});
  Util::SetActive_ObjPath(GetDeployObjIconObj(index), "Selected", is_enable);
}

void EditIcons::ResetDeployObjIconSelectionDisplay() {
  for (const Ref<SceneObject>& icon : _add_zr_obj_icon_list) Util::SetActive_ObjPath(icon, "Selected", false);
}

}  // namespace tovrik
