// The sound card is opened once in a process, so this test needs one of its own.
#include <SDL_audio.h>
#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/audio/audio_device.h"
#include "engine/frame.h"
#include "support/temporary_folder.h"

TEST(SoundCard, IsFoundThoughItComesLate) {
  setenv("SDL_AUDIODRIVER", "none", 1);
  engine::AudioDevice::Open();
  ASSERT_STREQ(SDL_GetCurrentAudioDriver(), "dummy");
  setenv("SDL_AUDIODRIVER", "disk", 1);
  const TemporaryFolder folder;
  setenv("SDL_DISKAUDIOFILE", (folder.path + "/sounds").c_str(), 1);
  const auto isFound = [] { return SDL_GetCurrentAudioDriver() == std::string_view("disk"); };
  for (int frame = 0; frame < 1000 && !isFound(); ++frame) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    engine::Step(0.01f);
  }
  EXPECT_TRUE(isFound());
}
