// Adds, takes away and multiplies amounts.
#include "server/rules/amounts.h"

#include <algorithm>

#include "server/rules/refusal.h"

namespace server {

// The builtin catches a product that doesn't fit 64 bits, and only then is the range checked.
// Times(2, 1 << 49) is exactly 2^50 and passes, while Times(3, 1 << 49) is refused.
int64_t Times(int64_t each, int64_t count) {
  constexpr int64_t Largest = int64_t{1} << 50;  // sums of such products don't overflow either
  int64_t product = 0;
  Require(!__builtin_mul_overflow(each, count, &product) && product <= Largest && product >= -Largest,
          refusal::TooMany);
  return product;
}

Amounts operator*(Amounts amounts, int64_t count) {
  for (auto& [id, amount] : amounts) {
    // A single product out of range refuses the whole multiplication.
    amount = Times(amount, count);
  }
  return amounts;
}

// The divisor must not be 0. An amount that becomes 0 keeps its entry, unlike in a subtraction.
Amounts operator/(Amounts amounts, int64_t divisor) {
  for (auto& [id, amount] : amounts) {
    amount /= divisor;
  }
  return amounts;
}

Amounts ShareOf(Amounts amounts, int64_t part, int64_t whole) {
  for (auto& [id, amount] : amounts) {
    // Multiplying as doubles avoids an integer overflow, but beyond 2^53 not every integer is
    // exact. With amount 10, part 1 and whole 3, 3.33 is cut to 3. A whole of 0 or less gives 0.
    amount = whole > 0 ? static_cast<int64_t>(static_cast<double>(amount) * static_cast<double>(part) /
                                              static_cast<double>(whole))
                       : 0;
  }
  return amounts;
}

Amounts& operator+=(Amounts& amounts, const Amounts& more) {
  for (const auto& [id, amount] : more) {
    amounts[id] += amount;
  }
  return amounts;
}

Amounts& operator-=(Amounts& amounts, const Amounts& less) {
  for (const auto& [id, amount] : Amounts(less)) {  // a copy, since both may be the same
    // Taking {1: 2, 2: 4} from {1: 5, 2: 3} leaves {1: 3}: the second amount would be -1, so its
    // entry goes.
    if ((amounts[id] -= amount) <= 0) {
      amounts.erase(id);
    }
  }
  return amounts;
}

Amounts operator+(Amounts amounts, const Amounts& more) {
  // The operator returns a reference, so without the move the result would be copied.
  return std::move(amounts += more);
}

Amounts operator-(Amounts amounts, const Amounts& less) {
  return std::move(amounts -= less);
}

bool Covers(const Amounts& amounts, const Amounts& part) {
  return std::ranges::all_of(part, [&](const auto& one) { return amounts.Get(one.first) >= one.second; });
}

int64_t Sum(const Amounts& amounts) {
  int64_t sum = 0;
  for (const auto& [id, amount] : amounts) {
    sum += amount;
  }
  return sum;
}

Amounts AmountsOf(const std::vector<Reward>& rewards) {
  Amounts amounts;
  for (const Reward& reward : rewards) {
    // Added up, because several rewards may name the same id.
    amounts[reward.i_id] += reward.num;
  }
  return amounts;
}

}  // namespace server
