/*
 * Decodes a film piece by piece, as it is asked for. The constructor opens the file once per
 * Track, and a Track feeds packets to its decoder until a frame comes out. NextPicture turns such
 * frames into RGBA points, NextSound into 16-bit pairs at the mixer's rate, with converters that
 * are kept from call to call. Seek moves the tracks to a place at or before the time where
 * decoding can start; the next calls then pass over what is too early. Nothing is locked, so Seek
 * must not run beside the other calls.
 */
#include "engine/video/MovieReader.h"

#include "engine/audio/Mixer.h"
#include "engine/video/Libav.h"

#include <cmath>
#include <cstring>

namespace engine {

namespace {

// In seconds. Bounds the times that a file states, which may be anything.
constexpr double LONGEST = 24 * 60 * 60;

struct CloseInput {
  void operator()(AVFormatContext* input) const { avformat_close_input(&input); }
};

}  // namespace

// One of the file's streams. Each has the file open for itself, so that it doesn't matter how far they lie
// apart in it.
class MovieReader::Track {
 public:
  // None without such a stream.
  static std::unique_ptr<Track> Open(const std::string& path, AVMediaType type, AVCodecID codec) {
    auto track = std::make_unique<Track>();
    AVFormatContext* input = nullptr;
    // The prefix keeps a colon in the path from being read as the name of a protocol.
    libav::Check(avformat_open_input(&input, ("file:" + path).c_str(), av_find_input_format("mp4"), nullptr),
                 "the file is no film");
    track->_input.reset(input);
    // The first stream that fits in both kind and codec is taken. The others are marked so that
    // the demuxer can leave their packets out.
    for (unsigned i = 0; i < input->nb_streams; ++i) {
      AVStream* stream = input->streams[i];
      const bool is_it = track->_stream == nullptr && stream->codecpar->codec_type == type &&
                         stream->codecpar->codec_id == codec;
      if (is_it)
        track->_stream = stream;
      else
        stream->discard = AVDISCARD_ALL;
    }
    if (track->_stream == nullptr) return nullptr;
    track->_codec.reset(libav::CheckMade(avcodec_alloc_context3(avcodec_find_decoder(codec))));
    AVCodecContext& decoder = *track->_codec;
    libav::Check(avcodec_parameters_to_context(&decoder, track->_stream->codecpar), "the film is damaged");
    decoder.pkt_timebase = track->_stream->time_base;
    // The size stated by the file is checked elsewhere, but the coded pictures may differ from it;
    // this makes the decoder refuse huge ones.
    decoder.max_pixels = int64_t{LARGEST_SIDE} * LARGEST_SIDE;
    decoder.thread_count = 1;
    libav::Check(avcodec_open2(&decoder, nullptr, nullptr), "the film can't be decoded");
    return track;
  }

  const AVStream& Stream() const { return *_stream; }
  const AVFrame& Current() const { return *_frame; }
  double Start() const { return _start; }
  double End() const { return _end; }

  // Makes the next frame the current one; false at the end.
  bool Advance() {
    // The decoder is asked first and fed after, because a packet can yield no frame or several. At
    // the end of the file an empty packet makes it give out what it holds, until it reports the
    // end itself.
    while (true) {
      const int code = avcodec_receive_frame(_codec.get(), _frame.get());
      if (code == 0) {
        TakeTimes();
        return true;
      }
      // Other codes mean that it needs more or met damage. Once the input has ended there is
      // nothing more to feed, and going on would never stop.
      if (code == AVERROR_EOF || _is_at_end) return false;
      if (!SendPacket()) {
        _is_at_end = true;
        avcodec_send_packet(_codec.get(), nullptr);  // what the decoder still holds comes out
      }
    }
  }

  void Seek(double seconds) {
    // In the stream's units: with 1/90000 of a second, 2.5 seconds are 225000.
    const auto time = static_cast<int64_t>(seconds / av_q2d(_stream->time_base));
    if (av_seek_frame(_input.get(), _stream->index, time, AVSEEK_FLAG_BACKWARD) < 0)
      av_seek_frame(_input.get(), _stream->index, 0, AVSEEK_FLAG_BACKWARD);
    // Frames from the old place must not come out at the new one. This also lets a decoder that
    // had reached its end take packets again.
    avcodec_flush_buffers(_codec.get());
    _is_at_end = false;
    // Stands in as the start of the next frame if that has no time of its own.
    _end = seconds;
  }

