// Each pair is a bare loop and what the engine makes of it; their ratio is what counts.
#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

// Sets the engine's costs beside plain C++ doing similar work: virtual calls beside frame
// callbacks, bare coroutines beside waiting tasks, a JSON parser beside reading into typed
// records. BuildTemplate and CopyTemplate form a pair of their own, the first making objects from
// text, the second from a prototype that is built once. The first two pairs work on MANY items in
// an iteration and the JSON pair on the same text, so that times within a pair can be divided by
// each other.
constexpr int MANY = 10000;

// Serves both ways of being called once a frame: OnFrame for the callbacks, CountForEver for the
// tasks.
class Counter : public Component {
 public:
  void OnFrame() override { ++_count; }
  Task CountForEver() {
    for (;;) {
      co_await NextFrame{};
      ++_count;
    }
  }
  int _count = 0;
  Ref<Counter> _next;
  ENGINE_DESCRIBE(Counter, Component, _count, _next)
};
ENGINE_COMPONENT(Counter)

class Idle : public Component {
  ENGINE_DESCRIBE(Idle, Component)
};
ENGINE_COMPONENT(Idle)

void VirtualCalls(benchmark::State& state) {
  std::vector<std::unique_ptr<Counter>> counters(MANY);
  for (auto& counter : counters) counter = std::make_unique<Counter>();
  for (auto _ : state)
    for (const auto& counter : counters) {
      Component& component = *counter;
      // Lets the address escape, so that the compiler can't conclude the object's type from the
      // lines above and turn the virtual call into a direct one.
      benchmark::DoNotOptimize(&component);
      component.OnFrame();
    }
}
BENCHMARK(VirtualCalls);

void FrameCallbacks(benchmark::State& state) {
  Engine engine;
  // As many counters again hang below an inactive parent, so that a frame's time includes whatever
  // the engine spends on objects that are switched off.
  SceneObject& inactive = SceneObject::Create("inactive");
  inactive.SetActive(false);
  for (int i = 0; i < MANY; ++i) {
    SceneObject::Create("counter").Add<Counter>();
    inactive.AddChild("idle").Add<Counter>();
  }
  // The first frame after the objects are made runs before the clock, so that work done just once
  // for new components isn't measured.
  engine.Step(0.001f);
  for (auto _ : state) engine.Step(0.001f);
}
BENCHMARK(FrameCallbacks);

// The least that a coroutine needs. The handle doesn't own its frame and there is no destructor,
// so whoever creates a task must also destroy it.
struct BareTask {
  struct promise_type {
    BareTask get_return_object() { return {std::coroutine_handle<promise_type>::from_promise(*this)}; }
    std::suspend_always initial_suspend() { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() {}
  };
  std::coroutine_handle<promise_type> handle;
};

// The first resume only gets from the initial suspension to the co_await and counts nothing; each
// later one adds one. After three rounds over 10,000 tasks the count is 20,000.
BareTask CountBare(int* count) {
  for (;;) {
    co_await std::suspend_always{};
    ++*count;
  }
}

void BareCoroutines(benchmark::State& state) {
  int count = 0;
  std::vector<BareTask> tasks;
  for (int i = 0; i < MANY; ++i) tasks.push_back(CountBare(&count));
  for (auto _ : state)
    for (const BareTask& task : tasks) task.handle.resume();
  // The loops in these coroutines have no end, so their frames are freed only here.
  for (const BareTask& task : tasks) task.handle.destroy();
}
BENCHMARK(BareCoroutines);

void WaitingTasks(benchmark::State& state) {
  Engine engine;
  Counter& host = SceneObject::Create("host").Add<Counter>();
  // All tasks belong to one host, so there is a single OnFrame call in a frame and the rest is the
  // cost of resuming.
  for (int i = 0; i < MANY; ++i) host.StartTask(host.CountForEver());
  for (auto _ : state) engine.Step(0.001f);
}
BENCHMARK(WaitingTasks);

// A list of a hundred objects as screens have them: rows of a picture and a text.
std::string HundredObjects() {
  // One top object and 33 rows of three objects, the row itself, its icon and its text, make 100.
  std::string text = R"({"name":"Top","rect":{"size":[720,1280]},"children":[)";
  for (int i = 0; i < 33; ++i)
    text += (i ? "," : "") + std::string(R"({"name":"Row)") + std::to_string(i) + R"(",
      "rect":{"anchor":"fill_top","size":[0,104]},"Image":{"_color":"surface"},"Button":{"_pressed_tint":"sunken"},
      "children":[
        {"name":"Icon","rect":{"anchor":"left","position":[24,0],"size":[44,44]},
         "Image":{"_sprite":"Style/Icon/star","_color":"accent","_catches_touches":false}},
        {"name":"Text","rect":{"anchor":"fill","margin":[92,0,80,0]},
         "RichText":{"_text":"ミッション","_size":26,"_color":"text","_alignment":"Left","_wrap":false}}]})";
  return text + "]}";
}

void BuildTemplate(benchmark::State& state) {
  Engine engine;
  const std::string text = HundredObjects();
  // Parsing the text is part of each round here, whereas CopyTemplate does it once before its
  // loop.
  for (auto _ : state) Template::FromDocument(ParseJson(text), Resources::Source(), "bench");
}
BENCHMARK(BuildTemplate);

void CopyTemplate(benchmark::State& state) {
  Engine engine;
  const auto source = Template::FromDocument(ParseJson(HundredObjects()), Resources::Source(), "bench");
  std::vector<std::unique_ptr<SceneObject>> copies;
  copies.reserve(8);
  for (auto _ : state) {
    copies.push_back(Copying::CopyTree(source->Prototype()));
    // Copies pile up until the reserved room is full, and are then destroyed together. Stopping
    // and starting the clock costs time itself, so it isn't done in every iteration. Clearing
    // keeps the capacity, so the vector doesn't grow while measuring.
    if (copies.size() < copies.capacity()) continue;
    state.PauseTiming();  // taking screens away again is no part of it
    copies.clear();
    state.ResumeTiming();
  }
}
BENCHMARK(CopyTemplate);

struct Row {
  int id = 0;
  std::string name;
  std::string text;
  float size = 0;
  int64_t price = 0;
  bool is_sale = false;
  BOOST_DESCRIBE_CLASS(Row, (), (id, name, text, size, price, is_sale), (), ())
};
struct Table {
  std::vector<Row> record_data;
  BOOST_DESCRIBE_CLASS(Table, (), (record_data), (), ())
};

// Built at the first call and kept, so that both JSON benchmarks read the same string and its
// making stays outside their loops.
const std::string& TenMegabytes() {
  static const std::string text = [] {
    Table table;
    for (int i = 0; i < 60000; ++i)
      table.record_data.push_back({i, "name_" + std::to_string(i), "フィギュアの説明文です。とても良い。",
                                   0.5f * static_cast<float>(i), i * 100, i % 2 == 0});
    return ToJson(table, JsonStyle::Compact);
  }();
  return text;
}

void ParseBare(benchmark::State& state) {
  const std::string& text = TenMegabytes();
  for (auto _ : state) benchmark::DoNotOptimize(boost::json::parse(text));
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * text.size()));
}
BENCHMARK(ParseBare)->Unit(benchmark::kMillisecond);

// Goes from the text to filled structs, where ParseBare stops at a generic JSON value.
void ReadRecords(benchmark::State& state) {
  const std::string& text = TenMegabytes();
  for (auto _ : state) benchmark::DoNotOptimize(FromJson<Table>(text));
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * text.size()));
}
BENCHMARK(ReadRecords)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
