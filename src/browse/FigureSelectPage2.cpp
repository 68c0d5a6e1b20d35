/*
 * Lists the figures, filtered and sorted, with an info panel for the chosen one and a way on to
 * its poses. StartFrame loads the saved filter and order and wires the controls, then Start builds
 * the list and fades the page in. A new filter or order rebuilds the rows through
 * CreateFigureScroller, and a change of choice goes through Select, which keeps _select_name, the
 * list's marking, the info panel and the list's height in step.
 */
#include "src/browse/FigureSelectPage2.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/app/VekApp.h"
#include "src/browse/EditDataListView.h"
#include "src/browse/FigureInfoView.h"
#include "src/content/MDataMgr.h"
#include "src/content/TextTables.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/economy/ReleaseItemDialog.h"
#include "src/economy/WhereToGet.h"
#include "src/figure/ZRPackage.h"
#include "src/figure/ZRPartsService.h"
#include "src/net/AnalysisLogData.h"
#include "src/net/InventoryItem.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/SoundManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(FigureSelectPage2)

using FigureFilter::FigureFilterData;
using FigureFilter::FilterHaveType;
using FigureFilter::InputSearchType;
using Sort::SortOrder;
using Sort::SortType;

static constexpr const char* SAVE_NAME = "filter_list";  // of what is left out, and of the order

void FigureSelectPage2::OnPlayBgm() {
  SoundManager::PlayEditBGM();
}

void FigureSelectPage2::StartFrame() {
  PageBase::StartFrame();
  _select_name = GetParams<Params>().ZR_NAME.value_or("");
  _figure_filter_data = FigureFilter::FigureFilterDialog::LoadFilterData(SAVE_NAME);
  _sort_data = Sort::SortDialog::LoadSortData(SAVE_NAME, SortOrder::Up, SortType::ReleaseDate);
  _figure_list->FillWidth();
  // The cast relies on CreateFigureScroller, which fills this list with FigureSelectScrollerData
  // rows. Tapping the chosen figure again clears the choice; a figure the user doesn't have can't
  // be chosen and brings up a notice instead.
  _figure_list->_item_listener = [this](const Scroller::Row& row) {
    if (static_cast<const FigureSelectScrollerData&>(*row).is_getting)
      return Select(row->key == _select_name ? "" : row->key);
    const Package package = MDataMgr::Instance().GetMZRPackageModelMgr().GetFindData_byName(row->key);
    VekApp::Instance().ShowInfoPopup(GetNoticeOfMissingItem(ItemType::Figure, package->id));
  };
  _info_view->_height_changed_act = [this] { MakeRoomForInfo(); };
  Util::SetButtonAct(_info_view->_next_button, [this] { OpenPoses(); });
  Util::SetButtonAct(_filter_button, [this] {
    _filter_dialog->OpneDialog(
        [this](const FigureFilterData& filter) {
          _figure_filter_data = filter;
          CreateFigureScroller();
        },
        SAVE_NAME);
  });
  Util::SetButtonAct(_sort_button, [this] {
    _sort_dialog->OpneDialog(
        {SortType::ReleaseDate, SortType::ItemName, SortType::Cost},
        [this](const Sort::SortData& sort) {
          _sort_data = sort;
          CreateFigureScroller();
        },
        SAVE_NAME);
  });
  StartTask(Start());
}

Task FigureSelectPage2::Start() {
  // Awaited before the list is built, so that its rows are made from the possessions as they stand
  // afterwards. The page reports itself started and fades in once the rows are there.
  co_await ZRPartsService::Instance().ReleasePossessionFigureDefaultParts();
  CreateFigureScroller();
  StartTutorial(ProjectDefine::TutorialSceneNo::FigureSelect);
  SetStartFrameCmp();
  VekApp::Instance().FadeInScene();
}

Task FigureSelectPage2::PreEndFrame() {
  AnalysisLogData::Instance().AddLog("c_figure_select_end");
  co_return;
}

// ---- Which figures, and in which order --------------------------------------------------------

namespace {

bool IsHit(const FigureFilterData& filter, const MZRPackageModel& package) {
  const MDataMgr& master = MDataMgr::Instance();
  const auto have_type = static_cast<FilterHaveType>(filter.filter_have_type);
  // Rejects where owning and wanting differ: under Other, an owned figure gives true != false and
  // is left out. All skips the inventory lookup.
  if (have_type != FilterHaveType::All &&
      InventoryItem::OfUser().IsHaveItem(package.zr_type, package.id, 0, 0) !=
          (have_type == FilterHaveType::Have))
    return false;
  if (filter.select_brand_id != -1 && filter.select_brand_id != package.brand_id) return false;
  // An empty text lets the figure pass whatever the search flags say. With a text, one hit in a
  // place that is switched on is enough; the Name flag covers both the displayed name and the code
  // name.
  return filter.input_text.empty() ||
         filter.Finds(InputSearchType::Series, master.GetSeriesName(package.series_id)) ||
         filter.Finds(InputSearchType::Title, master.GetTitleName(package.title_id)) ||
         filter.Finds(InputSearchType::Name, master.GetTextString(package.disp_name_id)) ||
         filter.Finds(InputSearchType::Name, package.code_name);
}

using SortKey = std::tuple<std::string, int, int>;  // text, number, and the order among equals

// Keys compare from left to right, so the unused part is held constant and sort_order decides
// between equals. Dates are compared as text.
std::function<SortKey(const MZRPackageModel&)> KeyFor(SortType type) {
  if (type == SortType::ReleaseDate)
    return [](const auto& package) { return SortKey(package.release_date, 0, package.sort_order); };
  if (type == SortType::Cost)
    return [](const auto& package) { return SortKey("", package.cost, package.sort_order); };
  if (type == SortType::ItemName)
    return [order = TextOrder()](const auto& package) {
      return SortKey(order(MDataMgr::Instance().GetTextString(package.disp_name_id)), 0, package.sort_order);
    };
  return nullptr;  // in the order of the table
}

}  // namespace

