// The presentation of a draw: the way through it for each rarity, and the short cuts.
#include "engine/anim/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "src/core/ItemParam.h"
#include "src/economy/lotra/LotraAnimation3Controller.h"
#include "src/economy/lotra/LotraAnimation3View.h"
#include "src/economy/lotra/LotraItemModels.h"
#include "src/economy/uncalled/LotraAnimationView.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {
namespace {

using State = LotraAnimation3View::LotraState;

// The draws to choose from: figures appear as models, the stamp as a flat picture. MANO_TAN alone
// is marked as new.
constexpr ResponseLotraItem CRATE{.item_type = ItemType::DioramaParts, .item_id = 106, .num = 1};
constexpr ResponseLotraItem MANO_TAN{.item_type = ItemType::Figure, .item_id = 1, .num = 1, .new_flg = 1};
constexpr ResponseLotraItem GRAN_DOL{.item_type = ItemType::Figure, .item_id = 2, .num = 1};
constexpr ResponseLotraItem STAMP{.item_type = ItemType::Stamp, .item_id = 5, .num = 1};

// Drives the presentation without a real draw: Begin hands it made-up results, and the helpers
// follow its states. The view holds the state, the graph the clips and the gauge, so most steps
// look at both.
class LotraAnimation : public InSampleWorld {
 protected:
  LotraAnimation() {
    Open("lotra");
    view = app.Get<LotraAnimation3View>("Presentation");
    graph = app.Get<LotraAnimation3Controller>("Presentation");
    page_layer = app.Object("Layer");
  }
  // As the page does, behind its cover.
  void Begin(const std::vector<ResponseLotraItem>& items) {
    // One result for each item, since the presentation shows result by result.
    const auto reply = std::make_shared<ResponseLotraResultModel>();
    for (const ResponseLotraItem& item : items) reply->result_data.push_back({.item = {item}});
    view->SetData(reply);
    view->Show();
    view->StartAnimation();
    // The page would lie behind the presentation. Results is hidden as well, because its return is
    // the sign that the presentation has ended.
    page_layer->SetActive(false);
    app.Object("Results").SetActive(false);
  }
  void WaitForState(State state) {
    app.WaitFor("state " + std::to_string(static_cast<int>(state)), [&] { return view->State() == state; });
  }
  // Waits for TapWait first, because a press during the intro merely hurries it. The press is held
  // until the gauge is full and the state changes; letting go earlier would drain it.
  void Charge() {
    WaitForState(State::TapWait);
    app.Press(BACKGROUND);
    WaitForState(State::Generate);
    app.Release();
  }
  std::string Clip() const { return graph->_animator->ClipName(); }
  void Tap() { app.Tap(BACKGROUND); }
  // Each call of the page shows the results once more.
  void ExpectEndedOnce() {
    // Must be called right after the last tap, as the state has to be End already. Results is then
    // hidden by hand, and two seconds later it must still be hidden: a second call would have
    // shown it again.
    EXPECT_EQ(view->State(), State::End);
    WaitFor("the results", [&] { return app.Object("Results").IsActiveSelf(); });
    EXPECT_FALSE(view->Owner().IsActive());
    app.Object("Results").SetActive(false);
    app.Wait(2);
    EXPECT_FALSE(app.Object("Results").IsActiveSelf());
  }

