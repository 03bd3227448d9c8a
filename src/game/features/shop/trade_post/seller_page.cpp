// Lists the stalls: those with goods, the free ones, and the next one to buy.
#include "game/features/shop/trade_post/seller_page.h"

#include "data/config/trading.h"
#include "data/db/trade.h"
#include "data/db/user_info_ext.h"
#include "game/base/module_refer.h"
#include "game/base/push_constant.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/trade_post/seller_slots.h"
#include "game/features/shop/trade_post/trade_post_module.h"
#include "net/requests/trade.h"

// Merges the number of stalls the player owns with the rows of goods on sale into one ordered
// list, and adds a stall to buy while any remain. InitOnce subscribes and asks for the stalls;
// answers and pushes then lead to UpdateSlots, which rebuilds the whole list. The number of stalls
// is kept in the trade post module, not in the page. Release ends the subscriptions and lets
// InitOnce run again.
REGISTER_PART(TradePostSellerPage);

void TradePostSellerPage::Describe(WindowDescription<Self>& part) {
  part.Text(BIND(_usedSlots, "p_text_used_slots")).Bold();
  part.List<SellerSlotCell>(BIND(_slotTable));
}

/// Every answer that changes a stall brings its row, so the list is simply drawn from the rows again.
void TradePostSellerPage::InitOnce() {
  if (std::exchange(inited, true)) {
    return;
  }
  // The subscriptions come before the request below, so its answer finds them in place. The first
  // two answers may carry a new number of stalls; the others just need a redraw.
  Listen().Success<TradeInSellParameter>(&Self::OnSlotsAnswered);
  Listen().Success<TradeUnlockTradeSlotByDiamondParameter>(&Self::OnSlotsAnswered);
  Listen().Success<TradeStartTradeMarchParameter>(&Self::UpdateSlots);
  Listen().Success<TradeDelistParameter>(&Self::UpdateSlots);
  Listen().Success<TradeResellParameter>(&Self::UpdateSlots);
  Listen().Push(PushConstant::TRADE_SHELVE, &Self::UpdateSlots);
  ModuleRefer::TradePostModule().RequestInSellList();
}

void TradePostSellerPage::Release() {
  inited = false;
  Listen().End();
  _slotTable->clear();
}

void TradePostSellerPage::OnSlotsAnswered(const BaseServiceResponse& response) {
  // A reference, so the assignment below changes the module's own value. The old value also serves
  // as the default, and an answer without "max_slot" leaves it as it was.
  int64_t& owned = ModuleRefer::TradePostModule().SlotsMax;
  owned = response.payload["max_slot"].AsLong(owned);
  UpdateSlots();
}

/// Goods in a stall beyond those that the player owns are shown all the same.
void TradePostSellerPage::UpdateSlots() {
  constexpr int64_t MostSlots = 1000;
  // Keeps a negative number out and bounds the loop below, whatever number was answered.
  const int64_t owned = std::clamp<int64_t>(ModuleRefer::TradePostModule().SlotsMax, 0, MostSlots);
  // Keyed by slot id, which sorts the stalls and lets a row replace the free stall of the same id.
  // With 3 stalls owned and rows in 2 and 5, the list is 1, 2, 3, 5.
  std::map<int32_t, SellerSlotData> slots;
  for (int32_t slotId = 1; slotId <= owned; ++slotId) {
    slots[slotId] = {slotId, SellerSlotStatus::Available, nullptr};
  }
  const auto rows = DBRefer::TradeSellSlotDatabase().GetMyInSellList();
  for (const auto& row : rows) {
    if (row->slot_id >= 1) {
      slots[row->slot_id] = {row->slot_id, SellerSlotStatus::OnSale, row};
    }
  }
  // The second number is the highest slot id, not the count of entries: for stalls 1, 2, 3 and 5
  // it is 5.
  _usedSlots->SetText(Utils::I18N("trade_listing_slots_used_num", "0", std::ssize(rows), "1",
                                  slots.empty() ? 0 : slots.rbegin()->first));

  std::vector<SellerSlotData> listed;
  for (const auto& [slotId, slot] : slots) {
    listed.push_back(slot);
  }
  // One stall at most is offered for sale, after the others, and it disappears once the last has
  // been bought. Its id is 0, which no entry of the map has.
  if (ModuleRefer::PlayerModule().UserInfoExt()->trade_diamond_slot <
      ConfigRefer::TradingPostSlotPriceConfig().TotalDiamondsSlotCount()) {
    listed.push_back({0, SellerSlotStatus::DiamondLocked, nullptr});
  }
  _slotTable->SetItems(listed);
}
