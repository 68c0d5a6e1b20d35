// The lotras that can be drawn now.
#pragma once

#include "src/economy/lotra/LotraBanners.h"

namespace tovrik {

class LotraItemCheckManager;

// Carousel and strip have one selection.
class LotraTopView : public Component {
 public:
  void SetData(const LotraList& lotras, std::function<void(const LotraPage::OnLotraData&)> on_draw,
               std::function<void(const LotraPage::LotraData&)> on_box_reset);
  // After a draw or a reset; begins with the first lotra again.
  void UpdateData(const LotraList& lotras);
  void OnLotraSmallBanner(int index);

  int FindLotraIndex(int lotra_id) const { return _lotra_small_banner_manager->FindLotraIndex(lotra_id); }
  // On the strip, which shows what the last update brought.
  int GetSelectLotraId() const;
  // Whether the last update brought other lotras than the carousel has.
  bool IsOutOfDate() const { return _banner_view->IsOutOfDate(); }
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }

  // ---- What guides point at, on the first lotra ----
  Ref<SceneObject> FindDetailButtonObj() const;
  Ref<SceneObject> FindPointObj() const;
  Ref<SceneObject> FindLotraButtonObj(int lotra_button_type) const;
  Ref<SceneObject> FindSmallBannerObj() const { return _lotra_small_banner_manager->FindSmallBannerObj(); }

  Ref<LotraBannerView> _banner_view;
  Ref<LotraSmallBannerManager> _lotra_small_banner_manager;
  Ref<LotraItemCheckManager> _lotra_item_check_manager;

 private:
  void ShowSmallBanners(const LotraList& lotras);
  void OnChangeLotra(int index);
  void OnLotraCheckButton(const LotraPage::LotraData& lotra);

  LotraActions _actions;
  int _select_lotra_index = 0;

  ENGINE_DESCRIBE(LotraTopView, Component, _banner_view, _lotra_small_banner_manager,
                  _lotra_item_check_manager)
};

}  // namespace tovrik
