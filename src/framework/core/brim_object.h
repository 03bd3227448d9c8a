// BrimObject: root of the framework's plain objects.
#pragma once

#include "base/managed.h"

namespace Brimwork {

class IObject {
 public:
  virtual ~IObject() = default;
  /// Drops references, listeners and registrations, so that the object can be discarded. Its owner calls
  /// this.
  virtual void Release() = 0;
};

class BrimObject : public virtual IObject, public Managed {
 public:
  void Release() override {}
};

}  // namespace Brimwork

// The whole client speaks the framework's names.
using namespace Brimwork;
