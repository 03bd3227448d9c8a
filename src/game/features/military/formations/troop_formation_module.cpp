/*
 * Keeps the player's saved formations and lists the beasts and soldiers they can be made of. The
 * formations are read from the city's row at the first lookup that finds them there, and from then
 * on lookups and saves work on this copy. A save changes the copy first, then sends all its slots,
 * and puts the old content of the slot back if the request fails. Beast and soldier entries are
 * made anew at each call, so what one window selects in them doesn't show in another.
 */
#include "game/features/military/formations/troop_formation_module.h"

#include "data/db/city_ext.h"
#include "framework/core/data_utils.h"
#include "game/base/module_catalogue.h"
#include "game/features/beast/beast_module.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/march/selection/beast_choice.h"
#include "game/features/player/player_module.h"
#include "game/ui/icons/unit_info.h"
#include "game/ui/kit.h"
#include "net/requests/city.h"

REGISTER_MODULE(TroopFormationModule);

namespace {

TroopFormationModule::Soldiers SoldierInfosOf(const Troops& troops) {
  TroopFormationModule::Soldiers soldiers;
  for (const auto& [unit, count] : troops) {
    SoldierInfo& soldier = *soldiers.emplace_back(std::make_shared<SoldierInfo>());
    soldier.unitId = unit;
    soldier.totalCount = count;
    soldier.needDisplayCount = false;
  }
  return soldiers;
}

}  // namespace

// A unit listed twice counts with its last number, not with the sum.
Troops TroopFormationRet::AsTroops() const {
  Troops troops;
  for (const auto& [unit, count] : soldiers) {
    troops[unit] = count;
  }
  return troops;
}

// Appends to the soldiers without clearing them, so it expects a fresh formation. The keys have to
// match those in ToJson.
void TroopFormationRet::ReadJson(const Json& token) {
  troopFormationIndex = token["troopFormationIndex"].AsInt();
  beast = token["beast"].AsLong();
  for (const Json& soldier : token["soldiers"].Items()) {
    soldiers.push_back({soldier["unitId"].AsInt(), soldier["selectedCount"].AsLong()});
  }
}

Json TroopFormationRet::ToJson() const {
  Json list = Json::Array();
  for (const auto& [unit, count] : soldiers) {
    list.Add(Json::Object({{"unitId", unit}, {"selectedCount", count}}));
  }
  return Json::Object(
      {{"troopFormationIndex", troopFormationIndex}, {"beast", beast}, {"soldiers", std::move(list)}});
}

void TroopFormationModule::OnRegister() {
  Listen().Success<CitySetMarshallingTroopParameter>([] { Toast("toast_troop_formation_saved"); });
}

int32_t TroopFormationModule::GetEnabledTroopFormationCount() const {
  return static_cast<int32_t>(ModuleRefer::BenefitModule().GetValue("calc_army_formation", 0));
}

TroopFormationRet* TroopFormationModule::GetTroopFormationRet(int32_t formationIndex) {
  // Not yet read is different from read and empty. While the city's row or its array is absent the
  // list stays unset, so the next call tries again.
  if (!TroopFomationList) {
    const auto& city = ModuleRefer::PlayerModule().CityExt();
    if (!city || !city->marshalling_troop.IsArray()) {
      return nullptr;
    }
    TroopFomationList = DataUtils::ToObject<std::vector<TroopFormationRet>>(city->marshalling_troop);
  }
  const auto found =
      std::ranges::find(*TroopFomationList, formationIndex, &TroopFormationRet::troopFormationIndex);
  return found == TroopFomationList->end() ? nullptr : &*found;
}

void TroopFormationModule::Keep(int32_t formationIndex, std::optional<TroopFormationRet> formation) {
  // If the row held no list, the first save starts an empty one.
  auto& formations = TroopFomationList ? *TroopFomationList : TroopFomationList.emplace();
  // The slot is sought by formationIndex, but a stored formation carries its own index. The two
  // must agree, or the next lookup misses it.
  const auto slot = std::ranges::find(formations, formationIndex, &TroopFormationRet::troopFormationIndex);
  if (formation) {
    (slot == formations.end() ? formations.emplace_back() : *slot) = std::move(*formation);
  } else if (slot != formations.end()) {
    formations.erase(slot);
  }
}

SentRequest TroopFormationModule::SaveTroopFormationRet(int32_t formationIndex, TroopFormationRet ret,
                                                        const Lockable& button) {
  // Also reads the other slots, which must not be lost.
  const TroopFormationRet* known = GetTroopFormationRet(formationIndex);
  // A copy, because Keep overwrites what the pointer leads to. None means that the slot was empty,
  // and a refused save then removes it again.
  const auto before = known ? std::optional(*known) : std::nullopt;
  // Has to run before the loop below, as it also makes sure that there is a list to go through.
  Keep(formationIndex, std::move(ret));
  Json all = Json::Array();
  for (const TroopFormationRet& saved : *TroopFomationList) {
    all.Add(saved.ToJson());
  }
  return SendRequest(CitySetMarshallingTroopParameter(std::move(all)), button)
      .Else(this, [this, formationIndex, before] { Keep(formationIndex, before); });
}

TroopFormationModule::BeastGroup TroopFormationModule::GroupOf(const BeastDatabaseCell& beast) {
  // The order of the checks decides when several hold: a beast that defends and has no stamina
  // left counts as defending.
  if (beast.is_defend >= 1 || beast.is_healing >= 1) {
    return BeastGroup::DefendingOrHealing;
  }
  if (beast.stamina < 1) {
    return BeastGroup::Exhausted;
  }
  return beast.march_id != 0 ? BeastGroup::Marching : BeastGroup::Available;
}

std::vector<std::shared_ptr<DinosaurInfo>> TroopFormationModule::GetDinosaurInfos() const {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  std::vector<std::shared_ptr<DinosaurInfo>> beasts;
  for (const auto& row : DBRefer::BeastDatabase().GetAllBeastsByUid(uid)) {
    DinosaurInfo& beast = *beasts.emplace_back(std::make_shared<DinosaurInfo>());
    beast.dinoCell = row;
    beast.battlePowner =
        ModuleRefer::BeastModule().CalculateBattlePower(uid, static_cast<int32_t>(row->i_beast));
  }
  // Power is negated to put the strongest first, and equal power is settled by the order of the
  // enumerators in BeastGroup. With powers 900 exhausted, 900 available and 700 available, the
  // available 900 leads and the 700 comes last.
  std::ranges::stable_sort(beasts, {}, [](const auto& beast) {
    return std::pair(-beast->battlePowner, GroupOf(*beast->dinoCell));
  });
  return beasts;
}

TroopFormationModule::Soldiers TroopFormationModule::GetSoldierInfos() const {
  // Without the city's row the list is empty.
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  return city ? SoldierInfosOf(city->GetTotalTroop()) : Soldiers();
}

TroopFormationModule::Soldiers TroopFormationModule::GetCitySoldierInfos() const {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  return city ? SoldierInfosOf(city->GetCityTroop()) : Soldiers();
}
