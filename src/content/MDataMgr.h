// All master tables.
#pragma once

#include "src/core/Localization.h"
#include "src/core/Singleton.h"

#include <string>

namespace engine {
class RichText;
}

namespace tovrik {

// What every kind of item has in its own table.
struct ItemCommonData {
  int disp_name_id = 0;
  int description_id = 0;
  int brand_id = 0;
};

struct MIndividualNotice {
  int notice_type_id = 0;
  int displayed_type = 0;
  int title_text_id = 0;
  int description_text_id = 0;
  int button_text_id = 0;
  int button_color = 0;
  std::string param_json;
  int image_id = -1;  // -1: a notice of text only
};

// Whether something that may be had so often has been had that often. A negative limit is none.
inline bool IsSoldOut(int purchases_limit, int purchases_count) {
  return purchases_limit >= 0 && purchases_count >= purchases_limit;
}

struct MShopModel {
  enum class PayType { RealMoney = 1, Stone = 2 };
  int shop_item_id = 0;
  int shop_type = 0;
  int shop_kind = 0;
  int purchases_count = 0;  // negative: no limit
  int pickup = 0;
  PayType pay_type = PayType::RealMoney;
  int name_id = 0;
};

struct MExchangeShopModel {
  int exchange_item_id = 0;
  int exchange_id = 0;
  int shop_kind = 0;
  int purchases_count = 0;
  int pickup = 0;
};

struct MLotraModel {
  int lotra_id = 0;
  int priority = 0;
  int purchases_count = 0;
};

struct MStampModel {
  enum class DispType { NORMAL = 0, ADD = 1 };
  int stamp_id = 0;
  float def_scale = 100;  // percent
  DispType disp_type = DispType::NORMAL;
  std::string GetImagePath() const;
};

struct MGalleryObjModel {
  std::string model_name;
};

// Rows are found in table order; none when there is none. They live as long as the process.
template <class Row>
class MTable {
 public:
  const Row* Find(int id) const {
    const auto found = _index.find(id);
    return found == _index.end() ? nullptr : &_rows[found->second];
  }
  void Add(int id, Row row) {
    _index.emplace(id, _rows.size());
    _rows.push_back(std::move(row));
  }

 private:
  std::vector<Row> _rows;
  std::map<int, size_t> _index;
};
using MShopModelMgr = MTable<MShopModel>;
using MExchangeShopModelMgr = MTable<MExchangeShopModel>;
using MLotraModelMgr = MTable<MLotraModel>;
using MStampModelMgr = MTable<MStampModel>;
using MIndividualNoticeMgr = MTable<MIndividualNotice>;

struct MProductLinkModelMgr {
  // The address of the item's product page; empty when it has none.
  std::string GetProductLinkURL_byItemData(int item_type, int item_id, int param1, int param2) const;
};

// Empty until the tables can be installed: look-ups find nothing, and say so as they will later.
class MDataMgr : public Singleton<MDataMgr> {
 public:
  void StartupLoad() {}

  std::shared_ptr<LocalizationTextData> GetTextData(int text_id) const;
  std::string GetTextString(int text_id) const;
  void SetText(Ref<RichText> label, int text_id) const;
  void SetBrandName(Ref<RichText> label, int brand_id) const;
  void SetTitleName(Ref<RichText> label, int title_id) const;
  void SetTextItemCodeName(Ref<RichText> label, const ItemCommonData& item, bool is_hide_when_empty) const;
  void SetTextItemCodeName(Ref<RichText> label, int item_type, int item_id, int param1, int param2,
                           bool is_hide_when_empty) const;
  // None when the item has no row.
  std::shared_ptr<ItemCommonData> GetItemCommonData(int item_type, int item_id, int param1, int param2) const;
  static int GetItemTypeForZRType(int package_type);

  MShopModelMgr _shop;
  MExchangeShopModelMgr _exchange_shop;
  MLotraModelMgr _lotra;
  MStampModelMgr _stamp;
  MIndividualNoticeMgr _individual_notice;
  MProductLinkModelMgr _product_link;
};

}  // namespace tovrik
