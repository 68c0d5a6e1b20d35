/*
 * Writes small game tables as JSON, lets the app load them, and checks what its lookups answer.
 * Rows go through Master into files under mdata, MDataMgr reads them, and the tests query the
 * table managers that master-> reaches. Values turns one field of a list of rows into text with a
 * space after each, so one comparison checks both the choice of rows and their order. Server time,
 * language and inventory belong to the whole app, so a test sets what it needs before it asks. An
 * error that a lookup or load should report is announced with ExpectError before that call.
 */
#include "engine/testing/TestDriver.h"
#include "engine/ui/Text.h"
#include "src/app/VekApp.h"
#include "src/content/EconomyTables.h"
#include "src/content/FigureTables.h"
#include "src/content/GalleryTables.h"
#include "src/content/ItemTables.h"
#include "src/content/MissionTables.h"
#include "src/content/SocialTables.h"
#include "src/content/TextTables.h"
#include "src/core/AppSettingData.h"
#include "src/core/util/TimeUtil.h"
#include "src/figure/ZRPackage.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "tests/app/Master.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace tovrik {
namespace {

using Type = ZRPackage::ZR_TYPE;

// The setting is a plain int, so a test can also pass a number outside the known languages, as
// Names does with 8.
void Speak(LocalizationType language) {
  VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(language);
}

// The time of the server, which tables go by.
constexpr const char* BEFORE = "2024/05/01 11:59:59";
// Equal to the server time to the second, so rows with this date show whether a limit itself still
// counts.
constexpr const char* NOW = "2024/05/01 12:00:00";
constexpr const char* AFTER = "2024/05/01 12:00:01";
void SetServerTime() {
  // This is 03:00:00 UTC on 2024/05/01, and Japan is nine hours ahead, so it is the same moment as
  // NOW.
  TimeUtil::SetServerUnixTime(1714532400);
}

// Puts real dates in place of the marks. The marks are replaced wherever they stand, even inside a
// longer word, so rows must not use these capitals for anything else.
std::string WithDates(std::string rows) {
  // The first pair is spelled out because the bare braces after it take their type from it. The
  // inner loop ends since no date contains a mark.
  for (const auto& [mark, date] : {std::pair("BEFORE", BEFORE), {"NOW", NOW}, {"AFTER", AFTER}})
    for (size_t at = rows.find(mark); at != rows.npos; at = rows.find(mark))
      rows.replace(at, strlen(mark), date);
  return rows;
}

// Key 3 stands twice and both rows stay in the list. A row without point_id reads as 0, and the
// array under new_key doesn't hinder the load.
TEST(Tables, AreReadAgainAndAgain) {
  Master master{
      {"m_point", R"({"point_id":3,"point_type":2,"new_key":[1]},{"point_id":3,"point_type":1},{})"}};
  // The reference is taken once and used again after the second Load, so a load has to refill the
  // same manager and not put another in its place.
  const auto& points = master->GetMPointModelMgr();
  EXPECT_EQ(Values(points.GetList(), &MPointModel::point_id), "3 3 0 ");
  // Held by value, so this pointer alone has to keep the row alive once the manager has dropped
  // it.
  const auto kept = points.Find(3);
  EXPECT_EQ(kept->point_type, ProjectDefine::PointType::LotraPoint);

  // A second load replaces the rows and doesn't add to them: 4 is there and 3 is gone.
  master.Load({{"m_point", R"({"point_id":4})"}});
  EXPECT_EQ(Values(points.GetList(), &MPointModel::point_id), "4 ");
  EXPECT_EQ(points.Find(3), nullptr);
  EXPECT_EQ(kept->point_id, 3);  // whoever holds a row may go on reading it
}

TEST(Tables, RowsMayHaveFilesOfTheirOwn) {
  const std::string path = testing::TempDir() + "deep/lamp.json";
  // Asked before anything is saved: a file that isn't there gives null, not an exception.
  EXPECT_EQ(MZRPackageModel::CreateLoad_fromFile(path), nullptr);
  MZRPackageModel lamp;
  lamp.zr_type = Type::OBJ;
  lamp.name = "lamp";
  // Nothing in the test creates the folder "deep", so SaveFile has to cope with a path whose
  // folder is missing.
  EXPECT_TRUE(lamp.SaveFile(path));
  const auto read = MZRPackageModel::CreateLoad_fromFile(path);
  // Stops the test here, since the next lines read through the pointer.
  ASSERT_NE(read, nullptr);
  EXPECT_EQ(read->zr_type, Type::OBJ);
  EXPECT_EQ(read->toZRPackage()->GetName(), "lamp");

  MZRPartsModel shade;
  shade.parts_name = "shade";
  // Saved to the same path as the lamp. The new text has to replace the old one whole, or the file
  // would no longer parse as a single row.
  EXPECT_TRUE(shade.SaveFile(path));
  EXPECT_EQ(FromJson<MZRPartsModel>(platform::Storage::ReadFile(path).value_or("")).parts_name, "shade");
}

// A missing m_stamp is reported and the start goes on, while a missing m_user_lv_exp, a doubled
// key or a damaged file ends it with an exception.
TEST(Tables, OnlySomeMayBeMissing) {
  TestDriver app;
  Master master{{"m_pass", R"({"pass_id":1})"}, {"m_user_lv_exp", R"({"lv":1})"}};
  app.ExpectError("ファイルがインストールされていません:mdata/m_stamp.json");
  std::filesystem::remove(Master::PathOf("m_stamp"));
  MDataMgr::Instance().StartupLoad();
  // m_pass is there although m_stamp failed, so one optional table doesn't take the others with
  // it.
  EXPECT_NE(master->GetModelMgr<MPassModelMgr>().Find(1), nullptr);

  // Turns the exception of a start into its text, and gives "" when the start succeeds, so that a
  // start which wrongly succeeds fails the comparison.
  const auto failure = [] {
    try {
      MDataMgr::Instance().StartupLoad();
    } catch (const std::exception& error) {
      return std::string(error.what());
    }
    return std::string();
  };
  // m_stamp is still gone, so the starts below meet the same error again.
  app.ExpectError("m_stamp.json");
  std::filesystem::remove(Master::PathOf("m_user_lv_exp"));
  EXPECT_EQ(failure(), "mdata/m_user_lv_exp.json isn't installed");
  // m_user_lv_exp is still missing too, yet the doubled key is what the exception tells of. Unlike
  // m_point above, m_pass must not have a key twice.
  Master::Write("m_pass", R"({"record_data":[{"pass_id":1},{"pass_id":1}]})");
  EXPECT_EQ(failure(), "mdata/m_pass.json has two rows with the same key");
  Master::Write("m_pass", R"({"record_data":[{},{"pass_id":"x"}]})");
  Master::Write("m_honor", "<html>");
  // Rows count from zero: the empty row 0 passes and row 1 is blamed. The text names only m_pass,
  // though m_honor is damaged as well and its file must also be gone below, so the load has to
  // look at both before it throws.
  EXPECT_EQ(failure(), "mdata/m_pass.json.record_data[1].pass_id: \"x\" is not a whole number of its range");
  // What is damaged goes, so that it is fetched anew.
  for (const char* name : {"m_pass", "m_honor"}) EXPECT_FALSE(VekPath::ExistFile(Master::PathOf(name)));
}

// ---- Items ------------------------------------------------------------------------------------

class Items : public testing::Test {
 protected:
  // Members are built before this body runs, so _master already exists when the time is set. The
  // time is still in place before any test body asks what is released.
  Items() { SetServerTime(); }
  // Title 6, most 2, cost 7 and place 8 all differ, so a lookup that mixes up two of these fields
  // is caught.
  static std::string Package(int id, const std::string& release_date) {
    return R"({"id":)" + std::to_string(id) +
           R"(,"name":"Robo","zr_type":2,"disp_name_id":1,"description_id":51,
        "cost":7,"code_name":"RB","max_num":2,"rank":3,"brand_id":4,"series_id":5,"title_id":6,"sort_order":8,
        "release_date":")" +
           release_date + "\"}";
  }
  // The tables name their key and their name column differently, so both come as arguments. The
  // text of more follows the last field directly and must therefore begin with a comma.
  static std::string Row(const std::string& id, const std::string& name, const std::string& more = "") {
    return "{\"" + id + "\":9,\"" + name +
           R"(":2,"code_name":"C","title_id":16,"sort_order":18,"max_num":12)" + more + "}";
  }

  // Package 10 is released exactly at the server time and 11 a second later. The date "r" of some
  // rows is no date at all: it shows that the common view passes the text on as it stands.
  Master _master{
      {"m_text", R"({"text_id":1,"jp_text":"ロボ"},{"text_id":2,"jp_text":"物"})"},
      {"m_zr_package", Package(10, NOW) + "," + Package(11, AFTER)},
      {"m_zr_pose", R"({"zr_package_id":10,"zr_pose_id":3,"disp_name_id":2,"code_name":"P","sort_order":99},
                       {"zr_package_id":11,"zr_pose_id":3,"disp_name_id":2,"code_name":"P"})"},
      {"m_zr_parts", R"({"zr_package_id":10,"zr_parts_idx":4,"disp_name_id":2,"cost":5,"max_num":12})"},
      {"m_stamp", Row("stamp_id", "stamp_name_id", R"(,"release_date":"r")")},
      {"m_photo_effect", Row("photo_effect_id", "disp_name_id", R"(,"release_date":"r")")},
      {"m_ticket", Row("ticket_id", "ticket_name_id")},
      {"m_honor", R"({"honor_id":9,"honor_text_id":2,"description_text_id":51,"sort":4,
                      "release_date":"2020/01/01 00:00:00"})"},
      {"m_set_item", R"({"set_item_id":9,"item_set_name_id":2})"},
      {"m_sound", Row("sound_id", "sound_name_id", R"(,"sound_type":2,"release_date":"r")")},
      {"m_gallery_base", Row("gallery_base_id", "disp_name_id", R"(,"cost":5)")},
      {"m_gallery_obj", Row("gallery_obj_id", "disp_name_id", R"(,"cost":5)")},
      {"m_stone", Row("stone_id", "stone_name_id")},
      {"m_point", Row("point_id", "point_name_id")},
  };
};

