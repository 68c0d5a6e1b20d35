/*
 * Lists the dioramas on the device and leads into the editor with a new or a chosen one, or
 * renames and deletes them. Opening, renaming and deleting are coroutines that Do starts one at a
 * time, so their dialogs can be awaited without a second one getting in between. Once a scene
 * change has begun, _is_leaving turns further work away. Changes are made on the device first and
 * passed on to ZRDioramaService's upload or delete after that.
 */
#include "src/editor/DioramaSelectPage.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/browse/WorldSelectPage.h"
#include "src/content/MDataMgr.h"
#include "src/core/Localization.h"
#include "src/core/util/PlainText.h"
#include "src/core/util/Storage.h"
#include "src/missions/MissionService.h"
#include "src/net/AnalysisLogData.h"
#include "src/net/UserData.h"
#include "src/ui/CreateDataNameChangeDialog.h"
#include "src/ui/DoneDialog.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/SoundManager.h"
#include "src/ui/UtilBinding.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/WorkParams.h"
#include "src/works/ZRDioramaService.h"

namespace tovrik {

ENGINE_COMPONENT(DioramaSelectScroller)
ENGINE_COMPONENT(DioramaSelectPage)

namespace {

// Doesn't wait for the user: the caller goes on while the dialog is open.
void Tell(const std::string& title, const std::string& text) {
  VekApp::Instance().Footer()->GetSimpleDialog()->OpenDialog(GetTextData(title), GetTextData(text), nullptr);
}

}  // namespace

void DioramaSelectScroller::UpdateItemView(int index, SceneObject& view) {
  Scroller::UpdateItemView(index, view);
  const auto row = std::static_pointer_cast<DioramaSelectScrollerData>(GetScrollerData(index));
  // Without a row at this index there is nothing to fill in.
  if (!row) return;
  MDataMgr::Instance().SetWorldName(view.Find("World")->Get<RichText>(), row->world_id);
  Util::SetUIText(view, "Cost/Text", std::to_string(row->cost));
  // The button holds the row itself, not its index, so it stays with this diorama.
  Util::SetButtonAct(view, "More", [this, row] { _more_listener(row); });
}

// ---- The page ---------------------------------------------------------------------------------

void DioramaSelectPage::OnPlayBgm() {
  SoundManager::PlayEditBGM();
}

void DioramaSelectPage::StartFrame() {
  PageBase::StartFrame();
  Util::SetButtonAct(_create_button, [this] { Create(); });
  // Goes through Do, so a second tap while the first is being worked on is dropped.
  _list->_item_listener = [this](const Scroller::Row& row) {
    Do(&DioramaSelectPage::Open, std::static_pointer_cast<DioramaSelectScrollerData>(row)->slot_num);
  };
  _list->_more_listener = [this](const Scroller::Row& row) { OpenMenu(row); };
  _list->FillWidth();
  ReadDioramas();
  StartTutorial(ProjectDefine::TutorialSceneNo::DioramaSelect);
  VekApp::Instance().FadeInScene();
}

Ref<SceneObject> DioramaSelectPage::FindTutorialGuidTargetObj(int script_no,
                                                              const std::vector<std::string>&) {
  using enum ProjectDefine::TutorialScriptNo;
  // Other steps of the tutorial have no target on this page.
  if (static_cast<ProjectDefine::TutorialScriptNo>(script_no) != DioramaSelectCreateButtonGuid)
    return nullptr;
  return _create_button->Owner();
}

Task DioramaSelectPage::PreEndFrame() {
  AnalysisLogData::Instance().AddLog("c_diorama_select_end");
  co_return;
}

// Reads the device again. After a rename or a deletion ShowDioramas is enough, as it takes the
// list the service holds.
void DioramaSelectPage::ReadDioramas() {
  DioramaSlotService::Instance().LoadDioramaData();
  ShowDioramas();
}

// The last edited comes first.
void DioramaSelectPage::ShowDioramas() {
  // A copy, so sorting doesn't change the order in the service. Dioramas with the same date keep
  // the order they had there.
  auto dioramas = DioramaSlotService::Instance().GetZRDioramaModelList();
  std::ranges::stable_sort(dioramas, std::greater(),
                           [](const auto& diorama) { return diorama->last_edit_date; });
  const auto rows = std::make_shared<std::vector<Scroller::Row>>();
  for (const ZRDiorama::ModelPtr& diorama : dioramas) {
    const auto row = std::make_shared<DioramaSelectScrollerData>();
    row->key = diorama->GetUniqueName();
    row->text = Util::PlainText(diorama->name);
    row->image_path = DioramaSlotService::GetThumbnailPath(diorama->slot_num);
    row->load_mode = Scroller::LOAD_MODE::app;
    row->slot_num = diorama->slot_num;
    row->cost = diorama->GetCost();
    row->world_id = diorama->world_id;
    rows->push_back(row);
  }
  UiRect& content = _list->Find("Viewport/Content")->Rect();
  const Vec2 position = content.AnchoredPosition();
  _list->Startup(Scroller::SCROLL_MODE::vertical, rows);
  content.SetAnchoredPosition(position);  // the same rows stay in sight, if there are so many
  _list->SetScrollBarPos(_list->GetScrollBarPos());
  _no_diorama_obj->SetActive(rows->empty());
}

// What comes while a task runs is dropped, not kept for later. The slot number is passed by value,
// so the task doesn't depend on the row.
void DioramaSelectPage::Do(Task (DioramaSelectPage::*what)(int slot_num), int slot_num) {
  if (!_work.IsRunning() && !_is_leaving) _work = StartTask((this->*what)(slot_num));
}

// ---- Into the editor --------------------------------------------------------------------------

void DioramaSelectPage::Create() {
  // Create has nothing to await and doesn't use Do, so it makes the same test itself.
  if (_work.IsRunning() || _is_leaving) return;
  // Tested before _is_leaving is set, so the page can still be used after the message.
  if (Storage::GetFreeDiscSpaceMB() < NeededSpaceMB)
    return Tell("新しいジオラマ", "ストレージの空き容量が不足しています。");
  _is_leaving = true;
  AnalysisLogData::Instance().AddLog("c_diorama_new");
  MissionService::Instance().AddMissionCnt("CREATE_DIORAMA_WEEKLY", 1);
  std::string new_diorama = ParamsStr::Write(EditParams{.EDIT_MODE = EDIT_MODE::ZR_DIORAMA_EDIT,
                                                        .ZR_DIORAMA_NAME = "",
                                                        .ZR_DIORAMA_BG_NAME = "",
                                                        .SLOT_NUM = -1,
                                                        .IS_DIORAMA_PRESET = false});
  // The editor's parameters travel as one value inside those of the world page. Their own = and ,
  // become # and /, so that they aren't taken for separators of the outer ones.
  std::ranges::replace(new_diorama, '=', '#');
  std::ranges::replace(new_diorama, ',', '/');
  VekApp::Instance().LoadScene("world_select",
                               ParamsStr::Write(WorldSelectPage::Params{.TRANSITION_PARAM = new_diorama}));
}

// Reads the file anew and asks first if the user lacks something in it. A no leaves the page as it
// was, because _is_leaving is set after the question; until then the running task keeps other work
// away.
Task DioramaSelectPage::Open(int slot_num) {
  const ZRDiorama::ModelPtr diorama = Load(slot_num);
  if (!diorama) co_return;
  const std::vector<MissingZRObjData> missing = diorama->CheckMissingZRObj();
  if (!missing.empty())
    if (!co_await AskToOpenWithout(missing)) co_return;
  _is_leaving = true;
  AnalysisLogData::Instance().AddLog("c_diorama_edit", {{"name", diorama->GetUniqueName()}});
  UserData::Instance()._select_world_id = diorama->world_id;
  VekApp::Instance().LoadScene(
      "zr_edit",
      ParamsStr::Write(EditParams{.EDIT_MODE = EDIT_MODE::ZR_DIORAMA_EDIT,
                                  .ZR_DIORAMA_NAME = diorama->name,
                                  .ZR_DIORAMA_JSON_PATH = DioramaSlotService::GetZRDioramaDataPath(slot_num),
                                  .SLOT_NUM = slot_num,
                                  .IS_DIORAMA_PRESET = false}));
}

// Null when the file can't be read, which callers must test. The user has been told then, and the
// list has been read again to match what is there.
ZRDiorama::ModelPtr DioramaSelectPage::Load(int slot_num) {
  const auto diorama = ZRDiorama::MODEL::CreateLoad(DioramaSlotService::GetZRDioramaDataPath(slot_num));
  if (!diorama) {
    Tell("ジオラマ", "データの読み込みに失敗しました");
    ReadDioramas();
  }
  return diorama;
}

TaskOf<bool> DioramaSelectPage::AskToOpenWithout(std::vector<MissingZRObjData> missing) {
  constexpr size_t MAX_LINES = 8;
  std::vector<std::pair<std::string, int>> names;  // with their numbers
  for (const MissingZRObjData& item : missing) {
    const std::string name = MDataMgr::Instance().GetTextString(item.disp_name_id);
    // Grouped by the name on the screen, in the order of first appearance: chair, lamp, chair
    // becomes "chair ×2" and "lamp". Different packages with the same name share a line.
    const auto found = std::ranges::find(names, name, &std::pair<std::string, int>::first);
    if (found == names.end())
      names.emplace_back(name, 1);
    else
      ++found->second;
  }
  // Lines are added to the text, so this works on a clone.
  const auto text = GetTextData("持っていないものがあります。\nフィギュアと小物は表示されません。")->Clone();
  text->text += "\n";
  // Nine names show as eight and a line with "…"; eight are shown without it.
  for (size_t i = 0; i < std::min(names.size(), MAX_LINES); ++i) {
    text->text += "\n" + names[i].first;
    if (names[i].second > 1) text->text += " ×" + std::to_string(names[i].second);
  }
  if (names.size() > MAX_LINES) text->text += "\n…";
  return _confirm_dialog->Ask(GetTextData("このまま開きますか？"), text, "開く");
}

// ---- Changing what is there -------------------------------------------------------------------

void DioramaSelectPage::OpenMenu(const Scroller::Row& row) {
  const int slot_num = std::static_pointer_cast<DioramaSelectScrollerData>(row)->slot_num;
  _menu_name->SetText(row->text);
  const auto bind = [&](Ref<Button> button, Task (DioramaSelectPage::*what)(int)) {
    // Runs after OpenMenu has returned, so it holds copies of the method and the slot. Opening the
    // menu for another row binds the buttons anew.
    Util::SetButtonAct(button, [this, what, slot_num] {
      _menu->Close();
      Do(what, slot_num);
    });
  };
  bind(_rename_button, &DioramaSelectPage::Rename);
  bind(_delete_button, &DioramaSelectPage::Delete);
  _menu->Show();
}

Task DioramaSelectPage::Rename(int slot_num) {
  const ZRDiorama::ModelPtr diorama = Load(slot_num);
  if (!diorama) co_return;
  const std::string name =
      co_await _name_change_dialog->StartDialog(GetTextData("ジオラマ名を変更しますか？"), diorama->name);
  // An empty name means no change, and nothing is written.
  if (name.empty()) co_return;
  diorama->name = name;
  // The upload at the end is reached only if the device took the new name; otherwise the user is
  // told and the list stays.
  const bool is_written = DioramaSlotService::Instance().Save(diorama);
  if (is_written) ShowDioramas();
  co_await CreateDataNameChangeDialog::StartConfirmationDailog(is_written);
  if (!is_written) co_return;
  // Lives to the end of the coroutine, and so through the upload.
  const LightLoadingPanel panel;
  co_await ZRDioramaService::Instance().Upload(diorama);
}

Task DioramaSelectPage::Delete(int slot_num) {
  // Taken from the service's list and not from the file, so one that can't be read can be deleted
  // too. The pointer also keeps the model for the log entry after the deletion.
  const ZRDiorama::ModelPtr diorama = DioramaSlotService::Instance().GetZRDioramaModel_bySlotNum(slot_num);
  const auto text = GetTextData("元には戻せません。")->Clone();
  text->text = Util::PlainText(diorama->name) + "\n\n" + text->text;
  if (!co_await _delete_dialog->Ask(GetTextData("ジオラマを削除しますか？"), text, "削除する")) co_return;
  // If this fails, the list, the log and ZRDioramaService's own Delete are left untouched.
  if (!ZRDioramaService::Instance().DeleteLocal(slot_num)) {
    co_await DoneDialog::Tell(false, "削除できませんでした。");
    co_return;
  }
  ShowDioramas();
  AnalysisLogData::Instance().AddLog("c_diorama_delete", {{"name", diorama->GetUniqueName()}});
  const LightLoadingPanel panel;
  co_await ZRDioramaService::Instance().Delete(slot_num);
}

}  // namespace tovrik