 private:
  // A damaged packet is passed over.
  bool SendPacket() {
    // A failed reading counts as the end as well.
    if (av_read_frame(_input.get(), _packet.get()) < 0) return false;
    if (_packet->stream_index == _stream->index) avcodec_send_packet(_codec.get(), _packet.get());
    av_packet_unref(_packet.get());
    return true;
  }

  void TakeTimes() {
    const double unit = av_q2d(_stream->time_base);
    const int64_t start = _frame->best_effort_timestamp;
    // With units of 1/90000, a start of 45000 and a duration of 3000 give 0.5 to 0.533 seconds. A
    // frame without a time follows directly on the one before.
    _start = start == AV_NOPTS_VALUE ? _end : std::clamp(static_cast<double>(start) * unit, 0.0, LONGEST);
    _end = _start + std::clamp(static_cast<double>(_frame->pkt_duration) * unit, 0.0, LONGEST);
  }

  std::unique_ptr<AVFormatContext, CloseInput> _input;
  AVStream* _stream = nullptr;
  libav::Codec _codec;
  libav::Packet _packet{libav::CheckMade(av_packet_alloc())};
  libav::Frame _frame{libav::CheckMade(av_frame_alloc())};
  double _start = 0;
  double _end = 0;
  bool _is_at_end = false;
};

struct MovieReader::Converters {
  libav::Scaler scaler;
  libav::Frame colors;
  libav::Resampler resampler;
  // These three tell what the resampler was made for; a frame that differs gets a new one.
  AVSampleFormat sound_format = AV_SAMPLE_FMT_NONE;
  int sound_rate = 0;
  int sound_channels = 0;

