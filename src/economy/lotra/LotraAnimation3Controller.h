// Drives the animated scenery of a draw.
#pragma once

#include "src/core/Common.h"
#include "src/economy/LotraApi.h"

#include <random>

namespace engine {
class Animator;
class Bloom;
class GroupAlpha;
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

class ItemRarityView;
class MDataMgr;
struct ItemCommonData;
class LotraAnimation3RarityObjController;
class LotraAnimation3RenGroup;
class LotraItemModels;

// The graph is told parameters and triggers, and tells where it is by the name of the clip that plays: those
// of a step have its word in their names. Clips call the operations "AnimationEvent_...".
class LotraAnimation3Controller : public Component {
 public:
  // Of its first item; 0 without one, or for one that isn't in the tables.
  static int RankOf(const ResponseLotraResultData& result);
  // The graph knows three rarities: 0 for ranks below 4, 1 for 4 and 2 above.
  static int GetAnimationRarity(int rank) { return rank < 4 ? 0 : rank == 4 ? 1 : 2; }

  void Init();
  virtual void StartAnimation();
  void LoadModels(const std::vector<ResponseLotraResultData>& results);

  // ---- The graph ----
  void SetRarityParam(int max_rarity);
  // The gate's beginning may promise less than the draw holds, never more.
  int DrawGateIntro(int animation_rarity);
  void SetLotraNum(int count);
  void GateOpen();
  void SetTapParam();
  void SetSkipParam();
  void SetWaitSkipParam();
  void SetRenSkipParam();
  void ReSetSkipParam();
  bool IsIntoroAnimationState() const { return IsPlaying("_intro"); }
  bool IsWaitAnimationState() const { return IsPlaying("_wait"); }
  bool IsGenerateAnimationState() const { return IsPlaying("_generate"); }
  bool IsAfterGenerationAnimationState() const { return IsPlaying("_after_generation"); }
  bool IsResultAnimationEnd() const;

  // ---- The gauge ----
  Task ShowGateGauge();
  void AddGateGauge();
  void SubGateGauge();
  bool IsMaxGateGauge() const;
  bool IsNoneGateGauge() const;

  // ---- Items ----
  virtual void SetLotraResultData(const ResponseLotraResultData& result);
  void SetActiveLotraRenObject(const std::vector<ResponseLotraResultData>& results);

  // ---- Called by clips ----
  // "3,0.5": to a whole number, within so many seconds. Without the time at once.
  void AnimationEvent_BloomIntensity(const std::string& text);
  void AnimationEvent_ItemOpen(const std::string& text);  // 0: nothing of its picture is seen, 1: all

  Ref<Animator> _animator;
  Ref<GroupAlpha> _gate_gage_group;
  Ref<Image> _gate_gage_image;
  Ref<RichText> _brand_name;  // its row is the parent, as is that of the title
  Ref<RichText> _title_name;
  Ref<RichText> _item_name;
  Ref<Image> _item_image;
  Ref<ItemRarityView> _item_rarity_view;  // may be none, as may be the next
  Ref<SceneObject> _new_obj;
  Ref<Bloom> _bloom;
  Ref<LotraAnimation3RenGroup> _active_object_ren_01;
  Ref<LotraAnimation3RenGroup> _active_object_ren_10;
  Ref<LotraAnimation3RenGroup> _active_object_ren_11;  // for any other number
  Ref<LotraAnimation3RarityObjController> _result_rarity_obj_controller;
  Ref<LotraItemModels> _item_models;
  float _add_gauge = 0.1f;  // a frame

  std::minstd_rand _random{std::random_device{}()};

 protected:
  bool IsPlaying(const char* word) const;
  // The names that a result's items have by that field, each once. Without any, the line's row is hidden.
  static void SetNamesLine(const Ref<RichText>& line, const ResponseLotraResultData& result,
                           int ItemCommonData::*id, std::string (MDataMgr::*name)(int) const);
  // Its name and its picture.
  void ShowItem(const ResponseLotraItem& item);

  float _drain_share = 0.45f;  // of what a frame of charging adds

 private:
  // `set` is given the steps from one value to another.
  using Set = void (*)(LotraAnimation3Controller& controller, float value);
  void StartTween(TaskHandle& running, float from, const std::string& text, Set set);
  Task Tween(float from, float to, float seconds, Set set);

  int _lotra_num = 0;
  TaskHandle _animation_event_bloom;
  TaskHandle _animation_event_cloptime;
  TaskHandle _loading_image;

  ENGINE_DESCRIBE(LotraAnimation3Controller, Component, _animator, _gate_gage_group, _gate_gage_image,
                  _brand_name, _title_name, _item_name, _item_image, _item_rarity_view, _new_obj, _bloom,
                  _active_object_ren_01, _active_object_ren_10, _active_object_ren_11,
                  _result_rarity_obj_controller, _item_models, _add_gauge, AnimationEvent_BloomIntensity,
                  AnimationEvent_ItemOpen)
};

}  // namespace tovrik
