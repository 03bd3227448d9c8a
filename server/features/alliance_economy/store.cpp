// The store: officers stock it from the alliance's funds, and members buy with their honour.
#include "server/db/alliance_store.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_economy/treasury.h"
#include "server/features/economy/goods.h"
#include "server/op/alliance_store.h"
#include "server/table/alliance_shop.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

using Goods = table::AllianceShop;

// Keeps the stock as one row per alliance and goods, which Add fills and Buy empties. Add takes
// the price from the alliance's funds, while Buy takes honour from the member, who alone receives
// the goods. Both write to the store's log through LogStore, with the player's name, the goods and
// the quantity. CloseStore removes the rows of an alliance that is disbanded.
void LogStore(Call& call, const char* type, int64_t allianceId, const Goods& goods, int64_t quantity) {
  WriteLog(call, allianceId, LogCategory::Store, type,
           {call.Get<db::UserInfo>(call.uid).name, goods.Id, quantity});
}

void CloseStore(Call& call, const Deed& disbanded) {
  for (const auto* stock : call.All<db::AllianceStore>(disbanded.subject)) {
    call.Remove(*stock);
  }
}

const OnDeed closeStore(deed::Disbanded, &CloseStore);

}  // namespace

// The client has just forgotten its rows.
OPERATION(AllianceStore, GetGoodsList) {
  for (const auto* stock : call.All<db::AllianceStore>(RequireTitle(call, title::Vassal).alliance_id)) {
    call.Show(*stock);
  }
}

OPERATION(AllianceStore, Add) {
  const db::Alliance& alliance = RequireTitle(call, title::Duke);
  const Goods& goods = Row<Goods>(in.i_goods);
  RequireCount(in.quantity);
  Require(alliance.level >= goods.AllianceLv, refusal::Locked);
  // Too little in the funds refuses the whole order, not a part of it.
  PayFromFunds(call, alliance.alliance_id, Times(goods.FundPrice, in.quantity));
  // Make finds the row or creates it, so an order of 5 on top of 3 leaves 8.
  call.Make<db::AllianceStore>(alliance.alliance_id, in.i_goods).quantity += in.quantity;
  LogStore(call, "store_sell", alliance.alliance_id, goods, in.quantity);
}

OPERATION(AllianceStore, Buy) {
  const int64_t allianceId = RequireTitle(call, title::Vassal).alliance_id;
  const Goods& goods = Row<Goods>(in.i_goods);
  RequireCount(in.quantity);
  const auto* stock = call.Find<db::AllianceStore>(allianceId, in.i_goods);
  // No row means sold out, because a row that reaches 0 is removed below.
  Require(stock && stock->quantity >= in.quantity, "Somebody else was faster: the store has fewer left.");
  Pay(call, {{IdOf<table::ResourceMain>("resource_alliance_honor"), Times(goods.HonorPrice, in.quantity)}});
  // Buying 3 of 3 leaves 0 and the row goes, so stock must not be read after this.
  if ((call.Edit(*stock).quantity -= in.quantity) == 0) {
    call.Remove(*stock);
  }
  Grant(call, goods.Item, in.quantity);
  Report(call, deed::Bought, goods.Item, in.quantity);
  LogStore(call, "store_buy", allianceId, goods, in.quantity);
}

}  // namespace server
