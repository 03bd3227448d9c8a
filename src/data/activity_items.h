// What rows of different tables have in common for the activity windows: tasks and reward steps.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/config/records.h"

/// A task that earns points.
class IActivityItemCell {
 public:
  virtual ~IActivityItemCell() = default;
  virtual int32_t GetInternalId() const = 0;
  virtual std::string GetLocName() const = 0;
  virtual std::string GetLocDesc() const = 0;
  virtual std::string GetImage() const = 0;
  virtual int32_t GetUnlockLevel() const = 0;
  virtual int32_t GetMaxScore() const = 0;
  virtual int32_t GetGotoIdNew() const = 0;
  virtual int32_t GetCurScore() const = 0;
};

/// A reward that a number of points opens.
class IActivityProgressItem {
 public:
  virtual ~IActivityProgressItem() = default;
  virtual int32_t GetScore() const = 0;
  virtual bool IsActivityClaimed() const = 0;
  virtual bool IsActivityCanClaim() const = 0;
  virtual std::string GetStateHint() const = 0;
  virtual const std::vector<Reward>& GetItemReward() const = 0;
  virtual const std::vector<Reward>& GetResourceReward() const = 0;
};
