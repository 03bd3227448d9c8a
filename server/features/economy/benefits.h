// Benefits: what buildings, research and the like add to a player's values, and the formulas that use them.
#pragma once

#include <string_view>
#include <vector>

#include "server/record/benefit.h"
#include "server/rules/call.h"

namespace server {

/// Replaces all that one source, such as "research", gives the player. Entries of one benefit add up.
void SetBenefits(Call& call, const std::string& source, const std::vector<Benefit>& benefits);

/// What an OnBenefit reads for the player gives other amounts now: work that goes by them follows.
void TellOfBenefits(Call& call);

/// The sum over all sources.
double BenefitValue(Call& call, int64_t benefitId);

/// A value after a row of benefit_calc, as the client's BenefitModule has it. Without that row it stays
/// `base`. `more` holds for this one calculation, as the benefits of a march's beasts do.
double Boosted(Call& call, std::string_view calculation, double base = 0,
               const std::vector<Benefit>& more = {});
int64_t BoostedUp(Call& call, std::string_view calculation, double base = 0);
int64_t BoostedDown(Call& call, std::string_view calculation, double base = 0);
/// Each amount by itself, rounded up.
Amounts BoostedCost(Call& call, std::string_view calculation, Amounts cost);

/// A source is about to give another amount of a benefit.
struct OnBenefitChange {
  explicit OnBenefitChange(void (*hook)(Call&, int64_t benefitId));
};

/// One of the player's sources has given other amounts.
struct OnBenefitsChanged {
  explicit OnBenefitsChanged(void (*hook)(Call&));
};

/// A source that the client reads from other rows than user_benefit: the alliance, the king's buffs.
struct OnBenefit {
  explicit OnBenefit(double (*valueOf)(Call&, int64_t benefitId));
};

}  // namespace server
