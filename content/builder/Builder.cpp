/*
 * Compares a world's folder with the record of the last build and makes only those files anew
 * whose stamps differ. Build() runs the steps in a fixed order: tables and plain files, then
 * bundles, then the checks that add generated pictures to them, and at last packing, lists and the
 * swap of folders. Until PutBundles() runs, the bundles in _bundles are stamps with functions that
 * read. Faults gather in _report while the work goes on, and for what is broken the file of the
 * last build stays if there is one. Worker threads decode and pack; the shared maps change on the
 * main thread alone.
 */
#include "content/builder/Builder.h"

#include "content/builder/BundleFile.h"
#include "content/builder/ModelChecks.h"
#include "content/builder/WorldPaths.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/Resources.h"
#include "engine/base/Workers.h"
#include "engine/graphics/ModelFile.h"
#include "platform/Storage.h"
#include "shared/ContestRounds.h"
#include "src/content/DLFileInfoList.h"
#include "src/content/MDataMgr.h"
#include "src/core/BootSetting.h"
#include "src/core/DebugData.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilHash.h"
#include "src/core/util/UtilText.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdio>
#include <cstring>
#include <ctime>
#include <exception>
#include <list>
#include <set>

namespace builder {

namespace fs = std::filesystem;
using platform::Storage;
using Util::ConvertMd5;

namespace {

// Raise it when bundles come out otherwise though their files are the same.
constexpr const char* RECIPE = "1";

// Raise it when models are checked for more than before.
constexpr const char* CHECKS = "4";

// Bundles that wait for other threads to make them. When there are more, the main one helps.
constexpr int MOST_WAITING = 8;

bool IsPlain() {
  return DebugData::IsOn(&DebugDataModel::_is_disable_hash_data);
}
// Of a build, beside its files; the data server hands out no hidden ones.
constexpr const char* RECORD = ".build.json";

// What the world adds to the app's own.
constexpr const char* TEXTS[] = {"LocalizeString", "LocalizeImage"};

// Below the folder of all downloads.
std::string ServerPath(const std::string& install_path) {
  return VekPath::toProjFilePath(install_path);
}

// Others, such as the documents of modelling programs, may lie beside what they were made for.
bool IsForApp(const fs::path& file) {
  static const std::set<std::string> endings = {".glb", ".json", ".txt", ".csv",    ".png",  ".jpg", ".jpeg",
                                                ".wav", ".mp3",  ".ogg", ".shader", ".glsl", ".ttf", ".otf"};
  return !file.filename().string().starts_with('.') && endings.contains(LowerCase(file.extension()));
}

// The names of files that a document may mean by its texts.
void AddNames(const boost::json::value& value, std::set<std::string>& names) {
  // Only the stem counts: "textures/eye.png" adds "eye", which later keeps eye.jpg as well. Texts
  // that mean no file go in too, and the keys of objects are left out.
  if (value.is_string()) names.insert(fs::path(std::string(value.get_string())).stem().string());
  if (value.is_array())
    for (const boost::json::value& item : value.get_array()) AddNames(item, names);
  if (value.is_object())
    for (const auto& [key, field] : value.get_object()) AddNames(field, names);
}

}  // namespace

// Members are initialised in the order of the header, so _order is filled before the paths are
// made from it. Both folders lie side by side, which lets HandOut() rename one to the other.
Builder::Builder(Order order)
    : _order(std::move(order)),
      _folder(_order.out / BootSettingData::GetHash_or_Normal_Folder()),
      _next(_order.out / ("." + BootSettingData::GetHash_or_Normal_Folder() + "-next")) {}

std::vector<std::string> Builder::Build() {
  // Two at once in one folder would clear away each other's files.
  fs::create_directories(_order.out);
  // The lock is on the folder above, since HandOut() replaces the folder of the files itself.
  // Closing the descriptor gives it up, and `turn` does so however Build() is left.
  const int out = ::open(_order.out.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  const std::shared_ptr<void> turn(nullptr, [out](void*) { ::close(out); });
  ::flock(out, LOCK_EX);

  Util::Md5AddKeyword = _order.key;
  const std::string sources = SourcesNow();
  if (const auto record = Storage::ReadFile(_folder / RECORD)) try {
      Record known = FromJson<Record>(*record);
      // Equal sources aren't enough, as a file may have been removed from the outcome since. The
      // record names the lists too, so a missing one also leads to a new build.
      if (known.sources == sources &&
          std::ranges::all_of(known.files, [this](const File& file) { return IsThere(file); })) {
        Tell("Nothing has changed");
        return {};
      }
      for (File& file : known.files) _made[file.path] = std::move(file);
      _known_sound.insert(known.sound_models.begin(), known.sound_models.end());
    } catch (const JsonError&) {
      // Then everything is made anew.
    }

  const bool is_new = _made.empty();

  fs::remove_all(_next);  // of a build that was ended half way
  Tell("Reading the tables");
  const Tables tables(_order.world / "tables", _report);
  // Taken now, while the report holds nothing but the tables' own faults; MergeTexts() and later
  // steps add theirs.
  _are_tables_sound = _report.Count() == 0;
  std::map<std::string, std::string> documents = tables.Files();
  for (const char* name : TEXTS)
    documents[std::string("mdata/") + name + ".json"] = MergeTexts(_order.world / "texts", name, _report);
  for (const auto& [path, text] : documents) PutDocument(path, text);

  PutFiles(_order.world / "files");
  ReadBundles(_order.world / "bundles", "");
  LeaveOutUnread();
  if (is_new) DecodeAll();
  CheckFolders(tables);
  CheckPackages(tables);
  AddPoses(tables);
  AddFloatingPoses(tables);
  AddItems(tables);
  CheckBanners(tables);
  LeaveOutBroken();
  PutBundles();
  // With any fault the sources stay out of the record, so the next build can't return early.
  WriteLists(_report.Count() == 0 ? sources : "");
  HandOut();
  Tell(std::to_string(_files.size()) + " files, " + std::to_string(_made_now) + " of them new");
  return _report.Faults();
}

// ---- What the world holds ---------------------------------------------------------------------

std::string Builder::SourcesNow() const {
  std::string known = _order.key + std::to_string(YearOf(std::time(nullptr)));  // contests go on
  for (const std::string& language : _order.languages) known += "," + language;
  // Goes by size and time of change, not by content. For a path that can't be looked at, the calls
  // with an error code give fixed values instead of throwing, so it still gets its line.
  const auto add = [&known](const fs::path& path) {
    std::error_code gone;
    known += "\n" + path.string() + " " + std::to_string(fs::file_size(path, gone)) + " " +
             std::to_string(fs::last_write_time(path, gone).time_since_epoch().count());
  };
  add(fs::read_symlink("/proc/self/exe"));
  for (const char* name : TEXTS)
    if (const auto built_in = engine::Resources::Load<engine::TextFile>(name))
      known += ConvertMd5(built_in->text);
  // Sorted, because a directory is walked in no defined order and the hash could differ though
  // nothing has changed.
  std::set<fs::path> files;
  std::error_code missing;
  for (const auto& entry : fs::recursive_directory_iterator(
           _order.world, fs::directory_options::follow_directory_symlink, missing))
    if (entry.is_regular_file()) files.insert(entry.path());
  for (const fs::path& file : files) add(file);
  return ConvertMd5(known);
}

// Compares the size without reading the file. The error is asked for too, as a missing file gives
// the largest number, which a size of -1 would equal.
bool Builder::IsThere(const File& file) const {
  std::error_code missing;
  return fs::file_size(_folder / file.path, missing) == static_cast<uintmax_t>(file.size) && !missing;
}

// What the app reads as it is, by its own path.
void Builder::PutFiles(const fs::path& folder) {
  if (!fs::is_directory(folder)) return;
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
    if (!entry.is_regular_file() || !IsForApp(entry.path())) continue;
    const std::string path = entry.path().lexically_relative(folder).generic_string();
    PutDocument(path, Storage::ReadFile(entry.path()).value_or(""));
  }
}

// The first folder on the way down that holds files is a bundle, with all that lies below it.
void Builder::ReadBundles(const fs::path& folder, const std::string& path) {
  if (!fs::is_directory(folder)) return _report.Add(folder.string(), "is missing");
  std::set<fs::path> folders;
  std::set<fs::path> files;
  for (const fs::directory_entry& entry : fs::directory_iterator(folder))
    if (entry.is_directory() ? !entry.path().filename().string().starts_with('.') : IsForApp(entry.path()))
      (entry.is_directory() ? folders : files).insert(entry.path());
  // Files at this level would turn the whole folder into one bundle and swallow the models below.
  // So they are told and dropped, and the way down goes on.
  if (LeadsToModels(path)) {
    const std::string own = path.find('/') == path.npos ? "its model's folder"
                                                        : "bundles/" + ModelPath(VekPath::GetFileName(path));
    for (const fs::path& file : files)
      _report.Add("bundles/" + path + "/" + file.filename().string(),
                  "doesn't belong here, above the models: move it into " + own);
    files.clear();
  }
  if (files.empty()) {
    for (const fs::path& below : folders)
      ReadBundles(below, path.empty() ? below.filename().string() : path + "/" + below.filename().string());
    return;
  }
  if (path.empty()) return _report.Add(files.begin()->string(), "belongs into a folder, which is its bundle");
  for (const fs::path& below : folders)
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(below))
      if (entry.is_regular_file() && IsForApp(entry.path())) files.insert(entry.path());
  for (const fs::path& file : files) {  // links keep their own names
    const std::string bytes = Storage::ReadFile(file).value_or("");
    // The reader holds the bytes themselves, so it gives what the stamp was made of even if the
    // file changes meanwhile. The last field is the path that faults are told with.
    _bundles[path][AssetKey(path, file.lexically_relative(folder).generic_string())] = {
        ConvertMd5(bytes), [bytes] { return bytes; }, file.lexically_relative(_order.world).generic_string()};
  }
}

