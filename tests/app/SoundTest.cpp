#include "src/core/SoundManager.h"

#include "engine/assets/Resources.h"
#include "engine/data/Template.h"
#include "src/core/AppSettingData.h"
#include "src/core/VekApp.h"
#include "tests/app/FreshDevice.h"

#include <gtest/gtest.h>

namespace tovrik {
namespace {

using SoundType = ProjectDefine::SoundType;

class SoundTest : public testing::Test {
 protected:
  SoundTest() {
    settings.master_volume = 50;
    settings.se_volume = 80;
    settings.bgm_volume = 100;
    sound.Startup();
  }
  AudioSource& Source(const std::string& name) { return *sound.Find(name)->Get<AudioSource>(); }
  void Step(int frames) {
    for (int i = 0; i < frames; ++i) engine.Step(0.05f);
  }

  FreshDevice device;
  Engine engine;
  AppSettingData& settings = VekApp::Instance().GetAppSettingData();
  SoundManager& sound = Resources::Load<Template>("Prefabs/SoundManager")->Instantiate<SoundManager>();
};

TEST_F(SoundTest, EffectsTakeTheSourcesInTurn) {
  ASSERT_TRUE(sound.PlaySE(2));
  EXPECT_FLOAT_EQ(Source("se1").Volume(), 0.4f);
  ASSERT_TRUE(sound.PlaySE(3, 0.5f));
  EXPECT_FLOAT_EQ(Source("se2").Volume(), 0.25f);
  for (int i = 0; i < 3; ++i) sound.PlayDefaultSE(DEFAULT_SE::SLIDE);
  for (const char* name : {"se0", "se1", "se2", "se3", "se4"}) EXPECT_TRUE(Source(name).IsPlaying()) << name;
  int calls = 0;
  EXPECT_TRUE(sound.PlaySE_(1, 1, [&] { ++calls; }));
  EXPECT_EQ(calls, 1);
  EXPECT_FLOAT_EQ(Source("se1").Volume(), 0.5f);  // the oldest gave way
  EXPECT_FALSE(sound.PlaySE(999, 1, [&] { ++calls; }));
  EXPECT_EQ(calls, 1);
}

TEST_F(SoundTest, MusicFadesFromOneSourceToTheOther) {
  sound.PlayLoadBGM(1, -1, SoundManager::FADE_TYPE::None, 0);
  EXPECT_EQ(sound.PlayingBgmId(), 1);
  EXPECT_FLOAT_EQ(Source("bgm1").Volume(), 0.5f);

  sound.LoadResourcesSound(SoundType::Bgm, 2);
  sound.PlayLoadBGM(2, -1, SoundManager::FADE_TYPE::CrossFade, 0.5f);
  Step(5);
  EXPECT_NEAR(Source("bgm0").Volume(), 0.25f, 0.06f);
  EXPECT_NEAR(Source("bgm1").Volume(), 0.25f, 0.06f);
  Step(7);
  EXPECT_FLOAT_EQ(Source("bgm0").Volume(), 0.5f);
  EXPECT_TRUE(Source("bgm1").IsMuted());

  sound.PlayLoadBGM(0);
  Step(12);
  EXPECT_TRUE(Source("bgm0").IsMuted());
  EXPECT_EQ(sound.PlayingBgmId(), 0);
}

TEST_F(SoundTest, QuickChangesLeaveTheNewestMusicAudible) {
  sound.LoadResourcesSound(SoundType::Bgm, 2);
  sound.PlayBGM(1, -1, SoundManager::FADE_TYPE::None, 0);
  sound.PlayBGM(2);
  Step(1);
  sound.PlayBGM(1);  // on the source that is still fading out
  Step(20);
  EXPECT_FLOAT_EQ(Source("bgm1").Volume(), 0.5f);
  EXPECT_FALSE(Source("bgm1").IsMuted());
  EXPECT_TRUE(Source("bgm0").IsMuted());
}

TEST_F(SoundTest, TheSameMusicStartsAgainOnlyAfterAStop) {
  sound.PlayBGM(1, 1, SoundManager::FADE_TYPE::None, 0);
  sound.PlayBGM(1, 0.5f, SoundManager::FADE_TYPE::None, 0);
  EXPECT_FLOAT_EQ(Source("bgm1").Volume(), 0.5f);
  EXPECT_FALSE(Source("bgm0").IsPlaying());
  sound.StopAllBGM();
  sound.PlayBGM(1, 0.5f, SoundManager::FADE_TYPE::None, 0);
  EXPECT_TRUE(Source("bgm0").IsPlaying());
  EXPECT_FALSE(Source("bgm1").IsPlaying());
}

}  // namespace
}  // namespace tovrik
