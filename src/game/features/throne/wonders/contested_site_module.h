// ContestedSiteModule: root of the modules of the throne and its towers. It does what the buttons over their
// tiles ask for, and answers the window about their garrisons.
#pragma once

#include "framework/core/module_manager.h"
#include "game/features/kingdom/tiles/peace_shield_handler.h"
#include "game/features/map_actions/garrison/building_details.h"
#include "game/features/throne/wonders/contested_site.h"

class ContestedSiteModule : public BaseModule,
                            public IMapTileAssetPeaceShieldHandler,
                            public IKingdomBuildingDetailsDelegate {
 public:
  using Tile = std::shared_ptr<KingdomMapDatabaseCell>;

  /// Null for a tile whose row has not come.
  virtual std::shared_ptr<ContestedSite> SiteOn(const KingdomMapDatabaseCell& tile) const = 0;
  /// Asks how many troops a site takes; "kingdom_building_info_updated" follows.
  void GetInfo(const KingdomMapDatabaseCell& tile);
  /// The holder's name with his alliance; empty for an unknown one.
  std::string GetOccupyOwnerDisplayText(const ContestedSite* site) const;

  // ---- The buttons over a tile. One without a row does nothing ----
  void OnAttackMonster(const Tile& tile);
  void OnRallyMonster(const Tile& tile);
  void OnRally(const Tile& tile);
  void OnOccupy(const Tile& tile) { OnAttack(tile); }
  void OnAttack(const Tile& tile);
  void OnScout(const Tile& tile);
  /// `callback` runs when the choice of troops has opened.
  void OnReinforce(const Tile& tile, const Delegate<void()>& callback);
  void OnShowInfo(const Tile& tile);
  void OnShowState(const Tile& tile);
  void OnShowActivityInfo(const Tile& tile);
  void OnRecall(const Tile& tile);

  // ---- The window about the garrison ----
  void LoadInfo(const KingdomMapDatabaseCell& tile) override { GetInfo(tile); }
  int64_t GetCurrentTroopNumber(const KingdomMapDatabaseCell& tile) override;
  int64_t GetMaxTroopNumber(const KingdomMapDatabaseCell& tile) override;
  ContestedSite::Slots GetTroops(const KingdomMapDatabaseCell& tile) override;
  bool CanRemoveBuilding() override { return false; }
  void OnRecall(TroopSlotData& data, Delegate<void()> callback) override;
  void OnRepatriate(TroopSlotData& data, Delegate<void()> callback) override;
  void OnJoin(const KingdomMapDatabaseCell& tile, Delegate<void()> callback) override;
  std::string GetDisplayTitle(const KingdomMapDatabaseCell& tile) override;
  bool IsHeldByAllies(const KingdomMapDatabaseCell& tile) const override;

  // ---- The shield on the map ----
  bool CanShow(const MapTile& tile) const override;
};
