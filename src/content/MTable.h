// The manager of one master table.
#pragma once

#include "src/content/MModelBase.h"
#include "src/core/util/UtilText.h"

#include <algorithm>
#include <cstddef>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

namespace tovrik {

// The name of a table's file, as a template argument.
template <size_t N>
struct TableName {
  consteval TableName(const char (&name)[N]) { std::copy_n(name, N, text); }
  char text[N];
};

// Rows stay in the order of their file; of several that match, the first is found. Whoever holds a row may
// keep it: loading the table anew makes new ones. KEY is the field by which rows are looked up most.
template <class RowType, TableName NAME, auto KEY>
class MTable : public MModelMgrBase {
 public:
  using Row = RowType;
  using RowPtr = std::shared_ptr<const Row>;
  using List = std::vector<RowPtr>;
  using Key = std::remove_cvref_t<decltype(std::declval<Row>().*KEY)>;

  std::string _install_file_path() const override { return Util::Format("mdata/{0}.json", NAME.text); }
  void ClearAll() override { SetRows({}); }
  void Load() override { SetRows(this->template LoadInstallData<Row>()); }
  void SetRows(std::vector<Row> rows);

  // All rows, released or not. The look-ups below find released ones only.
  const List& GetList() const { return _model_list; }

  RowPtr Find(const Key& key) const { return Find(key, Any()); }
  template <class Test>
  RowPtr Find(const Key& key, Test test) const {
    return First(RowsOf(key), test);
  }
  List FindAll(const Key& key) const { return All(RowsOf(key), Any()); }
  template <class Test>
  RowPtr FindWhere(Test test) const {
    return First(_model_list, test);
  }
  template <class Test>
  List FindAllWhere(Test test) const {
    return All(_model_list, test);
  }

 protected:
  // The last chance to sort rows or to leave some out.
  virtual void Prepare(std::vector<Row>&) const {}

 private:
  struct Any {
    bool operator()(const Row&) const { return true; }
  };
  static const Key& KeyOf(const RowPtr& row) { return (*row).*KEY; }
  auto RowsOf(const Key& key) const { return std::ranges::equal_range(_by_key, key, {}, KeyOf); }

  template <class Rows, class Test>
  static RowPtr First(const Rows& rows, Test test) {
    for (const RowPtr& row : rows)
      if (std::invoke(test, *row) && row->IsReleased()) return row;
    return nullptr;
  }
  template <class Rows, class Test>
  static List All(const Rows& rows, Test test) {
    List found;
    for (const RowPtr& row : rows)
      if (std::invoke(test, *row) && row->IsReleased()) found.push_back(row);
    return found;
  }

  List _model_list;
  List _by_key;  // those with the same key in the order of the file
};

// A table that the app can't do without: loading throws when its file is missing.
template <class Row, TableName NAME, auto KEY>
class MHolder : public MTable<Row, NAME, KEY> {
 public:
  void Load() override;
};

// The places 0 to count - 1 in rising order. Sorting is much code for the compiler: this is compiled once.
std::vector<size_t> SortedPlaces(size_t count, const std::function<bool(size_t, size_t)>& is_less);

void RequireInstalledTable(const std::string& install_path);  // throws std::runtime_error

// ---- What rows are made of --------------------------------------------------------------------

// Parts between commas, without empty ones.
std::vector<std::string> SplitNames(const std::string& list);
// The same for numbers. What is none is left out, with an error line.
std::vector<int> SplitIds(const std::string& list);
// The digits of both ids, one after the other, and a zero: rows with the same place in a list go by it.
int64_t JoinDigits(int first, int second);
// Whether a date lies before the time of the server's last reply. An empty one is that time itself, a damaged
// one never comes.
bool IsPast(const std::string& date);
bool IsPastOrNow(const std::string& date);

// -----------------------------------------------------------------------------------------------

template <class Row, TableName NAME, auto KEY>
void MTable<Row, NAME, KEY>::SetRows(std::vector<Row> rows) {
  Prepare(rows);
  for (Row& row : rows) row.Setup();
  const auto kept = std::make_shared<const std::vector<Row>>(std::move(rows));
  _model_list.clear();
  for (const Row& row : *kept) _model_list.emplace_back(kept, &row);
  _by_key.clear();
  for (const size_t place : SortedPlaces(_model_list.size(), [this](size_t a, size_t b) {
         return KeyOf(_model_list[a]) < KeyOf(_model_list[b]);
       }))
    _by_key.push_back(_model_list[place]);
  if (Row::HAS_UNIQUE_KEY && std::ranges::adjacent_find(_by_key, {}, KeyOf) != _by_key.end())
    throw std::runtime_error(_install_file_path() + " has two rows with the same key");
}

template <class Row, TableName NAME, auto KEY>
void MHolder<Row, NAME, KEY>::Load() {
  RequireInstalledTable(this->_install_file_path());
  MTable<Row, NAME, KEY>::Load();
}

}  // namespace tovrik
