/*
 * Loads the table of offers, asks the server for the shop's state and builds the tabs, banners and
 * lists when the answer comes. Taps on tabs go through OnSelectShopType or OnSelectShopKind, and
 * both end in SetDataListView, which fills the list of the selected view. Lists and banners hand a
 * tapped offer to OnShopItemDetailDelegate, where buying begins. The selected type, kind and view
 * are shared state: SetDataListView needs all three, so a tab has to be selected before it runs.
 */
#include "src/economy/shop/ShopPage.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/app/FadeInWithPictures.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"
#include "src/content/ABMgr.h"
#include "src/core/util/TimeUtil.h"
#include "src/economy/shop/AgeVerificationView.h"
#include "src/economy/shop/PurchasesHistoryItemView.h"
#include "src/economy/shop/ShopItemDetailView.h"
#include "src/economy/shop/ShopPictures.h"
#include "src/economy/shop/ShopPurchaseDialogView.h"
#include "src/economy/shop/ShopTop.h"
#include "src/economy/shop/ShopTypeView.h"
#include "src/economy/shop/StoneBar.h"
#include "src/economy/shop/WarningTovrikDialog.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/ui/BannerView.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ShopPage)

ApiShopMgr& ShopPage::Shop() {
  return ApiManager::Instance().GetTypeApiMgr<ApiShopMgr>();
}

// ---- Start and end ----------------------------------------------------------------------------

void ShopPage::StartFrame() {
  PageBase::StartFrame();
  _m_shop_model_manager.Load();
  Shop().CreateRequest();
  // The page may be gone when the answer comes, so the callback holds a Ref and tests it. The
  // parameters are read now and travel as a copy.
  Shop().SendApi([self = Ref(*this), params = GetParams<Params>()] {
    if (self) self->Startup(params);
  });
}

void ShopPage::Startup(const Params& params) {
  // Comes first, because the tabs, the banners and the offer to open are all looked up through
  // Shop() further down.
  Shop().CreateShopDataDictionary(_m_shop_model_manager);
  Util::SetButtonAct(_purchases_history_button, [this] { OnPurchaseHistory(); });
  _shop_item_detail_view->_shop_purchase_dialog_view->_on_shop_purchase = [this](const Row& row) {
    OnPurchaseFunc(row);
  };
  // Has to run before the row of tabs starts, which is given the type chosen here.
  Select(params);
  _shop_type3_view->Startup([this](SHOP_KIND kind) { OnSelectShopKind(kind); });
  const auto passes = Shop().FindShopDataByKey(PASS, static_cast<int>(SHOP_KIND::NONE));
  _shop_top_view->Startup(_select_shop_type, passes && !passes->empty(),
                          [this](SHOP_TYPE type) { OnSelectShopType(type); });
  StartupBanners();
  // Without an id this looks for 0, and where no offer is found the detail view stays as it is.
  if (const Offer offer = Shop().Find(params.SELECT_SHOP_ITEM_ID.value_or(0)))
    _shop_item_detail_view->SetData(offer);
  StartTutorial(ProjectDefine::TutorialSceneNo::Shop);
  FadeInWithPictures(*this);
  SetStartFrameCmp();
  _warning_tovrik_dialog->OpenDialog(true);
  // In the tutorial the store isn't started here. OpenWithStore makes up for that if an offer for
  // money is tapped.
  if (!VekApp::Instance().IsTutorialPlaying()) _store_start = StartTask(StartStore());
}

// The tab of the wanted offer is taken first, then an explicit tab replaces it, but only if type
// and kind are both there and in range. With STONE and no kind, for example, the second check
// returns and the offer's tab, or the default DIGITAL_ITEM, remains.
void ShopPage::Select(const Params& params) {
  if (const Row row = _m_shop_model_manager.Find(params.SELECT_SHOP_ITEM_ID.value_or(0))) {
    _select_shop_type = static_cast<SHOP_TYPE>(row->shop_type);
    _select_shop_kind = static_cast<SHOP_KIND>(row->shop_kind);
  }
  const auto type = params.SELECT_SHOP_TYPE;
  const auto kind = params.SELECT_SHOP_KIND;
  if (!type || *type < STONE || *type > DIGITAL_ITEM) return;
  if (!kind || *kind < SHOP_KIND::NONE || *kind > SHOP_KIND::OTHER) return;
  _select_shop_type = *type;
  _select_shop_kind = *kind;
}

