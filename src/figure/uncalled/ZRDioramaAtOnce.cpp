/*
 * Builds a diorama by reading all package bundles first and then starting one task for each
 * object, all together. The tasks share the diorama and count on it what couldn't be loaded. The
 * document's own data is set after the last task has ended, when the objects are there.
 */
#include "src/figure/uncalled/ZRDioramaAtOnce.h"

namespace tovrik {

namespace {

using Snapshot = ZRObj::SNAPSHOT_MODEL;

// Arguments are taken by value: the coroutine keeps its own copies while it waits for the load.
Task PlaceBackground(ZRDiorama::Ptr diorama, Ref<SceneObject> base, Snapshot snapshot) {
  const Ref<ZRObj> obj = co_await diorama->CreateLoadBGZRObj_Coroutine(base, snapshot.zr_package_name);
  if (obj)
    obj->SetData_fromSnapshotModel(snapshot);
  else
    ++diorama->_unloadable_num;
}

Task PlaceObj(ZRDiorama::Ptr diorama, Ref<SceneObject> base, Snapshot snapshot) {
  const Ref<ZRObj> obj =
      co_await diorama->CreateLoadZRObj_Coroutine(base, snapshot.zr_package_name, nullptr, false, false);
  if (obj)
    obj->SetData_fromSnapshotModel(snapshot);
  else
    ++diorama->_unloadable_num;
}

}  // namespace

TaskOf<ZRDiorama::Ptr> CreateLoadtoZRDiorama_Coroutine(std::shared_ptr<const ZRDiorama::MODEL> model,
                                                       Ref<Component> host, ZRDiorama::LoadOptions options) {
  // Noted before the first wait, as the base may go meanwhile. Without it, a call that never had a
  // base would look like one whose base has gone.
  const bool has_base = static_cast<bool>(options.base);
  std::map<std::string, int> packages = model->GetZRPackageUseCntMap();
  const auto& background = model->_zr_bg_snapshot_model;
  // The map holds each name once, so a package shared by the background and objects is read a
  // single time.
  if (background) ++packages[background->zr_package_name];
  std::vector<ZRPackage::Ptr> read;
  for (const auto& [name, count] : packages)
    if (const ZRPackage::Ptr package = ZRPackage::CreateLoad_formName(name)) {
      package->LoadBundles(options.is_lite_model);
      read.push_back(package);
    }
  // `read` lives in the coroutine's frame, so the reference stays good over the wait. An empty
  // list counts as done.
  co_await Until{[&read] { return std::ranges::all_of(read, &ZRPackage::IsLoadEnd); }};

  const ZRDiorama::Ptr diorama = ZRDiorama::Create();
  diorama->_load_op_is_lite_model = options.is_lite_model;
  std::vector<TaskHandle> tasks;
  if (background) tasks.push_back(host->StartTask(PlaceBackground(diorama, options.base, *background)));
  for (const Snapshot& snapshot : model->_zr_obj_snapshot_model_list)
    tasks.push_back(host->StartTask(PlaceObj(diorama, options.base, snapshot)));
  co_await Until{[&tasks] { return std::ranges::none_of(tasks, &TaskHandle::IsRunning); }};
  if (has_base && !options.base)
    diorama->UnloadAll();  // its page has gone
  else
    diorama->SetData_fromModel(*model, options);
  co_return diorama;
}

}  // namespace tovrik