// Asks the same five questions for each kind of item, so that a kind whose lookup goes to the
// wrong table, key or column shows up by its number.
TEST_F(Items, AllKindsAreFoundByTheirKey) {
  struct Case {
    int type, id, param1;
    const char* name;
    const char* code_name;
    // Title, most, cost, place and release date; none when there is no common view.
    const char* common;
  };
  // Place isn't always sort_order: a pose shows its id 3 and not 99, a part its index 4, and most
  // kinds with sort_order 18 show their id 9, but a stamp shows 18. Poses and parts take title 6
  // from their package. An honor has fixed values and ignores its sort of 4. The sound row has
  // sound_type 2, so it is found as Se and not as Bgm.
  const Case cases[] = {
      {ItemType::Figure, 10, 0, "ロボ", "RB", "6 2 7 8 2024/05/01 12:00:00"},
      {ItemType::Diorama, 10, 7, "ロボ", "RB", "6 2 7 8 2024/05/01 12:00:00"},
      {ItemType::DioramaParts, 11, 0, "", "", nullptr},
      {ItemType::FigurePose, 10, 3, "物", "P", "6 0 0 3 "},
      {ItemType::FigurePose, 11, 3, "物", "P", nullptr},  // its package isn't released
      {ItemType::FigurePose, 10, 4, "", "", nullptr},
      {ItemType::FigureParts, 10, 4, "物", "", "6 12 5 4 "},
      {ItemType::Stamp, 9, 0, "物", "C", "16 12 0 18 r"},
      {ItemType::PhotoEffect, 9, 0, "物", "C", "16 12 0 9 r"},
      {ItemType::Ticket, 9, 0, "物", "C", "16 12 0 9 "},
      {ItemType::ReleaseKey, 9, 0, "物", "C", "16 12 0 9 "},
      {ItemType::Honor, 9, 0, "物", "", "-1 1 0 0 "},
      {ItemType::SetItem, 9, 0, "物", "", nullptr},
      {ItemType::Bgm, 9, 0, "", "", nullptr},
      {ItemType::Se, 9, 0, "物", "C", "16 12 0 9 r"},
      {ItemType::GalleryBase, 9, 0, "物", "C", "16 12 5 9 "},
      {ItemType::GalleryObj, 9, 0, "物", "C", "16 12 5 9 "},
      {ItemType::Stone, 9, 0, "物", "C", "16 12 0 9 "},
      {ItemType::Point, 9, 0, "物", "C", "16 12 0 9 "},
      {ItemType::Pass, 9, 0, "", "", nullptr},
      {777, 9, 0, "", "", nullptr},
  };
  for (const Case& item : cases) {
    SCOPED_TRACE(std::to_string(item.type) + " " + std::to_string(item.id));
    EXPECT_EQ(_master->GetItemName(item.type, item.id, item.param1, 0), item.name);
    EXPECT_EQ(_master->GetItemCodeName(item.type, item.id, item.param1, 0), item.code_name);
    // Existing means having a common view. A set item, or a pose whose package isn't released,
    // still has a name but doesn't count as existing.
    EXPECT_EQ(_master->IsDataExistMTable(item.type, item.id, item.param1, 0), item.common != nullptr);
    const ItemCommonData row = _master->GetItemCommonData(item.type, item.id, item.param1, 0);
    // The space follows each number, so a row without a release date ends in a space, as in "6 0 0
    // 3 ".
    const auto text = [](int number) { return std::to_string(number) + " "; };
    EXPECT_EQ(
        text(row.title_id) + text(row.max_num) + text(row.cost) + text(row.sort_order) + row.release_date,
        item.common ? item.common : "0 0 0 0 ");
    // Here the name is empty without a common view, even where GetItemName still finds one, as for
    // the pose of package 11.
    EXPECT_EQ(row.disp_name, item.common ? item.name : "");
  }
}

