// The week of sign-in rewards, for which the loading client waits.
#include "server/op/player.h"
#include "server/rules/operation.h"

namespace server {
namespace {

const OnLoader tellSignIn(Loader::Main, "Player:GetSignIn");

}  // namespace

// There is never a reward to claim.
OPERATION(Player, GetSignIn) {
  constexpr int Claimed = 1;
  call.payload = Json::Object({{"sign_in_day_num", 1}, {"status", Claimed}});
  for (int day = 1; day <= 7; ++day) {
    call.payload.Set("day_" + std::to_string(day), day);
  }
}

}  // namespace server
