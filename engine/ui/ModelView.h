// Models in windows of the UI.
#pragma once

#include "engine/graphics/Appearance.h"
#include "engine/ui/Image.h"
#include "engine/ui/PointerEvents.h"

namespace engine {

// Shows a model that turns under the finger, from the front and as large as its rectangle allows. It stands
// on a stage of its own with its own light: no other camera sees it. The picture is drawn anew only when
// something in it has changed.
//
//   view->Show(package->Instantiate());
class ModelView : public RawImage, public PointerHandler {
 public:
  // Takes the model over; the one before goes. None: empty.
  void Show(Ref<SceneObject> model);
  Ref<SceneObject> Model() const { return _model; }
  // Finds the best distance again, after a pose or part has changed the model's size.
  void Fit();
  float Turn() const { return _turn; }
  void SetTurn(float degrees) { _turn = degrees; }
  // The light of all pictures that show a model alone, as children of `stage`.
  static void AddLamps(SceneObject& stage);

  bool Handles(PointerEventKind kind) const override;
  void OnPointer(PointerEventKind kind, PointerEvent& event) override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFollow() override;
  void OnDestroyed() override;

 protected:
  void BuildMesh(FlatMesh& mesh, float pixels_per_unit) override;

 private:
  void Build();
  void PlaceCamera();
  Appearance Looks() const;

  float _turn = 20;  // degrees, to its left
  float _pitch = 8;  // of the eye, from above
  bool _is_turned_by_touch = true;

  Ref<SceneObject> _stage;
  Ref<SceneObject> _model;
  Ref<Camera> _eye;
  Vec3 _middle{0};
  Vec2 _reach{1};  // half its width, however it's turned, and half its height
  std::shared_ptr<RenderTarget> _picture;
  std::optional<Appearance> _shown;

  ENGINE_DESCRIBE(ModelView, RawImage, _turn, _pitch, _is_turned_by_touch)
};

}  // namespace engine
