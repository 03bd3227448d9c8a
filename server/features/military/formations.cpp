// Saved formations. They are only presets, so the server keeps them as the client has written them.
#include "server/db/city_ext.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/city.h"
#include "server/table/benefits.h"

namespace server {
namespace {

void GiveFirstFormation(Call& call, Account account) {
  if (account != Account::Seasoned || IsNeighbour(call, call.uid)) {
    return;
  }
  Json soldiers = Json::Array();
  for (const auto& [unit, count] : call.Get<db::CityExt>(call.uid).city_troop) {
    soldiers.Add(Json::Object({{"unitId", unit}, {"selectedCount", std::min<int64_t>(count, 400)}}));
  }
  Json formations = Json::Array();
  formations.Add(Json::Object({{"troopFormationIndex", 0}, {"beast", 0}, {"soldiers", std::move(soldiers)}}));
  call.Own<db::CityExt>().marshalling_troop = std::move(formations);
}

/// One slot comes with the stronghold's level; others may come from further sources.
void UnlockFormation(Call& call) {
  if (StrongholdLevel(call) >= WholeConstant("army_formation_need_building_level")) {
    SetBenefits(call, "formations", {{IdOf<table::Benefits>("army_formations"), 1}});
  }
}

const OnNewPlayer firstFormation(&GiveFirstFormation, OnNewPlayer::Stage::Last);
const OnNewPlayer firstFormationSlot([](Call& call, Account) { UnlockFormation(call); });
const OnDeed unlockFormation(deed::Built, [](Call& call, const Deed&) { UnlockFormation(call); });

}  // namespace

OPERATION(City, SetMarshallingTroop) {
  constexpr size_t Slots = 3;
  Require(in.marshalling_troop.IsArray() && in.marshalling_troop.Items().size() <= Slots,
          refusal::BadArgument);
  call.Own<db::CityExt>().marshalling_troop = in.marshalling_troop;
}

}  // namespace server