// What a model was made after, such as a picture, may lie beside it: users get only what its documents name.
void Builder::LeaveOutUnread() {
  for (auto& [path, bundle] : _bundles) {
    if (!HoldsModel(path)) continue;
    std::set<std::string> names;
    std::string full = path;  // a light model shares its documents
    if (full.starts_with(LIGHT_MODELS)) full.replace(0, std::strlen(LIGHT_MODELS), "ZR_Data/");
    // Documents are never dropped here, so it makes no difference whether the full model's bundle
    // comes before or after the light one's.
    for (const std::string& folder : {path, full})
      if (const auto documents = _bundles.find(folder); documents != _bundles.end())
        for (const auto& [key, asset] : documents->second)
          if (key.ends_with(".json")) try {
              AddNames(ParseJson(asset.read()), names);
              names.insert(fs::path(key).stem().string());  // of a pose, whose picture has its name
            } catch (const JsonError&) {
              // Told when the model is read.
            }
    // The model is matched without regard to capitals, so that a misspelt one stays and Decode()
    // can tell its right name. Other files need exactly the stem that a document names.
    std::erase_if(bundle, [&, folder = VekPath::GetFileName(path)](const auto& entry) {
      const fs::path file = entry.second.file;
      if (file.extension() == ".json") return false;
      const bool is_model = file.extension() == ".glb" && LowerCase(file.stem()) == LowerCase(folder);
      return !is_model && !names.contains(file.stem().string());
    });
  }
  // A bundle with nothing left has to go, or Expect() would find it and take it as present.
  std::erase_if(_bundles, [](const auto& entry) { return entry.second.empty(); });
}

