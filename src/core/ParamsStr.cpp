/*
 * Takes a parameter text apart into a map of keys and values and puts escaped pairs together
 * again. The text is split at its separators first and unescaped afterwards, so an escaped comma
 * stays inside its value. Each lookup passes through ContainsKey, which strikes the key from
 * _ignored; what is left there was never asked for.
 */
#include "src/core/ParamsStr.h"

#include <boost/algorithm/string.hpp>

#include <charconv>
#include <stdexcept>

namespace tovrik {

namespace {

// Signs that mean something in a parameter text, and what stands for them in a value.
constexpr std::pair<char, std::string_view> CODES[] = {
    {',', "%2C"}, {'=', "%3D"}, {'#', "%23"}, {'/', "%2F"}, {'%', "%25"}};

std::vector<std::string> Split(std::string_view text, char separator) {
  std::vector<std::string> pieces;
  // An empty text still gives one empty piece, so pieces[0] exists for each pair.
  boost::split(pieces, text, [separator](char sign) { return sign == separator; });
  return pieces;
}

std::string Unescape(std::string_view text) {
  std::string plain;
  // Each code is undone once and its result isn't looked at again: "%252C" becomes "%2C", not a
  // comma.
  while (!text.empty()) {
    size_t length = 1;
    char sign = text.front();
    for (const auto& [meant, code] : CODES) {
      if (!text.starts_with(code)) continue;
      sign = meant;
      length = code.size();
    }
    plain += sign;
    text.remove_prefix(length);
  }
  return plain;
}

}  // namespace

ParamsStr::ParamsStr(std::string_view text, char pair_separator, char value_separator) {
  AddParams(Split(text, pair_separator), value_separator);
}

std::string ParamsStr::Escape(std::string_view value) {
  std::string escaped;
  for (const char sign : value) {
    const auto* code = std::ranges::find(CODES, sign, &std::pair<char, std::string_view>::first);
    if (code == std::end(CODES))
      escaped += sign;
    else
      escaped += code->second;
  }
  return escaped;
}

void ParamsStr::AddParams(const std::vector<std::string>& pairs, char value_separator) {
  for (const std::string& pair : pairs) {
    const auto pieces = Split(pair, value_separator);
    const std::string key = Unescape(pieces[0]);
    // A key without a value is its own value: "A" is read as "A" for A. Of "A=1=2" only the 1 is
    // kept.
    if (!_param_dic.emplace(key, pieces.size() > 1 ? Unescape(pieces[1]) : key).second)
      throw std::invalid_argument("the page parameter \"" + key + "\" comes twice");
    if (!key.empty()) _ignored.insert(key);
  }
}

void ParamsStr::Add(std::string& text, const char* key, std::string_view value) {
  // Only the value is escaped; the key goes in as it is.
  text += (text.empty() ? "" : ",") + std::string(key) + "=" + Escape(value);
}

void ParamsStr::Clear() {
  _param_dic.clear();
  _ignored.clear();
}

bool ParamsStr::ContainsKey(const std::string& key) const {
  _ignored.erase(key);
  return _param_dic.contains(key);
}

std::string ParamsStr::GetParamString(const std::string& key, const std::string& missing) const {
  return ContainsKey(key) ? _param_dic.at(key) : missing;
}

int ParamsStr::GetParamInt(const std::string& key, int missing) const {
  // `missing` stands in for an absent key only; a value that is no number gives 0.
  return ContainsKey(key) ? FindNumber(key).value_or(0) : missing;
}

std::optional<int> ParamsStr::FindNumber(const std::string& key) const {
  std::string text = boost::trim_copy(GetParamString(key));
  // std::from_chars takes no plus sign, so "+5" loses it. "+-5" keeps it and fails instead of
  // being read as -5.
  if (text.starts_with('+') && !text.starts_with("+-")) text.erase(0, 1);
  int number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text has to be the number: "12a" is refused, and so is one too large for an int.
  if (text.empty() || error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return number;
}

}  // namespace tovrik
