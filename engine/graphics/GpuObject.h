// Things on the GPU that free themselves.
#pragma once

namespace engine {

// A name on the GPU. It reads as 0 once the renderer that made it has gone, and may be dropped at any time,
// on any thread.
class GpuObject {
 public:
  enum class Kind { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer, Program };

  GpuObject() = default;
  explicit GpuObject(Kind kind);
  GpuObject(GpuObject&& other) noexcept { *this = static_cast<GpuObject&&>(other); }
  GpuObject& operator=(GpuObject&& other) noexcept;
  ~GpuObject() { Free(); }

  unsigned Name() const;
  explicit operator bool() const { return Name() != 0; }

 private:
  void Free();

  Kind _kind = Kind::Texture;
  unsigned _name = 0;
  int _run = 0;  // which start of the renderer made it
};

}  // namespace engine