  // A place with no button, given in the canvas's units, so that it doesn't depend on the screen's
  // size.
  inline static const Spot BACKGROUND = Spot::Units(360, 500);
  Ref<LotraAnimation3View> view;
  Ref<LotraAnimation3Controller> graph;
  Ref<SceneObject> page_layer;
};

TEST_F(LotraAnimation, LeadsFromTheGateToTheLastItem) {
  Begin({MANO_TAN, STAMP});
  // No touch comes before this, so the intro has to reach the waiting gate by itself.
  WaitForState(State::TapWaitInit);  // nobody hurried
  EXPECT_TRUE(Clip().starts_with("Gate_wait")) << Clip();
  app.TakePicture("Lotra.gate");
  WaitForState(State::TapWait);
  // A short press drains away again.
  app.Press(BACKGROUND);
  // Long enough to fill a part of the gauge, too short to fill it all.
  app.Step(5);
  app.Release();
  EXPECT_GT(graph->_gate_gage_image->FillAmount(), 0);
  app.Wait(1);
  // Back at zero, and still waiting: a broken press must not count towards the next one.
  EXPECT_EQ(graph->_gate_gage_image->FillAmount(), 0);
  EXPECT_EQ(view->State(), State::TapWait);

  Charge();
  WaitForState(State::AfterGenerationWait);
  // The models load in the background. The tap below needs them, or the figure wouldn't be there
  // to show.
  WaitFor("the models", [&] { return !graph->_item_models->IsLoading(); });
  app.Wait(1);
  app.TakePicture("Lotra.capsules");
  Tap();
  Tap();  // too early for the next one
  // The second tap came while this clip had just begun and must not skip the item. The number in
  // the clip's name differs by item: 1 here, 0 for the stamp, 2 for GRAN_DOL.
  EXPECT_EQ(Clip(), "Item_result_1");
  app.WaitFor("the first item", [&] { return graph->IsResultAnimationEnd(); });
  EXPECT_TRUE(graph->_item_models->IsShown());
  EXPECT_TRUE(app.IsShown("Names/New"));
  // A figure is shown as a model, so the flat picture stays off. For the stamp it is the other way
  // round.
  EXPECT_FALSE(app.IsShown("Layer/Picture"));
  EXPECT_EQ(app.TextOf("Names/Rows"), "マノたん\n灯りの街のマノたん\nはしばみ工房");
  app.TakePicture("Lotra.figure");
  Tap();
  EXPECT_EQ(Clip(), "Item_result_0");
  // The mark must go with the item it belonged to, since the same object serves the next one.
  EXPECT_FALSE(app.IsShown("Names/New"));
  app.WaitFor("the second item", [&] { return graph->IsResultAnimationEnd(); });
  EXPECT_TRUE(app.IsShown("Layer/Picture"));
  EXPECT_TRUE(graph->_item_image->GetSprite());
  // The first tap leaves the last item and ends it all. The second one falls into the ending and
  // must not call the page again.
  Tap();
  Tap();
  ExpectEndedOnce();
}

TEST_F(LotraAnimation, EachStepCanBeCutShort) {
  Begin({GRAN_DOL, CRATE, CRATE});
  // Still within the intro, so that the press below meets it running.
  app.Wait(0.3f);
  EXPECT_TRUE(graph->IsIntoroAnimationState());
  app.Press(BACKGROUND);
  app.Wait(1);
  // The finger is still down after a second, and the gate waits with an empty gauge. That is why
  // Charge has to press anew after the release.
  EXPECT_TRUE(graph->IsWaitAnimationState());
  EXPECT_EQ(graph->_gate_gage_image->FillAmount(), 0) << "the press that hurried doesn't charge";
  app.Release();
  Charge();
  // Shortly after the generation began, so that the tap has something left to cut short.
  app.Wait(0.2f);
  Tap();
  EXPECT_TRUE(graph->IsAfterGenerationAnimationState());
  // Three items use Slots11: the third object is there, the fourth isn't, and the other
  // arrangement stays hidden.
  EXPECT_TRUE(app.IsShown("Slots11/Obj03/Rare01"));
  EXPECT_FALSE(app.IsShown("Slots11/Obj04/Rare01"));
  EXPECT_FALSE(app.IsShown("Slots10"));
  Tap();
  EXPECT_EQ(Clip(), "Item_result_2");
  // All the rest.
  app.Tap("Presentation/Layer/Safe/Skip");
  // Comes after the skip has ended everything, and must not end it a second time.
  Tap();
  ExpectEndedOnce();

  // The end switched the view off and left it at its last state. Beginning again must reset both,
  // the skip button included.
  Begin({CRATE});  // it can be shown again
  WaitForState(State::Start);
  EXPECT_TRUE(app.IsShown("Presentation/Layer/Safe/Skip"));
}

// The earlier one, which no page shows: with a graph that does only what it must.
TEST_F(LotraAnimation, TheEarlierOneLeadsToItsEndToo) {
  // The smallest graph that the view can be led through. Its names are those the controller asks
  // for, so they can't be changed here alone.
  const auto controller = std::make_shared<AnimatorController>();
  for (const char* number : {"gate_intro", "rarety_result"})
    controller->parameters.push_back({number, ParameterType::Int});
  controller->parameters.push_back({"gage_wait", ParameterType::Bool});
  for (const char* trigger : {"Tap", "Skip"})
    controller->parameters.push_back({trigger, ParameterType::Trigger});
  // Each state gets a clip of 0.2 seconds, so the steps that wait for a clip's end pass quickly.
  const auto make = [](const char* name, const char* clip_name, std::vector<AnimatorTransition> next) {
    const auto clip = std::make_shared<AnimationClip>();
    clip->SetName(clip_name);
    clip->length = 0.2f;
    return AnimatorState{name, clip, 1, std::move(next)};
  };
  // The way is initialize, Gate, Open, Search, Result, and from there back to Open for each
  // further item. Gate waits for gage_wait, Search for Skip and Result for Tap; the others go on
  // when their clip is over.
  controller->layers.push_back({.name = "Draw",
                                .states = {make("LotraAnim_initialize", "LotraAnim1", {{"Gate", {}, 1}}),
                                           make("Gate", "LotraAnim2", {{"Open", {{"gage_wait"}}}}),
                                           make("Open", "LotraAnim_initialize2", {{"Search", {}, 1}}),
                                           make("Search", "LotraAnim4", {{"Result", {{"Skip"}}}}),
                                           make("Result", "LotraAnim5", {{"Open", {{"Tap"}}}})}});
  // The view finds its parts by the names given here. The gauge doesn't catch touches, so a press
  // on the background isn't caught by it.
  SceneObject& object = app.LoadDocument(R"({ "name": "Earlier", "Animator": {},
    "LotraAnimationView": { "_lotra_animation_controller": "", "_lotra_skip_button": "Skip" },
    "LotraAnimationController": { "_animator": "", "_gate_gage_group": "Gauge", "_gate_gage_image": "Gauge",
      "_brand_name": "Brand/Text", "_series_name": "Series/Text", "_item_name": "Name", "_item_image": "Image" },
    "children": [ { "name": "Skip", "rect": { "anchor": "top_right" }, "Image": {}, "Button": {} },
      { "name": "Gauge", "GroupAlpha": {}, "Image": { "_mode": "Filled", "_catches_touches": false } },
      { "name": "Brand", "children": [{ "name": "Text", "RichText": {} }] },
      { "name": "Series", "children": [{ "name": "Text", "RichText": {} }] },
      { "name": "Name", "RichText": {} }, { "name": "Image", "Image": {} } ] })");
  LotraAnimationView& earlier = *object.Get<LotraAnimationView>();
  // Borrowed from the current view, because the earlier one has to show the same page's results at
  // its end.
  earlier._lotra_page = view->_lotra_page;
  object.Get<Animator>()->SetController(controller);
  const auto reply = std::make_shared<ResponseLotraResultModel>();
  reply->result_data = {{.item = {MANO_TAN}, .rarity = 4}, {.item = {CRATE}, .rarity = 1}};
  // Hidden before the start, so that seeing it later proves the end was reported.
  app.Object("Results").SetActive(false);
  earlier.SetData(reply);
  using Earlier = LotraAnimationView::LotraState;
  const auto wait_for = [&](Earlier state) {
    app.WaitFor("state " + std::to_string(static_cast<int>(state)), [&] { return earlier.State() == state; });
  };
  wait_for(Earlier::Gate);
  // Held until the search begins, as the gauge fills only under a press.
  app.Press(BACKGROUND);
  wait_for(Earlier::Searching);
  EXPECT_EQ(app.TextOf("Earlier/Name"), "マノたん");
  app.Release();
  wait_for(Earlier::Result);
  Tap();
  wait_for(Earlier::Searching);
  EXPECT_EQ(app.TextOf("Earlier/Name"), "木箱");
  // During the search a tap cuts it short; on a result it leads on. With no item left, that last
  // tap brings the end.
  Tap();
  wait_for(Earlier::Result);
  Tap();
  wait_for(Earlier::End);
  WaitFor("the results", [&] { return app.Object("Results").IsActiveSelf(); });
}

