// BaseComponent: a part of a window that is fed with data.
#pragma once

#include "base/delegate.h"
#include "framework/ui/attribute_helper.h"
#include "framework/ui/data_object.h"

namespace Brimwork {

struct IComponent {
  virtual ~IComponent() = default;
  virtual void FeedData(const DataObject& data) = 0;
};

class BaseComponent : public AttributeHelper, public IComponent {
 public:
  /// For owners that mark which parts are in use.
  bool IsActive = false;

  /// Binds the part if it has never been active, then shows the data.
  void FeedData(const DataObject& data) override;
  virtual void OnFeedData(const DataObject& /*data*/) {}
};

}  // namespace Brimwork
