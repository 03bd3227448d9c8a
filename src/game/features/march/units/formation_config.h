// How large the figures of a formation are, and how far from the target each class of them fights.
#pragma once

#include <string>

#include "base/json.h"
#include "base/ordered_map.h"
#include "framework/core/singleton.h"

struct MarchFormationConfig {
  struct FormationParameter {
    float Scale = 1;
    float SizeX = 0;  // across the row
    float SizeY = 0;  // along the march
  };
  using Parameters = OrderedMap<std::string, FormationParameter>;

  Parameters AllUnitParameter;   // by class of troops
  Parameters AllBeastParameter;  // by beast
  float UNIT_OFFSET = 5;
  float UNIT_SCALE = 1.5F;
  float BEAST_OFFSET = 12;
  float BEAST_SCALE = 0.5F;

  /// Loaded at the first use that finds its file; null until then.
  static const MarchFormationConfig* Shared();

  // Null for an unknown id.
  const FormationParameter* GetUnitParameter(const std::string& unitType) const;
  const FormationParameter* GetBeastParameter(const std::string& unitType) const;

  void ReadJson(const Json& token);
  Json ToJson() const;
  /// For whoever tunes the sizes: writes "march_formation.json" into the working folder.
  void ExportJson() const;
};

/// The band in which a class of troops or a beast stands round the target.
struct FormationData {
  std::string id;
  int32_t priority = 0;  // the smallest is nearest
  float distance = 0;    // the gap before the band
  float radius = 0;      // its depth

  void ReadJson(const Json& token);
};

class BattleFormationData : public Brimwork::Singleton<BattleFormationData> {
 public:
  const std::vector<FormationData>& GetAllData();
  /// Null for an unknown id.
  const FormationData* GetData(std::string_view key);

 private:
  std::vector<FormationData> _allData;
};
