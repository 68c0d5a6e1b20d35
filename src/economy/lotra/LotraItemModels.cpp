/*
 * Loads the models of drawn items one after the other and puts the requested one in its place,
 * with a picture until it is ready. Load clears the former entries and starts one task, which
 * gives each different item with a model an entry and a holder, fills and fits the holder, hides
 * it and sends its parts to the GPU. Show and that task meet in _wanted: whichever comes last, the
 * request or the finished model, leads to ShowEntry. Clear stops the task before it frees the
 * entries, because the task works on references to them.
 */
#include "src/economy/lotra/LotraItemModels.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Template.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/WorldRenderer.h"
#include "src/content/DownloadDialog_Lite.h"
#include "src/content/FigureTables.h"
#include "src/content/GalleryTables.h"
#include "src/content/MDataMgr.h"
#include "src/core/ItemParam.h"
#include "src/core/VekPath.h"
#include "src/figure/ZRObj.h"

#include <algorithm>

namespace tovrik {

ENGINE_COMPONENT(LotraItemModels)

namespace {

// Of the package that an item is or belongs to; empty for what has no model.
std::string PackageOf(const ResponseLotraItem& item) {
  if (item.item_type != ItemType::Figure && item.item_type != ItemType::FigurePose &&
      item.item_type != ItemType::Diorama && item.item_type != ItemType::DioramaParts)
    return "";
  const auto row = MDataMgr::Instance().GetMZRPackageModelMgr().GetFindData(item.item_id);
  // An id without a row counts as having no model, and the picture stays.
  return row ? row->name : "";
}

std::string FurnitureOf(const ResponseLotraItem& item) {
  if (item.item_type != ItemType::GalleryObj) return "";
  const auto row = MDataMgr::Instance().GetMGalleryObjModelMgr().Find(item.item_id);
  return row ? row->model_name : "";
}

// A pose item takes the preset whose row has its item_id_param1. If no row fits or the preset
// isn't found, and for all other items, the first pose of the package serves. Null means that the
// package has no poses at all.
ZRPose::Ptr PoseOf(const ResponseLotraItem& item, const ZRPackage& package) {
  if (package._zr_pose_list.empty()) return nullptr;
  if (item.item_type == ItemType::FigurePose)
    for (const auto& row : package._m_zr_pose_model_list)
      if (row->zr_pose_id == item.item_id_param1)
        if (ZRPose::Ptr pose = package._zr_obj->GetZRPose_Preset(row->name)) return pose;
  return package._zr_pose_list.front();
}

// Where a processor draws, the first texture of each kind that gets smaller copies takes long: it is made
// while the screen is still covered.
void PrepareTextures(int side) {
  Texture texture(side, side);
  texture.SetSurface(Texture::Edge::Repeat, Texture::Edge::Repeat);
  // The name itself isn't needed: asking for it has the texture made, and the texture is dropped
  // right after.
  texture.GpuName();
}

// The calls are made for their effect on the GPU, and their results are unused. Among a material's
// properties only textures that are set matter.
void SendToGpu(const ModelRenderer& model) {
  if (model._mesh) model._mesh->Bind();
  for (const auto& material : model.SharedMaterials())
    if (material)
      for (const auto& [name, value] : material->Properties())
        if (const auto* texture = std::get_if<std::shared_ptr<Texture>>(&value); texture && *texture)
          (*texture)->GpuName();
}

}  // namespace

bool LotraItemModels::IsSame(const ResponseLotraItem& a, const ResponseLotraItem& b) {
  // item_id_param2 isn't compared, so items that differ only there share one model.
  return a.item_type == b.item_type && a.item_id == b.item_id && a.item_id_param1 == b.item_id_param1;
}

LotraItemModels::Entry* LotraItemModels::Find(const ResponseLotraItem& item) {
  const auto found =
      std::ranges::find_if(_entries, [&](const Entry& each) { return IsSame(each.item, item); });
  return found != _entries.end() ? &*found : nullptr;
}

void LotraItemModels::Clear() {
  _loading.Stop();
  for (const Entry& entry : _entries) {
    if (entry.package) entry.package->Delete();
    if (entry.holder) entry.holder->Destroy();
  }
  _entries.clear();
  // If this were kept, the next load could bring up a model that was asked for in the last draw.
  _wanted.reset();
  _shown = nullptr;
}

// ---- Showing ----------------------------------------------------------------------------------

void LotraItemModels::Show(const ResponseLotraItem& item) {
  // The old model goes at once, even if the new one isn't ready, so that it never stands for the
  // wrong item.
  if (_shown != nullptr) _shown->holder->SetActive(false);
  _shown = nullptr;
  _wanted = item;
  _picture->SetActive(true);
  // An entry that is still loading is left alone here; LoadAll shows it once it has been fitted.
  if (Entry* entry = Find(item); entry != nullptr && entry->is_ready) ShowEntry(*entry);
}

void LotraItemModels::ShowEntry(Entry& entry) {
  _shown = &entry;
  entry.holder->SetParent(_place);
  entry.holder->SetActive(true);
  _picture->SetActive(false);
}

// Most models stand on the ground of their origin. Furniture may hang, and dioramas reach below it.
void LotraItemModels::Fit(SceneObject& holder, bool is_anywhere) const {
  const std::optional<Bounds> box = WorldRenderer::BoundsBelow(holder);
  // Without anything to measure, the holder keeps its scale and place.
  if (!box) return;
  const Vec3 middle = holder.ToLocal(box->center),
             base(middle.x, is_anywhere ? middle.y - box->extents.y : 0, middle.z);
  // The reach is half the diagonal of the footprint, so the model fits however it is turned about
  // its upright axis. Extents of 0.3 and 0.4 give 0.5.
  const float reach = glm::length(Vec2(box->extents.x, box->extents.z)),
              height = middle.y + box->extents.y - base.y;
  // The tighter limit wins: with _size 0.6 by 1.4, a reach of 0.5 allows 1.2 and a height of 2
  // allows 0.7, so the scale is 0.7. Small models grow by the same rule. The lower bound of 0.01
  // prevents a division by zero for flat ones.
  const float scale = std::min(_size.x / std::max(reach, 0.01f), _size.y / std::max(height, 0.01f));
  holder.SetLocalScale(Vec3(scale));
  // The base is measured before scaling, so it is scaled as well: a base at x = 0.5 with scale 0.7
  // moves the holder by -0.35.
  holder.SetLocalPosition(-base * scale);
}

// ---- Loading ----------------------------------------------------------------------------------

void LotraItemModels::Load(const std::vector<ResponseLotraResultData>& results) {
  Clear();
  DownloadDialog_Lite::_hidden_by = Ref<Component>(*this);
  std::vector<ResponseLotraItem> items;
  // Only the first item of a result gets a model, and results without items are passed over.
  for (const ResponseLotraResultData& result : results)
    if (!result.item.empty()) items.push_back(result.item.front());
  _loading = StartTask(LoadAll(std::move(items)));
}

Task LotraItemModels::LoadAll(std::vector<ResponseLotraItem> items) {
  PrepareTextures(4);
  co_await NextFrame{};
  PrepareTextures(6);
  for (const ResponseLotraItem& item : items) {
    // An item that was drawn several times is loaded once.
    if (Find(item) != nullptr) continue;
    const std::string package = PackageOf(item), furniture = FurnitureOf(item);
    if (package.empty() && furniture.empty()) continue;
    // A std::list keeps its elements in place as it grows, which this reference and _shown rely
    // on.
    Entry& entry = _entries.emplace_back(Entry{.item = item});
    entry.holder = Owner().AddChild("Item");
    if (!package.empty())
      co_await LoadPackage(entry, package);
    else
      co_await LoadFurniture(entry, furniture);
    // Nothing arrived below the holder. The entry stays without being ready, so the picture
    // remains and a duplicate isn't tried again.
    if (entry.holder->ChildCount() == 0) continue;
    co_await NextFrame{};
    Fit(*entry.holder, !furniture.empty() || item.item_type == ItemType::Diorama);
    // Hidden only after Fit has measured it, and until ShowEntry wants it.
    entry.holder->SetActive(false);
    co_await SendAllToGpu(entry.holder);
    entry.is_ready = true;
    if (_wanted && IsSame(*_wanted, item)) ShowEntry(entry);
  }
}

Task LotraItemModels::LoadPackage(Entry& entry, std::string name) {
  // The entry owns the package before the first wait, so that Clear can delete it even in the
  // middle of loading.
  entry.package = ZRPackage::CreateLoad_formName(name);
  if (!entry.package) co_return;
  // Whole scenes are shown small.
  const bool is_lite = entry.item.item_type == ItemType::Diorama;
  ZRPackage& package = *entry.package;
  package.LoadBundles(is_lite);
  co_await Until{[&package] { return package.IsLoadEnd(); }};
  co_await NextFrame{};
  co_await package.SetupLoadRelationData_Coroutine();
  if (!package._zr_obj) co_return;
  co_await NextFrame{};
  package._zr_obj->Startup(entry.holder, is_lite);
  co_await NextFrame{};
  if (const ZRPose::Ptr pose = PoseOf(entry.item, package)) package._zr_obj->SetZRPose(pose, false);
}

// The first frame that shows a model would take too long if it had to do this for all its parts.
Task LotraItemModels::SendAllToGpu(Ref<SceneObject> holder) {
  // Models may vanish during the waits between them, so references that can be tested are kept
  // instead of plain pointers.
  std::vector<Ref<ModelRenderer>> models;
  for (ModelRenderer* model : holder->GetAllBelow<ModelRenderer>(true)) models.emplace_back(*model);
  for (const Ref<ModelRenderer>& model : models) {
    if (!model) continue;
    SendToGpu(*model);
    co_await NextFrame{};
  }
}

Task LotraItemModels::LoadFurniture(Entry& entry, std::string name) {
  // The claim is a local of the coroutine and so lasts through the wait and the instantiation.
  const ABMgr::Claim bundle(VekPath::GetABPath_GalleryItem(name));
  co_await bundle->WaitLoad();
  const auto model = bundle->LoadAsset<Template>(name + ".prefab");
  if (!model) co_return;
  SceneObject& furniture = model->Instantiate();
  furniture.SetParent(entry.holder);
  furniture.SetLocalEuler({0, 180, 0});  // it faces the other way than figures
}

}  // namespace tovrik
