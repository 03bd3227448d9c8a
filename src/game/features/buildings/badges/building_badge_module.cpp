/*
 * Answers which badges the player's buildings wear and the bag holds, decides when dots call for
 * attention, and sends the requests that change badges. Reads go to the city tiles, the package
 * and the configuration on each call and nothing is kept here, so answers follow the data as it
 * stands. When isDebug is set, many of the reads, though not all, return made-up badges instead.
 * Commands change no local data themselves; windows learn of the outcome from the request they get
 * back or from changes in the databases.
 */
#include "game/features/buildings/badges/building_badge_module.h"

#include <algorithm>

#include "data/config/building_badge.h"
#include "data/config/building_type.h"
#include "data/config/items.h"
#include "data/db/city_tile.h"
#include "data/db/package.h"
#include "data/db/user_info_ext.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "game/base/amounts_json.h"
#include "game/base/event_constant.h"
#include "game/base/feature_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/resource_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/buildings/badges/made_up_badges.h"
#include "game/features/buildings/badges/parameters.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/inventory/item_view/item_view_results.h"
#include "game/features/player/player_module.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/notices/game_popup_module.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/building_badge.h"

REGISTER_MODULE(BuildingBadgeModule);

namespace {

// Takes a badge's own InternalId, as a tile holds it in i_badge, and not an item id. There 0 means
// an empty slot, so it becomes null without a lookup.
const BuildingBadgeMainConfigCell* BadgeRow(int32_t badgeId) {
  return badgeId == 0 ? nullptr : ConfigRefer::BuildingBadgeMainConfig().Find(badgeId);
}

// True for the states in which a badge can be put in or exchanged right now.
bool HasSlot(BadgeInfoCellState state) {
  return state == BadgeInfoCellState::Inserted || state == BadgeInfoCellState::No_Inserted;
}

void SortByPriority(BuildingBadgeModule::BagRows& rows) {
  // Lower priorities come first, and an item without a row counts as 0. The sort is stable, so
  // equal priorities keep the order they came in: priorities 5, 0, 5 become 0 and then the two 5s
  // as they stood.
  std::ranges::stable_sort(rows, {}, [](const auto& row) {
    const ItemlistConfigCell* item = row->GetItemConfigCell();
    return item ? item->Priority : 0;
  });
}

}  // namespace

void BuildingBadgeModule::OnRegister() {
  // The five answers share one handler, which takes nothing from the answer and works out the
  // situation from the databases.
  Listen().Answer<BuildingBadgeDecomposeParameter>(&BuildingBadgeModule::OnResponseCallback);
  Listen().Answer<BuildingBadgeDisassembleParameter>(&BuildingBadgeModule::OnResponseCallback);
  Listen().Answer<BuildingBadgeInlayParameter>(&BuildingBadgeModule::OnResponseCallback);
  Listen().Answer<BuildingBadgeUpgradeParameter>(&BuildingBadgeModule::OnResponseCallback);
  Listen().Answer<BuildingBadgeUpgradeByBuildingParameter>(&BuildingBadgeModule::OnResponseCallback);
}

void BuildingBadgeModule::OnResponseCallback() {
  // The closing event is raised only once no building could take a better badge. If one still
  // could, the answer changes nothing here.
  if (!IsHasBadgeCanInsert()) {
    RaiseEvent(EventConstant::BUILDING_BADGE_HEAD_CLOSE);
  }
}

int64_t BuildingBadgeModule::GetBadgeExpAmount() const {
  if (isDebug) {
    return MadeUpBadges::Experience;
  }
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  // Until the player's extended record exists, the amount reads as 0.
  return user ? user->building_badge_exp : 0;
}

int64_t BuildingBadgeModule::GetItemQuantityFormPackage(int32_t itemId) const {
  return isDebug ? MadeUpBadges::Count() : DBRefer::PackageDatabase().GetUserItemCount(itemId);
}

// ---- Buildings ----

BuildingBadgeModule::Tile BuildingBadgeModule::TileOf(int32_t buildingType) const {
  return DBRefer::CityTileDatabase().GetByBuildingType(buildingType);
}

