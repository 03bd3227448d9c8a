// Made from whatever the player and the tables have.
#include "game/features/hero/hero_samples.h"

#include "data/config/hero.h"
#include "data/config/hero_recruit.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "game/base/item_constant.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/features/hero/council/council_slot.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/summon/summon_items.h"

namespace HeroSamples {

// Builds window parameters from the live hero module and the config tables, so the results vary
// with the player's state. This function picks the first slot with a hero, or else the first slot
// of all, and both CouncilChoice and SkillResult build on its choice. The council needs at least
// one slot, and TenSummons needs at least one pool.
std::shared_ptr<HeroicParliamentSlotData> Seat() {
  const auto& slots = ModuleRefer::HeroModule().GetParliamentSlots();
  for (const auto& [position, slot] : slots) {
    if (slot->IsAssignedHero()) {
      return slot;
    }
  }
  return slots.front().second;
}

HeroicParliamentAssignParameter CouncilChoice() {
  const auto seat = Seat();
  return {.data = seat, .dataList = ModuleRefer::HeroModule().CandidatesFor(seat->ParliamentType)};
}

HeroicParliamentSkillResultParameter SkillResult() {
  const int32_t gold = ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::GOLD);
  HeroicParliamentSkillResultParameter result{.payload = Json::Object(), .data = Seat()};
  const auto* type = result.data->ParliamentSkillTypeConfigCell();
  // A skill that speeds something up leaves the payload an empty object; otherwise it holds 1200
  // gold, keyed by the resource's number as text.
  if (!type || !type->IsSpeedUp()) {
    result.payload.Set(std::to_string(gold), 1200);
  }
  return result;
}

HeroUpgradeParameter Upgrade() {
  // Takes the first hero who can still rise; if there is none, the parameter stays empty.
  for (const auto& hero : ModuleRefer::HeroModule().Backpack().Heros()) {
    if (!hero->IsMaxLevel()) {
      return {hero};
    }
  }
  return {};
}

HeroHandbookDetailParameter Handbook() {
  HeroHandbookDetailParameter detail{.index = 1};
  for (const auto& entry : ModuleRefer::HeroModule().HandbookItems()) {
    // The size is read before the entry is added, so the entries are numbered 0, 1, 2 and so on.
    detail.dataList.push_back({entry, static_cast<int32_t>(detail.dataList.size())});
  }
  return detail;
}

HeroicSummonMoreParameter Pool() {
  const auto& pools = ModuleRefer::HeroModule().SummonItems();
  // No pools, or a first pool without a display row, both end in an empty parameter.
  const auto* group = pools.empty() ? nullptr : pools.front()->ConfigCell.AllRewardDisplay2Cell();
  return group ? HeroicSummonMoreParameter{group->HeroRarity_1, group->HeroRarity_2, group->HeroRarity_3,
                                           group->LocOthersDescription()}
               : HeroicSummonMoreParameter();
}

HeroicSummonResultParameter TenSummons() {
  const auto result = std::make_shared<HeroicPayload_Summon>();
  for (const char* type : {ItemType::HERO_CHIP, ItemType::HERO}) {
    for (const auto* item : ConfigRefer::ItemlistConfig().FilterItems(type)) {
      // The limit of ten spans both types, and chips go first: after 7 chip items there is room
      // for 3 heroes.
      if (result->gain_items.size() < 10) {
        // The type is made a std::string so that texts are compared and not pointers. A hero comes
        // once, a chip five times.
        result->gain_items.push_back({{item->InternalId, type == std::string(ItemType::HERO) ? 1 : 5}});
      }
    }
  }
  result->next_reward_times = 10;
  return {result, ModuleRefer::HeroModule().SummonItems().front()};
}

}  // namespace HeroSamples
