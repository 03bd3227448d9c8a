#include "server/features/march/combat.h"

#include <set>

#include "server/db/city_ext.h"
#include "server/db/user_profile.h"
#include "server/features/beast/beasts.h"
#include "server/features/buildings/walls.h"
#include "server/features/military/pension.h"
#include "server/features/military/troops.h"

namespace server {
namespace {

double ShareLost(const Amounts& troops, const Amounts& fallen) {
  return static_cast<double>(Sum(fallen)) / static_cast<double>(std::max<int64_t>(1, Sum(troops)));
}

/// `beast` is the one that has fought in front of the march's troops, 0 for none.
Fighter TakeCasualties(Call& call, db::March& march, int64_t beast, const Amounts& fallen) {
  Call owner = call.As(march.uid);
  Fighter fighter = FighterOf(owner, ArmyOfPlayer(owner, march.troops, beast), fallen);
  fighter.tiredness = TireBeast(owner, beast, ShareLost(march.troops, fallen));
  march.troops -= fallen;
  fighter.told.wounded_troops = SufferLosses(owner, fallen).wounded;
  march.troops_sentto_hospital += fighter.told.wounded_troops;
  return fighter;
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

/// Each of those who fight together bears his share. Only the beast of their leader fights, so the others
/// don't tire.
std::vector<Fighter> ShareCasualties(Call& call, const std::vector<const db::March*>& marches,
                                     const db::March* leader, Casualties& casualties) {
  std::vector<Fighter> fighters;
  for (const db::March* march : marches) {
    const int64_t beast = march == leader ? march->i_beast : 0;
    fighters.push_back(TakeCasualties(call, call.Edit(*march), beast, casualties.TakeShareOf(march->troops)));
  }
  return fighters;
}

/// Those at home lose whatever the marches beside them have not.
Fighter DefendHome(Call& owner, const Amounts& fallen) {
  const Amounts troops = owner.Get<db::CityExt>(owner.uid).city_troop;
  const int64_t beast = BeastOnTheWall(owner);
  Fighter lord = FighterOf(owner, ArmyOfPlayer(owner, troops, beast), fallen);
  lord.tiredness = TireBeast(owner, beast, ShareLost(troops, fallen));
  if (Sum(fallen) > 0) {
    SendOutTroops(owner, fallen);
    lord.told.wounded_troops = SufferLosses(owner, fallen).wounded;
  }
  return lord;
}

/// For the statistics of the profiles.
void CountFight(Call& call, const std::vector<Fighter>& fighters, bool isWon) {
  std::set<int64_t> counted;  // one player may defend with several marches
  for (const Fighter& fighter : fighters) {
    if (counted.insert(fighter.told.uid).second) {
      Call player = call.As(fighter.told.uid);
      auto& profile = player.Own<db::UserProfile>();
      ++(isWon ? profile.battles_won : profile.battles_lost);
    }
  }
}

int64_t TroopsOf(const std::vector<Fighter>& fighters) {
  int64_t all = 0;
  for (const Fighter& fighter : fighters) {
    all += Sum(fighter.told.start_troops);
  }
  return all;
}

/// The kills are shared by the players' numbers; for his losses everybody has a pension of his own.
void SharePension(Call& call, std::vector<Fighter>& fighters, const Amounts& killed) {
  const int64_t all = TroopsOf(fighters);
  for (Fighter& fighter : fighters) {
    Call player = call.As(fighter.told.uid);
    fighter.pension =
        EarnPension(player, ShareOf(killed, Sum(fighter.told.start_troops), all), fighter.Fallen());
  }
}

/// Each 100 points of the wall let its defenders bear one percent more.
double CoverOf(Call& lord) {
  constexpr double StrengthThatDoubles = 10'000;
  return 1 + static_cast<double>(WallStrength(lord)) / StrengthThatDoubles;
}

Army ArmyOfGarrison(Call& call, const Garrison& garrison) {
  const bool isCity = garrison.cityOwner != 0;
  Call leader = call.As(isCity ? garrison.cityOwner : garrison.marches.front()->uid);
  Army army = isCity
                  ? ArmyOfPlayer(leader, call.Get<db::CityExt>(leader.uid).city_troop, BeastOnTheWall(leader))
                  : ArmyOfPlayer(leader, {}, garrison.marches.front()->i_beast);
  army.cover = isCity ? CoverOf(leader) : 1;
  for (const db::March* march : garrison.marches) {
    army.troops += march->troops;
  }
  return army;
}

/// Takes their fallen from the defenders of a battle.
void BearLosses(Call& call, Battle& battle, const Army& defender, const Garrison& garrison) {
  Casualties casualties{defender.troops, battle.defenderFallen};
  const db::March* leader = garrison.cityOwner == 0 ? garrison.marches.front() : nullptr;
  battle.defenders = ShareCasualties(call, garrison.marches, leader, casualties);
  if (garrison.cityOwner != 0) {
    Call owner = call.As(garrison.cityOwner);
    battle.defenders.insert(battle.defenders.begin(), DefendHome(owner, casualties.fallen));
  }
  CountFight(call, battle.defenders, !battle.isAttackerWin);
  ReportKills(call, battle.defenders, battle.attackerFallen);
  for (const db::March* march : garrison.marches) {
    if (Sum(march->troops) == 0) {
      GoHome(call, *march);  // nobody is left to hold the place
    }
  }
}

}  // namespace

void ReportKills(Call& call, const std::vector<Fighter>& fighters, const Amounts& killed) {
  const int64_t all = TroopsOf(fighters);
  for (const Fighter& fighter : fighters) {
    Call player = call.As(fighter.told.uid);
    for (const auto& [unit, count] : ShareOf(killed, Sum(fighter.told.start_troops), all)) {
      Report(player, deed::Killed, unit, count);
    }
  }
}

Battle FightMarch(Call& call, db::March& march, const Army& defender) {
  Battle battle = Fight(call, ArmyOfPlayer(call, march.troops, march.i_beast), defender);
  // A client that saw the row turn home first would show no fight.
  Announce(call, march, battle.isAttackerWin ? "march_win" : "march_defeat");
  Casualties casualties{march.troops, battle.attackerFallen};
  const auto parts = PartsOf(call, march);
  battle.attackers = ShareCasualties(call, parts, parts.front(), casualties);
  if (battle.isAttackerWin || !defender.isWornDown) {
    CountFight(call, battle.attackers, battle.isAttackerWin);
  }
  const bool isHunt = march.type != MarchType::gather;  // a mine's guard comes back for whoever comes next
  if (battle.isAttackerWin && isHunt && defender.side.type == side_type::Monster) {
    for (const db::March* part : parts) {
      Call hunter = call.As(part->uid);
      Report(hunter, deed::Slain, defender.side.uid);
    }
  }
  if (march.type == MarchType::rally_attack) {
    march.troops -= battle.attackerFallen;
  }
  return battle;
}

void WithdrawFromFight(Call& call, db::March& march) {
  const auto parts = PartsOf(call, march);
  GoHome(call, march);
  for (const db::March* part : parts) {
    db::March& returning = call.Edit(*part);
    returning.start_time += FightSeconds;
    returning.end_time += FightSeconds;
  }
}

Battle Assault(Call& call, db::March& march, const Garrison& garrison) {
  const Army defender = ArmyOfGarrison(call, garrison);
  Battle battle = FightMarch(call, march, defender);
  ReportKills(call, battle.attackers, battle.defenderFallen);
  BearLosses(call, battle, defender, garrison);
  SharePension(call, battle.attackers, battle.defenderFallen);
  SharePension(call, battle.defenders, battle.attackerFallen);
  return battle;
}

Battle Withstand(Call& call, const Army& attacker, const Garrison& garrison) {
  const Army defender = ArmyOfGarrison(call, garrison);
  Battle battle = Fight(call, attacker, defender);
  battle.attackers = {FighterOf(call, attacker, battle.attackerFallen)};
  BearLosses(call, battle, defender, garrison);
  return battle;
}

}  // namespace server
