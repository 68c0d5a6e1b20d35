#include "content/builder/Builder.h"

#include "content/builder/BundleFile.h"
#include "content/builder/ModelChecks.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/Resources.h"
#include "platform/Storage.h"
#include "src/content/DLFileInfoList.h"
#include "src/content/EconomyTables.h"
#include "src/content/FigureTables.h"
#include "src/content/GalleryTables.h"
#include "src/content/ItemTables.h"
#include "src/content/MDataMgr.h"
#include "src/content/SocialTables.h"
#include "src/content/TextTables.h"
#include "src/content/UtilLoader.h"
#include "src/core/BootSetting.h"
#include "src/core/DebugData.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilHash.h"
#include "src/core/util/UtilText.h"

#include <algorithm>
#include <chrono>
#include <set>

namespace builder {

namespace fs = std::filesystem;
using platform::Storage;
using Util::ConvertMd5;

namespace {

// Raise it when bundles come out otherwise though their files are the same.
constexpr const char* RECIPE = "1";

// Raise it when models are checked for more than before.
constexpr const char* CHECKS = "2";

// Change it when models are seen otherwise in their pictures.
constexpr const char* VIEW = "photo 2";

bool IsPlain() {
  return DebugData::IsOn(&DebugDataModel::_is_disable_hash_data);
}
const char* RecordName() {
  return IsPlain() ? "build-plain.json" : "build.json";
}

// What the world adds to the app's own.
constexpr const char* TEXTS[] = {"LocalizeString", "LocalizeImage"};

// Kinds of items, as they stand in the names of icons.
enum ItemKind {
  FIGURE_POSE = 2,
  FIGURE_PARTS = 3,
  STAMP = 21,
  PHOTO_EFFECT = 30,
  TICKET = 50,
  HONOR = 60,
  SET_ITEM = 100,
  BGM = 200,  // then effects and voices
  GALLERY_BASE = 300,
  GALLERY_OBJ = 301,
  RELEASE_KEY = 400,
  STONE = 900,
  POINT = 901,
  PASS = 902
};

// Pictures that the app doesn't look for in their bundle's folder.
const std::map<std::string, std::string> PICTURE_FOLDERS = {
    {"home_banner", "home_banner/common"},
    {"lotra_banner", "lotra_banner/000001"},  // the only one of its kind
    {"lotra_banner2", "lotra_banner/common"},
    {"lotra_logo", "lotra_logo/common"},
    {"tips", "tips/common"},
};

std::string LowerCase(std::string text) {
  for (char& letter : text)
    if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter - 'A' + 'a');
  return text;
}

constexpr const char* LIGHT_MODELS = "ZR_Data_Lite/";

std::string ModelPath(const std::string& package) {
  if (package.starts_with(LIGHT_MODELS)) return package + "/" + LowerCase(VekPath::GetFileName(package));
  if (package.find('/') != package.npos) return package;  // what rooms are furnished with has its own folders
  return "ZR_Data/" + package + "/" + LowerCase(package);
}

// A file that has its bundle's name lies beside the bundle for the app, the others inside.
std::string AssetKey(const std::string& bundle, const std::string& file) {
  std::string folder = VekPath::GetDirectoryUpPath(bundle);
  const std::string stem = file.substr(0, file.find('.'));
  if (LowerCase(stem) != LowerCase(VekPath::GetFileName(bundle)))
    folder = bundle;
  else if (const auto found = PICTURE_FOLDERS.find(folder); found != PICTURE_FOLDERS.end())
    folder = found->second;
  return VekPath::GetABResourcesPath(folder + "/" + file);
}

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

bool IsPicture(const std::string& key) {
  return key.ends_with(".png") || key.ends_with(".jpg");
}

// For files that know no transparency.
std::shared_ptr<Texture> OnWhite(const Texture& picture) {
  std::vector<engine::Pixel> pixels(picture.Pixels().begin(), picture.Pixels().end());
  for (engine::Pixel& pixel : pixels) {
    const auto over = [&](uint8_t part) { return static_cast<uint8_t>(255 - (255 - part) * pixel.a / 255); };
    pixel = {over(pixel.r), over(pixel.g), over(pixel.b), 255};
  }
  return std::make_shared<Texture>(picture.Width(), picture.Height(), std::move(pixels));
}

int IconType(ZRPackage::ZR_TYPE type) {
  return MDataMgr::GetItemTypeForZRType(static_cast<int>(type));
}

}  // namespace

