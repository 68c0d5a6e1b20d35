/*
 * Lets the user place a diorama on a surface seen by the camera. SetData connects the controls,
 * notes the starting scale and height and begins loading the preset. Until the diorama is put,
 * UpdateFrame casts a ray each frame and moves _ar_obj_parent to the hit; putting it stops this
 * and the plane detection, and releasing it resumes both. Height and scale are set on other
 * objects, so the ray doesn't overwrite them.
 */
#include "src/debug/scenes/AR_ObjPutPlaceSearchManager.h"

#include "engine/core/ComponentType.h"
#include "engine/graphics/CameraEffect.h"
#include "engine/graphics/Renderer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "platform/Storage.h"
#include "src/core/VekPath.h"
#include "src/ui/UtilBinding.h"

#include <cstdio>

namespace tovrik {

// Documents know the one for figures by the class's name.
static const bool IS_REGISTERED =
    RegisterComponent<AR_ObjPutPlaceSearchManager>("AR_DioramaPutPlaceSearchManager");

void AR_ObjPutPlaceSearchManager::SetData() {
  Util::SetButtonAct(_obj_put_button, [this] { OnObjePutButton(); });
  Util::SetButtonAct(_obj_put_release_button, [this] { OnObjePutReleaseButton(); });
  Util::SetButtonAct(_session_reset_button, [this] { _session->Reset(); });
  Util::SetButtonAct(_obj_scale_button, [this] { ChangeScale(); });
  Util::SetButtonAct(_diorama_display_change_button, [this] { ChangeDioramaDisplay(); });
  _obj_height_slider->Changed().Set([this](float value) { SetHeight(value); });
  // Taken from x, while ChangeScale compares z with it, so the object needs the same scale on both
  // axes from the start.
  _default_obj_scale = _ar_plane_manager->Owner().LocalScale().x;
  // Has to be read before SetHeight runs below, or the slider's offset would become part of the
  // base height.
  _ar_obj_default_pos_y = _ar_obj_group->LocalPosition().y;
  _obj_scale_text->SetText("スケール：中");
  SetHeight(_obj_height_slider->Value());
  SetFound(false);
  SetPut(false);
  // Loading goes on in the background; the search for a place doesn't wait for it.
  StartTask(LoadDioramaData());
}

void AR_ObjPutPlaceSearchManager::OnDestroyed() {
  // There is none when the preset couldn't be read or its loading hasn't finished.
  if (_diorama) _diorama->UnloadAll();
}

// ---- The diorama ------------------------------------------------------------------------------

ZRDiorama::ModelPtr AR_ObjPutPlaceSearchManager::LoadZRDioramaModel(const std::string& path) {
  const auto text = platform::Storage::ReadFile(path);
  // A file that is absent and one that is empty both give null, and LoadDioramaData then leaves
  // the place without a diorama.
  return text && !text->empty() ? ZRDiorama::MODEL::CreateLoad_fromJsonStr(*text) : nullptr;
}

Ref<DepthOfField> AR_ObjPutPlaceSearchManager::GetDepthOfField_Diorama() const {
  return _raycast_manager->_camera->Get<DepthOfField>();
}

Task AR_ObjPutPlaceSearchManager::LoadDioramaData() {
  const auto model =
      LoadZRDioramaModel(VekPath::GetInstallDataPath("diorama_preset/test2_kouya/preset00.json"));
  if (!model) co_return;
  _diorama = co_await ZRDiorama::toZRDiorama_Coroutine(model, Ref<Component>(this),
                                                       {.base = _ar_obj_group,
                                                        .is_use_check = true,
                                                        .is_camera_apply = true,
                                                        .depth_of_field = GetDepthOfField_Diorama()});
  _diorama_obj = _diorama->_zr_bg;
  // Passes the parent's layer on to the objects below it. This comes after the loading, since
  // models added later would keep their own layer.
  _ar_obj_parent->SetLayerOfAll(_ar_obj_parent->Layer());
}

void AR_ObjPutPlaceSearchManager::ChangeDioramaDisplay() {
  // Until the loading has finished, the button does nothing.
  if (!_diorama_obj) return;
  SceneObject& background = _diorama_obj->Owner();
  background.SetActive(!background.IsActiveSelf());
  _diorama_display_change_text->SetText(background.IsActiveSelf() ? "ジオラマ\nON" : "ジオラマ\nOFF");
}

// ---- Its place --------------------------------------------------------------------------------

void AR_ObjPutPlaceSearchManager::UpdateFrame() {
  // Once put, the diorama stays where the last hit left it.
  if (_obj_put_mode == AR_ObjPutMode::None) UpdateModeNone();
}

void AR_ObjPutPlaceSearchManager::UpdateModeNone() {
  // The ray goes through the middle of the screen, for example (540, 960) on one of 1080 by 1920,
  // so the user aims by moving the device. Of several hits the first counts.
  const bool is_found = _raycast_manager->Raycast(Renderer::ScreenSize() / 2.0f, _ar_hits);
  if (is_found) {
    _ar_obj_parent->SetPosition(_ar_hits.front().position);
    _ar_obj_parent->SetRotation(_ar_hits.front().rotation);
  }
  // The parent's active state doubles as the memory of the last result, so the objects are
  // switched only when a surface is found or lost.
  if (is_found != _ar_obj_parent->IsActiveSelf()) SetFound(is_found);
}

void AR_ObjPutPlaceSearchManager::SetFound(bool is_found) {
  _ar_obj_parent->SetActive(is_found);
  _obj_put_button->Owner().SetActive(is_found);
  _search_explanation_obj->SetActive(!is_found);
}

void AR_ObjPutPlaceSearchManager::OnObjePutButton() {
  if (_obj_put_mode != AR_ObjPutMode::None) return;
  _obj_put_button->Owner().SetActive(false);
  SetPut(true);
}

void AR_ObjPutPlaceSearchManager::OnObjePutReleaseButton() {
  if (_obj_put_mode != AR_ObjPutMode::ObjPuted) return;
  // The parent is still active from the placing, so the button has to be too. If the next ray hits
  // nothing, SetFound hides both.
  _obj_put_button->Owner().SetActive(true);
  SetPut(false);
}

void AR_ObjPutPlaceSearchManager::SetPut(bool is_put) {
  _obj_put_mode = is_put ? AR_ObjPutMode::ObjPuted : AR_ObjPutMode::None;
  // The planes known so far are switched here, and stopping the detection below keeps new ones
  // from being looked for while the diorama stands. Entries of the list can be empty.
  for (const Ref<SceneObject>& plane : _ar_plane_manager->Planes())
    if (plane) plane->SetActive(!is_put);
  _ar_plane_manager->SetDetection(is_put ? platform::ArPlaneDetection::None
                                         : platform::ArPlaneDetection::Horizontal);
  _session_reset_button->Owner().SetActive(!is_put);
  _obj_scale_button->Owner().SetActive(!is_put);
  _obj_put_release_button->Owner().SetActive(is_put);
}

// ---- Its size and height ----------------------------------------------------------------------

// The smaller the room, the larger the diorama in it.
void AR_ObjPutPlaceSearchManager::ChangeScale() {
  SceneObject& room = _ar_plane_manager->Owner();
  const float scale = room.LocalScale().z;
  // The steps go round in a circle: with a default of 1, the scale goes from 1 to 0.2, then to 3
  // and back to 1. The exact comparison relies on the last step writing the default back
  // unchanged.
  if (scale == _default_obj_scale) {
    room.SetLocalScale(Vec3(_default_obj_scale * 0.2f));
    _obj_scale_text->SetText("スケール：大");
  } else if (scale < _default_obj_scale) {
    room.SetLocalScale(Vec3(_default_obj_scale * 3));
    _obj_scale_text->SetText("スケール：小");
  } else {
    room.SetLocalScale(Vec3(_default_obj_scale));
    _obj_scale_text->SetText("スケール：中");
  }
}

void AR_ObjPutPlaceSearchManager::SetHeight(float value) {
  Vec3 place = _ar_obj_group->LocalPosition();
  // Counted from the base height and not from the current one, so repeated slider moves don't add
  // up. A value of 5 over a base of 0.2 gives 0.7.
  place.y = value * 0.1f + _ar_obj_default_pos_y;
  _ar_obj_group->SetLocalPosition(place);
  char text[32];
  std::snprintf(text, sizeof text, "%.2f", static_cast<double>(value));
  _obj_height_value_text->SetText(text);
}

}  // namespace tovrik
