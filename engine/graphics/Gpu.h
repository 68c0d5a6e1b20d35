// For whatever draws with materials: the state of the GPU, changed only where it differs.
#pragma once

#include "engine/graphics/GpuObject.h"
#include "engine/graphics/Renderer.h"

#include <span>
#include <string_view>

namespace engine {

// Code that draws gets a context through Renderer's hooks only. It may use GL itself for its own buffers,
// vertex arrays and draw calls, but changes what is listed here through this class.
//
// Vertex attributes have the same places in all shaders; a mesh that lacks one leaves it switched off.
class Gpu {
 public:
  enum Attribute : unsigned { POSITION, UV, COLOR, INSIDE, NORMAL, TANGENT, JOINTS, WEIGHTS };

  static bool IsRunning();
  static bool IsSoftware();  // there is no graphics card: a processor draws

  struct Given {
    std::string_view property;
    const Texture* texture;
  };
  // What shaders leave out unless a draw asks for it: a processor that draws would work through all of it for
  // each pixel. They see it defined by this name.
  enum Need : uint32_t { NEEDS_FOG = 1u << 30, NEEDS_LAMPS = 1u << 29, NEEDS_SHADOW = 1u << 28 };
  // Everything that the material says: program, blending, culling, depth, properties and their textures.
  // Front faces are clockwise as seen; a mirroring place is allowed for. Given textures stand in for the
  // material's own ones unless they are none. A shader that can't be compiled draws magenta.
  static void Use(const Material& material, const View& view, const Mat4& place = Mat4(1),
                  std::span<const Given> given = {}, uint32_t needs = 0);
  // For models whose corners stand in the world already: nothing has to be turned or bent.
  static void UsePlaced(const Material& material, const View& view, std::span<const Given> given = {},
                        uint32_t needs = 0);
  // Whether the material leaves some points of a model out: its shader has to say which.
  static bool HasHoles(const Material& material);
  // For the material in use: values that aren't properties (lights, bones), named as in the shader. One that
  // the shader hasn't is skipped.
  static void Set(std::string_view uniform, int value);
  static void Set(std::string_view uniform, float value);
  static void Set(std::string_view uniform, std::span<const Vec4> values);
  static void Set(std::string_view uniform, std::span<const Mat4> values);
  static void SetTexture(std::string_view uniform, unsigned gpu_name);

  static void BindVertexArray(unsigned name);
  static void BindTexture(int unit, unsigned name);
  // Makes glTexImage2D and the like work on this texture, away from those that are drawn with.
  static void EditTexture(unsigned name);
  // Wipes the whole picture, whatever the clip, unless it's told to keep to that.
  static void Clear(std::optional<Color> color, bool depth, bool keeps_to_clip = false);

  struct Framebuffer {
    unsigned name = 0;
    int width = 0;
    int height = 0;
  };
  // What is drawn goes into another framebuffer, and fills it, as long as this lives.
  class FramebufferScope {
   public:
    FramebufferScope(unsigned name, int width, int height);
    ~FramebufferScope();
    FramebufferScope(const FramebufferScope&) = delete;
    FramebufferScope& operator=(const FramebufferScope&) = delete;

   private:
    Framebuffer _former;
  };

  // ---- for the renderer ----
  static void Start();  // with a context current
  static void Stop();

 private:
  friend class GpuObject;
  static void UseWith(const Material& material, const View& view, const Mat4& place,
                      std::span<const Given> given, uint32_t more);
  static int Run();
  static void Delete(GpuObject::Kind kind, unsigned name);
};

}  // namespace engine
