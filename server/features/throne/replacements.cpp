// The client works the same out, from the losses by the numbers of the king's calls.
#include "server/features/throne/replacements.h"

#include "server/db/city_ext.h"
#include "server/db/user_info.h"
#include "server/features/economy/benefits.h"
#include "server/rules/amounts.h"
#include "server/rules/tables.h"
#include "server/table/benefits.h"
#include "server/table/unit_stats.h"

namespace server {
namespace {

constexpr const char* ReplacingSkill = "train_quickly";  // in king_skill_history
constexpr const char* AtCall = "history";  // in kingdom_war_lost_power: what it was at the last call

KingSkillSpan LastCall(const db::Wonder* throne) {
  return throne ? throne->king_skill_history.Get(ReplacingSkill) : KingSkillSpan();
}

/// The power that was lost before the last call, by the numbers of the losses.
Amounts ReplaceableLosses(Call& call) {
  const KingSkillSpan span = LastCall(call.Find<db::Wonder>(call.Get<db::UserInfo>(call.uid).kid));
  const Json& losses = call.Get<db::CityExt>(call.uid).kingdom_war_lost_power;
  Amounts power;
  for (int64_t number = span.last + 1; number <= span.current; ++number) {
    power[number] = losses[std::to_string(number)].AsLong();
  }
  return power;
}

void AddLostPower(Call& call, int64_t number, int64_t power) {
  Json& losses = call.Own<db::CityExt>().kingdom_war_lost_power;
  const std::string key = std::to_string(number);
  losses.Set(key, losses[key].AsLong() + power);
}

/// Gives what it has taken of each loss.
Amounts Replace(Call& call, int64_t power) {
  Amounts replaced;
  for (const auto& [number, lost] : ReplaceableLosses(call)) {
    if (const int64_t part = std::min(lost, power); part > 0) {
      AddLostPower(call, number, -part);
      replaced[number] = part;
      power -= part;
    }
  }
  return replaced;
}

void AddLosses(Call& call, const Amounts& fallen) {
  const int64_t next = LastCall(call.Find<db::Wonder>(call.Get<db::UserInfo>(call.uid).kid)).current + 1;
  int64_t power = 0;
  for (const auto& [unit, count] : fallen) {
    power += Row<table::UnitStats>(unit).BattlePower * count;
  }
  AddLostPower(call, next, power);
}

}  // namespace

void CountLostPower(Call& call, const Battle& battle) {
  for (const auto* side : {&battle.attackers, &battle.defenders}) {
    for (const Fighter& fighter : *side) {
      Call player = call.As(fighter.told.uid);
      AddLosses(player, fighter.Fallen());
    }
  }
}

void CallForReplacements(Call& call, db::Wonder& throne) {
  KingSkillSpan& span = throne.king_skill_history[ReplacingSkill];
  ++span.current;  // what earlier calls have left over still counts
  for (const db::UserInfo* subject : call.All<db::UserInfo>()) {
    Call player = call.As(subject->uid);
    if (const int64_t power = subject->kid == throne.kid ? Sum(ReplaceableLosses(player)) : 0; power > 0) {
      player.Own<db::CityExt>().kingdom_war_lost_power.Set(
          AtCall, Json::Object({{"index", span.current}, {"power", power}}));
    }
  }
}

// The client rounds the time of the replacements and that of the others by themselves, also when there is no
// bonus for them any more: the price of TRAIN NOW must come out the same.
PlannedTraining BeginTraining(Call& call, const table::UnitStats& troop, int64_t count) {
  static const int64_t benefit = IdOf<table::Benefits>("prop_kingdom_training_time_cost_percent");
  const double bonus = BenefitValue(call, benefit);
  const auto secondsFor = [&](int64_t soldiers, double without) {
    return static_cast<int64_t>(Boosted(call, "calc_training_time_cost",
                                        static_cast<double>(troop.TrainingTime * soldiers),
                                        {{benefit, -without}}));
  };
  const int64_t lost = troop.BattlePower > 0 ? Sum(ReplaceableLosses(call)) : 0;
  if (lost == 0) {
    return {.seconds = secondsFor(count, bonus), .replaced = {}};
  }
  const int64_t replacements = std::min(count, (lost + troop.BattlePower - 1) / troop.BattlePower);
  const int64_t seconds =
      replacements == count ? secondsFor(count, 0)
                            : secondsFor(1, 0) * replacements + secondsFor(1, bonus) * (count - replacements);
  return {seconds, bonus > 0 ? Replace(call, replacements * troop.BattlePower) : Amounts()};
}

void ForgetReplacements(Call& call, const Amounts& replaced) {
  for (const auto& [number, power] : replaced) {
    AddLostPower(call, number, power);
  }
}

}  // namespace server
