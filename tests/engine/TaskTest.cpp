/*
 * Checks in which frame the tasks of a component go on, and what ends them. The coroutines of
 * TaskHost append to one shared string, and StoryAfterStep() runs a frame of 0.1 seconds and takes
 * out what was added, so an expectation names what happened in just that frame. The fixture
 * empties the string for each test. The test at the end uses WorkingHost to let work wait on
 * another thread while frames go on.
 */
#include "engine/core/Answer.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"
#include "engine/core/Work.h"

#include <gtest/gtest.h>

#include <future>
#include <thread>

namespace engine {
namespace {

std::string story;  // what happened, in order

class WorkingHost : public Component {
 public:
  // The id is taken here, on the calling thread, and captured by value like the gate, so the work
  // needs nothing of the host. It blocks until the gate opens.
  static TaskOf<bool> IsElsewhere(std::shared_future<void> gate) {
    // Needs the namespace, since the member Work would hide the function of that name.
    return engine::Work([gate = std::move(gate), main_thread = std::this_thread::get_id()] {
      gate.wait();
      return std::this_thread::get_id() != main_thread;
    });
  }
  Task Work(std::shared_future<void> gate) {
    const bool is_elsewhere = co_await IsElsewhere(std::move(gate));
    story = is_elsewhere ? "elsewhere" : "here";
  }
  ENGINE_DESCRIBE(WorkingHost, Component)
};
ENGINE_COMPONENT(WorkingHost)

class TaskHost : public Component {
 public:
  // With 0 frames it ends without waiting once. The name is taken by value, because a coroutine
  // may go on after what its caller passed is gone.
  Task Waits(int frames, std::string name) {
    for (int i = 0; i < frames; ++i) co_await NextFrame{};
    story += name;
  }
  Task Nested() {
    story += "a";
    co_await Waits(0, "b");  // costs no frame
    story += "c";
    co_await Waits(1, "d");
    story += "e";
  }
  TaskOf<std::string> Answer(int frames) {
    co_await Waits(frames, "");
    co_return "42";
  }
  // Awaits a task that was started on its own. Result() is null until that task has ended, so it
  // is read only after the await.
  Task Asks(TaskHandleOf<std::string> other) {
    co_await other;
    story += *other.Result();
  }
  // Waits first, so that the failure comes in a later frame and not inside StartTask.
  Task Fails() {
    co_await NextFrame{};
    throw std::runtime_error("task failure");
  }
  Task AwaitsFailing() {
    co_await Fails();
    story += "never";
  }
  Task AwaitsHandle(TaskHandle other) {
    co_await other;
    story += "goes on";
  }
  // Switching the host off doesn't cut the running step short. The task ends at its next wait.
  Task SwitchesItselfOff() {
    co_await NextFrame{};
    Owner().SetActive(false);
    story += "finishes its step";
    co_await NextFrame{};
    story += "never";
  }
  Task WaitsForEndOfFrame() {
    co_await EndOfFrame{};
    story += "drawn";
  }
  Task WaitsSeconds(float seconds) {
    co_await Seconds{seconds};
    story += "rung";
  }
  Task WaitsFor(const bool* flag) {
    // Refers to the parameter, which lives as long as the coroutine. The bool it points to has to
    // outlive the task.
    co_await Until{[&flag] { return *flag; }};
    story += "set";
  }
  // Hands out two callbacks for one answer and replaces those of an earlier question.
  Task WaitsForAnswer(std::vector<std::function<void()>>* callbacks) {
    const engine::Answer<std::string> answer;
    *callbacks = {answer.Gives("yes"), answer.Gives("no")};
    co_await answer;
    story += *answer;
  }
  // None of these awaits has to wait. If each one left something on the stack, 200000 of them
  // would overflow it.
  Task AwaitsManyTimes() {
    for (int i = 0; i < 200000; ++i) co_await Waits(0, "");
    story += "done";
  }
  void OnFrame() override {
    if (_tells_frames) story += "f";
  }
  // Off by default, so that no "f" gets into the stories of the other tests.
  bool _tells_frames = false;
  ENGINE_DESCRIBE(TaskHost, Component, _tells_frames)
};
ENGINE_COMPONENT(TaskHost)

class TaskTest : public testing::Test {
 protected:
  TaskTest() { story.clear(); }
  std::string StoryAfterStep() {
    engine.Step(0.1f);
    return std::exchange(story, "");
  }
  Engine engine;
  // Declared after the engine, so that the engine is there before the object is created.
  TaskHost& host = SceneObject::Create("Host").Add<TaskHost>();
};

TEST_F(TaskTest, FirstStepRunsInsideTheStartAndWaitingCostsFrames) {
  const TaskHandle task = host.StartTask(host.Nested());
  EXPECT_EQ(std::exchange(story, ""), "abc");
  EXPECT_EQ(StoryAfterStep(), "d");
  EXPECT_TRUE(task.IsRunning());
  EXPECT_EQ(StoryAfterStep(), "e");  // after a task that waited, the caller goes on a frame later
  EXPECT_TRUE(task.IsCompleted());
  EXPECT_TRUE(task);
}

TEST_F(TaskTest, TasksRunAfterFrameCallbacks) {
  host._tells_frames = true;
  host.StartTask(host.Waits(1, "t"));
  EXPECT_EQ(StoryAfterStep(), "ft");
}

TEST_F(TaskTest, ResultsAreReadAfterTheEnd) {
  const auto answer = host.StartTask(host.Answer(1));
  host.StartTask(host.Asks(answer));
  EXPECT_EQ(answer.Result(), nullptr);
  // The wait ends in the first frame, Answer goes on and ends in the second, and Asks reads the
  // result in the third.
  StoryAfterStep();
  StoryAfterStep();
  EXPECT_EQ(*answer.Result(), "42");
  EXPECT_EQ(StoryAfterStep(), "42");
}

TEST_F(TaskTest, AFailureEndsWhateverAwaitsIt) {
  std::string logged;
  // Collects exceptions only. The text is appended, so a failure logged twice, once for each task
  // that it ends, would show.
  Log::SetHook([&](const std::string& message, const std::string&, LogType type) {
    if (type == LogType::Exception) logged += message;
  });
  const TaskHandle failing = host.StartTask(host.AwaitsFailing());
  const TaskHandle waiting = host.StartTask(host.AwaitsHandle(failing));
  host.StartTask(host.Waits(2, "others live"));
  for (int i = 0; i < 3; ++i) engine.Step();
  // The hook refers to a local string and has to go before the test ends.
  Log::SetHook(nullptr);
  EXPECT_EQ(story, "others live");
  EXPECT_EQ(logged, "task failure");
  EXPECT_FALSE(failing.IsRunning());
  EXPECT_FALSE(waiting.IsRunning());
}

TEST_F(TaskTest, AHostThatGoesEndsItsTasks) {
  host.StartTask(host.SwitchesItselfOff());
  EXPECT_EQ(StoryAfterStep(), "finishes its step");
  // Switching the host on again doesn't bring its tasks back.
  host.Owner().SetActive(true);
  EXPECT_EQ(StoryAfterStep(), "");

  const TaskHandle task = host.StartTask(host.Waits(1, "never"));
  host.Owner().Destroy();
  EXPECT_FALSE(task.IsRunning());
  // Waits(0) would tell its story inside the start, so the empty story below shows that not even
  // the first step ran.
  EXPECT_FALSE(host.StartTask(host.Waits(0, "never")).IsRunning());
  EXPECT_EQ(StoryAfterStep(), "");
  task.Stop();  // harmless, and the host is gone
}

TEST_F(TaskTest, StopsByHandleAlsoFromInside) {
  const TaskHandle outer = host.StartTask(host.Nested());
  story.clear();
  // The second Stop() finds the task already stopped and must do no harm.
  outer.Stop();
  outer.Stop();
  EXPECT_EQ(StoryAfterStep(), "");

  host.SetEnabled(false);  // a component that is off keeps its tasks
  host.StartTask(host.Waits(1, "x"));
  EXPECT_EQ(StoryAfterStep(), "x");
  host.StartTask(host.Waits(1, "never"));
  host.StopTasks();
  EXPECT_EQ(StoryAfterStep(), "");
}

TEST_F(TaskTest, WaitsForTimeConditionsAndTheEndOfTheFrame) {
  bool flag = false;
  // With 0.1 seconds a frame, 0.25 seconds are over in the third frame, at 0.3. The flag is set
  // before the second, and the end of the frame comes within the first.
  host.StartTask(host.WaitsSeconds(0.25f));
  host.StartTask(host.WaitsFor(&flag));
  host.StartTask(host.WaitsForEndOfFrame());
  EXPECT_EQ(StoryAfterStep(), "drawn");
  flag = true;
  EXPECT_EQ(StoryAfterStep(), "set");
  EXPECT_EQ(StoryAfterStep(), "rung");
  host.StartTask(host.WaitsFor(&flag));  // holds already: no frame
  EXPECT_EQ(std::exchange(story, ""), "set");

  // Seconds follow the scaled time, so at a scale of 0 they never pass, however many frames run.
  Time::SetScale(0);
  host.StartTask(host.WaitsSeconds(0.1f));
  for (int i = 0; i < 5; ++i) EXPECT_EQ(StoryAfterStep(), "");
}

TEST_F(TaskTest, AnAnswerNeedsNeitherSide) {
  std::vector<std::function<void()>> callbacks;
  const auto call_all = [&callbacks] {
    for (const auto& callback : callbacks) callback();
  };
  const auto ask = [&] { return host.StartTask(host.WaitsForAnswer(&callbacks)); };
  ask();
  EXPECT_EQ(StoryAfterStep(), "");
  call_all();
  EXPECT_EQ(StoryAfterStep(), "yes");  // the first one counts

  // The asker is gone before the answer comes. Calling the callbacks must still be possible and do
  // nothing.
  ask().Stop();
  call_all();
  EXPECT_EQ(StoryAfterStep(), "");

  const TaskHandle unanswered = ask();
  // One callback is left that could still answer, so the task goes on waiting. Only when the last
  // one is dropped can no answer come, and the task ends.
  callbacks.pop_back();
  EXPECT_EQ(StoryAfterStep(), "");
  EXPECT_TRUE(unanswered.IsRunning());
  callbacks.clear();
  EXPECT_EQ(StoryAfterStep(), "");
  EXPECT_FALSE(unanswered.IsRunning());
}

TEST_F(TaskTest, AwaitingWithoutWaitsNeedsNoStack) {
  host.StartTask(host.AwaitsManyTimes());
  EXPECT_EQ(story, "done");
}

TEST(Work, GoesOnElsewhereWhileFramesGoOn) {
  Engine engine;
  story.clear();
  std::promise<void> gate;
  WorkingHost& host = SceneObject::Create("host").Add<WorkingHost>();
  host.StartTask(host.Work(gate.get_future().share()));
  // The gate is still closed, so the work is blocked, but the frame must run through all the same.
  engine.Step();
  EXPECT_EQ(story, "");
  gate.set_value();
  // How soon the other thread is done isn't known, so frames are run until the story is told, 1000
  // at most.
  for (int i = 0; i < 1000 && story.empty(); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    engine.Step();
  }
  EXPECT_EQ(story, "elsewhere");
}

}  // namespace
}  // namespace engine