Builder::Builder(Order order)
    : _order(std::move(order)), _folder(_order.out / BootSettingData::GetHash_or_Normal_Folder()) {}

std::vector<std::string> Builder::Build() {
  Util::Md5AddKeyword = _order.key;
  const std::string sources = SourcesNow();
  if (const auto record = Storage::ReadFile(_order.out / RecordName())) try {
      Record known = FromJson<Record>(*record);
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

  Tell("Reading the tables");
  const Tables tables(_order.world / "tables", _report);
  _are_tables_sound = _report.Count() == 0;
  std::map<std::string, std::string> documents = tables.Files();
  for (const char* name : TEXTS)
    documents[std::string("mdata/") + name + ".json"] = MergeTexts(_order.world / "texts", name, _report);
  for (const auto& [path, text] : documents)
    Put(ServerPath(VekPath::GetInstallDataPath(path)), true, ConvertMd5(text), [&text] { return text; });

  PutFiles(_order.world / "files");
  ReadBundles(_order.world / "bundles", "");
  CheckPackages(tables);
  AddPoses(tables);
  AddFloatingPoses(tables);
  AddItems(tables);
  CheckBanners(tables);
  auto told = std::chrono::steady_clock::now();
  size_t count = 0;
  for (const auto& [path, bundle] : _bundles) {
    PutBundle(path, bundle);
    ++count;
    if (const auto now = std::chrono::steady_clock::now(); now - told > std::chrono::seconds(2)) {
      Tell("Making bundles: " + std::to_string(count) + " of " + std::to_string(_bundles.size()));
      told = now;
    }
  }
  WriteLists(_report.Count() == 0 ? sources : "");
  RemoveOthers();
  Tell(std::to_string(_files.size()) + " files, " + std::to_string(_made_now) + " of them new");
  return _report.Faults();
}

// ---- What the world holds ---------------------------------------------------------------------

std::string Builder::SourcesNow() const {
  std::string known = _order.key;
  for (const std::string& language : _order.languages) known += "," + language;
  const auto add = [&known](const fs::path& path) {
    std::error_code gone;
    known += "\n" + path.string() + " " + std::to_string(fs::file_size(path, gone)) + " " +
             std::to_string(fs::last_write_time(path, gone).time_since_epoch().count());
  };
  add(fs::read_symlink("/proc/self/exe"));
  for (const char* name : TEXTS)
    if (const auto built_in = engine::Resources::Load<engine::TextFile>(name))
      known += ConvertMd5(built_in->text);
  std::set<fs::path> files;
  std::error_code missing;
  for (const auto& entry : fs::recursive_directory_iterator(
           _order.world, fs::directory_options::follow_directory_symlink, missing))
    if (entry.is_regular_file()) files.insert(entry.path());
  for (const fs::path& file : files) add(file);
  return ConvertMd5(known);
}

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
    const std::string bytes = Storage::ReadFile(entry.path()).value_or("");
    Put(ServerPath(VekPath::GetInstallDataPath(path)), true, ConvertMd5(bytes), [&bytes] { return bytes; });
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
    _bundles[path][AssetKey(path, file.lexically_relative(folder).generic_string())] = {
        ConvertMd5(bytes), [bytes] { return bytes; }, file.lexically_relative(_order.world).generic_string()};
  }
}

