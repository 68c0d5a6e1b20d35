#include "content/builder/Builder.h"

#include "content/builder/BundleFile.h"
#include "engine/assets/Bundle.h"
#include "engine/physics/Collider.h"
#include "platform/Storage.h"
#include "src/content/DLFileInfoList.h"
#include "src/core/BootSetting.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilHash.h"
#include "src/core/util/UtilLoader.h"
#include "src/core/util/UtilObject.h"
#include "src/core/util/UtilText.h"
#include "src/figure/ZRBGInfo.h"
#include "src/figure/ZRObj.h"

#include <algorithm>
#include <set>

namespace builder {

namespace fs = std::filesystem;
using platform::Storage;
using Util::ConvertMd5;

namespace {

// Raise it when bundles come out otherwise though their files are the same.
constexpr const char* RECIPE = "1";

constexpr const char* RECORD_NAME = "build.json";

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
    {"lotra_banner2", "lotra_banner/common"},
    {"lotra_logo", "lotra_logo/common"},
    {"tips", "tips/common"},
};

std::string LowerCase(std::string text) {
  for (char& letter : text)
    if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter - 'A' + 'a');
  return text;
}

std::string ModelPath(const std::string& package) {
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

bool IsPicture(const std::string& key) {
  return key.ends_with(".png") || key.ends_with(".jpg");
}

int IconType(ZRPackage::ZR_TYPE type) {
  return MDataMgr::GetItemTypeForZRType(static_cast<int>(type));
}

}  // namespace

Builder::Builder(Order order)
    : _order(std::move(order)), _folder(_order.out / BootSettingData::GetHash_or_Normal_Folder()) {}

std::vector<std::string> Builder::Build() {
  Util::Md5AddKeyword = _order.key;
  if (const auto record = Storage::ReadFile(_order.out / RECORD_NAME)) try {
      for (File& file : FromJson<Record>(*record).files) _made[file.path] = std::move(file);
    } catch (const JsonError&) {
      // Then everything is made anew.
    }

  const Tables tables(_order.world / "tables", _report);
  std::map<std::string, std::string> documents = tables.Files();
  for (const char* name : {"LocalizeString", "LocalizeImage"})
    documents[std::string("mdata/") + name + ".json"] = MergeTexts(_order.world / "texts", name, _report);
  for (const auto& [path, text] : documents)
    Put(ServerPath(VekPath::GetInstallDataPath(path)), true, ConvertMd5(text), [&text] { return text; });

  ReadBundles(_order.world / "bundles", "");
  CheckPackages(tables);
  CheckPoses(tables);
  AddItems(tables);
  CheckBanners(tables);
  for (const auto& [path, bundle] : _bundles) PutBundle(path, bundle);
  WriteLists();
  RemoveOthers();
  return _report.Faults();
}

// ---- What the world holds ---------------------------------------------------------------------

// The first folder on the way down that holds files is a bundle, with all that lies below it.
void Builder::ReadBundles(const fs::path& folder, const std::string& path) {
  if (!fs::is_directory(folder)) return _report.Add(folder.string(), "is missing");
  std::set<fs::path> folders;
  std::set<fs::path> files;
  for (const fs::directory_entry& entry : fs::directory_iterator(folder))
    if (!entry.path().filename().string().starts_with('.'))
      (entry.is_directory() ? folders : files).insert(entry.path());
  if (files.empty()) {
    for (const fs::path& below : folders)
      ReadBundles(below, path.empty() ? below.filename().string() : path + "/" + below.filename().string());
    return;
  }
  if (path.empty()) return _report.Add(files.begin()->string(), "belongs into a folder, which is its bundle");
  for (const fs::path& below : folders)
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(below))
      if (entry.is_regular_file()) files.insert(entry.path());
  for (const fs::path& file : files) {
    const std::string bytes = Storage::ReadFile(file).value_or("");
    _bundles[path][AssetKey(path, fs::relative(file, folder).generic_string())] = {ConvertMd5(bytes),
                                                                                   [bytes] { return bytes; }};
  }
}

