// How a soldier looks for enemies and for room on the grid.
#include <algorithm>
#include <cmath>

#include "game/features/battle/ai/group_ai.h"
#include "game/features/battle/ai/troop_ai.h"

// Soldiers find enemies and free cells here by reading which actors have reserved each cell of the
// grid. The searches that look for an enemy store him in Target and hand back a cell to strike
// from, so calling one changes whom the soldier is after even if the result goes unused.
// Directions are counted along the troop's own y direction, which lets both sides share the same
// search order. The cell helpers only read the grid and reserve nothing; that is left to the
// caller.
BaseAI* GroupAI::GetTargetByCamp(const GridSystem::GridInfo* info, int32_t camp) {
  if (info != nullptr) {
    for (const GridSystem::LockInfo& entry : info->allActor) {
      if (BaseAI* holder = entry.ValidActor(); holder && holder->Camp() == camp) {
        return holder;
      }
    }
  }
  return nullptr;
}

bool GroupAI::HasTarget(int32_t camp, AICoordinate inCoord) const {
  const GridSystem::GridInfo* cell = Grid().GetGridInfo(inCoord);
  return cell != nullptr && std::ranges::any_of(cell->allActor, [camp](const GridSystem::LockInfo& entry) {
           const BaseAI* holder = entry.ValidActor();
           return holder != nullptr && holder->Camp() != camp;
         });
}

bool GroupAI::CheckGridBlank(AICoordinate coord) const {
  const GridSystem::GridInfo* cell = Grid().GetGridInfo(coord);
  // A coordinate for which the grid has no info counts as blank.
  return cell == nullptr || cell->IsEmpty();
}

std::optional<AICoordinate> GroupAI::GetBlankCoord(AICoordinate inCoord) const {
  const int32_t ahead = InTroop->TroopDirection();
  // For an enemy at (5, 8) and a direction of 1, the order is (5, 7), (4, 8), (6, 8), (5, 9).
  // Diagonal cells aren't tried.
  for (const AICoordinate side : {AICoordinate{0, -ahead}, {-1, 0}, {1, 0}, {0, ahead}}) {
    if (CheckGridBlank(inCoord + side)) {
      return inCoord + side;
    }
  }
  return std::nullopt;
}

std::optional<AICoordinate> GroupAI::FindTarget(int32_t camp, AICoordinate inCoord, int32_t findSize) {
  const GridSystem& grid = Grid();
  const int32_t direction = InTroop->TroopDirection();
  // The steps below count y in the troop's direction.
  const auto cellAt = [&](AICoordinate step) {
    return inCoord + AICoordinate{step.coordX, step.coordY * direction};
  };

  // The eight neighbours come first, those in front before those behind. An enemy there can be
  // struck from where the soldier stands, so his own cell is returned.
  for (const AICoordinate step :
       {AICoordinate{0, 1}, {-1, 1}, {1, 1}, {-1, 0}, {1, 0}, {0, -1}, {-1, -1}, {1, -1}}) {
    if (BaseAI* enemy = GetTargetByCamp(grid.GetGridInfo(cellAt(step)), camp)) {
      Target = enemy;
      return inCoord;
    }
  }
  // Each ring holds the cells whose x and y steps add up to its number, so nearer enemies win. For
  // ring 3 and x = 1 the steps are (1, 2), (1, -2), (-1, 2) and (-1, -2). A findSize below 2
  // leaves only the neighbours.
  for (int32_t ring = 2; ring <= findSize; ++ring) {
    for (int32_t x = 0; x <= ring; ++x) {
      for (const AICoordinate step :
           {AICoordinate{x, ring - x}, {x, x - ring}, {-x, ring - x}, {-x, x - ring}}) {
        BaseAI* enemy = GetTargetByCamp(grid.GetGridInfo(cellAt(step)), camp);
        // An enemy with no free cell beside him is passed over, and the search goes on to others.
        if (const auto beside = enemy ? GetBlankCoord(cellAt(step)) : std::nullopt) {
          Target = enemy;
          return beside;
        }
      }
    }
  }
  Target = nullptr;
  return std::nullopt;
}

