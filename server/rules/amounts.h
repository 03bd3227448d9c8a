// Arithmetic on costs, rewards and armies.
#pragma once

#include "server/record/reward.h"
#include "server/rules/codec.h"

namespace server {

/// Refuses a product that is too large to be meant.
int64_t Times(int64_t each, int64_t count);

Amounts operator*(Amounts amounts, int64_t count);
/// Rounds down.
Amounts operator/(Amounts amounts, int64_t divisor);
/// What `part` of `whole` gets, rounded down.
Amounts ShareOf(Amounts amounts, int64_t part, int64_t whole);
Amounts& operator+=(Amounts& amounts, const Amounts& more);
/// What reaches 0 is taken out; nothing goes below.
Amounts& operator-=(Amounts& amounts, const Amounts& less);
Amounts operator+(Amounts amounts, const Amounts& more);
Amounts operator-(Amounts amounts, const Amounts& less);

/// Whether `amounts` has at least as much of everything as `part`.
bool Covers(const Amounts& amounts, const Amounts& part);
int64_t Sum(const Amounts& amounts);
Amounts AmountsOf(const std::vector<Reward>& rewards);

}  // namespace server
