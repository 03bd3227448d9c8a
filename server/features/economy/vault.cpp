// The treasury: diamonds that are left there for a term come back with interest.
#include "server/db/user_vault.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/shop/orders.h"
#include "server/op/vault.h"
#include "server/rules/operation.h"
#include "server/table/vault.h"

namespace server {
namespace {

constexpr int64_t Locked = 1;  // in lock_info

// Each scheme begins with the lock its own row gives it, and Deposit refuses those that stand at
// Locked.
const OnNewPlayer openVault([](Call& call, Account) {
  auto& vault = call.Own<db::UserVault>();
  for (const auto& scheme : Rows<table::Vault>()) {
    vault.lock_info[scheme.InternalId] = scheme.UnlockType;
  }
});

// The locked schemes are for those who have bought something.
const OnDeed unlockForCustomers(deed::PaidMoney, [](Call& call, const Deed&) {
  for (auto& [scheme, lock] : call.Own<db::UserVault>().lock_info) {
    lock = 0;
  }
});

}  // namespace

OPERATION(Vault, GetInfo) {
  call.Own<db::UserVault>();
}

OPERATION(Vault, Deposit) {
  const auto& scheme = Row<table::Vault>(in.i_vault);
  auto& vault = call.Own<db::UserVault>();
  // Asks contains first, because reading with [] would add an entry for a scheme that has none.
  Require(vault.lock_info.contains(scheme.InternalId) && vault.lock_info[scheme.InternalId] != Locked,
          refusal::Locked);
  Require(vault.i_vault == 0, "You have one deposit at a time. Take out the other one first.");
  // The least amount depends on the scheme, the highest on the player's benefits.
  Require(in.diamond >= scheme.DiamondMin && in.diamond <= BoostedDown(call, "calc_bank_max"),
          refusal::BadArgument);
  Pay(call, {{DiamondId(), in.diamond}});
  vault.i_vault = scheme.InternalId;
  vault.diamond = in.diamond;
  vault.start_time = call.Now();
  // The duration is in days. The end is fixed here, so a later change to the scheme's term doesn't
  // move it.
  vault.expire_time = call.Now() + scheme.Duration * Day;
}

OPERATION(Vault, Withdrawal) {
  auto& vault = call.Own<db::UserVault>();
  Require(vault.i_vault != 0, refusal::AlreadyDone);
  const bool isDue = call.Now() >= vault.expire_time;
  // Taken out early, the deposit comes back without interest. The rate is read from the scheme's
  // row now, not kept from the day of the deposit.
  const double interest = isDue ? Row<table::Vault>(vault.i_vault).Interests : 0;
  constexpr double Hair = 1e-6;  // 0.5% of 1,000 are 5, not a hair less
  // The cast cuts fractions off: 150 at 0.5% are 150.75 and give 150.
  const auto diamonds = static_cast<int64_t>(static_cast<double>(vault.diamond) * (1 + interest) + Hair);
  Grant(call, DiamondId(), diamonds);
  // Cleared only after the amount is worked out from it. An i_vault of 0 makes room for the next
  // deposit and has a second withdrawal refused.
  vault.i_vault = vault.diamond = vault.start_time = vault.expire_time = 0;
  call.payload.Set("diamond", diamonds);
  call.payload.Set("is_expire", isDue ? 1 : 0);
}

}  // namespace server
