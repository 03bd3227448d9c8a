// RallySummary: what a rally attacks, how far it has come, and what its leader or defenders can do.
#pragma once

#include "game/features/military/wars/war_data.h"
#include "game/ui/kit.h"

class CoordinateJumper;
class WarMemberPicture;

/// The target with its place on the map.
class RallyTargetSlot : public Part<WarMember> {
 public:
  using Self = RallyTargetSlot;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const WarMember& target) override;

  Ref<WarMemberPicture> _targetContainer;
  Ref<engine::Text> _targetName;
  Ref<CoordinateJumper> _coord;
};

class RallySummary : public Part<IRallyData> {
 public:
  using Self = RallySummary;
  static void Describe(WindowDescription<Self>& part);

  void Refresh();

  int64_t fakeFortressCapacity = 0;  // of a fortress that is being torn down; the server tells it

 private:
  void OnFeed(const IRallyData& rally) override;
  void RefreshTime();
  void OnDisband() { Item().Disband(); }
  void OnCallback() { Item().Recall(); }
  void OnReinforce();

  Ref<RallyTargetSlot> _targetSlot;
  Ref<engine::Text> _leaderName;
  Ref<engine::Text> _memberCount;
  Ref<engine::Text> _troopCount;
  Ref<StateSwitch> _phase;
  Ref<engine::Slider> _rallyProgress;
  Ref<engine::Text> _remainTime;
  Ref<engine::Text> _demolishText;
  Ref<engine::Button> _disbandButton;
  Ref<engine::Button> _callbackButton;
  Ref<engine::Button> _reinforceButton;
};
