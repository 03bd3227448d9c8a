// Both lists, and the way to a building that must grow first.
#include "game/features/economy/research/config_require_content.h"

#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/ui/kit.h"

// Shows what a level demands and what it grants. SetData hands one config record to both lists,
// each through its own interface, and the reward list rebuilds its rows on every feed. A tap that
// leads to a building comes back to OnGoToBuildingHandler, which starts the guide and then calls
// the owner's close handler.
REGISTER_PART(ResearchReward);
REGISTER_PART(ConfigRequireContent);

void ResearchReward::Describe(WindowDescription<Self>& part) {
  part.Card().Repeat<ConstructionRewardComponent>(BIND(_rows, "p_reward_rows"));
}

void ResearchReward::OnFeedData(const DataObject& data) {
  const auto* rewards = data.As<IConfigReward>();
  // Data of another type leaves the rows of the last feed standing, since Clear comes only after
  // this check.
  if (rewards == nullptr) {
    return;
  }
  _rows->Clear();
  const ConstructionRewardComponentData all[] = {
      {"sp_icon_player_exp", "id_lord_exp", rewards->HeroXpReward()},
      {"sp_hud_icon_combat_power", "id_battle_power", rewards->BattlePowerReward()},
      {"sp_hud_icon_economy_power", "id_economy_power", rewards->EconomicPowerReward()}};
  for (const auto& reward : all) {
    // Amounts of zero or less get no row: 50, 0 and 20 give two rows, experience and economy
    // power.
    if (reward.rewardAmount > 0) {
      _rows->Add<ConstructionRewardComponent>().FeedData(
          std::make_shared<ConstructionRewardComponentData>(reward));
    }
  }
}

void ConfigRequireContent::Describe(WindowDescription<Self>& part) {
  part.Prefab(PrefabPathConstant::CHILD_CONFIG_REQUIRE_REWARDS);
  part.Heading("id_requirements");
  part.Part(BIND(_requires, "p_requires"));
  part.Heading("id_rewards");
  part.Part(BIND(_rewards, "p_rewards"));
}

void ConfigRequireContent::SetData(const IConfigRequireAndReward& data) {
  Bind();
  _requires->FeedData(static_cast<const IConfigRequire*>(&data));
  _requires->OnGoToBuildingAction = To<&Self::OnGoToBuildingHandler>(this);
  _rewards->FeedData(static_cast<const IConfigReward*>(&data));
}

void ConfigRequireContent::Release() {
  AttributeHelper::Release();
  OnCloseHandler = nullptr;
}

void ConfigRequireContent::OnGoToBuildingHandler(int32_t i_building_type, int32_t level) {
  NLogger::Trace("[ConstructionRequire] move to builindg Lv.{0} {1}", level, i_building_type);
  // Copied before the guide runs: should that call end in Release, the member is nulled, but the
  // copy can still be called.
  const Delegate<void()> close = OnCloseHandler;
  ModuleRefer::GuideModule().ExecuteNewBuilding(i_building_type, level);
  if (close) {
    close();
  }
}