int32_t BuildingBadgeModule::GetBuildingLevel(int32_t buildingType) const {
  if (isDebug) {
    return MadeUpBadges::Count();
  }
  const Tile building = TileOf(buildingType);
  // 0 stands for a missing building as well as for one under construction. GetBadgeInfoCellState
  // tells the two apart.
  return building ? building->level : 0;
}

// The order of the tests matters. A type without a slot is No_Avaliable even where the building
// stands, and the tile is tested for null before its level is read. For badge type 2, a tile at
// level 5 with i_badge 0 gives No_Inserted; the same tile at level 0 gives Under_Construct,
// whatever its i_badge.
BadgeInfoCellState BuildingBadgeModule::GetBadgeInfoCellState(int32_t badgeType, int32_t buildingType) const {
  using enum BadgeInfoCellState;
  if (isDebug) {
    return MadeUpBadges::SlotState();
  }
  if (badgeType == 0) {
    return No_Avaliable;
  }
  const Tile building = TileOf(buildingType);
  if (!building) {
    return No_Building;
  }
  if (building->level == 0) {
    return Under_Construct;
  }
  return building->i_badge != 0 ? Inserted : No_Inserted;
}

// Null means either no building or no badge in it. The level is not looked at, so this does not
// replace the state.
const BuildingBadgeMainConfigCell* BuildingBadgeModule::GetInsertedBadge(int32_t buildingType) const {
  const Tile building = TileOf(buildingType);
  return building ? BadgeRow(building->i_badge) : nullptr;
}

std::vector<BuildingBadgeModule::WornBadge> BuildingBadgeModule::GetInsertedBuildingLevelBadgeMap() const {
  if (isDebug) {
    return MadeUpBadges::Worn();
  }
  std::vector<WornBadge> worn;
  // The walk goes over building types and not over tiles, so the result follows the order of the
  // configuration and holds at most one entry for each type.
  for (const BuildingTypeConfigCell* type : ConfigRefer::BuildingTypeConfig().Rows()) {
    if (const auto* badge = GetInsertedBadge(type->InternalId)) {
      worn.push_back({TileOf(type->InternalId), badge});
    }
  }
  return worn;
}

// Takes the id of a city slot, unlike its neighbours, which take a building type. 0 means that
// there is no building or no badge, so test for it before using the result as an item id.
int32_t BuildingBadgeModule::GetItemIdByCityTileSlotId(int32_t slotId) const {
  if (isDebug) {
    return MadeUpBadges::ItemInAnySlot;
  }
  const Tile building = DBRefer::CityTileDatabase().GetBySlotId(slotId);
  const auto* badge = building ? BadgeRow(building->i_badge) : nullptr;
  return badge ? badge->GetItemInternalId() : 0;
}

// ---- Badges ----

BuildingBadgeModule::BagRows BuildingBadgeModule::GetBuildingBadgeListInUsed(BuildingBadgeType type,
                                                                             int32_t buildingType) const {
  // Worn badges are given the shape of package rows, so that AllBadges can join them with those
  // from the bag. The rows are made anew on each call and belong to the result; changing one does
  // not change the package.
  BagRows rows;
  for (const auto& [building, badge] : GetInsertedBuildingLevelBadgeMap()) {
    // Each filter has a value that lets everything through: AnyBuilding for the building and
    // TYPE_ALL for the kind. Both filters must pass.
    const bool isWanted = (buildingType == AnyBuilding || building->i_building_type == buildingType) &&
                          (type == BuildingBadgeType::TYPE_ALL ||
                           type == GetBadgeTypeEnumByBadgeTypeInternal(badge->Type));
    if (isWanted) {
      const auto row = std::make_shared<PackageDatabaseCell>();
      row->i_item = badge->GetItemInternalId();
      // Each entry is one badge in one building, so two buildings that wear the same badge give
      // two rows of 1 and not one row of 2.
      row->quantity = 1;
      // The tile marks the row as worn: BadgeItem copies it, and IsInUsed tests it.
      row->CityTileForInsertedBadge = building;
      rows.push_back(row);
    }
  }
  return rows;
}