// Image ids and offers are filled in step, so that the index of a tapped banner fits both. If the
// second of three banners is sold out, index 1 is the third banner's offer. It runs again after a
// purchase, hence the clear().
void ShopPage::StartupBanners() {
  MShopBannerModelMgr banners;
  banners.Load();
  std::vector<int> image_ids;
  _bannerShopDataModelList.clear();
  for (const auto& banner : banners.GetShopBannerList()) {
    const Offer offer = Shop().Find(banner->shop_item_id);
    if (!offer || offer->is_sold_out) continue;  // it would lead nowhere
    image_ids.push_back(banner->banner_image_id);
    _bannerShopDataModelList.push_back(offer);
  }
  _shop_banner_view->Startup(image_ids, nullptr, [this](int index) {
    // Bought things are in a new list by now.
    const int shop_item_id = _bannerShopDataModelList.at(static_cast<size_t>(index))->model->shop_item_id;
    if (const Offer offer = Shop().Find(shop_item_id)) OnShopItemDetailDelegate(offer);
  });
}

// The lists are destroyed before the bundles with their pictures are unloaded.
void ShopPage::DestroyFrame() {
  for (const Ref<ShopTypeView>& view :
       {_shop_type1_view, _shop_type2_view, Ref<ShopTypeView>(_shop_type3_view)})
    view->Destroy();
  ABMgr::Instance().Unload_Category(ShopPictures::CATEGORY);
}

// Answers for a single tutorial step, whose first parameter names the item. It looks only in the
// list of the selected tab and gives null while none is selected.
Ref<SceneObject> ShopPage::FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>& params) {
  const bool is_item = static_cast<ProjectDefine::TutorialScriptNo>(script_no) ==
                       ProjectDefine::TutorialScriptNo::ShopListItemGuid;
  if (!is_item || params.empty() || !_select_shop_type_view) return nullptr;
  return _select_shop_type_view->FindShopItemListItemObj(params.front());
}

// ---- Tabs -------------------------------------------------------------------------------------

void ShopPage::SelectShopTypeStone() {
  _shop_item_detail_view->Hide();  // it covers the tabs, but not the stones in the title bar
  _shop_top_view->SelectShopType(STONE);
}

// Only digital items have kinds. Going from FIGURE to the stones resets the kind to NONE, so
// coming back lands on PICKUP, while a kind set by Select survives the first call.
void ShopPage::OnSelectShopType(SHOP_TYPE shop_type) {
  _select_shop_type = shop_type;
  if (shop_type != DIGITAL_ITEM)
    _select_shop_kind = SHOP_KIND::NONE;
  else if (_select_shop_kind == SHOP_KIND::NONE)
    _select_shop_kind = SHOP_KIND::PICKUP;
  _select_shop_type_view = shop_type == STONE  ? _shop_type1_view
                           : shop_type == PASS ? _shop_type2_view
                                               : Ref<ShopTypeView>(_shop_type3_view);
  for (const Ref<ShopTypeView>& view :
       {_shop_type1_view, _shop_type2_view, Ref<ShopTypeView>(_shop_type3_view)})
    view->Owner().SetActive(view == _select_shop_type_view);
  SetDataListView(false);
}

void ShopPage::OnSelectShopKind(SHOP_KIND shop_kind) {
  // A second tap on the same kind keeps the list and its scroll position.
  if (shop_kind == _select_shop_kind) return;
  _select_shop_kind = shop_kind;
  SetDataListView(false);
}

void ShopPage::SetDataListView(bool is_scroll_position_save) {
  ShowBadge();  // before the list counts as seen
  const int key = GetInnerKeyFromShopType(_select_shop_type, static_cast<int>(_select_shop_kind));
  // The time is written once for each tab in a visit, however often its list is rebuilt.
  if (std::ranges::find(_badgeTimeUpdateList, key) == _badgeTimeUpdateList.end()) {
    BadgeManager::Instance().SetShowTime(key, TimeUtil::GetServerTime());
    _badgeTimeUpdateList.push_back(key);
  }
  _select_shop_type_view->SetListData(_select_shop_type, _select_shop_kind, is_scroll_position_save,
                                      [this](const Offer& offer) { OnShopItemDetailDelegate(offer); });
}

// ---- What was bought --------------------------------------------------------------------------

void ShopPage::OnPurchaseHistory() {
  // Once fetched, the history is shown again without a request, until OnPurchased resets the flag.
  if (_is_end_send_purchases_history) return ShowPurchaseHistory();
  ApiManager::Instance().CreateRequest<ApiPurchasesHistoryMgr>();
  ApiManager::Instance().SendApi<ApiPurchasesHistoryMgr>([self = Ref(*this)] {
    if (!self) return;
    ApiManager::Instance().GetTypeApiMgr<ApiPurchasesHistoryMgr>().CreateDictionaryData(
        self->_m_shop_model_manager);
    self->_is_end_send_purchases_history = true;
    self->ShowPurchaseHistory();
  });
}

void ShopPage::ShowPurchaseHistory() {
  _purchases_history_item_view->Show();
  _purchases_history_item_view->SetData();
}

}  // namespace tovrik
