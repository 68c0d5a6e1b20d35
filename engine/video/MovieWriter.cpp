/*
 * Encodes pictures and sound into an mp4 file while they arrive. File opens both encoders first,
 * since the file's header describes them; then AddPicture and AddSound fill frames that are used
 * over and over, and Encode moves finished packets into the file. Pictures bring their own times,
 * while sound is placed by counting samples and has to come without gaps. Finish belongs at the
 * very end, once: it empties the encoders and writes the index that players need. Failures are
 * thrown.
 */
#include "engine/video/MovieWriter.h"

#include "engine/audio/Mixer.h"
#include "engine/video/Libav.h"

#include <cmath>
#include <cstring>

namespace engine {

namespace {

// Fine enough for pictures at uneven times: 0.5 seconds are 45000 units.
constexpr AVRational PICTURE_TIME{1, 90'000};
constexpr int64_t SOUND_BITS = 160'000;  // a second

// Also cleans up when a film is given up halfway. After Finish pb is null, and closing it again
// does nothing.
struct CloseOutput {
  void operator()(AVFormatContext* output) const {
    avio_closep(&output->pb);
    avformat_free_context(output);
  }
};

}  // namespace

class MovieWriter::File {
 public:
  File(const std::string& path, const Format& format) : _format(format) {
    AVFormatContext* output = nullptr;
    libav::Check(avformat_alloc_output_context2(&output, nullptr, "mp4", path.c_str()),
                 "no film can be made");
    _output.reset(output);
    AddPictureStream();
    AddSoundStream();
    // Comes after both encoders are open, so a machine that can't encode leaves no empty file
    // behind.
    libav::Check(avio_open(&output->pb, ("file:" + path).c_str(), AVIO_FLAG_WRITE),
                 "the film's file can't be written");
    libav::Check(avformat_write_header(output, nullptr), "the film's file can't be written");
  }

  void AddPicture(double seconds, std::span<const Pixel> pixels) {
    const auto [width, height] = std::pair(_format.width, _format.height);
    // The rows below are copied by the film's size; fewer pixels would be read beyond their end.
    if (pixels.size() != static_cast<size_t>(width) * static_cast<size_t>(height))
      throw std::invalid_argument("the picture hasn't got the film's size");
    // The encoder may still hold the last picture; then this gives us a buffer of our own instead
    // of changing what it reads.
    libav::Check(av_frame_make_writable(_picture.get()), "no film can be made");
    const size_t row = static_cast<size_t>(width);
    for (int y = 0; y < height; ++y)  // ours begin below
      std::memcpy(_colors->data[0] + ptrdiff_t{y} * _colors->linesize[0],
                  &pixels[static_cast<size_t>(height - 1 - y) * row], row * sizeof(Pixel));
    sws_scale(_scaler.get(), _colors->data, _colors->linesize, 0, height, _picture->data, _picture->linesize);
    const int64_t time = std::llround(seconds * PICTURE_TIME.den);
    // The encoder needs rising times. If the last picture was at 45000 and this one rounds to
    // 45000 too, it gets 45001.
    _picture->pts = std::max(time, _last_picture + 1);
    _last_picture = _picture->pts;
    Encode(*_picture_codec, _picture.get(), *_picture_stream);
  }

  void AddSound(std::span<const Recording::Sample> samples) {
    for (const Recording::Sample& sample : samples) {
      // The encoder wants each side in a row of its own, as floats from -1 to 1: 16384 becomes
      // 0.5.
      for (int side = 0; side < 2; ++side)
        reinterpret_cast<float*>(_sound->data[side])[_sound_length] =
            static_cast<float>(sample[static_cast<size_t>(side)]) / 32768;
      // The encoder takes blocks of exactly this length; what doesn't fill one waits for the next
      // call.
      if (++_sound_length == _sound_codec->frame_size) EncodeSound();
    }
  }

  void Finish() {
    // Only the last block may be shorter.
    if (_sound_length > 0) EncodeSound();
    Encode(*_picture_codec, nullptr, *_picture_stream);
    Encode(*_sound_codec, nullptr, *_sound_stream);
    libav::Check(av_write_trailer(_output.get()), "the film's file can't be written");
    // Closed here and not just by the deleter, which would ignore an error in writing the last
    // bytes.
    libav::Check(avio_closep(&_output->pb), "the film's file can't be written");
  }

 private:
  libav::Codec MakeCodec(const AVCodec* encoder) {
    if (encoder == nullptr) throw std::runtime_error("this machine can't encode films");
    libav::Codec codec(libav::CheckMade(avcodec_alloc_context3(encoder)));
    // In mp4 the codec's parameters stand in the file's header instead of the packets. The encoder
    // has to know this before it is opened.
    if (_output->oformat->flags & AVFMT_GLOBALHEADER) codec->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    return codec;
  }

  AVStream* AddStream(AVCodecContext& codec, AVDictionary* options = nullptr) {
    const int code = avcodec_open2(&codec, nullptr, &options);
    // Opening leaves the options it didn't use in here, so they are freed before Check can throw.
    av_dict_free(&options);
    libav::Check(code, "this machine can't encode such a film");
    AVStream* stream = libav::CheckMade(avformat_new_stream(_output.get(), nullptr));
    stream->time_base = codec.time_base;
    libav::Check(avcodec_parameters_from_context(stream->codecpar, &codec), "no film can be made");
    return stream;
  }

