// Shows the experience that missions have brought, and the levels.
#pragma once

#include "src/ui/ClosableWindow.h"

namespace engine {
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

class MissionRewardItemList;

// The levels and what they have brought.
class LevelUpAnimation : public ClosableWindow {
 public:
  void SetData(int before_lv, int after_lv);

  Ref<RichText> _before_lv_value_text;
  Ref<RichText> _after_lv_value_text;
  Ref<MissionRewardItemList> _level_up_reward_view;

 private:
  ENGINE_DESCRIBE(LevelUpAnimation, ClosableWindow, _before_lv_value_text, _after_lv_value_text,
                  _level_up_reward_view)
};

// The gauge grows from the old experience to the new one; a tap skips that. Then a new level is shown.
class MissionLevelUp : public AnimEndBehaviour {
 public:
  void Startup();  // loads its sounds
  void setup(int before_exp, int after_exp, Action close_action);
  // While the gauge grows, the key skips that too.
  void OnBackKey() override;

  Ref<RichText> _lv_val_text;
  Ref<RichText> _exp_add_val_text;
  Ref<RichText> _exp_max_text;  // what the next level still needs
  Ref<Image> _gauge;
  Ref<Button> _close_btn;
  Ref<Button> _lvup_anim_skip_mask;
  Ref<LevelUpAnimation> _level_up_animation;
  int _gauge_add_se_id = 114;
  int _gauge_add_end_se_id = 115;
  float _gauge_se_interval_seconds = 0.05f;

 private:
  // A level's part of the whole experience. The last level has no end.
  struct Span {
    int lv = 1;
    int start = 0;
    int end = 0;
  };
  static Span SpanOf(int exp);

  Task RunGauge(int before_exp, int after_exp);
  void ShowExp(int exp);
  void Close();

  Action _close_action;
  bool _is_skipped = false;

  ENGINE_DESCRIBE(MissionLevelUp, AnimEndBehaviour, _lv_val_text, _exp_add_val_text, _exp_max_text, _gauge,
                  _close_btn, _lvup_anim_skip_mask, _level_up_animation, _gauge_add_se_id,
                  _gauge_add_end_se_id, _gauge_se_interval_seconds)
};

}  // namespace tovrik
