// AllianceModule: membership, pages and commands of the alliance.
#pragma once

#include <cstdint>

#include "base/ref.h"
#include "framework/core/module_manager.h"

namespace engine {
class RectTransform;
}

class AllianceModule : public BaseModule {
 public:
  /// Ranks of members.
  struct AllianceTitle {
    static constexpr int32_t CANDIDATE = 0;
    static constexpr int32_t VASSAL = 1;
    static constexpr int32_t KNIGHT = 2;
    static constexpr int32_t BARON = 3;
    static constexpr int32_t DUKE = 4;
    static constexpr int32_t TEMP_LORD = 5;
    static constexpr int32_t LORD = 6;

    static constexpr bool IsR4orAbove(int32_t title) { return title > BARON; }
    static constexpr bool IsR5OrAbove(int32_t title) { return title > DUKE; }
  };

  /// Asks for the goods of the alliance store, after forgetting the old ones.
  void GetGoodList(Ref<engine::RectTransform> lockable);
  /// Takes the fortress at a place of the map back.
  void TakeBackAllianceBuilding(int64_t x, int64_t y);
};
