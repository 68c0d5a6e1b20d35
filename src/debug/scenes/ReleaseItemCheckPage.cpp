/*
 * Compares the parts that a figure's poses really use with the parts and unlocks that the master
 * tables list for them, and reports the poses where they differ. The figure dropdown fills the
 * pose dropdown, since pose ids belong to a figure. Execution loads the chosen figures one after
 * the other, CheckPoses picks their poses, and CreateScrollerData turns each into a row or into
 * nothing. The rows gather in one shared list, which the scroller shows and Export writes out, so
 * an export holds what the last run found.
 */
#include "src/debug/scenes/ReleaseItemCheckPage.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Toggle.h"
#include "platform/DeviceClock.h"
#include "platform/Storage.h"
#include "src/app/VekApp.h"
#include "src/content/FigureTables.h"
#include "src/content/ItemTables.h"
#include "src/content/MDataMgr.h"
#include "src/core/DebugSetting.h"
#include "src/core/VekDbg.h"
#include "src/core/VekPath.h"
#include "src/core/util/DateTime.h"
#include "src/core/util/UtilText.h"
#include "src/figure/ZRObj.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ReleaseItemCheckPage)

void ReleaseItemCheckPage::StartFrame() {
  PageBase::StartFrame();
  Util::SetButtonAct(_exe_btn, [this] {
    VekDbg::Log("----- 実行 -----");
    StartTask(Execution());
  });
  Util::SetButtonAct(_export_btn, [this] {
    VekDbg::Log("----- エクスポート -----");
    Export();
  });
  // Has to be there before a button is pressed: Execution clears it and Export reads it without a
  // null check.
  _scroller_data_list = std::make_shared<std::vector<Scroller::Row>>();
  SetupFigureSelectUIGroup();
  VekApp::Instance().FadeInScene();
}

// ---- What to check ----------------------------------------------------------------------------

namespace {

// Runs the action for the first row at once.
void SetChoices(Dropdown& dropdown, const std::vector<std::string>& names, std::function<void(int)> chosen) {
  // The old actions go before the options change, and the value is set quietly, so refilling can't
  // set off an action meant for the former rows.
  dropdown.Changed().RemoveAll();
  dropdown.SetOptions(names);
  dropdown.SetValueQuietly(0);
  // Called by hand because the quiet value reports nothing, and before the function is moved away
  // below. With no names it isn't called at all.
  if (!names.empty()) chosen(0);
  dropdown.Changed().Set(std::move(chosen));
}

std::string ItemName(int item_type, int item_id, int param1 = 0) {
  return MDataMgr::Instance().GetItemName(item_type, item_id, param1, 0);
}

// Gives 0 for a row outside the list. A negative row turns into a huge unsigned number and so
// fails the same test: for the ids 5 and 8, row 1 gives 8, while rows 2 and -1 give 0.
int IdAt(const std::vector<int>& ids, int row) {
  return static_cast<size_t>(row) < ids.size() ? ids[static_cast<size_t>(row)] : 0;
}

}  // namespace

void ReleaseItemCheckPage::SetupFigureSelectUIGroup() {
  std::vector<std::string> names;
  // Ids and names are filled in step, so a row of the dropdown is also the index of its id.
  // Whoever sorts or filters one must do the same to the other.
  _zr_package_id_list.clear();
  for (const auto& row : MDataMgr::Instance().GetMZRPackageModelMgr().GetFindDataList_byZRType(ZR_TYPE::ZR)) {
    names.push_back(ItemName(ItemType::Figure, row->id));
    _zr_package_id_list.push_back(row->id);
  }
  SetChoices(*_figure_dropdown, names, [this](int row) {
    const int zr_package_id = IdAt(_zr_package_id_list, row);
    VekDbg::LogFormat("select zr_package_id : {0}", {std::to_string(zr_package_id)});
    SetupPoseSelectUIGroup(zr_package_id);
  });
  // The two toggles pass opposite values, so when the choice switches from one to the other, both
  // reports lead to the same state, whichever comes first.
  _figure_all_tgl->Changed().Set([this](bool is_on) {
    VekDbg::Log("フィギュア 全部 value change -----");
    SetChoiceEnabled(true, !is_on);
  });
  _figure_individual_tgl->Changed().Set([this](bool is_on) {
    VekDbg::Log("フィギュア 個別 value change -----");
    SetChoiceEnabled(true, is_on);
  });
  _figure_individual_tgl->SetValueQuietly(true);
}

