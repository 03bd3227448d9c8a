// The tutorials that a player has completed.
#include "server/features/guidance/tutorials.h"

#include "server/db/user_info_ext.h"
#include "server/features/hud/jobs.h"
#include "server/op/city.h"
#include "server/op/player.h"
#include "server/rules/operation.h"
#include "server/table/tutorial_order.h"

namespace server {
namespace {

/// Those who know the game have seen its tutorials.
const OnNewPlayer skipTutorials([](Call& call, Account account) {
  // Accounts of any other kind start with the whole list marked 1, the same value that SetTutorial
  // writes.
  if (account != Account::New) {
    for (const char* sequence : {"transaction",
                                 "treasury",
                                 "arsenal",
                                 "build_speed_up",
                                 "train_speed_up",
                                 "research_speed_up",
                                 "get_more",
                                 "claim_rewards_gve",
                                 "collect_beast",
                                 "alliance",
                                 "city_pve_out",
                                 "join_alliance",
                                 "back_city",
                                 "unlock_punisher",
                                 "dungeon_enter",
                                 "dungeon_battle_start",
                                 "dungeon_pickup_blood",
                                 "goto_dungeon_store",
                                 "dungeon_skill",
                                 "resistance_donation",
                                 "dark_knight",
                                 "second_queue",
                                 "mail",
                                 "first_chapter",
                                 "talent",
                                 "dugout"}) {
      call.Own<db::UserInfoExt>().feature_tutorial[sequence] = 1;
    }
  }
});

// Runs the operation itself instead of writing rows. The last branch takes whatever the others
// don't name, so a new kind of step needs a branch of its own, or it would collect troops from its
// slot.
void Repeat(Call& call, const table::TutorialOrder& order) {
  if (order.Operation == "City:AddObject") {
    call.Run(op::CityAddObject{.i_building_type = order.Building, .i_slot = order.Slot});
  } else if (order.Operation == "City:UpgradeObject") {
    call.Run(op::CityUpgradeObject{.i_slot = order.Slot});
  } else if (order.Operation == "City:TrainTroop") {
    call.Run(op::CityTrainTroop{.i_troop = order.Troop, .count = order.Count, .i_slot = order.Slot});
  } else {
    call.Run(op::CityCollectTroop{.i_slot = order.Slot});
  }
}

}  // namespace

// Goes through the steps in the order of the table and finishes their jobs before the next step,
// since a later one may need the result, such as an upgrade in a slot where an earlier step has
// built.
void RepeatTutorial(Call& call) {
  for (const auto& order : Rows<table::TutorialOrder>()) {
    Repeat(call, order);
    for (const JobKind kind : {JobKind::Construction, JobKind::Training}) {
      // A step may leave no job of a kind, which is no error. Jobs of kinds not listed above would
      // stay running.
      if (const db::UserJob* job = FindJob(call, kind)) {
        FinishJob(call, *job);
      }
    }
  }
}

OPERATION(Player, SetTutorial) {
  Require(!in.key.empty(), refusal::BadArgument);
  auto& completed = call.Own<db::UserInfoExt>().feature_tutorial;
  // Marking a tutorial a second time changes nothing.
  completed[in.key] = 1;
  // Measured with the new key already in. The keys come from the request and aren't compared with
  // a list, so this is what limits the growth of the map.
  RequireSmall(ToJson(completed));
}

}  // namespace server
