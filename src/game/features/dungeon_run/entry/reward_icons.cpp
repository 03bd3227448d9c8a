// Shows a reward without a count.
#include "game/features/dungeon_run/entry/reward_icons.h"

REGISTER_PART(BeastDungeonRewardItemRenderer);

void BeastDungeonRewardItemRenderer::Describe(WindowDescription<Self>& part) {
  part.Size(136, 166);
  Pane column = part.Column().Centered();
  column.Part(BIND(_baseIcon, "p_item_scale"));
  column.Space();  // the name hangs below the icon
}

void BeastDungeonRewardItemRenderer::OnFeed(const int32_t& itemId) {
  const auto icon = std::make_shared<BaseIcon::BeastDungeonItemIconData>();
  icon->ItemId = itemId;
  icon->IsShowName = true;
  _baseIcon->FeedData(icon);
}
