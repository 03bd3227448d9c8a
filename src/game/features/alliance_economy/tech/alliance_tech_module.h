// AllianceTechModule: how long the player must wait before the next donation to the alliance's research.
#pragma once

#include <cstdint>
#include <optional>

#include "framework/core/module_manager.h"

class Json;

struct AllianceTechCD {
  int32_t cd = 0;  // when the cool-down ends, in server seconds
  int32_t can_donation = 0;

  void ReadJson(const Json& token);
};

class AllianceTechModule : public BaseModule {
 public:
  /// None until an answer has brought one.
  const std::optional<AllianceTechCD>& TechCd() const { return _techCd; }
  void SetTechCd(std::optional<AllianceTechCD> techCd);
  /// Seconds; -1 without a cool-down.
  int32_t LeftTime() const;
  bool NeedClearCD() const { return _techCd && _techCd->can_donation == 0; }

 private:
  std::optional<AllianceTechCD> _techCd;
};
