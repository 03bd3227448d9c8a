// The sound card through SDL's mixer.
#include "engine/audio/audio_device.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <alsa/asoundlib.h>

#include <array>
#include <atomic>
#include <chrono>
#include <cstdlib>
#include <filesystem>

#include "engine/frame.h"
#include "engine/log.h"

namespace engine::AudioDevice {

namespace {

constexpr int Rate = 44100;
constexpr int BytesPerSecond = Rate * 2 * 2;  // of two speakers
constexpr int Sounds = 64;                    // heard at the same time

// A channel is its source's until that stops it, also when the card has played the sound to its end a moment
// earlier: otherwise the source would stop the next sound on that channel.
struct Channel {
  Mix_Chunk* samples = nullptr;  // null when it is free
  bool loops = false;
  int volume = 0;
};
std::array<Channel, Sounds> channels;

std::atomic<bool> isLost = false;
std::atomic<bool> isMissing = false;  // sounds are played to nowhere

int NoticeLoss(void*, SDL_Event* event) {
  if (event->type == SDL_AUDIODEVICEREMOVED && event->adevice.which != 0) {
    isLost = true;
  }
  return 0;
}

/// When a card was last plugged in or out, and when a sound server last began or ended; the first moment of all
/// where there is no sign of them.
std::array<std::filesystem::file_time_type, 2> LatestNews() {
  const char* runtime = std::getenv("XDG_RUNTIME_DIR");
  std::error_code problem;
  return {std::filesystem::last_write_time("/dev/snd", problem),
          std::filesystem::last_write_time(std::string(runtime ? runtime : "") + "/pulse", problem)};
}

bool MayHaveCard() {
  constexpr auto Never = std::filesystem::file_time_type::min();
  return std::getenv("SDL_AUDIODRIVER") != nullptr || std::getenv("PULSE_SERVER") != nullptr ||
         LatestNews() != std::array{Never, Never};
}

/// Where there is no card, the system's own lines would fill the terminal.
void Ignore(const char*, int, const char*, int, const char*, ...) {}

/// By a driver of SDL's, or by whichever works. The format never changes: sounds that are decoded already fit
/// the next card, too.
bool TryOpen(const char* driver) {
  if (driver != nullptr) {
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, driver, SDL_HINT_OVERRIDE);
  }
  const bool hasDriver = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
  const bool isOpen = hasDriver && Mix_OpenAudioDevice(Rate, AUDIO_S16SYS, 2, 1024, nullptr, 0) == 0;
  SDL_ResetHint(SDL_HINT_AUDIODRIVER);
  if (hasDriver && !isOpen) {  // SDL counts: once too often would end its events, too
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
  return isOpen;
}

/// False when sounds are played to nowhere.
bool OpenCard() {
  static std::string driver;  // another one would take the card from a sound server that starts again
  snd_lib_error_set_handler(&Ignore);
  const bool hasCard = MayHaveCard() && TryOpen(driver.empty() ? nullptr : driver.c_str());
  if (hasCard) {
    driver = SDL_GetCurrentAudioDriver();
  } else {
    TryOpen("dummy");
  }
  Mix_AllocateChannels(Sounds);
  isMissing = !hasCard;
  return hasCard;
}

/// A try that fails holds up a frame for 70 ms: without news they become rare.
bool IsTimeToTry() {
  using Clock = std::chrono::steady_clock;
  constexpr Clock::duration Pause = std::chrono::seconds(3);
  constexpr Clock::duration LongestPause = std::chrono::minutes(1);
  static Clock::time_point nextLook;
  static Clock::time_point nextTry = Clock::now() + Pause;
  static Clock::duration pause = Pause;
  static auto news = LatestNews();
  const Clock::time_point now = Clock::now();
  if (now < nextLook) {
    return false;
  }
  nextLook = now + Pause;
  if (const auto before = std::exchange(news, LatestNews()); isLost || before != news) {
    nextTry = now;
    pause = Pause;
  }
  if (now < nextTry || !(isLost || MayHaveCard())) {
    return false;
  }
  nextTry = now + pause;
  pause = std::min(2 * pause, LongestPause);
  return true;
}

/// Nobody tells when there is a card or a sound server again, or at last, so the game looks for it.
void ReplaceLostCard() {
  if (!isLost && !isMissing) {
    return;
  }
  const std::unique_lock lock(Decoding(), std::try_to_lock);
  if (!lock || !IsTimeToTry()) {
    return;
  }
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  isLost = false;  // the new one may be lost at once, too
  OpenCard();
  for (size_t i = 0; i < channels.size(); ++i) {
    const int channel = static_cast<int>(i);
    Mix_Volume(channel, channels[i].volume);
    if (channels[i].samples != nullptr && channels[i].loops) {
      Mix_PlayChannel(channel, channels[i].samples, -1);
    }
  }
}

const FrameTask replacing(Phase::FrameEnd, &ReplaceLostCard);

}  // namespace

std::mutex& Decoding() {
  static std::mutex decoding;
  return decoding;
}

void Open() {
  [[maybe_unused]] static const bool isOpen = [] {
    if (!OpenCard()) {
      Log(LogKind::Message, "no sound card: sounds are played to nowhere");
    }
    SDL_AddEventWatch(&NoticeLoss, nullptr);
    return true;
  }();
}

float SecondsOf(uint32_t bytes) {
  return static_cast<float>(bytes) / static_cast<float>(BytesPerSecond);
}

int Play(Mix_Chunk* samples, bool loop, float volume) {
  const auto free = std::ranges::find(channels, nullptr, &Channel::samples);
  if (free == channels.end()) {
    return -1;
  }
  const int channel = static_cast<int>(free - channels.begin());
  free->samples = samples;
  free->loops = loop;
  SetVolume(channel, volume);
  Mix_PlayChannel(channel, samples, loop ? -1 : 0);
  return channel;
}

void SetVolume(int channel, float volume) {
  if (channel >= 0) {
    channels[static_cast<size_t>(channel)].volume =
        static_cast<int>(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME);
    Mix_Volume(channel, channels[static_cast<size_t>(channel)].volume);
  }
}

void Stop(int channel) {
  if (channel >= 0) {
    Mix_HaltChannel(channel);
    channels[static_cast<size_t>(channel)].samples = nullptr;
  }
}

void SetMuted(bool isMuted) {
  Mix_MasterVolume(isMuted ? 0 : MIX_MAX_VOLUME);
}

}  // namespace engine::AudioDevice
