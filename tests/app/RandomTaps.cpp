/*
 * Plays a random user in separate processes and finds faults in what they print. One process
 * serves the sample world throughout, while each life of the app runs in its own, told to act for
 * a while and then killed at a random moment. The lives share one data folder, so each begins with
 * what the last one left behind. The first only fills that folder. App and parent are linked by
 * lines of text alone: the prefixes below are written by the app's side and parsed by the parent,
 * which turns them into faults, counts and lifetimes.
 */
#include "tests/app/RandomTaps.h"

#include "bench/Measure.h"
#include "engine/base/Log.h"
#include "engine/graphics/Renderer.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "platform/Desktop.h"
#include "server/Server.h"
#include "src/app/VekApp.h"
#include "src/core/util/TimeUtil.h"
#include "src/figure/ZRDiorama.h"
#include "src/net/curl/Easy.h"
#include "src/startup/DirectStartPage.h"
#include "src/works/DioramaSlotService.h"
#include "tests/app/EmptyWorld.h"
#include "tests/app/InSampleWorld.h"
#include "tests/app/Process.h"
#include "tests/app/SampleAlbum.h"
#include "tests/app/SlotFile.h"

#include <sstream>

namespace tovrik {

namespace fs = std::filesystem;

namespace {

// What the user does is told in lines; those that begin so are for whoever reads them.
constexpr const char* FAULT = "@fault ";
constexpr const char* MEMORY = "@memory ";  // in megabytes, whenever home appears
constexpr const char* LIVED = "@lived ";    // seconds: a user who quits ends a life early
constexpr const char* OVER = "\n@over\n";   // may be killed from now on
constexpr const char* PAGE = "-- ";
constexpr const char* TAP = "tap ";

constexpr int PHOTOS = 40, DIORAMAS = 12;
constexpr double LONGEST_LIFE = 20;  // minutes
constexpr int TOUCHES_BEFORE = 12;   // that are told with a fault
constexpr int FULL_CACHES = 230;     // megabytes at home, when letters, music, shaders and pictures are held
constexpr int LONGEST_STAY = 90;     // seconds on a page until the user looks for a way out
constexpr double PATIENCE = 60;      // seconds in which something must be there to touch

// Makes the fixture's PublishSample callable from outside a test.
struct World : InSampleWorld {
  using InSampleWorld::PublishSample;
};

// Flushed line by line, because the process may be killed or leave through _exit, and neither
// writes out what is still buffered.
void Tell(const std::string& line) {
  std::cout << line << "\n" << std::flush;
}

// One start of the app, used for either Prepare() or Run(). Run() alternates between a random act,
// some frames and Check(), which looks for a user who is stuck.
class Life {
 public:
  explicit Life(unsigned seed) : _random(seed) {
    TestDriver::SetAwaitsAnswer(&LibCurl::Easy::AwaitsEnd);
    // Links count as opened, but nothing outside the app is started.
    platform::Desktop::SetOpener([](const std::string&) { return true; });
    Log::SetWatcher([](const std::string& message, const std::string& stack, LogType type) {
      if (type == LogType::Error || type == LogType::Exception) Tell(FAULT + message + " " + stack);
    });
  }

  // The user owns some works before it all begins.
  void Prepare() {
    DirectStartPage::LeadTo("Home", "");
    _app.LoadScene(DirectStartPage::SCENE);
    while (VekApp::GetActiveScene() != "Home" || VekApp::Instance().IsFade(-1)) _app.Step();
    SampleAlbum::Fill(PHOTOS, TimeUtil::GetNowDateTime());
    const std::string picture = Texture(256, 256, {200, 120, 90, 255}).EncodeJpeg();
    const auto pose = platform::Storage::ReadFile("content/world/bundles/ZR_Data/Mano_tan/pose/Pose1.json");
    // Slots count from 1. All share one picture and pose, and differ in name and number.
    for (int slot = 1; slot <= DIORAMAS; ++slot) {
      ZRDiorama::MODEL diorama;
      diorama.name = "Diorama " + std::to_string(slot);
      diorama.slot_num = slot;
      diorama._zr_obj_snapshot_model_list.push_back(
          {.zr_package_name = "Mano_tan",
           .scale = Vec3(1),
           .zr_pose_model = ZRPose::MODEL::Create_fromJsonStr(*pose)});
      WriteSlotFile(diorama, DioramaSlotService::GetZRDioramaDataPath(slot), picture);
    }
  }

