// The player's amounts, rebuilt from the city's and the user's rows whenever either changes.
#include "game/features/economy/resources/resource_module.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "base/json.h"
#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/common.h"
#include "data/config/game_configs.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/config/shop.h"
#include "data/db/beast_altar.h"
#include "data/db/city_ext.h"
#include "data/db/hero_parliament.h"
#include "data/db/package.h"
#include "data/db/row_time.h"
#include "data/db/user_info_ext.h"
#include "engine/scene/transform.h"
#include "framework/core/n_logger.h"
#include "framework/core/sound_manager.h"
#include "framework/service/send_request.h"
#include "framework/service/service_manager.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/resource_constant.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/potential/beast_study_module.h"
#include "game/features/buildings/badges/building_badge_module.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/mine/hero_mine_module.h"
#include "game/features/player/own_rows.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/ui/costs/requirements.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/city.h"

// Keeps the player's amounts in memory and answers what is owned, what is lacking and what can be
// bought. A change to the player's own city or user row runs UpdateResource, which fills the
// fields and dictionaries, and only then are listeners told. Lookups by id or name end in one
// method that tries NamedSources first and the dictionary second, and the checks for missing costs
// build on it. The methods that send requests leave the stored amounts alone.
REGISTER_MODULE(ResourceModule, Wake::AtFirstScene);

namespace {

/// Amounts that stand in rows of their own.
struct NamedSource {
  std::string_view name;
  // A plain function pointer, so the entries must be lambdas without captures; the module comes in
  // as an argument for amounts it holds itself.
  int64_t (*amount)(const ResourceModule& resources);
};

// A name listed here wins over the dictionary filled from the city row. Keep the array size equal
// to the number of entries: a larger one would leave an entry with an empty name and a null
// function, which a lookup could then match and call.
constexpr std::array<NamedSource, 11> NamedSources = {{
    {ResourceConstant::DIAMOND, [](const ResourceModule& r) { return r.Diamond(); }},
    {ResourceConstant::GOLD, [](const ResourceModule& r) { return r.Gold(); }},
    {ResourceConstant::RESERVIST, [](const ResourceModule& r) { return r.Reservist(); }},
    {ResourceConstant::BEAST_SKILL_EXP,
     [](const ResourceModule&) {
       // Read from the altar's row at each call instead of being copied in UpdateResource; without
       // a row the amount is 0.
       const auto altar = DBRefer::BeastAltarDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
       return altar ? static_cast<int64_t>(altar->skill_point) : 0;
     }},
    {ResourceConstant::LORD_EQUIPMENT_STONE,
     [](const ResourceModule&) {
       const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
       return user ? static_cast<int64_t>(user->lord_gem_exp) : 0;
     }},
    {ResourceConstant::BUILDING_BADGE_EXP,
     [](const ResourceModule&) { return ModuleRefer::BuildingBadgeModule().GetBadgeExpAmount(); }},
    {ResourceConstant::BEAST_STUDY_EXP,
     [](const ResourceModule&) { return ModuleRefer::BeastStudyModule().ExpOwn(); }},
    {ResourceConstant::DUNGEON_COIN,
     [](const ResourceModule&) {
       const auto& city = ModuleRefer::PlayerModule().CityExt();
       return city ? static_cast<int64_t>(city->dungeon_coin) : 0;
     }},
    {ResourceConstant::HERO_EXP, [](const ResourceModule&) { return ModuleRefer::HeroModule().Exp(); }},
    {ResourceConstant::BEAST_MINE_COIN,
     [](const ResourceModule&) { return ModuleRefer::HeroMineModule().GetCurrentBeastMineRes(); }},
    {ResourceConstant::BEAST_MILITARY_EXP,
     [](const ResourceModule&) { return ModuleRefer::BeastModule().GetMilitaryExp(); }},
}};

struct Production {
  std::string_view buildingType;
  const char* resource;
  const char* sound;
};

// Ties a building type to what it yields and how collecting sounds. GetResourceIcon and PlaySound
// both read it, so a new producing building needs just one entry here.
constexpr std::array<Production, 4> Productions = {{
    {CityConstant::AMMO_PLANT, ResourceConstant::AMMO, PrefabPathConstant::SFX_CITY_COLLECT_RESOURCE_AMMO},
    {CityConstant::ENERGY_PLANT, ResourceConstant::ENERGY,
     PrefabPathConstant::SFX_CITY_COLLECT_RESOURCE_ENERGY},
    {CityConstant::MATERIAL_PLANT, ResourceConstant::MATERIAL,
     PrefabPathConstant::SFX_CITY_COLLECT_RESOURCE_MATERIAL},
    {CityConstant::HOUSE, ResourceConstant::GOLD, PrefabPathConstant::SFX_CITY_COLLECT_RESOURCE_GOLD},
}};

// Turns the id into its type name and searches the table for it. Returns null for a building that
// produces none of these, which callers must check; otherwise the pointer stays valid, because the
// table is static.
const Production* ProductionOf(int32_t i_building_type) {
  const std::string type = ConfigRefer::BuildingTypeConfig().i2s(i_building_type);
  const auto production = std::ranges::find(Productions, type, &Production::buildingType);
  return production == Productions.end() ? nullptr : &*production;
}

double BenefitOf(const char* calculation) {
  return ModuleRefer::BenefitModule().GetValue(calculation, 0);
}

}  // namespace

