// Records and loose dictionaries as JSON.
#pragma once

#include "engine/data/Json.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace tovrik::Util {

// For files.
template <class T>
std::string JsonSerializeObject(const T& record) {
  return engine::ToJson(record);
}
// For requests.
template <class T>
std::string JsonSerializeObject_WebApi(const T& record) {
  return engine::ToJson(record, engine::JsonStyle::Compact);
}
// None for an empty text; throws JsonError for a damaged one.
template <class T>
std::shared_ptr<T> JsonDeserialize(std::string_view text) {
  std::shared_ptr<T> record;
  if (!text.empty()) engine::ReadValue(record, engine::ParseJson(text));
  return record;
}

// Keys stay in the order in which they were added: dict["name"] = "x"; dict["count"] = 1.
using JsonDict = boost::json::object;
std::string JsonSerialize(const JsonDict& dict);
// None when the text is no JSON object.
std::optional<JsonDict> JsonDeserializeToDict(std::string_view text);

// ---- No screen calls these ----
// Copies the described fields that the class itself declares, not those of its bases.
template <class T>
void CopyMember(T* destination, const T* source) {
  if (destination == nullptr || source == nullptr) return;
  using Members = boost::describe::describe_members<T, boost::describe::mod_any_access>;
  boost::mp11::mp_for_each<Members>(
      [&](auto member) { destination->*member.pointer = source->*member.pointer; });
}

// Relaxed JSON, as people write it, may have lines of comment that begin with "#", and commas at the end of
// lines before a closing bracket.
std::string ConvCustomJson(std::string_view text);
std::string ReadCustomJson(const std::string& path);  // throws std::runtime_error when it can't be read
template <class T>
std::shared_ptr<T> LoadCustomJson(const std::string& path) {
  return JsonDeserialize<T>(ConvCustomJson(ReadCustomJson(path)));
}

}  // namespace tovrik::Util
