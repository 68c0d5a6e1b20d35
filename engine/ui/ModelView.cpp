/*
 * Draws a model with a camera of its own into a texture, which the RawImage base then shows as its
 * picture. The first Show builds the stage with the eye and lamps; until then the other methods
 * find no stage and do nothing. Fit measures the model, and PlaceCamera turns its numbers into a
 * distance. OnFollow drives the rest: it keeps the picture at the rectangle's size in pixels and
 * draws only when the looks differ from those last drawn.
 */
#include "engine/ui/ModelView.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Project.h"
#include "engine/core/Scene.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/Photo.h"
#include "engine/graphics/WorldRenderer.h"
#include "engine/ui/UiLayer.h"

namespace engine {

ENGINE_COMPONENT(ModelView)

namespace {

constexpr float FIELD_OF_VIEW = 24;
constexpr float DEGREES_A_UNIT = 0.5f;  // that the finger moves

void AddLight(SceneObject& stage, Vec3 euler, Color color, float intensity) {
  SceneObject& object = stage.AddChild("Light");
  object.SetLocalEuler(euler);
  Light& light = object.Add<Light>();
  light._color = color;
  light._intensity = intensity;
  // The mask has just the bit of the stage's layer, so the layer must be set before the lamps are
  // added. Layer 5 gives 32.
  light._culling_mask = 1u << stage.Layer();  // the scene has its own lights
}

}  // namespace

void ModelView::AddLamps(SceneObject& stage) {
  // Low enough for faces under their hair.
  AddLight(stage, {20, 155, 0}, {1, 0.97f, 0.92f, 1}, 1.0f);
  AddLight(stage, {10, 225, 0}, {0.85f, 0.9f, 1, 1}, 0.5f);
  AddLight(stage, {30, -10, 0}, {1, 1, 1, 1}, 0.5f);
}

void ModelView::Build() {
  SetMaterial(std::make_shared<Material>(Shader::Find("UIDrawn")));
  _stage = SceneObject::Create("ModelViewStage");
  _stage->SetLayer(Project::LayerNumber("Preview"));
  SceneObject& eye = _stage->AddChild("Eye");
  _eye = eye.Add<Camera>();
  _eye->SetEnabled(false);  // draws only when it's told to
  _eye->_stage = _stage;
  _eye->_culling_mask = LayerMask::All();
  _eye->_field_of_view = FIELD_OF_VIEW;
  _eye->_background = {0, 0, 0, 0};
  eye.Add<Surroundings>();
  AddLamps(*_stage);
  // OnEnabled may have run before there was a stage, so the stage takes over the view's present
  // state here.
  _stage->SetActive(IsActiveAndEnabled());
}

void ModelView::Show(Ref<SceneObject> model) {
  if (!_stage) Build();
  // Showing the same model again keeps it and only measures and draws it anew.
  if (_model && _model != model) _model->Destroy();
  _model = model;
  _shown.reset();
  MarkChanged();
  if (!model) return;
  model->SetParent(_stage);
  model->SetLocalPosition(Vec3(0));
  model->SetLayerOfAll(_stage->Layer());
  Fit();
}

void ModelView::Fit() {
  const std::optional<Bounds> box = _model ? WorldRenderer::BoundsBelow(*_model, true) : std::nullopt;
  if (!box) return;
  _middle = box->center;
  // The corner's distance from the vertical axis, so that turning never changes the fit: extents
  // of 3, 5, 4 give a reach of 5 and 5. Without bounds the old values stay.
  _reach = {glm::length(Vec2(box->extents.x, box->extents.z)), box->extents.y};
}

void ModelView::BuildMesh(FlatMesh& mesh, float pixels_per_unit) {
  if (_model) RawImage::BuildMesh(mesh, pixels_per_unit);
}

bool ModelView::Handles(PointerEventKind kind) const {
  return _is_turned_by_touch && (kind == PointerEventKind::BeginDrag || kind == PointerEventKind::Drag ||
                                 kind == PointerEventKind::EndDrag);
}

void ModelView::OnPointer(PointerEventKind kind, PointerEvent& event) {
  const Ref<UiLayer> layer = UiLayer::Of(Owner());
  // Pixels become units first: 60 pixels at 2 a unit are 30 units, or 15 degrees. Looks contains
  // the turn, so OnFollow then draws.
  if (kind == PointerEventKind::Drag && layer)
    _turn += event.delta.x / layer->PixelsPerUnit() * DEGREES_A_UNIT;
}

void ModelView::OnEnabled() {
  if (_stage) _stage->SetActive(true);
}
void ModelView::OnDisabled() {
  if (_stage) _stage->SetActive(false);
}
void ModelView::OnDestroyed() {
  if (_stage) _stage->Destroy();
}

void ModelView::PlaceCamera() {
  const float aspect = static_cast<float>(_picture->Width()) / static_cast<float>(_picture->Height());
  const float half = std::max(_reach.y, _reach.x / aspect) * 1.08f;
  // The reach is added because the model's front may be that much nearer than its middle. A reach
  // of 1 and 1 at an aspect of 0.5 makes half 2.16 and the distance about 11.2.
  const float distance = half / std::tan(glm::radians(FIELD_OF_VIEW) / 2) + _reach.x;
  // Models look along z, so that the eye stands before them.
  const Quat turn = FromEuler({_pitch, 180 + _turn, 0});
  _eye->Owner().SetLocalRotation(turn);
  _eye->Owner().SetPosition(_middle - turn * Vec3(0, 0, distance));
  _eye->_near = distance * 0.02f;
  _eye->_far = distance * 4;
}

Appearance ModelView::Looks() const {
  Appearance all;
  all.Add(Vec2(_turn, _pitch));
  for (const WorldRenderer* renderer : _stage->GetAllBelow<WorldRenderer>())
    if (renderer->IsEnabled()) renderer->AddAppearance(all);
  return all;
}

void ModelView::OnFollow() {
  const Ref<UiLayer> layer = UiLayer::Of(Owner());
  if (!_model || !layer || !Renderer::IsRunning()) return;
  const Vec2 size = Owner().Rect().Size() * layer->PixelsPerUnit();
  // At least one pixel each way, else a flat rectangle would have PlaceCamera divide by 0.
  const int width = std::max(1, static_cast<int>(size.x)), height = std::max(1, static_cast<int>(size.y));
  if (!_picture || _picture->Width() != width || _picture->Height() != height) {
    _picture = std::make_shared<RenderTarget>(width, height);
    SetTexture(Texture::Of(_picture));
    // The new target is still empty, so it must be drawn even if the model looks the same.
    _shown.reset();
  }
  Appearance looks = Looks();
  if (_shown && looks.IsSameAs(*_shown)) return;
  _shown = std::move(looks);
  PlaceCamera();
  DrawSmoothly(*_eye, *_picture);
}

}  // namespace engine
