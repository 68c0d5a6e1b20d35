/*
 * Steers the scenery of a draw by setting parameters and triggers on the animator, and reads its
 * progress back from the playing clip's name. Around that it moves the gauge, puts a result's
 * names, picture, model and rarity on show, and picks the group for the number of draws.
 * SetLotraNum has to come before SetActiveLotraRenObject, which goes by the stored number. Clips
 * call back with texts that start short tweens, each kind with a handle of its own.
 */
#include "src/economy/lotra/LotraAnimation3Controller.h"

#include "engine/anim/Animator.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/graphics/Bloom.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiDrawing.h"
#include "src/browse/ItemDetailInfoView.h"
#include "src/content/MDataMgr.h"
#include "src/content/UtilLoader.h"
#include "src/core/Localization.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilText.h"
#include "src/economy/lotra/LotraItemModels.h"
#include "src/economy/lotra/LotraRarityObjects.h"

#include <boost/algorithm/string.hpp>

#include <algorithm>

namespace tovrik {

ENGINE_COMPONENT(LotraAnimation3Controller)

namespace {

// Added per frame and not per second: from 0 the gauge is fully seen after about ten frames,
// however long those take.
constexpr float GROUP_STEP = 0.1f;  // a frame, of the gauge's alpha
constexpr std::string_view CLIP_TIME = "_ClipTime";

ItemCommonData DataOf(const ResponseLotraItem& item) {
  return MDataMgr::Instance().GetItemCommonData(item.item_type, item.item_id, item.item_id_param1,
                                                item.item_id_param2);
}

}  // namespace

int LotraAnimation3Controller::RankOf(const ResponseLotraResultData& result) {
  return result.item.empty() ? 0 : DataOf(result.item.front()).rank;
}

void LotraAnimation3Controller::Init() {
  _gate_gage_group->_alpha = 0;
  _gate_gage_image->SetFillAmount(0);
}

void LotraAnimation3Controller::StartAnimation() {
  _animator->SetBool("gage_wait", false);
  // Triggers left over from an earlier run are cleared before the first clip plays, or they could
  // push the new run onward at once.
  _animator->ResetTrigger("Tap");
  ReSetSkipParam();
  _animator->Play("LotraAnim_initialize");
}

void LotraAnimation3Controller::LoadModels(const std::vector<ResponseLotraResultData>& results) {
  if (_item_models) _item_models->Load(results);
}

// ---- The graph --------------------------------------------------------------------------------

int LotraAnimation3Controller::DrawGateIntro(int animation_rarity) {
  int gate = animation_rarity, rate = 50;
  // Each pass may lower the gate by one, and each success makes the next rarer: the draw is 0 to
  // 99 and values up to the rate count, so 51 in 100 at first, then 11. Rarity 1 thus begins as 0
  // in 51% of cases. Rarity 2 stays 2 in about 24%, shows 1 in about 70% and 0 in about 6%. Rarity
  // 0 skips the loop.
  for (int i = 0; i < animation_rarity && gate > 0; ++i) {
    if (std::uniform_int_distribution(0, 99)(_random) > rate) continue;
    --gate;
    rate /= 5;
  }
  return gate;
}

void LotraAnimation3Controller::SetRarityParam(int max_rarity) {
  const int wait = GetAnimationRarity(max_rarity), gate = DrawGateIntro(wait);
  _animator->SetInt("rarity_gate_intro", gate);
  _animator->SetInt("rarity_wait", wait);
  VekDbg::Log("rarity_gate_intro = " + std::to_string(gate) + ", rarity_wait = " + std::to_string(wait));
}

void LotraAnimation3Controller::SetLotraNum(int count) {
  // Kept here as well, since it later chooses the group of objects.
  _lotra_num = count;
  _animator->SetInt("lotra_num", count);
}
void LotraAnimation3Controller::GateOpen() {
  // Unlike the triggers this stays set, until StartAnimation takes it back.
  _animator->SetBool("gage_wait", true);
}
void LotraAnimation3Controller::SetTapParam() {
  _animator->SetTrigger("Tap");
}
void LotraAnimation3Controller::SetSkipParam() {
  _animator->SetTrigger("Skip");
}
void LotraAnimation3Controller::SetWaitSkipParam() {
  _animator->SetTrigger("wait_skip");
}
void LotraAnimation3Controller::SetRenSkipParam() {
  _animator->SetTrigger("ren_skip");
}
void LotraAnimation3Controller::ReSetSkipParam() {
  for (const char* trigger : {"Skip", "wait_skip", "ren_skip"}) _animator->ResetTrigger(trigger);
}

bool LotraAnimation3Controller::IsPlaying(const char* word) const {
  // Any place in the name will do, so the words must not contain each other: "_generate" isn't
  // found in "_after_generation".
  return _animator->ClipName().find(word) != std::string::npos;
}

bool LotraAnimation3Controller::IsResultAnimationEnd() const {
  return IsPlaying("_result") && _animator->NormalisedTime() > 0.99f;
}

// ---- The gauge --------------------------------------------------------------------------------

Task LotraAnimation3Controller::ShowGateGauge() {
  while (_gate_gage_group->_alpha < 1) {
    _gate_gage_group->_alpha += GROUP_STEP;
    co_await NextFrame{};
  }
}

void LotraAnimation3Controller::AddGateGauge() {
  // Tested before the step, so the last one may ask for slightly more than 1. With the preset
  // values a call adds 0.1 and SubGateGauge takes 0.045, so filling takes about 10 calls and
  // draining about 23.
  if (!IsMaxGateGauge()) _gate_gage_image->SetFillAmount(_gate_gage_image->FillAmount() + _add_gauge);
}

void LotraAnimation3Controller::SubGateGauge() {
  if (!IsNoneGateGauge())
    _gate_gage_image->SetFillAmount(_gate_gage_image->FillAmount() - _drain_share * _add_gauge);
}

bool LotraAnimation3Controller::IsMaxGateGauge() const {
  return _gate_gage_image->FillAmount() >= 1;
}
bool LotraAnimation3Controller::IsNoneGateGauge() const {
  return _gate_gage_image->FillAmount() <= 0;
}

// ---- Items ------------------------------------------------------------------------------------

void LotraAnimation3Controller::SetNamesLine(const Ref<RichText>& line, const ResponseLotraResultData& result,
                                             int ItemCommonData::*id,
                                             std::string (MDataMgr::*name)(int) const) {
  std::vector<int> ids;
  std::vector<std::string> names;
  for (const ResponseLotraItem& item : result.item) {
    const int next = DataOf(item).*id;
    // Ids of 0 or less mean no name, and repeats are told by id, not by text: 3, 0, 3, 5 gives the
    // names of 3 and 5.
    if (next <= 0 || std::ranges::find(ids, next) != ids.end()) continue;
    ids.push_back(next);
    std::string text = (MDataMgr::Instance().*name)(next);
    if (!text.empty()) names.push_back(std::move(text));
  }
  line->Owner().Parent()->SetActive(!names.empty());
  if (names.empty()) return;
  line->SetFont(Util::LoadFont(LocalizationTableStringManager::Instance().GetDefaultFontName()));
  line->SetText(boost::join(names, ", "));
}

void LotraAnimation3Controller::ShowItem(const ResponseLotraItem& item) {
  MDataMgr::Instance().SetText(_item_name, DataOf(item).disp_name_id);
  // Stopped first, so that a slow picture of the item before can't replace this one.
  _loading_image.Stop();
  _loading_image = StartTask(Util::SetItemLargeIconImageAssetBundle(
      _item_image, item.item_type, item.item_id, item.item_id_param1, item.item_id_param2));
}

void LotraAnimation3Controller::SetLotraResultData(const ResponseLotraResultData& result) {
  // Both lines come before the test for an empty result, so that their rows are hidden then, while
  // the rest keeps what it showed. They name all items of the result; everything below tells of
  // the first.
  SetNamesLine(_brand_name, result, &ItemCommonData::brand_id, &MDataMgr::GetBrandName);
  SetNamesLine(_title_name, result, &ItemCommonData::title_id, &MDataMgr::GetTitleName);
  if (result.item.empty()) return;
  const ResponseLotraItem& item = result.item.front();
  const int rank = RankOf(result);
  ShowItem(item);
  _item_models->Show(item);
  if (_item_rarity_view) _item_rarity_view->LoadRarityImage(rank);
  // The graph gets the reduced rarity, the other displays the full rank: for rank 5 that is 2 here
  // and 5 for them.
  _animator->SetInt("rarity_result", GetAnimationRarity(rank));
  _result_rarity_obj_controller->SetRarity(rank);
  if (_new_obj) _new_obj->SetActive(item.new_flg == 1);
}

void LotraAnimation3Controller::SetActiveLotraRenObject(const std::vector<ResponseLotraResultData>& results) {
  const Ref<LotraAnimation3RenGroup> used = _lotra_num == 1    ? _active_object_ren_01
                                            : _lotra_num == 10 ? _active_object_ren_10
                                                               : _active_object_ren_11;
  for (const auto& group : {_active_object_ren_01, _active_object_ren_10, _active_object_ren_11})
    if (group != used) group->Owner().SetActive(false);
  // Filled while the other groups are already hidden and before it is switched on itself.
  used->SetData(results);
  used->Owner().SetActive(true);
}

// ---- Called by clips --------------------------------------------------------------------------

void LotraAnimation3Controller::AnimationEvent_BloomIntensity(const std::string& text) {
  StartTween(_animation_event_bloom, _bloom->_intensity, text,
             [](LotraAnimation3Controller& its, float value) { its._bloom->_intensity = value; });
}

void LotraAnimation3Controller::AnimationEvent_ItemOpen(const std::string& text) {
  // Starts from the material's present value, so a tween that cuts off another goes on from where
  // that one was.
  StartTween(_animation_event_cloptime, _item_image->OwnMaterial().GetFloat(CLIP_TIME), text,
             [](LotraAnimation3Controller& its, float value) {
               its._item_image->OwnMaterial().Set(CLIP_TIME, value);
             });
}

void LotraAnimation3Controller::StartTween(TaskHandle& running, float from, const std::string& text,
                                           Set set) {
  std::vector<std::string> parts;
  boost::split(parts, boost::erase_all_copy(text, " "), boost::is_any_of(","));
  // Spaces and empty parts are dropped: "3, 0.5" means to 3 within half a second. An empty text
  // keeps the value as it is. The target is read by atoi, which cuts off a fraction; the time may
  // have one.
  std::erase(parts, "");
  const float to = parts.empty() ? from : static_cast<float>(std::atoi(parts[0].c_str()));
  const float seconds = parts.size() < 2 ? 0 : std::strtof(parts[1].c_str(), nullptr);
  // Two tweens of one kind would write the same value in turns, so the older ends here.
  running.Stop();
  running = StartTask(Tween(from, to, seconds, set));
}

Task LotraAnimation3Controller::Tween(float from, float to, float seconds, Set set) {
  if (seconds > 0) {
    co_await NextFrame{};
    // The time of the first frame waited for counts already. From 1 to 3 in 0.5 seconds, with
    // frames of 0.125, this gives 1.5, 2 and 2.5; the loop ends before the target, which the last
    // line sets exactly.
    for (float passed = Time::Delta(); passed < seconds; passed += Time::Delta()) {
      set(*this, Lerp(from, to, passed / seconds));
      co_await NextFrame{};
    }
  }
  set(*this, to);
}

}  // namespace tovrik
