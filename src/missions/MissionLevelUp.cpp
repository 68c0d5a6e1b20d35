/*
 * Plays a gain of experience as a gauge that grows frame by frame, then opens a second window if a
 * new level was reached. The method setup fills the labels and starts RunGauge, which draws each
 * step through ShowExp; SpanOf turns a total of experience into a level and its bounds. A tap on
 * the mask or the back key only sets _is_skipped, which the task reads on its next pass.
 */
#include "src/missions/MissionLevelUp.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "src/content/MDataMgr.h"
#include "src/content/MissionTables.h"
#include "src/content/SocialTables.h"
#include "src/missions/MissionRewardAcquiredDialog.h"
#include "src/ui/SoundManager.h"
#include "src/ui/UtilBinding.h"

namespace tovrik {

ENGINE_COMPONENT(LevelUpAnimation)
ENGINE_COMPONENT(MissionLevelUp)

void LevelUpAnimation::SetData(int before_lv, int after_lv) {
  _before_lv_value_text->SetText(std::to_string(before_lv));
  _after_lv_value_text->SetText(std::to_string(after_lv));
  std::vector<std::string> rewards;
  // Starts after the old level, whose reward the user has had: from 3 to 5 it reads the rows of 4
  // and 5. A level without a row adds nothing.
  for (int lv = before_lv + 1; lv <= after_lv; ++lv)
    if (const auto row = MDataMgr::Instance().GetMUserLvRewardModelMgr().Get(lv))
      rewards.push_back(row->reward_str);
  _level_up_reward_view->setup(MissionRewardItemList::Read(rewards), true);
}

// ---- The gauge --------------------------------------------------------------------------------

namespace {

void PlaySe(int id) {
  if (const Ref<SoundManager> sound = SoundManager::OfApp(); sound && id > 0) sound->PlaySE(id);
}

// How much the gauge grows in a frame: a twentieth of the gain, and ever less from 60 percent on; but never
// more than a twentieth of the level.
int GaugeStep(int shown, int gained, int level_length) {
  const int usual = gained / 20;
  // The division needs a gain above 0. RunGauge asks for a step only while shown, which starts at
  // 0, is below gained.
  const float share = static_cast<float>(shown) / static_cast<float>(gained);
  // With a gain of 1000 the usual step is 50. At 750 shown the share is 0.75, and 0.25 of 50 is
  // cut to 12.
  const int step = share < 0.6f ? usual : static_cast<int>((1 - share) * static_cast<float>(usual));
  // The floor of 1 keeps the gauge moving when the gain is below 20, and in the last level, where
  // a length of 0 makes the cap 0.
  return std::max(std::min(step, level_length / 20), 1);
}

}  // namespace

void MissionLevelUp::Startup() {
  for (const int id : {_gauge_add_se_id, _gauge_add_end_se_id})
    if (id > 0) SoundManager::OfApp()->LoadResourcesSound(ProjectDefine::SoundType::Se, id);
}

void MissionLevelUp::setup(int before_exp, int after_exp, Action close_action) {
  _close_action = std::move(close_action);
  _is_skipped = false;
  _exp_add_val_text->SetText(std::to_string(after_exp - before_exp));
  ShowExp(before_exp);
  Util::SetButtonAct(_close_btn, [this] { Close(); });
  Util::SetButtonAct(
      _lvup_anim_skip_mask, [this] { _is_skipped = true; }, DEFAULT_SE::NONE);
  Show();
  StartTask(RunGauge(before_exp, after_exp));
}

// If level 4 starts at 300 and level 5 at 500, then 350 gives 4, 300 and 500, and ShowExp shows
// 150 still to go and a gauge filled to 0.25. The last level gets its start as its end too, which
// ShowExp takes as the sign for a full gauge.
MissionLevelUp::Span MissionLevelUp::SpanOf(int exp) {
  const auto& levels = MDataMgr::Instance().GetMUserLvExpHolder();
  const auto level = levels.GetMUserLvExp_fromExp(exp);
  if (!level) return {};
  const auto next = levels.GetMUserLvExp(level->lv + 1);
  return {level->lv, level->exp, next ? next->exp : level->exp};
}

void MissionLevelUp::ShowExp(int exp) {
  const Span level = SpanOf(exp);
  _lv_val_text->SetText(std::to_string(level.lv));
  _exp_max_text->SetText(std::to_string(std::max(level.end - exp, 0)));
  const bool is_last = level.end <= level.start;
  _gauge->SetFillAmount(
      is_last ? 1 : static_cast<float>(exp - level.start) / static_cast<float>(level.end - level.start));
}

Task MissionLevelUp::RunGauge(int before_exp, int after_exp) {
  const int gained = after_exp - before_exp, before_lv = SpanOf(before_exp).lv;
  int lv = before_lv;
  float interval = _gauge_se_interval_seconds, since_tick = 0;
  _lvup_anim_skip_mask->Owner().SetActive(true);
  // Each pass draws before it tests for the end, so the full gain is drawn last, also after a skip
  // or when nothing was gained.
  for (int shown = 0;;) {
    if (_is_skipped) shown = gained;
    const Span level = SpanOf(before_exp + shown);
    ShowExp(before_exp + shown);
    // The exchange stores the new level and gives back the old one, so this holds for one pass per
    // change. A skip across several levels plays the sound once.
    const bool is_new_level = std::exchange(lv, level.lv) != level.lv;
    if (is_new_level) PlaySe(_gauge_add_end_se_id);
    since_tick += Time::Delta();
    if (since_tick >= interval) {
      if (!is_new_level) PlaySe(_gauge_add_se_id);
      since_tick = 0;
    }
    if (shown >= gained) break;
    // From 60 percent on the steps shrink, and the ticks move apart with them, by a hundredth of a
    // second more in each pass.
    if (static_cast<float>(shown) >= 0.6f * static_cast<float>(gained)) interval += 0.01f;
    shown = std::min(shown + GaugeStep(shown, gained, level.end - level.start), gained);
    co_await NextFrame{};
  }
  _lvup_anim_skip_mask->Owner().SetActive(false);
  if (lv == before_lv) co_return;
  _level_up_animation->SetData(before_lv, lv);
  _level_up_animation->Show();
}

void MissionLevelUp::OnBackKey() {
  // RunGauge keeps the mask active just while the gauge grows, so its flag tells the two cases
  // apart.
  if (_lvup_anim_skip_mask->Owner().IsActiveSelf())
    _is_skipped = true;
  else
    Close();
}

void MissionLevelUp::Close() {
  Hide();
  // The field is emptied before the action runs, so closing again can't run the same action twice.
  Run(std::exchange(_close_action, nullptr));
}

}  // namespace tovrik
