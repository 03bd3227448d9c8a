// BuildingBadgeModule: badges that buildings wear. It keeps nothing: every answer is read from the rows.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/base/amounts.h"

class BuildingBadgeMainConfigCell;
class CityTileDatabaseCell;
class PackageDatabaseCell;

/// The kinds of badges. A kind's number is the Priority of its row of BuildingBadgeTypeConfig.
enum class BuildingBadgeType { TYPE_ALL = 0, TYPE_1 = 1, TYPE_2 = 2, TYPE_3 = 3, TYPE_4 = 4, TYPE_5 = 5 };

/// The place for a badge in a building.
enum class BadgeInfoCellState {
  No_Building = 0,
  No_Inserted = 1,
  Inserted = 2,
  No_Avaliable = 3,  // buildings of this type wear none
  Under_Construct = 4
};

class BuildingBadgeModule : public BaseModule {
 public:
  using Tile = std::shared_ptr<CityTileDatabaseCell>;
  using BagRows = std::vector<std::shared_ptr<PackageDatabaseCell>>;
  struct WornBadge {
    Tile building;
    const BuildingBadgeMainConfigCell* badge = nullptr;
  };
  static constexpr const char* ChanelName = "BuildingBadgeModule";  // of the log

  /// All answers are made up, for windows that are looked at without a player. Their templates switch it on.
  bool isDebug = false;

  int64_t GetBadgeExpAmount() const;
  int64_t GetItemQuantityFormPackage(int32_t itemId) const;

  // Buildings.
  Tile TileOf(int32_t buildingType) const;
  int32_t GetBuildingLevel(int32_t buildingType) const;
  BadgeInfoCellState GetBadgeInfoCellState(int32_t badgeType, int32_t buildingType) const;
  /// Null while the building wears none.
  const BuildingBadgeMainConfigCell* GetInsertedBadge(int32_t buildingType) const;
  /// In the order of the table of building types.
  std::vector<WornBadge> GetInsertedBuildingLevelBadgeMap() const;
  int32_t GetItemIdByCityTileSlotId(int32_t slotId) const;

  // Badges, as rows of the bag. Those in buildings are made up for the answer and name their building.
  static constexpr int32_t AnyBuilding = -1;
  BagRows GetBuildingBadgeListInUsed(BuildingBadgeType type, int32_t buildingType = AnyBuilding) const;
  BagRows GetBuildingBadgeListFromPackage(BuildingBadgeType type) const;
  /// The two together: the badges in buildings first or last, each part by the items' Priority.
  BagRows AllBadges(BuildingBadgeType type, bool areWornFirst) const;

  // The kinds as the tables number them.
  BuildingBadgeType GetBadgeTypeEnumByBadgeTypeInternal(int32_t badgeType) const;
  int32_t GetBadgeTypeInternalIdByTypeEnum(BuildingBadgeType type) const;

  std::vector<BuildingBadgeMainConfigCell*> GetBuildingBadgeDrawing(BuildingBadgeType type) const;
  /// Whether the player has activated the badge's drawing.
  bool IsBadgeDrawingUnlock(const BuildingBadgeMainConfigCell& badge) const;

  // Red points.
  /// Whether the bag holds a badge that is worth more than the one in the slot. A building that doesn't stand
  /// yet has no slot.
  bool GetRedDotStateByPrice(BadgeInfoCellState state, int32_t badgeId, int32_t badgeType) const;
  /// Whether something can be done about the slot: fill it, or raise its badge.
  bool GetRedDotState(BadgeInfoCellState state, int32_t badgeId, int32_t badgeType) const;
  bool GetYellowDotState(BadgeInfoCellState state, int32_t badgeId) const;
  bool IsHasBadgeCanInsert() const;
  bool IsHasBadgeCanInsertOrUpdate() const;

  void OnGoToGetMore() const;
  void OpenBuildingBadgeUI() const;

  // Commands. `diamond` pays for what the player lacks.
  /// The drawing comes back as the user data.
  SentRequest SendBadgeActivate(int32_t drawingInternalId, int64_t diamond, Lockable lockable);
  /// The badge comes back as the user data. The news of it can put it into a building of that type.
  SentRequest SendBadgeCompose(int32_t badgeInternalId, int64_t diamond, int32_t buildingType,
                               Lockable lockable);
  /// Into the building of that type, in place of the badge that is there. Says so if there is no building.
  void InsertBadge(int32_t itemId, int32_t buildingType, Lockable lockable);
  SentRequest SendBadgeInlay(int32_t itemId, int32_t slotId, Lockable lockable);
  SentRequest SendBadgeReplace(int32_t itemId, int32_t slotId, Lockable lockable);
  SentRequest SendBadgeDisassemble(int32_t slotId, Lockable lockable);
  SentRequest SendBadgeUpgrade(int32_t itemId, int64_t levels, int64_t diamond, Lockable lockable,
                               std::any userData = {});
  SentRequest SendBadgeUpgradeByBuilding(int32_t slotId, int64_t levels, int64_t diamond, Lockable lockable,
                                         std::any userData = {});
  SentRequest SendBadgeDecompose(const Amounts& items, Lockable lockable);
  SentRequest SendBadgeDecomposeOnBuilding(int32_t slotId, Lockable lockable);

  void OnRegister() override;

 private:
  void OnResponseCallback();
};