Builder::DecodedModel Builder::Decode(const std::string& package) const {
  const std::string path = ModelPath(package);
  const std::string key = AssetKey(path, VekPath::GetFileName(package) + ".glb");
  std::map<std::string, std::string> assets;
  for (const auto& [name, asset] : _bundles.at(path)) assets[name] = asset.read();
  const auto file = assets.find(key);
  // For a package "ship" with Ship.glb in its folder, this tells of the capitals rather than of a
  // missing file. A components document that is there under no spelling passes here.
  for (const std::string& expected : {key, fs::path(key).replace_extension(".components.json").string()})
    if (const auto other = std::ranges::find_if(
            assets, [&](const auto& asset) { return LowerCase(asset.first) == LowerCase(expected); });
        other != assets.end() && !assets.contains(expected))
      throw FileFault(_bundles.at(path).at(other->first).file,
                      "the app looks for " + VekPath::GetFileName(expected) + ": capitals count");
  if (file == assets.end()) throw FileFault(FileOf(package), "is missing");
  if (const std::string reason = WhyNoModel(file->second); !reason.empty())
    throw FileFault(FileOf(package), reason);
  // Parsed only to find the document at fault; the result is dropped. An error that first surfaced
  // in Model::Read() would be put down to the .glb.
  for (const auto& [name, asset] : _bundles.at(path))
    if (name.ends_with(".json")) try {
        ParseJson(assets[name]);
      } catch (const JsonError& error) {
        throw FileFault(asset.file, error.what());
      }
  const auto folder =
      engine::Bundle::Open(std::make_unique<MemoryStream>(PackBundle(assets, Packing::Quick)), path);
  if (!folder) throw FileFault(FileOf(package), "its folder can't be packed");
  try {
    return {folder, engine::Model::Read({key, file->second, *folder})};
  } catch (const std::exception& error) {
    throw FileFault(FileOf(package), error.what());
  }
}

