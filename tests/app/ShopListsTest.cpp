/*
 * Checks the lists that the shop, lotra and exchange managers make from two sources: the rows of a
 * table, set with SetRows, and the server's reply, read with Receive. A Create call joins them by
 * id, and the Find and Get calls then give out the lists. Ids turns a list into a short text, so
 * that one comparison covers its content, its order and what is sold out.
 */
#include "src/economy/ExchangeApi.h"
#include "src/economy/LotraApi.h"
#include "src/economy/ShopApi.h"
#include "tests/app/ApiReplies.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

// The ids of a list's rows in their order, one sold out in brackets; "none" for none.
std::string Ids(const auto& items, auto id) {
  // Missing and empty are different answers: a key without a list gives "none", a list without
  // items gives "".
  if (!items) return "none";
  std::string ids;
  for (const auto& item : *items) {
    // The id is a pointer to a member, so one helper serves the models of all three managers.
    const std::string text = std::to_string((*item->model).*id);
    ids += item->is_sold_out ? "(" + text + ") " : text + " ";
  }
  return ids;
}

class Shop : public testing::Test {
 protected:
  void SetUp() override {
    // A purchases_count of -1 sets no limit; any other is the number that may be bought, so item 3
    // with its 0 is sold out from the start.
    _rows.SetRows(
        {{.shop_item_id = 1, .shop_type = 3, .shop_kind = 7, .purchases_count = 3},
         {.shop_item_id = 2, .shop_type = 1, .shop_kind = 4, .purchases_count = -1, .pickup = 1},
         {.shop_item_id = 3, .shop_type = 3, .shop_kind = 2, .purchases_count = 0, .pickup = 1},
         {.shop_item_id = 4, .shop_type = 3, .shop_kind = 7, .purchases_count = 3, .pay_type = STONE}});
  }
  static constexpr auto STONE = MShopModel::PayType::Stone;
  std::string Tab(int type, int kind) {
    return Ids(_shop.FindShopDataByKey(type, kind), &MShopModel::shop_item_id);
  }

  MShopModelMgr _rows;
  WithoutServer<ApiShopMgr> _shop;
};

TEST_F(Shop, ListsByTypeAndTab) {
  EXPECT_EQ(Tab(3, 7), "none");
  // Item 1 has used up its 3 purchases and item 4 has one left. Item 2 stays open after 99, having
  // no limit, and 99 is dropped since no row knows it.
  _shop.Receive(R"({"shop_item_data":[
      {"shop_item_id":1,"purchases_count":3,"start_time":"2024/05/10 04:00:00","end_time":"e"},
      {"shop_item_id":2,"purchases_count":99},{"shop_item_id":99},{"shop_item_id":3},
      {"shop_item_id":4,"purchases_count":2}]})");
  _shop.CreateShopDataDictionary(_rows);

  EXPECT_EQ(Tab(3, 7), "(1) 4 ");
  // Kind 0 stands for all kinds of a type.
  EXPECT_EQ(Tab(3, 0), "(1) 4 (3) ");
  EXPECT_EQ(Tab(3, 1), "(3) ");
  EXPECT_EQ(Tab(3, 5), "none");
  EXPECT_EQ(Tab(4, 1), "none");
  // The argument is the shop type: item 3 is picked up as well, but has type 3.
  EXPECT_EQ(Ids(_shop.FindShopDataByPickup(1), &MShopModel::shop_item_id), "2 ");
  // Leaves out item 4 alone, the one paid with Stone.
  const auto money = _shop.GetIAPShopDataList();
  EXPECT_EQ(Ids(&money, &MShopModel::shop_item_id), "(1) (3) 2 ");
  // Times in the reply are Japanese time, and an end_time that can't be read doesn't spoil the
  // start.
  EXPECT_EQ(_shop.Find(1)->startDateTime, JapanTime(2024, 5, 10, 4));
  EXPECT_EQ(_shop.Find(99), nullptr);

  // A view may keep its list, and changes to an item show in all of them.
  const auto tab = _shop.FindShopDataByKey(3, 7);
  _shop.Find(4)->is_sold_out = true;
  EXPECT_EQ(Tab(3, 7), "(1) (4) ");

  ResponsePurchaseModel purchase;
  // The answer to a purchase replaces the earlier data and isn't merged into it: only item 4 is
  // left, with 1 of 3 bought. The list taken before stays whole, as it shares ownership of its
  // items.
  purchase.shop_item_data = {{.shop_item_id = 4, .purchases_count = 1}};
  _shop.UpdateShopDataPurchasesCount(purchase, _rows);
  EXPECT_EQ(Tab(3, 0), "4 ");
  EXPECT_EQ(Ids(tab, &MShopModel::shop_item_id), "(1) (4) ");
}

