// What a workshop's window shows below the chosen resource: a new order, the running one, or why there is
// none.
#pragma once

#include <cstdint>
#include <memory>

#include "data/config/resources.h"
#include "game/base/amounts.h"
#include "game/ui/kit.h"
#include "game/ui/recent_change.h"

// Three panels that take turns in one place of the window: one to give an order, one to follow it,
// one to say what is missing. They show data and report clicks, while the window that owns them
// sets the delegates and sends the requests. Data reaches each in its own way: the first is fed a
// resource, the second is ticked with a job, the third is given a resource and a building type.
class BaseSliderComponent;
class IJob;
class ResourceRequirementItem;

class ResourceCompositeNormalComponent : public Part<ResourceMainConfigCell> {
 public:
  using Self = ResourceCompositeNormalComponent;
  using OrderHandler =
      Delegate<void(int32_t i_resource, int64_t count, int64_t diamond, const Lockable& lockable)>;
  static void Describe(WindowDescription<Self>& part);

  // Its diamonds pay for missing resources only and are 0 when nothing is missing; those of
  // onInstantHandler also pay for the time.
  OrderHandler onComposeHandler;
  OrderHandler onInstantHandler;
  /// The work has ended, and its buttons have gone from here.
  void FollowWork() { _workEnd.Mark(); }
  // Takes the mark back after a cancel, which the player has confirmed himself.
  void FollowCancelledWork() { _workEnd.Forget(); }

 private:
  void OnBound() override;
  void OnFeed(const ResourceMainConfigCell& resource) override;
  int64_t GetRecommandCount() const;
  Amounts GetLackResources() const;
  int64_t GetTotalSeconds() const;
  int64_t GetInstantDiamond() const;
  void UpdateUI();
  void OnSliderChanged(int64_t count);
  void OnComposeClicked();
  void OnInstantClicked();

  Ref<ResourceRequirementItem> _resourceRequireItem;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Button> _btnInstant;
  Ref<PriceTag> _instantDiamondText;
  Ref<engine::Button> _btnComposite;
  Ref<engine::Text> _compositeTime;
  int64_t _count = 0;  // what the player has chosen stays when he chooses another resource
  // Both order buttons ask it before they do anything.
  RecentChange _workEnd;
};

class ResourceCompositeOnGoingComponent : public BaseComponent {
 public:
  using Self = ResourceCompositeOnGoingComponent;
  static void Describe(WindowDescription<Self>& part);

  // To be called for as long as the order runs, since the panel has no timer of its own.
  void Tick(const std::shared_ptr<IJob>& job);

  Delegate<void(const Lockable& lockable)> onCancelComposeHanlder;
  Delegate<void(int64_t jobId, int64_t diamond, const Lockable& lockable)> onSpeedupComposeHandler;

 private:
  void OnCancelClicked();
  void OnSpeedUpClicked();

  Ref<engine::Text> _ongoingDescription;
  Ref<engine::Slider> _slider;
  Ref<engine::Text> _textLeftTime;
  Ref<engine::Button> _btnCancel;
  Ref<engine::Button> _btnSpeedUp;
  Ref<PriceTag> _textSpeedUpCost;
  // What the last Tick was given, null included; both buttons read it when clicked.
  std::shared_ptr<IJob> _job;
};

class ResourceCompositeLockedComponent : public BaseComponent {
 public:
  using Self = ResourceCompositeLockedComponent;
  static void Describe(WindowDescription<Self>& part);

  void SetData(const ResourceMainConfigCell& resource, int32_t i_building_type);

  Delegate<void()> onGotoUpgrade;

 private:
  void OnGoUpgradeClicked() { onGotoUpgrade(); }

  Ref<engine::Text> _textCondition;
};
