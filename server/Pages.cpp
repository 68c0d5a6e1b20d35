/*
 * Picks a language for a visitor and builds HTML from files that are read from disk at each call.
 * Filled swaps the marks in a part for values, then FrameText runs Filled over "frame.html" to set
 * the part into it. What Filled puts in isn't searched again, so a "{{" within a framed part stays
 * as it is.
 */
#include "server/Pages.h"

#include <fstream>
#include <map>
#include <regex>
#include <sstream>

#include "shared/Languages.h"

namespace server {

namespace {

// Regions don't matter: "zh" and "zh-HK" read "zh-TW" sooner than anything else.
const char* Find(const std::string& wanted) {
  for (const tovrik::SpokenLanguage& language : tovrik::LANGUAGES)
    if (wanted.substr(0, 2) == std::string(language.code, 2)) return language.code;
  return nullptr;
}

// Gives "" if either mark is missing. The search for the end begins at the start mark itself, so
// the end mustn't occur within it.
std::string Between(const std::string& text, const std::string& start, const std::string& end) {
  const size_t from = text.find(start);
  const size_t to = from == text.npos ? from : text.find(end, from);
  return to == text.npos ? "" : text.substr(from + start.size(), to - from - start.size());
}

// Puts a value in the place of each "{{name}}".
template <class ValueOf>
std::string Filled(const std::string& text, const ValueOf& value_of) {
  std::string filled;
  size_t done = 0;
  for (size_t start; (start = text.find("{{", done)) != text.npos;) {
    const size_t end = text.find("}}", start);
    if (end == text.npos) break;
    // With "a{{x}}b", start is 1 and end 4: "a" and the value of "x" are added, and done becomes
    // 6, at "b".
    filled += text.substr(done, start - done) + value_of(text.substr(start + 2, end - start - 2));
    done = end + 2;
  }
  return filled + text.substr(done);
}

// A file that can't be opened reads as empty text, by which ReadNewsPage knows that a page is
// missing.
std::string Shared(const std::string& name) {
  std::ostringstream text;
  text << std::ifstream(SERVER_FOLDER "/pages/" + name).rdbuf();
  return text.str();
}

}  // namespace

std::string LanguageOf(const Request& request) {
  if (const char* language = Find(request.Parameter("language"))) return language;
  const std::string preferred = request.Header("accept-language");  // "pt-BR,de;q=0.8"
  std::istringstream list(preferred);
  // Entries count in the order in which they stand; weights such as "q=0.8" aren't read.
  for (std::string entry; std::getline(list >> std::ws, entry, ',');)
    if (const char* language = Find(entry)) return language;
  return preferred.empty() ? "ja" : "en";
}

std::string LanguageOf(const std::string& wanted) {
  const char* language = Find(wanted);
  return language != nullptr ? language : "ja";
}

std::string NewsPictureUrl(const std::string& name, const std::string& address) {
  return address + "/media/posts/news_" + name + ".jpg";
}

NewsPage ReadNewsPage(const std::string& name, const std::string& language, const std::string& address,
                      const std::string& subject) {
  const std::string part =
      Filled(Shared(language + "/news/" + name + ".html"), [&](const std::string&) { return subject; });
  if (part.empty()) throw std::runtime_error("there is no page for the notice " + name);
  const std::string end = "</h1>";
  const std::string picture = "<p><img src=\"" + NewsPictureUrl(name, address) + "\"></p>";
  // The heading is cut off since the title goes out on its own. Framing comes before the links are
  // completed, so those of the frame get the address too.
  const std::string page = FrameText(picture + part.substr(part.find(end) + end.size()), language);
  return {Between(part, "<h1>", end),
          std::regex_replace(page, std::regex("href=\"/"), "href=\"" + address + "/")};
}

std::string EscapedHtml(const std::string& text) {
  std::string escaped;
  for (const char letter : text) {
    if (std::string_view("&<>\"'").find(letter) == std::string_view::npos)
      escaped += letter;
    else
      escaped += "&#" + std::to_string(static_cast<int>(letter)) + ";";
  }
  return escaped;
}

bool IsAppAddress(const std::string& address) {
  // The whole text must match, with nothing behind the last slash, so a query can be appended
  // directly.
  return std::regex_match(address, std::regex("http://127\\.0\\.0\\.1:\\d+/"));
}

std::string FramePage(const std::string& part, const std::string& language, const Request& request,
                      const std::string& state) {
  std::map<std::string, std::string> form = request.Form();
  const std::string content = Filled(part, [&](const std::string& name) {
    // Shared pieces go in as the HTML they are; what the request says is escaped, the form ahead
    // of the address.
    if (name.ends_with(".html")) return Shared(name);
    return EscapedHtml(form.contains(name) ? form[name] : request.Parameter(name));
  });
  return FrameText(content, language, state);
}

std::string FrameText(const std::string& part, const std::string& language, const std::string& state) {
  return Filled(Shared("frame.html"), [&](const std::string& name) {
    if (name == "language") return language;
    if (name == "title") return Between(part, "<h1>", "</h1>");
    return name == "state" ? state : part;
  });
}

}  // namespace server
