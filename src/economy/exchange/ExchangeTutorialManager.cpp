/*
 * Places the tutorial's frames around goods and its cover over the footer's menu button. Both are
 * centred on their target by way of screen coordinates. A frame then follows its cell for a
 * limited number of frames, and OnDetailShown swaps the frames for the cover and back.
 */
#include "src/economy/exchange/ExchangeTutorialManager.h"

#include "engine/core/ComponentType.h"
#include "engine/ui/UiLayer.h"
#include "src/app/Footer.h"
#include "src/app/VekApp.h"

namespace tovrik {

ENGINE_COMPONENT(ExchangeTutorialManager)

namespace {

// They may stand on different layers.
void PutOver(SceneObject& mask, const SceneObject& target) {
  const Ref<UiLayer> from = UiLayer::Of(target), to = UiLayer::Of(mask);
  if (!from || !to) return;
  const auto corners = target.Rect().WorldCorners();
  // Half the sum of two opposite corners is the centre: (0, 0) and (4, 2) give (2, 1).
  mask.SetPosition(to->ScreenToWorld(from->WorldToScreen((corners[0] + corners[2]) * 0.5f)));
}

}  // namespace

void ExchangeTutorialManager::SetMaskSizeAndPos(SceneObject& mask, const SceneObject& target,
                                                float size_rate) {
  PutOver(mask, target);
  mask.Rect().SetSize(target.Rect().Size() * size_rate);
  mask.SetActive(true);
}

void ExchangeTutorialManager::SetUnMask(int index, Ref<SceneObject> target) {
  const auto place = static_cast<size_t>(index);
  if (!target) {
    if (place < _un_mask_objs.size()) _un_mask_objs[place]->SetActive(false);
    return;
  }
  // Adds a single copy of the first frame, so new indices must come in order without gaps, as
  // SetListData passes them.
  if (place >= _un_mask_objs.size())
    _un_mask_objs.emplace_back(_un_mask_objs.front()->Copy(_un_mask_objs.front()->Parent()));
  SetMaskSizeAndPos(*_un_mask_objs[place], *target, 1);
  StartTask(ForcusUnMaskObj(_un_mask_objs[place], target));
}

Task ExchangeTutorialManager::ForcusUnMaskObj(Ref<SceneObject> un_mask, Ref<SceneObject> target) {
  // At 60 frames a second this is about 1.7 seconds.
  constexpr int FRAMES = 100;
  for (int frame = 0; frame < FRAMES; ++frame) {
    co_await NextFrame{};
    // Either object may be destroyed while the task waits.
    if (!un_mask || !target) co_return;
    PutOver(*un_mask, *target);
  }
}

void ExchangeTutorialManager::OnDetailShown(bool is_shown) {
  const VekApp& app = VekApp::Instance();
  if (!app.IsTutorialPlaying()) return;
  if (!is_shown) {
    ShowUnMask();
    HideMask();
    return;
  }
  HideUnMask();
  SetMask(app.Footer()->GetMenuOpneBtnObj());
  ShowMask();
}

}  // namespace tovrik
