// KingdomBuildingDetailsUIMediator: the troops that hold a building of the kingdom. It knows nothing about
// the building itself: the module that opens it tells all that it shows, and does what the buttons ask for.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/ui/kit/window_parameter.h"
#include "game/features/map_actions/garrison/troop_slot_data.h"

class KingdomMapDatabaseCell;

/// `tile` is the row of what stands there.
struct IKingdomBuildingDetailsDelegate {
  virtual ~IKingdomBuildingDetailsDelegate() = default;
  /// When the garrison is known, the event KINGDOM_BUILDING_INFO_UPDATED tells the window.
  virtual void LoadInfo(const KingdomMapDatabaseCell& tile) = 0;
  virtual int64_t GetCurrentTroopNumber(const KingdomMapDatabaseCell& tile) = 0;
  virtual int64_t GetMaxTroopNumber(const KingdomMapDatabaseCell& tile) = 0;
  virtual std::vector<std::shared_ptr<TroopSlotData>> GetTroops(const KingdomMapDatabaseCell& tile) = 0;
  /// Whether the buttons at the foot are shown.
  virtual bool CanRemoveBuilding() = 0;
  // The callback runs when it is done.
  virtual void OnRecall(TroopSlotData& data, Delegate<void()> callback) = 0;
  virtual void OnRepatriate(TroopSlotData& data, Delegate<void()> callback) = 0;
  virtual void OnJoin(const KingdomMapDatabaseCell& tile, Delegate<void()> callback) = 0;
  virtual std::string GetDisplayTitle(const KingdomMapDatabaseCell& tile) = 0;
  /// The window closes once the player's alliance has lost the building.
  virtual bool IsHeldByAllies(const KingdomMapDatabaseCell& tile) const = 0;
};

struct KingdomBuildingDetailsParameter {
  std::shared_ptr<KingdomMapDatabaseCell> tile;
  IKingdomBuildingDetailsDelegate* Delegate = nullptr;  // a module
};
DECLARE_WINDOW(KingdomBuildingDetailsUIMediator, KingdomBuildingDetailsParameter);