// As the app will load it; none when it can't be.
std::shared_ptr<Template> Builder::Model(const std::string& package) {
  const auto [model, is_new] = _models.try_emplace(package);
  if (!is_new) return model->second;
  const std::string path = ModelPath(package);
  const auto files = _bundles.find(path);
  if (files == _bundles.end()) return nullptr;
  std::map<std::string, std::string> assets;
  for (const auto& [key, asset] : files->second) assets[key] = asset.read();
  const auto bundle = engine::Bundle::Open(std::make_unique<MemoryStream>(PackBundle(assets)), path);
  if (bundle) model->second = bundle->Load<Template>(VekPath::GetFileName(package) + ".prefab");
  return model->second;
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
    const std::string place = "bundles/" + path;
    if (!Expect("package " + std::to_string(package->id), path)) continue;
    // Where there is no lighter model, the full one serves.
    _bundles.try_emplace("ZR_Data_Lite/" + path.substr(path.find('/') + 1), _bundles[path]);

    const std::shared_ptr<Template> model = Model(package->name);
    if (!model) {
      _report.Add(place,
                  "holds no model " + package->name + ".glb that can be loaded; the log above says why");
      continue;
    }
    const SceneObject& top = model->Prototype();
    const auto check = [&](bool holds, const std::string& fault) {
      if (!holds) _report.Add(place, fault);
    };
    check(top.Name() == package->name, "its top object is named " + top.Name());
    check(static_cast<bool>(top.Get<ZRObj>()), "its top object has no ZRObj");
    for (const char* child : {"Root", "Main"})
      check(package->zr_type != ZRPackage::ZR_TYPE::ZR || top.Find(child), std::string("it has no ") + child);
    for (const auto& parts : tables.Rows<MZRPartsModelMgr>())
      check(parts->zr_package_id != package->id ||
                Util::GetFindGameObj_ChildAll(model->Prototype(), parts->parts_name),
            "it has no part " + parts->parts_name);

    if (package->zr_type != ZRPackage::ZR_TYPE::BG) continue;
    const Ref<ZRBGInfo> info = top.Get<ZRBGInfo>();
    check(static_cast<bool>(top.Get<Collider>()), "its top object has no collider to put things on");
    check(static_cast<bool>(info), "its top object has no ZRBGInfo");
    const int lights = info ? static_cast<int>(info->_zr_bg_light_element_list.size()) : 0;
    for (const auto& light : tables.Rows<MZRBgLightModelMgr>())
      check(light->zr_package_id != package->id || light->light_idx < lights,
            "it has no light preset " + std::to_string(light->light_idx));
  }
}

void Builder::CheckPoses(const Tables& tables) {
  for (const auto& pose : tables.Rows<MZRPoseModelMgr>()) {
    const auto& packages = tables.Rows<MZRPackageModelMgr>();
    const auto package = std::find_if(packages.begin(), packages.end(),
                                      [&](const auto& row) { return row->id == pose->zr_package_id; });
    if (package == packages.end()) continue;  // the tables' check has said so
    const std::string bundle = "ZR_Data/" + (*package)->name + "/pose";
    const std::string document = pose->name + ".json";
    const std::string place = "pose " + std::to_string(pose->zr_pose_id) + " of " + (*package)->name;
    if (!Expect(place, bundle, document)) continue;
    const std::string text = _bundles[bundle][AssetKey(bundle, document)].read();
    const std::shared_ptr<Template> model = Model((*package)->name);
    try {
      const boost::json::value pose_document = ParseJson(text);
      for (const boost::json::value& element : pose_document.at("zr_pose_element_list").as_array()) {
        const std::string path(element.at("obj_path").as_string());
        if (model && !model->Prototype().Find(path.substr(path.starts_with('/'))))
          _report.Add("bundles/" + bundle + "/" + document, "there is no bone " + path);
      }
    } catch (const std::exception& error) {
      _report.Add("bundles/" + bundle + "/" + document, error.what());
      continue;
    }
    const std::optional<Picture> picture = PictureOf((*package)->name, text);
    if (picture) _bundles[bundle].try_emplace(AssetKey(bundle, pose->name + ".png"), Scaled(*picture, 256));
    AddIcons(place, FIGURE_POSE, pose->zr_package_id, pose->zr_pose_id, 0, picture);
  }
}

void Builder::AddItems(const Tables& tables) {
  const auto name = [](const char* kind, int id) { return std::string(kind) + " " + std::to_string(id); };
  for (const auto& row : tables.Rows<MZRPackageModelMgr>())
    AddIcons(name("package", row->id), IconType(row->zr_type), row->id, 0, 0, PictureOf(row->name));
  for (const auto& row : tables.Rows<MZRPartsModelMgr>())
    for (const auto& package : tables.Rows<MZRPackageModelMgr>())
      if (package->id == row->zr_package_id)
        AddIcons("part " + row->parts_name + " of " + package->name, FIGURE_PARTS, package->id,
                 row->zr_parts_idx, 0, PictureOf(package->name, "", row->parts_name));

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
    const bool is_placed = row->gallery_obj_type == GalleryParam::GalleryObjType::Item;
    const std::string model = (is_placed ? "GalleryItem/" : "GalleryInterior/") + row->model_name;
    if (Expect(name("gallery object", row->gallery_obj_id), model))
      AddIcons(name("gallery object", row->gallery_obj_id), GALLERY_OBJ, row->gallery_obj_id, 0, 0,
               PictureOf(model));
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
  for (const auto& row : tables.Rows<MExchangeShopModelMgr>())
    AddGoods("exchange item " + std::to_string(row->exchange_item_id), row->thumbnail_image_id,
             row->item_json);
}

