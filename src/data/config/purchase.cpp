// Limits and groups of purchase packages.
#include "data/config/purchase.h"

#include "util/localization/i18n.h"

namespace {

// Words the purchase limit of a gold package and searches the package groups, by level or by id.
constexpr int32_t LevelPackage = 3;  // a value of IapPackageGroupConfigCell::Type

}  // namespace

// Type 1 is once only and 2 once daily; other types give an empty text.
std::string IapGoldPackageConfigCell::LocLimit() const {
  return Type == 1 ? Utils::I18N("id_once_only") : Type == 2 ? Utils::I18N("id_once_daily") : "";
}

bool IapPackageGroupConfig::HasLevelPackage(int32_t level) const {
  return First([level](const IapPackageGroupConfigCell& row) {
    return row.Type == LevelPackage && row.ValidateValue_0 == level;
  });
}

IapPackageGroupConfigCell* IapPackageGroupConfig::GetIapPackageForBuy(int32_t internalId) const {
  return FindLoaded(internalId);
}
