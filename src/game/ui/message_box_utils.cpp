// Fills the shared message boxes.
#include "game/ui/message_box_utils.h"

#include "data/config/game_configs.h"
#include "framework/ui/ui_manager.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/ui/message_boxes.h"
#include "util/localization/i18n.h"

// Opens a two-button box that warns of losing the peace shield, and hands both callbacks on to it.
// The cooldown comes from the game configs in seconds and is shown in whole minutes, so 150
// seconds read as 2. The box's close button runs neither callback, as closeCallback isn't set.
void MessageBoxUtils::ShowPeaceShieldWarning(Delegate<void()> confirmCallBack,
                                             Delegate<void()> cancelCallBack) {
  constexpr int SecondsPerMinute = 60;
  const int seconds =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::BREAK_SHIELD_ADD_CD, 0);
  Open<MessageBoxTwoMediator>(
      {.title = Utils::I18N("id_uppercase_confirm"),
       .content = Utils::I18N("march_break_peace_shield_description", "0", seconds / SecondsPerMinute),
       .confirmText = Utils::I18N("id_uppercase_confirm"),
       .cancelText = Utils::I18N("id_uppercase_cancel"),
       .confirmCallback = std::move(confirmCallBack),
       .cancelCallback = std::move(cancelCallBack),
       .buttonState = MessageBoxButtonState::cancelGreen});
}
