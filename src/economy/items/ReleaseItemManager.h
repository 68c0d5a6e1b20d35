// The poses and parts of a figure, and the way to unlock them.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
class Image;
class ScrollView;
}  // namespace engine

namespace tovrik {

class ReleaseItemAllDialog;
class ReleaseItemDialog;
class ReleaseMissingItmeDialog;
class ToggleText;

namespace ItemSale {

struct ReleaseTargetItemData {
  int item_type = 0;  // a pose or a part
  int item_id = 0;    // of the package
  int item_id_param1 = 0;
  int release_item_id = 0;

  bool operator==(const ReleaseTargetItemData&) const = default;
  bool IsOwned() const;
  bool IsMissingParts() const;  // that the pose uses
};

class ReleaseItemView : public Component {
 public:
  using Target = ReleaseTargetItemData;

  void SetData(const Target& target, std::function<void(const Target&)> on_release);
  void UpdateLock();
  const Target& GetData() const { return _release_target_item_data; }

 private:
  Ref<Image> _thumb_image;
  Ref<Button> _thumb_button;
  Ref<SceneObject> _lock_obj;
  Ref<SceneObject> _release_missing_obj;  // seen on a pose whose parts are missing
  Target _release_target_item_data;
  TaskHandle _loading;  // of the picture

  ENGINE_DESCRIBE(ReleaseItemView, Component, _thumb_image, _thumb_button, _lock_obj, _release_missing_obj)
};

class ReleaseItemManager : public Component {
 public:
  // The action runs with the package's id after something was unlocked.
  void SetData(int package_id, std::function<void(int)> update_release_all_btn);
  void OnReleaseAllItem(int package_id);

 private:
  void ShowTab(size_t index);
  void OnReleaseItem(const ReleaseTargetItemData& target);
  void UpdateViews();

  Ref<ScrollView> _scroll_rect;
  Ref<ReleaseItemView> _release_item_view_base;
  std::vector<Ref<ToggleText>> _toggles;  // poses, parts
  Ref<ReleaseItemDialog> _release_item_detail_dialog;
  Ref<ReleaseMissingItmeDialog> _release_missing_itme_dialog;
  Ref<ReleaseItemAllDialog> _release_all_item_dialog;

  int _package_id = 0;
  std::function<void(int)> _update_release_all_btn_act;
  std::vector<Ref<ReleaseItemView>> _release_item_view_list;  // the first ones are in use
  size_t _used_view_num = 0;

  ENGINE_DESCRIBE(ReleaseItemManager, Component, _scroll_rect, _release_item_view_base, _toggles,
                  _release_item_detail_dialog, _release_missing_itme_dialog, _release_all_item_dialog)
};

}  // namespace ItemSale

}  // namespace tovrik
