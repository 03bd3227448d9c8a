/*
 * Derives what is known of a rebel from his uid alone. The uid less NPC_BASE_UID is the wave's
 * number, and that wave's row in the main config supplies name, model and priority. Where no row
 * is found, the answers are a null, an empty string or the largest priority, so callers need no
 * check of their own beforehand.
 */
#include "game/features/activity/rebels/rebel_utils.h"

#include <limits>

#include "data/config/fallen_knight.h"
#include "data/config/npc.h"
#include "data/db/user_info.h"
#include "util/localization/i18n.h"

namespace {

int32_t TypeOfWave(int64_t uid) {
  const auto* wave = RebelUtils::GetRebelConfigCell(uid);
  return wave ? wave->Type : RebelUtils::REBEL_TYPE_INVALID;
}

}  // namespace

bool RebelUtils::IsRebel(int64_t uid) {
  return uid > UserInfoDatabaseCell::NPC_BASE_UID;
}

const EventFallenKnightMainConfigCell* RebelUtils::GetRebelConfigCell(int64_t uid) {
  // The number means something only above the base, so IsRebel decides below whether it is looked
  // up.
  const auto wave = static_cast<int32_t>(uid - UserInfoDatabaseCell::NPC_BASE_UID);
  return IsRebel(uid) ? ConfigRefer::EventFallenKnightMainConfig().GetByWawe(wave) : nullptr;
}

std::string RebelUtils::GetRebelName(int64_t uid) {
  const auto* wave = GetRebelConfigCell(uid);
  const auto* leader = wave ? wave->NpcId2Cell() : nullptr;
  return leader ? Utils::I18N(leader->Name, "0", wave->Level) : "";
}

std::string RebelUtils::GetRebelModel(int64_t uid) {
  const int32_t type = TypeOfWave(uid);
  return type >= REBEL_TYPE_NORMAL_ATTACK && type <= REBEL_TYPE_FORTRESS_RALLY
             ? "NewDawnInvasion" + std::to_string(type)
             : "";
}

int32_t RebelUtils::GetRebelPriority(int64_t uid) {
  switch (TypeOfWave(uid)) {
    case REBEL_TYPE_CITY_RALLY:
      return 1;
    case REBEL_TYPE_FORTRESS_RALLY:
      return 2;
    case REBEL_TYPE_NORMAL_ATTACK:
      return 3;
    default:
      return std::numeric_limits<int32_t>::max();
  }
}