// A new world needs all models, and decoding is most of the work. Light ones don't have their documents yet.
void Builder::DecodeAll() {
  std::vector<std::string> packages;
  // Figures go by the name of the folder above the model's, gallery objects by their whole path:
  // the same names that Inspect() and Model() are given later.
  for (const auto& [path, bundle] : _bundles)
    if (HoldsModel(path) && !path.starts_with(LIGHT_MODELS))
      packages.push_back(
          path.starts_with("Gallery") ? path : VekPath::GetFileName(VekPath::GetDirectoryUpPath(path)));
  // One slot for each package, so each job writes to its own and needs no lock. The map _decoded
  // is filled afterwards on this thread.
  std::vector<DecodedModel> models(packages.size());
  engine::ShareWork(packages.size(), [&](size_t i) {
    try {
      // A failure leaves the slot empty; Model() then decodes once more and throws the reason.
      models[i] = Decode(packages[i]);
    } catch (const std::exception&) {
      // Told when it's looked at.
    }
  });
  for (size_t i = 0; i < packages.size(); ++i) _decoded[packages[i]] = std::move(models[i]);
}

// Builds a template once and keeps it. When that fails the entry stays empty, so each further call
// tries again and throws again.
std::shared_ptr<Template> Builder::Model(const std::string& package) {
  std::shared_ptr<Template>& model = _models[package];
  if (model) return model;
  DecodedModel decoded = std::exchange(_decoded[package], {});
  if (!decoded.model) decoded = Decode(package);
  const std::string path = ModelPath(package);
  const std::string key = AssetKey(path, VekPath::GetFileName(package) + ".glb");
  const auto glb = [&] { return _bundles.at(path).at(key).read(); };
  try {
    return model = Template::FromObject(decoded.model->Build());
  } catch (const JsonError& error) {  // of the document beside the model, which it names as the app knows it
    const std::string document = ".components.json";
    std::string fault = error.what();
    // Cuts off the name in front: ".../ship.components.json, no such part" becomes "no such part",
    // as the FileFault names the document by its path in the world.
    const std::string known_as = key.substr(0, key.rfind('.')) + document + ", ";
    if (fault.starts_with(known_as)) fault.erase(0, known_as.size());
    throw FileFault(FileOf(package, document), Explained(fault, glb()));
  } catch (const std::exception& error) {
    const std::string picture = WhyNoPicture(glb());
    throw FileFault(FileOf(package), picture.empty() ? error.what() : picture);
  }
}

std::string Builder::FileOf(const std::string& package, const std::string& ending) {
  return "bundles/" + ModelPath(package) + "/" + VekPath::GetFileName(package) + ending;
}

void Builder::Inspect(const std::string& package, const std::string& needs,
                      const std::function<void(SceneObject& model, const std::string& file)>& check) {
  // Covers the version of the checks, the package, the caller's needs and the stamps of the files.
  // What a check uses beyond these could change without the model being looked at again.
  std::string stamp = CHECKS + package + "\n" + needs;
  for (const auto& [key, asset] : _bundles[ModelPath(package)]) stamp += "\n" + key + " " + asset.stamp;
  stamp = ConvertMd5(stamp);
  if (!_known_sound.contains(stamp)) {
    Tell("Looking at " + package);
    const size_t faults = _report.Count();
    // Where a last good bundle exists, a damaged picture makes the model count as broken, so that
    // bundle stays. Without one the check goes on, and PutBundles() tells of the picture.
    if (HasLast(ModelPath(package)) && !ArePicturesSound(_bundles[ModelPath(package)])) {
      _broken.insert(package);
      return;
    }
    try {
      SceneObject& model = Model(package)->Instantiate();
      const std::unique_ptr<SceneObject, void (*)(SceneObject*)> remove(
          &model, [](SceneObject* object) { object->Destroy(); });
      // Faults that the check adds to the report keep the model from counting as sound, but it's
      // still handed out. An exception in this block marks it as broken.
      check(model, FileOf(package));
    } catch (const FileFault& fault) {
      _report.Add(fault);
      _broken.insert(package);
    } catch (const std::exception& error) {
      _report.Add(FileOf(package), error.what());
      _broken.insert(package);
    }
    if (_report.Count() != faults) return;
  }
  // Skipped models are noted too, as the record is written from this set alone and would forget
  // them.
  _sound_models.insert(stamp);
}

