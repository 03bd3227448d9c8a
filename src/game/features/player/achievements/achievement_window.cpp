// AchievementUIMediator: the achievement level with its chest, and the list of all groups.
#include <algorithm>

#include "data/config/achievement.h"
#include "data/db/user_info_ext.h"
#include "data/db/user_job.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/shop_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/achievements/achievement_item.h"
#include "game/features/player/achievements/achievement_module.h"
#include "game/features/player/player_module.h"
#include "game/features/player/profile/parameters.h"
#include "game/features/shop/goods/parameters.h"
#include "game/ui/windows/common_rewards_info_window.h"
#include "net/requests/achievement.h"

// Shows the achievement level beside the list of groups and keeps both up to date while open.
// OnOpen fills the table and starts listening: a changed group updates its own item, while a
// change in the player's extra info redraws the left side. A finished group slides out in its
// AchievementItem, which calls back to MoveToEnd. Upgrades are sent through AchievementModule,
// whose success starts the glow here and the flying rewards there.
class AchievementUIMediator : public Window<> {
 public:
  using Self = AchievementUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  using Progress = std::shared_ptr<UserAchievementDatabaseCell>;
  enum class Chest { Closed, Open };

  static constexpr float SecondsOfGlow = 1;

  AchievementItemData ItemOf(const Progress& progress, bool isAnimated);
  /// The list's item of a group; none when it has no such item.
  DataObject FindItem(int32_t groupId) const;

  void OnOpen() override;
  void OnHide() override;
  void OnClose() override;
  void UpdateLeft();
  void PlayLevelUpEffect();
  void MoveToEnd(int32_t groupId);

  void OnAchievementChanged(const Progress& progress);
  void OnUserInfoExtChanged(const std::shared_ptr<UserInfoExtDatabaseCell>& row);
  void OnUpgradeClicked();
  void OnChestClicked();
  void OnStoreClicked() { Open<CommonStoreMediator>({.shopGroup = ShopGroupName::ACHIEVEMENT_SHOP}); }

  Ref<engine::Image> _levelUpEffect;
  Ref<engine::Image> _badge;
  Ref<engine::Text> _levelText;
  Ref<engine::Slider> _progressBar;
  Ref<engine::Text> _progressText;
  Ref<StateSwitch> _chest;
  Ref<engine::Button> _storeButton;
  Ref<engine::Button> _upgradeButton;
  Ref<engine::Text> _upgradeText;
  Ref<TableView> _table;
  // Kept apart from the window's other listeners, so the glow's work per frame can be ended by
  // itself.
  Listeners _celebration{this};
};

REGISTER_WINDOW(AchievementUIMediator);

void AchievementUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_achievements");
  auto [left, right] = window.Columns(1, 2);
  Pane stage = left.Stage();
  stage.Cover(BIND(_levelUpEffect), "sp_glow").Hidden();
  stage.Image(BIND(_badge)).Size(200, 200).At(Edge::Middle);
  Pane level = left.Card();
  level.Heading(BIND(_levelText)).Centered();
  Pane progress = level.Row();
  progress.Bar(BIND(_progressBar)).On("sp_bar_yellow").Caption(BIND(_progressText));
  // The two images below follow the order of Chest, closed first and then open.
  Pane chest = progress.States(BIND(_chest)).Size(72, 72).OnClick(&Self::OnChestClicked);
  chest.Image("sp_icon_item_chest").Size(72, 72);
  chest.Image("sp_icon_achievement_chest_open").Size(72, 72);
  left.Foot().Button(BIND(_storeButton), "id_uppercase_store", &Self::OnStoreClicked).Size(170, 0);
  left.Foot()
      .Button(BIND(_upgradeButton), "", &Self::OnUpgradeClicked)
      .Size(190, 0)
      .Caption(BIND(_upgradeText));
  right.List<AchievementItem>(BIND(_table)).Empty("achievement_list_empty");
}

void AchievementUIMediator::OnOpen() {
  std::vector<AchievementItemData> items;
  for (const Progress& progress : ModuleRefer::AchievementModule().GetActiveDBCells()) {
    // Nothing has changed yet for a list that is just being opened, so its rows appear without a
    // slide.
    items.push_back(ItemOf(progress, false));
  }
  _table->SetItems(items);
  UpdateLeft();
  Listen().On(DBRefer::UserAchievementDatabase().OnChanged, &Self::OnAchievementChanged);
  Listen().On(DBRefer::UserInfoExtDatabase().OnChanged, &Self::OnUserInfoExtChanged);
  Listen().Success<AchievementUpgradeLevelParameter>(&Self::PlayLevelUpEffect);
}

// The fade brings the glow's alpha down to 0 but leaves the image switched on, so it is switched
// off here.
void AchievementUIMediator::OnHide() {
  SetVisible(_levelUpEffect, false);
}

void AchievementUIMediator::OnClose() {
  _celebration.End();
  ReleaseSprite(_badge);
}

