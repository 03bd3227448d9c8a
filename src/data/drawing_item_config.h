// One level of an item that is made from a drawing, for the view that badges and beast potentials share.
#pragma once

#include <cstdint>
#include <vector>

#include "base/ordered_map.h"
#include "data/config/records.h"

class IDrawingItemConfig {
 public:
  virtual ~IDrawingItemConfig() = default;
  virtual int32_t GetInternalId() const = 0;
  virtual int32_t GetDrawingItemInternalId() const = 0;
  virtual int32_t GetItemInternalId() const = 0;
  virtual int32_t GetLevel() const = 0;
  virtual const std::vector<Benefit>& GetBenefits() const = 0;
  /// What forging one costs, by the id of a resource or an item.
  virtual OrderedMap<int32_t, int64_t> GetResourceConsumeProduct() const = 0;
  /// The level that unlocks each benefit; null when the feature has no such locks.
  virtual const std::vector<int32_t>* GetLcokLevel() const = 0;
  virtual bool IsLocked() const = 0;
  virtual bool HasNextLevel() const = 0;
  virtual int64_t GetExpToNextLevel() const = 0;
  virtual bool HasExpToNextLevel() const = 0;
  virtual int64_t GetDecomposeExp() const = 0;
  virtual const IDrawingItemConfig* GetNextDrawingItemConfig() const = 0;
};
