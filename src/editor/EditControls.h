// The controls of the editor, one class for each panel, so that the scene says which is which.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "src/ui/widgets/ButtonToggle.h"
#include "src/ui/widgets/ToggleText.h"

namespace tovrik {

// Above: where one is, and what concerns the whole.
class EditHeader : public Component {
 public:
  // Nothing in this class sets its fields. They have to be filled before the editor's code follows
  // them, as that code mostly does so without a null test.
  Ref<Button> _step_ui_back_btn;
  Ref<Button> _step_ui_menu_btn;
  Ref<Button> _step_ui_header_undo_btn;
  Ref<Button> _step_ui_header_redo_btn;
  Ref<Button> _step_ui_header_help_btn;
  Ref<Button> _step_ui_diorama_save_btn;
  Ref<Button> _step_ui_step_menu_opne_btn;
  Ref<SceneObject> _step_ui_header_progressbar_obj;  // the cost, with the children "bar" and "Text"
  Ref<SceneObject> _header_menu_obj;                 // the steps:
  // These four choose the step: base, figures, props and photo. The step menu offers the same four
  // as buttons, so a new step concerns both classes.
  Ref<ToggleText> _step_ui_select_background_tgl;
  Ref<ToggleText> _step_ui_add_figure_tgl;
  Ref<ToggleText> _step_ui_add_small_article_tgl;
  Ref<ToggleText> _step_ui_photo_tgl;
  // Stands apart from the steps above, since a single figure has a name and a cost to show but no
  // steps to walk through.
  Ref<SceneObject> _header_figure_group_obj;  // of the single figure:
  Ref<RichText> _header_code_name_text;
  Ref<RichText> _header_figure_name_text;
  Ref<SceneObject> _step_ui_header_figure_cost_obj;

  // Repeats the class, its base and its fields, because the language can't list them by itself. A
  // field added, removed or renamed above has to be changed here too.
  ENGINE_DESCRIBE(EditHeader, Component, _step_ui_back_btn, _step_ui_menu_btn, _step_ui_header_undo_btn,
                  _step_ui_header_redo_btn, _step_ui_header_help_btn, _step_ui_diorama_save_btn,
                  _step_ui_step_menu_opne_btn, _step_ui_header_progressbar_obj, _header_menu_obj,
                  _step_ui_select_background_tgl, _step_ui_add_figure_tgl, _step_ui_add_small_article_tgl,
                  _step_ui_photo_tgl, _header_figure_group_obj, _header_code_name_text,
                  _header_figure_name_text, _step_ui_header_figure_cost_obj)
};

// The list of steps, with what is seldom needed.
class EditStepMenu : public Component {
 public:
  Ref<SceneObject> _step_menu_menu_window_obj;
  Ref<SceneObject> _diorama_obj;              // all of it that a single figure doesn't need
  Ref<SceneObject> _step_menu_menu_list_obj;  // with the children "Menu-1" ...
  // The number in these names is no running index: it jumps from 3 to 6, so code can't count from
  // 1 to 4 to reach the four buttons.
  Ref<Button> _step_menu_menu_1_btn;          // figures
  Ref<Button> _step_menu_menu_2_btn;          // base
  Ref<Button> _step_menu_menu_3_btn;          // props
  Ref<Button> _step_menu_menu_6_btn;          // photo
  // Each caption belongs to the button of the same number, with the same gap between 3 and 6.
  Ref<RichText> _step_menu_menu_1_text;
  Ref<RichText> _step_menu_menu_2_text;
  Ref<RichText> _step_menu_menu_3_text;
  Ref<RichText> _step_menu_menu_6_text;
  Ref<SceneObject> _step_menu_progressbar_obj;
  Ref<Button> _step_menu_input_field_btn;  // the diorama's name, on its child "Text"
  Ref<RichText> _step_menu_world_name_text;
  Ref<Button> _step_menu_close_1_btn;
  Ref<Button> _step_menu_close_2_btn;
  Ref<Button> _step_menu_help_btn;
  Ref<Button> _step_menu_uioff_btn;
  Ref<Button> _step_menu_bgmlist_btn;

