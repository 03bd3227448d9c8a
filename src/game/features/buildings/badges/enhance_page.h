// BuildingBadgeEnhanceComponent: the page that raises badges, those in buildings and those in the bag.
#pragma once

#include "game/features/buildings/badges/enhance_left_info.h"

/// The badges of the chosen kind, one of which is chosen.
class BuildingBadgeEnhanceRightInfo : public BaseComponent {
 public:
  using Self = BuildingBadgeEnhanceRightInfo;
  struct ActiveBadge {
    int32_t activeItem = 0;
    int32_t slot = 0;  // of the building that wears it; 0 in the bag
  };
  struct Data {
    BuildingBadgeType type = BuildingBadgeType::TYPE_ALL;
    ActiveBadge defaultSelectBadge;
  };
  static void Describe(WindowDescription<Self>& info);
  static void Describe(engine::ComponentDescription<Self>& type) { type.Field("isDebug", &Self::isDebug); }

  /// The first badge is chosen when the wanted one is not there.
  void SetToggleBadgeActive(const Data& wanted);
  BuildingBadgeType GetActiveBadgeTypeEnum() const { return _badgeGroupToggles->Selected(); }

  /// Null when there is nothing to choose.
  Signal<const std::shared_ptr<BadgeItem>&> OnBuildingBadgeItemClicked;

 private:
  void OnBound() override;
  void OnFrame() override;
  void ShowBadges(const ActiveBadge& wanted);

  Ref<BadgeTypeFilter> _badgeGroupToggles;
  Ref<engine::ScrollView> _scrollView;
  Ref<PartList> _badgetable;
  bool isDebug = false;  // lists the badges anew in the next frame
};

class BuildingBadgeEnhanceComponent : public BaseComponent {
 public:
  using Self = BuildingBadgeEnhanceComponent;
  static void Describe(WindowDescription<Self>& page);

  void Show(const BuildingBadgeEnhanceRightInfo::Data& data) { _rightInfo->SetToggleBadgeActive(data); }

 private:
  void OnBound() override;
  void OnBadgeChosen(const std::shared_ptr<BadgeItem>& badge);
  void OnEnhance();
  /// The order for a badge in use names only its building: nothing is raised if that has got another one.
  void Enhance(const std::shared_ptr<BadgeItem>& badge);
  /// After the badge was raised, or not: the one that the player has chosen since stays chosen.
  void ShowRaised(const BadgeItem& badge, int32_t itemNow);
  void ShowAgain();

  Ref<BuildingBadgeEhhanceLeftInfo> _leftInfo;
  Ref<engine::SceneObject> _noEmptyObj;
  Ref<BuildingBadgeEnhanceRightInfo> _rightInfo;
  std::shared_ptr<BadgeItem> _activeEnhanceItem;
  bool _isEnhancing = false;  // its answer tells which one to show
};
