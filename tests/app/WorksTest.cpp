// Rooms, photos, and work that was cut off.
#include "platform/DeviceClock.h"
#include "src/content/TextTables.h"
#include "src/figure/Screenshot.h"
#include "src/figure/ZRPhotoDecorationModel.h"
#include "src/figure/uncalled/RotationLimitModels.h"
#include "src/figure/uncalled/ZRPackageParamModel.h"
#include "src/figure/uncalled/ZRStamp.h"
#include "src/net/UserData.h"
#include "src/ui/SimpleDialog.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/GalleryService.h"
#include "src/works/SlotFiles.h"
#include "src/works/WorkingDataService.h"
#include "src/works/ZRDataServerService.h"
#include "tests/app/FigureStage.h"

namespace tovrik {
namespace {

// Takes rooms, photos, photo templates and cut-off work through their files and back, and checks
// that what returns equals what was stored. Most tests write a file or build a model, let the
// service store, send or copy it, and then look at the storage or load it again. The room tests
// also use the server, playing a second device by removing local files, and the photo and crash
// tests use the diorama of the figure stage. Names that lead out of a folder and damaged files are
// tried along the way.
class Works : public FigureStage {
 protected:
  static bool Exists(const std::string& path) { return VekPath::FileExists(path); }
  static void Write(const std::string& path, const std::string& text = "x") {
    platform::Storage::WriteFile(path, text);
  }
};

// ---- Rooms ------------------------------------------------------------------------------------

TEST_F(Works, RoomsTravelWithTheirPictures) {
  const std::string photo_name = "Tovrik_20260102030405006";
  Write(Screenshot::GetFilePath(photo_name + ".png"),
        Texture(1024, 512, Pixel{200, 20, 20, 255}).EncodePng());
  GalleryService& galleries = GalleryService::Instance();
  GalleryService::CopyExhibitionImg(2, photo_name);
  // The copy is a JPEG and smaller: a picture 1024 wide comes out 512 wide.
  EXPECT_EQ(Texture::FromFile(GalleryService::GetExhibitionImgPath(2, photo_name + ".jpg"))->Width(), 512);
  Write(GalleryService::GetExhibitionImgPath(2, "unused.jpg"));

  const auto room = std::make_shared<GalleryDataModel>();
  room->slot_id = 2;
  room->interior_save_data = std::make_shared<InteriorSaveData>();
  room->interior_save_data->gallery_base_id = 3;
  room->interior_save_data->interior_obj_list.push_back({static_cast<GalleryParam::GalleryObjType>(13), 5});
  GalleryItemModel frame;
  frame.unique_id = 1;
  frame.item_type = GalleryParam::ITEM_TYPE::OBJ;
  frame.rot = NO_ROTATION;
  frame.picture_local_path = photo_name + ".jpg";
  room->gallery_item_list.push_back(frame);
  // The path depends on the slot and on edit_date, so it has to be made from the same date that is
  // saved with the room.
  const std::string picture = GalleryService::GetRoomPicturePath(2, room->edit_date);
  Write(picture, Texture(8, 8, Pixel{200, 150, 90, 255}).EncodeJpeg());
  Write(GalleryService::GetGalleryDataPath(2), Util::JsonSerializeObject(*room));
  // Keeps the pictures that an item of the saved room names, so the document has to be written
  // first. "unused.jpg" is named by none and goes.
  GalleryService::RemoveImgRedundantGallery(2);
  EXPECT_FALSE(Exists(GalleryService::GetExhibitionImgPath(2, "unused.jpg")));
  EXPECT_TRUE(Exists(GalleryService::GetExhibitionImgPath(2, photo_name + ".jpg")));
  ASSERT_TRUE(Await(galleries.UploadGalleryData(room, true)));

  // Another device of the user, which has a room that the server hasn't got yet.
  GalleryService::RemoveAllImg_forSlotNum(2);
  Write(GalleryService::GetGalleryDataPath(1), "{}");
  // A hash that differs from the server's makes the check see a change and fetch the room.
  ZRDataServerService::Instance()._user_edit_data_check_hash_data.gallery_hash_val = "older";
  Await(galleries.DifferencialCheckAndDownload());
  EXPECT_TRUE(GalleryDataModel::CreateLoad(GalleryService::GetGalleryDataPath(2))->IsValEqual(*room));
  EXPECT_TRUE(Exists(GalleryService::GetExhibitionImgPath(2, photo_name + ".jpg")));
  EXPECT_TRUE(Exists(picture)) << "the list shows it";
  // The server doesn't know room 1, which must not be taken for a deletion.
  EXPECT_TRUE(Exists(GalleryService::GetGalleryDataPath(1)));
  EXPECT_EQ(galleries.GetSlotIdPublishedGallery(), 2);
  // The room itself is unchanged now, so the check has to notice the missing file and not only
  // compare hashes.
  std::filesystem::remove(GalleryService::GetExhibitionImgPath(2, photo_name + ".jpg"));
  Await(galleries.DifferencialCheckAndDownload());
  EXPECT_TRUE(Exists(GalleryService::GetExhibitionImgPath(2, photo_name + ".jpg"))) << "fetched anew";

  Write(VekPath::GetDataPath(GalleryService::PUBLISHING_FILE_NAME), "{ damaged");
  galleries.Init();
  // A damaged file reads as no published room, and the next check takes the number from the server
  // again.
  EXPECT_EQ(galleries.GetSlotIdPublishedGallery(), -1);
  Await(galleries.DifferencialCheckAndDownload());
  EXPECT_EQ(galleries.GetSlotIdPublishedGallery(), 2);

  Await(galleries.Delete(1));
  EXPECT_FALSE(Exists(GalleryService::GetGalleryDataPath(1)));

  // And as a visitor sees it. The room itself costs 10 on top of nearly all that things may cost.
  GalleryItemModel shelves = frame;
  shelves.gallery_obj_id = 115;
  shelves.picture_local_path = "";
  // Adds 39 shelves with the numbers 2 to 40, so none shares its number with the frame, which has
  // 1.
  for (shelves.unique_id = 2; shelves.unique_id <= 40; ++shelves.unique_id)
    room->gallery_item_list.push_back(shelves);
  ASSERT_TRUE(Await(galleries.UploadGalleryData(room, true)));
  EXPECT_EQ(Await(galleries.DownloadOtherGalleryData(UserData::Instance()._user_data.user_id)), 3);
  // A visited room is kept in slot 999 whatever slot its owner has it in, here 2, so it can't
  // replace one of the user's own rooms.
  EXPECT_EQ(GalleryDataModel::CreateLoad(GalleryService::GetGalleryDataPath(999))->slot_id, 999);
  EXPECT_FALSE(Exists(GalleryService::GetRoomPicturePath(999, room->edit_date))) << "nothing shows it";
}

TEST_F(Works, RoomsTakeOnlyThePicturesOfTheirDioramas) {
  const std::string picture = SlotFiles::GetImagePath(DioramaSlotService::GetZRDioramaDataPath(1));
  Write(picture);
  diorama->_slot_num = 1;
  // The name comes from the diorama's data, so one with "../" in it could point outside the room's
  // folder. Only the plain name may lead to a copy.
  for (const char* name : {"../../../escaped.jpg", "diorama.jpg"}) {
    diorama->_img_file = name;
    GalleryService::CopyDioramaThumbnail(2, *diorama);
  }
  EXPECT_TRUE(Exists(GalleryService::GetDioramaThumbnailPathForGallery(2, "diorama.jpg")));
  EXPECT_FALSE(Exists(VekPath::GetDataPath("escaped.jpg")));

  Write(picture, "of another diorama, which was saved over it");
  // The same diorama now has another picture, so the copy gets a new name and leaves "diorama.jpg"
  // alone. Copying the same content again gives the same name, so no further file piles up.
  const std::string name = GalleryService::CopyDioramaThumbnail(2, *diorama);
  EXPECT_EQ(GalleryService::CopyDioramaThumbnail(2, *diorama), name);
  const auto read = [](const std::string& file) {
    return platform::Storage::ReadFile(GalleryService::GetDioramaThumbnailPathForGallery(2, file));
  };
  EXPECT_EQ(read("diorama.jpg"), "x") << "it may still stand in the room";
  EXPECT_EQ(read(name), platform::Storage::ReadFile(picture));
}

TEST_F(Works, VisitedRoomsWriteNoOtherFiles) {
  GalleryService::ServerData record;
  record.gallery_obj_data = Util::JsonSerializeObject(GalleryDataModel());
  // The first entry's file name leads out of the room's folder. Names in the server's record come
  // from another user's room, so they can't be used as paths unchecked.
  record.gallery_img_data = {
      {.type = 1, .file_path = "http://nowhere.example/", .original_file_name = "../../../user_file.dat"},
      {.type = 7, .file_path = "", .original_file_name = "a.jpg"}};
  app.ExpectError("A room names a picture that it can't have");
  Await(GalleryService::Instance().SaveOtherGalleryData(record));
}

// ---- Photos -----------------------------------------------------------------------------------

TEST_F(Works, PhotosSayWhatTheyShow) {
  // The 9123 milliseconds are 9 seconds and 123 milliseconds, which gives 07:08:09.123 and so the
  // digits 070809123 at the end of the name.
  platform::DeviceClock::Set(std::chrono::sys_days(std::chrono::year(2024) / 3 / 5) + std::chrono::hours(7) +
                                 std::chrono::minutes(8) + std::chrono::milliseconds(9123),
                             std::chrono::seconds(0));
  const std::string name = Screenshot::CreatePhotoName();
  // Back to the real clock, so the fixed time doesn't reach the steps that follow. The photo's
  // date is still the fixed one, as the name carries it.
  platform::DeviceClock::Set(std::nullopt);
  EXPECT_EQ(name, "Tovrik_20240305070809123");

  ASSERT_TRUE(Await(diorama->CreateLoadBGZRObj_Coroutine(Base(), "Diorama_Roof_top_S")));
  Place("Crate_box");
  Place("Mano_tan");
  Place("Mano_tan").SetUseChangeParts("Face", "Face_happy");  // since it took its pose
  ZRPhotoDecorationModel decoration = ZRPhotoDecorationModel::Create();
  decoration.select_photo_effect_id = 2;
  decoration.i_stamp_model_list = {{.stamp_id = 7}, {.stamp_id = 7}, {.stamp_id = 1}};
  ASSERT_TRUE(Screenshot::CreateAndSavePhotoDataFile(Screenshot::CreatePhotographingData(
      *diorama, decoration, Screenshot::GetPhotographingFilePath(name, true), false, false, false)));
  const auto photo = Screenshot::ReadPhotographingData(name);
  ASSERT_TRUE(photo);
  EXPECT_EQ(photo->GetFileName(), name + ".png");
  EXPECT_EQ(photo->photographing_date, "2024/03/05 07:08:09");
  EXPECT_TRUE(photo->IsPhotoData());
  EXPECT_EQ(photo->world_id, -1);
  ASSERT_EQ(photo->photographing_filter_data_list.size(), 3u);
  EXPECT_EQ(photo->photographing_filter_data_list[0].zr_type, 2);
  EXPECT_EQ(photo->photographing_filter_data_list[1].zr_type, 1);
  EXPECT_EQ(photo->photographing_filter_data_list[2].zr_data_list.size(), 2u);
  EXPECT_EQ(photo->photographing_filter_data_list[2].zr_data_list[0].zr_parts_id_list, (std::vector{4, 7}));
  // The second figure's face was changed after it was placed, so its list has to differ from the
  // first one's. It would be the same if the parts were taken from the pose.
  EXPECT_NE(photo->photographing_filter_data_list[2].zr_data_list[1].zr_parts_id_list, (std::vector{4, 7}));
  // A stamp used twice is listed twice, in the order of the stamps.
  EXPECT_EQ(photo->decoration_data.stamp_id_list, (std::vector{7, 7, 1}));

  std::vector<std::string> hashtags;
  CopyrightBuilder copyrights;
  PhotographingData::PickupTextDataFormPhoto(*photo, hashtags, copyrights);
  EXPECT_TRUE(std::ranges::is_sorted(hashtags));
  // Equal entries are neighbours in a sorted list, so this finds any duplicate. The two figures of
  // the same package must not give a tag twice.
  EXPECT_EQ(std::ranges::adjacent_find(hashtags), hashtags.end());
  EXPECT_GE(hashtags.size(), 3u);
  EXPECT_FALSE(copyrights.GetCopyrightText().empty());
}

TEST_F(Works, TemplatesStayInTheirFolder) {
  ZRPhotoDecorationModel decoration = ZRPhotoDecorationModel::Create();
  decoration.i_stamp_model_list = {{.stamp_id = 7}};
  // Separators of both kinds, the parent folder and an empty name are refused, because the name
  // becomes part of the file's path.
  for (const char* name : {"../ZR_Diorama_Data/diorama_slot_1", "a\\b", "..", ""}) {
    decoration.name = name;
    EXPECT_FALSE(decoration.Save(decoration.GetZRPhotoDecorationPath())) << name;
  }
  decoration.name = "夏の空";
  ASSERT_TRUE(decoration.Save(decoration.GetZRPhotoDecorationPath()));
  const auto loaded = ZRPhotoDecorationModel::CreateLoad(decoration.GetZRPhotoDecorationPath());
  ASSERT_TRUE(loaded);
  EXPECT_TRUE(loaded->IsValEqual(decoration));
  // Even a shift of 0.001 has to count as a change.
  loaded->i_stamp_model_list[0].pos.x += 0.001f;
  EXPECT_FALSE(loaded->IsValEqual(decoration));
}

TEST_F(Works, StampsOfATemplateComeBackOnAnyScreen) {
  ZRPhotoDecorationModel decoration;
  decoration.name = "片すみ";
  decoration.i_stamp_model_list = {{.stamp_id = 7, .pos = {460, 940, 1}}};
  const StampScreen larger{.middle = {720, 1280}, .pixels_per_unit = 2};
  // Without a stored screen there is nothing to convert from, so the position is used as it is.
  EXPECT_EQ(decoration.GetStampsOn(larger)[0].pos, Vec3(460, 940, 1)) << "an older one doesn't tell";
  decoration.stamp_screen = {.middle = {360, 640}, .pixels_per_unit = 1};
  ASSERT_TRUE(decoration.Save(decoration.GetZRPhotoDecorationPath()));
  const auto loaded = ZRPhotoDecorationModel::CreateLoad(decoration.GetZRPhotoDecorationPath());
  // The stamp was 100 and 300 from the middle (460 - 360, 940 - 640). At 2 pixels per unit instead
  // of 1 that is 200 and 600, and added to the new middle of 720 and 1280 it gives 920 and 1880.
  // The third value isn't scaled.
  EXPECT_EQ(loaded->GetStampsOn(larger)[0].pos, Vec3(920, 1880, 1));
}

TEST_F(Works, RecordsOfBeforeCanStillBeRead) {
  const std::string path = VekPath::GetDataPath("Before/" + ZRPackage::GetZRPackageJsonPath("Crate_box"));
  // The outer parentheses are needed: the preprocessor would split the braced list at its comma
  // and see two macro arguments.
  ASSERT_TRUE((ZRPackageParamModel{._zr_type = ZR_TYPE::OBJ, ._name = "Crate_box"}).SaveFile(path));
  const auto package = ZRPackageParamModel::CreateLoad_fromFile(path);
  ASSERT_TRUE(package);
  EXPECT_EQ(package->_zr_type, ZR_TYPE::OBJ);
  EXPECT_EQ(package->_name, "Crate_box");
  Write(path, "{ damaged");
  EXPECT_FALSE(ZRPackageParamModel::CreateLoad_fromFile(path));

  const ZRStamp stamp = Util::JsonDeserialize<ZRStamp::MODEL>(
                            R"({ "stamp_type": "FULL_STRETCH", "pos": { "x": 1, "y": 2 }, "img": "star" })")
                            ->toZRStamp();
  EXPECT_EQ(stamp._pos, Vec2(1, 2));

  RotationLimitListModel limits = RotationLimitListModel::Create();
  limits._list2[1].twist_limit = 45;
  const auto read = Util::JsonDeserialize<RotationLimitListModel>(Util::JsonSerializeObject(limits));
  // Create gives three entries, and all have to survive, not just the one that was changed.
  ASSERT_EQ(read->_list2.size(), 3U);
  EXPECT_EQ(read->_list2[1].twist_limit, 45);
}

// ---- Work that was cut off --------------------------------------------------------------------

class Editing final : public WorkingDataService::IEdit, public WorkingDataService::IRoom {
 public:
  explicit Editing(ZRDiorama& diorama) : _diorama(diorama) {}
  ZRDiorama::ModelPtr GetZRDioramaModelForTmpSave() override {
    // Builds a new model at each call, so a save takes the state of the diorama at that moment.
    return std::make_shared<ZRDiorama::MODEL>(_diorama.CreateModel(true, Vec3(0), DOFParam::Non, {}));
  }
  // Needs at least one object in the diorama, since front() on an empty list is undefined. The
  // test places a figure first.
  Ref<ZRObj> GetSelectZRObj() override { return _diorama._zr_obj_list.front(); }
  std::shared_ptr<GalleryDataModel> GetGalleryDataModel() override {
    return std::make_shared<GalleryDataModel>();
  }