std::shared_ptr<Template> Builder::Model(const std::string& package) {
  std::shared_ptr<Template>& model = _models[package];
  if (model) return model;
  const std::string path = ModelPath(package);
  const std::string key = AssetKey(path, VekPath::GetFileName(package) + ".glb");
  std::map<std::string, std::string> assets;
  for (const auto& [name, asset] : _bundles.at(path)) assets[name] = asset.read();
  const auto file = assets.find(key);
  if (file == assets.end()) throw FileFault(FileOf(package), "is missing");
  if (const std::string reason = WhyNoModel(file->second); !reason.empty())
    throw FileFault(FileOf(package), reason);
  for (const auto& [name, asset] : _bundles.at(path))
    if (name.ends_with(".json")) try {
        ParseJson(assets[name]);
      } catch (const JsonError& error) {
        throw FileFault(asset.file, error.what());
      }
  const auto bundle =
      engine::Bundle::Open(std::make_unique<MemoryStream>(PackBundle(assets, Packing::Quick)), path);
  if (!bundle) throw FileFault(FileOf(package), "its folder can't be packed");
  try {
    return model = Template::Read({key, file->second, *bundle});
  } catch (const JsonError& error) {  // of the document beside the model, which it names as the app knows it
    const std::string document = ".components.json";
    std::string fault = error.what();
    const std::string known_as = key.substr(0, key.rfind('.')) + document + ", ";
    if (fault.starts_with(known_as)) fault.erase(0, known_as.size());
    throw FileFault("bundles/" + path + "/" + VekPath::GetFileName(package) + document,
                    WithMissingClass(fault));
  } catch (const std::exception& error) {
    throw FileFault(FileOf(package), error.what());
  }
}

std::string Builder::FileOf(const std::string& package) const {
  return "bundles/" + ModelPath(package) + "/" + VekPath::GetFileName(package) + ".glb";
}

void Builder::Inspect(const std::string& package, const std::string& needs,
                      const std::function<void(SceneObject& model, const std::string& file)>& check) {
  std::string stamp = CHECKS + package + "\n" + needs;
  for (const auto& [key, asset] : _bundles[ModelPath(package)]) stamp += "\n" + key + " " + asset.stamp;
  stamp = ConvertMd5(stamp);
  if (!_known_sound.contains(stamp)) {
    Tell("Looking at " + package);
    const size_t faults = _report.Count();
    try {
      SceneObject& model = Model(package)->Instantiate();
      const std::unique_ptr<SceneObject, void (*)(SceneObject*)> remove(
          &model, [](SceneObject* object) { object->Destroy(); });
      check(model, FileOf(package));
    } catch (const FileFault& fault) {
      _report.Add(fault);
      _faulty.insert(package);
    } catch (const std::exception& error) {
      _report.Add(FileOf(package), error.what());
      _faulty.insert(package);
    }
    if (_report.Count() != faults) return;
  }
  _sound_models.insert(stamp);
}

// ---- What the tables ask for ------------------------------------------------------------------

bool Builder::Expect(const std::string& place, const std::string& bundle, const std::string& asset) {
  const auto found = _bundles.find(bundle);
  if (found == _bundles.end()) {
    _report.Add("bundles/" + bundle, "is missing, for " + place);
    return false;
  }
  if (asset.empty() || found->second.contains(AssetKey(bundle, asset))) return true;
  _report.Add("bundles/" + bundle + "/" + asset, "is missing, for " + place);
  return false;
}