// Growth of the reservists is counted from this moment until UpdateResource sets a later starting
// time.
ResourceModule::ResourceModule() : _lastUpdateTime(TimeUtils::LocalTimestamp()) {}

void ResourceModule::OnRegister() {
  // A generic lambda, because the two tables hand over different row types. Amounts are updated
  // before the event is raised, so a listener that asks at once gets the new numbers.
  const auto updateForOwnRow = [this](const auto& row) {
    if (IsOwnRow(row)) {
      UpdateResource();
      RaiseEvent(EventConstant::RESOURCE_CHANGED);
    }
  };
  Listen().On(DBRefer::CityExtDatabase().OnChanged, updateForOwnRow);
  Listen().On(DBRefer::UserInfoExtDatabase().OnChanged, updateForOwnRow);
  // Once a block: by then other modules have counted its rows, too.
  const auto tell = [] { RaiseEvent(GoodsChangedEvent()); };
  OnOwnRows(Listen(), DBRefer::CityExtDatabase(), tell);
  OnOwnRows(Listen(), DBRefer::UserInfoExtDatabase(), tell);
  OnOwnRows(Listen(), DBRefer::PackageDatabase(), tell);
  OnOwnRows(Listen(), DBRefer::BeastAltarDatabase(), tell);
  OnOwnRows(Listen(), DBRefer::HeroParliamentDatabase(), tell);
  // Rows may already be present when the module registers, and no change event would come for
  // those. If they are absent, the call returns early and does no harm.
  UpdateResource();
}

void ResourceModule::ClearData() {
  // Loops over pointers, since listing the dictionaries by value would clear copies.
  for (Amounts* amounts : {&_resourcesDict, &_basicResources, &_compositeResources, &_specialResources,
                           &_lordEquipmentResources}) {
    amounts->clear();
  }
}

