// What the wall's windows show of beasts: the empty place, the beast that stands there, and a row of the
// choice.
#pragma once

#include "game/features/beast/beast_lookups.h"
#include "game/ui/kit.h"

class BeastIconComponent;

/// Leads to the choice of a beast, with a red point while the player has any.
class BeastSelectIconComponent : public BaseComponent {
 public:
  using Self = BeastSelectIconComponent;
  void UpdateUI();
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnSelect();

  Ref<engine::SceneObject> _redDot;
};

/// A beast's icon, name and power.
class BeastGarrisonRow : public BaseComponent {
 public:
  using Self = BeastGarrisonRow;

 protected:
  /// Gives the card, to which buttons are added.
  static Pane DescribeCard(Pane part);
  void ShowBeast(const BeastDatabaseCell& beast);

  Ref<BeastIconComponent> _icon;

 private:
  Ref<engine::Text> _beastName;
  Ref<engine::Text> _combatPower;
};

class BeastGarrisonIconComponent : public BeastGarrisonRow {
 public:
  using Self = BeastGarrisonIconComponent;
  void SetData(const BeastPointer& cell);
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnCancel();

  int64_t _beast = 0;
};

class BeastGarrisonSelectionComponent : public BeastGarrisonRow {
 public:
  using Self = BeastGarrisonSelectionComponent;
  void SetData(BeastPointer cell);
  void UpdateUI();
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnSelect();
  void OnRemove();

  Ref<engine::Button> _remove;
  Ref<engine::Button> _select;
  BeastPointer _cell;
};
