/*
 * Checks that frames are drawn only when something visible has changed, and that what is drawn of
 * a frame fits the picture that stays. The fixture builds a small scene of a camera, a layer,
 * images and a text; the tests change it and compare pixels or the count of drawn frames. One test
 * gives ChangedPixels made-up pieces without any scene, and the last measures memory. Scenes need
 * some frames to come to rest before a count of zero can be expected.
 */
#include "engine/graphics/Rest.h"

#include "engine/base/Log.h"
#include "engine/graphics/DrawingRate.h"
#include "engine/graphics/ModelRenderer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiDrawing.h"
#include "engine/ui/UiLayer.h"
#include "tests/engine/Drawing.h"

#include <malloc.h>
#ifdef __SANITIZE_ADDRESS__
extern "C" size_t __sanitizer_get_current_allocated_bytes();  // our compiler has no header for it
#endif

namespace engine {
namespace {

class RestTest : public DrawingTest {
 protected:
  RestTest() {
    camera = AddCamera({0.2f, 0.3f, 0.4f, 1});
    camera->Owner().SetPosition({0, 0, -5});
    layer = SceneObject::Create("Layer").Add<UiLayer>();
    panel = layer->Owner().AddChild("Panel");
    panel->AddRect().SetSize({600, 600});
    group = panel->Add<GroupAlpha>();
    image = panel->AddChild("Image").Add<Image>();
    image->SetSprite(Sprite::Of(painted));
    image->Owner().Rect().SetSize({500, 500});
    text = panel->AddChild("Text").Add<Text>();
    text->SetSize(200);
    text->SetText("A");
    text->SetColor({0, 0, 0, 1});
    drawn_into = panel->AddChild("DrawnInto").Add<RawImage>();
    drawn_into->SetTexture(Texture::Of(target));
    drawn_into->Owner().Rect().SetAnchoredPosition({-200, 200});
  }
  // Copies the pixels out, so that a picture can be kept and compared with that of a later frame.
  std::vector<Pixel> Picture() {
    const auto picture = DrawFrame();
    return {picture->Pixels().begin(), picture->Pixels().end()};
  }
  // How many of some frames are drawn.
  int64_t Drawn(int frames) {
    // DrawFrame may find nothing to do, so the difference of the counter lies between 0 and the
    // number of calls.
    const int64_t before = DrawnFrames();
    for (int i = 0; i < frames; ++i) DrawFrame();
    return DrawnFrames() - before;
  }

