// What the reader and the writer of films share: things of the libav libraries that free themselves.
#pragma once

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <memory>
#include <stdexcept>
#include <string>

namespace engine::libav {

template <auto Free>
struct FreedBy {
  template <class T>
  void operator()(T* thing) const {
    Free(&thing);
  }
};
using Codec = std::unique_ptr<AVCodecContext, FreedBy<&avcodec_free_context>>;
using Frame = std::unique_ptr<AVFrame, FreedBy<&av_frame_free>>;
using Packet = std::unique_ptr<AVPacket, FreedBy<&av_packet_free>>;
using Resampler = std::unique_ptr<SwrContext, FreedBy<&swr_free>>;
struct FreeScaler {
  void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
};
using Scaler = std::unique_ptr<SwsContext, FreeScaler>;

// Throws for an error, gives everything else back.
inline int Check(int code, const char* what) {
  if (code >= 0) return code;
  char reason[AV_ERROR_MAX_STRING_SIZE] = "";
  av_strerror(code, reason, sizeof reason);
  throw std::runtime_error(std::string(what) + ": " + reason);
}
template <class T>
T* CheckMade(T* thing) {
  if (thing == nullptr) throw std::bad_alloc();
  return thing;
}

// With room behind each row: the fast ways of converting write and read beyond its end.
inline Frame MakePicture(int width, int height, AVPixelFormat format) {
  Frame frame(CheckMade(av_frame_alloc()));
  frame->width = width;
  frame->height = height;
  frame->format = format;
  Check(av_frame_get_buffer(frame.get(), 0), "there is no room for a picture");
  return frame;
}

}  // namespace engine::libav
