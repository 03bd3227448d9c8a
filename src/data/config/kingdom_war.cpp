// The king's title, and the targets of the king's skills.
#include "data/config/kingdom_war.h"

// Finds the number of the king's title and turns the target text of a king's skill into an enum.
// If several titles are marked as chief, the last counts; without one the number is 0. Unknown
// targets become None.
int32_t KingdomWarKingTitleConfig::GetKingTitleInternalId() const {
  const Row* title = Last([](const Row& row) { return row.IsChiefTitle(); });
  return title ? title->InternalId : 0;
}

KingdomWarKingSkillConfigCell::TargetTypeEnum KingdomWarKingSkillConfigCell::GetTargetType() const {
  return TargetType == TT_SELF     ? TargetTypeEnum::Self
         : TargetType == TT_CASTLE ? TargetTypeEnum::Castle
         : TargetType == TT_PLAYER ? TargetTypeEnum::Player
         : TargetType == TT_BUFF   ? TargetTypeEnum::Buff
                                   : TargetTypeEnum::None;
}