BuildingBadgeModule::BagRows BuildingBadgeModule::GetBuildingBadgeListFromPackage(
    BuildingBadgeType type) const {
  if (isDebug) {
    return MadeUpBadges::Bag();
  }
  const PackageDatabase& bag = DBRefer::PackageDatabase();
  // TYPE_ALL is handled apart because it is a choice of the filter and not a kind to look up.
  // Despite its name, GetBadgeListByBuildingType is given the id of a badge type here.
  return type == BuildingBadgeType::TYPE_ALL
             ? bag.GetAllBadgeList()
             : bag.GetBadgeListByBuildingType(GetBadgeTypeInternalIdByTypeEnum(type));
}

BuildingBadgeModule::BagRows BuildingBadgeModule::AllBadges(BuildingBadgeType type, bool areWornFirst) const {
  BagRows first = GetBuildingBadgeListInUsed(type);
  BagRows second = GetBuildingBadgeListFromPackage(type);
  // Each part is sorted by itself before they are joined, so worn badges and those in the bag
  // never mix, whatever their priorities. Worn 1 and 5 with 2 in the bag give 1, 5, 2, or 2, 1, 5
  // when the worn ones come last.
  SortByPriority(first);
  SortByPriority(second);
  if (!areWornFirst) {
    first.swap(second);
  }
  first.insert(first.end(), second.begin(), second.end());
  return first;
}

BuildingBadgeType BuildingBadgeModule::GetBadgeTypeEnumByBadgeTypeInternal(int32_t badgeType) const {
  const auto* row = ConfigRefer::BuildingBadgeTypeConfig().Find(badgeType);
  // The enum's values are the Priority numbers of the type table, not its row ids. An unknown id
  // becomes the value 0.
  return static_cast<BuildingBadgeType>(row ? row->Priority : 0);
}

int32_t BuildingBadgeModule::GetBadgeTypeInternalIdByTypeEnum(BuildingBadgeType type) const {
  // The way back from enum to row id. If two rows shared a Priority, the first would win, so the
  // two conversions undo each other only while each Priority is used once.
  const auto* row = ConfigRefer::BuildingBadgeTypeConfig().First([type](const auto& candidate) {
    return candidate.Priority == static_cast<int32_t>(type);
  });
  // 0 is also what building types without a slot hold as their badge type, so it cannot be
  // mistaken for a real kind.
  return row ? row->InternalId : 0;
}

std::vector<BuildingBadgeMainConfigCell*> BuildingBadgeModule::GetBuildingBadgeDrawing(
    BuildingBadgeType type) const {
  return ConfigRefer::BuildingBadgeMainConfig().GetBadgeDrawingBy(GetBadgeTypeInternalIdByTypeEnum(type));
}

bool BuildingBadgeModule::IsBadgeDrawingUnlock(const BuildingBadgeMainConfigCell& badge) const {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  // The comparison uses the drawing and not the badge, so badges that share a drawing are unlocked
  // together. Without the player's record nothing counts as unlocked.
  return user && std::ranges::any_of(user->activated_badge_items.Items(),
                                     [&](const Json& drawing) { return drawing.AsInt() == badge.Drawing; });
}

// ---- Red points ----

bool BuildingBadgeModule::GetRedDotStateByPrice(BadgeInfoCellState state, int32_t badgeId,
                                                int32_t badgeType) const {
  // An empty slot counts as a price of 0, so a badge of the kind with any price above 0 lights the
  // dot. Against a worn badge the new one must be strictly better: with 120 worn, another 120 in
  // the bag does not count, but 121 does.
  const auto* worn = state == BadgeInfoCellState::Inserted ? BadgeRow(badgeId) : nullptr;
  const double price = worn ? worn->BattleBenefitPrice : 0;
  // The state is tested first, so the bag is not searched for a building that could not take a
  // badge anyway.
  return HasSlot(state) &&
         std::ranges::any_of(DBRefer::PackageDatabase().GetBadgeListByBuildingType(badgeType),
                             [price](const auto& item) {
                               return item->GetBuildingBadgeMainConfigCell()->BattleBenefitPrice > price;
                             });
}

