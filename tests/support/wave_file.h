// A soft tone as the content of a .wav file.
#pragma once

#include <cmath>
#include <cstdint>
#include <string>

inline std::string WaveFile(float seconds) {
  constexpr uint32_t Rate = 8000;
  const uint32_t samples = static_cast<uint32_t>(seconds * Rate);
  const auto number = [](uint32_t value, int bytes) {
    std::string text;
    for (int i = 0; i < bytes; ++i) {
      text.push_back(static_cast<char>(value >> (8 * i)));
    }
    return text;
  };
  std::string file = "RIFF" + number(36 + samples, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) +
                     number(1, 2) + number(Rate, 4) + number(Rate, 4) + number(1, 2) + number(8, 2) + "data" +
                     number(samples, 4);
  for (uint32_t i = 0; i < samples; ++i) {
    file.push_back(static_cast<char>(128 + static_cast<int>(20 * std::sin(static_cast<double>(i) * 0.35))));
  }
  return file;
}
