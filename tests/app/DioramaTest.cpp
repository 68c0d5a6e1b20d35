/*
 * Builds dioramas on a stage, turns them into models and checks that nothing is lost when they are
 * saved, sent, fetched, rebuilt or restored. Snapshot makes a model of the live diorama, Save puts
 * one into a slot and tells the slot service, and Build makes a new diorama from a model. The
 * later tests hand lists, image names and poses to the services that exchange them with the
 * server. Slots, server hashes and loaded bundles live in singletons, so a test that plays another
 * device has to empty them itself, and the live diorama is unloaded before a model is built anew.
 */
#include "engine/graphics/CameraEffect.h"
#include "engine/graphics/Photo.h"
#include "engine/ui/UiLayer.h"
#include "src/core/util/UtilFile.h"
#include "src/figure/ZRBGInfo.h"
#include "src/figure/uncalled/ZRDioramaAtOnce.h"
#include "src/missions/MissionNoticeManager.h"
#include "src/works/DioramaSlotService.h"
#include "src/works/ZRDataServerService.h"
#include "src/works/ZRDioramaService.h"
#include "src/works/ZRPoseService.h"
#include "tests/app/FigureStage.h"
#include "tests/app/SlotFile.h"

namespace tovrik {
namespace {

class Dioramas : public FigureStage {
 protected:
  // A failed ASSERT leaves only this helper, not the test that called it, which would go on
  // without a background.
  void PlaceBackground(const std::string& name) {
    ASSERT_TRUE(Await(diorama->CreateLoadBGZRObj_Coroutine(Base(), name)));
  }
  // Returns a new model at each call, so a state taken earlier can be compared with a later one.
  ZRDiorama::MODEL Snapshot() { return diorama->CreateModel(true, Vec3(0, 0.4f, 0), DOFParam::Non, {}); }
  // Saved as the editor does it.
  ZRDiorama::ModelPtr Save(int slot_num) {
    // Slot, image name and edit date are set on the live diorama before Snapshot is called, so
    // that the model and the file written from it carry them.
    diorama->_slot_num = slot_num;
    diorama->_img_file = DioramaSlotService::GetZRDioramaDataFileName(slot_num) + ".jpg";
    diorama->UpdateLastEditDate();
    const auto model = std::make_shared<ZRDiorama::MODEL>(Snapshot());
    EXPECT_TRUE(
        WriteSlotFile(*model, DioramaSlotService::GetZRDioramaDataPath(slot_num), Photo()->EncodeJpeg()));
    // The file was written past the slot service, which therefore has to be told of the new model.
    DioramaSlotService::Instance().UpdateZRDioramaData(model);
    return model;
  }
  // Null without a main camera. Save uses the result unchecked, so it needs a camera in the scene.
  static std::shared_ptr<Texture> Photo() {
    return Camera::Main() ? TakePhoto(*Camera::Main(), 360, 480) : nullptr;
  }
  ZRDiorama::Ptr Build(const ZRDiorama::ModelPtr& model, ZRDiorama::LoadOptions options = {}) {
    // Whatever base the caller has set is replaced; the new diorama goes under the stage's own
    // base.
    options.base = Base();
    return Await(ZRDiorama::toZRDiorama_Coroutine(model, app.Get<PageBase>("Page"), options));
  }
  // Mean difference per pixel, summed over red, green and blue, so from 0 to 765; alpha is left
  // out. The second picture must have at least as many pixels as the first.
  static float Difference(const Texture& a, const Texture& b) {
    const auto pixels = a.Pixels();
    const auto others = b.Pixels();
    int64_t sum = 0;
    for (size_t i = 0; i < pixels.size(); ++i)
      sum += std::abs(pixels[i].r - others[i].r) + std::abs(pixels[i].g - others[i].g) +
             std::abs(pixels[i].b - others[i].b);
    return static_cast<float>(sum) / static_cast<float>(pixels.size());
  }
};

TEST_F(Dioramas, LookTheSameOnTheUsersOtherDevice) {
  PlaceBackground("Diorama_Roof_top_S");
  diorama->SetZRBGLight(1);
  Place("Mano_tan", {-0.9f, 0, 0}).SetZRPose("Pose1");
  Place("Gran_dol", {0, 0, -0.6f}).SetZRPose("Pose2");
  Place("Kit_sune", {0.9f, 0, 0}).SetZRPose("Pose3");
  Place("Mano_tan", {0.4f, 0, 0.5f}).SetZRPose("Pose4");
  Place("Kit_sune", {-0.4f, 0, 0.6f}).SetZRPose("Pose5");
  // The list holds five figures by now, so the size less 5 counts the props from 0 and sets them
  // at x -1.2, -0.4, 0.4 and 1.2.
  for (const char* prop : {"Lamp_post", "Park_bench", "Potted_tree", "Crate_box"})
    Place(prop, {-1.2f + 0.8f * static_cast<float>(diorama->_zr_obj_list.size() - 5), 0, -1.3f});
  // Index 5 is the lamp post, the first object behind the five figures.
  diorama->_zr_obj_list[5]->SetApplyObjLight({._color = {1, 0.3f, 0.2f, 1}, ._pow = 3, ._range = 4});
  Camera::Main()->Owner().SetPosition({0, 1.2f, 5});
  MissionNoticeManager::OfApp()->_canvas->Owner().SetActive(false);  // here it would be in the picture
  app.Step(2);
  const auto photo = Photo();
  platform::Storage::WriteFile("build/pictures/diorama.png", photo->EncodePng());
  const ZRDiorama::ModelPtr saved = Save(7);
  // The model has to reckon the same cost from its snapshots as the live objects add up to.
  int cost = 0;
  for (const Ref<ZRObj>& obj : diorama->GetAllZRObjList()) cost += obj->GetCost();
  EXPECT_EQ(saved->GetCost(), cost);
  Await(ZRDioramaService::Instance().Upload(saved));
  diorama->UnloadAll();

  // The other one has never seen it.
  std::filesystem::remove_all(DioramaSlotService::GetZRDioramaDataFolderPath());
  // The service keeps models in memory, so removing the files alone would not make it forget slot
  // 7.
  DioramaSlotService::DropForTest();
  // With an empty hash the device differs from the server, and the check below has a reason to
  // download.
  ZRDataServerService::Instance()._user_edit_data_check_hash_data = {};
  Await(ZRDataServerService::Instance().DifferencialCheckAndDownload());
  const ZRDiorama::ModelPtr loaded = DioramaSlotService::Instance().GetZRDioramaModel_bySlotNum(7);
  ASSERT_TRUE(loaded);
  EXPECT_TRUE(loaded->IsValEqual(*saved, true, true));
  EXPECT_FALSE(SlotFiles::ReadImage_Base64(DioramaSlotService::GetZRDioramaDataFolderPath(), loaded->img_file)
                   .empty());
  const ZRDiorama::Ptr other = Build(loaded, {.is_camera_apply = true});
  app.Step(2);
  const auto other_photo = Photo();
  platform::Storage::WriteFile("build/pictures/diorama-elsewhere.png", other_photo->EncodePng());
  // For 360 by 480 pixels this allows a total difference below 8640 over the whole picture, so a
  // missing object or lamp would show.
  EXPECT_LT(Difference(*photo, *other_photo), 0.05f);
  EXPECT_EQ(other->_light_index, 1);
  other->UnloadAll();
}

TEST_F(Dioramas, CanBeBuiltAllAtOnce) {
  PlaceBackground("Diorama_Roof_top_S");
  Place("Mano_tan", {-0.9f, 0, 0}).SetZRPose("Pose1");
  Place("Crate_box", {1, 0, 0});
  const auto model = std::make_shared<ZRDiorama::MODEL>(Snapshot());
  // Moved in the model after the snapshot. The background is built at this place only if the
  // builder applies the model's position and doesn't keep the one it was first loaded at.
  model->_zr_bg_snapshot_model->pos = {0, 0, 2};
  diorama->UnloadAll();
  const auto built =
      Await(CreateLoadtoZRDiorama_Coroutine(model, app.Get<PageBase>("Page"), {.base = Base()}));
  const ZRDiorama::MODEL snapshot = built->CreateModel(true, Vec3(0), DOFParam::Non, {});
  EXPECT_TRUE(snapshot.IsValEqual(*model, true, false));
  EXPECT_TRUE(Near(snapshot._zr_bg_snapshot_model->pos, Vec3(0, 0, 2)));
  built->UnloadAll();
}

TEST_F(Dioramas, HoldOnlyWhatTheUserOwns) {
  // The last number is the amount owned, and a later call replaces it. Three of this figure are
  // placed and two owned, so one is missing.
  Own(ItemType::Figure, 1, 0, 2);
  PlaceBackground("Diorama_Stage_M");
  for (int i = 0; i < 3; ++i) Place("Mano_tan", {static_cast<float>(i), 0, 0});
  const auto model = std::make_shared<ZRDiorama::MODEL>(Snapshot());
  // Without cameras in the model the build has to supply one itself, which is checked at the end
  // of the test.
  model->cam_list.clear();
  model->cam_dof_param.is_enable = true;
  EXPECT_EQ(model->CheckMissingZRObj().size(), 1u);
  Own(ItemType::Diorama, 204, 0, 0);
  Own(ItemType::Figure, 1, 0, 0);
  const auto missing = model->CheckMissingZRObj();
  // One entry for each missing piece, the background before the figures: 1 + 3 = 4.
  ASSERT_EQ(missing.size(), 4u);
  EXPECT_EQ(missing[0].response_item_data.item_type, ItemType::Diorama);
  EXPECT_EQ(missing[3].response_item_data.item_type, ItemType::Figure);

  // Two Mano_tan are owned again. Of the four objects in the model, the first now has a name that
  // can't be found and the last isn't owned, so just the two in the middle may be placed.
  Own(ItemType::Figure, 1, 0, 2);
  model->_zr_obj_snapshot_model_list[0].zr_package_name = "Gone_since";
  Own(ItemType::Figure, 2, 0, 0);
  model->_zr_obj_snapshot_model_list.push_back({.zr_package_name = "Gran_dol"});
  auto& effect = *Camera::Main()->Get<DepthOfField>();
  effect.SetEnabled(true);
  int placed = 0;
  // Called for each object as it is placed. The bundle of Gran_dol must not be loaded at that
  // time, since the ownership check comes before the reading.
  const auto on_placed = [&](ZRObj&) {
    ++placed;
    EXPECT_FALSE(ABMgr::Instance().GetFindHandle(VekPath::GetABPath_Obj("Gran_dol"), ""))
        << "it is read for nothing";
  };
  const ZRDiorama::Ptr built = Build(
      model,
      {.is_use_check = true, .is_camera_apply = true, .depth_of_field = effect, .obj_end_act = on_placed});
  EXPECT_EQ(built->GetZRPackageUseCnt("Mano_tan"), 2);
  EXPECT_EQ(placed, 2);
  EXPECT_TRUE(built->IsExist_BG());
  ASSERT_EQ(built->_cam_list.size(), 1u);
  // The main camera has moved to the camera that was supplied, and the depth of field switched on
  // above is off again.
  EXPECT_TRUE(Near(Camera::Main()->Owner().Position(), {2, 2.31f, 3.8f}));
  EXPECT_FALSE(effect.IsEnabled());
  // An index beyond the one camera gives the zero vector.
  EXPECT_EQ(built->GetCamLookPos(5), Vec3(0));
  built->UnloadAll();
}

TEST_F(Dioramas, ComeNowhereWhenTheirPlaceHasGone) {
  PlaceBackground("Diorama_Stage_M");
  Place("Crate_box");
  Place("Crate_box");
  const auto model = std::make_shared<ZRDiorama::MODEL>(Snapshot());
  diorama->UnloadAll();
  app.Step();

  SceneObject& room = Base().AddChild("Room");
  PageBase& host = app.Get<PageBase>("Page");  // lives longer
  // The task runs on the page, while the objects are to go under the room. So the task survives
  // when the room is destroyed and has to notice the loss itself.
  const auto loading = host.StartTask(ZRDiorama::toZRDiorama_Coroutine(model, host, {.base = room}));
  app.WaitFor("the bundles", [] { return ABMgr::Instance().IsLoadEnd_All(); });
  // Timed between the loading of the bundles and the end of the task, when there is no longer a
  // parent for the objects.
  room.Destroy();
  app.WaitFor("the end", [&] { return !loading.IsRunning(); });
  // The result is an empty diorama, not null. No object may be left in the scene, and the bundle
  // must have been released.
  EXPECT_TRUE((*loading.Result())->GetAllZRObjList().empty());
  app.Step();
  EXPECT_TRUE(Scenes::GetAll<ZRObj>(true).empty());
  EXPECT_FALSE(ABMgr::Instance().GetFindHandle(VekPath::GetABPath_Obj("Crate_box"), ""));
}

TEST_F(Dioramas, GoBackToWhatTheyWereWithTheSameObjects) {
  ZRObj& first = Place("Mano_tan");
  ZRObj& second = Place("Crate_box", {1, 0, 0});
  const ZRDiorama::MODEL before = Snapshot();
  // Even a shift of 0.001 makes the two models unequal.
  first._top_obj->SetLocalPosition({0.001f, 0, 0});
  EXPECT_FALSE(before.IsValEqual(Snapshot(), true, true));
  first.SetZRPose("Pose2");
  Place("Crate_box", {2, 0, 0});
  // Going back needs an object of the right kind for each entry of the model. One Mano_tan and two
  // Crate_box cover the one of each that it asks for.
  ASSERT_TRUE(before.IsCoverResoce(*diorama));
  diorama->SetData_Recycle_fromModel(before);
  EXPECT_TRUE(before.IsValEqual(Snapshot(), true, true));
  // The same two objects must be used again in the same order, and the crate that was added has to
  // go.
  EXPECT_EQ(diorama->_zr_obj_list, (std::vector<Ref<ZRObj>>{first, second}));
  // Without a crate the model's second entry has nothing to use, so recycling is no longer
  // possible.
  diorama->RemoveZRObj(second);
  EXPECT_FALSE(before.IsCoverResoce(*diorama));
}

// ---- Slots and the server ---------------------------------------------------------------------

TEST_F(Dioramas, FollowTheServersList) {
  DioramaSlotService& slots = DioramaSlotService::Instance();
  Place("Crate_box");
  for (const int slot_num : {1, 2, 3}) Await(ZRDioramaService::Instance().Upload(Save(slot_num)));
  // The text of slot 2 as it would be written, to show later that its file was left untouched.
  const std::string kept = Util::JsonSerializeObject(*slots.GetZRDioramaModel_bySlotNum(2));

  ZRDiorama::MODEL changed = *slots.GetZRDioramaModel_bySlotNum(3);
  changed.name = "from elsewhere";
  const std::string text = Util::JsonSerializeObject(changed);
  const auto slot = [](int slot_num) { return WorkKey{.slot_num = slot_num}; };
  // Slot 3 comes twice and the first entry wins. The damaged text for slot 2 leaves the local file
  // as it is, and the entry for slot 31 is not kept. Slot 1 is not in the list and is therefore
  // deleted.
  WorkSync::ServerWorks list = {{slot(3), text, {}},
                                {slot(3), "a second one for the same slot", {}},
                                {slot(2), "{ damaged", {}},
                                {slot(31), text, {}}};
  EXPECT_TRUE(Await(ZRDioramaService::Instance().UpdateLocalData(list)));
  EXPECT_TRUE(slots.IsSlotEmpty(1));
  EXPECT_FALSE(VekPath::FileExists(DioramaSlotService::GetZRDioramaDataPath(1)));
  EXPECT_EQ(*platform::Storage::ReadFile(DioramaSlotService::GetZRDioramaDataPath(2)), kept);
  EXPECT_EQ(slots.GetZRDioramaModel_bySlotNum(3)->name, "from elsewhere");
  // Slot 1 has become the first free one again, and of the three dioramas two are left.
  EXPECT_EQ(slots.GetSlotUnusedNum(), 1);
  EXPECT_EQ(slots.GetDioramaCntAppropriateInWorld(changed.world_id), 2);

  // Now the first entry needs a new file in slot 4, which can't be written. The update has to
  // report this by returning false.
  list.front().key = slot(4);
  app.ExpectError("can't be written");
  const FullDisk full;
  EXPECT_FALSE(
      Await(ZRDioramaService::Instance().UpdateLocalData(list)));  // so that the next start tries anew
}

TEST_F(Dioramas, SendNoFileThatADocumentNames) {
  Place("Crate_box");
  const ZRDiorama::ModelPtr model = Save(1);
  // Names that lead out of the folder, an empty name and the picture of a slot that was never
  // saved give an empty string.
  for (const char* name : {"../user_file.dat", "..", "", "diorama_slot_9.jpg"})
    EXPECT_EQ(SlotFiles::ReadImage_Base64(DioramaSlotService::GetZRDioramaDataFolderPath(), name), "")
        << name;
  model->img_file = "../user_file.dat";
  // The upload still goes through with such an image name, as the hash shows afterwards.
  Await(ZRDioramaService::Instance().Upload(model));
  EXPECT_NE(ZRDataServerService::Instance()._user_edit_data_check_hash_data.diorama_hash_val, "");
}

TEST_F(Dioramas, ShareThePosesOfTheirFigures) {
  ZRObj& figure = Place("Kit_sune");
  figure.SetZRPose("Pose2");
  ASSERT_TRUE(figure.SaveZRPose_User2("asleep", 3));
  const auto model =
      ZRPose::MODEL::Create_fromJsonStr(*platform::Storage::ReadFile(figure.GetZRPosePath_User(3)));
  Await(ZRPoseService::Instance().Upload({ItemType::FigurePose, 3, model}));

  figure.SetZRPose("Pose1");
  // This pose stays on the device alone. The download below must add the one from the server
  // without removing it, so two are expected.
  figure.SaveZRPose_User2("not sent yet", 1);
  // A hash unlike the server's makes the check fetch the list of poses.
  ZRDataServerService::Instance()._user_edit_data_check_hash_data.pose_hash_val = "older";
  Await(ZRPoseService::Instance().DifferencialCheckAndDownload());
  figure.LoadPoseAll_User();
  ASSERT_EQ(figure._user_zr_pose_list.size(), 2u);
  EXPECT_TRUE(figure.GetUserZRPose_bySlotNum(3)->CreateModel().IsValEqual(*model));

  // Deleted on the server under the same slot. After the next check it must be gone from the
  // device too, while the unsent pose in slot 1 remains.
  Await(ZRPoseService::Instance().Delete(3, ItemType::FigurePose, 3));
  ZRDataServerService::Instance()._user_edit_data_check_hash_data.pose_hash_val = "older";
  Await(ZRPoseService::Instance().DifferencialCheckAndDownload());
  figure.LoadPoseAll_User();
  EXPECT_EQ(figure._user_zr_pose_list.size(), 1u);
}

}  // namespace
}  // namespace tovrik
