// Purchases through the platform's store.
#pragma once

#include "src/core/util/JapanTime.h"
#include "src/net/WebApiMessage.h"
#include "src/net/apimgr/ResponseItemData.h"

namespace tovrik {

// The first step of a purchase: it turns a shop item into the store's `product_id`, which
// WebApi_ApiInAppPurchase then sends along with the receipt.
struct WebApi_ApiInAppPurchaseStart {
  static constexpr const char* END_POINT = "shop/in_app_purchase_start";

  struct Request : WebApiRequest<Request> {
    int birthday = 0;
    // Text here, but an int in the replies of the later calls, so convert it before comparing the
    // two.
    std::string shop_item_id;
    BOOST_DESCRIBE_CLASS(Request, (), (birthday, shop_item_id), (), ())
  };
  struct Response : WebApiResponse<Response> {
    std::string product_id;
    // False until a reply says otherwise, so a default-constructed reply doesn't let the purchase
    // go on.
    bool is_ok = false;
    std::string msg;
    BOOST_DESCRIBE_CLASS(Response, (), (product_id, is_ok, msg), (), ())
  };
};

struct WebApi_ApiInAppPurchase {
  static constexpr const char* END_POINT = "shop/in_app_purchase";

  struct Request : WebApiRequest<Request> {
    std::string receipt;
    std::string product_id;
    std::string transaction_id;
    std::string currency_code;
    // As text, a price such as "1.10" keeps its digits, which a floating-point number wouldn't.
    std::string currency_price;
    BOOST_DESCRIBE_CLASS(Request, (), (receipt, product_id, transaction_id, currency_code, currency_price),
                         (), ())
  };
  struct Response : WebApiResponse<Response> {
    int shop_item_id = 0;
    bool is_accept = false;
    BOOST_DESCRIBE_CLASS(Response, (), (shop_item_id, is_accept), (), ())
  };
};

struct WebApi_ApiInAppPurchasePending {
  // The request is the very type that WebApi_ApiInAppPurchase uses, so a field added there is sent
  // here too. The reply differs: it has no `shop_item_id`.
  static constexpr const char* END_POINT = "shop/in_app_purchase_pending";

  using Request = WebApi_ApiInAppPurchase::Request;
  struct Response : WebApiResponse<Response> {
    bool is_accept = false;
    BOOST_DESCRIBE_CLASS(Response, (), (is_accept), (), ())
  };
};

struct WebApi_ApiInAppPurchaseGetPending {
  static constexpr const char* END_POINT = "shop/in_app_purchase_get_pending";

  // A purchase that still waits for the store.
  struct ItemData {
    int shop_item_id = 0;
    JapanTime date;
    BOOST_DESCRIBE_CLASS(ItemData, (), (shop_item_id, date), (), ())
  };
  using Request = WebApiEmptyRequest;
  struct Response : WebApiResponse<Response> {
    std::vector<ItemData> item_data_list;
    BOOST_DESCRIBE_CLASS(Response, (), (item_data_list), (), ())
  };
};

// With stones and the like.
struct WebApi_LastPayment {
  static constexpr const char* END_POINT = "user/last_payment";

  struct Request : WebApiRequest<Request> {
    std::string end_point;        // where it was made
    JapanTime since;              // earlier ones don't count,
    // The span includes `since` and leaves out `until`: from May 1 to May 2, a payment at midnight
    // on May 1 counts and one at midnight on May 2 doesn't. Spans that follow each other therefore
    // never count a payment twice. The default leaves the end practically open.
    JapanTime until{9999, 1, 1};  // nor do those from then on
    BOOST_DESCRIBE_CLASS(Request, (), (end_point, since, until), (), ())
  };
  struct Response : WebApiResponse<Response> {
    bool is_paid = false;
    // This can be empty although `is_paid` is true, when everything went to the present box. Use
    // `is_paid` to tell whether there was a payment.
    std::vector<ResponseItemData> item_data;  // what it has brought; the rest lies in the present box
    BOOST_DESCRIBE_CLASS(Response, (), (is_paid, item_data), (), ())
  };
};

}  // namespace tovrik
