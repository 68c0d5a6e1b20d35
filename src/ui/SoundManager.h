// Plays music, sound effects and voices by their numbers.
#pragma once

#include "engine/audio/AudioSource.h"
#include "src/core/Common.h"
#include "src/core/DefaultSe.h"
#include "src/core/ProjectDefine.h"

#include <map>
#include <unordered_map>

namespace tovrik {

// Volumes are factors from 0 to 1; a negative one means what the user has set for that kind of sound.
class SoundManager : public Component {
 public:
  using SoundType = ProjectDefine::SoundType;
  enum class FADE_TYPE { None = 0, CrossFade = 1 };
  using DEFAULT_SE = tovrik::DEFAULT_SE;

  static Ref<SoundManager> OfApp() { return _of_app; }  // none before the app has started
  static void CreateForApp();
  void Startup();

  // ---- Clips ----
  void LoadDefaultSound(SoundType kind, int id);    // built in, kept for good
  void LoadResourcesSound(SoundType kind, int id);  // built in, until RemoveCache
  // From its bundle, until RemoveCache. `callback` runs when it was loaded, not when it was there before.
  void LoadEntryAudioClip(SoundType kind, int id, Action callback = nullptr);
  void RemoveCache() { _cache_audio_clip_dic.clear(); }

  // ---- Music ----
  // Loads it first if it must. Numbers below 1 mean silence.
  void PlayLoadBGM(int id, float volume = -1, FADE_TYPE fade_type = FADE_TYPE::CrossFade,
                   float fade_time = 0.3f);
  // What the user has chosen for making things; the usual one when it was another account's.
  static int GetEditBgmId();
  static void PlayEditBGM();
  void PlayBGM(int id, float volume = -1, FADE_TYPE fade_type = FADE_TYPE::CrossFade, float fade_time = 0.3f);
  void ChangeVolumeBGM(float volume);
  // The next request starts its music even if it is the same again; until then the old one plays on.
  bool StopAllBGM(FADE_TYPE fade_type = FADE_TYPE::None, float fade_time = 0);

  // ---- Effects and voices: false when the clip isn't loaded. The callback runs at once. ----
  bool PlaySE(int id, float volume = -1, Action callback = nullptr);
  void PlayDefaultSE(DEFAULT_SE se);
  void PlayDefaultOkSE() { PlayDefaultSE(DEFAULT_SE::OK); }
  void PlayDefaultCancelSE() { PlayDefaultSE(DEFAULT_SE::CANCEL); }
  void PlayDefaultSlideSE() { PlayDefaultSE(DEFAULT_SE::SLIDE); }
  bool PlayVOICE(int id, float volume = -1, Action callback = nullptr);
  // What the guide says aloud: built in, by its number.
  enum class GUIDE { HELLO = 1, CHEESE = 2 };
  static void Say(GUIDE words);

  // ---- No screen calls these ----
  void DeleteCash(const std::vector<std::string>& /*names_to_keep*/) {}
  int PlayingBgmId() const { return _playing_bgm_id; }
  bool PlaySE_(int id, float volume = -1, Action callback = nullptr);  // as the source's own clip
  void PlayDefaultShutterSE() { PlayDefaultSE(DEFAULT_SE::SHUTTER); }
  bool StopAllSE(FADE_TYPE = FADE_TYPE::None, float /*fade_time*/ = 0) { return true; }
  bool StopAllVOICE(FADE_TYPE = FADE_TYPE::None, float /*fade_time*/ = 0) { return true; }

 private:
  // Players of one kind, taken in turn.
  struct Sources {
    std::vector<Ref<AudioSource>> list;
    size_t index = 0;
    AudioSource& Current() const { return *list.at(index); }
    AudioSource& Next();
  };
  using Clips = std::map<std::string, std::shared_ptr<AudioClip>>;

  std::shared_ptr<AudioClip> GetAudioClip(const std::string& name) const;
  std::shared_ptr<AudioClip> FindToPlay(SoundType kind, int id) const;  // or a warning
  void AddSources(Sources& sources, SoundType kind, int count);
  bool PlayOnce(Sources& sources, SoundType kind, int id, float volume, const Action& callback,
                bool is_own_clip = false);

  Task LoadSound(SoundType kind, int id, Action callback);
  // A source has one fade: whatever it does next ends the older.
  void StartFade(AudioSource& source, Task fade);
  void StopFade(AudioSource& source);
  static Task SoundFadeIn(Ref<AudioSource> source, float fade_time);
  static Task SoundFadeOut(Ref<AudioSource> source, float fade_time);

  inline static Ref<SoundManager> _of_app;
  Ref<AudioSource> _base_audio_source;  // every player is a copy of it
  Sources _bgm;
  Sources _se;
  Sources _voice;
  Clips _un_delete_cache_audio_clip_dic;
  Clips _cache_audio_clip_dic;
  std::unordered_map<Ref<AudioSource>, TaskHandle> _fades;
  int _playing_bgm_id = 0;
  // The newest: music that was still being loaded for an older request doesn't start.
  int _requested_bgm_id = 0;

  ENGINE_DESCRIBE(SoundManager, Component, _base_audio_source)
};

// Loads a scene's sound effects ahead.
class SoundLoadBehaviour : public Component {
 public:
  void OnStart() override;
  void OnDestroyed() override;

 private:
  Task LoadAll();
  std::vector<int> _load_se_list;
  ENGINE_DESCRIBE(SoundLoadBehaviour, Component, _load_se_list)
};

}  // namespace tovrik
