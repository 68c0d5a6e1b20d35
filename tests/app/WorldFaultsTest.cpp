/*
 * Breaks a small world in one place at a time and checks which faults the world builder tells. The
 * fixture writes tables, poses and models into the app's data folder; the tests change, add or
 * rename files there, run a new Builder over the whole world and compare the returned faults,
 * mostly demanding exactly one. Progress lines reported through the build order gather in a shared
 * list, which shows how much was made anew. Cases of a test share one folder, so the loops over
 * them undo each change before the next.
 */
#include "content/builder/Builder.h"
#include "src/core/VekPath.h"
#include "src/core/util/UtilHash.h"
#include "tests/app/App.h"

#include <gmock/gmock.h>
#include <boost/algorithm/string/replace.hpp>

#include <cstring>

namespace tovrik {
namespace {

namespace fs = std::filesystem;
namespace json = boost::json;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

const fs::path SAMPLES = "content/world";
// LAMP and CLOCK leave out the ending, because each stands for two files, .glb and
// .components.json. LIGHT_LAMP is a full file name, as the light form has only a .glb here.
const std::string LAMP = "bundles/ZR_Data/Lamp_post/lamp_post/Lamp_post";
const std::string LIGHT_LAMP = "bundles/ZR_Data_Lite/Lamp_post/lamp_post/Lamp_post.glb";
const std::string CLOCK = "bundles/GalleryItem/Wall_clock/Wall_clock";
const std::string POSE = "bundles/ZR_Data/Lamp_post/pose/Pose0.json";
const std::string FLOATING = "bundles/ZR_Data/Lamp_post/posefunnel/Funnel0.json";

// A small sound world: a lamp with a light form, two poses and a part, and a clock for exhibition rooms.
class WorldFaults : public testing::Test {
 protected:
  // Every table of the samples starts out without rows, so a table that the lamp and the clock
  // don't use exists but is empty. The Puts below write over those that need rows, so this loop
  // has to come first.
  WorldFaults() {
    for (const auto& table : fs::directory_iterator(SAMPLES / "tables"))
      Put("tables/" + table.path().filename().string(), R"({"record_data":[]})");
    // The ids below hang together: one row each in m_zr_parts, m_zr_pose and m_zr_pose_funnel
    // refers to package 1, and every disp_name_id is 1, the one row of m_text. Another row here
    // changes how many faults a broken reference gives.
    Put("tables/m_zr_package.json",
        R"({"record_data":[{"id":1,"zr_type":1,"zr_type_sub":1,"name":"Lamp_post","disp_name_id":1}]})");
    Put("tables/m_text.json", R"({"record_data":[{"text_id":1}]})");
    Put("tables/m_zr_parts.json", R"({"record_data":[{"zr_package_id":1,"zr_parts_idx":1,"parts_name":"Light",
        "disp_name_id":1,"release_item_id":2}]})");
    Put("tables/m_zr_pose.json",
        R"({"record_data":[{"zr_package_id":1,"zr_pose_id":1,"name":"Pose0","disp_name_id":1,
        "use_ex_parts_name_str":"Light","release_item_id":1}]})");
    // The pose's release_item_id 1 leads to data row 1 with item_type 2, the part's
    // release_item_id 2 to data row 2 with item_type 3. A pose that points at 2 therefore reaches
    // the part's item, which a case below relies on.
    Put("tables/m_release_item.json", R"({"record_data":[
        {"release_item_id":1,"release_item_data_id":1},{"release_item_id":2,"release_item_data_id":2}]})");
    Put("tables/m_release_item_data.json", R"({"record_data":[
        {"release_item_data_id":1,"item_type":2,"item_id":1,"item_id_param1":1},
        {"release_item_data_id":2,"item_type":3,"item_id":1,"item_id_param1":1}]})");
    // info_param_str has one word from each of the two sets the builder asks for: FLOOR or WALL,
    // and STAND, ITEM or WORKS_FRAME.
    Put("tables/m_gallery_obj.json", R"({"record_data":[{"gallery_obj_id":1,"gallery_obj_type":100,
        "model_name":"Wall_clock","disp_name_id":1,"info_param_str":"WALL,ITEM"}]})");
    Put(POSE, R"({"zr_pose_element_list":[{"obj_path":"/Main","rot":{"x":0,"y":0,"z":0,"w":1},
                  "pos":{"x":0,"y":0,"z":0}}],"zr_parts_joint_list":[],"zr_change_parts_list":[],
                  "zr_transform_parts_sp_model_list":[]})");
    Put("tables/m_zr_pose_funnel.json", R"({"record_data":[
        {"zr_package_id":1,"zr_pose_funnel_id":1,"name":"Funnel0"}]})");
    Put(FLOATING, R"({"zr_parts_joint_list":[{"parts_name":"Light"}]})");
    // value() throws when a sample can't be read, so a test stops here rather than going on with
    // an empty model.
    Put(LIGHT_LAMP, platform::Storage::ReadFile(SAMPLES / LIGHT_LAMP).value());
    for (const std::string& model : {LAMP, CLOCK})
      for (const char* ending : {".glb", ".components.json"})
        Put(model + ending, platform::Storage::ReadFile(SAMPLES / (model + ending)).value());
  }

  // Paths are relative to the world folder, just as the builder writes them in its faults, so the
  // same text serves as file name and as expected words.
  void Put(const std::string& path, const std::string& bytes) {
    platform::Storage::WriteFile(order.world / path, bytes);
  }
  std::string Get(const std::string& path) { return *platform::Storage::ReadFile(order.world / path); }
  // Changes the first match only, so the order of fields in a row matters. A text that isn't there
  // would leave the file sound, so this fails at once and shows it. The ASSERT leaves just this
  // method, though: the test itself goes on.
  void Replace(const std::string& path, const std::string& from, const std::string& to) {
    std::string text = Get(path);
    ASSERT_THAT(text, HasSubstr(from));
    boost::replace_first(text, from, to);
    Put(path, text);
  }
  // What a model's file says of itself.
  void Describe(const std::string& model, const std::function<void(json::object&)>& change) {
    // A .glb begins with 12 bytes of magic, version and total length, then 8 bytes with the first
    // chunk's length and type. So the JSON starts at byte 20 and its length stands at byte 12.
    constexpr size_t HEADER = 20;
    std::string file = Get(model);
    uint32_t length = 0;
    std::memcpy(&length, &file[12], sizeof(length));
    json::value document = ParseJson(file.substr(HEADER, length));
    change(document.get_object());
    std::string text = json::serialize(document);
    // Chunks of a .glb end on 4-byte boundaries, and JSON is filled up with spaces: 101 bytes
    // become 104, while 104 stay 104.
    text.resize((text.size() + 3) / 4 * 4, ' ');
    // The old length says how much to take out; what follows the JSON moves along unchanged. The
    // two lengths are written only after this, because byte 8 needs the new size of the whole
    // file. With stale lengths the file would be damaged in more ways than the case intends.
    file.replace(HEADER, length, text);
    const auto put = [&](size_t place, size_t number) {
      const auto value = static_cast<uint32_t>(number);
      std::memcpy(&file[place], &value, sizeof(value));
    };
    put(8, file.size());
    put(12, text.size());
    Put(model, file);
  }
  // Makes a new Builder each time, so what a build knows of an earlier one can't come from the
  // Builder's members. Faults are returned, progress goes to told.
  std::vector<std::string> Build() { return builder::Builder(order).Build(); }

  // Members are made in this order, so app exists before order asks DataFolder() for its paths,
  // and all of them before the constructor's body writes files.
  App app;
  // Grows over all builds of a test until it is cleared; its last line comes from the latest
  // build.
  std::vector<std::string> told;
  // World and output are separate folders, so a test can delete the output and keep what it is
  // built from. The language en comes back in hash/en, where the download list is read.
  const builder::Order order{platform::Storage::DataFolder() / "world",
                             platform::Storage::DataFolder() / "out",
                             "key",
                             {"en"},
                             [this](const std::string& line) { told.push_back(line); }};
};

