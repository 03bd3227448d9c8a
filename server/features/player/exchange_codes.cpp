// Codes that the game's makers give away, typed or carried by a link. Each player redeems a code once.
#include "server/db/redeemed_code.h"
#include "server/features/economy/goods.h"
#include "server/op/player.h"
#include "server/rules/operation.h"
#include "server/table/exchange_code.h"

namespace server {
namespace {

void Redeem(Call& call, const std::string& code) {
  const auto* gift = FindRow<table::ExchangeCode>(code);
  Require(gift != nullptr, "This code doesn't exist.");
  Require(!call.Find<db::RedeemedCode>(call.uid, code), "You have used this code already.");
  call.Own<db::RedeemedCode>(code);
  Grant(call, gift->Item, gift->Count);
}

}  // namespace

OPERATION(Player, ExchangeCode) {
  Redeem(call, in.code);
}

OPERATION(Player, ExchangeDeepLink) {
  Redeem(call, in.code);
}

}  // namespace server
