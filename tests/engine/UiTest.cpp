/*
 * Checks how layers, images, masks, groups and texts look and which objects a touch finds. A test
 * builds a small scene, lets the engine draw a frame, and compares single pixels of the captured
 * picture with the colours expected there. The same points are often given to PointerEvents, as
 * what is seen and what is touched should agree. Boxes are given in layout units, of which the
 * screen has 720 x 1280, while pictures and touches count pixels, half as many each way.
 */
#include "engine/assets/Resources.h"
#include "engine/core/Engine.h"
#include "engine/core/Project.h"
#include "engine/core/Scene.h"
#include "engine/core/Template.h"
#include "engine/input/Input.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiDrawing.h"
#include "engine/ui/UiLayer.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace engine {
namespace {

constexpr Color RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1};

// A screen of 360 x 640 pixels: two layout units to a pixel.
class UiTest : public testing::Test {
 protected:
  UiTest() { Renderer::Start({.width = 360, .height = 640}); }

  SceneObject& Make(const std::string& document) {
    return Template::FromDocument(boost::json::parse(document), Resources::Source(), "test")->Instantiate();
  }
  UiLayer& AddLayer(const std::string& name, int order = 0) {
    UiLayer& layer = SceneObject::Create(name).Add<UiLayer>();
    // A higher order lies further in front among layers of the same sorting layer.
    layer._order = order;
    return layer;
  }
  // Layout units from the lower left corner.
  Image& AddImage(SceneObject& parent, const std::string& name, Box2 box, Color color) {
    // No rectangle is added by hand, so Rect() is used after the Image is there. Both insets are
    // measured from the lower left, with true for both axes.
    SceneObject& object = parent.AddChild(name);
    Image& image = object.Add<Image>();
    object.Rect().SetInset(Axis::Horizontal, true, box.x, box.width);
    object.Rect().SetInset(Axis::Vertical, true, box.y, box.height);
    image.SetColor(color);
    return image;
  }
  // The picture of the next frame, kept to be looked at.
  std::shared_ptr<Texture> Picture() {
    _engine.Step();
    auto picture = Renderer::CaptureScreen();
    const std::filesystem::path folder = "build/pictures";
    std::filesystem::create_directories(folder);
    // Named after the running test, so a later picture in the same test replaces the one before.
    std::ofstream(folder / (std::string("UiTest.") +
                            testing::UnitTest::GetInstance()->current_test_info()->name() + ".png"))
        << picture->EncodePng();
    return picture;
  }
  std::string HitsAt(Vec2 pixels) {
    // Names come from front to back, each with a space behind it, so "" means that nothing was
    // hit. A blocked touch has a hit without an object; the tests look at that one directly.
    std::string names;
    for (const PointerHit& hit : PointerEvents::Hits(pixels)) names += hit.object->Name() + " ";
    return names;
  }

  Engine _engine;
};

// Allows a difference of 2 in each channel for rounding and leaves alpha out. A failure tells the
// colour that was seen; the casts print it as numbers, since a uint8_t would come out as a letter.
testing::AssertionResult Shows(const Texture& picture, int x, int y, Color color) {
  const Pixel seen = picture.At(x, y), expected = ToPixel(color);
  const auto near = [](int a, int b) { return std::abs(a - b) <= 2; };
  if (near(seen.r, expected.r) && near(seen.g, expected.g) && near(seen.b, expected.b))
    return testing::AssertionSuccess();
  return testing::AssertionFailure() << "at " << x << ", " << y << " stands " << int{seen.r} << ", "
                                     << int{seen.g} << ", " << int{seen.b};
}

std::shared_ptr<Sprite> FourColors() {
  auto texture = std::make_shared<Texture>(30, 30);
  // Draws a yellow middle of 10 x 10 with a blue edge 10 wide around it. The sprite's border is
  // the same 10, so slicing separates exactly the edge from the middle.
  for (int y = 0; y < 30; ++y)
    for (int x = 0; x < 30; ++x)
      texture->EditPixels()[static_cast<size_t>(y * 30 + x)] =
          (x < 10 || y < 10 || x >= 20 || y >= 20) ? Pixel{0, 0, 255, 255} : Pixel{255, 255, 0, 255};
  auto sprite = Sprite::Of(texture);
  sprite->border = Vec4(10);
  return sprite;
}

