// The squad's health in the dungeon's HUD, with the exploration skills that are still at work.
#pragma once

#include "data/db/beast_dungeon.h"
#include "game/features/dungeon_run/hud/round_player_hud.h"
#include "game/ui/kit.h"

class MyPlayerHud : public BaseComponent, public IRoundPlayerHud {
 public:
  using Self = MyPlayerHud;

  /// Shows what the player's row of the present dungeon says.
  void Initialize() override;
  void SetHealthProgress(float progress) override;
  void SetHealthNumber(int64_t health, int64_t healthMax) override;
  // The fighters' own displays show these.
  void SetDecreaseHealth(int64_t, engine::Color, NumberStyle) override {}
  void SetIncreaseHealth(int64_t, engine::Color) override {}
  void SetBuffs(const std::vector<std::string>&) override {}
  void SetLeftTime(float) override {}

  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Slider> _healthSlider;
  Ref<engine::Text> _healthText;
  Ref<PartList> _buffBar;
};