TEST_F(Items, LabelsTakeWhatThereIs) {
  TestDriver app;
  RichText& label = SceneObject::Create("Label").Add<RichText>();
  _master->SetTextItemName(label, ItemType::Stone, 9, 0, 0);
  // There is no stone 1, and the label keeps the text it had.
  _master->SetTextItemName(label, ItemType::Stone, 1, 0, 0);
  EXPECT_EQ(label.GetText(), "物");
  _master->SetTextReplace(label, 1, [](const std::string& text) { return text + "!"; });
  EXPECT_EQ(label.GetText(), "ロボ!");

  // A code name that isn't found does clear the label, unlike a name. The last argument decides
  // whether the object of the label is hidden as well.
  _master->SetTextItemCodeName(label, ItemType::Stone, 1, 0, 0, false);
  EXPECT_EQ(label.GetText(), "");
  EXPECT_TRUE(label.Owner().IsActive());
  _master->SetTextItemCodeName(label, ItemType::Stone, 1, 0, 0, true);
  EXPECT_FALSE(label.Owner().IsActive());
  // The label is still hidden from the call before, so this also checks that a code that is found
  // shows it again.
  _master->SetTextItemCodeName(label, ItemType::Stone, 9, 0, 0, true);
  EXPECT_EQ(label.GetText(), "C");
  EXPECT_TRUE(label.Owner().IsActive());

  _master->SetWorldName(label, 5);
  EXPECT_EQ(label.GetText(), "");
}

