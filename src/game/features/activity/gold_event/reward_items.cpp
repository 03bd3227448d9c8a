// Rows of rewards.
#include "game/features/activity/gold_event/reward_items.h"

#include "framework/ui/look/even_layouts.h"
#include "game/ui/goods_name.h"

// Turns configured rewards into numbered rows and draws them, singly or under a heading for a
// range of ranks. The list functions give each reward its index and mark it as item or resource.
// The row uses the index for its stripe and the mark to choose the icon. The panel passes its
// finished list on without changing it.
REGISTER_PART(GoldEventRankRewardItem);
REGISTER_PART(GoldEventRewardsPanel);

// The index is the list's size before the push, so it runs on from one loop to the next: two items
// and one resource get 0, 1 and 2.
std::vector<GoldEventRankRewardItemData> ListRewards(const std::vector<Reward>& items,
                                                     const std::vector<Reward>& resources) {
  std::vector<GoldEventRankRewardItemData> list;
  for (const Reward& reward : items) list.push_back({static_cast<int32_t>(list.size()), {reward, false}});
  for (const Reward& reward : resources) list.push_back({static_cast<int32_t>(list.size()), {reward, true}});
  return list;
}

std::vector<GoldEventRankRewardItemData> ListPossibleRewards(const std::vector<Reward>& items,
                                                             const std::vector<Reward>& resources,
                                                             const std::vector<RandomReward>& possible) {
  std::vector<GoldEventRankRewardItemData> list = ListRewards(items, resources);
  for (const RandomReward& reward : possible) {
    // The number stays 0, because the count is a text here; customNum carries it to the row. The
    // index goes on behind the sure rewards.
    list.push_back({static_cast<int32_t>(list.size()), {{reward.i_id, 0}, false}});
    list.back().reward.customNum = reward.CountStr();
  }
  return list;
}

void GoldEventRankRewardItem::Describe(WindowDescription<Self>& part) {
  Pane row = part.Size(0, 76).Row();
  row.Cover(BIND(_zebraBg, "p_zebra_stripe_1"), "sp_rounded").Tinted({0.45f, 0.3f, 0.1f, 0.12f});
  row.Part(BIND(_baseIcon, "p_item_avatar")).Size(64, 64);
  row.Text(BIND(_itemName, "p_text_item"));
  row.Text(BIND(_itemCount, "p_value_item")).Bold().Fit();
  row.Stack().Size(2, 0);  // keeps the count off the stripe's end
}

void GoldEventRankRewardItem::OnFeed(const GoldEventRankRewardItemData& data) {
  // With two cells side by side, the odd indices 1, 3 and 5 would all fall into the same column,
  // so a grid gets no stripes.
  const bool isInColumns = Place().Parent()->Object().Get<EvenGridLayoutGroup>() != nullptr;
  SetVisible(_zebraBg, data.index % 2 == 1 && !isInColumns);
  const auto icon = BaseIconDataUtils::CreateIconData(data.reward.i_id, !data.reward.isResource);
  icon->CanLock = true;
  // The filter is stored in the icon data itself. A shared pointer in its capture would keep that
  // data alive for good, hence the weak one.
  icon->TipsFilter = [weak = std::weak_ptr(icon)] {
    const auto item = std::dynamic_pointer_cast<BaseIcon::ItemIconData>(weak.lock());
    const bool isLocked = item && item->Locked();
    if (isLocked) Toast("toast_collection_system_unlock_tip");
    // False holds the click back, after the toast has told why. Data that is gone or of another
    // kind counts as not locked.
    return !isLocked;
  };
  icon->SetIcon(*_baseIcon, icon->OnClick, icon->TipsFilter);
  _itemName->SetText(GoodsName::ColoredOf(data.reward.i_id));
  // A custom text wins over the number: 5 alone shows as "x 5". With neither, the label is hidden,
  // so that no old count stays in a reused row.
  const bool hasCount = data.reward.num > 0 || !data.reward.customNum.empty();
  SetVisible(_itemCount, hasCount);
  if (hasCount) {
    _itemCount->SetText(data.reward.customNum.empty() ? "x " + AmountFormat::Whole(data.reward.num)
                                                      : data.reward.customNum);
  }
}

void GoldEventRewardsPanel::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  card.Heading(BIND(_rankNumber, "p_text_rank_number"));
  card.Repeat<GoldEventRankRewardItem>(BIND(_rewards, "p_reward_item_grid"), 2);
}

void GoldEventRewardsPanel::OnFeed(const GoldEventRewardsPanelData& data) {
  // A range of one rank, such as 1 to 1, is titled with a single number; 4 to 10 names both ends.
  _rankNumber->SetText(data.minRank == data.maxRank
                           ? Utils::I18N("id_rank_num", "0", data.maxRank)
                           : Utils::I18N("id_rank_num_num", "0", data.minRank, "1", data.maxRank));
  _rewards->SetItems(data.rewards);
}
