/*
 * Lets an app process save, delete and edit works at random, kills it, and checks in the end that
 * no saved work has vanished and that pictures still belong to their works. App and test talk
 * through standard output: lines that begin with @ tell what is about to be given up and what has
 * been saved, and the test gathers these names in two sets. The constructor prepares content, a
 * server and two devices of one user. Each round then plans faults in the replies, lets one device
 * live and kills it. Finally both devices start undisturbed, and their files are compared with the
 * sets.
 */
#include "tests/app/SavingStorm.h"

#include "engine/testing/TestDriver.h"
#include "server/Server.h"
#include "src/app/VekApp.h"
#include "src/core/CoroutineHandler.h"
#include "src/figure/ZRObj.h"
#include "src/startup/DirectStartPage.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/GalleryService.h"
#include "src/works/WorkSync.h"
#include "src/works/WorkingDataService.h"
#include "src/works/ZRDioramaService.h"
#include "src/works/ZRPoseService.h"
#include "tests/Client.h"
#include "tests/app/EmptyWorld.h"
#include "tests/app/Process.h"
#include "tests/app/SlotFile.h"

#include <boost/algorithm/string.hpp>

#include <sstream>

namespace tovrik {

namespace fs = std::filesystem;

namespace {

constexpr const char* FIGURE = "Mano_tan";
constexpr const char* HOME = "\n@home\n";
constexpr int SLOTS = 5;  // in use: few, so that the devices meet

// Whoever reads the output must know all of it before the app goes on.
void Tell(const std::string& what, const std::string& name) {
  // The newline in front puts the @ at the start of a line even after unfinished output, because
  // Note looks only at the first word of a line.
  std::cout << "\n@" + what + " " + name + "\n" << std::flush;
}

// Works are known by the first word of their names: what is put into another slot gets more.
std::string NameOf(const std::string& text) {
  // The pattern has no quote before name, so a key that merely ends in it matches too. From name":
  // "w7-2 copy" the search at start + 7 finds the w, and the cut at the space leaves w7-2. Without
  // a match the result is empty, whatever the second search found.
  const size_t start = text.find("name\": \"w");
  const size_t name = text.find('w', start + 7);
  return start == text.npos ? "" : text.substr(name, text.find_first_of(" \"", name) - name);
}

// A slot without a file gives an empty name. Given up, that does no harm, since no saved work is
// called so.
std::string ReadName(const std::string& path) {
  return NameOf(platform::Storage::ReadFile(path).value_or(""));
}

// Its picture ends with the same name; a room has a folder of them. Unsaved work has none.
bool HasOwnPicture(const std::string& path, const std::string& name) {
  if (path.find("/WorkData/") != path.npos) return true;
  const bool is_aside = path.find(WorkSync::ASIDE_FOLDER) != path.npos;
  // A document that was put aside has its picture under its own path without .json, the others
  // where SlotFiles says.
  std::string picture = is_aside ? boost::erase_last_copy(path, ".json") : SlotFiles::GetImagePath(path);
  // For a room, a path ending in gallery_data_3.jpg becomes Img_3/Exhibition/w7-2.jpg, as each
  // photo there is named after its work.
  if (boost::icontains(path, "/gallery"))
    picture = boost::replace_last_copy(boost::erase_last_copy(picture, ".jpg"), "gallery_data_", "Img_") +
              "/Exhibition/" + name + ".jpg";
  // A missing picture reads as empty and so fails, provided that the name isn't empty. The w in
  // front keeps one name from being the tail of another: a picture of w11-2 doesn't pass for w1-2.
  return platform::Storage::ReadFile(picture).value_or("").ends_with(name);
}

// One start of the app, and the user before it.
class Life final : public WorkingDataService::IEdit {
 public:
  Life(unsigned seed, bool has_unsaved) : _random(seed), _seed(seed), _has_unsaved(has_unsaved) {}