void Builder::CheckPackages(const Tables& tables) {
  for (const auto& package : tables.Rows<MZRPackageModelMgr>()) {
    const std::string path = ModelPath(package->name);
    if (!Expect("package " + std::to_string(package->id), path)) {
      _faulty.insert(package->name);
      continue;
    }
    PackageNeeds needs{package->name, package->zr_type, {}, {}};
    for (const auto& parts : tables.Rows<MZRPartsModelMgr>())
      if (parts->zr_package_id == package->id) needs.parts.push_back(parts->parts_name);
    for (const auto& light : tables.Rows<MZRBgLightModelMgr>())
      if (light->zr_package_id == package->id) needs.lights.push_back(light->light_idx);
    Bundle poses;
    for (const char* kind : {"/pose", "/posefunnel"})
      if (const auto found = _bundles.find("ZR_Data/" + package->name + kind); found != _bundles.end())
        poses.insert(found->second.begin(), found->second.end());

    std::string text = std::to_string(static_cast<int>(needs.type));
    for (const std::string& part : needs.parts) text += "\n" + part;
    for (const int light : needs.lights) text += "\n" + std::to_string(light);
    for (const auto& [key, asset] : poses) text += "\n" + asset.stamp;
    Inspect(package->name, text, [&](SceneObject& model, const std::string& file) {
      CheckPackage(model, needs, [&](const std::string& fault) { _report.Add(file, fault); });
      for (const auto& [key, asset] : poses)
        if (key.ends_with(".json")) {
          const auto tell = [&](const std::string& fault) {
            _report.Add(asset.file, fault);
            _faulty.insert(asset.file);
          };
          try {
            CheckPose(model, ParseJson(asset.read()), tell);
          } catch (const JsonError& error) {
            tell(error.what());
          }
        }
    });
    AddLightModel(package->name);
  }
}

// It differs from the full model in its shapes only, and shares the rest. Where there is none, the full one
// serves.
void Builder::AddLightModel(const std::string& package) {
  const std::string name = LIGHT_MODELS + package;
  Bundle& light = _bundles[ModelPath(name)];
  const bool is_own = !light.empty();
  constexpr std::string_view MODELS = "ZR_Data/";
  for (const auto& [key, asset] : _bundles[ModelPath(package)])
    light.try_emplace(std::string(key).replace(key.find(MODELS), MODELS.size(), LIGHT_MODELS), asset);
  if (!is_own || _faulty.contains(package)) return;
  std::string needs;
  for (const auto& [key, asset] : _bundles[ModelPath(package)]) needs += asset.stamp + "\n";
  Inspect(name, needs, [&](SceneObject& model, const std::string& file) {
    const auto check = [&](const auto& self, const SceneObject& full, const SceneObject& own) -> void {
      for (const SceneObject& child : full.Children())
        if (const Ref<SceneObject> same = own.Find(child.Name()))
          self(self, child, *same);
        else
          _report.Add(file, "it has no object " + child.Name() + ", as the full model has");
    };
    check(check, Model(package)->Prototype(), model);
  });
}

std::string Builder::NameOf(const Tables& tables, int package_id) {
  for (const auto& row : tables.Rows<MZRPackageModelMgr>())
    if (row->id == package_id) return row->name;
  return "";  // the tables' check has said so
}

void Builder::AddPoses(const Tables& tables) {
  for (const auto& pose : tables.Rows<MZRPoseModelMgr>()) {
    const std::string name = NameOf(tables, pose->zr_package_id);
    if (name.empty()) continue;
    const std::string bundle = "ZR_Data/" + name + "/pose";
    const std::string place = "pose " + std::to_string(pose->zr_pose_id) + " of " + name;
    const std::string document = pose->GetPoseJsonName();
    if (_faulty.contains(name) || _faulty.contains("bundles/" + bundle + "/" + document) ||
        !Expect(place, bundle, document)) {
      _faulty.insert(Util::CreateItemIconName(FIGURE_POSE, pose->zr_package_id, pose->zr_pose_id, 0));
      continue;
    }
    const Picture picture = PictureOf(name, {_bundles[bundle][AssetKey(bundle, document)].read()});
    _bundles[bundle].try_emplace(AssetKey(bundle, pose->name + ".png"), Scaled(picture, 256));
    AddIcons(place, FIGURE_POSE, pose->zr_package_id, pose->zr_pose_id, 0, picture);
  }
}

