// CityPVEData: how the enemy of each level of the city's expedition looks in that level's window.
#pragma once

#include "base/ordered_map.h"
#include "game/features/battle/effects/effect_data.h"

struct CityPVEDataEle {
  int32_t id = 0;      // chapter * 10000 + level
  std::string prefab;  // the Id of a row of unit_stats, or else of beast_rank
  // Tints of the material colours "_cloth", "_skin", "_metal", "dummy_0" and "dummy_1".
  ColorData cloth;
  ColorData body;
  ColorData metal;
  ColorData dummy0;
  ColorData dummy1;
  float scale = 0;
  engine::Vector3 offset{0};
  OrderedMap<std::string, std::string> effect;

  void ReadJson(const Json& token);
};

class CityPVEData : public RowTable<CityPVEData, CityPVEDataEle, &CityPVEDataEle::id> {
 public:
  CityPVEData() : RowTable("TextAsset/_Static/Battle/citypve", TableLoading::UntilItHasRows) {}

 private:
  void ReportDuplicate(const int32_t& id) const override {
    NLogger::Error("city pve data add same key {0}", id);
  }
};