// A release item leads to its data rows by id: item 1 has data 3 of its own and a written list of
// attached ones.
TEST(Unlocking, FindsKeysAndAttachedItems) {
  TestDriver app;
  const Master master{
      {"m_release_item", R"({"release_item_id":1,"release_item_data_id":3,
                              "attachment_release_item_data":"9,-1, ,x,2"})"},
      {"m_release_item_data", R"({"release_item_data_id":2,"item_type":3,"item_id":10,"item_id_param1":4},
                                  {"release_item_data_id":3,"item_type":2,"item_id":10,"release_key_item_id":60},
                                  {"release_item_data_id":9,"item_type":3,"item_id":11})"},
      {"m_ticket", R"({"ticket_id":1,"ticket_type":100},{"ticket_id":2},{"ticket_id":3,"ticket_type":100})"}};
  app.ExpectError("\"x\" in the list");
  app.ExpectError("\"\" in the list");
  // Its own data comes first, then the attached ones as written. From "9,-1, ,x,2" the -1 is
  // dropped silently, while the blank, trimmed to "", and the "x" are reported and skipped.
  EXPECT_EQ(master->GetMReleaseItemModelMgr().Find(1)->GetReleaseItemDataIdList(), std::vector({3, 9, 2}));
  // Goes from release item 1 to its data 3, which holds key 60. The next line asks for an item
  // that doesn't exist and gets -1.
  EXPECT_EQ(master->GetReleaseKeyItemIdByReleaseItemId(1), 60);
  EXPECT_EQ(master->GetReleaseKeyItemIdByReleaseItemId(2), -1);
  const auto id = &MReleaseItemDataModel::release_item_data_id;
  // The list says 9 before 2, but the rows come as 2 and 9, so the written order is not kept here.
  EXPECT_EQ(Values(master->GetAttachmentReleaseItemDataIdList(ItemType::FigureParts, 1), id), "2 9 ");
  EXPECT_EQ(Values(master->GetAttachmentReleaseItemDataIdList(ItemType::FigurePose, 1), id), "");
  const auto& data = master->GetMReleaseItemDataModelMgr();
  EXPECT_EQ(data.GetFindData_byItemId(3, 10, 4, 0)->release_item_data_id, 2);
  // All four values have to match: row 2 has no second parameter, which reads as 0 and not as 1.
  EXPECT_EQ(data.GetFindData_byItemId(3, 10, 4, 1), nullptr);

  const auto& tickets = master->GetMTicketModelMgr();
  // Tickets and release keys share one table, and ticket_type 100 marks the keys. A kind that
  // isn't kept there gets an empty list.
  EXPECT_EQ(Values(tickets.GetList_byItemType(ItemType::ReleaseKey), &MTicketModel::ticket_id), "1 3 ");
  EXPECT_EQ(Values(tickets.GetList_byItemType(ItemType::Ticket), &MTicketModel::ticket_id), "2 ");
  EXPECT_TRUE(tickets.GetList_byItemType(ItemType::Stamp).empty());
}

// ---- Figures ----------------------------------------------------------------------------------

