/*
 * Runs the page from the list of lotras through cost check, question, request and presentation to
 * the results. A draw goes under one overlay: it begins to cover the screen as the request is
 * sent, WaitLotraAnimStart goes on once both the reply and the cover are there, and a second fade
 * leads to the results. _lotra_fade_index names the overlay throughout, and _is_end_lotra_fade
 * tells the waiting task that the screen is covered. Mission notices, and from the reply on the
 * back key, stay off until the results are visible. Replies and fades may arrive after the page is
 * gone, so their callbacks test a Ref to it first.
 */
#include "src/economy/lotra/LotraPage.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/Camera.h"
#include "src/app/FadeInWithPictures.h"
#include "src/app/VekApp.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/economy/lotra/LotraAnimation3View.h"
#include "src/economy/lotra/LotraDialogView.h"
#include "src/economy/lotra/LotraResultView.h"
#include "src/economy/lotra/LotraTopView.h"
#include "src/economy/shop/ShopOffer.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/net/OpenPayment.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/SoundManager.h"

namespace tovrik {

ENGINE_COMPONENT(LotraPage)

namespace {

ApiLotraMgr& Lotras() {
  return ApiManager::Instance().GetTypeApiMgr<ApiLotraMgr>();
}

void LeavePage() {
  VekApp::Instance().LoadPrevScene("");
}

}  // namespace

// ---- Start and end ----------------------------------------------------------------------------

void LotraPage::StartFrame() {
  PageBase::StartFrame();
  _lotra_data_manager.Load();
  ApiManager::Instance().SendApi<ApiLotraMgr>([page = Ref(*this), params = GetParams<Params>()] {
    if (page) page->WaitApi(params);
  });
}

void LotraPage::WaitApi(const Params& params) {
  Lotras().CreateLotraData(_lotra_data_manager);
  // The sounds are loaded ahead of their use; an id of 0 or less names none.
  for (const int id : {_lotra_gauge_add_se_id, _lotra_gauge_sub_se_id})
    if (id > 0) SoundManager::OfApp()->LoadResourcesSound(ProjectDefine::SoundType::Se, id);
  Startup(params);
}

void LotraPage::Startup(const Params& params) {
  const ApiLotraMgr::LotraDataList& lotras = Lotras().GetLotraDataList();
  // With nothing to draw from, the page only shows a message, and the dialog gets LeavePage as its
  // action.
  if (lotras.empty()) {
    _lotra_top_view->Hide();
    _simple_dialog->OpenDialog(nullptr, GetTextData("none_lotra_dialog"), LeavePage);
  } else {
    _lotra_top_view->SetData(
        lotras, [this](const OnLotraData& request) { OnLotraButton(request); },
        [this](const LotraData& lotra) { OnBoxResetButton(lotra); });
    // The view must have its list before this, because the selection looks up an index in it. A
    // missing parameter becomes -1 and selects nothing.
    if (const int lotra_id = params.SELECT_LOTRA_ID.value_or(-1); lotra_id > 0) SelectLotra(lotra_id);
    StartTutorial(ProjectDefine::TutorialSceneNo::Lotra);
  }
  // Reached with an empty list too, since the message also needs the page to be faded in.
  FadeInWithPictures(*this);
  SetStartFrameCmp();
}

void LotraPage::SelectLotra(int lotra_id) {
  // Takes the same way as a choice by small banner, so that the view changes as it does for the
  // player.
  _lotra_top_view->OnLotraSmallBanner(_lotra_top_view->FindLotraIndex(lotra_id));
}

void LotraPage::DestroyFrame() {
  MissionNoticeManager::EnableNotices(true);  // a draw that failed leads to another page
  // The overlay belongs to the app and would outlast the page. An index of -1 means that there is
  // none.
  if (_lotra_fade_index != -1) VekApp::Instance().FadeDelete(_lotra_fade_index);
}

Ref<SceneObject> LotraPage::FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>& params) {
  using enum ProjectDefine::TutorialScriptNo;
  switch (static_cast<ProjectDefine::TutorialScriptNo>(script_no)) {
    case LotraDetailButtonGuid:
      return _lotra_top_view->FindDetailButtonObj();
    case LotraPointGuid:
      return _lotra_top_view->FindPointObj();
    case LotraSmallBannerGuid:
      return _lotra_top_view->FindSmallBannerObj();
    case LotraButtonGuid:
      // The first parameter is the number of the button. Without one, or with text that isn't a
      // number, it is button 0.
      return _lotra_top_view->FindLotraButtonObj(params.empty() ? 0 : std::atoi(params.front().c_str()));
    default:
      return nullptr;
  }
}

