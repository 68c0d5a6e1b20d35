/*
 * Bounds the work a web page can cause, at three places: its raw text, its tree of elements and
 * the attributes of its table cells. The two checks answer yes or no and change nothing, while the
 * cell replaces a value that is too large as it is set. The text is scanned for tags without
 * building a tree.
 */
#include "platform/WebPageLimits.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <set>
#include <string>
#include <vector>

namespace platform {

namespace {

constexpr int MOST_LEVELS = 256;
constexpr int MOST_TAGS = 50'000;
constexpr int64_t MOST_STEPS = 1'000'000;  // a part of a second
constexpr int MOST_COLUMNS = 1000;

std::string FirstWord(std::string_view text) {
  std::string word;
  for (const unsigned char sign : text.substr(0, 16)) {
    if (std::isalnum(sign) == 0) break;
    word += static_cast<char>(std::tolower(sign));
  }
  return word;
}

int64_t TimesLaidOut(const litehtml::element& element) {
  const litehtml::style_display display = element.get_display();
  if (display == litehtml::display_table || display == litehtml::display_inline_table) return 4;
  return display == litehtml::display_inline_block || element.get_float() != litehtml::float_none ? 2 : 1;
}

}  // namespace

bool CanBeRead(std::string_view html) {
  // They need no end, and never stand directly in each other.
  static const std::set<std::string> SIDE_BY_SIDE = {
      "area",  "base",  "br",    "col",  "colgroup", "dd",     "dt",    "embed", "hr", "img",
      "input", "li",    "link",  "meta", "p",        "rp",     "rt",    "td",    "th", "source",
      "tbody", "tfoot", "thead", "tr",   "optgroup", "option", "track", "wbr"};
  int level = 0, tags = 0;
  for (size_t at = html.find('<'); at != html.npos; at = html.find('<', at + 1)) {
    const bool is_end = html.substr(at + 1).starts_with('/');
    const std::string name = FirstWord(html.substr(at + (is_end ? 2 : 1)));
    if (name.empty()) continue;
    // Stray end tags stop at level 0, so they give no credit to start tags that follow. As the
    // names above are left out, 1000 unclosed li in a list stay at the level of their ul.
    if (!SIDE_BY_SIDE.contains(name)) level = std::max(level + (is_end ? -1 : 1), 0);
    if (level > MOST_LEVELS || ++tags > MOST_TAGS) return false;
  }
  return true;
}

bool CanBeLaidOut(const litehtml::element::ptr& root) {
  int64_t steps = 0;
  std::vector<std::pair<litehtml::element::ptr, int64_t>> left{{root, 1}};
  while (!left.empty()) {
    const auto [element, times_around] = left.back();
    left.pop_back();
    if (!element) continue;
    // The factors multiply on the way down: plain text directly in a table within a table counts 4
    // * 4 = 16 times.
    const int64_t times = times_around * TimesLaidOut(*element);
    steps += times;
    // Ending here bounds the walk itself too, and keeps the products far from overflow.
    if (steps > MOST_STEPS) return false;
    for (size_t i = 0; i < element->get_children_count(); ++i)
      left.emplace_back(element->get_child(static_cast<int>(i)), times);
  }
  return true;
}

void TableCell::set_attr(const char* name, const char* value) {
  const bool is_span = std::string_view(name).ends_with("span");
  // Row spans are held to the same bound: 1000 stays, 1001 becomes 1.
  const bool is_too_wide = is_span && value != nullptr && std::atoll(value) > MOST_COLUMNS;
  el_td::set_attr(name, is_too_wide ? "1" : value);
}

}  // namespace platform
