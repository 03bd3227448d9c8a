// Small records that many tables hold: rewards, possible rewards and benefits.
#pragma once

#include <cstdint>
#include <string>

/// A number of one item or resource; the block of the id tells which.
struct Reward {
  int32_t i_id = 0;
  int32_t num = 0;
};

/// A reward in a list on the screen.
struct RewardEx : Reward {
  std::string customNum;  // shown in place of `num` unless empty
  bool isResource = false;

  RewardEx() = default;
  RewardEx(const Reward& reward, bool isResource) : Reward(reward), isResource(isResource) {}
};

/// One of the rewards that a chest or a victory may bring.
struct RandomReward {
  int32_t i_id = 0;
  int32_t max_num = 0;
  double probability = 0;

  /// "x 5" when it is certain, otherwise "x???".
  std::string CountStr() const;
};

/// A value of one of the game's modifiers: a fraction for percent benefits, otherwise an amount.
struct Benefit {
  int32_t benefit_id = 0;
  double benefit_value = 0;

  double BenefitValue() const { return benefit_value; }
  /// The magnitude without sign and colour.
  std::string BenefitValueString() const;
  /// With its sign, without colour.
  std::string BenefitValueStringNoColor() const;
  std::string LocName() const;
  std::string LocFullDesc() const;
};
