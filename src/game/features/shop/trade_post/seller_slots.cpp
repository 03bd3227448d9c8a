// What a stall shows and offers in each of its states.
#include "game/features/shop/trade_post/seller_slots.h"

#include "data/config/trading.h"
#include "data/db/march.h"
#include "data/db/trade.h"
#include "data/db/user_info_ext.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/features/march/march_module.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/trade_post/parameters.h"
#include "game/features/shop/trade_post/trade_post_module.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/messages.h"

// Draws a stall either as vacant or as holding goods, and starts the action for its buttons.
// SellerSlotCell picks the part by whether the stall has a row, and calls the goods part on every
// frame to keep its countdowns running. In that part, feeding and ticking both go through
// ChangeToStatus, the one place that moves it to a new status and adjusts its buttons. Listing and
// retrieving open further windows, while delisting, relisting and unlocking go to the trade post
// module.
REGISTER_PART(SellerVacantSlot);
REGISTER_PART(SellerOnSaleSlot);
REGISTER_PART(SellerSlotCell);

namespace {

bool IsOnTheWay(SellerStatus status) {
  return status == SellerStatus::SaleOnTheWay || status == SellerStatus::RetrieveOnTheWay;
}

// Affects nothing but the log level. None counts as a usual start for every status, since a stall
// that has just been fed has no earlier one. Goods on their way to the post are expected to arrive
// before anything else happens, so SaleOnTheWay to Expired is logged as a warning.
bool IsUsualChange(SellerStatus from, SellerStatus to) {
  using enum SellerStatus;
  switch (to) {
    case OnSale:
      return from == None || from == Unshelved || from == Expired || from == SaleOnTheWay;
    case SaleOnTheWay:
      return from == None;
    case RetrieveOnTheWay:
      return !IsOnTheWay(from);
    default:
      return from == None || from == OnSale;
  }
}

void LogChange(SellerStatus from, SellerStatus to) {
  // Indexed by the value of SellerStatus, so a new status needs its name at the same position.
  // ChangeToStatus rejects values outside the enum before they get here.
  constexpr std::array Names{"None",    "OnSale",       "Unshelved",       "Expired",
                             "Soldout", "SaleOnTheWay", "RetrieveOnTheWay"};
  const std::string line = Format("[TradePost] OnSale item change from {0} to {1}",
                                  Names[static_cast<size_t>(from)], Names[static_cast<size_t>(to)]);
  IsUsualChange(from, to) ? NLogger::Log(line) : NLogger::Warn(line);
}

int32_t PriceOfNextStall() {
  const auto bought = static_cast<int32_t>(ModuleRefer::PlayerModule().UserInfoExt()->trade_diamond_slot);
  // Prices are looked up by the ordinal of the stall, counted from 1: with 2 bought, this is the
  // price of the third.
  return ConfigRefer::TradingPostSlotPriceConfig().GetPrice(bought + 1);
}

}  // namespace

void SellerVacantSlot::Describe(WindowDescription<Self>& part) {
  Pane card = part.CardRow().Grow();
  card.Image(BIND(_picture)).Size(100, 100);
  Pane about = card.Column();
  about.Heading(BIND(_title));
  about.Text(BIND(_hint));
  card.Button(BIND(_listButton, "p_btn_list"), "id_uppercase_sell", &Self::OnListClick).Green();
  card.Button(BIND(_diamondButton, "p_btn_unlock"), "id_uppercase_unlock", &Self::OnDiamondUnlockClick)
      .Yellow()
      .Price(BIND(_diamondPrice));
  card.Button(BIND(_benefitButton), "id_uppercase_unlock", &Self::OnBenefitUnlockClick);
}

void SellerVacantSlot::OnFeed(const SellerSlotData& slot) {
  // Anything but a free stall is drawn as locked; the status then decides which of the unlock
  // buttons appears.
  const bool isFree = slot.status == SellerSlotStatus::Available;
  ShowSprite(_picture, isFree ? "sp_icon_market_stall" : "sp_icon_lock");
  _title->SetText(Utils::I18N(isFree ? "id_not_in_use" : "id_locked"));
  _hint->SetText(Utils::I18N(isFree ? "trade_free_stall_hint" : "trade_locked_stall_hint"));
  SetVisible(_listButton, isFree);
  SetVisible(_diamondButton, slot.status == SellerSlotStatus::DiamondLocked);
  SetVisible(_benefitButton, slot.status == SellerSlotStatus::BenefitLocked);
  // Set even while the button is hidden. OnDiamondUnlockClick reads the price back from this tag,
  // so the player is asked about exactly the price on show.
  _diamondPrice->ShowDiamonds(PriceOfNextStall());
}

