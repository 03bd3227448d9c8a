// One potential as the store and the small windows show it: its heading, and the way to its next level.
#pragma once

#include "data/config/beast_skill.h"
#include "game/ui/kit.h"

class BaseIcon;
class BenefitGridComponent;
class RequirementItem;

/// Its icon, name and type.
class BeastPotentialItemInfo : public Part<BeastStudyMainConfigCell> {
 public:
  using Self = BeastPotentialItemInfo;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const BeastStudyMainConfigCell& potential) override;

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _typeValue;
};

/// Its benefits now and at the next level, what that costs, and the button that awakens or raises it.
class BeastPotentialItemUpgradeInfo : public BaseComponent {
 public:
  using Self = BeastPotentialItemUpgradeInfo;

  /// It hides for an item that is no potential.
  void SetActiveSkillItem(int32_t itemId);

 protected:
  /// The first button gives the potential up.
  static void DescribeWith(Pane part, const char* giveUpName, const char* giveUpKey, OwnerMethod<> onGiveUp);
  virtual SentRequest SendUpgrade(const BeastStudyMainConfigCell& potential, int64_t diamond,
                                  Lockable lockable) = 0;
  /// Refreshes the windows that are open, and announces the new level.
  virtual void OnUpgraded(const BeastStudyMainConfigCell& former);

  const BeastStudyMainConfigCell* _active = nullptr;

 private:
  void ShowBenefitInfo();
  void OnPotentialUpgradeClick();
  /// What the player has tapped or agreed to: another one may be shown by then.
  void Upgrade(const BeastStudyMainConfigCell& potential, int64_t diamond);

  Ref<BeastPotentialItemInfo> _info;
  Ref<BenefitGridComponent> _benefitsNow;
  Ref<BenefitGridComponent> _benefitsNext;
  Ref<engine::SceneObject> _requirementRoot;
  Ref<RequirementItem> _requirement;
  Ref<engine::Button> _wakeButton;
  Ref<engine::Button> _upgradeButton;
};
