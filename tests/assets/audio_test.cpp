// Sounds play by the engine's clock, with or without a sound card.
#include <gmock/gmock.h>

#include "engine/audio/audio_source.h"
#include "engine/frame.h"
#include "support/wave_file.h"

namespace {

using namespace engine;

// Step moves the engine's clock by the given seconds, so the test doesn't wait in real time.
TEST(AudioSource, PlaysAfterItsDelayUntilTheEndOfTheClip) {
  AudioSource& source = SceneObject::Create("sound").Add<AudioSource>();
  EXPECT_FALSE(source.IsPlaying());
  source.SetClip(std::make_shared<AudioClip>(WaveFile(0.5f)));
  EXPECT_NEAR(source.Clip()->Seconds(), 0.5f, 0.01f);
  source.PlayDelayed(1);
  // Waiting for the delay already counts as playing.
  EXPECT_TRUE(source.IsPlaying());
  // The end is due at 1 + 0.5 = 1.5 seconds: at 1.4 it still plays, at 1.6 no more.
  Step(1.4f);
  EXPECT_TRUE(source.IsPlaying());
  Step(0.2f);
  EXPECT_FALSE(source.IsPlaying());

  source.loop = true;
  source.Play();
  Step(60);
  EXPECT_TRUE(source.IsPlaying());
  // A looping sound has no end of its own, but switching off its object stops it.
  source.Object().SetActive(false);
  EXPECT_FALSE(source.IsPlaying());
  DestroyNow(&source.Object());
}

TEST(AudioClip, RefusesWhatIsNoSound) {
  EXPECT_THROW(AudioClip("no sound"), std::runtime_error);
}

}  // namespace
