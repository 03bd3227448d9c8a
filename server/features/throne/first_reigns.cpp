// The kingdom has been ruled before the first player comes.
#include "server/db/king_gift_log.h"
#include "server/db/king_skill_log.h"
#include "server/db/reign.h"
#include "server/db/user_info.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/throne/throne.h"
#include "server/op/kingdom_war.h"
#include "server/table/kingdom_war_king_gift.h"
#include "server/table/kingdom_war_king_skill.h"
#include "server/table/kingdom_war_king_title.h"

namespace server {
namespace {

// Gives a new world a past with three reigns and a sitting government. RememberReigns crowns the
// kings from the oldest to the latest and then moves each reign back in time, because Crown stamps
// it with the present: three kings begin 3, 2 and 1 weeks ago. The last one crowned stays on the
// throne, and RuleTheKingdom then issues his orders through the same operations that players use.
void RememberReigns(Call& call, const std::vector<int64_t>& kings) {
  auto weeks = std::ssize(kings);
  for (const int64_t uid : kings) {
    Call king = call.As(uid);
    Crown(king);
    const auto& throne = call.Get<db::Wonder>(HomeKingdom);
    call.Edit<db::Reign>(HomeKingdom, throne.king_index).time = call.Now() - weeks-- * 7 * Day;
  }
}

void RuleTheKingdom(Call& call) {
  const std::vector<int64_t> people = Neighbours(call);
  // The highest index used below is 4. With fewer neighbours the kingdom starts without this
  // history.
  if (people.size() < 5) {
    return;
  }
  const int64_t merlin = people[0], arwen = people[1], morgana = people[3], percival = people[4];
  // Merlin must come last, since the orders below are accepted only from the sitting ruler.
  RememberReigns(call, {morgana, percival, merlin});
  call.Edit<db::Wonder>(HomeKingdom).kingdom_coin = 12000;
  Call king = call.As(merlin);
  king.Run(op::KingdomWarSetAnnouncement{.announcement = "Peace on the roads, and no fires after dark."});
  king.Run(op::KingdomWarAssignTitle{.title_uid = arwen,
                                     .i_title_id = IdOf<table::KingdomWarKingTitle>("title_marshal")});
  // Morgana can bear a title again because the next coronation took the ruler's title from her.
  king.Run(op::KingdomWarAssignTitle{.title_uid = morgana,
                                     .i_title_id = IdOf<table::KingdomWarKingTitle>("title_fool")});
  king.Run(op::KingdomWarAssignGift{
      .to_uid = percival, .i_king_gift = IdOf<table::KingdomWarKingGift>("kingdom_war_king_gift_1")});
  king.Run(op::KingdomWarUseSkill{.i_king_skill = IdOf<table::KingdomWarKingSkill>("skill_exchange")});
}

const OnNewWorld ruleTheKingdom(&RuleTheKingdom);

}  // namespace
}  // namespace server
