// What the user's filter leaves of the offers in the shop and the exchanges.
#pragma once

#include "src/browse/ShopFilterDialog.h"

namespace tovrik::OfferFilter {

// The parts of a row that both tables have.
struct Offer {
  int brand_id = 0;
  int series_id = 0;
  int name_id = 0;
  const std::string& item_json;
  const std::string& end_time;
};
bool Passes(const ShopFilter::ShopFilterData& filter, const Offer& offer);

template <class Row>
bool Passes(const ShopFilter::ShopFilterData& filter, const Row& row, const std::string& end_time) {
  return Passes(filter, Offer{row.brand_id, row.series_id, row.name_id, row.item_json, end_time});
}

}  // namespace tovrik::OfferFilter
