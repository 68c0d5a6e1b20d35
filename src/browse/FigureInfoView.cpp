#include "src/browse/FigureInfoView.h"

#include "engine/anim/Animator.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/browse/ItemDetailInfoView.h"
#include "src/content/FigureTables.h"
#include "src/core/ItemParam.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(FigureInfoView)

void FigureInfoView::OnCreated() {
  for (const bool is_shown : {true, false})
    Util::SetButtonAct(is_shown ? _open_button : _close_button, [this, is_shown] {
      ShowDetails(is_shown);
      Run(_height_changed_act);
    });
  ShowDetails(true);
}

void FigureInfoView::SetData(const MZRPackageModel& package) {
  if (Owner().IsActiveSelf()) _animation->Play("Show");
  Owner().SetActive(true);
  ItemDetailInfoView& view = *_item_detail_info_view;
  view.SetItemName(package.disp_name_id);
  view.SetCodeName(ItemType::Figure, package.id, 0, 0, true);
  view.SetBarand(package.brand_id);
  view.SetTitle(package.title_id);
  view.SetDescription(package.description_id);
  view.SetupWebButton(ItemType::Figure, package.id, false);
  view.SetupWorldButton(package.title_id, ItemType::Figure, package.id, false);
}

void FigureInfoView::ShowDetails(bool is_shown) {
  _detail_obj->SetActive(is_shown);
  _open_button->Owner().SetActive(!is_shown);
  _close_button->Owner().SetActive(is_shown);
}

}  // namespace tovrik