// Of floating parts. In their pictures the figure has its first pose.
void Builder::AddFloatingPoses(const Tables& tables) {
  for (const auto& pose : tables.Rows<MZRPoseFunnelModelMgr>()) {
    const std::string name = NameOf(tables, pose->zr_package_id);
    if (name.empty() || _faulty.contains(name)) continue;
    const std::string bundle = "ZR_Data/" + name + "/posefunnel";
    const std::string document = pose->GetPoseFunnelJsonName();
    if (_faulty.contains("bundles/" + bundle + "/" + document) ||
        !Expect("floating pose " + std::to_string(pose->zr_pose_funnel_id) + " of " + name, bundle, document))
      continue;
    std::vector<std::string> poses;
    if (const auto own = _bundles.find("ZR_Data/" + name + "/pose"); own != _bundles.end())
      if (const Asset& first = own->second.begin()->second; !_faulty.contains(first.file))
        poses.push_back(first.read());
    poses.push_back(_bundles[bundle][AssetKey(bundle, document)].read());
    _bundles[bundle].try_emplace(AssetKey(bundle, pose->GetPoseFunnelImageName()),
                                 Scaled(PictureOf(name, poses), 256, Form::Jpeg));
  }
}

void Builder::AddItems(const Tables& tables) {
  const auto name = [](const char* kind, int id) { return std::string(kind) + " " + std::to_string(id); };
  for (const auto& row : tables.Rows<MZRPackageModelMgr>())
    AddModelIcons(name("package", row->id), IconType(row->zr_type), row->id, 0, row->name);
  for (const auto& row : tables.Rows<MZRPartsModelMgr>())
    for (const auto& package : tables.Rows<MZRPackageModelMgr>())
      if (package->id == row->zr_package_id)
        AddModelIcons("part " + row->parts_name + " of " + package->name, FIGURE_PARTS, package->id,
                      row->zr_parts_idx, package->name, row->parts_name);

  for (const auto& row : tables.Rows<MStampModelMgr>()) {
    const std::string number = Util::Digits(row->stamp_id, 6);
    if (Expect(name("stamp", row->stamp_id), "stamp/" + number, number + ".png"))
      AddIcons(name("stamp", row->stamp_id), STAMP, row->stamp_id, 0, 0, PictureIn("stamp/" + number));
  }
  for (const auto& row : tables.Rows<MHonorHolder>()) {
    const std::string file = "honor_" + Util::Digits(row->honor_id, 6);
    if (Expect(name("honor", row->honor_id), "honor/" + file, file + ".png"))
      AddIcons(name("honor", row->honor_id), HONOR, row->honor_id, 0, 0, PictureIn("honor/" + file));
  }
  for (const auto& row : tables.Rows<MSoundModelMgr>()) {
    const std::string file = Util::GetSoundName(row->sound_type, row->sound_id);
    Expect(name("sound", row->sound_id), "sound/" + file, file + Util::GetSoundExtension(row->sound_type));
    AddIcons(name("sound", row->sound_id), BGM + static_cast<int>(row->sound_type) - 1, row->sound_id, 0, 0);
  }
  for (const auto& row : tables.Rows<MWorldModelMgr>()) {
    Expect(name("world", row->world_id), "world_icon/icon", Util::GetWorldIconName(row->world_id) + ".png");
    Expect(name("world", row->world_id), "world_icon/thumbnail",
           Util::GetWorldThumbnailName(row->world_id) + ".png");
  }
  for (const auto& row : tables.Rows<MPhotoEffectModelMgr>())
    AddIcons(name("photo effect", row->photo_effect_id), PHOTO_EFFECT, row->photo_effect_id, 0, 0);
  for (const auto& row : tables.Rows<MTicketModelMgr>())
    AddIcons(name("ticket", row->ticket_id),
             row->ticket_type == ProjectDefine::TicketType::ReleaseKey ? RELEASE_KEY : TICKET, row->ticket_id,
             0, 0);
  for (const auto& row : tables.Rows<MStoneModelMgr>())
    AddIcons(name("stone", row->stone_id), STONE, row->stone_id, 0, 0);
  for (const auto& row : tables.Rows<MPointModelMgr>())
    AddIcons(name("point", row->point_id), POINT, row->point_id, 0, 0);
  for (const auto& row : tables.Rows<MPassModelMgr>())
    AddIcons(name("pass", row->pass_id), PASS, row->pass_id, 0, 0);
  for (const auto& row : tables.Rows<MSetItemModelMgr>())
    AddIcons(name("set", row->set_item_id), SET_ITEM, row->set_item_id, 0, 0);
  for (const auto& row : tables.Rows<MGalleryBaseModelMgr>())
    AddIcons(name("room", row->gallery_base_id), GALLERY_BASE, row->gallery_base_id, 0, 0);
  for (const auto& row : tables.Rows<MGalleryObjModelMgr>()) {
    const GalleryParam::GalleryObjType type = row->gallery_obj_type;
    const std::string model =
        (type == GalleryParam::GalleryObjType::Item ? "GalleryItem/" : "GalleryInterior/") + row->model_name;
    if (!Expect(name("gallery object", row->gallery_obj_id), model)) continue;
    Inspect(model, std::to_string(static_cast<int>(type)), [&](SceneObject& object, const std::string& file) {
      CheckRoomPart(object, type, [&](const std::string& fault) { _report.Add(file, fault); });
    });
    AddModelIcons(name("gallery object", row->gallery_obj_id), GALLERY_OBJ, row->gallery_obj_id, 0, model);
  }
}

