/*
 * Draws small scenes and compares single pixels of the result. A test pushes Items into a shared
 * list; the renderer calls DrawItems for a view, which draws the items whose camera is that
 * view's, and an item without a camera lands in the overlay. DrawFrame steps the engine once and
 * captures the screen, whose row 0 is the lowest. Because the list is global and its items own
 * materials, it is emptied before the engine goes. The later tests need no fixture: they check the
 * camera's conversions, a renderer started twice, and a window fed with SDL events.
 */
#include "Drawing.h"

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"

#include <SDL.h>
#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
#endif

namespace engine {
namespace {

constexpr Pixel RED{255, 0, 0, 255}, GREEN{0, 255, 0, 255}, BLUE{0, 0, 255, 255}, BLACK{0, 0, 0, 255};

// What the hooks draw: boxes in the view's own world.
struct Item {
  // Null stands for the overlay, where the box is in layout units: 720 x 1280 fill the screen.
  const Camera* camera;
  Box2 box;
  Pixel color;
  std::shared_ptr<Material> material = std::make_shared<Material>(Shader::Find("UI"));
  // Not owned: the texture has to live until the last frame that draws the item.
  const Texture* texture = nullptr;
  // In pixels of the screen, unlike the box.
  std::optional<Box2> clip{};
};
std::vector<Item> items;

// The layer drawing hook. It runs once per view, so items of other cameras are skipped here.
void DrawItems(const View& view) {
  for (const Item& item : items) {
    if (item.camera != view.camera) continue;
    // Set for each item, with null for none, so that one item's clip doesn't cut the next.
    Renderer::SetClip(item.clip ? &*item.clip : nullptr);
    std::array<FlatVertex, 4> corners;
    for (size_t i = 0; i < 4; ++i) {
      // Gives (0,0), (1,0), (1,1), (0,1), once around the box. The triangles 0 1 2 and 0 2 3 thus
      // share a diagonal, and the corner serves as texture coordinate too.
      const Vec2 at(i == 1 || i == 2, i >= 2);
      corners[i] = {
          {item.box.x + at.x * item.box.width, item.box.y + at.y * item.box.height, 0}, at, item.color, at};
    }
    Renderer::DrawFlat(view, corners, std::array<uint16_t, 6>{0, 1, 2, 0, 2, 3}, *item.material,
                       item.texture);
  }
}

// The text is a JSON head with render state and properties, a line of three dashes, then GLSL that
// defines Shade().
std::shared_ptr<Shader> MakeShader(const std::string& text) {
  return Shader::Read({"Shaders/test.shader", text, Resources::Source()});
}

class Graphics : public DrawingTest {
 protected:
  Graphics() {
    items.clear();
    Renderer::SetLayerDrawing(&DrawItems);
  }
  // Runs before the base class destroys its engine, so the materials are released while that still
  // exists.
  ~Graphics() override { items.clear(); }

