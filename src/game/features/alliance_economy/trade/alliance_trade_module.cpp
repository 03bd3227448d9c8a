// The way into the alliance's trade.
#include "game/features/alliance_economy/trade/alliance_trade_module.h"

#include "framework/ui/ui_helper.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/player_module.h"
#include "game/ui/toast_module.h"
#include "net/requests/alliance_trade.h"
#include "util/localization/i18n.h"

REGISTER_MODULE(AllianceTradeModule);

void AllianceTradeModule::OpenTradeItemUI() const {
  if (!ModuleRefer::PlayerModule().IsInAllince()) {
    ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N("toast_alliance_must_join_tip"));
    return;
  }
  UIHelper::OpenUIWaitMsgs(UINameConstant::AllianceTradeUIMediator,
                           std::make_shared<AllianceTradeParameter>(),
                           {std::make_shared<AllianceTradeGetAllianceListParameter>("all")});
}