TEST_F(UiTest, DrawsEveryKindOfImage) {
  SceneObject& layer = AddLayer("layer").Owner();
  AddImage(layer, "ground", {0, 0, 720, 1280}, {0.9f, 0.9f, 0.9f, 1});
  const auto add = [&](Box2 box, ImageMode mode) -> Image& {
    Image& image = AddImage(layer, "image", box, {1, 1, 1, 1});
    image.SetSprite(FourColors());
    image.SetMode(mode);
    return image;
  };
  // This box covers the pixels 10 to 110 across and 530 to 630 upwards. Stretched from 30 to 100
  // pixels, the blue edge is about 33 wide: 15, 580 is blue and the middle at 60, 580 yellow.
  add({20, 1060, 200, 200}, ImageMode::Plain);
  add({240, 1060, 460, 200}, ImageMode::Sliced);
  add({20, 840, 200, 200}, ImageMode::Tiled);
  add({240, 840, 460, 200}, ImageMode::Plain).SetKeepAspect(true);
  for (const auto way : {FillWay::Right, FillWay::Left, FillWay::Up, FillWay::Down, FillWay::Clockwise,
                         FillWay::Counterclockwise}) {
    // The number of the way gives its place, three to a row. The checks below need Right to be 0,
    // at the upper left, and Clockwise to be 4, in the middle of the lower row.
    const int i = static_cast<int>(way);
    Image& image =
        add({20.0f + static_cast<float>(i % 3) * 220, i < 3 ? 620.0f : 400.0f, 200, 200}, ImageMode::Filled);
    image.SetFillWay(way);
    image.SetFillAmount(0.3f);
  }
  const auto picture = Picture();
  const Color yellow{1, 1, 0, 1}, ground{0.9f, 0.9f, 0.9f, 1};
  EXPECT_TRUE(Shows(*picture, 60, 580, yellow));
  EXPECT_TRUE(Shows(*picture, 15, 580, BLUE));
  // The image is 230 pixels wide from 120 on. A stretched edge would take a third of that, about
  // 77, and 150 would still be blue.
  EXPECT_TRUE(Shows(*picture, 150, 580, yellow));  // the sliced border stays thin
  EXPECT_TRUE(Shows(*picture, 122, 580, BLUE));
  // The square sprite is 100 pixels wide in the middle of 230, from 185 to 285, so 130 lies beside
  // it.
  EXPECT_TRUE(Shows(*picture, 130, 470, ground));  // what keeps its aspect leaves room at its sides
  EXPECT_TRUE(Shows(*picture, 235, 470, yellow));
  // 0.3 of the 100 pixels from 10 on reaches to 40: 20 is filled and 90 is not.
  EXPECT_TRUE(Shows(*picture, 20, 360, BLUE));  // filled from the left
  EXPECT_TRUE(Shows(*picture, 90, 360, ground));
  EXPECT_TRUE(
      Shows(*picture, 190, 270, BLUE));  // round: 0.3 of a turn from the top ends below the right middle
  EXPECT_TRUE(Shows(*picture, 155, 270, ground));
}

TEST_F(UiTest, LayersCoverEachOtherInTheirOrder) {
  // Has the lowest order and yet lies in front, because the sorting layer counts before the order.
  UiLayer& system = AddLayer("system", -5);
  system._sorting_layer = Project::SortingLayerId("System");
  UiLayer& front = AddLayer("front", 7);
  UiLayer& back = AddLayer("back", 6);
  // The widths are 100, 200 and 300 pixels, so at 50, 150 and 250 another layer is the foremost
  // each time.
  AddImage(system.Owner(), "red", {0, 0, 200, 200}, RED);
  AddImage(front.Owner(), "green", {0, 0, 400, 200}, GREEN);
  AddImage(back.Owner(), "blue", {0, 0, 600, 200}, BLUE);
  auto picture = Picture();
  EXPECT_TRUE(Shows(*picture, 50, 50, RED));
  EXPECT_TRUE(Shows(*picture, 150, 50, GREEN));
  EXPECT_TRUE(Shows(*picture, 250, 50, BLUE));
  EXPECT_EQ(HitsAt({50, 50}), "red green blue ");
  // Hits go by the new values at once, without a frame in between. A layer that catches no touches
  // is left out but is still drawn.
  front._catches_touches = false;
  back._order = 8;
  EXPECT_EQ(HitsAt({50, 50}), "red blue ");
  EXPECT_TRUE(Shows(*Picture(), 150, 50, BLUE));
}

