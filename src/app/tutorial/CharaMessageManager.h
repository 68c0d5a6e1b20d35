// What the guide says.
#pragma once

#include "src/content/MissionTables.h"
#include "src/core/Common.h"

namespace engine {
class Button;
class Image;
class RichText;
}  // namespace engine

namespace tovrik::Tutorial {

class UnMaskManager;

// One box, somewhere on the screen. A tap leads on, once.
class CharaMessageView : public Component {
 public:
  void Startup(Action next_script_act);
  // Taps beside the box count, too. Without the dark layer the page is free, and gets them as well.
  void Show(bool is_page_free);
  void Hide();
  void SetPos(float y_shift);
  // -1 for none, here and with the name.
  void SetCharaImage(int chara_id);
  void SetNameText(int text_id);
  void SetMessageText(int text_id);

  void OnFrame() override;

  float _base_pos_y = 0;

 private:
  void GoOn();

  Ref<Image> _chara_image;
  Ref<SceneObject> _chara_name_group_obj;
  Ref<RichText> _chara_name_text;
  Ref<RichText> _message_text;
  Ref<Button> _tap_button;
  Ref<SceneObject> _tap_next_obj;
  Action _next_script_act;
  Vec2 _tap_size{0};  // all of the screen
  bool _is_page_free = false;

  ENGINE_DESCRIBE(CharaMessageView, Component, _base_pos_y, _chara_image, _chara_name_group_obj,
                  _chara_name_text, _message_text, _tap_button, _tap_next_obj)
};

class CharaMessageManager : public Component {
 public:
  void Startup(const Action& next_script_act);
  void SetData(const MTutorialModel& row);
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }

 private:
  void SetCharaImage(int chara_id);

  std::vector<Ref<CharaMessageView>> _chara_message_view_list;
  Ref<UnMaskManager> _un_mask_manager;
  Ref<CharaMessageView> _select_chara_message_view;
  int _chara_id = -1;
  bool _has_greeted = false;
  int _select_pos_type = -1;

  ENGINE_DESCRIBE(CharaMessageManager, Component, _chara_message_view_list, _un_mask_manager)
};

}  // namespace tovrik::Tutorial
