// The photo that was just taken: the user decorates it, and keeps or shares it.
#pragma once

#include "engine/graphics/RenderTarget.h"
#include "src/figure/ZRPhotoDecorationModel.h"
#include "src/ui/GotoSettingDialogView.h"

namespace engine {
class Button;
class GroupAlpha;
class Image;
class Texture;
}  // namespace engine

namespace tovrik {

class CopyrightBuilder;
class DioramaSaveCheckDialog;
class EditPage_Sub_DioramaEdit;
class HalfSheet;
struct MPhotoEffectModel;
struct PhotographingData;
class PhotoDecorationScroller;
class PhotoEffectManager;
class PhotoFillter_Base;
class SavePhotoDecorationDialog;
class SimpleDialog;
class Stamp2EditManager;
class WorldInfo;

// "EditPage/PhotoDecorationCanvas" in a scene, hidden. Stamps, effect and undo log stay for the next photo,
// as long as the editor is open. Photos are 4 wide and 5 high, out of the screen's middle.
class PhotoDecorationPanel : public Component {
 public:
  PhotoDecorationPanel();
  ~PhotoDecorationPanel() override;

  // ---- For the editor ----
  void Setup(EditPage_Sub_DioramaEdit& sub, bool is_diorama_mode);
  void StartPanel(std::shared_ptr<Texture> photo);
  void OnRectChanged() override;
  bool IsEnd() const { return !_main_corutine.IsRunning(); }
  // The buttons with which photos are saved, alone, for who saves a movie.
  void OpenSaveCaptureMovie();
  void CloseSaveCaptureMovie();
  // What the tutorial points at.
  Ref<SceneObject> GetOkButtonObj() const { return _layout_top_obj->Find("OkBtn"); }
  Ref<SceneObject> GetStampFilterBorderObj() const { return _layout_top_obj->Find("ImgBorder"); }
  Ref<SceneObject> GetLoadButtonObj() const { return _layout_top_obj->Find("LoadBtn"); }

  // ---- Saving (PhotoSaving.cpp) ----
  // Tells how it went, in the album or on the device. The callback runs when the user has read it.
  void OpenSaveConfirm(bool is_successful, bool is_album_save, Action callback = {});
  // The side record of an album entry, and its thumbnail. False when it can't be written.
  bool CreateAndSavePhotoDataFile(const std::string& file_path);
  bool CreateThumbnailTexture(const std::string& file_name, const Texture& picture, bool is_encode_type_png);
  // Of all that stands in the scene and of the stamps.
  void PickupTextDataFormDiorama(std::vector<std::string>& hashtags, CopyrightBuilder& builder);

  // ---- The decoration, and its undo log ----
  // Before each change.
  void AddBackupZRPhotoDecorationLog();
  bool IsDecorated() const;
  void StartNewDecoration();

  // ---- Templates (PhotoTemplates.cpp) ----
  // Asks for a name and keeps the decoration under it.
  Task StartSavePhotoDecorationDataCoroutine();

  Ref<SceneObject> _picture_obj;  // photo and stamps, on a layer of their own: what is kept
  Ref<SceneObject> _photo_obj;    // both, as large as the screen was when the photo was taken
  Ref<Image> _photo_img;
  Ref<SceneObject> _save_photo_obj;
  Ref<Image> _save_photo_img;
  Ref<GroupAlpha> _controls_group;
  Ref<Button> _back_button;
  Ref<SceneObject> _layout_top_obj;     // to decorate
  Ref<SceneObject> _layout_save_obj;    // to save
  Ref<SceneObject> _layout_header_obj;  // undo and redo
  Ref<Button> _undo_btn;
  Ref<Button> _redo_btn;
  Ref<Stamp2EditManager> _stamp_edit_manager;
  Ref<PhotoEffectManager> _photo_effect_manager;
  Ref<SceneObject> _world_area_obj;  // with:
  Ref<WorldInfo> _world_info;
  Ref<SavePhotoDecorationDialog> _save_template_dialog;
  Ref<HalfSheet> _select_template_sheet;
  Ref<PhotoDecorationScroller> _template_scroller;
  Ref<SceneObject> _no_template_obj;
  Ref<SimpleDialog> _delete_template_dialog;
  Ref<DioramaSaveCheckDialog> _leave_dialog;