void SellerVacantSlot::OnListClick() {
  Open<TradePostSellGoodsUIMediator>({.slotId = Item().slotId});
}

/// Each stall costs more than the one before, which may have been bought since the player was asked.
void SellerVacantSlot::OnDiamondUnlockClick() {
  // Captures the price that was shown. If the player agreed to 100 and the next stall now costs
  // 200, the request is not sent and a toast says that the offer has changed.
  const auto unlock = [price = _diamondPrice->Price(), button = _diamondButton] {
    if (PriceOfNextStall() == price) {
      ModuleRefer::TradePostModule().RequestSlotUnlock(button);
    } else {
      Toast("toast_offer_changed");
    }
  };
  AskForDiamonds("id_locked", Utils::I18N("trade_listing_slot_unlock_confirm"), _diamondPrice->Price(),
                 unlock);
}

void SellerOnSaleSlot::Describe(WindowDescription<Self>& part) {
  Pane card = part.CardRow().Grow();
  card.Part(BIND(_icon)).Size(100, 100);
  Pane about = card.Column().Share(1);
  about.Text(BIND(_title)).Bold();
  about.Row().On("sp_panel_dark").Size(200, 40).Text(BIND(_expiry, "p_text_expiry")).Light().Centered();
  Pane figures = card.Column().Share(1).Column(BIND(_figures)).Spacing(0);
  figures.Figure("trade_batch_price", BIND(_unitPrice));
  figures.Figure("id_sold", BIND(_sold, "p_value_sold"));
  figures.Figure("trade_earned", BIND(_acquired, "p_value_earned"));

  // The order of the two panes matters: ChangeToStatus shows them by index, 0 for the buttons and
  // 1 for the journey.
  Pane actions = card.States(BIND(_actions)).Size(400, 100);
  Pane buttons = actions.Row().AlignRight();
  buttons.Button(BIND(_delistButton, "p_btn_delist"), "id_uppercase_delist", &Self::OnDelistClick).Red();
  buttons.Button(BIND(_relistButton, "p_btn_relist"), "id_uppercase_relist", &Self::OnRelistClick);
  buttons.Button({}, "id_uppercase_retrieve", &Self::OnRetrieveClick).Name("p_btn_retrieve").Green();
  Pane journey = actions.Column().Centered();
  journey.Text(BIND(_hint, "p_text_hint")).Bold();
  journey.Amount("sp_icon_time", BIND(_tradeTime, "p_value_trade_time"));
}

void SellerOnSaleSlot::OnFeed(const SellerSlotData& slot) {
  const TradeSellSlotDatabaseCell& row = Row();
  // The part can be fed with another stall. Forgetting the status then keeps LogChange from
  // reporting a change between two unrelated stalls.
  if (std::exchange(_slotId, slot.slotId) != slot.slotId) {
    _goodsStatus = SellerStatus::None;
  }
  // Must be known before ChangeToStatus, which uses it for the buttons and the expiry text.
  isForbidden = ModuleRefer::TradePostModule().IsItemIdForbidden(row.item_id);
  _icon->FeedData(IconOf::Goods(row.item_id, row.batch_size));
  _title->SetText(BatchName(row.item_id, row.batch_size));
  _unitPrice->SetText(AmountFormat::Whole(row.price));
  _sold->SetText(AmountFormat::Shortest(row.sold) + "/" + AmountFormat::Shortest(row.total));
  // Multiplies in 64 bits: a price of 3,000,000 and 1,000 sold make 3,000,000,000, which is more
  // than 32 signed bits can hold.
  _acquired->SetText(AmountFormat::Whole(int64_t{row.price} * row.sold));
  ChangeToStatus(static_cast<SellerStatus>(row.status));
  // Fills in the hint and the travel time at once instead of leaving them until the next frame.
  OnTick();
}

