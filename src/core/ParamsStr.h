// What one page tells the next: "KEY=value,KEY=value".
#pragma once

#include <map>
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

  void AddParams(const std::vector<std::string>& pairs, char value_separator);
  std::string GetParamString(const std::string& key, const std::string& missing = "") const;
  // 0 for a value that is no number.
  int GetParamInt(const std::string& key, int missing = 0) const;
  bool ContainsKey(const std::string& key) const { return _param_dic.contains(key); }
  void Clear() { _param_dic.clear(); }

 private:
  std::map<std::string, std::string> _param_dic;
};

}  // namespace tovrik
