// Changing between the tabs of home, each with hundreds of posts, drawn without a GPU. What passes on the
// clock says something only while the machine has nothing else to do; beside it stands what the main thread
// works.
#include "bench/Measure.h"
#include "engine/ui/Toggle.h"
#include "tests/app/SocialStage.h"

#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

namespace tovrik {
namespace {

constexpr int POSTS = 300;
constexpr int FIRST_ID = 10'000;  // the sample world's posts are cached by now

class FullHome : public SocialStage {
 public:
  FullHome() {
    boost::json::array posts;
    for (int i = 0; i < POSTS; ++i) posts.push_back(Post(FIRST_ID + POSTS - i));
    const boost::json::array few(posts.begin(), posts.begin() + 10);
    OpenStage("shop");
    Answer("get_data", PageOf(posts, true));
    game.Answer("home/top2",
                {.res = serialize(boost::json::object{{"sns_data_list_new", few},
                                                      {"sns_follow_data_list", few},
                                                      {"sns_pickup_data_list", few},
                                                      {"sns_action_ranking_type1_data_list", few}})});
    VekApp::Instance().LoadScene("Home");
    WaitForPage("Home");
    app.Wait(5);
  }
  void TestBody() override {}

  void Measure(const std::function<void()>& frames) {
    const auto start = std::chrono::steady_clock::now();
    const double work = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    frames();
    ::glFinish();  // waits until everything is drawn
    const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
    clocks.push_back(passed.count());
    works.push_back(Milliseconds(CLOCK_THREAD_CPUTIME_ID) - work);
    std::this_thread::sleep_until(start + std::chrono::milliseconds(16));
  }
  // Until the pictures are there. Gives the longest work of a frame.
  double OpenTab(const std::string& tab) {
    const auto first = static_cast<std::ptrdiff_t>(works.size());
    app.Press("Layer/Safe/Tabs/" + tab);
    Measure([&] { app.Release(); });
    for (int i = 0; i < 90; ++i) Measure([&] { app.Step(); });
    return *std::max_element(works.begin() + first, works.end());
  }

  std::vector<double> clocks, works;
};

void ChangingTabs(benchmark::State& state) {
  FullHome home;
  for (auto _ : state)
    for (const char* tab : {"New", "Ranking", "Pickup", "Top", "Contest", "New", "Top"})
      state.counters[tab + std::string("_work_ms")] = home.OpenTab(tab);
  std::ranges::sort(home.clocks);
  std::ranges::sort(home.works);
  state.counters["usual_ms"] = home.clocks[home.clocks.size() / 2];
  state.counters["longest_ms"] = home.clocks.back();
  state.counters["longest_work_ms"] = home.works.back();
  state.counters["limit_ms"] = 33;
}
BENCHMARK(ChangingTabs)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tovrik

int main(int count, char** arguments) {
  benchmark::Initialize(&count, arguments);
  benchmark::RunSpecifiedBenchmarks();
}
