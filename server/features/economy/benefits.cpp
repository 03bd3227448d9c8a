// Keeps user_benefit, and works with the rows of benefit_calc.
#include "server/features/economy/benefits.h"

#include <cmath>

#include "server/db/user_benefit.h"
#include "server/rules/operation.h"
#include "server/table/benefit_calc.h"
#include "server/table/benefits_base.h"

namespace server {
namespace {

using OtherSources = Registry<OnBenefit, double (*)(Call&, int64_t)>;
using ChangeHooks = Registry<OnBenefitChange, void (*)(Call&, int64_t)>;
using ChangedHooks = Registry<OnBenefitsChanged, void (*)(Call&)>;

constexpr int64_t MultiplyingFormula = 1;  // the other one divides
constexpr int64_t OwnBase = 0;             // of benefits_base: the caller's base doesn't count

// Takes a value that its callers have already rounded. From 2^53 on a double can't tell
// neighbouring whole numbers apart, so such a result refuses instead of losing digits; NaN fails
// the comparison and refuses too.
int64_t Whole(double value) {
  Require(std::abs(value) < 0x1p53, refusal::TooMany);
  return static_cast<int64_t>(value);
}

// Without this row the client applies no benefits at all.
const OnNewPlayer noBenefitsYet([](Call& call, Account) { call.Own<db::UserBenefit>(); },
                                OnNewPlayer::Stage::Lord);

}  // namespace

OnBenefit::OnBenefit(double (*valueOf)(Call&, int64_t)) {
  OtherSources::All().push_back(valueOf);
}

OnBenefitChange::OnBenefitChange(void (*hook)(Call&, int64_t)) {
  ChangeHooks::All().push_back(hook);
}

OnBenefitsChanged::OnBenefitsChanged(void (*hook)(Call&)) {
  ChangedHooks::All().push_back(hook);
}

void SetBenefits(Call& call, const std::string& source, const std::vector<Benefit>& benefits) {
  auto& values = call.Own<db::UserBenefit>().benefits;
  OrderedMap<int64_t, double> given;
  // Each benefit that the player has a record of starts at 0, so one that this source gave before
  // and that `benefits` leaves out is cleared below.
  for (const auto& [benefit, bySource] : values) {
    given[benefit] = 0;
  }
  for (const Benefit& benefit : benefits) {
    given[benefit.benefit_id] += benefit.benefit_value;
  }
  bool isChanged = false;
  for (const auto& [benefit, value] : given) {
    // Compares the share of this source alone, not the sum over all. An equal amount passes
    // without a hook or a write.
    if (value == values.Get(benefit).Get(source)) {
      continue;
    }
    isChanged = true;
    // Runs before the write, so a hook that asks for BenefitValue still gets the old amount.
    for (const auto hook : ChangeHooks::All()) {
      hook(call, benefit);
    }
    if (value != 0) {
      values[benefit][source] = value;
    } else {
      values[benefit].erase(source);
    }
  }
  // Told once after the last write, however many benefits have changed.
  if (isChanged) {
    TellOfBenefits(call);
  }
}

void TellOfBenefits(Call& call) {
  for (const auto hook : ChangedHooks::All()) {
    hook(call);
  }
}

double BenefitValue(Call& call, int64_t benefitId) {
  double sum = 0;
  for (const auto& [source, value] : call.Get<db::UserBenefit>(call.uid).benefits.Get(benefitId)) {
    sum += value;
  }
  for (const auto valueOf : OtherSources::All()) {
    sum += valueOf(call, benefitId);
  }
  return sum;
}

double Boosted(Call& call, std::string_view calculation, double base, const std::vector<Benefit>& more) {
  const auto* formula = FindRow<table::BenefitCalc>(calculation);
  if (formula == nullptr) {
    return base;
  }
  // Opposite benefits are added like the others, not subtracted. An entry of `more` counts
  // wherever its id stands in the lists.
  const auto sum = [&](const std::vector<int64_t>& own, const std::vector<int64_t>& opposite) {
    double total = 0;
    for (const auto* benefits : {&own, &opposite}) {
      for (const int64_t id : *benefits) {
        total += BenefitValue(call, id);
        for (const Benefit& benefit : more) {
          total += benefit.benefit_id == id ? benefit.benefit_value : 0;
        }
      }
    }
    return total;
  };
  const auto* start = FindRow<table::BenefitsBase>(std::to_string(formula->BaseBenefit));
  // Here the caller's `base` is dropped: the row's Param and the benefit itself take its place.
  if (start != nullptr && start->Type == OwnBase) {
    base = Json(start->Param).AsDouble() + sum({formula->BaseBenefit}, {});
  }
  // With base 100 and benefits of 0.25, the multiplying formula gives 125 and the dividing one 80.
  // A flat 10 then makes 135 of the 125, and an increase of 0.1 makes that 148.5. The limits come
  // last, so they hold for the finished value.
  const double percent = 1 + sum(formula->PercentParam, formula->OppPercentParam);
  double value = formula->Formula == MultiplyingFormula ? base * percent : base / percent;
  value += sum(formula->ValueParam, formula->OppValueParam);
  value *= 1 + sum(formula->IncreaseParam, formula->OppIncreaseParam);
  return value < formula->Minimum ? formula->Minimum : std::min(value, formula->Maximum);
}

int64_t BoostedUp(Call& call, std::string_view calculation, double base) {
  return Whole(std::ceil(Boosted(call, calculation, base)));
}

int64_t BoostedDown(Call& call, std::string_view calculation, double base) {
  return Whole(std::floor(Boosted(call, calculation, base)));
}

Amounts BoostedCost(Call& call, std::string_view calculation, Amounts cost) {
  // The formula runs once for each amount, so a flat part of it is added to each resource anew.
  for (auto& [id, amount] : cost) {
    amount = BoostedUp(call, calculation, amount);
  }
  return cost;
}

}  // namespace server
