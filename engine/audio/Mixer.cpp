#include "engine/audio/Mixer.h"

#include "engine/base/Log.h"
#include "engine/core/Work.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <cmath>
#include <cstring>
#include <mutex>

namespace engine {

namespace {

constexpr float GAIN_STEP = 1 / (0.005f * Mixer::RATE);  // from silence to full in 5 ms
constexpr int DEVICE_BLOCK = 1024;

enum class Output { None, Nowhere, Device };
std::mutex output_lock;  // while it is opened: whoever decodes may need it, on any thread
std::atomic<Output> output = Output::None;
double left_over = 0;  // parts of a sample that the frames so far have lasted longer than was mixed

std::mutex lock;  // guards the lists, the taps' contents and the picture of what is being mixed
// Never destroyed: when the display is lost its library ends the process, while the device still plays.
auto& sources = *new std::vector<std::shared_ptr<SoundSource>>;
auto& taps = *new std::vector<AudioTap*>;
auto& mixed = *new std::vector<std::array<float, 2>>;

int16_t To16Bit(float sample) {
  return static_cast<int16_t>(std::lround(sample * 32767));
}

bool OpenOutput(const char* driver) {
  if (SDL_WasInit(SDL_INIT_AUDIO)) SDL_QuitSubSystem(SDL_INIT_AUDIO);
  if (driver != nullptr) SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, driver, SDL_HINT_OVERRIDE);
  const bool opened = Mix_OpenAudioDevice(Mixer::RATE, AUDIO_S16SYS, 2, DEVICE_BLOCK, nullptr, 0) == 0;
  if (driver != nullptr) SDL_ResetHint(SDL_HINT_AUDIODRIVER);
  return opened;
}

}  // namespace

const FrameHook Mixer::FRAME_END(FrameStep::FrameEnd, &Mixer::EndFrame);
const FrameHook Mixer::SHUTDOWN(FrameStep::Shutdown, &Mixer::Close);

void Voice::MixInto(std::vector<std::array<float, 2>>& out) {
  if (paused || _ended) return;
  const float target = volume * _scale;
  const bool loops = loop;
  for (auto& sum : out) {
    _gain += std::clamp(target - _gain, -GAIN_STEP, GAIN_STEP);
    const Recording::Sample sample = _recording->At(_position);
    sum[0] += static_cast<float>(sample[0]) * _gain / 32768;
    sum[1] += static_cast<float>(sample[1]) * _gain / 32768;
    if (++_position < _recording->Length()) continue;
    _position = 0;
    if (loops) continue;
    _ended = true;
    return;
  }
}

const std::vector<std::array<float, 2>>& Mixer::Mix(size_t length) {
  mixed.assign(length, {0, 0});
  for (const auto& source : sources) source->MixInto(mixed);
  for (auto& sample : mixed)
    for (float& side : sample) side = std::clamp(side, -1.0f, 1.0f);
  for (AudioTap* tap : taps) tap->_heard.insert(tap->_heard.end(), mixed.begin(), mixed.end());
  return mixed;
}

void Mixer::MixForDevice(void*, uint8_t* out, int size) {
  const std::lock_guard guard(lock);
  for (const auto& sample : Mix(static_cast<size_t>(size) / sizeof(AudioClip::Samples::value_type)))
    for (const float side : sample) {
      const int16_t value = To16Bit(side);
      std::memcpy(out, &value, sizeof value);
      out += sizeof value;
    }
}

void Mixer::EndFrame() {
  const std::lock_guard guard(lock);
  if (output != Output::Device) {
    left_over += static_cast<double>(Time::UnscaledDelta()) * RATE;
    const auto length = static_cast<size_t>(left_over);
    left_over -= static_cast<double>(length);
    Mix(length);
  }
  std::erase_if(sources, [](const auto& source) { return source->HasEnded(); });
}

bool Mixer::OpenDevice() {
  const std::lock_guard guard(output_lock);
  if (output == Output::Device) return true;
  if (output == Output::Nowhere) Mix_CloseAudio();
  output = Output::None;
  if (!OpenOutput(nullptr)) {
    Log::Warning(std::string("no sound is heard: ") + Mix_GetError());
    return false;
  }
  output = Output::Device;
  Mix_HookMusic(&Mixer::MixForDevice, nullptr);
  return true;
}

void Mixer::EnsureDecoders() {
  const std::lock_guard guard(output_lock);
  if (output != Output::None) return;
  if (!OpenOutput("dummy")) throw std::runtime_error(Mix_GetError());
  output = Output::Nowhere;
}

void Mixer::Close() {
  FinishWork();
  if (output != Output::None) {
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
  output = Output::None;
  left_over = 0;
  const std::lock_guard guard(lock);
  sources.clear();
}

std::shared_ptr<Voice> Mixer::Play(std::shared_ptr<Recording> recording, float volume, float scale,
                                   bool loop) {
  const auto voice = std::make_shared<Voice>(std::move(recording), volume, scale, loop);
  if (voice->_recording->Length() == 0) {
    voice->Stop();
    return voice;
  }
  Add(voice);
  return voice;
}

void Mixer::Add(std::shared_ptr<SoundSource> source) {
  const std::lock_guard guard(lock);
  sources.push_back(std::move(source));
}

void Mixer::Silence(const Recording& recording) {
  const std::lock_guard guard(lock);
  for (const auto& source : sources)
    if (auto* voice = dynamic_cast<Voice*>(source.get()); voice && voice->_recording.get() == &recording)
      voice->Stop();
}

AudioTap::AudioTap() {
  const std::lock_guard guard(lock);
  taps.push_back(this);
}

AudioTap::~AudioTap() {
  const std::lock_guard guard(lock);
  std::erase(taps, this);
}

std::vector<std::array<float, 2>> AudioTap::Read() {
  const std::lock_guard guard(lock);
  return std::exchange(_heard, {});
}

AudioClip::Samples AudioTap::Read16Bit() {
  AudioClip::Samples samples;
  for (const auto& [left, right] : Read()) samples.push_back({To16Bit(left), To16Bit(right)});
  return samples;
}

}  // namespace engine
