/*
 * Plays music, effects and voices, each kind through its own ring of audio sources. Startup copies
 * these from _base_audio_source and loads the default clips, so it has to run before anything is
 * played. Clips are kept by name in two maps, where all playing looks for them; only PlayLoadBGM
 * loads what is missing, and other calls need it loaded before. Music moves to the next source at
 * each change, so that the old one can fade out while the new one fades in. SoundLoadBehaviour
 * loads a list of effects ahead.
 */
#include "src/ui/SoundManager.h"

#include "engine/assets/Resources.h"
#include "engine/core/ComponentType.h"
#include "src/content/UtilLoader.h"
#include "src/core/AppRoot.h"
#include "src/core/AppSettingData.h"
#include "src/core/ItemParam.h"
#include "src/core/VekDbg.h"
#include "src/net/InventoryItem.h"

namespace tovrik {

ENGINE_COMPONENT(SoundManager)
ENGINE_COMPONENT(SoundLoadBehaviour)

namespace {

using ProjectDefine::SoundType;

const AppSettingData& Settings() {
  return AppSettingData::Instance();
}

float KindRate(SoundType kind) {
  switch (kind) {
    case SoundType::Bgm:
      return Settings().GetBgmVolumeRate();
    case SoundType::Se:
      return Settings().GetSeVolumeRate();
    default:
      return Settings().GetVoiceVolumeRate();
  }
}

// A negative volume is the one that the user has set for the kind.
float HeardVolume(SoundType kind, float volume) {
  // With a master rate of 0.5 and a kind rate of 0.8, a volume of -1 gives 0.4. A volume of 0 is
  // silence and does not fall back on the setting.
  return Settings().GetMasterVolumeRate() * (volume < 0 ? KindRate(kind) : volume);
}

// A source's volume without the master volume.
float LevelOf(const AudioSource& source) {
  // Undoes HeardVolume: 0.4 at a master rate of 0.5 is level 0.8. A master rate of 0 gives level 0
  // instead of a division by zero.
  const float master = Settings().GetMasterVolumeRate();
  return master > 0 ? source.Volume() / master : 0;
}

// The part of full volume that one frame changes. With a frame of 0.02 and a fade_time of 2 it is
// 0.01, so a fade from level 0.5 takes half the time of one from 1. A fade_time of 0 or less ends
// the fade in one step.
float FadeStep(float fade_time) {
  return fade_time > 0 ? Time::Delta() / fade_time : 1;
}

std::shared_ptr<AudioClip> LoadBuiltIn(SoundType kind, int id) {
  const std::string path = "Sounds/" + Util::GetSoundTypeName(kind) + "/" + Util::GetSoundName(kind, id);
  // Asked first, so that a clip the app doesn't have gives null and is never passed to Load.
  if (!Resources::Exists(path, AssetType::Of(typeid(AudioClip)))) return nullptr;
  return Resources::Load<AudioClip>(path);
}

}  // namespace

// Takes the source whose turn was longest ago: of two, the index goes 0, 1, 0. The list must not
// be empty, as the index is taken modulo its size.
AudioSource& SoundManager::Sources::Next() {
  index = (index + 1) % list.size();
  return Current();
}

void SoundManager::CreateForApp() {
  _of_app = AppRoot::Get().CreateSysObj("Prefabs/SoundManager").Get<SoundManager>();
}

void SoundManager::Startup() {
  AddSources(_bgm, SoundType::Bgm, ProjectDefine::bgm_max_num);
  AddSources(_se, SoundType::Se, ProjectDefine::se_max_num);
  AddSources(_voice, SoundType::Voice, ProjectDefine::voice_max_num);
  LoadDefaultSound(SoundType::Bgm, ProjectDefine::default_bgm_id);
  for (const int id : {ProjectDefine::default_se_ok_id, ProjectDefine::default_se_cancel_id,
                       ProjectDefine::default_se_shutter_id, ProjectDefine::default_se_slide_id})
    LoadDefaultSound(SoundType::Se, id);
}

void SoundManager::AddSources(Sources& sources, SoundType kind, int count) {
  for (int i = 0; i < count; ++i) {
    // The copy is switched on below, whatever the state of the template.
    SceneObject& object = _base_audio_source->Owner().Copy(Owner());
    object.SetName(Util::GetSoundTypeName(kind) + std::to_string(i));
    object.SetActive(true);
    sources.list.push_back(object.Get<AudioSource>());
    sources.list.back()->SetFilmed(kind != SoundType::Se);  // or each film would end with its stop button's
  }
}

// ---- Clips ------------------------------------------------------------------------------------

void SoundManager::LoadDefaultSound(SoundType kind, int id) {
  if (auto clip = LoadBuiltIn(kind, id))
    _un_delete_cache_audio_clip_dic.emplace(Util::GetSoundName(kind, id), std::move(clip));
}

void SoundManager::LoadResourcesSound(SoundType kind, int id) {
  // A name that is already there keeps its clip, since emplace doesn't overwrite.
  if (auto clip = LoadBuiltIn(kind, id))
    _cache_audio_clip_dic.emplace(Util::GetSoundName(kind, id), std::move(clip));
}

// The callback runs only after a load that succeeded, not for a clip that is already in this map;
// who needs the clip at once looks with GetAudioClip first.
void SoundManager::LoadEntryAudioClip(SoundType kind, int id, Action callback) {
  if (!_cache_audio_clip_dic.contains(Util::GetSoundName(kind, id)))
    StartTask(LoadSound(kind, id, std::move(callback)));
}

Task SoundManager::LoadSound(SoundType kind, int id, Action callback) {
  // A bundle's clip goes before the built-in one. If there is neither, nothing is stored and the
  // callback doesn't run.
  std::shared_ptr<AudioClip> clip = co_await Util::LoadSound_ABFile_Async(kind, id);
  if (!clip) clip = LoadBuiltIn(kind, id);
  VekDbg::Log("load_sound.Current = " + (clip ? clip->Name() : ""));
  if (!clip) co_return;
  _cache_audio_clip_dic.emplace(Util::GetSoundName(kind, id), std::move(clip));
  Run(callback);
}

// The default clips are searched first, so they win over a loaded clip of the same name.
std::shared_ptr<AudioClip> SoundManager::GetAudioClip(const std::string& name) const {
  for (const Clips* clips : {&_un_delete_cache_audio_clip_dic, &_cache_audio_clip_dic})
    if (const auto found = clips->find(name); found != clips->end()) return found->second;
  return nullptr;
}

std::shared_ptr<AudioClip> SoundManager::FindToPlay(SoundType kind, int id) const {
  const std::string name = Util::GetSoundName(kind, id);
  auto clip = GetAudioClip(name);
  if (!clip) Log::Warning("【" + name + "】が読み込まれていないため再生できません");
  return clip;
}

// ---- Music ------------------------------------------------------------------------------------

int SoundManager::GetEditBgmId() {
  // The chosen music counts only while the user has it in the inventory.
  const int id = Settings().edit_bgm_id;
  const bool is_owned = InventoryItem::OfUser().IsHaveItem(ItemType::Bgm, id, 0, 0);
  return is_owned ? id : ProjectDefine::default_edit_bgm_id;
}

void SoundManager::PlayEditBGM() {
  const Ref<SoundManager> sound = SoundManager::OfApp();
  if (sound) sound->PlayLoadBGM(GetEditBgmId());
}

void SoundManager::PlayLoadBGM(int id, float volume, FADE_TYPE fade_type, float fade_time) {
  // Noted even if nothing else happens. Say 5 plays, 7 is still loading and 5 is asked for again:
  // the call returns at the next line, but when 7 arrives its callback finds 5 here and doesn't
  // start it.
  _requested_bgm_id = id;
  if (id == _playing_bgm_id) return;
  VekDbg::Log("PlayLoadBGM() id = " + std::to_string(id));
  if (GetAudioClip(Util::GetSoundName(SoundType::Bgm, id))) {
    VekDbg::Log("キャッシュから再生");
    PlayBGM(id, volume, fade_type, fade_time);
  } else if (id <= 0) {
    // An id of 0 or less without a clip means silence. The source stays the current one, so a
    // later PlayBGM takes it as the old one.
    _playing_bgm_id = id;
    StartFade(_bgm.Current(), SoundFadeOut(_bgm.Current(), fade_time));
  } else {
    VekDbg::Log("キャッシュに無いのでアセットバンドルから再生");
    LoadEntryAudioClip(SoundType::Bgm, id, [=, this] {
      if (id == _requested_bgm_id) PlayBGM(id, volume, fade_type, fade_time);
    });
  }
}

void SoundManager::PlayBGM(int id, float volume, FADE_TYPE fade_type, float fade_time) {
  _requested_bgm_id = id;
  if (id == _playing_bgm_id) return;
  const auto clip = FindToPlay(SoundType::Bgm, id);
  // The old music goes on, and as _playing_bgm_id is unchanged, a later request for this id is not
  // taken for a repeat.
  if (!clip) return;

  // Has to be taken before Next(), which moves the index that Current() reads.
  AudioSource& old_source = _bgm.Current();
  AudioSource& new_source = _bgm.Next();
  // Its fade-out from an earlier change may still be running and would turn down, mute and pause
  // the new music.
  StopFade(new_source);
  if (_playing_bgm_id < 0) new_source.Stop();  // what was left there would go on
  new_source.SetClip(clip);
  // Set before the fade starts, because SoundFadeIn takes its target from the source's volume.
  new_source.SetVolume(HeardVolume(SoundType::Bgm, volume));
  new_source.SetLoop(true);
  // SoundFadeOut leaves its source muted.
  new_source.SetMute(false);
  VekDbg::Log("next_audio_source.volume = " + std::to_string(new_source.Volume()));
  if (fade_type == FADE_TYPE::CrossFade) {
    StartFade(old_source, SoundFadeOut(old_source, fade_time));
    StartFade(new_source, SoundFadeIn(new_source, fade_time));
  } else {
    StopFade(old_source);
    old_source.Stop();
    new_source.Play();
  }
  _playing_bgm_id = id;
}

void SoundManager::ChangeVolumeBGM(float volume) {
  if (_playing_bgm_id == 0) return;  // silence goes on fading out
  // A running fade would overwrite the new volume in the next frame.
  StopFade(_bgm.Current());
  _bgm.Current().SetVolume(HeardVolume(SoundType::Bgm, volume));
}

bool SoundManager::StopAllBGM(FADE_TYPE, float) {
  _playing_bgm_id = -1;
  return true;
}

// One fade for each source, or two would set its volume by turns. The handle of a fade that has
// ended stays in the map until the next StopFade.
void SoundManager::StartFade(AudioSource& source, Task fade) {
  StopFade(source);
  _fades[source] = StartTask(std::move(fade));
}

void SoundManager::StopFade(AudioSource& source) {
  if (const auto fade = _fades.extract(source)) fade.mapped().Stop();
}

Task SoundManager::SoundFadeIn(Ref<AudioSource> source, float fade_time) {
  // Read before the volume is set to 0. The fade counts in levels without the master volume, so a
  // change of that setting is heard from the next step on. With a target of 0.8 and steps of 0.3
  // the levels are 0.3, 0.6 and 0.8.
  const float target = LevelOf(*source);
  source->SetMute(false);
  source->SetVolume(0);
  source->Play();
  for (float level = 0; level < target;) {
    level = std::min(target, level + FadeStep(fade_time));
    source->SetVolume(Settings().GetMasterVolumeRate() * level);
    co_await NextFrame{};
  }
}

Task SoundManager::SoundFadeOut(Ref<AudioSource> source, float fade_time) {
  VekDbg::Log("+++++ SoundManager.SoundFadeOut()");
  if (!source->IsPlaying()) co_return;
  for (float level = LevelOf(*source); source->Volume() > 0;) {
    // The lower bound brings the volume to exactly 0, which ends the loop: from 0.5 in steps of
    // 0.2 the levels are 0.3, 0.1 and 0.
    level = std::max(0.0f, level - FadeStep(fade_time));
    source->SetVolume(Settings().GetMasterVolumeRate() * level);
    co_await NextFrame{};
  }
  source->SetMute(true);
  source->Pause();  // who comes back hears it go on; and nothing is decoded meanwhile
}

// ---- Effects and voices -----------------------------------------------------------------------

bool SoundManager::PlayOnce(Sources& sources, SoundType kind, int id, float volume, const Action& callback,
                            bool is_own_clip) {
  // False means that the clip isn't loaded; no source is used up then and the callback doesn't
  // run.
  const auto clip = FindToPlay(kind, id);
  if (!clip) return false;
  AudioSource& source = sources.Next();
  // Once all sources of the kind have had their turn, this cuts off the oldest sound if it is
  // still playing.
  source.Stop();
  source.SetClip(is_own_clip ? clip : nullptr);
  source.SetVolume(HeardVolume(kind, volume));
  source.SetLoop(false);
  if (is_own_clip)
    source.Play();
  else
    source.PlayOneShot(clip);
  // Runs as soon as the sound has started, not when it ends.
  Run(callback);
  return true;
}

bool SoundManager::PlaySE(int id, float volume, Action callback) {
  return PlayOnce(_se, SoundType::Se, id, volume, callback);
}

bool SoundManager::PlaySE_(int id, float volume, Action callback) {
  return PlayOnce(_se, SoundType::Se, id, volume, callback, true);
}

bool SoundManager::PlayVOICE(int id, float volume, Action callback) {
  return PlayOnce(_voice, SoundType::Voice, id, volume, callback);
}

void SoundManager::Say(GUIDE words) {
  const Ref<SoundManager> sound = SoundManager::OfApp();
  if (!sound) return;
  // Loads at once and without a task, so PlayVOICE finds the clip in the next line.
  sound->LoadResourcesSound(SoundType::Voice, static_cast<int>(words));
  sound->PlayVOICE(static_cast<int>(words));
}

void SoundManager::PlayDefaultSE(DEFAULT_SE se) {
  // In the order of DEFAULT_SE.
  constexpr int IDS[] = {ProjectDefine::default_se_ok_id, ProjectDefine::default_se_cancel_id,
                         ProjectDefine::default_se_shutter_id, ProjectDefine::default_se_slide_id};
  // As an unsigned number, a negative value becomes a huge one, so the one comparison below keeps
  // out everything beyond the table.
  const auto index = static_cast<size_t>(se);
  if (index < std::size(IDS)) PlaySE(IDS[index]);
}

// ---- Loading ahead ----------------------------------------------------------------------------

void SoundLoadBehaviour::OnStart() {
  StartTask(LoadAll());
}

Task SoundLoadBehaviour::LoadAll() {
  // This object may start before the app's SoundManager has been made.
  co_await Until{[] { return static_cast<bool>(SoundManager::OfApp()); }};
  for (const int id : _load_se_list) {
    VekDbg::Log("SoundLoadMonoBehaviour サウンド読み込み se_id = " + std::to_string(id));
    SoundManager::OfApp()->LoadResourcesSound(SoundType::Se, id);
  }
  VekDbg::Log("SoundLoadMonoBehaviour サウンド読み込み完了!!");
}

void SoundLoadBehaviour::OnDestroyed() {
  VekDbg::Log("SoundLoadMonoBehaviour サウンドのキャッシュ削除!!");
}

}  // namespace tovrik
