// The display over a fighter's model: its health, buffs, remaining time, the arrow of the chosen target, and
// numbers that rise from it.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/render/color.h"
#include "framework/ui/attribute_helper.h"

class NumberController;
class U2DDelayedSlider;
class U2DSpriteMesh;
class U2DTextMesh;

enum class NumberStyle : int32_t { Normal = 0, Skill = 1 };

/// What shows a fighter's or the squad's health.
class IRoundPlayerHud {
 public:
  virtual ~IRoundPlayerHud() = default;
  virtual void Initialize() = 0;
  /// 0..1.
  virtual void SetHealthProgress(float progress) = 0;
  virtual void SetHealthNumber(int64_t health, int64_t healthMax) = 0;
  virtual void SetDecreaseHealth(int64_t number, engine::Color color, NumberStyle style) = 0;
  virtual void SetIncreaseHealth(int64_t number, engine::Color color) = 0;
  /// The icons of the buffs.
  virtual void SetBuffs(const std::vector<std::string>& icons) = 0;
  /// Seconds; from 0 down there is nothing to show.
  virtual void SetLeftTime(float seconds) = 0;
};

/// "health/most", and the share that is left.
struct HealthShown {
  std::string text;
  float progress = 0;

  HealthShown(int64_t health, int64_t healthMax);
};

class RoundPlayerBuffSlot : public AttributeHelper {
 public:
  void SetData(const std::string& iconPath);
  void SetActive(bool active) { Object().SetActive(active); }
  static void Describe(engine::ComponentDescription<RoundPlayerBuffSlot>& type);

 private:
  Ref<U2DSpriteMesh> _icon;
};

class RoundPlayerBuffBar : public AttributeHelper {
 public:
  /// The first four, and a mark for more.
  void SetBuffs(const std::vector<std::string>& icons);
  void HideAll() { SetBuffs({}); }
  static void Describe(engine::ComponentDescription<RoundPlayerBuffBar>& type);

 private:
  std::vector<Ref<RoundPlayerBuffSlot>> _slots;
  Ref<engine::SceneObject> _etc;
};

class RoundPlayerHud : public AttributeHelper, public IRoundPlayerHud {
 public:
  void Initialize() override;
  /// The model that it follows.
  void SetAttachPoint(engine::Transform* point);
  void ShowHealthBar(bool visible);
  void SetArrow(bool active);

  void SetHealthProgress(float progress) override;
  void SetHealthNumber(int64_t health, int64_t healthMax) override;
  void SetDecreaseHealth(int64_t number, engine::Color color, NumberStyle style) override;
  void SetIncreaseHealth(int64_t number, engine::Color color) override;
  void SetBuffs(const std::vector<std::string>& icons) override;
  void SetLeftTime(float seconds) override;

  void OnFrame() override;
  static void Describe(engine::ComponentDescription<RoundPlayerHud>& type);

 private:
  /// The trailing bar catches up.
  void OnTweenFinished();

  Ref<engine::SceneObject> _healthBar;
  Ref<U2DTextMesh> _healthValue;
  Ref<U2DDelayedSlider> _background;  // the trailing bar
  Ref<U2DDelayedSlider> _foreground;
  Ref<RoundPlayerBuffBar> _buffBar;
  Ref<NumberController> _decrease;
  Ref<NumberController> _increase;
  Ref<engine::SceneObject> p_arrow;
  Ref<engine::SceneObject> _timeGo;
  Ref<U2DTextMesh> _timeValue;
  Ref<engine::Transform> attachPoint;
};
