// Reactions as users see them.
#pragma once

#include "engine/assets/Resources.h"
#include "src/content/MDataMgr.h"
#include "src/content/SocialTables.h"

namespace tovrik::AppSNS {

// Empty and none for an id without a row, such as -1.
inline std::string ReactionText(int reaction_text_id) {
  const auto row = MDataMgr::Instance().GetMAppSNSReactionTextHolder().GetData(reaction_text_id);
  return row ? MDataMgr::Instance().GetTextString(row->m_text_id) : "";
}
inline std::shared_ptr<Sprite> ReactionIcon(int reaction_icon_id) {
  const auto row = MDataMgr::Instance().GetMAppSNSReactionIconHolder().GetData(reaction_icon_id);
  return row && !row->icon_name.empty() ? Resources::Load<Sprite>("UI/_ImgEmo/" + row->icon_name) : nullptr;
}

}  // namespace tovrik::AppSNS
