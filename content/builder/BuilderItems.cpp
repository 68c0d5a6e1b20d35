// What the tables ask for: models, poses, icons and the pictures of all that is sold.
#include "content/builder/Builder.h"
#include "content/builder/ModelChecks.h"
#include "content/builder/WorldPaths.h"
#include "shared/ContestRounds.h"
#include "src/content/EconomyTables.h"
#include "src/content/FigureTables.h"
#include "src/content/GalleryTables.h"
#include "src/content/ItemTables.h"
#include "src/content/MDataMgr.h"
#include "src/content/SocialTables.h"
#include "src/content/TextTables.h"
#include "src/content/UtilLoader.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilHash.h"
#include "src/core/util/UtilText.h"

#include <algorithm>

namespace builder {

using Util::ConvertMd5;

namespace {

// Change it when models are seen otherwise in their pictures.
constexpr const char* VIEW = "photo 2";

bool IsPicture(const std::string& key) {
  return key.ends_with(".png") || key.ends_with(".jpg");
}

// For files that know no transparency.
std::shared_ptr<Texture> OnWhite(const Texture& picture) {
  std::vector<engine::Pixel> pixels(picture.Pixels().begin(), picture.Pixels().end());
  for (engine::Pixel& pixel : pixels) {
    // Black at alpha 128 gives 255 - 255 * 128 / 255 = 127, full transparency gives 255, and an
    // opaque part stays as it is. The sum is done in int, so the product doesn't overflow.
    const auto over = [&](uint8_t part) { return static_cast<uint8_t>(255 - (255 - part) * pixel.a / 255); };
    pixel = {over(pixel.r), over(pixel.g), over(pixel.b), 255};
  }
  return std::make_shared<Texture>(picture.Width(), picture.Height(), std::move(pixels));
}

// Where the items of a type stand.
std::string TableOf(int type) {
  switch (type) {
    case ItemType::Figure:
    case ItemType::Diorama:
    case ItemType::DioramaParts:
      return "m_zr_package";
    case ItemType::FigurePose:
      return "m_zr_pose";
    case ItemType::FigureParts:
      return "m_zr_parts";
    case ItemType::Stamp:
      return "m_stamp";
    case ItemType::PhotoEffect:
      return "m_photo_effect";
    case ItemType::Ticket:
    case ItemType::ReleaseKey:
      return "m_ticket";
    case ItemType::GalleryBase:
      return "m_gallery_base";
    case ItemType::GalleryObj:
      return "m_gallery_obj";
    default:
      return "the table for items of the type " + std::to_string(type);
  }
}

int IconType(ZRPackage::ZR_TYPE type) {
  return MDataMgr::GetItemTypeForZRType(static_cast<int>(type));
}

// Turns a standard exception into a FileFault for the given file, even one that names a file
// already. So calls that know their file better, such as Model(), stay outside.
template <class Call>
void NamingFile(const std::string& file, Call&& call) try {
  call();
} catch (const std::exception& error) {
  throw FileFault(file, error.what());
}

}  // namespace

// True only when the bundle and, if one is named, the asset are there; else one fault is added, so
// callers needn't tell it again. They rely on this before they use at() or [], which would throw
// or add an empty entry.
bool Builder::Expect(const std::string& place, const std::string& bundle, const std::string& asset) {
  // What is there under this name but for its capitals: the whole path, as any part of it may differ.
  const auto did_you_mean = [](const auto& files, const std::string& name, const auto& path_of) {
    const auto same = std::ranges::find_if(
        files, [&name](const auto& file) { return LowerCase(file.first) == LowerCase(name); });
    return same == files.end() ? "" : ": did you mean " + path_of(*same) + "?";
  };
  const auto found = _bundles.find(bundle);
  if (found == _bundles.end()) {
    _report.Add("bundles/" + bundle,
                "is missing, for " + place + did_you_mean(_bundles, bundle, [](const auto& other) {
                  return "bundles/" + other.first;
                }));
    return false;
  }
  const std::string key = AssetKey(bundle, asset);
  if (asset.empty() || found->second.contains(key)) return true;
  _report.Add("bundles/" + bundle + "/" + asset,
              "is missing, for " + place +
                  did_you_mean(found->second, key, [](const auto& other) { return other.second.file; }));
  return false;
}

void Builder::CheckFolders(const Tables& tables) {
  // With faulty tables a row may be missing for its own reasons, and its folder would seem to be
  // unused.
  if (!_are_tables_sound) return;
  std::set<std::string> known;
  for (const auto& row : tables.Rows<MZRPackageModelMgr>()) {
    // Ends the whole check, since a folder without a row could be the very one this package lacks.
    // CheckPackages() tells of the missing one.
    if (!_bundles.contains(ModelPath(row->name))) return;  // perhaps one of them with its name misspelt
    for (const char* kind : {"ZR_Data/", LIGHT_MODELS}) known.insert(kind + row->name);
  }
  for (const auto& row : tables.Rows<MGalleryObjModelMgr>())
    for (const char* kind : {"GalleryItem/", "GalleryInterior/"}) known.insert(kind + row->model_name);
  for (const auto& [path, bundle] : _bundles) {
    // Cuts at the second slash: ZR_Data/a/pose gives ZR_Data/a. Without any slash the first find()
    // gives npos, adding 1 wraps to 0, and the whole path is left.
    const std::string folder = path.substr(0, path.find('/', path.find('/') + 1));
    const bool is_model = folder.starts_with("ZR_Data") || folder.starts_with("Gallery");
    if (is_model && !known.contains(folder))
      _report.Add("bundles/" + folder,
                  "no row of " + std::string(folder.starts_with("ZR") ? "m_zr_package" : "m_gallery_obj") +
                      " names it: nobody will see it",
                  "folder " + VekPath::GetFileName(folder));
  }
}

void Builder::CheckPackages(const Tables& tables) {
  for (const auto& package : tables.Rows<MZRPackageModelMgr>()) {
    const std::string path = ModelPath(package->name);
    if (!Expect("package " + std::to_string(package->id), path)) {
      _broken.insert(package->name);
      continue;
    }
    PackageNeeds needs{package->name, package->zr_type, package->zr_type_sub, {}, {}};
    for (const auto& parts : tables.Rows<MZRPartsModelMgr>())
      if (parts->zr_package_id == package->id) needs.parts.push_back(parts->parts_name);
    for (const auto& light : tables.Rows<MZRBgLightModelMgr>())
      if (light->zr_package_id == package->id) needs.lights.push_back(light->light_idx);
    Bundle poses;
    for (const char* kind : {"/pose", "/posefunnel"})
      if (const auto found = _bundles.find("ZR_Data/" + package->name + kind); found != _bundles.end())
        poses.insert(found->second.begin(), found->second.end());

    // What the check uses beyond the model's own files goes into this text, since Inspect() skips
    // a model whose stamp is known. Whatever is added to the check has to be added here as well.
    std::string text =
        std::to_string(static_cast<int>(needs.type)) + " " + std::to_string(static_cast<int>(needs.sub_type));
    for (const std::string& part : needs.parts) text += "\n" + part;
    for (const int light : needs.lights) text += "\n" + std::to_string(light);
    for (const auto& [key, asset] : poses) text += "\n" + asset.stamp;
    Inspect(package->name, text, [&](SceneObject& model, const std::string& file) {
      const std::string document = FileOf(package->name, ".components.json");
      CheckPackage(
          model, needs, [&](const std::string& fault) { _report.Add(file, fault); },
          [&](const std::string& fault) { _report.Add(document, fault); });
      // Poses are looked at only when the model isn't skipped. That loses nothing, as a faulty
      // pose adds to the report and so keeps the stamp from being recorded as sound.
      for (const auto& [key, asset] : poses)
        if (key.ends_with(".json")) {
          const auto tell = [&](const std::string& fault) {
            _report.Add(asset.file, fault);
            _faulty_poses.insert(asset.file);
          };
          try {
            // An unreadable document is caught here; further out, Inspect() would mark the whole
            // model as broken for it.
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
  // Asked before the full model's files are added, which fill the bundle in any case.
  const bool is_own = !light.empty();
  constexpr std::string_view MODELS = "ZR_Data/";
  Bundle as_full;
  // Turns each key into the one that the light model has for the same file. The folder's name must
  // be in it, as replace() throws out_of_range for npos.
  for (const auto& [key, asset] : _bundles[ModelPath(package)])
    as_full[std::string(key).replace(key.find(MODELS), MODELS.size(), LIGHT_MODELS)] = asset;
  // insert() leaves existing keys alone, so the light model's own files win and only the rest
  // comes from the full one.
  light.insert(as_full.begin(), as_full.end());
  // A mere copy of the full model needs no check of its own, and a broken full one gives nothing
  // to compare with; LeaveOutBroken() then replaces both.
  if (!is_own || _broken.contains(package)) return;
  // The full model's stamps belong to the needs, as a new object there can make an unchanged light
  // model incomplete.
  std::string needs;
  for (const auto& [key, asset] : as_full) needs += asset.stamp + "\n";
  Inspect(name, needs, [&](SceneObject& model, const std::string& file) {
    // Walks down the full model's tree and looks for each child by name in the light one. Where
    // one is absent its own children aren't asked for, and objects that only the light model has
    // are no fault.
    const auto check = [&](const auto& self, const SceneObject& full, const SceneObject& own) -> void {
      for (const SceneObject& child : full.Children())
        if (const Ref<SceneObject> same = own.Find(child.Name()))
          self(self, child, *same);
        else
          _report.Add(file, "it has no object " + child.Name() + ", as the full model has");
    };
    check(check, Model(package)->Prototype(), model);
  });
  // Falls back on the full model's files. The name has to leave _broken, or LeaveOutBroken() would
  // replace this bundle too; the fault stays in the report.
  if (_broken.contains(name) && !HasLast(ModelPath(name))) {  // there never was a good one
    light = std::move(as_full);
    _broken.erase(name);
  }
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
    // Stays so for a pose that can't be shown. The icon is still entered with it, which makes
    // PutBundles() keep the one of the last build.
    Picture picture = NoPicture();
    // Expect() comes last, as it would otherwise add a fault for a pose whose model or document
    // has been told already.
    if (!_broken.contains(name) && !_faulty_poses.contains("bundles/" + bundle + "/" + document) &&
        Expect(place, bundle, document)) {
      picture = PictureOf(name, {_bundles[bundle][AssetKey(bundle, document)].read()});
      // try_emplace keeps a picture that the world itself has under this name.
      _bundles[bundle].try_emplace(AssetKey(bundle, pose->name + ".png"), Scaled(picture, 256));
    }
    AddIcons(place, ItemType::FigurePose, pose->zr_package_id, pose->zr_pose_id, 0, picture);
  }
}

// Of floating parts. In their pictures the figure has its first pose.
void Builder::AddFloatingPoses(const Tables& tables) {
  for (const auto& pose : tables.Rows<MZRPoseFunnelModelMgr>()) {
    const std::string name = NameOf(tables, pose->zr_package_id);
    if (name.empty() || _broken.contains(name)) continue;
    const std::string bundle = "ZR_Data/" + name + "/posefunnel";
    const std::string document = pose->GetPoseFunnelJsonName();
    if (_faulty_poses.contains("bundles/" + bundle + "/" + document) ||
        !Expect("floating pose " + std::to_string(pose->zr_pose_funnel_id) + " of " + name, bundle, document))
      continue;
    std::vector<std::string> poses;
    // The first in the order of the keys. If that one is faulty, the floating parts are shown
    // without it. The order in the list counts: the floating pose is put on last.
    if (const auto own = _bundles.find("ZR_Data/" + name + "/pose"); own != _bundles.end())
      if (const Asset& first = own->second.begin()->second; !_faulty_poses.contains(first.file))
        poses.push_back(first.read());
    poses.push_back(_bundles[bundle][AssetKey(bundle, document)].read());
    _bundles[bundle].try_emplace(AssetKey(bundle, pose->GetPoseFunnelImageName()),
                                 Scaled(PictureOf(name, poses), 256, Form::Jpeg));
  }
}

void Builder::AddItems(const Tables& tables) {
  const auto name = [](const char* kind, int id) { return std::string(kind) + " " + std::to_string(id); };
  for (const auto& row : tables.Rows<MZRPackageModelMgr>())
    AddIcons(name("package", row->id), IconType(row->zr_type), row->id, 0, 0, PictureOf(row->name));
  for (const auto& row : tables.Rows<MZRPartsModelMgr>())
    for (const auto& package : tables.Rows<MZRPackageModelMgr>())
      if (package->id == row->zr_package_id)
        AddIcons("part " + row->parts_name + " of " + package->name, ItemType::FigureParts, package->id,
                 row->zr_parts_idx, 0, PictureOf(package->name, {}, row->parts_name));

  for (const auto& row : tables.Rows<MStampModelMgr>()) {
    const std::string number = Util::Digits(row->stamp_id, 6);
    // PictureIn() uses at() and would throw for a missing bundle, so it's asked only after
    // Expect() has found it.
    const bool is_there = Expect(name("stamp", row->stamp_id), "stamp/" + number, number + ".png");
    AddIcons(name("stamp", row->stamp_id), ItemType::Stamp, row->stamp_id, 0, 0,
             is_there ? PictureIn("stamp/" + number) : NoPicture());
  }
  for (const auto& row : tables.Rows<MHonorHolder>()) {
    const std::string file = "honor_" + Util::Digits(row->honor_id, 6);
    const bool is_there = Expect(name("honor", row->honor_id), "honor/" + file, file + ".png");
    AddIcons(name("honor", row->honor_id), ItemType::Honor, row->honor_id, 0, 0,
             is_there ? PictureIn("honor/" + file) : NoPicture());
  }
  for (const auto& row : tables.Rows<MSoundModelMgr>()) {
    const std::string file = Util::GetSoundName(row->sound_type, row->sound_id);
    Expect(name("sound", row->sound_id), "sound/" + file, file + Util::GetSoundExtension(row->sound_type));
    // Type 1 gives ItemType::Bgm itself and type 2 the number after it. No picture is passed, so
    // the world must have the icon, or AddIcons() reports it.
    AddIcons(name("sound", row->sound_id), ItemType::Bgm + static_cast<int>(row->sound_type) - 1,
             row->sound_id, 0, 0);
  }
  for (const auto& row : tables.Rows<MWorldModelMgr>()) {
    Expect(name("world", row->world_id), "world_icon/icon", Util::GetWorldIconName(row->world_id) + ".png");
    Expect(name("world", row->world_id), "world_icon/thumbnail",
           Util::GetWorldThumbnailName(row->world_id) + ".png");
  }
  for (const auto& row : tables.Rows<MPhotoEffectModelMgr>())
    AddIcons(name("photo effect", row->photo_effect_id), ItemType::PhotoEffect, row->photo_effect_id, 0, 0);
  for (const auto& row : tables.Rows<MTicketModelMgr>())
    AddIcons(
        name("ticket", row->ticket_id),
        row->ticket_type == ProjectDefine::TicketType::ReleaseKey ? ItemType::ReleaseKey : ItemType::Ticket,
        row->ticket_id, 0, 0);
  for (const auto& row : tables.Rows<MStoneModelMgr>())
    AddIcons(name("stone", row->stone_id), ItemType::Stone, row->stone_id, 0, 0);
  for (const auto& row : tables.Rows<MPointModelMgr>())
    AddIcons(name("point", row->point_id), ItemType::Point, row->point_id, 0, 0);
  for (const auto& row : tables.Rows<MPassModelMgr>())
    AddIcons(name("pass", row->pass_id), ItemType::Pass, row->pass_id, 0, 0);
  for (const auto& row : tables.Rows<MSetItemModelMgr>())
    AddIcons(name("set", row->set_item_id), ItemType::SetItem, row->set_item_id, 0, 0);
  for (const auto& row : tables.Rows<MGalleryBaseModelMgr>())
    AddIcons(name("room", row->gallery_base_id), ItemType::GalleryBase, row->gallery_base_id, 0, 0);
  for (const auto& row : tables.Rows<MGalleryObjModelMgr>()) {
    const GalleryParam::GalleryObjType type = row->gallery_obj_type;
    const std::string model =
        (type == GalleryParam::GalleryObjType::Item ? "GalleryItem/" : "GalleryInterior/") + row->model_name;
    const std::string place = name("gallery object", row->gallery_obj_id);
    if (!Expect(place, model)) {
      // Marked as broken, so PictureOf() below gives NoPicture() and the fault isn't told a second
      // time.
      _broken.insert(model);
    } else {
      // Type and parameter of the row join the stamp, so a change of either in the table has the
      // model checked again.
      const std::string needs = std::to_string(static_cast<int>(type)) + row->info_param_str;
      Inspect(model, needs, [&](SceneObject& object, const std::string& file) {
        CheckRoomPart(object, *row, [&](const std::string& fault) { _report.Add(file, fault); });
      });
    }
    AddIcons(place, ItemType::GalleryObj, row->gallery_obj_id, 0, 0, PictureOf(model));
  }
}

// Runs after AddItems(), since AddGoods() looks for icons in _icons. Banners are only checked for
// being there, apart from those of contests, which may be copied from an earlier one.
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
    for (const std::string path :
         {"contest_top_image/contest_top_image_", "contest_banner/contest_banner_"}) {
      const std::string bundle = path + Util::Digits(row->contest_id, 6);  // or else as a round before
      // The picture of the contest that lies CONTESTS_OF_A_ROUND numbers back is entered under
      // this contest's name. Such a copy can in turn serve a later round whose row is read after
      // this one.
      const auto before = _bundles.find(path + Util::Digits(row->contest_id - CONTESTS_OF_A_ROUND, 6));
      if (!_bundles.contains(bundle) && before != _bundles.end())
        _bundles[bundle][AssetKey(bundle, VekPath::GetFileName(bundle) + ".png")] =
            before->second.begin()->second;
      expect(place, path, row->contest_id);
    }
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
  // One entry can sell several items: the first gives the thumbnail, and each gives the pictures
  // for its own detail ids. An empty list makes at(0) throw, which becomes a fault of this place,
  // as a missing field does.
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
  // Entries may share an image number. The world's picture stays, and without one the first entry
  // that asks decides what is shown.
  if (_bundles.contains(bundle)) return;
  const auto number = [&](const char* key) { return FromJson<int>(item.at(key)); };
  // Made by the same function as the keys of _icons in AddIcons(), with the numbers in the same
  // order, or the lookup would miss.
  const std::string icon_name = Util::CreateItemIconName(number("item_type"), number("item_id"),
                                                         number("item_id_param1"), number("item_id_param2"));
  const auto icon = _icons.find(icon_name);
  // Without an icon it's a fault only if the tables are sound; else the row may be missing for a
  // fault already told.
  if (icon != _icons.end())
    _bundles[bundle][AssetKey(bundle, VekPath::GetFileName(bundle) + ".png")] = Scaled(icon->second, size);
  else if (_are_tables_sound)
    _report.Add(place, "there is no " + std::to_string(number("item_id")) + " in " +
                           TableOf(number("item_type")) + ", which it sells");
}

// The icon in all its sizes: made of the world's own one, or else of the picture.
void Builder::AddIcons(const std::string& place, int type, int id, int param1, int param2,
                       std::optional<Picture> picture) {
  const std::string icon = Util::CreateItemIconName(type, id, param1, param2);
  // The world's own icon goes before the picture given, so it also serves where that one is
  // NoPicture(). If its bundle holds no picture, PictureIn() gives nullopt and the line below
  // tells.
  if (_bundles.contains("item_icon/" + icon)) picture = PictureIn("item_icon/" + icon);
  if (!picture) return _report.Add("bundles/item_icon/" + icon, "is missing, for " + place);

  _icons.emplace(icon, *picture);
  const std::tuple<const char*, std::string, int> sizes[] = {
      {"item_icon", icon, 256},
      {"item_icon_large", Util::CreateItemLargeIconName(type, id, param1, param2), 512},
      {"item_icon_small", Util::CreateItemSmallIconName(type, id, param1, param2), 128}};
  for (const auto& [kind, file, size] : sizes) {
    const std::string bundle = std::string(kind) + "/" + file;
    // A size is made only where the world lacks it: with its own item_icon alone, 512 and 128 are
    // scaled from that.
    if (!_bundles.contains(bundle))
      _bundles[bundle][AssetKey(bundle, file + ".png")] = Scaled(*picture, size);
  }
}

// Does no work on the picture yet. The reader holds a copy of its functions, so it can run later
// on another thread, and the size in the stamp tells the sizes apart.
Builder::Asset Builder::Scaled(const Picture& picture, int size, Form form) {
  return {picture.stamp + " " + std::to_string(size),
          [picture, size, form] {
            const std::shared_ptr<Texture> texture = picture.take();
            // 1024 by 512 at size 256 gives the scale 0.25 and so 256 by 128. A strip of 2000 by 2
            // at 128 would round to a height of 0, which max() raises to 1. Smaller pictures are
            // enlarged.
            const float scale =
                static_cast<float>(size) / static_cast<float>(std::max(texture->Width(), texture->Height()));
            const auto side = [&](int length) {
              return std::max(1, static_cast<int>(std::lround(static_cast<float>(length) * scale)));
            };
            const auto scaled = texture->Scaled(side(texture->Width()), side(texture->Height()));
            return form == Form::Png ? scaled->EncodePng() : OnWhite(*scaled)->EncodeJpeg(90);
          },
          "", picture.prepare};
}

// The first picture of a bundle.
std::optional<Builder::Picture> Builder::PictureIn(const std::string& bundle) const {
  for (const auto& [key, asset] : _bundles.at(bundle))
    if (IsPicture(key)) return Picture{asset.stamp, [asset = asset] { return DecodePicture(asset); }};
  return std::nullopt;
}

std::shared_ptr<Texture> Builder::DecodePicture(const Asset& asset) try {
  return Texture::Decode(asset.read());
} catch (const std::exception& error) {
  throw FileFault(asset.file, std::string("is no picture, or a damaged one: ") + error.what());
}

bool Builder::ArePicturesSound(const Bundle& bundle) {
  // Goes on after a damaged picture, so that the others are told in the same build. Generated
  // pictures have no file and are passed over, as their photos may not be taken yet.
  bool are_sound = true;
  for (const auto& [key, asset] : bundle)
    if (!asset.file.empty() && IsPicture(key)) try {
        DecodePicture(asset);
      } catch (const FileFault& fault) {
        _report.Add(fault);
        are_sound = false;
      }
  return are_sound;
}

Builder::Picture Builder::NoPicture() {
  // `take` is empty and must not be called. PutBundles() runs prepare first, and its exception
  // keeps the bundle from being made.
  return {"", {}, [] { throw ToldFault(); }};
}

Builder::Picture Builder::PictureOf(const std::string& package, const std::vector<std::string>& poses,
                                    const std::string& part) {
  if (_broken.contains(package)) return NoPicture();
  // Holds the view, the part, the poses' texts and the stamps of the model's files. Equal stamps
  // share one entry in _photos, so the three sizes of an icon need one photo.
  std::string stamp = std::string(VIEW) + " " + part;
  for (const std::string& pose : poses) stamp += "\n" + pose;
  for (const auto& [key, asset] : _bundles[ModelPath(package)]) stamp += "\n" + asset.stamp;
  stamp = ConvertMd5(stamp);
  // The functions below keep this reference. Entries of a map stay in place when others are added,
  // and none is removed.
  Photo& photo = _photos[stamp];
  return {stamp,
          [&photo, package] {
            // Several threads may ask at once; the first trims and the others wait. If Trim()
            // throws, call_once leaves the flag unset and the next caller tries again.
            std::call_once(photo.trimming, [&] {
              NamingFile(FileOf(package), [&] { photo.picture = Photographer::Trim(*photo.picture); });
            });
            return photo.picture;
          },
          [this, &photo, package, poses, part] {
            // Read and written on the main thread only. Returning here also keeps that thread away
            // from a picture that another may be trimming.
            if (photo.is_taken) return;
            if (!_photographer) _photographer.emplace();
            // Outside NamingFile(), which would put the .glb in place of the document that Model()
            // may have named.
            const std::shared_ptr<Template> model = Model(package);
            NamingFile(FileOf(package), [&] {
              photo.picture = _photographer->Take({model, poses, part, package.starts_with("GalleryItem/")});
            });
            photo.is_taken = true;
          }};
}

}  // namespace builder
