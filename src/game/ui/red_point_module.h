// RedPointModule: the counts behind the badges that no feature computes itself.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "framework/core/module_manager.h"
#include "game/ui/red_point_data.h"

class RedPointModule : public BaseModule {
 public:
  int32_t GetRedPointCount(const std::string& id) const;
  /// The player has looked at what the badge announced.
  void ClearRedPoint(const std::string& id) const;
  /// `changeHappenTime`: server seconds.
  void UpdateRedPoint(const std::string& id, uint64_t changeHappenTime) const;

  void OnRegister() override;
  void OnRemove() override;

 private:
  RedPointData* Find(const std::string& id) const;
  RedPointData& Add(std::unique_ptr<RedPointData> node);

  std::map<std::string, std::unique_ptr<RedPointData>> _nodes;
};
