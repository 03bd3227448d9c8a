// When the account binding guide opens.
#include "game/features/player/account/account_binding_guide.h"

#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "sdk/account_manager.h"

void Utils::ShowAccountBindingGuide() {
  UIManager& windows = UIManager::Instance();
  if (AccountManager::Instance().AnyAccountBinded() ||
      windows.IsOpened(UINameConstant::AccountBindGuideUIMediator) ||
      ModuleRefer::NewbieModule().IsRunning()) {
    return;
  }
  windows.Open(UINameConstant::AccountBindGuideUIMediator);
}
