// What the windows about the alliance's bosses share: a boss's face, and what he may bring.
#pragma once

#include "data/config/alliance_building.h"
#include "game/ui/icons/reward_icons.h"
#include "game/ui/kit.h"

class AllianceBossHeaderRender : public Part<AllianceBossMainConfigCell> {
 public:
  using Self = AllianceBossHeaderRender;
  static void Describe(WindowDescription<Self>& part);
  void Release() override;

 private:
  void OnFeed(const AllianceBossMainConfigCell& boss) override;

  Ref<engine::Image> _frame;
  Ref<engine::Image> _image;
};

/// A grid of icons under a heading.
class AllianceBossRewardPanel : public BaseComponent {
 public:
  using Self = AllianceBossRewardPanel;
  static void Describe(WindowDescription<Self>& part);

  void SetTitle(const std::string& title) { _title->SetText(title); }
  void Show(const RewardIcons::Icons& rewards) { _grid->SetItems(rewards); }

 private:
  Ref<engine::Text> _title;
  Ref<PartList> _grid;
};

namespace AllianceBossRewards {

/// For all who fight him, when he falls.
RewardIcons::Icons OfVictory(const AllianceBossMainConfigCell& boss);
/// For those who hurt him most.
RewardIcons::Icons OfDamage(const AllianceBossMainConfigCell& boss);

}  // namespace AllianceBossRewards
