/*
 * Lists the exchanges of a server response and reports which one the user taps. Startup joins the
 * response with the master rows by id, sorts the pairs and lets one item view fill itself from
 * each pair. The item's _exchange_id is the key for later lookups, and -1 takes an item out of
 * them. The time limit is read back from the item's text, so it can be asked for only once Startup
 * has filled the list.
 */
#include "src/economy/exchange/ExchangeTopManager.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/Localization.h"
#include "src/core/util/UtilText.h"
#include "src/economy/shop/ShopPictures.h"
#include "src/ui/ShowViews.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(ExchangeTopItem)
ENGINE_COMPONENT(ExchangeTopManager)

// ---- One exchange -----------------------------------------------------------------------------

void ExchangeTopItem::SetData(const ResponseExchangeData& response_data,
                              const MExchangeModel& m_exchange_model, OnSelectExchangeFunc on_select) {
  const ResponseItemData money =
      response_data.use_item_data ? *response_data.use_item_data : ResponseItemData();
  // Only the HaveItem type depends on what the user owns: with 0 to pay with it is hidden and with
  // 1 it is shown, while other types are listed even at 0.
  if (m_exchange_model.disp_conditions_type == MExchangeModelMgr::HaveItem && money.num <= 0) {
    // Keeps Find from returning an item that is hidden.
    _exchange_id = -1;
    return Hide();
  }
  _exchange_id = m_exchange_model.exchange_id;
  // The id is captured by value, so the button doesn't depend on what the item's field holds
  // later.
  Util::SetButtonAct(_button, [id = _exchange_id, on_select = std::move(on_select)] { on_select(id); });
  const MDataMgr& master = MDataMgr::Instance();
  master.SetText(_name_text, m_exchange_model.name_id);
  // A negative id means no description. The text is still cleared, because the item may have shown
  // another exchange before.
  if (m_exchange_model.description_id < 0)
    _description_text->SetText("");
  else
    master.SetText(_description_text, m_exchange_model.description_id);
  const auto& texts = LocalizationTableStringManager::Instance();
  _time_limit_text->Owner().Parent()->SetActive(
      texts.SetDateTextFromDateString(_time_limit_text, response_data.end_time, true, false));
  _use_item_num_text->SetText(Util::WithSeparators(money.num));
  _pickup_obj->SetActive(m_exchange_model.pickup != 0);
  // An exchange that has ended stays in the list under a mask, and its button keeps its action.
  _end_mask_obj->SetActive(response_data.end_flg != 0);
  LoadPictures(money, m_exchange_model.thumbnail_image_id);
}

// The user may be in an exchange before they are there.
void ExchangeTopItem::LoadPictures(const ResponseItemData& money, int image_id) {
  // Startup may fill the same item again, and a load left over from before could then put in the
  // wrong picture.
  for (TaskHandle& loading : _loading) loading.Stop();
  _loading = {
      CoroutineHandler::StartStaticCoroutine(Util::SetItemSmallIconImageAssetBundle(
          _use_item_icon, money.item_type, money.item_id, money.item_id_param1, money.item_id_param2)),
      CoroutineHandler::StartStaticCoroutine(ShopPictures::ShowExchange(_image, image_id))};
}

// ---- All --------------------------------------------------------------------------------------

void ExchangeTopManager::Startup(const MExchangeModelMgr& m_exchange_model_manager,
                                 const ResponseExchangeModel& response,
                                 const OnSelectExchangeFunc& on_select) {
  struct ItemParam {
    // Points into the response, which outlives this local list; it must not be kept beyond
    // Startup.
    const ResponseExchangeData* response_data;
    MExchangeModelMgr::RowPtr m_exchange_model;
  };
  std::vector<ItemParam> exchanges;
  // An exchange that has no master row is dropped without a message.
  for (const ResponseExchangeData& data : response.exchange_data)
    if (const auto row = m_exchange_model_manager.Find(data.exchange_id)) exchanges.push_back({&data, row});
  // High priorities come first, the other way round from the goods in a shop, and equal ones keep
  // the order of the response: 1, 3, 3 becomes 3, 3, 1.
  std::ranges::stable_sort(exchanges, std::greater(),
                           [](const ItemParam& item) { return item.m_exchange_model->priority; });
  ShowViews(_top_item_list, exchanges.size(), _top_item_base->Owner(), _content_parent);
  // Clears old ids before the items are filled. If five exchanges were listed and now there are
  // three, items 3 and 4 would otherwise still be found under their old ids.
  for (const Ref<ExchangeTopItem>& item : _top_item_list) item->_exchange_id = -1;
  for (size_t i = 0; i < exchanges.size(); ++i)
    _top_item_list[i]->SetData(*exchanges[i].response_data, *exchanges[i].m_exchange_model, on_select);
}

void ExchangeTopManager::EnableScroll(bool is_enabled) {
  _scroll_rect->_vertical = is_enabled;
}

Ref<ExchangeTopItem> ExchangeTopManager::Find(int exchange_id) const {
  const auto found = std::ranges::find(_top_item_list, exchange_id,
                                       [](const Ref<ExchangeTopItem>& item) { return item->_exchange_id; });
  return found != _top_item_list.end() ? *found : nullptr;
}

Ref<SceneObject> ExchangeTopManager::FindExchangeTopItemObj(int exchange_id) {
  // The lock is set even if the exchange isn't found, and it lasts until EnableScroll(true) is
  // called.
  if (VekApp::Instance().IsTutorialPlaying()) EnableScroll(false);
  const Ref<ExchangeTopItem> item = Find(exchange_id);
  return item ? Ref<SceneObject>(item->Owner()) : nullptr;
}

std::string ExchangeTopManager::GetTimeLimitText(int exchange_id) const {
  const Ref<ExchangeTopItem> item = Find(exchange_id);
  return item ? item->_time_limit_text->GetText() : "";
}

}  // namespace tovrik
