// What one page tells the next: "KEY=value,KEY=value". Servers and documents write it by hand; in code, each
// page has a record of what it can be told, whose fields are the keys:
//
//   struct Params {
//     std::optional<int> SELECT_SHOP_ITEM_ID;
//     BOOST_DESCRIBE_CLASS(Params, (), (SELECT_SHOP_ITEM_ID), (), ())
//   };
//   VekApp::Instance().LoadScene("shop", ParamsStr::Write(ShopPage::Params{.SELECT_SHOP_ITEM_ID = 3001}));
//
// The page reads it with PageBase::GetParams. Fields are std::optional: a text, a number, true or false (1 or
// 0), or an enumeration (by name if it's described).
#pragma once

#include "engine/data/Fields.h"

#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace tovrik {

class ParamsStr {
 public:
  ParamsStr() = default;
  // Throws for a key that comes twice.
  explicit ParamsStr(std::string_view text, char pair_separator = ',', char value_separator = '=');

  // A free text, such as a name that a user gave or a whole parameter text for a later page, so that it can
  // stand as a value. Reading undoes it.
  static std::string Escape(std::string_view value);

  template <class Record>
  static std::string Write(const Record& record);
  // What can't be read as its field is missing.
  template <class Record>
  Record Read() const;

  void AddParams(const std::vector<std::string>& pairs, char value_separator);
  std::string GetParamString(const std::string& key, const std::string& missing = "") const;
  bool ContainsKey(const std::string& key) const;
  // Keys that nobody has asked for: where they come from, somebody has mistaken them.
  const std::set<std::string>& Ignored() const { return _ignored; }

  // ---- No screen calls these ----
  // 0 for a value that is no number.
  int GetParamInt(const std::string& key, int missing = 0) const;
  void Clear();

 private:
  static void Add(std::string& text, const char* key, std::string_view value);
  std::optional<int> FindNumber(const std::string& key) const;

  std::map<std::string, std::string> _param_dic;
  mutable std::set<std::string> _ignored;
};

template <class Record>
std::string ParamsStr::Write(const Record& record) {
  std::string text;
  engine::ForEachField<Record>([&](const char* key, auto field) {
    const auto& value = record.*field;
    if (!value) return;
    using Value = std::remove_cvref_t<decltype(*value)>;
    if constexpr (std::is_same_v<Value, std::string>) {
      Add(text, key, *value);
    } else {
      const char* name = nullptr;
      if constexpr (boost::describe::has_describe_enumerators<Value>::value)
        name = boost::describe::enum_to_string(*value, nullptr);
      Add(text, key, name != nullptr ? name : std::to_string(static_cast<int>(*value)));
    }
  });
  return text;
}

template <class Record>
Record ParamsStr::Read() const {
  Record record;
  engine::ForEachField<Record>([&](const char* key, auto field) {
    auto& value = record.*field;
    using Value = std::remove_cvref_t<decltype(*value)>;
    if (!ContainsKey(key)) return;
    if constexpr (std::is_same_v<Value, std::string>) {
      value = GetParamString(key);
    } else {
      if constexpr (boost::describe::has_describe_enumerators<Value>::value)
        if (Value named{}; boost::describe::enum_from_string(GetParamString(key).c_str(), named))
          value = named;
      if (const std::optional<int> number = FindNumber(key)) value = static_cast<Value>(*number);
    }
  });
  return record;
}

}  // namespace tovrik
