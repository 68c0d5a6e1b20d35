// The tree that everything in a scene is made of.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Transform.h"
#include "engine/core/UiRect.h"

#include <boost/container/small_vector.hpp>

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

class Scene;

enum class Keep { Local, World };
// A component as the class that someone asks for; none when it isn't one. Searches are compiled once for all
// classes, with one of these for each.
using SeeComponent = void*(Component* component);
template <class T>
void* SeeAs(Component* component) {
  return dynamic_cast<T*>(component);
}
// Most objects have few: they stand inside the object.
using ComponentList = boost::container::small_vector<std::unique_ptr<Component>, 3>;

// A named object with a place, a layer, children and components. Destroying is deferred: until the end of the
// frame whatever holds the object can go on using it, but no search, layout, picture or ray finds it.
class SceneObject final : public Object, public Transform {
 public:
  // An object outside any scene: it takes part in nothing until it gets a parent or a scene.
  explicit SceneObject(std::string name);
  ~SceneObject() override;

  // A new object in the active scene.
  static SceneObject& Create(std::string name);
  // A new last child on its parent's layer.
  SceneObject& AddChild(std::string name);
  // The same with an object that stands outside any scene.
  SceneObject& AddChild(std::unique_ptr<SceneObject> child) { return Adopt(std::move(child)); }
  // A copy below `parent`, or in the active scene, named "<name>(Clone)" and at the same local place.
  // References inside the copied tree point into the copy, others stay; listeners are not copied.
  SceneObject& Copy(Ref<SceneObject> parent = {}) const;
  void Destroy();

  const std::string& Name() const { return _name; }
  void SetName(std::string name) { _name = std::move(name); }
  int Layer() const { return _layer; }
  void SetLayer(int layer) { _layer = layer; }
  void SetLayerOfAll(int layer);

  Ref<SceneObject> Parent() const;
  // None: to the top of the active scene.
  void SetParent(Ref<SceneObject> parent, Keep keep = Keep::Local);
  bool IsBelow(const SceneObject& other) const;  // or the same
  int ChildCount() const;
  Ref<SceneObject> Child(int index) const;
  // All children; those added or destroyed during the loop do no harm.
  class ChildRange Children() const;
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void MoveToFront() { SetSiblingIndex(1 << 30); }  // the last sibling is drawn last
  void MoveToBack() { SetSiblingIndex(0); }

  // "A/B/C": one direct child a segment, the first of equal names, inactive ones included. ".." is the
  // parent, "." and "" the object itself.
  Ref<SceneObject> Find(std::string_view path) const;
  std::string Path() const;  // from the top of the scene, for messages

  bool IsActiveSelf() const { return _active; }
  bool IsActive() const { return _active_in_scene; }  // itself and all above
  void SetActive(bool active);

  template <class T>
  T& Add();
  Component& Add(const ComponentType& type);
  // The first component of a class, derived classes included. Classes that are no components (interfaces)
  // come as a plain pointer.
  template <class T>
  auto Get() const;
  template <class T>
  T& GetOrAdd();
  template <class T>
  std::vector<T*> GetAll() const;
  // On the object itself, or the nearest above that has one, active or not.
  template <class T>
  auto GetAbove() const;
  // The object itself and all below, parents first.
  template <class T>
  std::vector<T*> GetAllBelow(bool include_inactive = false) const;
  template <class T>
  auto GetBelow(bool include_inactive = false) const;
  // The first that can be seen so, and how it is seen.
  std::pair<Component*, void*> FindComponent(SeeComponent* see) const;
  static void DestroyComponent(Component& component) { component.Destroy(); }
  // Calls the operation on the first component that has it.
  bool Call(std::string_view operation, const std::string& argument = "");
  const ComponentList& Components() const { return _components; }

  // None while the object is outside any scene.
  Scene* GetScene() const { return _scene; }

 private:
  friend class Scene;
  friend class Scenes;
  friend class Component;
  friend class ChildRange;
  friend class Transform;
  friend class UiRect;
  friend class TaskRun;
  friend class Copying;
  friend class Template;

  template <class T>
  using Found = std::conditional_t<std::derived_from<T, Object>, Ref<T>, T*>;
  template <class T>
  T* FindComponent() const {
    return static_cast<T*>(FindComponent(&SeeAs<T>).second);
  }
  void* FindAbove(SeeComponent* see) const;
  void* FindBelow(SeeComponent* see, bool include_inactive) const;
  void Collect(SeeComponent* see, std::vector<void*>& found) const;
  void CollectBelow(SeeComponent* see, bool include_inactive, std::vector<void*>& found) const;
  template <class T>
  static std::vector<T*> Seen(const std::vector<void*>& found);

