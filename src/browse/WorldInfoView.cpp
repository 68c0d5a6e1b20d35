/*
 * Shows one world with its icon, texts, entry titles and the items that can't be used there.
 * WorldInfoView::SetData fills the page and passes the title ids to WorldEntryTitleView, which
 * packs the names into rows. The exclusions are looked up at the same time, but WorldExclusionView
 * lists them only once their button is pressed. Closing by button or by the Android back key takes
 * the same path.
 */
#include "src/browse/WorldInfoView.h"

#include "engine/anim/Animator.h"
#include "engine/core/ComponentType.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "src/browse/IconRow.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/ItemParam.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(WorldEntryTitleView)
ENGINE_COMPONENT(WorldExclusionView)
ENGINE_COMPONENT(WorldInfoView)

void WorldEntryTitleView::SetData(const std::vector<int>& title_ids) {
  SceneObject& content = *_scroll_rect->_content;
  SceneObject& row_base = *_entry_title_horizontal_view_base;
  // Clears the rows of the previous world but keeps the template, from which the new rows are
  // copied.
  for (SceneObject& row : content.Children())
    if (Ref(row) != _entry_title_horizontal_view_base) row.Destroy();
  Ref<SceneObject> row;
  int room = 0;
  for (const int title_id : title_ids) {
    const auto name = title_id < 0 ? nullptr : MDataMgr::Instance().GetTitleData(title_id);
    // The first negative or unknown id ends the list; ids after it aren't shown.
    if (!name) break;
    // Counted in UTF-16 units, so a character outside the basic plane takes two.
    const int length = static_cast<int>(ToUtf16(name->text).size());
    if (length > _max_title_length) break;
    // Names fill a row until the next one doesn't fit. With a limit of 20 and lengths 8, 7 and 9,
    // the room falls to 12 and then 5, so the third name starts a new row. A name that fits
    // exactly stays in the row.
    if (!row || length > room) {
      row = row_base.Copy(content);
      // The template is left inactive by the end of an earlier call, so its copy has to be
      // switched on.
      row->SetActive(true);
      room = _max_title_length;
    } else {
      row->Child(0)->Copy(row);
    }
    room -= length;
    // The name goes to the last child: the copy just added, or the one that came with a new row.
    MDataMgr::Instance().SetText(row->Child(row->ChildCount() - 1)->GetBelow<RichText>(true), name);
  }
  row_base.SetActive(false);
  _scroll_rect->SetNormalizedPosition(Axis::Vertical, 1);
}

void WorldExclusionView::SetData(const MWorldExclusionModelMgr::List& exclusions) {
  Show();
  _list->ClearAll();
  // Going through the types on the outside groups the rows: a stamp, a figure and a diorama come
  // out as figure, diorama, stamp. Other types aren't listed.
  for (const int item_type : {ItemType::Figure, ItemType::Diorama, ItemType::DioramaParts, ItemType::Stamp})
    for (const auto& item : exclusions) {
      if (item->item_type != item_type) continue;
      const Ref<IconRow> row = _list->AddItem<IconRow>();
      row->_icon->SetSprite(Util::LoadItemTypeIcon(item_type));
      MDataMgr::Instance().SetTextItemName(row->_name_text, item_type, item->item_id, item->item_id_param1,
                                           item->item_id_param2);
    }
}

void WorldInfoView::SetData(const MWorldModel& world, Action on_play, Action on_close) {
  Show();
  // Stops the loading for the previous world, so that its icon can't arrive late and replace the
  // new one.
  _loading.Stop();
  _loading = StartTask(Util::SetWorldIconImage(_world_icon_image, world.world_id));
  const MDataMgr& master = MDataMgr::Instance();
  master.SetText(_name_text, world.disp_name_id);
  master.SetText(_description_text, world.description_id);
  _entry_title_view->SetData(world.GetEntryTitleIdList());
  Util::SetButtonAct(_ok_button, std::move(on_play));
  // The page hides before on_close runs, so the caller can open something else from there.
  const Action close = [this, on_close = std::move(on_close)] {
    Hide();
    on_close();
  };
  Util::SetButtonAct(_close_button, close, DEFAULT_SE::CANCEL);
  AndroidBackButtonMgr::Instance().AddBackBtnAct(close, Owner());
  const auto exclusions = master.GetMWorldExclusionModelMgr().FindFromWorldId(world.world_id);
  _exclusion_button->Owner().SetActive(!exclusions.empty());
  // The action keeps its own copy of the list, as the local one ends with this call.
  Util::SetButtonAct(_exclusion_button, [this, exclusions] { _world_exclusion_view->SetData(exclusions); });
}

Ref<SceneObject> WorldInfoView::GetPlayButtonObj() const {
  return _ok_button->Owner();
}

void WorldInfoView::Show() {
  // Activating an object that is already active changes nothing, so the animation is played by
  // hand when an open page gets another world.
  if (Owner().IsActiveSelf())
    _animation->Play("Show");
  else
    Owner().SetActive(true);
}

}  // namespace tovrik
