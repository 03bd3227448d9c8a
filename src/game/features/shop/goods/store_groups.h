// IStoreGroup: the value of the player's that unlocks the goods of one shop, and the words for its locks.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class ShopLinkConfigCell;

class IStoreGroup {
 public:
  virtual ~IStoreGroup() = default;

  virtual std::string GetLockHintText(const ShopLinkConfigCell& link) const = 0;
  virtual int32_t GetLimitProperty() const = 0;
  virtual std::string GetLimitPropertyName() const = 0;
  virtual std::string GetLimitPropertyLevelText(int32_t level) const = 0;
};

namespace StoreGroupUtils {

// Null for a shop without rules of its own.
const IStoreGroup* GetStoreGroup(std::string_view shopGroup);
const IStoreGroup* GetStoreGroup(int32_t shopGroup);

}  // namespace StoreGroupUtils
