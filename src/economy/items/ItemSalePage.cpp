/*
 * Ties the tabs and the filter, sort and lock buttons to the list manager, which holds the chosen
 * tab and the lock mode that the page reads back. On a tab change the saved filter and order are
 * loaded, then the list is built, then the buttons are set to suit. Lock mode ends in
 * SetLockMode(false), reached by the back button without saving or by the end button once changed
 * locks have been sent.
 */
#include "src/economy/items/ItemSalePage.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/app/VekApp.h"
#include "src/economy/items/ItemListManager.h"
#include "src/economy/items/ItemLock.h"
#include "src/economy/items/ItemToggleManager.h"
#include "src/figure/ZRPartsService.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::ItemSale {

ENGINE_COMPONENT(ItemSalePage)

// Of a tab's filter and order.
static std::string GetSortFilerSaveDataName(ItemToggleType type) {
  // The name is made from the enum's identifier, such as item_saleFigure, so renaming a value
  // loses the choices saved for that tab.
  return std::string("item_sale") + boost::describe::enum_to_string(type, "");
}

void ItemSalePage::StartFrame() {
  PageBase::StartFrame();
  StartTask(Startup());
}

Task ItemSalePage::Startup() {
  // Awaited before the list is first built, so that its rows show the state after this step.
  co_await ZRPartsService::Instance().ReleasePossessionFigureDefaultParts();
  _figure_filter_dialog->SetDisableHaveToggle();
  // The choices are loaded before ChangeListType, since that builds the list with whatever filter
  // and order are set. The same steps follow below for the tab the page starts with.
  _item_toggle_manager->Startup([this](ItemToggleType type) {
    LoadChoices(type);
    _item_list_manager->ChangeListType(type);
    UpdateToggleData();
  });
  const ItemToggleType type = _item_list_manager->GetSelectItemToggleType();
  LoadChoices(type);
  _item_list_manager->ChangeListType(type);
  SetButtons();
  UpdateToggleData();
  // Lets one frame pass with the list built before the scene fades in.
  co_await NextFrame{};
  StartTutorial(ProjectDefine::TutorialSceneNo::ItemSale);
  VekApp::Instance().FadeInScene();
  SetStartFrameCmp();
}

void ItemSalePage::SetButtons() {
  Util::SetButtonAct(_filter_button, [this] {
    // The name is taken at the tap, so the dialog works on the choices of the tab shown then. The
    // callback calls UpdateList itself, as the setter only stores the filter.
    _figure_filter_dialog->OpneDialog(
        [this](const FigureFilter::FigureFilterData& filter) {
          _item_list_manager->SetFigureFilterData(filter);
          _item_list_manager->UpdateList();
        },
        GetSortFilerSaveDataName(_item_list_manager->GetSelectItemToggleType()));
  });
  Util::SetButtonAct(_sort_button, [this] {
    const ItemToggleType type = _item_list_manager->GetSelectItemToggleType();
    _sort_dialog->OpneDialog(
        ItemTab::Of(type).sort_types,
        [this](const Sort::SortData& sort) {
          _item_list_manager->SetSortData(sort);
          _item_list_manager->UpdateList();
        },
        GetSortFilerSaveDataName(type));
  });
  Util::SetButtonAct(_lock_mode_button, [this] { SetLockMode(true); });
  Util::SetButtonAct(_lock_mode_end_button, [this] { SendApiItemLock(); });
}

void ItemSalePage::LoadChoices(ItemToggleType type) {
  const std::string name = GetSortFilerSaveDataName(type);
  _item_list_manager->SetFigureFilterData(FigureFilter::FigureFilterDialog::LoadFilterData(name));
  _item_list_manager->SetSortData(
      Sort::SortDialog::LoadSortData(name, Sort::SortOrder::Up, Sort::SortType::ReleaseDate));
}

// What would build the list anew waits until lock mode is over.
void ItemSalePage::UpdateToggleData() {
  const bool is_lock_mode = _item_list_manager->IsLockMode();
  const ItemToggleType type = _item_list_manager->GetSelectItemToggleType();
  const ItemTab& tab = ItemTab::Of(type);
  _sort_button->Owner().SetActive(!is_lock_mode && !tab.sort_types.empty());
  _filter_button->Owner().SetActive(!is_lock_mode && type == ItemToggleType::Figure);
  _lock_mode_button->Owner().SetActive(!is_lock_mode && tab.can_sell);
  _lock_mode_end_button->Owner().Parent()->SetActive(is_lock_mode);
}

void ItemSalePage::SetLockMode(bool is_lock_mode) {
  // ChangeLockMode only toggles, so a repeated call with the same value would switch the mode the
  // wrong way without this test.
  if (_item_list_manager->IsLockMode() == is_lock_mode) return;
  _item_list_manager->ChangeLockMode();
  _item_toggle_manager->SetLockMode(is_lock_mode);
  // Reads the mode back from the list manager, so it has to follow ChangeLockMode.
  UpdateToggleData();
  // Who goes back changes no lock.
  if (is_lock_mode)
    AndroidBackButtonMgr::Instance().AddBackBtnAct([this] { SetLockMode(false); },
                                                   _lock_mode_end_button->Owner().Parent());
}

void ItemSalePage::SendApiItemLock() {
  std::vector<ItemLock> locks;
  for (const auto& row : _item_list_manager->GetLockModeSelectItemList())
    locks.push_back({row, row->_is_lock_mode_select});
  // With nothing changed no request is sent, and the mode ends at once.
  if (locks.empty()) return SetLockMode(false);
  // Lock mode stays on until the reply. By then the rows have their new locks, and leaving the
  // mode redraws the cells.
  SendItemLock(locks, [self = Ref(*this)] {
    if (self) self->SetLockMode(false);
  });
}

Ref<SceneObject> ItemSalePage::FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>&) {
  const bool is_tabs = script_no == static_cast<int>(ProjectDefine::TutorialScriptNo::ItemSaleTypeTabGuid);
  // Only the step about the tabs has a target on this page; for any other script number the result
  // is null.
  return is_tabs ? Ref<SceneObject>(_item_toggle_manager->Owner()) : nullptr;
}

}  // namespace tovrik::ItemSale
