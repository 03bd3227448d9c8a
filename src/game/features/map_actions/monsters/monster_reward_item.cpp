/*
 * Shows one reward of a monster in one of two forms, chosen by whether its item id is found in the
 * item config.
 */
#include "game/features/map_actions/monsters/monster_reward_item.h"

#include "data/config/items.h"
#include "game/ui/base_icon.h"

REGISTER_PART(MonsterRewardItem);

void MonsterRewardItem::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Image(BIND(_itemIcon, "p_item_icon")).Size(48, 48);
  row.Part(BIND(_baseIcon, "p_item_root")).Size(64, 64);
  row.Text(BIND(_itemName, "p_item_name"));
}

void MonsterRewardItem::OnFeed(const MonsterReward& reward) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(reward.itemId);
  // Exactly one of the two icons is visible. Both are set each time, since a row may be fed again
  // with the other kind of reward.
  SetVisible(_itemIcon, !item);
  SetVisible(_baseIcon, item != nullptr);
  if (item) {
    _baseIcon->FeedData(BaseIconDataUtils::CreateItemIconData(reward.itemId, reward.count, false, false));
    _itemName->SetText(item->LocColorName() +
                       (reward.count > 0 ? " x " + AmountFormat::Whole(reward.count) : ""));
  } else {
    ShowSprite(_itemIcon, reward.sprite);
    _itemName->SetText(reward.name);
  }
}
