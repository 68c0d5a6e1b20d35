/*
 * Drives an engine from a test: it loads scenes and templates, steps frames, feeds touches and
 * keys to Input and finds objects by path. Input is followed by Step, so that a frame has run on
 * it before the call returns. Most touches get their place from Reach, which refuses objects that
 * a finger couldn't get at. Trouble goes two ways: Fail throws and ends the test there, while
 * faults in the log or in pictures are gathered and handed to the reporter, which is shared by all
 * drivers.
 */
#include "engine/testing/TestDriver.h"

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/core/Work.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawingRate.h"
#include "engine/graphics/Renderer.h"
#include "engine/testing/LooksFaults.h"
#include "engine/text/Unicode.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiLayer.h"

#include <charconv>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <thread>

namespace engine {

namespace {

constexpr int REST_FRAMES = 30;  // until a scroll view has forgotten the speed of the finger
constexpr int FLICK_FRAMES = 4;
constexpr std::chrono::milliseconds ANSWER_TIME(
    30);                              // in a frame; more than on a device, as tests run side by side
constexpr int FRAMES_A_DRAWING = 10;  // what nobody looks at would take most of a test's time

void PrintAndAbort(const std::string& fault) {
  std::fprintf(stderr, "%s\n", fault.c_str());
  std::abort();
}
void (*reporter)(const std::string&) = &PrintAndAbort;
bool (*awaits_answer)() = +[] { return false; };  // constant: others set it before main

bool Has(const std::string& text, const std::string& words) {
  return text.find(words) != std::string::npos;
}

// An instance named "Card(Clone)" answers to "Card" as well as to its full name; 7 is the length
// of the suffix.
bool Matches(const SceneObject& object, std::string_view segment) {
  const std::string& name = object.Name();
  return name == segment ||
         (name.ends_with("(Clone)") && std::string_view(name).substr(0, name.size() - 7) == segment);
}

// One name of a path; where it ends in "[n]", n tells equal names apart.
template <class Objects>
SceneObject* FindIn(const Objects& objects, std::string_view segment) {
  // The whole segment is tried as a name first, so an object really called "Slot[1]" is found
  // before the brackets are read as a number.
  for (SceneObject& object : objects)
    if (Matches(object, segment)) return &object;
  const size_t bracket = segment.rfind('[');
  int index = 0;
  if (bracket == std::string_view::npos || !segment.ends_with(']') ||
      std::from_chars(segment.data() + bracket + 1, segment.data() + segment.size(), index).ec != std::errc())
    return nullptr;
  // The index counts down only on a match, so it starts from 0: "Slot[2]" is the third object
  // called "Slot".
  for (SceneObject& object : objects)
    if (Matches(object, segment.substr(0, bracket)) && index-- == 0) return &object;
  return nullptr;
}

// The first object of that path among the given ones and all below; an active one if there is any.
template <class Objects>
void Search(const Objects& objects, std::string_view path, Ref<SceneObject>& found) {
  // For "A/B/C", this finds "A" among the given objects, then the loop finds "B" and "C", each
  // among the children of the one before. A name that is missing ends the loop with null.
  SceneObject* object = FindIn(objects, path.substr(0, path.find('/')));
  for (size_t slash = path.find('/'); object != nullptr && slash != std::string_view::npos;) {
    const size_t next = path.find('/', slash + 1);
    object = FindIn(object->Children(), path.substr(slash + 1, next - slash - 1));
    slash = next;
  }
  // An inactive object is kept only while there is nothing else; an active one takes its place and
  // ends the search.
  if (object != nullptr && (!found || object->IsActive())) found = object;
  for (const SceneObject& child : objects) {
    if (found && found->IsActive()) return;
    Search(child.Children(), path, found);
  }
}

void WritePicture(const std::string& name) {
  const std::filesystem::path file = std::filesystem::path("build/pictures") / (name + ".png");
  // The name may hold slashes, and then the picture goes into a folder of its own.
  std::filesystem::create_directories(file.parent_path());
  std::ofstream(file, std::ios::binary) << Renderer::CaptureScreen()->EncodePng();
}

bool HasHandler(const SceneObject& object) {
  return object.Get<PointerHandler>() != nullptr;
}

}  // namespace

void TestDriver::SetReporter(void (*report)(const std::string&)) {
  reporter = report;
}

void TestDriver::SetAwaitsAnswer(bool (*awaits)()) {
  awaits_answer = awaits;
}

// This has to leave by throwing: Held and Object return nothing after it, and Reach relies on it
// to stop.
void TestDriver::Fail(const std::string& reason) {
  throw std::runtime_error(reason);
}

TestDriver::TestDriver(TestScreen screen) {
  // Set before the engine is made, so that errors from its start count too. The lock is there
  // because messages may come from several threads.
  Log::SetWatcher([this](const std::string& message, const std::string& stack, LogType type) {
    if (type != LogType::Error && type != LogType::Exception) return;
    const std::lock_guard lock(_errors_lock);
    _errors.push_back(stack.empty() ? message : message + " in " + stack);
  });
  _engine = std::make_unique<Engine>();
  if (screen.draws)
    Renderer::Start({.width = screen.width, .height = screen.height, .frames_a_drawing = FRAMES_A_DRAWING});
  else
    Renderer::SetScreenSize(screen.width, screen.height);
  // Only the presence of the variable counts: even an empty value or "0" turns the checks on.
  SetChecksRest(std::getenv("CHECK_REST") != nullptr);
}

TestDriver::~TestDriver() {
  // The order matters: the engine goes first, so that errors from its end are still gathered, then
  // the watcher, which holds a pointer to this driver, and only then are the errors compared.
  _engine.reset();
  Log::SetWatcher(nullptr);
  CheckLog();
}

// Checks both ways: all expected words must turn up in some error, and each error must contain
// some expected words. One expectation may cover several errors: "no font" allows both "no font A"
// and "no font B".
void TestDriver::CheckLog() {
  std::string faults;
  for (const std::string& words : _expected)
    if (std::none_of(_errors.begin(), _errors.end(), [&](const auto& error) { return Has(error, words); }))
      faults += "\n  expected, but not there: " + words;
  for (const std::string& error : _errors)
    if (std::none_of(_expected.begin(), _expected.end(),
                     [&](const auto& words) { return Has(error, words); }))
      faults += "\n  " + error;
  if (!faults.empty()) reporter("errors in the log:" + faults);
}

// ---- What is on the screen --------------------------------------------------------------------

Scene& TestDriver::LoadScene(const std::string& name) {
  Scene& scene = Scenes::LoadNow(name);
  Step();
  return scene;
}

SceneObject& TestDriver::LoadTemplate(const std::string& path) {
  const auto loaded = Resources::Load<Template>(path);
  if (!loaded) Fail("there is no template \"" + path + "\"");
  return Show(*loaded);
}

SceneObject& TestDriver::LoadDocument(std::string_view json) {
  return Show(*Template::FromDocument(ParseJson(json), Resources::Source(), "the test's document"));
}

SceneObject& TestDriver::Show(const Template& shown) {
  Ref<SceneObject> parent;
  // A template with a rectangle but no UI layer gets a parent that has one, as PixelsAt can't
  // place such an object without a layer.
  if (shown.Prototype().HasRect() && !shown.Prototype().GetBelow<UiLayer>(true)) {
    parent = SceneObject::Create("Screen");
    parent->Add<UiLayer>();
  }
  SceneObject& object = shown.Instantiate(parent);
  Step();
  return object;
}

// ---- Time -------------------------------------------------------------------------------------

void TestDriver::Step(int frames) {
  for (int i = 0; i < frames; ++i) {
    FinishWork();
    const auto latest = std::chrono::steady_clock::now() + ANSWER_TIME;
    // The frame runs when the time is up, answer or not, so an answer that never comes costs about
    // 30 ms a frame and doesn't hang the test.
    while (awaits_answer() && std::chrono::steady_clock::now() < latest)
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    _engine->Step();
  }
}

void TestDriver::Wait(float seconds) {
  const double end = Time::UnscaledNow() + static_cast<double>(seconds);
  while (Time::UnscaledNow() < end) Step();
}

void TestDriver::WaitFor(const std::string& what, const std::function<bool()>& holds, int frames) {
  // The condition is looked at before the first step, so one that holds already costs no frame.
  // With frames = 2 it is checked three times, with two steps between, before this fails.
  for (int i = 0; !holds(); ++i) {
    if (i == frames) FailToSee(what);
    Step();
  }
}

void TestDriver::FailToSee(const std::string& what) {
  if (!Renderer::IsRunning()) Fail("waited in vain for " + what);
  std::string name = "in vain for " + what;
  // A slash in the description would otherwise be taken for a folder.
  std::ranges::replace(name, '/', ' ');
  WritePicture(name);
  Fail("waited in vain for " + what + ": \"build/pictures/" + name + ".png\" shows the screen");
}

// ---- Fingers ----------------------------------------------------------------------------------

void TestDriver::Tap(const Spot& spot) {
  Press(spot);
  Release();
}

// The place is worked out once and nothing checks what lies there, unlike in Tap. So the taps
// follow each other without waiting, two frames each, even if the first one makes the object move
// or vanish.
void TestDriver::TapAtOnce(const Spot& spot, int times) {
  const Vec2 place = PixelsAt(spot);
  for (int i = 0; i < times; ++i) {
    Input::TouchDown(0, place);
    Step();
    Input::TouchUp(0, place);
    Step();
  }
}

void TestDriver::Press(const Spot& spot, int finger) {
  Vec2 position = Reach(spot);
  WaitFor("something to take the touch", [&] {
    // Worked out anew on each try, as the object may move while we wait. Reach also fails the test
    // if something comes to lie in front meanwhile.
    position = Reach(spot);
    return !PointerEvents::ComesTooSoon(position);
  });
  _fingers.push_back({finger, position});
  Input::TouchDown(finger, position);
  Step();
}

TestDriver::Finger& TestDriver::Held(int number) {
  for (Finger& finger : _fingers)
    if (finger.number == number) return finger;
  Fail("finger " + std::to_string(number) + " is not down");
}

// Spreads the way evenly over the frames: 100 units in 4 frames, at 2 pixels a unit, are 50 pixels
// a frame. It needs at least one frame, and a finger that Press has put down.
void TestDriver::Move(Vec2 units, int frames, int finger) {
  const Vec2 step = units * PixelsPerUnit() / static_cast<float>(frames);
  for (int i = 0; i < frames; ++i) {
    Finger& held = Held(finger);
    held.position += step;
    Input::TouchMove(finger, held.position);
    Step();
  }
}

void TestDriver::Release(int finger) {
  Input::TouchUp(finger, Held(finger).position);
  std::erase_if(_fingers, [&](const Finger& held) { return held.number == finger; });
  Step();
}

void TestDriver::Drag(const Spot& spot, Vec2 units) {
  Press(spot);
  Move(units);
  // Holding still before letting go keeps the view from running on. Flick leaves this out, so
  // there the speed remains.
  Step(REST_FRAMES);
  Release();
}

void TestDriver::Flick(const Spot& spot, Vec2 units) {
  Press(spot);
  Move(units, FLICK_FRAMES);
  Release();
}

// Both fingers start at from_units apart and move in ten steps: from 100 to 200 units they pass
// 110, 120 and so on. They are numbers 0 and 1 and aren't noted in _fingers, so neither may be
// held by Press at the time. Only the center is checked by Reach, not the places of the fingers.
void TestDriver::Pinch(const Spot& spot, float from_units, float to_units) {
  const Vec2 center = Reach(spot);
  const int frames = 10;
  for (int i = 0; i <= frames; ++i) {
    const float distance = glm::mix(from_units, to_units, static_cast<float>(i) / static_cast<float>(frames));
    const Vec2 half(distance / 2 * PixelsPerUnit(), 0);
    const auto touch = i == 0 ? &Input::TouchDown : &Input::TouchMove;
    touch(0, center - half);
    touch(1, center + half);
    Step();
  }
  const Vec2 half(to_units / 2 * PixelsPerUnit(), 0);
  Input::TouchUp(0, center - half);
  Input::TouchUp(1, center + half);
  Step();
}

void TestDriver::Wheel(const Spot& spot, float amount) {
  Input::MouseMove(Reach(spot));
  Input::MouseWheel({0, amount});
  Step();
}

// ---- Keys -------------------------------------------------------------------------------------

void TestDriver::Type(const std::string& text) {
  Input::TypeText(text);
  Step();
}

void TestDriver::Compose(const std::string& text) {
  Input::ComposeText(text);
  Step();
}

void TestDriver::PressKey(Key key, std::initializer_list<Key> held) {
  // Held keys go down before the key and come up after it, so that it is seen together with them.
  for (const Key each : held) Input::PressKey(each, true);
  Input::PressKey(key, true);
  Step();
  Input::PressKey(key, false);
  for (const Key each : held) Input::PressKey(each, false);
  Step();
}

// ---- Eyes -------------------------------------------------------------------------------------

Ref<SceneObject> TestDriver::Find(std::string_view path) {
  Ref<SceneObject> found;
  Search(Scenes::Active().Roots(), path, found);
  // An inactive object found so far is only a fallback: the search goes on through the other
  // scenes and then the persistent one for an active one.
  for (const auto& scene : Scenes::All())
    if (!found || !found->IsActive()) Search(scene->Roots(), path, found);
  if (!found || !found->IsActive()) Search(Scenes::Persistent().Roots(), path, found);
  return found;
}

SceneObject& TestDriver::Object(std::string_view path) const {
  if (const Ref<SceneObject> found = Find(path)) return *found;
  Fail("there is no object \"" + std::string(path) + "\"");
}

bool TestDriver::IsShown(std::string_view path) const {
  const Ref<SceneObject> found = Find(path);
  return found && found->IsActive();
}

float TestDriver::PixelsPerUnit() const {
  const Vec2 screen = Renderer::ScreenSize();
  // The smaller ratio counts, so that the whole layout fits: a screen of twice WIDTH and three
  // times HEIGHT has 2 pixels a unit.
  return std::min(screen.x / UiLayer::WIDTH, screen.y / UiLayer::HEIGHT);
}

std::string TestDriver::TextOf(std::string_view path) const {
  std::string all;
  for (const TextGraphic* text : Object(path).GetAllBelow<TextGraphic>()) {
    std::string line = ToUtf8(text->Arranged().Styled().text);  // as shown, without tags
    // In a line of nothing but blanks the search gives npos, and npos + 1 is 0, so all of it is
    // erased and the line is left out.
    line.erase(line.find_last_not_of(" \n") + 1);
    if (!line.empty()) all += (all.empty() ? "" : "\n") + line;
  }
  return all;
}

Vec2 TestDriver::PixelsAt(const Spot& spot) const {
  // A spot without path or object is a bare point, in units or in pixels. Others are the center of
  // their rectangle on the UI layer or, without a rectangle, their position as the main camera
  // sees it.
  if (spot._path.empty() && !spot._object)
    return spot._in_units ? spot._point * PixelsPerUnit() : spot._point;
  const SceneObject& object = spot._object ? *spot._object : Object(spot._path);
  if (object.HasRect()) {
    const Ref<UiLayer> layer = UiLayer::Of(object);
    if (!layer) Fail(object.Path() + " stands on no UI layer");
    return layer->WorldToScreen(object.ToWorld(Vec3(object.Rect().Box().Center(), 0)));
  }
  const Ref<Camera> camera = Camera::Main();
  if (!camera) Fail("no camera shows " + object.Path());
  return Vec2(camera->WorldToScreen(object.Position()));
}

Vec2 TestDriver::Reach(const Spot& spot) const {
  const Vec2 pixels = PixelsAt(spot);
  if (spot._path.empty() && !spot._object) return pixels;
  const SceneObject& object = spot._object ? *spot._object : Object(spot._path);
  const std::string problem = object.Path() + " can't be touched: ";
  // Climbs to the first object that is switched off itself, to name the cause and not just the
  // object that suffers from it.
  for (const SceneObject* above = &object; !object.IsActive(); above = above->Parent().Get())
    if (!above->IsActiveSelf()) Fail(problem + above->Path() + " is not active");
  const Vec2 screen = Renderer::ScreenSize();
  if (!Box2{0, 0, screen.x, screen.y}.Contains(pixels)) Fail(problem + "it is outside the screen");

  const auto hits = PointerEvents::Hits(pixels);
  if (hits.empty()) Fail(problem + "nothing there catches touches");
  const Ref<SceneObject> front = hits.front().object;
  if (!front) return pixels;  // something closes there, and Press waits
  if (front->IsBelow(object)) return pixels;
  // A label lets touches through to the button that it stands on. That counts, unless somebody between them
  // would have wanted the touch.
  const SceneObject* between = &object;
  // For a label on a button the climb starts at the label, finds no handler and arrives at the
  // button, so the touch counts. It ends early at a handler, or at null if the front object isn't
  // above this one, and both fail.
  while (between != nullptr && between != front.Get() && !HasHandler(*between))
    between = between->Parent().Get();
  if (between != front.Get()) Fail(problem + front->Path() + " lies in front");
  return pixels;
}

void TestDriver::TakePicture(const std::string& name) {
  if (!Renderer::IsRunning()) Fail("pictures need a driver that draws: TestDriver app({.draws = true})");
  const bool former = SetSmoothEdges(true);
  Step();
  // Written before the faults are reported, as the default reporter aborts, and the picture is
  // then there to look at.
  WritePicture(name);
  SetSmoothEdges(former);
  std::string faults;
  for (const std::string& fault : FindLooksFaults()) faults += "\n  " + name + ".png: " + fault;
  if (!faults.empty()) reporter("pictures show wrongly:" + faults);
}

}  // namespace engine
