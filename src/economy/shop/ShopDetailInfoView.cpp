/*
 * Fills the panel that describes an offer of the shop or the exchange. Both kinds are reduced to
 * the same few values and go through ShowOffer, which shows the pictures of the first item and
 * hands the whole list to the strip. The strip reports each choice to OnSelectItemSet, the first
 * one while ShowOffer is still running, so all that this method reads must be set before. Each
 * choice also starts WaitLoad, which holds back touches until the banner has counted down its
 * pictures.
 */
#include "src/economy/shop/ShopDetailInfoView.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiDrawing.h"
#include "src/browse/ItemDetailInfoView.h"
#include "src/content/MDataMgr.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"
#include "src/economy/shop/ShopPictures.h"
#include "src/net/InventoryItem.h"

namespace tovrik {

ENGINE_COMPONENT(ShopDetailBannerView)
ENGINE_COMPONENT(ShopDetailImageView)
ENGINE_COMPONENT(ShopDetailInfoView)

static ItemCommonData DataOf(const ShopItemSetInfo::SetItemData& item) {
  return MDataMgr::Instance().GetItemCommonData(item.item_type, item.item_id, item.item_id_param1,
                                                item.item_id_param2);
}

// False for the types listed here. The world button gets the opposite of this answer.
static bool IsUsedInWorlds(int item_type) {
  using namespace ItemType;
  constexpr Type ELSEWHERE[] = {GalleryBase, GalleryObj, Bgm, Ticket, ReleaseKey, Stone, Point, Pass};
  return std::ranges::find(ELSEWHERE, item_type) == std::end(ELSEWHERE);
}

// ---- Pictures ---------------------------------------------------------------------------------

void ShopDetailBannerView::LoadBannerImage(const std::vector<int>& image_ids) {
  // Each load gets a counter of its own. Coroutines of an earlier load still hold the old one and
  // count that down: if one of three pictures is late when two new ones are asked for, its arrival
  // leaves the new count at 2.
  _loading_count = std::make_shared<int>(static_cast<int>(image_ids.size()));
  for (const int image_id : image_ids)
    CoroutineHandler::StartStaticCoroutine(LoadImageAssetBundle(AddPage(), image_id, _loading_count));
}

Task ShopDetailBannerView::LoadImageAssetBundle(Ref<BannerItemView> item, int image_id,
                                                std::shared_ptr<int> loading_count) {
  const auto picture = co_await ShopPictures::LoadDetail(image_id);
  // The page may have gone while the picture was loading. The count goes down in any case, since a
  // picture that failed would otherwise keep IsLoading() true and the strip without touches.
  if (item && picture) item->SetSprite(picture);
  --*loading_count;
}

void ShopDetailImageView::SetData(const ShopItemSetInfo::SetItemData& item, bool is_real_money) {
  _shop_detail_banner_view->Startup(SplitIds(item.detail_image_id), nullptr, nullptr);
  const int have_num = InventoryItem::OfUser().GetHaveItemNum(item.item_type, item.item_id,
                                                              item.item_id_param1, item.item_id_param2);
  _have_num_text->SetText(Util::WithSeparators(have_num));
  // The number's whole row goes, not just the text. It is left out for real money.
  _have_num_text->Owner().Parent()->SetActive(!is_real_money);
  const int cost = DataOf(item).cost;
  _cost_text->SetText(std::to_string(cost));
  _cost_text->Owner().Parent()->SetActive(cost > 0);
}

// ---- The offer --------------------------------------------------------------------------------

void ShopDetailInfoView::SetData(const ApiShopMgr::ShopDataModel& offer) {
  const MShopModel& row = *offer.model;
  ShowOffer(row.name_id, row.description_id, row.item_json, offer.end_time,
            row.pay_type == MShopModel::PayType::RealMoney);
}

void ShopDetailInfoView::SetData(const ApiExchangeShopMgr::ShopDataModel& offer) {
  const MExchangeShopModel& row = *offer.model;
  // The exchange never takes real money, so the row with the owned number is seen.
  ShowOffer(row.name_id, row.description_id, row.item_json, offer.end_time, false);
}

void ShopDetailInfoView::ShowOffer(int name_id, int description_id, const std::string& item_json,
                                   const std::string& end_time, bool is_real_money) {
  MDataMgr::Instance().SetText(_shop_item_name_text, name_id);
  // The result tells whether there is an end time to show, and the row is seen only then.
  _limit_time_object->SetActive(LocalizationTableStringManager::Instance().SetDateTextFromDateString(
      _limit_time_text, end_time, true, false));
  const auto items = ShopItemSetInfo::ReadItems(item_json);
  // The pictures are those of the first item and stay when another one is chosen in the strip.
  if (!items.empty()) _shop_detail_image_view->SetData(items.front(), is_real_money);
  _shop_detail_image_view->Owner().SetActive(!items.empty());
  _item_detail_info_view->Owner().SetActive(!items.empty());
  // A single thing is told once: it has nothing to choose from, and mostly the offer's own words.
  _is_set = items.size() > 1;
  _shop_item_set_info->Owner().SetActive(_is_set);
  // When the first item has the same description as the offer, the text is left to the item's part
  // of the panel and isn't shown twice.
  const bool is_told_below = !items.empty() && DataOf(items.front()).description_id == description_id;
  _shop_item_description_text->Owner().SetActive(!is_told_below);
  MDataMgr::Instance().SetText(_shop_item_description_text, description_id);
  // This comes last, because it chooses the first item at once and OnSelectItemSet reads _is_set.
  // With no items nothing is chosen, and the item's part stays hidden.
  _shop_item_set_info->SetData(items, [this](const auto& item) { OnSelectItemSet(item); });
}

void ShopDetailInfoView::OnSelectItemSet(const ShopItemSetInfo::SetItemData& item) {
  const ItemCommonData data = DataOf(item);
  _item_detail_info_view->SetBarand(data.brand_id);
  _item_detail_info_view->SetTitle(data.title_id);
  // For a single thing the name is passed as 0, as the offer's name already stands above.
  _item_detail_info_view->SetItemName(_is_set ? data.disp_name_id : 0);
  _item_detail_info_view->SetCodeName(data, true);
  _item_detail_info_view->SetDescription(data.description_id);
  _item_detail_info_view->SetupWebButton(item.item_type, item.item_id, false);
  _item_detail_info_view->SetupWorldButton(data.title_id, item.item_type, item.item_id,
                                           !IsUsedInWorlds(item.item_type));
  // Only one wait may run: an older one could give the touches back while the newer still needs
  // them off.
  _wait_load.Stop();
  _wait_load = StartTask(WaitLoad());
}

// The pictures come one after another: a finger that is faster would only make them wait.
Task ShopDetailInfoView::WaitLoad() {
  _set_item_canvas_group->_catches_touches = false;
  co_await NextFrame{};
  co_await Until{[this] { return !_shop_detail_image_view->IsLoading(); }};
  _set_item_canvas_group->_catches_touches = true;
}

}  // namespace tovrik
