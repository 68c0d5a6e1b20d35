/*
 * Asks which worlds a list should show, by a text and by where to look for it. OpneDialog shows
 * the saved filter, and OK reads the controls, saves the result under the list's name and answers
 * with it. The data type is shared with the figure filter, so this dialog fills in fields for
 * which it has no control.
 */
#include "src/browse/WorldFilterDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/core/util/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(WorldFilterDialog)

using FigureFilter::FigureFilterData;
using FigureFilter::InputSearchType;

static std::string PathOf(const std::string& save_name) {
  return VekPath::GetDataPath("filter_data_" + save_name);
}

void WorldFilterDialog::OpneDialog(Answer on_ok, const std::string& save_name) {
  Show();
  ShowFilterData(LoadFilterData(save_name));
  // Empty data has no flags, and IsSearched takes missing flags as on, so reset clears the text
  // and turns both toggles on.
  Util::SetButtonAct(_reset_button, [this] { ShowFilterData({}); });
  Util::SetButtonAct(_ok_button, [this, on_ok = std::move(on_ok), save_name] {
    const FigureFilterData data = GetFilterData();
    // A failed save brings a notice, yet the filter still applies through on_ok.
    if (!WriteSavedRecord(data, PathOf(save_name), "フィルター設定を保存"))
      SavedText::TellThatItDoesNotLast();
    Close();
    on_ok(data);
  });
}

FigureFilterData WorldFilterDialog::LoadFilterData(const std::string& save_name) {
  const auto saved = ReadSavedRecord<FigureFilterData>(PathOf(save_name),
                                                       "フィルター設定【" + save_name + "】を読み込みました");
  return saved ? *saved : FigureFilterData();
}

void WorldFilterDialog::ShowFilterData(const FigureFilterData& data) {
  _input_field->SetText(data.input_text);
  _title_toggle->SetValueQuietly(data.IsSearched(InputSearchType::Title));
  _world_toggle->SetValueQuietly(data.IsSearched(InputSearchType::World));
}

FigureFilterData WorldFilterDialog::GetFilterData() const {
  FigureFilterData data;
  data.input_text = _input_field->GetText();
  // The places follow InputSearchType: Series, Title, Name, World. Series and Name have no toggle
  // here and stay on, so with only the title off the list is true, false, true, true.
  data.input_search_flg_list = {true, _title_toggle->Value(), true, _world_toggle->Value()};
  return data;
}

}  // namespace tovrik
