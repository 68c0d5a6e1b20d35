#include "src/app/TipsManager.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "src/app/VekApp.h"
#include "src/content/ABMgr.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilText.h"
#include "src/ui/AndroidBackButtonMgr.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(TipsView)
ENGINE_COMPONENT(TipsManager)

void TipsView::Startup(std::vector<int> tip_ids, Action close_action) {
  _tip_ids = std::move(tip_ids);
  Util::SetButtonAct(
      _prev_button, [this] { ShowTip(_index - 1); }, DEFAULT_SE::SLIDE);
  Util::SetButtonAct(
      _next_button, [this] { ShowTip(_index + 1); }, DEFAULT_SE::SLIDE);
  Util::SetButtonAct(_close_button, std::move(close_action));
}

void TipsView::ShowTip(size_t index) {
  _index = index;
  const bool is_last = index + 1 >= _tip_ids.size();
  _prev_button->Owner().SetActive(index > 0);
  _next_button->Owner().SetActive(!is_last);
  _close_button->Owner().SetActive(is_last);
  _page_text->SetText(Util::Format("{0} / {1}", index + 1, _tip_ids.size()));
  _load_task.Stop();
  _image->SetSprite(VekApp::NullSprite());
  if (index < _tip_ids.size()) _load_task = StartTask(LoadPicture(_tip_ids[index]));
}

Task TipsView::LoadPicture(int tip_id) {
  const std::string name = "tips_" + Util::Digits(tip_id, 6);
  const ABMgr::Claim bundle(VekPath::GetABDataPath("tips/" + name));
  co_await bundle->WaitLoad();
  const std::string path = VekPath::GetABResourcesPath("tips/common/" + name + ".png");
  if (const auto picture = bundle->LoadAsset<Sprite>(path)) _image->SetSprite(picture);
}

void TipsManager::CreateTipsView(std::vector<int> tip_ids, Action close_action) {
  if (!_tips_view) _tips_view = Resources::Load<Template>("Prefabs/TipsView")->Instantiate<TipsView>(Owner());
  const Action close = [this, close_action = std::move(close_action)] {
    _tips_view->Owner().SetActive(false);
    Owner().SetActive(false);
    Run(close_action);
  };
  _tips_view->Startup(std::move(tip_ids), close);
  Owner().SetActive(true);
  _tips_view->Owner().SetActive(true);
  VekApp::Instance().AndroidBackBtnMgr().AddBackBtnAct(
      [this, close] {
        if (_tips_view->_close_button->Owner().IsActive()) close();
      },
      _tips_view->Owner());
  _tips_view->ShowTip(0);
}

}  // namespace tovrik
