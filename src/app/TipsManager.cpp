/*
 * Shows a series of tip pictures that the user can close once the last one is reached. TipsManager
 * makes the view at the first request, reuses it later, and hides itself together with it.
 * TipsView leaves the paging to BannerView and adds the close button, whose state follows the
 * current page.
 */
#include "src/app/TipsManager.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "src/app/VekApp.h"
#include "src/content/ABMgr.h"
#include "src/core/VekPath.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(TipsView)
ENGINE_COMPONENT(TipsManager)

void TipsView::Startup(const std::vector<int>& tip_ids, IndexAction on_change, Action close_action) {
  _aseet_bundle_path = "tips";
  const auto show_page = [this, on_change = std::move(on_change)](int page) {
    _close_button->Owner().SetActive(IsLastIndex());
    if (on_change) on_change(page);
  };
  BannerView::Startup(tip_ids, show_page, nullptr);
  Util::SetButtonAct(_close_button, std::move(close_action));
  // Set last, so it decides the opening state: with two or more tips the button starts hidden,
  // with one or none it is there at once.
  _close_button->Owner().SetActive(tip_ids.size() < 2);
}

Task TipsView::LoadBannerImageAssetBundle(Ref<BannerItemView> item, std::string folder, std::string id_text) {
  const std::string name = "tips_" + id_text;
  // The claim lives in this coroutine, so the bundle stays claimed until the picture has been
  // taken out. For folder "tips" and id "7" the bundle is "tips/tips_7" and the picture
  // "tips/common/tips_7.png".
  const ABMgr::Claim bundle(VekPath::GetABDataPath(folder + "/" + name));
  co_await bundle->WaitLoad();
  const std::string path = VekPath::GetABResourcesPath(folder + "/common/" + name + ".png");
  const auto picture = bundle->LoadAsset<Sprite>(path);
  // The item may have gone during the wait.
  if (item && picture) item->SetSprite(picture);
}

void TipsManager::CreateTipsView(const std::vector<int>& tip_ids, Action close_action) {
  if (!_tips_view) _tips_view = Resources::Load<Template>("Prefabs/TipsView")->Instantiate<TipsView>(Owner());
  // Hides first and then runs the caller's action, so an action that opens the tips again isn't
  // undone by the hiding.
  const Action close = [this, close_action = std::move(close_action)] {
    _tips_view->Owner().SetActive(false);
    Owner().SetActive(false);
    Run(close_action);
  };
  Owner().SetActive(true);
  _tips_view->Owner().SetActive(true);
  _tips_view->Startup(tip_ids, nullptr, close);
  VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct(
      [this, close] {
        // Back closes only while the close button is shown; on an earlier tip it does nothing.
        if (_tips_view->_close_button->Owner().IsActive()) close();
      },
      _tips_view->Owner());
}

}  // namespace tovrik