// One spoiled file has to give exactly one fault, so a mistake that is told twice fails, too.
// Renumbering the package breaks three references, which come as one line with "2 more like it".
// In the pose table, item_id":1 is first found inside release_item_id, which is how the pose comes
// to unlock the part's item.
TEST_F(WorldFaults, AreToldOnceWhereTheyAre) {
  const std::string glb = LAMP + ".glb";
  // The loop saves and restores only file, so spoil mustn't change another one. The fault itself
  // may be told of a different file: a wrong name in m_zr_package shows up as a missing bundle.
  const struct {
    std::string file;  // that has the fault
    std::function<void()> spoil;
    std::string fault;
  } CASES[] = {
      {"tables/m_zr_package.json", [&] { Replace("tables/m_zr_package.json", "\"id\"", "id"); },
       "tables/m_zr_package.json: no JSON in line 1"},
      {"tables/m_zr_package.json", [&] { Replace("tables/m_zr_package.json", "\"id\":1", "\"id\":2"); },
       "zr_package_id: there is no 1 in m_zr_package (and 2 more like it)"},
      {"tables/m_zr_package.json", [&] { Replace("tables/m_zr_package.json", "Lamp_post", "Lamp_pots"); },
       "bundles/ZR_Data/Lamp_pots/lamp_pots: is missing, for package 1"},
      {"tables/m_brand.json",
       [&] {
         Put("tables/m_brand.json", R"({"record_data":[{"brand_id":3},{"brand_id":4},{"brand_id":3}]})");
       },
       "tables/m_brand.json, row 3: brand_id 3 is taken by row 1"},
      {"tables/m_zr_package.json",
       [&] {
         // February 2024 has 29 days, so this date has the right form but isn't in the calendar.
         Replace("tables/m_zr_package.json", "\"id\"", "\"release_date\":\"2024/02/30 12:00:00\",\"id\"");
       },
       "row 1: release_date: there is no date \"2024/02/30 12:00:00\""},
      {"tables/m_zr_pose.json", [&] { Replace("tables/m_zr_pose.json", "\"Light\"", "\"Light,Shade\""); },
       "row 1: use_ex_parts_name_str: package 1 has no part Shade in m_zr_parts"},
      {"tables/m_release_item.json",
       [&] {
         // Of the two entries 2 is in m_release_item_data and 8 isn't, so just the 8 is told. The
         // blank after the comma is no fault.
         Replace("tables/m_release_item.json", "\"release_item_id\"",
                 "\"attachment_release_item_data\":\"2, 8\",\"release_item_id\"");
       },
       "attachment_release_item_data: there is no 8 in m_release_item_data"},
      {"tables/m_zr_pose.json",
       [&] { Replace("tables/m_zr_pose.json", "\"release_item_id\":1", "\"rank\":1"); },
       "m_zr_pose.json, row 1: no release_item_id: users can never unlock it"},
      {"tables/m_zr_pose.json", [&] { Replace("tables/m_zr_pose.json", "item_id\":1", "item_id\":2"); },
       "m_zr_pose.json, row 1: release_item_id: 2 unlocks something else"},
      {"tables/m_zr_package.json",
       [&] {
         // Adds a second package by replacing the }] that closes the rows. It borrows the name
         // Lamp_post, so its model is found and only the pose is lacking: the one in m_zr_pose
         // belongs to package 1.
         Replace("tables/m_zr_package.json", "}]",
                 "},{\"id\":2,\"zr_type\":1,\"zr_type_sub\":2,\"name\":\"Lamp_post\",\"disp_name_id\":1}]");
       },
       "m_zr_package.json, row 2: Lamp_post has no pose in m_zr_pose: users can't place it"},
      {"tables/m_text.json",
       [&] {
         // The fixture's row has just an id and passes. This one has a key and five languages, and
         // the two it lacks are told in a single fault. text_id stays 1, because the other tables
         // refer to it.
         Put("tables/m_text.json", R"({"record_data":[{"text_id":1,"key":"lamp",
           "jp_text":"a","en_text":"a","fr_text":"a","de_text":"a","es_text":"a"}]})");
       },
       "m_text.json, row 1: \"lamp\": there is no ko_text, zh_TW_text"},
      {"tables/m_gallery_obj.json", [&] { Put("tables/m_gallery_obj.json", R"({"record_data":[]})"); },
       "bundles/GalleryItem/Wall_clock: no row of m_gallery_obj names it"},
      {"tables/m_gallery_obj.json", [&] { Replace("tables/m_gallery_obj.json", ",ITEM", ",WORKS_FRAME"); },
       CLOCK + ".glb: it can show no photo: it has no object Decal_Image"},
      {"tables/m_gallery_obj.json", [&] { Replace("tables/m_gallery_obj.json", ",ITEM", ",CLOCK"); },
       "m_gallery_obj.json, row 1: info_param_str: it needs FLOOR or WALL, and STAND, ITEM or WORKS_FRAME"},
      {"tables/m_zr_package.json", [&] { Replace("tables/m_zr_package.json", ",\"disp_name_id\":1", ""); },
       "m_zr_package.json, row 1: it has no disp_name_id"},
      {"tables/m_zr_package.json",
       [&] { Replace("tables/m_zr_package.json", "\"id\"", "\"cost\":-5,\"id\""); },
       "m_zr_package.json, row 1: cost: it can't be -5"},
      {"tables/m_zr_package.json", [&] { Replace("tables/m_zr_package.json", "sub\":1", "sub\":0"); },
       "users can't change its light: its zr_type_sub in m_zr_package has to be 1"},
      {POSE, [&] { Replace(POSE, "/Main", "/Arm"); }, POSE + ": there is no bone /Arm"},
      {POSE, [&] { Replace(POSE, "/Main", "/Mian"); },
       POSE + ": there is no bone /Mian: did you mean /Main?"},
      {FLOATING, [&] { Replace(FLOATING, "Light", "Shade"); }, FLOATING + ": there is no part Shade"},
      {"tables/m_zr_pose_funnel.json", [&] { Replace("tables/m_zr_pose_funnel.json", "Funnel0", "Funnel1"); },
       "bundles/ZR_Data/Lamp_post/posefunnel/Funnel1.json: is missing, for floating pose 1 of Lamp_post"},
      {LIGHT_LAMP,
       [&] {
         Describe(LIGHT_LAMP, [](json::object& lamp) {
           // Renaming the node, rather than removing it, keeps the indices by which nodes refer to
           // each other.
           for (json::value& node : lamp["nodes"].get_array())
             if (node.at("name") == "Model") node.as_object()["name"] = "Post";
         });
       },
       LIGHT_LAMP + ": it has no object Model"},
      {LAMP + ".components.json", [&] { Replace(LAMP + ".components.json", "\n}", ",\n}"); },
       LAMP + ".components.json: no JSON in line 4: a comma too many"},
      {LAMP + ".components.json", [&] { Replace(LAMP + ".components.json", "\"Light\": {", "\"Lamp\": {"); },
       LAMP + ".components.json: Lamp_post, set: there is no object \"Lamp\""},
      {LAMP + ".components.json", [&] { Replace(LAMP + ".components.json", "\"Light\": {", "\"Ligth\": {"); },
       "there is no object \"Ligth\": did you mean Light?"},
      {glb, [&] { Put(glb, Get(glb).substr(0, 5000)); }, glb + ": it is cut short"},
      {glb,
       [&] {
         // The sample has to have extensionsRequired already: operator[] would put in a null, and
         // get_array() needs an array. The meshes aren't changed; the entry alone has to bring the
         // fault.
         Describe(glb, [](json::object& lamp) {
           lamp["extensionsRequired"].get_array().emplace_back("KHR_draco_mesh_compression");
         });
       },
       glb + ": its meshes are compressed"},
      {glb, [&] { Describe(glb, [](json::object& lamp) {
                    lamp["images"] = {{{"uri", "wood.png"}}};
                  }); },
       glb + ": its picture wood.png lies outside the file"},
      {glb,
       [&] {
         Describe(glb, [](json::object& lamp) {
           lamp["images"] = json::array{{{"name", "wood"}, {"mimeType", "image/png"}, {"bufferView", 0}}};
           // Material 0 uses texture 0, whose source is image 0, so the picture is in use. Its
           // bytes are those of bufferView 0, which the mimeType calls a PNG but which mustn't be
           // readable as one.
           lamp["textures"] = json::array{{{"source", 0}}};
           lamp["materials"].at(0).as_object()["pbrMetallicRoughness"] = {
               {"baseColorTexture", {{"index", 0}}}};
         });
       },
       glb + ": its picture wood can't be read"},
      {glb, [&] { Describe(glb, [](json::object& lamp) { lamp["scenes"] = json::array{json::object()}; }); },
       glb + ": its scene is empty"},
      {glb,
       [&] {
         Describe(glb, [](json::object& lamp) {
           json::array& nodes = lamp["scenes"].at(0).at("nodes").get_array();
           // The scene now lists its first node twice. The node is copied before push_back, which
           // may move the storage that nodes[0] refers to.
           nodes.push_back(json::value(nodes[0]));
         });
       },
       "stands in two places"},
      {glb,
       [&] {
         Describe(glb, [](json::object& lamp) {
           // The expected text ends after the first digit of the size, so the rest of the measured
           // number isn't compared.
           lamp["nodes"].at(0).as_object()["scale"] = {300, 300, 300};
         });
       },
       glb + ": it is 6"},
      {glb,
       [&] {
         Describe(glb, [](json::object& lamp) {
           // Moving node 0 down by 0.5 gives the 0.50 m of the fault as long as the lamp's lowest
           // point is at height 0 in the sample.
           lamp["nodes"].at(0).as_object()["translation"] = {0, -0.5, 0};
         });
       },
       glb + ": it reaches 0.50 m below the floor"},
      {CLOCK + ".components.json",
       [&] { Replace(CLOCK + ".components.json", "Collider/BoundingBox", "Collider"); },
       CLOCK + ".glb: it can't be placed"},
      {CLOCK + ".glb",
       [&] {
         Describe(CLOCK + ".glb", [](json::object& clock) {
           // With a Y scale of 0.2 the box covers too little of the clock, which then reaches
           // beyond the space kept for it.
           for (json::value& node : clock["nodes"].get_array())
             if (node.at("name") == "BoundingBox") node.as_object()["scale"] = {1, 0.2, 1};
         });
       },
       CLOCK + ".glb: it will stand in walls and other things"},
  };
  // The untouched world has to be faultless, or the cases below would get more than their one
  // fault.
  EXPECT_THAT(Build(), ElementsAre());
  for (const auto& [file, spoil, fault] : CASES) {
    const std::string sound = Get(file);
    spoil();
    EXPECT_THAT(Build(), ElementsAre(HasSubstr(fault)));
    // No build runs between two cases, so one spoiled world follows straight on another. A fault
    // left over from the case before would be a second element and fail the match.
    Put(file, sound);
  }
}