std::optional<AICoordinate> GroupAI::FindTargetFull(AICoordinate inCoord) {
  // The Target stays set even when no cell beside him is free and nothing is returned.
  const BaseAI* enemy = GetNearestTarget(inCoord);
  return enemy ? GetBlankCoord(enemy->GetCurrentCoord()) : std::nullopt;
}

BaseAI* GroupAI::GetNearestTarget(AICoordinate coord) {
  const Troop* enemies = GetTargetTroop();
  if (enemies == nullptr) {
    // Here the old Target is kept, whereas GetRandomTarget clears it when there is no target
    // troop.
    return nullptr;
  }
  Target = enemies->GetNearestMember(coord);
  return Target.Get();
}

BaseAI* GroupAI::GetRandomTarget() {
  const Troop* enemies = GetTargetTroop();
  Target = enemies ? enemies->GetRandomMember() : nullptr;
  return Target.Get();
}

bool GroupAI::CanAttackTarget() const {
  if (!Target || !Target->IsValid()) {
    return false;
  }
  const AICoordinate way = Target->GetCurrentCoord() - currentCoord;
  return std::abs(way.coordX) <= 1 && std::abs(way.coordY) <= 1;
}

std::optional<AICoordinate> GroupAI::GetForwardBlank() const {
  const BaseTroopAI& troop = InTroop->AI();
  const AICoordinate center = troop.CurrentCoord();
  AICoordinate step = troop.GetTargetDir();
  // Without a direction to march in, he heads for the centre of his troop.
  if (step.IsZero()) {
    step = (center - currentCoord).Signs();
  }
  const int32_t halfSide = std::max(InTroop->Row(), InTroop->Column) / 2;
  // The half diagonal of the formation's square, plus two. With 5 rows and 8 columns, halfSide is
  // 4, 5.656 rounds up to 6, and reach is 8, so a cell must be less than 8 from the centre.
  const int32_t reach = static_cast<int32_t>(std::ceil(static_cast<float>(halfSide) * 1.414f)) + 2;
  const auto isOpen = [&](AICoordinate cell) {
    return (cell - center).AbsDistance() < reach && CheckGridBlank(cell);
  };

  const AICoordinate ahead = currentCoord + step;
  // While the centre lies ahead, a step forward brings him closer to it, so the cell ahead needs
  // only to be blank, however far off he is.
  const bool isBehindCenter = AICoordinate::Dot(center - currentCoord, step) >= 1;
  if (isBehindCenter ? CheckGridBlank(ahead) : isOpen(ahead)) {
    return ahead;
  }
  if (isBehindCenter && step.AbsDistance() == 1) {
    // At right angles to the step: (0, 1) gives (1, 0), so he tries the cells to the left and
    // right of the one ahead.
    const AICoordinate aside{std::abs(step.coordY), std::abs(step.coordX)};
    for (const AICoordinate cell : {ahead - aside, ahead + aside}) {
      if (isOpen(cell)) {
        return cell;
      }
    }
  }
  return std::nullopt;
}

// Requires a target troop. A soldier at (4, 3) whose troop is at (5, 5) gets (4, 18) when the
// target troop is at (5, 20).
AICoordinate GroupAI::GetTargetSameCoord() const {
  return currentCoord - Grid().GetCoordinate(InTroop->Position()) +
         Grid().GetCoordinate(GetTargetTroop()->Position());
}

int32_t GroupAI::DistanceToTroopHeadOnYAxis(int32_t coordY, int32_t troopHeadY) const {
  // Positive when coordY lies beyond the head in the marching direction: with direction -1, 4
  // against a head at 6 gives 2.
  return (coordY - troopHeadY) * InTroop->TroopDirection();
}
