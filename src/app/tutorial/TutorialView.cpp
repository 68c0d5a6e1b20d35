#include "src/app/tutorial/TutorialView.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Project.h"
#include "engine/ui/Button.h"
#include "engine/ui/UiDrawing.h"
#include "engine/ui/UiLayer.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/app/tutorial/CharaMessageManager.h"
#include "src/app/tutorial/TutorialDialogs.h"
#include "src/app/tutorial/TutorialParams.h"
#include "src/content/ABMgr.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/net/UserData.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/net/apimgr/TutorialApi.h"
#include "src/ui/LightLoadingPanel.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::Tutorial {

ENGINE_COMPONENT(TutorialView)

using SceneNo = ProjectDefine::TutorialSceneNo;
using Script = ProjectDefine::TutorialScriptNo;

void TutorialView::Startup(Ref<Camera> camera, std::shared_ptr<TutorialManager> tutorial_manager) {
  _tutorial_partial_manager = std::dynamic_pointer_cast<TutorialPartialManager>(tutorial_manager);
  _tutorial_manager = std::move(tutorial_manager);
  _canvas->_camera = camera;
  _canvas->_sorting_layer = Project::SortingLayerId("System");
  const Action go_on = [this] { ExeTutorialScript(); };
  const Action skip = [this] { OnTutorialSkipButton(); };
  _chara_message_manager->Startup(go_on);
  _tutorial_tips_manager->Startup(go_on);
  _tutorial_skip_dialog->Startup(skip, go_on);
  _tutorial_partial_end_dialog->Startup(
      [this] {
        _is_tutorial_end_go_home = true;
        ExeTutorialScript();
      },
      go_on);
  Util::SetButtonAct(_skip_button, skip);
  _skip_button->Owner().SetActive(false);
  Util::SetButtonAct(_debug_tutorial_end_button, [this] { OnDebugTutorialEnd(); });
}

void TutorialView::OnDestroyed() {
  ABMgr::Instance().Unload_Category("tips");
}

void TutorialView::SetActiveUnMask(bool is_active) {
  _un_mask_manager->Owner().SetActive(is_active);
}

void TutorialView::SetCanvasAlpha(float alpha) {
  _canvas_group->_alpha = alpha;
  _canvas_group->_catches_touches = alpha > 0;
}

// ---- One row after another --------------------------------------------------------------------

bool TutorialView::IsPlaying() const {
  return _tutorial_partial_manager ? _tutorial_partial_manager->IsTutorialPlaying()
                                   : _tutorial_manager->IsTutorialMainPlaying();
}

void TutorialView::ExeTutorialScript() {
  VekDbg::Log("チュートリアルのスクリプトを実行");
  _is_script_running = true;
  _is_user_free = false;
  while (IsPlaying()) {
    const bool is_skipping = _tutorial_manager->is_skip;
    if (IsSceneToChange(*_tutorial_manager->GetNextRow(), is_skipping)) break;
    const Row row = _tutorial_manager->NextTutorial();
    UpdateTutorialScript(row);
    _tutorial_manager->SetPreSceneNo(row->tutorial_scene_no);
    if (_tutorial_manager->is_skip || IsAutoNextExeScript(*row)) continue;
    VekDbg::Log("チュートリアルの自動実行を停止");
    _is_user_free = row->tutorial_script_no == Script::UserOperationWait && !_un_mask_manager->IsGuiding();
    SendApiTutorialSave(row, is_skipping);
    break;
  }
  _is_script_running = false;
}

// The next row may belong to another page: it runs when the user gets there, and a skip leads there.
bool TutorialView::IsSceneToChange(const MTutorialModel& row, bool is_skipping) {
  TutorialManager& manager = *_tutorial_manager;
  if (is_skipping) {
    _skip_mask->SetCatchesTouches(true);
    const int id = row.tutorial_id;
    if (id == manager.restart_skip_tutorial_id ||
        (id == manager.next_skip_tutorial_id && id >= manager.restart_skip_tutorial_id)) {
      manager.SetSkipState(false);
      _skip_mask->SetCatchesTouches(false);
      VekDbg::Log("チュートリアルスキップ 終了");
    }
  }
  if (manager.pre_scene_no == SceneNo::None || manager.pre_scene_no == row.tutorial_scene_no) return false;
  manager.SetPreSceneNo(row.tutorial_scene_no);
  if (is_skipping) manager.TutorialSceneLoad(row.tutorial_scene_no);
  return true;
}