void ResourceModule::UpdateResource() {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  // Reading a row only adds or overwrites ids. Without emptying the dictionaries here, ids of the
  // previous player that the new one lacks would remain.
  if (uid != _lastUid) {
    ClearData();
    _lastUid = uid;
  }
  // The order matters: with no city row the user row is not looked at either, so the diamonds also
  // keep their last value.
  const auto city = DBRefer::CityExtDatabase().FindCell(uid);
  if (!city) {
    return;
  }
  _gold = city->gold;
  // Until the server has counted the reservists anew, they grow on from its last number.
  if (city->reservist != _reservist || city->reservist_recover_time != _reservistRecoverTimestamp) {
    // Done only when the number or the recovery time differs, not at every change of the row. With
    // 100 stored and 60 an hour, half an hour gives 130; if a mere change of gold restarted the
    // clock, the count would drop back to 100.
    _reservist = city->reservist;
    _reservistRecoverTimestamp = city->reservist_recover_time;
    // The maximum keeps the starting time from moving backwards when the local clock reports an
    // earlier time than before.
    _lastUpdateTime = std::max(_lastUpdateTime, TimeUtils::LocalTimestamp());
  }
  const auto user = DBRefer::UserInfoExtDatabase().FindCell(uid);
  if (!user) {
    return;
  }
  if (user->diamond != _diamond) {
    // Stored before the event goes out, so listeners read the new value, and reached only when the
    // value really differs.
    _diamond = user->diamond;
    RaiseEvent(EventConstant::DIAMOND_CHANGED);
  }
  // Copies one JSON column, whose member names are resource ids, into its own category and into
  // the combined dictionary. A member "12" with value 500 sets entry 12 to 500 in both.
  const auto take = [this](const Json& column, Amounts& category) {
    for (const Json::Member& resource : column.Members()) {
      const int32_t id = resource.name.AsInt();
      if (id != 0) {  // otherwise the name is no number
        _resourcesDict[id] = category[id] = resource.value.AsLong();
      }
    }
  };
  // Amounts are not summed across columns: if an id stood in two of them, the later call would
  // decide its entry in the combined dictionary, while each category kept its own number.
  take(city->basic_resource, _basicResources);
  take(city->composite_resource, _compositeResources);
  take(city->special_resource, _specialResources);
  take(city->lord_equipment, _lordEquipmentResources);
}

// Fractions are cut off, and the result is at least 1, so reservistProgress never divides by zero.
int64_t ResourceModule::ReservistMax() const {
  return std::max<int64_t>(1, static_cast<int64_t>(BenefitOf("calc_reservist_capacity")));
}

// Timestamps are in milliseconds, 3,600,000 to the hour. 5,400,000 ms at 100 an hour is 1.5 * 100
// = 150. The result is cut to a whole number, but it is worked out afresh from the starting time
// at each call, so fractions are not lost between calls.
int64_t ResourceModule::CaculateDeltaResource(double perHour) const {
  const double hours = static_cast<double>(TimeUtils::LocalTimestamp() - _lastUpdateTime) / 3'600'000.0;
  return static_cast<int64_t>(hours * perHour);
}

int64_t ResourceModule::Reservist() const {
  const int64_t max = ReservistMax();
  // The cap limits growth, not what is already there. With a maximum of 1000, 900 stored and 200
  // grown gives 1000, while 1200 stored stays 1200 and does not grow.
  return _reservist >= max
             ? _reservist
             : std::min(max, _reservist +
                                 CaculateDeltaResource(FormulaHelper::GetReservistProductionTotalRatio()));
}

int64_t ResourceModule::ReservistRecoverTime() const {
  return RowTime::Until(_reservistRecoverTimestamp);
}

float ResourceModule::reservistProgress() const {
  // The clamp is needed because the count may lie above the maximum: 1200 of 1000 would give 1.2
  // and overfill a bar.
  return std::clamp(static_cast<float>(Reservist()) / static_cast<float>(ReservistMax()), 0.f, 1.f);
}

int64_t ResourceModule::GetResourceAmount(int32_t iid) const {
  // Goes through the name so that resources kept outside the dictionary are found by id as well.
  return GetResourceAmount(ConfigRefer::ResourceMainConfig().i2s(iid));
}

// Every lookup of a resource amount in this module ends here. Only names that are not in
// NamedSources are turned back into an id and read from the dictionary.
int64_t ResourceModule::GetResourceAmount(const std::string& resourceName) const {
  const auto source = std::ranges::find(NamedSources, resourceName, &NamedSource::name);
  return source != NamedSources.end()
             ? source->amount(*this)
             : _resourcesDict.Get(ConfigRefer::ResourceMainConfig().s2i(resourceName));
}

// Treats all ids as resources, so items do not belong in the argument. The result holds only what
// falls short: needing 500 and owning 200 gives 300, and an empty result means there is enough.
Amounts ResourceModule::GetLackResources(const Amounts& resNeeds) const {
  Amounts lacking;
  for (const auto& [id, need] : resNeeds) {
    const int64_t owned = GetResourceAmount(id);
    if (owned < need) {
      lacking[id] = need - owned;
    }
  }
  return lacking;
}

