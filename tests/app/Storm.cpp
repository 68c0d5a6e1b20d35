/*
 * Sends the whole app through its start while the server answers wrongly, the app is killed or the
 * disk can't be written. Each start runs in a child process that prints one verdict line, so a
 * crash or a hang shows as a missing verdict. The constructor starts the server, makes two starts
 * without faults, and keeps their requests, their device folder and the account. The Meet methods
 * prepare a device, let a traveller go through the trouble, and then check that a start without it
 * gets home with the same account. They return an empty string when all went well, or else what
 * went wrong.
 */
#include "tests/app/Storm.h"

#include "engine/testing/TestDriver.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "platform/WebView.h"
#include "server/Server.h"
#include "src/app/VekApp.h"
#include "src/core/Localization.h"
#include "src/net/UserData.h"
#include "tests/Client.h"
#include "tests/app/EmptyWorld.h"
#include "tests/app/Process.h"

#include <boost/algorithm/string/replace.hpp>

#include <sched.h>
#include <sys/mount.h>
#include <sys/resource.h>
#include <unistd.h>

#include <csignal>
#include <iostream>
#include <thread>

namespace tovrik {

namespace fs = std::filesystem;

namespace {

using Clock = std::chrono::steady_clock;
using std::chrono::duration;

constexpr const char* VERDICT = Process::VERDICT;  // the rest of the output tells how it went
constexpr const char* HOME = "home";
constexpr const char* ASKED = "asked ";

// It is also good when the app stopped at a question about the trouble. A crash, a standstill,
// endless circles or a general error is not.
bool IsGood(const std::string& end) {
  return end == HOME || end.starts_with(ASKED);
}

void ClearFaults(const std::string& address) {
  Client(address).Delete("/control/faults");
}

}  // namespace

const std::vector<Storm::WrongAnswer>& Storm::WrongAnswers() {
  // The last number says how often a game request is answered wrongly when all requests are hit at
  // once. With 4, the repeated sends are used up and the user is asked.
  static const std::vector<WrongAnswer> ANSWERS = {
      {"Error", {{"status", 500}}, 4},
      {"Missing", {{"status", 404}}, 4},
      {"Empty", {{"broken", "body"}}},
      {"Cut", {{"cut", 5}}, 4},
      {"Half", {{"broken", "half"}}},
      {"Noise", {{"broken", "noise"}}},
      {"OtherTypes", {{"broken", "types"}}},
      {"Nulls", {{"broken", "nulls"}}},
      {"NoReply", {{"broken", "res"}}},
      {"Reset", {{"cut", -1}}, 4},
      {"Late", {{"delay_ms", 1500}}},
      {"Huge", {{"size", 4 << 20}}},
      {"Portal", {{"text", "<!DOCTYPE html><html><body><h1>Welcome to our hotel</h1></body></html>"}}},
  };
  return ANSWERS;
}

// ---- The traveller ----------------------------------------------------------------------------

// One start of the app, and the user before it.
struct Storm::Traveller {
  std::string server;
  const char* scene = "Title";
  int patience = 100;          // questions of the storm that the user answers; then
  bool ends_impatient = true;  // the user ends the app, or else the storm ends
  std::optional<Disk> disk;

  void Run(const fs::path& device) const;

