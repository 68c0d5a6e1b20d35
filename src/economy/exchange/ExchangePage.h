// Where points and other items are traded for goods.
#pragma once

#include "src/app/PageBase.h"
#include "src/economy/exchange/ExchangeShopManager.h"
#include "src/economy/exchange/ExchangeTopManager.h"

namespace tovrik {

class SimpleDialog;

// Shows a list of the exchanges, or one of them.
class ExchangePage : public PageBase {
 public:
  using SHOP_KIND = ShopPage::SHOP_KIND;
  using Row = MExchangeShopModelMgr::RowPtr;
  struct Params {
    std::optional<int> SELECT_EXCHANGE_ID;  // opens one at once
    // The lists are the bases, then the public, protected and private members; a new parameter
    // belongs in the second one to be seen by reflection.
    BOOST_DESCRIBE_CLASS(Params, (), (SELECT_EXCHANGE_ID), (), ())
  };

  void StartFrame() override;
  bool IsStartFrameCmpCustom() override { return true; }
  Task EndFrame() override;
  void DestroyFrame() override;
  Ref<SceneObject> FindTutorialGuidTargetObj(int script_no, const std::vector<std::string>& params) override;

  // The list of exchanges and the single exchange are separate views, each with its own Show and
  // Hide.
  Ref<ExchangeTopManager> _exchange_top_manager;
  Ref<ExchangeShopManager> _exchange_shop_manager;
  Ref<SimpleDialog> _simple_dialog;
  Ref<SceneObject> _stone_image_bar;  // what the exchange is paid with
  Ref<Image> _stone_image_icon;
  Ref<RichText> _stone_num_text;

 private:
  static ApiExchangeShopMgr& Shop();
  void Startup(const Params& params);
  void StartupTop();
  void OnExchangeTop();
  void UpdateTopList();
  void UpdateTopMoney();

  void OnSelectExchange(int exchange_id);
  void WaitExchangeShop();
  void ShowMoney(const std::shared_ptr<ResponseItemData>& money);
  void OnSelectShopKind(SHOP_KIND shop_kind);
  // In ExchangeShopManager::SetListData the flag of this name keeps the scroll position when true
  // and goes back to the top when false.
  void SetDataListView(bool is_scroll_position_save);

  void OnPurchaseFunc(const Row& row);
  void ShopDataPurchaseUpdate(const Row& row);
  void OnCloseMessage();
  void ShowErrorDialog();

  Task GuideUser();
  static void SetFooterInteractable(bool is_interactable);

  // ExchangeTopManager::Startup looks up rows in a table of this type by exchange id; an exchange
  // without a row isn't listed.
  MExchangeModelMgr _m_exchange_model_manager;
  MExchangeShopModelMgr _m_exchange_shop_model_manager;
  // ExchangeShopManager::SetShopKindToggle replaces a kind only when it is NONE, so it would keep
  // this first value as it is.
  SHOP_KIND _select_shop_kind = SHOP_KIND::PICKUP;
  // Starts at -1, the id that ExchangeTopItem uses for an entry that isn't listed.
  int _select_exchange_id = -1;

  ENGINE_DESCRIBE(ExchangePage, PageBase, _exchange_top_manager, _exchange_shop_manager, _simple_dialog,
                  _stone_image_bar, _stone_image_icon, _stone_num_text)
};

}  // namespace tovrik