// Accepts resources and items mixed and stops at the first one that falls short. After a true
// result hasQuickBuyReq covers all requirements; after false it covers those up to and including
// the short one, in the order of the dictionary.
bool ResourceModule::HasEnoughResourceAndItem(const Amounts& reqAll, bool& hasQuickBuyReq) const {
  hasQuickBuyReq = false;
  for (const auto& [id, need] : reqAll) {
    hasQuickBuyReq |= IsCanQuickBuy(id);
    const int64_t owned =
        ConfigRefer::IsResource(id) ? GetResourceAmount(id) : DBRefer::PackageDatabase().GetUserItemCount(id);
    if (owned < need) {
      return false;
    }
  }
  return true;
}

// Resources and items have separate config tables, so the id's kind decides where to look. An id
// without a config cell counts as not buyable.
bool ResourceModule::IsCanQuickBuy(int32_t internalId) const {
  if (ConfigRefer::IsResource(internalId)) {
    const auto* resource = ConfigRefer::ResourceMainConfig().Find(internalId);
    return resource && resource->IfShop > 0;
  }
  const auto* item = ConfigRefer::ItemlistConfig().Find(internalId);
  return item && item->IfShop > 0;
}

bool ResourceModule::IsShopCanBuyItem(int32_t itemId) const {
  return !ConfigRefer::ItemlistConfig().GetShopForBuyItem(itemId).empty();
}

bool ResourceModule::IsIapCanBuyItem(int32_t itemId) const {
  // A resource id yields null here and so ends in false; the package lookup below runs only for an
  // item whose IapSell is at least 1.
  const auto* item = ConfigRefer::IsResource(itemId) ? nullptr : ConfigRefer::ItemlistConfig().Find(itemId);
  return item && item->IapSell >= 1 && ModuleRefer::IAPModule().GetIapPackageForBuy(item->IapSell);
}

// Takes param by value, so shortages are added to this call's own copy, next to whatever the
// caller had already put in.
void ResourceModule::ShowRequirementNotEnough(const Amounts& reqAll, ResourceNotEnoughParameter param) const {
  for (const auto& [id, need] : reqAll) {
    const int64_t lacking = need - OwnedAmount(id);
    // Leaves out what is covered and what cannot be bought quickly, so the window is not given
    // every shortage.
    if (lacking <= 0 || !IsCanQuickBuy(id)) {
      continue;
    }
    if (ConfigRefer::IsResource(id)) {
      param.AddLackResource(id, lacking);
    } else if (const auto* offer = ConfigRefer::ShopLinkConfig().GetNormalByItemId(id)) {
      // Entered under the offer's id, not the item's. An item with no offer in the shop links is
      // passed over.
      param.AddLackShopItem(offer->InternalId, lacking);
    }
  }
  // Opens whatever the loop has added, so finding out that something is short belongs before the
  // call.
  Open<ResourceNotEnoughMediator>(std::move(param));
}

// Only the three listed subtypes have a capacity. The benefit's name is built from the subtype, so
// a subtype "x" added to the list would need a benefit "calc_compose_resource_x_capacity".
// Fractions round up: 2.1 gives 3.
int32_t ResourceModule::GetResourceCompositeCapacity(const std::string& resourceSubtype) const {
  for (const char* subType : {ResourceConstant::SUB_TYPE_LIGHT_WEAPON,
                              ResourceConstant::SUB_TYPE_HEAVY_WEAPON, ResourceConstant::SUB_TYPE_ARMOR}) {
    if (resourceSubtype == subType) {
      return static_cast<int32_t>(
          std::ceil(BenefitOf(("calc_compose_resource_" + resourceSubtype + "_capacity").c_str())));
    }
  }
  // Reached only by an unlisted subtype; the 0 lets the caller carry on with no capacity.
  NLogger::Error("error sub type {0}", resourceSubtype);
  return 0;
}

// A resource names no building itself; the link runs through its subtype. Resources whose subtype
// has no config cell are left out.
std::vector<ResourceMainConfigCell*> ResourceModule::GetCompositeResourceList(int32_t i_building_type) const {
  return ConfigRefer::ResourceMainConfig().All([=](const ResourceMainConfigCell& resource) {
    const auto* subType = ConfigRefer::ResourceSubTypeConfig().Find(resource.SubType);
    return subType && subType->CombineBuildingReq == i_building_type;
  });
}

