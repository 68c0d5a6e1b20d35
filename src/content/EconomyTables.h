// What can be bought, drawn and traded, and what brings people to it.
#pragma once

#include "src/content/MTable.h"
#include "src/core/ProjectDefine.h"
#include "src/net/NumberTextFormat.h"

namespace tovrik {

// Whether something that may be had so often has been had that often. A negative limit is none.
inline bool IsSoldOut(int purchases_limit, int purchases_count) {
  // With a limit of 3, a count of 2 is still open and 3 is sold out. A limit of 0 is sold out from
  // the start, as 0 >= 0, and -1 never is.
  return purchases_limit >= 0 && purchases_count >= purchases_limit;
}

// A machine that items are drawn from.
struct MLotraModel : MModelBase {
  // These two enums are unscoped, so their values compare with the int columns lotra_type and
  // lotra_mode without a cast.
  enum LotraType { NORMAL = 1, BOX = 2 };                             // a box empties
  enum LOTRA_MODE { ALL = 0, MULTIPLE = 1, SINGLE = 2, TICKET = 3 };  // which buttons there are

  int lotra_id = 0;
  int lotra_type = 0;
  int priority = 0;
  int price = 0;
  int price_get_all = 0;
  // This is the limit, not how often the user has drawn. Left at its default 0 and given to
  // IsSoldOut as the limit, it means sold out at once, not unlimited.
  int purchases_count = 0;  // the most; negative: no limit
  int name_id = 0;
  int description_id = 0;
  int note_text_id = 0;
  int lotra_data_id = 0;
  int banner_id = 0;
  int bg_image_id = 0;
  int logo_image_id = 0;
  int name_bar_image_id = 0;
  int time_bar_image_id = 0;
  int lotra_mode = 0;
  int paid_only = 0;
  int ticket_id = 0;
  int point_id = 0;
  std::string start_date;
  std::string end_date;
  std::string update_date;
  // Names every column declared above, in the same order. The two lists are kept in step by hand,
  // so a column that is added or renamed has to be changed in both.
  MODEL_FIELDS(MLotraModel, lotra_id, lotra_type, priority, price, price_get_all, purchases_count, name_id,
               description_id, note_text_id, lotra_data_id, banner_id, bg_image_id, logo_image_id,
               name_bar_image_id, time_bar_image_id, lotra_mode, paid_only, ticket_id, point_id, start_date,
               end_date, update_date)
};

// The last template argument makes lotra_id the key of the table. Tickets and points aren't keys,
// which is why they have searches of their own.
class MLotraModelMgr : public MTable<MLotraModel, "m_lotra", &MLotraModel::lotra_id> {
 public:
  RowPtr FindByTicketId(int ticket_id) const;

  // ---- No screen calls these ----
  RowPtr FindByPointId(int point_id) const;
  const List& GetMLotraList() const { return GetList(); }
};

// Belongs to a machine through lotra_id but has a key of its own, so one machine can have several
// rows, such as a PERIOD and a DAILY one.
struct MLotraDiscountModel : MModelBase {
  enum LotraDiscountType { PERIOD = 1, DAILY = 2 };  // what its uses count for

  int lotra_discount_id = 0;
  int lotra_id = 0;
  int discount_type = 0;
  int discount_target = 0;
  int discount_price = 0;
  int discount_count = 0;
  int discount_text_id = 0;
  MODEL_FIELDS(MLotraDiscountModel, lotra_discount_id, lotra_id, discount_type, discount_target,
               discount_price, discount_count, discount_text_id)
};

class MLotraDiscountModelMgr
    : public MTable<MLotraDiscountModel, "m_lotra_discount", &MLotraDiscountModel::lotra_discount_id> {
 public:
  // ---- No screen calls these ----
  const List& GetMLotraList() const { return GetList(); }
};

struct MShopModel : MModelBase {
  // A scoped enum, unlike the ones of MLotraModel: it doesn't turn into a number by itself, and
  // its JSON form comes from the specialization at the end of this header.
  enum class PayType : int32_t { RealMoney = 1, Stone = 2 };

  int shop_item_id = 0;
  int shop_type = 0;
  int shop_kind = 0;
  int priority = 0;
  // Follows the same rule as in MLotraModel: 0 is a limit that is already reached, and only a
  // negative number lifts it.
  int purchases_count = 0;  // the most; negative: no limit
  int brand_id = 0;
  int series_id = 0;
  int name_id = 0;
  int description_id = 0;
  // A row that doesn't set it counts as paid with real money, not with stones.
  PayType pay_type = PayType::RealMoney;
  int pay_kind = 0;
  int price = 0;
  int ticket_id = 0;
  int use_ticket_num = 0;
  std::string item_json;  // what one gets
  int pickup = 0;
  std::string ios_store_item_id;
  // GetStoreItemId gives this one and not ios_store_item_id, so code that needs the other id has
  // to read that column itself.
  std::string google_store_item_id;
  int thumbnail_image_id = 0;
  MODEL_FIELDS(MShopModel, shop_item_id, shop_type, shop_kind, priority, purchases_count, brand_id, series_id,
               name_id, description_id, pay_type, pay_kind, price, ticket_id, use_ticket_num, item_json,
               pickup, ios_store_item_id, google_store_item_id, thumbnail_image_id)