  // The order here follows the fields above, which makes a forgotten one easy to spot.
  ENGINE_DESCRIBE(EditStepMenu, Component, _step_menu_menu_window_obj, _diorama_obj, _step_menu_menu_list_obj,
                  _step_menu_menu_1_btn, _step_menu_menu_2_btn, _step_menu_menu_3_btn, _step_menu_menu_6_btn,
                  _step_menu_menu_1_text, _step_menu_menu_2_text, _step_menu_menu_3_text,
                  _step_menu_menu_6_text, _step_menu_progressbar_obj, _step_menu_input_field_btn,
                  _step_menu_world_name_text, _step_menu_close_1_btn, _step_menu_close_2_btn,
                  _step_menu_help_btn, _step_menu_uioff_btn, _step_menu_bgmlist_btn)
};

// What can be done with the selected object.
class EditObjectMenu : public Component {
 public:
  // Move and rotate each have an object of their own below, with the buttons that make sense only
  // in that state.
  Ref<ToggleText> _step_ui_object_menu_footer_togglegroup_move_tgl;
  Ref<ToggleText> _step_ui_object_menu_footer_togglegroup_rotategroup_rotate_tgl;
  // Shows "FixFree", "FixX", "FixY" or "FixZ".
  Ref<Button> _step_ui_object_menu_footer_togglegroup_rotategroup_axis_btn;
  // The view from above can also be ended by other code, so EndSkyMode and the cleanup of
  // tmp_StartCamSkyMode_Coroutine both set this toggle themselves instead of relying on a tap.
  Ref<ToggleText> _step_ui_object_menu_upright_sky_mode_tgl;
  Ref<SceneObject> _move_obj;  // shown while it is moved:
  Ref<Button> _landing_btn;
  Ref<SceneObject> _rot_obj;  // shown while it is turned:
  Ref<Button> _rot_reset_btn;
  // One button for each axis, so a figure can be set upright or on its side exactly, which is hard
  // with a finger.
  Ref<Button> _rotate_extra_obj_x;  // by 90 degrees
  Ref<Button> _rotate_extra_obj_y;
  Ref<Button> _rotate_extra_obj_z;
  Ref<Button> _pose_edit_btn;
  Ref<Button> _light_setting_btn;
  // Spelled this way throughout; a search for the usual spelling won't find it.
  Ref<Button> _select_cansel_btn;
  // The lock belongs to the object, in its _is_lock, and this toggle only shows and changes it.
  // After a change of selection it has to be set anew.
  Ref<ToggleText> _edit_lock_tgl;

  ENGINE_DESCRIBE(EditObjectMenu, Component, _step_ui_object_menu_footer_togglegroup_move_tgl,
                  _step_ui_object_menu_footer_togglegroup_rotategroup_rotate_tgl,
                  _step_ui_object_menu_footer_togglegroup_rotategroup_axis_btn,
                  _step_ui_object_menu_upright_sky_mode_tgl, _move_obj, _landing_btn, _rot_obj,
                  _rot_reset_btn, _rotate_extra_obj_x, _rotate_extra_obj_y, _rotate_extra_obj_z,
                  _pose_edit_btn, _light_setting_btn, _select_cansel_btn, _edit_lock_tgl)
};

// The placed figures or props as icons, and the base's choice.
class EditLayers : public Component {
 public:
  Ref<Button> _step_ui_layers_add_btn;
  Ref<SceneObject> _step_ui_layers_scroll_content_obj;
  // An icon's template: "Mask/Image", "DelButton", "LockImg", "Selected".
  Ref<SceneObject> _step_ui_layers_scroll_layer_obj;

  ENGINE_DESCRIBE(EditLayers, Component, _step_ui_layers_add_btn, _step_ui_layers_scroll_content_obj,
                  _step_ui_layers_scroll_layer_obj)
};

// Posing works on control points, and the panel has two faces: one group of controls while no
// point is chosen, another for the chosen point. Code that changes the choice has to switch both
// groups, or the panel shows neither or both.
class EditPosing : public Component {
 public:
  Ref<Button> _step_ui_poseing_ok_btn;
  Ref<Button> _step_ui_poseing_save_btn;
  Ref<Button> _step_ui_poseing_parting_difficulty_btn;  // how many control points there are:
  // One picture for each level of the button above; the level shown should be the only one active.
  Ref<SceneObject> _step_ui_poseing_parting_difficulty_btn_mode_1_obj;
  Ref<SceneObject> _step_ui_poseing_parting_difficulty_btn_mode_2_obj;
  Ref<SceneObject> _step_ui_poseing_parting_difficulty_btn_mode_3_obj;
  Ref<SceneObject> _step_ui_poseing_notselected_obj;  // while no point is chosen:
  Ref<Button> _step_ui_poseing_notselected_pose_btn;
  Ref<Button> _step_ui_poseing_notselected_parts_btn;
  Ref<SceneObject> _step_ui_poseing_selected_obj;  // for the chosen point:
  // The two toggles decide what a drag does to the chosen point, so they have a meaning only while
  // the group above is shown.
  Ref<ToggleText> _step_ui_poseing_selected_toggle_mode_tgl;
  Ref<ToggleText> _step_ui_poseing_selected_toggle_rotate_tgl;
  Ref<SceneObject> _step_ui_poseing_groupbase_obj;
  Ref<ToggleText> _step_ui_poseing_groupbase_cam_parts_zoom_tgl;