// For a building that produces nothing in the table it logs a warning and falls back to the icon
// of gold, so callers still have something to show.
std::string ResourceModule::GetResourceIcon(int32_t i_building_type) const {
  const Production* production = ProductionOf(i_building_type);
  if (!production) {
    NLogger::Warn("[ResourceModule]GetResourceIcon fail, not correct building type {0}",
                  ConfigRefer::BuildingTypeConfig().i2s(i_building_type));
  }
  const auto* resource =
      ConfigRefer::ResourceMainConfig().Find(production ? production->resource : ResourceConstant::GOLD);
  return resource ? resource->Icon : "";
}

// Unlike GetResourceIcon, it stays silent for other buildings, without a warning or a substitute
// sound.
void ResourceModule::PlaySound(int32_t i_building_type) const {
  if (const Production* production = ProductionOf(i_building_type)) {
    SoundManager::Instance().Create(production->sound, nullptr);
  }
}

namespace {

/// The server takes it like a query, but it changes what the player has: whoever compares costs waits for it.
class CollectOrder : public CityCollectResourcesParameter {
 public:
  ServiceType GetServiceType() const override { return ServiceType::REQUEST; }
  std::string Encode(int64_t sequenceNumber) const override {
    // Encodes a fresh base object, so the message is the same as for the plain query. Fields set
    // on this object would not reach it.
    return CityCollectResourcesParameter().Encode(sequenceNumber);
  }
};

}  // namespace

// The building type is not part of the request; it only picks the sound.
void ResourceModule::CollectResources(int32_t i_building_type) {
  const SentRequest request = SendRequest(CollectOrder());
  if (request.Result() == ServiceResult::Sent) {
    // Raised as soon as the request is sent, before any answer, whereas the sound waits for the
    // request's completion. If sending fails, neither happens.
    RaiseEvent(EventConstant::COLLECT_RESOURCES);
    request.Then(this, [this, i_building_type] { PlaySound(i_building_type); });
  }
}

// The returned result tells how sending went, not what the server answered; the sound is tied to
// the request's completion through PlayWhenDone.
ServiceResult ResourceModule::SendCollectCombineResourceRequest(int64_t i_slot,
                                                                Ref<engine::RectTransform> lockable,
                                                                std::any userData) {
  return PlayWhenDone(
             PrefabPathConstant::SFX_CITY_COLLECT_CONSTRUCTION_PLANT,
             SendRequest(CityCollectCombinedResourceParameter(i_slot), lockable, std::move(userData)))
      .Result();
}

// The parameter must not be null, since it is dereferenced at once. Its content is given up to the
// request, so callers should build a new one for each order and not read it afterwards.
void ResourceModule::SendResourceComposeRequest(std::shared_ptr<CityCombineResourceParameter> parameter,
                                                Ref<engine::RectTransform> lockable, std::any userData) {
  SendRequest(std::move(*parameter), lockable, std::move(userData));
}

void ResourceModule::SendCancelResourceComposeRequest(
    std::shared_ptr<CityCancelResourceCombineParameter> parameter, Ref<engine::RectTransform> lockable) {
  SendRequest(std::move(*parameter), lockable);
}

// Builds its parameter from the job and the diamond price passed in. The price is not worked out
// or compared with the player's diamonds here, so the caller must supply the right one.
void ResourceModule::SendSpeedupComposeRequest(int64_t jobId, int64_t diamond,
                                               Ref<engine::RectTransform> lockable, std::any userData) {
  SendRequest(CitySpeedUpByDiamondParameter(jobId, diamond), lockable, std::move(userData));
}

void ResourceModule::SendResourceDecompose(std::shared_ptr<CitySplitResourceParameter> parameter,
                                           Ref<engine::RectTransform> lockable) {
  SendRequest(std::move(*parameter), lockable);
}

// As with the other senders that take a shared parameter, it must be non-null and is used up by
// the call. No result is returned, so a caller cannot tell from here whether it was sent.
void ResourceModule::SendFullReservistRequest(std::shared_ptr<CityFullReservistParameter> parameter,
                                              Ref<engine::RectTransform> lockable) {
  SendRequest(std::move(*parameter), lockable);
}
