// PlayerProfileUIMediator: the player's own profile: who he is, his experience and stamina, and the way to
// the settings.
#pragma once

#include "framework/core/ticker.h"
#include "framework/ui/window_description.h"

// Declares a window that is redrawn in two ways: opening it or a change in the player's rows leads
// to UpdateUI, while the ticker refreshes stamina alone. The two row types need no full definition
// here, as they appear only inside shared pointers.
class UserInfoDatabaseCell;
class UserInfoExtDatabaseCell;

class PlayerProfileUIMediator : public UIMediator, public ISecondTicker {
 public:
  using Self = PlayerProfileUIMediator;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  // Stamina is calculated from the module and not read from a row, so no row event would move it.
  // The elapsed time is ignored.
  void Tick(float) override { UpdateStamina(); }
  static void Describe(WindowDescription<Self>& window);

 private:
  void UpdateUI();
  void UpdateExperience(int32_t level, int64_t xp);
  void UpdateStamina();
  void OnUserInfoChanged(const std::shared_ptr<UserInfoDatabaseCell>& row);
  void OnUserInfoExtChanged(const std::shared_ptr<UserInfoExtDatabaseCell>& row);
  void OnCopyName();
  void OnSettings();

  Ref<engine::Image> _2DPreview;
  Ref<engine::Text> _playerName;
  Ref<engine::Text> _allianceName;
  Ref<engine::Text> _kingdomName;
  Ref<engine::Text> _mottoText;
  Ref<engine::Slider> _expSlider;
  Ref<engine::Text> _expText;
  Ref<engine::Slider> _staminaSlider;
  Ref<engine::Text> _staminaText;
  Ref<engine::Text> _staminaRecoveryText;
  Ref<engine::Button> _copyNameButton;
  Ref<engine::Button> _settingsButton;
};
