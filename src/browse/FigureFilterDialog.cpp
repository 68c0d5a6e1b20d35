/*
 * Moves a filter choice between a record and the dialog's controls. Open wires the reset and OK
 * buttons; the template in the header then has UpdateFigureFilterData show the saved or kept
 * choice, and on OK has GetFilterData collect the new one. The brand dropdown knows positions, not
 * ids, so ShowBrands must have filled _brand_ids before GetFilterData can read a brand from it.
 */
#include "src/browse/FigureFilterDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "src/content/MDataMgr.h"
#include "src/content/TextTables.h"
#include "src/core/Localization.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(WorldFilterDialog)

namespace FigureFilter {

ENGINE_COMPONENT(FigureFilterDialog)

void FigureFilterDialog::ForgetLostBrand(FigureFilterData& data) {
  if (!MDataMgr::Instance().GetMBrandModelMgr().Find(data.select_brand_id)) data.select_brand_id = -1;
}

void FigureFilterDialog::Open(Action on_reset, Action on_ok) {
  Show();
  Util::SetButtonAct(_reset_button, std::move(on_reset));
  _input_field->Ended().Set([](const std::string& text) { VekDbg::Log("OnEndEdit() : " + text); });
  // The dialog is closed before the answer goes out, so on_ok may rebuild a list or open something
  // else.
  Util::SetButtonAct(_ok_button, [this, on_ok = std::move(on_ok)] {
    Close();
    on_ok();
  });
}

void FigureFilterDialog::SetDisableHaveToggle() {
  for (const Ref<Toggle>& toggle : _have_toggles) toggle->Owner().Parent()->SetActive(false);
}

void FigureFilterDialog::UpdateFigureFilterData(const FigureFilterData& data) {
  const auto have_type = static_cast<size_t>(data.filter_have_type);
  // A have type outside the toggles falls back to the first one: -1 becomes a huge size_t, fails
  // the bound and selects 0.
  for (size_t i = 0; i < _have_toggles.size(); ++i)
    _have_toggles[i]->SetValueQuietly(i == (have_type < _have_toggles.size() ? have_type : 0));
  _input_field->SetText(data.input_text);
  const std::vector<bool>& flags = data.input_search_flg_list;
  for (size_t i = 0; i < _search_toggles.size(); ++i)
    if (_search_toggles[i]) _search_toggles[i]->SetValueQuietly(i >= flags.size() || flags[i]);
  if (_brand_dropdown) ShowBrands(data.select_brand_id);
}

void FigureFilterDialog::GetFilterData(FigureFilterData& data) const {
  const auto chosen = std::ranges::find_if(_have_toggles, &Toggle::Value);
  if (chosen != _have_toggles.end()) data.filter_have_type = static_cast<int>(chosen - _have_toggles.begin());
  data.input_text = _input_field->GetText();
  // The flags are appended, so the record must come in with an empty list: with four toggles, one
  // that already held four flags would leave with eight. A missing toggle is written as on, which
  // keeps positions in step with InputSearchType.
  for (const Ref<Toggle>& toggle : _search_toggles)
    data.input_search_flg_list.push_back(!toggle || toggle->Value());
  if (_brand_dropdown) data.select_brand_id = _brand_ids.at(static_cast<size_t>(_brand_dropdown->Value()));
}

// Any brand comes first, and stands for one that there isn't any more.
void FigureFilterDialog::ShowBrands(int brand_id) {
  const MDataMgr& master = MDataMgr::Instance();
  std::vector<std::pair<std::string, int>> brands;
  for (const auto& brand : master.GetMBrandModelMgr().GetList())
    brands.emplace_back(master.GetTextString(brand->disp_name_id), brand->brand_id);
  std::ranges::sort(brands, {}, [order = TextOrder()](const auto& brand) { return order(brand.first); });
  std::vector<std::string> names{GetTextData("filter_brand_select_default")->text};
  // Names and ids must grow together. With brands 7 and 3 in sorted order the ids are {-1, 7, 3},
  // so id 3 selects position 2.
  _brand_ids = {-1};
  for (const auto& [name, id] : brands) {
    names.push_back(name);
    _brand_ids.push_back(id);
  }
  _brand_dropdown->SetOptions(names);
  const auto chosen = std::ranges::find(_brand_ids, brand_id);
  _brand_dropdown->SetValueQuietly(
      chosen == _brand_ids.end() ? 0 : static_cast<int>(chosen - _brand_ids.begin()));
}

}  // namespace FigureFilter

}  // namespace tovrik