// Only the first build may look at the lamp. The .blend beside it is neither a fault nor a reason
// to look again: told has to be exactly two lines, the tables and the count.
TEST_F(WorldFaults, UnchangedModelsAreNotLookedAtAgain) {
  Build();
  EXPECT_THAT(told, Contains("Looking at Lamp_post"));
  told.clear();
  Put(LAMP + ".blend", "what it was made with");
  EXPECT_THAT(Build(), ElementsAre());
  EXPECT_THAT(told, ElementsAre("Reading the tables", HasSubstr(" files, 0 of them new")));
  // Nor does a fault go by because an earlier build has told it.
  Replace("tables/m_zr_parts.json", "Light", "Shade");
  // The pose names the part, so both tables change together; otherwise its Light would be a fault
  // against m_zr_parts. The model still has the old name.
  Replace("tables/m_zr_pose.json", "Light", "Shade");
  // The .glb is unchanged, yet a change in the tables has to bring its fault. On the second round
  // nothing at all has changed, and it has to come again.
  for (int i = 0; i < 2; ++i) EXPECT_THAT(Build(), ElementsAre(LAMP + ".glb: it has no part Shade"));
}

TEST_F(WorldFaults, WhatAModelWasMadeAfterStaysWithItsMaker) {
  EXPECT_THAT(Build(), ElementsAre());
  const std::string picture = Texture(8, 8).EncodePng();
  Put("bundles/ZR_Data/Lamp_post/lamp_post/front.png", picture);
  // Pictures may lie beside the model or in a folder of their own. Neither is a fault or adds to
  // the output, as the count of 0 shows; directly in the package's folder, as top.png below, one
  // is told.
  Put("bundles/ZR_Data/Lamp_post/sketches/side.png", picture);
  told.clear();
  EXPECT_THAT(Build(), ElementsAre());
  EXPECT_THAT(told, Contains(HasSubstr(" files, 0 of them new")));
  Put("bundles/ZR_Data/Lamp_post/top.png", picture);
  EXPECT_THAT(Build(),
              ElementsAre("bundles/ZR_Data/Lamp_post/top.png: doesn't belong here, above the models: "
                          "move it into bundles/ZR_Data/Lamp_post/lamp_post"));
}

