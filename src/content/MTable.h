// The manager of one master table.
#pragma once

#include "src/core/MModelBase.h"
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

// A table, whatever its rows are.
class MAnyTable : public MModelMgrBase {
 public:
  virtual std::vector<std::string> Columns() const = 0;
  virtual void Read(const std::string& text) = 0;  // throws JsonError
};

// Rows stay in the order of their file; of several that match, the first is found. Whoever holds a row may
// keep it: loading the table anew makes new ones. TABLE_ROWS in "MTableRows.h" makes it for each row class.
template <class RowType>
class MRows : public MAnyTable {
 public:
  using Row = RowType;
  using RowPtr = std::shared_ptr<const Row>;
  using List = std::vector<RowPtr>;

  std::vector<std::string> Columns() const override;
  void Read(const std::string& text) override;
  void ClearAll() override;
  void Load() override;
  void SetRows(std::vector<Row> rows);

  // All rows, released or not. The look-ups below find released ones only.
  const List& GetList() const { return _model_list; }

 protected:
  // The last chance to sort rows or to leave some out.
  virtual void Prepare(std::vector<Row>&) const {}
  virtual bool IsLess(const Row& a, const Row& b) const = 0;  // by their keys

  List _model_list;
  List _by_key;  // those with the same key in the order of the file
};

// KEY is the field by which rows are looked up most.
template <class RowType, TableName NAME, auto KEY>
class MTable : public MRows<RowType> {
 public:
  using typename MRows<RowType>::Row;
  using typename MRows<RowType>::RowPtr;
  using typename MRows<RowType>::List;
  using Key = std::remove_cvref_t<decltype(std::declval<Row>().*KEY)>;

  std::string _install_file_path() const override { return Util::Format("mdata/{0}.json", NAME.text); }

  RowPtr Find(const Key& key) const { return Find(key, Any()); }
  template <class Test>
  RowPtr Find(const Key& key, Test test) const {
    return First(RowsOf(key), test);
  }
  List FindAll(const Key& key) const { return All(RowsOf(key), Any()); }
  template <class Test>
  RowPtr FindWhere(Test test) const {
    return First(this->GetList(), test);
  }
  template <class Test>
  List FindAllWhere(Test test) const {
    return All(this->GetList(), test);
  }

 private:
  bool IsLess(const Row& a, const Row& b) const override { return a.*KEY < b.*KEY; }

  struct Any {
    bool operator()(const Row&) const { return true; }
  };
  static const Key& KeyOf(const RowPtr& row) { return (*row).*KEY; }
  auto RowsOf(const Key& key) const { return std::ranges::equal_range(this->_by_key, key, {}, KeyOf); }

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
void MHolder<Row, NAME, KEY>::Load() {
  RequireInstalledTable(this->_install_file_path());
  MTable<Row, NAME, KEY>::Load();
}

}  // namespace tovrik