void Builder::CheckBanners(const Tables& tables) {
  const auto expect = [this](const std::string& place, const std::string& path, int id) {
    const std::string bundle = path + Util::Digits(id, 6);
    Expect(place, bundle, VekPath::GetFileName(bundle) + ".png");
  };
  for (const auto& row : tables.Rows<MHomeBannerModelMgr>())
    expect("home banner " + std::to_string(row->home_banner_id), "home_banner/home_banner_",
           row->banner_image_id);
  for (const auto& row : tables.Rows<MLotraModelMgr>()) {
    const std::string place = "lotra " + std::to_string(row->lotra_id);
    expect(place, "lotra_bg/lotra_bg_", row->bg_image_id);
    expect(place, "lotra_banner2/s_", row->banner_id);
    expect(place, "lotra_logo/lotra_logo_", row->logo_image_id);
    expect(place, "lotra_ui_bar/name_bar_", row->name_bar_image_id);
    expect(place, "lotra_ui_bar/time_bar_", row->time_bar_image_id);
  }
  for (const auto& row : tables.Rows<MContestHolder>()) {
    const std::string place = "contest " + std::to_string(row->contest_id);
    expect(place, "contest_top_image/contest_top_image_", row->contest_id);
    expect(place, "contest_banner/contest_banner_", row->contest_id);
  }
  for (const auto& row : tables.Rows<MShopModelMgr>())
    AddGoods("shop item " + std::to_string(row->shop_item_id), row->thumbnail_image_id, row->item_json);
  for (const auto& row : tables.Rows<MShopBannerModelMgr>())
    expect("shop banner " + std::to_string(row->shop_banner_id), "shop/ShopBanner/shop_banner_",
           row->banner_image_id);
  for (const auto& row : tables.Rows<MExchangeModelMgr>())
    expect("exchange " + std::to_string(row->exchange_id), "exchange/exchange_", row->thumbnail_image_id);
  for (const auto& row : tables.Rows<MExchangeShopModelMgr>())
    AddGoods("exchange item " + std::to_string(row->exchange_item_id), row->thumbnail_image_id,
             row->item_json);
}