// Each case changes nothing but capitals. A file system that ignores them would open the file
// under either name, so these faults can't rest on whether a file opens; the stored names have to
// be compared.
TEST_F(WorldFaults, CapitalsCount) {
  const struct {
    std::string from, to, fault;
  } CASES[] = {
      {"bundles/ZR_Data/Lamp_post/lamp_post", "bundles/ZR_Data/Lamp_post/Lamp_post",
       "lamp_post: is missing, for package 1: did you mean bundles/ZR_Data/Lamp_post/Lamp_post?"},
      {"bundles/ZR_Data/Lamp_post", "bundles/ZR_Data/lamp_post",
       "lamp_post: is missing, for package 1: did you mean bundles/ZR_Data/lamp_post/lamp_post?"},
      {LAMP + ".glb", "bundles/ZR_Data/Lamp_post/lamp_post/lamp_post.glb",
       "lamp_post.glb: the app looks for Lamp_post.glb: capitals count"},
      {LAMP + ".components.json", "bundles/ZR_Data/Lamp_post/lamp_post/Lamp_Post.components.json",
       "Lamp_Post.components.json: the app looks for Lamp_post.components.json: capitals count"},
      {POSE, "bundles/ZR_Data/Lamp_post/pose/pose0.json",
       "is missing, for pose 1 of Lamp_post: did you mean bundles/ZR_Data/Lamp_post/pose/pose0.json?"},
  };
  for (const auto& [from, to, fault] : CASES) {
    // Also shows that the case before was undone.
    EXPECT_THAT(Build(), ElementsAre());
    fs::rename(order.world / from, order.world / to);
    EXPECT_THAT(Build(), ElementsAre(HasSubstr(fault)));
    fs::rename(order.world / to, order.world / from);
  }
}

