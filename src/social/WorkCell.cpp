/*
 * Fills a cell with one work, telling a post from a contest entry by whether the record casts to
 * AppSNSData; both functions switch their marks on and off alike, so a cell can be used again for
 * another work.
 */
#include "src/social/WorkCell.h"

#include "engine/core/Project.h"
#include "engine/ui/Image.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilText.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::AppSNS {

void ShowWork(SceneObject& cell, const AppSNSDataSuperClass& work, AppSNSResourceManager& media) {
  const auto picture = media.GetThumbnailSpriteAndRequestLoad(work, false);
  const Ref<Image> image = cell.Get<Image>();
  image->SetSprite(picture);
  // Set in both cases, or the placeholder's colour would stay on the thumbnail that a later call
  // finds.
  image->SetColor(picture ? Color() : *Project::FindColor("sunken"));
  const auto* post = dynamic_cast<const AppSNSData*>(&work);
  Util::SetActive_ObjPath(cell, "WarningIcon", work.is_mute);
  Util::SetActive_ObjPath(cell, "MovieIcon", post && post->is_movie);
  Util::SetActive_ObjPath(cell, "Contest", !post);
}

void ShowNices(SceneObject& cell, const AppSNSDataSuperClass& work) {
  const auto* post = dynamic_cast<const AppSNSData*>(&work);
  const bool is_own = work.user_id == UserData::Instance().IDataMgr().IUser().user_id;
  Util::SetActive_ObjPath(cell, "action", post && !is_own);
  Util::SetActive_ObjPath(cell, "actionInvalid", post && is_own);
  // Both objects are hidden for a contest entry by now, so its count needs no text.
  if (!post) return;
  const std::string count = Util::WithSeparators(post->action_num);
  Util::SetUIText(cell, "action/_actionNumText", count);
  Util::SetUIText(cell, "actionInvalid/_actionNumText", count);
  Util::SetActive_ObjPath(cell, "action/On", post->action != 0);
}

}  // namespace tovrik::AppSNS
