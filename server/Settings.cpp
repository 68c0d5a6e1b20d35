/*
 * Turns names and texts into the fields of a Settings and back. The fields come from the struct's
 * BOOST_DESCRIBE_STRUCT list, so one that isn't listed there is unknown here. Set finds a field by
 * name and leaves the conversion to the Read overload for its type; GetSetting writes a field out
 * as text again.
 */
#include "server/Settings.h"

#include <boost/json.hpp>
#include <boost/mp11.hpp>
#include <charconv>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace server {

namespace {

namespace json = boost::json;

void Read(const std::string& text, std::string& field) {
  field = text;
}

void Read(const std::string& text, int& field) {
  // from_chars stops at the first character that doesn't fit, so "80a" is refused for its rest; ""
  // and numbers too large for an int come back as a fault.
  const char* end = text.data() + text.size();
  if (const auto [rest, fault] = std::from_chars(text.data(), end, field);
      fault != std::errc() || rest != end)
    throw std::runtime_error("not a number: " + text);
}

template <class Visitor>
void ForEachField(const Visitor& visitor) {
  boost::mp11::mp_for_each<boost::describe::describe_members<Settings, boost::describe::mod_public>>(visitor);
}

void Set(Settings& settings, const std::string& name, const std::string& text) {
  bool is_known = false;
  ForEachField([&](auto field) {
    if (field.name != name) return;
    Read(text, settings.*field.pointer);
    is_known = true;
  });
  if (!is_known) throw std::runtime_error("unknown setting: " + name);
}

void ReadFile(Settings& settings, const std::string& path) {
  std::ifstream file(path);
  if (!file) return;
  std::stringstream text;
  text << file.rdbuf();
  const json::object members = json::parse(text.str()).as_object();
  // Set takes text, so 8780 and "8780" in the file mean the same.
  for (const auto& [name, value] : members)
    Set(settings, name, value.is_string() ? std::string(value.get_string()) : json::serialize(value));
}

}  // namespace

Settings ReadSettings(const std::vector<std::string>& arguments) {
  Settings settings;
  const auto read_arguments = [&] {
    for (const std::string& argument : arguments) {
      const size_t equals = argument.find('=');
      if (!argument.starts_with("--") || equals == std::string::npos)
        throw std::runtime_error("expected --name=value, not " + argument);
      // "--port=80" has its "=" at 6, so the name is the 4 characters from 2 on. A further "="
      // belongs to the value.
      Set(settings, argument.substr(2, equals - 2), argument.substr(equals + 1));
    }
  };
  read_arguments();  // names the data folder
  if (!settings.data.empty()) ReadFile(settings, settings.data + "/settings.json");
  // Again, since the file has overwritten what both of them name.
  read_arguments();
  return settings;
}

std::optional<std::string> GetSetting(const Settings& settings, const std::string& name) {
  std::optional<std::string> text;
  ForEachField([&](auto field) {
    if (field.name == name) text = (std::ostringstream() << settings.*field.pointer).str();
  });
  return text;
}

std::string DescribeSettings() {
  std::string text;
  ForEachField([&](auto field) {
    const std::string name = field.name;
    // Prints the defaults of a fresh Settings, not the values in use.
    const bool is_secret =
        name == "token_salt" || name == "text_password" || name == "content_key" || name == "twitter_secret";
    text += "  --" + name + "=" + (is_secret ? "..." : *GetSetting(Settings(), name)) + "\n";
  });
  return text;
}

}  // namespace server
