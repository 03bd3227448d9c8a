// The tutorials that a player has completed.
#include "server/db/user_info_ext.h"
#include "server/op/player.h"
#include "server/rules/operation.h"

namespace server {
namespace {

/// Those who know the game have seen its tutorials.
const OnNewPlayer skipTutorials([](Call& call, Account account) {
  if (account != Account::New) {
    call.Own<db::UserInfoExt>().feature_tutorial = {{"dugout", 1}};
  }
});

}  // namespace

OPERATION(Player, SetTutorial) {
  Require(!in.key.empty(), refusal::BadArgument);
  call.Own<db::UserInfoExt>().feature_tutorial[in.key] = 1;
}

}  // namespace server
