// What the expedition's window lays over the map: a cell for each level, and the chapter's chest. Each stays
// over its place while the map moves.
#pragma once

#include "engine/animation/tween.h"
#include "framework/ui/kit/window.h"
#include "game/features/expedition/parameters.h"

class CityPVEBaseCell : public BaseComponent {
 public:
  /// Puts the cell over its place.
  void UpdatePosition();
  virtual void UpdateStatus() = 0;
  /// Where the guide points.
  virtual engine::SceneObject* GetHintParent() const = 0;
  virtual void SecondTick() {}
  void Release() override;

 protected:
  /// A glow that comes and goes.
  void Pulse(const Ref<engine::Image>& glow, bool isOn);
  /// Only while the cell is where a finger gets.
  void TakeTaps(bool canBeTapped);

  engine::Vector3 _lockPos{0};  // on the map
  Ref<engine::Button> _clickArea;

 private:
  engine::Tween _pulse;
  bool _canBeTapped = true;
  bool _isOnScreen = true;
};

class CityPVELevelCell : public CityPVEBaseCell {
 public:
  using Self = CityPVELevelCell;
  static void Describe(WindowDescription<Self>& cell);

  void Show(const CityPVELevelData& data);
  void UpdateStatus() override;
  engine::SceneObject* GetHintParent() const override;
  /// Counts a special level down, and turns it back at its end.
  void SecondTick() override;

 private:
  void OnClick();
  void OnDialogEnd();
  bool PlayDialog();

  Ref<engine::Image> _levelEffect;
  Ref<engine::Image> _troopPortrait;
  Ref<engine::Image> _buildIcon;
  Ref<engine::Image> _buildBrokenIcon;
  Ref<engine::Image> _buildIconBoss;
  Ref<engine::Image> _isComplete;
  Ref<engine::Image> _isLocked;
  Ref<engine::SceneObject> _bubble;
  Ref<engine::Text> _bubbleText;
  CityPVELevelData _data;
};

class CityPVEChestCell : public CityPVEBaseCell {
 public:
  using Self = CityPVEChestCell;
  static void Describe(WindowDescription<Self>& cell);

  /// `lastLevel` is that of the chapter whose chest this is.
  void Show(const CityPveMainConfigCell& lastLevel);
  void UpdateStatus() override;
  engine::SceneObject* GetHintParent() const override;

 private:
  enum class ChestState { CLOSED = 0, OPENED = 1, USED = 2 };

  ChestState GetChestState() const;
  void OnClick();

  Ref<engine::Image> _chestEffect;
  Ref<StateSwitch> _states;
  const CityPveMainConfigCell* _lastLevel = nullptr;
};
