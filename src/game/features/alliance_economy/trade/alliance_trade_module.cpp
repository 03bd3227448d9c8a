// The way into the alliance's trade.
#include "game/features/alliance_economy/trade/alliance_trade_module.h"

#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/db/alliance_economy.h"
#include "data/db/city_tile.h"
#include "framework/ui/ui_helper.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/player_module.h"
#include "game/ui/toast_module.h"
#include "net/requests/alliance_trade.h"
#include "util/format/player_prefs_ex.h"
#include "util/localization/i18n.h"

REGISTER_MODULE(AllianceTradeModule);

namespace {

constexpr const char* TradeReminder = "alliance_trade_daily_remind";

void OpenTradeWindow(std::shared_ptr<AllianceTradeParameter> parameter) {
  if (!ModuleRefer::PlayerModule().IsInAllince()) {
    ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N("toast_alliance_must_join_tip"));
    return;
  }
  UIHelper::OpenUIWaitMsgs(UINameConstant::AllianceTradeUIMediator, std::move(parameter),
                           {std::make_shared<AllianceTradeGetAllianceListParameter>("all")});
}

}  // namespace

void AllianceTradeModule::OpenTradeItemUI() const {
  OpenTradeWindow(std::make_shared<AllianceTradeParameter>());
}

void AllianceTradeModule::OpenTradeResourceUI(AllianceTradeParameter::ToggleType resType) const {
  const auto parameter = std::make_shared<AllianceTradeParameter>();
  parameter->tradePage = AllianceTradeParameter::AllianceTradePage::Trade_Res;
  parameter->resPageToggle = resType;
  OpenTradeWindow(parameter);
}

void AllianceTradeModule::OpenAllianceTrade() const {
  using Wish = AllianceTradeDatabaseCell;
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const auto& wishes = DBRefer::AllianceTradeDatabase();
  const bool areItemsWanted = wishes.Any([](const Wish& wish) { return wish.trade_type != "resource"; });
  const bool doOthersWant = wishes.Any(
      [&](const Wish& wish) { return wish.uid != player.Uid() && wish.ask_amount != wish.receive_amount; });
  if (areItemsWanted || (!doOthersWant && !wishes.FindCell(player.AllianceID(), player.Uid(), "resource"))) {
    OpenTradeItemUI();
  } else {
    using enum AllianceTradeParameter::ToggleType;
    OpenTradeResourceUI(doOthersWant ? Right : Left);
  }
}

std::shared_ptr<CityTileDatabaseCell> AllianceTradeModule::CityTile() const {
  const auto* type = ConfigRefer::BuildingTypeConfig().Find(CityConstant::MARKETPLACE);
  return type ? DBRefer::CityTileDatabase().GetByBuildingType(type->InternalId) : nullptr;
}

bool AllianceTradeModule::ShouldDailyRemind() const {
  return PlayerPrefsEx::ShouldDailyRemindByUid(TradeReminder);
}

void AllianceTradeModule::SetDailyReminded() const {
  PlayerPrefsEx::SetUidDailyReminded(TradeReminder);
}
