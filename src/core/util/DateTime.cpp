/*
 * Writes and reads dates by letter patterns and carries them to and from JSON. Format and the
 * Parse with a pattern both cut the pattern into runs of equal letters with NextPart and reach the
 * numbers through Fields. The Parse without one first brings the text to a common form, then tries
 * three patterns. Text that doesn't fit ends in std::invalid_argument, which the JSON reader turns
 * into a JsonError.
 */
#include "src/core/util/DateTime.h"

#include <charconv>
#include <stdexcept>

namespace tovrik {

namespace chr = std::chrono;

namespace {

struct Part {
  char letter;
  size_t width;
};

// The next run of equal pattern letters.
Part NextPart(std::string_view pattern, size_t at) {
  size_t end = at;
  while (end < pattern.size() && pattern[end] == pattern[at]) ++end;
  return {pattern[at], end - at};
}

bool IsField(char letter) {
  return std::string_view("yMdHhmsf").find(letter) != std::string_view::npos;
}

[[noreturn]] void ThrowNoDate(std::string_view text) {
  throw std::invalid_argument("\"" + std::string(text) + "\" is no date of the expected form");
}

// The defaults stand for what a pattern leaves out: a date alone means midnight.
struct Fields {
  int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, millisecond = 0;
  int& Of(char letter) {
    switch (letter) {
      case 'y':
        return year;
      case 'M':
        return month;
      case 'd':
        return day;
      case 'H':
      case 'h':
        return hour;
      case 'm':
        return minute;
      case 's':
        return second;
      // Meant for 'f', but any unknown letter would land here too, so callers ask IsField first.
      default:
        return millisecond;
    }
  }
};

}  // namespace

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, int millisecond) {
  const chr::year_month_day date{chr::year(year), chr::month(static_cast<unsigned>(month)),
                                 chr::day(static_cast<unsigned>(day))};
  // The calendar check refuses days such as 30 February; this one also refuses second 60.
  const bool is_time = hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
  if (!date.ok() || !is_time) throw std::invalid_argument("there is no such date");
  _point = chr::local_days(date) + chr::hours(hour) + chr::minutes(minute) + chr::seconds(second) +
           chr::milliseconds(millisecond);
}

chr::year_month_day DateTime::Date() const {
  return chr::year_month_day(chr::floor<chr::days>(_point));
}

DateTime::Duration DateTime::TimeOfDay() const {
  // floor goes down to midnight even before 1970, where the count is negative: one hour before
  // 1970 gives 23 hours, not minus one.
  return _point - chr::floor<chr::days>(_point);
}

std::string DateTime::Format(std::string_view pattern) const {
  Fields fields{Year(), Month(), Day(), Hour(), Minute(), Second(), Millisecond()};
  std::string text;
  for (size_t at = 0; at < pattern.size();) {
    if (pattern[at] == '\'') {
      // Without a closing quote the rest of the pattern is taken as it stands.
      const size_t end = std::min(pattern.find('\'', at + 1), pattern.size());
      text += pattern.substr(at + 1, end - at - 1);
      at = end + 1;
      continue;
    }
    const Part part = NextPart(pattern, at);
    at += part.width;
    if (!IsField(part.letter)) {
      text.append(part.width, part.letter);
      continue;
    }
    int value = fields.Of(part.letter);
    if (part.letter == 'y' && part.width == 2) value %= 100;
    // Twelve-hour clock: 0 gives 12, 12 stays 12 and 13 gives 1.
    if (part.letter == 'h') value = (value + 11) % 12 + 1;
    std::string digits = std::to_string(value);
    // A fraction is read from the left, so it is filled to three digits before it is cut: 7 ms is
    // "007", and "ff" gives "00".
    if (part.letter == 'f') {
      digits.insert(0, 3 - digits.size(), '0');
      digits.resize(part.width, '0');
    }
    if (digits.size() < part.width) digits.insert(0, part.width - digits.size(), '0');
    text += digits;
  }
  return text;
}

