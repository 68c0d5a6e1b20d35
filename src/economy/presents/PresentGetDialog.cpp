/*
 * Fills the three windows that can follow a request to receive or sell presents: the result, the
 * offer of a sale, and what the sale brought. Each OpenDialog takes the reply that it is given and
 * writes it into the window's labels, using the same few helpers for a localized text with a value
 * in it, a list of presents and the icon of the points. Nothing of the reply is kept in the
 * dialogs' own fields. The actions passed in are handed on, to run when the result window closes
 * or when the sale is confirmed.
 */
#include "src/economy/presents/PresentGetDialog.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"
#include "src/content/ItemTables.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/FilledText.h"
#include "src/core/ItemParam.h"
#include "src/core/util/UtilText.h"
#include "src/economy/presents/PresentItemView.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/ui/UtilBinding.h"

#include <algorithm>

namespace tovrik {

ENGINE_COMPONENT(PresentGetDialog)
ENGINE_COMPONENT(PresentSaleCheckDialog)
ENGINE_COMPONENT(PresentSaleEndDialog)

namespace {

constexpr int GOLD = 1;  // the point that presents are sold for

void ShowValue(Ref<RichText> label, const char* key, const std::string& value) {
  FilledText(key, {{"#VALUE#", value}})->Apply_ToUI(label);
}

// As high as its rows, while there aren't too many.
void ShowPresents(Vek::VekVerticalScrollView& list, const std::vector<ResponsePresentData>& presents) {
  constexpr float MAX_HEIGHT = 480;
  list.CreateScrollItem(PresentScrollDataModel::CreateRows(presents), nullptr);
  // The rows must exist before the content's height is read, so this comes after CreateScrollItem.
  // Content 300 high gives a list of 300; content 900 high gives 480, and the rest is reached by
  // scrolling.
  list.Get<LayoutElement>()->SetPreferred({-1, std::min(list.GetContent()->Rect().Height(), MAX_HEIGHT)});
}

// The static handler runs the loading, so it doesn't hang on the dialog being shown:
// PresentSaleEndDialog asks for the icon before its Show.
void ShowPointIcon(Ref<Image> icon) {
  CoroutineHandler::StartStaticCoroutine(Util::SetItemSmallIconImageAssetBundle(icon, ItemType::Point, GOLD));
}

}  // namespace

// ---- Received ---------------------------------------------------------------------------------

void PresentGetDialog::OpenDialog(const ResponsePresentGetModel& reply, Action callback) {
  // Set ahead of the early return below, so that a dialog without a list runs its action too.
  SetHideAnimFunc(std::move(callback));
  Show();
  _have_limit_obj->SetActive(reply.is_have_limit_over == 1);
  _time_limit_obj->SetActive(reply.is_time_limit_over == 1);
  // Without a list the title keeps the text it already has, because the title's number counts what
  // the list would show.
  if (!_scroll_view) return;
  ShowValue(_title_text, "present_get_end_dialog_text",
            Util::WithSeparators(std::ssize(reply.present_get_list)));
  ShowPresents(*_scroll_view, reply.present_get_list);
}

// ---- For sale ---------------------------------------------------------------------------------

void PresentSaleCheckDialog::OpenDialog(const ResponsePresentGetModel& reply, Action on_ok) {
  // The reply must carry an offer; the caller has to make sure of that before opening this dialog.
  const PresentSaleInfo& offer = *reply.present_sale_info;
  Show();
  // An empty present_get_list means that nothing at all was received, which has a wording of its
  // own. The value is the gain, not the new total: from 1,200 to 1,500 it is 300.
  ShowValue(_dialog_text,
            reply.present_get_list.empty() ? "present_all_sale_check_dialog_text"
                                           : "present_sale_check_dialog_text",
            Util::WithSeparators(offer.gold_after - offer.gold_before));
  ShowPresents(*_scroll_view, offer.present_sale_list);
  ShowPointIcon(_point_icon);

  const auto point = MDataMgr::Instance().GetMPointModelMgr().Find(GOLD);
  // Reaching the maximum exactly is still allowed: with a maximum of 1,000, a total of 1,000 can
  // be sold for and 1,001 can't. A point without a table row has no limit here. When it is over,
  // the button is off and the number after the sale repeats the one before it, since nothing will
  // change.
  const bool is_over = point && point->max_num < offer.gold_after;
  _before_point_num_text->SetText(Util::WithSeparators(offer.gold_before));
  _after_point_num_text->SetText(Util::WithSeparators(is_over ? offer.gold_before : offer.gold_after));
  _over_warning_obj->SetActive(is_over);
  _ok_button->SetInteractable(!is_over);
  Util::SetButtonAct(_ok_button, [this, on_ok = std::move(on_ok)] {
    Close();
    on_ok();
  });
}

// ---- Sold -------------------------------------------------------------------------------------

void PresentSaleEndDialog::OpenDialog(const ResponsePresentSaleModel& reply) {
  ShowValue(_dialog_text, "present_sale_end_dialog_text", std::to_string(reply.present_sale_list.size()));
  _point_num_text->SetText(Util::WithSeparators(reply.sale_gold));
  ShowPointIcon(_point_icon);
  Show();
}

}  // namespace tovrik
