// BeastDungeonSquadPanel: the three places of a dungeon's squad, and its power.
#pragma once

#include "game/features/beast/beast_lookups.h"
#include "game/ui/kit.h"

class BeastIconComponent;

/// One place: locked, empty or with a beast. A tap opens the window that fills it.
class BeastDungeonTeamSlotRenderer : public BaseComponent {
 public:
  using Self = BeastDungeonTeamSlotRenderer;
  static constexpr int64_t Locked = -1, Empty = 0;

  /// `beastId` as it stands in the row's squad.
  void SetData(int64_t beastId, int32_t slot, int32_t secret);
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnSlotClick();

  Ref<engine::Button> _btnSlot;
  Ref<engine::SceneObject> _locked;
  Ref<engine::Text> _textUnlockHint;
  Ref<engine::SceneObject> _unlocked;
  Ref<engine::SceneObject> _assigned;
  Ref<BeastIconComponent> _beastIcon;
  int64_t _beastId = Locked;
  int32_t _slot = 0;
  int32_t _secret = 0;
};

class BeastDungeonSquadPanel : public BaseComponent {
 public:
  using Self = BeastDungeonSquadPanel;

  /// Keeps what it shows while the player has no row of that dungeon.
  void Show(int32_t secret);
  void ShowRecommendedPower(int64_t power);
  bool IsEmpty() const { return _isEmpty; }
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<BeastDungeonTeamSlotRenderer> _beastSlot1;
  Ref<BeastDungeonTeamSlotRenderer> _beastSlot2;
  Ref<BeastDungeonTeamSlotRenderer> _beastSlot3;
  Ref<engine::Text> _currentPowerValueText;
  Ref<engine::Text> _recommendPowerValueText;
  bool _isEmpty = true;
};