  SceneObject& Adopt(std::unique_ptr<SceneObject> child);
  std::unique_ptr<SceneObject> LeaveParent();
  void EnterScene(Scene* scene);
  void UpdateActivity();
  void UpdateGone();
  void HostTask(const std::shared_ptr<TaskRun>& task);
  void StopTasks(const Component* host = nullptr);
  void RaiseDestroyed();
  void RectChanged();
  void ChildrenChanged();

  std::string _name;
  SceneObject* _parent = nullptr;  // for the objects at the top: the scene's root
  Scene* _scene = nullptr;
  std::vector<std::unique_ptr<SceneObject>> _children;
  ComponentList _components;
  std::vector<std::weak_ptr<TaskRun>> _tasks;  // some may have ended
  size_t _tasks_to_clear = 16;                 // when there are so many, ended ones are dropped
  int _layer = 0;
  bool _active = true;
  bool _active_in_scene = false;
  bool _gone = false;  // it or something above is destroyed
};

class ChildRange {
 public:
  explicit ChildRange(const SceneObject& parent) : _parent(parent) {}
  class Iterator {
   public:
    Iterator(const SceneObject& parent, size_t index) : _parent(parent), _index(index) { SkipDestroyed(); }
    SceneObject& operator*() const { return *_parent._children[_index]; }
    Iterator& operator++() {
      ++_index;
      SkipDestroyed();
      return *this;
    }
    bool operator!=(std::nullptr_t) const { return _index < _parent._children.size(); }

   private:
    void SkipDestroyed() {
      while (_index < _parent._children.size() && _parent._children[_index]->IsDestroyed()) ++_index;
    }
    const SceneObject& _parent;
    size_t _index;
  };
  Iterator begin() const { return {_parent, 0}; }
  std::nullptr_t end() const { return nullptr; }

 private:
  const SceneObject& _parent;
};

inline ChildRange SceneObject::Children() const {
  return ChildRange(*this);
}

// ---- Details --------------------------------------------------------------------------------

const ComponentType& TypeOfComponent(const std::type_info& type);

template <class T>
T& SceneObject::Add() {
  static const ComponentType& type = TypeOfComponent(typeid(T));
  return static_cast<T&>(Add(type));
}

template <class T>
auto SceneObject::Get() const {
  return Found<T>(FindComponent<T>());
}

template <class T>
T& SceneObject::GetOrAdd() {
  T* found = FindComponent<T>();
  return found ? *found : Add<T>();
}

template <class T>
std::vector<T*> SceneObject::Seen(const std::vector<void*>& found) {
  std::vector<T*> seen(found.size());
  for (size_t i = 0; i < found.size(); ++i) seen[i] = static_cast<T*>(found[i]);
  return seen;
}

template <class T>
std::vector<T*> SceneObject::GetAll() const {
  std::vector<void*> found;
  Collect(&SeeAs<T>, found);
  return Seen<T>(found);
}

template <class T>
auto SceneObject::GetAbove() const {
  return Found<T>(static_cast<T*>(FindAbove(&SeeAs<T>)));
}

template <class T>
std::vector<T*> SceneObject::GetAllBelow(bool include_inactive) const {
  std::vector<void*> found;
  CollectBelow(&SeeAs<T>, include_inactive, found);
  return Seen<T>(found);
}

template <class T>
auto SceneObject::GetBelow(bool include_inactive) const {
  return Found<T>(static_cast<T*>(FindBelow(&SeeAs<T>, include_inactive)));
}

template <class T>
auto Component::Get() const {
  return _owner->Get<T>();
}

inline Ref<SceneObject> Component::Find(std::string_view path) const {
  return _owner->Find(path);
}

template <class T>
TaskHandleOf<T> Component::StartTask(TaskOf<T> task) {
  const auto coroutine = std::exchange(task._coroutine, {});
  return TaskHandleOf<T>(
      StartRun(coroutine, coroutine.promise(), [coroutine]() -> std::shared_ptr<const void> {
        return std::make_shared<const T>(coroutine.promise().TakeValue());
      }));
}

}  // namespace engine
