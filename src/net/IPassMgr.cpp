/*
 * Tells from the present time in Japan whether a pass still runs, whether it can be used today and
 * how long it lasts. IPassMgr keeps the passes by id, fills them from pushed JSON and hands them
 * out as shared pointers.
 */
#include "src/net/IPassMgr.h"

#include "src/core/FilledText.h"
#include "src/core/Localization.h"
#include "src/core/ProjectDefine.h"
#include "src/core/util/TimeUtil.h"

namespace tovrik {

bool IPass::IsValid() const {
  return TimeUtil::GetNowInJapan() < limit_date;
}

bool IPass::IsAvailable() const {
  // Shifts the time back before cutting it to a day, so the app's day starts that many hours after
  // midnight. Were it 4 hours, a use at 03:00 would count for the day before.
  const auto day = [](const JapanTime& time) {
    return std::chrono::floor<std::chrono::days>(time.InJapan().GetPoint() -
                                                 std::chrono::hours(ProjectDefine::OVER_NEXT_DAY_TIME));
  };
  return IsValid() && day(last_use_date) < day(TimeUtil::GetNowInJapan());
}

std::string IPass::GetLimitText() const {
  using namespace std::chrono;
  const DateTime::Duration left = limit_date - TimeUtil::GetNowInJapan();
  if (left < left.zero()) return "";
  const auto text = [](const char* one, const char* several, int64_t count) {
    return count == 1 ? GetTextData(one)->text : FilledText(several, {{"{0}", count}})->text;
  };
  // Units are rounded down: 47 hours left read as one day, 90 minutes as one hour.
  if (left >= days(1)) return text("1日", "{0}日", floor<days>(left).count());
  if (left >= hours(1)) return text("1時間", "{0}時間", floor<hours>(left).count());
  if (left >= minutes(1)) return FilledText("{0}分", {{"{0}", floor<minutes>(left).count()}})->text;
  return GetTextData("1分未満")->text;
}

void IPassMgr::Update(std::string_view text) {
  // A known id gets a new object, so a pointer from an earlier GetPass keeps showing the old
  // record.
  for (auto& pass : engine::FromJson<std::vector<IPass>>(text))
    _dict.insert_or_assign(pass.pass_id, std::make_shared<IPass>(pass));
}

std::shared_ptr<IPass> IPassMgr::GetPass(IPass::PassId pass_id) const {
  const auto found = _dict.find(pass_id);
  return found == _dict.end() ? nullptr : found->second;
}

}  // namespace tovrik
