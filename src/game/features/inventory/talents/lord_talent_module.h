// LordTalentModule: the lord's talents. A group is one node of a talent tree, a talent one level of a group.
#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "framework/core/module_manager.h"

class UserTalentDatabaseCell;

class LordTalentModule : public BaseModule {
 public:
  void OnRegister() override;

  /// The highest talent of a group that is learned in the scheme in force; null when none is.
  std::shared_ptr<UserTalentDatabaseCell> GetDataBaseCell(int32_t groupId) const;
  int32_t GetTalenLevel(int32_t groupId) const;
  int32_t GetMaxLevel(int32_t groupId) const { return static_cast<int32_t>(LevelsOf(groupId).size()); }
  bool IsMaxLevel(int32_t groupId) const { return GetTalenLevel(groupId) == GetMaxLevel(groupId); }

 private:
  /// The group's talents, lowest first.
  static std::span<const int32_t> LevelsOf(int32_t groupId);
};
