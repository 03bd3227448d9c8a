// Forging beast equipment, and the grid of its materials.
#include "data/config/beast_equipment.h"

#include "base/parse_number.h"
#include "data/config/lookups.h"
#include "data/db/package.h"

// Checks the package for the items that forging needs, and translates between a material's id and
// its place in a grid of level and type. GetBeastMaterialId goes from the place to the id and
// GetBeastMaterialInfo goes back, both using 0 for what is not found.
bool BeastEquipmentConfigCell::CanForge() const {
  return DBRefer::PackageDatabase().HasItems(ComposeReq);
}

BeastEquipmentConfigCell* BeastEquipmentConfig::FindByItemInternalId(int32_t itemInternalId) const {
  return First([=](const BeastEquipmentConfigCell& row) { return row.ItemId == itemInternalId; });
}

int32_t BeastMaterialTypeLevelConfig::GetBeastMaterialId(int32_t level, int32_t type) const {
  const auto* material = First(
      [=](const BeastMaterialTypeLevelConfigCell& row) { return row.Level == level && row.Type == type; });
  // The id is kept as text in the row, so it is parsed for callers that work with numbers.
  return material ? ParseInt(material->Id) : 0;
}

void BeastMaterialTypeLevelConfig::GetBeastMaterialInfo(const std::string& id, int32_t& level,
                                                        int32_t& type) const {
  const auto* material = FindLoaded(id);
  // Both outputs are written even for an unknown id, so a caller's earlier values do not survive
  // the call.
  level = material ? material->Level : 0;
  type = material ? material->Type : 0;
}

void BeastMaterialTypeLevelConfig::GetBeastMaterialInfo(int32_t id, int32_t& level, int32_t& type) const {
  GetBeastMaterialInfo(std::to_string(id), level, type);
}

int32_t BeastMaterialTypeLevelConfig::MaxBeastMaterialLevel() const {
  return Largest(Rows(), &Row::Level);
}

int32_t BeastMaterialTypeLevelConfig::MaxBeastMaterialType() const {
  return Largest(Rows(), &Row::Type);
}