TEST(Catalogue, ListsWhatIsReleased) {
  SetServerTime();
  // Id 2 stands twice, once not yet released with cost 5 and once released with cost 6, so each
  // lookup shows which of the rows it takes.
  const Master master{{"m_zr_package", WithDates(R"(
      {"id":1,"name":"Kit_sune","zr_type":0,"series_id":7,"cost":5,"release_date":"NOW"},
      {"id":2,"name":"kit_SUNE","zr_type":0,"series_id":8,"cost":5,"release_date":"AFTER"},
      {"id":3,"zr_type":"BG","series_id":9},
      {"id":4,"zr_type":0,"series_id":9,"release_date":"BEFORE"},
      {"id":2,"zr_type":0,"series_id":7,"cost":6,"release_date":"BEFORE"})")}};
  const auto& packages = master->GetMZRPackageModelMgr();
  // The 2 at the end is the released row, which stands last in the table. Type ZR is written as 0
  // here, but row 3 gives its type by name, "BG", and is read as well.
  EXPECT_EQ(Values(packages.GetFindDataList_byZRType(Type::ZR), &MZRPackageModel::id), "1 4 2 ");
  EXPECT_EQ(packages.GetDataNum_byZRType(Type::BG), 1);
  // The plain list also holds the row that isn't released, so its callers have to check dates
  // themselves.
  EXPECT_EQ(packages.GetDataList().size(), 5u);
  EXPECT_EQ(packages.GetCost(2), 6);  // of the row that is released
  EXPECT_EQ(packages.GetCost(5), 0);
  // Upper and lower case don't matter in names.
  EXPECT_EQ(packages.GetFindData_byName("KIT_sune")->id, 1);
  // Series 7 belongs to two released rows and is listed once. Series 8 is left out, as its only
  // row isn't released.
  EXPECT_EQ(packages.GetDefinedSeriesIdList_byZRType(Type::ZR), std::vector({7, 9}));
  // Of series 8 and 9, package 2 isn't released and package 3 has another type, so 4 remains.
  EXPECT_EQ(Values(packages.GetFindDataList_bySeriesId(Type::ZR, {8, 9}), &MZRPackageModel::id), "4 ");
}

TEST(Catalogue, PosesKnowTheirParts) {
  const Master master{
      {"m_zr_package", R"({"id":5,"cost":100})"},
      {"m_zr_pose", R"({"zr_package_id":5,"zr_pose_id":3,"name":"Jump","use_ex_parts_name_str":"a,,b",
                         "use_change_parts_name_str":"b","use_transform_parts_name_str":"gone"})"},
      {"m_zr_parts", R"({"zr_package_id":4,"zr_parts_idx":1,"parts_name":"a","cost":999},
                         {"zr_package_id":5,"zr_parts_idx":1,"parts_name":"a","cost":1,"disp_name_id":70},
                         {"zr_package_id":5,"zr_parts_idx":2,"parts_name":"b","cost":10,"disp_name_id":71,
                          "exclusion_pose_ids":"1,3"})"}};
  const auto pose = master->GetMZRPoseModelMgr().GetData(5, "Jump");
  // The three lists are joined in order: the gap in "a,,b" is skipped, b stays twice, and a name
  // without a part stays too.
  EXPECT_EQ(pose->GetUseAllPartsNameList(), (std::vector<std::string>{"a", "b", "b", "gone"}));
  // The package costs 100, a costs 1, and b costs 10 for each of its two mentions: 100 + 1 + 10 +
  // 10 = 121. The part a of package 4, at 999, must not be taken, and "gone" adds nothing.
  EXPECT_EQ(pose->GetCost(5), 121);
  EXPECT_EQ(pose->GetUniqueNo_bySort(), 530);

  const auto& parts = master->GetMZRPartsModelMgr();
  EXPECT_TRUE(parts.GetFindData(5, 2)->IsUseOkPose(2));
  // Pose 3 stands in the exclusion list "1,3" and pose 2 doesn't.
  EXPECT_FALSE(parts.GetFindData(5, 2)->IsUseOkPose(3));

  auto& owned = UserData::Instance().IDataMgr().IItemMgr().inventory_item;
  // Gives the user one part of package 5, where index is its zr_parts_idx.
  const auto own = [&](int index) {
    owned.UpdateInventoryItem(
        std::vector<ResponseItemData>{{.item_type = 3, .item_id = 5, .item_id_param1 = index, .num = 1}},
        false);
  };
  own(1);
  const auto missing = pose->CheckMissingParts(5);
  // With a owned, b is missing twice because the pose names it twice. "gone" has no row and is
  // never reported, or the list could not become empty below.
  ASSERT_EQ(missing.size(), 2u);
  EXPECT_EQ(missing[1].disp_name_id, 71);
  EXPECT_EQ(missing[1].response_item_data.item_id_param1, 2);
  EXPECT_TRUE(parts.ExistsNotReleasedItem(5));
  own(2);
  EXPECT_TRUE(pose->CheckMissingParts(5).empty());
  EXPECT_FALSE(parts.ExistsNotReleasedItem(5));
  // Both parts are owned by now but the pose isn't, so poses and parts are counted apart. Package
  // 6 has no poses, hence nothing left to get.
  EXPECT_TRUE(master->GetMZRPoseModelMgr().ExistsNotReleasedItem(5));
  EXPECT_FALSE(master->GetMZRPoseModelMgr().ExistsNotReleasedItem(6));
}

TEST(Catalogue, FurnitureByPlace) {
  using Place = GalleryParam::GalleryObjType;
  const Master master{{"m_gallery_obj", R"(
      {"gallery_obj_id":1,"gallery_base_id":5,"gallery_obj_type":1,"info_param_str":"WALL, a|c"},
      {"gallery_obj_id":2,"gallery_base_id":0,"gallery_obj_type":12,"info_param_str":"a"},
      {"gallery_obj_id":3,"gallery_base_id":5,"gallery_obj_type":12})"}};
  const auto& furniture = master->GetMGalleryObjModelMgr();
  const auto ids = [](const auto& rows) { return Values(rows, &MGalleryObjModel::gallery_obj_id); };
  // Base 0 and Place::None each mean any. Base 0 in a row is no such wildcard: asking for base 5
  // leaves out row 2.
  EXPECT_EQ(ids(furniture.FindByGalleryBaseId(0, Place::None, 0)), "1 2 3 ");
  EXPECT_EQ(ids(furniture.FindByGalleryBaseId(5, Place::None, 0)), "1 3 ");
  // The place and the number after it pick the type together: SetObj1 with 3 meets type 12, and
  // Wall with 1 meets type 1.
  EXPECT_EQ(ids(furniture.FindByGalleryBaseId(0, Place::SetObj1, 3)), "2 3 ");
  EXPECT_EQ(ids(furniture.FindByGalleryBaseId(5, Place::Wall, 1)), "1 ");
  // "WALL, a|c" is split at the comma and at the bar, and blanks are trimmed. Each word asked for
  // must be there, so row 2, which only has "a", drops out. For IsInfoParam below one match is
  // enough.
  EXPECT_EQ(ids(furniture.GetDataList_byInfoParamIsAllMatch(0, Place::None, 0, {"a", "c"})), "1 ");
  EXPECT_TRUE(furniture.Find(1)->IsInfoParam({"x", "a"}));
}

// ---- Texts and worlds -------------------------------------------------------------------------

TEST(Names, AreInTheLanguageOfTheApp) {
  TestDriver app;
  const Master master{
      {"m_text",
       R"({"text_id":1,"jp_text":"あ","jp_font_name":"J","fr_text":"","de_text":"A","de_font_name":"D"})"},
      {"m_brand", R"({"brand_id":7,"disp_name_id":1},{"brand_id":8,"disp_name_id":99})"},
      {"m_product_link", R"({"product_link_id":1,"link_data":"{\"jp\":\"j\",\"zh_TW\":\"z\"}"},
                             {"product_link_id":2,"link_data":"{"})"},
      {"m_zr_package", R"({"id":5,"product_link_id":1})"}};
  // Shows font and text together, and "none" when there is no data, so that an empty text can be
  // told from a missing one.
  const auto text = [&] {
    const auto data = master->GetTextData(1);
    return data ? data->font_name + ":" + data->text : "none";
  };
  const auto link = [&](int item_type) {
    return master->GetMProductLinkModelMgr().GetProductLinkURL_byItemData(item_type, 5, 0, 0);
  };
  EXPECT_EQ(text(), "J:あ");
  // The link of a pose is that of its package: package 5 leads to product link 1 and its "jp"
  // entry.
  EXPECT_EQ(link(ItemType::FigurePose), "j");
  EXPECT_EQ(link(ItemType::Stamp), "");
  Speak(LocalizationType::Fr);
  // The empty French text stays empty and isn't replaced by the Japanese one, but the missing
  // French font falls back to J.
  EXPECT_EQ(text(), "J:");
  EXPECT_EQ(link(ItemType::Figure), "");
  Speak(LocalizationType::De);
  EXPECT_EQ(text(), "D:A");
  EXPECT_EQ(master->GetBrandName(7), "A");
  // Brand 8 points to text 99, which doesn't exist, and its name is simply empty.
  EXPECT_EQ(master->GetBrandName(8), "");
  Speak(LocalizationType::Zh_TW);
  EXPECT_EQ(link(ItemType::Figure), "z");
  Speak(static_cast<LocalizationType>(8));
  EXPECT_EQ(text(), "none");
  EXPECT_EQ(link(ItemType::Figure), "");

  // The link data of row 2 is broken JSON. The error is expected at the lookup, after the table
  // has long been loaded, and the address is then empty.
  app.ExpectError("product link 2: ");
  // Back to a known language, since with 8 the link would be empty for another reason.
  Speak(LocalizationType::Jp);
  EXPECT_EQ(master->GetMProductLinkModelMgr().GetProductLinkURL(2), "");
  app.ExpectError("指定文字なし GetTextString(99)");
  EXPECT_EQ(master->GetTextString(99), "");
}

TEST(Names, CopyrightsStandInAlphabeticalOrder) {
  CopyrightBuilder notices;
  EXPECT_EQ(notices.GetCopyrightText(), "");
  for (const char* const notice : {"b", "Zo", "é", "a", "b"}) notices.AddCopyright(notice);
  // Sorting by bytes would put "Zo" first and "é" last; here case and accent don't count like
  // that. Doubled notices stay, and each ends with a line break.
  EXPECT_EQ(notices.GetCopyrightText(), "a\nb\nb\né\nZo\n");
}

TEST(Worlds, TakeWhatBelongsToThem) {
  SetServerTime();
  const Master master{
      {"m_text", R"({"text_id":1,"jp_text":"全部"})"},
      {"m_world", WithDates(R"({"world_id":1,"entry_title_id_param":"3,,5","release_date":"BEFORE"},
                                {"world_id":2,"entry_title_id_param":"5","release_date":"NOW"},
                                {"world_id":3,"entry_title_id_param":"5"},
                                {"world_id":4,"entry_title_id_param":"4, 5","release_date":"BEFORE"},
                                {"world_id":999,"disp_name_id":1,"entry_title_id_param":"-1","release_date":"BEFORE"})")},
      {"m_world_exclusion", R"({"item_type":11,"item_id":30,"item_id_param1":9,"world_id_param":"1,4"},
                                {"item_type":1,"item_id":10,"world_id_param":"1"},
                                {"item_type":11,"item_id":20,"world_id_param":"999"})"},
      {"m_zr_package", R"({"id":10,"zr_type":0,"title_id":4},{"id":20,"zr_type":2,"title_id":3},
                           {"id":30,"zr_type":2,"title_id":5},{"id":10,"zr_type":1,"title_id":5})"},
      {"m_stamp", R"({"stamp_id":1,"title_id":5},{"stamp_id":2,"title_id":4},{"stamp_id":3,"title_id":3})"}};
  // World 2 is released at NOW and isn't listed, so a world appears only after its moment has
  // passed, while a package counts from that second on. World 3 has no date and stays out too.
  EXPECT_EQ(Values(master->GetMWorldModelMgr().GetAllData(), &MWorldModel::world_id), "1 4 999 ");
  EXPECT_EQ(Values(master->GetMWorldModelMgr().FindFromTitleId(5, false), &MWorldModel::world_id), "1 4 ");
  // A negative id stands for world 999, so its name is given.
  EXPECT_EQ(master->GetWorldName(-5), "全部");
  EXPECT_EQ(master->GetWorldName(2), "");

  const auto packages = [&](int world_id) {
    const auto& all = master->GetMZRPackageModelMgr().GetDataList();
    return Values(master->FilterPackageList_ForWorldId(world_id, all), &MZRPackageModel::id);
  };
  // World 1 takes titles 3 and 5. Package 30 is excluded there, although the exclusion also names
  // a parameter 9. The exclusion of item 10 has item_type 1 and doesn't touch the package 10 with
  // zr_type 1, so that one remains.
  EXPECT_EQ(packages(1), "20 10 ");
  // Title -1 lets every title in, and only the excluded package 20 is missing.
  EXPECT_EQ(packages(999), "10 30 10 ");
  EXPECT_EQ(packages(-1), packages(999));  // no world was chosen
  EXPECT_EQ(packages(2), "");              // not yet there

  MDataMgr::ItemList stamps;
  for (const int id : {3, 1, 2})
    stamps.push_back(std::make_shared<ResponseItemData>(ResponseItemData{.item_type = 21, .item_id = id}));
  // Stamp 1 fits both worlds through title 5 and is listed once. Stamp 2 comes from world 4 and
  // stamp 3 from world 1, and the order 3, 1, 2 of the input isn't kept.
  EXPECT_EQ(Values(master->FilterItemDataList_ForWorldIdList({4, 1}, stamps), &ResponseItemData::item_id),
            "1 2 3 ");
}

// ---- Missions and people ----------------------------------------------------------------------

TEST(Missions, RunBetweenTheirDates) {
  const Master master{{"m_mission", WithDates(R"(
      {"mission_id":1,"mission_cnt_id":"A","mission_category":2},
      {"mission_id":2,"start_time":"NOW"},{"mission_id":3,"start_time":"AFTER"},
      {"mission_id":4,"start_time":"BEFORE","end_time":"NOW"},
      {"mission_id":5,"start_time":"BEFORE","end_time":"BEFORE"})")},
                      {"m_mission_point_reward", R"(
      {"point_id":54,"progress":3,"mission_point":300,"reward_str":""},
      {"point_id":55,"progress":1,"mission_point":5},
      {"point_id":54,"progress":1,"mission_point":100,"reward_str":"[{\"item_type\":900,\"num\":5}]"},
      {"point_id":54,"progress":2,"mission_point":200})"}};
  const auto& missions = master->GetModelMgr<MMissionModelMgr>();
  std::string active;
  for (const auto& mission : missions.GetAllData())
    if (mission->IsActive(JapanTime(2024, 5, 1, 12))) active += std::to_string(mission->mission_id);
  // Both limits belong to the time: 2 starts and 4 ends exactly at noon, and both run. Mission 1
  // has no dates and always runs.
  EXPECT_EQ(active, "124");
  using Category = MMissionModel::MISSION_CATEGORY;
  EXPECT_EQ(missions.GetMissinCategoryByCountId("A"), Category::WEEKLY);
  // A count id that no mission has falls back to DAILY.
  EXPECT_EQ(missions.GetMissinCategoryByCountId("B"), Category::DAILY);

  const auto& rewards = master->GetModelMgr<MMissionPointRewardModelMgr>();
  const auto steps = rewards.FindByPointId(54);
  // The table has the steps as 3, 1, 2; they are sorted by progress, which the last step and the
  // indexes below rely on.
  EXPECT_EQ(Values(steps.ModelList(), &MMissionPointRewardModel::progress), "1 2 3 ");
  EXPECT_EQ(steps.GetLastMissionPoint(), 300);
  EXPECT_EQ(steps.GetRewardDataList().at(0).reward_item_data.at(0).num, 5);
  // Index 2 is the step with progress 3, whose reward text is empty and gives an empty list
  // instead of an error.
  EXPECT_TRUE(steps.GetRewardDataList().at(2).reward_item_data.empty());
  // Without steps the last goal is the largest int and not 0, which any number of points would
  // reach.
  EXPECT_EQ(rewards.FindByPointId(1).GetLastMissionPoint(), std::numeric_limits<int>::max());
  EXPECT_EQ(rewards.Find(54, 3)->mission_point, 300);
}

TEST(People, HaveHonorsLevelsAndContests) {
  const Master master{{"m_honor", R"({"honor_id":1,"sort":2,"release_date":"2020/01/01 00:00:00"},
                                      {"honor_id":2,"sort":1,"release_date":"2020-01-01T00:00:00"},
                                      {"honor_id":3,"sort":0,"release_date":"9000/01/01 00:00:00"})"},
                      {"m_user_lv_exp", R"({"lv":1,"exp":0},{"lv":2,"exp":100},{"lv":3,"exp":250})"},
                      {"m_app_sns_reaction_text", R"({"reaction_text_id":1,"m_text_id":9},
                                                      {"reaction_text_id":2,"m_text_id":8})"},
                      {"m_contest", R"(
      {"contest_id":1,"limit_type":"3","yokoku_start_time":"2024/01/01 00:00:00","result_end_time":"2024/01/10 00:00:00"},
      {"contest_id":2,"limit_type":1,"yokoku_start_time":"2024/01/10 00:00:00","result_end_time":"2024/01/20 00:00:00"})"}};
  // Ordered by sort, so 2 comes before 1. Dates with slashes and with dashes and a T are both
  // read, and honor 3 lies far in the future.
  EXPECT_EQ(Values(master->GetMHonorHolder().GetAllDataList(), &MHonor::honor_id), "2 1 ");
  EXPECT_EQ(master->GetMHonorHolder().GetMHonor(3), nullptr);

  // A level holds from its exp up to the next one: 99 is still level 1 and 100 is level 2. Values
  // below the first or above the last row get the nearest level, not null.
  for (const auto& [exp, level] : {std::pair(-1, 1), {99, 1}, {100, 2}, {1000, 3}})
    EXPECT_EQ(master->GetMUserLvExpHolder().GetMUserLvExp_fromExp(exp)->lv, level);
  // The order of the file isn't kept: the row with the smaller m_text_id, 8, comes first.
  EXPECT_EQ(Values(master->GetMAppSNSReactionTextHolder().GetAllDataList(),
                   &AppSNS::MReactionText::reaction_text_id),
            "2 1 ");

  const auto& contests = master->GetMContestHolder();
  EXPECT_EQ(contests.GetData(1)->limit_type, MContest::LimitType::NoLimit);
  // The moment at which contest 1 ends and contest 2 begins. It belongs to the new contest alone:
  // 2 is active and 1 is already the last one.
  const JapanTime change(2024, 1, 10);
  EXPECT_EQ(contests.GetActiveData(change)->contest_id, 2);
  EXPECT_EQ(contests.GetLastData(change)->contest_id, 1);
  EXPECT_EQ(contests.GetLastData(JapanTime(2025, 1, 1))->contest_id, 2);
  // Long after both, no contest is active and the answer is null, while the last one is still
  // known.
  EXPECT_EQ(contests.GetActiveData(JapanTime(2025, 1, 1)), nullptr);
  EXPECT_EQ(contests.GetOpenContestList(JapanTime(2024, 1, 9)).size(), 1u);
}

// ---- Tables that screens load -----------------------------------------------------------------

TEST(Economy, TablesOfScreens) {
  const Master master;
  Master::Write("m_shop", R"({"record_data":[{"shop_item_id":1,"shop_type":1,"shop_kind":2,"pay_type":"2"},
      {"shop_item_id":2,"shop_type":12,"shop_kind":2},{"shop_item_id":3,"shop_type":1,"shop_kind":2}]})");
  MShopModelMgr shop;
  // A manager made by hand is empty until Load, and asking it early gives an empty list.
  EXPECT_TRUE(shop.FindShopDataByKey(1, 2).empty());
  shop.Load();
  // Type and kind must both match, so the row of type 12 isn't mistaken for type 1.
  EXPECT_EQ(Values(shop.FindShopDataByKey(1, 2), &MShopModel::shop_item_id), "1 3 ");
  EXPECT_EQ(shop.Find(1)->pay_type, MShopModel::PayType::Stone);

  MExchangeModelMgr exchanges;
  // SetRows fills the manager without a file. The second parameter is left out and stays 0, so
  // asking with 3 there finds nothing.
  exchanges.SetRows({{.exchange_id = 1, .pay_item_type = 2, .pay_item_id = 10, .pay_item_id_param1 = 3}});
  EXPECT_NE(exchanges.FindByPayItem(2, 10, 3, 0), nullptr);
  EXPECT_EQ(exchanges.FindByPayItem(2, 10, 3, 3), nullptr);

  Master::Write("m_tutorial_partial",
                R"({"record_data":[{"tutorial_id":1,"tutorial_partial_id":7,"tutorial_scene_no":60}]})");
  MTutorialPartialModelMgr tutorials;
  tutorials.Load();
  // The key is tutorial_partial_id. The file says tutorial_id 1, but after the load that field
  // holds 7 as well.
  EXPECT_EQ(tutorials.Find(7)->tutorial_id, 7);
  EXPECT_EQ(tutorials.Find(7)->tutorial_scene_no, ProjectDefine::TutorialSceneNo::Exchange);
}

}  // namespace
}  // namespace tovrik