  // The time is the app's own. When it's up, the end is told once but the user goes on, so that
  // the kill hits an app at work. A user who quits leaves the loop early, and the last TellOver()
  // gives the time reached.
  void Run(double seconds) {
    _app.LoadScene("Splash");
    for (bool is_over = false; !Engine::IsQuitting();) {
      if (!is_over && Time::UnscaledNow() > seconds) {
        is_over = true;
        TellOver();
      }
      Act();
      // Mostly 0 to 3 frames, so acts overlap with whatever is still under way; one time in four
      // up to 59.
      for (int frames = Random(4) == 0 ? Random(60) : Random(4); frames > 0; --frames) _app.Step();
      Check();
    }
    TellOver();
  }

 private:
  static void TellOver() { Tell(LIVED + std::to_string(Time::UnscaledNow()) + OVER); }
  bool IsStaying() const { return Time::UnscaledNow() < _stays_until; }
  // Were they as likely as the rest, nobody would ever get to the pages behind other pages.
  static bool IsWayOut(const std::string& path) {
    return path.find("Footer") != path.npos || path.ends_with("/Back") ||
           (path.find("AppEnd") != path.npos && path.ends_with("OKButton"));
  }
  // Gives 0 to end - 1, so end must be above 0. All choices come from the seeded generator.
  int Random(int end) { return static_cast<int>(_random() % static_cast<unsigned>(end)); }

  void Act() {
    const int kind = Random(100);
    if (kind < 70) return TapControl();
    // Out of 100, going back gets 8 and only 1 during a stay; the 7 left over fall to touches
    // somewhere, which rise from 8 to 15.
    if (kind < (IsStaying() ? 71 : 78)) return Note("back", [&] { _app.Back(); });
    const Vec2 screen = Renderer::ScreenSize();
    const Spot spot = Spot::Pixels(static_cast<float>(Random(static_cast<int>(screen.x))),
                                   static_cast<float>(Random(static_cast<int>(screen.y))));
    const Vec2 way(static_cast<float>(Random(800) - 400), static_cast<float>(Random(1200) - 600));
    if (kind < 86) return Note("touch somewhere", [&] { _app.Tap(spot); });
    if (kind < 92) return Note("drag", [&] { _app.Drag(spot, way); });
    if (kind < 95) return Note("flick", [&] { _app.Flick(spot, way); });
    if (kind < 97) return Note("pinch", [&] { _app.Pinch(spot, 100, static_cast<float>(50 + Random(300))); });
    Note("wait", [&] { _app.Wait(static_cast<float>(Random(5))); });
  }

  // Orders all usable controls and taps the first that a finger could really hit. If there is
  // none, nothing is told and _last_touchable stays as it is, which Check() notices in time.
  void TapControl() {
    struct Choice {
      Selectable* control;
      std::string path;
      std::pair<bool, int> reluctance;
    };
    const bool is_curious = Random(3) != 0;  // then what is new comes first
    std::vector<Choice> choices;
    for (Selectable* control : Scenes::GetAll<Selectable>()) {
      if (!control->IsActiveAndEnabled() || !control->IsInteractable() || !control->Owner().HasRect())
        continue;
      const std::string path = control->Owner().Path();
      if (path.find("Debug") != path.npos) continue;  // changes users and clocks
      // Pairs compare the flag first. During a stay a footer button never touched still comes
      // after another control touched five times; otherwise the count decides, if the user is
      // curious.
      choices.push_back({control, path, {IsStaying() && IsWayOut(path), is_curious ? _touches[path] : 0}});
    }
    // The stable sort keeps the shuffled order among equals, so ties are settled by chance.
    std::ranges::shuffle(choices, _random);
    std::ranges::stable_sort(choices, {}, &Choice::reluctance);
    for (const auto& [control, path, reluctance] : choices) {
      // Found out before the touch, since the tap may destroy the control.
      const bool is_field = dynamic_cast<InputField*>(control) != nullptr;
      try {
        const Vec2 at = _app.PixelsAt(*control);
        const auto hits = PointerEvents::Hits(at);
        // A control covered by something else, such as a dialog, is passed over, as the topmost
        // hit doesn't belong to it.
        if (hits.empty() || !hits.front().object || !hits.front().object->IsBelow(control->Owner())) continue;
        _last_touchable = Time::UnscaledNow();
        ++_touches[path];
        Tell(TAP + path);
        const int taps = Random(6) == 0 ? 2 + Random(2) : 1;  // in haste
        for (int i = 0; i < taps; ++i) Touch(at);
        if (is_field) _app.Type(TEXTS[Random(std::size(TEXTS))]);
        return;
      } catch (const std::runtime_error&) {
        continue;  // outside the screen
      }
    }
  }