  // Both are built before the constructor's body, which already hands them to the image and the
  // raw image.
  const std::shared_ptr<Texture> painted = std::make_shared<Texture>(4, 4, Pixel{90, 200, 90, 255});
  const std::shared_ptr<RenderTarget> target = std::make_shared<RenderTarget>(8, 8);
  Ref<Camera> camera;
  Ref<UiLayer> layer;
  Ref<SceneObject> panel;
  Ref<GroupAlpha> group;
  Ref<Image> image;
  Ref<Text> text;
  Ref<RawImage> drawn_into;
};

TEST_F(RestTest, OnlyWhatHasChangedIsDrawn) {
  Camera& other = AddCamera({1, 0, 0, 1});
  // Disabled, this camera takes no part in ordinary frames; it draws once, when a change below
  // asks it to draw into the target that drawn_into shows.
  other.SetEnabled(false);
  Ref<MeshRenderer> cube;
  // The changes build on each other and must keep this order: the cube is an empty Ref until "a
  // model" makes it, and the camera and the layer go near the end.
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"a text", [&] { text->SetText("W"); }},
      {"a colour",
       [&] {
         text->SetColor({1, 0, 0, 1});
       }},
      {"a place",
       [&] {
         text->Owner().Rect().SetAnchoredPosition({60, 0});
       }},
      {"a turn",
       [&] {
         image->Owner().SetLocalEuler({0, 0, 30});
       }},
      {"a group fades", [&] { group->_alpha = 0.5f; }},
      {"a picture is painted on",
       [&] {
         // Pixel 5 of the 4 x 4 texture is the second in the second row. No component is touched,
         // so the change has to be noticed through the texture.
         painted->EditPixels()[5] = {255, 255, 255, 255};
       }},
      {"a material of one's own",
       [&] {
         image->OwnMaterial().SetMainTexture(painted);
         image->SetSprite(nullptr);
         image->SetColor({0, 1, 1, 1});
       }},
      {"a camera draws into what is shown", [&] { Renderer::Draw(other, target.get()); }},
      {"a mask",
       [&] {
         panel->Add<Mask>();
         // 300 is less than the image's 500, so the mask is sure to cut something off.
         panel->Rect().SetSize({300, 300});
       }},
      {"a layer finds its camera",
       [&] {
         layer->_camera = camera;
         panel->Rect().SetSize({200, 200});
       }},
      {"the camera's background",
       [&] {
         camera->_background = {1, 1, 0, 1};
       }},
      {"a model",
       [&] {
         cube = SceneObject::Create("cube").Add<MeshRenderer>();
         cube->_mesh = Mesh::BuiltIn("cube");
         cube->SetMaterials({std::make_shared<Material>(Shader::Find("Unlit"))});
         cube->Owner().SetPosition({1.5f, 2, 0});
       }},
      {"it moves",
       [&] {
         cube->Owner().SetPosition({1.5f, 2.2f, 0});
       }},
      {"the camera goes", [&] { camera->SetEnabled(false); }},
      {"all goes", [&] { layer->Owner().Destroy(); }},
      {"the screen's size", [] { Renderer::SetScreenSize(80, 80); }},
  };
  for (const auto& [what, change] : changes) {
    Drawn(12);  // models get their smooth edges once they rest
    // If the scene weren't at rest here, the picture could differ for some other reason than the
    // change under test.
    EXPECT_EQ(Drawn(5), 0) << "before: " << what;
    const std::vector<Pixel> before = Picture();
    change();
    EXPECT_TRUE(Picture() != before) << what;
  }
}

// Each picture is compared with one that was drawn as a whole.
TEST_F(RestTest, WhatIsDrawnOfAFrameFitsTheRest) {
  std::vector<std::string> errors;
  // The test compares no pictures itself: it sees a mismatch only as an error in the log.
  Log::SetWatcher([&](const std::string& message, const std::string&, LogType type) {
    if (type == LogType::Error) errors.push_back(message);
  });
  Renderer::SetScreenSize(360, 640);
  layer->_camera = camera;
  panel->Add<Mask>();
  MeshRenderer& cube = SceneObject::Create("cube").Add<MeshRenderer>();
  cube._mesh = Mesh::BuiltIn("cube");
  cube.SetMaterials({std::make_shared<Material>(Shader::Find("Unlit"))});
  Drawn(12);
  // Counted before the checks are switched on, to show that the loop starts from a scene at rest.
  const int64_t drawn = Drawn(1);
  SetChecksRest(true);
  std::vector<Ref<SceneObject>> more;
  for (int i = 0; i < 40; ++i) {
    const auto number = static_cast<float>(i);
    text->Owner().Rect().SetAnchoredPosition({number * 11, number * 3.3f - 100});
    if (i % 5 == 0) image->Owner().SetLocalEuler({0, 0, number});
    if (i % 4 == 0) {
      more.push_back(panel->AddChild("More"));
      // Half transparent and 90 wide but only 36 apart, these pieces overlap, so an area blended
      // twice or left out would show.
      more.back()->Add<Image>().SetColor({1, 0, 0, 0.5f});
      more.back()->Rect().SetSize({90, 70});
      more.back()->Rect().SetAnchoredPosition({number * 9 - 200, 50});
    }
    // Pieces are added at 0, 4, 8 and so on and destroyed at 5, 11, 17 up to 35, as number 0, 1, 2
    // up to 5. At 5 there are two pieces already, so the index stays in range.
    if (i % 6 == 5) more[static_cast<size_t>(i) / 6]->Destroy();
    if (i == 20) group->_alpha = 0.7f;
    if (i == 25) cube.Owner().SetPosition({0.5f, 0, 0});
    DrawFrame();
  }
  SetChecksRest(false);
  // The watcher refers to the local errors, so it must go before the test ends.
  Log::SetWatcher(nullptr);
  EXPECT_EQ(drawn, 0);
  EXPECT_EQ(errors, std::vector<std::string>());
}

