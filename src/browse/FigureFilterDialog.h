// What the lists of figures, worlds and the like leave out: the choice, and the dialogs that ask for it.
#pragma once

#include "src/browse/ChoiceDialog.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"

#include <any>
#include <type_traits>

namespace engine {
class Dropdown;
class InputField;
class Toggle;
}  // namespace engine

namespace tovrik {

namespace FigureFilter {

// The values stand in saved files.
enum class FilterHaveType : int32_t { All, Have, Other };
// Where a text is looked for.
enum class InputSearchType : int32_t { Series, Title, Name, World };

struct FigureFilterData {
  int filter_have_type = 0;  // FilterHaveType
  std::string input_text;    // empty: any
  std::vector<bool> input_search_flg_list;
  int select_brand_id = -1;  // -1: any
  BOOST_DESCRIBE_CLASS(FigureFilterData, (),
                       (filter_have_type, input_text, input_search_flg_list, select_brand_id), (), ())

  // Whether the text is looked for there, and stands in the name. Where the flags say nothing, it is.
  bool Finds(InputSearchType type, const std::string& name) const {
    const auto index = static_cast<size_t>(type);
    const bool is_searched = index >= input_search_flg_list.size() || input_search_flg_list[index];
    return is_searched && name.find(input_text) != std::string::npos;
  }
};

// A list takes the controls that it needs; of those that aren't there nothing is left out. A record with more
// in it derives from FigureFilterData, and has a dialog of its own.
class FigureFilterDialog : public ChoiceDialog {
 public:
  template <class Data>
  using Answer = std::function<void(const Data&)>;

  // Only OK answers, and saves the choice; without a name for that it lasts as long as the dialog.
  template <class Data = FigureFilterData>
  void OpneDialog(std::type_identity_t<Answer<Data>> on_ok, const std::string& save_name);
  // Nothing is left out where nothing was saved, nor for a brand that there isn't any more.
  template <class Data = FigureFilterData>
  static Data LoadFilterData(const std::string& save_name) {
    const auto saved =
        ReadSavedRecord<Data>(PathOf(save_name), "フィルター設定【" + save_name + "】を読み込みました");
    if (saved)
      ForgetLostBrand(*saved);
    else if (!VekPath::ExistFile(PathOf(save_name)))
      VekDbg::Log("フィルター設定【" + save_name + "】は存在しません");
    return saved ? *saved : Data();
  }
  // For lists of what the user owns.
  void SetDisableHaveToggle();

 protected:
  // They get the record that the dialog is opened for.
  virtual void UpdateFigureFilterData(const FigureFilterData& data);
  virtual void GetFilterData(FigureFilterData& data) const;

  std::vector<Ref<Toggle>> _have_toggles;  // in the order of FilterHaveType
  Ref<InputField> _input_field;
  std::vector<Ref<Toggle>> _search_toggles;  // in the order of InputSearchType; some may be none
  Ref<Dropdown> _brand_dropdown;

 private:
  static std::string PathOf(const std::string& save_name) {
    return VekPath::GetDataPath("filter_data_" + save_name);
  }
  static void ForgetLostBrand(FigureFilterData& data);
  void Open(Action on_reset, Action on_ok);
  void ShowBrands(int brand_id);

  Ref<Button> _reset_button;
  Ref<Button> _ok_button;
  std::vector<int> _brand_ids;  // as they stand in the list
  std::any _temp_filter_data;   // a choice without a name

  ENGINE_DESCRIBE(FigureFilterDialog, ChoiceDialog, _have_toggles, _input_field, _search_toggles,
                  _brand_dropdown, _reset_button, _ok_button)
};

template <class Data>
void FigureFilterDialog::OpneDialog(std::type_identity_t<Answer<Data>> on_ok, const std::string& save_name) {
  Open([this] { UpdateFigureFilterData(Data()); },
       [this, on_ok = std::move(on_ok), save_name] {
         Data data;
         GetFilterData(data);
         if (save_name.empty())
           _temp_filter_data = data;
         else if (!WriteSavedRecord(data, PathOf(save_name), "フィルター設定を保存"))
           SavedText::TellThatItDoesNotLast();
         on_ok(data);
       });
  const Data* kept = std::any_cast<Data>(&_temp_filter_data);
  if (save_name.empty() && kept) VekDbg::Log("キャッシュフィルター設定を読み込みました");
  UpdateFigureFilterData(!save_name.empty() ? LoadFilterData<Data>(save_name) : kept ? *kept : Data());
}

}  // namespace FigureFilter

// Worlds are found by their own names and those of their titles.
class WorldFilterDialog : public FigureFilter::FigureFilterDialog {
  ENGINE_DESCRIBE(WorldFilterDialog, FigureFilterDialog)
};

}  // namespace tovrik
