// Scrolling through a thousand posts of the social network, while their pictures come from a server. Frames
// follow each other sooner than on a screen, so that nobody waits for the pictures longer than needed.
#include "bench/Frames.h"
#include "engine/ui/ScrollView.h"
#include "tests/app/SocialStage.h"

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

  void Step() { frames.Take(app, std::chrono::milliseconds(8)); }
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

  FrameTimes frames;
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
  feed.frames.Report(state, 33);
}
BENCHMARK(ScrollingAThousandPosts)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tovrik

int main(int count, char** arguments) {
  benchmark::Initialize(&count, arguments);
  benchmark::RunSpecifiedBenchmarks();
}