  // Finds the way to Home, then returns if is_fair. Otherwise it works on until the process is
  // killed, as the last loop has no exit.
  void Run(bool is_fair) {
    DirectStartPage::LeadTo("Home", "");
    _app.LoadScene(DirectStartPage::SCENE);
    while (VekApp::GetActiveScene() != "Home" || VekApp::Instance().IsFade(-1)) {
      Step();
      // Having landed on a title that has finished fading, it goes back to the start page, after
      // asking for a new account if that is on offer.
      if (VekApp::GetActiveScene() != "Title" || VekApp::Instance().IsFade(-1)) continue;
      if (_app.IsShown(NEW_ACCOUNT)) BeginAnew();
      VekApp::Instance().LoadScene(DirectStartPage::SCENE);
    }
    // Live waits for this mark, so everything that follows counts as work and not as starting.
    std::cout << HOME << std::flush;
    if (is_fair) return;
    if (Random(3) == 0) {
      // Writing beyond the limit would end the process by this signal. Ignored, it makes the write
      // fail instead, as on a full disk. The limit lies between 0 and 2999 bytes, so some lives
      // can save documents but no photos.
      std::signal(SIGXFSZ, SIG_IGN);
      const rlimit little{static_cast<rlim_t>(Random(3000)), RLIM_INFINITY};
      ::setrlimit(RLIMIT_FSIZE, &little);
    }
    if (_has_unsaved) SaveWhatWasCutOff();
    for (int i = 0;; ++i) {
      const int slot_num = 1 + Random(SLOTS);
      // Seed 7 names its works w7-0, w7-1 and so on, which tells the works of different lives
      // apart.
      const std::string name = "w" + std::to_string(_seed) + "-" + std::to_string(i);
      // After an edit nothing else is changed, so that the kill finds unsaved work. Edit refuses
      // an empty slot, and then an ordinary change follows.
      if (_has_unsaved && Random(4) == 0 && Edit(slot_num, name))
        for (;;) Step();
      constexpr std::array CHANGES = {&Life::ChangeDiorama, &Life::ChangePose, &Life::ChangeRoom};
      (this->*CHANGES[Random(3)])(slot_num, name);
      // With 0 to 29 frames in between, a change can begin while earlier uploads are still under
      // way.
      for (int steps = Random(30); steps > 0; --steps) Step();
    }
  }

 private:
  // Gives 0 to end - 1; end must be positive.
  int Random(int end) { return static_cast<int>(_random() % static_cast<unsigned>(end)); }

