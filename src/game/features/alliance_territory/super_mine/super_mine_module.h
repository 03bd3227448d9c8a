// SuperMineModule: the super mines that the client knows, and what the player may do with one.
//
// Tiles are given by their rows. Nothing happens for a tile without a known mine.
#pragma once

#include <map>
#include <memory>
#include <string>

#include "framework/core/module_manager.h"
#include "game/features/alliance_territory/super_mine/super_mine_data.h"
#include "util/coordinate.h"

class BlockTileConfigCell;
struct MapMarchParam;

class SuperMineModule : public BaseModule {
 public:
  using Self = SuperMineModule;
  using Mine = std::shared_ptr<SuperMineData>;
  using Mines = std::map<std::pair<int32_t, int32_t>, Mine>;  // by place
  using Tile = std::shared_ptr<KingdomMapDatabaseCell>;

  void OnRegister() override;

  // ---- Mines; null for one that the client doesn't know ----
  Mine GetMineData(const KingdomMapDatabaseCell& tile);
  Mine GetMineData(int64_t kid, int32_t x, int32_t y);
  /// Null when the client has never known a mine of that kingdom.
  const Mines* GetKingdomMines(int64_t kid) const;
  /// Takes in every row that is there, of whichever kingdom.
  void OnGetAllSuperMine(int64_t kid);
  std::string GetDisplayFullName(const KingdomMapDatabaseCell& tile);

  /// How many members may take part in a rally against a mine.
  int32_t maxRallyMember() const;
  /// What all super mines look like.
  const BlockTileConfigCell* tileConfig() const;
  /// An alliance holds only one mine.
  bool IsAllianceOccupyMine() const;
  bool CanRally() const;

  // ---- Countdowns ----
  std::string GetGatherRemainTimeDisplayText(const SuperMineData& mine) const;
  std::string GetAbandonRemainTimeDisplayText(const SuperMineData& mine) const;
  /// The same while an alliance holds the mine: that clock stands still then.
  std::string GetAbandonPuaseTimeDisplayText(const SuperMineData& mine) const;
  std::string GetGatherMarchRemainTimeDisplayText(const SuperMineData& mine) const;

  // ---- From the map. Guards and reinforcements wait for the server's figures ----
  void TryOccupy(const Tile& tile) { TryRally(tile, true); }
  void TryRally(const Tile& tile, bool isAgainstMonsters = false);
  void TryAttack(const Tile& tile);
  void TryScout(const Tile& tile);
  void TryGuard(const Tile& tile);
  void TryGather(const Tile& tile);
  void TryReinforce(const Tile& tile);
  void TryReinforce(int64_t kid, int32_t x, int32_t y);
  void TryRecall(const Tile& tile);
  void ShowInfo(const Tile& tile);

  // ---- From the mine's window. The callback runs once the player may choose his troops ----
  void TryGuard(const SuperMineData& mine, const Delegate<void()>& callback);
  void TryGather(const SuperMineData& mine, const Delegate<void()>& callback);
  void TryReinforce(const SuperMineData& mine, const Delegate<void()>& callback);
  void TryReinforceWithCheck(const SuperMineData& mine);
  /// Joins a free place of that status.
  void TryJoin(const SuperMineData& mine, SuperMineTroopSlotStatus status, const Delegate<void()>& callback);
  /// The callback runs when the troops have turned home.
  void TryRecall(const SuperMineData& mine, Delegate<void()> callback);
  /// Sends a member's guards home. The callback runs once the player was asked.
  void TryRepatriate(const SuperMineData& mine, const SuperMineSlotData& slot,
                     const Delegate<void()>& callback);

 private:
  Mine AddCell(const std::shared_ptr<SuperMineDatabaseCell>& row);
  void OnAdded(const std::shared_ptr<SuperMineDatabaseCell>& row);
  void OnModified(const std::shared_ptr<SuperMineDatabaseCell>& row);
  void OnDeleted(const std::shared_ptr<SuperMineDatabaseCell>& row);
  void OnMarchesChanged(const std::vector<std::shared_ptr<MarchDatabaseCell>>& marches);
  static void OpenMarchPanel(std::shared_ptr<MapMarchParam> march, const char* speedRate,
                             const Delegate<void()>& callback);

  std::map<int64_t, Mines> _kingdomMines;
};
