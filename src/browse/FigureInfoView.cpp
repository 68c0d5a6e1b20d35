/*
 * Shows one figure's details in a panel that can be folded, unfolded and hidden. SetData fills the
 * panel and makes it visible at once, while folding, unfolding and hiding run as one animation
 * task held in _playing; whoever starts another stops the former first. The animations drive
 * _lowered, which OnLateFrame turns into the panel's position.
 */
#include "src/browse/FigureInfoView.h"

#include "engine/anim/Animator.h"
#include "engine/core/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/UiDrawing.h"
#include "src/browse/ItemDetailInfoView.h"
#include "src/content/FigureTables.h"
#include "src/core/ItemParam.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(FigureInfoView)

void FigureInfoView::OnCreated() {
  Util::SetButtonAct(_open_button, [this] { ChangeDispInfo(true); });
  Util::SetButtonAct(_close_button, [this] { ChangeDispInfo(false); });
  ShowDetails(_has_figure_info_opened);
}

void FigureInfoView::ChangeDispInfo(bool is_opened) {
  _has_figure_info_opened = is_opened;
  _playing.Stop();
  _playing = StartTask(PlayAnimForFigureInfo(is_opened, nullptr));
  // Unfolding reports the new height at once, so that room is there while the panel rises; folding
  // reports it when the animation has ended.
  if (is_opened) Run(_height_changed_act);
}

Task FigureInfoView::PlayAnimForFigureInfo(bool is_opening, Action end_action) {
  _detail_obj->SetActive(true);
  _animation->Play(is_opening ? "FigureInfo-Open" : "FigureInfo-Close");
  co_await NextFrame{};
  co_await Until{[this] { return _animation->NormalisedTime() >= 1; }};
  _animation->Play("Show", 0, 1);
  _lowered = 0;
  ShowDetails(is_opening);
  // An end action replaces the height report, as when Hide closes the whole panel.
  if (end_action)
    end_action();
  else if (!is_opening)
    Run(_height_changed_act);
}

void FigureInfoView::OnLateFrame() {
  UiRect& rect = Owner().Rect();
  // With _lowered at 0.25 and details 400 high, y becomes -100; x stays as it is.
  rect.SetAnchoredPosition({rect.AnchoredPosition().x, -_lowered * _detail_obj->Rect().Height()});
}

void FigureInfoView::Hide() {
  // Cleared before the animation, so IsOpen already says no while the panel is still sliding away.
  _is_open = false;
  if (!Owner().IsActive() || !_has_figure_info_opened) return Owner().SetActive(false);
  _group->_catches_touches = false;
  _playing.Stop();
  _playing = StartTask(PlayAnimForFigureInfo(false, [this] {
    // Folded only at the end: if SetData stops the task earlier, the flag is still true and the
    // next figure appears unfolded.
    _has_figure_info_opened = false;
    Owner().SetActive(false);
  }));
}

void FigureInfoView::SetData(const MZRPackageModel& package) {
  // Undoes whatever a stopped animation or Hide left behind: the offset, the details' visibility
  // and the blocked touches.
  _playing.Stop();
  _lowered = 0;
  ShowDetails(_has_figure_info_opened);
  _group->_catches_touches = true;
  if (Owner().IsActiveSelf()) _animation->Play("Show");
  Owner().SetActive(true);
  _is_open = true;
  ItemDetailInfoView& view = *_item_detail_info_view;
  view.SetItemName(package.disp_name_id);
  view.SetCodeName(ItemType::Figure, package.id, 0, 0, true);
  view.SetBarand(package.brand_id);
  view.SetTitle(package.title_id);
  view.SetDescription(package.description_id);
  view.SetupWebButton(ItemType::Figure, package.id, false);
  view.SetupWorldButton(package.title_id, ItemType::Figure, package.id, false);
}

void FigureInfoView::ShowDetails(bool is_shown) {
  _detail_obj->SetActive(is_shown);
  _open_button->Owner().SetActive(!is_shown);
  _close_button->Owner().SetActive(is_shown);
}

}  // namespace tovrik