// ---- A draw -----------------------------------------------------------------------------------

void LotraPage::OnLotraButton(const OnLotraData& request) {
  const ResponseItemData& payment = request.data->use_item_data.front();
  const bool is_stone = payment.item_type == ItemType::Stone;
  // Stones must cover the whole price, while one of anything else is enough for the question. With
  // 4 owned and 10 needed, stones lead to the shortage notice and tickets to the question. A free
  // draw by stones passes even with 0 owned.
  const int owned = ShopOffer::OwnedNum(payment);
  // The buttons for ten take tickets only from who has ten.
  if (owned < (is_stone ? request.need_num : 1))
    _lotra_shortage_dialog_view->OpenDialog(request.data, owned, request.need_num);
  else
    OpenLotraDialog(request);
}

void LotraPage::OpenLotraDialog(const OnLotraData& request) {
  _lotra_dialog_view->OpenDialog(request, [this, request](int count) {
    // What the lambda has captured is const, so the count is set in a copy.
    OnLotraData confirmed = request;
    confirmed.lotraCount = count;
    SendDraw(std::move(confirmed));
  });
}

void LotraPage::SendDraw(OnLotraData request) {
  const ApiLotraMgr::LotraDataModel& lotra = *request.data;
  const bool uses_ticket = lotra.use_item_data.front().item_type == ItemType::Ticket;
  RequestLotraResultModel body;
  body.is_all = request.is_all_lotra ? 1 : 0;
  // -1 stands for a draw without discount.
  body.discount_id = request.is_discount ? lotra.lotra_discount_id : -1;
  body.lotra_data = RequestLotraData{
      .lotra_id = lotra.model->lotra_id, .lotra_num = request.lotraCount, .use_ticket = uses_ticket ? 1 : 0};
  ApiManager& api = ApiManager::Instance();
  api.CreateRequest<ApiLotraResultMgr>(body);
  // The request is moved into the callback here, so the body had to be filled from it before.
  api.SendApi<ApiLotraResultMgr>([page = Ref(*this), request = std::move(request)] {
    if (page) page->StartTask(page->WaitLotraAnimStart(request));
  });
  // The callback only ever sets the flag, so it must be cleared before the fade starts. If it were
  // still true, the presentation would begin on a screen that isn't covered.
  _is_end_lotra_fade = false;
  _lotra_fade_index = VekApp::Instance().FadeOut(_lotra_fade_index, [page = Ref(*this)] {
    if (page) page->_is_end_lotra_fade = true;
  });
  MissionNoticeManager::EnableNotices(false);
}

// The answer is there; the overlay may not cover the screen yet.
Task LotraPage::WaitLotraAnimStart(OnLotraData request) {
  // Leaving by the back key would cut off the change between the views; FadeInLotraAnimationEnd
  // enables it again.
  AndroidBackButtonMgr::Instance().SetEnableByPage(false);
  while (!_is_end_lotra_fade) co_await NextFrame{};
  co_await NextFrame{};  // the covered screen is drawn first: the presentation takes long to
  const auto reply = ApiManager::Instance().GetResponse<ApiLotraResultMgr, ResponseLotraResultModel>();
  const bool is_listed = UpdateLotraData(request.data->model->lotra_data_id, reply->lotra_data);
  if (is_listed) {
    const LotraData fresh = Lotras().Find(request.data->model->lotra_data_id);
    // The results are set up with what this draw was paid with, whatever the updated row names as
    // payment now.
    fresh->use_item_data = request.data->use_item_data;
    request.data = fresh;
  } else {
    // The lotra has left the list, so no new row tells what remains in the box. The old number is
    // counted down instead: 30 less a draw of 10 leaves 20.
    request.data->box_num -= request.lotraCount;
  }
  _lotra_animation_view->SetData(reply);
  _lotra_result_view->SetData(request, *reply, !is_listed);
  _lotra_animation_view->Show();
  _lotra_animation_view->StartAnimation();
  _lotra_top_view->Hide();
  _lotra_result_view->Hide();
  // The presentation is already running under the cover, so the page's own camera, layer and the
  // footer can go.
  ShowPage(false);
  _is_end_lotra_fade = false;
  co_await NextFrame{};  // a fade would make up for the time that its first picture takes
  VekApp::Instance().FadeIn(_lotra_fade_index);
}

