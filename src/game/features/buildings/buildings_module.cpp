// Sends what the player does to buildings, and knows what may be built.
#include "game/features/buildings/buildings_module.h"

#include <algorithm>

#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/rural.h"
#include "data/config/shop.h"
#include "data/db/city.h"
#include "data/db/city_tile.h"
#include "framework/core/sound_manager.h"
#include "framework/service/service_manager.h"
#include "game/base/event_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/shop_constant.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_tile.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/hud/jobs/job_trace_data.h"
#include "game/features/player/player_module.h"
#include "net/requests/city.h"
#include "net/requests/item.h"

REGISTER_MODULE(BuildingsModule);

namespace {

// The row of level 1, whose ReqBuilding lists what a new building of the type needs. Callers take
// null as "needs nothing".
const BuildingsConfigCell* FirstLevelOf(int32_t i_building_type) {
  return ConfigRefer::BuildingsConfig().GetBy(i_building_type, 1);
}

}  // namespace

void BuildingsModule::OnRegister() {
  // Answer also reports failures, which OnBuildAnswer needs: a refused order has to free its slot
  // too. These are the three requests that go out through SendBuild.
  Listen().Answer<CityAddObjectParameter>(&BuildingsModule::OnBuildAnswer);
  Listen().Answer<CityUpgradeObjectParameter>(&BuildingsModule::OnBuildAnswer);
  Listen().Answer<CityTransformBuildParameter>(&BuildingsModule::OnBuildAnswer);
  Listen().Success<CityBoostResourceBuildingParameter>(
      [] { SoundManager::Instance().Create(PrefabPathConstant::SFX_CITY_RESOURCE_BOOST, nullptr); });
  // Forgets the orders of all slots at once, without putting their tiles back as
  // ResetBuildingSending does.
  Listen().Event(EventConstant::TUTORIAL_END, [this] { _buildingSendingCache.clear(); });
}

// The way out for all orders that occupy a slot. The BuildingSender travels with the request and
// comes back as the answer's user data, where OnBuildAnswer reads the slot from it.
template <class Request>
SentRequest BuildingsModule::SendBuild(Request request, int32_t i_slot, const Lockable& lockable) {
  const SentRequest sent = SendRequest(std::move(request), lockable, BuildingSender{i_slot});
  // Marked only once the request is out: the mark is taken away by the answer, so marking an
  // unsent order could leave the slot busy.
  if (sent.Result() == ServiceResult::Sent) {
    RecordBuildingSending(i_slot);
  }
  return sent;
}

SentRequest BuildingsModule::SendConstruciton(int32_t buildingId, int32_t slotId, bool instant,
                                              int64_t diamond, Lockable lockable) {
  return SendBuild(CityAddObjectParameter(buildingId, slotId, instant, diamond), slotId, lockable);
}

SentRequest BuildingsModule::SendUpgrade(int32_t slotId, bool instant, int64_t diamond, Lockable lockable) {
  return SendBuild(CityUpgradeObjectParameter(instant, slotId, diamond), slotId, lockable);
}

SentRequest BuildingsModule::SendBuildingTransform(int32_t i_slot, int64_t i_building, Lockable lockable) {
  return SendBuild(CityTransformBuildParameter(i_slot, i_building, false), i_slot, lockable);
}

// Goes out without a BuildingSender and past SendBuild, so cancelling neither marks the slot nor
// resets its tile.
SentRequest BuildingsModule::SendCancelBuild(int64_t i_slot, Lockable lockable) {
  return SendRequest(CityCancelBuildParameter(i_slot), lockable);
}

SentRequest BuildingsModule::SendCancelTransform(int64_t i_slot, Lockable lockable) {
  return SendRequest(CityCancelTransformParameter(i_slot), lockable);
}

void BuildingsModule::SendSpeedUpFree(int64_t jobId, Lockable lockable) {
  SendRequest(CityFreeSpeedupParameter(jobId), lockable);
}

SentRequest BuildingsModule::SendSpeedUpByDiamond(int64_t jobId, int64_t diamond, Lockable lockable) {
  return SendRequest(CitySpeedUpByDiamondParameter(jobId, diamond), lockable);
}

void BuildingsModule::SendResourceBoost(int64_t i_slot) {
  SendRequest(CityBoostResourceBuildingParameter(i_slot));
}

void BuildingsModule::SendAddCityDefense(Lockable lockable) {
  SendRequest(CityAddCityDefenseValueParameter(), lockable);
}

// Goes from the quick-shop entry to its shop and on to the offer. A gap at any step gives null,
// and SendExtinguish then sends nothing.
const ShopLinkConfigCell* BuildingsModule::ExtinguisherOffer() const {
  const ShopQuickConfigCell* quick =
      ConfigRefer::ShopQuickConfig().Find(ShopQuickName::SHOP_QUICK_ITEM_EXTINGUISHER);
  const ShopMainConfigCell* shop = quick ? quick->ShopId2Cell() : nullptr;
  return shop ? shop->Group2Cell() : nullptr;
}

void BuildingsModule::SendExtinguish(Lockable lockable) {
  if (const ShopLinkConfigCell* offer = ExtinguisherOffer()) {
    SendRequest(ItemBuyAndUseGoodsParameter(offer->InternalId, 1), lockable);
  }
}