  // To pairs at the mixer's rate. False for what can't be.
  bool Suit(const AVFrame& frame) {
    if (resampler && frame.format == sound_format && frame.sample_rate == sound_rate &&
        frame.ch_layout.nb_channels == sound_channels)
      return true;
    sound_format = static_cast<AVSampleFormat>(frame.format);
    sound_rate = frame.sample_rate;
    sound_channels = frame.ch_layout.nb_channels;
    AVChannelLayout pair;
    av_channel_layout_default(&pair, 2);
    AVChannelLayout own = frame.ch_layout;
    SwrContext* made = nullptr;
    const int code = swr_alloc_set_opts2(&made, &pair, AV_SAMPLE_FMT_S16, Mixer::RATE, &own, sound_format,
                                         sound_rate, 0, nullptr);
    resampler.reset(made);
    if (code >= 0 && swr_init(made) >= 0) return true;
    // Otherwise the next frame of the same format would match the fields above and use a resampler
    // that was never set up.
    resampler.reset();
    return false;
  }
};

MovieReader::MovieReader(const std::string& path) : _converters(std::make_unique<Converters>()) {
  // Holds for the whole process, not just for this reader.
  av_log_set_level(AV_LOG_QUIET);
  _pictures = Track::Open(path, AVMEDIA_TYPE_VIDEO, AV_CODEC_ID_H264);
  if (!_pictures) throw std::runtime_error("the file has no moving picture");
  const AVStream& stream = _pictures->Stream();
  _width = stream.codecpar->width;
  _height = stream.codecpar->height;
  if (_width < 1 || _height < 1 || _width > LARGEST_SIDE || _height > LARGEST_SIDE)
    throw std::runtime_error("the film has no size that it could have");
  // An unknown duration is a huge negative number in libav and becomes 0 here.
  _length = std::clamp(static_cast<double>(stream.duration) * av_q2d(stream.time_base), 0.0, LONGEST);
  _picture_count = static_cast<int>(std::clamp<int64_t>(stream.nb_frames, 0, INT32_MAX));
  try {
    _sound = Track::Open(path, AVMEDIA_TYPE_AUDIO, AV_CODEC_ID_AAC);
  } catch (const std::runtime_error&) {  // it can still be seen
  }
}

// Stands here because Track and Converters are complete types only in this file.
MovieReader::~MovieReader() = default;

std::optional<MovieReader::Picture> MovieReader::NextPicture() {
  std::optional<Picture> before;  // decoded only for what comes after it, but for the last of them
  while (_pictures->Advance()) {
    if (!_sought) return Convert(*_pictures);
    // The picture seen at a time is the first that ends after it: for 1.01, one from 0.96 to 1.00
    // is passed over and one from 1.00 to 1.04 is returned.
    if (_pictures->End() > *_sought) {
      _sought.reset();
      return Convert(*_pictures);
    }
    // Near its end a film may be asked for a time at which nothing new is seen any more.
    if (_length - _pictures->End() < 0.1) before = Convert(*_pictures);
  }
  // The file ended first. The last picture near the end is given once; the next call finds none.
  _sought.reset();
  return before;
}

std::optional<MovieReader::Picture> MovieReader::Convert(const Track& track) {
  const AVFrame& frame = track.Current();
  libav::Scaler& scaler = _converters->scaler;
  // The call reuses the old context or frees it itself, so the pointer must give it up beforehand
  // or it would be freed twice.
  scaler.reset(sws_getCachedContext(scaler.release(), frame.width, frame.height,
                                    static_cast<AVPixelFormat>(frame.format), _width, _height,
                                    AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
  Picture picture{track.Start(), track.End(),
                  std::vector<Pixel>(static_cast<size_t>(_width) * static_cast<size_t>(_height))};
  if (!scaler) return picture;
  // Films mostly use a reduced range of brightness, the result uses the full one. 1 << 16 is 1.0
  // for contrast and saturation.
  sws_setColorspaceDetails(scaler.get(), sws_getCoefficients(frame.colorspace),
                           frame.color_range == AVCOL_RANGE_JPEG, sws_getCoefficients(SWS_CS_DEFAULT), 1, 0,
                           1 << 16, 1 << 16);
  libav::Frame& colors = _converters->colors;
  // Can stay for good: frames of any size are scaled to _width by _height. Its rows may be longer
  // than the picture's, hence the copying row by row.
  if (!colors) colors = libav::MakePicture(_width, _height, AV_PIX_FMT_RGBA);
  sws_scale(scaler.get(), frame.data, frame.linesize, 0, frame.height, colors->data, colors->linesize);
  const size_t row = static_cast<size_t>(_width);
  for (int y = 0; y < _height; ++y)  // ours begin below
    std::memcpy(&picture.pixels[static_cast<size_t>(_height - 1 - y) * row],
                colors->data[0] + ptrdiff_t{y} * colors->linesize[0], row * sizeof(Pixel));
  return picture;
}

std::optional<MovieReader::Sound> MovieReader::NextSound() {
  while (_sound && _sound->Advance()) {
    const AVFrame& frame = _sound->Current();
    if (frame.nb_samples <= 0 || !_converters->Suit(frame)) continue;
    SwrContext* resampler = _converters->resampler.get();
    Sound sound{_sound->Start(), {}};
    // An upper bound; the real length is known after converting, and the rest is cut off.
    sound.samples.resize(static_cast<size_t>(std::max(0, swr_get_out_samples(resampler, frame.nb_samples))));
    auto* out = reinterpret_cast<uint8_t*>(sound.samples.data());
    const int length = swr_convert(resampler, &out, static_cast<int>(sound.samples.size()),
                                   const_cast<const uint8_t**>(frame.extended_data), frame.nb_samples);
    sound.samples.resize(static_cast<size_t>(std::max(0, length)));
    const double early = _sound_from - sound.start;
    if (early > 0) {
      // At a rate of 48000, a block that starts 0.01 seconds early loses 480 samples. The limit of
      // ten seconds keeps the number small however far off the sought time is.
      const auto samples = static_cast<size_t>(std::lround(std::min(early, 10.0) * Mixer::RATE));
      if (samples >= sound.samples.size()) continue;
      sound.samples.erase(sound.samples.begin(), sound.samples.begin() + static_cast<ptrdiff_t>(samples));
      sound.start = _sound_from;
    }
    return sound;
  }
  return std::nullopt;
}

void MovieReader::Seek(double seconds) {
  // NextPicture clears _sought once it is reached. _sound_from can stay, because later blocks
  // start after it.
  _sought = _sound_from = std::clamp(seconds, 0.0, LONGEST);
  _pictures->Seek(seconds);
  if (_sound) _sound->Seek(seconds);
}

}  // namespace engine
