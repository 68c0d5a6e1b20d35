/*
 * Plays animations, exchanges the materials of renderers, and ties objects to others with
 * constraints. A missing object, animator, renderer or constraint is mostly passed over quietly,
 * so callers needn't check first. Material changes work on a copy of a renderer's list, taken from
 * SharedMaterials or OwnMaterials, and take effect with SetMaterials. Materials are mostly
 * recognised by name, with the endings that GetOriginName removes left out.
 */
#include "src/core/util/UtilModel.h"

#include "engine/anim/Animator.h"
#include "src/core/VekDbg.h"
#include "src/core/util/UtilObject.h"

namespace tovrik::Util {

// ---- Animations ----

namespace {

Ref<Animator> AnimatorOf(Ref<SceneObject> obj) {
  return obj ? obj->Get<Animator>() : nullptr;
}

// For the functions that start a state: the animator may have been switched off by EnableAnim, so
// it is switched on before it gets its order.
Ref<Animator> SwitchedOn(Ref<SceneObject> obj) {
  const Ref<Animator> animator = AnimatorOf(obj);
  if (animator) animator->SetEnabled(true);
  return animator;
}

}  // namespace

void SetAnimTrigger(Ref<SceneObject> obj, const std::string& trigger) {
  if (const Ref<Animator> animator = AnimatorOf(obj)) animator->SetTrigger(trigger);
}

void PlayAnim(Ref<SceneObject> obj, const std::string& state, bool is_replay, float speed) {
  const Ref<Animator> animator = SwitchedOn(obj);
  if (!animator) return;
  // The speed applies even when the state is already playing and is_replay is false, in which case
  // the state itself isn't started again.
  animator->SetSpeed(speed);
  if (is_replay)
    animator->Play(state);
  else
    animator->PlayUnlessPlaying(state);
}

void PlayAnim_fromObjPath(Ref<SceneObject> obj, std::string_view path, const std::string& state,
                          bool is_replay, float speed) {
  PlayAnim(GetFindGameObj(obj, path), state, is_replay, speed);
}

void PlayAnimForce(Ref<SceneObject> obj, const std::string& state) {
  // The last argument is the place to start from, as in PlayAnimFromSpecifiedTime. The speed stays
  // as it was set before.
  if (const Ref<Animator> animator = SwitchedOn(obj)) animator->Play(state, 0, 1);
}

void PlayAnimFromSpecifiedTime(Ref<SceneObject> obj, const std::string& state, float time, float speed) {
  const Ref<Animator> animator = SwitchedOn(obj);
  if (!animator) return;
  animator->SetSpeed(speed);
  animator->Play(state, 0, time);
}

void EnableAnim(Ref<SceneObject> obj, bool is_enable) {
  if (const Ref<Animator> animator = AnimatorOf(obj)) animator->SetEnabled(is_enable);
}

bool IsEndAnim(Ref<SceneObject> obj) {
  const Ref<Animator> animator = AnimatorOf(obj);
  // Without an animator there is nothing to wait for, so the animation counts as ended.
  return !animator || animator->NormalisedTime() >= 1;
}

// ---- Materials ----

namespace {

// No object gives an empty list, so the loops over it simply do nothing.
std::vector<ModelRenderer*> RenderersBelow(Ref<SceneObject> obj, bool include_inactive = true) {
  return obj ? obj->GetAllBelow<ModelRenderer>(include_inactive) : std::vector<ModelRenderer*>();
}

void EraseAll(std::string& text, std::string_view word) {
  // Searches on from the place of the cut, so repeats that stand side by side all go. The word
  // must not be empty: it would be found at the same place forever.
  for (size_t at = 0; (at = text.find(word, at)) != text.npos;) text.erase(at, word.size());
}

void SetFirstMaterial(ModelRenderer& renderer, const MaterialPtr& material) {
  Materials materials = renderer.SharedMaterials();
  // An empty list has no front to write to, so it gets one slot first. Other slots keep their
  // materials.
  if (materials.empty()) materials.emplace_back();
  materials.front() = material;
  renderer.SetMaterials(std::move(materials));
}

// The caller chooses the list to work on, shared or own. Every slot with the name is replaced,
// empty slots stay, and the order of the slots is kept. The new list is set only when something
// matched.
void ReplaceByName(ModelRenderer& renderer, Materials materials, const std::string& name,
                   const MaterialPtr& new_material, bool is_exclusion_instance_name) {
  const auto compared = [&](const std::string& full) {
    // Both sides are shortened the same way, so "Skin (Instance)" and "Skin" match in either role.
    // With false the full names must be equal.
    return is_exclusion_instance_name ? GetOriginName(full) : full;
  };
  bool is_changed = false;
  for (MaterialPtr& material : materials) {
    if (!material || compared(material->Name()) != compared(name)) continue;
    material = new_material;
    is_changed = true;
  }
  if (is_changed) renderer.SetMaterials(std::move(materials));
}

void CollectByShader(Materials& found, const Materials& materials, std::string_view word) {
  for (const MaterialPtr& material : materials) {
    if (!material || !material->GetShader() || material->GetShader()->Name().find(word) == std::string::npos)
      continue;
    // Compares full names, so of several materials with one name the first stays. The list is
    // carried on from renderer to renderer, which keeps names single across the whole object.
    const bool is_known = std::any_of(found.begin(), found.end(), [&](const MaterialPtr& known) {
      return known->Name() == material->Name();
    });
    if (!is_known) found.push_back(material);
  }
}

}  // namespace

std::string GetOriginName(std::string name) {
  // The first word includes its leading space, the second has none: "Body(Clone) (Instance)"
  // becomes "Body".
  EraseAll(name, " (Instance)");
  EraseAll(name, "(Clone)");
  return name;
}

// Goes by name and not by pointer, so an instance is found by its original. Empty slots are
// skipped but counted: in "A", empty, "B (Instance)" the material "B" has index 2.
int GetMaterialIndex(const Materials& materials, const MaterialPtr& material) {
  if (!material) return -1;
  const std::string name = GetOriginName(material->Name());
  for (size_t i = 0; i < materials.size(); ++i)
    if (materials[i] && GetOriginName(materials[i]->Name()) == name) return static_cast<int>(i);
  return -1;
}

bool IsMaterialInclude(const Materials& materials, const MaterialPtr& material) {
  return GetMaterialIndex(materials, material) >= 0;
}

bool IsMaterialInclude_AllChildren(Ref<SceneObject> obj, const MaterialPtr& material) {
  const auto renderers = RenderersBelow(obj);
  return std::any_of(renderers.begin(), renderers.end(), [&](const ModelRenderer* renderer) {
    return IsMaterialInclude(renderer->SharedMaterials(), material);
  });
}

void SetMaterial(Ref<SceneObject> obj, const MaterialPtr& material, bool is_equal) {
  const Ref<ModelRenderer> renderer = obj ? obj->Get<ModelRenderer>() : nullptr;
  if (!renderer) return;
  const Materials& materials = renderer->SharedMaterials();
  // Here the very same material is meant, not one of the same name; only the first slot is looked
  // at.
  if (is_equal && !materials.empty() && materials.front() == material) return;
  SetFirstMaterial(*renderer, material);
}

void SetMaterial_Chaild(Ref<SceneObject> obj, const MaterialPtr& material) {
  // Passes false and so leaves inactive renderers as they are, unlike the other functions here
  // that go through the children.
  for (ModelRenderer* renderer : RenderersBelow(obj, false)) SetFirstMaterial(*renderer, material);
}

void AddMaterial_AllChildren(Ref<SceneObject> obj, const MaterialPtr& material, bool is_multi_add) {
  if (!material) return;
  for (ModelRenderer* renderer : RenderersBelow(obj)) {
    // Looks at the shared list first, so OwnMaterials is asked only of a renderer that gets the
    // addition. With is_multi_add the same material can stand in the list several times.
    if (!is_multi_add && IsMaterialInclude(renderer->SharedMaterials(), material)) continue;
    Materials materials = renderer->OwnMaterials();
    materials.push_back(material);
    renderer->SetMaterials(std::move(materials));
  }
}

void RemoveMaterial(Ref<ModelRenderer> renderer, MaterialPtr& material, bool is_material_destory) {
  // The index comes from the shared list and is used on the own one, which relies on both having
  // the same order. Only the first match goes, and later slots move up by one.
  const int index = renderer ? GetMaterialIndex(renderer->SharedMaterials(), material) : -1;
  if (index < 0) return;
  Materials materials = renderer->OwnMaterials();
  materials.erase(materials.begin() + index);
  renderer->SetMaterials(std::move(materials));
  // Clears the caller's pointer, and only if the material was found on this renderer.
  if (is_material_destory) material = nullptr;
}

void RemoveMaterial_AllChildren(Ref<SceneObject> obj, MaterialPtr& material, bool is_material_destory) {
  // Passes false because the material is still needed to search the remaining renderers. It is
  // cleared after the loop, whether or not one of them had it.
  for (ModelRenderer* renderer : RenderersBelow(obj)) RemoveMaterial(renderer, material, false);
  if (is_material_destory) material = nullptr;
}

void SetSharedMaterial(Ref<ModelRenderer> renderer, const std::string& name, const MaterialPtr& new_material,
                       bool is_exclusion_instance_name) {
  // Differs from SetMaterial with a name only in the list it starts from: the shared one here, the
  // own one there.
  if (renderer)
    ReplaceByName(*renderer, renderer->SharedMaterials(), name, new_material, is_exclusion_instance_name);
}

void SetSharedMaterial_ChildAll(Ref<SceneObject> obj, const std::string& name,
                                const MaterialPtr& new_material, bool is_exclusion_instance_name) {
  for (ModelRenderer* renderer : RenderersBelow(obj))
    SetSharedMaterial(renderer, name, new_material, is_exclusion_instance_name);
}

void SetMaterial(Ref<ModelRenderer> renderer, const std::string& name, const MaterialPtr& new_material,
                 bool is_exclusion_instance_name) {
  if (renderer)
    ReplaceByName(*renderer, renderer->OwnMaterials(), name, new_material, is_exclusion_instance_name);
}

void SetMaterialReplace_ChildAll(Ref<SceneObject> obj, const std::string& name,
                                 const MaterialPtr& new_material, bool is_exclusion_instance_name) {
  for (ModelRenderer* renderer : RenderersBelow(obj))
    SetMaterial(renderer, name, new_material, is_exclusion_instance_name);
}

Materials GetFindSharedMaterilList_ContainsShaderName(Ref<SceneObject> obj, std::string_view word) {
  // One list for all renderers, so that CollectByShader can leave out names it already met on an
  // earlier one.
  Materials found;
  for (const ModelRenderer* renderer : RenderersBelow(obj))
    CollectByShader(found, renderer->SharedMaterials(), word);
  return found;
}

Materials GetFindMaterilList_ContainsShaderName(Ref<SceneObject> obj, std::string_view word) {
  Materials found;
  for (ModelRenderer* renderer : RenderersBelow(obj)) CollectByShader(found, renderer->OwnMaterials(), word);
  return found;
}

// ---- Constraints ----

Ref<SceneObject> GetParentConstraintTarget(Ref<SceneObject> obj, int index) {
  return obj ? GetParentConstraintTarget(obj->Get<ParentConstraint>(), index) : nullptr;
}

Ref<SceneObject> GetParentConstraintTarget(Ref<ParentConstraint> constraint, int index) {
  // Only a missing constraint is caught here; the index is handed on unchecked.
  return constraint ? constraint->Source(index).object : nullptr;
}

Ref<SceneObject> GetRotationConstraintTarget(Ref<RotationConstraint> constraint, int index) {
  return constraint ? constraint->Source(index).object : nullptr;
}

// In use means that the source at the default index has an object. Whether the constraint is
// switched on isn't asked.
bool IsUseParentConstraint(Ref<ParentConstraint> constraint) {
  return static_cast<bool>(GetParentConstraintTarget(constraint));
}

Ref<ParentConstraint> CreateOrSetParentConstraint(Ref<SceneObject> obj, Ref<SceneObject> parent,
                                                  Vec3 position_offset, Quat rotation_offset,
                                                  AxisFlags position_axes, AxisFlags rotation_axes) {
  if (!obj) {
    VekDbg::LogError("SetParentConstraint obj NULL");
    return nullptr;
  }
  // A second call changes the constraint that is there instead of adding another, so an object can
  // be given a new parent this way.
  ParentConstraint& constraint = obj->GetOrAdd<ParentConstraint>();
  SetParentConstraint(constraint, parent, position_offset, rotation_offset, position_axes, rotation_axes);
  return constraint;
}

void SetParentConstraint(ParentConstraint& constraint, Ref<SceneObject> parent, Vec3 position_offset,
                         Quat rotation_offset, AxisFlags position_axes, AxisFlags rotation_axes) {
  // The constraint takes angles, so the rotation is converted once and serves as both the offset
  // and the rest pose.
  const Vec3 angles = ToEuler(rotation_offset);
  constraint.SetEnabled(true);
  constraint.SetLocked(false);
  // The offset lists get one entry each, for the single source that is added at the end.
  constraint.SetRotationOffsets({angles});
  constraint.SetTranslationOffsets({position_offset});
  constraint.SetTranslationAxes(position_axes);
  constraint.SetRotationAxes(rotation_axes);
  constraint.SetRotationAtRest(angles);
  constraint.SetTranslationAtRest(position_offset);
  constraint.SetFollowing(true);
  while (constraint.SourceCount() > 0) constraint.RemoveSource(0);
  // The old sources have been removed before, so the parent is the only one and stands at index 0,
  // matching the single offsets above.
  constraint.AddSource({parent, 1});
}

}  // namespace tovrik::Util
