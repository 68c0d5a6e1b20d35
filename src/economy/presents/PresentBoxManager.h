// The present box: what waits for the user, and what he has received.
#pragma once

#include "src/economy/presents/ItemTypeFilterDialog.h"
#include "src/economy/presents/PresentItemView.h"

namespace tovrik {

class PresentBoxManager;
class PresentGetDialog;
class PresentSaleCheckDialog;
class PresentSaleEndDialog;
class SimpleDialog;
class ToggleText;

// One of the box's two lists: presents that wait for ever, and those with a time limit.
class PresentBoxView : public Component {
 public:
  // Shows the kinds that the filter dialog has on.
  void SetData(const std::vector<ResponsePresentData>& presents);

  Ref<PresentBoxManager> _present_box_manager;
  Ref<Vek::VekVerticalScrollView> _scroll_view;
  Ref<Button> _get_all_button;
  Ref<RichText> _present_num_text;
  Ref<Button> _item_type_filter_button;

 private:
  void CreateScrollItem();
  void OnGetAllPresent();

  PresentScrollDataModel::Rows _data_list;  // of all kinds
  ItemTypeFilterDialog::ItemTypes _filter_item_list;

  ENGINE_DESCRIBE(PresentBoxView, Component, _present_box_manager, _scroll_view, _get_all_button,
                  _present_num_text, _item_type_filter_button)
};

class PresentHistoryView : public Component {
 public:
  // Asks for the history and shows it. Nothing when the user has gone to another tab meanwhile.
  void SetData();

  Ref<PresentBoxManager> _present_box_manager;
  Ref<Vek::VekVerticalScrollView> _scroll_view;
  Ref<RichText> _present_num_text;

 private:
  ENGINE_DESCRIBE(PresentHistoryView, Component, _present_box_manager, _scroll_view, _present_num_text)
};

// In front of everything; gone when it has closed.
class PresentBoxManager : public ClosableWindow {
 public:
  enum Tab { PRESENTS, LIMITED_PRESENTS, HISTORY };

  // The action runs each time that the user has received something or sold it.
  static PresentBoxManager& Open(const ResponsePresentListModel& reply, Action present_get_callback);
  void OnPresentGetButton(const ResponsePresentData& present);
  void OnPresentGetAllButton(const std::vector<int>& indexes);
  int GetToggleIndex() const { return _toggle_index; }
  void OnHideCallback() override { Owner().Destroy(); }

  std::vector<Ref<ToggleText>> _toggles;  // in the order of Tab
  Ref<SceneObject> _limit_badge_obj;      // presents with a time limit wait, whatever tab is open
  Ref<PresentBoxView> _present_box_view;
  Ref<PresentBoxView> _present_limit_box_view;
  Ref<PresentHistoryView> _present_history_view;
  Ref<PresentGetDialog> _present_get_dialog;
  Ref<PresentGetDialog> _present_no_get_dialog;
  Ref<ItemTypeFilterDialog> _item_type_filter_dialog;
  Ref<PresentSaleCheckDialog> _present_sale_check_dialog;
  Ref<PresentSaleEndDialog> _present_sale_end_dialog;
  Ref<SimpleDialog> _simple_dialog;

 private:
  void SetData(const ResponsePresentListModel& reply, Action present_get_callback);
  void OnTab(int index);
  void OpenDialog(const std::string& text, Action on_ok);
  void SendApiGetPresent(const std::vector<int>& indexes);
  void ShowReceived();
  void SendApiPresentSale(const std::vector<ResponsePresentData>& presents);
  void UpdatePresentList(const std::vector<ResponsePresentData>& present_list,
                         const std::vector<ResponsePresentData>& present_limit_list);

  int _toggle_index = PRESENTS;
  Action _presentGetCallback;

  ENGINE_DESCRIBE(PresentBoxManager, ClosableWindow, _toggles, _limit_badge_obj, _present_box_view,
                  _present_limit_box_view, _present_history_view, _present_get_dialog, _present_no_get_dialog,
                  _item_type_filter_dialog, _present_sale_check_dialog, _present_sale_end_dialog,
                  _simple_dialog)
};

}  // namespace tovrik
