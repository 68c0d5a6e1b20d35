// Animations, materials and constraints of models.
#pragma once

#include "engine/anim/Constraints.h"
#include "engine/graphics/ModelRenderer.h"
#include "src/core/Common.h"

// Without an object, or without the component that is asked for, nothing happens.
namespace tovrik::Util {

// Two materials count as the same when their names are, but for what copying adds. Functions named "Shared"
// change the materials that a renderer shares with others, the rest its own copies.
using MaterialPtr = std::shared_ptr<Material>;
using Materials = ModelRenderer::Materials;

std::string GetOriginName(std::string name);  // without " (Instance)" and "(Clone)"
int GetMaterialIndex(const Materials& materials, const MaterialPtr& material);  // -1: it isn't there
bool IsMaterialInclude(const Materials& materials, const MaterialPtr& material);

// One more for every renderer below; what has it already gets it again only if `is_multi_add`.
void AddMaterial_AllChildren(Ref<SceneObject> obj, const MaterialPtr& material, bool is_multi_add = false);
// The first of those that are the same. `is_material_destory`: gives back the caller's own share too.
void RemoveMaterial(Ref<ModelRenderer> renderer, MaterialPtr& material, bool is_material_destory);
void RemoveMaterial_AllChildren(Ref<SceneObject> obj, MaterialPtr& material, bool is_material_destory);

// ---- No screen calls these ----
// Makes the object follow the parent, and nothing else any more.
Ref<ParentConstraint> CreateOrSetParentConstraint(Ref<SceneObject> obj, Ref<SceneObject> parent,
                                                  Vec3 position_offset, Quat rotation_offset,
                                                  AxisFlags position_axes = {}, AxisFlags rotation_axes = {});
void SetParentConstraint(ParentConstraint& constraint, Ref<SceneObject> parent, Vec3 position_offset,
                         Quat rotation_offset, AxisFlags position_axes, AxisFlags rotation_axes);

void SetAnimTrigger(Ref<SceneObject> obj, const std::string& trigger);
// A state that is playing goes on, unless it is to be replayed.
void PlayAnim(Ref<SceneObject> obj, const std::string& state, bool is_replay = false, float speed = 1);
void PlayAnim_fromObjPath(Ref<SceneObject> obj, std::string_view path, const std::string& state,
                          bool is_replay = false, float speed = 1);
// Jumps to the state's end.
void PlayAnimForce(Ref<SceneObject> obj, const std::string& state);
// The time counts in lengths of the state.
void PlayAnimFromSpecifiedTime(Ref<SceneObject> obj, const std::string& state, float time = 0,
                               float speed = 1);
void EnableAnim(Ref<SceneObject> obj, bool is_enable);
// Also without an animator.
bool IsEndAnim(Ref<SceneObject> obj);
bool IsMaterialInclude_AllChildren(Ref<SceneObject> obj, const MaterialPtr& material);
// The first, shared one of the object's own renderer.
void SetMaterial(Ref<SceneObject> obj, const MaterialPtr& material, bool is_equal = false);
// Of every active renderer below.
void SetMaterial_Chaild(Ref<SceneObject> obj, const MaterialPtr& material);
// Everywhere where a material of that name is. `is_exclusion_instance_name`: what copying adds doesn't count.
void SetSharedMaterial(Ref<ModelRenderer> renderer, const std::string& name, const MaterialPtr& new_material,
                       bool is_exclusion_instance_name = false);
void SetSharedMaterial_ChildAll(Ref<SceneObject> obj, const std::string& name,
                                const MaterialPtr& new_material, bool is_exclusion_instance_name = false);
void SetMaterial(Ref<ModelRenderer> renderer, const std::string& name, const MaterialPtr& new_material,
                 bool is_exclusion_instance_name = false);
void SetMaterialReplace_ChildAll(Ref<SceneObject> obj, const std::string& name,
                                 const MaterialPtr& new_material, bool is_exclusion_instance_name = false);
// One of each name.
Materials GetFindSharedMaterilList_ContainsShaderName(Ref<SceneObject> obj, std::string_view word);
Materials GetFindMaterilList_ContainsShaderName(Ref<SceneObject> obj, std::string_view word);
Ref<SceneObject> GetParentConstraintTarget(Ref<SceneObject> obj, int index = 0);
Ref<SceneObject> GetParentConstraintTarget(Ref<ParentConstraint> constraint, int index = 0);
Ref<SceneObject> GetRotationConstraintTarget(Ref<RotationConstraint> constraint, int index = 0);
bool IsUseParentConstraint(Ref<ParentConstraint> constraint);

}  // namespace tovrik::Util
