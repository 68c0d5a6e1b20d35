// What the screens of the photo contests share.
#pragma once

#include "engine/graphics/Texture.h"
#include "src/content/SocialTables.h"
#include "src/core/Basics.h"
#include "src/net/WebApi_AppSNS.h"
#include "src/net/apimgr/ResponseItemData.h"

namespace engine {
class Image;
}

namespace tovrik::AppSNS::Contest {

using MContestPtr = std::shared_ptr<const MContest>;
using JoinInfo = WebApi_GetContestJoinInfo::Response;  // how far the contest is, and the user in it

// The contest that a screen shows.
struct ContestInfo {
  std::shared_ptr<const tovrik::MContest> MContest;  // none: no contest is on
  std::shared_ptr<JoinInfo> _response;
  std::shared_ptr<Sprite> _topImage;
  bool IsEndLoadTopImage = false;  // also when there is none
  // For callers to come.
  int TotalVote = 0;
  int LeftVote = 0;

  void Release() { *this = {}; }
};

// A block in the list of rewards; also an element of MContest::last_reward_json.
struct RewardData {
  int list_title_id = 0;
  std::string rank;  // from - to, as "2-10"
  std::vector<RewardItemData> reward_list;
  bool isMissionClear = false;  // the user has got it already

  // ---- No screen calls these ----
  std::pair<int, int> GetRankRange() const;

  BOOST_DESCRIBE_CLASS(RewardData, (), (list_title_id, rank, reward_list), (), ())
};

// A photo that is to enter a contest, with a comment.
struct PostData {
  std::string _imageFilePath;
  std::string _metaData;  // its side record as JSON
  std::string _comment;
  std::string _originalFileName;  // without extension
  bool _isChangeImage = false;    // else only the comment is new
};

// Where pictures of contests may be kept for the length of a run.
struct Cache {
  // ---- No screen calls these ----
  static std::string GetCacheDirectoryPath();
  static std::string GetImageCachePath(const std::string& contest_image_url);
};

// How many phases all contests have begun so far. Once it grows, what the server has told is out of date.
int BegunPhases();

// ---- Texts ------------------------------------------------------------------------------------

// Of the user; "-位" for none. What stands below a caption has "own_rank".
std::string RankText(int rank, const char* key = "{0}位");
// The text of the key, with the date where it says "#DATE#".
std::string DateText(const char* key, const JapanTime& date);

// ---- Pictures ---------------------------------------------------------------------------------

// Without a sprite an image would be a white box.
void SetPicture(Image& image, std::shared_ptr<Sprite> sprite);
// Downloaded; none for what isn't there.
TaskOf<std::shared_ptr<Sprite>> LoadTopImage(int contest_id);
TaskOf<std::shared_ptr<Sprite>> LoadBanner(int contest_id);

}  // namespace tovrik::AppSNS::Contest
