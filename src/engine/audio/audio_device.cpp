// The sound card through SDL's mixer.
#include "engine/audio/audio_device.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <cstdlib>
#include <filesystem>

#include "engine/log.h"

namespace engine::AudioDevice {

namespace {

constexpr int Rate = 44100;
constexpr int Sounds = 64;  // heard at the same time

// A channel is its source's until that stops it, also when the card has played the sound to its end a moment
// earlier: otherwise the source would stop the next sound on that channel.
std::array<bool, Sounds> isTaken{};

/// Asking for a card where there is none writes a dozen lines of the system's own.
bool MayHaveCard() {
  const char* runtime = std::getenv("XDG_RUNTIME_DIR");
  std::error_code problem;
  return std::getenv("SDL_AUDIODRIVER") != nullptr || std::getenv("PULSE_SERVER") != nullptr ||
         std::filesystem::exists("/dev/snd", problem) ||
         (runtime != nullptr && std::filesystem::exists(std::string(runtime) + "/pulse", problem));
}

bool TryOpen() {
  return SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(Rate, AUDIO_S16SYS, 2, 1024) == 0;
}

}  // namespace

void Open() {
  static const bool isOpen = [] {
    if (!MayHaveCard() || !TryOpen()) {
      Log(LogKind::Message, "no sound card: sounds are played to nowhere");
      SDL_QuitSubSystem(SDL_INIT_AUDIO);
      SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
      if (!TryOpen()) {
        return false;
      }
    }
    Mix_AllocateChannels(Sounds);
    return true;
  }();
  (void)isOpen;
}

float SecondsOf(uint32_t bytes) {
  int rate = Rate, channels = 2;
  uint16_t format = AUDIO_S16SYS;
  Mix_QuerySpec(&rate, &format, &channels);
  return static_cast<float>(bytes) / static_cast<float>(rate * channels * (SDL_AUDIO_BITSIZE(format) / 8));
}

int Play(Mix_Chunk* samples, bool loop, float volume) {
  const int channel = static_cast<int>(std::ranges::find(isTaken, false) - isTaken.begin());
  if (channel == Sounds) {
    return -1;
  }
  isTaken[static_cast<size_t>(channel)] = true;
  SetVolume(channel, volume);
  Mix_PlayChannel(channel, samples, loop ? -1 : 0);
  return channel;
}

void SetVolume(int channel, float volume) {
  if (channel >= 0) {
    Mix_Volume(channel, static_cast<int>(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME));
  }
}

void Stop(int channel) {
  if (channel >= 0) {
    Mix_HaltChannel(channel);
    isTaken[static_cast<size_t>(channel)] = false;
  }
}

void SetMuted(bool isMuted) {
  Mix_MasterVolume(isMuted ? 0 : MIX_MAX_VOLUME);
}

}  // namespace engine::AudioDevice
