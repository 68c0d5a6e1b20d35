// How the lists of items are sorted: the choice, and the dialog that asks for it.
#pragma once

#include "src/browse/ChoiceDialog.h"

namespace engine {
class Toggle;
}

namespace tovrik::Sort {

// The values stand in saved files.
enum class SortOrder : int32_t { Up, Down };
enum class SortType : int32_t {
  None = -1,
  ReleaseDate,
  ItemName,
  Cost,
  GetTime,
  SaveDate,
  HaveItemNum,
  CreateDioramaNum
};

struct SortData {
  int sort_order = 0;  // SortOrder
  int sort_type = -1;  // SortType
  BOOST_DESCRIBE_CLASS(SortData, (), (sort_order, sort_type), (), ())
};

// Each list saves its choice under a name of its own. What a type means is the list's matter.
class SortDialog : public ChoiceDialog {
 public:
  using Answer = std::function<void(const SortData&)>;
  // Offers the types, of which there is at least one. Only OK saves and answers.
  void OpneDialog(std::vector<SortType> types, Answer on_ok, const std::string& save_name);
  // The defaults are saved where nothing was.
  static SortData LoadSortData(const std::string& save_name, SortOrder order, SortType type);

 private:
  void ShowTypes(std::vector<SortType> types);
  void UpdateSortData(const SortData& data);
  SortData GetSortData() const;

  std::vector<Ref<Toggle>> _order_toggles;  // in the order of SortOrder
  Ref<Toggle> _type_toggle_base;
  Ref<Button> _reset_button;
  Ref<Button> _ok_button;
  std::vector<SortType> _types;
  std::vector<Ref<Toggle>> _type_toggle_list;  // one each

  ENGINE_DESCRIBE(SortDialog, ChoiceDialog, _order_toggles, _type_toggle_base, _reset_button, _ok_button)
};

}  // namespace tovrik::Sort