/// The preview of what was ordered has stayed in its place until now.
void BuildingsModule::ResetBuildingSending(int32_t i_slot) {
  // The mark goes first, so IsBuildingSending is already false while the tile is put back. Erasing
  // a slot that isn't marked does nothing, which covers an answer that comes after the tutorial's
  // end has cleared the set.
  _buildingSendingCache.erase(i_slot);
  if (const auto tile = ModuleRefer::CityModule().GeCityTile(i_slot)) {
    tile->ResetToPreviousTile();
  }
}

void BuildingsModule::OnBuildAnswer(bool result, const BaseServiceResponse& response) {
  if (result) {
    SoundManager::Instance().Create(PrefabPathConstant::SFX_BUILDING_BEGIN, nullptr);
  }
  // Runs after failures as well. An answer to a request that carried no BuildingSender leaves the
  // slots alone.
  if (const auto* sender = response.UserDataAs<BuildingSender>()) {
    ResetBuildingSending(sender->i_slot);
  }
}

// False when the player has no building of the type, whatever the level.
bool BuildingsModule::AnyBuildingsReachedLevel(int32_t buildingType, int32_t level) const {
  return std::ranges::any_of(DBRefer::CityTileDatabase().GetListByBuildingType(buildingType, false),
                             [level](const auto& building) { return building->level >= level; });
}

// All requirements have to be met, but one whose id has no row counts as met, and a type without a
// first level counts as unlocked. If a type needs one building at level 5 and another at level 3,
// having them at 6 and 2 isn't enough.
bool BuildingsModule::IsBuildingUnlock(int32_t i_building_type) const {
  const BuildingsConfigCell* first = FirstLevelOf(i_building_type);
  return !first || std::ranges::all_of(first->ReqBuilding, [this](int32_t id) {
    const BuildingsConfigCell* required = ConfigRefer::BuildingsConfig().Find(id);
    return !required || AnyBuildingsReachedLevel(required->Type, required->Level);
  });
}

// Takes the first stronghold among the requirements, in the order of the list, and ignores the
// other buildings that the type needs.
int32_t BuildingsModule::GetConstructPresetShLv(int32_t buildingType) const {
  if (const BuildingsConfigCell* first = FirstLevelOf(buildingType)) {
    for (const int32_t id : first->ReqBuilding) {
      const BuildingsConfigCell* required = ConfigRefer::BuildingsConfig().Find(id);
      if (required && ConfigRefer::BuildingTypeConfig().i2s(required->Type) == CityConstant::STRONGHOLD) {
        return required->Level;
      }
    }
  }
  return 0;
}

// The limit depends on the stronghold's level, so it can change with each upgrade of it.
int32_t BuildingsModule::GetBuildingMaxCount(int32_t i_building_type) const {
  return ConfigRefer::RuralBuildingNumConfig().GetRuralBuildingNum(
      i_building_type, ModuleRefer::PlayerModule().StrongholdLevel());
}

bool BuildingsModule::IsBuildingsNumMax(int32_t i_building_type) const {
  // Counts as full above the limit too, and with a limit of 0 already without any building.
  return DBRefer::CityTileDatabase().GetBuildingsCountByType(i_building_type, true) >=
         GetBuildingMaxCount(i_building_type);
}

bool BuildingsModule::IsBuildingsTransformMax(int32_t i_building_type) const {
  const BuildingTypeConfigCell* type = ConfigRefer::BuildingTypeConfig().Find(i_building_type);
  const RuralSlotTypeConfigCell* zone = type ? type->CityZone2Cell() : nullptr;
  // zone is null whenever type is, so type is read only when it exists. A type of such a zone with
  // a Transform other than 0 is never full here, however many there are; the others follow
  // IsBuildingsNumMax.
  const bool isInTown = zone && zone->Id.find("city") != std::string::npos && type->Transform != 0;
  return !isInTown && IsBuildingsNumMax(i_building_type);
}

bool BuildingsModule::WillExceedProtectLevel(int32_t i_building_type) const {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const auto& city = player.City();
  const auto shield = city ? ModuleRefer::JobModule().GetUserJob(city->peace_shield_job_id) : nullptr;
  const auto trace = CityBuffTraceData::GetData(shield);
  // True only for the stronghold and only at exactly the last protected level. With a
  // MaxProtectLevel of 5, a stronghold of level 5 gives true; one of level 4 gives false, as its
  // upgrade ends at 5.
  return trace && trace->fresher &&
         ConfigRefer::BuildingTypeConfig().i2s(i_building_type) == CityConstant::STRONGHOLD &&
         player.StrongholdLevel() == player.MaxProtectLevel();
}

int32_t BuildingsModule::GetWallTotalDurability() const {
  const auto wall = ModuleRefer::PlayerModule().Wall();
  const BuildingsConfigCell* level = wall ? ConfigRefer::BuildingsConfig().Find(wall->i_building) : nullptr;
  // Gives 0 when there is no wall or its building has no row; otherwise the value comes from the
  // benefits of the wall's present level.
  return level ? static_cast<int32_t>(
                     ModuleRefer::BenefitModule().GetValue("calc_wall_solid", level->BenefitId))
               : 0;
}
