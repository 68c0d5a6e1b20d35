/*
 * Finds, switches, deletes and creates scene objects, and works out where a new UI layer must be
 * drawn. Lookups return null for a null object or a miss, so one result can be handed straight to
 * the next function, which then does nothing. Paths and searches climb or descend the object tree,
 * and the deletions share one loop that takes a condition. For the drawing order, the UI layers of
 * the active and the persistent scene are gathered and each is turned into a comparable depth; the
 * result is then written into the new layer.
 */
#include "src/core/util/UtilObject.h"

#include "engine/core/Project.h"
#include "engine/ui/UiLayer.h"
#include "src/core/AppRoot.h"

#include <climits>

namespace tovrik::Util {

namespace {

// Compares by identity, not by name: two objects of the same name are different entries.
bool IsIn(const ObjectList& list, const SceneObject& obj) {
  return std::any_of(list.begin(), list.end(), [&](const Ref<SceneObject>& item) { return item == &obj; });
}

template <class Condition>
void DeleteChildren(Ref<SceneObject> obj, Condition&& is_to_go) {
  if (!obj) return;
  for (SceneObject& child : obj->Children())
    if (is_to_go(child)) child.Destroy();
}

}  // namespace

Ref<SceneObject> GetFindGameObj(Ref<SceneObject> obj, std::string_view path) {
  // Only one slash goes, so what GetLocalObjPath returns, such as "/A/B", can be passed in again
  // as it is.
  if (path.starts_with('/')) path.remove_prefix(1);
  return obj ? obj->Find(path) : nullptr;
}

Ref<SceneObject> GetFindGameObj_ChildAll(Ref<SceneObject> obj, std::string_view name) {
  if (!obj) return nullptr;
  // Each object asks its own Find before going deeper, but a child's whole branch is searched
  // before the next child. With both A/C/T and B/T below the object, "T" gives the one in A/C if A
  // comes first, though the other is nearer.
  if (const Ref<SceneObject> found = obj->Find(name)) return found;
  for (SceneObject& child : obj->Children())
    if (const Ref<SceneObject> found = GetFindGameObj_ChildAll(child, name)) return found;
  return nullptr;
}

void SetFindEditorObj(Ref<SceneObject>& slot, Ref<SceneObject> base, std::string_view name, bool is_force) {
  // When forced, a search without a result empties the slot, unlike the component template of the
  // same name.
  if (!slot || is_force) slot = GetFindGameObj_ChildAll(base, name);
}

Ref<SceneObject> GetFindOneChildGameObj_ForwardMatch(Ref<SceneObject> obj, std::string_view word) {
  for (const Ref<SceneObject>& child : GetOneChildList(obj))
    if (child->Name().starts_with(word)) return child;
  return nullptr;
}

Ref<SceneObject> GetFindGameObjParent_fromName(Ref<SceneObject> obj, std::string_view name) {
  constexpr int FARTHEST = 100;
  // The object itself is the first of the 100 steps, so the search ends 99 levels above it.
  for (int i = 0; obj && i < FARTHEST; obj = obj->Parent(), ++i)
    if (obj->Name() == name) return obj;
  return nullptr;
}

bool IsChild(Ref<SceneObject> target, Ref<SceneObject> base, const ObjectList& excluded) {
  constexpr int FARTHEST = 10'000;
  if (!base) return false;
  // The exclusion is tested before the match, so an excluded base or target gives false even when
  // the two are the same object.
  for (int i = 0; target && i < FARTHEST && !IsIn(excluded, *target); target = target->Parent(), ++i)
    if (target == base) return true;
  return false;
}

ObjectList GetOneChildList(Ref<SceneObject> obj) {
  ObjectList children;
  if (obj)
    for (SceneObject& child : obj->Children()) children.emplace_back(child);
  return children;
}

std::string GetObjPath(Ref<SceneObject> obj) {
  return obj ? obj->Path() : "";
}

std::string GetObjPathRev(Ref<SceneObject> obj) {
  std::string path;
  for (; obj; obj = obj->Parent()) path += "/" + obj->Name();
  return path;
}

std::string GetLocalObjPath(Ref<SceneObject> base, Ref<SceneObject> obj) {
  const std::string path = GetObjPath(obj);
  // Cutting the base's "root" off "root/A/B" leaves "/A/B", and the base itself gives an empty
  // text. An object that isn't below the base, or a null base, gives the full path without a slash
  // in front.
  return IsChild(obj, base) ? path.substr(GetObjPath(base).size()) : path;
}

void SetActive_ObjPath(Ref<SceneObject> obj, std::string_view path, bool is_active) {
  if (const Ref<SceneObject> found = GetFindGameObj(obj, path)) found->SetActive(is_active);
}

void SetActive_OneChild(Ref<SceneObject> obj, bool is_active) {
  for (const Ref<SceneObject>& child : GetOneChildList(obj)) child->SetActive(is_active);
}

// If the target is null or no direct child, nothing matches and all children get the opposite
// state.
void SetActive_OneChildOneActive(Ref<SceneObject> obj, Ref<SceneObject> target, bool is_target_active) {
  if (!obj) return;
  for (SceneObject& child : obj->Children())
    child.SetActive(target == &child ? is_target_active : !is_target_active);
}

// The path has to lead to a direct child. A longer one finds an object that the loop over the
// children doesn't meet, so they all get the opposite state.
void SetActive_SpecifiedPathChildOnly(Ref<SceneObject> parent, std::string_view path, bool is_target_active) {
  SetActive_OneChildOneActive(parent, GetFindGameObj(parent, path), is_target_active);
}

// Only direct children are compared with the kept ones; a kept object further down goes with its
// parent.
void DeleteChildAll(Ref<SceneObject> obj, const ObjectList& kept) {
  DeleteChildren(obj, [&](const SceneObject& child) { return !IsIn(kept, child); });
}

void Remove_AllChildren(Ref<SceneObject> obj) {
  DeleteChildAll(obj);
}

void Remove_AllChildren_HitContainsWord(Ref<SceneObject> obj, std::string_view word) {
  DeleteChildren(obj, [&](const SceneObject& child) { return child.Name().find(word) != std::string::npos; });
}

void Remove_AllChildren_ExclusionObj(Ref<SceneObject> obj, const ObjectList& kept) {
  DeleteChildAll(obj, kept);
}

SceneObject& CreateOrGetGameObj(const std::string& name, SceneObject& parent, int layer) {
  // The layer is applied to a new object only; one that was found keeps its own.
  if (const Ref<SceneObject> found = GetFindGameObj(parent, name)) return *found;
  SceneObject& created = parent.AddChild(name);
  if (layer != -1) created.SetLayer(layer);
  return created;
}

// ---- The drawing order of UI layers ----

namespace {

std::vector<UiLayer*> LayersIn(const Scene& scene, bool include_inactive) {
  std::vector<UiLayer*> layers;
  for (const SceneObject& root : scene.Roots())
    for (UiLayer* layer : root.GetAllBelow<UiLayer>(include_inactive)) layers.push_back(layer);
  return layers;
}

// Compares as it is drawn: the place of the sorting layer, then the order.
struct Depth {
  // The lowest possible values put a default Depth behind any real layer, so it can start a search
  // for the greatest.
  int place = INT_MIN;
  int order = INT_MIN;
  int sorting_layer = INT_MIN;
  Depth() = default;
  explicit Depth(const UiLayer& layer)
      : place(Project::SortingPlace(layer._sorting_layer)),
        order(layer._order),
        sorting_layer(layer._sorting_layer) {}
  // Members are compared in the order they are declared, so moving them changes the drawing order:
  // place 2 with order 0 is in front of place 1 with order 500.
  auto operator<=>(const Depth&) const = default;
};

}  // namespace

// Starts at the footer and rises to the front-most page layer that isn't beyond the limit. With
// the footer at place 3, order 10, and system layers at place 5, orders 1 and 4, the limit is
// place 5, order 4. A page at place 3, order 20 then gives order 21.
LayerOrder GetFrontSortingLayerAndOrder() {
  const std::vector<UiLayer*> system_layers = LayersIn(Scenes::Persistent(), true);
  const auto footer = std::find_if(system_layers.begin(), system_layers.end(), [](const UiLayer* layer) {
    return layer->Owner().Name() == "FooterCanvas2(Clone)";
  });
  Depth front = footer == system_layers.end() ? Depth() : Depth(**footer);

  // The front-most of those system layers that share the first place before the footer.
  std::optional<Depth> limit;
  for (const UiLayer* layer : system_layers) {
    const Depth depth(*layer);
    // A nearer place replaces the limit whatever its order; within one place the higher order
    // wins.
    if (depth > front &&
        (!limit || depth.place < limit->place || (depth.place == limit->place && depth > *limit)))
      limit = depth;
  }
  for (const UiLayer* layer : LayersIn(Scenes::Active(), true)) {
    const Depth depth(*layer);
    // Layers beyond the limit are passed over, not cut down to it.
    if (depth > front && (!limit || depth <= *limit)) front = depth;
  }
  // At the limit the order isn't raised, or the result would lie in front of the system's layers.
  // Without a limit the comparison is false and one is added.
  return {front.sorting_layer, front == limit ? front.order : front.order + 1};
}

LayerOrder GetMaxSortingLayerAndOrder() {
  Depth front;
  for (const Scene* scene : {&Scenes::Active(), &Scenes::Persistent()})
    for (const UiLayer* layer : LayersIn(*scene, false)) front = std::max(front, Depth(*layer));
  return {front.sorting_layer, front.order};
}

// Inactive layers count as well, so a layer that already stands in the active scene is measured
// too, and a second call can raise its order again.
void PutInFront(UiLayer& layer) {
  const auto [sorting_layer, order] = GetFrontSortingLayerAndOrder();
  layer._sorting_layer = sorting_layer;
  layer._order = order;
  // A page may draw its controls with a camera of their own, over the main one's picture.
  const Ref<UiLayer> footer = AppRoot::Find() ? AppRoot::Get().FooterCanvas() : nullptr;
  layer._camera = footer && footer->_camera ? footer->_camera : Camera::Main();
}

}  // namespace tovrik::Util
