// What the diorama stands on, and the icons of what stands on it.
#include "src/app/VekApp.h"
#include "src/content/FigureTables.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilObject.h"
#include "src/editor/EditControls.h"
#include "src/editor/EditPage_Sub_DioramaEdit.h"
#include "src/editor/SeriesTabs.h"
#include "src/editor/tools/DioramaBaseSelectScroller.h"
#include "src/net/InventoryItem.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

namespace {

std::string NameOf(Ref<ZRObj> obj) {
  return obj ? obj->GetZRPackageName() : "";
}

int ItemTypeOf(const MZRPackageModel& package) {
  return MDataMgr::GetItemTypeForZRType(static_cast<int>(package.zr_type));
}

}  // namespace

// ---- The base ---------------------------------------------------------------------------------

void EditPage_Sub_DioramaEdit::StartDioramaBaseSelect() {
  const Ref<SceneObject> panel = _page._step_ui_diorama_obj->Find("DioramaSelect");
  const Ref<SeriesTabs> tabs = panel->Find("Tags_ScrollView")->Get<SeriesTabs>();
  _diorama_base_select_scroller = panel->Find("Scroll View")->Get<DioramaBaseSelectScroller>();
  tabs->Startup(ZRPackage::ZR_TYPE::BG, [this, tabs] { ShowDioramaBaseList(*tabs); });
  ShowDioramaBaseList(*tabs);
  _diorama_base_select_scroller->_item_listener = [this](const Scroller::Row& row) {
    // Undoing may have changed the base too.
    const Ref<ZRObj> base = _zr_diorama->_zr_bg;
    const int cost = static_cast<const DioramaBaseSelectScrollerData&>(*row).cost;
    if (NameOf(base) == row->key ||
        !IsCostFine(EditPage::COST_CHECK_TYPE::CHANGE_DIORAMA, cost - (base ? base->GetCost() : 0)))
      return;
    _page.StartTask(ChangeDioramaBase(row->key));
  };
  _page._step_ui_diorama_next_step_btn->Owner().SetActive(true);
  Util::SetButtonAct(_page._step_ui_diorama_next_step_btn, [this] { NextStep(); });
}

void EditPage_Sub_DioramaEdit::ShowDioramaBaseList(const SeriesTabs& tabs) {
  const std::string now_diorama_bg_name = NameOf(_zr_diorama->_zr_bg);
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  for (const auto& package : tabs.GetPackageList()) {
    const int owned = InventoryItem::OfUser().GetHaveItemNum(package->zr_type, package->id);
    const auto row = std::make_shared<DioramaBaseSelectScrollerData>();
    row->SetPackage(*package);
    row->allocable_num = package->name == now_diorama_bg_name ? std::max(owned - 1, 0) : owned;
    rows->push_back(row);
  }
  _diorama_base_select_scroller->Startup(Scroller::SCROLL_MODE::horizontal, rows);
  _diorama_base_select_scroller->AddSelectingKey(now_diorama_bg_name);
}

void EditPage_Sub_DioramaEdit::ClearDioramaBaseSelectScroller() {
  if (!_diorama_base_select_scroller) return;
  std::exchange(_diorama_base_select_scroller, nullptr)->Destroy();
  _page._step_ui_diorama_obj->Find("DioramaSelect/Tags_ScrollView")->Get<SeriesTabs>()->Clear();
}

Task EditPage_Sub_DioramaEdit::ChangeDioramaBase(std::string package_name) {
  VekApp& app = VekApp::Instance();
  app.ShowDarkLoadingPanel();
  AddBackupZRDioramaLog();
  // It stays until there is another.
  const Ref<ZRObj> old_base = _zr_diorama->_zr_bg;
  const Ref<ZRObj> base = co_await _zr_diorama->CreateLoadBGZRObj_Coroutine(_page._zr_base, package_name);
  app.HideDarkLoadingPanel();
  if (!base) {
    co_await DoneDialog::Tell(false, "データの読み込みに失敗しました");
    co_return;
  }
  _zr_diorama->RemoveZRObj(old_base);
  _zr_diorama->SetZRBGLight(0);
  UpdateFigureAddButtonEnabled();
  UpdateCostDisplay();
  UpdateDioramaBaseSelectIcon(package_name);
  WorkingDataService::Instance().SaveTmpData();
}

void EditPage_Sub_DioramaEdit::UpdateDioramaBaseSelectIcon(const std::string& bg_name) {
  if (!_diorama_base_select_scroller || bg_name.empty()) return;
  _diorama_base_select_scroller->ClearSelectingKeyList();
  _diorama_base_select_scroller->AddSelectingKey(bg_name);
  _diorama_base_select_scroller->UpdateAllocableNum();
}

// ---- Icons ------------------------------------------------------------------------------------

