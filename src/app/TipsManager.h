// Pictures that explain the app, to page through.
#pragma once

#include "src/ui/BannerView.h"

namespace tovrik {

// It can be closed on the last tip.
class TipsView : public BannerView {
 public:
  using BannerView::Startup;
  void Startup(const std::vector<int>& tip_ids, IndexAction on_change, Action close_action);
  Task LoadBannerImageAssetBundle(Ref<BannerItemView> item, std::string folder, std::string id_text) override;

  Ref<Button> _close_button;

 private:
  ENGINE_DESCRIBE(TipsView, BannerView, _close_button)
};

class TipsManager : public Component {
 public:
  // The view is made once.
  void CreateTipsView(const std::vector<int>& tip_ids, Action close_action = nullptr);

 private:
  Ref<TipsView> _tips_view;

  ENGINE_DESCRIBE(TipsManager, Component)
};

}  // namespace tovrik
