// Scenes: what is loaded, and what survives.
#pragma once

#include "engine/core/SceneObject.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class SceneMode { Additive, Single };

// Owns the objects at its top, in a stable order.
class Scene : public Object {
 public:
  explicit Scene(std::string name);
  ~Scene() override;

  const std::string& Name() const { return _name; }
  ChildRange Roots() const { return _root->Children(); }
  SceneObject& Add(std::unique_ptr<SceneObject> object) { return _root->Adopt(std::move(object)); }
  // Being unloaded, or the place of objects that survive scene changes.
  bool IsLeaving() const { return IsDestroyed(); }

 private:
  friend class Scenes;
  friend class SceneObject;
  std::string _name;
  std::unique_ptr<SceneObject> _root;  // nobody sees it: the objects at the top have no parent
};

// All loaded scenes. Names are matched without regard to case.
class Scenes {
 public:
  // Ends when the scene is there, at the earliest in the next frame. Fails for an unknown name. `Single`
  // replaces all scenes but keeps persistent objects.
  static Task Load(std::string name, SceneMode mode = SceneMode::Additive);
  // The same at once, for a program's first scene and for tests.
  static Scene& LoadNow(const std::string& name, SceneMode mode = SceneMode::Single);
  static bool Exists(const std::string& name);  // whether there is one to load
  static Scene& CreateEmpty(std::string name);
  // The scene is gone at the end of the frame; look-ups skip it at once.
  static void Unload(Scene& scene);

  static Ref<Scene> Find(std::string_view name);
  static const std::vector<std::unique_ptr<Scene>>& All();  // without the persistent one
  // New objects go here. There is always one.
  static Scene& Active();
  static void SetActive(Scene& scene);

  // For objects that survive scene changes, with all below them. They are among no scene's roots.
  static void MakePersistent(SceneObject& object);
  static Scene& Persistent();

  // The first active object of that name, or at that path, in any scene; the active scene first.
  static Ref<SceneObject> FindObject(std::string_view path);
  // All components of a class in all scenes, active ones only unless said.
  template <class T>
  static std::vector<T*> GetAll(bool include_inactive = false);

  // What each frame ends with. For who makes and destroys much without any frame.
  static void RemoveDestroyed();

 private:
  friend class Engine;
  friend class Component;
  friend class SceneObject;
  static void RemoveAtFrameEnd(Object& destroyed);
  static void RemoveAll();
  static std::vector<SceneObject*> AllRoots();
};

template <class T>
std::vector<T*> Scenes::GetAll(bool include_inactive) {
  std::vector<T*> all;
  for (const SceneObject* root : AllRoots())
    for (T* found : root->GetAllBelow<T>(include_inactive)) all.push_back(found);
  return all;
}

}  // namespace engine