bool BuildingBadgeModule::GetYellowDotState(BadgeInfoCellState state, int32_t badgeId) const {
  const auto* badge = state == BadgeInfoCellState::Inserted ? BadgeRow(badgeId) : nullptr;
  // Concerns only raising the worn badge: there must be a next level and enough experience for it.
  // What lies in the bag plays no part.
  return badge && badge->HasNextLevel() && badge->HasExpToNextLevel();
}

bool BuildingBadgeModule::GetRedDotState(BadgeInfoCellState state, int32_t badgeId, int32_t badgeType) const {
  // A filled slot is judged only by whether its badge can be raised, not by better ones in the
  // bag; that is what GetRedDotStateByPrice is for. An empty slot needs just one badge of the
  // kind, whatever its price.
  return GetYellowDotState(state, badgeId) ||
         (state == BadgeInfoCellState::No_Inserted &&
          !DBRefer::PackageDatabase().GetBadgeListByBuildingType(badgeType).empty());
}

bool BuildingBadgeModule::IsHasBadgeCanInsert() const {
  const auto hasBetterBadge = [this](const BuildingTypeConfigCell& type) {
    // A type without a slot is given a null tile on purpose, so one test below drops it together
    // with the types that are not built, before i_badge is read.
    const Tile building = type.BadgeType != 0 ? TileOf(type.InternalId) : nullptr;
    return building && GetRedDotStateByPrice(GetBadgeInfoCellState(type.BadgeType, type.InternalId),
                                             building->i_badge, type.BadgeType);
  };
  // While the feature is closed the answer is no, whatever the bag holds. First serves as a search
  // that needs just one building to qualify.
  return ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::BUILDING_BADGE) &&
         ConfigRefer::BuildingTypeConfig().First(hasBetterBadge) != nullptr;
}

bool BuildingBadgeModule::IsHasBadgeCanInsertOrUpdate() const {
  // The same walk as in IsHasBadgeCanInsert, but with the wider rule of GetRedDotState, and the
  // result does not depend on the feature being open.
  return ConfigRefer::BuildingTypeConfig().First([this](const BuildingTypeConfigCell& type) {
    const Tile building = type.BadgeType != 0 ? TileOf(type.InternalId) : nullptr;
    return building && GetRedDotState(GetBadgeInfoCellState(type.BadgeType, type.InternalId),
                                      building->i_badge, type.BadgeType);
  }) != nullptr;
}

void BuildingBadgeModule::OnGoToGetMore() const {
  Open<ResourceUseOrBuyUIMediator>({.resType = ResourceConstant::BUILDING_BADGE_EXP});
}

void BuildingBadgeModule::OpenBuildingBadgeUI() const {
  Open<BuildingBadgeUIMediator>();
}

// ---- Commands ----

SentRequest BuildingBadgeModule::SendBadgeActivate(int32_t drawingInternalId, int64_t diamond,
                                                   Lockable lockable) {
  // The drawing's id goes along a second time as user data, so that whoever handles the answer can
  // tell which drawing it was for.
  return SendRequest(BuildingBadgeActivateParameter(drawingInternalId, diamond), lockable, drawingInternalId);
}

SentRequest BuildingBadgeModule::SendBadgeCompose(int32_t badgeInternalId, int64_t diamond,
                                                  int32_t buildingType, Lockable lockable) {
  return SendRequest(BuildingBadgeComposeParameter(badgeInternalId, diamond), lockable, badgeInternalId)
      .Then(this, [this, badgeInternalId, buildingType] {
        // The row is used without a test, so badgeInternalId must be an id from the badge table,
        // not an item id and not 0.
        const auto& made = *BadgeRow(badgeInternalId);
        // The result is meant for these two windows only, the ones named here.
        ModuleRefer::GamePopupModule().ShowOnlyIn(
            UINameConstant::BuildingBadgeItemViewUIMediator, UINameConstant::ItemViewForgeUIMediator,
            AsParameter(ItemViewResultParameter::Forged(
                made, Utils::I18N("banner_insert_button"),
                Weakly(this, [this, item = made.GetItemInternalId(), buildingType] {
                  // Only the item id and the building type are kept, not the tile. InsertBadge
                  // therefore looks the building up when the button is pressed and goes by what
                  // its slot holds then, which may differ from the moment of forging.
                  InsertBadge(item, buildingType, Lockable::Screen());
                }))));
      });
}

