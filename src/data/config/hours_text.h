// The durations in the texts of heroes' skills.
#pragma once

#include <cstdint>
#include <string>

#include "base/format.h"

/// Hours with one decimal at most, "1.5" or "2". The text is made on the first call and kept in `cache`.
inline const std::string& HoursText(int32_t seconds, std::string& cache) {
  if (cache.empty()) cache = Format("{0:0.#}", static_cast<float>(seconds) / 3600.0f);
  return cache;
}
