// How sounds were played before SoundManager. No screen calls this.
#pragma once

#include "engine/audio/AudioSource.h"
#include "src/core/Common.h"

#include <map>

namespace tovrik {

// Knows its clips by the names of their files. Players are made as they are needed. A volume below 0 is the
// one that the user has set; what is stopped or paused fades quickly.
class Sound : public Component {
 public:
  enum class DEFAULT_SE { NONE = -1, OK = 0, CANSEL = 1, SHUTTER = 2 };
  enum class FADE_TYPE {
    FADE_IN = 0,    // the new music comes, the old one is gone at once
    FADE_OUT = 1,   // the old music goes, the new one waits for UnPause
    CROSS_FADE = 2  // both at the same time
  };

  void Startup();
  // Into the clips that can be played; from a built-in folder.
  void LoadClip(const std::string& folder, const std::string& key);

  // False and an error line for a clip that isn't there.
  bool PlayBGM(const std::string& key, float volume = -1, FADE_TYPE fade_type = FADE_TYPE::CROSS_FADE,
               float fade_time = 0.3f);
  bool PlaySE(const std::string& key, float volume = -1, bool is_loop = false);
  void PlayDefaultSE(DEFAULT_SE se);

  void StopBGM();
  // All that repeat and whose clip has that in its name.
  void StopTargetSE(const std::string& key);
  void Pause();
  void UnPause();
  // The players that have nothing to play.
  void RemoveCloneAudioSourceObj();

 private:
  struct Player {
    Ref<AudioSource> source;
    float volume = 0;  // without a fade
    bool is_paused = false;
    TaskHandle fade;
    bool IsFree() const { return !is_paused && !source->IsPlaying(); }
  };
  using Players = std::vector<Player>;
  using Ending = void (AudioSource::*)();

  std::shared_ptr<AudioClip> FindClip(const std::string& key) const;
  Player& PrepareFree(Players& players, const std::shared_ptr<AudioClip>& clip, float volume);
  void Start(Player& player, float fade_time);
  void End(Player& player, float fade_time, Ending ending);
  void StopAll(Players& players, float fade_time, const std::string& name = "");
  static Task Fade(Ref<AudioSource> source, float volume, float fade_time, Ending ending);

  std::map<std::string, std::shared_ptr<AudioClip>> _clips;
  Players _bgm;
  Players _se;
  Ref<AudioSource> _default_se;

  ENGINE_DESCRIBE(Sound, Component)
};

}  // namespace tovrik
