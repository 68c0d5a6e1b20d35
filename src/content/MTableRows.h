// Reads the rows of a table file. That is much code for the compiler: include it only where a row class is
// given its reader.
#pragma once

#include "src/content/MTable.h"
#include "src/core/MTableFile.h"

namespace tovrik {

// In the source file of the row class.
#define TABLE_ROWS(Row)                                             \
  template std::vector<Row> ReadRows<Row>(const std::string& text); \
  template class MRows<Row>;

template <class Row>
std::vector<std::string> MRows<Row>::Columns() const {
  std::vector<std::string> columns;
  engine::ForEachField<Row>([&](const char* name, auto) { columns.push_back(name); });
  return columns;
}

template <class Row>
void MRows<Row>::Read(const std::string& text) {
  SetRows(ReadRows<Row>(text));
}

template <class Row>
void MRows<Row>::ClearAll() {
  SetRows({});
}

template <class Row>
void MRows<Row>::Load() {
  SetRows(this->template LoadInstallData<Row>());
}

template <class Row>
void MRows<Row>::SetRows(std::vector<Row> rows) {
  Prepare(rows);
  for (Row& row : rows) row.Setup();
  const auto kept = std::make_shared<const std::vector<Row>>(std::move(rows));
  _model_list.clear();
  for (const Row& row : *kept) _model_list.emplace_back(kept, &row);
  _by_key.clear();
  for (const size_t place : SortedPlaces(_model_list.size(), [this](size_t a, size_t b) {
         return IsLess(*_model_list[a], *_model_list[b]);
       }))
    _by_key.push_back(_model_list[place]);
  const auto is_same = [this](const RowPtr& row, const RowPtr& next) { return !IsLess(*row, *next); };
  if (Row::HAS_UNIQUE_KEY && std::ranges::adjacent_find(_by_key, is_same) != _by_key.end())
    throw std::runtime_error(this->_install_file_path() + " has two rows with the same key");
}

}  // namespace tovrik
