// The bonus and its way into the bag.
#include "game/features/hero/summon/extra_reward.h"

#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/ui/base_icon.h"

// Shows the bonus and a line that says either that it has been given or how many summons are still
// to go. OnFeed fills both and allows one collection; ShowCollect then waits 0.3 seconds and opens
// the HUD's collection with the item.
REGISTER_PART(HeroicSummonExtraRewardComponent);

void HeroicSummonExtraRewardComponent::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row().On("sp_hero_panel").Light().Spacing(8);
  row.Part(BIND(_baseIcon)).Size(72, 72);
  row.Paragraph(BIND(_textTip)).Small().Lines(2);
}

void HeroicSummonExtraRewardComponent::OnFeed(const Data& data) {
  _isCollected = false;
  SetVisible(_baseIcon, data.itemId > 0);
  if (data.itemId > 0) {
    const auto icon = std::make_shared<BaseIcon::ItemIconData>();
    icon->ItemId = data.itemId;
    icon->ItemCount = data.count;
    icon->IsShowCount = true;
    _baseIcon->FeedData(icon);
  }
  // With times = 3 and showCollect false, the line is the second text with a 3 in it.
  _textTip->SetText(CanCollect() ? Utils::I18N("hero_summon_ten_bonus_reward")
                                 : Utils::I18N("hero_summon_again_tip", "0", data.times));
}

bool HeroicSummonExtraRewardComponent::CanCollect() const {
  return HasItem() && Item().showCollect && Item().itemId > 0 && Item().count > 0;
}

void HeroicSummonExtraRewardComponent::ShowCollect() {
  // The flag is set only if there is something to collect, so a call in vain doesn't use up the
  // one chance.
  if (CanCollect() && !std::exchange(_isCollected, true)) {
    _collecting = engine::DelayedCall(this, 0.3f, To<&Self::PlayCollect>(this));
  }
}

void HeroicSummonExtraRewardComponent::PlayCollect() {
  // Asked again, since other data may have been fed during the delay.
  if (CanCollect()) {
    HudItemCollectionParameter gains;
    gains.AddItem(Item().itemId, Item().count);
    Open<HudItemCollectionMediator>(std::move(gains));
  }
}

void HeroicSummonExtraRewardComponent::Release() {
  _collecting.Stop();
  Part::Release();
}
