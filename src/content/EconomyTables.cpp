/*
 * Searches the tables of what is sold, drawn, traded and advertised by columns other than their
 * key. A search hands a condition on the row to FindWhere, for a single row, or to FindAllWhere,
 * for a list, so a change of what matches is made in that condition. The two searches by shop kind
 * log how much they found.
 */
#include "src/content/EconomyTables.h"

#include "src/content/MTableRows.h"
#include "src/core/VekDbg.h"

namespace tovrik {

TABLE_ROWS(MLotraModel)
TABLE_ROWS(MLotraDiscountModel)
TABLE_ROWS(MShopModel)
TABLE_ROWS(MShopBannerModel)
TABLE_ROWS(MExchangeModel)
TABLE_ROWS(MExchangeShopModel)
TABLE_ROWS(MLoginBonusModel)
TABLE_ROWS(MHomeBannerModel)

MLotraModelMgr::RowPtr MLotraModelMgr::FindByTicketId(int ticket_id) const {
  // A row whose ticket_id kept its default 0 would match a search for 0.
  return FindWhere([&](const Row& row) { return row.ticket_id == ticket_id; });
}

MLotraModelMgr::RowPtr MLotraModelMgr::FindByPointId(int point_id) const {
  return FindWhere([&](const Row& row) { return row.point_id == point_id; });
}

MShopModelMgr::List MShopModelMgr::FindShopDataByKey(int shop_type, int shop_kind) const {
  List found =
      FindAllWhere([&](const Row& row) { return row.shop_type == shop_type && row.shop_kind == shop_kind; });
  if (found.empty())
    VekDbg::Log("ショップデータ 無し : shop_type = " + std::to_string(shop_type) +
                ", shop_kind = " + std::to_string(shop_kind));
  else
    VekDbg::Log("ショップデータ数 : " + std::to_string(found.size()));
  return found;
}

MShopBannerModelMgr::List MShopBannerModelMgr::GetShopBannerList() const {
  // The start belongs to the period and the end doesn't: a banner from 10:00 to 12:00 is in the
  // list at 10:00 and gone at 12:00.
  List banners =
      FindAllWhere([](const Row& row) { return IsPastOrNow(row.start_date) && !IsPastOrNow(row.end_date); });
  // Sorted by the id inside the row; without the projection the pointers themselves would be
  // compared.
  std::ranges::stable_sort(banners, {}, [](const RowPtr& row) { return row->shop_banner_id; });
  return banners;
}

MExchangeModelMgr::RowPtr MExchangeModelMgr::FindByPayItem(int item_type, int item_id, int param1,
                                                           int param2) const {
  return FindWhere([&](const Row& row) {
    return row.pay_item_type == item_type && row.pay_item_id == item_id && row.pay_item_id_param1 == param1 &&
           row.pay_item_id_param2 == param2;
  });
}

std::optional<MExchangeShopModelMgr::List> MExchangeShopModelMgr::FindShopDataByKey(
    int exchange_shop_kind) const {
  // Only the kind is compared, so rows with different exchange_id can come together in one list.
  List found = FindAllWhere([&](const Row& row) { return row.shop_kind == exchange_shop_kind; });
  if (found.empty()) {
    VekDbg::Log("ショップデータ 無し : exchange_shop_kind = " + std::to_string(exchange_shop_kind));
    // An empty result is turned into none here, whereas MShopModelMgr::FindShopDataByKey gives
    // back the empty list.
    return std::nullopt;
  }
  VekDbg::Log("ショップデータ数 : " + std::to_string(found.size()));
  return found;
}

}  // namespace tovrik
