// Exhibition rooms from the first thing to the last visitor.
#include "server/Codec.h"
#include "src/content/MDataMgr.h"
#include "src/core/ItemParam.h"
#include "src/net/UserData.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/GalleryService.h"
#include "tests/app/InGallery.h"
#include "tests/app/SlotFile.h"

namespace tovrik {
namespace {

namespace json = boost::json;

// Covers rooms that the user fills to the brim and rooms that the server's people own. Things are
// placed partly by the sheet and partly by the calls behind it.
class RoomWalk : public InGallery {
 protected:
  static constexpr int EACH = 10;
  // One thing of each kind that the sheet has, with its tab.
  static constexpr struct {
    // The id is what a tap in that tab is expected to give; the tab and the wall flag are how to
    // get there.
    int gallery_obj_id, tab;
    bool is_wall;
  } KINDS[] = {{101, 1, false}, {104, 2, false}, {107, 3, false},
               {108, 0, true},  {110, 1, true},  {113, 2, true}};

  // Makes a new model on each call, so no two placed things share one. Its slot number has to
  // agree with the file that the test writes for slot 1.
  static ZRDiorama::ModelPtr SavedDiorama() {
    const auto diorama = std::make_shared<ZRDiorama::MODEL>();
    diorama->name = "箱";
    diorama->slot_num = 1;
    diorama->_zr_obj_snapshot_model_list = {
        {.zr_package_name = "Crate_box", .scale = Vec3(1), .rot = NO_ROTATION}};
    return diorama;
  }
  // As the page does it after the sheet.
  void Place(int gallery_obj_id, Vec3 place) {
    // An id without a row stands for the diorama; the test uses 0 for that.
    const auto row = MDataMgr::Instance().GetMGalleryObjModelMgr().Find(gallery_obj_id);
    // Runs when the item exists, which may be some frames after the call.
    const auto put = [&](Ref<GalleryItem> item) { item->Owner().SetLocalPosition(place); };
    const TaskHandle task =
        row ? TaskHandle(Page().StartTask(
                  Room().AddLoadGalleryItem_fromMGalleryObjModel_IEnumerator(true, row, put)))
            : TaskHandle(Page().StartTask(
                  Room().AddLoadGalleryItem_ZRDioaram_IEnumerator(true, SavedDiorama(), put)));
    // Loading goes on over several frames. An undo step recorded before its end would lack the
    // thing.
    WaitFor("the next thing", [&] { return !task.IsRunning(); });
    // One step for each thing: the counts on the way back and forth rest on this.
    Room().AddUndoData();
  }
};

TEST_F(RoomWalk, TenThingsOfEachKindStandGoAndComeBack) {
  Open("Home");
  // The file has to be there before the service reads the slots, and the things have to be owned
  // before the page opens.
  WriteSlotFile(*SavedDiorama(), DioramaSlotService::GetZRDioramaDataPath(1),
                Texture(64, 64, Pixel{200, 150, 90, 255}).EncodeJpeg());
  DioramaSlotService::Instance().LoadDioramaData();
  for (const auto& kind : KINDS) Own(ItemType::GalleryObj, kind.gallery_obj_id, 0, EACH);
  VekApp::Instance().LoadScene("gallery", "GALLERY_SLOT_ID=1,GALLERY_BASE_ID=1,PUBLISHED_SLOT_ID=-1");
  WaitForPage("gallery");
  Blind(true);

  // The first of each kind goes through the sheet, as a user's would; the other nine are placed by
  // code.
  Add(0);
  app.Tap("Main/OK");
  int row = 0;
  for (const auto& kind : KINDS) {
    Add(kind.tab, kind.is_wall);
    EXPECT_EQ(Page().GetSelectItem()->_m_gallery_obj_model->gallery_obj_id, kind.gallery_obj_id);
    app.Tap("Main/OK");
    // Things on the floor take rows 0 to 2 and stand at depths 3, 6 and 9. Those on the wall take
    // rows 3 to 5 and hang at heights 4, 8 and 12, since 4 * (3 - 2) is 4.
    const Vec3 first =
        kind.is_wall ? Vec3(-14, 4.0f * static_cast<float>(row - 2), 9) : Vec3(-14, 0, 3 + 3 * row);
    // Starts at 1 because the sheet has placed one already. The nine run from x = -11.2 to 11.2,
    // as -14 + 2.8 * 9 is 11.2.
    for (int i = 1; i < EACH; ++i)
      Place(kind.gallery_obj_id, first + Vec3(2.8f * static_cast<float>(i), 0, 0));
    ++row;
  }
  // The dioramas get a row of their own at -3, clear of the other rows.
  for (int i = 1; i < EACH; ++i) Place(0, {2.8f * static_cast<float>(i) - 14, 0, -3});
  // Six kinds and the diorama, ten of each: 70.
  const size_t all = EACH * (std::size(KINDS) + 1);
  ASSERT_EQ(Room().GetGalleryItemList().size(), all);
  EXPECT_TRUE(Room().IsBoundingCheckOKAll());
  // Kept as the measure for the room after the redos and after it has been opened again.
  const auto full = Room().CreateGalleryDataModel(false);
  Look("RoomOfSeventy");

  // Waits for the count and for the end of loading, so that the next tap doesn't fall into a step
  // still at work.
  const auto step = [&](const std::string& button, size_t count) {
    app.Tap(button);
    WaitFor("one step",
            [&] { return Room().GetGalleryItemList().size() == count && !VekApp::Instance().IsLoading(); });
    app.Wait(0.1f);
  };
  // Compares first and then counts down, so the body sees 69 to 0: one undo for each of the 70.
  for (size_t left = all; left-- > 0;) step("Bar/Undo", left);
  EXPECT_TRUE(Room().IsUndoIndexTop());
  EXPECT_EQ(app.TextOf("Bar/Cost/Text"), "0/475");
  for (size_t back = 1; back <= all; ++back) step("Bar/Redo", back);
  EXPECT_TRUE(Room().IsValEqual(full.get()));

  // What the server refuses isn't saved, and nobody is made to leave it.
  const std::string path = GalleryService::GetGalleryDataPath(1);
  // The answer is JSON in JSON in JSON: `res` is a text within the value, and the value becomes a
  // text within the reply.
  const json::object value = {{"token", ""},
                              {"ver", ""},
                              {"data_ver", ""},
                              {"res", R"({"is_success":0,"error_msg":"この名前は使用できません"})"}};
  const std::string refusal = serialize(json::object{{"code", 0}, {"value", serialize(value)}});
  // Packed in the order that the app undoes: zipped first, then base64.
  server.GetFaults().Add({{"path", "/api/gallery/save"}, {"text", server::ToBase64(server::Gzip(refusal))}});
  Step("Bar/Save");
  WaitFor("the bad news", [&] { return app.IsShown("ErrorDialogCanvas"); });
  Look("RoomRefused");
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  WaitFor("the end of it", [&] { return app.TextOf("Popups") == "保存できませんでした。"; });
  // The file on the device may only appear after the server has agreed, or the refused room would
  // come back later.
  EXPECT_FALSE(VekPath::FileExists(path));
  app.Wait(2);
  // The same tap goes through now, with the room as it was before the refusal.
  Step("Bar/Save");
  WaitFor("the file", [&] { return VekPath::FileExists(path); });
  app.Wait(2);
  app.Back();
  WaitForPage("gallery_select");
  app.Tap("List/Slot(Clone)[0]");
  WaitForPage("gallery");
  // This room has been read back from its slot, so whatever the file loses shows here.
  EXPECT_TRUE(Room().IsValEqual(full.get()));
}

TEST_F(RoomWalk, RoomsOfTheServersPeopleAreAsAUserCouldFurnishThem) {
  Open("Home");  // they are there once somebody looks
  const json::value people = ParseJson(*platform::Storage::ReadFile("server/People.json"));
  const json::array& names = people.at("people").as_array();
  int number = 0;
  for (const json::value& room : people.at("rooms").as_array()) {
    // Rooms name their owner, and the place of that name in the list gives the id.
    const auto owner =
        std::ranges::find(names, room.at("by"), [](const json::value& one) { return one.at("name"); });
    ASSERT_NE(owner, names.end()) << room.at("by");
    // The people's ids follow the user's own in the order of the list: the third name has the
    // user's id plus 3.
    const auto id = UserData::Instance()._user_data.user_id + (owner - names.begin()) + 1;
    VekApp::Instance().LoadScene("gallery", "TARGET_USER_ID=" + std::to_string(id) + ",TARGET_USER_NAME=" +
                                                std::string(room.at("by").as_string()));
    WaitForPage("gallery");
    // Things and dioramas stand in two lists of the file but in one list of the room.
    EXPECT_EQ(Room().GetGalleryItemList().size(),
              room.at("things").as_array().size() + room.at("dioramas").as_array().size());
    // The same limit that the page shows to a user beside the cost.
    EXPECT_LE(Room().GetCost(), 475) << room.at("by");
    // Each thing is checked by itself, so that a failure tells which one stands badly and where.
    for (const Ref<GalleryItem>& item : Room().GetGalleryItemList())
      EXPECT_TRUE(item->IsBoundingCheckOK(Room()))
          << room.at("by") << ", " << item->Owner().Name() << " at " << item->Owner().LocalPosition().x
          << ", " << item->Owner().LocalPosition().z;
    app.Wait(2);
    app.TakePicture("RoomOf" + std::to_string(++number));
    app.Back();
    WaitForPage("Home");
  }
}

}  // namespace
}  // namespace tovrik
