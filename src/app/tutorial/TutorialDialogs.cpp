#include "src/app/tutorial/TutorialDialogs.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Text.h"
#include "src/app/TipsManager.h"
#include "src/app/tutorial/TutorialParams.h"
#include "src/content/MDataMgr.h"
#include "src/ui/widgets/CmnButton.h"

namespace tovrik::Tutorial {

ENGINE_COMPONENT_BASE(TutorialChoiceDialog)
ENGINE_COMPONENT(TutorialSkipDialog)
ENGINE_COMPONENT(TutorialPartialEndDialog)
ENGINE_COMPONENT(TutorialTipsManager)

void TutorialChoiceDialog::Startup(Action first_action, Action second_action) {
  const auto bind = [this](const Ref<CmnButton>& button, Action action) {
    button->SetButtonAct([this, action = std::move(action)] {
      Owner().SetActive(false);
      Run(action);
    });
  };
  bind(FirstButton(), std::move(first_action));
  bind(_cancel_button, std::move(second_action));
  Owner().SetActive(false);
}

void TutorialChoiceDialog::SetData(const MTutorialModel& row) {
  const std::vector<std::string> params = Params(row);
  if (params.size() < 3) return LogMissingParams(row);
  MDataMgr::Instance().SetText(_text, ToNumber<int>(params[0]));
  FirstButton()->ChangeButtonTextByTextId(ToNumber<int>(params[1]));
  _cancel_button->ChangeButtonTextByTextId(ToNumber<int>(params[2]));
  Owner().SetActive(true);
}

void TutorialTipsManager::SetData(const MTutorialModel& row) {
  if (row.tutorial_script_param.empty()) return LogMissingParams(row);
  std::vector<int> tip_ids;
  for (const std::string& param : Params(row)) tip_ids.push_back(ToNumber<int>(param));
  _tips_view = Resources::Load<Template>("Prefabs/TipsView")->Instantiate<TipsView>(Owner());
  _tips_view->Owner().SetActive(true);
  _tips_view->Startup(tip_ids, nullptr, [this] { OnCloseTips(); });
}

void TutorialTipsManager::OnCloseTips() {
  const Ref<TipsView> closed = _tips_view;
  Run(_nextScriptFunc);
  closed->Owner().SetActive(false);
}

}  // namespace tovrik::Tutorial
