// KingdomMapModule: tells the map what has changed in its database, and finds places on it through the
// server.
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class KingdomMapDatabaseCell;
namespace Brimwork {
class BaseServiceResponse;
}

class KingdomMapModule : public BaseModule {
 public:
  void OnRegister() override;

  /// The view goes to a monster of the highest level that the player can beat.
  void FindNearMonsterByMaxLevel();
  /// Looks for a free place for the player's city. With "allianceteleport" as `userData` the player may place
  /// it there.
  void FindMapSlot4Teleport(int64_t targetKid, const std::string& type, const Lockable& lockable,
                            std::any userData);

 private:
  using Rows = std::vector<std::shared_ptr<KingdomMapDatabaseCell>>;
  void SetKingdomMap(const Rows& rows);
  void DeleteKingdomMap(const Rows& rows);
  void OnMapFindNearbyMaxLevelMonsterCallback(const BaseServiceResponse& response);
  void OnFindMapSlot4TeleportCallback(const BaseServiceResponse& response);
};
