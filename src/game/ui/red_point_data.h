// RedPointData: a place where something new may wait. It knows its count and tells of changes.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

class RedPointData {
 public:
  virtual ~RedPointData() = default;
  virtual std::string GetId() const = 0;
  virtual int32_t GetPointNum() const = 0;

  void SetParent(RedPointData* node) { parent = node; }
  void AddChild(RedPointData* node);
  void ClearChildren() { children.clear(); }

  /// Keys of the player's own preferences: when the player last looked, and when something last changed
  /// (seconds).
  std::string LastClearTimeKey() const { return "Clear_" + GetId(); }
  std::string LastUpdateTimeKey() const { return "Update_" + GetId(); }

  /// The player has looked at it.
  void ClearPoint();
  /// Something changed at that time: what was cleared before counts again, here and above.
  void UpdatePoint(uint64_t changeHappenTime);
  /// Tells the badges of this node and of all above it.
  void OnRedPointChanged() const;

 protected:
  RedPointData* parent = nullptr;
  std::vector<RedPointData*> children;
};