// ---- What the data server gets ----------------------------------------------------------------

void Builder::PutDocument(const std::string& path, const std::string& text) {
  File file{.path = ServerPath(VekPath::GetInstallDataPath(path)),
            .default_install = true,
            .stamp = ConvertMd5(text)};
  if (TakeOver(file)) return;
  Write(file, text);
  Add(file);
}

// Of broken models, and of what belongs to them, the last good ones stay.
void Builder::LeaveOutBroken() {
  for (const std::string& package : _broken) {
    std::vector<std::string> bundles{ModelPath(package)};
    // A name without a slash is a figure's: its light model and both kinds of poses go with it.
    // Gallery objects and light models stand for themselves.
    if (package.find('/') == package.npos)
      for (const std::string& other : {ModelPath(LIGHT_MODELS + package), "ZR_Data/" + package + "/pose",
                                       "ZR_Data/" + package + "/posefunnel"})
        bundles.push_back(other);
    for (const std::string& bundle : bundles) {
      // One that differs in capitals alone would take its place.
      std::erase_if(_bundles,
                    [name = LowerCase(bundle)](const auto& other) { return LowerCase(other.first) == name; });
      // Leaves a single asset whose prepare throws ToldFault, so PutBundles() falls back on
      // KeepLast() and doesn't report the fault twice.
      _bundles[bundle] = {{"", {.prepare = NoPicture().prepare}}};
    }
  }
}

// The main thread takes the photos, as the GPU knows no other one, and the others make the bundles.
void Builder::PutBundles() {
  struct Making {
    const std::string& path;  // below "bundles"
    File file;
    std::exception_ptr failure{};
  };
  // A list, since the jobs hold references to its elements while more are added.
  std::list<Making> makings;
  std::atomic<int> waiting = 0;
  {
    // Waits for the jobs when this block is left, also by an exception. They refer to makings and
    // waiting, which outlive it.
    const std::shared_ptr<void> all_made(nullptr, [](void*) { engine::FinishWork(); });
    auto told = std::chrono::steady_clock::now();
    size_t count = 0;
    for (const auto& [path, bundle] : _bundles) {
      ++count;
      if (const auto now = std::chrono::steady_clock::now(); now - told > std::chrono::seconds(2)) {
        Tell("Making bundles: " + std::to_string(count) + " of " + std::to_string(_bundles.size()));
        told = now;
      }
      // Put together from stamps alone, so an unchanged bundle is recognised before its pictures
      // are taken or packed.
      std::string stamp = RECIPE;
      for (const auto& [key, asset] : bundle) stamp += "\n" + key + " " + asset.stamp;
      // Models are fetched when they are first opened.
      const bool default_install = !path.starts_with("ZR_Data") && !path.starts_with("Gallery");
      File file{.path = ServerPath(VekPath::GetVekAssetsPath(path)),
                .default_install = default_install,
                .stamp = ConvertMd5(stamp)};
      if (TakeOver(file)) continue;
      if (!ArePicturesSound(bundle)) {
        if (HasLast(path)) {
          KeepLast(file.path);
          continue;
        }
        file.stamp.clear();  // so that the next build tells it again
      }
      Making& making = makings.emplace_back(path, file);
      // Photos have to be taken here, before a job reads them. A failure is kept for the end and
      // no job starts.
      try {
        for (const auto& [key, asset] : bundle)
          if (asset.prepare) asset.prepare();
      } catch (...) {
        making.failure = std::current_exception();
        continue;
      }
      const auto make = [this, &making, &bundle, &waiting] {
        try {
          MakeBundle(bundle, making.file);
        } catch (...) {
          making.failure = std::current_exception();
        }
        --waiting;
      };
      // With eight bundles waiting, the next one brings the count to 9 and is made right here; it
      // counts down afterwards like the others.
      if (++waiting <= MOST_WAITING)
        engine::RunElsewhere(make);
      else
        make();
    }
  }
  // All jobs have ended, so this thread can change _files and _made without a lock. The last good
  // file is kept first; then the failure is thrown again to sort it by its type.
  for (const Making& making : makings) try {
      if (!making.failure) {
        Add(making.file);
        continue;
      }
      KeepLast(making.file.path);
      std::rethrow_exception(making.failure);
    } catch (const ToldFault&) {
    } catch (const FileFault& fault) {
      _report.Add(fault);
    } catch (const std::exception& error) {
      _report.Add("bundles/" + making.path, std::string("can't be made: ") + error.what());
    }
}