void ReleaseItemCheckPage::SetupPoseSelectUIGroup(int zr_package_id) {
  std::vector<std::string> names;
  // This runs again for each figure chosen, so the ids of the figure before must go.
  _zr_pose_id_list.clear();
  for (const auto& row : MDataMgr::Instance().GetMZRPoseModelMgr().GetFindDataList(zr_package_id)) {
    names.push_back(ItemName(ItemType::FigurePose, zr_package_id, row->zr_pose_id));
    _zr_pose_id_list.push_back(row->zr_pose_id);
  }
  SetChoices(*_pose_dropdown, names, [this](int row) {
    VekDbg::LogFormat("select zr_pose_id : {0}", {std::to_string(IdAt(_zr_pose_id_list, row))});
  });
  _pose_all_tgl->Changed().Set([this](bool is_on) {
    VekDbg::Log("ポーズ 全部 value change -----");
    SetChoiceEnabled(false, !is_on);
  });
  _pose_individual_tgl->Changed().Set([this](bool is_on) {
    VekDbg::Log("ポーズ 個別 value change -----");
    SetChoiceEnabled(false, is_on);
  });
  // Follows the other toggle instead of being simply on, so a choice of all poses outlasts a
  // change of figure.
  _pose_individual_tgl->SetValueQuietly(!_pose_all_tgl->Value());
}

// The figure toggles pass true and switch all four controls, because a single pose can't be picked
// while all figures are checked. The pose toggles pass false and reach only the pose dropdown.
void ReleaseItemCheckPage::SetChoiceEnabled(bool is_figure_too, bool is_enabled) {
  _pose_dropdown->SetInteractable(is_enabled);
  if (!is_figure_too) return;
  _figure_dropdown->SetInteractable(is_enabled);
  _pose_all_tgl->SetInteractable(is_enabled);
  _pose_individual_tgl->SetInteractable(is_enabled);
}

// A single choice comes back as a list of one, and as an empty list if the table doesn't know the
// id, so Execution gets by with one loop for all cases.
std::vector<ReleaseItemCheckPage::PackageRow> ReleaseItemCheckPage::GetPackagesToCheck() const {
  const MZRPackageModelMgr& packages = MDataMgr::Instance().GetMZRPackageModelMgr();
  if (_figure_all_tgl->Value()) return packages.GetFindDataList_byZRType(ZR_TYPE::ZR);
  const auto chosen = packages.GetFindData(IdAt(_zr_package_id_list, _figure_dropdown->Value()));
  return chosen ? std::vector{chosen} : std::vector<PackageRow>();
}

// ---- The check --------------------------------------------------------------------------------

Task ReleaseItemCheckPage::Execution() {
  VekDbg::Log("----- Execution -----");
  // The last run handed this same list to the scroller, so the scroller lets go of its rows before
  // the list is emptied.
  _scroller->Destroy();
  _scroller_data_list->clear();
  _result_text->SetText("");
  // Being a local of the task, the panel lasts through the waits below until the task ends.
  const LightLoadingPanel panel;
  for (const PackageRow& package : GetPackagesToCheck()) {
    const ZRPackage::Ptr loaded = co_await ZRPackage::CreateLoadAndSetup_Corutine(package->name, false);
    if (!loaded || !loaded->_zr_obj) continue;  // the loader has said why
    loaded->_zr_obj->Startup(_stage);
    // The rows take copies of ids and names, nothing of the figure itself, so it can be dropped
    // right afterwards.
    CheckPoses(*package, loaded->_zr_obj->GetZRPoseList_Preset());
    // All figures at once would fill the memory.
    loaded->Delete();
    loaded->Unload();
  }
  VekDbg::LogFormat("_scroller_data_list count : {0}", {std::to_string(_scroller_data_list->size())});
  _scroller->SetScrollerData(_scroller_data_list);
  _scroller->Initialized(Scroller::SCROLL_MODE::vertical, false);
  // A row stands for one pose, so the number of rows is the number of poses with a difference.
  _result_text->SetText(Util::Format("違いのあるポーズ：{0}", _scroller_data_list->size()));
}

void ReleaseItemCheckPage::CheckPoses(const MZRPackageModel& package, const std::vector<ZRPose::Ptr>& poses) {
  const bool is_all = _pose_all_tgl->Value();
  VekDbg::Log(is_all ? "ALL POSE -----" : "INDIVIDUAL POSE -----");
  const int chosen = IdAt(_zr_pose_id_list, _pose_dropdown->Value());
  for (const ZRPose::Ptr& pose : poses) {
    if (!is_all) {
      // The loaded pose knows only its name and the dropdown only ids, so the table links the two.
      // A pose that the table lacks is passed over here, whereas a check of all poses logs it as
      // an error in CreateScrollerData.
      const auto row = MDataMgr::Instance().GetMZRPoseModelMgr().GetData(package.id, pose->_name);
      if (!row || row->zr_pose_id != chosen) continue;
    }
    if (const Row row = CreateScrollerData(package, *pose)) _scroller_data_list->push_back(row);
    // When one pose is wanted, only that one gets this far, so the rest needn't be looked at.
    if (!is_all) return;
  }
}

