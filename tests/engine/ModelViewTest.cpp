/*
 * Shows small models in a ModelView and judges them by single pixels of the captured screen. The
 * app really draws, so frames are stepped before a spot is sampled whose colour tells which side
 * of the model is seen. One test follows a model through turning, recolouring, replacement and the
 * end of its view; the other pins down the direction of a turn.
 */
#include "Drawing.h"

#include "engine/graphics/ModelRenderer.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/ModelView.h"

namespace engine {
namespace {

TEST(ModelViewTest, ShowsAModelThatTurnsUnderTheFinger) {
  TestDriver app({.width = 360, .height = 640, .draws = true});
  SceneObject& window =
      app.LoadDocument(R"({ "name": "View", "rect": { "size": [400, 400] }, "ModelView": { "_turn": 0 } })");
  ModelView& view = *window.Get<ModelView>();
  // (180, 320) is the centre of the 360 by 640 screen. The frames come first so that the capture
  // holds the latest change.
  const auto middle = [&] {
    app.Step(2);
    return Renderer::CaptureScreen()->At(180, 320);
  };
  const Pixel ground = Renderer::CaptureScreen()->At(2, 2);
  EXPECT_TRUE(IsNear(middle(), ground));  // nothing is seen without a model
  const auto paint = [](Color color) {
    auto material = std::make_shared<Material>(Shader::Find("Unlit"));
    material->SetColor("_color", color);
    return material;
  };
  // A red sign that looks forward with a blue back.
  SceneObject& sign = SceneObject::Create("Sign");
  // Kept in a variable because it is recoloured below, while the model is already shown.
  const auto front = paint({1, 0, 0, 1});
  for (const bool is_front : {true, false}) {
    SceneObject& side = sign.AddChild("Side");
    side.SetLocalEuler({0, is_front ? 180.0f : 0.0f, 0});  // a quad looks backwards
    auto& renderer = side.Add<MeshRenderer>();
    renderer._mesh = Mesh::BuiltIn("quad");
    renderer.SetMaterials({is_front ? front : paint({0, 0, 1, 1})});
  }
  view.Show(sign);
  EXPECT_TRUE(IsNear(middle(), {255, 0, 0, 255}));
  // 360 pixels make half a turn, as 180 make a quarter in the next test, so the blue back comes
  // into sight.
  app.Drag("View", {360, 0});
  EXPECT_TRUE(IsNear(middle(), {0, 0, 255, 255}));
  view.SetTurn(0);
  front->SetColor("_color", {0, 1, 0, 1});
  EXPECT_TRUE(IsNear(middle(), {0, 255, 0, 255}));

  // Another model takes its place, and a view that goes takes its model along.
  const Ref<SceneObject> first = sign;
  // The view owns what it shows: a replaced model is destroyed, and a Ref to it then tests false.
  view.Show(nullptr);
  EXPECT_TRUE(IsNear(middle(), ground));
  EXPECT_FALSE(first);
  view.Show(SceneObject::Create("Nothing"));
  const Ref<SceneObject> second = view.Model();
  window.Destroy();
  app.Step(2);
  EXPECT_FALSE(second);
}

TEST(ModelViewTest, TheFrontGoesWithTheFinger) {
  TestDriver app({.width = 360, .height = 640, .draws = true});
  SceneObject& window =
      app.LoadDocument(R"({ "name": "View", "rect": { "size": [400, 400] }, "ModelView": { "_turn": 0 } })");
  SceneObject& model = SceneObject::Create("Model");
  // Red stands at z 1 and blue at z -1, one behind the other until the quarter turn puts them side
  // by side.
  for (const float z : {1.0f, -1.0f}) {
    SceneObject& cube = model.AddChild("Cube");
    cube.SetLocalPosition({0, 0, z});
    auto& renderer = cube.Add<MeshRenderer>();
    renderer._mesh = Mesh::BuiltIn("cube");
    const auto material = std::make_shared<Material>(Shader::Find("Unlit"));
    material->SetColor("_color", z > 0 ? Color{1, 0, 0, 1} : Color{0, 0, 1, 1});
    renderer.SetMaterials({material});
  }
  window.Get<ModelView>()->Show(model);
  app.Step();
  app.Drag("View", {180, 0});  // a quarter turn
  app.Step(2);
  EXPECT_TRUE(IsNear(Renderer::CaptureScreen()->At(180 + 50, 320), {255, 0, 0, 255}));
  EXPECT_TRUE(IsNear(Renderer::CaptureScreen()->At(180 - 50, 320), {0, 0, 255, 255}));
}

}  // namespace
}  // namespace engine
