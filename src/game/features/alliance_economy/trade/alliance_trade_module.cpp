// Reads the members' requests, works out the limits of the day, and sends what is asked and given.
#include "game/features/alliance_economy/trade/alliance_trade_module.h"

#include <cmath>

#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/resources.h"
#include "data/db/city.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "framework/ui/ui_helper.h"
#include "game/base/module_catalogue.h"
#include "game/base/push_constant.h"
#include "game/base/resource_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/alliance_economy/economy_kit.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/kingdom/grid/static_map_data.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "net/requests/alliance_trade.h"
#include "util/format/player_prefs_ex.h"

// Supplies the trade windows with requests, limits and server calls. Requests come from the local
// tables; limits start as budgets of weight from the benefit module, lose what today's record says
// is used, and are then divided by the weight of one unit. Answers and pushes from the server
// don't change figures here: they raise events, and the listening pages read the tables again. The
// windows are opened from here too, with the page chosen by which requests exist.
REGISTER_MODULE(AllianceTradeModule);

namespace {

// Both reminder methods must use this same key: one stores the day under it, the other asks for
// it.
constexpr const char* TradeReminder = "alliance_trade_daily_remind";

void OpenTradeWindow(AllianceTradeParameter parameter) {
  if (!ModuleRefer::PlayerModule().IsInAllince()) {
    Toast("toast_alliance_must_join_tip");
    return;
  }
  // The request for the alliance's list goes along with the window, because the resource pages
  // read the requests from the table and don't ask for them.
  UIHelper::OpenUIWaitMsgs(
      UINameConstant::AllianceTradeUIMediator, AsParameter(parameter),
      {std::make_shared<AllianceTradeGetAllianceListParameter>(AllianceTradeModule::allType)});
}

int64_t Budget(const char* calculation) {
  // The cast cuts off a fraction, so 1999.9 counts as 1999.
  return static_cast<int64_t>(ModuleRefer::BenefitModule().GetValue(calculation, 0));
}

/// What the player has asked for and sent today; null without a record.
std::shared_ptr<AllianceUserTrade> Today() {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  return city ? city->AllianceUserTrade() : nullptr;
}

/// In single precision and rounded down, also below 0. No unit of weight 0 is ever counted.
int64_t UnitsOf(int64_t weight, int64_t base_value) {
  // 598 at 5 a unit gives 119. An overdrawn budget stays visible: -2 at 5 gives -1, where a
  // division of integers would give 0.
  return base_value > 0
             ? std::llround(std::floor(static_cast<float>(weight) / static_cast<float>(base_value)))
             : 0;
}

bool IsForItems(const AllianceTradeDatabaseCell& wish) {
  // Whatever isn't of resourceType counts as an item request, so a new type would land among the
  // items.
  return wish.trade_type != AllianceTradeModule::resourceType;
}

}  // namespace

void AllianceTradeModule::OnRegister() {
  Listen().Answer<AllianceTradeAskRssParameter>(&Self::OnAskMessageCallBack);
  Listen().Answer<AllianceTradeAskItemParameter>(&Self::OnAskMessageCallBack);
  Listen().Answer<AllianceTradeCancelAskParameter>(&Self::OnCancelMessageCallBack);
  Listen().Push(PushConstant::ALLIANCE_TARDE, &Self::OnAskMessageCallBack);
  Listen().Answer<AllianceTradeOfferRssParameter>(&Self::OnResourceCallBack);
  Listen().Answer<AllianceTradeOfferItemParameter>(&Self::OnResourceCallBack);
}

void AllianceTradeModule::OnAskMessageCallBack() const {
  RaiseEvent(EventConstant::ALLIANCE_TRADE_UPDATE_ITEM);
}

void AllianceTradeModule::OnResourceCallBack(bool isSent) const {
  if (isSent) {
    Toast("toast_assistance_sent_success");
  }
  // Raised even when isSent is false, so listeners get the event after each answer to an offer;
  // just the toast depends on success.
  RaiseEvent(EventConstant::ALLIANCE_TRADE_SEND_UPDATE_ITEM);
}

// ---- Requests ----

auto AllianceTradeModule::GetPlayerItemTradeData(const std::string& type) const -> Wish {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  return DBRefer::AllianceTradeDatabase().FindCell(player.AllianceID(), player.Uid(), type);
}

auto AllianceTradeModule::GetAllianceResourceTradeData() const -> Wishes {
  return DBRefer::AllianceTradeDatabase().All(
      [uid = ModuleRefer::PlayerModule().Uid()](const AllianceTradeDatabaseCell& wish) {
        // A request with 500 asked leaves the list at 500 received, while 499 keeps it there.
        return wish.uid != uid && !IsForItems(wish) && wish.ask_amount != wish.receive_amount;
      });
}

