// What unlocking poses and parts with release keys has in common.
#pragma once

#include "src/content/ItemTables.h"
#include "src/core/Common.h"
#include "src/net/apimgr/ResponseItemData.h"

namespace engine {
class RichText;
}

namespace tovrik {

class UseItemInfoView;

// Gets what was unlocked.
using ReleaseAction = std::function<void(const std::vector<ResponseItemData>& items)>;

namespace ReleaseKeys {

using ReleaseItems = MReleaseItemDataModelMgr::List;

// Whether the item shall be unlocked for its keys.
void ShowQuestion(const MReleaseItemDataModel& item, Ref<RichText> label);
// Shows what the items cost together, all paid with the first one's keys. False, with the warning, when the
// user has too few. Without items there is nothing to see.
bool ShowKeys(const ReleaseItems& items, Ref<UseItemInfoView> view, Ref<RichText> warning);
// The action runs once the server has unlocked them.
void Release(const ReleaseItems& items, ReleaseAction end_action);

}  // namespace ReleaseKeys

}  // namespace tovrik