// Keys are worked out once per figure and sorted along with it. Without a key function all keys
// are equal, and the stable sort keeps the table's order in both directions.
std::vector<FigureSelectPage2::Package> FigureSelectPage2::GetFilterApplyingMZRPackageModelData() const {
  const auto key_for = KeyFor(static_cast<SortType>(_sort_data.sort_type));
  std::vector<std::pair<SortKey, Package>> found;
  for (const Package& package :
       MDataMgr::Instance().GetMZRPackageModelMgr().GetFindDataList_byZRType(ZRPackage::ZR_TYPE::ZR))
    if (IsHit(_figure_filter_data, *package))
      found.emplace_back(key_for ? key_for(*package) : SortKey(), package);
  const auto key = &std::pair<SortKey, Package>::first;
  if (_sort_data.sort_order == static_cast<int>(SortOrder::Up))
    std::ranges::stable_sort(found, std::less(), key);
  else
    std::ranges::stable_sort(found, std::greater(), key);
  std::vector<Package> packages;
  for (const auto& [_, package] : found) packages.push_back(package);
  return packages;
}

// Rebuilds all rows, then restores the choice. If the chosen figure was filtered out or isn't
// owned, still_chosen stays empty and Select closes the info panel.
void FigureSelectPage2::CreateFigureScroller() {
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  std::string still_chosen;
  for (const Package& package : GetFilterApplyingMZRPackageModelData()) {
    const auto row = std::make_shared<FigureSelectScrollerData>();
    row->SetPackage(*package);
    row->possession_num = InventoryItem::OfUser().GetHaveItemNum(package->zr_type, package->id);
    if (row->is_getting && row->key == _select_name) still_chosen = row->key;
    rows->push_back(row);
  }
  _figure_list->Startup(Scroller::SCROLL_MODE::vertical, rows);
  _no_figure_obj->SetActive(rows->empty());
  // Comes after Startup, since Select marks the key and scrolls to its row in the new list.
  Select(still_chosen);
}

// ---- One of them ------------------------------------------------------------------------------

void FigureSelectPage2::Select(const std::string& name) {
  _select_name = name;
  _figure_list->ClearSelectingKeyList();
  if (name.empty()) {
    _info_view->Hide();
  } else {
    _figure_list->AddSelectingKey(name);
    _info_view->SetData(*MDataMgr::Instance().GetMZRPackageModelMgr().GetFindData_byName(name));
  }
  // Must follow Hide or SetData, whose effect on IsOpen decides how much room the list gives up.
  MakeRoomForInfo();
}

// Raises the list's lower edge by the height of the info panel: a panel 300 high gives a lower
// offset of 300, a closed one gives 0. As IsOpen turns false as soon as hiding begins, the list
// gets its full height back while the panel is still closing. The chosen row is then brought into
// view, as the smaller list may have cut it off.
void FigureSelectPage2::MakeRoomForInfo() {
  const bool is_info = _info_view->IsOpen();
  UiRect& list = _figure_list->Owner().Rect();
  list.SetOffsetMin({list.OffsetMin().x, is_info ? _info_view->Owner().Rect().Height() : 0});
  _figure_list->ShowRow(_select_name);
}

void FigureSelectPage2::OpenPoses() {
  _figure_list_panel->SetActive(false);
  // Looks up _select_name as it stands, so a figure must be chosen; the info panel whose button
  // leads here is filled for a chosen one.
  _edit_data_view->Show(MDataMgr::Instance().GetMZRPackageModelMgr().GetFindData_byName(_select_name));
  // Makes the platform's back button return to the list instead of leaving the page.
  AndroidBackButtonMgr::Instance().AddBackBtnAct([this] { ClosePoses(); }, _edit_data_view->Owner());
}

void FigureSelectPage2::ClosePoses() {
  _edit_data_view->Hide();
  // The panel has to be active again before Select works on the list and the info.
  _figure_list_panel->SetActive(true);
  _figure_list->Get<ScrollView>()->_vertical = true;  // a guide may have stopped it
  Select(_select_name);                               // its info may have been left half open
}

// ---- What the tutorial points at --------------------------------------------------------------

Ref<SceneObject> FigureSelectPage2::FindTutorialGuidTargetObj(int script_no,
                                                              const std::vector<std::string>& params) {
  using enum ProjectDefine::TutorialScriptNo;
  // The first parameter is the key of the row to point at; without parameters the key is empty.
  const std::string name = params.empty() ? "" : params.front();
  switch (static_cast<ProjectDefine::TutorialScriptNo>(script_no)) {
    case FigureSelectFigureGuid:
      return _figure_list->HoldItemView(name);
    case FigureSelectFigureDecisionButtonGuid:
    // Both steps point at the same button, the one that leads from the info to the poses.
    case FigureSelecPoseReleaseGuid:
      return _info_view->_next_button->Owner();
    case FigureSelectPoseGuid:
      return _edit_data_view->_scroller->HoldItemView(name);
    case FigureSelectPoseDecisionButtonGuid:
      return _edit_data_view->_next_button->Owner();
    case FigureSelectHalfModalGuid:
      return _info_view->Owner();
    case FigureSelecDialogOkButtonGuid:
      return _edit_data_view->_release_item_dialog->GetReleaseButtonObj();
    case FigureSelecReleaseDialogOkButtonGuid:
      return _edit_data_view->_release_item_dialog->GetConfirmationDialogOkButtonObj();
    // Script numbers that this page doesn't handle have no target here.
    default:
      return nullptr;
  }
}

}  // namespace tovrik
