// Saved formations. They are only presets, so the server keeps them as the client has written them.
#include "server/features/military/formations.h"

#include <algorithm>

#include "server/db/city_ext.h"
#include "server/features/buildings/buildings.h"
#include "server/features/daily/month_card.h"
#include "server/features/economy/benefits.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/player/vip.h"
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

/// The stronghold promises the first formation, VIP the second and the month card the third.
int64_t PromisedFormations(Call& call) {
  if (HasMonthCard(call)) {
    return 3;
  }
  if (ActiveVipLevel(call) >= WholeConstant("army_formation_need_vip_level")) {
    return 2;
  }
  return StrongholdLevel(call) >= WholeConstant("army_formation_need_building_level") ? 1 : 0;
}

const OnNewPlayer firstFormation(&GiveFirstFormation, OnNewPlayer::Stage::Last);
const OnNewPlayer firstFormationSlot([](Call& call, Account) { UpdateFormations(call); });
const OnDeed unlockFormation(deed::Built, [](Call& call, const Deed&) { UpdateFormations(call); });

}  // namespace

/// Formations open in their order. So whoever has the third without the ways to the others gets those, too.
void UpdateFormations(Call& call) {
  constexpr const char* Source = "formations";
  const int64_t formations = IdOf<table::Benefits>("army_formations");
  SetBenefits(call, Source, {});
  const double missing = static_cast<double>(PromisedFormations(call)) - BenefitValue(call, formations);
  SetBenefits(call, Source, {{formations, std::max(missing, 0.0)}});
}

OPERATION(City, SetMarshallingTroop) {
  constexpr size_t Slots = 3;
  Require(in.marshalling_troop.IsArray() && in.marshalling_troop.Items().size() <= Slots,
          refusal::BadArgument);
  call.Own<db::CityExt>().marshalling_troop = in.marshalling_troop;
}

}  // namespace server