  // ---- No screen calls these ----
  void ClearBackupZRPhotoDecorationLog();

 private:
  using DecorationPtr = std::shared_ptr<ZRPhotoDecorationModel>;

  Task tmp_main();
  void OnBack();
  ZRPhotoDecorationModel& Decoration();
  void TakeStamps(ZRPhotoDecorationModel& decoration) const;  // as they are placed now
  DecorationPtr CreateSnapshot() const;
  bool IsAddBackup(const ZRPhotoDecorationModel& snapshot) const;  // whether the log lacks it
  void StartStampMode();
  void StartEffectMode();
  void SetModeControls(bool is_mode);
  void ClearDecoration();
  void Undo();
  void Redo();
  void UpdatePhotoDecorationUndoUI();
  void SetDecoration(DecorationPtr decoration);
  void UpdateView();  // to the decoration
  void UpdatePhotoFilter(const std::shared_ptr<const MPhotoEffectModel>& row);

  Task StartSaveDecorationPhotoCoroutine();
  void ShowSaveLayout(bool is_shown);
  TaskOf<std::shared_ptr<Texture>> TakePicture();
  TaskOf<bool> SaveToAlbum();  // and tells the user
  Task LeaveAfterQuestion();
  TaskOf<bool> WriteAlbumEntry();
  PhotographingData CreatePhotographingData(const std::string& file_path);
  void SaveToDevice();
  void Share();
  Task ConfirmSave(bool is_successful, bool is_album_save, Action callback);

  Task StartSelectPhotoDecorationCoroutine();
  void LoadPhotoDecorationDataAll();
  void ShowTemplates();
  void SelectTemplate(const std::string& name);
  void ApplySelectPhotoDecorationData(const std::string& name);
  Task DeleteTemplate(std::string name);

  EditPage_Sub_DioramaEdit* _sub = nullptr;  // the page's
  bool _is_diorama_mode = true;
  TaskHandle _main_corutine;
  bool _is_end = false;
  bool _is_stamp_edit_mode = false;
  DecorationPtr _zr_photo_decoration_model;
  std::string _now_photo_decoration_name;  // of the template in use
  std::unique_ptr<PhotoFillter_Base> _photo_fillter;
  std::vector<DecorationPtr> _backup_log_list;  // the oldest first
  size_t _backup_log_index = 0;                 // the entry that is shown; past the last: something newer
  std::vector<DecorationPtr> _zr_photo_decoration_model_list;  // the templates, the newest first
  DecorationPtr _kept_decoration;  // what leaving loses nothing of: that of the opening, or saved since
  std::shared_ptr<Texture> _save_photo;
  DecorationPtr _save_decoration;              // that it shows
  std::unique_ptr<RenderTarget> _drawn_photo;  // kept: making room for one takes a frame
  bool _is_save_end = false;
  GotoSettingDialogView::GotoSettingDialogViewClass _permission_notice;

  ENGINE_DESCRIBE(PhotoDecorationPanel, Component, _picture_obj, _photo_obj, _photo_img, _save_photo_obj,
                  _save_photo_img, _controls_group, _back_button, _layout_top_obj, _layout_save_obj,
                  _layout_header_obj, _undo_btn, _redo_btn, _stamp_edit_manager, _photo_effect_manager,
                  _world_area_obj, _world_info, _save_template_dialog, _select_template_sheet,
                  _template_scroller, _no_template_obj, _delete_template_dialog, _leave_dialog)
};

}  // namespace tovrik
