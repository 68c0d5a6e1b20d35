// The presentation of a draw, from the closed gate to the last item, as somebody sees it who hurries nowhere.
#include "bench/Frames.h"
#include "engine/anim/Animator.h"
#include "src/core/ItemParam.h"
#include "src/economy/lotra/LotraAnimation3Controller.h"
#include "src/economy/lotra/LotraAnimation3View.h"
#include "src/economy/lotra/LotraItemModels.h"
#include "tests/app/InSampleWorld.h"

#include <map>

namespace tovrik {
namespace {

using State = LotraAnimation3View::LotraState;

// Plays a whole draw in the sample world and records what its frames cost. Presentation calls
// Begin, which hands the view a made-up reply and starts it, then takes one frame apart, then
// leaves the rest to Watch. Watch follows the view's state, presses and releases the finger where
// the presentation waits for it, and passes each frame through Take, which also keeps the longest
// ones by animation clip.
class Draw : public InSampleWorld {
 public:
  Draw() {
    Open("lotra");
    view = app.Get<LotraAnimation3View>("Presentation");
  }
  // GoogleTest leaves this pure virtual; the empty body allows the fixture to be created as a
  // plain object.
  void TestBody() override {}

  // As the page does, behind its cover.
  void Begin() {
    const auto reply = std::make_shared<ResponseLotraResultModel>();
    for (const ResponseLotraItem& item : ITEMS) reply->result_data.push_back({.item = {item}});
    view->SetData(reply);
    view->Show();
    view->StartAnimation();
    app.Object("Layer").SetActive(false);
  }
  void Take() {
    frames.Take(app);
    // The name is read after the frame, so a frame in which the clip changes counts for the new
    // one. Clock and work are compared separately and may come from different frames.
    const std::string clip = view->_lotra_animation_controller->_animator->ClipName();
    FrameTime& longest = longest_by_clip[clip];
    longest.clock = std::max(longest.clock, frames.All().back().clock);
    longest.work = std::max(longest.work, frames.All().back().work);
  }
  void Watch() {
    const LotraAnimation3Controller& graph = *view->_lotra_animation_controller;
    while (view->State() != State::End) {
      const bool is_charging = view->State() == State::TapWait;
      // Counted only in this state, as the test before it cuts the expression short. The count
      // isn't reset: the first 30 such frames of the whole presentation pass without a press, and
      // from the 31st on each has one.
      const bool is_waiting = view->State() == State::AfterGenerationWait && ++_seen > 30;
      const bool is_pressed = is_charging || is_waiting || graph.IsResultAnimationEnd();
      if (is_pressed) app.Press(FINGER);
      // At TapWait the finger stays down, frame after frame, until the view leaves that state;
      // otherwise a press lasts a single frame.
      do Take();
      while (is_charging && view->State() == State::TapWait);
      if (is_pressed) app.Release();
    }
    for (int i = 0; i < 60; ++i) Take();  // the list of what was drawn
  }

  Ref<LotraAnimation3View> view;
  FrameTimes frames;
  std::map<std::string, FrameTime> longest_by_clip;

  using InSampleWorld::app;

 private:
  // One of each kind that is shown in its own way.
  static constexpr ResponseLotraItem ITEMS[] = {
      {.item_type = ItemType::Figure, .item_id = 2, .num = 1, .new_flg = 1},
      {.item_type = ItemType::Diorama, .item_id = 204, .num = 1},
      {.item_type = ItemType::GalleryObj, .item_id = 101, .num = 1},
      {.item_type = ItemType::Stamp, .item_id = 5, .num = 1}};
  inline static const Spot FINGER = Spot::Units(360, 500);
  int _seen = 0;
};

void Presentation(benchmark::State& state) {
  Draw draw;
  FrameTime covered;  // the first one, behind the page's cover
  for (auto _ : state) {
    draw.Begin();
    // Taken outside of Watch, so that it appears neither in the report's frames nor among the
    // longest by clip.
    covered = TakeFrame(draw.app);
    draw.Watch();
  }
  draw.frames.Report(state, 50);
  state.counters["covered_ms"] = covered.clock;
  for (const auto& [clip, longest] : draw.longest_by_clip)
    std::printf("%-24s %6.1f ms, work %6.1f ms\n", clip.c_str(), longest.clock, longest.work);
}
BENCHMARK(Presentation)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tovrik

int main(int count, char** arguments) {
  benchmark::Initialize(&count, arguments);
  benchmark::RunSpecifiedBenchmarks();
}
