/*
 * Reads pictures from a Video4Linux device on a thread of its own and hands the newest one over as
 * a texture. The watcher fills a buffer of its own and copies each whole picture to _latest under
 * the lock; Picture swaps that out and converts it on the caller's thread, so pictures that come
 * faster than they are asked for replace each other. The camera's pose is fixed, and one made-up
 * square stands for the surfaces it would find.
 */
#include "platform/Webcam.h"

#include "engine/base/Log.h"
#include "engine/graphics/Renderer.h"

#include <fcntl.h>
#include <libv4l2.h>
#include <linux/videodev2.h>
#include <poll.h>

#include <cerrno>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <set>

namespace platform {

using namespace engine;

namespace {

// Of somebody who looks down on a table before them.
constexpr Vec3 PLACE{0, 0.5f, 0};
constexpr Vec2 ANGLES{28, 0};
constexpr float HALF_TABLE = 2;

// Some devices are only there for a camera's other data.
bool TakesPictures(int file, v4l2_capability& capability) {
  if (v4l2_ioctl(file, VIDIOC_QUERYCAP, &capability) != 0) return false;
  // A device may have several nodes: the general flags cover them all, device_caps just the one
  // that was opened, if the driver fills it in.
  const uint32_t can = (capability.capabilities & V4L2_CAP_DEVICE_CAPS) != 0 ? capability.device_caps
                                                                             : capability.capabilities;
  return (can & V4L2_CAP_VIDEO_CAPTURE) != 0;
}

struct OpenCamera {
  int file = -1;  // below 0: it doesn't work
  std::string name;
  v4l2_pix_format picture{};
};

// On success the open file belongs to the caller; in all other cases it is closed here and the
// result has file -1.
OpenCamera OpenFile(const std::string& path) {
  // Without O_NONBLOCK a read could wait for a picture without end, and Watch would not notice
  // that it should stop.
  const int file = v4l2_open(path.c_str(), O_RDWR | O_NONBLOCK | O_CLOEXEC);
  if (file < 0) return {};
  v4l2_capability capability{};
  v4l2_format format{};
  format.type = V4L2_BUF_TYPE_VIDEO_CAPTURE;
  v4l2_pix_format& picture = format.fmt.pix;
  picture.width = 1280;  // or what comes nearest
  picture.height = 720;
  picture.pixelformat = V4L2_PIX_FMT_RGB24;
  picture.field = V4L2_FIELD_ANY;
  // The driver may change what was asked for and still report success, so the answer is checked.
  // Another size is accepted, another pixel format is not.
  if (TakesPictures(file, capability) && v4l2_ioctl(file, VIDIOC_S_FMT, &format) == 0 &&
      picture.pixelformat == V4L2_PIX_FMT_RGB24 && picture.width > 0 && picture.height > 0)
    return {file, reinterpret_cast<const char*>(capability.card), picture};
  v4l2_close(file);
  return {};
}

}  // namespace

std::vector<CameraDevice::Kind> Webcam::Kinds() {
  // Sorted, so that cameras of the same name get their numbers in the order of their paths, not in
  // the folder's.
  std::set<std::string> paths;
  std::error_code none;
  for (const auto& entry : std::filesystem::directory_iterator("/dev", none))
    if (entry.path().filename().string().starts_with("video")) paths.insert(entry.path());
  std::vector<Kind> kinds;
  for (const std::string& path : paths) {
    const OpenCamera found = OpenFile(path);
    if (found.file < 0) continue;
    v4l2_close(found.file);
    // Numbered names still begin with the plain one: after "Cam" and "Cam 2" the count is 2, and
    // the third becomes "Cam 3".
    const auto same =
        std::ranges::count_if(kinds, [&](const Kind& kind) { return kind.name.starts_with(found.name); });
    kinds.push_back({same == 0 ? found.name : found.name + " " + std::to_string(same + 1),
                     [path] { return Open(path); }});
  }
  return kinds;
}

std::shared_ptr<Webcam> Webcam::Open(const std::string& path) {
  const OpenCamera found = OpenFile(path);
  if (found.file < 0) return nullptr;
  const v4l2_pix_format& picture = found.picture;
  return std::shared_ptr<Webcam>(new Webcam(found.file, static_cast<int>(picture.width),
                                            static_cast<int>(picture.height),
                                            std::max(picture.bytesperline, picture.width * 3)));
}

Webcam::Webcam(int file, int width, int height, size_t row_bytes)
    : CameraDevice(PLACE, ANGLES, {PLACE, Vec3(HALF_TABLE, PLACE.y * 0.8f, HALF_TABLE)}),
      _file(file),
      _width(width),
      _height(height),
      _row_bytes(row_bytes),
      _watcher([this] { Watch(); }) {}

Webcam::~Webcam() {
  // The flag lets Watch leave its loop, after a wait of up to PATIENCE. The file may be closed
  // only after the join, since the thread still reads from it.
  _is_closing = true;
  _watcher.join();
  v4l2_close(_file);
}

// On its own thread: pictures are decoded while they are read.
void Webcam::Watch() {
  constexpr int PATIENCE = 100;  // milliseconds, after which it looks whether it should end
  std::vector<unsigned char> bytes(_row_bytes * static_cast<size_t>(_height));
  while (!_is_closing) {
    // The first reading starts the camera: before it there is nothing to wait for.
    const ssize_t count = v4l2_read(_file, bytes.data(), bytes.size());
    // A picture that came in part is dropped, and the one before it stays.
    if (count == static_cast<ssize_t>(bytes.size())) {
      const std::scoped_lock turn(_lock);
      _latest = bytes;
    } else if (count < 0 && errno != EAGAIN && errno != EINTR) {
      Log::Warning(std::string("the camera stopped: ") + std::strerror(errno));
      return;
    }
    pollfd news{_file, POLLIN, 0};
    poll(&news, 1, PATIENCE);
  }
}

std::shared_ptr<Texture> Webcam::Picture() {
  std::vector<unsigned char> bytes;
  {
    const std::scoped_lock turn(_lock);
    // Leaves _latest empty, so no picture is converted twice, and holds the lock only for an
    // instant. When nothing new has come, the former texture is returned, which is null before the
    // first picture.
    bytes.swap(_latest);
  }
  if (bytes.empty()) return _picture;
  if (!_picture) _picture = std::make_shared<Texture>(_width, _height);
  const std::span<Pixel> pixels = _picture->EditPixels();
  for (size_t y = 0; y < static_cast<size_t>(_height); ++y) {
    // The texture's first row is the lowest one: at a height of 720, y = 0 takes the camera's row
    // 719.
    const unsigned char* from = &bytes[(static_cast<size_t>(_height) - 1 - y) * _row_bytes];
    for (size_t x = 0; x < static_cast<size_t>(_width); ++x, from += 3)
      pixels[y * static_cast<size_t>(_width) + x] = {from[0], from[1], from[2], 255};
  }
  return _picture;
}

float Webcam::FieldOfView() const {
  constexpr float WHOLE = 45;  // as most have, over the picture's height
  const Vec2 screen = Renderer::ScreenSize();
  // On a screen wider than the picture, only part of the picture's height counts. For 1280 by 720
  // on 2400 by 1080 that is 0.8, which gives about 36.7 degrees; on an upright screen it stays at
  // 1, so 45.
  const float shown =
      std::min(1.0f, static_cast<float>(_width) / static_cast<float>(_height) * screen.y / screen.x);
  return 2 * glm::degrees(std::atan(std::tan(glm::radians(WHOLE) / 2) * shown));
}

void Webcam::FindSurfaces() {
  // The surface appears once, and not before there is a picture.
  if (!_surfaces.empty() || !_picture) return;
  _surfaces.push_back({0,
                       {{-HALF_TABLE, -HALF_TABLE},
                        {HALF_TABLE, -HALF_TABLE},
                        {HALF_TABLE, HALF_TABLE},
                        {-HALF_TABLE, HALF_TABLE}}});
}

}  // namespace platform