// Through any camera the layer fills the picture, and without one it does the same as an overlay.
TEST_F(UiTest, LayersFillTheirCamerasPicture) {
  Camera& camera = SceneObject::Create("camera").Add<Camera>();
  camera._background = {0, 0, 0, 1};
  // Moved and turned about each axis, so a layer that missed a part of the camera's placement
  // would not end up in the corner.
  camera.Owner().SetPosition({100, 20, -30});
  camera.Owner().SetEuler({10, 200, 30});
  UiLayer& layer = AddLayer("layer");
  layer._camera = camera;
  AddImage(layer.Owner(), "corner", {620, 1180, 100, 100}, RED);
  const SceneObject& corner = *layer.Owner().Find("corner");
  const auto expect_in_place = [&](const char* what) {
    SCOPED_TRACE(what);
    const auto picture = Picture();
    // The image fills the upper right corner, pixels 310 to 360 and 590 to 640. The point at 312
    // is just inside its edge, the one at 307 just outside, and 335, 615 is its middle.
    EXPECT_TRUE(Shows(*picture, 312, 592, RED));
    EXPECT_TRUE(Shows(*picture, 357, 637, RED));
    EXPECT_FALSE(Shows(*picture, 307, 592, RED));
    EXPECT_EQ(HitsAt({312, 592}), "corner ");
    EXPECT_EQ(HitsAt({307, 592}), "");
    EXPECT_TRUE(glm::distance(layer.ScreenToLocal(corner, {335, 615}), Vec2(0)) < 0.05f);
    EXPECT_TRUE(glm::distance(layer.WorldToScreen(corner.Position()), Vec2(335, 615)) < 0.05f);
  };
  expect_in_place("perspective");
  EXPECT_NEAR(layer.Owner().LocalScale().x, UiLayer::WORLD_SCALE, 1e-6f);
  camera._orthographic = true;
  expect_in_place("orthographic");
  // A disabled camera counts as none, so the layer becomes an overlay and must look the same.
  camera.SetEnabled(false);
  expect_in_place("overlay");
}

TEST_F(UiTest, LayersFollowTheSizeOfTheirPicture) {
  Camera& camera = SceneObject::Create("camera").Add<Camera>();
  UiLayer& layer = AddLayer("layer");
  layer._camera = camera;
  EXPECT_EQ(layer.Owner().Rect().Size(), Vec2(720, 1280));
  Image& image = AddImage(layer.Owner(), "all", {0, 0, 1, 1}, RED);
  // Replaces the small box given above, so the image covers the layer at any size.
  image.Owner().Rect().Fill();

  RenderTarget wide(200, 100);
  _engine.Step();
  // Drawn once into a picture of another shape. The layer fills that one too and has its former
  // size again afterwards.
  Renderer::Draw(camera, &wide);
  EXPECT_TRUE(Shows(*wide.ReadPixels(), 199, 99, RED));
  EXPECT_EQ(layer.Owner().Rect().Size(), Vec2(720, 1280));  // in passing only

  camera._target = std::make_shared<RenderTarget>(100, 300);
  _engine.Step();
  // A layer stays 720 units wide and its height follows the picture: 100 x 300 gives 720 * 3 =
  // 2160.
  EXPECT_NEAR(image.Owner().Rect().Height(), 2160, 0.01f);
  EXPECT_TRUE(Shows(*camera._target->ReadPixels(), 99, 299, RED));

  SceneObject& monitor = AddLayer("overlay").Owner().AddChild("monitor");
  monitor.Add<RawImage>().SetTexture(Texture::Of(camera._target));
  EXPECT_TRUE(Shows(*Picture(), 180, 320, RED));
}

TEST_F(UiTest, GroupsAndMasksCountForTheEyeAndForTouches) {
  SceneObject& layer = AddLayer("layer").Owner();
  AddImage(layer, "ground", {0, 0, 720, 1280}, {0, 0, 0, 1});
  SceneObject& window = AddImage(layer, "window", {100, 100, 200, 200}, BLUE).Owner();
  window.Add<Mask>();
  // Positions are relative to the parent: 100 + 100 = 200 units, or pixel 100. The image would
  // reach to pixel 300, but the window's mask cuts it at 150.
  SceneObject& inner = AddImage(window, "inner", {100, 0, 400, 100}, RED).Owner();
  AddImage(inner, "wide", {0, 0, 400, 50}, GREEN);
  auto picture = Picture();
  EXPECT_TRUE(Shows(*picture, 120, 60, GREEN));
  EXPECT_TRUE(Shows(*picture, 120, 90, RED));
  EXPECT_TRUE(Shows(*picture, 170, 60, {0, 0, 0, 1}));
  EXPECT_EQ(HitsAt({120, 60}), "wide inner window ground ");
  EXPECT_EQ(HitsAt({170, 60}), "ground ");
  // The third value widens the mask to the right by 60 units, which is 30 pixels, so it now ends
  // at 180. The window itself still ends at 150 and isn't among the hits at 170.
  window.Get<Mask>()->_beyond = {0, 0, 60, 0};
  EXPECT_TRUE(Shows(*Picture(), 170, 60, GREEN));
  EXPECT_EQ(HitsAt({170, 60}), "wide inner ground ");
  window.Get<Mask>()->_beyond = Vec4(0);

  window.Add<GroupAlpha>()._alpha = 0.5f;
  inner.Add<GroupAlpha>()._alpha = 0.5f;
  inner.Get<GroupAlpha>()->_catches_touches = false;
  picture = Picture();
  // Half of the blue over black leaves 0.5.
  EXPECT_TRUE(Shows(*picture, 75, 75, {0, 0, 0.5f, 1}));
  // Groups multiply: 0.5 * 0.5 = 0.25 of red. The blue beneath keeps the rest, 0.5 * 0.75 = 0.375.
  EXPECT_TRUE(Shows(*picture, 120, 90, {0.25f, 0, 0.375f, 1}));
  // The inner group catches nothing, and neither does its child, so the touch goes on to the
  // window.
  EXPECT_EQ(HitsAt({120, 60}), "window ground ");
  inner.Get<GroupAlpha>()->_lets_through = false;
  // Where a group neither catches touches nor lets them through, the first hit has no object, and
  // nothing behind it is reached.
  EXPECT_FALSE(PointerEvents::Hits({120, 60}).front().object) << "the window doesn't get it either";
  EXPECT_TRUE(PointerEvents::Hits({75, 75}).front().object);
  // Invisible things still catch touches: a fade blocks from its first moment on.
  window.Get<GroupAlpha>()->_alpha = 0;
  EXPECT_TRUE(Shows(*Picture(), 75, 75, {0, 0, 0, 1}));
  EXPECT_EQ(HitsAt({75, 75}), "window ground ");
}

