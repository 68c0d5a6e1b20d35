// The debug menu's page of things to check.
#pragma once

#include "src/content/FigureTables.h"
#include "src/debug/menu/DebugPageView.h"

namespace engine {
class Button;
class Dropdown;
class TextGraphic;
class Toggle;
}  // namespace engine

namespace tovrik {

// The second page of the menu: there the app root asks for its switches.
class DebugPage2 : public DebugPageView {
 public:
  std::string GetTitle() const override { return "検証用"; }
  void Initialize() override;

  // ---- No screen calls these ----
  bool IsFpsDispMode() const;
  bool IsFigureAdditionalUnlimitedMode() const;
  bool IsGalleryAdditionalUnlimitedMode() const;

 private:
  void BindSwitches();
  void TwitterLogout() const;
  // A whole purchase, with the store and the game server.
  static Task TestPurchase(Ref<DebugPage2> page);

  void SetData_AR_Test();
  void OnAR_FigureNameValueChange(int row);
  void OnAR_FigurePoseNameValueChange(int row) { _select_ar_pose_index = row; }
  void OpenArTest() const;

  void SetPhotoPermissionText();
  Task WritePtoho();

  Ref<Toggle> _fps_disp_change_toggle;
  Ref<Button> _IAPTestButton;
  Ref<Button> _twitterLogoutButton;
  Ref<Toggle> _figure_additional_unlimited_toggle;
  Ref<Toggle> _gallery_additional_unlimited_toggle;
  Ref<Button> _release_item_check_button;
  Ref<Toggle> _toggle_force_hi_model;
  Ref<Toggle> _toggle_force_lite_model;
  Ref<TextGraphic> _figure_name_text;
  Ref<Dropdown> _figure_name_dropdown;
  Ref<Dropdown> _figure_pose_name_dropdown;
  Ref<Button> _ar_test_button;
  Ref<TextGraphic> _photoPermissionText;
  Ref<Button> _photoPermissionButton;
  Ref<Button> _photoWriteButton;
  Ref<TextGraphic> _writeResultText;

  int _select_ar_figure_index = 0;
  int _select_ar_pose_index = -1;  // -1: none was chosen yet, though the list shows its first
  std::vector<std::string> _figure_name_list;
  MZRPackageModelMgr::List _ar_zr_package_list;
  MZRPoseModelMgr::List _ar_zr_pose_list;
  TaskHandle _purchase;

  ENGINE_DESCRIBE(DebugPage2, DebugPageView, _fps_disp_change_toggle, _IAPTestButton, _twitterLogoutButton,
                  _figure_additional_unlimited_toggle, _gallery_additional_unlimited_toggle,
                  _release_item_check_button, _toggle_force_hi_model, _toggle_force_lite_model,
                  _figure_name_text, _figure_name_dropdown, _figure_pose_name_dropdown, _ar_test_button,
                  _photoPermissionText, _photoPermissionButton, _photoWriteButton, _writeResultText)
};

}  // namespace tovrik
