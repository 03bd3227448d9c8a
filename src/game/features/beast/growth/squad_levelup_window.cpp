// BeastSquadLevelupUIMediator: announces the beasts' new level, with what it allows and the rewards of all levels
// since the last news.
#include "framework/core/sound_manager.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/parameters.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"

// Tells the player which level the beasts have reached, with the rank and the highest skill level
// that go with it, and the rewards of the levels gained. OnOpen sums those rewards into _rewards,
// fills the texts and the list, then moves LastNotifyLevel forward and reports the level. OnClose
// hands the same _rewards to the collection window, so they are shown once as a preview and once
// as a gain. The reward cell only draws one icon with its amount.
class BeastSquadLevelupRewardItem : public ListCell<Reward> {
 public:
  using Self = BeastSquadLevelupRewardItem;
  static void Describe(WindowDescription<Self>& cell) {
    cell.Size(150, 140).Stack().Part(BIND(_baseIcon)).Size(88, 88).At(Edge::Top, {0, 4});
  }

 private:
  void OnFeed(const Reward& reward) override {
    _baseIcon->FeedData(IconOf::Named(IconOf::Item(reward.i_id, reward.num)));
  }

  Ref<BaseIcon> _baseIcon;
};

REGISTER_PART(BeastSquadLevelupRewardItem);

class BeastSquadLevelupUIMediator : public Window<BeastSquadLevelupParameter> {
 public:
  using Self = BeastSquadLevelupUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastSquadLevelupParameter& given) override;
  void OnClose() override;

  Ref<engine::Text> _levelValue;
  Ref<engine::Image> _tierIcon;
  Ref<engine::Text> _tierValue;
  Ref<engine::Text> _skillValue;
  Ref<TableView> _tableView;
  Ref<engine::Button> _confirmBtn;
  std::vector<Reward> _rewards;
};

REGISTER_WINDOW(BeastSquadLevelupUIMediator);

void BeastSquadLevelupUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("beast_upgrade_title").Size(640, 0).Sample([] {
    // With the last announced level as the sample, the loop in OnOpen starts at min(L + 1, L) = L,
    // so the sample still has the rewards of one level to show.
    return BeastSquadLevelupParameter{.level = ModuleRefer::BeastModule().LastNotifyLevel};
  });
  auto [left, right] = window.Columns(1, 1);
  Pane level = left.Stage().Size(0, 196).Light().Centered().Bold();
  level.Image("sp_icon_beast_star_class").Size(140, 140).At(Edge::Top);
  level.Heading(BIND(_levelValue, "p_value_level")).Large().Size(120, 48).At(Edge::Top, {0, 58});
  level.Text("id_level").Size(200, 0).At(Edge::Bottom);
  Pane unlocks = right.Card().Size(0, 196);
  unlocks.Heading("beast_upgrade_unlocks_1");
  Pane tier = unlocks.Row();
  tier.Text("beast_rank");
  tier.Image(BIND(_tierIcon)).Size(56, 56).Caption(BIND(_tierValue, "p_value_tier")).Light().Bold();
  unlocks.Figure("id_skill_lv", BIND(_skillValue, "p_value_skill"));
  window.List<BeastSquadLevelupRewardItem>(BIND(_tableView, "p_item_table"))
      .Sideways()
      .Centered()
      .Size(0, 160);
  window.Foot().Button(BIND(_confirmBtn, "p_btn_confirm"), "id_uppercase_claim", &Self::CloseSelf);
}

void BeastSquadLevelupUIMediator::OnOpen(const BeastSquadLevelupParameter& given) {
  BeastModule& beasts = ModuleRefer::BeastModule();
  Amounts rewards;
  // Starts one above the last announced level but never above the given one, so the given level is
  // counted in any case. With LastNotifyLevel 4 and level 7 it covers 5, 6 and 7; with 7 and 7 it
  // covers 7 alone.
  for (int32_t level = std::min(beasts.LastNotifyLevel + 1, given.level); level <= given.level; ++level) {
    if (const auto* row = ConfigRefer::BeastLevelConfig().GetByLevel(level)) {
      for (const Reward& reward : row->Reward) {
        // Summed by item id, so an item that several levels give fills a single cell: 10 from
        // level 5 and 15 from level 6 make 25.
        rewards[reward.i_id] += reward.num;
      }
    }
  }
  _rewards.clear();
  for (const auto& [id, count] : rewards) {
    _rewards.push_back({id, static_cast<int32_t>(count)});
  }
  const int32_t rank = ConfigRefer::BeastRankConfig().GetRankByLevel(given.level);
  _levelValue->SetText(std::to_string(given.level));
  _tierValue->SetText(std::to_string(rank));
  ShowSprite(_tierIcon, beasts.GetBeastRankBgPath(rank));
  _skillValue->SetText(std::to_string(ConfigRefer::BeastSkillMainConfig().GetMaxSkillByLevel(given.level)));
  _tableView->SetItems(_rewards);
  // Has to come after the loop above, which still needs the old value. The maximum keeps a window
  // for a lower level from setting the mark back: with 7 stored and 5 given it stays at 7.
  beasts.LastNotifyLevel = std::max(beasts.LastNotifyLevel, given.level);  // the next news may come first
  beasts.SendNotifyLevelup(given.level);
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_UI_LEVELUP);
}

void BeastSquadLevelupUIMediator::OnClose() {
  // Levels without rewards open no collection window.
  if (!_rewards.empty()) {
    HudItemCollectionParameter gains;
    gains.AddRewards(_rewards);
    Open<HudItemCollectionMediator>(std::move(gains));
  }
  ReleaseSprite(_tierIcon);
}
