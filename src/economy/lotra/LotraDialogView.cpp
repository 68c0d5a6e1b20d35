#include "src/economy/lotra/LotraDialogView.h"

#include "engine/core/ComponentType.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "src/app/VekApp.h"
#include "src/content/MDataMgr.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilText.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/UtilStone.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/WebviewDialogView.h"
#include "src/ui/widgets/UseItemInfoView.h"

#include <boost/algorithm/string/replace.hpp>

namespace tovrik {

ENGINE_COMPONENT(LotraDialogView)
ENGINE_COMPONENT(LotraShortageDialog)

namespace {

using Words = std::vector<std::pair<const char*, std::string>>;

void ShowText(Ref<RichText> label, const char* key, const Words& words) {
  const auto text = GetTextData(key)->Clone();
  for (const auto& [place, word] : words) boost::replace_all(text->text, place, word);
  text->Apply_ToUI(label);
}

void ShowUse(UseItemInfoView& view, const ResponseItemData& item, int owned, int used) {
  view.SetItemIcon(item.item_type, item.item_id, item.item_id_param1, item.item_id_param2);
  view.SetItemValue(owned, used);
}

}  // namespace

int LotraDialogView::OwnedNum(const ResponseItemData& item) {
  if (item.item_type == ItemType::Stone)
    return UserData::Instance().IDataMgr().IUserCurrency().TotalCurrency();
  return InventoryItem::OfUser().GetHaveItemNum(item.item_type, item.item_id, item.item_id_param1,
                                                item.item_id_param2);
}

std::string LotraDialogView::NameOf(const ResponseItemData& item) {
  if (item.item_type == ItemType::Stone) return GetTextData("ヴェルモアストーン")->text;
  return MDataMgr::Instance().GetItemName(item.item_type, item.item_id, item.item_id_param1,
                                          item.item_id_param2);
}

void LotraDialogView::OpenDialog(const LotraPage::OnLotraData& request,
                                 std::function<void(int count)> action) {
  const ResponseItemData& payment = request.data->use_item_data.front();
  VekDbg::LogFormat("use_item_type = {0} use_item_id = {1} use_item_id_param1 = {2} use_item_id_param2 = {3}",
                    {std::to_string(payment.item_type), std::to_string(payment.item_id),
                     std::to_string(payment.item_id_param1), std::to_string(payment.item_id_param2)});
  ShowText(request);
  ShowUse(*_use_item_info_view, payment, OwnedNum(payment), request.need_num);
  _use_item_info_view->Owner().SetActive(request.need_num > 0);
  const bool has_box_warning = request.data->IsBox() && request.lotraCount != request.data->box_max_num;
  _box_lotra_warning_text->Owner().SetActive(has_box_warning);
  tovrik::ShowText(_box_lotra_warning_text, "box_lotra_warning_text",
                   {{"#VALUE#", std::to_string(request.data->box_max_num)}});
  tovrik::ShowText(_get_item_warning_text, "get_item_warning_present_box_text", {});
  Util::SetButtonAct(_payment_services_button, [] {
    Prefab::WebviewDialogView::OpenPage(VekApp::Instance().GetSpecifiedCommercialTransactionLawURL());
  });
  Show();
  for (const Ref<Button>& button : {_mask, _close_button, _ok_button}) Util::SetButtonAct(button, nullptr);
  _arming.Stop();
  _arming = StartTask(SetButtonActionDelay(std::move(action), request.lotraCount));
}

void LotraDialogView::ShowText(const LotraPage::OnLotraData& request) {
  const ResponseItemData& payment = request.data->use_item_data.front();
  const bool is_stone = payment.item_type == ItemType::Stone;
  const Util::StoneNum stones = Util::GetUseStoneNum(is_stone ? request.need_num : 0);
  const char* const key = !is_stone               ? "lotra_dialog_ticket_text"
                          : request.need_num == 0 ? "lotra_dialog_free_text"
                                                  : "lotra_dialog_item_text";
  tovrik::ShowText(_dialog_text, key,
                   {{"#STONE_NAME#", NameOf(payment)},
                    {"#ITEM_NAME#", MDataMgr::Instance().GetTextString(request.data->model->name_id)},
                    {"#USE_NUM#", Util::WithSeparators(request.need_num)},
                    {"#COUNT#", std::to_string(request.lotraCount)},
                    {"#PAID_STONE_NUM#", std::to_string(stones.paid)},
                    {"#FREE_STONE_NAME#", std::to_string(stones.free)}});
}

Task LotraDialogView::SetButtonActionDelay(std::function<void(int count)> action, int count) {
  co_await Seconds{0.3f};
  for (const Ref<Button>& button : {_mask, _close_button})
    Util::SetButtonAct(
        button, [this] { Close(); }, DEFAULT_SE::CANCEL);
  Util::SetButtonAct(_ok_button, [this, action = std::move(action), count] {
    if (IsClosing()) return;
    HideAnim();
    action(count);
  });
}

void LotraShortageDialog::OpenDialog(const LotraPage::LotraData& lotra, int have_num, int need_num) {
  const ResponseItemData& payment = lotra->use_item_data.front();
  ShowUse(*_use_item_info_view, payment, have_num, need_num);
  ShowText(_shortage_warning_text, "item_shortage_warning_dialog_text",
           {{"#NAME#", LotraDialogView::NameOf(payment)}});
  const char* const shelf = payment.item_type == ItemType::Stone
                                ? "SELECT_SHOP_TYPE=1,SELECT_SHOP_KIND=0"   // stones
                                : "SELECT_SHOP_TYPE=3,SELECT_SHOP_KIND=2";  // tickets among the items
  Util::SetButtonAct(_shop_button, [shelf] { VekApp::Instance().LoadScene("shop", shelf); });
  Show();
}

}  // namespace tovrik
