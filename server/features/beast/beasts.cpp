// Summoning beasts, and where they are: at home, on the wall or on a march.
#include "server/features/beast/beasts.h"

#include <cmath>

#include "server/db/beast_altar.h"
#include "server/features/beast/growth.h"
#include "server/features/chat/chat.h"
#include "server/features/economy/goods.h"
#include "server/features/mail/mail.h"
#include "server/op/beast.h"
#include "server/op/test.h"
#include "server/rules/operation.h"
#include "server/table/beast.h"
#include "server/table/beast_level.h"

namespace server {
namespace {

// Rows of beast_level are keyed by the level written as text, so level 7 is looked up as "7".
// LevelOfBeasts gives at least 1, so "0" is never asked for.
const table::BeastLevel& LevelRowOfBeasts(Call& call) {
  return Row<table::BeastLevel>(std::to_string(LevelOfBeasts(call)));
}

// Sending a beast out and putting it on the wall both pass through here. The checks read the row
// first, and it is opened for editing only when all of them hold.
db::Beast& ReadyBeast(Call& call, int64_t beastId) {
  const db::Beast& beast = OwnBeast(call, beastId);
  Require(beast.march_id == 0, "This beast is not in your city.");
  Require(beast.is_healing == 0, "This beast is in the hospital.");
  Require(beast.is_defend == 0, "This beast guards the wall.");
  Require(beast.stamina > 0, "This beast is exhausted.");
  return call.Edit(beast);
}

// The first function picks the ids that are beasts, the second handles them. The amount is
// ignored, since a second grant of the same beast adds nothing.
const OnGrant grantBeast([](int64_t id) { return FindRow<table::Beast>(id) != nullptr; },
                         [](Call& call, int64_t id, int64_t) { AnnounceBeast(call, id); });

}  // namespace

const db::Beast& OwnBeast(Call& call, int64_t beastId) {
  const auto& beast = call.Get<db::Beast>(call.uid, beastId);
  // A row alone doesn't mean that the beast was summoned: OfferBeast adds one without setting
  // is_unlock, and Unlock sets it later.
  Require(beast.is_unlock == 1, refusal::Locked);
  return beast;
}

int64_t LevelOfBeasts(Call& call) {
  const auto* altar = call.Find<db::BeastAltar>(call.uid);
  // A player without an altar, or with one still at level 0, counts as level 1.
  return altar ? std::max<int64_t>(altar->beast_level, 1) : 1;
}

int64_t FullStamina(Call& call) {
  return LevelRowOfBeasts(call).MaxStamina;
}

void OfferBeast(Call& call, int64_t beastId) {
  if (!call.Find<db::Beast>(call.uid, beastId)) {
    // Ranks count from 1, and SumBeastBenefits walks from 1 up to this value.
    call.Add(db::Beast{.uid = call.uid, .i_beast = Row<table::Beast>(beastId).InternalId, .rank = 1});
  }
}

void AnnounceBeast(Call& call, int64_t beastId) {
  // This must be asked before OfferBeast adds the row, or the mail would never go out. It also
  // keeps a repeated grant from sending a second mail.
  if (!call.Find<db::Beast>(call.uid, beastId)) {
    OfferBeast(call, beastId);
    DeliverMail(call, "beast_found",
                {MailComponent("intelligence_beast", "", Json::Object({{std::to_string(beastId), 1}}))});
  }
}

void SendBeastOut(Call& call, int64_t beastId, int64_t marchId) {
  if (beastId > 0) {
    ReadyBeast(call, beastId).march_id = marchId;
  }
}

void BringBeastHome(Call& call, int64_t beastId) {
  if (beastId > 0) {
    // OwnBeast instead of ReadyBeast, which would refuse a beast that is on a march or came out of
    // the battle exhausted.
    call.Edit(OwnBeast(call, beastId)).march_id = 0;
  }
}

int64_t TireBeast(Call& call, int64_t beastId, double shareLost) {
  if (beastId <= 0) {
    return 0;
  }
  const table::BeastLevel& level = LevelRowOfBeasts(call);
  db::Beast& beast = call.Edit(OwnBeast(call, beastId));
  // With a StaminaCost of 10, a MaxStamina of 100 and a quarter of the troops lost, the cost is 10
  // + 25 = 35.
  const int64_t cost = std::llround(level.StaminaCost + level.MaxStamina * std::clamp(shareLost, 0., 1.));
  // A beast with 20 left and a cost of 35 loses 20, so the stamina stops at 0 and the caller
  // learns what was really taken.
  const int64_t spent = std::min(cost, beast.stamina);
  beast.stamina -= spent;
  if (beast.stamina == 0) {
    // An exhausted beast gives up the wall, in line with ReadyBeast, which lets none take it at 0
    // stamina.
    beast.is_defend = 0;
  }
  return spent;
}

std::vector<Benefit> BenefitsOfBeast(Call& call, int64_t beastId) {
  const auto* beast = call.Find<db::Beast>(call.uid, beastId);
  if (beast == nullptr) {
    return {};
  }
  std::vector<Benefit> benefits = LevelRowOfBeasts(call).Benefits;
  for (const auto& [benefit, bySource] : beast->benefits) {
    for (const auto& [source, value] : bySource) {
      // Each source adds its own entry, so one benefit can occur several times in the list.
      benefits.push_back({benefit, value});
    }
  }
  return benefits;
}

int64_t BeastOnTheWall(Call& call) {
  const auto beasts = call.All<db::Beast>(call.uid);
  const auto guard = std::ranges::find(beasts, 1, &db::Beast::is_defend);
  return guard == beasts.end() ? 0 : (*guard)->i_beast;
}

OPERATION(Beast, Unlock) {
  // OwnBeast can't be used here, as it refuses a beast that isn't unlocked yet.
  db::Beast& beast = call.Edit<db::Beast>(call.uid, in.i_beast);
  Require(beast.is_unlock == 0, refusal::AlreadyDone);
  // Must be set before SettleBeast, because CountBeastPower leaves out beasts that aren't
  // unlocked.
  beast.is_unlock = 1;
  beast.stamina = FullStamina(call);
  SettleBeast(call, beast);
  Report(call, deed::Tamed, in.i_beast);
  TellAlliance(call, "beast_unlock", Json::Object({{"i_beast", in.i_beast}}));
}

/// Developers call it in place of unlocking.
OPERATION(Test, GainBeast) {
  call.Run(op::BeastUnlock{.i_beast = in.i_beast});
}

OPERATION(Beast, SetDefend) {
  db::Beast& beast = ReadyBeast(call, in.i_beast);
  // The former guard steps down first, which keeps BeastOnTheWall's search for a single guard
  // unambiguous. RemoveDefend finds the guard by itself, so it is run only when there is one.
  if (BeastOnTheWall(call) != 0) {
    call.Run(op::BeastRemoveDefend{});
  }
  beast.is_defend = 1;
}

OPERATION(Beast, RemoveDefend) {
  call.Edit<db::Beast>(call.uid, BeastOnTheWall(call)).is_defend = 0;
}

}  // namespace server
