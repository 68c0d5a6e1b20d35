/*
 * Writes and reads loose JSON dictionaries and turns relaxed JSON into the strict form.
 * ConvCustomJson first drops the comment lines and then the commas before closing brackets; it
 * parses nothing, so damage shows only when its result is read.
 */
#include "src/core/util/UtilJson.h"

#include "platform/Storage.h"
#include "src/core/util/JsonValue.h"

#include <stdexcept>

namespace tovrik::Util {

namespace {

bool IsBlank(char sign) {
  return std::string_view(" \t\r\n\v\f").find(sign) != std::string_view::npos;
}

std::string WithoutComments(std::string_view text) {
  std::string kept;
  while (!text.empty()) {
    const size_t end = std::min(text.find('\n'), text.size());
    const std::string_view line = text.substr(0, end);
    const size_t start = line.find_first_not_of("\t ");
    if (start == line.npos || line[start] != '#') kept += line;
    // The line break of a dropped comment stays, so later lines keep their numbers.
    if (end < text.size()) kept += '\n';
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return kept;
}

}  // namespace

std::string JsonSerialize(const JsonDict& dict) {
  return JsonSerializeObject_WebApi(boost::json::value(dict));
}

std::optional<JsonDict> JsonDeserializeToDict(std::string_view text) {
  try {
    boost::json::value value = engine::ParseJson(text);
    if (value.is_object()) return std::move(value.get_object());
  } catch (const engine::JsonError&) {
  }
  // Reached by damaged text and by valid JSON of another kind, such as an array.
  return std::nullopt;
}

std::string ConvCustomJson(std::string_view text) {
  const std::string plain = WithoutComments(text);
  std::string json;
  for (size_t at = 0; at < plain.size(); ++at) {
    if (plain[at] == ',') {
      size_t next = at + 1;
      while (next < plain.size() && (IsBlank(plain[next]) || plain[next] == '|')) ++next;
      // At least one blank or "|" must follow the comma: "[1, ]" becomes "[1]", while "[1,]"
      // stays. Jumping to the bracket drops what lay between.
      const bool is_last = next > at + 1 && next < plain.size() && (plain[next] == ']' || plain[next] == '}');
      if (is_last) at = next;
    }
    json += plain[at];
  }
  return json;
}

std::string ReadCustomJson(const std::string& path) {
  auto text = platform::Storage::ReadFile(path);
  if (!text) throw std::runtime_error(path + " can't be read");
  return *std::move(text);
}

}  // namespace tovrik::Util