namespace {

template <class T>
bool Has(const std::vector<T>& list, const T& wanted) {
  return std::ranges::find(list, wanted) != list.end();
}

// Keeps those names that the first list lacks, in their order: others {B, C} and names {A, B} give
// {A}. The names come by value, so the caller's list stays whole.
std::vector<std::string> NotIn(const std::vector<std::string>& others, std::vector<std::string> names) {
  std::erase_if(names, [&others](const std::string& name) { return Has(others, name); });
  return names;
}

void LogCount(const std::string& what, size_t count) {
  VekDbg::LogFormat(what + " : {0} ----------------------------------------", {std::to_string(count)});
}

// What the pose's parts are unlocked by, but isn't unlocked with it.
std::vector<int> MissingUnlocks(int zr_package_id, const std::vector<std::string>& used,
                                const std::vector<int>& attached) {
  // If the parts used are unlocked by 7 and 9 and only 7 is attached, the result is {9}. Parts
  // that share a missing unlock add its id once each.
  std::vector<int> missing;
  for (const std::string& name : used) {
    const auto part = MDataMgr::Instance().GetMZRPartsModelMgr().GetFindData_byName(zr_package_id, name);
    // Without a table row there is no unlock to compare, so such a part shows up in the log and
    // not in the result.
    if (!part) {
      VekDbg::LogError("m_zr_parts.xlsx に定義なし : " + name);
      continue;
    }
    VekDbg::LogFormat("m_zr_parts_model.release_item_id : {0}", {std::to_string(part->release_item_id)});
    if (!Has(attached, part->release_item_id)) missing.push_back(part->release_item_id);
  }
  return missing;
}

// The opposite direction to MissingUnlocks: it starts from the attached unlocks and looks up the
// part that each one opens. If 7 opens A and 9 opens C, and the pose uses only A, the result is
// {9}.
std::vector<int> NeedlessUnlocks(const std::vector<std::string>& used, const std::vector<int>& attached) {
  std::vector<int> needless;
  const MDataMgr& master = MDataMgr::Instance();
  for (const auto& unlock : master.GetMReleaseItemDataModelMgr().GetFindDataList(attached)) {
    // An unlock names its part by two numbers, the package id in item_id and the part id in
    // item_id_param1.
    const auto part =
        master.GetMZRPartsModelMgr().GetFindDataList_byZRPartsIdx(unlock->item_id, unlock->item_id_param1);
    if (!part)
      VekDbg::LogErrorFormat("m_zr_parts.xlsx に定義なし : zr_package_id:{0}, zr_parts_id:{1}",
                             {std::to_string(unlock->item_id), std::to_string(unlock->item_id_param1)});
    else if (!Has(used, part->parts_name))
      needless.push_back(part->release_item_id);
  }
  return needless;
}

}  // namespace

// Null has two meanings, a pose missing from the table, which is logged, and a pose without
// differences. CheckPoses adds no row for either.
ReleaseItemCheckPage::Row ReleaseItemCheckPage::CreateScrollerData(const MZRPackageModel& package,
                                                                   const ZRPose& pose) {
  VekDbg::Log("PoseName : " + pose._name + " -----");
  const MDataMgr& master = MDataMgr::Instance();
  const auto table_row = master.GetMZRPoseModelMgr().GetData(package.id, pose._name);
  if (!table_row) {
    VekDbg::LogError("m_zr_pose.xlsx に定義なし : " + pose._name);
    return nullptr;
  }
  const Row row = std::make_shared<ReleaseItemCheckScrollerData>();
  row->zr_package_id = package.id;
  row->zr_pose_id = table_row->zr_pose_id;
  row->figure_name = ItemName(ItemType::Figure, package.id);
  row->pose_name = ItemName(ItemType::FigurePose, package.id, table_row->zr_pose_id);

  // The first list comes from the loaded figure and the second from the table; the comparisons
  // below take the figure as the truth.
  const std::vector<std::string> used = pose._parts.GetUseAllPartsNameList();
  const std::vector<std::string> declared = table_row->GetUseAllPartsNameList();
  LogCount("L_use_parts_name_list", used.size());
  LogCount("M_use_parts_name_list", declared.size());
  // Parts used but not in the table. With used {A, B} and declared {B, C} this list gets A.
  row->required_undefined_parts_name_list = NotIn(declared, used);
  LogCount("scroller_data.required_undefined_parts_name_list",
           row->required_undefined_parts_name_list.size());
  // The reverse, despite the similar name: parts that the table does list but the pose doesn't
  // use, C in that example.
  row->unnecessary_undefined_parts_name_list = NotIn(used, declared);
  LogCount("scroller_data.unnecessary_undefined_parts_name_list",
           row->unnecessary_undefined_parts_name_list.size());

  // A pose whose unlock isn't found counts as having nothing attached, so the unlocks of all its
  // known parts are then reported as missing.
  const auto unlock = master.GetMReleaseItemModelMgr().GetFindData(table_row->release_item_id);
  const std::vector<int> attached =
      unlock ? unlock->GetAttachmentReleaseItemDataIdList() : std::vector<int>();
  row->required_undefined_release_item_data_id_list = MissingUnlocks(package.id, used, attached);
  LogCount("scroller_data.required_undefined_release_item_data_id_list",
           row->required_undefined_release_item_data_id_list.size());
  row->unnecessary_undefined_release_item_data_id_list = NeedlessUnlocks(used, attached);
  LogCount("scroller_data.unnecessary_undefined_release_item_data_id_list",
           row->unnecessary_undefined_release_item_data_id_list.size());
  return row->HasAny() ? row : nullptr;
}