  // Whatever the user is asked gets either answer.
  void Step() {
    std::array buttons = {"ErrorDialogCanvas/Window/Buttons/Button2",
                          "ErrorDialogCanvas/Window/Buttons/Button1",
                          "SimpleDialogWithCanvas/SimpleDialog/Window/Buttons/Close"};
    // The first button found is tapped first, so where both are shown Button2 goes first in two of
    // three steps.
    if (Random(3) == 0) std::swap(buttons[0], buttons[1]);
    for (const char* button : buttons)
      if (_app.IsShown(button)) {
        // The dialog may close by itself during the wait, hence the second look before the tap.
        _app.Wait(0.5f);
        if (_app.IsShown(button)) _app.Tap(button);
      }
    _app.Step();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  // A server that has forgotten the user offers nothing else.
  void BeginAnew() {
    for (const char* button : {NEW_ACCOUNT, "ConfirmDialog/Window/Buttons/OK"}) {
      // Either button gets 100 steps to appear and is passed over if it doesn't. Step meanwhile
      // answers other dialogs.
      for (int steps = 0; steps < 100 && !_app.IsShown(button); ++steps) Step();
      _app.Wait(0.5f);
      if (_app.IsShown(button)) _app.Tap(button);
    }
    while (VekApp::GetActiveScene() != "download" || VekApp::Instance().IsFade(-1)) Step();
  }
  static void Start(Task task) { CoroutineHandler::StartStaticCoroutine(std::move(task)); }

  void ChangeDiorama(int slot_num, const std::string& name) {
    const std::string path = DioramaSlotService::GetZRDioramaDataPath(slot_num);
    // Told before the slot is touched. A kill right after the write would otherwise make the
    // replaced work look lost; told too early, it merely isn't looked for.
    Tell("gives_up", ReadName(path));
    if (Random(5) == 0) return Start(ZRDioramaService::Instance().Delete(slot_num));
    const auto diorama = std::make_shared<ZRDiorama::MODEL>();
    diorama->name = name;
    diorama->slot_num = slot_num;
    if (!WriteSlotFile(*diorama, path, PICTURE + name)) return;
    // Told once the file is written and before the upload begins: from here on the work must
    // survive, whether or not the server ever hears of it.
    Tell("saved", name);
    Start(ZRDioramaService::Instance().Upload(diorama));
  }
  void ChangePose(int slot_num, const std::string& name) {
    const std::string path = ZRObj::s_GetZRPosePath_User(FIGURE, slot_num);
    Tell("gives_up", ReadName(path));
    // Delete must get the same 2 and 1 as Upload below to mean the same pose.
    if (Random(5) == 0) return Start(ZRPoseService::Instance().Delete(slot_num, 2, 1));
    const auto pose = std::make_shared<ZRPose::MODEL>();
    pose->name = name;
    pose->slot_num = slot_num;
    if (!WriteSlotFile(*pose, path, PICTURE + name)) return;
    Tell("saved", name);
    Start(ZRPoseService::Instance().Upload({2, 1, pose}));
  }

  // The upload writes it. Its photo is longer: where that has found room, so does the document.
  void ChangeRoom(int slot_num, const std::string& name) {
    // The remainder keeps the id between 1 and GALLERY_DATA_CNT. With a count of 3, slot 5 would
    // become 1 + 2 = 3.
    const int slot_id = 1 + slot_num % GalleryService::GALLERY_DATA_CNT;
    Tell("gives_up", ReadName(GalleryService::GetGalleryDataPath(slot_id)));
    if (Random(5) == 0) return Start(GalleryService::Instance().Delete(slot_id));
    const auto room = std::make_shared<GalleryDataModel>();
    room->slot_id = slot_id;
    room->gallery_name = name;
    room->gallery_item_list = {
        {.item_type = GalleryParam::ITEM_TYPE::OBJ, .picture_local_path = name + ".jpg"}};
    // The spaces make the photo long, and the name still comes last, where HasOwnPicture looks for
    // it.
    if (!platform::Storage::WriteFile(GalleryService::GetExhibitionImgPath(slot_id, name + ".jpg"),
                                      PICTURE + std::string(1000, ' ') + name))
      return;
    // Unlike the other changes this one starts the upload before it tells of the saving, because
    // the document isn't written until then.
    CoroutineHandler::instance().StartTask(GalleryService::Instance().UploadGalleryData(room, false));
    Tell("saved", name);
  }

  // Changes what is in the slot, and doesn't save it.
  bool Edit(int slot_num, const std::string& name) {
    const std::string path = DioramaSlotService::GetZRDioramaDataPath(slot_num);
    _edited = ZRDiorama::MODEL::CreateLoad(path);
    // Notes which work the edit began from. Only the next life may replace it, and by then this
    // process and its memory are gone.
    if (!_edited || !platform::Storage::WriteFile(OriginPath(), ReadName(path))) return false;
    _edited->name = name;
    _edited->slot_num = slot_num;
    // The service gets its model from this object through GetZRDioramaModelForTmpSave, so _edited
    // must be complete by now.
    WorkingDataService::Instance().SetupTmpSaveForDiorama(*this);
    WorkingDataService::Instance().SaveTmpData();
    // Comes after the temporary data is saved, since Live may stop waiting for reports at this
    // line.
    Tell("edits", name);
    return true;
  }
  // Where the editor proposes to, which replaces what the work began from.
  void SaveWhatWasCutOff() {
    WorkingDataService& work = WorkingDataService::Instance();
    const ZRDiorama::ModelPtr diorama =
        work.ExistsWorkData() ? WorkingDataService::LoadZRDioramaModel() : nullptr;
    if (!diorama) return;
    // -1 means that there is no slot to go on with. Then nothing is given up and an unused slot is
    // taken; if there is none either, the work stays unsaved.
    const int slot_num = work.GetSlotToGoOn(*diorama);
    if (slot_num != -1) Tell("gives_up", platform::Storage::ReadFile(OriginPath()).value_or(""));
    diorama->slot_num = slot_num != -1 ? slot_num : DioramaSlotService::GetSlotUnusedNum();
    if (diorama->slot_num == -1) return;
    const std::string path = DioramaSlotService::GetZRDioramaDataPath(diorama->slot_num);
    if (!WriteSlotFile(*diorama, path, PICTURE + diorama->name)) return;
    Tell("resumed", diorama->name);
    Tell("saved", diorama->name);
    // Cleared only when the slot file is written, so that a kill in between leaves the work in at
    // least one place.
    work.Clear();
    Start(ZRDioramaService::Instance().Upload(diorama));
  }
  static std::string OriginPath() { return VekPath::GetDataPath("edited"); }
  ZRDiorama::ModelPtr GetZRDioramaModelForTmpSave() override { return _edited; }
  Ref<ZRObj> GetSelectZRObj() override { return nullptr; }

  static constexpr const char* NEW_ACCOUNT = "AccountChoice/Window/Choices/New";
  inline static const std::string PICTURE = Texture(8, 8).EncodeJpeg();
  std::mt19937 _random;
  const unsigned _seed;
  const bool _has_unsaved;
  ZRDiorama::ModelPtr _edited;
  TestDriver _app;
};

}  // namespace

SavingStorm::SavingStorm(fs::path folder, unsigned seed, Forgets forgets, Unsaved unsaved)
    : _folder(std::move(folder)), _forgets(forgets), _unsaved(unsaved), _random(seed) {
  ContentFolder content(_folder / "content");
  EmptyWorld::Publish(content);
  // The key is set just while the content is put together and published, and is empty again before
  // other processes start.
  Util::Md5AddKeyword = server::Settings().content_key;
  content.Put(
      "mdata/m_zr_package.json",
      std::string(R"({"record_data":[{"zr_type":0,"id":1,"release_date":"2024/04/01 12:00:00","name":")") +
          FIGURE + "\"}]}");
  content.Publish("1");
  Util::Md5AddKeyword.clear();
  StartServer();
  // Device 0 must have been to Home before its folder is copied, or the two would not share an
  // account.
  Live(0, true);
  fs::copy(_folder / "0", _folder / "1", fs::copy_options::recursive);  // the same user's
}

SavingStorm::~SavingStorm() {
  // The server works inside the folder, so it goes first. Errors of the removal are swallowed, as
  // a destructor must not throw.
  _server.reset();
  std::error_code ignored;
  fs::remove_all(_folder, ignored);
}

void SavingStorm::StartServer() {
  _server = std::make_unique<Process>([&] {
    // Port 0 lets the system choose a free one, which is why the address has to come back through
    // the output. It can differ after each restart.
    const server::Server server(
        {.port = 0, .data = _server_data, .content = _folder / "content", .tutorial = 0, .debug = 1});
    std::cout << server.Address() << std::endl;
    for (;;) ::pause();
  });
  _address = _server->Read(Process::LONG, "\n");
  _address.resize(_address.find('\n'));
}

// What it forgets is what has come since a copy of its files was made.
void SavingStorm::RestartServer() {
  const fs::path copy = _folder / "copy";
  // Killed before its files are copied or removed, so that they don't change meanwhile.
  _server->Kill();
  if (_forgets == Forgets::Everything) {
    fs::remove_all(_server_data);
    ++_forgotten_count;
  } else if (fs::exists(copy)) {
    // The rename uses up the copy, so restarts take turns: the first makes a copy, the second
    // returns to it, the third makes a new one.
    fs::remove_all(_server_data);
    fs::rename(copy, _server_data);
    ++_forgotten_count;
  } else {
    fs::copy(_server_data, copy, fs::copy_options::recursive);
  }
  StartServer();
}

// One life of a device, from start to kill. Returns an empty string, or the end of the output if
// the app never got to Home.
std::string SavingStorm::Live(int device, bool is_fair) {
  const auto seconds = [this](double most) { return std::uniform_real_distribution<>(0, most)(_random); };
  const fs::path folder = _folder / std::to_string(device);
  // Drawn here and handed over, so the kind of life and the choices within it follow from the
  // storm's own seed.
  const unsigned seed = _random() % 1'000'000;
  Process process([&] {
    platform::Storage::SetFolders(folder / "data", folder / "cache");
    EmptyWorld::UseServer(_address);
    Life(seed, _unsaved == Unsaved::Dioramas).Run(is_fair);
    ::_exit(0);  // as the system ends apps
  });
  std::string output;
  // Of the lives that aren't fair, about one in four is killed within two seconds of its start,
  // wherever it has got to.
  if (is_fair || seed % 4 != 0) {
    output = process.Read(Process::LONG, HOME);
    if (output.find(HOME) == output.npos)
      return "no way home:\n" + output.substr(output.size() - std::min<size_t>(output.size(), 4000));
    if (!is_fair && _random() % 2 == 0) {  // while it writes
      output += process.Read(5, "@gives_up");
      // At most 10 ms after a slot was given up, the kill is likely to hit the writing or deleting
      // itself.
      std::this_thread::sleep_for(std::chrono::duration<double>(seconds(0.01)));
    } else if (!is_fair) {  // by the clock, a busy machine would hardly do any work
      // Waits for 10 to 29 reports. It stops sooner if none comes in time or an edit has begun,
      // after which the app reports nothing more.
      for (auto lines = 10 + _random() % 20; lines > 0; --lines) {
        const std::string text = process.Read(5, "\n@");
        output += text;
        if (text.find("\n@") == text.npos || text.find("\n@edits") != text.npos) break;
      }
      std::this_thread::sleep_for(std::chrono::duration<double>(seconds(0.3)));
    }
  } else {
    output = process.Read(seconds(2));  // on its way, while it compares
  }
  process.Kill();
  // Reports sent just before the kill must still be counted. A missed @gives_up would turn a
  // replaced work into a lost one.
  output += process.Read(5);
  Note(output);
  return "";
}

void SavingStorm::Note(const std::string& output) {
  std::istringstream lines(output);
  for (std::string line; std::getline(lines, line);) {
    std::istringstream words(line);
    std::string what;
    std::string name;
    words >> what >> name;
    if (what == "@saved") _saved.insert(name);
    if (what == "@gives_up") _given_up.insert(name);
    if (what == "@resumed") ++_resumed_count;
  }
}

std::string SavingStorm::Untried(int kills) const {
  if (_forgets != Forgets::Nothing && _forgotten_count == 0) return "the server forgot nothing";
  if (_unsaved != Unsaved::Nothing && _resumed_count == 0) return "no work was cut off";
  // Asks for as many different saved names as there are kills: with 15 kills, 14 names are too
  // few.
  return _saved.size() < static_cast<size_t>(kills) ? "hardly anything was saved" : "";
}

std::string SavingStorm::Run(int kills) {
  // With 15 kills there are 15 rounds at least, and up to 45 as long as Untried still names
  // something.
  for (int i = 0; i < kills || (i < kills * 3 && !Untried(kills).empty()); ++i) {
    if (_forgets != Forgets::Nothing && _random() % 4 == 0) RestartServer();
    // Made anew in each round, since a restart may have changed the address.
    Client server(_address);
    for (const char* path : {"/api/diorama/save", "/api/diorama/delete", "/api/pose/save", "/api/pose/delete",
                             "/api/gallery/save", "/api/gallery/delete"}) {
      boost::json::object fault = {{"path", path}, {"times", 4}, {"skip", _random() % 3}};
      // For each path the odds are even: no fault, status 500 for a request that isn't handled, or
      // a handled one whose reply is cut.
      const auto kind = _random() % 3;
      if (kind == 0) continue;
      if (kind == 1) fault["status"] = 500;
      if (kind == 2) fault["cut"] = -1;
      fault["handled"] = kind == 2;  // only the reply is lost
      server.Post("/control/faults", serialize(fault), "application/json");
    }
    const std::string fault = Live(static_cast<int>(_random() % 2), false);
    // Faults that weren't used up must not reach the next round or the undisturbed lives at the
    // end.
    server.Delete("/control/faults");
    if (!fault.empty()) return fault;
  }
  // Device 0 comes twice: only the second time can it meet what device 1 has brought to the
  // server.
  for (const int device : {0, 1, 0})
    if (const std::string fault = Live(device, true); !fault.empty()) return fault;

  std::set<std::string> there;
  std::string lost;
  for (const char* device : {"0", "1"})
    for (const auto& entry : fs::recursive_directory_iterator(_folder / device / "data")) {
      // Every .json file on either device counts, also unsaved work and what was put aside. A work
      // is lost only if it is nowhere.
      const std::string name = entry.path().extension() == ".json" ? ReadName(entry.path()) : "";
      if (name.empty()) continue;
      there.insert(name);
      if (!HasOwnPicture(entry.path(), name)) lost += "the picture of " + name + " ";
    }
  for (const std::string& name : _saved)
    if (!_given_up.contains(name) && !there.contains(name)) lost += name + " ";
  // A loss is reported ahead of anything untried, which would only mean that the storm proved too
  // little.
  if (!lost.empty()) return "lost: " + lost;
  const std::string untried = Untried(kills);
  return untried.empty() ? "" : "not tried: " + untried;
}

}  // namespace tovrik
