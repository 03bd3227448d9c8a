// Kinds of timed jobs and of waiting times, states of quests, ranks of alliance members.
#pragma once

#include <cstdint>

// Kinds of the player's timed jobs.
namespace UserJobConstant {
inline constexpr int32_t PEACE_SHIELD = 1;
inline constexpr int32_t BUILDING_CONSTRUCTION = 2;
inline constexpr int32_t BUILDING_TRANSFORM = 3;
inline constexpr int32_t RESOURCE_MATERIAL_BOOST = 4;
inline constexpr int32_t RESOURCE_ENERGY_BOOST = 5;
inline constexpr int32_t RESOURCE_AMMO_BOOST = 6;
inline constexpr int32_t RESOURCE_GOLD_BOOST = 7;
inline constexpr int32_t TRAIN_TROOP = 8;
inline constexpr int32_t RECOVER_CITY_STATE = 9;
inline constexpr int32_t RESOURCE_COMBINE = 10;
inline constexpr int32_t HERO_SKILL_BOOST = 11;
inline constexpr int32_t ONE_MORE_BUILD_QUEUE = 12;
inline constexpr int32_t RESEARCH = 13;
inline constexpr int32_t FORGE_EQUIPMENT = 14;
inline constexpr int32_t HEALING_TROOPS = 15;
inline constexpr int32_t REPAIRING_RESOURCE = 16;
inline constexpr int32_t CITY_BUFF = 17;
inline constexpr int32_t START_RALLY_ATTACK = 18;
inline constexpr int32_t BEAST_HEALING = 19;
inline constexpr int32_t FIRE_CLEAR_AWAY = 20;
inline constexpr int32_t FIRST_BEAST = 21;
inline constexpr int32_t VIP = 22;
}  // namespace UserJobConstant

namespace AllianceJobConstant {
inline constexpr int32_t ALLIANCE_TECH = 1;
}  // namespace AllianceJobConstant

// Waiting times that diamonds can pay off. Each has its seconds per diamond among the game constants.
enum class TimeCategory : int32_t {
  Reservist = 0,
  Construction = 1,
  Research = 2,
  Train = 3,
  Heal = 4,
  Transform = 5,
  Recycle = 6,
  Forge = 7,
  ResourceCombine = 8,
  BeastHealing = 9,
  AllianceDonationClearCD = 10,
};

enum class QuestStatus : int32_t { NOT_ACTIVE = -1, ACTIVE = 0, COMPLETE = 1, CLIAMED = 2 };

namespace AllianceMemberTitleConstant {
inline constexpr int32_t R0 = 0;
inline constexpr int32_t R1 = 1;
inline constexpr int32_t R2 = 2;
inline constexpr int32_t R3 = 3;
inline constexpr int32_t R4 = 4;
inline constexpr int32_t R5 = 6;  // not 5
}  // namespace AllianceMemberTitleConstant
