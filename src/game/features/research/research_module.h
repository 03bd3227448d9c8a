// ResearchModule: the research tree: what is learned, what runs, what comes next.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/module_manager.h"

class IJob;

class ResearchModule : public BaseModule {
 public:
  /// The player's running research, or null.
  std::shared_ptr<IJob> GetJob() const;
  /// The highest learned research of a group; 0 when none is.
  int32_t GetCurrentResearchId(int32_t i_group) const;
  int32_t GroupCurrentLevel(int32_t groupId) const;
  bool IsLearn(int32_t i_research) const;
};
