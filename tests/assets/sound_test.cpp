// Sounds by name: when they begin and end, and how loud they are.
#include <gmock/gmock.h>

#include "engine/assets/asset_bundle.h"
#include "engine/scene/transform.h"
#include "framework/core/sound_manager.h"
#include "support/asset_world.h"
#include "support/wave_file.h"

namespace {

// Puts a small world of bundle files and lists behind the sound manager and steps the clock by
// hand, so that the beginning and the end of a sound can be checked closely. The tests create
// sounds by name below one parent, wait for the clip to load and then watch volume, playing state
// and the references that empty themselves. The manager is a singleton, so the fixture destroys it
// after each test.
class SoundTest : public testing::Test {
 protected:
  SoundTest() {
    world.AddBundle("static+sounds",
                    {{"tone.wav", WaveFile(0.2f)}, {"kept.wav", WaveFile(0.2f)}, {"words.txt", ""}});
    world.AddResource("ResourcesPath.json", R"({"audio": "Audio"})");
    // The name "tone" comes twice and the later row must count: with 9 s of delay the first test's
    // sound would outlast its steps.
    world.AddResource("Audio.json", R"([{"name": "tone", "delay": 9}, {"name": "tone", "delay": 0.1},
                                        {"name": "words"}, {"name": "kept", "autoDelete": false}])");
    world.Start();
    sounds.Initialize(nullptr);
  }
  ~SoundTest() override {
    sounds.Reset();
    SoundManager::DestroyInstance();
  }

  // Declared first, so it is there before the parent is placed in the scene and outlives the other
  // members.
  AssetWorld world;
  SoundManager& sounds = SoundManager::Instance();
  engine::Transform* parent = &engine::SceneObject::Create("parent").Place();
};

TEST_F(SoundTest, ASoundBeginsWhenItsClipHasArrivedAndEndsByItself) {
  const Ref<ISoundEffect> tone = sounds.Create("tone", parent);
  ASSERT_TRUE(tone);
  ASSERT_TRUE(world.FramesUntil([&] { return tone->IsPlaying(); }));
  engine::Step(0.25f);  // 0.1 s of delay, 0.2 s of sound
  EXPECT_TRUE(tone->IsPlaying());
  // Now 0.45 s have been stepped, more than the 0.3 s needed, and the reference itself must be
  // empty.
  engine::Step(0.2f);
  EXPECT_FALSE(tone);
  EXPECT_EQ(sounds.Create("unknown", parent), nullptr);
  EXPECT_NE(sounds.Create("tone", parent), nullptr);
  EXPECT_EQ(sounds.Create("tone", parent), nullptr) << "it would only be louder";
  EXPECT_NE(sounds.Create("kept", parent), nullptr);
}

TEST_F(SoundTest, AKeptSoundStaysSilentAndGivesItsClipBackWithItsParent) {
  const Ref<ISoundEffect> kept = sounds.Create("kept", parent);
  const Ref<ISoundEffect> noSound = sounds.Create("words", parent);
  // The row "words" leads to a text file, so its effect must vanish instead of waiting for a clip.
  ASSERT_TRUE(world.FramesUntil([&] { return kept->IsPlaying() && !noSound; }));
  engine::Step(1);
  ASSERT_TRUE(kept);
  EXPECT_FALSE(kept->IsPlaying());
  engine::DestroyNow(&parent->Object());
  EXPECT_THAT(engine::AssetBundle::AllLoaded(), testing::IsEmpty());
}

TEST_F(SoundTest, MusicHasAVolumeOfItsOwn) {
  sounds.SetBgmVolume(0.5f);
  sounds.PlayBGM("tone");
  const auto music = engine::FindActive("tone");
  const Ref<ISoundEffect> effect = sounds.Create("tone", parent);
  // Set after the effect was created, so the change has to reach sounds that already exist.
  sounds.SetSfxVolume(0);
  EXPECT_EQ(effect->Volume(), 0);
  EXPECT_EQ(music->Get<ISoundEffect>()->Volume(), 0.5f);
  sounds.StopBGM();
  world.Frames(1);
  EXPECT_FALSE(music);
}

TEST_F(SoundTest, ABrokenListLeavesTheSoundsThatAreKnown) {
  // A text cut off, an object in place of the list, and a list with a null in it.
  for (const char* broken : {"[{\"name", "{}", "[null]"}) {
    world.AddResource("Audio.json", broken);
    sounds.Initialize(nullptr);
    EXPECT_NE(sounds.FindSfxConfig("tone"), nullptr) << broken;
  }
  EXPECT_EQ(world.log.Count("[SoundManager]Initialize: "), 3);
}

}  // namespace