  void AddPictureStream() {
    _picture_codec = MakeCodec(avcodec_find_encoder_by_name("libx264"));
    AVCodecContext& codec = *_picture_codec;
    codec.width = _format.width;
    codec.height = _format.height;
    codec.pix_fmt = AV_PIX_FMT_YUV420P;
    codec.time_base = PICTURE_TIME;
    codec.framerate = {_format.frame_rate, 1};
    codec.gop_size = _format.frame_rate;  // one can jump to each second
    codec.max_b_frames = 0;
    codec.thread_count = 2;
    // These describe what the scaler makes by default. With other values players would show the
    // colours shifted.
    codec.colorspace = AVCOL_SPC_SMPTE170M;
    codec.color_primaries = AVCOL_PRI_SMPTE170M;
    codec.color_trc = AVCOL_TRC_SMPTE170M;
    codec.color_range = AVCOL_RANGE_MPEG;
    AVDictionary* options = nullptr;
    av_dict_set(&options, "preset", "superfast", 0);
    // A lower number is better: quality 0 gives 36, 0.8 gives 20 and 1 gives 16.
    av_dict_set_int(&options, "crf", std::lround(36 - 20 * std::clamp(_format.quality, 0.0f, 1.0f)), 0);
    _picture_stream = AddStream(codec, options);
    _picture_stream->avg_frame_rate = codec.framerate;

    _colors = libav::MakePicture(codec.width, codec.height, AV_PIX_FMT_RGBA);
    _picture = libav::MakePicture(codec.width, codec.height, codec.pix_fmt);
    _scaler.reset(
        libav::CheckMade(sws_getContext(codec.width, codec.height, AV_PIX_FMT_RGBA, codec.width, codec.height,
                                        codec.pix_fmt, SWS_BILINEAR, nullptr, nullptr, nullptr)));
  }

  void AddSoundStream() {
    _sound_codec = MakeCodec(avcodec_find_encoder(AV_CODEC_ID_AAC));
    AVCodecContext& codec = *_sound_codec;
    codec.sample_fmt = AV_SAMPLE_FMT_FLTP;
    codec.sample_rate = Mixer::RATE;
    codec.bit_rate = SOUND_BITS;
    codec.time_base = {1, Mixer::RATE};
    av_channel_layout_default(&codec.ch_layout, 2);
    _sound_stream = AddStream(codec);
    // Has to follow AddStream, because frame_size is known only once the encoder is open. The
    // buffer holds one full block.
    _sound->format = codec.sample_fmt;
    _sound->sample_rate = codec.sample_rate;
    _sound->nb_samples = codec.frame_size;
    libav::Check(av_channel_layout_copy(&_sound->ch_layout, &codec.ch_layout), "no film can be made");
    libav::Check(av_frame_get_buffer(_sound.get(), 0), "no film can be made");
  }

  void EncodeSound() {
    _sound->nb_samples = _sound_length;
    _sound->pts = _sound_time;
    // Time is counted in samples: with blocks of 1024 they start at 0, 1024, 2048. The exchange
    // empties the block as well.
    _sound_time += std::exchange(_sound_length, 0);
    Encode(*_sound_codec, _sound.get(), *_sound_stream);
    // Done right away, since AddSound writes into the frame without asking whether the encoder
    // still holds it.
    libav::Check(av_frame_make_writable(_sound.get()), "no film can be made");
  }

  // None: the end, all that is still held comes out.
  void Encode(AVCodecContext& codec, const AVFrame* frame, const AVStream& stream) {
    libav::Check(avcodec_send_frame(&codec, frame), "the film can't be encoded");
    while (true) {
      const int code = avcodec_receive_packet(&codec, _packet.get());
      // It wants another frame first, or has given out everything after the end.
      if (code == AVERROR(EAGAIN) || code == AVERROR_EOF) return;
      libav::Check(code, "the film can't be encoded");
      _packet->stream_index = stream.index;
      // At 28 pictures a second, 3214 units.
      if (&codec == _picture_codec.get()) _packet->duration = PICTURE_TIME.den / _format.frame_rate;
      // The muxer may have chosen other units for the stream when it wrote the header.
      av_packet_rescale_ts(_packet.get(), codec.time_base, stream.time_base);
      libav::Check(av_interleaved_write_frame(_output.get(), _packet.get()),
                   "the film's file can't be written");
      // Writing is buffered, so a full disk may show up here and not in the call above.
      libav::Check(_output->pb->error, "the film's file can't be written");
    }
  }

  const Format _format;
  std::unique_ptr<AVFormatContext, CloseOutput> _output;
  libav::Packet _packet{libav::CheckMade(av_packet_alloc())};
  libav::Codec _picture_codec;
  AVStream* _picture_stream = nullptr;
  libav::Frame _colors;
  libav::Frame _picture;
  libav::Scaler _scaler;
  // So that a first picture at 0 keeps its time.
  int64_t _last_picture = -1;
  libav::Codec _sound_codec;
  AVStream* _sound_stream = nullptr;
  libav::Frame _sound{libav::CheckMade(av_frame_alloc())};
  int _sound_length = 0;  // of what isn't encoded yet
  int64_t _sound_time = 0;
};

MovieWriter::MovieWriter(const std::string& path, const Format& format) {
  // Set for the whole process, and before File, whose encoders would otherwise print their
  // messages.
  av_log_set_level(AV_LOG_QUIET);
  _file = std::make_unique<File>(path, format);
}
MovieWriter::~MovieWriter() = default;

void MovieWriter::AddPicture(double seconds, std::span<const Pixel> pixels) {
  _file->AddPicture(seconds, pixels);
}
void MovieWriter::AddSound(std::span<const Recording::Sample> samples) {
  _file->AddSound(samples);
}
void MovieWriter::Finish() {
  _file->Finish();
}

}  // namespace engine