  // The driver's taps wait until somebody takes them. Fingers don't.
  void Touch(Vec2 at) {
    Input::TouchDown(0, at);
    _app.Step();
    Input::TouchUp(0, at);
    _app.Step();
  }

  // Tells before it acts, so that after a crash the last line names the act that caused it.
  template <class Do>
  void Note(const char* what, Do&& what_to_do) {
    Tell(what);
    what_to_do();
  }

  void Check() {
    const VekApp& app = VekApp::Instance();
    const std::string scene = VekApp::GetActiveScene();
    const bool is_free = !app.IsLoading() && !app.IsFade(-1);
    // The exchange runs only when the app is free, and the line after the condition records the
    // other case. Memory is thus told once each time home becomes free, not every frame.
    if (is_free && !std::exchange(_is_free, is_free) && scene == "Home")
      Tell(MEMORY + std::to_string(static_cast<int>(MegabytesInUse())));
    _is_free = is_free;
    const double now = Time::UnscaledNow();
    if (scene != _scene) {
      Tell(PAGE + scene);
      const bool is_workshop = scene == "zr_edit" || scene == "gallery";
      // Workshops hold the user for 0 to 356 seconds. Elsewhere half of the stays are 0, the rest
      // at most 89.
      _stays_until = now + (is_workshop ? 4 : Random(2)) * Random(LONGEST_STAY);
    }
    if (scene != std::exchange(_scene, scene) || is_free) _last_free = now;
    // Looks at the screen only every 15 seconds. While something loads or is dark it counts as
    // seen, for _last_free covers that case.
    if (now - _last_look > PATIENCE / 4) {
      _last_look = now;
      if (!is_free || !IsBlank()) _last_sight = now;
    }
    // The oldest of the three decides, so one missing condition is enough. With touchable at 100
    // and the others at 161, 61 seconds have passed at 161 and it's told.
    if (now - std::min({_last_touchable, _last_free, _last_sight}) < PATIENCE) return;
    Tell(FAULT + std::string("nothing goes on at ") + scene + (app.IsLoading() ? ", loading" : "") +
         (app.IsFade(-1) ? ", dark" : "") + (now - _last_sight < PATIENCE ? "" : ", blank"));
    _app.TakePicture("taps-stuck-" + std::to_string(::getpid()));
    // Telling the end lets the parent stop reading and kill the process, which waits here and
    // repeats no fault.
    TellOver();
    ::pause();
  }

  // Between the bars of a page there is always something to see, be it a photo of an empty scene.
  bool IsBlank() {
    _app.Step();
    const auto screen = Renderer::CaptureScreen();
    // Compares every fourth pixel in the middle of the screen with its center; a single difference
    // proves that there is something to see.
    const Pixel middle = screen->At(screen->Width() / 2, screen->Height() / 2);
    for (int y = screen->Height() / 4; y < screen->Height() * 3 / 4; y += 4)
      for (int x = screen->Width() / 8; x < screen->Width() * 7 / 8; x += 4)
        if (screen->At(x, y) != middle) return false;
    // An even screen is excused if a large picture on it has the same color at its center. Small
    // images don't count: the shorter side must exceed 400.
    return std::ranges::none_of(Scenes::GetAll<Image>(), [&](const Image* image) {
      return image->IsActiveAndEnabled() && image->GetSprite() &&
             IsPhotoOf(middle, *image->GetSprite()->texture);
    });
  }
  static bool IsPhotoOf(Pixel color, const Texture& picture) {
    return std::min(picture.Width(), picture.Height()) > 400 &&
           picture.At(picture.Width() / 2, picture.Height() / 2) == color;
  }