// Each file goes through four stages: sound, cut in half for two builds, still cut with the output
// deleted, and repaired. The download list tells at each stage which bundles would reach users.
TEST_F(WorldFaults, InPlaceOfABrokenModelTheLastGoodOneStays) {
  // An output without a list counts as an empty one, so a search in it finds nothing instead of
  // throwing.
  const auto list = [this] {
    const std::string name = Util::ConvertMd5Path("web_download_list_android");
    return platform::Storage::ReadFile(order.out / "hash/en" / name).value_or("");
  };
  // The comma closes the path, so a bundle isn't mistaken for another whose path begins the same
  // way.
  const auto row_of = [](const std::string& bundle) {
    return VekPath::toProjFilePath(VekPath::GetABDataPath(bundle)) + ",";
  };
  const std::string picture = "bundles/ZR_Data/Lamp_post/lamp_post/Point.png";  // its document has that word
  Put(picture, Texture(8, 8).EncodePng());
  // is_replaced is for a build with no earlier output: with a broken picture or light form the
  // bundle is listed all the same, with the others its row is left out. The components case
  // watches the pose bundle, which drops out along with them.
  const struct {
    std::string file, bundle;
    bool is_replaced = false;  // where there was never a good one
  } CASES[] = {{LAMP + ".glb", "ZR_Data/Lamp_post/lamp_post"},
               {picture, "ZR_Data/Lamp_post/lamp_post", true},
               {LAMP + ".components.json", "ZR_Data/Lamp_post/pose"},
               {LIGHT_LAMP, "ZR_Data_Lite/Lamp_post/lamp_post", true},
               {CLOCK + ".glb", "GalleryItem/Wall_clock"}};
  for (const auto& [file, bundle, is_replaced] : CASES) {
    // Makes the good output that the broken builds fall back on.
    Build();
    const std::string sound = Get(file), all = list();
    EXPECT_THAT(all, HasSubstr(row_of(bundle)));
    Put(file, sound.substr(0, sound.size() / 2));
    // The second round starts from what a faulty build left behind, so the good bundle has to
    // outlast that, too.
    for (int i = 0; i < 2; ++i) {
      EXPECT_THAT(Build(), ElementsAre(HasSubstr(file)));
      EXPECT_EQ(list(), all) << file;  // with its icons and poses
      EXPECT_THAT(told.back(), HasSubstr(" files, 0 of them new")) << file;
    }
    // Takes away the last good bundle, so the build has to do with the broken file alone.
    fs::remove_all(order.out);
    EXPECT_THAT(Build(), ElementsAre(HasSubstr(file)));
    EXPECT_EQ(list().find(row_of(bundle)) != std::string::npos, is_replaced) << file;
    Put(file, sound);
    EXPECT_THAT(Build(), ElementsAre());
    EXPECT_EQ(list(), all) << file;
  }
}