void SellerOnSaleSlot::ChangeToStatus(SellerStatus status) {
  using enum SellerStatus;
  // A status outside the known range, None included, leaves the buttons and texts as they are. The
  // check also guards the array of names in LogChange.
  if (status < OnSale || status > RetrieveOnTheWay) {
    return;
  }
  if (status != _goodsStatus) {
    // The exchange stores the new status and hands the old one to the log. It has to happen before
    // ExpiryText is called below, because that reads _goodsStatus.
    LogChange(std::exchange(_goodsStatus, status), status);
  }
  SetVisible(_figures, status != SaleOnTheWay);
  _expiry->SetText(ExpiryText());
  _actions->Show(IsOnTheWay(status) ? 1 : 0);
  // Goods that may no longer be traded can be neither delisted nor relisted, but the retrieve
  // button stays, as it does for sold out stalls.
  SetVisible(_delistButton, !isForbidden && status == OnSale);
  SetVisible(_relistButton, !isForbidden && (status == Unshelved || status == Expired));
}

std::string SellerOnSaleSlot::ExpiryText() const {
  const auto red = [](const char* key) {
    return BrimGUIUtils::GetColoredText(ColorConstant::TEXT_RED, Utils::I18N(key));
  };
  // The order of these tests sets what wins: a journey hides everything else, and sold out goods
  // say so even when they have become forbidden.
  if (IsOnTheWay(_goodsStatus)) {
    return "--:--";
  }
  if (_goodsStatus == SellerStatus::Soldout) {
    return Utils::I18N("id_sold");
  }
  if (isForbidden) {
    return red("id_unavailable");
  }
  return _goodsStatus == SellerStatus::OnSale
             ? Utils::FormatSimpleTime(Row().ExpiredCountdown())
             : red(_goodsStatus == SellerStatus::Expired ? "id_expired" : "id_delisted");
}

void SellerOnSaleSlot::OnTick() {
  if (IsOnTheWay(_goodsStatus)) {
    const auto march = DBRefer::MarchDatabase().GetTradeMarch(Row().uid, _slotId);
    // A sale march that has turned back is bringing the goods home, so it gets the retrieving text
    // although the row still says SaleOnTheWay. Without a march the row's status decides and the
    // time is left blank.
    const bool isCalledBack = march && march->state == MarchDatabaseCell::EnumState::goHome;
    _hint->SetText(Utils::I18N(_goodsStatus == SellerStatus::SaleOnTheWay && !isCalledBack
                                   ? "id_in_transit"
                                   : "trade_goods_retrieving_status"));
    _tradeTime->SetText(march ? Utils::FormatSimpleTime(march->Remaining()) : "");
  } else if (_goodsStatus == SellerStatus::OnSale) {
    _expiry->SetText(ExpiryText());
    // The row may still say OnSale when the time runs out, so the status is moved on here. This
    // happens once, because an Expired stall no longer enters this branch.
    if (Row().ExpiredCountdown() <= 0) {
      ChangeToStatus(SellerStatus::Expired);
    }
  }
}

void SellerOnSaleSlot::OnDelistClick() {
  // Copies the slot id, since this part may show another stall by the time the player answers.
  Ask("id_uppercase_delist", "trade_delist_confirm").OnYes([slotId = _slotId, button = _delistButton] {
    ModuleRefer::TradePostModule().RequestDelist(slotId, button);
  });
}

void SellerOnSaleSlot::OnRelistClick() {
  ModuleRefer::TradePostModule().RequestRelist(_slotId, _relistButton);
}

void SellerOnSaleSlot::OnRetrieveClick() {
  // Retrieving needs a march as well, so the slots are checked before the window opens.
  if (ModuleRefer::MarchModule().CheckMarchSlots()) {
    Open<TradePostRetrieveUIMediator>({.cell = Item().cell});
  }
}

void SellerSlotCell::Describe(WindowDescription<Self>& cell) {
  // The parts are added in the order of Case, whose values choose between them.
  Pane cases = cell.Size(0, 136).States(BIND(_cases)).Grow();
  cases.Part(BIND(_vacant));
  cases.Part(BIND(_onSale));
}

void SellerSlotCell::OnFeed(const SellerSlotData& slot) {
  // Goes by the row and not by the status, because SellerOnSaleSlot dereferences the row and must
  // not be fed without one.
  _cases->Show(slot.cell ? Case::OnSale : Case::Vacant);
  if (slot.cell) {
    _onSale->Feed(slot);
    Listen().EveryFrame([this] { _onSale->OnTick(); });
  } else {
    _vacant->Feed(slot);
  }
}
