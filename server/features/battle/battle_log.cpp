// The rounds follow what the client's scene shows: the armies approach, the beasts open the fight, and then
// each side wears down the other's foremost class.
#include "server/features/battle/battle_log.h"

#include <algorithm>

#include "server/features/mail/mail.h"
#include "server/rules/operation.h"
#include "server/table/unit_stats.h"
#include "server/table/unit_type_class.h"

namespace server {
namespace {

/// The order in which the scene's troops choose their targets.
constexpr std::string_view FrontToBack[] = {
    "infantry_riot_squad",       "infantry_commando", "cavalry_velociraptor_rider",
    "cavalry_triceratops_rider", "ranged_sniper",     "ranged_artilleryman"};

/// A client skips the first round, and stays in the second until the first blow lands.
constexpr int64_t ApproachRounds = 2;
constexpr int64_t FightingRounds = 28;
/// A beast's opening skill has a round of its own, and kills one in so many of all who fall.
constexpr int64_t FallenForEachOpeningKill = 20;
constexpr int64_t RoundsBetweenSkills = 6;
constexpr int64_t KillsForEachBeastKill = 6;

using ClassCounts = OrderedMap<std::string, int64_t>;

const std::string& ClassOf(int64_t unitId) {
  return Row<table::UnitTypeClass>(Row<table::UnitStats>(unitId).TroopClass).Id;
}

ClassCounts ByClass(const Amounts& troops) {
  ClassCounts counts;
  for (const int64_t id : InOrderOfFalling(troops)) {
    counts[ClassOf(id)] += troops.Get(id);
  }
  return counts;
}

Json CountsAsJson(const ClassCounts& counts) {
  Json json = Json::Object();
  for (const auto& [name, count] : counts) {
    json.Set(name, count);
  }
  return json;
}

/// How many of `total` have fallen after so many rounds of fighting. The fight grows fiercer as the lines
/// close, and only the last round completes the number.
int64_t FallenAfter(int64_t rounds, int64_t total) {
  const double part = static_cast<double>(rounds) / FightingRounds;
  return static_cast<int64_t>(static_cast<double>(total) * (0.4 * part + 0.6 * part * part));
}

/// What one side does to the other.
class Kills {
 public:
  Kills(const Army& killer, const Amounts& fallen)
      : _hasOpening(!killer.beasts.empty()),
        _hasBeast(_hasOpening || killer.hasLeader),
        _total(Sum(fallen)),
        _left(ByClass(fallen)) {}

  // To be asked in this order: the opening, and the rounds 1 to FightingRounds.
  Json InOpening() {
    const int64_t count = _hasOpening ? _total / FallenForEachOpeningKill : 0;
    _total -= count;
    Json kills = Json::Object();
    Tell(kills, "skill_kill", count);
    return kills;
  }

  Json InRound(int64_t round) {
    const int64_t count = (round == FightingRounds ? _total : FallenAfter(round, _total)) - _told;
    _told += count;
    const int64_t byBeast = _hasBeast ? count / KillsForEachBeastKill : 0;
    Json kills = Json::Object();
    Tell(kills, round % RoundsBetweenSkills == 0 ? "skill_kill" : "beast_kill", byBeast);
    Tell(kills, "army_kill", count - byBeast);
    return kills;
  }

 private:
  void Tell(Json& kills, std::string_view cause, int64_t count) {
    ClassCounts victims;
    for (auto& [name, left] : _left) {
      if (const int64_t taken = std::min(count, left); taken > 0) {
        victims[name] = taken;
        left -= taken;
        count -= taken;
      }
    }
    if (!victims.empty()) {
      kills.Set(cause, CountsAsJson(victims));
    }
  }

  bool _hasOpening;
  bool _hasBeast;
  int64_t _total;
  int64_t _told = 0;
  ClassCounts _left;
};

Json BothSides(Json attacker, Json defender) {
  return Json::Object({{"attacker", std::move(attacker)}, {"defender", std::move(defender)}});
}

Json TroopsOfBoth(const Amounts& attacker, const Amounts& defender) {
  return BothSides(CountsAsJson(ByClass(attacker)), CountsAsJson(ByClass(defender)));
}

Json BeastsOf(const Army& army) {
  Json beasts = Json::Object();
  for (const BattleBeast& beast : army.beasts) {
    beasts.Set(std::to_string(beasts.Size() + 1), ToJson(beast));
  }
  return beasts;
}

Json RoundsOf(Kills byAttacker, Kills byDefender) {
  Json rounds = Json::Array();
  for (int64_t round = 1; round <= ApproachRounds; ++round) {
    rounds.Add(Json::Object());
  }
  rounds.Add(BothSides(byAttacker.InOpening(), byDefender.InOpening()));
  rounds.Add(Json::Object());  // the client waits here until the troops have met
  for (int64_t round = 1; round <= FightingRounds; ++round) {
    rounds.Add(BothSides(byAttacker.InRound(round), byDefender.InRound(round)));
  }
  return rounds;
}

}  // namespace

std::vector<int64_t> InOrderOfFalling(const Amounts& troops) {
  std::vector<int64_t> units;
  for (const auto& [id, count] : troops) {
    if (count > 0) {
      units.push_back(id);
    }
  }
  std::ranges::stable_sort(units, {}, [](int64_t id) {
    return std::pair(std::ranges::find(FrontToBack, ClassOf(id)), Row<table::UnitStats>(id).Tier);
  });
  return units;
}

Json WriteBattleLog(const Army& attacker, const Army& defender, const Battle& battle) {
  Json log = Json::Object({
      {"start_troops", TroopsOfBoth(attacker.troops, defender.troops)},
      {"end_troops",
       TroopsOfBoth(attacker.troops - battle.attackerFallen, defender.troops - battle.defenderFallen)},
      {"beast", BothSides(BeastsOf(attacker), BeastsOf(defender))},
      {"winner", battle.isAttackerWin ? "attacker" : "defender"},
      {"round", RoundsOf(Kills(attacker, battle.defenderFallen), Kills(defender, battle.attackerFallen))},
  });
  return Json::Object({{"overview", BothSides(ToJson(attacker.side), ToJson(defender.side))},
                       {"battle_log", std::move(log)}});
}

Json ReplayOf(const Battle& battle, Role viewer) {
  Json replay = battle.log;
  replay.Set("role", viewer == Role::Attacker ? "attacker" : "defender");
  return replay;
}

Json ReplayBanner(const Battle& battle, Role viewer) {
  return MailComponent("banner", "battle_replay", ReplayOf(battle, viewer));
}

}  // namespace server