  static constexpr const char* TEXTS[] = {
      "みどり", "a,b=c", "<b>x", "123456", "😀", "-1", "Long words, many of them"};
  std::mt19937 _random;
  TestDriver _app{{.width = 720, .height = 1280, .draws = true}};
  // Counted by path, so a control stays familiar when its page is opened again, but only within
  // this life.
  std::map<std::string, int> _touches;
  std::string _scene;
  bool _is_free = false;  // nothing loads, nothing is dark
  double _last_touchable = 0, _last_free = 0, _last_sight = 0, _last_look = 0, _stays_until = 0;
};

}  // namespace

RandomTaps::RandomTaps(fs::path folder, unsigned seed) : _folder(std::move(folder)), _random(seed) {
  // Port 0 lets the system choose a free one, so the address is printed for the parent to read.
  // The pause keeps the server and its content folder alive until the process is ended.
  _server = std::make_unique<Process>([&] {
    fs::create_directories(_folder);
    ContentFolder content(_folder / "content");
    World::PublishSample(content);
    const server::Server server({.port = 0, .content = content.Path(), .tutorial = 0});
    std::cout << server.Address() << std::endl;
    for (;;) ::pause();
  });
}

RandomTaps::~RandomTaps() {
  // The server goes first, since its content lies in the folder. The error code keeps remove_all
  // from throwing out of the destructor.
  _server.reset();
  std::error_code ignored;
  fs::remove_all(_folder, ignored);
}

void RandomTaps::Run(double minutes, const Teller& tell) {
  _address = _server->Read(300, "\n");
  if (!_address.starts_with("http"))
    throw std::runtime_error("the server doesn't start: " + _server->Read(2));
  _address.resize(_address.find('\n'));
  // Zero minutes means Prepare(). It has to come before the other lives, which find its works in
  // the data folder.
  Live(0, tell);
  // Squaring favors small values: a share of 0.5 gives 20 * 0.25 + 0.2 = 5.2 minutes, and 0.2 is
  // the least unless less time remains.
  std::uniform_real_distribution<> share(0, 1);
  while (minutes > 0) {
    // Most lives are short, for there is much to go wrong at their beginning and end.
    const double life = std::min(minutes, LONGEST_LIFE * std::pow(share(_random), 2) + 0.2);
    // Subtracts the time really lived, so quitting early leaves more for further lives.
    minutes -= Live(life, tell);
  }
}

double RandomTaps::Live(double minutes, const Teller& tell) {
  // Drawn by the parent, whose generator moves on with each life; drawn inside the process, that
  // progress would be lost.
  const unsigned seed = _random();
  Process process([&] {
    platform::Storage::SetFolders(_folder / "data", _folder / "cache");
    EmptyWorld::UseServer(_address);
    Life life(seed);
    minutes > 0 ? life.Run(minutes * 60) : life.Prepare();
    ::_exit(0);  // as the system ends apps
  });
  // Allows twice the app's time and 120 seconds more: a life of 5 minutes, or 300 seconds, may
  // take 720. Without the closing mark by then, it counts as crashed or hanging. The preparing
  // life prints no mark and is exempt.
  std::string output = process.Read(120 + minutes * 120, OVER);
  const bool is_cut_off = minutes > 0 && output.find(OVER) == output.npos;
  // Reads on for a random moment while the app keeps running, so the kill comes at no fixed point.
  output += process.Read(std::uniform_real_distribution<>(0, 0.5)(_random));
  process.Kill();
  if (is_cut_off) output += "\n" + (FAULT + ("it crashed, or hangs: " + process.End())) + "\n";
  _log << output << std::flush;
  Read(output, tell);
  // The first mark counts, even if a second followed. A life that crashed gave none and is charged
  // in full.
  const size_t lived = output.find(LIVED);
  return lived == output.npos ? minutes : std::stod(output.substr(lived + std::strlen(LIVED))) / 60;
}

void RandomTaps::Read(const std::string& output, const Teller& tell) {
  std::vector<std::string> lines;
  std::vector<int> memory;
  std::istringstream text(output);
  std::string page;
  // A line is stored in the loop's step, which continue reaches too. Inside the body the list
  // therefore holds only what came before the current line.
  for (std::string line; std::getline(text, line); lines.push_back(line)) {
    if (line.starts_with(PAGE)) page = line.substr(std::strlen(PAGE));
    if (line.starts_with(TAP)) ++_taps_by_page[page];
    if (line.starts_with(MEMORY)) memory.push_back(std::stoi(line.substr(std::strlen(MEMORY))));
    if (!line.starts_with(FAULT)) continue;
    std::string fault = line;
    // The minimum keeps the subtraction from going below zero: with 5 lines it starts at 0, with
    // 30 at 18.
    const size_t first = lines.size() - std::min<size_t>(lines.size(), TOUCHES_BEFORE);
    for (size_t i = first; i < lines.size(); ++i) fault += "\n    " + lines[i];
    tell(fault);
  }
  // Compares the end with the middle, when caches have had time to fill, and needs 8 values. From
  // 220 the limit is 220 * 23 / 20 = 253; from 180 it would be 207, so 230 applies.
  const size_t middle = memory.size() / 2;
  if (memory.size() >= 8 && memory.back() > std::max(FULL_CACHES, memory[middle] * 23 / 20))
    tell(FAULT + std::string("the memory grows: ") + std::to_string(memory[middle]) + " to " +
         std::to_string(memory.back()) + " MB");
}

}  // namespace tovrik
