#include "server/features/march/combat.h"

#include "server/db/city_ext.h"
#include "server/features/beast/beasts.h"
#include "server/features/military/troops.h"

namespace server {
namespace {

constexpr int64_t FightSeconds = 10;  // as long as clients show one

void TakeCasualties(Call& call, db::March& march, const Amounts& fallen) {
  Call owner = call.As(march.uid);
  const auto before = static_cast<double>(std::max<int64_t>(1, Sum(march.troops)));
  TireBeast(owner, march.i_beast, static_cast<double>(Sum(fallen)) / before);
  march.troops -= fallen;
  march.troops_sentto_hospital += SufferLosses(owner, fallen).wounded;
}

Army ArmyOfGarrison(Call& call, const Garrison& garrison) {
  const bool isCity = garrison.cityOwner != 0;
  Call leader = call.As(isCity ? garrison.cityOwner : garrison.marches.front()->uid);
  Army army = isCity
                  ? ArmyOfPlayer(leader, call.Get<db::CityExt>(leader.uid).city_troop, BeastOnTheWall(leader))
                  : ArmyOfPlayer(leader, {}, garrison.marches.front()->i_beast);
  for (const db::March* march : garrison.marches) {
    army.troops += march->troops;
  }
  return army;
}

/// Hands out the fallen of an army to its parts. The last part that has a kind of troops gets the rest of it.
struct Casualties {
  Amounts troops;
  Amounts fallen;

  Amounts TakeShareOf(const Amounts& part) {
    Amounts share;
    for (const auto& [unit, count] : part) {
      if (const int64_t lost = count > 0 ? fallen.Get(unit) * count / troops.Get(unit) : 0; lost > 0) {
        share[unit] = lost;
      }
    }
    troops -= part;
    fallen -= share;
    return share;
  }
};

}  // namespace

Battle FightMarch(Call& call, db::March& march, const Army& defender) {
  Battle battle = Fight(call, ArmyOfPlayer(call, march.troops, march.i_beast), defender);
  // A client that saw the row turn home first would show no fight.
  Announce(call, march, battle.isAttackerWin ? "march_win" : "march_defeat");
  TakeCasualties(call, march, battle.attackerFallen);
  return battle;
}

void WithdrawFromFight(Call& call, db::March& march) {
  GoHome(call, march);
  march.start_time += FightSeconds;
  march.end_time += FightSeconds;
}

Battle Assault(Call& call, db::March& march, const Garrison& garrison) {
  const Army defender = ArmyOfGarrison(call, garrison);
  Battle battle = FightMarch(call, march, defender);
  for (const auto& [unit, count] : battle.defenderFallen) {
    Report(call, deed::Killed, unit, count);
  }
  Casualties casualties{defender.troops, battle.defenderFallen};
  for (const db::March* guard : garrison.marches) {
    TakeCasualties(call, call.Edit(*guard), casualties.TakeShareOf(guard->troops));
  }
  if (Sum(casualties.fallen) > 0) {
    Call owner = call.As(garrison.cityOwner);
    SendOutTroops(owner, casualties.fallen);
    SufferLosses(owner, casualties.fallen);
  }
  return battle;
}

}  // namespace server
