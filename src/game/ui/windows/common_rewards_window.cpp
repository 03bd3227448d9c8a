// One card for each range of ranks, with the icons of its rewards.
#include "game/ui/windows/common_rewards_window.h"

#include "data/config/items.h"
#include "data/config/resources.h"
#include "game/ui/icons/named_icon.h"
#include "game/ui/icons/reward_icons.h"
#include "game/ui/kit.h"

// Lists ranges of ranks, each as a card with a heading and the icons of its rewards. The window
// passes RewardItemDatas to its list unchanged, so the cards follow the caller's order. Each card
// receives one CommonReward, words its heading from Min and Max, and builds its icons anew on
// every feed.
class CommonRewardComponent : public ListCell<CommonReward> {
 public:
  using Self = CommonRewardComponent;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const CommonReward& group) override;

  Ref<engine::Text> title_view;
  Ref<PartList> _rewards;
};

class CommonRewardsUIMediator : public Window<CommonRewardsParameter> {
 public:
  using Self = CommonRewardsUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const CommonRewardsParameter& given) override;

  Ref<engine::Text> ui_title;
  Ref<engine::Text> panel_title;
  Ref<TableView> _groups;
};

REGISTER_PART(CommonRewardComponent);
REGISTER_WINDOW(CommonRewardsUIMediator);

void CommonRewardComponent::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Card();
  card.Heading(BIND(title_view, "p_text_rank_number"));
  card.Repeat<NamedIcon>(BIND(_rewards, "p_reward_item_grid"), 6);
}

void CommonRewardComponent::OnFeed(const CommonReward& group) {
  // A range of one rank has its own text. Min 1 and Max 1 give the single form with 1; Min 4 and
  // Max 10 give the range form, with 4 for "0" and 10 for "1".
  title_view->SetText(group.Min == group.Max
                          ? Utils::I18N("id_rank_num", "0", group.Min)
                          : Utils::I18N("id_rank_num_num", "0", group.Min, "1", group.Max));
  RewardIcons::Icons icons;
  for (const Reward& reward : group.Rewards) {
    // The id alone does not say what kind of reward it is, so a lookup in the item table decides;
    // an id that is not there is passed on as not being an item.
    const bool isItem = ConfigRefer::ItemlistConfig().Find(reward.i_id) != nullptr;
    const auto icon = BaseIconDataUtils::CreateIconData(reward.i_id, isItem);
    icon->ItemCount = reward.num;
    icon->IsShowCount = true;
    icons.push_back(icon);
  }
  // The icons are collected first and handed over together, so a group without rewards sets an
  // empty list.
  _rewards->SetItems(icons);
}

void CommonRewardsUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(ui_title, "p_dlg_title_text")).Size(900, 600).Sample([] {
    CommonRewardsParameter sample{.uiTitle = Utils::I18N("id_uppercase_all_rewards"),
                                  .panelTitle = Utils::I18N("id_ranking_rewards")};
    for (const auto* item : ConfigRefer::ItemlistConfig().Rows()) {
      // The rank comes from the number of groups so far: the first item finds 0 and gets rank 1.
      // Min and Max are equal, so the sample shows the single form of the heading.
      const auto rank = static_cast<int32_t>(sample.RewardItemDatas.size()) + 1;
      sample.RewardItemDatas.push_back({.Min = rank, .Max = rank, .Rewards = {{item->InternalId, 5}}});
      // Ends the sample after eight cards; a shorter item table ends it sooner.
      if (rank == 8) break;
    }
    return sample;
  });
  window.Heading(BIND(panel_title, "p_text_reward_title")).Centered();
  window.List<CommonRewardComponent>(BIND(_groups, "p_reward_layout")).Empty("id_no_rewards");
}

void CommonRewardsUIMediator::OnOpen(const CommonRewardsParameter& given) {
  ui_title->SetText(given.uiTitle);
  panel_title->SetText(given.panelTitle);
  _groups->SetItems(given.RewardItemDatas);
}
