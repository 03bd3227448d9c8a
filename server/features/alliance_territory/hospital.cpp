/*
 * Takes in wounded troops, heals them over time or at once, and gives them back to their owners.
 * The hospital's row holds troops by player and unit, where total includes those counted in
 * healing. A treatment that takes time is kept in three places: the healing counts, a job entry in
 * the hospital and a patient row. BeginHealing writes them together and StopHealing clears them
 * together. Troops leave through Discharge, which has to come after StopHealing if they were under
 * treatment.
 */
#include "server/features/alliance_territory/hospital.h"

#include <cmath>

#include "server/db/alliance_patient.h"
#include "server/db/user_info.h"
#include "server/db/user_profile.h"
#include "server/features/alliance/alliances.h"
#include "server/features/buildings/healing.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/prices.h"
#include "server/features/hud/jobs.h"
#include "server/features/march/marches.h"
#include "server/features/military/troops.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance_hospital.h"
#include "server/table/resource_main.h"
#include "server/table/unit_stats.h"

namespace server {
namespace {

using Hospital = db::AllianceHospital;

/// Null while the alliance has none, or is still building it.
const Hospital* OpenHospitalOf(Call& call) {
  // Zero stands for no alliance, and then no row is looked up.
  const int64_t alliance = AllianceOf(call);
  const auto* hospital = alliance != 0 ? call.Find<Hospital>(alliance) : nullptr;
  return hospital && hospital->state == Hospital::EnumState::complete ? hospital : nullptr;
}

// The four operations begin with this, so they are refused while the hospital is missing or
// unfinished.
Hospital& RequireHospital(Call& call) {
  const Hospital* hospital = OpenHospitalOf(call);
  Require(hospital != nullptr, "Your alliance has no hospital.");
  return call.Edit(*hospital);
}

int64_t WoundedIn(const Hospital& hospital, int64_t uid) {
  int64_t wounded = 0;
  for (const auto& [unit, troops] : hospital.hospital_troops.Get(uid)) {
    wounded += troops.total;
  }
  return wounded;
}

void RequireWounded(const Hospital& hospital, int64_t uid, const Amounts& troops) {
  Require(!troops.empty(), refusal::BadArgument);
  const auto own = hospital.hospital_troops.Get(uid);
  for (const auto& [unit, count] : troops) {
    const auto wounded = own.Get(unit);
    // Total also counts those under treatment, so they are taken off: of 90 wounded with 40 in
    // healing, 50 may still be named.
    RequireCount(count);
    // An ally may have been faster.
    Require(count <= wounded.total - wounded.healing, "These troops are being healed already.");
  }
}

const db::AlliancePatient& PatientIn(Call& call, const Hospital& hospital, int64_t uid) {
  const auto* patient = call.Find<db::AlliancePatient>(hospital.alliance_id, uid);
  Require(patient != nullptr, refusal::WorkIsOver);
  return *patient;
}

// Lowers total but not healing. A unit that comes down to nothing loses its entry, and so does a
// player without units, which also clears away entries that the lookups here have just added.
void Discharge(Hospital& hospital, int64_t uid, const Amounts& troops) {
  auto& own = hospital.hospital_troops[uid];
  for (const auto& [unit, count] : troops) {
    if ((own[unit].total -= count) <= 0) {
      own.erase(unit);
    }
  }
  if (own.empty()) {
    hospital.hospital_troops.erase(uid);
  }
}

// Works in the owner's name, so the troops, the count of healed and the deeds are his even when an
// ally has paid.
void ReturnHealed(Call& owner, Hospital& hospital, const Amounts& troops) {
  Discharge(hospital, owner.uid, troops);
  BringHomeTroops(owner, troops);
  owner.Own<db::UserProfile>().troops_healed += Sum(troops);
  for (const auto& [unit, count] : troops) {
    Report(owner, deed::Healed, unit, count);
  }
}

struct Treatment {
  Amounts cost;  // honour
  int64_t seconds;
};

Treatment TreatmentOf(Call& call, const Amounts& troops) {
  int64_t honour = 0;
  int64_t seconds = 0;
  for (const auto& [unit, count] : troops) {
    const auto& stats = Row<table::UnitStats>(unit);
    honour += stats.AllianceHealHonor * count;
    seconds += stats.AllianceHealingTime * count;
  }
  // The benefits are those of the player who calls. When he heals an ally's troops, his own decide
  // the time and so the price.
  Treatment treatment{{}, BoostedUp(call, "calc_alliance_healing_time_cost", static_cast<double>(seconds))};
  // Without honour to pay, the cost stays an empty map instead of one with a zero in it.
  if (honour > 0) {
    treatment.cost[IdOf<table::ResourceMain>("resource_alliance_honor")] = honour;
  }
  return treatment;
}

/// A remainder is free.
int64_t PriceOfHealing(int64_t seconds) {
  // At 60 seconds per diamond, 119 seconds cost 1 and 59 cost nothing. The lower bound of 1 keeps
  // a constant of 0 from dividing by zero.
  return seconds / std::max<int64_t>(1, WholeConstant("alliance_healing_seconds_per_diamond"));
}

/// Takes a member out of treatment. Those who were treated still lie there.
Amounts StopHealing(Call& call, Hospital& hospital, const db::AlliancePatient& patient) {
  // A copy, because the patient's row is removed before the troops are given back.
  const Amounts troops = patient.troops;
  // Clearing the counts of all units is right because a player has one treatment at a time.
  for (auto& [unit, wounded] : hospital.hospital_troops[patient.uid]) {
    wounded.healing = 0;
  }
  hospital.hospital_job_infos.erase(patient.uid);
  call.Remove(patient);
  return troops;
}

void FinishHealing(Call& call, const db::AlliancePatient& patient) {
  Call owner = call.As(patient.uid);
  // Looks the hospital up by the patient's alliance and doesn't ask whether it is complete. If it
  // is gone, nothing is left but to remove the patient.
  if (const auto* row = call.Find<Hospital>(patient.alliance_id)) {
    Hospital& hospital = call.Edit(*row);
    // StopHealing is an argument here and so runs first: healing is zero before ReturnHealed
    // lowers the totals.
    ReturnHealed(owner, hospital, StopHealing(call, hospital, patient));
  } else {
    call.Remove(patient);
  }
}

void TellOfHelp(Call& call, int64_t ally) {
  if (ally != call.uid) {
    call.Push(Audience::Player(ally), "alliance_hospital_help_cure",
              Json::Object({{"name", call.Get<db::UserInfo>(call.uid).name}}));
  }
}

void HealAtOnce(Call& call, Hospital& hospital, int64_t uid, const Amounts& troops, int64_t diamonds) {
  const Treatment treatment = TreatmentOf(call, troops);
  // The caller pays the honour, and a fee for the whole time that a treatment would have taken
  // him.
  Pay(call, treatment.cost, {.diamonds = diamonds, .fee = PriceOfHealing(treatment.seconds)});
  Call owner = call.As(uid);
  ReturnHealed(owner, hospital, troops);
  TellOfHelp(call, uid);
}

void BeginHealing(Call& call, Hospital& hospital, const Amounts& troops, int64_t diamonds) {
  // One treatment per player. The job entry is keyed by player, and a second one would overwrite
  // the first.
  Require(!hospital.hospital_job_infos.contains(call.uid), refusal::Busy);
  const Treatment treatment = TreatmentOf(call, troops);
  Pay(call, treatment.cost, {.diamonds = diamonds});
  // At least one second, so that the end lies after the start even when benefits bring the time
  // down to nothing.
  const int64_t end = call.Now() + std::max<int64_t>(1, treatment.seconds);
  call.Add(db::AlliancePatient{.alliance_id = hospital.alliance_id,
                               .uid = call.uid,
                               .time_end = end,
                               .troops = troops,
                               .cost = treatment.cost});
  hospital.hospital_job_infos[call.uid] = {
      .jobId = call.NextId("alliance_hospital"), .timeStart = call.Now(), .timeEnd = end};
  for (const auto& [unit, count] : troops) {
    // The count can be set instead of added to, since no other treatment of this player is
    // running.
    hospital.hospital_troops[call.uid][unit].healing = count;
  }
}

/// Nobody dies on the way to a city whose beds are taken. Who hasn't cancelled his treatment himself gets all
/// of its honour back.
void SendPatientHome(Call& owner, Hospital& hospital) {
  if (const auto* patient = owner.Find<db::AlliancePatient>(hospital.alliance_id, owner.uid)) {
    // Granted before StopHealing, which removes the row that holds the cost.
    Grant(owner, patient->cost);
    StopHealing(owner, hospital, *patient);
  }
  // Collected first, because Discharge changes the entries that are read here.
  Amounts wounded;
  for (const auto& [unit, troops] : hospital.hospital_troops.Get(owner.uid)) {
    wounded[unit] = troops.total;
  }
  Discharge(hospital, owner.uid, wounded);
  TakeInPatients(owner, wounded);
}

void TakeWoundedAlong(Call& call, const Deed& left) {
  // The hospital is found by the alliance named in the deed, as the player is no longer a member
  // of it.
  const auto* hospital = call.Find<Hospital>(left.subject);
  if (hospital != nullptr && WoundedIn(*hospital, call.uid) > 0) {
    SendPatientHome(call, call.Edit(*hospital));
  }
}

void LayInHospital(Call& call, std::initializer_list<std::pair<const char*, int64_t>> troops) {
  Amounts wounded;
  for (const auto& [unit, count] : troops) {
    wounded[IdOf<table::UnitStats>(unit)] = count;
  }
  // The hospital takes troops that belong to the player's total but are not in his city. So they
  // are first added and then sent out.
  AddTroops(call, wounded);
  SendOutTroops(call, wounded);
  AdmitToAllianceHospital(call, wounded);
}

/// The seasoned player and two of his allies have been in a battle, and one of them will help him.
void RememberLastBattle(Call& call, Account account) {
  if (account != Account::Seasoned || IsNeighbour(call, call.uid) || OpenHospitalOf(call) == nullptr) {
    return;
  }
  LayInHospital(call, {{"infantry_t1", 240}, {"ranged_t2", 90}, {"cavalry_t3", 40}});
  int64_t helper = 0;
  for (const int64_t uid : MembersOf(call, AllianceOf(call))) {
    if (uid != call.uid && IsNeighbour(call, uid)) {
      Call ally = call.As(uid);
      LayInHospital(ally, {{"infantry_t2", 60}, {"ranged_t1", 150}});
      // The first neighbour makes helper nonzero and the search goes on. The second takes his
      // place and ends it. So two allies have wounded and the second one helps; if there is one
      // neighbour, he does.
      if (std::exchange(helper, uid) != 0) {
        break;
      }
    }
  }
  if (helper != 0) {
    // He heals the 40 cavalry laid in above, through the same operation and the same checks as a
    // player's own request.
    Intend(call, helper, 20 * Minute,
           op::AllianceHospitalHealTroop{.heal_uid = call.uid,
                                         .troops = {{IdOf<table::UnitStats>("cavalry_t3"), 40}},
                                         .diamond = AnyPrice,
                                         .instant = true});
  }
}

const OnDue<db::AlliancePatient> finishAllianceHealing(&db::AlliancePatient::time_end,
                                                       [](Call& call, db::AlliancePatient& patient) {
                                                         FinishHealing(call, patient);
                                                       });
const OnDeed takeWoundedAlong(deed::LeftAlliance, &TakeWoundedAlong);
const OnNewPlayer rememberLastBattle(&RememberLastBattle, OnNewPlayer::Stage::Last);

}  // namespace

Amounts AdmitToAllianceHospital(Call& call, const Amounts& troops) {
  const Hospital* row = troops.empty() ? nullptr : OpenHospitalOf(call);
  if (row == nullptr) {
    return troops;
  }
  Hospital& hospital = call.Edit(*row);
  // Beds are counted per player, not for the alliance as a whole. If his benefits have shrunk
  // below what he has lying there, the number is negative and nobody is taken in.
  int64_t beds = BoostedDown(call, "calc_alliance_hospital") - WoundedIn(hospital, call.uid);
  Amounts admitted;
  for (const auto& [unit, count] : troops) {
    // With 30 free beds, 20 of a first unit and 25 of a second, the first gets 20 beds and the
    // second 10. The other 15 are given back to the caller.
    if (const int64_t taken = std::min(count, beds); taken > 0) {
      auto& wounded = hospital.hospital_troops[call.uid][unit];
      wounded.troopId = unit;
      wounded.total += admitted[unit] = taken;
      beds -= taken;
    }
  }
  call.Own<db::UserProfile>().troops_hospitalized += Sum(admitted);
  return troops - admitted;
}

bool LiesInAllianceHospital(Call& call) {
  const Hospital* hospital = OpenHospitalOf(call);
  return hospital && WoundedIn(*hospital, call.uid) > 0;
}

void SendWoundedHome(Call& call, db::AllianceHospital& hospital) {
  // The loop runs over a copy, because SendPatientHome erases the player's entry from the map
  // itself.
  for (const auto& [uid, troops] : decltype(hospital.hospital_troops)(hospital.hospital_troops)) {
    Call owner = call.As(uid);
    SendPatientHome(owner, hospital);
  }
}

/// An ally's troops can only be healed at once.
OPERATION(AllianceHospital, HealTroop) {
  Hospital& hospital = RequireHospital(call);
  const bool isOwn = in.heal_uid == call.uid;
  Require(isOwn || (in.instant && IsAlly(call, in.heal_uid)), refusal::NotAllowed);
  RequireWounded(hospital, in.heal_uid, in.troops);
  if (in.instant) {
    HealAtOnce(call, hospital, in.heal_uid, in.troops, in.diamond);
  } else {
    BeginHealing(call, hospital, in.troops, in.diamond);
  }
}

OPERATION(AllianceHospital, SpeedUpHealTroop) {
  Hospital& hospital = RequireHospital(call);
  Require(in.heal_uid == call.uid || IsAlly(call, in.heal_uid), refusal::NotAllowed);
  const auto& patient = PatientIn(call, hospital, in.heal_uid);
  const int64_t seconds = patient.time_end - call.Now();
  // An offer still holds if it was worked out for a moment up to ClockSlack seconds later than
  // now.
  Require(in.diamond >= PriceOfHealing(seconds - ClockSlack), refusal::OfferTooLow);
  // An offer above the present price costs no more than that price.
  PayDiamonds(call, std::min(in.diamond, PriceOfHealing(seconds)));
  FinishHealing(call, patient);
  // FinishHealing has removed the patient's row, so the player is taken from the request.
  TellOfHelp(call, in.heal_uid);
}

OPERATION(AllianceHospital, CancelHealTroop) {
  Hospital& hospital = RequireHospital(call);
  const auto& patient = PatientIn(call, hospital, call.uid);
  // The cost is read from the patient's row, so the refund comes before StopHealing removes it.
  RefundHalf(call, patient.cost);
  StopHealing(call, hospital, patient);
}

OPERATION(AllianceHospital, DismissTroop) {
  Hospital& hospital = RequireHospital(call);
  // Troops under treatment can't be dismissed; the treatment has to be cancelled first.
  RequireWounded(hospital, call.uid, in.troops);
  Discharge(hospital, call.uid, in.troops);
  // Troops in the hospital still count in the player's total, so they have to be taken out of that
  // too.
  LoseTroops(call, in.troops);
}

}  // namespace server
