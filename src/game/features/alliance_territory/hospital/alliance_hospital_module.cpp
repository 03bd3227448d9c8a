/*
 * Answers what the player has lying wounded in the alliance's hospital, prices instant healing in
 * diamonds and sends the requests to heal, speed up, cancel, dismiss and demolish. It keeps no
 * state: a query goes from the alliance's ID to the hospital's row and on to the member's troops,
 * and a missing row on the way gives an empty result instead of an error. The requests change
 * nothing locally; most hand the caller's lock on to SendRequest, and the results show once the
 * database rows change.
 */
#include "game/features/alliance_territory/hospital/alliance_hospital_module.h"

#include <cmath>

#include "data/config/game_configs.h"
#include "data/config/resources.h"
#include "data/db/alliance_hospital.h"
#include "data/db/user_info.h"
#include "data/db/user_info_ext.h"
#include "game/base/amounts_json.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/push_constant.h"
#include "game/features/alliance/parameters.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "net/requests/alliance_building.h"
#include "net/requests/alliance_hospital.h"

REGISTER_MODULE(AllianceHospitalModule, Wake::AtFirstScene);

namespace {

/// The player's own row says first that he has left his alliance.
int64_t AllianceOfPlayer() {
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  return user ? user->alliance_id : 0;
}

// An ID of 0, which AllianceOfPlayer gives without a user row, counts as no alliance and is not
// looked up.
std::shared_ptr<AllianceHospitalDatabaseCell> HospitalOf(int64_t allianceId) {
  return allianceId > 0 ? DBRefer::AllianceHospitalDatabase().FindCell(allianceId) : nullptr;
}

// Without a hospital this is a default record, so callers can ask it for healing or wounded troops
// without a check of their own.
AllianceHospitalTroopData WoundedOf(int64_t allianceId, int64_t uid) {
  const auto hospital = HospitalOf(allianceId);
  return hospital ? hospital->GetMemberTroopData(uid) : AllianceHospitalTroopData();
}

}  // namespace

void AllianceHospitalModule::OnRegister() {
  Listen().Push(PushConstant::ALLIANCE_HOSPITAL_HELP_CURE, [](const Json& payload) {
    // A push without a helper's name shows nothing, as the text would have a gap.
    if (payload.Has("name"))
      Toast("_{0}帮你治疗了伤兵_", "0", payload["name"].AsText());  // healed your wounded
  });
}

// The row alone decides, so a hospital that is still being built counts too; BuildingState tells
// how far it is.
bool AllianceHospitalModule::HasAllianceHospitalBuilding() const {
  return HospitalOf(AllianceOfPlayer()) != nullptr;
}

AllianceBuildingState AllianceHospitalModule::BuildingState() const {
  const auto hospital = HospitalOf(ModuleRefer::PlayerModule().AllianceID());
  // No row also gives un_complete, so this alone cannot tell a missing hospital from an unfinished
  // one; HasAllianceHospitalBuilding can.
  return hospital ? hospital->GetState() : AllianceBuildingState::un_complete;
}

bool AllianceHospitalModule::HasHealingTroops() const {
  return HasHealingTroops(AllianceOfPlayer(), ModuleRefer::PlayerModule().Uid());
}

bool AllianceHospitalModule::HasInjuredTroops() const {
  return HasInjuredTroops(AllianceOfPlayer(), ModuleRefer::PlayerModule().Uid());
}

// For any member of any alliance; the form without arguments passes the player's own IDs.
bool AllianceHospitalModule::HasHealingTroops(int64_t allianceId, int64_t uid) const {
  return WoundedOf(allianceId, uid).IsHealing();
}

bool AllianceHospitalModule::HasInjuredTroops(int64_t allianceId, int64_t uid) const {
  return WoundedOf(allianceId, uid).TotalWounded() > 0;
}

bool AllianceHospitalModule::HasBuildingTroops() const {
  const auto hospital = HospitalOf(AllianceOfPlayer());
  return hospital && hospital->HasTroop(ModuleRefer::PlayerModule().Uid());
}

// At least 1 even without the benefit, so that a share of the capacity can be worked out without
// dividing by zero.
int64_t AllianceHospitalModule::AllianceHospitalCapacity() const {
  return std::max<int64_t>(1, ModuleRefer::BenefitModule().GetValueInt64("calc_alliance_hospital", 0));
}

int64_t AllianceHospitalModule::TotalWounded() const {
  return WoundedOf(AllianceOfPlayer(), ModuleRefer::PlayerModule().Uid()).TotalWounded();
}

