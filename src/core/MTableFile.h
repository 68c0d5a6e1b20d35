// Reads the rows of a table file. That is much code for the compiler: include it only where a row class is
// given its reader.
#pragma once

#include "src/core/MModelBase.h"

namespace tovrik {

// An object whose `record_data` holds the rows.
template <class Row>
struct MTableFile {
  std::vector<Row> record_data;
  BOOST_DESCRIBE_CLASS(MTableFile, (), (record_data), (), ())
};

template <class Row>
std::vector<Row> ReadRows(const std::string& text) {
  return engine::FromJson<MTableFile<Row>>(text).record_data;
}

}  // namespace tovrik