TEST_F(Shop, HistoryByWayOfPayment) {
  WithoutServer<ApiPurchasesHistoryMgr> history;
  history.Receive(R"({"purchases_history":[{"shop_item_id":1,"pay_type":2},{"shop_item_id":2,"pay_type":1},
                                           {"shop_item_id":77,"pay_type":2}]})");
  history.CreateDictionaryData(_rows);
  const auto* const stones = history.FindHistoryDataByKey(2);
  ASSERT_NE(stones, nullptr);
  ASSERT_EQ(stones->size(), 2u);
  // Unlike the shop's lists, the history keeps an item without a row, as the user did buy it.
  EXPECT_EQ(stones->at(1).histtory_data.shop_item_id, 77);  // though no table knows it any more
  EXPECT_EQ(history.FindHistoryDataByKey(3), nullptr);
  history.ClearAll();
  EXPECT_EQ(history.FindHistoryDataByKey(2), nullptr);
}

TEST(Lotra, ListsWhatCanBeDrawnByPriority) {
  MLotraModelMgr rows;
  rows.SetRows({{.lotra_id = 30, .priority = 5, .purchases_count = -1},
                {.lotra_id = 20, .priority = 9, .purchases_count = 10},
                {.lotra_id = 10, .priority = 5, .purchases_count = 10}});
  const auto ids = [](const ApiLotraMgr& lotras) {
    return Ids(&lotras.GetLotraDataList(), &MLotraModel::lotra_id);
  };

  WithoutServer<ApiLotraMgr> lotras;
  // Lotra 20 has one draw left of 10, 30 has no limit, 99 has no row, and 10 comes without a count
  // and with a null list, which must do no harm.
  lotras.Receive(R"({"lotra_data":[{"lotra_id":30,"purchases_count":500},{"lotra_id":20,"purchases_count":9},
                                   {"lotra_id":99},{"lotra_id":10,"lotra_discount_list":null}]})");
  lotras.CreateLotraData(rows);
  // The highest priority comes first; 10 and 30 share priority 5, so the smaller id goes ahead.
  EXPECT_EQ(ids(lotras), "20 10 30 ");
  EXPECT_EQ(lotras.Find(20)->lotra_discount_id, -1);

  // Only replaces the data: the list stays as it is until CreateLotraData runs again. Then 20 is
  // used up with 10 of 10, and 30 is missing from the new data.
  lotras.OverrideLotraData({{.lotra_id = 20, .purchases_count = 10}, {.lotra_id = 10}});
  EXPECT_EQ(ids(lotras), "20 10 30 ");
  lotras.CreateLotraData(rows);
  EXPECT_EQ(ids(lotras), "10 ");
  EXPECT_EQ(lotras.Find(20), nullptr);
}

TEST(Exchange, ListsGoodsWithWhatTheUserPays) {
  MExchangeShopModelMgr rows;
  rows.SetRows({{.exchange_item_id = 1, .shop_kind = 4, .purchases_count = 1, .pickup = 1},
                {.exchange_item_id = 2, .shop_kind = 2, .purchases_count = -1},
                {.exchange_item_id = 3, .shop_kind = 4, .purchases_count = -1}});
  WithoutServer<ApiExchangeShopMgr> exchange;
  const auto id = &MExchangeShopModel::exchange_item_id;
  EXPECT_EQ(Ids(exchange.FindShopDataByPickup(), id), "none");

  // The reply's shop_item_id is matched with the row's exchange_item_id. What the user pays with
  // stands once beside the goods and is given to each of them.
  exchange.Receive(R"({"use_item_data":{"item_type":901,"num":50},"shop_item_data":[
      {"shop_item_id":1,"purchases_count":1},{"shop_item_id":9},{"shop_item_id":2},{"shop_item_id":3}]})");
  exchange.CreateShopDataDictionary(rows);
  EXPECT_EQ(Ids(exchange.FindShopDataByKey(4), id), "(1) 3 ");
  EXPECT_EQ(Ids(exchange.FindShopDataByKey(1), id), "none");
  // Compares pointers: the lists share their items with Find().
  EXPECT_EQ(exchange.FindShopDataByPickup()->at(0), exchange.Find(1));
  EXPECT_EQ(exchange.Find(2)->use_item_data->num, 50);

  ResponseExchangePurchaseModel purchase;
  purchase.shop_item_data = {{.shop_item_id = 3}};
  purchase.use_item_data = std::make_shared<ResponseItemData>();
  exchange.UpdateShopDataPurchasesCount(purchase, rows);
  // The item points to the very object from the purchase, so the amount that the user has left is
  // up to date without another request.
  EXPECT_EQ(exchange.Find(3)->use_item_data, purchase.use_item_data);
  EXPECT_EQ(exchange.Find(1), nullptr);
  // The list exists now but is empty, where it was "none" before the first reply.
  EXPECT_EQ(Ids(exchange.FindShopDataByPickup(), id), "");
}

}  // namespace
}  // namespace tovrik