/// The player may have been put out of his alliance while a dialog offered the way.
void AllianceHospitalModule::GotoHospital() const {
  if (ModuleRefer::PlayerModule().IsInAllince()) {
    Open<AllianceHospitalUIMediator>();
  } else {
    Open<AllianceJoinHintMediator>();
  }
}

// Wounded troops of one type that are not being healed yet: 50 in total with 20 healing leave 30.
// A type that is not in the hospital gives 0.
int64_t AllianceHospitalModule::UntreatedOf(int32_t troopId) const {
  // Held in a local because the search below returns an iterator into its list.
  const AllianceHospitalTroopData wounded = WoundedOf(AllianceOfPlayer(), ModuleRefer::PlayerModule().Uid());
  const auto troops = std::ranges::find(wounded.troopDetails, troopId, &AllianceHospitalTroopSub::troopId);
  return troops == wounded.troopDetails.end() ? 0 : troops->total - troops->healing;
}

int64_t AllianceHospitalModule::Honor() const {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  return user ? user->honor : 0;
}

// A setting of 0 or less is raised to 1, so the result can be used as a divisor.
int32_t AllianceHospitalModule::SecondsPerDiamond() const {
  return std::max(1, ConfigRefer::GameConfigsConfig().GetIntValue(
                         GameConfigNameConstant::ALLIANCE_HEALING_SECONDS_PER_DIAMOND, 1));
}

// Falls back to 100 when the resource has no row or its rate is not positive. The result is thus
// above zero, which InstantDiamond needs for its division.
double AllianceHospitalModule::HonorsPerDiamond() const {
  constexpr double Default = 100;
  const auto* honor = ConfigRefer::ResourceMainConfig().Find("resource_alliance_honor");
  return honor && honor->QuickBuyPerDiamond > 0 ? honor->QuickBuyPerDiamond : Default;
}

// Adds the price of the time to the price of the missing honor, which is rounded up: needing 450
// with 200 in hand at 100 per diamond leaves 250, so 2.5 becomes 3. Honor beyond the need counts
// as 0 lacking and does not make the time cheaper.
int64_t AllianceHospitalModule::InstantDiamond(int64_t needHonor, int64_t needSeconds,
                                               int64_t haveHonor) const {
  const auto lacking = static_cast<double>(std::max<int64_t>(0, needHonor - haveHonor));
  return SpeedupDiamond(needSeconds) + static_cast<int64_t>(std::ceil(lacking / HonorsPerDiamond()));
}

SentRequest AllianceHospitalModule::SendHealRequest(int64_t uid, const Amounts& troops, int64_t diamond,
                                                    const Lockable& lockable) const {
  // The last argument separates the two ways to heal: false starts healing that takes time, true
  // in SendInstantHealRequest finishes it at once. The rest of the request is the same.
  return SendRequest(AllianceHospitalHealTroopParameter(uid, AmountsToJson(troops), diamond, false),
                     lockable);
}

SentRequest AllianceHospitalModule::SendInstantHealRequest(int64_t uid, const Amounts& troops,
                                                           int64_t diamond, const Lockable& lockable) const {
  return SendRequest(AllianceHospitalHealTroopParameter(uid, AmountsToJson(troops), diamond, true), lockable);
}

// Names no troops, so a caller cannot pick out a part of the healing to cancel.
SentRequest AllianceHospitalModule::SendCancelHealRequest(const Lockable& lockable) const {
  return SendRequest(AllianceHospitalCancelHealTroopParameter(), lockable);
}

SentRequest AllianceHospitalModule::SendSpeedupHealRequest(int64_t uid, int64_t diamond,
                                                           const Lockable& lockable) const {
  return SendRequest(AllianceHospitalSpeedUpHealTroopParameter(uid, diamond), lockable);
}

SentRequest AllianceHospitalModule::SendDismissTroopsRequest(int32_t troopId, int64_t amount,
                                                             const Lockable& lockable) const {
  // The single type is wrapped as a map of amounts, the same form in which the healing requests
  // send their troops.
  return SendRequest(AllianceHospitalDismissTroopParameter(AmountsToJson({{troopId, amount}})), lockable);
}

// The building is named by its place on the map. The caller has no choice of lock here: the
// request takes the whole screen.
SentRequest AllianceHospitalModule::Demolish(int32_t mapX, int32_t mapY) const {
  return SendRequest(AllianceBuildingTakeBackHospitalParameter(mapX, mapY), Lockable::Screen());
}
