// The parameters of a tutorial's rows.
#pragma once

#include "src/content/MissionTables.h"
#include "src/core/VekDbg.h"

#include <boost/algorithm/string/classification.hpp>
#include <boost/algorithm/string/split.hpp>
#include <boost/lexical_cast/try_lexical_convert.hpp>

namespace tovrik::Tutorial {

// Never none: a row without parameters has an empty one.
inline std::vector<std::string> Params(const MTutorialModel& row) {
  std::vector<std::string> params;
  boost::split(params, row.tutorial_script_param, boost::is_any_of(","));
  return params;
}

template <class Number>
Number ToNumber(const std::string& text, Number otherwise = {}) {
  boost::conversion::try_lexical_convert(text, otherwise);
  return otherwise;
}

// Of the parameter at a place, when there is one.
template <class Number>
Number ParamNumber(const std::vector<std::string>& params, size_t place, Number otherwise) {
  return place < params.size() ? ToNumber(params[place], otherwise) : otherwise;
}

inline void LogMissingParams(const MTutorialModel& row) {
  VekDbg::LogError("tutorial_id  : " + std::to_string(row.tutorial_id) + "\nパラメータが足りません");
}

}  // namespace tovrik::Tutorial