// ---- The file ---------------------------------------------------------------------------------

std::string ReleaseItemCheckPage::GetExportPath() {
  const auto setting = VekApp::debugTutorialSetting();
  // The folder is copied out, because the default setting used as a fallback is a temporary that
  // ends with this statement.
  const std::string folder = (setting ? *setting : DebugSetting()).export_folder;
  // The folder becomes part of a path, so separators and the like must not get in. The empty path
  // returned tells Export to stop.
  if (!VekPath::IsPlainFileName(folder)) {
    VekDbg::LogError("export_folder must be a plain name: " + folder);
    return "";
  }
  return VekPath::GetDataPath(folder + "/" + FOLDER_NAME + "/" + FILENAME_PREFIX +
                              DateTime(platform::DeviceClock::LocalNow()).Format(DATE_TIME_FORMAT) + ".txt");
}

std::string ReleaseItemCheckPage::CreateExportText(const Scroller::Rows& rows) {
  std::string text;
  const auto add = [&text](const std::string& line) { text += line + "\n"; };
  // Takes any list type, since the same layout serves part names and unlock ids.
  const auto add_list = [&add](const char* title, const auto& list) {
    add("");
    add(title);
    add("　" + ListText(list));
  };
  for (const Scroller::Row& any_row : *rows) {
    // Unchecked, so the rows must come from CreateScrollerData, as they do in the page's own list.
    const auto& row = static_cast<const ReleaseItemCheckScrollerData&>(*any_row);
    add("");
    add(Util::Format("zr_package_id : {0}", row.zr_package_id));
    add("フィギュア名 : " + row.figure_name);
    add(Util::Format("zr_pose_id : {0}", row.zr_pose_id));
    add("表示ポーズ名 : " + row.pose_name);
    // The titles are clearer than the field names: the first of each pair is lacking in the table,
    // the second is there without need.
    add_list("m_zr_poseに定義されていないパーツ情報", row.required_undefined_parts_name_list);
    add_list("m_zr_poseに定義されている不要なパーツ情報", row.unnecessary_undefined_parts_name_list);
    add_list("m_release_itemに定義されていない解放アイテムID情報",
             row.required_undefined_release_item_data_id_list);
    add_list("m_release_itemに定義されている不要な解放アイテムID情報",
             row.unnecessary_undefined_release_item_data_id_list);
    add("");
    add(std::string(30, '*'));
  }
  return text;
}

void ReleaseItemCheckPage::Export() const {
  VekDbg::Log("----- Export Start -----");
  const std::string path = GetExportPath();
  // GetExportPath has already logged the reason.
  if (path.empty()) return;
  VekDbg::Log("ExportPath : " + path);
  VekPath::CreateDirPath(path, true);
  // Asked before writing, so a run without differences, or no run yet, gets its own message and
  // leaves no empty file.
  if (_scroller_data_list->empty()) {
    _result_text->SetText("書き出す違いがありません。");
  } else if (platform::Storage::WriteFile(path, CreateExportText(_scroller_data_list))) {
    // Shows where the file went; the two other outcomes put a message in the same place.
    _result_text->SetText(path);
  } else {
    _result_text->SetText("書き出せませんでした。");
    VekDbg::LogError("the file can't be written: " + path);
  }
  VekDbg::Log("----- Export End -----");
}

}  // namespace tovrik