  // The size is half the height, so a point x, y of the world lands on pixel 45 + 10x, 80 + 10y.
  Camera& AddFlatCamera(Color background, float depth = 0) {
    Camera& camera = AddCamera(background, depth);
    camera._orthographic = true;  // 9 x 16 units: a tenth of a unit is a pixel
    camera._orthographic_size = 8;
    camera.Owner().SetPosition({0, 0, -5});
    return camera;
  }
};

TEST_F(Graphics, CamerasDrawByDepthAndOverlaysLast) {
  // Made first but drawn second, for its depth is greater. It clears no colour, so the picture of
  // the other camera stays around its green box.
  Camera& front = AddFlatCamera({0, 0, 0, 1}, 2);
  front._clear = Clear::Depth;
  Camera& back = AddFlatCamera({0, 0, 1, 1}, 1);
  items.push_back({&front, {-2, -2, 4, 4}, GREEN});
  // Covers the rows 40 to 119: row 110 is red, and row 130 shows the blue background.
  items.push_back({&back, {-4, -4, 8, 8}, RED});
  items.push_back({nullptr, {0, 0, 720, 80}, {255, 255, 255, 128}});  // the lowest 10 pixels
  const auto picture = DrawFrame();
  EXPECT_EQ(picture->At(45, 80), GREEN);
  EXPECT_EQ(picture->At(45, 110), RED);
  EXPECT_EQ(picture->At(45, 130), BLUE);
  // White with alpha 128 over blue: red and green rise to 128, blue stays 255.
  EXPECT_TRUE(IsNear(picture->At(45, 9), {128, 128, 255, 255})) << picture->At(45, 9);
  EXPECT_EQ(picture->At(45, 10), BLUE);

  back.Owner().SetActive(false);  // nobody clears: the last frame must not shine through
  EXPECT_EQ(DrawFrame()->At(45, 110), BLACK);
}

TEST_F(Graphics, ClipsToPixels) {
  items.push_back({.camera = nullptr, .box = {0, 0, 720, 1280}, .color = RED, .clip = Box2{10, 20, 5, 6}});
  const auto picture = DrawFrame();
  // The box fills the screen, so the count is the clip alone. Its last pixel is 10 + 5 - 1, 20 + 6
  // - 1.
  EXPECT_EQ(std::ranges::count(picture->Pixels(), RED), 5 * 6);
  EXPECT_EQ(picture->At(10, 20), RED);
  EXPECT_EQ(picture->At(14, 25), RED);
}

TEST_F(Graphics, TargetsKeepStraightColours) {
  Camera& camera = AddFlatCamera({1, 1, 1, 0});
  // Keeps the camera out of normal frames; Draw still renders it when asked directly.
  camera.Owner().SetActive(false);
  // The target has 5 pixels for a unit, so the box covers columns 10 to 19 and rows 30 to 49.
  // Column 15 is inside, 25 outside.
  items.push_back({&camera, {-2, -2, 2, 4}, {200, 100, 0, 128}});
  RenderTarget target(40, 80);
  // While the target is drawn, the camera has to report the target's size; afterwards it reports
  // the screen's again.
  Renderer::SetWorldDrawing([](const View& view) { EXPECT_EQ(view.camera->PixelSize(), Vec2(40, 80)); },
                            nullptr);
  Renderer::Draw(camera, &target);
  Renderer::SetWorldDrawing(nullptr, nullptr);
  EXPECT_EQ(camera.PixelSize(), Vec2(90, 160));
  const auto picture = target.ReadPixels();
  // Straight means not multiplied by alpha: red stays 200 and doesn't become 100, nor does the
  // white of the transparent background mix in.
  EXPECT_TRUE(IsNear(picture->At(15, 40), {200, 100, 0, 128})) << picture->At(15, 40);
  EXPECT_EQ(picture->At(25, 40).a, 0);
  EXPECT_EQ(DrawFrame()->At(45, 80), BLACK);  // nothing of it went to the screen
}

TEST_F(Graphics, PicturesReachTheScreenAsTheyChange) {
  Texture texture(2, 2, RED);
  items.push_back({.camera = nullptr, .box = {0, 0, 720, 1280}, .color = {}, .texture = &texture});
  EXPECT_EQ(DrawFrame()->At(5, 5), RED);
  // Replaces the upper row only. The lower one must still be red in the next frame.
  texture.SetPixels(0, 1, 2, 1, std::vector<Pixel>(2, GREEN));
  const auto picture = DrawFrame();
  EXPECT_EQ(picture->At(5, 5), RED);
  EXPECT_EQ(picture->At(5, 155), GREEN);

  // One from a file leaves its pixels to the GPU, and still has them for whoever asks.
  const auto from_file = Texture::Decode(texture.EncodePng());
  items.back().texture = from_file.get();
  EXPECT_EQ(DrawFrame()->At(5, 5), RED);
  // Changing how the texture is sampled after it was drawn must not cost it its picture.
  from_file->SetSurface(Texture::Edge::Clamp, Texture::Edge::Clamp, false);
  EXPECT_EQ(DrawFrame()->At(5, 155), GREEN);
  EXPECT_EQ(from_file->At(0, 1), GREEN);
  // A partial change of a decoded texture must keep the other row, which is checked below.
  from_file->SetPixels(0, 0, 2, 1, std::vector<Pixel>(2, BLUE));
  EXPECT_EQ(DrawFrame()->At(5, 5), BLUE);
  EXPECT_EQ(from_file->At(1, 1), GREEN);
}

TEST_F(Graphics, MaterialsSetTheirShadersProperties) {
  const auto shader = MakeShader(R"({
    "blend": "Additive", "cull": "Off", "depth_test": false,
    "properties": { "_tint": "#ff0000", "_part": 1.0, "_steps": 1, "_main_tex": "white", "_other": "black" } }
---
#include "Flat.glsl"
vec4 Shade() { return _tint * _part * float(_steps) * texture(_main_tex, uv) + texture(_other, uv); }
)");
  const auto material = std::make_shared<Material>(shader);
  items.push_back({nullptr, {0, 0, 720, 1280}, {}, material});
  // Red x 1 x 1 x white + black: the defaults from the head alone.
  EXPECT_EQ(DrawFrame()->At(5, 5), RED);
  // A quarter of blue, times 2 steps, times a part of 2, is full blue.
  material->SetColor("_tint", {0, 0, 0.25f, 1});
  material->Set("_steps", 2);
  material->Set("_part", 2);  // a whole number for a broken one
  // A name the shader doesn't declare is ignored and not stored.
  material->Set("_nothing", 5.0f);
  EXPECT_EQ(DrawFrame()->At(5, 5), BLUE);
  EXPECT_FALSE(material->Has("_nothing"));
  const Texture green(1, 1, GREEN);
  material->Set("_other", std::make_shared<Texture>(1, 1, RED));
  material->SetColor("_tint", {1, 1, 1, 1});
  // The item's own texture takes the place of _main_tex. Green times 4 is capped at full green,
  // and red from _other makes it yellow.
  items.back().texture = &green;
  EXPECT_EQ(DrawFrame()->At(5, 5), (Pixel{255, 255, 0, 255}));
}

TEST_F(Graphics, BrokenShadersShowUp) {
  int errors = 0;
  // Set before the shader is made, so that an error is counted whether it comes then or at the
  // first drawing.
  Log::SetHook(
      [&](const std::string&, const std::string&, LogType type) { errors += type == LogType::Error; });
  const auto broken =
      MakeShader("{ \"cull\": \"Off\" }\n---\n#include \"Flat.glsl\"\nvec4 Shade() { return nonsense; }\n");
  items.push_back({nullptr, {0, 0, 720, 640}, {}, std::make_shared<Material>(broken)});
  items.push_back({nullptr, {0, 640, 720, 640}, {}, std::make_shared<Material>(nullptr)});
  // The extra frame shows that the error is logged once and not with each frame.
  DrawFrame();
  const auto picture = DrawFrame();
  // The hook refers to a local variable, so it has to go before the test ends.
  Log::SetHook(nullptr);
  EXPECT_EQ(picture->At(5, 5), (Pixel{255, 0, 255, 255}));
  EXPECT_EQ(picture->At(5, 155), (Pixel{255, 0, 255, 255}));
  EXPECT_EQ(errors, 1);
}

TEST_F(Graphics, SkyStandsBehindEverything) {
  const auto sky = MakeShader(R"({ "depth_write": false }
---
#include "Flat.glsl"
vec4 Shade() { return vec4(normalize(position - _eye) * 0.5 + 0.5, 1.0); }
)");
  Camera& camera = AddCamera({0, 1, 0, 1});
  camera._clear = Clear::Sky;
  // With no sky set, the background colour is what clears the screen.
  EXPECT_EQ(DrawFrame()->At(45, 80), GREEN);
  Renderer::SetSky(std::make_shared<Material>(sky));
  // The position must not matter, only the direction. Turned by 90 degrees the camera looks along
  // +x, and (1, 0, 0) * 0.5 + 0.5 gives 255, 128, 128.
  camera.Owner().SetPosition({5, 6, 7});
  camera.Owner().SetEuler({0, 90, 0});
  EXPECT_TRUE(IsNear(DrawFrame()->At(45, 80), {255, 128, 128, 255}));
}

TEST(Camera, ScreenAndWorldAreInverse) {
  Engine engine;
  Camera& camera = SceneObject::Create("Camera").Add<Camera>();
  camera.Owner().SetPosition({1, 2, -3});
  camera.Owner().SetEuler({20, 130, 5});
  for (const bool orthographic : {false, true}) {
    camera._orthographic = orthographic;
    const Vec3 point = camera.Owner().ToWorld({0.7f, -0.4f, 3});
    const Vec3 pixels = camera.WorldToScreen(point);
    EXPECT_TRUE(Near(camera.ScreenToWorld(pixels), point));
    // The third number is the depth along the camera's axis, in units of the world, for both kinds
    // of projection.
    EXPECT_NEAR(pixels.z, 3, 1e-5);
    // The same as what the matrices draw.
    const Vec4 drawn = camera.Projection() * camera.View() * Vec4(point, 1);
    // Projection gives -1 to 1, which is spread over the 1080 x 1920 pixels that hold when no
    // renderer was started.
    EXPECT_NEAR((drawn.x / drawn.w + 1) / 2 * 1080, pixels.x, 0.01);
    EXPECT_NEAR((drawn.y / drawn.w + 1) / 2 * 1920, pixels.y, 0.01);
    const Ray ray = camera.ScreenToRay(pixels);
    // The point of the ray nearest to the given one; the two coincide if the ray passes through
    // it.
    const Vec3 met = ray.At(glm::dot(point - ray.origin, ray.direction));
    EXPECT_LT(glm::distance(met, point), 1e-4f);
  }
  camera._orthographic = false;
  // At depth 0 the whole view of a perspective camera shrinks to the place of the camera.
  EXPECT_TRUE(Near(camera.ViewportToWorld({0.5f, 0.5f, 0}), camera.Owner().Position()));
}

TEST(Camera, MainCameraIsThatOfTheActiveScene) {
  Engine engine;
  Scene& first = Scenes::CreateEmpty("First");
  Scene& second = Scenes::CreateEmpty("Second");
  const auto add = [](Scene& scene) -> Camera& {
    // Comes before Create, since new objects go to the active scene. After both calls the second
    // scene is the active one.
    Scenes::SetActive(scene);
    Camera& camera = SceneObject::Create("Camera").Add<Camera>();
    camera._is_main = true;
    return camera;
  };
  Camera& in_first = add(first);
  Camera& in_second = add(second);
  EXPECT_EQ(Camera::Main(), &in_second);
  // With the active scene's camera disabled, another scene's main camera is taken.
  in_second.SetEnabled(false);
  EXPECT_EQ(Camera::Main(), &in_first);
  Scenes::Unload(first);
  EXPECT_FALSE(Camera::Main());
}

TEST(Renderer, WorksWithoutAndStartsAnew) {
  const Texture texture(1, 1, RED);  // outlives all renderers
  const auto material = std::make_shared<Material>(nullptr);
  {
    Engine engine;
    // No renderer was started, yet sizes, captures and targets have to work.
    EXPECT_EQ(Renderer::ScreenSize(), Vec2(1080, 1920));
    engine.Step();
    EXPECT_EQ(Renderer::CaptureScreen()->Height(), 1920);
    EXPECT_EQ(RenderTarget(3, 4).ReadPixels()->Width(), 3);
  }
  // The texture was already drawn in the first run; the second renderer must upload it again and
  // not rely on what the first one made.
  for (int run = 0; run < 2; ++run) {
    Engine engine;
    Renderer::Start({.width = 9, .height = 16});
    Renderer::SetLayerDrawing(&DrawItems);
    items = {{.camera = nullptr, .box = {0, 0, 720, 1280}, .color = {}, .texture = &texture}};
    engine.Step();
    EXPECT_EQ(Renderer::CaptureScreen()->At(4, 4), RED);
    items.clear();
  }
}

// The same pictures, and what the desktop tells.
TEST(Window, ShowsFramesAndTakesEvents) {
#ifdef __SANITIZE_ADDRESS__
  // The desktop's driver is unloaded with memory of its own, which must not count as a leak of ours.
  const __lsan::ScopedDisabler no_leaks;
#endif
  // The 0 keeps a driver that is already set in the environment. It has to be set before SDL
  // starts its video.
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  Engine engine;
  Renderer::Start({.width = 90, .height = 160, .window = true});
  Renderer::SetLayerDrawing(&DrawItems);
  items = {{nullptr, {0, 0, 720, 640}, RED}};
  engine.Step();
  EXPECT_EQ(Renderer::CaptureScreen()->At(5, 5), RED);
  EXPECT_EQ(Renderer::CaptureScreen()->At(5, 155), BLACK);

  SDL_Event event{};
  event.button = {
      .type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .state = SDL_PRESSED, .x = 10, .y = 20};
  // SDL copies the event into its queue, so the variable can be used again.
  SDL_PushEvent(&event);
  event = {};
  event.key.type = SDL_KEYDOWN;
  event.key.keysym.sym = SDLK_ESCAPE;
  SDL_PushEvent(&event);
  // 12 letters of 3 bytes are 36, while SDL's plain editing event holds 32 with its final zero.
  const std::string sentence = "きょうはいいてんきですね";  // longer than a plain event
  event = {};
  event.editExt.type = SDL_TEXTEDITING_EXT;
  // Has to come from SDL's allocator, because whoever takes the event frees the text with
  // SDL_free.
  event.editExt.text = SDL_strdup(sentence.c_str());
  SDL_PushEvent(&event);
  engine.Step();
  engine.Step();
  EXPECT_EQ(Input::ComposedText(), sentence);
  EXPECT_TRUE(Input::PointerIsDown());
  // SDL counts rows from the top, the engine from the bottom: 160 - 20 = 140.
  EXPECT_EQ(Input::PointerPosition(), Vec2(10, 140));
  EXPECT_TRUE(Input::KeyIsDown(Key::Back));
  event = {};
  event.type = SDL_QUIT;
  SDL_PushEvent(&event);
  engine.Step();
  EXPECT_TRUE(Engine::IsQuitting());
  items.clear();
}

}  // namespace
}  // namespace engine
