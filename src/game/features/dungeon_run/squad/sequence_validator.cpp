// Writes the skills' uses as the server reads them.
#include "game/features/dungeon_run/squad/sequence_validator.h"

#include "framework/core/data_utils.h"

Json SkillSequence::ToJson() const {
  return Json::Object(
      {{"i_beast", i_beast}, {"i_monster", i_monster}, {"i_skill", i_skill}, {"timestamp", timestamp}});
}

Json SequenceValidator::GetSequencesJToken() const {
  return DataUtils::FromObject(_skillSequencesMap);
}
