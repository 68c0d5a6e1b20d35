/*
 * Runs the page where items are traded: a list of exchanges, the offers of one of them, and the
 * trade itself. Each step sends a request and goes on in its callback: StartFrame leads to
 * Startup, OnSelectExchange to WaitExchangeShop, OnPurchaseFunc to ShopDataPurchaseUpdate. The
 * replies stay in the api manager and are read from there, while the page keeps the chosen
 * exchange and kind. An error in opening or trading ends in a message that reloads the list.
 * During a tutorial a task beside all this holds the footer and the scrolling.
 */
#include "src/economy/exchange/ExchangePage.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/app/FadeInWithPictures.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/app/tutorial/TutorialView.h"
#include "src/content/ABMgr.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/FilledText.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilText.h"
#include "src/economy/shop/ShopItemDetailView.h"
#include "src/economy/shop/ShopOffer.h"
#include "src/economy/shop/ShopPictures.h"
#include "src/economy/shop/ShopPurchaseDialogView.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/DialogPicture.h"
#include "src/ui/SimpleDialog.h"

namespace tovrik {

ENGINE_COMPONENT(ExchangePage)

ApiExchangeShopMgr& ExchangePage::Shop() {
  return ApiManager::Instance().GetTypeApiMgr<ApiExchangeShopMgr>();
}

// ---- Start and end ----------------------------------------------------------------------------

void ExchangePage::StartFrame() {
  PageBase::StartFrame();
  _m_exchange_model_manager.Load();
  _m_exchange_shop_model_manager.Load();
  // The tables are loaded before this, as Startup reads them. The page may be gone when the reply
  // comes, hence the test of self here and in the other calls.
  ApiManager::Instance().SendApi<ApiExchangeMgr>([self = Ref(*this), params = GetParams<Params>()] {
    if (self) self->Startup(params);
  });
}

void ExchangePage::Startup(const Params& params) {
  StartupTop();
  _exchange_shop_manager->Startup([this](SHOP_KIND kind) { OnSelectShopKind(kind); });
  // The purchase dialog lies deep inside the shop's views, and a trade confirmed there comes
  // straight back to the page.
  _exchange_shop_manager->_shop_type_list_view->_shop_item_detail_view->_shop_purchase_dialog_view
      ->_on_exchange_purchase = [this](const Row& row) { OnPurchaseFunc(row); };
  OnExchangeTop();
  SetStartFrameCmp();
  StartTutorial(ProjectDefine::TutorialSceneNo::Exchange);
  if (_tutorial_view) StartTask(GuideUser());
  // No exchange asked for is looked up as -1. An id without a row, or a running tutorial, leaves
  // the user at the list.
  const int exchange_id = params.SELECT_EXCHANGE_ID.value_or(-1);
  if (!VekApp::Instance().IsTutorialPlaying() && _m_exchange_model_manager.Find(exchange_id))
    return OnSelectExchange(exchange_id);  // which fades in
  FadeInWithPictures(*this);
}

Task ExchangePage::EndFrame() {
  SetFooterInteractable(true);  // also when a tutorial breaks off
  co_return;
}

void ExchangePage::DestroyFrame() {
  ABMgr::Instance().Unload_Category(ShopPictures::CATEGORY);
}

// ---- The list of exchanges --------------------------------------------------------------------

void ExchangePage::StartupTop() {
  // Also called to redraw the list, from whatever the stored reply then holds.
  _exchange_top_manager->Startup(_m_exchange_model_manager,
                                 *ApiManager::Instance().GetTypeApiMgr<ApiExchangeMgr>().Response(),
                                 [this](int exchange_id) { OnSelectExchange(exchange_id); });
}

void ExchangePage::OnExchangeTop() {
  _exchange_top_manager->Show();
  _exchange_shop_manager->Hide();
  _stone_image_bar->SetActive(false);
}

void ExchangePage::UpdateTopList() {
  ApiManager::Instance().SendApi<ApiExchangeMgr>([self = Ref(*this)] {
    if (!self) return;
    self->StartupTop();
    self->OnExchangeTop();
  });
}

// What one exchange gives may be what another one takes, which is then listed.
void ExchangePage::UpdateTopMoney() {
  const auto exchanges = ApiManager::Instance().GetTypeApiMgr<ApiExchangeMgr>().Response();
  // The numbers are corrected inside the stored reply, so that StartupTop shows them without
  // another request.
  for (const ResponseExchangeData& exchange : exchanges->exchange_data)
    if (const auto& money = exchange.use_item_data) money->num = ShopOffer::OwnedNum(*money);
  StartupTop();
}

// ---- One exchange -----------------------------------------------------------------------------

void ExchangePage::OnSelectExchange(int exchange_id) {
  VekDbg::Log("OnSelectExchange : exchange_id = " + std::to_string(exchange_id));
  // Kept for the reply: title, time limit and error text are all looked up by it, so it needs a
  // row in the table.
  _select_exchange_id = exchange_id;
  Shop().CreateRequest(exchange_id);
  Shop().SendApi([self = Ref(*this)] {
    if (self) self->WaitExchangeShop();
  });
}

void ExchangePage::WaitExchangeShop() {
  // Leaves before anything is switched over, so the views stay as they were behind the message.
  if (Shop().Response()->error_code != 0) return ShowErrorDialog();
  Shop().CreateShopDataDictionary(_m_exchange_shop_model_manager);
  _exchange_top_manager->Hide();
  _exchange_shop_manager->Show();
  // Set first: should the toggle report the kind back, OnSelectShopKind finds it unchanged and
  // does nothing.
  _select_shop_kind = SHOP_KIND::NONE;
  _exchange_shop_manager->SetShopKindToggle(_select_shop_kind);
  _exchange_shop_manager->SetTitleText(_m_exchange_model_manager.Find(_select_exchange_id)->name_id);
  _exchange_shop_manager->SetTimeLimitText(_exchange_top_manager->GetTimeLimitText(_select_exchange_id));
  _exchange_shop_manager->SetListData(_select_shop_kind, false);
  // Going back sends no request. UpdateTopMoney has already brought the list's numbers up to date
  // after a trade.
  AndroidBackButtonMgr::Instance().AddBackBtnAct([this] { OnExchangeTop(); },
                                                 _exchange_shop_manager->_canvas_object);

  const auto& money = Shop().Response()->use_item_data;
  _stone_image_bar->SetActive(true);
  ShowMoney(money);
  if (money)
    StartTask(Util::SetItemSmallIconImageAssetBundle(_stone_image_icon, money->item_type, money->item_id,
                                                     money->item_id_param1, money->item_id_param2));
  FadeInWithPictures(*this);
}

void ExchangePage::ShowMoney(const std::shared_ptr<ResponseItemData>& money) {
  // An exchange without a currency item shows 0.
  _stone_num_text->SetText(Util::WithSeparators(money ? money->num : 0));
}

void ExchangePage::OnSelectShopKind(SHOP_KIND shop_kind) {
  // Tapping the chosen tab again would otherwise draw the list anew without keeping its scroll
  // position.
  if (shop_kind == _select_shop_kind) return;
  _select_shop_kind = shop_kind;
  SetDataListView(false);
}

void ExchangePage::SetDataListView(bool is_scroll_position_save) {
  _exchange_shop_manager->SetListData(_select_shop_kind, is_scroll_position_save);
  _exchange_shop_manager->HideTutorialUnMask();
}

// ---- Trading ----------------------------------------------------------------------------------

void ExchangePage::OnPurchaseFunc(const Row& row) {
  ApiManager::Instance().CreateRequest<ApiExchangePurchasesMgr>(*row);
  ApiManager::Instance().SendApi<ApiExchangePurchasesMgr>([self = Ref(*this), row] {
    if (self) self->ShopDataPurchaseUpdate(row);
  });
}

void ExchangePage::ShopDataPurchaseUpdate(const Row& row) {
  const auto reply = ApiManager::Instance().GetTypeApiMgr<ApiExchangePurchasesMgr>().Response();
  if (reply->error_code != 0) return ShowErrorDialog();
  // The reply to the trade brings the offers' new state and the money left, so neither is asked
  // for again.
  Shop().UpdateShopDataPurchasesCount(*reply, _m_exchange_shop_model_manager);
  ShowMoney(reply->use_item_data);
  UpdateTopMoney();

  std::string text = FilledText("exchange_purchase_end_message",
                                {{"#NAME#", MDataMgr::Instance().GetTextString(row->name_id)}})
                         ->text;
  if (reply->is_send_present_box != 0)
    text += "\n\n<color=\"red\">" + GetTextData("持ちきれないアイテムはプレゼントBOXへ送られました")->text +
            "</color>";
  if (!reply->add_item_data.empty()) text += "\n\n" + ShopOffer::ListAdded(reply->add_item_data);
  // True keeps the scroll position, as the user stays in the same tab.
  SetDataListView(true);
  _simple_dialog->SetIsAutoWindowSize(true);
  _simple_dialog->OpenDialog("", text, [this] { OnCloseMessage(); });
  // The purchase dialog's picture is used again for the message.
  ShowPicture(*_simple_dialog, _exchange_shop_manager->_shop_type_list_view->_shop_item_detail_view
                                   ->_shop_purchase_dialog_view->_item_image);
  // In a tutorial the trade moves the script on. The unmasked spot is off while the message is
  // open, and OnCloseMessage turns it on again.
  if (!VekApp::Instance().IsTutorialPlaying() || !_tutorial_view) return;
  _tutorial_view->ExeTutorialScript();
  _tutorial_view->SetActiveUnMask(false);
  SetFooterInteractable(true);
}

void ExchangePage::OnCloseMessage() {
  // The detail view is brought up to date only now that the message is gone; outside a tutorial
  // nothing else happens here.
  _exchange_shop_manager->UpdateDetailView();
  if (!VekApp::Instance().IsTutorialPlaying() || !_tutorial_view) return;
  _exchange_shop_manager->HideTutorialUnMask();
  _tutorial_view->ExeTutorialScript();
  _tutorial_view->SetActiveUnMask(true);
  SetFooterInteractable(true);
}

// The exchange may have closed, or another device was quicker: the user sees what there is now.
void ExchangePage::ShowErrorDialog() {
  const int name_id = _m_exchange_model_manager.Find(_select_exchange_id)->name_id;
  const auto text =
      FilledText("exchange_error_time_message", {{"#NAME#", MDataMgr::Instance().GetTextString(name_id)}});
  _simple_dialog->SetIsAutoWindowSize(true);
  _simple_dialog->OpenDialog("", text->text, [this] { UpdateTopList(); });
  // Needed when the page was opened with an exchange already chosen: Startup then left the fading
  // in to WaitExchangeShop, which on an error comes here instead.
  VekApp::Instance().FadeInScene();
}

// ---- The tutorial -----------------------------------------------------------------------------

Ref<SceneObject> ExchangePage::FindTutorialGuidTargetObj(int script_no,
                                                         const std::vector<std::string>& params) {
  const bool is_exchange = static_cast<ProjectDefine::TutorialScriptNo>(script_no) ==
                           ProjectDefine::TutorialScriptNo::ExchangeListGuid;
  if (!is_exchange || params.empty()) return nullptr;
  // The first parameter is the exchange's id: "12" points at exchange 12. Other scripts get no
  // target from this page.
  return _exchange_top_manager->FindExchangeTopItemObj(std::atoi(params.front().c_str()));
}

// Until it's over the user can't leave, nor scroll away from what lights up. A skip may end it anywhere.
Task ExchangePage::GuideUser() {
  SetFooterInteractable(false);
  const auto is_over = [] { return !VekApp::Instance().IsTutorialPlaying(); };
  // A skip may come before an exchange is opened; without the second test this would go on waiting
  // for a shop to be shown.
  co_await Until{[this, &is_over] { return _exchange_shop_manager->IsShown() || is_over(); }};
  co_await Seconds{0.5f};
  _exchange_shop_manager->DisableScroll();
  co_await Until{is_over};
  // The footer isn't given back here: the trade, the closing of its message or EndFrame does that.
  _exchange_top_manager->EnableScroll(true);
  _exchange_shop_manager->EndTutorial();
}

void ExchangePage::SetFooterInteractable(bool is_interactable) {
  const Ref<Footer> footer = VekApp::Instance().Footer();
  footer->SetBackBtnInteractable(is_interactable);
  footer->SetFooterMenuBtnInteractable(is_interactable);
}

}  // namespace tovrik