// Where the world has no picture of what is sold, the icon of the item serves.
void Builder::AddGoods(const std::string& place, int image, const std::string& item_json) {
  try {
    const boost::json::value document = ParseJson(item_json);
    const boost::json::array& items = document.at("record_data").as_array();
    AddGoodsPicture(place, "shop/ShopItem/shop_item_", image, items.at(0), 256);
    for (const boost::json::value& item : items)
      for (const int detail : tovrik::SplitIds(FromJson<std::string>(item.at("detail_image_id"))))
        AddGoodsPicture(place, "shop/ShopDetail/shop_detail_", detail, item, 512);
  } catch (const std::exception& error) {
    _report.Add(place, std::string("its items can't be read: ") + error.what());
  }
}

void Builder::AddGoodsPicture(const std::string& place, const std::string& path, int image,
                              const boost::json::value& item, int size) {
  const std::string bundle = path + Util::Digits(image, 9);
  if (_bundles.contains(bundle)) return;
  const auto number = [&](const char* key) { return FromJson<int>(item.at(key)); };
  const std::string icon_name = Util::CreateItemIconName(number("item_type"), number("item_id"),
                                                         number("item_id_param1"), number("item_id_param2"));
  if (_faulty.contains(icon_name)) return;
  const auto icon = _icons.find(icon_name);
  if (icon != _icons.end())
    _bundles[bundle][AssetKey(bundle, VekPath::GetFileName(bundle) + ".png")] = Scaled(icon->second, size);
  else if (_are_tables_sound)
    _report.Add("bundles/" + bundle, "is missing, and its item has no icon, for " + place);
}

// The icon in all its sizes: made of the world's own one, or else of the picture.
void Builder::AddIcons(const std::string& place, int type, int id, int param1, int param2,
                       std::optional<Picture> picture) {
  const std::string icon = Util::CreateItemIconName(type, id, param1, param2);
  if (_bundles.contains("item_icon/" + icon)) picture = PictureIn("item_icon/" + icon);
  if (!picture) return _report.Add("bundles/item_icon/" + icon, "is missing, for " + place);

  _icons.emplace(icon, *picture);
  const std::tuple<const char*, std::string, int> sizes[] = {
      {"item_icon", icon, 256},
      {"item_icon_large", Util::CreateItemLargeIconName(type, id, param1, param2), 512},
      {"item_icon_small", Util::CreateItemSmallIconName(type, id, param1, param2), 128}};
  for (const auto& [kind, file, size] : sizes) {
    const std::string bundle = std::string(kind) + "/" + file;
    if (!_bundles.contains(bundle))
      _bundles[bundle][AssetKey(bundle, file + ".png")] = Scaled(*picture, size);
  }
}

void Builder::AddModelIcons(const std::string& place, int type, int id, int param1,
                            const std::string& package, const std::string& part) {
  if (_faulty.contains(package))
    _faulty.insert(Util::CreateItemIconName(type, id, param1, 0));
  else
    AddIcons(place, type, id, param1, 0, PictureOf(package, {}, part));
}

Builder::Asset Builder::Scaled(const Picture& picture, int size, Form form) {
  return {picture.stamp + " " + std::to_string(size),
          [picture, size, form] {
            const std::shared_ptr<Texture> texture = picture.take();
            const float scale =
                static_cast<float>(size) / static_cast<float>(std::max(texture->Width(), texture->Height()));
            const auto side = [&](int length) {
              return std::max(1, static_cast<int>(std::lround(static_cast<float>(length) * scale)));
            };
            const auto scaled = texture->Scaled(side(texture->Width()), side(texture->Height()));
            return form == Form::Png ? scaled->EncodePng() : OnWhite(*scaled)->EncodeJpeg(90);
          },
          ""};
}

