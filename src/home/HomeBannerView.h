// The banners of the home page.
#pragma once

#include "src/core/Host.h"
#include "src/core/ProjectDefine.h"
#include "src/net/apimgr/HomeApi.h"
#include "src/ui/BannerView.h"

namespace engine {
class RichText;
}

namespace tovrik {

struct MHomeBannerModel;

class HomeBannerItemView : public BannerItemView {
 public:
  void SetEndTime(const std::string& end_time);
  void SetPlace(ProjectDefine::HomeBannerType type);  // that it leads to: the pictures have no words

  // Both go with the labels that they stand on.
  Ref<RichText> _end_time_text;
  Ref<RichText> _place_text;

 private:
  ENGINE_DESCRIBE(HomeBannerItemView, BannerItemView, _end_time_text, _place_text)
};

// "UI/Home/HomeBannerView". The most important banner comes first; a tap leads to what it tells of.
class HomeBannerView : public BannerView {
 public:
  struct IHomeBannerView {
    virtual ~IHomeBannerView() = default;
    virtual void ChangeMode(int mode, int mode_category) = 0;  // of the home page
  };

  using BannerView::Startup;
  void Startup(const std::vector<ResponseHomeBannerData>& rows, Host<IHomeBannerView> host);
  Task LoadBannerImageAssetBundle(Ref<BannerItemView> item, std::string folder, std::string id_text) override;
  void OnHomeBanner(const MHomeBannerModel& banner);
  static bool IsAccessVelmorWeb(const std::string& address);

 private:
  Host<IHomeBannerView> _interfaceObject;

  ENGINE_DESCRIBE(HomeBannerView, BannerView)
};

}  // namespace tovrik