void EditPage_Sub_DioramaEdit::AddDeployObjIcon(ZRObj& obj) {
  const Ref<SceneObject> layer = _page._layers->_step_ui_layers_scroll_layer_obj;
  SceneObject& icon = layer->Copy(_page._layers->_step_ui_layers_scroll_content_obj);
  layer->SetActive(false);
  icon.SetActive(true);
  _add_zr_obj_icon_list.emplace_back(icon);
  const int index = _deploy_obj_icon_index_cnt++;
  obj.Owner().GetOrAdd<DeployIconData>().index = index;
  icon.Add<DeployIconData>().index = index;
  Util::SetButtonAct(icon, "", [this, index] { OnDeployObjIconTap(index); });
  Util::SetButtonAct(icon, "DelButton", [this, index] { OnDeployObjIconDelete(index); });
  if (obj._m_zr_package)
    _page.StartTask(Util::SetItemIconImageAssetBundle(icon.Find("Mask/Image")->Get<Image>(),
                                                      ItemTypeOf(*obj._m_zr_package), obj._m_zr_package->id));
  UpdateDispDeployObjIcon(obj);
}

Ref<ZRObj> EditPage_Sub_DioramaEdit::GetDeployedZRObj(int index) const {
  for (const Ref<ZRObj>& obj : _zr_diorama->_zr_obj_list) {
    const Ref<DeployIconData> data = obj ? obj->Get<DeployIconData>() : nullptr;
    if (data && data->index == index) return obj;
  }
  return nullptr;
}

Ref<SceneObject> EditPage_Sub_DioramaEdit::GetDeployObjIconObj(int index) const {
  for (const Ref<SceneObject>& icon : _add_zr_obj_icon_list)
    if (icon->Get<DeployIconData>()->index == index) return icon;
  return nullptr;
}

void EditPage_Sub_DioramaEdit::OnDeployObjIconTap(int index) {
  const bool was_selected = _select_deploy_obj_icon_index == index;
  if (was_selected) EndSkyMode();
  UpdateDeployObjIconSelectionDisplay(_select_deploy_obj_icon_index, false);
  if (was_selected) return CancelSelectZRObj();
  UpdateDeployObjIconSelectionDisplay(index, true);
  SetSelectZRObj(GetDeployedZRObj(index));
}

void EditPage_Sub_DioramaEdit::OnDeployObjIconDelete(int index) {
  const Ref<ZRObj> obj = GetDeployedZRObj(index);
  if (obj == _select_zr_obj) EndSkyMode();
  AddBackupZRDioramaLog();
  RemoveDeployObjIcon(index);
  RemoveZRObj(obj);
  UpdateFigureAddButtonEnabled();
  UpdateCostDisplay();
}

void EditPage_Sub_DioramaEdit::RemoveDeployObjIcon(int index) {
  const Ref<SceneObject> icon = GetDeployObjIconObj(index);
  if (!icon) return;
  std::erase(_add_zr_obj_icon_list, icon);
  icon->Destroy();
  if (_select_deploy_obj_icon_index == index) _select_deploy_obj_icon_index = -1;
}

void EditPage_Sub_DioramaEdit::RemoveAllDeployObjIcon() {
  for (const Ref<SceneObject>& icon : std::exchange(_add_zr_obj_icon_list, {})) icon->Destroy();
  for (const Ref<ZRObj>& obj : _zr_diorama->_zr_obj_list)
    if (const Ref<DeployIconData> data = obj ? obj->Get<DeployIconData>() : nullptr)
      SceneObject::DestroyComponent(*data);
  _deploy_obj_icon_index_cnt = 0;
  _select_deploy_obj_icon_index = -1;
}

void EditPage_Sub_DioramaEdit::CheckDeployObjIcon() {
  for (const Ref<SceneObject>& icon : std::vector(_add_zr_obj_icon_list))
    if (const int index = icon->Get<DeployIconData>()->index; !GetDeployedZRObj(index))
      RemoveDeployObjIcon(index);
  for (const Ref<ZRObj>& obj : _zr_diorama->GetZRObjList(_diorama_step_target_zr_type))
    if (!obj->Get<DeployIconData>()) AddDeployObjIcon(*obj);
}

void EditPage_Sub_DioramaEdit::UpdateDispDeployObjIcon(const ZRObj& obj) {
  const Ref<DeployIconData> data = obj.Get<DeployIconData>();
  const Ref<SceneObject> icon = data ? GetDeployObjIconObj(data->index) : nullptr;
  Util::SetActive_ObjPath(icon, "LockImg", obj._is_lock);
  Util::SetActive_ObjPath(icon, "DelButton", _select_zr_obj == &obj && !obj._is_lock);
}

void EditPage_Sub_DioramaEdit::UpdateDeployObjIconSelectionDisplay(int index, bool is_enable) {
  VekDbg::LogFormat("UpdateDeployObjIconSelectionDisplay() -----\ntarget_index : {0}",
                    {std::to_string(index)});
  Util::SetActive_ObjPath(GetDeployObjIconObj(index), "Selected", is_enable);
}

void EditPage_Sub_DioramaEdit::ResetDeployObjIconSelectionDisplay() {
  for (const Ref<SceneObject>& icon : _add_zr_obj_icon_list) Util::SetActive_ObjPath(icon, "Selected", false);
}

}  // namespace tovrik
