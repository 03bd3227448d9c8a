/*
 * Lets players station troops in an ally's city, and lets the host list those guests or send them
 * away. A march kind ties the steps together: a new march must find room in the host's embassy, on
 * arrival it stays there and is noted in embassy_troop under its sender's uid, and on leaving that
 * note is erased. Room isn't stored but counted anew from the host's marches. The host is reached
 * through As(), so the helpers that count guests take his Call and not the sender's.
 */
#include "server/features/march/reinforcement.h"

#include <algorithm>

#include "server/db/city_ext.h"
#include "server/features/economy/benefits.h"
#include "server/features/march/marches.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/city.h"
#include "server/op/pvp.h"

namespace server {
namespace {

/// Those on their way too: their room is kept for them.
std::vector<const db::March*> GuestsOf(Call& host) {
  auto marches = host.All<db::March>(HomeOf(host).kid);
  std::erase_if(marches, [&](const db::March* march) {
    return march->sub_type != MarchSubType::reinforce || march->opp_uid != host.uid ||
           march->state == MarchState::goHome;
  });
  return marches;
}

int64_t TroopsOfGuests(Call& host) {
  int64_t troops = 0;
  for (const db::March* march : GuestsOf(host)) {
    troops += Sum(march->troops);
  }
  return troops;
}

// The march already counts as a guest when this runs, so one march of the sender is right and a
// second is refused. For the same reason a room of 0 will do: with a capacity of 1,000 and 700
// troops there, 300 more leave 0 and pass, while 301 leave -1 and are refused.
void RequireRoomInEmbassy(Call& call, db::March& march) {
  Call host = call.As(march.opp_uid);
  Require(std::ranges::count(GuestsOf(host), call.uid, &db::March::uid) == 1,
          "You have already sent troops to this ally.");
  Require(RoomInEmbassy(host) >= 0, "Your ally's embassy has no room for so many troops.");
}

/// Neighbours look after their own cities again after some hours, and may come another time.
void EnterEmbassy(Call& call, db::March& march) {
  constexpr int64_t Visit = 6 * Hour;
  Stay(call, march, MarchState::reinforcing, IsNeighbour(call, call.uid) ? Visit : UntilRecalled);
  call.As(march.opp_uid).Own<db::CityExt>().embassy_troop[march.uid] = march.march_id;
}

void LeaveEmbassy(Call& call, db::March& march) {
  call.As(march.opp_uid).Own<db::CityExt>().embassy_troop.erase(march.uid);
}

const MarchKind reinforcing({.type = MarchType::reinforce,
                             .subType = MarchSubType::reinforce,
                             .suits = &IsCityOfAlly,
                             .start = &RequireRoomInEmbassy,
                             .arrive = &EnterEmbassy,
                             .leave = &LeaveEmbassy});

}  // namespace

std::vector<const db::March*> ReinforcementsOf(Call& call) {
  auto marches = GuestsOf(call);
  std::erase_if(marches, [](const db::March* march) { return !IsStaying(*march); });
  return marches;
}

int64_t EmbassyCapacity(Call& call) {
  return BoostedDown(call, "calc_embassy_room");
}

int64_t RoomInEmbassy(Call& call) {
  return EmbassyCapacity(call) - TroopsOfGuests(call);
}

OPERATION(Pvp, GetReinforceList) {
  Require(in.opp_uid == call.uid || IsAlly(call, in.opp_uid), refusal::NotAllowed);
  Call host = call.As(in.opp_uid);
  for (const db::March* march : GuestsOf(host)) {
    call.Show(*march);
  }
  // Both numbers are the host's, and the amount includes troops that are still on their way, like
  // the list above.
  call.payload.Set("capacity_info", Json::Object({{"troops_amount", TroopsOfGuests(host)},
                                                  {"capacity", EmbassyCapacity(host)}}));
}

OPERATION(City, SendEmbassyTroopBack) {
  const auto marches = ReinforcementsOf(call);
  const auto guest = std::ranges::find(marches, in.back_uid, &db::March::uid);
  Require(guest != marches.end(), "These troops are no longer there.");
  SendBack(call, **guest);
}

OPERATION(City, SendEmbassyAllTroopBack) {
  // The list is a vector of its own, so a march that changes its state here doesn't disturb the
  // loop.
  for (const db::March* march : ReinforcementsOf(call)) {
    SendBack(call, *march);
  }
}

}  // namespace server
