/*
 * Adds the shop's two groups of toggles to the figure filter dialog. The base class handles the
 * common fields and calls these overrides, which carry flags between the toggles and the lists in
 * ShopFilterData. A flag belongs to a toggle by position alone, so the toggles must stand in the
 * order of the enums.
 */
#include "src/browse/ShopFilterDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"

namespace tovrik::ShopFilter {

ENGINE_COMPONENT(ShopFilterDialog)

namespace {

using Toggles = std::vector<Ref<Toggle>>;

void ShowFlags(const Toggles& toggles, const std::vector<bool>& flags) {
  // Missing flags count as on and surplus ones are ignored: three toggles given only {false}
  // become off, on, on.
  for (size_t i = 0; i < toggles.size(); ++i) toggles[i]->SetValueQuietly(i < flags.size() ? flags[i] : true);
}

std::vector<bool> GetFlags(const Toggles& toggles) {
  std::vector<bool> flags;
  for (const Ref<Toggle>& toggle : toggles) flags.push_back(toggle->Value());
  return flags;
}

}  // namespace

void ShopFilterDialog::UpdateFigureFilterData(const FigureFilter::FigureFilterData& data) {
  FigureFilterDialog::UpdateFigureFilterData(data);
  // The cast is unchecked; it holds because OpneDialog opens the base with ShopFilterData.
  const auto& shop_data = static_cast<const ShopFilterData&>(data);
  // In fresh data the kind list is empty, so all kinds turn on, while the other list holds two
  // false flags and its toggles start off.
  ShowFlags(_shop_kind_toggles, shop_data.shop_kind_flg_list);
  ShowFlags(_shop_other_toggles, shop_data.shop_other_flg_list);
}

void ShopFilterDialog::GetFilterData(FigureFilter::FigureFilterData& data) const {
  FigureFilterDialog::GetFilterData(data);
  auto& shop_data = static_cast<ShopFilterData&>(data);
  shop_data.shop_kind_flg_list = GetFlags(_shop_kind_toggles);
  shop_data.shop_other_flg_list = GetFlags(_shop_other_toggles);
}

bool ShopFilterDialog::IsDefaultFilter() const {
  // An empty place among the search toggles counts as on.
  return _input_field->GetText().empty() &&
         std::ranges::all_of(_search_toggles,
                             [](const auto& toggle) { return !toggle || toggle->Value(); }) &&
         _brand_dropdown->Value() == 0 && std::ranges::none_of(_shop_other_toggles, &Toggle::Value);
}

}  // namespace tovrik::ShopFilter