// The example for who makes models, by itself.
class ExampleWorld : public WorldFaults {
 protected:
  // The base constructor has already written the lamp and the clock. Their tables are emptied
  // again and their bundles removed, so a table that the example lacks can't refer to a model that
  // is gone.
  ExampleWorld() {
    for (const auto& table : fs::directory_iterator(SAMPLES / "tables"))
      Put("tables/" + table.path().filename().string(), R"({"record_data":[]})");
    fs::remove_all(order.world / "bundles");
    // The empty tables are in the way of the example's, and without overwrite_existing the copy
    // would throw at the first of them.
    fs::copy("content/example", order.world,
             fs::copy_options::recursive | fs::copy_options::overwrite_existing);
  }
};

// Takes one component class away from all objects of a model; the build has to tell it once,
// however many objects had it.
TEST_F(ExampleWorld, IsSoundAndWhatItLacksIsNamed) {
  EXPECT_THAT(Build(), ElementsAre());
  const std::string doll = "bundles/ZR_Data/Peg_doll/peg_doll/Peg_doll";
  const std::string corner = "bundles/ZR_Data/Play_corner/play_corner/Play_corner";
  const struct {
    std::string model;
    std::string lost;  // a component class
    std::string fault;
  } CASES[] = {
      {doll, "ZRPartsJoint", "has no component of the class ZRPartsJoint"},
      {doll, "ZRPartsJointPoint", "has no component of the class ZRPartsJointPoint"},
      {doll, "ZRExPartsGroup", "has no component of the class ZRExPartsGroup"},
      {doll, "ZRBoneObj", "it can't be posed"},
      {corner, "ZRBGLightElement", "has no component of the class ZRBGLightElement"},
  };
  for (const auto& [model, lost, fault] : CASES) {
    const std::string file = model + ".components.json";
    const std::string sound = Get(file);
    json::value document = ParseJson(sound);
    // erase does nothing where the class isn't present, but as_object() needs every entry of the
    // document to be an object.
    for (auto& [path, components] : document.get_object()) components.as_object().erase(lost);
    Put(file, json::serialize(document));
    EXPECT_THAT(Build(), ElementsAre(HasSubstr(fault)));
    Put(file, sound);
  }
}

