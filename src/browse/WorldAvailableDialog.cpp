/*
 * Lists the worlds of a title in which one item may be used. SetData gathers the title's worlds,
 * takes out those excluded for the item, sorts the rest and refills the list, with a notice in
 * place of an empty one.
 */
#include "src/browse/WorldAvailableDialog.h"

#include "engine/core/ComponentType.h"
#include "src/browse/IconRow.h"
#include "src/content/MDataMgr.h"
#include "src/content/TextTables.h"
#include "src/content/UtilLoader.h"

namespace tovrik {

ENGINE_COMPONENT(WorldAvailableDialog)

void WorldAvailableDialog::SetData(int title_id, int item_type, int item_id) {
  const MDataMgr& master = MDataMgr::Instance();
  auto worlds = master.GetMWorldModelMgr().FindFromTitleId(title_id, false);
  // Without an exclusion entry, all worlds of the title stay.
  if (const auto exclusion = master.GetMWorldExclusionModelMgr().Find(item_type, item_id))
    std::erase_if(worlds, [&](const auto& world) {
      return std::ranges::count(exclusion->GetWorldIdList(), world->world_id) > 0;
    });
  // Equal sort orders are settled by id: (1, 7) comes before (2, 3), and (2, 3) before (2, 5).
  std::ranges::sort(worlds, {},
                    [](const auto& world) { return std::pair(world->sort_order, world->world_id); });

  Show();
  _list->ClearAll();
  for (const auto& world : worlds) {
    const Ref<IconRow> row = _list->AddItem<IconRow>();
    row->StartTask(Util::SetWorldIconImage(row->_icon, world->world_id));
    master.SetText(row->_name_text, world->disp_name_id);
  }
  _no_world_obj->SetActive(worlds.empty());
}

}  // namespace tovrik
