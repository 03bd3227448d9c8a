// FeatureOpenModule: which features of the game are open to the player, and what opens the others.
#pragma once

#include <cstdint>
#include <string>

#include "framework/core/module_manager.h"

class FunctionOpenConfigCell;

/// Switches of the login answer.
struct UserFeature {
  bool profanity_filter = false;
  bool alliance_ceremony = false;
};

class FeatureOpenModule : public BaseModule {
 public:
  /// The two features that the login answer switches.
  void SetInitFeatureState(const UserFeature& features) { userFeature = features; }
  bool IsInitFeature(const std::string& featureName) const;
  bool GetInitFeatureState(const std::string& featureName) const;

  bool IsFeatureOpen(const std::string& featureName) const;
  bool IsFeatureOpen(int32_t internalId) const;
  /// The progress that opens a feature.
  int32_t GetFeatureLevel(const std::string& featureName) const;
  /// The player's progress towards it.
  int32_t GetCurLevelForFeature(const std::string& featureName) const;
  FunctionOpenConfigCell* GetFunctionOpenConfigCell(const std::string& featureName) const;
  bool IsSecondBuildingQueueOpen() const;

  /// What a closed feature tells when it is tapped.
  std::string GetCommonTips(const std::string& featureName) const;
  void Toast(const std::string& featureName) const;

 private:
  UserFeature userFeature;
};