void BuildingBadgeModule::InsertBadge(int32_t itemId, int32_t buildingType, Lockable lockable) {
  const Tile building = TileOf(buildingType);
  // A missing building and one under construction are refused alike, with a message and without
  // sending anything. The test for null must come before the level is read.
  if (!building || building->level == 0) {
    return Toast("toast_banner_building_missing");
  }
  // The slot decides which request goes out: an i_badge of 0 means a plain insertion, anything
  // else an exchange. The sound is tied to the request that was sent, not to the press of the
  // button.
  PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_INSERT,
               building->i_badge != 0 ? SendBadgeReplace(itemId, building->i_slot, lockable)
                                      : SendBadgeInlay(itemId, building->i_slot, lockable));
}

// slotId is the tile's i_slot, not a building type. This one is for an empty slot; InsertBadge
// makes the choice between it and SendBadgeReplace.
SentRequest BuildingBadgeModule::SendBadgeInlay(int32_t itemId, int32_t slotId, Lockable lockable) {
  NLogger::LogChannel(ChanelName, " SendBadgeInlay the slot {0} is insert the badge item {1}", slotId,
                      itemId);
  return SendRequest(BuildingBadgeInlayParameter(itemId, slotId), lockable);
}

SentRequest BuildingBadgeModule::SendBadgeReplace(int32_t itemId, int32_t slotId, Lockable lockable) {
  NLogger::LogChannel(ChanelName, " SendBadgeReplace the slot {0} is insert the badge item {1}", slotId,
                      itemId);
  return SendRequest(BuildingBadgeReplaceParameter(itemId, slotId), lockable);
}

SentRequest BuildingBadgeModule::SendBadgeDisassemble(int32_t slotId, Lockable lockable) {
  NLogger::LogChannel(ChanelName, " SendBadgeDisassemble the slot {0}", slotId);
  return SendRequest(BuildingBadgeDisassembleParameter(slotId), lockable);
}

// levels is the number of levels to add and not the level to reach: going from 3 to 5 takes 2.
// userData travels with the request for whoever handles its answer.
SentRequest BuildingBadgeModule::SendBadgeUpgrade(int32_t itemId, int64_t levels, int64_t diamond,
                                                  Lockable lockable, std::any userData) {
  NLogger::LogChannel(ChanelName, " SendBadgeUpgrade the badge item {0} up delta level {1}", itemId, levels);
  return SendRequest(BuildingBadgeUpgradeParameter(itemId, levels, diamond), lockable, std::move(userData));
}

// The counterpart for a badge that a building wears. It is named by its slot, because an item id
// would not say which building is meant when several wear the same badge.
SentRequest BuildingBadgeModule::SendBadgeUpgradeByBuilding(int32_t slotId, int64_t levels, int64_t diamond,
                                                            Lockable lockable, std::any userData) {
  NLogger::LogChannel(ChanelName, " SendBadgeUpgradeByBuilding the slot item {0} up delta level {1}", slotId,
                      levels);
  return SendRequest(BuildingBadgeUpgradeByBuildingParameter(slotId, levels, diamond), lockable,
                     std::move(userData));
}

SentRequest BuildingBadgeModule::SendBadgeDecompose(const Amounts& items, Lockable lockable) {
  // All the chosen badges go into one request as JSON, so they are sent together and share one
  // answer.
  return SendRequest(BuildingBadgeDecomposeParameter(AmountsToJson(items)), lockable);
}

SentRequest BuildingBadgeModule::SendBadgeDecomposeOnBuilding(int32_t slotId, Lockable lockable) {
  // A slot holds a single badge, so its id is enough and no amount is sent.
  return SendRequest(BuildingBadgeDecomposeOnBuildingParameter(slotId), lockable);
}
