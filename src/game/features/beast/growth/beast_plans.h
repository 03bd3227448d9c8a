// What the windows of growth work out before the player decides.
#pragma once

#include <optional>
#include <vector>

#include "game/base/amounts.h"
#include "game/features/beast/beast_lookups.h"

/// How many of an item it takes to fill `room` experience, at most `wanted`. The last one may go beyond it.
int64_t ItemsThatFit(int64_t wanted, int64_t itemExp, int64_t room);

struct BenefitChange {
  Benefit current;
  std::optional<Benefit> next{};  // none at the highest rank
};
/// What a beast has now, beside what it will have at its next rank.
std::vector<BenefitChange> ChangesOfNextRank(const BeastDatabaseCell& beast);

/// Whether the bag holds a piece for an empty slot: raising the rank without it would waste it.
bool HasPieceToWear(const BeastDatabaseCell& beast);

/// Makes the pieces of a beast's empty slots from materials, those from lower ones, and buys the lowest.
class QuickUpgradePlan {
 public:
  QuickUpgradePlan(const BeastDatabaseCell& beast, const BeastRankConfigCell& rank);

  Amounts consumed;  // of the bag
  int64_t needMoney = 0;

 private:
  static void GetEquipmentMaterials(int32_t i_equipment, Amounts& materialMap);
  int64_t GetRecursionPrice(int32_t i_item, int64_t need);
};

/// A beast's way through its class of stars.
struct StarProgress {
  enum class Mark { AlreadyGot, CanGet, CannotGet };
  struct Step {
    float place = 0;  // on the bar, from 0 to 1
    Mark mark = Mark::AlreadyGot;
    bool isEvolution = false;  // the first star of the next class
  };

  int32_t evolveTime = 0;
  float share = 0;
  std::vector<Step> steps;  // none at the top star

  /// None when the table lacks the star.
  static std::optional<StarProgress> Of(int32_t beastId, int32_t star, int64_t genes);
};
