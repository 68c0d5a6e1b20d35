// A real camera, through the system's video devices.
#pragma once

#include "platform/CameraDevice.h"

#include <atomic>
#include <mutex>
#include <thread>

namespace platform {

// It can't tell how it moves, so there is one surface, as if it looked down on a table.
class Webcam : public CameraDevice {
 public:
  // Each camera that works. Two of one make have a number behind their names.
  static std::vector<Kind> Kinds();
  ~Webcam() override;

  std::shared_ptr<engine::Texture> Picture() override;
  float FieldOfView() const override;
  bool IsTracking() const override { return false; }
  void FindSurfaces() override;

 private:
  static std::shared_ptr<Webcam> Open(const std::string& path);
  Webcam(int file, int width, int height, size_t row_bytes);
  void Watch();

  const int _file;
  const int _width;
  const int _height;
  const size_t _row_bytes;
  std::shared_ptr<engine::Texture> _picture;
  std::mutex _lock;
  std::vector<unsigned char> _latest;  // red, green and blue from the upper left; empty: taken already
  std::atomic<bool> _is_closing = false;
  std::thread _watcher;
};

}  // namespace platform
