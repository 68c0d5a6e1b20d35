/*
 * Shows the lines of a tutorial character in one of several boxes and moves the script on at a
 * tap. For a script row the manager shows the box that the row chooses, hides the others and fills
 * in picture, name and text. Startup has to come first: it gives the boxes the action for the next
 * step and notes the size of their tap buttons. Between rows the manager remembers box and
 * character, so an unchanged picture isn't set again.
 */
#include "src/app/tutorial/CharaMessageManager.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"
#include "src/app/tutorial/TutorialParams.h"
#include "src/app/tutorial/UnMaskManager.h"
#include "src/content/MDataMgr.h"
#include "src/core/util/UtilText.h"
#include "src/ui/SoundManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik::Tutorial {

ENGINE_COMPONENT(CharaMessageView)
ENGINE_COMPONENT(CharaMessageManager)

// ---- One box ----------------------------------------------------------------------------------

void CharaMessageView::Startup(Action next_script_act) {
  _next_script_act = std::move(next_script_act);
  // Noted before Show can enlarge the button, so that it can be set back later.
  _tap_size = _tap_button->Owner().Rect().Size();
  Util::SetButtonAct(_tap_button, [this] { GoOn(); });
  Hide();
}

void CharaMessageView::GoOn() {
  // Off before the action runs, so a second tap can't skip a step. The order matters: the action
  // may show this same box, and Show turns the button on again.
  _tap_button->SetInteractable(false);
  Run(_next_script_act);
}

void CharaMessageView::Show(bool is_page_free) {
  _is_page_free = is_page_free;
  _tap_button->Owner().Rect().SetSize(is_page_free ? Owner().Rect().Size() : _tap_size);
  Owner().SetActive(true);
  _tap_button->SetInteractable(true);
}

void CharaMessageView::OnFrame() {
  // Takes the taps outside the box when the page is free. Those inside are left to the button, so
  // one tap doesn't count twice.
  if (!_is_page_free || !Input::PointerWentDown() || !_tap_button->IsInteractable()) return;
  const Vec2 point = UiLayer::Of(Owner())->ScreenToLocal(Owner(), Input::PointerPosition());
  if (!Owner().Rect().Box().Contains(point)) GoOn();
}

void CharaMessageView::Hide() {
  Owner().SetActive(false);
}

void CharaMessageView::SetPos(float y_shift) {
  Vec2 position = Owner().Rect().AnchoredPosition();
  // Counted from the base position, so shifts of successive rows don't add up.
  position.y = _base_pos_y + y_shift;
  Owner().Rect().SetAnchoredPosition(position);
}

void CharaMessageView::SetCharaImage(int chara_id) {
  _chara_image->Owner().SetActive(chara_id != -1);
  if (chara_id == -1) return;
  _chara_image->SetSprite(Resources::Load<Sprite>("Tutorial/Chara/chara_" + Util::Digits(chara_id, 4)));
}

void CharaMessageView::SetNameText(int text_id) {
  _chara_name_group_obj->SetActive(text_id != -1);
  if (text_id != -1) MDataMgr::Instance().SetText(_chara_name_text, text_id);
}

void CharaMessageView::SetMessageText(int text_id) {
  _tap_next_obj->SetActive(true);
  MDataMgr::Instance().SetText(_message_text, text_id);
}

// ---- All of them ------------------------------------------------------------------------------

void CharaMessageManager::Startup(const Action& next_script_act) {
  for (const Ref<CharaMessageView>& view : _chara_message_view_list) view->Startup(next_script_act);
}

// Text, box, how far it is moved up, how dark it is behind, picture and name.
void CharaMessageManager::SetData(const MTutorialModel& row) {
  const std::vector<std::string> params = Params(row);
  const auto pos_type = ParamNumber<size_t>(params, 1, 0);
  // The fallback when the row's box number is past the end of the list: all boxes are then hidden,
  // and the first one still takes the text.
  _select_chara_message_view = _chara_message_view_list.front();
  for (size_t i = 0; i < _chara_message_view_list.size(); ++i) {
    const Ref<CharaMessageView>& view = _chara_message_view_list[i];
    if (i != pos_type) {
      view->Hide();
      continue;
    }
    view->SetPos(ParamNumber<float>(params, 2, 0));
    view->Show(!_un_mask_manager->Owner().IsActiveSelf());
    _select_chara_message_view = view;
  }
  // Another box may hold another picture. After character 7 in box 0, a row with 7 in box 1 finds
  // -1 here, so the picture is set anew.
  if (_select_pos_type != static_cast<int>(pos_type)) _chara_id = -1;
  _select_pos_type = static_cast<int>(pos_type);
  _un_mask_manager->SetBalckBackAlpha(ParamNumber<float>(params, 3, 1));
  SetCharaImage(ParamNumber(params, 4, -1));
  _select_chara_message_view->SetNameText(ParamNumber(params, 5, -1));
  _select_chara_message_view->SetMessageText(ToNumber<int>(params.front()));
  Show();
}

void CharaMessageManager::SetCharaImage(int chara_id) {
  // A row without a character stops at the first test, so it doesn't use up the one greeting.
  if (chara_id != -1 && !std::exchange(_has_greeted, true)) SoundManager::Say(SoundManager::GUIDE::HELLO);
  // -1 passes even if it was -1 before, since a newly chosen box may still show a picture.
  if (chara_id == -1 || chara_id != _chara_id) _select_chara_message_view->SetCharaImage(chara_id);
  _chara_id = chara_id;
}

}  // namespace tovrik::Tutorial