// Where the world has no picture of what is sold, the icon of the first item serves.
void Builder::AddGoods(const std::string& place, int image, const std::string& item_json) {
  const std::string name = "shop_item_" + Util::Digits(image, 9);
  const std::string bundle = "shop/ShopItem/" + name;
  if (_bundles.contains(bundle)) return;
  try {
    const boost::json::value items = ParseJson(item_json);
    const boost::json::value& item = items.at("record_data").at(0);
    const auto number = [&](const char* key) { return FromJson<int>(item.at(key)); };
    const auto icon = _icons.find(Util::CreateItemIconName(
        number("item_type"), number("item_id"), number("item_id_param1"), number("item_id_param2")));
    if (icon == _icons.end()) return _report.Add("bundles/" + bundle, "is missing, for " + place);
    _bundles[bundle][AssetKey(bundle, name + ".png")] = Scaled(icon->second, 256);
  } catch (const std::exception& error) {
    _report.Add(place, std::string("its items can't be read: ") + error.what());
  }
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

Builder::Asset Builder::Scaled(const Picture& picture, int size) {
  return {picture.stamp + " " + std::to_string(size), [picture, size] {
            const std::shared_ptr<Texture> texture = picture.take();
            const float scale =
                static_cast<float>(size) / static_cast<float>(std::max(texture->Width(), texture->Height()));
            const auto side = [&](int length) {
              return std::max(1, static_cast<int>(std::lround(static_cast<float>(length) * scale)));
            };
            return texture->Scaled(side(texture->Width()), side(texture->Height()))->EncodePng();
          }};
}

// The first picture of a bundle.
std::optional<Builder::Picture> Builder::PictureIn(const std::string& bundle) const {
  for (const auto& [key, asset] : _bundles.at(bundle))
    if (IsPicture(key))
      return Picture{asset.stamp, [asset = asset, bundle] {
                       const auto picture = Texture::Decode(asset.read());
                       if (!picture)
                         throw std::runtime_error("bundles/" + bundle + " holds a damaged picture");
                       return picture;
                     }};
  return std::nullopt;
}

// None when the package's model can't be loaded.
std::optional<Builder::Picture> Builder::PictureOf(const std::string& package, const std::string& pose,
                                                   const std::string& part) {
  const std::shared_ptr<Template> model = Model(package);
  if (!model) return std::nullopt;
  std::string stamp = "photo " + part + "\n" + pose;
  for (const auto& [key, asset] : _bundles[ModelPath(package)]) stamp += "\n" + asset.stamp;
  stamp = ConvertMd5(stamp);
  return Picture{stamp, [this, stamp, subject = Photographer::Subject{model, pose, part}] {
                   std::shared_ptr<Texture>& picture = _pictures[stamp];
                   if (!picture) {
                     if (!_photographer) _photographer.emplace();
                     picture = _photographer->Take(subject);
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
      return Encipher(PackBundle(assets), _order.key, VekPath::GetFileName(server_path));
    });
  } catch (const std::exception& error) {
    _report.Add("bundles/" + path, std::string("can't be made: ") + error.what());
  }
}

void Builder::Put(const std::string& path, bool default_install, const std::string& stamp,
                  const std::function<std::string()>& make) {
  File& file = _made[path];
  std::error_code missing;
  const bool is_there =
      fs::file_size(_folder / path, missing) == static_cast<uintmax_t>(file.size) && !missing;
  if (!is_there || file.stamp != stamp) {
    const std::string bytes = make();
    Write(path, bytes);
    file = {path, ConvertMd5(bytes), static_cast<int64_t>(bytes.size()), default_install, stamp};
  }
  file.default_install = default_install;
  _files[path] = file;
}

void Builder::Write(const std::string& path, const std::string& bytes) const {
  if (!Storage::WriteFile(_folder / path, bytes))
    throw std::runtime_error((_folder / path).string() + " can't be written");
}

void Builder::WriteLists() {
  std::string list;
  Record record;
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
    }
  }
  Storage::WriteFile(_order.out / RECORD_NAME, ToJson(record));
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

}  // namespace builder
