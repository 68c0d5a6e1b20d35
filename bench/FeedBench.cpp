// Scrolling through a thousand posts of the social network, while their pictures come from a server. Drawn
// without a GPU, thirty frames a second. What passes on the clock says something only while the machine has
// nothing else to do; beside it stands what the main thread works.
#include "bench/Measure.h"
#include "engine/ui/ScrollView.h"
#include "tests/app/SocialStage.h"

#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

namespace tovrik {
namespace {

constexpr int PAGES = 34, POSTS = 30;
constexpr const char* LIST = "AppSNSView/List";

class LongFeed : public SocialStage {
 public:
  LongFeed() {
    OpenStage();
    for (int page = 0; page < PAGES; ++page) {
      boost::json::array posts;
      for (int i = 0; i < POSTS; ++i) posts.push_back(Post(PAGES * POSTS - page * POSTS - i));
      Answer("get_data", PageOf(std::move(posts), page + 1 == PAGES));
    }
    Page()._feed->EnableMultiColnumMode(true);
  }
  void TestBody() override {}

  void Step() {
    const auto start = std::chrono::steady_clock::now();
    const double work = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    app.Step();
    ::glFinish();  // waits until everything is drawn
    const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
    clocks.push_back(passed.count());
    works.push_back(Milliseconds(CLOCK_THREAD_CPUTIME_ID) - work);
    std::this_thread::sleep_until(start + std::chrono::milliseconds(33));
  }
  // As a finger would, and pulls for the next page there.
  void GoToEnd(int page) {
    ScrollView& list = app.Get<ScrollView>(LIST);
    while (list.NormalizedPosition().y > 0.001f) {
      list.SetVelocity({0, 9000});
      Step();
    }
    while (!Page()._media.IsEndLoadResource()) Step();
    for (int i = 0; i < 9 && Page()._pages < page; ++i) {
      app.Drag(LIST, {0, 200});
      for (int frame = 0; frame < 30 && Page()._pages < page; ++frame) Step();
    }
  }
  void Start() {
    Page()._feed->Search({.SearchType = AppSNS::SearchType::None});
    while (Page()._pages < 1) Step();
  }
  int Pages() const { return Page()._pages; }

  std::vector<double> clocks, works;
};

void ScrollingAThousandPosts(benchmark::State& state) {
  LongFeed feed;
  double half = 0;
  for (auto _ : state) {
    feed.Start();
    for (int page = 2; page <= PAGES; ++page) {
      feed.GoToEnd(page);
      if (page == PAGES / 2) half = MegabytesInUse();
    }
  }
  state.counters["pages"] = feed.Pages();
  state.counters["grown_MB"] = MegabytesInUse() - half;
  std::ranges::sort(feed.clocks);
  std::ranges::sort(feed.works);
  state.counters["usual_ms"] = feed.clocks[feed.clocks.size() / 2];
  state.counters["longest_ms"] = feed.clocks.back();
  state.counters["longest_work_ms"] = feed.works.back();
  state.counters["limit_ms"] = 33;
}
BENCHMARK(ScrollingAThousandPosts)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tovrik

int main(int count, char** arguments) {
  benchmark::Initialize(&count, arguments);
  benchmark::RunSpecifiedBenchmarks();
}
