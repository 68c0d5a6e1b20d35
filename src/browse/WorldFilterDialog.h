// What the lists of figures and worlds leave out: the choice, and the dialog that asks for it.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace engine {
class InputField;
class Toggle;
}  // namespace engine

namespace tovrik {

namespace FigureFilter {

// Where a text is looked for. The values stand in saved files.
enum class InputSearchType : int32_t { Series, Title, Name, World };

struct FigureFilterData {
  int filter_have_type = 0;  // 0: all, 1: owned, 2: not owned
  std::string input_text;    // empty: any
  std::vector<bool> input_search_flg_list;
  int select_brand_id = -1;  // -1: any
  BOOST_DESCRIBE_CLASS(FigureFilterData, (),
                       (filter_have_type, input_text, input_search_flg_list, select_brand_id), (), ())

  // Also where the flags say nothing.
  bool IsSearched(InputSearchType type) const {
    const auto index = static_cast<size_t>(type);
    return index >= input_search_flg_list.size() || input_search_flg_list[index];
  }
};

}  // namespace FigureFilter

// Worlds are found by their own names and those of their titles.
class WorldFilterDialog : public ClosableWindow {
 public:
  using Answer = std::function<void(const FigureFilter::FigureFilterData&)>;
  // Only OK saves and answers.
  void OpneDialog(Answer on_ok, const std::string& save_name);
  // Nothing is left out where nothing was saved.
  static FigureFilter::FigureFilterData LoadFilterData(const std::string& save_name);

 private:
  void ShowFilterData(const FigureFilter::FigureFilterData& data);
  FigureFilter::FigureFilterData GetFilterData() const;

  Ref<InputField> _input_field;
  Ref<Toggle> _title_toggle;
  Ref<Toggle> _world_toggle;
  Ref<Button> _reset_button;
  Ref<Button> _ok_button;

  ENGINE_DESCRIBE(WorldFilterDialog, ClosableWindow, _input_field, _title_toggle, _world_toggle,
                  _reset_button, _ok_button)
};

}  // namespace tovrik