// The first picture of a bundle.
std::optional<Builder::Picture> Builder::PictureIn(const std::string& bundle) const {
  for (const auto& [key, asset] : _bundles.at(bundle))
    if (IsPicture(key))
      return Picture{asset.stamp, [asset = asset] {
                       const auto picture = Texture::Decode(asset.read());
                       if (!picture) throw FileFault(asset.file, "is no picture, or a damaged one");
                       return picture;
                     }};
  return std::nullopt;
}

Builder::Picture Builder::PictureOf(const std::string& package, const std::vector<std::string>& poses,
                                    const std::string& part) {
  std::string stamp = std::string(VIEW) + " " + part;
  for (const std::string& pose : poses) stamp += "\n" + pose;
  for (const auto& [key, asset] : _bundles[ModelPath(package)]) stamp += "\n" + asset.stamp;
  stamp = ConvertMd5(stamp);
  return {stamp, [this, stamp, package, poses, part] {
            std::shared_ptr<Texture>& picture = _pictures[stamp];
            if (!picture) {
              if (!_photographer) _photographer.emplace();
              const std::shared_ptr<Template> model = Model(package);
              try {
                picture = _photographer->Take({model, poses, part});
              } catch (const std::exception& error) {
                throw FileFault(FileOf(package), error.what());
              }
            }
            return picture;
          }};
}

// ---- What the data server gets ----------------------------------------------------------------

void Builder::PutBundle(const std::string& path, const Bundle& bundle) {
  const std::string server_path = ServerPath(VekPath::GetVekAssetsPath(path));
  std::string stamp = RECIPE;
  for (const auto& [key, asset] : bundle) stamp += "\n" + key + " " + asset.stamp;
  // Models are fetched when they are first opened.
  const bool default_install = !path.starts_with("ZR_Data") && !path.starts_with("Gallery");
  try {
    Put(server_path, default_install, ConvertMd5(stamp), [&] {
      std::map<std::string, std::string> assets;
      for (const auto& [key, asset] : bundle) assets[key] = asset.read();
      const std::string bytes = PackBundle(assets);
      return IsPlain() ? bytes : Encipher(bytes, _order.key, VekPath::GetFileName(server_path));
    });
  } catch (const FileFault& fault) {
    _report.Add(fault);
  } catch (const std::exception& error) {
    _report.Add("bundles/" + path, std::string("can't be made: ") + error.what());
  }
}

void Builder::Put(const std::string& path, bool default_install, const std::string& stamp,
                  const std::function<std::string()>& make) {
  File& file = _made[path];
  if (file.stamp != stamp || !IsThere(file)) {
    const std::string bytes = make();
    Write(path, bytes);
    ++_made_now;
    file = {path, ConvertMd5(bytes), static_cast<int64_t>(bytes.size()), default_install, stamp};
  }
  file.default_install = default_install;
  _files[path] = file;
}

void Builder::Write(const std::string& path, const std::string& bytes) const {
  if (!Storage::WriteFile(_folder / path, bytes))
    throw std::runtime_error((_folder / path).string() + " can't be written");
}

void Builder::WriteLists(const std::string& sources) {
  std::string list;
  Record record{.sources = sources};
  for (const auto& [path, file] : _files) {
    if (!list.empty()) list += '\n';  // the app takes no empty line, not even the last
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
      _lists.insert(path);
      record.files.push_back({.path = path, .size = std::ssize(text)});
    }
  }
  record.sound_models.assign(_sound_models.begin(), _sound_models.end());
  Storage::WriteFile(_order.out / RecordName(), ToJson(record));
}

void Builder::RemoveOthers() const {
  std::vector<fs::path> others;
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(_folder)) {
    const std::string path = fs::relative(entry.path(), _folder).generic_string();
    if (entry.is_regular_file() && !_files.contains(path) && !_lists.contains(path))
      others.push_back(entry.path());
  }
  for (const fs::path& other : others) fs::remove(other);
}

void Builder::Tell(const std::string& line) const {
  if (_order.tell) _order.tell(line);
}

}  // namespace builder
