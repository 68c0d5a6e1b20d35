// The lotras as banners: a carousel of large ones with all that there is to do, and a strip of small ones.
#pragma once

#include "src/economy/lotra/LotraPage.h"
#include "src/ui/BannerView.h"

namespace engine {
class Button;
class HorizontalGroup;
class Image;
class ScrollView;
}  // namespace engine

namespace tovrik {

using LotraList = ApiLotraMgr::LotraDataList;

// What the banners' buttons lead to.
struct LotraActions {
  std::function<void(const LotraPage::OnLotraData&)> draw;
  std::function<void(const LotraPage::LotraData&)> check;  // what the lotra may give
  std::function<void(const LotraPage::LotraData&)> reset;  // the emptied box
};

// Puts a picture out of a bundle on an image, when both are there.
Task LoadLotraPicture(Ref<Image> image, std::string bundle, std::string picture);

class LotraBannerItemView;

// A page for each lotra. After a draw the pages stay as they are: one whose lotra has gone keeps showing it,
// and one that came has none.
class LotraBannerView : public BannerView {
 public:
  void Startup(const LotraList& lotras, const LotraActions& actions, IndexAction on_change);
  void UpdateData(const LotraList& lotras, const LotraActions& actions);
  Task LoadBannerImageAssetBundle(Ref<BannerItemView> item, std::string folder, std::string id_text) override;

  Ref<LotraBannerItemView> Page(int index) const;
  bool IsOutOfDate() const { return _is_out_of_date; }

 private:
  bool _is_out_of_date = false;  // lotras came or went with the last update

  ENGINE_DESCRIBE(LotraBannerView, BannerView)
};

class LotraSmallBannerView : public Component {
 public:
  void SetData(const ApiLotraMgr::LotraDataModel& lotra, Action action);
  int GetLotraId() const { return _lotra_id; }

  Ref<Image> _image;
  Ref<Button> _button;
  Ref<SceneObject> _select_obj;

 private:
  int _lotra_id = 0;
  TaskHandle _loading;  // of the picture

  ENGINE_DESCRIBE(LotraSmallBannerView, Component, _image, _button, _select_obj)
};

class LotraSmallBannerManager : public Component {
 public:
  // None is marked afterwards.
  void SetData(const LotraList& lotras, const std::function<void(int index)>& action);
  int FindLotraIndex(int lotra_id) const;  // 0 for one that isn't there
  int GetLotraId(int index) const {
    return _small_banner_view_list.at(static_cast<size_t>(index))->GetLotraId();
  }
  void SetActiveSelect(int index, bool is_active);
  Ref<SceneObject> FindSmallBannerObj() const;  // the whole strip
  void OnRectChanged() override;                // the window may get another size

  Ref<ScrollView> _scroll_rect;
  Ref<SceneObject> _content;
  Ref<HorizontalGroup> _layout_group;
  Ref<LotraSmallBannerView> _small_banner_view_base;
  Ref<SceneObject> _space_obj;  // moves a short row to the middle

 private:
  void PlaceInTheMiddle();

  std::vector<Ref<LotraSmallBannerView>> _small_banner_view_list;

  ENGINE_DESCRIBE(LotraSmallBannerManager, Component, _scroll_rect, _content, _layout_group,
                  _small_banner_view_base, _space_obj)
};

}  // namespace tovrik
