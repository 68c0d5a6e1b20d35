#include "engine/audio/Mixer.h"

#include "engine/base/Log.h"
#include "engine/core/Work.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <alsa/asoundlib.h>

#include <cmath>
#include <cstring>
#include <mutex>

namespace engine {

namespace {

constexpr float GAIN_STEP = 1 / (0.005f * Mixer::RATE);  // from silence to full in 5 ms
constexpr int DEVICE_BLOCK = 1024;

enum class Output { None, Nowhere, Device };
std::shared_mutex output_lock;  // alone while it is opened; whoever decodes shares it, on any thread
std::atomic<Output> output = Output::None;
double left_over = 0;  // parts of a sample that the frames so far have lasted longer than was mixed

constexpr double SOONEST = 1, LATEST = 30;  // seconds until a missing device is looked for again
std::atomic<bool> wants_device = false;
std::atomic<bool> is_device_lost = false;  // unplugged, say; the library goes on asking for sound
std::atomic<bool> is_looking = false;
double next_look = SOONEST;
double look_pause = SOONEST;

std::mutex lock;  // guards the lists, the taps' contents and the picture of what is being mixed
// Never destroyed: when the display is lost its library ends the process, while the device still plays.
auto& sources = *new std::vector<std::shared_ptr<SoundSource>>;
auto& taps = *new std::vector<AudioTap*>;

// What is heard at one place. Where it gets too loud all of it is turned down for a moment: cut off at the
// top, music crackles under every tap.
class Mixture {
 public:
  std::vector<std::array<float, 2>> samples;

  void HoldInRange() {
    constexpr float FALL = 1 / (0.01f * Mixer::RATE), RISE = 1 / (0.2f * Mixer::RATE);
    _gains.resize(samples.size());
    float ahead = 1;  // it falls before the loud moment comes
    for (size_t i = samples.size(); i-- > 0;) {
      const float loudest = std::max({std::abs(samples[i][0]), std::abs(samples[i][1]), 1.0f});
      _gains[i] = ahead = std::min(ahead + FALL, 1 / loudest);
    }
    for (size_t i = 0; i < samples.size(); ++i) {
      _gain = std::min(_gain + RISE, _gains[i]);
      for (float& side : samples[i]) side = std::clamp(side * _gain, -1.0f, 1.0f);
    }
  }

 private:
  std::vector<float> _gains;
  float _gain = 1;
};
auto& mixed = *new Mixture;
auto& filmed = *new Mixture;

int16_t To16Bit(float sample) {
  return static_cast<int16_t>(std::lround(sample * 32767));
}

void LeaveOutMessage(const char*, int, const char*, int, const char*, ...) {}

bool OpenOutput(const char* driver) {
  if (SDL_WasInit(SDL_INIT_AUDIO)) SDL_QuitSubSystem(SDL_INIT_AUDIO);
  if (driver != nullptr) SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, driver, SDL_HINT_OVERRIDE);
  // Without a sound card this library writes eight lines on the terminal, and SDL tells the reason anyway.
  snd_lib_error_set_handler(&LeaveOutMessage);
  const bool opened = Mix_OpenAudioDevice(Mixer::RATE, AUDIO_S16SYS, 2, DEVICE_BLOCK, nullptr, 0) == 0;
  snd_lib_error_set_handler(nullptr);
  if (driver != nullptr) SDL_ResetHint(SDL_HINT_AUDIODRIVER);
  return opened;
}

int WatchDevice(void*, SDL_Event* event) {
  // Of a device that isn't open there is no number.
  if (event->type == SDL_AUDIODEVICEREMOVED && !event->adevice.iscapture && event->adevice.which != 0)
    is_device_lost = true;
  return 0;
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
  for (Mixture* mixture : {&mixed, &filmed}) mixture->samples.assign(length, {0, 0});
  for (const auto& source : sources) source->MixInto((source->IsFilmed() ? filmed : mixed).samples);
  for (size_t i = 0; i < length; ++i)
    for (const size_t side : {0, 1}) mixed.samples[i][side] += filmed.samples[i][side];
  for (Mixture* mixture : {&mixed, &filmed}) mixture->HoldInRange();
  for (AudioTap* tap : taps) {
    const auto& heard = (tap->_hears == AudioTap::Hears::All ? mixed : filmed).samples;
    tap->_heard.insert(tap->_heard.end(), heard.begin(), heard.end());
  }
  return mixed.samples;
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
  LookForDevice();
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
  if (output == Output::Device && !is_device_lost) return true;
  const bool is_first = !wants_device.exchange(true);
  const bool was_heard = output == Output::Device;
  if (was_heard) Mix_HookMusic(nullptr, nullptr);
  if (output.exchange(Output::None) != Output::None) Mix_CloseAudio();  // from here on frames set the pace
  is_device_lost = false;
  if (is_first) {
    SDL_InitSubSystem(SDL_INIT_EVENTS);
    SDL_AddEventWatch(&WatchDevice, nullptr);
  }
  if (!OpenOutput(nullptr)) {
    if (is_first || was_heard) Log::Warning(std::string("no sound is heard: ") + Mix_GetError());
    return false;
  }
  output = Output::Device;
  Mix_HookMusic(&Mixer::MixForDevice, nullptr);
  return true;
}

// Elsewhere, as some systems take their time to say that there is none, and ever less often.
void Mixer::LookForDevice() {
  if (!wants_device || (output == Output::Device && !is_device_lost)) return;
  const double now = Time::UnscaledNow();
  if (is_looking || now < next_look) return;
  is_looking = true;
  RunElsewhere([now] {
    look_pause = OpenDevice() ? SOONEST : std::min(look_pause * 2, LATEST);
    next_look = now + look_pause;
    SDL_TLSCleanup();  // what the library keeps for each thread, such as its last error
    is_looking = false;
  });
}

std::shared_lock<std::shared_mutex> Mixer::HoldDecoders() {
  for (;;) {
    std::shared_lock held(output_lock);
    if (output != Output::None) return held;
    held.unlock();
    const std::lock_guard guard(output_lock);
    if (output != Output::None) continue;
    if (!OpenOutput("dummy")) throw std::runtime_error(Mix_GetError());
    output = Output::Nowhere;
  }
}

void Mixer::Close() {
  FinishWork();
  if (wants_device.exchange(false)) {
    SDL_DelEventWatch(&WatchDevice, nullptr);
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
  }
  if (output != Output::None) {
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
  output = Output::None;
  is_device_lost = false;
  next_look = look_pause = SOONEST;
  left_over = 0;
  const std::lock_guard guard(lock);
  sources.clear();
}

std::shared_ptr<Voice> Mixer::Play(std::shared_ptr<Recording> recording, float volume, float scale, bool loop,
                                   bool is_filmed) {
  const auto voice = std::make_shared<Voice>(std::move(recording), volume, scale, loop, is_filmed);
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

AudioTap::AudioTap(Hears hears) : _hears(hears) {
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
