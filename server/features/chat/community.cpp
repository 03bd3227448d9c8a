// The reward for following the game's community.
#include "server/db/user_status.h"
#include "server/features/economy/goods.h"
#include "server/op/player.h"
#include "server/rules/operation.h"
#include "server/table/game_configs.h"
#include "server/table/itemlist.h"

namespace server {

// The flag is set in the same step that tests it: std::exchange hands back the old value, so a
// second call finds 1 and is refused before the grant.
OPERATION(Player, GainLikeReward) {
  Require(std::exchange(call.Own<db::UserStatus>().social_like_reward, 1) == 0, refusal::AlreadyDone);
  Grant(call, IdOf<table::Itemlist>(Row<table::GameConfigs>("social_like_reward").Value), 1);
}

}  // namespace server
