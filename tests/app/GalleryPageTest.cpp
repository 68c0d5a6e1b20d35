// The page of an exhibition room: furnishing, keeping, showing and visiting it.
#include "engine/graphics/ModelRenderer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "server/Codec.h"
#include "server/game/Call.h"
#include "src/core/AppSettingData.h"
#include "src/core/CoroutineHandler.h"
#include "src/core/ItemParam.h"
#include "src/core/Localization.h"
#include "src/core/util/SavedRecord.h"
#include "src/gallery/GalleryItem_Obj.h"
#include "src/gallery/GalleryItem_ZRDiorama.h"
#include "src/gallery/GalleryViewCamera.h"
#include "src/gallery/uncalled/GalleryUpload.h"
#include "src/net/IDataMgr.h"
#include "src/net/SendMessage.h"
#include "src/net/UserData.h"
#include "src/works/GalleryService.h"
#include "src/works/SlotFiles.h"
#include "tests/app/InGallery.h"
#include "tests/app/SampleAlbum.h"

namespace tovrik {
namespace {

// Adds what the tests of this page share: a room opened with a stock of things, an answer to a
// dialog, and a check whether a thing is wholly in the picture.
class GalleryPage : public InGallery {
 protected:
  // The params are pairs of KEY=value with commas between them. The stock is handed out after the
  // page has opened, nine of each thing, so that adding one doesn't fail for want of it. Tests
  // that need a user without these things call Open() instead.
  void OpenRoom(const std::string& params) {
    Open("gallery", params);
    for (const int id : {101, 102, 104, 111})
      UserData::Instance().IDataMgr().IItemMgr().inventory_item.UpdateInventoryItem(
          std::make_shared<ResponseItemData>(
              ResponseItemData{.item_type = ItemType::GalleryObj, .item_id = id, .num = 9}),
          false, false);
    Blind(true);
  }
  // The pause lets the dialog go and a following one come, so that answers can be given one after
  // another.
  void Answer(const std::string& path) {
    TapWhenSeen(path);
    app.Wait(0.5f);
  }
  // All of it.
  static bool IsSeen(const GalleryItem& item) {
    const Camera& camera = *Page()._cam;
    // Each corner of the box becomes a share of the picture's width and height. clamp() leaves a
    // share as it is only from 0 to 1, so one corner at 1.02 is enough to fail.
    return std::ranges::all_of(item._bouding_box_col->WorldCorners(), [&](Vec3 corner) {
      const Vec2 share = Vec2(camera.WorldToScreen(corner)) / camera.PixelSize();
      return share == glm::clamp(share, Vec2(0), Vec2(1));
    });
  }
};

TEST_F(GalleryPage, ARoomIsFurnishedKeptShownAndVisited) {
  // Slot 2 is to hold the room, and -1 says that no room is published yet;
  // GetSlotIdPublishedGallery() gives the same number for that.
  OpenRoom("GALLERY_SLOT_ID=2,GALLERY_BASE_ID=1,PUBLISHED_SLOT_ID=-1");
  Add(1);
  EXPECT_NEAR(Selected().LocalPosition().y, 0, 0.01f) << "it stands on the floor";
  EXPECT_FALSE(app.IsShown("More/X"));
  EXPECT_TRUE(app.IsShown("More/Land"));
  EXPECT_FALSE(app.IsShown("More/Wall"));
  app.Wait(2);
  Look("GalleryMove");

  // One undo for each step; the thing stays in hand, with the same handles.
  app.Tap("Main/Turn");
  app.Tap("More/Y");
  // Kept for the end of the redo, which must bring back this very rotation and not just some turn.
  const Quat turned = Selected().Rotation();
  Look("GalleryTurn");
  // Two steps have been made, putting and turning. The first undo takes back the turn and leaves
  // the thing selected, the second empties the room, and then the button has nothing more to
  // offer. Redo goes the same way forward.
  Step("Bar/Undo");
  WaitFor("the step back",
          [&] { return Page().GetSelectItem() && Near(Selected().Rotation(), NO_ROTATION); });
  EXPECT_TRUE(app.IsShown("More/X"));
  Step("Bar/Undo");
  WaitFor("the empty room", [&] { return Room().GetGalleryItemList().empty(); });
  EXPECT_FALSE(app.Get<Button>("Bar/Undo").IsInteractable());
  EXPECT_EQ(app.TextOf("Bar/Cost/Text"), "0/475");
  Step("Bar/Redo");
  WaitFor("the thing", [&] { return Room().GetGalleryItemList().size() == 1; });
  Step("Bar/Redo");
  WaitFor("its turn", [&] { return Near(Room().GetGalleryItemList()[0]->Owner().Rotation(), turned); });
  EXPECT_FALSE(app.Get<Button>("Bar/Redo").IsInteractable());

  // What stands in the wall isn't saved, and the user is told.
  Add(2);
  // Set directly, past the checks of a drag, so that the thing stands where it may not.
  Selected().SetPosition({18, 0, 15});
  app.Wait(0.2f);
  Look("GalleryRed");
  app.Tap("Main/OK");
  Step("Bar/Save");
  WaitToSee("Message/Window");
  Look("GalleryWarning");
  Answer("Message/Window/Buttons/OK");
  const std::string path = GalleryService::GetGalleryDataPath(2);
  // The file is written some time after the answer, so its coming is awaited before it is read.
  WaitFor("the file", [&] { return platform::Storage::ReadFile(path).has_value(); });
  // The file has one thing while the page goes on with two: leaving out the red one concerns what
  // is saved, not what the user sees. Saving alone doesn't publish the room either.
  EXPECT_EQ(GalleryDataModel::CreateLoad(path)->gallery_item_list.size(), 1u);
  EXPECT_FALSE(app.IsShown("Tools/Publish/Chosen"));
  EXPECT_EQ(Room().GetGalleryItemList().size(), 2u);

  app.Wait(2);
  Step("Tools/Publish");
  WaitToSee("GalleryUploadDialog/Window");
  Look("GalleryPublish");
  // Publishing saves too, so the warning about the red thing comes a second time and needs its own
  // answer.
  Answer("GalleryUploadDialog/Window/Buttons/OK");
  Answer("Message/Window/Buttons/OK");
  WaitFor("the published room", [] { return GalleryService::Instance().GetSlotIdPublishedGallery() == 2; });
  WaitToSee("DoneDialog");
  app.Back();
  app.Wait(1);
  EXPECT_TRUE(app.IsShown("Tools/Publish/Chosen"));

  // It still differs from the file: it can be left as it is there.
  app.Back();
  WaitToSee("GallerySaveDailog/Window");
  Look("GalleryLeave");
  // Save asks about the red thing once more, and Cancel there stops the leaving as well. Only
  // NotSave leads out, and it drops the work data with it.
  Answer("GallerySaveDailog/Window/Save");
  Answer("Message/Window/Buttons/Cancel");
  EXPECT_EQ(VekApp::GetActiveScene(), "gallery") << "else what is red were lost";
  app.Back();
  Answer("GallerySaveDailog/Window/NotSave");
  WaitForPage("gallery_select");
  EXPECT_FALSE(WorkingDataService::Instance().ExistsWorkData());

  // Visits the user's own room as a guest would, by the user's id. The name holds a comma, which
  // would end the param early if it weren't escaped.
  VekApp::Instance().LoadScene(
      "gallery", "TARGET_USER_NAME=" + ParamsStr::Escape("<b>Mio, Ren") +
                     ",TARGET_USER_ID=" + std::to_string(UserData::Instance()._user_data.user_id));
  WaitForPage("gallery");
  app.Wait(1);
  // One thing, not two: what stood in the wall hasn't reached the server.
  EXPECT_EQ(Room().GetGalleryItemList().size(), 1u);
  EXPECT_FALSE(app.IsShown("Tools"));
  app.TakePicture("GalleryVisit");
  app.Tap("Views/View2");
  EXPECT_NEAR(Page()._cam->Owner().Position().x, -8, 0.01f);
  app.Back();
  WaitForPage("Home");
  EXPECT_FALSE(platform::Storage::ReadFile(GalleryService::GetGalleryDataPath(999)).has_value());
}

TEST_F(GalleryPage, FramesComeIntoViewAndWhatIsSavedIsFinished) {
  OpenRoom("GALLERY_SLOT_ID=2,GALLERY_BASE_ID=1,PUBLISHED_SLOT_ID=-1");
  app.Tap("Tools/Add");
  WaitToSee("ItemArrangementManager/Panel");
  app.Wait(0.5f);
  Look("GalleryNoDioramas");  // it says where the frames are
  app.Back();
  app.Wait(1);
  Add(2, true);
  // The user has this frame without OpenRoom(), which hands out other ids.
  EXPECT_EQ(Page().GetSelectItem()->_m_gallery_obj_model->gallery_obj_id, 113) << "the one that all have";
  EXPECT_TRUE(IsSeen(*Page().GetSelectItem()));
  Look("GalleryNewFrame");

  app.Tap("Main/OK");
  Step("Bar/Save");
  // The order matters: once the work data is gone, the file must be there already. If the work
  // data went first, a kill between the two would leave the user with neither.
  WaitFor("the end of it", [] { return !WorkingDataService::Instance().ExistsWorkData(); });
  EXPECT_TRUE(VekPath::FileExists(GalleryService::GetGalleryDataPath(2))) << "nothing is left to go on with";
}

TEST_F(GalleryPage, ANewRoomOutlastsALostServer) {
  OpenRoom("GALLERY_SLOT_ID=2,GALLERY_BASE_ID=1,PUBLISHED_SLOT_ID=-1");
  app.Back();
  WaitToSee("GallerySaveDailog/Window");
  EXPECT_EQ(app.TextOf("GallerySaveDailog/Window/Text"), "この部屋は、まだ保存していません。");
  Look("GalleryLeaveNew");
  Answer("GallerySaveDailog/Window/Close");

  // The server can't be reached for saving until Clear() below, so the error window leads to the
  // title and not to a second try that works.
  server.GetFaults().Add({{"path", "/api/gallery/save"}, {"status", 503}, {"cut", -1}, {"times", 0}});
  Step("Bar/Save");
  WaitToSee("ErrorDialogCanvas/Window");
  app.Wait(0.5f);
  Look("GalleryServerLost");
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  WaitForPage("Title");
  EXPECT_TRUE(WorkingDataService::Instance().ExistsWorkData()) << "the next start asks for it";
  EXPECT_TRUE(WorkingDataService::LoadGalleryDataModel());

  // Whoever doesn't go on has what he saved, and so has the server.
  server.GetFaults().Clear();
  app.Tap("Root/Start");
  // Cancel turns down the offer to go on with the work. The room was kept on the device all the
  // same, and has been sent to the server by the time Home is there.
  TapWhenSeen("SimpleDialog/Window/Buttons/Cancel");
  WaitForPage("Home");
  const auto saved = platform::Storage::ReadFile(GalleryService::GetGalleryDataPath(2));
  ASSERT_TRUE(saved);
  // The ledger's hash is that of the file's whole text, so equal hashes mean that the server has
  // just this version.
  EXPECT_EQ(WorkLedger::Instance().Find("gallery", {.slot_num = 2}).server_hash, Util::ConvertMd5(*saved));
}

TEST_F(GalleryPage, WhatTheServerRefusesIsntLost) {
  using namespace boost::json;
  // The answer is JSON within JSON within JSON: the reply is the text in "res", that object is the
  // text in "value", and the whole is zipped and put into Base64. The outer code is 0, so the
  // request itself succeeds and only the reply's is_success of 0 refuses the room. It is called
  // anew before each save that has to fail.
  const auto refuse = [&] {
    const object reply = {{"is_success", 0}, {"error_msg", "エラーが発生しました"}, {"hash_val", ""}};
    const object value = {{"token", ""}, {"ver", ""}, {"data_ver", ""}, {"res", serialize(reply)}};
    const std::string text = serialize(object{{"code", 0}, {"value", serialize(value)}});
    server.GetFaults().Add({{"path", "/api/gallery/save"}, {"text", server::ToBase64(server::Gzip(text))}});
  };
  const auto confirm_error = [&] {
    WaitToSee("ErrorDialogCanvas/Window");
    app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  };
  OpenRoom("GALLERY_SLOT_ID=2,GALLERY_BASE_ID=1,PUBLISHED_SLOT_ID=-1");
  Add(1);
  const std::string path = GalleryService::GetGalleryDataPath(2);

  refuse();
  Step("Bar/Save");
  confirm_error();
  // A plain save that is refused leaves no file behind. This differs from the refused publishing
  // further down, which keeps the room on the device.
  WaitFor("the bad news", [&] { return app.TextOf("Popups") == "保存できませんでした。"; });
  EXPECT_FALSE(VekPath::FileExists(path));

  // It doesn't leave with what nobody has saved.
  refuse();
  app.Back();
  Answer("GallerySaveDailog/Window/Save");
  // After the refusal a notice has to be closed, too, and the page must still be the gallery:
  // leaving now would lose the only copy of the changes.
  confirm_error();
  WaitToSee("DoneDialog");
  app.Back();
  app.Wait(1);
  EXPECT_EQ(VekApp::GetActiveScene(), "gallery");

  refuse();
  Step("Tools/Publish");
  Answer("GalleryUploadDialog/Window/Buttons/OK");
  confirm_error();
  WaitToSee("DoneDialog");
  EXPECT_NE(app.TextOf("DoneDialog").find("公開できませんでした。"), std::string::npos);
  app.Back();
  app.Wait(1);
  // Publishing was refused, so no slot counts as published, though the room's file now exists.
  EXPECT_EQ(GalleryService::Instance().GetSlotIdPublishedGallery(), -1);
  // Read whole, to compare the file after the next refused save with it, text for text.
  const auto saved = platform::Storage::ReadFile(path);
  EXPECT_TRUE(saved) << "it is kept, as a private room";

  // Selects the thing again and turns it, so that the room differs from its file and there is
  // something to save.
  app.Tap("Icons/Viewport/Content/Icon(Clone)[0]");
  app.Tap("Main/Turn");
  app.Tap("More/Y");
  refuse();
  Step("Bar/Save");
  confirm_error();
  WaitFor("the bad news", [&] { return app.TextOf("Popups") == "保存できませんでした。"; });
  EXPECT_EQ(platform::Storage::ReadFile(path), saved);
  app.Wait(1);

  // At midnight all users go back to the title.
  server.GetFaults().Add({{"path", "/api/gallery/save"}, {"code", int{server::ERROR_DATE}}});
  Step("Bar/Save");
  confirm_error();
  WaitForPage("Title");
  EXPECT_TRUE(WorkingDataService::Instance().ExistsWorkData()) << "the next start asks for it";
  EXPECT_EQ(WorkingDataService::LoadGalleryDataModel()->gallery_item_list.size(), 1u);
  const auto room = GalleryDataModel::CreateLoad(path);
  EXPECT_FALSE(Near(room->gallery_item_list.at(0).rot, NO_ROTATION)) << "saved as it was";
  // The picture's path contains the edit date, so it has to be asked for with the date of the file
  // just read.
  EXPECT_TRUE(VekPath::FileExists(GalleryService::GetRoomPicturePath(2, room->edit_date)));
}

TEST_F(GalleryPage, MakingItPrivateSavesNothingThatWasOnlyTried) {
  OpenRoom("GALLERY_SLOT_ID=2,GALLERY_BASE_ID=1,PUBLISHED_SLOT_ID=-1");
  // The first round publishes a room with one thing. In the second, a thing is added and the same
  // button makes the room private: the slot goes from 2 to -1, the page shows two things, and the
  // file still has the one that was saved with the publishing.
  for (const size_t things : {1u, 2u}) {
    Add(1);
    app.Tap("Main/OK");
    Step("Tools/Publish");
    Answer("GalleryUploadDialog/Window/Buttons/OK");
    WaitToSee("DoneDialog");
    app.Back();
    app.Wait(1);
    EXPECT_EQ(GalleryService::Instance().GetSlotIdPublishedGallery(), things == 1 ? 2 : -1);
    EXPECT_EQ(app.IsShown("Tools/Publish/Chosen"), things == 1);
    EXPECT_EQ(Room().GetGalleryItemList().size(), things);
    EXPECT_EQ(GalleryDataModel::CreateLoad(GalleryService::GetGalleryDataPath(2))->gallery_item_list.size(),
              1u);
  }
}

TEST_F(GalleryPage, CamerasStayWithinTheirLimits) {
  OpenRoom("GALLERY_SLOT_ID=1,GALLERY_BASE_ID=1,PUBLISHED_SLOT_ID=-1");
  Gallery& page = Page();
  SceneObject& camera = page._cam->Owner();
  EXPECT_TRUE(Near(camera.Position(), Vec3(0, 11.5f, 4.2f)));
  // The way ahead is longer than the distance to the point looked at. The point is then moved
  // along, one unit in front of the camera, so that the camera doesn't pass it and turn round.
  page.MoveZoom(20);
  EXPECT_NEAR(glm::dot(page._cam_look_pos - camera.Position(), camera.Forward()), 1, 1e-3f) << "pushed ahead";
  page.MoveZoom(200);
  // However far the zoom is asked to go, the camera ends at z 100 at the latest.
  EXPECT_LE(camera.Position().z, 100);

  // A finger turns the camera about the point, at the same distance.
  page._cam_look_pos = {0, 10, 15};
  // Ten units before the point and at its height, so the distance that the drag must keep is a
  // round number.
  camera.SetPosition({0, 10, 5});
  camera.LookAt(page._cam_look_pos);
  app.Drag(Spot::Units(360, 600), {120, 0});
  EXPECT_NEAR(glm::distance(camera.Position(), page._cam_look_pos), 10, 0.01f);
  EXPECT_LT(camera.Position().x, -1);

  // From beyond the back wall the picture begins inside the room; looking out of it, nothing is cut.
  camera.SetPosition({0, 10, 34});
  camera.LookAt(page._cam_look_pos);
  app.Step(2);
  Look("GalleryFromOutside");
  EXPECT_NEAR(page._cam->_near, 6.5f, 0.3f);  // with what the wall carries
  // Now the point lies outside and the camera inside. The near plane must fall below 1 again, else
  // things close to the camera would be cut away.
  page._cam_look_pos = {0, 10, 40};
  camera.SetPosition({0, 10, 15});
  app.Step(2);
  EXPECT_LT(page._cam->_near, 1);

  GalleryViewCamera& view = *page._gallery_view_cam;
  view._debug_force_view_cam = true;
  page.SetActiveViewCamera(0);
  const Vec3 base = camera.Position();
  // Far beyond the limits on purpose: a turn of 75 degrees comes back to 40. The shift of (5, 0,
  // -9), more than 10 units long, loses its x part and is cut to a distance of 2 from the base.
  camera.SetLocalEuler({0, 75, 20});
  camera.SetPosition(base + Vec3(5, 0, -9));
  // Called by hand, so the limits are applied at once and not with some later frame.
  view.UpdateCamPosRot();
  EXPECT_NEAR(camera.Euler().y, 40, 1);
  EXPECT_NEAR(camera.Position().x, base.x, 1e-3f);
  EXPECT_NEAR(glm::distance(camera.Position(), base), 2, 1e-3f);
  // Limits without data have no extent, so zooming by 3 moves nothing and the camera sits at the
  // origin.
  view.SetData_fromGalleryViewCamera_CamData({});
  page.MoveZoom(3);
  EXPECT_TRUE(Near(camera.Position(), Vec3(0))) << "a place without data is one point";
}

TEST_F(GalleryPage, ARoomThatNobodyMaySeeLeadsHome) {
  // Home gets another user's number here. The last check can therefore tell that the id comes from
  // the failed visit and isn't left over from this page.
  Open("Home", "SHOW_USER=1");
  VekApp::Instance().LoadScene("gallery", "TARGET_USER_ID=987654,TARGET_USER_NAME=Nobody");
  WaitFor("the notice", [&] { return app.IsShown("ErrorDialogCanvas"); });
  app.Wait(1);
  app.TakePicture("GalleryNone");
  app.Tap("ErrorDialogCanvas/Window/Buttons/Button1");
  WaitForPage("Home");
  EXPECT_EQ(PageBase::GetActivePageBase()->GetParam_Int("SHOW_USER"), 987654);
}

// As a user would have furnished it.
std::shared_ptr<GalleryDataModel> FurnishedRoom() {
  const auto room = std::make_shared<GalleryDataModel>();
  room->slot_id = 1;
  room->gallery_name = "gallery1";
  room->interior_save_data = std::make_shared<InteriorSaveData>();
  room->interior_save_data->gallery_base_id = 1;
  using enum GalleryParam::GalleryObjType;
  room->interior_save_data->interior_obj_list = {{Wall, 1}, {Floor, 3}, {Roof, 5}, {SetObj1, 7}};
  // Takes each id from the room's own seed and moves the seed on, so ids stay unique, also for
  // what is added later on the page.
  const auto put = [&](int id, Vec3 place) {
    room->gallery_item_list.push_back({.unique_id = room->gallery_item_unique_id_seed++,
                                       .item_type = GalleryParam::ITEM_TYPE::OBJ,
                                       .gallery_obj_id = id,
                                       .pos = place,
                                       .rot = NO_ROTATION});
  };
  put(111, {9, 10, 13.9f});
  put(102, {0, 0, 4});
  put(101, {-9, 0, 8});
  put(103, {10, 0, 8});
  put(104, {-13, 0, 8});
  put(105, {0, 0, 4});
  put(108, {-7, 13, 13.95f});
  // Unlike the seven things before it, this one carries a whole model of its own, with a figure in
  // it.
  const auto diorama = std::make_shared<ZRDiorama::MODEL>();
  diorama->name = "Mano";
  diorama->_zr_obj_snapshot_model_list = {
      {.zr_package_name = "Mano_tan", .scale = Vec3(1), .rot = NO_ROTATION}};
  room->gallery_item_list.push_back({.unique_id = room->gallery_item_unique_id_seed++,
                                     .item_type = GalleryParam::ITEM_TYPE::ZR_DIORAMA,
                                     .pos = {0, 5.3f, 3},
                                     .rot = FromEuler({0, 180, 0}),
                                     .zr_diorama_model = diorama});
  return room;
}

// As new things come into a room.
TEST_F(GalleryPage, AVisitShowsTheFrameOnTheWallAndTheDioramaOnTheFloor) {
  Open("Home");
  const auto room = FurnishedRoom();
  auto& things = room->gallery_item_list;
  // The list on the right copies both things before the old contents go, so the room may be built
  // from its own first and last elements. They are then moved to other places, and the frame
  // becomes 113.
  things = {things.front(), things.back()};
  things[0].gallery_obj_id = 113;
  things[0].pos = {-7.7f, 5, 13.6f};
  things[1].pos = {0.26f, 0, 4};
  const auto upload =
      CoroutineHandler::instance().StartTask(GalleryService::Instance().UploadGalleryData(room, true));
  // The visit gets the room from the server, so the upload must have ended before the scene is
  // loaded.
  WaitFor("the public room", [&] { return !upload.IsRunning(); });
  VekApp::Instance().LoadScene("gallery",
                               "TARGET_USER_ID=" + std::to_string(UserData::Instance()._user_data.user_id));
  WaitForPage("gallery");
  app.Wait(1);
  app.TakePicture("GalleryVisitFloor");
  for (const Ref<GalleryItem>& item : Room().GetGalleryItemList()) EXPECT_TRUE(IsSeen(*item));
}

TEST_F(GalleryPage, WorkThatWasCutOffLeavesItsSlotToOtherDevices) {
  const std::string photo = SampleAlbum::Add({2024, 5, 3, 18});
  Open("Home");
  const auto room = std::make_shared<GalleryDataModel>(*FurnishedRoom());
  // Just the frame stays, and it gets a photo. The test can then follow one picture file from slot
  // to slot.
  room->gallery_item_list.resize(1);
  room->gallery_item_list[0].picture_local_path = photo + ".jpg";
  const auto has_photo = [&](int slot_id) {
    return SlotFiles::HasPicture(GalleryService::GetExhibitionImgPath(slot_id, photo + ".jpg"));
  };
  // Stands for a room that another device has put into the slot: a bare document with another
  // name, written over whatever is there.
  const auto save_other = [&](int slot_id) {
    GalleryDataModel other;
    other.slot_id = slot_id;
    other.gallery_name = "theirs";
    WriteDocument(other, GalleryService::GetGalleryDataPath(slot_id));
  };
  const auto name = [](int slot_id) {
    return GalleryDataModel::CreateLoad(GalleryService::GetGalleryDataPath(slot_id))->gallery_name;
  };
  // Runs the comparison with the server to its end. Rooms that wait for a slot are brought in by
  // it, too.
  const auto check = [&] {
    const auto task =
        CoroutineHandler::StartStaticCoroutine(GalleryService::Instance().DifferencialCheckAndDownload());
    WaitFor("the check", [&] { return !task.IsRunning(); });
  };
  WorkingDataService& work = WorkingDataService::Instance();
  // Builds by hand what a killed app leaves: the photo in the folder of slot 1, the work file, and
  // the type that tells RestartWork() which page to open. Then slot 1 goes to the other room.
  GalleryService::CopyExhibitionImg(1, photo);
  WriteDocument(*room, WorkingDataService::GetGalleryWorkDataPath());
  work._working_data.data_type = WorkingDataService::GALLERY_DATA;
  save_other(1);
  work.RestartWork();
  WaitForPage("gallery");
  // Slot 1 is taken and 2 is free, so the work moves to 2. The photo must come along and the work
  // file must name the new slot, or the next start would look in the wrong place.
  EXPECT_EQ(Room().slot_id, 2);
  EXPECT_TRUE(has_photo(2));
  EXPECT_EQ(WorkingDataService::LoadGalleryDataModel()->slot_id, 2);

  // Cut off once more, and now there is no free one. As it was saved without a server, it waits already.
  const std::string saved = GalleryService::GetGalleryDataPath(2);
  const GalleryService& rooms = GalleryService::Instance();
  room->edit_date = "2024/05/03 18:00:00";
  WriteDocument(*room, saved);
  // The same room now lies aside already, before slots 2 and 3 are overwritten. The work will be
  // set aside a second time below, and the two must not become two rooms.
  ASSERT_TRUE(rooms.SetAside({.slot_num = 2}, saved));
  // This list is static, so it is emptied by hand: what was noted before this point mustn't count
  // in what follows.
  WorkSync::s_waiting_names.clear();
  for (const int slot_id : {2, 3}) save_other(slot_id);
  // All three slots are taken. The user is told that the room waits, Home opens instead of the
  // gallery, and the work data is gone because the room is now kept aside.
  work.RestartWork();
  WaitToSee("SimpleDialogWithCanvas/SimpleDialog/Window");
  app.TakePicture("cut-off-room-waits");
  app.Tap("SimpleDialogWithCanvas/SimpleDialog/Window/Buttons/Close");
  WaitForPage("Home");
  EXPECT_FALSE(work.ExistsWorkData());
  // Makes slot 3 free, so that the next check has somewhere to put the waiting room.
  std::filesystem::remove(GalleryService::GetGalleryDataPath(3));
  check();
  EXPECT_EQ(name(1) + name(2), "theirstheirs");
  // The room gets an addition to its name, as one that exists beside another version, and brings
  // its photo. The rooms in slots 1 and 2 are left as they are.
  EXPECT_EQ(name(3), "gallery1 (別の版)");
  EXPECT_TRUE(has_photo(3));
  EXPECT_TRUE(VekPath::GetFindFileList(rooms.GetAsideFolder(), true, "json$").empty()) << "it is there once";

  // A room that another device has deleted leaves its pictures to such work.
  WebApi_GalleryDelete::Request deletion;
  deletion.slot_id = 3;
  // Deletes the room on the server alone. The check that follows then finds it missing there and
  // removes the file here, but the photo has to stay in its folder.
  const auto deleting = PageBase::GetActivePageBase()->StartTask(SendMessage<WebApi_GalleryDelete>(deletion));
  WaitFor("the deletion", [&] { return !deleting.IsRunning(); });
  check();
  EXPECT_FALSE(VekPath::FileExists(GalleryService::GetGalleryDataPath(3)));
  EXPECT_TRUE(has_photo(3));
}

TEST_F(GalleryPage, WorkThatWasCutOffShowsItsOwnDioramas) {
  Open("Home");
  const auto room = FurnishedRoom();
  room->gallery_item_list = {room->gallery_item_list.back()};
  // The picture's name is made from the diorama's slot, so two devices can have different pictures
  // of the same name. The test rests on this clash.
  room->gallery_item_list[0].zr_diorama_model->img_file = "diorama_slot_1.jpg";
  const auto thumbnail = [](int slot_id, const std::string& name) {
    return GalleryService::GetDioramaThumbnailPathForGallery(slot_id, name);
  };
  // A red picture, so that its bytes differ from those of the plain one that the other device
  // sends under the same name.
  const std::string picture = Texture(8, 8, {200, 0, 0, 255}).EncodeJpeg();
  platform::Storage::WriteFile(thumbnail(1, "diorama_slot_1.jpg"), picture);
  WriteDocument(*room, WorkingDataService::GetGalleryWorkDataPath());
  WorkingDataService& work = WorkingDataService::Instance();
  work._working_data.data_type = WorkingDataService::GALLERY_DATA;

  // Another device has a room there, with another diorama of the same slot.
  room->gallery_name = "theirs";
  WebApi_GallerySave::Request theirs;
  theirs.SetRequest(1, false, Util::JsonSerializeObject(*room),
                    {{.img_base64 = Util::ToBase64(Texture(8, 8).EncodeJpeg()),
                      .original_file_name = "diorama_slot_1.jpg"}});
  PageBase& page = *PageBase::GetActivePageBase();
  const auto saving = page.StartTask(SendMessage<WebApi_GallerySave>(theirs));
  WaitFor("their room", [&] { return !saving.IsRunning(); });
  const auto check = page.StartTask(ZRDataServerService::Instance().DifferencialCheckAndDownload());
  WaitFor("the check", [&] { return !check.IsRunning(); });
  // Makes sure of the premise: the download has really replaced the picture in slot 1. Without
  // this, the check after the restart would prove nothing.
  EXPECT_NE(platform::Storage::ReadFile(thumbnail(1, "diorama_slot_1.jpg")), picture);

  work.RestartWork();
  WaitForPage("gallery");
  const auto diorama = Room().GetGalleryDataModel()->gallery_item_list.at(0).zr_diorama_model;
  // The work has moved to slot 2 and still has its red picture, so that was kept apart before the
  // download came. The file's name is taken from the model, since the move may change it.
  EXPECT_EQ(platform::Storage::ReadFile(thumbnail(2, diorama->img_file)), picture);

  // Saved without a server, it has made room for another device's once more: it goes on where it is now.
  VekApp::Instance().LoadScene("Home");
  WaitForPage("Home");
  // Slot 3 gets the very room that is being worked on, and slot 2 the other one. The work must
  // find its own room in 3 and go on there.
  WriteDocument(*WorkingDataService::LoadGalleryDataModel(), GalleryService::GetGalleryDataPath(3));
  WriteDocument(*room, GalleryService::GetGalleryDataPath(2));
  work.RestartWork();
  WaitForPage("gallery");
  EXPECT_EQ(Room().slot_id, 3);

  // The room's own picture has all of the figure, which dissolves where one comes too near.
  const auto take_picture = [&] {
    Step("Bar/Save");
    WaitFor("the saved room", [&] { return !work.ExistsWorkData(); });
    app.Wait(1);
    const auto saved = GalleryDataModel::CreateLoad(GalleryService::GetGalleryDataPath(3));
    return platform::Storage::ReadFile(GalleryService::GetRoomPicturePath(3, saved->edit_date));
  };
  const auto seen = take_picture();
  ASSERT_TRUE(seen);
  for (const ModelRenderer* renderer :
       Room().GetGalleryItemList().at(0)->Owner().GetAllBelow<ModelRenderer>())
    for (const auto& material : renderer->SharedMaterials()) material->Set("_is_alpha", 0.0f);
  EXPECT_TRUE(take_picture() == seen);

  // By the front of the room, whose wall would hide it.
  Room().GetGalleryItemList().at(0)->Owner().SetLocalPosition({0, 0, -13});
  // A single pixel where the hair must be. Red has to exceed blue by more than 80, which tells the
  // hair from a wall in front of it.
  const Pixel hair = Texture::Decode(*take_picture())->At(104, 269);
  EXPECT_GT(hair.r, hair.b + 80);
}

TEST_F(GalleryPage, WorkThatWasCutOffGoesOn) {
  const std::string photo = SampleAlbum::Add({2024, 5, 3, 18});
  Open("Home");
  WorkingDataService& work = WorkingDataService::Instance();
  WriteDocument(*FurnishedRoom(), WorkingDataService::GetGalleryWorkDataPath());
  work._working_data.data_type = WorkingDataService::GALLERY_DATA;
  // The room comes from the work file, as no file is saved in its slot yet. Going on doesn't use
  // up the work data: it must survive another kill.
  work.RestartWork();
  WaitForPage("gallery");
  EXPECT_EQ(Room().GetGalleryItemList().size(), 8u);
  EXPECT_TRUE(work.ExistsWorkData());
  EXPECT_TRUE(Room().GetGalleryItemList().back()->UpdatePos_FitArea("BoundingMesh", {0, -1, 0}));
  app.Wait(4);
  Look("GalleryFurnished");

  // A photo comes into the frame, and is one step, too.
  app.Tap("Icons/Viewport/Content/Icon(Clone)[0]");
  EXPECT_TRUE(app.IsShown("More/Wall"));
  // Reads the path anew from the first thing in the room, since undo and redo may put another
  // object there. The cast to a reference throws if that thing isn't a frame.
  const auto shown = [] {
    return dynamic_cast<GalleryItem_Picture&>(*Room().GetGalleryItemList()[0])._picture_local_path;
  };
  TapWhenSeen("More/Photo");
  WaitToSee("AlbumDialog/Window");
  app.Tap("AlbumDialog/Window/Body/List/Viewport/Content/BaseObj[1]");
  WaitFor("the photo", [&] { return shown() == photo + ".jpg"; });
  // The room gets its own copy of the photo, in the folder of its slot.
  EXPECT_TRUE(platform::Storage::ReadFile(GalleryService::GetExhibitionImgPath(1, photo + ".jpg")));
  app.Wait(1);
  app.Tap("Main/OK");
  app.Wait(0.5f);
  Page()._cam->Owner().SetPosition({4, 14, 12});
  Look("GalleryPhoto");
  app.Tap("Icons/Viewport/Content/Icon(Clone)[0]");
  // Choosing a photo counts as one step, so one undo leads straight to the empty frame and one
  // redo back to the photo.
  Step("Bar/Undo");
  WaitFor("the empty frame", [&] { return shown() == ""; });
  Step("Bar/Redo");
  WaitFor("the photo again", [&] { return shown() == photo + ".jpg"; });
  // What is given up stands where it stood.
  const Vec3 place = Selected().Position();
  Selected().SetPosition(place + Vec3(3, 0, 0));
  // Cancel gives up the move of 3 units and also ends the selection.
  app.Tap("Main/Cancel");
  app.Wait(0.2f);
  EXPECT_FALSE(Page().GetSelectItem());
  EXPECT_TRUE(Near(Room().GetGalleryItemList()[0]->Owner().Position(), place));

  app.ExpectError("can't be written");
  // A folder with something in it takes the place of the room's file. No file can be written or
  // moved over it, so saving on the device fails while the server still works. The error is
  // announced beforehand, because it is provoked here.
  std::filesystem::create_directories(GalleryService::GetGalleryDataPath(1) + "/in the way");
  Step("Bar/Save");
  WaitFor("the bad news", [&] { return app.TextOf("Popups") == "保存できませんでした。"; });
  app.Wait(1);
  Step("Tools/Publish");
  Answer("GalleryUploadDialog/Window/Buttons/OK");
  WaitToSee("DoneDialog");
  // The server has the room, so publishing counts as done. That the device could keep no copy is
  // told separately, after the notice is closed.
  EXPECT_NE(app.TextOf("DoneDialog").find("公開しました。"), std::string::npos) << "others can visit it";
  app.Back();
  WaitFor("the other news",
          [&] { return app.TextOf("Popups") == "この端末には、空き容量が足りず\n保存できませんでした。"; });
  app.Wait(1);
  TapWhenSeen("Tools/Hide");
  app.Wait(0.2f);
  EXPECT_FALSE(app.IsShown("Bar"));
  Look("GalleryHidden");
  // With the tools hidden, Back brings them back and doesn't leave the page.
  app.Back();
  WaitToSee("Bar");

  SceneObject& layer = app.Object("Page/Dialogs");
  // The test puts this dialog on the page itself, from its template, and learns of its end through
  // the callback. is_end is captured by reference and so has to outlive the dialog's use.
  auto& upload = Resources::Load<Template>("UI/Gallery/GalleryUpload")->Instantiate<GalleryUpload>(layer);
  Blind(false);
  bool is_end = false;
  upload.Startup(Page()._cam, [&] { is_end = true; });
  app.TakePicture("GalleryUpload");
  Blind(true);
  app.Tap("GalleryUpload/Save");
  WaitToSee("GalleryUpload/Message/Window");
  EXPECT_EQ(VekPath::GetFindFileList(device.folder / "Pictures/Tovrik", true, "jpg$").size(), 2u);
  app.Back();
  app.Wait(0.5f);
  EXPECT_TRUE(is_end);

  VekApp::Instance().GetAppSettingData().localization_type = static_cast<int>(LocalizationType::De);
  // The last pictures use another language and a wider screen, so they show how the layout copes
  // with both.
  Renderer::SetScreenSize(1200, 1600);
  // Asks for slot 3 while the work in slot 1 is still open. The question comes first; Cancel gives
  // the old work up, and the page begins with an empty room.
  VekApp::Instance().LoadScene("gallery", "GALLERY_SLOT_ID=3,GALLERY_BASE_ID=1,PUBLISHED_SLOT_ID=1");
  WaitToSee("SimpleDialog/Window");  // nobody has ended the work in the other room
  app.TakePicture("GalleryResume");
  app.Tap("SimpleDialog/Window/Buttons/Cancel");
  WaitFor("a new room", [] { return Page().IsStartFrameCmp() && Room().GetGalleryItemList().empty(); });
  app.Wait(1);
  app.TakePicture("GalleryTablet");
}

// He may have sold it since, or given back the figure that it came with.
TEST_F(GalleryPage, WhatTheUserNoLongerOwnsStaysUntilHeTakesItAway) {
  Open("Home");
  const std::string path = GalleryService::GetGalleryDataPath(1);
  const auto document = FurnishedRoom();
  // The first entry is the wall, so the interior has something that the user doesn't own, as well
  // as the furniture.
  document->interior_save_data->interior_obj_list[0].gallery_obj_id = 2;
  WriteDocument(*document, path);
  const auto& inventory = UserData::Instance().IDataMgr().IItemMgr().inventory_item;
  // The premise of the test: were one of these in the inventory, the checks below would pass
  // without saying anything.
  for (const int id : {2, 102}) ASSERT_EQ(inventory.GetHaveItemNum(ItemType::GalleryObj, id, 0, 0), 0);
  VekApp::Instance().LoadScene(
      "gallery", "GALLERY_SLOT_ID=1,GALLERY_BASE_ID=1,GALLERY_JSON_PATH=" + ParamsStr::Escape(path));
  WaitForPage("gallery");
  Blind(true);
  const size_t count = document->gallery_item_list.size();
  EXPECT_EQ(Room().GetGalleryItemList().size(), count);
  // Things not owned are loaded without being dropped or replaced, so the room counts as
  // unchanged.
  EXPECT_TRUE(Room().IsValEqual());

  const int tables = Room().GetGalleryItemCount_forGalleryObjId(102);
  ASSERT_GT(tables, 0);
  Step("Tools/Add");
  app.Tap("Panel/Kinds/Viewport/Content/Tag(Clone)[1]");
  app.Wait(0.5f);
  app.Tap("Panel/List/Viewport/Content/BaseObj[2]");
  // The table stands in the room, but adding another is refused with a notice: what is there may
  // stay, while new ones need to be owned.
  WaitFor("the notice",
          [&] { return app.TextOf("Popups") == "まだ持っていません。\nショップで手に入ります。"; });
  app.Back();
  app.Wait(1);

  Step("Icons/Viewport/Content/Icon(Clone)[0]/DelButton");
  EXPECT_EQ(Room().GetGalleryItemList().size(), count - 1);
  // Undo restores the thing that was taken away, so the count at saving is the full one again.
  Step("Bar/Undo");
  WaitFor("the thing", [&] { return Room().GetGalleryItemList().size() == count; });
  // Saving also makes a picture of the room. The user's camera must stand exactly where it was, so
  // it is compared without a tolerance.
  const Vec3 eye = Page()._cam->Owner().Position();
  Step("Bar/Save");
  WaitFor("the good news", [&] { return app.TextOf("Popups") == "保存しました。"; });
  EXPECT_EQ(Page()._cam->Owner().Position(), eye);
  const auto saved = GalleryDataModel::CreateLoad(path);
  EXPECT_EQ(saved->gallery_item_list.size(), count);

  // The list shows what stands in it, also when the room came without a picture.
  const std::string picture = GalleryService::GetRoomPicturePath(1, saved->edit_date);
  // That remove() returns true shows that saving had made the picture. With it gone, the room is
  // like one that came without any, and it must be there again when the list opens.
  EXPECT_TRUE(std::filesystem::remove(picture));
  Blind(false);
  app.Back();
  WaitForPage("gallery_select");
  EXPECT_TRUE(VekPath::FileExists(picture));
  app.Wait(3);
  app.TakePicture("gallery-select-furnished");
  EXPECT_EQ(app.Get<Image>("List/Slot(Clone)[0]/Room").GetSprite()->texture->Width(), 384);
}

// A kill may come at any moment: what the server's hash stands for must be written before it.
TEST_F(GalleryPage, ARoomIsKnownToBePublicAsSoonAsTheServerHasIt) {
  Open("Home");
  const auto document = FurnishedRoom();
  document->slot_id = 2;
  const auto upload =
      CoroutineHandler::instance().StartTask(GalleryService::Instance().UploadGalleryData(document, true));
  // Waits for the hash and not for the end of the upload, then reads the record at once. This is
  // the earliest moment at which the hash could mislead the next start.
  WaitFor("the server's hash",
          [] { return !WorkLedger::Instance().Find("gallery", {.slot_num = 2}).server_hash.empty(); });
  // Read from the disk and not asked of the running service, because after a kill the file is all
  // that is left.
  const auto record =
      ReadSavedRecord<GalleryPublishingData>(VekPath::GetDataPath(GalleryService::PUBLISHING_FILE_NAME), "");
  ASSERT_TRUE(record);
  EXPECT_EQ(record->publishing_slot_id, 2);
}

TEST_F(GalleryPage, WithoutASlotANewRoomComesIntoTheFirstFreeOne) {
  Open("Home");
  WriteDocument(*FurnishedRoom(), GalleryService::GetGalleryDataPath(1));
  VekApp::Instance().LoadScene("gallery");
  WaitForPage("gallery");
  EXPECT_EQ(Room().slot_id, 2);
  // With slot 1 filled before, all three are now taken. A new room has nowhere to go, and the list
  // of rooms opens instead of the page.
  for (const int slot_id : {2, 3})
    WriteDocument(*FurnishedRoom(), GalleryService::GetGalleryDataPath(slot_id));
  VekApp::Instance().LoadScene("gallery");
  WaitForPage("gallery_select");
}

TEST_F(GalleryPage, AFailedDownloadIsMadeUpFor) {
  Open("Home");
  const std::string path = GalleryService::GetGalleryDataPath(1);
  WriteDocument(*FurnishedRoom(), path);
  server.GetFaults().Add({{"path", "/data"}, {"cut", -1}, {"times", 0}});
  VekApp::Instance().LoadScene(
      "gallery", "GALLERY_SLOT_ID=1,GALLERY_BASE_ID=1,GALLERY_JSON_PATH=" + ParamsStr::Escape(path));
  const std::string retry = "ErrorDialogCanvas/Window/Buttons/Button2";
  TapWhenSeen(retry);
  // The first retry fails as well. The pause keeps the wait that follows from taking the old
  // window for the new one.
  app.Wait(1);
  WaitToSee(retry);
  server.GetFaults().Clear();
  app.Tap(retry);
  WaitForPage("gallery");
  EXPECT_EQ(Room().GetGalleryItemList().size(), 8u);
  for (const Ref<GalleryItem>& item : Room().GetGalleryItemList()) {
    const auto* diorama = dynamic_cast<const GalleryItem_ZRDiorama*>(&*item);
    // For things other than dioramas the cast gives null and the check passes. A diorama has to be
    // whole: having come into the list isn't enough after a failed download.
    EXPECT_TRUE(diorama == nullptr || diorama->IsWhole());
  }
  using enum GalleryParam::GalleryObjType;
  // Walls, floor and roof are loaded apart from the things, so they are checked by themselves.
  for (const auto place : {Wall, Floor, Roof}) EXPECT_TRUE(Room().GetInteriorObjData_Obj(place));
  EXPECT_TRUE(Room().IsValEqual());
}

TEST_F(GalleryPage, ANewThingComesOnceItsDownloadHasWorked) {
  OpenRoom("GALLERY_SLOT_ID=2,GALLERY_BASE_ID=1,PUBLISHED_SLOT_ID=-1");
  ShowThings(1);
  server.GetFaults().Add({{"path", "/data"}, {"cut", -1}, {"times", 0}});
  app.Tap("Panel/List/Viewport/Content/BaseObj[1]");
  const std::string retry = "ErrorDialogCanvas/Window/Buttons/Button2";
  WaitToSee(retry);
  server.GetFaults().Clear();
  app.Tap(retry);
  // The retry alone brings the thing and selects it; the user needn't choose it in the list again.
  WaitFor("the new thing", [] { return bool(Page().GetSelectItem()); });
}

TEST_F(GalleryPage, FingersTakeThingsAndLetThemGo) {
  Open("Home");
  const std::string path = GalleryService::GetGalleryDataPath(1);
  WriteDocument(*FurnishedRoom(), path);
  VekApp::Instance().LoadScene(
      "gallery", "GALLERY_SLOT_ID=1,GALLERY_BASE_ID=1,GALLERY_JSON_PATH=" + ParamsStr::Escape(path));
  WaitForPage("gallery");
  app.Wait(1);
  Blind(true);
  const auto thing = [](size_t index) { return Room().GetGalleryItemList()[index]; };
  // Works out the pixels from the camera as it stands when called, so a place must be asked for
  // anew once the camera has moved.
  const auto at = [](Vec3 place) {
    const Vec2 pixels = Page()._cam->WorldToScreen(place);
    return Spot::Pixels(pixels.x, pixels.y);
  };
  const auto on = [&](size_t index) { return at(thing(index)->_bouding_box_col->WorldCenter()); };
  // Places in the list that FurnishedRoom() makes; a change of its order has to be followed here.
  enum { TABLE = 1, CLOCK = 6 };
  const Vec3 wall(4, 13.5f, 28.9f);

  app.Tap(on(TABLE));
  app.Wait(1);
  EXPECT_FALSE(Page().GetSelectItem());
  // One tap, followed by a second of rest, took nothing. Two taps with no pause between them
  // select the thing.
  app.Tap(on(TABLE));
  app.Tap(on(TABLE));
  app.Wait(1);
  EXPECT_EQ(Page().GetSelectItem(), thing(TABLE));
  const Vec3 from = Page()._cam->Owner().Position();
  // The drag begins beside and above the selected table. It moves the camera and leaves the
  // selection alone.
  app.Drag(at(thing(TABLE)->Owner().Position() + Vec3(-4, 5, 0)), {60, 0});
  EXPECT_FALSE(Near(Page()._cam->Owner().Position(), from)) << "one looks round over things, too";
  EXPECT_EQ(Page().GetSelectItem(), thing(TABLE));
  // Puts the camera back, so that the clock and the wall are again seen from where the test began.
  Page()._cam->Owner().SetPosition(from);
  Page()._cam->Owner().LookAt(Page()._cam_look_pos);
  // While something is selected, a single tap is enough to go over to another thing.
  app.Tap(on(CLOCK));
  app.Wait(0.5f);
  EXPECT_EQ(Page().GetSelectItem(), thing(CLOCK)) << "the edit before doesn't end this one";
  // A tap on the bare wall lets go of the thing. Nothing was moved on the way, so the room still
  // equals its file.
  app.Tap(at(wall));
  app.Wait(0.5f);
  EXPECT_FALSE(Page().GetSelectItem());
  EXPECT_TRUE(Room().IsValEqual());
  app.Back();
  WaitForPage("gallery_select");  // nothing has changed, nothing is asked
}

}  // namespace
}  // namespace tovrik
