/*
 * Fills one page of the carousel from a lotra: pictures, texts, the user's balances and the
 * buttons. SetData does it all in one pass and may be called again to refresh the page, as nothing
 * here follows later changes by itself. ShowItem both draws a balance and returns it; the tickets
 * go on to the draw buttons, and the points are written into each draw request on its way to the
 * caller's action.
 */
#include "src/economy/lotra/LotraBannerItemView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"
#include "src/economy/exchange/ExchangePage.h"
#include "src/economy/lotra/LotraButtonView.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(LotraBannerItemView)

void LotraBannerItemView::SetData(const LotraPage::LotraData& lotra, const LotraActions& actions) {
  _lotra_data = lotra;
  const MLotraModel& row = *lotra->model;
  const MDataMgr& master = MDataMgr::Instance();
  const std::string logo = "lotra_logo_" + Util::Digits(row.logo_image_id, 6);
  const std::string bar = "lotra_ui_bar/name_bar_" + Util::Digits(row.name_bar_image_id, 6);
  // A page can be refilled while its pictures are still loading. Without the stop, a late picture
  // of the previous lotra could replace the new one.
  for (TaskHandle& loading : _loading) loading.Stop();
  _loading = {CoroutineHandler::StartStaticCoroutine(
                  LoadLotraPicture(_logo_image, "lotra_logo/" + logo, "lotra_logo/common/" + logo)),
              CoroutineHandler::StartStaticCoroutine(LoadLotraPicture(_title_bar_image, bar, bar))};
  master.SetText(_title_text, row.name_id);
  master.SetText(_description_text, row.description_id);
  // The call writes the text and also tells whether there is a date to show. If not, the text's
  // parent is hidden, and with it whatever else sits in that row.
  const bool is_limited = LocalizationTableStringManager::Instance().SetDateTextFromDateString(
      _time_text, lotra->end_time, false, false);
  _time_text->Owner().Parent()->SetActive(is_limited);

  _stone_num_text->SetText(
      Util::WithSeparators(UserData::Instance().IDataMgr().IUserCurrency().TotalCurrency()));
  const int tickets = ShowItem(_ticket_icon, _ticket_num_text, ItemType::Ticket, row.ticket_id);
  const int points = ShowItem(_point_icon, _point_num_text, ItemType::Point, row.point_id);
  _exchange_button->Owner().SetActive(row.point_id > 0);
  // Takes a copy of the id alone, so the press needs nothing of the row. Without a point the
  // button is hidden.
  Util::SetButtonAct(_exchange_button, [point_id = row.point_id] { OpenExchange(point_id); });

  // The buttons keep their own copies of the lotra's handle and of the actions, because they are
  // pressed long after the arguments of this call are gone.
  Util::SetButtonAct(_lotra_check_button, [lotra, actions] { actions.check(lotra); });
  Util::SetButtonAct(_box_lotra_reset_button, [lotra, actions] { actions.reset(lotra); });
  // Offered only for a box with nothing left in it.
  _box_lotra_reset_button->Owner().SetActive(lotra->IsBox() && lotra->box_num == 0);
  // The request is taken by value so that the points can be added before it goes on. They are the
  // count from this fill, so the page has to be filled again after the user's points change.
  _lotra_button_view->SetData(lotra, tickets, [actions, points](LotraPage::OnLotraData request) {
    request.now_point = points;
    actions.draw(request);
  });
  _box_get_num_group_obj->SetActive(lotra->IsBox());
  // What has been taken out so far: a box of 100 with 37 left shows 63.
  _box_get_num_text->SetText(Util::WithSeparators(lotra->box_max_num - lotra->box_num));
}

// Gives how many the user has.
int LotraBannerItemView::ShowItem(Ref<Image> icon, Ref<RichText> label, int item_type, int item_id) {
  // An id of 0 or less means that the lotra doesn't use this kind of item. The row is hidden and
  // the count is 0, which the buttons then take as having no tickets.
  icon->Owner().Parent()->SetActive(item_id > 0);
  if (item_id <= 0) return 0;
  CoroutineHandler::StartStaticCoroutine(Util::SetItemSmallIconImageAssetBundle(icon, item_type, item_id));
  const int count = InventoryItem::OfUser().GetHaveItemNum(item_type, item_id, 0, 0);
  label->SetText(Util::WithSeparators(count));
  return count;
}

// Where the point is worth something, if anywhere.
void LotraBannerItemView::OpenExchange(int point_id) {
  // The table is local to the call: it is loaded at each press and dropped afterwards. If no
  // exchange takes this point as payment, the press does nothing.
  MExchangeModelMgr exchanges;
  exchanges.Load();
  if (const auto row = exchanges.FindByPayItem(ItemType::Point, point_id, 0, 0))
    VekApp::Instance().LoadScene(
        "exchange", ParamsStr::Write(ExchangePage::Params{.SELECT_EXCHANGE_ID = row->exchange_id}));
}

Ref<SceneObject> LotraBannerItemView::FindDetailButtonObj() const {
  return _lotra_check_button->Owner();
}

Ref<SceneObject> LotraBannerItemView::FindPointObj() const {
  // The icon's own object, not the parent that ShowItem switches, so it is returned even while the
  // row is hidden.
  return _point_icon->Owner();
}

Ref<SceneObject> LotraBannerItemView::FindLotraButtonObj(int lotra_button_type) const {
  return _lotra_button_view->FindLotraButtonObj(lotra_button_type);
}

}  // namespace tovrik
