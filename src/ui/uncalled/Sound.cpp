/*
 * Plays music and effects through two pools of players that grow on demand and are reused.
 * LoadClip fills the map of clips; PlayBGM and PlaySE look a clip up and get a player from
 * PrepareFree. Start and End move a player's volume with a fade task and stop the previous one
 * first, so two fades never pull at the same player. Startup must run before PlayDefaultSE, which
 * uses a source of its own outside the pools.
 */
#include "src/ui/uncalled/Sound.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "src/core/AppSettingData.h"
#include "src/core/ProjectDefine.h"
#include "src/core/VekDbg.h"

namespace tovrik {

ENGINE_COMPONENT(Sound)

namespace {

constexpr float QUICK_FADE = 0.1f;
constexpr const char* FREE_NAME = "Player";

// A negative volume means the user's settings: a rate of 0.5 with a master rate of 0.8 plays at
// 0.4. Zero is a real volume, so it stays silent.
float VolumeToPlay(float volume, float kind_rate) {
  return volume < 0 ? kind_rate * AppSettingData::Instance().GetMasterVolumeRate() : volume;
}

}  // namespace

void Sound::Startup() {
  LoadClip("bgm", ProjectDefine::default_bgm);
  for (const char* key :
       {ProjectDefine::default_se_ok, ProjectDefine::default_se_cansel, ProjectDefine::default_se_shutter})
    LoadClip("se", key);
  _default_se = Owner().AddChild("DefaultSe").Add<AudioSource>();
}

void Sound::LoadClip(const std::string& folder, const std::string& key) {
  _clips[key] = Resources::Load<AudioClip>("Sounds/" + folder + "/" + key);
}

// An unknown key and a key with a null clip are logged differently, but both return null, so
// callers have one case to test.
std::shared_ptr<AudioClip> Sound::FindClip(const std::string& key) const {
  const auto found = _clips.find(key);
  if (found == _clips.end())
    VekDbg::LogError("再生データが読み込まれていません : " + key);
  else if (!found->second)
    VekDbg::LogError("再生データがありません");
  return found == _clips.end() ? nullptr : found->second;
}

// ---- Players ----------------------------------------------------------------------------------

Sound::Player& Sound::PrepareFree(Players& players, const std::shared_ptr<AudioClip>& clip, float volume) {
  // A paused player isn't free, although its source is silent. The reference returned points into
  // the vector, so it holds only until the pool grows or shrinks.
  auto player = std::ranges::find_if(players, &Player::IsFree);
  if (player == players.end())
    player = players.insert(player, {.source = Owner().AddChild(FREE_NAME).Add<AudioSource>()});
  // The last sound may have ended in the middle of a fade, which would go on changing the volume
  // of the new one.
  player->fade.Stop();
  player->volume = volume;
  player->source->SetClip(clip);
  player->source->SetVolume(volume);
  return *player;
}

void Sound::Start(Player& player, float fade_time) {
  player.fade.Stop();
  player.is_paused = false;
  // A source that still plays, as when UnPause comes during the fade of Pause, goes on from its
  // present volume; a silent one starts at 0.
  if (!player.source->IsPlaying()) {
    player.source->SetVolume(0);
    player.source->Play();
  }
  player.fade = StartTask(Fade(player.source, player.volume, fade_time, nullptr));
}

void Sound::End(Player& player, float fade_time, Ending ending) {
  player.fade.Stop();
  player.fade = StartTask(Fade(player.source, 0, fade_time, ending));
}

// Takes the source and not the Player, which can move in its vector while this waits.
Task Sound::Fade(Ref<AudioSource> source, float volume, float fade_time, Ending ending) {
  while (source && source->Volume() != volume) {
    // The time is for the whole way from 0 to 1: at 0.3 with frames of 0.1 a step is a third, so
    // starting from 0.5 takes about half as long. A time of 0 gives a step of 1, and the clamp
    // prevents overshooting.
    const float step = fade_time > 0 ? Time::Delta() / fade_time : 1;
    source->SetVolume(source->Volume() + std::clamp(volume - source->Volume(), -step, step));
    co_await NextFrame{};
  }
  if (source && ending != nullptr) ((*source).*ending)();
}

// ---- Music and effects ------------------------------------------------------------------------

bool Sound::PlayBGM(const std::string& key, float volume, FADE_TYPE fade_type, float fade_time) {
  const auto clip = FindClip(key);
  if (!clip) return false;
  // Comes before the new player is set up, or that one would be stopped along with the old music.
  StopAll(_bgm, fade_type == FADE_TYPE::FADE_IN ? 0 : fade_time);
  Player& next = PrepareFree(_bgm, clip, VolumeToPlay(volume, AppSettingData::Instance().GetBgmVolumeRate()));
  next.source->SetLoop(true);
  // Marking it as paused keeps the silent player from being reused and lets UnPause start it.
  next.is_paused = fade_type == FADE_TYPE::FADE_OUT;
  if (!next.is_paused) Start(next, fade_time);
  return true;
}

bool Sound::PlaySE(const std::string& key, float volume, bool is_loop) {
  const auto clip = FindClip(key);
  if (!clip) return false;
  const float rate = AppSettingData::Instance().GetSeVolumeRate();
  AudioSource& source = *PrepareFree(_se, clip, VolumeToPlay(volume, rate)).source;
  // A looping effect carries its key as the object's name, which is what StopTargetSE searches. A
  // reused player gets the neutral name back.
  source.Owner().SetName(is_loop ? key : FREE_NAME);
  source.SetLoop(is_loop);
  source.Play();
  return true;
}

void Sound::PlayDefaultSE(DEFAULT_SE se) {
  // In the order of DEFAULT_SE.
  constexpr const char* KEYS[] = {ProjectDefine::default_se_ok, ProjectDefine::default_se_cansel,
                                  ProjectDefine::default_se_shutter};
  const auto index = static_cast<size_t>(se);
  // NONE is -1 and becomes a huge index, so it fails the bounds check and gives a null clip.
  const auto clip = index < std::size(KEYS) ? FindClip(KEYS[index]) : nullptr;
  _default_se->SetVolume(VolumeToPlay(-1, AppSettingData::Instance().GetSeVolumeRate()));
  _default_se->PlayOneShot(clip);
}

void Sound::StopAll(Players& players, float fade_time, const std::string& name) {
  for (Player& player : players) {
    // Part of a name is enough: stopping "rain" also stops a loop named "heavy_rain".
    if (player.IsFree() || player.source->Owner().Name().find(name) == std::string::npos) continue;
    // Otherwise UnPause would start the player that is being stopped.
    player.is_paused = false;
    End(player, fade_time, &AudioSource::Stop);
  }
}

void Sound::StopBGM() {
  StopAll(_bgm, QUICK_FADE);
}

void Sound::StopTargetSE(const std::string& key) {
  StopAll(_se, QUICK_FADE, key);
}

void Sound::Pause() {
  for (Players* players : {&_bgm, &_se})
    for (Player& player : *players) {
      // Those already paused keep their state, including music that still waits after FADE_OUT.
      if (player.IsFree() || player.is_paused) continue;
      player.is_paused = true;
      End(player, QUICK_FADE, &AudioSource::Pause);
    }
}

void Sound::UnPause() {
  for (Players* players : {&_bgm, &_se})
    for (Player& player : *players)
      if (player.is_paused) Start(player, QUICK_FADE);
}

void Sound::RemoveCloneAudioSourceObj() {
  for (Players* players : {&_bgm, &_se})
    std::erase_if(*players, [](const Player& player) {
      // Asked before Destroy, as IsFree reads the source. Erasing the entry alone would leave its
      // object in the scene.
      const bool is_free = player.IsFree();
      if (is_free) player.source->Owner().Destroy();
      return is_free;
    });
}

}  // namespace tovrik
