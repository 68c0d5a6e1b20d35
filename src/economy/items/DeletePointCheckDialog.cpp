/*
 * Lists items that have a time limit, with their amounts as negative numbers, and offers a button
 * that leads to the exchange scene. Show first requests the data; the window opens in the reply,
 * after the list has been built.
 */
#include "src/economy/items/DeletePointCheckDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/AppRoot.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/ShownDate.h"
#include "src/core/util/UtilText.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/ui/widgets/CmnButton.h"

namespace tovrik {

ENGINE_COMPONENT(LimitPointView)
ENGINE_COMPONENT(DeletePointCheckDialog)

void LimitPointView::SetData(const ResponseItemData& item, const std::string& limit_at) {
  _limit_time_view_obj->SetActive(!limit_at.empty());
  _end_time_text->SetText(ShownDate(limit_at));
  MDataMgr::Instance().SetTextItemName(_point_name_text, item.item_type, item.item_id, item.item_id_param1,
                                       item.item_id_param2);
  _delete_point_value_text->SetText("-" + Util::WithSeparators(item.num));
  CoroutineHandler::StartStaticCoroutine(Util::SetItemSmallIconImageAssetBundle(
      _point_icon_image, item.item_type, item.item_id, item.item_id_param1, item.item_id_param2));
}

void DeletePointCheckDialog::Show() {
  _ok_button->SetButtonAct([this] {
    Hide();
    AppRoot::Get().LoadScene("exchange");
  });
  // Holds a Ref and not a bare pointer, since the dialog may be gone when the reply comes.
  ApiManager::Instance().SendApi<ApiLimitItemListMgr>([self = Ref(*this)] {
    if (!self) return;
    self->CreateList(ApiManager::Instance().GetTypeApiMgr<ApiLimitItemListMgr>().GetAllList());
    // Names the base class because the dialog's own Show would send the request again.
    self->ClosableWindow::Show();
  });
}

void DeletePointCheckDialog::CreateList(const std::vector<ItemLimitData>& groups) {
  _list->ClearAll();
  std::string last_limit;
  for (const ItemLimitData& group : groups) {
    // A limit equal to that of the group before is left empty, so the date heads a run of groups
    // once.
    std::string limit = group.limit_at == last_limit ? "" : group.limit_at;
    last_limit = group.limit_at;
    // std::exchange hands the date to the first item and empties it for the rest: three items get
    // the date, "" and "".
    for (const ResponseItemData& item : group.data_list)
      _list->AddItem<LimitPointView>()->SetData(item, std::exchange(limit, ""));
  }
  // Counts entries and not groups, so groups without items also bring up the notice.
  _none_obj->SetActive(_list->GetItemList().empty());
}

}  // namespace tovrik