auto AllianceTradeModule::GetTradeGroupByUID() const -> WishesByMember {
  WishesByMember groups;
  // Takes in the player's own requests and those already filled, unlike the list for resources. A
  // member without item requests gets no entry.
  for (const Wish& wish : DBRefer::AllianceTradeDatabase().All(&IsForItems)) {
    groups[wish->uid].push_back(wish);
  }
  return groups;
}

auto AllianceTradeModule::GetTradeGroupByAllianceTitle(int32_t title, const WishesByMember& map) const
    -> WishesByMember {
  WishesByMember members;
  for (const auto& [uid, wishes] : map) {
    // The first request stands for the whole group, so the requests of one member must belong to
    // the same alliance.
    const int64_t allianceId = wishes.empty() ? 0 : wishes.front()->alliance_id;
    if (ModuleRefer::AllianceModule().GetMemberTitle(allianceId, uid) == title) {
      members[uid] = wishes;
    }
  }
  return members;
}

auto AllianceTradeModule::FindAllItemTradeByUID(int64_t uid) const -> Wishes {
  return DBRefer::AllianceTradeDatabase().All(
      [uid](const AllianceTradeDatabaseCell& wish) { return wish.uid == uid && IsForItems(wish); });
}

// ---- Limits ----

int64_t AllianceTradeModule::GetItemRequestMaxWeight() const {
  return Budget("calc_trading_item_request_weight");
}

int64_t AllianceTradeModule::GetItemRequestAlreadyLimitWeight(const std::string& type) const {
  const auto today = Today();
  return today ? today->GetUserTodayRequestValue(type) : 0;
}

int64_t AllianceTradeModule::GetItemRequestLeftCount(const std::string& type, int32_t base_value) const {
  // With a budget of 100, 30 used and 20 a unit this gives 3. While today's record is missing,
  // nothing counts as used and the whole budget is left.
  return UnitsOf(GetItemRequestMaxWeight() - GetItemRequestAlreadyLimitWeight(type), base_value);
}

int64_t AllianceTradeModule::GetItemTodayResponseLimit(int64_t base_value) const {
  // A base_value of 0 counts as 1; with 1 the result is the budget itself in weight.
  return Budget("calc_trading_item_response_weight") / (base_value != 0 ? base_value : 1);
}

int64_t AllianceTradeModule::GetUserTodayReponseValue(const std::string& type, int64_t base_value) const {
  const auto today = Today();
  return today && base_value > 0 ? today->GetUserTodayReponseValue(type) / base_value : 0;
}

int64_t AllianceTradeModule::GetUserTodayLeftReponseValue(const std::string& type, int64_t base_value) const {
  const auto today = Today();
  // Subtracts in weight and divides last. With a budget of 100, 45 given and 20 a unit, 55 is left
  // and makes 2 units; taking 2 given units from 5 would allow 3 and bring the total to 105.
  return today ? UnitsOf(GetItemTodayResponseLimit(1) - today->GetUserTodayReponseValue(type), base_value)
               : 0;
}

int64_t AllianceTradeModule::GetGoldRequsetLimitWeight() const {
  return Budget("calu_trading_gold_request_weight");
}

int64_t AllianceTradeModule::GetGoldRequestLimitCount() const {
  const auto* gold = ConfigRefer::ResourceMainConfig().Find(ResourceConstant::GOLD);
  return gold && gold->Weight > 0 ? GetGoldRequsetLimitWeight() / gold->Weight : 0;
}

int64_t AllianceTradeModule::GetUserTodayRequestValue(const std::string& type, int64_t base_value) const {
  return UnitsOf(GetItemRequestAlreadyLimitWeight(type), base_value);
}

// Here weight is the whole budget of the day and base_value the weight of one unit. Without
// today's record the answer is 0, so nothing counts as available before the record is there.
int64_t AllianceTradeModule::GetUserTodayLeftRequestValue(const std::string& type, int64_t base_value,
                                                          int64_t weight) const {
  return Today() ? UnitsOf(weight - GetItemRequestAlreadyLimitWeight(type), base_value) : 0;
}

int64_t AllianceTradeModule::GetTradeMarchWeight(int64_t weight) const {
  // Here weight is that of one unit. A capacity of 1000 at 3 a unit carries 333.
  return weight > 0 ? Budget("calc_trading_capacity") / weight : 0;
}

