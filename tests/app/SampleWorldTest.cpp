/*
 * Checks that the sample world's tables, its server data and its bundles agree with each other.
 * The fixture copies the table files to where the app loads them, sets the clock and loads them
 * all; tests then ask the typed tables for rows by key. References are followed through the raw
 * JSON instead, by the names of the fields, so that new rows are covered without further code.
 * Bundles are checked by building the file names from the rows and looking for them on disk. Most
 * checks don't stop at a failure, so one run tells of many gaps.
 */
#include "server/Clock.h"
#include "src/content/EconomyTables.h"
#include "src/content/FigureTables.h"
#include "src/content/GalleryTables.h"
#include "src/content/ItemTables.h"
#include "src/content/MissionTables.h"
#include "src/content/SocialTables.h"
#include "src/content/TextTables.h"
#include "src/content/UtilLoader.h"
#include "src/core/util/TimeUtil.h"
#include "src/core/util/UtilText.h"
#include "tests/app/InSampleWorld.h"
#include "tests/app/Master.h"

#include <gmock/gmock.h>

#include <cctype>
#include <functional>
#include <set>

namespace tovrik {
namespace {

namespace fs = std::filesystem;
namespace json = boost::json;

// Relative to the root of the repository, where the tests have to run.
const fs::path WORLD = "content/world";

json::value ReadJson(const fs::path& file) {
  return engine::ParseJson(platform::Storage::ReadFile(file).value());
}

class SampleWorld : public testing::Test {
 protected:
  // The files have to be written before anything is loaded. MDataMgr is filled too, since code
  // under test such as its filter for worlds asks that one and not the fixture's tables.
  SampleWorld() {
    // The name of the file without its extension is the name of the table.
    for (const auto& entry : fs::directory_iterator(WORLD / "tables"))
      Master::Write(entry.path().stem(), *platform::Storage::ReadFile(entry.path()));
    // Gives the app the sample server's idea of now.
    TimeUtil::SetServerUnixTime(server::Clock::Now());
    MDataMgr::Instance().StartupLoad();
    // Loads all of the fixture's tables up front, so a test can ask any of them without thinking
    // of an order.
    for (MAnyTable* table : _tables.All()) table->Load();
  }

  template <class Manager>
  const Manager& Table() const {
    return _tables.Get<Manager>();
  }
  // Tells whether a row with that key is there, without failing by itself, so callers can join
  // several such questions and word the failure.
  template <class Manager>
  bool Has(const typename Manager::Key& key) const {
    return Table<Manager>().Find(key) != nullptr;
  }

  Master _master;

 private:
  MasterTables _tables;
};

using BuiltWorld = InSampleWorld;

TEST_F(BuiltWorld, HasNoFaults) {
  // With no arguments this matches an empty list only, and unlike a check of `empty()` it prints
  // the faults that it finds.
  EXPECT_THAT(_faults, testing::ElementsAre());
}

TEST_F(SampleWorld, SpeaksAllLanguages) {
  // `insert` tells by `second` whether the id is new; a repeated one fails the check but not the
  // loop.
  std::set<int> ids;
  for (const auto& row : Table<MTextModelMgr>().GetList()) {
    EXPECT_TRUE(ids.insert(row->text_id).second) << row->text_id << " comes twice";
    // Goes by pointers so that no text is copied. A row fails once for each language that it
    // leaves empty.
    for (const std::string* text : {&row->jp_text, &row->en_text, &row->fr_text, &row->de_text, &row->ko_text,
                                    &row->zh_TW_text, &row->es_text})
      EXPECT_FALSE(text->empty()) << row->key;
  }
}

// ---- What rows name ---------------------------------------------------------------------------

class WorldReferences : public SampleWorld {
 protected:
  // Also into the documents that stand in texts of the rows.
  void Follow(const std::string& place, const json::value& value) const {
    // Goes down through lists, records and texts that hold JSON. The place stays the name of the
    // table at any depth, as some fields mean different things in different tables.
    if (const json::array* parts = value.if_array()) {
      for (const json::value& part : *parts) Follow(place, part);
    } else if (const json::string* text = value.if_string()) {
      // A text that begins like a list or a record is taken for one, so it has to be valid JSON.
      // Other texts, numbers and nulls end the descent.
      if (text->starts_with("[") || text->starts_with("{")) Follow(place, engine::ParseJson(*text));
    } else if (const json::object* record = value.if_object()) {
      for (const auto& [name, field] : *record) {
        // The field is judged by its name before the walk goes into it, since a list of ids and a
        // nested document can both stand in a text.
        EXPECT_TRUE(Exists(place, name, field)) << place << ", " << name << " of " << value;
        Follow(place, field);
      }
      // A record can name an item that it gives, one that it costs, or both. The second has the
      // same fields with "pay_" before them.
      for (const std::string kind : {"", "pay_"})
        if (record->contains(kind + "item_type")) {
          EXPECT_TRUE(HasItem(*record, kind)) << place << ", " << value;
        }
    }
  }