void Builder::MakeBundle(const Bundle& bundle, File& file) const {
  std::map<std::string, std::string> assets;
  for (const auto& [key, asset] : bundle) assets[key] = asset.read();
  const std::string bytes = PackBundle(assets);
  Write(file, IsPlain() ? bytes : Encipher(bytes, _order.key, VekPath::GetFileName(file.path)));
}

bool Builder::TakeOver(const File& file) {
  const auto made = _made.find(file.path);
  if (made == _made.end() || made->second.stamp != file.stamp || !IsThere(made->second)) return false;
  // A path can come twice in one build. Keeping it again would fail, since both link and copy
  // refuse a target that exists.
  if (!_files.contains(file.path)) Keep(file.path);
  // Not part of the stamp, so the present value replaces the recorded one.
  made->second.default_install = file.default_install;
  _files[file.path] = made->second;
  return true;
}

// The entry keeps its old stamp, so as long as the world differs from it, the next build tries
// again. Without a last file nothing is entered.
void Builder::KeepLast(const std::string& path) {
  const auto last = _made.find(path);
  if (last == _made.end() || !IsThere(last->second)) return;
  Keep(path);
  _files[path] = last->second;
}

bool Builder::HasLast(const std::string& bundle) const {
  const auto last = _made.find(ServerPath(VekPath::GetVekAssetsPath(bundle)));
  return last != _made.end() && IsThere(last->second);
}

void Builder::Add(const File& file) {
  _made[file.path] = _files[file.path] = file;
  ++_made_now;
}

void Builder::Write(File& file, const std::string& bytes) const {
  Write(file.path, bytes);
  file.hash = ConvertMd5(bytes);
  file.size = std::ssize(bytes);
}

void Builder::Write(const std::string& path, const std::string& bytes) const {
  if (!Storage::WriteFile(_next / path, bytes))
    throw std::runtime_error((_next / path).string() + " can't be written");
}

// A link outlives the old folder: its removal in HandOut() takes away only the other name of the
// same data.
void Builder::Keep(const std::string& path) const {
  fs::create_directories((_next / path).parent_path());
  std::error_code no_links;
  fs::create_hard_link(_folder / path, _next / path, no_links);
  if (no_links) fs::copy_file(_folder / path, _next / path);
}

void Builder::WriteLists(const std::string& sources) {
  std::string list;
  Record record{.sources = sources};
  for (const auto& [path, file] : _files) {
    if (!list.empty()) list += '\n';  // the app takes no empty line, not even the last
    // The lines follow the order of the paths, so the same files give the same text and the same
    // version hash.
    list += Util::Format("{0},{1},{2},{3},{4}", path, file.hash, file.size, file.default_install ? 1 : 0,
                         DLFileInfoList::CalcHash(path));
    record.files.push_back(file);
  }
  const std::string version = ToJson(VerDataJson{ConvertMd5(list)});
  for (const std::string& language : _order.languages) {
    const std::string system = VekPath::GetBuildTargetString();
    for (const auto& [name, text] : {std::pair("web_download_list_" + system, list),
                                     std::pair("ver_data_" + system + ".json", version)}) {
      const std::string path = language + "/" + VekPath::GetConvertPath(name);
      Write(path, text);
      // Recorded by size so that Build() notices when one is gone. The lists aren't in _files, so
      // they don't name themselves.
      record.files.push_back({.path = path, .size = std::ssize(text)});
    }
  }
  record.sound_models.assign(_sound_models.begin(), _sound_models.end());
  Write(RECORD, ToJson(record));
}

// In one step: whoever comes gets all of the old files or all of the new ones.
void Builder::HandOut() const {
  // After the exchange _next holds the old files, which the last line removes. After the plain
  // rename it no longer exists, and nothing is removed.
  if (::renameat2(AT_FDCWD, _next.c_str(), AT_FDCWD, _folder.c_str(), RENAME_EXCHANGE) != 0) {
    // There is nothing yet, or the file system can't.
    fs::remove_all(_folder);
    fs::rename(_next, _folder);
  }
  fs::remove_all(_next);
}

void Builder::Tell(const std::string& line) const {
  if (_order.tell) _order.tell(line);
}

}  // namespace builder