 private:
  void SpoilDisk(const fs::path& device) const;
  std::string GoHome(TestDriver& app) const;
};

void Storm::Traveller::SpoilDisk(const fs::path& device) const {
  // With a limit of 0, every write that would make a file longer fails. The signal sent along with
  // that failure would end the process by default, so it is ignored and the app gets the error
  // itself. Pipes have no such limit, so the verdict still gets out.
  if (disk == Disk::Full) {
    std::signal(SIGXFSZ, SIG_IGN);
    const rlimit nothing{0, 0};
    ::setrlimit(RLIMIT_FSIZE, &nothing);
  } else if (disk == Disk::ReadOnly) {
    const char* const path = device.c_str();
    // The process gets its own view of the mounts, for which a user other than root also needs a
    // user namespace. Making it private keeps the changes away from the rest of the system. The
    // folder is then mounted onto itself, because only a mount can be made read-only. It has to
    // exist by now.
    const bool is_done = ::unshare(CLONE_NEWNS | (::getuid() == 0 ? 0 : CLONE_NEWUSER)) == 0 &&
                         ::mount(nullptr, "/", nullptr, MS_REC | MS_PRIVATE, nullptr) == 0 &&
                         ::mount(path, path, nullptr, MS_BIND, nullptr) == 0 &&
                         ::mount(nullptr, path, nullptr, MS_REMOUNT | MS_BIND | MS_RDONLY, nullptr) == 0;
    if (!is_done) throw std::runtime_error("the folder can't be made read-only here");
  }
}

void Storm::Traveller::Run(const fs::path& device) const {
  SpoilDisk(device);
  platform::Storage::SetFolders(device / "data", device / "cache");
  EmptyWorld::UseServer(server);
  TestDriver app;
  app.LoadScene(scene);
  // The line must be flushed here, because _exit neither flushes streams nor runs destructors.
  std::cout << VERDICT << GoHome(app) << std::endl;
  ::_exit(0);  // as the system ends apps
}

// Taps whatever button lies in front until the home page is reached, and returns the verdict. Two
// limits end a hopeless run: 100 seconds without a successful tap on one of the places, and 60
// taps in all. The way so far goes into the verdict, so that a failure can be followed.
std::string Storm::Traveller::GoHome(TestDriver& app) const {
  struct Place {
    const char* button;
    bool is_of_storm = false;
  };
  // What lies in front comes first.
  constexpr Place PLACES[] = {{"ErrorDialogCanvas/Window/Buttons/Button2", true},
                              {"ErrorDialogCanvas/Window/Buttons/Button1", true},
                              {"ConfirmDialog/Window/Buttons/OK"},
                              {"NameEntry/Window/Decide"},
                              {"Terms/Bar/Agree"},
                              {"AccountChoice/Window/Choices/New"},
                              {"Root/Start"}};
  const auto find_place = [&]() -> const Place* {
    const auto found = std::ranges::find_if(PLACES, [&](const Place& at) { return app.IsShown(at.button); });
    return found == std::end(PLACES) ? nullptr : found;
  };
  // A dialog with this text means that the app ran into an error of its own, which counts as a
  // failure even during a storm.
  const std::string general_error = GetTextData("アプリケーションにエラーが発生しました")->text;

  std::string way;
  int questions = 0;
  const auto is_at_end = [&] {
    // Questions are counted from 0, so a patience of 2 answers two and acts on the third, and 0
    // acts on the first. As the count goes on rising, this happens once. If the storm is what
    // ends, the faults are cleared and the user goes on tapping.
    if (questions++ != patience) return false;
    if (!ends_impatient) ClearFaults(server);
    return ends_impatient;
  };
  auto last_progress = Clock::now();
  for (int taps = 0; taps < 60;) {
    if (Clock::now() - last_progress > std::chrono::seconds(100))
      return "stands still at " + VekApp::GetActiveScene() + " after " + way;
    const Place* place = find_place();
    const bool is_home = VekApp::GetActiveScene() == "Home";
    if (place == nullptr && !is_home) {
      app.Step(4);
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
      continue;
    }
    // Waits out animations: a place counts if it is still in front half a second later.
    app.Wait(0.5f);
    if (find_place() != place) continue;
    if (place == nullptr) {
      // The scene's name changes before the fade is over, so both are checked.
      if (VekApp::GetActiveScene() == "Home" && !VekApp::Instance().IsFade(-1)) return HOME;
      continue;
    }
    if (place->is_of_storm) {
      const std::string text = boost::replace_all_copy(app.TextOf("ErrorDialogCanvas"), "\n", " ");
      if (text.find(general_error) != text.npos) return text + " after " + way;
      if (is_at_end()) return ASKED + text;
    }
    if (std::string_view(place->button).starts_with("NameEntry") &&
        app.Get<InputField>("NameEntry/Window/Field").GetText().empty()) {
      app.Tap("NameEntry/Window/Field");
      app.Type("みどり");
    }
    try {
      if (const std::string_view button = place->button;
          button.ends_with("Agree") && !app.Get<Button>(button).IsInteractable()) {
        // A page that is still loading isn't a failure yet, so the loop comes round again without
        // counting a question.
        if (std::ranges::any_of(Scenes::GetAll<platform::WebView>(), &platform::WebView::IsLoading)) continue;
        // The page has failed, which is a question, too: its tab loads it again.
        if (is_at_end()) return ASKED + ("a page of " + way);
        app.Tap("Terms/Tabs/Privacy");
        app.Tap("Terms/Tabs/Terms");
        way += "Terms/Tabs ";
        ++taps;
        continue;
      }
      // Of several calls that failed, each has its question, one in front of the other.
      const Vec2 at = app.PixelsAt(place->button);
      // A tap by position hits the question that is on top, whichever it is. The other buttons are
      // tapped by their path.
      app.Tap(place->is_of_storm ? Spot::Pixels(at.x, at.y) : Spot(place->button));
    } catch (const std::runtime_error&) {
      // This doesn't count as a tap or as progress, so a button that stays covered ends in the
      // verdict of standing still.
      continue;  // something still moves before it
    }
    way += std::string(place->button) + " ";
    ++taps;
    last_progress = Clock::now();
    app.Wait(0.5f);
  }
  return "goes in circles: " + way;
}

// ---- The storm --------------------------------------------------------------------------------

namespace {

// Points the storage of the calling process to the device, and not just for this call. A negative
// result means that there is no account.
int AccountOn(const fs::path& device) {
  platform::Storage::SetFolders(device / "data", device / "cache");
  VekPath::Init();
  return UserData::GetLoadUserId_fromUserDataFile();
}

}  // namespace

Storm::Storm(fs::path folder) : _folder(std::move(folder)) {
  ContentFolder content(_folder / "content");
  EmptyWorld::Publish(content);
  _server = std::make_unique<Process>([&] {
    // Port 0 lets the system choose a free one, so the address is known only once the server runs.
    // The child prints it as its first line and then sleeps, which keeps the server alive.
    const server::Server server({.port = 0, .content = content.Path(), .tutorial = 0, .debug = 1});
    std::cout << server.Address() << std::endl;
    for (;;) ::pause();
  });
  _address = _server->Read(Process::LONG, "\n");
  // Cuts off the line's end and anything read after it. If no line came, find returns npos and
  // resize throws.
  _address.resize(_address.find('\n'));

  // The first start begins with an empty folder and the second with what the first left there.
  // With no faults set, a single question is already too many.
  for (const Start start : {Start::First, Start::Second}) {
    const std::string end = Travel(_folder / "home", {.server = _address, .patience = 0});
    if (end != HOME) throw std::runtime_error("no way home in fair weather: " + end);
    _requests[static_cast<int>(start)] = TakeRequests();
  }
  _account = AccountOn(_folder / "home");
}

Storm::~Storm() {
  // The server is stopped before the folder that holds its content is removed.
  _server.reset();
  std::error_code ignored;
  fs::remove_all(_folder, ignored);
}

std::vector<std::string> Storm::TakeRequests() const {
  Client client(_address);
  const auto counts = boost::json::parse(client.Get("/control/requests")->body).as_object();
  client.Delete("/control/requests");
  std::vector<std::string> paths;
  bool has_table = false;
  for (const auto& entry : counts) {
    const std::string path(entry.key());
    const bool is_table = path.starts_with("/data/hash/common/");
    if (!is_table || !has_table) paths.push_back(path);
    has_table |= is_table;
  }
  return paths;
}

fs::path Storm::PrepareDevice(Start start) const {
  const fs::path device = _folder / "device";
  fs::remove_all(device);
  // For a first start the folder is left missing, and whoever uses it has to create it.
  if (start == Start::Second) fs::copy(_folder / "home", device, fs::copy_options::recursive);
  return device;
}

std::string Storm::Travel(const fs::path& device, const Traveller& traveller) {
  fs::create_directories(device);
  const std::string output = Process([&] { traveller.Run(device); }).Read(Process::LONG);
  const size_t verdict = output.rfind(VERDICT);
  // Takes the last verdict up to the end of its line. Without one, the last 6000 characters of the
  // output are returned to show where it stopped.
  if (verdict != output.npos) {
    const size_t start = verdict + std::strlen(VERDICT);
    return output.substr(start, output.find('\n', start) - start);
  }
  return "the app crashed or hangs:\n" + output.substr(output.size() - std::min<size_t>(output.size(), 6000));
}

std::string Storm::TravelAgain(const fs::path& device, Start start) {
  // The account has to be read before the next start, which could make a new one. After a first
  // start it may be missing, and then there is nothing to lose.
  const int before = start == Start::Second ? _account : AccountOn(device);
  const std::string end = Travel(device, {.server = _address, .patience = 0});
  if (end != HOME) return "at the next start: " + end;
  return before < 0 || before == AccountOn(device) ? "" : "the account is lost";
}

void Storm::AddFault(const std::string& path, const WrongAnswer& answer, int times) const {
  boost::json::object fault = answer.fault;
  fault["path"] = path;
  fault["times"] = times;
  Client(_address).Post("/control/faults", serialize(fault), "application/json");
}

std::string Storm::MeetWrongAnswers(const WrongAnswer& answer) {
  const fs::path device = PrepareDevice(Start::First);
  // Both starts use the same device, so the second one works with what the first saved under wrong
  // answers. The user is patient enough to get through, so anything but the home page is a
  // failure.
  for (const Start start : {Start::First, Start::Second}) {
    for (const std::string& path : Requests(start))
      AddFault(path, answer, path.starts_with("/api/") ? answer.times : 1);
    const std::string end = Travel(device, {.server = _address});
    ClearFaults(_address);
    if (end != HOME) return end;
  }
  return TravelAgain(device, Start::First);
}

std::string Storm::MeetWrongAnswer(Start start, const std::string& path, const WrongAnswer& answer,
                                   Lasting lasting) {
  const fs::path device = PrepareDevice(start);
  // A count of 0 keeps the fault until it is cleared. It ends at the first question with
  // UntilAsked. With UntilRestart the user answers two questions and leaves at the third, and the
  // fault is cleared before the next start.
  AddFault(path, answer, lasting == Lasting::Once ? 1 : 0);
  Traveller traveller{.server = _address};
  if (lasting == Lasting::UntilAsked) traveller.patience = 0;
  if (lasting == Lasting::UntilRestart) traveller.patience = 2;
  traveller.ends_impatient = lasting == Lasting::UntilRestart;
  const std::string end = Travel(device, traveller);
  ClearFaults(_address);
  return IsGood(end) ? TravelAgain(device, start) : end;
}

std::string Storm::MeetKill(Start start, double seconds) {
  const fs::path device = PrepareDevice(start);
  fs::create_directories(device);
  // The output is dropped, because the run is cut off after the given time wherever it is. What
  // matters is whether the files it left behind allow the next start.
  Process([&] { Traveller{.server = _address}.Run(device); }).Read(seconds);
  return TravelAgain(device, start);
}

std::string Storm::MeetDisk(Start start, Disk disk) {
  const fs::path device = PrepareDevice(start);
  const std::string end =
      Travel(device, {.server = _address, .scene = "Splash", .patience = 2, .disk = disk});
  return IsGood(end) ? TravelAgain(device, start) : end;
}

}  // namespace tovrik
