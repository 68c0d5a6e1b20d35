// Finding, showing, making and deleting scene objects.
#pragma once

#include "src/core/Common.h"

namespace engine {
class UiLayer;
}

// Without an object nothing is found and nothing happens.
namespace tovrik::Util {

using ObjectList = std::vector<Ref<SceneObject>>;

// "" is the object itself; one leading "/" is passed over.
Ref<SceneObject> GetFindGameObj(Ref<SceneObject> obj, std::string_view path);
template <class T>
auto GetFindGameObjComponent(Ref<SceneObject> obj, std::string_view path) {
  const Ref<SceneObject> found = GetFindGameObj(obj, path);
  return found ? found->Get<T>() : decltype(found->Get<T>())();
}
// Anywhere below, by a name or a path: at each object its own children come before what is deeper.
Ref<SceneObject> GetFindGameObj_ChildAll(Ref<SceneObject> obj, std::string_view name);
// Whether it is the base or stands below it, with none of the excluded objects on the way up.
bool IsChild(Ref<SceneObject> target, Ref<SceneObject> base, const ObjectList& excluded = {});
ObjectList GetOneChildList(Ref<SceneObject> obj);

std::string GetObjPath(Ref<SceneObject> obj);  // "root/A/B"
// "/A/B" for what stands below the base.
std::string GetLocalObjPath(Ref<SceneObject> base, Ref<SceneObject> obj);

void SetActive_ObjPath(Ref<SceneObject> obj, std::string_view path, bool is_active);
void SetActive_OneChild(Ref<SceneObject> obj, bool is_active);
// That direct child gets the state, all others the opposite.
void SetActive_OneChildOneActive(Ref<SceneObject> obj, Ref<SceneObject> target, bool is_target_active = true);

// Direct children with all below them.
void DeleteChildAll(Ref<SceneObject> obj, const ObjectList& kept = {});

// A new one stands at its parent's place. Layer -1 is the parent's.
SceneObject& CreateOrGetGameObj(const std::string& name, SceneObject& parent, int layer = -1);

// A place in the drawing order of UI layers.
struct LayerOrder {
  int sorting_layer = 0;  // its id
  int order = 0;
  bool operator==(const LayerOrder&) const = default;
};
// In front of every page and of the footer, but behind what the system keeps in front of that.
LayerOrder GetFrontSortingLayerAndOrder();
// For a new dialog: the front place, drawn by the main camera.
void PutInFront(UiLayer& layer);

// ---- No screen calls these ----
// GetFindGameObj_ChildAll into a slot that is empty, or in any case if forced.
void SetFindEditorObj(Ref<SceneObject>& slot, Ref<SceneObject> base, std::string_view name,
                      bool is_force = false);
// An object that isn't found leaves a component's slot as it is.
template <class T>
void SetFindEditorObj(Ref<T>& slot, Ref<SceneObject> base, std::string_view name, bool is_force = false) {
  if (slot && !is_force) return;
  if (const Ref<SceneObject> found = GetFindGameObj_ChildAll(base, name)) slot = found->Get<T>();
}
// The first direct child whose name begins with the word.
Ref<SceneObject> GetFindOneChildGameObj_ForwardMatch(Ref<SceneObject> obj, std::string_view word);
// The object itself or the nearest above of that name.
Ref<SceneObject> GetFindGameObjParent_fromName(Ref<SceneObject> obj, std::string_view name);
template <class T>
auto GetRootPageCls(Ref<SceneObject> obj) {
  return obj ? obj->GetAbove<T>() : decltype(obj->GetAbove<T>())();
}
std::string GetObjPathRev(Ref<SceneObject> obj);  // "/B/A/root"
void SetActive_SpecifiedPathChildOnly(Ref<SceneObject> parent, std::string_view path,
                                      bool is_target_active = true);
void Remove_AllChildren(Ref<SceneObject> obj);
void Remove_AllChildren_HitContainsWord(Ref<SceneObject> obj, std::string_view word);
void Remove_AllChildren_ExclusionObj(Ref<SceneObject> obj, const ObjectList& kept);
template <class T>
T& AddorGetComponent(SceneObject& obj) {
  return obj.GetOrAdd<T>();
}
template <class T>
T& AddorGetComponent(SceneObject& obj, bool& is_create) {
  is_create = !obj.Get<T>();
  return obj.GetOrAdd<T>();
}
// Of the front-most layer that is active.
LayerOrder GetMaxSortingLayerAndOrder();

}  // namespace tovrik::Util
