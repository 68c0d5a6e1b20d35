// Our compiler builds some coroutines wrongly and says nothing. docs/architecture.md tells how to write them
// instead; this reads the sources for those that were written all the same.
#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <optional>
#include <sstream>
#include <string>
#include <utility>
#include <vector>

namespace engine {
namespace {

namespace fs = std::filesystem;

// Line numbers count from 1 and tell where the token begins.
struct Token {
  std::string text;
  size_t line;
};
using Tokens = std::vector<Token>;

bool IsLetter(char letter) {
  // The cast is needed because isalnum takes no negative values, which the bytes of non-ASCII
  // letters can be.
  return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_';
}

// Where the comment or literal ends that starts here; the same place if none does.
size_t EndOfText(const std::string& code, size_t start) {
  // The line break itself stays outside. On a last line without one this is npos, which Read cuts
  // to the length of the code.
  if (code.compare(start, 2, "//") == 0) return code.find('\n', start);
  if (code.compare(start, 2, "/*") == 0) return code.find("*/", start) + 2;
  if (code.compare(start, 2, "R\"") == 0) {
    const size_t open = code.find('(', start);
    // A raw string ends with the delimiter it began with: one opened by R"x( closes at )x",
    // whatever quotes stand in between.
    const std::string close = ")" + code.substr(start + 2, open - start - 2) + "\"";
    return code.find(close, open) + close.size();
  }
  const char quote = code[start];
  if (quote != '"' && quote != '\'') return start;
  // A backslash takes the next character along, so an escaped quote doesn't end the literal.
  size_t end = start + 1;
  while (end < code.size() && code[end] != quote) end += code[end] == '\\' ? 2 : 1;
  return end + 1;
}

// Names, and all else letter by letter but for the two operators; `&&` without a space before it is a
// reference.
Tokens Read(const std::string& code) {
  Tokens tokens;
  size_t line = 1;
  for (size_t start = 0, end = 0; start < code.size(); start = end) {
    // Comments and literals move the end forward without giving a token, so a co_await inside them
    // isn't seen.
    end = std::min(EndOfText(code, start), code.size());
    if (end == start) {
      // In a number such as 700'000 the apostrophe belongs to the number. Otherwise it would open
      // a character literal and swallow the code behind it.
      const bool is_number = std::isdigit(static_cast<unsigned char>(code[start]));
      while (end < code.size() && (IsLetter(code[end]) || (is_number && code[end] == '\''))) ++end;
      const std::string pair = code.substr(start, 2);
      // "a && b" gives one token for the operator, while "auto&& d" gives two single "&", which
      // later count as no branch.
      if (end == start) end += (pair == "&&" || pair == "||") && std::isspace(code[start - 1]) ? 2 : 1;
      if (!std::isspace(code[start])) tokens.push_back({code.substr(start, end - start), line});
    }
    // Counted after the token is stored, and over skipped text too, so that comments of several
    // lines keep the numbers right.
    line += std::count(code.begin() + start, code.begin() + end, '\n');
  }
  return tokens;
}

// Of the bracket that opens there.
size_t FindClose(const Tokens& tokens, size_t open) {
  // All kinds of brackets share one depth, which is enough for code that compiles. Without a
  // closing bracket the result is the number of tokens, so callers must check before using it as
  // an index.
  size_t place = open;
  for (int depth = 0; place < tokens.size(); ++place) {
    const std::string& text = tokens[place].text;
    if (text == "(" || text == "[" || text == "{") ++depth;
    if ((text == ")" || text == "]" || text == "}") && --depth == 0) break;
  }
  return place;
}

bool StartsLambda(const Tokens& tokens, size_t place) {
  const size_t next = FindClose(tokens, place) + 1;
  if (tokens[place].text != "[" || place == 0 || next >= tokens.size()) return false;
  const std::string& before = tokens[place - 1].text;
  // Behind a name, ")" or "]" a square bracket is an index, as in a[0]. "return" and "co_return"
  // look like names but can stand before a lambda.
  const bool is_index =
      (IsLetter(before[0]) && !before.ends_with("return")) || before == ")" || before == "]";
  // This rules out structured bindings: in "auto& [e, f] : d" a colon follows the bracket.
  return !is_index && (tokens[next].text == "(" || tokens[next].text == "{");
}

// What it captures besides references and `this`.
bool HasCopies(const Tokens& tokens, size_t lambda) {
  const size_t end = FindClose(tokens, lambda);
  for (size_t place = lambda + 1; place < end; ++place) {
    // The first token of a capture decides: "&a" is a reference, while "b = a", "=" and "*this"
    // are copies.
    const bool is_first = place == lambda + 1 || tokens[place - 1].text == ",";
    if (is_first && tokens[place].text != "&" && tokens[place].text != "this") return true;
  }
  return false;
}

// Each with its line.
std::vector<std::string> FaultsOf(const std::string& code) {
  // What is known within one open bracket. FaultsOf keeps a stack of these and works on the
  // innermost.
  struct Bracket {
    bool is_condition = false;  // of an `if` or a loop
    bool is_awaited = false;    // stands behind a co_await
    bool has_captures = false;  // the lambda in which it stands
    bool awaits = false;        // the present statement or argument
    bool branches = false;
  };
  const Tokens tokens = Read(code);
  std::vector<std::string> faults;
  // The first entry stands for code outside all brackets and is never popped.
  std::vector<Bracket> open(1);
  std::optional<bool> next_body;  // is still to come: that of a lambda, with captures or without
  for (size_t place = 0; place < tokens.size(); ++place) {
    // The line is taken now, since place moves on to the closing bracket when a lambda is found.
    const auto report = [&, line = tokens[place].line](const char* what) {
      faults.push_back(std::to_string(line) + ": " + what);
    };
    const std::string& text = tokens[place].text;
    // Pushing or popping makes this reference invalid, so open.back() is used after either.
    Bracket& now = open.back();
    if (StartsLambda(tokens, place)) {
      if ((now.awaits || now.is_awaited) && HasCopies(tokens, place))
        report("a lambda in a co_await has copies");
      const size_t close = FindClose(tokens, place);
      // With "[]" the closing bracket follows directly, which means no captures.
      next_body = close > place + 1;
      // Skips the captures, so that their commas don't end the statement around them.
      place = close;
    } else if (text == "{" && next_body) {
      // The body starts afresh: an await outside doesn't count within it, and just the captures
      // are remembered. The parameter list in between leaves next_body waiting.
      open.push_back({.has_captures = *std::exchange(next_body, std::nullopt)});
    } else if (text == "(" || text == "[" || text == "{") {
      const std::string before = place == 0 ? "" : tokens[place - 1].text;
      open.push_back({.is_condition = before == "if" || before == "while" || before == "for",
                      .is_awaited = now.awaits || now.is_awaited,
                      .has_captures = now.has_captures});
    } else if ((text == ")" || text == "]" || text == "}") && open.size() > 1) {
      // An await in parentheses belongs to the statement around them: in "G(co_await F(b)) ? 1 :
      // 2" it meets the "?". It stays inside for the condition of an if or a loop, whose body is a
      // statement of its own, and for braces.
      const bool awaits = now.awaits && !now.is_condition && text != "}";
      open.pop_back();
      open.back().awaits |= awaits;
    } else if (text == ";" || text == ",") {
      now.awaits = now.branches = false;
    } else if (text == "&&" || text == "||" || text == "?") {
      now.branches = true;
    } else if (text == "co_await" || text == "co_return") {
      // A co_return alone makes a coroutine too.
      if (now.has_captures) report("a coroutine is a lambda with captures");
      now.awaits |= text == "co_await";
    }
    if (!open.back().awaits || !open.back().branches) continue;
    report("a co_await stands beside &&, || or ?:");
    // Keeps the tokens that follow from reporting the same co_await again.
    open.back().awaits = false;
  }
  return faults;
}

TEST(CoroutineTraps, AreKnown) {
  // Each code comes with the one fault it must give, or with an empty text if it is fine.
  const std::pair<const char*, const char*> cases[] = {
      {"co_await Until{[this, &a] { return a && [b] { return b; }(); }};", ""},
      {"if (a && b) co_await F(a || b, \"co_await x && y\");  // co_await x && y", ""},
      {"if (co_await F()) a = b && c; auto&& d = co_await F(); for (auto& [e, f] : d) co_await e;", ""},
      {"Run([a] { Run(a); }); G([](int a) -> Task { co_await F(a); }); a[0](co_await F());", ""},
      {"\nco_await Until{[a] { return a; }};", "2: a lambda in a co_await has copies"},
      {"co_await F(1, G([&a, b = a](int) {}));", "1: a lambda in a co_await has copies"},
      {"if (a && !co_await F()) return;", "1: a co_await stands beside &&, || or ?:"},
      {"a = G(co_await F(b)) ? 1 : 2;", "1: a co_await stands beside &&, || or ?:"},
      {"G([&] { if (a) { co_await F(); } });", "1: a coroutine is a lambda with captures"},
  };
  for (const auto& [code, fault] : cases) {
    const std::vector<std::string> faults = FaultsOf(code);
    EXPECT_EQ(faults, *fault == '\0' ? std::vector<std::string>() : std::vector<std::string>{fault}) << code;
  }
}

TEST(CoroutineTraps, AreAvoided) {
  // Counts the files that mention co_await, so that the test can't pass by having read next to
  // nothing.
  size_t files = 0;
  for (const char* const folder :
       {"engine", "platform", "src", "server", "content", "tests", "bench", "tools"})
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
      const fs::path& path = entry.path();
      if (path.extension() != ".cpp" && path.extension() != ".h") continue;
      std::stringstream code;
      code << std::ifstream(path).rdbuf();
      // Spares the other files the slower reading. This very file gets past it, but its examples
      // are literals and so give no tokens.
      if (code.view().find("co_await") == std::string_view::npos) continue;
      ++files;
      // A fault begins with its line number, so the message reads path:line: fault.
      for (const std::string& fault : FaultsOf(code.str())) ADD_FAILURE() << path.string() << ":" << fault;
    }
  EXPECT_GT(files, 100);
}

}  // namespace
}  // namespace engine
