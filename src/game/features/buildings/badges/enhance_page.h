// BuildingBadgeEnhanceComponent: the page that raises badges, those in buildings and those in the bag.
#pragma once

#include "game/features/buildings/badges/badge_level_panel.h"

class BuildingBadgeEnhanceComponent : public BaseComponent {
 public:
  using Self = BuildingBadgeEnhanceComponent;
  /// The badge to begin with: of two equal ones, the one in a building or the one in the bag.
  struct ActiveBadge {
    int32_t activeItem = 0;
    bool isInUsed = false;
  };
  static void Describe(WindowDescription<Self>& page);

  /// The first badge is chosen when the wanted one is not there.
  void Show(BuildingBadgeType type, ActiveBadge wanted);

 private:
  void OnBound() override;
  void OnTypeChosen() { ShowBadges({}); }
  void ShowBadges(ActiveBadge wanted);
  void OnBadgeChosen(const std::shared_ptr<BadgeItem>& badge);
  void OnEnhance();

  Ref<BadgeLevelPanel> _leftInfo;
  Ref<engine::SceneObject> _emptyInfo;
  Ref<BadgeTypeFilter> _filter;
  Ref<PartList> _badges;
  std::shared_ptr<BadgeItem> _chosen;
};
