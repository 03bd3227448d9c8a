// IManager: what the game facade starts, resets and releases.
#pragma once

#include <memory>

#include "framework/core/brim_object.h"

namespace Brimwork {

class IManager : public virtual IObject {
 public:
  /// Gets the manager's own configuration object, empty when it takes none.
  virtual void Initialize(const std::shared_ptr<BrimObject>& config) = 0;
  virtual void Reset() = 0;
};

/// Marks the managers that free memory when the device runs low.
class ILowMemoryHandler {
 public:
  virtual ~ILowMemoryHandler() = default;
};

}  // namespace Brimwork
