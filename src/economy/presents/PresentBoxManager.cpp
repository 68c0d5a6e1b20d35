/*
 * Runs the present box: two lists to receive from, a history, and the dialogs around receiving and
 * selling. Open creates the box and fills it from a reply; OnTab shows one list at a time, with
 * the history asked from the server on each visit. A button in a list leads to the manager, which
 * asks for confirmation, sends the indexes and, from the reply, refreshes both lists before it
 * calls the owner's callback and opens a dialog. Both lists share one filter dialog, whose toggles
 * have to be set before the lists are filled.
 */
#include "src/economy/presents/PresentBoxManager.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "src/content/MDataMgr.h"
#include "src/core/FilledText.h"
#include "src/core/Localization.h"
#include "src/core/ProjectDefine.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilText.h"
#include "src/economy/presents/PresentGetDialog.h"
#include "src/net/apimgr/ApiManager.h"
#include "src/ui/SimpleDialog.h"
#include "src/ui/UtilBinding.h"
#include "src/ui/widgets/ToggleText.h"

#include <algorithm>

namespace tovrik {

ENGINE_COMPONENT(PresentBoxView)
ENGINE_COMPONENT(PresentHistoryView)
ENGINE_COMPONENT(PresentBoxManager)

// ---- A list of the box ------------------------------------------------------------------------

void PresentBoxView::SetData(const std::vector<ResponsePresentData>& presents) {
  _data_list = PresentScrollDataModel::CreateRows(presents, [this](const PresentScrollDataModel& row) {
    // Receiving is left to the manager, since its reply renews both lists and not just this one.
    _present_box_manager->OnPresentGetButton(row.user_data_model);
  });
  ItemTypeFilterDialog& filter = *_present_box_manager->_item_type_filter_dialog;
  // Read from the toggles on each refresh, so a confirmed filter outlasts the receiving of
  // presents.
  _filter_item_list = filter.CreateFilterItemTypeList();
  // Has to be read before the rows are rebuilt.
  const float position = _scroll_view->GetScrollPosition();
  CreateScrollItem();
  _scroll_view->SetScrollPosition(position);  // the rows near the last received one stay in sight
  // Goes by all presents, not by the filtered ones. If the filter leaves no rows, the button can
  // still be pressed and OnPresentGetAllButton returns without asking.
  _get_all_button->SetInteractable(!presents.empty());
  Util::SetButtonAct(_get_all_button, [this] { OnGetAllPresent(); });
  // The reference captured is to the manager's dialog itself, so it stays valid after this method
  // returns. The dialog starts from this list's own filter and answers with a new one, for which
  // the rows are built from the data already here, without a request.
  Util::SetButtonAct(_item_type_filter_button, [this, &filter] {
    filter.OpenDialog(_filter_item_list, [this](const ItemTypeFilterDialog::ItemTypes& types) {
      _filter_item_list = types;
      CreateScrollItem();
    });
  });
}

void PresentBoxView::CreateScrollItem() {
  constexpr size_t MAX_ROWS = ProjectDefine::present_box_max;
  PresentScrollDataModel::Rows rows;
  for (const auto& row : _data_list) {
    // The limit counts rows that pass the filter, so presents further down move up when others are
    // filtered out.
    if (rows.size() == MAX_ROWS) break;
    const int type = static_cast<const PresentScrollDataModel&>(*row).user_data_model.item_type;
    if (std::ranges::count(_filter_item_list, type) > 0) rows.push_back(row);
  }
  const bool has_more = rows.size() == MAX_ROWS && _data_list.size() > MAX_ROWS;
  // With a limit of 100, 130 presents and all kinds selected, this reads "100+". It has to come
  // before the rows are moved away below.
  _present_num_text->SetText(Util::WithSeparators(std::ssize(rows)) + (has_more ? "+" : ""));
  _scroll_view->CreateScrollItem(std::move(rows), nullptr);
}

// Those that are listed.
void PresentBoxView::OnGetAllPresent() {
  std::vector<int> indexes;
  // Takes the indexes from the rows in the scroll view, so both the filter and the row limit apply
  // to what is received.
  for (const auto& row : _scroll_view->GetScrollIItemDataList())
    indexes.push_back(static_cast<const PresentScrollDataModel&>(*row).user_data_model.index);
  _present_box_manager->OnPresentGetAllButton(indexes);
}

// ---- The history ------------------------------------------------------------------------------

void PresentHistoryView::SetData() {
  ApiManager::Instance().SendApi<ApiPresentHistoryMgr>([self = Ref(*this)] {
    // The answer comes later. By then the box may be gone or the user on another tab, where the
    // history would appear together with that tab's list.
    if (!self || self->_present_box_manager->GetToggleIndex() != PresentBoxManager::HISTORY) return;
    const auto& presents =
        ApiManager::Instance().GetTypeApiMgr<ApiPresentHistoryMgr>().GetPresentHistoryList();
    self->Owner().SetActive(true);
    self->_present_num_text->SetText(Util::WithSeparators(std::ssize(presents)));
    self->_scroll_view->CreateScrollItem(PresentScrollDataModel::CreateRows(presents), nullptr);
  });
}

// ---- The box ----------------------------------------------------------------------------------

PresentBoxManager& PresentBoxManager::Open(const ResponsePresentListModel& reply,
                                           Action present_get_callback) {
  auto& box = Resources::Load<Template>("Prefabs/PresentBoxManager")->Instantiate<PresentBoxManager>();
  Util::PutInFront(*box.Get<UiLayer>());
  box.Show();
  box.SetData(reply, std::move(present_get_callback));
  return box;
}

void PresentBoxManager::SetData(const ResponsePresentListModel& reply, Action present_get_callback) {
  _presentGetCallback = std::move(present_get_callback);
  // The position of a toggle is its tab number, so their order has to match PRESENTS,
  // LIMITED_PRESENTS and HISTORY.
  for (int i = 0; i < std::ssize(_toggles); ++i) {
    _toggles[i]->SetValueChangedFunc([this, i](bool is_on) {
      // The toggle that goes off reports too; acting on it would bring back the tab being left.
      if (is_on) OnTab(i);
    });
  }
  // Comes before the lists are filled, because they read their filter from these toggles; with all
  // of them off, nothing would be listed.
  _item_type_filter_dialog->AllSelect();
  UpdatePresentList(reply.present_list, reply.present_limit_list);
  OnTab(PRESENTS);
  // Else those that expire would be overlooked.
  if (reply.present_list.empty() && !reply.present_limit_list.empty())
    _toggles[LIMITED_PRESENTS]->SetIsOn(true);
}

void PresentBoxManager::OnTab(int index) {
  _toggle_index = index;
  _present_box_view->Owner().SetActive(index == PRESENTS);
  _present_limit_box_view->Owner().SetActive(index == LIMITED_PRESENTS);
  // Hidden even when it is the chosen tab: SetData shows it once the answer is there, so that no
  // old entries are seen meanwhile.
  _present_history_view->Owner().SetActive(false);
  if (index == HISTORY) _present_history_view->SetData();
}

void PresentBoxManager::UpdatePresentList(const std::vector<ResponsePresentData>& present_list,
                                          const std::vector<ResponsePresentData>& present_limit_list) {
  _present_box_view->SetData(present_list);
  _present_limit_box_view->SetData(present_limit_list);
  _limit_badge_obj->SetActive(!present_limit_list.empty());
}

// ---- Receiving --------------------------------------------------------------------------------

void PresentBoxManager::OnPresentGetButton(const ResponsePresentData& present) {
  const auto text = FilledText(
      "present_get_dialog_text",
      {{"#NAME#", MDataMgr::Instance().GetItemName(present.item_type, present.item_id, present.item_id_param1,
                                                   present.item_id_param2)},
       {"#VALUE#", Util::WithSeparators(present.item_num)}});
  // Copies just the index, so the question doesn't depend on the row, which may be replaced while
  // the dialog is open.
  OpenDialog(text->text, [this, index = present.index] { SendApiGetPresent({index}); });
}

void PresentBoxManager::OnPresentGetAllButton(const std::vector<int>& indexes) {
  if (indexes.empty()) return;
  const std::string count = Util::WithSeparators(std::ssize(indexes));
  OpenDialog(FilledText("present_get_all_dialog_text", {{"#VALUE#", count}})->text,
             [this, indexes] { SendApiGetPresent(indexes); });
}

void PresentBoxManager::OpenDialog(const std::string& text, Action on_ok) {
  _simple_dialog->OpenDialog(GetTextData("確認")->text, text, nullptr, std::move(on_ok));
}

// One way for a single present and for many: the request takes a list of indexes. The guard in the
// answer covers a box that was closed while waiting.
void PresentBoxManager::SendApiGetPresent(const std::vector<int>& indexes) {
  ApiManager& api = ApiManager::Instance();
  api.CreateRequest<ApiPresentGetMgr>(indexes);
  api.SendApi<ApiPresentGetMgr>([self = Ref(*this)] {
    if (self) self->ShowReceived();
  });
}

// The lists are new already; what the server offers to buy comes after what was received.
void PresentBoxManager::ShowReceived() {
  const auto reply = ApiManager::Instance().GetTypeApiMgr<ApiPresentGetMgr>().Response();
  UpdatePresentList(reply->present_list, reply->present_limit_list);
  Run(_presentGetCallback);
  // The sale part of the reply may be absent, so it is tested before its list is.
  const bool is_offer = reply->present_sale_info && !reply->present_sale_info->present_sale_list.empty();
  // Has three uses below: handed to the dialog of received presents to follow it, called at once
  // if nothing was received, or left out if there is no offer either, in which case another dialog
  // tells the user. It tests is_offer itself because the first case passes it on either way.
  const Action offer = [this, reply, is_offer] {
    if (!is_offer) return;
    _present_sale_check_dialog->OpenDialog(
        *reply, [this, reply] { SendApiPresentSale(reply->present_sale_info->present_sale_list); });
  };
  if (!reply->present_get_list.empty())
    _present_get_dialog->OpenDialog(*reply, offer);
  else if (is_offer)
    offer();
  else
    _present_no_get_dialog->OpenDialog(*reply, nullptr);
}

// Sends the indexes of all presents offered, once the user has agreed. The reply carries both
// lists again, so it is handled like a receipt: lists first, then the owner's callback, then the
// closing dialog.
void PresentBoxManager::SendApiPresentSale(const std::vector<ResponsePresentData>& presents) {
  std::vector<int> indexes;
  for (const ResponsePresentData& present : presents) indexes.push_back(present.index);
  ApiManager& api = ApiManager::Instance();
  api.CreateRequest<ApiPresentSaleMgr>(indexes);
  api.SendApi<ApiPresentSaleMgr>([self = Ref(*this)] {
    if (!self) return;
    const auto reply = ApiManager::Instance().GetTypeApiMgr<ApiPresentSaleMgr>().Response();
    self->UpdatePresentList(reply->present_list, reply->present_limit_list);
    Run(self->_presentGetCallback);
    self->_present_sale_end_dialog->OpenDialog(*reply);
  });
}

}  // namespace tovrik
