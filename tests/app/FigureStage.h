// A bare scene for live figures, in the sample world, whose user owns all there is.
#pragma once

#include "engine/core/ComponentType.h"
#include "engine/graphics/Camera.h"
#include "src/content/FigureTables.h"
#include "src/content/MDataMgr.h"
#include "src/core/ItemParam.h"
#include "src/figure/ZRDiorama.h"
#include "tests/app/InSampleWorld.h"

namespace tovrik {

class FigureStagePage : public PageBase {
 public:
  void StartFrame() override {
    PageBase::StartFrame();
    VekApp::Instance().FadeInScene();
  }

 private:
  ENGINE_DESCRIBE(FigureStagePage, PageBase)
};

class FigureStage : public InSampleWorld {
 protected:
  // The last number passed to Own is how many the user has, so a test can take a part away again
  // by setting it to 0. The diorama already exists when this body runs, since member initialisers
  // come first.
  FigureStage() {
    Open("figure_stage");
    for (const auto& package : MDataMgr::Instance().GetMZRPackageModelMgr().GetDataList())
      Own(MDataMgr::GetItemTypeForZRType(static_cast<int>(package->zr_type)), package->id, 0, 9);
    for (const auto& parts : MDataMgr::Instance().GetMZRPartsModelMgr().GetDataList())
      Own(ItemType::FigureParts, parts->zr_package_id, parts->zr_parts_idx, 1);
  }
  // Runs before the diorama is let go and before the base class is destroyed, so the figures are
  // unloaded while both still exist.
  ~FigureStage() { diorama->UnloadAll(); }

  template <class T>
  T Await(TaskOf<T> task) {
    const auto handle = app.Get<PageBase>("Page").StartTask(std::move(task));
    Camera& camera = app.Get<Camera>("Camera");
    camera._stage = app.Object("Page");  // nothing is drawn meanwhile: that takes long here
    WaitFor("a task", [&] { return !handle.IsRunning(); });
    // Drawing is given back before the return, so that photos taken afterwards show the figure.
    camera._stage = nullptr;
    // A task of void has no result to dereference, so this line is left out for it at compile
    // time.
    if constexpr (!std::is_void_v<T>) return *handle.Result();
  }
  // In its pose "Pose0".
  ZRObj& Place(const std::string& package_name, Vec3 position = Vec3(0)) {
    const Ref<ZRObj> obj =
        Await(diorama->CreateLoadZRObj_LoadPackage_Coroutine(Base(), package_name, "", true));
    // A package without presets keeps the pose it was loaded in.
    if (!obj->GetZRPoseList_Preset().empty()) obj->SetZRPose("Pose0");
    obj->_top_obj->SetLocalPosition(position);
    return *obj;
  }
  SceneObject& Base() const { return app.Object("Base"); }

  const ZRDiorama::Ptr diorama = ZRDiorama::Create();
};

}  // namespace tovrik
