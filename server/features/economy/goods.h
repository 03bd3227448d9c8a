// Goods: resources and items by their InternalIds, wherever the client reads them. Paying and granting.
#pragma once

#include <cstdint>
#include <vector>

#include "server/rules/amounts.h"
#include "server/rules/call.h"

namespace server {

int64_t DiamondId();
int64_t Owned(Call& call, int64_t id);
/// What the player would need on top of his own to pay `cost`.
Amounts Lacking(Call& call, const Amounts& cost);

/// Takes resources and items. Refuses when anything is short.
void Pay(Call& call, const Amounts& cost);
void PayDiamonds(Call& call, int64_t diamonds);

/// The diamonds that the client has sent along, and what they must pay for besides lacking goods.
struct Offer {
  int64_t diamonds = 0;
  int64_t fee = 0;  // the price of skipping the wait, for one
};
/// For an operation without an argument for diamonds: the player has agreed to the price, whatever it is.
constexpr int64_t AnyPrice = INT64_MAX;

/// Buys what is lacking of `cost` with diamonds and pays. Refuses an offer below the price; of a higher one
/// only the price is taken.
void Pay(Call& call, const Amounts& cost, Offer offer);

/// Credits any reward. Refuses an id that names none.
void Grant(Call& call, int64_t id, int64_t amount);
void Grant(Call& call, const Amounts& rewards);
void Grant(Call& call, const std::vector<Reward>& rewards);
/// Give back what cancelled work has cost, or half of it. That counts as no gain.
void RefundAll(Call& call, const Amounts& cost);
void RefundHalf(Call& call, const Amounts& cost);

/// Takes over rewards that become something of a feature's own, such as troops, heroes or equipment.
struct OnGrant {
  OnGrant(bool (*isMeant)(int64_t id), void (*grant)(Call&, int64_t id, int64_t amount));
};

}  // namespace server
