/*
 * Fills one cell of a shop list from the offer that the list gives it, and passes taps on.
 * UpdateItemData is the way in for data: it keeps the row model, then sets texts, picture, badge
 * and price from the offer and its model row, and leaves the pass part to ShowPass. A tap hands
 * the cell itself to the callback, which gets the offer through GetData.
 */
#include "src/economy/shop/ShopScrollItem.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/core/FilledText.h"
#include "src/core/Localization.h"
#include "src/economy/shop/ShopOffer.h"
#include "src/economy/shop/ShopPage.h"
#include "src/economy/shop/ShopPictures.h"
#include "src/net/IPassMgr.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/TextScroll.h"

namespace tovrik {

ENGINE_COMPONENT(ShopScrollItem)

void ShopScrollItem::OnCreated() {
  Util::SetButtonAct(_thumb_button, [this] {
    if (_onSelectItemFunc) _onSelectItemFunc(*this);
  });
}

void ShopScrollItem::UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) {
  VekScrollItem::UpdateItemData(data);
  // The cast isn't checked, so the rows given to this cell must be ShopScrollItemModel.
  _data = std::static_pointer_cast<ShopScrollItemModel>(data);
  const ApiShopMgr::ShopDataModel& offer = *_data->_shop_data;
  const MShopModel& row = *offer.model;
  _pickup_obj->SetActive(row.pickup != 0);
  MDataMgr::Instance().SetText(_shop_item_name_text, row.name_id);
  // For a pass the test stops before ShowStock and the row is hidden; for the rest ShowStock
  // decides.
  _stock_text->Owner().Parent()->SetActive(
      row.shop_type != ShopPage::PASS &&
      ShopOffer::ShowStock(_stock_text, row.purchases_count, offer.purchases_count));
  const auto& texts = LocalizationTableStringManager::Instance();
  _time_limit_text->Owner().Parent()->SetActive(texts.SetDateTextFromDateString2(
      _time_limit_text, offer.end_time, GetTextData("year_time_limit_text2"), false));
  _price_icon->SetActive(row.pay_type == MShopModel::PayType::Stone);
  _price_text->SetText(ShopOffer::GetPriceText(row));
  if (_pass_active_object) ShowPass(row);
  _new_badge_object->SetActive(offer.isShowNew);
  // A picture may still be loading for the offer shown before; stopped first, it can't land on
  // this one.
  _loading.Stop();
  _loading = StartTask(ShopPictures::ShowThumbnail(_thumb_image, row.thumbnail_image_id));
}

void ShopScrollItem::ShowPass(const MShopModel& row) {
  const auto pass = row.shop_type == ShopPage::PASS ? ShopOffer::FindValidPass(row) : nullptr;
  _pass_active_object->SetActive(pass != nullptr);
  if (!pass) return;
  _pass_limit_date_text->SetText(
      FilledText("pass_limit_date_text", {{"#LIMIT#", pass->GetLimitText()}})->text);
}

void ShopScrollItem::Destroy() {
  if (const Ref<TextScroll> running = _shop_item_name_text->Get<TextScroll>()) running->StopAnim();
}

}  // namespace tovrik
