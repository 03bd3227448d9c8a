/*
 * Draws a boss's face and reward panel, and turns his config row into reward icons that the
 * windows of the list and the rally both show.
 */
#include "game/features/alliance_territory/portal/boss_parts.h"

REGISTER_PART(AllianceBossHeaderRender);
REGISTER_PART(AllianceBossRewardPanel);

void AllianceBossHeaderRender::Describe(WindowDescription<Self>& part) {
  Pane face = part.Stack();
  face.Image(BIND(_frame, "p_frame")).Size(110, 110);
  face.Image(BIND(_image, "p_image")).Size(96, 96);
}

void AllianceBossHeaderRender::OnFeed(const AllianceBossMainConfigCell& boss) {
  ShowSprite(_frame, boss.Frame);
  ShowSprite(_image, boss.HeadPortrait);
}

// Gives back both sprites that OnFeed showed; an image added there needs its release here too.
void AllianceBossHeaderRender::Release() {
  ReleaseSprite(_frame);
  ReleaseSprite(_image);
}

void AllianceBossRewardPanel::Describe(WindowDescription<Self>& part) {
  part.Text(BIND(_title, "p_text_title")).Bold();
  part.Repeat<BaseIcon>(BIND(_grid, "p_grid"), 4);
}

// Fixed items and resources come first, then the random rewards, which are drawn as chances so
// that they aren't taken for certain ones.
RewardIcons::Icons AllianceBossRewards::OfVictory(const AllianceBossMainConfigCell& boss) {
  RewardIcons::Icons icons;
  RewardIcons::AddItems(icons, boss.KillRewardsItemDisplay);
  RewardIcons::AddResources(icons, boss.KillRewardsResourceDisplay);
  for (const RewardEx& reward : boss.GetRandomRewards()) {
    icons.push_back(RewardIcons::Chance(reward.i_id, reward.customNum));
  }
  return icons;
}

// Only fixed rewards are listed here; random ones appear under victory.
RewardIcons::Icons AllianceBossRewards::OfDamage(const AllianceBossMainConfigCell& boss) {
  RewardIcons::Icons icons;
  RewardIcons::AddItems(icons, boss.RankRewardsItemDisplay);
  RewardIcons::AddResources(icons, boss.RankRewardsResourceDisplay);
  return icons;
}