TEST_F(UiTest, TextsAreSharpWhereverTheyComeToRest) {
  Text& text = AddLayer("Layer").Owner().AddChild("Text").Add<Text>();
  text.SetText("Sharp");
  // Sorting drops the places and keeps the shades. Moving a text by whole pixels doesn't change
  // the list, but smoothing between pixels does.
  const auto shades = [&](Vec2 place) {
    text.Owner().Rect().SetAnchoredPosition(place);
    // One frame for the move itself; the next one shows the text at rest.
    Picture();
    const auto picture = Picture();
    std::vector<uint8_t> all;
    for (const Pixel& pixel : picture->Pixels()) all.push_back(pixel.r);
    std::ranges::sort(all);
    return all;
  };
  const std::vector<uint8_t> sharp = shades({0, 0});
  // Makes sure there is bright text at all, as empty pictures would be equal too.
  ASSERT_GT(sharp.back(), 200);
  for (const Vec2 place : {Vec2(3.4f, 5.7f), Vec2(-7.2f, 0.5f), Vec2(0.1f, -20.6f)})
    EXPECT_EQ(shades(place), sharp) << place.x << ", " << place.y;

  shades({0, 0});
  Renderer::SetScreenSize(396, 704);  // somebody pulls at the window
  // Gives the text some frames at the new size to settle. It must then look the same as one built
  // from scratch, which RebuildMesh does below.
  for (int i = 0; i < 10; ++i) Picture();
  const std::vector<uint8_t> resized = shades({0, 0});
  text.RebuildMesh();
  EXPECT_EQ(resized, shades({0, 0}));
}

TEST_F(UiTest, APanelIsSeenBeforeItIsTouched) {
  SceneObject& layer = AddLayer("layer").Owner();
  AddImage(layer, "ground", {0, 0, 720, 1280}, {0, 0, 0, 1});
  SceneObject& panel = AddImage(layer, "panel", {100, 100, 200, 200}, BLUE).Owner();
  // Inactive while the group is set up, so the panel appears for the first time with its settings
  // complete.
  panel.SetActive(false);
  panel.Add<GroupAlpha>()._lets_through = false;
  panel.SetActive(true);
  // Tells whether the touch reaches an object. There is a first hit in either case: the blocked
  // one without an object, or the panel itself.
  const auto catches = [] { return static_cast<bool>(PointerEvents::Hits({75, 75}).front().object); };
  EXPECT_FALSE(catches());
  // A single long step is one frame, so the five seconds don't count as time in which the panel
  // was seen.
  _engine.Step(5);
  EXPECT_FALSE(catches()) << "the picture stood still all that time";
  // Two seconds of tapping, and the panel still stays closed to touches, so a quick finger doesn't
  // press what has just appeared under it.
  for (int tap = 0; tap < 10; ++tap) {
    Input::TouchDown(0, {75, 75});
    _engine.Step(0.1f);
    Input::TouchUp(0, {75, 75});
    _engine.Step(0.1f);
    EXPECT_FALSE(catches()) << "the finger goes on as before";
  }
  // Two more short frames without a finger on the screen, and the panel catches touches.
  _engine.Step(0.1f);
  _engine.Step(0.1f);
  EXPECT_TRUE(catches());
  EXPECT_EQ(HitsAt({75, 75}), "panel ground ");
}

}  // namespace
}  // namespace engine
