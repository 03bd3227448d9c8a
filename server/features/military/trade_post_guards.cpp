// The monsters that keep the trade posts closed. A rally that beats one opens its post for the whole kingdom.
#include "server/db/trade.h"
#include "server/features/march/combat.h"
#include "server/features/march/reports.h"
#include "server/features/military/rallies.h"
#include "server/table/trading_post_config.h"

namespace server {
namespace {

// Makes closed trade posts a target for rallies. IsGuardedPost accepts a trade hub only while its
// trade row exists and is still locked, and FightGuard unlocks that row after a victory, so the
// post stops being a target.
bool IsGuardedPost(Call& call, const db::KingdomMap& target) {
  const auto* post = target.resource_type == tile_type::TradeHub
                         ? call.Find<db::Trade>(target.kid, target.resource_id)
                         : nullptr;
  return post && post->unlock == 0;
}

void FightGuard(Call& call, db::March& attack) {
  const db::Rally& rally = RallyNumbered(call, attack.rally_id);
  const auto& post = Row<table::TradingPostConfig>(rally.opp_resource_id);
  const Battle battle = FightMarch(call, attack, ArmyOfMonster(post.MonsterInit));
  WithdrawFromFight(call, attack);
  if (battle.isAttackerWin) {
    call.Edit<db::Trade>(rally.kid, post.InternalId).unlock = 1;
    // Each member's march gets the whole reward, not a share of it, on top of what it already
    // carries.
    for (const db::March* part : PartsOf(call, attack)) {
      call.Edit(*part).rewards += post.FirstKillReward;
    }
  }
  ReportHunt(call, attack, battle, {.tradePost = post.InternalId});
}

const RallyTarget postGuards(
    {.type = rally_type::Gve, .suits = &IsGuardedPost, .fight = &FightGuard, .isContested = true});

}  // namespace
}  // namespace server
