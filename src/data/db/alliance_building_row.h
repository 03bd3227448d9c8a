// What the rows of fortress, hospital and portal answer alike, from the columns that all three have.
#pragma once

#include <cstdint>
#include <string>

#include "data/alliance_building_data.h"

/// `Row` is the row class that derives from this one.
template <class Row>
class AllianceBuildingRow : public IAllianceBuildingData {
 public:
  AllianceBuildingsConfigCell* AllianceBuilding() const { return GetAllianceBuilding(); }
  Coordinate Location() const { return GetLocation(); }

  // The garrison.
  bool ContainsTroop(int64_t uid) const { return GetAllMarches().contains(uid); }
  int64_t GetMarchId(int64_t uid) const { return GetAllMarches().Get(uid); }
  int64_t TroopTotalCount() const { return GetTroopTotalCount(); }

  int64_t GetAllianceID() const final { return Self().alliance_id; }
  std::string GetLocName() const final;
  Coordinate GetLocation() const final;
  AllianceBuildingsConfigCell* GetAllianceBuilding() const final;
  int64_t GetDurability() const final { return Self().durability; }
  int64_t GetStartTime() const final { return Self().timer_start; }
  int64_t GetEndTime() const final { return Self().timer_end; }
  int64_t GetTroopTotalCount() const final { return CountGarrisonTroops(GetAllMarches()); }
  void SendTroops(const Coordinate& location, const KingdomMapDatabaseCell& mapCell) final;

  // The portal has states of its own, and only the fortress has a capacity.
  AllianceBuildingState GetState() const override;
  std::string GetStateDes() const override;
  bool CanDemolish() const override { return true; }
  void SetTempCapacity(int64_t) override {}

 private:
  const Row& Self() const { return static_cast<const Row&>(*this); }
};
