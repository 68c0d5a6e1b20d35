// Purchases for money, from the start permission to the goods.
#pragma once

#include "src/core/Basics.h"
#include "src/core/Host.h"
#include "src/core/Singleton.h"
#include "src/economy/store/InAppPurchase.h"

namespace tovrik {

// A purchase is completed on the device only when the game server has accepted its token. What the server
// hasn't got or has refused stays in the store, which delivers it again after each start: accumulated
// receipts. Callers poll the end flags once a frame.
class InAppPurchaseController : public Singleton<InAppPurchaseController> {
 public:
  enum class PurchaseResult { None = 0, UserRefuse = 1, CancelOrFailed = 2, Refused = 3, Successs = 4 };
  enum class PendingResult { None = 0, Refused = 1, Successs = 2 };
  using LocalizedInfo = InAppPurchase::InitHelper::LocalizedInfo;
  using LocalizedInfoPtr = InAppPurchase::InitHelper::LocalizedInfoPtr;
  using LocalizedInfoDict = std::map<std::string, LocalizedInfoPtr>;

  // The page that starts a purchase.
  struct IInAppPurchaseController {
    virtual ~IInAppPurchaseController() = default;
  };

  // Starts the store, registers what waits there and gets the prices. At the end of each login. What the
  // server can't take then waits for the first page that deals with it.
  static Task Setup();
  void Initialize(const InAppPurchase::InitHelper& helper);
  bool IsEndInit() const { return _inAppPurchase->IsEndInit(); }
  static bool IsInitSuccess() { return InAppPurchase::IsInitialized(); }

  // Prices by the store's product ids. None for what the store doesn't sell.
  static void SetLocalizedInfoDict(LocalizedInfoDict infos) { _localizedInfoDict = std::move(infos); }
  static LocalizedInfoPtr GetLocalizedInfo(const std::string& store_product_id);

  // The user's birthday is known by then, and no paid purchase waits.
  void StartInAppPurchase(Host<IInAppPurchaseController> host, const std::string& shop_item_id);
  bool IsEnd() const { return _isEndServerConnection; }
  // Of the last purchase. After one that was put off, the second tells its outcome: read it first.
  PurchaseResult GetPurchaseResult() const { return _result; }
  PendingResult GetPendingResult() const { return _pendingResult; }

  // Whether paid purchases wait for their registration, and their registration.
  bool IsNeedAppServerConnection() const { return !_inAppPurchase->GetConsumpPendingProductList().empty(); }
  void StartAppServerConnection();
  // Since its start, for ever when the server was closed for it: then the next shop or login tries again.
  bool IsRegistering() const { return _is_registering; }
  // The same, and shows what was accepted, or that something couldn't be registered. The callback comes in
  // any case.
  void StartDealWithAccumulatedReceipt(Action end_callback);

  // What was accepted and not shown yet.
  bool IsExistPurchaseAccept() const { return !_purchaseAcceptStoreItemIdList.empty(); }
  void ShowAcceptPurchaseDialog(Action callback);

  void EditorPendingProductListToPurchasedStoreProductList() {}  // for the debug page

  // ---- No screen calls these ----
  bool EndDealWithAccumulatedReceipt() const { return _isEndDealWithAccumulatedReceipt; }

 private:
  using Products = InAppPurchase::ProductList;

  Task Purchase(std::string shop_item_id);
  Task BuyAndRegister(std::string store_product_id);
  Task RegisterWaiting();
  Task RegisterPaid(Products products, bool is_quiet);
  Task RegisterDeferred(Products products);
  Task DealWithAccumulatedReceipt(Action end_callback);

  inline static LocalizedInfoDict _localizedInfoDict;
  const std::shared_ptr<InAppPurchase> _inAppPurchase = std::make_shared<InAppPurchase>();
  TaskHandle _exchange;     // with the game server, one at a time
  TaskHandle _accumulated;  // waits for one of them
  bool _isEndServerConnection = true;
  bool _is_registering = false;
  bool _is_any_unanswered = false;  // of the last registration
  bool _isResume = false;           // since the store started, until the first purchase: results aren't kept
  PurchaseResult _result = PurchaseResult::None;
  PendingResult _pendingResult = PendingResult::None;
  bool _isEndDealWithAccumulatedReceipt = true;
  std::vector<int> _purchaseAcceptStoreItemIdList;
};

}  // namespace tovrik