  ENGINE_DESCRIBE(EditPosing, Component, _step_ui_poseing_ok_btn, _step_ui_poseing_save_btn,
                  _step_ui_poseing_parting_difficulty_btn, _step_ui_poseing_parting_difficulty_btn_mode_1_obj,
                  _step_ui_poseing_parting_difficulty_btn_mode_2_obj,
                  _step_ui_poseing_parting_difficulty_btn_mode_3_obj, _step_ui_poseing_notselected_obj,
                  _step_ui_poseing_notselected_pose_btn, _step_ui_poseing_notselected_parts_btn,
                  _step_ui_poseing_selected_obj, _step_ui_poseing_selected_toggle_mode_tgl,
                  _step_ui_poseing_selected_toggle_rotate_tgl, _step_ui_poseing_groupbase_obj,
                  _step_ui_poseing_groupbase_cam_parts_zoom_tgl)
};

// One figure, to be looked at.
class EditFigureView : public Component {
 public:
  // Leads to ResetCam_FigureMode, which also turns the figure's base back, not just the camera.
  Ref<Button> _step_ui_figure_cam_reset_btn;
  // Starts posing for the object selected at the time of the press, after closing open menus.
  Ref<Button> _step_ui_figure_edit_btn;
  // Goes to the same photographing step that a whole diorama uses; a single figure has none of its
  // own.
  Ref<Button> _step_ui_figure_photo_mode_btn;
  Ref<Button> _step_ui_figure_ar_mode_btn;
  Ref<Button> _step_ui_figure_ar_unsupported_btn;
  // One button for three states: each press goes from stopped to right, from right to left, and
  // from left to stopped.
  Ref<Button> _step_menu_table_btn;  // the turntable:
  // Of these three pictures just one is active: the plain image when stopped, checkl for left and
  // checkr for right.
  Ref<SceneObject> _step_menu_table_btn_image_obj;
  Ref<SceneObject> _step_menu_table_btn_checkl_obj;
  Ref<SceneObject> _step_menu_table_btn_checkr_obj;
  Ref<Button> _axis_btn;  // what a finger turns: "FixFree", "FixX", "FixY" or "FixZ"
  // Hidden on devices without a gyroscope, so its value can't be switched on there by hand.
  Ref<ToggleText> _step_menu_gyro_tgl;
  // Opens the view of random lights, or closes it if it was open. It is shown as selected only
  // after opening.
  Ref<ButtonToggle> _random_light_setting_button;

  ENGINE_DESCRIBE(EditFigureView, Component, _step_ui_figure_cam_reset_btn, _step_ui_figure_edit_btn,
                  _step_ui_figure_photo_mode_btn, _step_ui_figure_ar_mode_btn,
                  _step_ui_figure_ar_unsupported_btn, _step_menu_table_btn, _step_menu_table_btn_image_obj,
                  _step_menu_table_btn_checkl_obj, _step_menu_table_btn_checkr_obj, _axis_btn,
                  _step_menu_gyro_tgl, _random_light_setting_button)
};

// The controls for taking photos. The automatic camera borrows them: while it plays it hides the
// settings, the lens and the view button, keeps the shutter for filming, and shows its own end
// button.
class EditTakePhoto : public Component {
 public:
  // PlayAutoCamera makes it untouchable during its fades and hides it while a film is recorded, so
  // code that shows it again must restore both states.
  Ref<Button> _step_ui_take_photo_shutter_btn;
  Ref<ButtonToggle> _step_ui_take_photo_lens_btn;
  Ref<ButtonToggle> _step_ui_take_photo_camera_set_view_btn;
  // The whole settings group. Hiding it also hides what lies inside, without changing the state of
  // the single toggles.
  Ref<SceneObject> _step_ui_take_photo_view_setting_obj;
  Ref<Button> _step_ui_take_photo_view_setting_view_btn;  // opens and closes:
  Ref<SceneObject> _step_ui_take_photo_view_setting_settingopen_obj;
  Ref<ToggleText> _step_ui_take_photo_view_setting_gyro_tgl;
  Ref<ToggleText> _step_ui_take_photo_view_setting_ar_tgl;     // the device's camera as background
  Ref<Button> _step_ui_take_photo_back_cam_device_change_btn;  // where there are several, the next one
  Ref<RichText> _step_ui_take_photo_back_cam_device_name;
  // Its selected look is taken back by the cleanup of PlayAutoCamera, however the playing ended.
  Ref<ButtonToggle> _step_ui_take_photo_view_setting_autocamera_btn;
  Ref<SceneObject> _step_ui_take_photo_view_autocview_group_obj;  // while the automatic camera plays:
  // Runs whatever the footer's back button would do, so it stops a recording first and ends the
  // playing otherwise.
  Ref<Button> _step_ui_take_photo_view_autocamera_end_btn;
  // Shown only between the first fade-in and the last fade-out of the automatic camera, and hidden
  // again by its cleanup.
  Ref<SceneObject> _video_capture_button_obj;

  ENGINE_DESCRIBE(EditTakePhoto, Component, _step_ui_take_photo_shutter_btn, _step_ui_take_photo_lens_btn,
                  _step_ui_take_photo_camera_set_view_btn, _step_ui_take_photo_view_setting_obj,
                  _step_ui_take_photo_view_setting_view_btn, _step_ui_take_photo_view_setting_settingopen_obj,
                  _step_ui_take_photo_view_setting_gyro_tgl, _step_ui_take_photo_view_setting_ar_tgl,
                  _step_ui_take_photo_back_cam_device_change_btn, _step_ui_take_photo_back_cam_device_name,
                  _step_ui_take_photo_view_setting_autocamera_btn,
                  _step_ui_take_photo_view_autocview_group_obj, _step_ui_take_photo_view_autocamera_end_btn,
                  _video_capture_button_obj)
};

}  // namespace tovrik
