// The sound card, opened when the first sound is loaded. Without one, sounds are played to nowhere. As soon as
// there is one, or another in place of a lost one, what plays without end goes on there.
#pragma once

#include <mutex>

struct Mix_Chunk;

namespace engine::AudioDevice {

void Open();

/// To be held by whoever decodes a sound: the card isn't replaced meanwhile.
std::mutex& Decoding();

/// Seconds that so many decoded bytes last.
float SecondsOf(uint32_t bytes);

/// Starts a sound and returns its channel, which is the caller's until Stop, or -1 when all of them are
/// taken.
int Play(Mix_Chunk* samples, bool loop, float volume);
void SetVolume(int channel, float volume);
void Stop(int channel);

/// All sounds go on, but nobody hears them.
void SetMuted(bool isMuted);

}  // namespace engine::AudioDevice
