// BuildingBadgeEhhanceLeftInfo: a badge with its level and benefits, what its next level costs, and the
// button that raises it.
#pragma once

#include "game/features/buildings/badges/badge_parts.h"

class RequirementItem;

class BuildingBadgeEhhanceLeftInfo : public Part<BadgeItem> {
 public:
  using Self = BuildingBadgeEhhanceLeftInfo;
  static void Describe(WindowDescription<Self>& panel);

  Signal<> onEnhanceClick;
  const Ref<engine::Button>& EnhanceButton() const { return _enhanceBtn; }

 private:
  void OnBound() override;
  void OnFeed(const BadgeItem& badge) override;
  void ShowLevels(const BuildingBadgeMainConfigCell& badge);
  /// Follows the player's experience.
  void ShowCost();
  void OnClick() { onEnhanceClick(); }

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _itemNameTopText;
  Ref<engine::Text> _itemHintText;
  Ref<engine::Text> _level0ValueText;
  Ref<engine::Image> _levelArrow;
  Ref<engine::Text> _level1ValueText;
  Ref<engine::Text> _maxLevelText;
  Ref<PartList> _benefits;
  Ref<engine::SceneObject> _requireComponent;
  Ref<RequirementItem> _badgeRequirement;
  Ref<engine::Button> _enhanceBtn;
};
