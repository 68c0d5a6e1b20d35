/*
 * Lets the user pick an order and a type for a list, and keeps that choice in a file per list.
 * OpneDialog builds one toggle for each offered type, shows the saved choice, and on OK reads the
 * toggles back, saves and answers. The type toggles and _types run in parallel, so an index into
 * one is an index into the other. LoadSortData also works without a dialog, for lists that only
 * need the stored choice.
 */
#include "src/browse/SortDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "src/core/Localization.h"
#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::Sort {

ENGINE_COMPONENT(SortDialog)

namespace {

std::string PathOf(const std::string& save_name) {
  // The name is part of the file name, so two lists with the same save_name would share one
  // choice.
  return VekPath::GetDataPath("sort_data_" + save_name);
}

const char* GetSortTypeName(SortType type) {
  switch (type) {
    case SortType::ReleaseDate:
      return "リリース順";
    case SortType::ItemName:
      return "アイテム名";
    case SortType::Cost:
      return "コスト";
    case SortType::GetTime:
      return "入手日時";
    case SortType::SaveDate:
      return "保存日時";
    case SortType::HaveItemNum:
      return "所持アイテム数";
    case SortType::CreateDioramaNum:
      return "作成ジオラマ数";
    // None and unknown values get an empty name.
    default:
      return "";
  }
}

// The first one when there is no such place.
void TurnOn(const std::vector<Ref<Toggle>>& toggles, size_t index) {
  // SortType None is -1, and an order of -1 would become a huge size_t; this brings any such index
  // back to 0.
  if (index >= toggles.size()) index = 0;
  for (size_t i = 0; i < toggles.size(); ++i) toggles[i]->SetValueQuietly(i == index);
}

size_t FindOn(const std::vector<Ref<Toggle>>& toggles) {
  // With no toggle on, the result is the size of the list, one past the last index.
  return static_cast<size_t>(std::ranges::find_if(toggles, &Toggle::Value) - toggles.begin());
}

}  // namespace

void SortDialog::OpneDialog(std::vector<SortType> types, Answer on_ok, const std::string& save_name) {
  // The toggles and _types must exist before UpdateSortData looks the saved type up in them.
  ShowTypes(std::move(types));
  Show();
  UpdateSortData(LoadSortData(save_name, SortOrder::Up, SortType::ReleaseDate));
  // An empty SortData has order 0 and type -1, so reset picks the first order and the first
  // offered type. Nothing is saved until OK.
  Util::SetButtonAct(_reset_button, [this] { UpdateSortData({}); });
  Util::SetButtonAct(_ok_button, [this, on_ok = std::move(on_ok), save_name] {
    const SortData data = GetSortData();
    // If saving fails the user is told, but the choice still reaches on_ok.
    if (!WriteSavedRecord(data, PathOf(save_name), "ソート設定を保存")) SavedText::TellThatItDoesNotLast();
    Close();
    on_ok(data);
  });
}

SortData SortDialog::LoadSortData(const std::string& save_name, SortOrder order, SortType type) {
  const std::string path = PathOf(save_name);
  const auto saved = ReadSavedRecord<SortData>(path, "ソート設定【" + save_name + "】を読み込みました");
  if (saved) return *saved;
  // These defaults are returned even when they can't be written.
  const SortData data{static_cast<int>(order), static_cast<int>(type)};
  // A damaged file stays until the next choice.
  if (!SavedText::Read(path)) WriteSavedRecord(data, path, "ソート設定【" + save_name + "】は存在しません");
  return data;
}

void SortDialog::ShowTypes(std::vector<SortType> types) {
  // Removes the copies made for an earlier opening, so that the types don't pile up.
  for (const Ref<Toggle>& toggle : _type_toggle_list) toggle->Owner().Destroy();
  _type_toggle_list.clear();
  _types = std::move(types);
  _type_toggle_base->Owner().SetActive(true);  // so that its copies are
  for (const SortType type : _types) {
    SceneObject& toggle = _type_toggle_base->Owner().Copy(_type_toggle_base->Owner().Parent());
    for (RichText* label : toggle.GetAllBelow<RichText>(true))
      GetTextData(GetSortTypeName(type))->Apply_ToUI(*label);
    _type_toggle_list.push_back(toggle.Get<Toggle>());
  }
  _type_toggle_base->Owner().SetActive(false);
}

void SortDialog::UpdateSortData(const SortData& data) {
  TurnOn(_order_toggles, static_cast<size_t>(data.sort_order));
  // A saved type that isn't offered gives the end position, which TurnOn treats as the first. With
  // ItemName and Cost offered and ReleaseDate saved, the index is 2, so ItemName is turned on.
  const auto type = std::ranges::find(_types, static_cast<SortType>(data.sort_type));
  TurnOn(_type_toggle_list, static_cast<size_t>(type - _types.begin()));
}

SortData SortDialog::GetSortData() const {
  // One type toggle has to be on, since at() throws for the index that FindOn gives when none is.
  return {static_cast<int>(FindOn(_order_toggles)), static_cast<int>(_types.at(FindOn(_type_toggle_list)))};
}

}  // namespace tovrik::Sort