 private:
  // Only refers to the diorama, which therefore has to outlive this object.
  ZRDiorama& _diorama;
};

TEST_F(Works, GoOnAfterACrash) {
  WorkingDataService& work = WorkingDataService::Instance();
  Editing editing(*diorama);
  Place("Mano_tan").SetZRPose("Pose2");
  // The name looks like a further parameter. If it were joined into a parameter text unescaped,
  // the work could return with slot 3, so the test expects 7 after loading.
  diorama->_name = "a,SLOT_NUM=3";
  diorama->_slot_num = 7;
  UserData::Instance()._select_world_id = 3;

  // Only registers the editing. The work is written by SaveTmpData, so opening a diorama without
  // changing it leaves nothing to resume.
  work.SetupTmpSaveForDiorama(editing);
  EXPECT_FALSE(work.ExistsWorkData());  // nothing was changed yet
  work.SaveTmpData();
  work.Init();  // the next start
  ASSERT_TRUE(work.ExistsWorkData());
  EXPECT_EQ(WorkingDataService::LoadZRDioramaModel()->slot_num, 7);

  // Runs as a task because it ends only when the button is tapped below.
  const auto question = app.Get<PageBase>("Page").StartTask(work.StartWorkingRestartConfirmationDialog(
      app.LoadDocument(R"({ "name": "Front", "rect": {}, "UiLayer": {} })")));
  app.Wait(0.6f);
  EXPECT_NE(app.TextOf("Front").find("ジオラマ"), std::string::npos);
  app.TakePicture("resume-work");
  app.Tap("Front/SimpleDialog/Window/Buttons/OK");
  WaitFor("the answer", [&] { return !question.IsRunning(); });
  EXPECT_TRUE(*question.Result());

  {
    // Nothing is lost when the work goes on, but can't be saved.
    app.ExpectError("can't be written");
    const FullDisk full;
    // The storage is full when this tries to write. The file of the earlier save must still be
    // there afterwards, so a failed write may not remove or shorten it.
    work.SetupTmpSaveForDiorama(editing, true);
  }
  EXPECT_TRUE(WorkingDataService::LoadZRDioramaModel());

  work.SetupTmpSaveForFigurePose(editing);
  work.SaveTmpData();
  work.Init();
  ASSERT_TRUE(work.ExistsWorkData());
  // The pose belongs to the selected figure, which Editing gives as the first object, so its name
  // is saved with the work.
  EXPECT_EQ(work._working_data.figure_name, "Mano_tan");
  EXPECT_TRUE(ZRPose::CreateLoad_fromFile(WorkingDataService::GetFigurePoseWorkDataPath()));
  work.Clear();
  // Init reads the storage again, so this shows that Clear removed the files and didn't just
  // forget the work in memory.
  work.Init();
  EXPECT_FALSE(work.ExistsWorkData());
  EXPECT_FALSE(Exists(WorkingDataService::GetFigurePoseWorkDataPath()));
}

}  // namespace
}  // namespace tovrik
