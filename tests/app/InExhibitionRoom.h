// An exhibition room without its page, in the sample world.
#pragma once

#include "engine/graphics/Camera.h"
#include "src/content/GalleryTables.h"
#include "src/content/MDataMgr.h"
#include "src/gallery/GalleryData.h"
#include "tests/app/FigureStage.h"

namespace tovrik {

// Starts a GalleryData by itself, without the page that normally surrounds it, and fills it by
// running its loading tasks to their end. PlaceObj and PlaceDiorama both load through Await and
// hand the item to Put, which sets it in place. Diorama makes the model that PlaceDiorama takes,
// from sample files and without any editor.
class InExhibitionRoom : public InSampleWorld {
 protected:
  // With the white wall, the wooden floor, the white ceiling and a window.
  InExhibitionRoom() {
    Open("exhibition_room");
    room = app.Get<GalleryData>("Page");
    room->slot_id = 1;
    room->gallery_name = "gallery1";
    room->Startup(1, app.Object("gallery_base/Room"), app.Object("gallery_items_base"));
    for (const int part : {1, 3, 5, 7}) room->AddLoadInteriorObj(part);
    // Loading goes on after the calls return, so the room counts as ready when its save data lists
    // all four parts.
    WaitFor("the room", [&] { return room->CreateInteriorSaveData()->interior_obj_list.size() == 4; });
  }

  // Runs a task on the page and lets the app go on until it has finished, so tests can use
  // coroutines like plain calls. A task of void gives nothing back; for others the result is read
  // after the end.
  template <class T>
  T Await(TaskOf<T> task) {
    const auto handle = app.Get<PageBase>("Page").StartTask(std::move(task));
    Camera& camera = app.Get<Camera>("Camera");
    camera._stage = app.Object("Page");  // nothing is drawn meanwhile: that takes long here
    WaitFor("a task", [&] { return !handle.IsRunning(); });
    // From here on the camera draws again, also for the pictures a test takes next.
    camera._stage = nullptr;
    if constexpr (!std::is_void_v<T>) return *handle.Result();
  }
  GalleryItem& PlaceObj(int gallery_obj_id, Vec3 position, float turn = 0) {
    const auto row = MDataMgr::Instance().GetMGalleryObjModelMgr().Find(gallery_obj_id);
    return Put(Await(room->AddLoadGalleryItem_fromMGalleryObjModel_IEnumerator(true, row)), position, turn);
  }
  // Turned by 180 unless told otherwise, while PlaceObj leaves its things at 0.
  GalleryItem& PlaceDiorama(const ZRDiorama::ModelPtr& diorama, Vec3 position, float turn = 180) {
    return Put(Await(room->AddLoadGalleryItem_ZRDioaram_IEnumerator(true, diorama)), position, turn);
  }
  // Position and turn are relative to the item's parent, and the turn is about the y axis. The
  // returned reference is to the item itself, not to the Ref, which ends with the call.
  static GalleryItem& Put(Ref<GalleryItem> item, Vec3 position, float turn) {
    item->Owner().SetLocalPosition(position);
    item->Owner().SetLocalEuler({0, turn, 0});
    return *item;
  }

  // The pose is the name of a file in the package, without its ending. If it is empty, the
  // snapshot gets no pose model.
  struct Posed {
    std::string package, pose;
    Vec3 position{0};
    float turn = 0;
  };
  // As the editor saves it. Without a background, if that is empty.
  static ZRDiorama::ModelPtr Diorama(const std::string& name, int slot, const std::string& background,
                                     const std::vector<Posed>& figures) {
    const auto diorama = std::make_shared<ZRDiorama::MODEL>();
    diorama->name = name;
    diorama->slot_num = slot;
    if (!background.empty())
      diorama->_zr_bg_snapshot_model = std::make_shared<ZRObj::SNAPSHOT_MODEL>(
          ZRObj::SNAPSHOT_MODEL{.zr_package_name = background, .scale = Vec3(1), .rot = NO_ROTATION});
    for (const Posed& figure : figures) {
      ZRObj::SNAPSHOT_MODEL placed{.zr_package_name = figure.package,
                                   .pos = figure.position,
                                   .scale = Vec3(1),
                                   .rot = FromEuler({0, figure.turn, 0})};
      // For package "a" and pose "b" this reads bundles/ZR_Data/a/pose/b.json below SAMPLE. The
      // file has to exist, since the result is used without a check.
      if (!figure.pose.empty())
        placed.zr_pose_model = ZRPose::MODEL::Create_fromJsonStr(
            *platform::Storage::ReadFile(std::filesystem::path(SAMPLE) / "bundles/ZR_Data" / figure.package /
                                         "pose" / (figure.pose + ".json")));
      diorama->_zr_obj_snapshot_model_list.push_back(placed);
    }
    return diorama;
  }

  // Sits on the same object, "Page", as the PageBase on which Await starts its tasks.
  Ref<GalleryData> room;
};

}  // namespace tovrik