void AchievementUIMediator::UpdateLeft() {
  const AchievementLevel state = ModuleRefer::AchievementModule().Level();
  ShowSprite(_badge, state.rate ? state.rate->ImageRank : "");
  _levelText->SetText(Utils::I18N("achievement_lv_num", "0", state.level));
  // Experience beyond the target fills the bar: 50 of 200 gives 0.25, 250 of 200 gives 1. The
  // comparison also keeps 0 of 0 away from the division.
  _progressBar->SetValue(state.experience < state.target
                             ? static_cast<float>(state.experience) / static_cast<float>(state.target)
                             : 1);
  _progressText->SetText(AmountFormat::Short(state.experience) + "/" +
                         AmountFormat::Short(state.target, RoundOffType::ROUND_UP));
  _chest->Show(state.CanUpgrade() ? Chest::Open : Chest::Closed);
  // The text goes by the highest level, but the button by CanUpgrade: below the top it says
  // upgrade even while experience is still lacking and it can't be used.
  _upgradeText->SetText(Utils::I18N(state.isHighest ? "id_max_level" : "id_uppercase_upgrade"));
  BrimGUIUtils::ButtonEnable(*_upgradeButton, state.CanUpgrade());
}

AchievementItemData AchievementUIMediator::ItemOf(const Progress& progress, bool isAnimated) {
  return {Weakly<int32_t>(this, &Self::MoveToEnd), progress, isAnimated};
}

// Compares group ids, because the position of an item changes with MoveToEnd. An item that has
// been taken out and not yet put back isn't found.
DataObject AchievementUIMediator::FindItem(int32_t groupId) const {
  for (int index = 0; index < _table->numChild(); ++index) {
    if (_table->GetChild<AchievementItemData>(index)->DBConfig->i_group_id == groupId) {
      return _table->getChild(index);
    }
  }
  return {};
}

void AchievementUIMediator::OnAchievementChanged(const Progress& progress) {
  // The item's data is replaced as a whole before the table updates it. That sets the slide flag
  // and gives back a callback that MoveToEnd may have cleared. A group without an item is passed
  // over.
  if (const DataObject item = FindItem(progress->i_group_id)) {
    *item.As<AchievementItemData>() = ItemOf(progress, true);
    _table->updateChild(item);
  }
}

void AchievementUIMediator::MoveToEnd(int32_t groupId) {
  if (const DataObject item = FindItem(groupId)) {
    // Without the callback the item can't ask to be moved again when it returns; OnSlidOut would
    // refresh it in place.
    item.As<AchievementItemData>()->RemoveCallBack = {};
    _table->remChild(item);
    // Added in a later step than the removal, with the item held by the closure meanwhile. Of the
    // groups 7, 8, 9, a finished 7 leaves 8, 9 and then comes back as 8, 9, 7.
    Listen().After(0, [this, item] { _table->addChild(item); });
  }
}

void AchievementUIMediator::OnUserInfoExtChanged(const std::shared_ptr<UserInfoExtDatabaseCell>& row) {
  // Level() reads the player's own row, so a change in somebody else's has no bearing on what is
  // shown.
  if (row->uid == ModuleRefer::PlayerModule().Uid()) {
    UpdateLeft();
  }
}

void AchievementUIMediator::OnUpgradeClicked() {
  AchievementModule& achievements = ModuleRefer::AchievementModule();
  // The row of the level about to be left goes with the request, because its chest is what
  // OnLevelRaised hands out. If the table lacks that row, nothing is sent.
  if (const auto* rate = achievements.Level().rate) {
    achievements.SendUpgradeLevel(_upgradeButton, *rate);
  }
}

void AchievementUIMediator::PlayLevelUpEffect() {
  SetVisible(_levelUpEffect, true);
  // The closure keeps its own countdown from one frame to the next. After 0.25 seconds the alpha
  // is 0.75, and from one second on it stays at 0, as the countdown is held there.
  _celebration.EveryFrame([this, left = SecondsOfGlow](float seconds) mutable {
    left = std::max(0.f, left - seconds);
    _levelUpEffect->SetColor({1, 0.85f, 0.3f, left / SecondsOfGlow});
  });
}

void AchievementUIMediator::OnChestClicked() {
  const AchievementLevel state = ModuleRefer::AchievementModule().Level();
  // The row is needed for the rewards below, the highest level has no chest left to earn, and a
  // second click must not open the rewards window twice.
  if (state.rate == nullptr || state.isHighest ||
      UIManager::Instance().IsOpened(UINameConstant::CommonRewardsInfoUIMediator)) {
    return;
  }
  CommonRewardsInfoParameter chest;
  chest.title = Utils::I18N("id_uppercase_view_rewards");
  chest.tips = Utils::I18N("achievement_reward_explanation");
  // Takes the same two lists that OnLevelRaised joins, so the preview agrees with what the upgrade
  // gives. Change them together.
  chest.SetReward(state.rate->RewardItem, false);
  chest.SetReward(state.rate->RewardResource, true);
  Open<CommonRewardsInfoUIMediator>(std::move(chest));
}
