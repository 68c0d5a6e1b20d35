// The tiles at the top of the home page.
#pragma once

#include "src/home/HomeBannerView.h"
#include "src/home/HomeTopView.h"

namespace engine {
class Button;
class Image;
class RichText;
class Text;
}  // namespace engine

namespace tovrik {

// What HomeTopView keeps in its list, whatever the kind of tile. Both hooks do nothing by default,
// so a tile without posts, such as the banners, needs no override.
class HomeTopObject : public Component {
 public:
  virtual void UpdateObject() {}
  virtual void UpdateAfterAction(const HomeTopView::Post& /*post*/) {}

  // Set by HomeTopView::AddTile before the tile's SetData, which already needs it for pictures.
  Ref<HomeTopView> _homeTopView;

 private:
  ENGINE_DESCRIBE(HomeTopObject, Component)
};

// Joins the banner view to the page: the banners go down to it, and a change of mode asked for
// there comes back through ChangeMode and is passed on to the page.
class HomeTopViewInformationBannerObject : public HomeTopObject, public HomeBannerView::IHomeBannerView {
 public:
  void SetData(const std::vector<ResponseHomeBannerData>& banners) {
    _homeBannerView->Startup(banners, *this);
  }
  void ChangeMode(int mode, int mode_category) override {
    _homeTopView->Page().ChangeMode(mode, mode_category);
  }

  Ref<HomeBannerView> _homeBannerView;

 private:
  ENGINE_DESCRIBE(HomeTopViewInformationBannerObject, HomeTopObject, _homeBannerView)
};

// How a contest ended: the winner large, and whoever came next.
class HomeTopViewContestObject : public HomeTopObject {
 public:
  void SetData(const WebApi_HomeTop2::ContestResultData& result);
  void UpdateObject() override;

  Ref<Button> _button;
  Ref<Button> _imageButton;
  Ref<Button> _userIconButton;
  Ref<RichText> _contestTitle;
  Ref<Image> _image;
  Ref<Image> _userIcon;
  Ref<Text> _userNameText;
  Ref<SceneObject> _winnerObject;  // all of the winner
  Ref<SceneObject> _rankObjectParent;
  // Place i is for entry i + 1, as entry 0 is the winner.
  std::vector<Ref<SceneObject>> _rankObjectList;

 private:
  void ShowEntry(SceneObject& place, const AppSNS::ContestData& entry) const;
  // Index into all entries, the winner being 0; one past the end is ignored.
  void OpenContestData(size_t index) const;

  // Own copy, read by the button handlers and by each UpdateObject after SetData has returned.
  WebApi_HomeTop2::ContestResultData _contestResultData;

  ENGINE_DESCRIBE(HomeTopViewContestObject, HomeTopObject, _button, _imageButton, _userIconButton,
                  _contestTitle, _image, _userIcon, _userNameText, _winnerObject, _rankObjectParent,
                  _rankObjectList)
};

// Some posts of a theme, and the way to all of them.
class HomeTopViewAppSNSThemeObject : public HomeTopObject {
 public:
  using Posts = std::vector<HomeTopView::Post>;
  // Mode and category are what the tile's button hands to the page; they also choose the titles.
  void SetData(int mode, int category, const Posts& posts);
  void UpdateObject() override;
  void UpdateAfterAction(const HomeTopView::Post& post) override;

  Ref<Button> _button;
  Ref<RichText> _titleText;
  Ref<RichText> _subText;
  std::vector<Ref<SceneObject>> _appSNSGameObjectList;  // the places for posts
  std::vector<Ref<SceneObject>> _rowList;               // that hold them

 private:
  void Show(SceneObject& place, const AppSNS::AppSNSData& post) const;
  // The index is that of a place, and needs a post at the same position.
  void OnNice(size_t index);

  // Post i stands in place i of _appSNSGameObjectList. The two may differ in length: surplus posts
  // aren't shown, surplus places are switched off.
  Posts _appSNSDataList;

  ENGINE_DESCRIBE(HomeTopViewAppSNSThemeObject, HomeTopObject, _button, _titleText, _subText,
                  _appSNSGameObjectList, _rowList)
};

}  // namespace tovrik