bool TutorialView::IsAutoNextExeScript(const MTutorialModel& row) {
  switch (row.tutorial_script_no) {
    case Script::TutorialCharaMessage:
    case Script::Tips:
    case Script::ExchangePurchaseWait:
    case Script::ExchangePurchaseDialogWait:
    case Script::TutorialSkipDialog:
    case Script::TutorialPartialEndDialog:
    case Script::UserOperationWait:
    case Script::TimeWaitNextScript:
    case Script::OtherGuidButtonNextScript:
      return false;
    default:
      return true;
  }
}

// Those that point at something on the page; the numbers between them have no meaning.
static bool IsGuide(Script script) {
  static constexpr std::pair<Script, Script> RANGES[] = {
      {Script::FigureSelectFigureGuid, Script::FigureSelectPoseDecisionButtonGuid},
      {Script::DioramaSelectCreateButtonGuid, Script::ExchangeListGuid},
      {Script::DioramaAddButtonGuid, Script::DioramaAddButtonGuid},
      {Script::WorldSelectListGuid, Script::WorldSelectPlayButtonGuid},
      {Script::DioramaPoseEditGuid, Script::DioramaHeaderStepGuid},
      {Script::LotraDetailButtonGuid, Script::LotraButtonGuid},
      {Script::ItemSaleTypeTabGuid, Script::ItemSaleTypeTabGuid},
      {Script::HomeHeaderButtonGuid, Script::HomePostButtonGuid},
      {Script::FigureSelectHalfModalGuid, Script::FigureSelecReleaseDialogOkButtonGuid},
      {Script::FigureArModeButtonGuid, Script::FigureMenuButtonGuid},
      {Script::GallerySelectListButtonGuid, Script::GallerySelectGalleryBaseButtonGuid},
      {Script::GalleryBackSelectButtonGuid, Script::GalleryInteriorPartsChangeButtonGuid},
      {Script::AutoViewCameraWorkGuid, Script::ShopListItemGuid}};
  return std::ranges::any_of(
      RANGES, [script](const auto& range) { return range.first <= script && script <= range.second; });
}

