/*
 * Keeps the loaded scenes, the persistent one and the list of what was destroyed during the frame.
 * Loading copies a document's prototype and hands the objects at its top to a new scene, which
 * switches them on. Unloading and destroying just mark things and put them on the list;
 * RemoveDestroyed then raises the last callbacks and frees the memory. A scene that is marked
 * stays in the list of scenes until then, so look-ups have to skip it.
 */
#include "engine/core/Scene.h"

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/core/ComponentType.h"

#include <boost/algorithm/string/predicate.hpp>

namespace engine {

namespace {

struct Loaded {
  std::vector<std::unique_ptr<Scene>> scenes;
  std::unique_ptr<Scene> persistent;
  Ref<Scene> active;
  std::vector<Ref<Object>> destroyed;
};
// Left alive on purpose, so that no scene is torn down by static destructors at exit.
Loaded& State() {
  static auto& state = *new Loaded;
  return state;
}

// The document below "Scenes/" whose name matches without regard to case.
std::optional<std::string> SceneDocument(const std::string& name) {
  // The path keeps the case of the document and loses ".json": "main" may give "Scenes/Main".
  for (const std::string& file : Resources::List("Scenes"))
    if (boost::iequals(file, "Scenes/" + name + ".json")) return file.substr(0, file.size() - 5);
  return std::nullopt;
}

// What is switched off may make objects, and so a scene.
void UnloadAll() {
  // Unload leaves the list as it is, so indices hold, and scenes added on the way are reached too.
  for (size_t i = 0; i < State().scenes.size(); ++i) Scenes::Unload(*State().scenes[i]);
}

}  // namespace

Scene::Scene(std::string name) : _name(std::move(name)), _root(std::make_unique<SceneObject>(_name)) {
  // The root is adopted by nobody, so its scene and activity are set by hand. Objects at the top
  // take their own activity from it.
  _root->_scene = this;
  _root->_active_in_scene = true;
}

Scene::~Scene() = default;

Scene& Scenes::CreateEmpty(std::string name) {
  Scene& scene = *State().scenes.emplace_back(std::make_unique<Scene>(std::move(name)));
  if (!State().active) State().active = scene;
  return scene;
}

bool Scenes::Exists(const std::string& name) {
  return SceneDocument(name).has_value();
}

Scene& Scenes::LoadNow(const std::string& name, SceneMode mode) {
  const std::string path = SceneDocument(name).value_or("");
  if (path.empty()) throw std::runtime_error("there is no scene \"" + name + "\"");
  // Everything that can fail for a wrong name comes before the unloading, so that the present
  // scenes stay when it throws.
  const auto document = Resources::Load<Template>(path);
  if (!document) throw std::runtime_error("the scene \"" + name + "\" can't be read");
  if (mode == SceneMode::Single) UnloadAll();
  Scene& scene = CreateEmpty(path.substr(path.find_last_of('/') + 1));
  // CreateEmpty leaves the active scene alone while there is one, and an unloaded scene still
  // counts until the frame ends.
  if (mode == SceneMode::Single) SetActive(scene);
  std::unique_ptr<SceneObject> top = Copying::CopyTree(document->Prototype());
  // The prototype's top object is a mere container: its children become the roots of the scene,
  // and it goes at the end of this call.
  std::vector<std::unique_ptr<SceneObject>> objects = std::move(top->_children);
  top->_children.clear();
  for (auto& object : objects) scene.Add(std::move(object));
  return scene;
}

Task Scenes::Load(std::string name, SceneMode mode) {
  co_await NextFrame{};
  LoadNow(name, mode);
}

void Scenes::Unload(Scene& scene) {
  if (scene._destroyed) return;
  // Marked before the root is switched off: callbacks that ask for the active scene then get
  // another one.
  scene._destroyed = true;
  RemoveAtFrameEnd(scene);
  scene._root->Destroy();
}

Ref<Scene> Scenes::Find(std::string_view name) {
  for (const auto& scene : State().scenes)
    if (!scene->IsLeaving() && boost::iequals(scene->Name(), name)) return *scene;
  return nullptr;
}

const std::vector<std::unique_ptr<Scene>>& Scenes::All() {
  return State().scenes;
}

Scene& Scenes::Active() {
  if (State().active && !State().active->IsLeaving()) return *State().active;
  for (const auto& scene : State().scenes)
    if (!scene->IsLeaving()) return *(State().active = scene.get());
  return *(State().active = CreateEmpty("Empty"));
}

void Scenes::SetActive(Scene& scene) {
  State().active = scene;
}

Scene& Scenes::Persistent() {
  if (!State().persistent) State().persistent = std::make_unique<Scene>("Persistent");
  return *State().persistent;
}

void Scenes::MakePersistent(SceneObject& object) {
  if (object._parent == nullptr) throw std::logic_error(object.Name() + " stands outside any scene");
  if (object._scene != &Persistent()) Persistent()._root->Adopt(object.LeaveParent());
}

std::vector<SceneObject*> Scenes::AllRoots() {
  std::vector<SceneObject*> roots;
  // Asked for before the loop, as it may add a scene to the list that the loop walks.
  Scene& active = Active();
  roots.push_back(active._root.get());
  for (const auto& scene : State().scenes)
    if (scene.get() != &active && !scene->IsLeaving()) roots.push_back(scene->_root.get());
  roots.push_back(Persistent()._root.get());
  return roots;
}

Ref<SceneObject> Scenes::FindObject(std::string_view path) {
  const std::string_view first = path.substr(0, path.find('/'));
  const std::string_view rest = first.size() < path.size() ? path.substr(first.size() + 1) : "";
  const auto search = [&](const auto& self, SceneObject& object) -> Ref<SceneObject> {
    if (!object.IsActive()) return nullptr;
    // The hidden root has no parent and is passed over, so a scene's own name doesn't match. When
    // the rest of the path leads nowhere from here, the search goes on to other objects of that
    // name.
    if (object.Name() == first && object._parent != nullptr)
      if (const Ref<SceneObject> found = object.Find(rest)) return found;
    for (SceneObject& child : object.Children())
      if (const Ref<SceneObject> found = self(self, child)) return found;
    return nullptr;
  };
  for (SceneObject* root : AllRoots())
    if (const Ref<SceneObject> found = search(search, *root)) return found;
  return nullptr;
}

void Scenes::RemoveAtFrameEnd(Object& destroyed) {
  State().destroyed.push_back(destroyed);
}

void Scenes::RemoveDestroyed() {
  // The callbacks may destroy more.
  for (size_t i = 0; i < State().destroyed.size(); ++i) {
    Object* object = State().destroyed[i].Get();
    if (auto* scene_object = dynamic_cast<SceneObject*>(object)) scene_object->RaiseDestroyed();
    // Clearing the flag keeps OnDestroyed to one call, even when both the component and its object
    // are on the list.
    if (auto* component = dynamic_cast<Component*>(object);
        component && std::exchange(component->_created, false))
      Guard(component->Type().name.c_str(), [&] { component->OnDestroyed(); });
  }
  // The list is taken out first: what is destroyed during the removal goes on a new list, for the
  // next call.
  for (const Ref<Object>& destroyed : std::exchange(State().destroyed, {})) {
    Object* object = destroyed.Get();  // none when it went with something above it
    if (auto* scene_object = dynamic_cast<SceneObject*>(object)) {
      // The returned pointer is dropped, which frees the object with all below it. A scene's root
      // has no parent and goes with its scene.
      if (scene_object->_parent != nullptr) scene_object->LeaveParent();
    } else if (auto* component = dynamic_cast<Component*>(object)) {
      ComponentList& all = component->Owner()._components;
      all.erase(std::ranges::find(all, component, &std::unique_ptr<Component>::get));
    } else if (object != nullptr) {
      std::erase_if(State().scenes, [&](const auto& each) { return each.get() == object; });
    }
  }
}

void Scenes::RemoveAll() {
  UnloadAll();
  if (State().persistent) Unload(*State().persistent);
  RemoveDestroyed();
  // The persistent scene isn't in the list of scenes, so RemoveDestroyed raises its callbacks but
  // leaves the freeing to this line.
  State().persistent.reset();
  State().active = nullptr;
}

}  // namespace engine
