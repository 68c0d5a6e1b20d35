// Draws frames: into a window, or without one.
#pragma once

#include "engine/base/Math.h"
#include "engine/core/Object.h"
#include "engine/graphics/Material.h"

#include <memory>
#include <optional>
#include <span>

namespace engine {

class Camera;
class RenderTarget;

// A corner of the flat things: UI, sprites, particles.
struct FlatVertex {
  Vec3 position;  // in the world, or in layout units for overlays
  Vec2 uv;
  Pixel color;
  Vec2 inside{0};  // 0..1 over the whole image, for materials
};

// What a picture is drawn with. Overlays have layout units as their world, from the lower left corner.
struct View {
  const Camera* camera = nullptr;  // none for overlays
  Mat4 view{1};
  Mat4 projection{1};
  Vec3 eye{0};
  Vec2 pixel_size{0};
  bool is_passing = false;  // one frame of many: what is too small to see may be left out
  bool is_smooth = false;   // with anti-aliasing, for the edges of models
};

struct RendererOptions {
  int width = 1080;
  int height = 1920;
  bool window = false;
  std::string title = "Tovrik";
  // For tests: one frame of so many is drawn, and any that is looked at.
  int frames_a_drawing = 1;
  // Anti-aliasing of models while they move; none: where a graphics card draws. At rest they always have it.
  std::optional<bool> smooths_edges{};
};

// Without a renderer nothing is drawn and everything else works; the screen then still has a size.
class Renderer {
 public:
  // Until the engine goes. Throws when the machine can't draw.
  static void Start(const RendererOptions& options);
  static bool IsRunning();
  static Vec2 ScreenSize();  // in pixels
  static void SetScreenSize(int width, int height);

  // Draws the camera with everything that it sees, now, into its target or the given one.
  static void Draw(Camera& camera, RenderTarget* target = nullptr);
  // What the camera draws into right now: its own target unless Draw was given another. None: the screen.
  static const RenderTarget* TargetOf(const Camera& camera);
  // What the last frame showed. Inside a task, after waiting for the end of the frame, it's the current one.
  static std::shared_ptr<Texture> CaptureScreen();  // opaque

  // ---- for whatever draws ----
  // Draws triangles. `main_texture` stands in for the material's own one unless it is none.
  static void DrawFlat(const View& view, std::span<const FlatVertex> vertices,
                       std::span<const uint16_t> indices, const Material& material,
                       const Texture* main_texture);
  // Keeps what follows inside a rectangle of screen pixels, until the next call; none: everywhere.
  static void SetClip(const Box2* pixels);

  // Behind everything where a camera clears with the sky; none: the camera's background colour. Its shader
  // gets the directions as the world positions of a far rectangle.
  static void SetSky(std::shared_ptr<Material> sky);
  static const std::shared_ptr<Material>& Sky();

  // What stands in the world joins here: drawn for each camera, after the clearing. While it looks the same,
  // a frame may show its last picture instead.
  static void SetWorldDrawing(void (*draw)(const View& view),
                              void (*add_appearance)(const View& view, Appearance& all));
  // UI layers join here: called for each camera after the world, and once without camera for the overlays.
  static void SetLayerDrawing(void (*draw)(const View& view));
};

}  // namespace engine
