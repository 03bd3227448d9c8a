// What the alliance's buildings on the kingdom map have in common: fortress, hospital and portal.
#pragma once

#include <cstdint>
#include <string>

#include "data/db/garrison.h"
#include "util/coordinate.h"

class AllianceBuildingsConfigCell;
class KingdomMapDatabaseCell;

enum class AllianceBuildingState : int32_t {
  building,
  complete,
  un_complete,
  broken,
  un_defend,
  defending,
  repairing,
  demolishing,
};

class IAllianceBuildingData {
 public:
  virtual ~IAllianceBuildingData() = default;
  virtual int64_t GetAllianceID() const = 0;
  virtual std::string GetLocName() const = 0;
  virtual Coordinate GetLocation() const = 0;
  virtual AllianceBuildingsConfigCell* GetAllianceBuilding() const = 0;
  virtual int64_t GetDurability() const = 0;
  virtual int64_t GetStartTime() const = 0;
  virtual int64_t GetEndTime() const = 0;
  virtual int64_t GetTroopTotalCount() const = 0;
  virtual AllianceBuildingState GetState() const = 0;
  virtual std::string GetStateDes() const = 0;
  virtual MarchesByUid GetAllMarches() const = 0;
  virtual bool CanDemolish() const = 0;
  /// Asks the server to take the building back.
  virtual void Demolish(int32_t mapX, int32_t mapY) = 0;
  /// Opens the choice of troops for a march to the building, which stands on that tile.
  virtual void SendTroops(const Coordinate& location, const KingdomMapDatabaseCell& mapCell) = 0;
  virtual void SetTempCapacity(int64_t capacity) = 0;
};
