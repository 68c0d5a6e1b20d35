// Filming a diorama of three objects that turn, beside not filming it.
#include "engine/audio/AudioSource.h"
#include "engine/core/Work.h"
#include "engine/graphics/DrawingRate.h"
#include "engine/graphics/Renderer.h"
#include "engine/video/MovieCapture.h"
#include "engine/video/MovieReader.h"
#include "src/ui/SoundManager.h"
#include "tests/app/FigureStage.h"

#include <benchmark/benchmark.h>

#include <cmath>
#include <cstdlib>
#include <thread>

namespace tovrik {

ENGINE_COMPONENT(FigureStagePage)

namespace {

using Clock = std::chrono::steady_clock;

double SecondsSince(Clock::time_point start) {
  return std::chrono::duration<double>(Clock::now() - start).count();
}

class Studio : public FigureStage {
 public:
  void TestBody() override {}

  Studio() {
    Await(diorama->CreateLoadBGZRObj_Coroutine(Base(), "Diorama_Roof_top_S"));
    Place("Mano_tan", {-0.6f, 0, 0});
    Place("Robo_pup", {0.6f, 0, 0});
    Place("Park_bench", {0, 0, 0.8f});
    capture._camera = app.Get<Camera>("Camera");
    SetFramesADrawing(1);
    VekApp::Instance().Sound()->PlayLoadBGM(0);  // music would be taken for tones, also once it's loaded
    Time::SetTargetFrameRate(30);
    app.Wait(0.5f);  // it fades out
  }
  void Frame() {
    Base().Rotate({0, 1, 0});
    app.Step();
  }
  void Begin() {
    if (!capture.Begin(path, 600, 750)) throw std::runtime_error("it can't film");
  }
  void End() {
    capture.End();
    while (capture.IsFilming()) Frame();
  }

  using FigureStage::app;
  const std::string path = (device.folder / "film.mp4").string();
  SceneObject& object = SceneObject::Create("Studio");
  MovieCapture& capture = object.Add<MovieCapture>();
  AudioSource& speaker = object.Add<AudioSource>();
};

Studio* studio = nullptr;

// "kept" is the share of the frame rate that is left. Both sides take turns, so that other programs concern
// them alike.
void FrameRate(benchmark::State& state) {
  constexpr int FRAMES = 40;
  const auto frames = [] {
    const Clock::time_point start = Clock::now();
    for (int i = 0; i < FRAMES; ++i) studio->Frame();
    benchmark::DoNotOptimize(Renderer::CaptureScreen());  // waits until everything is drawn
    return SecondsSince(start);
  };
  double plain = 0, filming = 0;
  for (auto _ : state) {
    plain += frames();
    studio->Begin();
    filming += frames();
    studio->End();
  }
  state.counters["kept"] = plain / filming;
  state.counters["limit"] = 0.8;
  state.counters["frame_ms"] = {plain * 1000 / FRAMES, benchmark::Counter::kAvgIterations};
}
BENCHMARK(FrameRate)->Iterations(3)->Unit(benchmark::kMillisecond);

// In real time, with a device that takes the sound: each second the picture turns white as a tone sets in.
void Minute(benchmark::State& state) {
  constexpr int SECONDS = 60;
  const auto tone = std::make_shared<AudioClip>(AudioClip::Samples(Mixer::RATE / 4, {15000, 15000}));
  Camera& camera = *studio->capture._camera;
  const Clear clear = camera._clear;
  int frames = 0;
  size_t shown = 0;
  for (auto _ : state) {
    Mixer::OpenDevice();
    studio->Begin();
    const Clock::time_point start = Clock::now();
    const double world_start = Time::UnscaledNow();
    int last = 0;
    double flash = -1;
    bool is_white = false;
    Clock::time_point begun = start;
    // Paced as the app's frames are, until the last flash is over.
    for (double now = 0; now < SECONDS || is_white; ++frames) {
      std::this_thread::sleep_until(begun + std::chrono::microseconds(33'333));
      now = SecondsSince(start);
      begun = Clock::now();
      // A frame that lasts for seconds leaves some out: two flashes in a row would be one.
      if (static_cast<int>(now) != last && !is_white) {
        studio->speaker.PlayOneShot(tone);
        ++shown;
        flash = now;
      }
      last = static_cast<int>(now);
      is_white = shown > 0 && now - flash < 0.25;
      camera._clear = is_white ? Clear::Color : clear;
      camera._background = is_white ? Color{1, 1, 1, 1} : Color{0, 0, 0, 1};
      camera._stage = is_white ? Ref<SceneObject>(studio->object) : nullptr;  // nothing but the background
      // The world's time follows the real one.
      const double behind = now - (Time::UnscaledNow() - world_start);
      Time::SetTargetFrameRate(static_cast<int>(std::lround(1 / std::clamp(behind, 0.005, 0.33))));
      studio->Frame();
    }
    studio->End();
  }
  MovieReader film(studio->path);
  std::vector<double> seen, heard;
  double before = 0, longest_gap = 0;
  int count = 0;
  bool was_white = false;
  for (; const auto picture = film.NextPicture(); ++count) {
    longest_gap = std::max(longest_gap, picture->start - before);
    before = picture->start;
    // All of it: what turns there has white corners now and then.
    const bool is_white =
        std::ranges::all_of(picture->pixels, [](Pixel pixel) { return pixel.r > 240 && pixel.g > 240; });
    if (is_white && !was_white) seen.push_back(picture->start);
    was_white = is_white;
  }
  double last_loud = -1;
  while (const auto sound = film.NextSound())
    for (size_t i = 0; i < sound->samples.size(); ++i) {
      if (sound->samples[i][0] < 7000) continue;
      const double at = sound->start + static_cast<double>(i) / Mixer::RATE;
      if (at - last_loud > 0.3) heard.push_back(at);
      last_loud = at;
    }
  if (seen.size() != shown || heard.size() != shown) {
    const std::string fault = std::to_string(seen.size()) + " flashes and " + std::to_string(heard.size()) +
                              " tones are in the film of " + std::to_string(shown);
    return state.SkipWithError(fault.c_str());
  }
  double apart = 0;
  for (size_t i = 0; i < shown; ++i) apart = std::max(apart, std::abs(seen[i] - heard[i]) * 1000);
  state.counters["apart_ms"] = apart;
  state.counters["limit_ms"] = 40;
  state.counters["seconds"] = film.Length();
  state.counters["tones"] = static_cast<double>(heard.size());
  state.counters["flashes"] = static_cast<double>(seen.size());
  state.counters["frames"] = frames;
  state.counters["pictures"] = count;  // 28 a second, or as many as there were frames
  state.counters["longest_gap_ms"] = longest_gap * 1000;
}
BENCHMARK(Minute)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tovrik

int main(int count, char** arguments) {
  benchmark::Initialize(&count, arguments);
  ::setenv("SDL_AUDIODRIVER", "dummy", 0);
  tovrik::Studio all;
  tovrik::studio = &all;
  benchmark::RunSpecifiedBenchmarks();
}
