// The benefits of players in battle, in the form of those of the city.
#pragma once

#include "data/db/benefit.h"

class UserBattleBenefitDatabase : public UserBenefitDatabase {
 public:
  static constexpr const char* NAME = "user_benefit_battle";
  const std::string& Name() const override;
};