// Nothing is broken by these, but users would never get to see it.
TEST_F(ExampleWorld, WhatNobodyCouldUseIsNamed) {
  // Replace compares plain text, so from has to match the example's files to the blank: the tables
  // have one after a colon, the components and poses have none, and numbers look like 1E0.
  // Formatting those files anew breaks the cases.
  const std::string doll = "bundles/ZR_Data/Peg_doll/peg_doll/Peg_doll.components.json";
  const std::string pose = "bundles/ZR_Data/Peg_doll/pose/Pose0.json";
  // From 30 up to -30 there is no angle at all, so the joint could take none.
  const std::string hinge = R"("HingeLimit":{"_min":30,"_max":-30})";
  const struct {
    std::string file, from, to, fault;
  } CASES[] = {
      {doll, ",\"Main/Face_happy\"]", "]", "Face_happy is missing in _zr_change_parts_list of its ZRObj"},
      {doll, "\"active\":false,\"ZRChangeParts\"", "\"ZRChangeParts\"",
       doll + ": of its group Face one part has to be active, not 2"},
      {doll, ",\"_can_zr_parts_joint_point_list\":[\"Root/Body/Head/Head_top_Point\"]", "",
       doll + ": Round_hat has no _can_zr_parts_joint_point_list"},
      {doll, "\"active\":false,\"ZRParts\"", "\"ZRParts\"", doll + ": Round_hat needs \"active\": false"},
      {doll, R"("AngleLimit":{"_axis":[0E0,1E0,0E0],"_limit":4E1,"_twist_limit":8E1})", hinge,
       doll + ": Head can't turn: _min of its HingeLimit is above _max"},
      {pose, "Head_top_Point", "Head_Point",
       pose + ": Round_hat hangs on nothing: there is no point /Root/Body/Head/Head_Point: did you mean "
              "/Root/Body/Head/Head_top_Point?"},
      {pose, "\"is_active\":true", "\"is_actve\":true",
       pose + ": nothing is called \"is_actve\" here: did you mean is_active?"},
      {"tables/m_zr_package.json", "\"zr_type\": 0", "\"zr_type\": 7",
       "m_zr_package.json, row 1: zr_type: there is no 7. There are 0 ZR, 1 OBJ, 2 BG"},
      {"tables/m_gallery_obj.json", "\"gallery_obj_type\": 100", "\"gallery_obj_type\": 7",
       "m_gallery_obj.json, row 1: gallery_obj_type: there is no 7"},
      {pose, "\"Face\",\"name\":\"Face_happy\"", "\"Mood\",\"name\":\"Face_happy\"",
       "the part Face_happy belongs to the group Face, not to Mood"},
      {"tables/m_zr_bg_light.json", "\"light_idx\": 1", "\"light_idx\": 7", "it has no light preset 7"},
  };
  for (const auto& [file, from, to, fault] : CASES) {
    const std::string sound = Get(file);
    Replace(file, from, to);
    // Contains, not ElementsAre: further faults may come with the expected one here.
    EXPECT_THAT(Build(), Contains(HasSubstr(fault)));
    Put(file, sound);
  }
}

TEST_F(WorldFaults, ABrokenMeshIsNamed) {
  std::string name;
  // Describe runs the function before it returns, so name is filled when the fault is compared.
  // Taken from the file, it stays right if the sample's mesh gets another name.
  Describe(LAMP + ".glb", [&](json::object& lamp) {
    json::object& mesh = lamp["meshes"].at(0).as_object();
    name = mesh["name"].as_string();
    mesh["primitives"].at(0).at("attributes").as_object().erase("POSITION");
  });
  EXPECT_THAT(Build(), ElementsAre(LAMP + ".glb: the mesh " + name + ": a mesh has no positions"));
}

}  // namespace
}  // namespace tovrik
