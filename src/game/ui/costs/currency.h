// ICurrency: what a shop's prices are paid with.
#pragma once

#include <cstdint>
#include <string>

#include "base/managed.h"

class ICurrency : public Managed {
 public:
  virtual std::string GetIcon() const = 0;
  virtual int64_t GetValue() const = 0;
  /// The event that tells of changes.
  virtual std::string GetEventName() const = 0;
  virtual bool CanSupplements() const = 0;
  /// Lets the player get more.
  virtual void OnSupplement() = 0;
  /// Whether the balance also changes without that event.
  virtual bool IsContiuneChange() const { return false; }
  bool IsLack(int64_t required) const { return GetValue() < required; }
};