 private:
  bool HasItem(const json::object& record, const std::string& kind) const {
    // Builds the field's name from the prefix: "pay_" and "item_id" make "pay_item_id". A record
    // that lacks the field throws.
    const auto number = [&](const char* name) { return record.at(kind + name).to_number<int>(); };
    const int type = number("item_type");
    // Passes are looked up by id alone, in their own table, so their records need no
    // `item_id_param1`.
    return type == ItemType::Pass
               ? Has<MPassModelMgr>(number("item_id"))
               : _master->IsDataExistMTable(type, number("item_id"), number("item_id_param1"), 0);
  }

  bool Exists(const std::string& place, const std::string& name, const json::value& value) const {
    const json::string* text = value.if_string();
    // These ids are texts, and an empty one means that no mission is counted. They must leave
    // here, before the code below reads ids as numbers.
    if (name.ends_with("mission_cnt_id"))
      return text->empty() || Has<MMissionCntModelMgr>(std::string(*text));
    if (name == "reaction_text_id") return true;  // the row's own
    // In these two tables "title_id" names a text; elsewhere it names a row of the titles. Other
    // text fields are known by their endings, so "shop_name_id" is found by "name_id".
    const bool is_text = (name == "title_id" && (place == "m_contest" || place == "m_login_bonus")) ||
                         std::ranges::any_of(TEXTS, [&](const char* end) { return name.ends_with(end); });
    const auto table = _tables.find(is_text ? "text_id" : name);
    // A field that is in no list passes, so a new kind of reference goes unchecked until it is
    // added to the map.
    if (table == _tables.end()) return true;
    // A text can hold several ids, a number is just one.
    const std::vector<int> ids = text ? SplitIds(std::string(*text)) : std::vector{value.to_number<int>()};
    // Zero and negative ids mean none, so 0 and -1 pass. In a list, each positive id must have its
    // row.
    return std::ranges::all_of(ids, [&](int id) { return id <= 0 || table->second(id); });
  }

  // Gives a lookup that runs only when it is called. It goes through `Has` because the base keeps
  // its tables private, and the map below bears the same name.
  template <class Manager>
  std::function<bool(int)> In() const {
    return [this](int id) { return Has<Manager>(id); };
  }