float AllianceTradeModule::GetTradeMarchTime(int32_t target_x, int32_t target_y) const {
  const auto& city = ModuleRefer::PlayerModule().City();
  if (!city) {
    return 0;
  }
  // Both ends take the kid of the player's own city, so the result holds for a target with the
  // same kid.
  const Coordinate home(city->kid, city->map_x, city->map_y), target(city->kid, target_x, target_y);
  return MarchUtils::CalculateMarchTime(city->kid, MarchUtils::CenterOfThing(home, TileType::City, 0),
                                        MarchUtils::CenterOfThing(target, TileType::TradeHub, 0),
                                        ModuleRefer::StaticMapDataModule().PvPTerrains(),
                                        MarchUtils::GetTradeSpeed());
}

// ---- Requests to the server ----

SentRequest AllianceTradeModule::SendAskRss(const Lockable& lockable, int64_t i_resource,
                                            int64_t amount) const {
  return SendRequest(AllianceTradeAskRssParameter(i_resource, amount), lockable);
}

SentRequest AllianceTradeModule::SendAskItem(const Lockable& lockable, int64_t i_item, int64_t amount) const {
  return SendRequest(AllianceTradeAskItemParameter(i_item, amount), lockable);
}

SentRequest AllianceTradeModule::SendCancelAsk(const Lockable& lockable, int64_t jobid) const {
  return SendRequest(AllianceTradeCancelAskParameter(jobid), lockable);
}

std::optional<SentRequest> AllianceTradeModule::SendOfferRss(const Lockable& lockable, int64_t uid,
                                                             int64_t i_resource, int64_t amount) const {
  // Offers of resources have to pass the check of the march slots first. If it fails, nothing is
  // sent and the caller gets an empty optional, which it must test before using the request.
  if (!ModuleRefer::MarchModule().CheckMarchSlots()) {
    return {};
  }
  return SendRequest(AllianceTradeOfferRssParameter(uid, i_resource, amount), lockable);
}

SentRequest AllianceTradeModule::SendOfferItem(const Lockable& lockable, int64_t uid, int64_t i_item,
                                               int64_t amount) const {
  return SendRequest(AllianceTradeOfferItemParameter(uid, i_item, amount), lockable);
}

SentRequest AllianceTradeModule::SendGetTradeLog(const std::string& type, int64_t page) const {
  return SendRequest(AllianceTradeGetLogParameter(type, page), Lockable::Screen());
}

void AllianceTradeModule::SendGetTradeLogResource(const std::string& type, int64_t page) const {
  if (!type.empty()) {
    SendGetTradeLog(type, page);
  }
}

// ---- The windows ----

void AllianceTradeModule::OpenTradeItemUI() const {
  OpenTradeWindow({.tradePage = AllianceTradePage::Trade_Item});
}

void AllianceTradeModule::OpenTradeResourceUI(AllianceAidPage resType) const {
  OpenTradeWindow({.tradePage = AllianceTradePage::Trade_Res, .resPageToggle = resType});
}

void AllianceTradeModule::OpenAllianceTrade() const {
  const bool doOthersNeedResources = !GetAllianceResourceTradeData().empty();
  // Any item request, the player's own included, leads to the item page, and so does having no
  // request at all. Otherwise the resource page opens: on the right if others still wait for
  // resources, else on the left for the player's own request.
  if (!GetTradeGroupByUID().empty() || (!doOthersNeedResources && !GetPlayerResourceTradeData())) {
    OpenTradeItemUI();
  } else {
    OpenTradeResourceUI(doOthersNeedResources ? AllianceAidPage::Right : AllianceAidPage::Left);
  }
}

void AllianceTradeModule::OpenRequestWindow() const {
  UIHelper::OpenUIWaitMsgs(UINameConstant::AllianceTradeItemRequsetUIMediator, nullptr,
                           {std::make_shared<AllianceTradeGetPlayerListParameter>(goodsType)});
}

std::shared_ptr<CityTileDatabaseCell> AllianceTradeModule::CityTile() const {
  const auto* type = ConfigRefer::BuildingTypeConfig().Find(CityConstant::MARKETPLACE);
  return type ? DBRefer::CityTileDatabase().GetByBuildingType(type->InternalId) : nullptr;
}

bool AllianceTradeModule::ShouldDailyRemind() const {
  const auto marketplace = CityTile();
  // Asks without marking the day as done; whoever shows the reminder has to call SetDailyReminded
  // for that. A missing or locked marketplace means no reminder.
  return marketplace && !marketplace->IsLocked() && PlayerPrefsEx::ShouldDailyRemindByUid(TradeReminder);
}

void AllianceTradeModule::SetDailyReminded() const {
  PlayerPrefsEx::SetUidDailyReminded(TradeReminder);
}
