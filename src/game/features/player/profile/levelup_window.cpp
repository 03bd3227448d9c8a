// PlayerLevelupUIMediator: congratulates the lord on his new level, with all that he has gained since the last
// news. The rewards fly in when it closes.
#include "data/config/lord.h"
#include "data/db/user_info.h"
#include "framework/core/n_logger.h"
#include "framework/core/sound_manager.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/inventory/talents/lord_talent_module.h"
#include "game/features/player/player_module.h"
#include "game/features/player/profile/parameters.h"
#include "game/features/shop/fly_in.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"

/// An icon with room for its name below it.
class LevelupRewardSlot : public Part<Reward> {
 public:
  using Self = LevelupRewardSlot;
  static void Describe(WindowDescription<Self>& part) {
    // The icon takes the upper 84 of the 132 units of height, which leaves 48 below it for the
    // name.
    part.Size(140, 132).Part(BIND(_icon)).Size(84, 84).At(Edge::Top, {0, 0});
  }

 private:
  void OnFeed(const Reward& reward) override {
    _icon->FeedData(IconOf::Named(IconOf::Item(reward.i_id, reward.num)));
  }

  Ref<BaseIcon> _icon;
};

REGISTER_PART(LevelupRewardSlot);

// OnOpen adds up the gains and reports the level to the server. The summed rewards then stay in
// the window until OnClose hands them to FlyIn.
class PlayerLevelupUIMediator : public Window<LordLevelupParameter> {
 public:
  using Self = PlayerLevelupUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const LordLevelupParameter& given) override;
  void OnClose() override;
  void ShowGains(int32_t level);
  void OnTalentClicked();

  Ref<engine::Image> portrait;
  Ref<engine::Text> _levelValue;
  Ref<engine::Text> _talentPointValue;
  Ref<engine::SceneObject> _rewardsCard;
  Ref<PartList> _rewardsGrid;
  Ref<engine::Button> _talentButton;
  Ref<engine::Button> _confirmButton;
  // Filled by ShowGains, one entry for each item. It has to outlive OnOpen, because OnClose reads
  // it again.
  std::vector<Reward> _rewards;
};

REGISTER_WINDOW(PlayerLevelupUIMediator);

void PlayerLevelupUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_level_up").Size(720, 0).Sample([] { return LordLevelupParameter{.level = 5}; });
  Pane lord = window.Row();
  lord.Stage().On("sp_card").Size(200, 200).Image(BIND(portrait));
  Pane gains = lord.Card();
  gains.Paragraph("lord_level_up_description");
  gains.Figure("id_level", BIND(_levelValue), "sp_icon_resource_lord_exp");
  gains.Figure("id_talent_points_gained", BIND(_talentPointValue), "sp_icon_lord_talents");
  Pane rewards = window.Card(BIND(_rewardsCard)).Centered();
  rewards.Heading("id_rewards");
  rewards.Repeat<LevelupRewardSlot>(BIND(_rewardsGrid)).Sideways();
  window.Foot().Button(BIND(_talentButton), "id_uppercase_talents", &Self::OnTalentClicked);
  window.Foot().Button(BIND(_confirmButton), "id_uppercase_confirm", &Self::CloseSelf);
}

void PlayerLevelupUIMediator::OnOpen(const LordLevelupParameter& given) {
  PlayerModule& player = ModuleRefer::PlayerModule();
  ShowSprite(portrait, player.UserInfo() ? player.UserInfo()->PortraitPath() : "");
  _levelValue->SetText(std::to_string(given.level));
  // Must run before LastNotifyLevel is raised, since ShowGains counts from it. With 3 as the last
  // level and 5 as the new one, raising it first would leave only level 5 and lose the gains of
  // level 4.
  ShowGains(given.level);
  // Taking the larger value means the mark never falls: a window for level 5 leaves a mark of 7 as
  // it is.
  player.LastNotifyLevel = std::max(player.LastNotifyLevel, given.level);  // the next news may come first
  player.SendNotifyPlayerLevelup(given.level);
  ModuleRefer::TalentModule().FetchData({});
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_UI_LEVELUP);
}

void PlayerLevelupUIMediator::ShowGains(int32_t level) {
  Amounts rewards;
  int32_t talentPoints = 0;
  // Starts one above the last announced level: after 3, a rise to 5 counts 4 and 5. If level 5 has
  // been announced already, min(6, 5) still gives 5, so the loop runs at least once and shows that
  // level's own gains.
  for (int32_t gained = std::min(ModuleRefer::PlayerModule().LastNotifyLevel + 1, level); gained <= level;
       ++gained) {
    const auto* row = ConfigRefer::LordLevelConfig().FindByLevel(gained);
    // A level without a row adds nothing, but the levels after it are still counted.
    if (row == nullptr) {
      NLogger::Warn("[PlayerLevelupUIMediator] no row for level {0}", gained);
      continue;
    }
    talentPoints += row->SkillPoints;
    for (const auto& [item, count] : row->RewardId) {
      // Summed by item, so an item granted by two levels fills one slot: 100 and 150 become 250.
      rewards[item] += count;
    }
  }
  _talentPointValue->SetText(std::to_string(talentPoints));
  _rewards.clear();
  for (const auto& [item, count] : rewards) {
    _rewards.push_back({item, static_cast<int32_t>(count)});
  }
  // Levels may grant talent points alone; the whole card with its heading is then hidden.
  SetVisible(_rewardsCard, !_rewards.empty());
  _rewardsGrid->SetItems(_rewards);
}

void PlayerLevelupUIMediator::OnClose() {
  // Gives back the sprite that OnOpen showed in the portrait.
  ReleaseSprite(portrait);
  if (!_rewards.empty()) {
    FlyIn(_rewards);
  }
}

void PlayerLevelupUIMediator::OnTalentClicked() {
  CloseSelf();
  ModuleRefer::TalentModule().OpenTalent({});
}
