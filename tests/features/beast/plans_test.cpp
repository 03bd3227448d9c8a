// What the beasts' windows work out from the tables.
#include <gmock/gmock.h>

#include "features/beast/beast_story.h"
#include "game/features/beast/growth/beast_plans.h"
#include "game/features/beast/military/rank_comparison.h"
#include "game/features/dungeon_run/skills/beast_dungeon_skills.h"

using testing::ElementsAre;

TEST(BeastPlans, NoWholeItemGoesBeyondTheRoom) {
  struct Case {
    int64_t wanted, itemExp, room, fitting;
  };
  for (const Case& one :
       {Case{10, 100, 250, 3}, {2, 100, 250, 2}, {10, 100, 300, 3}, {10, 100, -850, 0}, {10, 0, 0, 10}}) {
    EXPECT_EQ(ItemsThatFit(one.wanted, one.itemExp, one.room), one.fitting) << one.room;
  }
}

TEST(BeastPlans, PerksThatARankAddsComeFirstThenThoseThatItRaises) {
  const std::vector<VipBenefitItemData> lower{{.benefit = {1, 5}}, {.benefit = {2, 5}}, {.benefit = {9, 1}}};
  const std::vector<VipBenefitItemData> higher{
      {.benefit = {1, 5}}, {.benefit = {2, 6}}, {.benefit = {3, 1}}, {.customDesc = "reset"}};
  std::string shown;
  for (const VipBenefitItemData& perk : ComparePerks(lower, higher)) {
    shown += (perk.isNull ? "-" : std::to_string(perk.benefit.benefit_id) + (perk.isBetter ? "^" : "")) + " ";
  }
  // The perks come in pairs, lower rank first, with "-" where the lower rank has none. The custom
  // perk (id 0) and 3 are new, 2 is raised, 1 is unchanged, and 9, which the higher rank lacks, is
  // left out.
  EXPECT_EQ(shown, "- 0^ - 3^ 2 2^ 1 1 ");
}

TEST_F(BeastStory, MarkersTellWhichStarsTheGenesCover) {
  const auto marks = [](int32_t star, int64_t genes) {
    std::string shown;
    const auto progress = StarProgress::Of(Beasts::IdOf(Beast("tyrannosaurus")), star, genes);
    for (const StarProgress::Step& step : progress->steps) {
      // The mark serves as an index: reached, covered by the genes, not covered. Capitals stand
      // for an evolution. From star 2 the steps cost 60, 80 and 100, so 239 genes fall one short
      // of the evolution.
      shown += (step.isEvolution ? "?YN" : "*yn")[static_cast<int>(step.mark)];
    }
    return shown;
  };
  EXPECT_EQ(marks(2, 60 + 80 + 100), "**yyY");
  EXPECT_EQ(marks(2, 60 + 80 + 99), "**yyN");
  EXPECT_EQ(marks(12, 260), "**yn");  // the last class has no evolution
  EXPECT_EQ(marks(14, 0), "");
}

TEST_F(BeastStory, ADescriptionPassesOverEntriesThatNameNoValue) {
  // Two entries give a value: the one with blanks around its parts gives 6 and the last one 4.5.
  // An unknown skill or table, or a fifth part, makes an entry drop out without leaving a gap.
  EXPECT_THAT(BeastDungeonSkillUtils::ParseSquadSkillDescParams(
                  "0|DungeonSkill|Charge|none, 2 | BeastSquadSkill | Cooldown | squad_maul,0|Other|Charge|x,"
                  "3|BeastSquadSkill|Cooldown|squad_maul,0|DungeonSkill|Charge|dungeon_sniff|more,4|"
                  "DungeonSkill|Charge|dungeon_sniff"),
              ElementsAre("6", "4.5"));
}