void TutorialView::UpdateTutorialScript(const Row& row_ptr) {
  const MTutorialModel& row = *row_ptr;
  VekDbg::LogFormat(
      "【チュートリアル・スクリプト】tutorial_id : {0} script : {1}",
      {std::to_string(row.tutorial_id), std::to_string(static_cast<int>(row.tutorial_script_no))});
  const std::vector<std::string> params = Params(row);
  const bool is_skip = _tutorial_manager->is_skip;
  switch (row.tutorial_script_no) {
    case Script::TutorialCharaMessage:
      RemoveButtonOneShot();
      _chara_message_manager->SetData(row);
      break;
    case Script::TutorialCharaMessageHide:
      _chara_message_manager->Hide();
      break;
    case Script::HomeFooterGuid:
      if (is_skip) break;
      _un_mask_manager->SetData_HomeFooterGuid(row);
      if (_un_mask_manager->is_exe_next_script) EntryButtonOneShot();
      break;
    case Script::FooterMenuGuid:
      if (!is_skip) _un_mask_manager->SetData_FooterMenuGuid(row);
      break;
    case Script::FigureSelectPoseDecisionButtonGuid:
    case Script::DioramaSelectCreateButtonGuid:  // both lead to another page
      ShowGuide(row_ptr, false);
      break;
    case Script::FigureSelectFigureGuid:
    case Script::DioramaFigureGuid:
      _tutorial_manager->SetGuidPackageName(params.front());
      ShowGuide(row_ptr, true);
      break;
    case Script::FigureSelectPoseGuid:
    case Script::DioramaPoseGuid:
      _tutorial_manager->SetGuidPoseName(params.front());
      ShowGuide(row_ptr, true);
      break;
    case Script::Tips:
      if (!is_skip) _tutorial_tips_manager->SetData(row);
      break;
    case Script::ExchangePurchaseWait:
    case Script::ExchangePurchaseDialogWait:
      if (is_skip) break;
      _un_mask_manager->HideGuid();
      SetActiveUnMask(row.tutorial_script_no == Script::ExchangePurchaseDialogWait);
      break;
    case Script::SkipButtonShow:
      ShowSkipButton(row);
      break;
    case Script::SkipButtonHide:
      _skip_button->Owner().SetActive(false);
      break;
    case Script::SkipSetData:
      _tutorial_manager->SetNextSkipTutorialId(ToNumber<int>(params.front()));
      VekDbg::Log("チュートリアルスキップの設定を変更 : next_skip_tutorial_id = " + params.front());
      break;
    case Script::HideGuid:
      _un_mask_manager->HideGuid();
      break;
    case Script::GuidPositionType:
      _un_mask_manager->SetGuidArrowPositionType(row);
      break;
    case Script::HideArrow:
      _un_mask_manager->HideArrow();
      break;
    case Script::HideGuidMask:
      _un_mask_manager->HideGuid();
      SetActiveUnMask(false);
      break;
    case Script::ShowGuidMask:
      SetActiveUnMask(true);
      break;
    case Script::UserOperationEnable:
    case Script::UserOperationWait:
      _mask->SetCatchesTouches(false);
      break;
    case Script::UserOperationDisable:
      _mask->SetCatchesTouches(true);
      break;
    case Script::TutorialSkipDialog:
      if (is_skip) break;
      _mask->SetCatchesTouches(false);
      _tutorial_skip_dialog->SetData(row);
      break;
    case Script::TutorialPartialEndDialog:
      _mask->SetCatchesTouches(false);
      _tutorial_partial_end_dialog->SetData(row);
      break;
    case Script::TimeWaitNextScript:
      if (!is_skip) _wait = StartTask(GoOnAfter(ToNumber<float>(params.front()), false));
      break;
    case Script::OtherGuidButtonNextScript:
      _mask->SetCatchesTouches(true);
      if (!is_skip) _wait = StartTask(GoOnAfter(0.5f, true));
      break;
    case Script::TutorialEnd:
      TutorialEnd(row_ptr, false);
      break;
    default:
      if (IsGuide(row.tutorial_script_no)) ShowGuide(row_ptr, true);
      break;
  }
}

void TutorialView::ShowGuide(const Row& row, bool is_one_shot) {
  if (_tutorial_manager->is_skip) return;
  _un_mask_manager->SetData_FindObjGuid(*row, _findObjPageFunc);
  if (is_one_shot) EntryButtonOneShot();
}

// ---- What leads on ----------------------------------------------------------------------------

void TutorialView::EndUserOperation() {
  if (_is_user_free) ExeTutorialScript();
}

// Not before the next frame: the press that has led here is still being told.
void TutorialView::EntryButtonOneShot() {
  _one_shot_entry.Stop();
  _one_shot_entry = StartTask(EntryOneShotInNextFrame());
}

Task TutorialView::EntryOneShotInNextFrame() {
  co_await NextFrame{};
  Util::EntryOneShotCallback([view = Ref(*this)] {
    if (view) view->ExeTutorialScript();
  });
}

void TutorialView::RemoveButtonOneShot() {
  _one_shot_entry.Stop();
  Util::RemoveOneShotCallback();
}

Task TutorialView::GoOnAfter(float seconds, bool is_one_shot) {
  co_await Seconds{seconds};
  if (is_one_shot) EntryButtonOneShot();
  ExeTutorialScript();
}

