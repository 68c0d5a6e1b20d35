#include "src/social/uncalled/SNSHashTag.h"

#include "engine/text/Unicode.h"

#include <algorithm>
#include <cstddef>

namespace tovrik::SNSHashTag {

namespace {

using Text = std::u16string_view;

constexpr int MAX_TAGS = 1001;  // what follows them isn't shown
constexpr char16_t WIDE_SIGN = u'＃';

bool IsSpace(char16_t unit) {
  constexpr Text OTHERS = u" \u0085\u00a0\u1680\u2028\u2029\u202f\u205f\u3000";
  return (unit >= u'\t' && unit <= u'\r') || (unit >= u'\u2000' && unit <= u'\u200a') ||
         OTHERS.find(unit) != Text::npos;
}

bool IsSign(char16_t unit) {
  return unit == u'#' || unit == WIDE_SIGN;
}

Text Trimmed(Text text) {
  const auto is_no_space = [](char16_t unit) { return !IsSpace(unit); };
  const auto first = std::ranges::find_if(text, is_no_space);
  const auto last = std::find_if(text.rbegin(), std::make_reverse_iterator(first), is_no_space).base();
  return {first, last};
}

// A word from its first sign on, with the space behind it. Tags that are written together are one.
struct Run {
  size_t start = Text::npos;
  size_t end = 0;
};

Run FindRun(Text text) {
  size_t start = 0;
  while ((start = static_cast<size_t>(
              std::find_if(text.begin() + static_cast<ptrdiff_t>(start), text.end(), IsSign) -
              text.begin())) < text.size()) {
    const size_t end = static_cast<size_t>(
        std::find_if(text.begin() + static_cast<ptrdiff_t>(start), text.end(), IsSpace) - text.begin());
    if (end == start + 1) {  // a sign alone
      start = end;
      continue;
    }
    if (end < text.size()) return {start, end + 1};
    // Nothing ends it but the text does. A full-width sign counts there only in company of a usual one.
    return text.find(u'#') != Text::npos ? Run{start, end} : Run{};
  }
  return {};
}

// What stands for one run.
std::u16string Links(Text run) {
  std::u16string links;
  while (!run.empty()) {
    const auto sign = std::ranges::find_if(run, IsSign);
    const Text tag = Trimmed({run.begin(), sign});
    const Text id = tag.substr(0, tag.find_first_of(u"<>"));  // a bracket would end the link's own tag
    if (!tag.empty())
      links.append(u"<color=#ff00ff><link=\"")
          .append(id)
          .append(u"\">#")
          .append(tag)
          .append(u" </link></color>");
    run = sign == run.end() ? Text() : Text(sign + 1, run.end());
  }
  return links;
}

}  // namespace

std::string MakeTweetLinkText(std::string_view text) {
  const std::u16string whole = engine::ToUtf16(text);
  std::u16string result;
  Text rest = whole;
  for (int i = 0; i < MAX_TAGS; ++i) {
    const Run run = FindRun(rest);
    if (run.start == Text::npos) {
      result += rest;
      break;
    }
    result += rest.substr(0, run.start);
    result += Links(rest.substr(run.start, run.end - run.start));
    rest.remove_prefix(run.end);
  }
  return engine::ToUtf8(result);
}

std::string Bare(std::string_view tag) {
  const std::u16string whole = engine::ToUtf16(tag);
  Text bare = Trimmed(whole);
  if (!bare.empty() && IsSign(bare.front())) bare.remove_prefix(1);
  return engine::ToUtf8(Trimmed(bare));
}

}  // namespace tovrik::SNSHashTag