// Needs no scene: the gate is drawn from the rank and the random numbers alone.
TEST(LotraAnimationGate, NeverPromisesTooMuch) {
  LotraAnimation3Controller graph;
  // A fixed seed gives the same draws in each run, so the result can't change by chance.
  graph._random.seed(7);
  // The shares of the three gates for each rank, each row adding up to 1. A gate above what the
  // rank holds has the share 0: rank 4 never gets the third.
  const std::map<int, std::array<double, 3>> shares_by_rank{
      {3, {1, 0, 0}}, {4, {0.51, 0.49, 0}}, {5, {0.0561, 0.7038, 0.2401}}};
  for (const auto& [rank, shares] : shares_by_rank) {
    std::array<int, 3> counts{};
    constexpr int TIMES = 4000;
    // at() throws for a gate outside the three, where plain indexing would write beyond the array.
    for (int i = 0; i < TIMES; ++i)
      ++counts.at(
          static_cast<size_t>(graph.DrawGateIntro(LotraAnimation3Controller::GetAnimationRarity(rank))));
    // With 4000 draws the standard deviation of a share near one half is about 0.008, so 0.025
    // leaves room for some three of them.
    for (size_t gate = 0; gate < 3; ++gate)
      EXPECT_NEAR(static_cast<double>(counts[gate]) / TIMES, shares[gate], 0.025) << rank << " " << gate;
  }
}

}  // namespace
}  // namespace tovrik