DateTime DateTime::Parse(std::string_view text, std::string_view pattern) {
  Fields fields;
  size_t read = 0;
  for (size_t at = 0; at < pattern.size();) {
    // Quotes have no special meaning here, unlike in Format: they must stand in the text.
    const Part part = NextPart(pattern, at);
    at += part.width;
    if (!IsField(part.letter)) {
      for (size_t i = 0; i < part.width; ++i)
        if (read >= text.size() || text[read++] != part.letter) ThrowNoDate(text);
      continue;
    }
    // A single letter takes one or two digits, a longer run exactly its width. So "H" reads "9"
    // and "09", while "HH" refuses "9".
    const size_t longest = part.width == 1 ? 2 : part.width;
    size_t end = read;
    while (end < text.size() && end - read < longest && text[end] >= '0' && text[end] <= '9') ++end;
    if (end - read < part.width) ThrowNoDate(text);
    std::from_chars(text.data() + read, text.data() + end, fields.Of(part.letter));
    read = end;
  }
  // Text left over is a failure, which keeps a short pattern from accepting a longer date.
  if (read != text.size()) ThrowNoDate(text);
  // The constructor's error is replaced by one that quotes the text.
  try {
    return DateTime(fields.year, fields.month, fields.day, fields.hour, fields.minute, fields.second,
                    fields.millisecond);
  } catch (const std::invalid_argument&) {
    ThrowNoDate(text);
  }
}

DateTime DateTime::Parse(std::string_view text) {
  while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
  while (!text.empty() && text.back() == ' ') text.remove_suffix(1);
  // "2023-04-01T09:05:07.5+09:00" becomes "2023/04/01 09:05:07" with 500 ms kept aside. Only the
  // first ten characters change their dashes, so that the minus of a zone is still found below.
  std::string plain(text);
  for (size_t i = 0; i < plain.size(); ++i)
    if (plain[i] == '-' && i < 10) plain[i] = '/';
  if (plain.size() > 10 && plain[10] == 'T') plain[10] = ' ';
  // The zone and what is finer than seconds.
  const size_t time = plain.find(':');
  if (time != plain.npos) {
    // Looked for after the first colon only, where a sign can no longer belong to the date.
    const size_t zone = plain.find_first_of("Z+-", time);
    if (zone != plain.npos) plain.resize(zone);
    while (!plain.empty() && plain.back() == ' ') plain.pop_back();
  }
  int millisecond = 0;
  if (const size_t dot = plain.find('.', time == plain.npos ? plain.size() : time); dot != plain.npos) {
    // Digits beyond the third are dropped, not rounded; fewer are filled up, so ".5" means 500.
    std::string fraction = plain.substr(dot + 1, 3);
    if (fraction.empty() || fraction.find_first_not_of("0123456789") != fraction.npos) ThrowNoDate(text);
    fraction.resize(3, '0');
    millisecond = std::stoi(fraction);
    plain.resize(dot);
  }
  // A failed pattern just passes the turn to the next; the error goes out after the last.
  for (const char* pattern : {"yyyy/M/d H:m:s", "yyyy/M/d H:m", "yyyy/M/d"}) try {
      return Parse(plain, pattern) + Duration(millisecond);
    } catch (const std::invalid_argument&) {
    }
  ThrowNoDate(text);
}

}  // namespace tovrik

namespace engine {

void JsonFormat<tovrik::DateTime>::Read(tovrik::DateTime& field, const boost::json::value& value,
                                        const JsonContext&) {
  std::string text;
  if (!value.is_string()) detail::ThrowNot("a date", value);
  ReadValue(text, value);
  try {
    field = tovrik::DateTime::Parse(text);
  } catch (const std::invalid_argument& error) {
    throw JsonError(error.what());
  }
}

void JsonFormat<tovrik::DateTime>::Write(JsonWriter& out, const tovrik::DateTime& value) {
  // The fraction is written only if there is one, so that reading the text back gives the same
  // value. 'T' is no field letter and needs no quotes.
  out.Text(value.Format(value.Millisecond() == 0 ? "yyyy-MM-ddTHH:mm:ss" : "yyyy-MM-ddTHH:mm:ss.fff"));
}

}  // namespace engine