TEST(ChangedPixelsTest, LieAroundWhatHasChangedComeOrGone) {
  // One letter a piece, which stands at its place in the alphabet. Capitals look otherwise.
  const auto pieces = [](std::string_view letters) {
    ShownPieces all;
    for (const char letter : letters) {
      ShownPiece& piece = all.emplace_back();
      // A "c" begins at 2000.4 and ends at 2099.4. Rounded outwards to whole pixels that is 2000
      // to 2100, the box(2000) of the cases.
      piece.pixels = {static_cast<float>(std::tolower(letter) - 'a') * 1000 + 0.4f, 0.4f, 99, 99};
      // Upper and lower case share a place but differ here, so "C" for "c" is a piece that changed
      // its looks where it stands.
      piece.looks.Add(int{letter});
    }
    return all;
  };
  struct Case {
    const char *before, *now;
    std::vector<Box2> changed;
  };
  const auto box = [](float x, float width = 100) { return Box2{x, 0, width, 100}; };
  // The order of the boxes counts too. A gap of 900 pixels, as between b and c, is joined into one
  // box from 1000 to 2100; one of 2900, as between b and e, is not. A piece that is gone leaves
  // its old place to be drawn.
  const Case cases[] = {{"", "", {}},
                        {"abc", "abc", {}},
                        {"abcde", "abCde", {box(2000)}},
                        {"abcde", "aBcdE", {box(1000), box(4000)}},
                        {"abcde", "aBCde", {box(1000, 1100)}},  // near enough to be drawn together
                        {"abcde", "abde", {box(2000)}},
                        {"abde", "abfde", {box(5000)}},
                        {"abcde", "abfCde", {box(5000), box(2000)}},
                        {"abc", "acb", {box(1000, 1100)}},
                        {"aa", "a", {box(0)}},
                        {"", "b", {box(1000)}}};
  for (const auto& [before, now, changed] : cases)
    EXPECT_TRUE(ChangedPixels(pieces(before), pieces(now)) == changed) << before << " " << now;
}

TEST_F(RestTest, NothingIsDrawnWhileNobodySeesIt) {
  const std::vector<Pixel> before = Picture();
  SetHidden(true);
  const int64_t drawn = DrawnFrames();
  text->SetText("W");
  // The engine steps on while hidden, and the new text must still be drawn once the picture is
  // shown again.
  for (int i = 0; i < 3; ++i) _engine.Step();
  EXPECT_EQ(DrawnFrames(), drawn);
  SetHidden(false);
  EXPECT_TRUE(Picture() != before);
}

TEST_F(RestTest, WhatACameraNeededGoesWithIt) {
  const auto megabytes = [] {
#ifdef __SANITIZE_ADDRESS__
    return static_cast<double>(__sanitizer_get_current_allocated_bytes()) / 1e6;
#else
    const struct mallinfo2 memory = mallinfo2();
    // Large blocks are mapped on their own and counted in hblkhd, so uordblks alone would miss big
    // pictures.
    return static_cast<double>(memory.uordblks + memory.hblkhd) / 1e6;
#endif
  };
  Renderer::SetScreenSize(1080, 1920);
  // Lets the buffers for the new screen size come into being before the first measurement.
  Drawn(3);
  const double before = megabytes();
  auto& cube = SceneObject::Create("cube").Add<MeshRenderer>();
  cube._mesh = Mesh::BuiltIn("cube");
  cube.SetMaterials({std::make_shared<Material>(Shader::Find("Unlit"))});
  Drawn(20);
  // The screen has about 2.07 million pixels, so 50 megabytes are some 24 bytes for each.
  EXPECT_GT(megabytes(), before + 50) << "smooth edges take room";
  cube.Owner().Destroy();
  camera->Owner().Destroy();
  // A new camera keeps the frames going, so what is measured is the loss of the old camera's
  // buffers and not an empty screen.
  AddCamera({1, 1, 1, 1});
  Drawn(3);
  EXPECT_LT(megabytes(), before + 10);
}

}  // namespace
}  // namespace engine
