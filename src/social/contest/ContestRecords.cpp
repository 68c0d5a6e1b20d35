/*
 * Helpers for contest screens: a count of begun phases, filled-in texts, and pictures loaded by
 * contest id. Both picture loaders go through LoadPicture and differ only in the kind they pass.
 * Their result may be null, which SetPicture takes by switching the image off.
 */
#include "src/social/contest/ContestRecords.h"

#include "engine/ui/Image.h"
#include "src/content/ABMgr.h"
#include "src/content/MDataMgr.h"
#include "src/core/FilledText.h"
#include "src/core/ShownDate.h"
#include "src/core/VekPath.h"
#include "src/core/util/TimeUtil.h"
#include "src/core/util/UtilText.h"

namespace tovrik::AppSNS::Contest {

std::pair<int, int> RewardData::GetRankRange() const {
  // For "2-10", stoi stops at the dash and gives 2, and the part after the dash gives 10. Without
  // a dash, find returns npos and npos + 1 wraps to 0, so "1" gives {1, 1}. Text that doesn't
  // begin with a number makes stoi throw.
  return {std::stoi(rank), std::stoi(rank.substr(rank.find('-') + 1))};
}

std::string Cache::GetCacheDirectoryPath() {
  return VekPath::GetTemporaryDirPath() + "/contest";
}

std::string Cache::GetImageCachePath(const std::string& contest_image_url) {
  return GetCacheDirectoryPath() + "/" + contest_image_url;
}

// A contest with three of its seven times behind it adds 3; a time equal to now counts as begun.
int BegunPhases() {
  const JapanTime now = TimeUtil::GetNowInJapan();
  int begun = 0;
  for (const MContestPtr& contest : MDataMgr::Instance().GetMContestHolder().GetAllDataList())
    for (const JapanTime& start :
         {contest->yokoku_start_time, contest->join_start_time, contest->join_end_time,
          contest->second_period_start_time, contest->second_period_end_time, contest->result_start_time,
          contest->result_end_time})
      if (start <= now) ++begun;
  return begun;
}

std::string RankText(int rank, const char* key) {
  return FilledText(key, {{"{0}", rank > 0 ? std::to_string(rank) : "-"}})->text;
}

std::string DateText(const char* key, const JapanTime& date) {
  return FilledText(key, {{"#DATE#", ShownDate(date)}})->text;
}

void SetPicture(Image& image, std::shared_ptr<Sprite> sprite) {
  // Has to come before the move below, which leaves sprite null.
  image.SetEnabled(sprite != nullptr);
  image.SetSprite(std::move(sprite));
}

namespace {

// Takes kind by value, so the coroutine has its own copy while it is suspended.
TaskOf<std::shared_ptr<Sprite>> LoadPicture(std::string kind, int contest_id) {
  const std::string name = kind + "_" + Util::Digits(contest_id, 6);
  // Being a local of the coroutine, the claim lasts over the wait and until the sprite has been
  // taken out.
  const ABMgr::Claim bundle(VekPath::GetABDataPath(kind + "/" + name));
  co_await bundle->WaitLoad();
  co_return bundle->LoadAsset<Sprite>(name);
}

}  // namespace

TaskOf<std::shared_ptr<Sprite>> LoadTopImage(int contest_id) {
  return LoadPicture("contest_top_image", contest_id);
}

TaskOf<std::shared_ptr<Sprite>> LoadBanner(int contest_id) {
  return LoadPicture("contest_banner", contest_id);
}

}  // namespace tovrik::AppSNS::Contest
