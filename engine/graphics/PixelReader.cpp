/*
 * Copies a render target's pixels into a GPU buffer with a fence behind the copy, so that memory
 * gets them later and drawing needn't stop. Begin puts a reading at the back of a queue; Take
 * hands out the front one once its fence has passed, so pictures come in the order they were
 * begun. Emptied buffers wait in a list for the next Begin.
 */
#include "engine/graphics/PixelReader.h"

#include "engine/graphics/Gpu.h"

#include <GLES3/gl3.h>

namespace engine {

namespace {

constexpr GLuint64 LONGEST_WAIT = 1'000'000'000;  // nanoseconds

}  // namespace

PixelReader::~PixelReader() {
  if (!Gpu::IsRunning()) return;
  for (const Reading& reading : _readings) glDeleteSync(static_cast<GLsync>(reading.done));
}

void PixelReader::Begin(const RenderTarget& target) {
  if (!Gpu::IsRunning()) return;
  const size_t length = static_cast<size_t>(target.Width()) * static_cast<size_t>(target.Height());
  GpuObject buffer;
  if (_free.empty()) {
    buffer = GpuObject(GpuObject::Kind::Buffer);
  } else {
    buffer = std::move(_free.back());
    _free.pop_back();
  }
  const Gpu::FramebufferScope scope(target.GpuFramebuffer(), target.Width(), target.Height());
  glBindBuffer(GL_PIXEL_PACK_BUFFER, buffer.Name());
  glBufferData(GL_PIXEL_PACK_BUFFER, static_cast<GLsizeiptr>(length * sizeof(Pixel)), nullptr,
               GL_STREAM_READ);
  // With a pack buffer bound, the null pointer is an offset into it: this queues a copy and
  // doesn't touch memory.
  glReadPixels(0, 0, target.Width(), target.Height(), GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
  _readings.push_back({std::move(buffer), glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0), length});
}

std::optional<std::vector<Pixel>> PixelReader::Take(bool waits) {
  if (_readings.empty() || !Gpu::IsRunning()) return std::nullopt;
  Reading& reading = _readings.front();
  const auto done = static_cast<GLsync>(reading.done);
  // A wait of 0 just asks; the flush makes sure that the fence reaches the GPU at all.
  if (glClientWaitSync(done, GL_SYNC_FLUSH_COMMANDS_BIT, waits ? LONGEST_WAIT : 0) == GL_TIMEOUT_EXPIRED)
    return std::nullopt;
  glDeleteSync(done);
  std::vector<Pixel> pixels;
  const auto size = static_cast<GLsizeiptr>(reading.length * sizeof(Pixel));
  glBindBuffer(GL_PIXEL_PACK_BUFFER, reading.buffer.Name());
  if (const void* memory = glMapBufferRange(GL_PIXEL_PACK_BUFFER, 0, size, GL_MAP_READ_BIT)) {
    const Pixel* first = static_cast<const Pixel*>(memory);
    pixels.assign(first, first + reading.length);
    glUnmapBuffer(GL_PIXEL_PACK_BUFFER);
  }
  pixels.resize(reading.length);  // also when the GPU has failed
  glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
  // The buffer moves out first, as popping ends the life of `reading`.
  _free.push_back(std::move(reading.buffer));
  _readings.pop_front();
  return pixels;
}

}  // namespace engine