  const std::string& GetStoreItemId() const { return google_store_item_id; }
};

class MShopModelMgr : public MTable<MShopModel, "m_shop", &MShopModel::shop_item_id> {
 public:
  // Both values must match. When nothing does, the list is empty, and the caller has to expect
  // that.
  List FindShopDataByKey(int shop_type, int shop_kind) const;
};

// Leads to an item on sale while its time lasts.
struct MShopBannerModel : MModelBase {
  int shop_banner_id = 0;  // they are shown in this order
  int banner_image_id = 0;
  // The key of a row in MShopModel. The banner's own period is the only thing that
  // GetShopBannerList checks; it doesn't look whether this item exists.
  int shop_item_id = 0;
  std::string start_date;
  std::string end_date;
  std::string update_date;
  MODEL_FIELDS(MShopBannerModel, shop_banner_id, banner_image_id, shop_item_id, start_date, end_date,
               update_date)
};

class MShopBannerModelMgr
    : public MTable<MShopBannerModel, "m_shop_banner", &MShopBannerModel::shop_banner_id> {
 public:
  // Those of the server's present time.
  List GetShopBannerList() const;
};

// Where things are traded for one kind of item.
struct MExchangeModel : MModelBase {
  int exchange_id = 0;
  int priority = 0;
  int name_id = 0;
  int description_id = 0;
  // This and the next three columns name the payment together. FindByPayItem wants all four equal,
  // so a row that leaves its params at 0 is found only when 0 is asked for both.
  int pay_item_type = 0;
  int pay_item_id = 0;
  int pay_item_id_param1 = 0;
  int pay_item_id_param2 = 0;
  int pickup = 0;
  int thumbnail_image_id = 0;
  // Holds a value of MExchangeModelMgr::DispConditionsType. The default 0 is None, which sets no
  // condition.
  int disp_conditions_type = 0;
  MODEL_FIELDS(MExchangeModel, exchange_id, priority, name_id, description_id, pay_item_type, pay_item_id,
               pay_item_id_param1, pay_item_id_param2, pickup, thumbnail_image_id, disp_conditions_type)
};

class MExchangeModelMgr : public MTable<MExchangeModel, "m_exchange", &MExchangeModel::exchange_id> {
 public:
  enum DispConditionsType { None = 0, HaveItem = 1 };  // HaveItem: shown to those who can pay

  // The key is exchange_id, so nothing here keeps two exchanges from naming the same payment; the
  // search still gives a single row.
  RowPtr FindByPayItem(int item_type, int item_id, int param1, int param2) const;
};

// Something that can be had at an exchange. It has a price but, unlike MShopModel, no columns for
// the kind of payment: that stands in the MExchangeModel row with the same exchange_id.
struct MExchangeShopModel : MModelBase {
  int exchange_item_id = 0;
  int exchange_id = 0;
  int shop_kind = 0;
  int priority = 0;
  int purchases_count = 0;  // the most; negative: no limit
  int brand_id = 0;
  int series_id = 0;
  int name_id = 0;
  int description_id = 0;
  int price = 0;
  std::string item_json;
  int pickup = 0;
  int thumbnail_image_id = 0;
  MODEL_FIELDS(MExchangeShopModel, exchange_item_id, exchange_id, shop_kind, priority, purchases_count,
               brand_id, series_id, name_id, description_id, price, item_json, pickup, thumbnail_image_id)
};

class MExchangeShopModelMgr
    : public MTable<MExchangeShopModel, "m_exchange_shop", &MExchangeShopModel::exchange_item_id> {
 public:
  // ---- No screen calls these ----
  // None when there is nothing of the kind.
  std::optional<List> FindShopDataByKey(int exchange_shop_kind) const;
};

struct MLoginBonusModel : MModelBase {
  int login_bonus_id = 0;
  int login_bonus_image_type = 0;
  int priority = 0;
  int logo_id = 0;
  int logo_back_id = 0;
  int title_id = 0;
  std::string reward_param;
  std::string pickup;
  int disp_line_num = 0;
  int loop = 0;
  int release_condition = 0;
  std::string start_date;
  std::string end_date;
  MODEL_FIELDS(MLoginBonusModel, login_bonus_id, login_bonus_image_type, priority, logo_id, logo_back_id,
               title_id, reward_param, pickup, disp_line_num, loop, release_condition, start_date, end_date)
};

// Adds no search of its own, so a choice by priority or by start_date and end_date is left to
// whoever reads the rows.
class MLoginBonusModelMgr
    : public MTable<MLoginBonusModel, "m_login_bonus", &MLoginBonusModel::login_bonus_id> {};

struct MHomeBannerModel : MModelBase {
  int home_banner_id = 0;
  int priority = 0;
  int banner_image_id = 0;
  // A row that doesn't set it stays None, so code that acts on the type has to handle None as
  // well.
  ProjectDefine::HomeBannerType banner_type = ProjectDefine::HomeBannerType::None;
  std::string banner_type_param;
  MODEL_FIELDS(MHomeBannerModel, home_banner_id, priority, banner_image_id, banner_type, banner_type_param)
};

class MHomeBannerModelMgr
    : public MTable<MHomeBannerModel, "m_home_banner", &MHomeBannerModel::home_banner_id> {};

}  // namespace tovrik

// Stands outside of tovrik because a specialization has to be declared in a namespace that
// encloses its template. It must be seen before any code reads or writes a PayType as JSON;
// otherwise the general template would be picked there.
template <>
struct engine::JsonFormat<tovrik::MShopModel::PayType>
    : tovrik::NumberTextFormat<tovrik::MShopModel::PayType> {};