  static constexpr const char* TEXTS[] = {"name_id", "description_id", "_text_id", "thema_id",
                                          "list_title_id"};
  // By the fields that hold an id of theirs, or several.
  const std::map<std::string, std::function<bool(int)>> _tables = {
      {"text_id", In<MTextModelMgr>()},
      {"hash_tag_ids", In<MTextModelMgr>()},
      {"brand_id", In<MBrandModelMgr>()},
      {"series_id", In<MSeriesModelMgr>()},
      {"title_id", In<MTitleModelMgr>()},
      {"entry_title_id_param", In<MTitleModelMgr>()},
      {"world_id_param", In<MWorldModelMgr>()},
      {"copyright_ids", In<MCopyrightModelMgr>()},
      {"zr_package_id", In<MZRPackageModelMgr>()},
      {"product_link_id", In<MProductLinkModelMgr>()},
      {"release_item_id", In<MReleaseItemModelMgr>()},
      {"release_item_data_id", In<MReleaseItemDataModelMgr>()},
      {"attachment_release_item_data", In<MReleaseItemDataModelMgr>()},
      {"release_key_item_id", In<MTicketModelMgr>()},
      {"ticket_id", In<MTicketModelMgr>()},
      {"point_id", In<MPointModelMgr>()},
      {"lotra_id", In<MLotraModelMgr>()},
      {"exchange_id", In<MExchangeModelMgr>()},
      {"gallery_base_id", In<MGalleryBaseModelMgr>()},
      {"gallery_obj_id", In<MGalleryObjModelMgr>()},
  };
};

// Each table file keeps its rows under "record_data".
TEST_F(WorldReferences, LeadSomewhere) {
  for (const auto& entry : fs::directory_iterator(WORLD / "tables"))
    Follow(entry.path().stem(), ReadJson(entry.path()).at("record_data"));
}

// Parameters without names.
TEST_F(SampleWorld, ScriptsAndBannersLeadSomewhere) {
  // Serves the rows of both tutorial tables. Only the scripts named here have parameters that can
  // be looked up; rows with others pass.
  const auto check = [&](const MTutorialModel& row) {
    using Script = ProjectDefine::TutorialScriptNo;
    // Parameters go by position. `at` throws if a row has too few, so a short row fails the test
    // as well.
    const std::vector<std::string> params = SplitNames(row.tutorial_script_param);
    const auto is_text = [&](size_t param) { return Has<MTextModelMgr>(std::stoi(params.at(param))); };
    bool exists = true;
    // The first and the sixth parameter are ids of texts; those between aren't looked up.
    if (row.tutorial_script_no == Script::TutorialCharaMessage) exists = is_text(0) && is_text(5);
    if (row.tutorial_script_no == Script::TutorialPartialEndDialog)
      exists = is_text(0) && is_text(1) && is_text(2);
    // This one names its figure by the name of the package, not by an id.
    if (row.tutorial_script_no == Script::FigureSelectFigureGuid)
      exists = Table<MZRPackageModelMgr>().GetFindData_byName(params.at(0)) != nullptr;
    EXPECT_TRUE(exists) << "tutorial row " << row.tutorial_id;
  };
  for (const auto& row : Table<MTutorialModelMgr>().GetList()) check(*row);
  for (const auto& row : Table<MTutorialPartialModelMgr>().GetList()) check(*row);

  for (const auto& row : Table<MHomeBannerModelMgr>().GetList()) {
    using Type = ProjectDefine::HomeBannerType;
    const std::vector<int> ids = SplitIds(row->banner_type_param);
    // The type of the banner decides in which table its parameter is looked up. An event has its
    // id in second place, with -1 for the list of all events; types not named here pass.
    const bool exists = row->banner_type == Type::Lotra        ? Has<MLotraModelMgr>(ids.at(0))
                        : row->banner_type == Type::ShopDetail ? Has<MShopModelMgr>(ids.at(0))
                        : row->banner_type == Type::Exchange   ? Has<MExchangeModelMgr>(ids.at(0))
                        : row->banner_type == Type::Event
                            ? ids.at(1) == -1 || Has<MContestHolder>(ids.at(1))  // or the list
                            : true;
    EXPECT_TRUE(exists) << "home banner " << row->home_banner_id;
  }
}

// Who likes a scene can build it.
TEST_F(SampleWorld, PostsShowWhatAWorldTakes) {
  const auto& packages = Table<MZRPackageModelMgr>();
  const json::value people = ReadJson("server/People.json");
  for (const json::value& post : people.at("posts").as_array()) {
    // The place is a package like the figures, so it comes first in the same list and has to be
    // allowed by the world too.
    MZRPackageModelMgr::List shown{packages.GetFindData_byName(std::string(post.at("place").as_string()))};
    for (const json::value& figure : post.at("figures").as_array())
      shown.push_back(packages.GetFindData_byName(std::string(figure.at(0).as_string())));
    // Stops here, because the filter below would be given null packages otherwise.
    ASSERT_THAT(shown, testing::Each(testing::NotNull())) << post.at("name");
    // The filter gives back the packages that a world takes. If three of four come back, the lists
    // differ and that world won't do: a single one has to take the whole scene. Worlds with "-1"
    // as their titles aren't counted.
    EXPECT_TRUE(std::ranges::any_of(Table<MWorldModelMgr>().GetList(), [&](const auto& world) {
      return world->entry_title_id_param != "-1" &&
             MDataMgr::Instance().FilterPackageList_ForWorldId(world->world_id, shown) == shown;
    })) << post.at("name");
  }
}

// ---- What artists make ------------------------------------------------------------------------

class WorldBundles : public SampleWorld {
 protected:
  // Fails the test without leaving it, and tells the caller whether the file can be read. So a
  // missing file costs only the checks of its content, and the others still run.
  static bool Expect(const std::string& file) {
    const bool exists = fs::exists(WORLD / "bundles" / file);
    EXPECT_TRUE(exists) << file << " is missing";
    return exists;
  }
  // A bundle of one file, which has its name.
  static void ExpectOne(const std::string& folder, const std::string& name,
                        const std::string& extension = ".png") {
    // The name stands for both the folder and the file: "stamp" and "n" give "stamp/n/n.png".
    Expect(folder + "/" + name + "/" + name + extension);
  }
  static void ExpectIcon(int item_type, int id) {
    // Takes the name from the helper in the app's own code, so both follow the same rule.
    ExpectOne("item_icon", Util::CreateItemIconName(item_type, id));
  }
};

TEST_F(WorldBundles, HoldFiguresAndPosesAsTheTablesSay) {
  for (const auto& package : Table<MZRPackageModelMgr>().GetList()) {
    const std::string folder = "ZR_Data/" + package->name + "/";
    // The folder of the model is in small letters, but the files in it keep the package's
    // spelling: "Crate_box" has its model at "ZR_Data/Crate_box/crate_box/Crate_box.glb". On a
    // file system that tells case apart, the wrong one isn't found.
    std::string bundle = package->name;
    for (char& letter : bundle) letter = static_cast<char>(std::tolower(letter));
    const std::string model = folder + bundle + "/" + package->name;
    // Without both files there is nothing to compare, so the figure is skipped after its failure
    // is noted.
    if (!Expect(model + ".glb") || !Expect(model + ".components.json")) continue;

    std::set<std::string> objects;
    const json::value components = ReadJson(WORLD / "bundles" / (model + ".components.json"));
    // Only the last part of the path counts: "Root/Arm" gives "Arm". A path without a slash is
    // taken whole, as npos + 1 is 0.
    for (const auto& [path, fields] : components.get_object())
      objects.insert(std::string(path.substr(path.rfind('/') + 1)));
    // Each part in the table has to be an object of the model, or there would be nothing to show
    // or hide by that name.
    for (const auto& parts : Table<MZRPartsModelMgr>().GetFindDataList_byZRPackageId(package->id))
      EXPECT_TRUE(objects.contains(parts->parts_name)) << parts->parts_name << " of " << package->name;

    for (const auto& pose : Table<MZRPoseModelMgr>().GetFindDataList(package->id)) {
      const std::string file = folder + "pose/" + pose->GetPoseJsonName();
      if (!Expect(file)) continue;
      const json::value document = ReadJson(WORLD / "bundles" / file);
      // Gathers the parts that the pose file itself puts to use, from its three lists, each with
      // its own sign of being used.
      std::set<std::string> used;
      // Takes the list, the field that holds the part's name, and the test that tells whether an
      // entry counts.
      const auto add = [&](const char* list, const char* name, auto is_used) {
        for (const json::value& part : document.at(list).get_array())
          if (is_used(part)) used.insert(std::string(part.at(name).get_string()));
      };
      // A joint marked "NOT_USE" is in the file but needs no part.
      add("zr_parts_joint_list", "zr_ex_parts_gorup_name",
          [](const json::value& part) { return part.at("joint_type") != "NOT_USE"; });
      add("zr_change_parts_list", "name",
          [](const json::value& part) { return part.at("is_active").get_bool(); });
      add("zr_transform_parts_sp_model_list", "active_obj_name", [](const json::value&) { return true; });
      const auto named = pose->GetUseAllPartsNameList();
      // Compared as sets, so order and repeats don't matter, but both directions do: the table may
      // neither forget a part that the pose uses nor name one that it doesn't.
      EXPECT_EQ(std::set(named.begin(), named.end()), used) << pose->name << " of " << package->name;
    }
  }
}

// They move what floats, and leave the figure its pose.
TEST_F(WorldBundles, HoldFloatingPosesOfFiguresThatNeedThem) {
  for (const auto& package : Table<MZRPackageModelMgr>().GetList()) {
    const std::string folder = "ZR_Data/" + package->name + "/";
    std::string model = package->name;
    for (char& letter : model) letter = static_cast<char>(std::tolower(letter));
    const auto components = platform::Storage::ReadFile(WORLD / "bundles" / folder / model /
                                                        (package->name + ".components.json"));
    const auto poses = Table<MZRPoseFunnelModelMgr>().GetFindDataList(package->id);
    // The model's components tell whether anything on it floats. Such a figure has exactly three
    // of these poses, and any other has none.
    EXPECT_EQ(poses.size(), components->find("ZRFunnelFloat") == std::string::npos ? 0u : 3u)
        << package->name;
    for (const auto& pose : poses) {
      const std::string file = folder + "posefunnel/" + pose->GetPoseFunnelJsonName();
      if (!Expect(file)) continue;
      const json::value document = ReadJson(WORLD / "bundles" / file);
      // A joint or part changed here would alter the pose that the figure already has, so both
      // lists stay empty.
      EXPECT_TRUE(document.at("zr_pose_element_list").as_array().empty()) << file;
      EXPECT_TRUE(document.at("zr_change_parts_list").as_array().empty()) << file;
      // At least one joint has to be placed in the world and carry two elements or more; a file
      // whose joints have one each doesn't pass.
      EXPECT_TRUE(std::ranges::any_of(document.at("zr_parts_joint_list").as_array(), [](const auto& part) {
        return part.at("joint_type") == "WORLD" && part.at("zr_pose_element_list").as_array().size() > 1;
      })) << file;
    }
  }
}

TEST_F(WorldBundles, HoldPicturesAndSoundsOfAllItems) {
  for (const auto& row : Table<MStampModelMgr>().GetList())
    ExpectOne("stamp", Util::Digits(row->stamp_id, 6));
  for (const auto& row : Table<MHonorHolder>().GetList())
    ExpectOne("honor", "honor_" + Util::Digits(row->honor_id, 6));
  for (const auto& row : Table<MSoundModelMgr>().GetList()) {
    // The extension depends on the type of the sound, unlike the pictures, which are all ".png".
    ExpectOne("sound", Util::GetSoundName(row->sound_type, row->sound_id),
              Util::GetSoundExtension(row->sound_type));
    // Types of sound count from 1 and item types from Bgm, in the same order: type 1 gives Bgm
    // itself, type 2 the item type after it. A change to the order of either breaks this.
    ExpectIcon(ItemType::Bgm + static_cast<int>(row->sound_type) - 1, row->sound_id);
  }
  for (const auto& row : Table<MGalleryObjModelMgr>().GetList())
    ExpectOne(row->gallery_obj_type == GalleryParam::GalleryObjType::Item ? "GalleryItem" : "GalleryInterior",
              row->model_name, ".glb");
  for (const auto& row : Table<MContestHolder>().GetList()) ExpectOne("contest_top_image", row->top_image);
  // Goes by the id of the picture and not of the row, so several banners can share one.
  for (const auto& row : Table<MHomeBannerModelMgr>().GetList())
    ExpectOne("home_banner", "home_banner_" + Util::Digits(row->banner_image_id, 6));
  // Each row needs five pictures in four folders, since both bars lie in the same one.
  for (const auto& row : Table<MLotraModelMgr>().GetList()) {
    ExpectOne("lotra_bg", "lotra_bg_" + Util::Digits(row->bg_image_id, 6));
    ExpectOne("lotra_banner2", "s_" + Util::Digits(row->banner_id, 6));
    ExpectOne("lotra_logo", "lotra_logo_" + Util::Digits(row->logo_image_id, 6));
    ExpectOne("lotra_ui_bar", "name_bar_" + Util::Digits(row->name_bar_image_id, 6));
    ExpectOne("lotra_ui_bar", "time_bar_" + Util::Digits(row->time_bar_image_id, 6));
  }
  for (const auto& row : Table<MWorldModelMgr>().GetList()) {
    // These lie side by side in common folders, without a folder for each, so the whole path is
    // given.
    Expect("world_icon/icon/" + Util::GetWorldIconName(row->world_id) + ".png");
    Expect("world_icon/thumbnail/" + Util::GetWorldThumbnailName(row->world_id) + ".png");
  }
  // Icons of what no picture can be taken of.
  for (const auto& row : Table<MPhotoEffectModelMgr>().GetList())
    ExpectIcon(ItemType::PhotoEffect, row->photo_effect_id);
  // Keys are rows of the ticket table but items of a type of their own, and their icons are named
  // by that type.
  for (const auto& row : Table<MTicketModelMgr>().GetList())
    ExpectIcon(
        row->ticket_type == ProjectDefine::TicketType::ReleaseKey ? ItemType::ReleaseKey : ItemType::Ticket,
        row->ticket_id);
  for (const auto& row : Table<MPointModelMgr>().GetList()) ExpectIcon(ItemType::Point, row->point_id);
  for (const auto& row : Table<MStoneModelMgr>().GetList()) ExpectIcon(ItemType::Stone, row->stone_id);
  for (const auto& row : Table<MPassModelMgr>().GetList()) ExpectIcon(ItemType::Pass, row->pass_id);
}

}  // namespace
}  // namespace tovrik
