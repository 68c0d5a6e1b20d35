/*
 * Keeps the tree of objects, their components and what follows from both: which scene an object is
 * in, whether it is gone and whether it is active. Adopt and LeaveParent are the two steps of a
 * move; Adopt brings the three states up to date for the whole subtree, in an order in which each
 * can rely on the one before. Callbacks may change the tree while it is walked, hence the many
 * loops by index. Copying builds a whole tree outside any scene, turns its references to the
 * copies and leaves it to Adopt to switch it on.
 */
#include "engine/core/SceneObject.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Scene.h"

#include <algorithm>

namespace engine {

SceneObject::SceneObject(std::string name) : _name(std::move(name)) {}

SceneObject::~SceneObject() {
  // Whatever is left of the tasks goes before the components that they work on.
  StopTasks();
}

void SceneObject::StopTasks(const Component* host) {
  if (_tasks.empty()) return;
  // A copy of the list, with each run held while it ends, keeps the loop valid should ending one
  // task start or drop others. Without a host all tasks are stopped, with one just those that it
  // started.
  const std::vector<std::weak_ptr<TaskRun>> tasks = _tasks;
  for (const auto& task : tasks)
    if (const auto run = task.lock(); run && (host == nullptr || run->_host == host))
      run->End(TaskRun::State::Stopped);
}

void SceneObject::HostTask(const std::shared_ptr<TaskRun>& task) {
  // Finished tasks are cleared when the list reaches a limit, not at each call. The limit then
  // becomes twice what is left, at least 16: with 40 still running the next clearing comes at 80.
  if (_tasks.size() >= _tasks_to_clear) {
    std::erase_if(_tasks, [](const auto& each) {
      const auto run = each.lock();
      return !run || run->_state != TaskRun::State::Running;
    });
    _tasks_to_clear = std::max<size_t>(16, _tasks.size() * 2);
  }
  _tasks.push_back(task);
}

SceneObject& SceneObject::Create(std::string name) {
  return Scenes::Active().Add(std::make_unique<SceneObject>(std::move(name)));
}

SceneObject& SceneObject::AddChild(std::string name) {
  auto child = std::make_unique<SceneObject>(std::move(name));
  // Adopt doesn't touch the layer, so a new child takes it over here, before any callback can look
  // at it.
  child->_layer = _layer;
  return Adopt(std::move(child));
}

// The child must have no parent at this point. It is linked first, then gets its scene, then its
// gone state, and its activity last, since that is worked out from all of these and runs callbacks
// that should see a finished tree.
SceneObject& SceneObject::Adopt(std::unique_ptr<SceneObject> child) {
  SceneObject& added = *child;
  added._parent = this;
  _children.push_back(std::move(child));
  added.MarkMoved();
  if (added.HasRect()) added.Rect().Resolve();
  added.EnterScene(_scene);
  added.UpdateGone();
  added.UpdateActivity();
  ChildrenChanged();
  return added;
}

// Needs a parent. The caller owns the result, and dropping it frees the whole subtree. Scene and
// activity keep their old values until Adopt looks again, so a move between two active parents
// doesn't switch components off and on.
std::unique_ptr<SceneObject> SceneObject::LeaveParent() {
  SceneObject& parent = *_parent;
  const auto place = std::find_if(parent._children.begin(), parent._children.end(),
                                  [this](const auto& child) { return child.get() == this; });
  std::unique_ptr<SceneObject> self = std::move(*place);
  parent._children.erase(place);
  _parent = nullptr;
  parent.ChildrenChanged();
  return self;
}

void SceneObject::EnterScene(Scene* scene) {
  // A subtree shares one scene, so nothing below can differ when this object is there already.
  if (_scene == scene) return;
  _scene = scene;
  for (const auto& child : _children) child->EnterScene(scene);
}

void SceneObject::Destroy() {
  if (_destroyed) return;
  _destroyed = true;
  // Gone comes before activity, which reads it. The object stays in its parent's list until the
  // end of the frame.
  UpdateGone();
  UpdateActivity();
  if (_parent) _parent->ChildrenChanged();
  Scenes::RemoveAtFrameEnd(*this);
}

void SceneObject::UpdateGone() {
  // An object is gone when it or anything above it was destroyed; children of a destroyed object
  // are gone without being marked destroyed themselves.
  const bool gone = _destroyed || (_parent != nullptr && _parent->_gone);
  // No change here means none below, so the walk ends early.
  if (std::exchange(_gone, gone) == gone) return;
  for (const auto& child : _children) child->UpdateGone();
}

void SceneObject::RaiseDestroyed() {
  for (const auto& component : _components)
    if (std::exchange(component->_created, false))
      Guard(component->Type().name.c_str(), [&] { component->OnDestroyed(); });
  // By index, as a callback may add children. An object's own components hear of it before those
  // below.
  for (size_t i = 0; i < _children.size(); ++i) _children[i]->RaiseDestroyed();
}

void SceneObject::SetLayerOfAll(int layer) {
  _layer = layer;
  for (SceneObject& child : Children()) child.SetLayerOfAll(layer);
}

Ref<SceneObject> SceneObject::Parent() const {
  // The root of a scene stays hidden: an object right below it has no parent to the outside. In a
  // tree outside any scene the top is an ordinary object and is returned.
  return _parent != nullptr && _parent->_parent == nullptr && _scene != nullptr ? nullptr : _parent;
}

void SceneObject::SetParent(Ref<SceneObject> parent, Keep keep) {
  SceneObject* target = parent ? parent.Get() : Scenes::Active()._root.get();
  if (target == _parent) return;
  // This and the check for a parent come before the move, so that the tree is unchanged when they
  // throw.
  if (target->IsBelow(*this)) throw std::logic_error(Path() + " can't be put below itself");
  // Read while the old parent still counts; they are set again below the new one.
  const Vec3 position = Position();
  const Quat rotation = Rotation();
  const Vec3 scale = Scale();
  if (_parent == nullptr) throw std::logic_error(_name + " stands outside any scene: give it to one first");
  target->Adopt(LeaveParent());
  if (keep == Keep::Local) return;
  SetPosition(position);
  SetRotation(rotation);
  const Vec3 above = target->Scale();
  // The local scale is the wanted one divided by the parent's: 6 below a parent of 2 gives 3. An
  // axis on which the parent has 0 can't be divided and gets 1.
  SetLocalScale({above.x != 0 ? scale.x / above.x : 1, above.y != 0 ? scale.y / above.y : 1,
                 above.z != 0 ? scale.z / above.z : 1});
}

bool SceneObject::IsBelow(const SceneObject& other) const {
  // The object counts as below itself, which also keeps SetParent from putting it into itself.
  for (const SceneObject* object = this; object != nullptr; object = object->_parent)
    if (object == &other) return true;
  return false;
}

int SceneObject::ChildCount() const {
  return static_cast<int>(std::count_if(_children.begin(), _children.end(),
                                        [](const auto& child) { return !child->_destroyed; }));
}

Ref<SceneObject> SceneObject::Child(int index) const {
  for (SceneObject& child : Children())
    if (index-- == 0) return child;
  return nullptr;
}

int SceneObject::SiblingIndex() const {
  if (_parent == nullptr) return 0;
  int index = 0;
  for (const SceneObject& sibling : _parent->Children()) {
    if (&sibling == this) break;
    ++index;
  }
  return index;
}

void SceneObject::SetSiblingIndex(int index) {
  if (_parent == nullptr || _destroyed) return;
  auto& siblings = _parent->_children;
  const auto from =
      std::find_if(siblings.begin(), siblings.end(), [this](const auto& each) { return each.get() == this; });
  std::unique_ptr<SceneObject> self = std::move(*from);
  siblings.erase(from);
  auto to = siblings.begin();
  // Destroyed siblings still take up room in the list but don't count. With A, a destroyed one and
  // B, index 1 passes the first two and lands before B. An index beyond the end puts the object
  // last.
  while (to != siblings.end() && ((*to)->_destroyed || index > 0)) {
    if (!(*to)->_destroyed) --index;
    ++to;
  }
  siblings.insert(to, std::move(self));
  _parent->ChildrenChanged();
}

Ref<SceneObject> SceneObject::Find(std::string_view path) const {
  const SceneObject* object = this;
  // Takes one name per round: "Panel/Title" looks for "Panel" first and goes on with "Title" from
  // there. An empty path gives the object itself. The first child of a name is followed without
  // trying later ones of the same name.
  while (object != nullptr && !path.empty()) {
    const size_t slash = std::min(path.find('/'), path.size());
    const std::string_view name = path.substr(0, slash);
    // After the last name there is no slash to remove, so the length is capped at what is left.
    path.remove_prefix(std::min(slash + 1, path.size()));
    if (name == ".") continue;
    if (name == "..") {
      object = object->_parent;
      continue;
    }
    const SceneObject* found = nullptr;
    for (const SceneObject& child : object->Children())
      if (child._name == name) {
        found = &child;
        break;
      }
    object = found;
  }
  return const_cast<SceneObject*>(object);
}

std::string SceneObject::Path() const {
  const Ref<SceneObject> parent = Parent();
  return parent ? parent->Path() + "/" + _name : _name;
}

void SceneObject::SetActive(bool active) {
  // This is the object's own switch. Whether it is active in the scene also depends on those above
  // it, which UpdateActivity works out.
  if (_active == active) return;
  _active = active;
  UpdateActivity();
  if (_parent) _parent->ChildrenChanged();
}

void SceneObject::UpdateActivity() {
  const bool active =
      _active && !_gone && _scene != nullptr && (_parent == nullptr || _parent->_active_in_scene);
  // Those below depend on this value, so when it stays they stay too.
  if (active == _active_in_scene) return;
  _active_in_scene = active;
  // Tasks stop before the components are switched off.
  if (!active) StopTasks();
  // Callbacks may change the tree and switch objects: each step looks again, and no child is passed over.
  for (size_t i = 0; i < _components.size() && _active_in_scene == active; ++i)
    if (!_components[i]->_destroyed) _components[i]->UpdateActivity();
  // Plain pointers, so a callback must not free children before the frame ends. One that was moved
  // away meanwhile is simply checked against its new parent. The loop ends when a callback has
  // switched this object back, as that nested call has then dealt with the children.
  std::vector<SceneObject*> children(_children.size());
  std::ranges::transform(_children, children.begin(), &std::unique_ptr<SceneObject>::get);
  for (size_t i = 0; i < children.size() && _active_in_scene == active; ++i) children[i]->UpdateActivity();
}

void SceneObject::RectChanged() {
  // The children's rectangles follow first, so that this object's components find them up to date.
  for (const auto& child : _children)
    if (child->HasRect()) child->Rect().Resolve();
  for (size_t i = 0; i < _components.size(); ++i)
    if (_components[i]->Type().has_rect_changed && !_components[i]->_destroyed)
      Guard(_components[i]->Type().name.c_str(), [&] { _components[i]->OnRectChanged(); });
  if (_parent) _parent->ChildrenChanged();
}

void SceneObject::ChildrenChanged() {
  // By index, since a callback may add components. The type's flag spares the call for classes
  // that don't care.
  for (size_t i = 0; i < _components.size(); ++i)
    if (_components[i]->Type().has_children_changed && !_components[i]->_destroyed)
      Guard(_components[i]->Type().name.c_str(), [&] { _components[i]->OnChildrenChanged(); });
}

Component& SceneObject::Add(const ComponentType& type) {
  if (type.create == nullptr) throw std::logic_error(type.name + " is no component that can be added");
  std::unique_ptr<Component> component = type.create();
  // Owner and type are set, and the component is in the list, before OnAdded runs, so that it can
  // use them.
  component->_owner = this;
  component->_type = &type;
  Component& added = *_components.emplace_back(std::move(component));
  Guard(type.name.c_str(), [&] { added.OnAdded(); });
  // On an inactive object the component waits until the object's own UpdateActivity reaches it.
  if (_active_in_scene) added.UpdateActivity();
  return added;
}

bool SceneObject::Call(std::string_view operation, const std::string& argument) {
  // The first component that accepts the operation ends the search; later ones don't hear of it.
  for (size_t i = 0; i < _components.size(); ++i)
    if (!_components[i]->_destroyed && _components[i]->Call(operation, argument)) return true;
  return false;
}

std::pair<Component*, void*> SceneObject::FindComponent(SeeComponent* see) const {
  for (const auto& component : _components)
    if (!component->IsDestroyed())
      if (void* seen = see(component.get())) return {component.get(), seen};
  return {};
}

void* SceneObject::FindAbove(SeeComponent* see) const {
  // Starts with the object itself and pays no heed to activity.
  for (const SceneObject* object = this; object != nullptr; object = object->_parent)
    if (void* seen = object->FindComponent(see).second) return seen;
  return nullptr;
}

void* SceneObject::FindBelow(SeeComponent* see, bool include_inactive) const {
  // Nothing below an inactive object is active, so the whole branch can be left out.
  if (!include_inactive && !_active_in_scene) return nullptr;
  // Depth first: the object itself, then each child with all below it before the next child.
  if (void* seen = FindComponent(see).second) return seen;
  for (const SceneObject& child : Children())
    if (void* seen = child.FindBelow(see, include_inactive)) return seen;
  return nullptr;
}

void SceneObject::Collect(SeeComponent* see, std::vector<void*>& found) const {
  for (const auto& component : _components)
    if (void* seen = component->IsDestroyed() ? nullptr : see(component.get())) found.push_back(seen);
}

void SceneObject::CollectBelow(SeeComponent* see, bool include_inactive, std::vector<void*>& found) const {
  if (!include_inactive && !_active_in_scene) return;
  Collect(see, found);
  for (const SceneObject& child : Children()) child.CollectBelow(see, include_inactive, found);
}

SceneObject& SceneObject::Copy(Ref<SceneObject> parent) const {
  std::unique_ptr<SceneObject> copy = Copying::CopyTree(*this);
  // Named before it is adopted, so that callbacks see "Lamp(Clone)" for a copy of "Lamp". Until
  // then the copy has no scene and is inactive.
  copy->_name += "(Clone)";
  SceneObject& target = parent ? *parent : *Scenes::Active()._root;
  return target.Adopt(std::move(copy));
}

// ---- Copies and component classes -------------------------------------------------------------

std::unique_ptr<SceneObject> Copying::CopyTree(const SceneObject& source) {
  // First the whole tree, then the references, so that they can point anywhere in it.
  std::vector<std::pair<const Component*, Component*>> to_tell;
  // Each source object notes its copy in a field of its own, which is what Remap works from. There
  // is one such field per object, so two copies of one source can't be made at the same time.
  std::unique_ptr<SceneObject> copy = CopyObject(source, to_tell);
  Remap(source);
  // The notes go before the callbacks run, so that OnCopied may start another copy of the same
  // objects.
  ForgetCopies(source);
  for (const auto& [from, to] : to_tell)
    Guard(to->Type().name.c_str(), [&, from = from, to = to] { to->OnCopied(*from); });
  return copy;
}

std::unique_ptr<SceneObject> Copying::CopyObject(
    const SceneObject& from, std::vector<std::pair<const Component*, Component*>>& to_tell) {
  // Source and copy are walked side by side. The copy is linked by hand and not by Adopt, so that
  // no change callbacks run on a half-made tree.
  auto to = std::make_unique<SceneObject>(from._name);
  to->CopyPlace(from);
  to->_layer = from._layer;
  to->_active = from._active;
  from._copy = to.get();
  to->_components.reserve(from._components.size());
  for (const auto& component : from._components) {
    // A destroyed component gets no copy and its note stays null, which Remap checks for.
    if (component->IsDestroyed()) continue;
    // OnAdded isn't called for a copied component; classes that have to react to being copied are
    // told by OnCopied once the tree is complete.
    std::unique_ptr<Component> copied = component->_type->create();
    copied->_owner = to.get();
    copied->_type = component->_type;
    copied->_enabled = component->_enabled;
    component->_type->Copy(*component, *copied);
    component->_copy = copied.get();
    if (component->_type->has_copied) to_tell.emplace_back(component.get(), copied.get());
    to->_components.push_back(std::move(copied));
  }
  to->_children.reserve(from._children.size());
  for (const SceneObject& child : from.Children()) {
    std::unique_ptr<SceneObject> copied = CopyObject(child, to_tell);
    copied->_parent = to.get();
    to->_children.push_back(std::move(copied));
  }
  return to;
}

void Copying::Remap(const SceneObject& source) {
  // Walks the source to find the notes, but it is the copy's references that are changed.
  for (const auto& component : source._components)
    if (component->_copy != nullptr) component->_type->Remap(static_cast<Component&>(*component->_copy));
  for (const SceneObject& child : source.Children()) Remap(child);
}

void Copying::ForgetCopies(const SceneObject& source) {
  // Has to reach whatever CopyObject marked, or a later Remap would find a note that leads to an
  // old copy.
  source._copy = nullptr;
  for (const auto& component : source._components) component->_copy = nullptr;
  for (const SceneObject& child : source.Children()) ForgetCopies(child);
}

}  // namespace engine
