// What the lists of the shop and the exchange leave out.
#pragma once

#include "src/browse/FigureFilterDialog.h"

namespace tovrik::ShopFilter {

// The places of the flags.
enum class FilterShopKind { Figure, Diorama, DioramaParts, Stamp, PhotoEffect, PhotoFilter, Bgm, Galery };
enum class FilterShopOther { NotHave, TimeLimit };

// Lists that are empty say that nothing was chosen yet.
struct ShopFilterData : FigureFilter::FigureFilterData {
  std::vector<bool> shop_kind_flg_list;
  std::vector<bool> shop_other_flg_list{false, false};  // what a shorter list lacks is on
  BOOST_DESCRIBE_CLASS(ShopFilterData, (FigureFilterData), (shop_kind_flg_list, shop_other_flg_list), (), ())
};

// The choice isn't saved: each visit begins with everything.
class ShopFilterDialog : public FigureFilter::FigureFilterDialog {
 public:
  void OpneDialog(Answer<ShopFilterData> on_ok) {
    FigureFilterDialog::OpneDialog<ShopFilterData>(std::move(on_ok), "");
  }
  // Whether nothing is left out, apart from the kinds: the lists have tabs for them.
  bool IsDefaultFilter() const;

 protected:
  void UpdateFigureFilterData(const FigureFilter::FigureFilterData& data) override;
  void GetFilterData(FigureFilter::FigureFilterData& data) const override;

 private:
  std::vector<Ref<Toggle>> _shop_kind_toggles;
  std::vector<Ref<Toggle>> _shop_other_toggles;

  ENGINE_DESCRIBE(ShopFilterDialog, FigureFilterDialog, _shop_kind_toggles, _shop_other_toggles)
};

}  // namespace tovrik::ShopFilter
