/*
 * Turns presents into rows of a scroll list and writes a row's data into its view. CreateRows
 * pairs each present with the action for receiving it, and UpdateItemData keeps that pair in _data
 * before it fills the labels and starts loading the picture. The buttons are set up once in
 * OnCreated but look into _data when pressed, so a view that is given other data acts on the
 * present it shows now.
 */
#include "src/economy/presents/PresentItemView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/ShownDate.h"
#include "src/core/util/UtilPicture.h"
#include "src/core/util/UtilText.h"
#include "src/ui/ItemDescriptionDialogView.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(PresentItemView)

PresentScrollDataModel::Rows PresentScrollDataModel::CreateRows(
    const std::vector<ResponsePresentData>& presents,
    const std::function<void(const PresentScrollDataModel&)>& on_get_func) {
  Rows rows;
  // Each row holds its own copy of the present and of the action, so rows don't depend on the
  // vector passed in. Order and duplicates are kept, and an empty vector gives no rows.
  for (const ResponsePresentData& present : presents) {
    const auto row = std::make_shared<PresentScrollDataModel>();
    row->user_data_model = present;
    row->on_get_func = on_get_func;
    rows.push_back(row);
  }
  return rows;
}

void PresentItemView::OnCreated() {
  Util::SetButtonAct(_icon_button, [this] {
    const ResponsePresentData& item = _data->user_data_model;
    auto& view = ItemDescriptionDialogViewWithCanvas::Create();
    view.SetData(item.item_type, item.item_id, item.item_id_param1, item.item_id_param2);
    view.Show();
  });
  Util::SetButtonAct(_get_button, [this] {
    // The action is empty in lists that are just to look at, and the button then does nothing.
    if (_data->on_get_func) _data->on_get_func(*_data);
  });
}

void PresentItemView::UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) {
  VekScrollItem::UpdateItemData(data);
  // The cast isn't checked at run time, so a list that uses this view must be given
  // PresentScrollDataModel rows.
  _data = std::static_pointer_cast<PresentScrollDataModel>(data);
  const ResponsePresentData& item = _data->user_data_model;
  MDataMgr::Instance().SetTextItemName(_name_text, item.item_type, item.item_id, item.item_id_param1,
                                       item.item_id_param2);
  if (_detail_text) _detail_text->SetText(item.title_text);
  if (_num_text) _num_text->SetText("×" + Util::WithSeparators(item.item_num));
  if (_time_limit_text) {
    _time_limit_text->SetText(ShownDate(item.expiration_at));
    // An empty expiration_at means no time limit. The label's parent is switched, so that whatever
    // stands beside the label disappears with it, and it is switched back on when the view gets a
    // present that has a limit.
    _time_limit_text->Owner().Parent()->SetActive(!item.expiration_at.empty());
  }
  if (_sale_obj) _sale_obj->SetActive(item.change_gold > 0);
  LoadIcon();
}

// Also in lists that aren't seen yet, so the task isn't the row's own.
void PresentItemView::LoadIcon() {
  if (!_item_image) return;
  // The earlier loading must be stopped first, or a slow picture of the previous present could
  // arrive later and cover the new one. Clearing the sprite keeps the old picture from being seen
  // while the new one loads.
  _loading.Stop();
  _item_image->SetSprite(Util::NullSprite());
  const ResponsePresentData& item = _data->user_data_model;
  _loading = CoroutineHandler::StartStaticCoroutine(Util::SetItemIconImageAssetBundle(
      _item_image, item.item_type, item.item_id, item.item_id_param1, item.item_id_param2));
}

}  // namespace tovrik
