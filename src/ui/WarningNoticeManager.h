// Notices that the server sends with the login: each shown once a run, on the page that it names.
#pragma once

#include "src/net/apimgr/ResponseWarningNoticeModel.h"
#include "src/ui/SimpleDialog.h"

#include <optional>

namespace tovrik {

class ToggleText;

class WarningNoticeDialog : public SimpleDialog {
 public:
  void SetHideCheck(bool is_shown);
  bool IsHideCheckOn() const;
  // Each notice has a copy of its own.
  void OnHideCallback() override { Owner().Destroy(); }

  Ref<ToggleText> _hide_check_toggle;  // "don't show again"

 private:
  ENGINE_DESCRIBE(WarningNoticeDialog, SimpleDialog, _hide_check_toggle)
};

// What the user has ticked away stays so on this device, for each user.
class WarningNoticeManager : public Component {
 public:
  std::string HideWarningNoticeKey() const;
  void SetData(const std::vector<ResponseWarningNoticeModel>& notices);
  void LoadHideWarningNoticeKey();
  void SaveHideWarningNoticeKey() const;
  void AddHideWarningNoticeKey(int id) { _hide_warning_notice_id_list.push_back(id); }
  bool IsCanDispDialog(int id) const;
  // All for the active scene at once, the first on top.
  void ShowWarningNotice();
  void CreateDialog(const ResponseWarningNoticeModel& notice);
  bool IsDispDialog() const { return !_disp_warning_notice_id_list.empty(); }

  std::string _hide_warning_notice_key = "tovrik_hide_warning_notice_key";
  std::optional<std::vector<ResponseWarningNoticeModel>> _warning_notice_data;  // none until the login
  std::vector<int> _hide_warning_notice_id_list;                                // ticked away
  std::vector<int> _disp_warning_notice_id_list;                                // open now
  std::vector<int> _disped_warning_notice_id_list;                              // shown in this run
  Ref<WarningNoticeDialog> _dialog_base;                                        // each notice gets a copy

 private:
  void OnCloseDialog(int id, Ref<WarningNoticeDialog> dialog);

  ENGINE_DESCRIBE(WarningNoticeManager, Component, _dialog_base)
};

}  // namespace tovrik
