// Battles whose armies stand in the table battle_animation. They are only shown: nobody's troops take part.
#include "server/features/battle/battle_sections.h"
#include "server/features/mail/mail.h"
#include "server/features/march/marches.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/player.h"
#include "server/rules/operation.h"
#include "server/table/battle_animation.h"

namespace server {
namespace {

Army OurArmy(Call& call, const table::BattleAnimation& script) {
  Army army = ArmyOfPlayer(call, script.OurTroop);
  AddNpcBeast(army, script.OurBeastInfo);
  return army;
}

Army EnemyArmy(BattleSide side, const table::BattleAnimation& script) {
  Army army{.side = std::move(side), .troops = script.EnemyTroop};
  AddNpcBeast(army, script.EnemyBeastInfo);
  return army;
}

/// The seasoned player finds the report of a raid that his city has beaten off.
void GiveFirstReport(Call& call, Account account) {
  if (account != Account::Seasoned || IsNeighbour(call, call.uid)) {
    return;
  }
  const auto& script = Row<table::BattleAnimation>("sample_raid");
  constexpr int64_t Morgana = 104;  // neither an ally nor a friend of any player who begins
  Call raider = call.As(Morgana);
  const Battle raid = Fight(call, EnemyArmy(ArmyOfPlayer(raider, {}).side, script), OurArmy(call, script));
  DeliverMail(call, "raid_repelled",
              {ReplayBanner(raid, Role::Defender),
               WarOverview(call, raid, Role::Defender, HomeOf(raider), HomeOf(call)),
               TroopsSummary(raid, Role::Defender), BoostSummary(call, raid, Role::Defender),
               DetailsButton(raid, Role::Defender)});
}

const OnNewPlayer giveFirstReport(&GiveFirstReport, OnNewPlayer::Stage::Last);

}  // namespace

/// The player leads troops that aren't his, so the report says whose they are.
OPERATION(Player, BattleAnimation) {
  const auto& script = Row<table::BattleAnimation>(in.id);
  const BattleSide enemy{.uid = script.InternalId, .type = std::string(side_type::Scripted)};
  Battle battle = Fight(call, OurArmy(call, script), EnemyArmy(enemy, script));
  BattlePlayer& friends = battle.attackers.front().told;
  friends.uid = IdOf<table::BattleAnimation>("ysandes_rangers");
  friends.type = side_type::Scripted;
  call.payload.Set("battle_report",
                   Json::Array({ReplayBanner(battle, Role::Attacker),
                                WarOverview(call, battle, Role::Attacker, HomeOf(call), HomeOf(call)),
                                TroopsSummary(battle, Role::Attacker)}));
}

}  // namespace server
