// BeastDungeonEntry: the gate of the beast dungeon in the city, with its bubbles and its menu.
#pragma once

#include "framework/core/scene_contracts.h"
#include "framework/ui/attribute_helper.h"
#include "framework/ui/window_description.h"
#include "game/features/city/city_resident.h"

class InteractiveTrigger;

class BeastDungeonEntry : public AttributeHelper, public ICityResident, public IInteractiveableReceiver {
 public:
  using Self = BeastDungeonEntry;

  static bool IsBeastDungeonActive();
  /// Where guides point.
  engine::Vector3 MountPosition() const;

  void OnBegin() override;
  void Show() override {}
  void Hide() override {}
  void Release() override;
  /// The gate glows while a run can begin.
  void Refresh() override { UpdateVfx(); }
  void UpdateVfx();
  void UpdateHeadIcon();

  void OnClick(engine::SceneObject& go) override;

  static void Describe(WindowDescription<Self>& part);

 private:
  void AskForRanking();
  void OpenMenu();
  /// Three choices wait for the server. Tells later on whether this one is the last, and he still waits.
  Delegate<bool()> Choose();
  void OnStoreClick();
  void OnEnterClick();
  void OnEnterHiddenClick();
  void EnterHidden();
  void OpenRankReward();
  void OnBeastDungeonRankRewardClick(int64_t rank);

  Ref<engine::SceneObject> _vfx;
  Ref<InteractiveTrigger> _bubble;         // the ranking's reward
  Ref<InteractiveTrigger> _trigger;        // the gate itself
  Ref<InteractiveTrigger> _plunderBubble;  // a sweep that is over
  int32_t _choice = 0;
  int64_t _nextQuestion = 0;  // when the server may be asked for the ranking again
};
