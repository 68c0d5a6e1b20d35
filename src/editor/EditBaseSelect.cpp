/*
 * Shows the bases that a diorama can stand on, by series, and exchanges the present one for the
 * one tapped. A tap is checked for cost, then the new base is loaded, and only then is the old one
 * removed and the list's mark moved. The scroller pointer also tells whether the list is open:
 * it's null before the start and after clearing.
 */
#include "src/editor/EditBaseSelect.h"

#include "src/app/VekApp.h"
#include "src/content/FigureTables.h"
#include "src/core/util/ModeScope.h"
#include "src/editor/SeriesTabs.h"
#include "src/editor/tools/DioramaBaseSelectScroller.h"
#include "src/net/InventoryItem.h"
#include "src/ui/DoneDialog.h"

namespace tovrik {

static std::string NameOf(Ref<ZRObj> obj) {
  // No base gives an empty name, so callers needn't check for null.
  return obj ? obj->GetZRPackageName() : "";
}

void EditBaseSelect::StartDioramaBaseSelect() {
  const Ref<SceneObject> panel = _page._step_ui_diorama_obj->Find("DioramaSelect");
  const Ref<SeriesTabs> tabs = panel->Find("Tags_ScrollView")->Get<SeriesTabs>();
  _diorama_base_select_scroller = panel->Find("Scroll View")->Get<DioramaBaseSelectScroller>();
  tabs->Startup(ZRPackage::ZR_TYPE::BG, [this, tabs] { ShowDioramaBaseList(*tabs); });
  ShowDioramaBaseList(*tabs);
  _diorama_base_select_scroller->_item_listener = [this](const Scroller::Row& row) {
    // Undoing may have changed the base too.
    const Ref<ZRObj> base = _work._zr_diorama->_zr_bg;
    // The cast holds because ShowDioramaBaseList fills the scroller with rows of this type only.
    const int cost = static_cast<const DioramaBaseSelectScrollerData&>(*row).cost;
    // Tapping the present base does nothing, and its cost isn't checked.
    if (NameOf(base) == row->key ||
        !_work.IsExchangeFine(EditPage::COST_CHECK_TYPE::CHANGE_DIORAMA, base, cost))
      return;
    _page.StartTask(ChangeDioramaBase(row->key));
  };
}

void EditBaseSelect::ShowDioramaBaseList(const SeriesTabs& tabs) {
  const std::string now_diorama_bg_name = NameOf(_work._zr_diorama->_zr_bg);
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  for (const auto& package : tabs.GetPackageList()) {
    const int owned = InventoryItem::OfUser().GetHaveItemNum(package->zr_type, package->id);
    const auto row = std::make_shared<DioramaBaseSelectScrollerData>();
    row->SetPackage(*package);
    // The base in use takes one of those owned: with 3 owned it shows 2, any other shows 3. The
    // lower limit keeps 0 owned from becoming -1.
    row->allocable_num = package->name == now_diorama_bg_name ? std::max(owned - 1, 0) : owned;
    rows->push_back(row);
  }
  _diorama_base_select_scroller->Startup(Scroller::SCROLL_MODE::horizontal, rows);
  _diorama_base_select_scroller->AddSelectingKey(now_diorama_bg_name);
}

void EditBaseSelect::ClearDioramaBaseSelectScroller() {
  if (!_diorama_base_select_scroller) return;
  // The member is null before the scroller is destroyed, so later calls find no list.
  std::exchange(_diorama_base_select_scroller, nullptr)->Destroy();
  _page._step_ui_diorama_obj->Find("DioramaSelect/Tags_ScrollView")->Get<SeriesTabs>()->Clear();
}

Task EditBaseSelect::ChangeDioramaBase(std::string package_name) {
  // Hides the loading panel however the coroutine ends. The explicit End below does so earlier,
  // before the failure message needs the screen.
  ModeScope loading(_page, [] { VekApp::Instance().HideDarkLoadingPanel(); });
  VekApp::Instance().ShowDarkLoadingPanel();
  _work.AddBackupZRDioramaLog();
  // It stays until there is another.
  const Ref<ZRObj> old_base = _work._zr_diorama->_zr_bg;
  const Ref<ZRObj> base =
      co_await _work._zr_diorama->CreateLoadBGZRObj_Coroutine(_page._zr_base, package_name);
  loading.End();
  // The old base hasn't been touched yet, so after a failed load the diorama still has it.
  if (!base) {
    co_await DoneDialog::Tell(false, "データの読み込みに失敗しました");
    co_return;
  }
  _work._zr_diorama->RemoveZRObj(old_base);
  _work._zr_diorama->SetZRBGLight(0);
  _work.UpdateCostDisplay();
  UpdateDioramaBaseSelectIcon(package_name);
  WorkingDataService::Instance().SaveTmpData();
}

void EditBaseSelect::UpdateDioramaBaseSelectIcon(const std::string& bg_name) {
  // The list may have been cleared while the base was loading.
  if (!_diorama_base_select_scroller || bg_name.empty()) return;
  // Clearing first leaves a single mark. The numbers follow, as the change frees one of the old
  // base and takes one of the new.
  _diorama_base_select_scroller->ClearSelectingKeyList();
  _diorama_base_select_scroller->AddSelectingKey(bg_name);
  _diorama_base_select_scroller->UpdateAllocableNum();
}

}  // namespace tovrik
