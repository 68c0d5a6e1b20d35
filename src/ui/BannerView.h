// A carousel of pictures out of bundles, with a dot for each page.
#pragma once

#include "src/core/Common.h"

namespace engine {
class Button;
class Image;
class Sprite;
}  // namespace engine

namespace tovrik {

class ScrollSnap;

// A page. It can be tapped if its object is a button.
class BannerItemView : public Component {
 public:
  virtual void SetClickCallback(Action action);
  virtual void SetSprite(const std::shared_ptr<Sprite>& sprite);

  Ref<Image> _image;

 private:
  ENGINE_DESCRIBE(BannerItemView, Component, _image)
};

// Its template puts "UI/Common/Carousel" together with a page; "UI/Common/BannerView" is one with plain
// pages. It is filled by Startup, as often as needed.
class BannerView : public Component {
 public:
  using IndexAction = std::function<void(int)>;

  virtual void Startup(const std::vector<int>& banner_ids, IndexAction on_change, IndexAction on_tap);
  // Makes the pages.
  virtual void LoadBannerImage(const std::vector<int>& banner_ids);
  // `id_text` has six digits. The task outlives the carousel: it must not use it after a wait.
  virtual Task LoadBannerImageAssetBundle(Ref<BannerItemView> item, std::string folder, std::string id_text);

  void ChangeIndex(int dif, bool is_force = false);  // pages forward, or back
  bool IsLastIndex() const;
  const std::vector<Ref<BannerItemView>>& banner_item_list() const { return _banner_item_list; }

  void OnFrame() override;

  Ref<SceneObject> _content;
  Ref<BannerItemView> _base_banner_obj;
  Ref<Button> _next_button;
  Ref<Button> _back_button;
  Color BANNER_ICON_DEFAULT_COLOR;  // of the dots
  Color BANNER_ICON_DISPLAY_COLOR;  // of the dot of the page that is shown
  Ref<SceneObject> _icon_parent;
  Ref<Image> _base_banner_num_icon;
  Ref<ScrollSnap> _scroll_snap;
  bool AUTO_SNAP_FLG = false;
  float AUTO_SNAP_TIME = 10;  // seconds that a page is shown
  std::string _aseet_bundle_path = "shop/ShopBanner";

 protected:
  // A page is whatever the template holds; its picture comes later.
  Ref<BannerItemView> AddPage();
  void LoadPicture(Ref<BannerItemView> item, int banner_id);

 private:
  void UpdateBannerNumIcon(int actual_index);
  void ShowDots(int page);
  void UpdateButton();

  IndexAction _onChangeBannerFunc;
  IndexAction _onTapBannerFunc;
  std::vector<Ref<BannerItemView>> _banner_item_list;
  std::vector<Ref<Image>> _banner_num_icon_image_list;
  float _snap_timer = 0;

  ENGINE_DESCRIBE(BannerView, Component, _content, _base_banner_obj, _next_button, _back_button,
                  BANNER_ICON_DEFAULT_COLOR, BANNER_ICON_DISPLAY_COLOR, _icon_parent, _base_banner_num_icon,
                  _scroll_snap, AUTO_SNAP_FLG, AUTO_SNAP_TIME, _aseet_bundle_path)
};

}  // namespace tovrik
