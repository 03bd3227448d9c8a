// WorldModule: the kingdoms of the world as the server has described them.
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "engine/math/vector.h"
#include "framework/core/module_manager.h"
#include "util/coordinate.h"

class Json;
class WonderDatabaseCell;
namespace Brimwork {
class BaseServiceResponse;
}

class ActiveKingdom {
 public:
  int32_t k = 0;  // the kingdom
  int32_t hot = 0;
  std::string name;
  int64_t king_uid = 0;
  int64_t king_alliance_id = 0;
  int32_t flag = 0;
  int32_t portrait = 0;
  int32_t pl_tag = 0;
  std::string pl_tag_local_key;

  /// Its zone in the world.
  int32_t KingdomX() const;
  int32_t KingdomY() const;
  /// The origin of its slice of the mini map.
  engine::Vector2 pixelOrigin() const;

  void ReadJson(const Json& token);
  void UpdateData(const WonderDatabaseCell& cell);
};

class WorldModule : public BaseModule {
 public:
  int64_t MaxKid = 0;  // the newest kingdom

  void LoadAllMapData();
  /// `userObj` comes back with the event that tells the answer.
  void LoadMapData(const std::vector<int64_t>& worldIds, std::any userObj);

  std::shared_ptr<ActiveKingdom> FindKingdomByID(int64_t worldID) const;
  std::shared_ptr<ActiveKingdom> FindKingdomByLocation(int32_t kingdomX, int32_t kingdomY) const;
  int64_t GetWorldIdByLocation(int32_t kingdomX, int32_t kingdomY) const;
  WorldCoordinate GetCoordinateByWorldId(int64_t worldId) const;
  bool IsKingdomActive(int64_t worldID) const { return worldID >= 0 && worldID <= MaxKid; }
  std::vector<std::shared_ptr<ActiveKingdom>> GetAllActiveKingdoms() const;

  std::string GetZoneName(int64_t kid) const;
  /// "Chief: [tag] name".
  std::string GetMapDiaplayKingName(int64_t kid) const;
  /// A sprite; empty without a flag.
  std::string GetZoneFlag(int64_t kid) const;

  void OnRegister() override;

 private:
  void OnGetWorldMapCallback(bool ret, const BaseServiceResponse& response);
  void OnWonderDatabaseChanged(const std::shared_ptr<WonderDatabaseCell>& cell);

  OrderedMap<int64_t, std::shared_ptr<ActiveKingdom>> _activeKingdoms;
};
