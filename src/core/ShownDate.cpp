/*
 * Turns a date in Japan time into the device's time and the language's format; a text is parsed
 * first and then goes the same way.
 */
#include "src/core/ShownDate.h"

#include "src/core/Localization.h"
#include "src/core/util/TimeUtil.h"

namespace tovrik {

std::string ShownDate(const JapanTime& date) {
  return TimeUtil::ToDeviceTime(date).Format(GetTextData("date_time_format_string_text")->text);
}

std::string ShownDate(const std::string& date) {
  try {
    return ShownDate(JapanTime(DateTime::Parse(date)));
  } catch (const std::invalid_argument&) {
    return date;
  }
}

}  // namespace tovrik
