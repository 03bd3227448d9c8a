// RebelUtils: tells the marches of rebels from those of players. A rebel's uid holds the number of his wave.
#pragma once

#include <cstdint>
#include <string>

class EventFallenKnightMainConfigCell;

namespace RebelUtils {

inline constexpr int32_t REBEL_TYPE_INVALID = 0;
inline constexpr int32_t REBEL_TYPE_NORMAL_ATTACK = 1;
inline constexpr int32_t REBEL_TYPE_CITY_RALLY = 2;
inline constexpr int32_t REBEL_TYPE_FORTRESS_RALLY = 3;

bool IsRebel(int64_t uid);
/// The row of the wave; null for a player or an unknown wave.
const EventFallenKnightMainConfigCell* GetRebelConfigCell(int64_t uid);
/// Who leads the wave, and its number; empty without one.
std::string GetRebelName(int64_t uid);
/// The template of the figure on the map; empty without a wave.
std::string GetRebelModel(int64_t uid);
/// The war list shows the smallest first.
int32_t GetRebelPriority(int64_t uid);

}  // namespace RebelUtils
