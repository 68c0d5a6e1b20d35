// The stamps over a photo, and how fingers move them.
#pragma once

#include "src/figure/IStamp.h"
#include "src/figure/ZRPhotoDecorationModel.h"
#include "src/photo/StampItems.h"

namespace engine {
class Button;
class EventTrigger;
class Image;
class UiLayer;
struct PointerEvent;
}  // namespace engine

namespace tovrik {

class Stamp2CreateItem;
class Stamp2CreateManager;
using SelectStampFunc = std::function<void(const std::shared_ptr<CretaeStampModel>&)>;

// A corner of the chosen stamp's frame: the stamp grows and turns with it.
class Stamp2ScaleButton : public Component {
 public:
  void Initialize(Stamp2CreateItem& item);

  Ref<EventTrigger> _event_trigger;

 private:
  void OnBeginDrag(const PointerEvent& event);
  void OnDrag(const PointerEvent& event);
  void HoldAt(Vec2 pixels);

  Ref<Stamp2CreateItem> _item;
  float _begin_distance = 0;  // from the stamp's middle
  float _begin_scale = 0;
  float _begin_angle = 0;  // from the stamp's rotation to the finger

  ENGINE_DESCRIBE(Stamp2ScaleButton, Component, _event_trigger)
};

// One finger moves and chooses a stamp, two resize and turn it. It stands on the picture's own object.
class Stamp2CreateItem : public Component {
 public:
  static constexpr float MAX_STAMP_SCALE = 5;

  void SetData(int man_id, std::shared_ptr<const MStampModel> row, SelectStampFunc select_func,
               std::function<void(bool)> add_backup_log_act, Action on_delete_call);
  void SetSelect(bool is_select);
  bool IsSelect() const { return _is_select; }
  void SetActiveEditMode(bool is_edit_mode);
  bool IsDragd() const { return _is_drag; }
  const std::shared_ptr<CretaeStampModel>& GetModel() const { return _create_stamp_model; }
  int GetManId() const { return _create_stamp_model->man_id; }

  IStampModel CretaeIStampModel() const;
  // At once, or when the picture has come.
  void RestoreStamp(const IStampModel& saved);
  // To the next multiple of 45 degrees.
  void RotateStamp();

  // For the corners.
  void AddBackup() const;
  Vec2 PointFromMiddle(Vec2 pixels) const;  // in units of the layer
  void SetScale(float scale);
  void SetRotation(float degrees);

  void OnFrame() override;
  void OnLateFrame() override;
  void OnDisabled() override;

 private:
  void OnEndCreateStamp();
  void ApplySaved();
  void UpdateSelectScale();
  void PlaceTools();
  Vec2 PointOnParent(Vec2 pixels) const;
  const Stamp2CreateManager& Layer() const;
  void OnBeginDrag(const PointerEvent& event);
  void OnDrag(const PointerEvent& event);
  void BeginGesture();
  void EndGesture();

  Ref<Image> _stamp_image;
  Ref<Button> _stamp_button;
  Ref<EventTrigger> _event_trigger;
  Ref<UiLayer> _select_obj;  // the frame, in front of all stamps
  Ref<SceneObject> _tools;   // beside the frame: the two buttons
  Ref<Button> _delete_button;
  Ref<Button> _stamp_rotate_fetch_button;
  std::vector<Ref<Stamp2ScaleButton>> _scale_button;

  std::shared_ptr<CretaeStampModel> _create_stamp_model;
  SelectStampFunc _select_func;
  std::function<void(bool)> _add_backup_log_act;
  bool _is_initialized = false;  // the picture has come, or there is none
  bool _is_select = false;
  std::optional<IStampModel> _saved;  // what it was restored from

  int _finger_count = 0;  // on it
  bool _has_begun = false;
  bool _is_drag = false;
  bool _is_multi_touch_drag = false;  // until all fingers are gone: the last one moves nothing
  Vec2 _diff_pos{0};                  // from the finger to the stamp
  int _pre_touch_count = 0;
  float _multi_touch_base_distance = 0;
  float _multi_touch_base_scale = 0;
  float _multi_touch_base_angle = 0;
  float _multi_touch_euler_angle = 0;

  ENGINE_DESCRIBE(Stamp2CreateItem, Component, _stamp_image, _stamp_button, _event_trigger, _select_obj,
                  _tools, _delete_button, _stamp_rotate_fetch_button, _scale_button)
};

// The layer with the stamps. Its first child is the template for them.
class Stamp2CreateManager : public Component {
 public:
  const std::shared_ptr<CretaeStampModel>& CreateStamp(std::shared_ptr<const MStampModel> row,
                                                       SelectStampFunc select_func);
  std::vector<IStampModel> CreateIStampList() const;
  void ClearAllStamp() { _stamp_item_list.Clear(); }
  void DeleteStamp(int man_id, SceneObject& holder) { _stamp_item_list.Delete(man_id, holder); }
  void ChangePriorityUp(int man_id) { _stamp_item_list.Move(man_id, 1); }
  void ChangePriorityDown(int man_id) { _stamp_item_list.Move(man_id, -1); }
  void SetSelect(int man_id) { _stamp_item_list.SelectOnly(man_id); }
  bool IsSelect(int man_id) const;
  bool IsDraged() const;  // any of them
  void SetActiveEditMode(bool is_edit_mode);
  Ref<Stamp2CreateItem> FindItem(int man_id) const { return _stamp_item_list.Find(man_id); }
  int GetStampNum() const { return _stamp_item_list.Count(); }
  void OnStart() override { KeepScreen(); }
  // Saved places are pixels of the present screen from now on, also after it was turned.
  void KeepScreen();
  const StampScreen& GetScreen() const { return _screen; }
  Vec2 ToSavedPixels(Vec2 place) const;
  Vec2 FromSavedPixels(Vec2 pixels) const;

  void SetAddBackupLogAct(std::function<void(bool)> action) { _add_backup_log_act = std::move(action); }
  void EntryDeleteCall(Action action) { _onDeleteCall = std::move(action); }

  // ---- No screen calls these ----
  void ClearAllSelect() { _stamp_item_list.SelectNone(); }

 private:
  Ref<Stamp2CreateItem> _item_base;
  StampItems<Stamp2CreateItem> _stamp_item_list;
  int _next_man_id = 0;  // never used again
  StampScreen _screen;
  std::function<void(bool)> _add_backup_log_act;
  Action _onDeleteCall;

  ENGINE_DESCRIBE(Stamp2CreateManager, Component, _item_base)
};

}  // namespace tovrik
