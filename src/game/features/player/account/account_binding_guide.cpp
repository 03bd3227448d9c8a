// When the account binding guide opens.
#include "game/features/player/account/account_binding_guide.h"

#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/ui/notices/game_popup_module.h"
#include "sdk/account_manager.h"

// Hands the binding guide to GamePopupModule instead of opening the window itself, once three
// checks pass. The window tests for the tutorial again on opening, since one may have started in
// between.
void Utils::ShowAccountBindingGuide() {
  if (!AccountManager::Instance().AnyAccountBinded() &&
      !UIManager::Instance().IsOpened(UINameConstant::AccountBindGuideUIMediator) &&
      !ModuleRefer::NewbieModule().IsRunning()) {
    ModuleRefer::GamePopupModule().ShowGamePopup(UINameConstant::AccountBindGuideUIMediator);
  }
}
