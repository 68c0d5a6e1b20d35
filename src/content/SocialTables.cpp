/*
 * Puts the rows of the social tables in order as they are loaded, and answers questions of level
 * and time from them. The Prepare methods work on the raw rows, and the lookups read what the
 * tables then hold. The contest lookups take the time as an argument, so they can be asked about a
 * moment other than now.
 */
#include "src/content/SocialTables.h"

#include "src/content/MDataMgr.h"
#include "src/content/MTableRows.h"
#include "src/core/util/TimeUtil.h"

namespace tovrik {

TABLE_ROWS(MHonor)
TABLE_ROWS(MIndividualNotice)
TABLE_ROWS(MUserLvExp)
TABLE_ROWS(MContest)
TABLE_ROWS(AppSNS::MReactionText)
TABLE_ROWS(AppSNS::MReactionIcon)

void MHonorHolder::Prepare(std::vector<MHonor>& rows) const {
  // The clock is read once, so all rows are measured against one moment; an honor released at
  // exactly that moment stays.
  std::erase_if(rows,
                [now = TimeUtil::GetNowInJapan()](const MHonor& row) { return row.release_date > now; });
  std::ranges::stable_sort(rows, {}, &MHonor::sort);
}

void MAppSNSReactionTextHolder::Prepare(std::vector<AppSNS::MReactionText>& rows) const {
  std::ranges::stable_sort(rows, {}, &AppSNS::MReactionText::m_text_id);
}

void MAppSNSReactionIconHolder::Prepare(std::vector<AppSNS::MReactionIcon>& rows) const {
  std::ranges::stable_sort(rows, {}, &AppSNS::MReactionIcon::reaction_icon_id);
}

MUserLvExpHolder::RowPtr MUserLvExpHolder::GetMUserLvExp_fromExp(int exp) const {
  // Level 1 is the answer when even the first row asks for more. The loop stops at the first
  // threshold above exp, so rows must come in rising order of it: with 0, 100 and 250, an exp of
  // 120 gives the second row.
  RowPtr reached = Find(1);
  for (const RowPtr& row : GetList()) {
    if (row->exp > exp) break;
    reached = row;
  }
  return reached;
}

float MUserLvExpHolder::GetProgress(int level, int exp) const {
  const RowPtr now = Find(level), next = Find(level + 1);
  // Equal or falling thresholds count as a full level too, which keeps zero out of the division
  // below.
  if (!now || !next || next->exp <= now->exp) return 1;
  return std::clamp(static_cast<float>(exp - now->exp) / static_cast<float>(next->exp - now->exp), 0.0f,
                    1.0f);
}

// ---- Contests ---------------------------------------------------------------------------------

std::shared_ptr<const MContest> MContest::GetSceneDefualtContestData() {
  return MDataMgr::Instance().GetMContestHolder().GetActiveData(TimeUtil::GetNowInJapan());
}

MContestHolder::RowPtr MContestHolder::GetActiveData(const JapanTime& time) const {
  // The end is exclusive: at result_end_time itself the contest is no longer active, and
  // GetLastData already counts it as over.
  return FindWhere(
      [&](const Row& row) { return row.yokoku_start_time <= time && time < row.result_end_time; });
}

MContestHolder::List MContestHolder::GetOpenContestList(const JapanTime& time) const {
  return FindAllWhere([&](const Row& row) { return row.yokoku_start_time <= time; });
}

MContestHolder::RowPtr MContestHolder::GetLastData(const JapanTime& time) const {
  const List ended = FindAllWhere([&](const Row& row) { return row.result_end_time <= time; });
  const auto last =
      std::ranges::max_element(ended, {}, [](const RowPtr& row) { return row->result_end_time; });
  return last == ended.end() ? nullptr : *last;
}

}  // namespace tovrik
