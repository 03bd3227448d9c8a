// What the service layer asks of whoever locks the screen while a request is under way.
#pragma once

#include <optional>
#include <vector>

#include "base/ref.h"

namespace engine {
class RectTransform;
}

namespace Brimwork {

/// The rectangles that a request locks. No list at all means the whole screen; an empty one locks nothing.
using Lockables = std::optional<std::vector<Ref<engine::RectTransform>>>;

class IServiceUILocker {
 public:
  virtual ~IServiceUILocker() = default;
  virtual void Lock(const Lockables& allLockable) = 0;
  virtual void Unlock(const Lockables& allLockable) = 0;
};

class IServiceSceneLocker {
 public:
  virtual ~IServiceSceneLocker() = default;
};

}  // namespace Brimwork
