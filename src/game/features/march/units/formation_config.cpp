/*
 * Loads two tables from the assets at their first use and keeps them: the sizes of the figures,
 * and the bands in which classes fight. Lookups hand out pointers into the kept tables, so callers
 * must not free them. Reading and writing the sizes walk the same lists of member pointers, which
 * keeps both directions in step.
 */
#include "game/features/march/units/formation_config.h"

#include <algorithm>
#include <optional>

#include "engine/system/files.h"
#include "framework/assets/asset_manager.h"
#include "framework/core/data_utils.h"

namespace {

using Config = MarchFormationConfig;

// Each pair ties a JSON key to its member. A new map or setting needs an entry here, or it is
// neither read nor written.
constexpr std::pair<const char*, Config::Parameters Config::*> ParameterMaps[] = {
    {"AllUnitParameter", &Config::AllUnitParameter}, {"AllBeastParameter", &Config::AllBeastParameter}};
constexpr std::pair<const char*, float Config::*> PlainSettings[] = {{"UNIT_OFFSET", &Config::UNIT_OFFSET},
                                                                     {"UNIT_SCALE", &Config::UNIT_SCALE},
                                                                     {"BEAST_OFFSET", &Config::BEAST_OFFSET},
                                                                     {"BEAST_SCALE", &Config::BEAST_SCALE}};

float FloatOf(const Json& number, float otherwise = 0) {
  return static_cast<float>(number.AsDouble(otherwise));
}

}  // namespace

const MarchFormationConfig* MarchFormationConfig::Shared() {
  static std::optional<MarchFormationConfig> loaded;
  if (!loaded) {
    const std::string text =
        Brimwork::AssetManager::Instance().LoadText("Prefab/March/_Static/march_formation_config");
    if (text.empty()) {
      // Nothing is kept in this case, so the next call tries to load again. Callers have to cope
      // with null until then.
      return nullptr;
    }
    loaded = Brimwork::DataUtils::FromJson<MarchFormationConfig>(text);
  }
  return &*loaded;
}

const Config::FormationParameter* MarchFormationConfig::GetUnitParameter(const std::string& unitType) const {
  return AllUnitParameter.Find(unitType);
}

const Config::FormationParameter* MarchFormationConfig::GetBeastParameter(const std::string& unitType) const {
  return AllBeastParameter.Find(unitType);
}

void MarchFormationConfig::ReadJson(const Json& token) {
  for (const auto& [name, map] : ParameterMaps) {
    for (const Json::Member& entry : token[name].Members()) {
      // An entry has to name its Scale: the fallback here is 0, not the 1 of a fresh
      // FormationParameter.
      const Json& size = entry.value;
      (this->*map)[std::string(entry.Key())] = {FloatOf(size["Scale"]), FloatOf(size["SizeX"]),
                                                FloatOf(size["SizeY"])};
    }
  }
  for (const auto& [name, setting] : PlainSettings) {
    // The present value is the fallback, so a file without BEAST_OFFSET leaves it at 12.
    this->*setting = FloatOf(token[name], this->*setting);
  }
}

Json MarchFormationConfig::ToJson() const {
  Json json = Json::Object();
  for (const auto& [name, map] : ParameterMaps) {
    Json sizes = Json::Object();
    for (const auto& [id, size] : this->*map) {
      sizes.Set(id, Json::Object({{"Scale", size.Scale}, {"SizeX", size.SizeX}, {"SizeY", size.SizeY}}));
    }
    json.Set(name, std::move(sizes));
  }
  for (const auto& [name, setting] : PlainSettings) {
    json.Set(name, this->*setting);
  }
  return json;
}

void MarchFormationConfig::ExportJson() const {
  engine::ReplaceFile("march_formation.json", ToJson().Write());
}

void FormationData::ReadJson(const Json& token) {
  *this = {token["id"].AsText(), token["priority"].AsInt(), FloatOf(token["distance"]),
           FloatOf(token["radius"])};
}

const std::vector<FormationData>& BattleFormationData::GetAllData() {
  // Being empty stands for not loaded yet. Once filled, the vector isn't changed again, which
  // keeps the pointers from GetData valid.
  if (_allData.empty()) {
    _allData = Brimwork::DataUtils::FromJson<std::vector<FormationData>>(
        Brimwork::AssetManager::Instance().LoadText("TextAsset/_Static/Battle/BattleFormation"));
  }
  return _allData;
}

const FormationData* BattleFormationData::GetData(std::string_view key) {
  // GetAllData fills `_allData` before the search, so comparing with its end below is sound. If an
  // id occurs twice, the first entry wins.
  const auto found = std::ranges::find(GetAllData(), key, &FormationData::id);
  return found == _allData.end() ? nullptr : &*found;
}
