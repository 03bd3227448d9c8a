// Research, the player's things, and what the player sets.
#include <string>

#include "server/call.h"
#include "server/estate.h"

namespace server {
namespace {

// A player has one row for each research group and not for each level, so a higher level
// overwrites the lower one.
Json GroupKeys(Call& call, const Json& research) {
  return Json::Object({{"uid", call.player->uid}, {"i_research_group", research["Group"].AsLong()}});
}

void StartResearch(Call& call) {
  Estate estate = EstateOf(call);
  const Json& research = call.kingdom.Row("research_main", call.Long("i_research"));
  const bool isInstant = call.arguments["instant"].AsBool();
  estate.Pay(research["ResourceCost"], 1, call.Long("diamond"));
  // Instant research is a job as well, of no length, so that FinishJob brings about the result in
  // both cases.
  const int64_t job =
      estate.StartJob(JobKind::Research, isInstant ? 0 : research["Duration"].AsLong(),
                      Json::Object({{"i_research", research["InternalId"]}, {"i_group", research["Group"]}}));
  // The row names the new level from the start, and job_id marks it as still under way. It has to
  // be written before FinishJob is called below.
  call.player->records.Set("research", GroupKeys(call, research),
                           Json::Object({{"i_research", research["InternalId"]}, {"job_id", job}}));
  if (isInstant) {
    estate.FinishJob(job);
  } else if (const int64_t slot = estate.SlotOf("university"); slot != 0) {
    // Only timed research occupies the university. Slot 0 means that there is none, and the job
    // then runs without a building.
    estate.SetBuilding(slot, Json::Object({{"task_job_id", job}}));
  }
}

void CancelResearch(Call& call) {
  Estate estate = EstateOf(call);
  const Json& research = call.kingdom.Row("research_main", call.Long("i_research"));
  const Json keys = GroupKeys(call, research);
  // The job's id is read from the row before the row is set back below.
  estate.DropJob(call.player->records.Find("research", keys)["job_id"].AsLong());
  estate.Pay(research["ResourceCost"], -1, 0);
  // Since the row already names the level that was begun, it must return to the one before:
  // cancelling level 3 looks for level 2 of the same group and writes it with no job.
  for (const Json& row : call.kingdom.Table("research_main")) {
    if (row["Group"] == research["Group"] && row["Level"].AsInt() == research["Level"].AsInt() - 1) {
      call.player->records.Set("research", keys,
                               Json::Object({{"i_research", row["InternalId"]}, {"job_id", 0}}));
      return;
    }
  }
  // Reached when the group has no lower level, so the first one was cancelled and nothing of the
  // group remains.
  call.player->records.Remove("research", keys);
}

void UseItem(Call& call) {
  Estate estate = EstateOf(call);
  const int64_t item = call.Long("i_item");
  const int64_t amount = call.Long("amount");
  // Tested before anything is taken, so a refused call leaves the stock as it was.
  if (estate.Item(item) < amount) {
    call.Fail(4, "You don't have that many.");
    return;
  }
  estate.AddItem(item, -amount);
  estate.UseItem(item, amount, call.arguments);
  call.payload = Json::Object({{"consume_item_id", item}, {"consume_item_amount", amount}});
}

void BuyGoods(Call& call) {
  Estate estate = EstateOf(call);
  const Json& offer = call.kingdom.Row("shop_link", call.Long("i_shop"));
  const int64_t amount = call.Long("amount");
  estate.AddDiamonds(-offer["Price"].AsLong() * amount);
  // Bought goods go into the stock; those bought for immediate use take effect at once and never
  // enter it. The price is the same either way.
  if (call.operation == "Item:BuyGoods") {
    estate.AddItem(offer["Itemid"].AsLong(), amount);
  } else {
    estate.UseItem(offer["Itemid"].AsLong(), amount, call.arguments);
  }
  call.payload = Json::Object({{"consume_item_id", offer["Itemid"]}, {"consume_item_amount", amount}});
}

const Operations kOperations({{"Research:Start", &StartResearch},
                              {"Research:Cancel", &CancelResearch},
                              {"Item:UseItem", &UseItem},
                              {"Item:BuyGoods", &BuyGoods},
                              {"Item:BuyAndUseGoods", &BuyGoods}});

}  // namespace
}  // namespace server
