// The skills that beasts use in the dungeon: their descriptions, their rows in a list, and the window of
// them.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/ui/kit.h"

class BeastSkillIcon;

namespace BeastDungeonSkillUtils {

/// Reads entries "format|table|column|row id", with commas between them. One that names no value is passed
/// over. The formats: 0 as it stands, 1 a percentage, 2 steps of the fight as seconds, 3 the same less one
/// step.
std::vector<std::string> ParseSquadSkillDescParams(std::string_view input);
/// The text of the key `info`, filled with the values that `param` names.
std::string GetSquadSkillDescription(std::string_view info, std::string_view param);

}  // namespace BeastDungeonSkillUtils

class BeastDungeonSkillRenderer : public BaseComponent {
 public:
  using Self = BeastDungeonSkillRenderer;

  // `rank` is the beast's, `limit` the one that unlocks the skill.
  void SetSquadSkill(int32_t squadSkillId, int32_t rank, int32_t limit);
  void SetDungeonSkill(int32_t dungeonSkillId, int32_t rank, int32_t limit);
  static void Describe(WindowDescription<Self>& row);

 private:
  void ShowTexts(const auto& skill, int32_t rank, int32_t limit);

  Ref<BeastSkillIcon> _skillIcon;
  Ref<engine::Text> _skillNameText;
  Ref<engine::Text> _skillDescText;
  Ref<engine::Text> _lockHint;
};

struct BeastDungeonSkillParameter {
  int32_t beastInternalId = 0;
};
DECLARE_WINDOW(BeastDungeonSkillUIMediator, BeastDungeonSkillParameter);
