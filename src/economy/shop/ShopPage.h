// What is sold, and all ways to buy it.
#pragma once

#include "src/app/PageBase.h"
#include "src/economy/ShopApi.h"
#include "src/economy/store/InAppPurchaseController.h"
#include "src/net/ShopBadge.h"

namespace engine {
class Button;
}

namespace tovrik {

class AgeVerificationView;
class BannerView;
class PurchasesHistoryItemView;
class ShopItemDetailView;
class ShopTop;
class ShopType3_View;
class ShopTypeView;
class SimpleDialog;
class StoneBar;
class WarningTovrikDialog;

// Three tabs of offers below the banners. It is in several files: ShopPurchases.cpp buys, ShopBadges.cpp
// knows what is new.
class ShopPage : public PageBase, public InAppPurchaseController::IInAppPurchaseController {
 public:
  enum SHOP_TYPE : int { STONE = 1, PASS = 2, DIGITAL_ITEM = 3 };
  // The tabs of the digital items. PICKUP has those of the others that are marked so.
  enum class SHOP_KIND {
    NONE,
    PICKUP,
    TICKET,
    SET_ITEM,
    FIGURE,
    DIORAMA_BASE,
    DIORAMA_PARTS,
    STAMP,
    SOUND,
    GALLERY_BASE,
    GALLERY_INTERIOR,
    GALLERY_ITEM,
    OTHER
  };
  struct Params {
    std::optional<int> SELECT_SHOP_ITEM_ID;  // opens an offer
    // A tab; only together.
    std::optional<SHOP_TYPE> SELECT_SHOP_TYPE;
    std::optional<SHOP_KIND> SELECT_SHOP_KIND;
    BOOST_DESCRIBE_CLASS(Params, (), (SELECT_SHOP_ITEM_ID, SELECT_SHOP_TYPE, SELECT_SHOP_KIND), (), ())
  };
  using Offer = std::shared_ptr<ApiShopMgr::ShopDataModel>;
  using Row = MShopModelMgr::RowPtr;

  void StartFrame() override;
  bool IsStartFrameCmpCustom() override { return true; }
  void DestroyFrame() override;
  Ref<SceneObject> FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>& params) override;

  void SelectShopTypeStone();  // as if the user had tapped it

  // ---- What is new (ShopBadges.cpp) ----
  using IShopBadge = ShopBadge;
  // When the user last saw each tab, kept on the device.
  class BadgeManager : public Singleton<BadgeManager> {
   public:
    BadgeManager() { Load(); }
    // Anew, when the device may have got another user.
    void Load();
    JapanTime GetShowTime(int key) const;  // for a tab never seen a second after the earliest date
    JapanTime GetShowTime(int shop_type, int shop_kind) const;
    void SetShowTime(int key, JapanTime time);

   private:
    void Save() const;
    std::map<int, JapanTime> _dict;
  };
  // By which both sides know a tab.
  static int GetInnerKeyFromShopType(int shop_type, int shop_kind);
  // Whether the server has put something there since.
  static bool IsShowBadge(int key);
  static bool IsShowShopCategoryBadge(SHOP_TYPE shop_type);
  static bool IsShowShopBadge();  // in any tab

  Ref<ShopTop> _shop_top_view;
  Ref<BannerView> _shop_banner_view;
  Ref<ShopTypeView> _shop_type1_view;
  Ref<ShopTypeView> _shop_type2_view;
  Ref<ShopType3_View> _shop_type3_view;
  Ref<Button> _purchases_history_button;
  Ref<PurchasesHistoryItemView> _purchases_history_item_view;
  Ref<ShopItemDetailView> _shop_item_detail_view;
  Ref<SimpleDialog> _simple_dialog;
  Ref<SimpleDialog> _underage_dialog;
  Ref<StoneBar> _stone_bar;
  Ref<AgeVerificationView> _age_verification_view;
  Ref<WarningTovrikDialog> _warning_tovrik_dialog;
  Ref<SceneObject> _stoneNewBadge;
  Ref<SceneObject> _passNewBadge;
  Ref<SceneObject> _digitalItemNewBadge;

 private:
  static ApiShopMgr& Shop();
  void Startup(const Params& params);
  void Select(const Params& params);
  void StartupBanners();
  void OnSelectShopType(SHOP_TYPE shop_type);
  void OnSelectShopKind(SHOP_KIND shop_kind);
  void SetDataListView(bool is_scroll_position_save);
  void ShowBadge();
  void OnPurchaseHistory();
  void ShowPurchaseHistory();

  // ---- Buying (ShopPurchases.cpp) ----
  Task StartStore();
  void OnShopItemDetailDelegate(const Offer& offer);
  Task OpenWithStore(Offer offer);
  void OpenDetail(const Offer& offer);
  Task UpdateBirthdayChangeCoroutinue(Offer offer, int birthday);
  void ConfirmPayAmout(const Offer& offer);
  void OnPurchaseFunc(const Row& row);
  void ShopDataPurchaseUpdate(const Row& row);
  Task InAppPurchaseCoutinue(Row row);
  void OnMoneyPurchased(const Row& row);
  void OnPurchased(const Row& row);

  MShopModelMgr _m_shop_model_manager;
  std::vector<Offer> _bannerShopDataModelList;  // of each banner
  SHOP_TYPE _select_shop_type = DIGITAL_ITEM;
  SHOP_KIND _select_shop_kind = SHOP_KIND::NONE;
  Ref<ShopTypeView> _select_shop_type_view;
  std::vector<int> _badgeTimeUpdateList;        // tabs that this visit has seen already
  bool _is_end_send_purchases_history = false;  // and nothing was bought since
  TaskHandle _store_start;
  TaskHandle _birthday_change;
  TaskHandle _in_app_purchase;

  ENGINE_DESCRIBE(ShopPage, PageBase, _shop_top_view, _shop_banner_view, _shop_type1_view, _shop_type2_view,
                  _shop_type3_view, _purchases_history_button, _purchases_history_item_view,
                  _shop_item_detail_view, _simple_dialog, _underage_dialog, _stone_bar,
                  _age_verification_view, _warning_tovrik_dialog, _stoneNewBadge, _passNewBadge,
                  _digitalItemNewBadge)
};

}  // namespace tovrik