// ---- Skipping ---------------------------------------------------------------------------------

void TutorialView::ShowSkipButton(const MTutorialModel& row) {
  SceneObject& button = _skip_button->Owner();
  const auto corner = ToNumber<int>(Params(row).front(), -1);
  if (corner == 0 || corner == 1) {
    const Vec2 anchor(1, corner == 0 ? 1 : 0);
    button.Rect().SetAnchors(anchor, anchor);
    button.Rect().SetAnchoredPosition(button.Rect().Size() * Vec2(-0.7f, corner == 0 ? -1.6f : 0.9f) +
                                      _skip_button_way);
  }
  button.SetActive(true);
}

void TutorialView::MoveSkipButton(Vec2 way) {
  _skip_button_way = way;
  UiRect& rect = _skip_button->Owner().Rect();
  rect.SetAnchoredPosition(rect.AnchoredPosition() + way);
}

void TutorialView::OnTutorialSkipButton() {
  VekDbg::Log("tutorial_id = " + std::to_string(_tutorial_manager->next_skip_tutorial_id) + " までスキップ");
  RemoveButtonOneShot();
  _wait.Stop();
  _skip_mask->SetCatchesTouches(true);
  _tutorial_manager->SetSkipState(true);
  if (!_is_script_running) ExeTutorialScript();
}

// ---- The server's copy, and the end -----------------------------------------------------------

void TutorialView::TutorialEnd(const Row& row, bool is_skip) {
  VekDbg::Log("チュートリアル 終了");
  _tutorial_manager->TutorialEnd();
  SendApiTutorialSave(row, is_skip);
}

void TutorialView::OnDebugTutorialEnd() {
  if (!IsPlaying()) return;
  RemoveButtonOneShot();
  _wait.Stop();
  TutorialEnd(_tutorial_manager->LastTutorial(), true);
}

void TutorialView::SendApiTutorialSave(const Row& row, bool is_skip) {
  const bool is_end = !IsPlaying();
  std::shared_ptr<LightLoadingPanel> panel;  // goes with the call
  if (is_end && !_tutorial_partial_manager) {
    _is_tutorial_end_go_home = true;
    MissionNoticeManager::EnableNotices(false);     // home tells of them, and is explained first
    panel = std::make_shared<LightLoadingPanel>();  // the answer leads there; this page is over
  }
  const Action end = [view = Ref(*this), is_end, panel,
                      locks = UserData::Instance().IDataMgr().ITutorial().lock_target_param_list] {
    if (view && is_end) view->EndApiTutorialSave(locks);
  };
  ApiManager& api = ApiManager::Instance();
  if (_tutorial_partial_manager) {
    const auto& partial_row = static_cast<const MTutorialPartialModel&>(*row);
    api.CreateRequest<ApiTutorialPartialSaveMgr>(
        TutorialPartialSaveData{partial_row.tutorial_partial_category, row->tutorial_id, is_skip ? 1 : 0});
    api.SendApi<ApiTutorialPartialSaveMgr>(end);
  } else {
    api.CreateRequest<ApiTutorialSaveMgr>(TutorialSaveData{row->tutorial_id, is_skip ? 1 : 0});
    api.SendApi<ApiTutorialSaveMgr>(end);
  }
}

void TutorialView::EndApiTutorialSave(const std::vector<ITutorial::TargetLockParam>& locks_before) {
  const Ref<Footer> footer = VekApp::Instance().Footer();
  Owner().SetActive(false);
  for (const auto& before : locks_before)
    for (const auto& now : UserData::Instance().IDataMgr().ITutorial().lock_target_param_list)
      if (now.lock_target == before.lock_target && now.is_unlock && !before.is_unlock)
        footer->SetReleaseLock(now.lock_target);
  if (_is_tutorial_end_go_home) _tutorial_manager->TutorialSceneLoad(SceneNo::Home);
  footer->SetBackBtnInteractable(true);
  footer->SetFooterMenuBtnInteractable(true);
}

}  // namespace tovrik::Tutorial
