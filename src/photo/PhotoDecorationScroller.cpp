/*
 * Fills the cells of the template list: the base class does the common part, then the world's
 * name, the mask and the delete button are added from the row.
 */
#include "src/photo/PhotoDecorationScroller.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/content/MDataMgr.h"
#include "src/content/TextTables.h"
#include "src/core/util/UtilObject.h"
#include "src/net/UserData.h"
#include "src/ui/ControlSound.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(PhotoDecorationScroller)

void PhotoDecorationScroller::UpdateItemView(int index, SceneObject& view) {
  Scroller_SelectingActive::UpdateItemView(index, view);
  const auto row = std::static_pointer_cast<PhotoDecorationRow>(GetScrollerData(index));
  if (!row) return;
  Util::SetUIText(view, "WorldNameText", MDataMgr::Instance().GetWorldName(row->world_id));
  // Both ids go through IdOrAll, so ids that it maps to the same value count as one world.
  Util::SetActive_ObjPath(
      view, "Mask",
      MWorldModel::IdOrAll(row->world_id) != MWorldModel::IdOrAll(UserData::Instance()._select_world_id));
  ControlSound::Set({view.Get<Button>()}, DEFAULT_SE::OK);
  // Copies the name, so the button doesn't depend on the row. The listener has to be set before a
  // tap.
  Util::SetButtonAct(view, "DeleteBtn", [this, name = row->key] { _delete_listener(name); });
}

}  // namespace tovrik