void LotraPage::ShowPage(bool is_shown) {
  _main_camera->Owner().SetActive(is_shown);
  _layer->SetActive(is_shown);
  // The footer is the app's and not the page's, so each ShowPage(false) needs a ShowPage(true)
  // later.
  VekApp::Instance().FooterObj()->SetActive(is_shown);
}

void LotraPage::OnLotraAnimationEnd() {
  // The views are exchanged in the callback, when the overlay hides the change.
  _lotra_fade_index = VekApp::Instance().FadeOut(_lotra_fade_index, [page = Ref(*this)] {
    if (page) page->ShowResults();
  });
}

void LotraPage::ShowResults() {
  ShowPage(true);
  _lotra_result_view->Show();
  _lotra_animation_view->Hide();
  AndroidBackButtonMgr::Instance().AddBackBtnAct([this] { OnLotraResultToTop(); },
                                                 _lotra_result_view->Owner());
  StartTask(FadeInLotraAnimationEnd());
}

Task LotraPage::FadeInLotraAnimationEnd() {
  // The results get a frame under the cover before the fade uncovers them.
  co_await NextFrame{};
  VekApp::Instance().FadeIn(_lotra_fade_index, [] {
    AndroidBackButtonMgr::Instance().SetEnableByPage(true);  // not before one has seen the results
    MissionNoticeManager::EnableNotices(true);
    OpenPayment::SetDrawsShown();
  });
}

void LotraPage::OnLotraResultToTop() {
  // If the list is out of date, the scene is already being loaded anew and the views needn't be
  // exchanged.
  if (!CheckLotraUpdate()) {
    _lotra_result_view->Hide();
    _lotra_top_view->Show();
  }
}

// ---- The list after a draw or a reset ---------------------------------------------------------

bool LotraPage::UpdateLotraData(int lotra_data_id, const std::vector<ResponseLotraData>& rows) {
  // The order matters: the new rows go into the stored ones, the list is built from those, and the
  // view takes that list. Only then can the lotra be looked up and selected.
  Lotras().OverrideLotraData(rows);
  Lotras().CreateLotraData(_lotra_data_manager);
  _lotra_top_view->UpdateData(Lotras().GetLotraDataList());
  // False tells the caller that the lotra is no longer offered; nothing is selected then.
  if (!Lotras().Find(lotra_data_id)) return false;
  SelectLotra(lotra_data_id);
  return true;
}

bool LotraPage::CheckLotraUpdate() {
  if (!_lotra_top_view->IsOutOfDate()) return false;
  // The selected lotra goes along as a parameter, so that Startup can select it again after the
  // reload.
  VekApp::Instance().LoadScene(
      "lotra", ParamsStr::Write(Params{.SELECT_LOTRA_ID = _lotra_top_view->GetSelectLotraId()}));
  return true;
}

void LotraPage::OnBoxResetButton(const LotraData& lotra) {
  // Runs after the player's consent: it sends the reset, and the reply refreshes the list before
  // the closing message opens. The captured lotra is still needed for its ids when the reply
  // arrives.
  const auto reset = [page = Ref(*this), lotra] {
    ApiManager& api = ApiManager::Instance();
    api.CreateRequest<ApiLotraResetMgr>(RequestLotraResetModel{.lotra_id = lotra->model->lotra_id});
    api.SendApi<ApiLotraResetMgr>([page, lotra] {
      if (!page) return;
      const auto reply = ApiManager::Instance().GetResponse<ApiLotraResetMgr, ResponseLotraResetModel>();
      page->UpdateLotraData(lotra->model->lotra_data_id, reply->lotra_data);
      // The check is handed to the dialog and not made here, because a reload would take the
      // message away.
      page->_simple_dialog->OpenDialog(nullptr, GetTextData("box_lotra_reset_end_text"),
                                       [page] { page->CheckLotraUpdate(); });
    });
  };
  _box_lotra_reset_dialog->OpenDialog(nullptr, GetTextData("box_lotra_reset_dialog_text"), nullptr, reset);
}

}  // namespace tovrik
