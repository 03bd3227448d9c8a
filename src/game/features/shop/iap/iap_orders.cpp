// IAPModule's orders. The goods themselves arrive as changed rows, once the store has told the server.
#include "data/config/month_card.h"
#include "data/config/purchase.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/data_utils.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/shop_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/account/account_binding_guide.h"
#include "game/features/shop/currencies.h"
#include "game/features/shop/fly_in.h"
#include "game/features/shop/iap/iap_helper.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/features/shop/iap/package_offer.h"
#include "game/features/shop/iap/parameters.h"
#include "game/features/shop/saving_pot/saving_pot_module.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/kit.h"
#include "game/ui/notices/game_popup_module.h"
#include "game/ui/whereabouts.h"
#include "net/requests/player.h"
#include "sdk/pl_attribution_helper.h"
#include "util/format/player_prefs_ex.h"
#include "util/localization/globalization_code_converter.h"

// Places orders and follows them up once they are paid. Orders for money meet in SubmitOrder,
// which attaches a sender to the request: an IapSender for a package, Amounts for a diamond pack
// or the saving pot. OnSubmitOrder tells them apart by that type and passes the answer to
// IAPHelper::PayOrder, whose callback calls HandlePaymentSuccess. Purchases with diamonds skip the
// store and get there through OnDiamondBuy. At the end the catalogue is loaded again.
void IAPModule::RequestPackageSubmitOrder(const std::string& id, const std::string& s_package_group,
                                          const IAPPackageData& packageData) {
  SubmitOrder(id, PaymentConstant::PAYMENT_TYPE_PACKAGE, s_package_group, IapSender{packageData});
  PLAttributionHelper::GetInstance().attributionTraceEvent(PLAttributionEventType::PaymentStart);
}

SentRequest IAPModule::RequestGoldSubmitOrder(const std::string& id) {
  return SubmitOrder(id, PaymentConstant::PAYMENT_TYPE_GOLD, "", ContentsOfPack(id));
}

/// With its extras, as the pack is offered now.
Amounts IAPModule::ContentsOfPack(const std::string& id) const {
  Amounts contents;
  // An id that isn't in the table gives empty amounts, and OnSubmitOrder then lets nothing fly in.
  if (const IapGoldPackageConfigCell* pack = ConfigRefer::IapGoldPackageConfig().Find(id)) {
    // Kept in a local because the iterator found in it is still used below.
    const auto offers = DiamondList.value_or(std::vector<IAPDiamondData>());
    const auto offer = std::ranges::find(offers, id, &IAPDiamondData::s_iap_gold_package);
    // A pack of 500 offered with 200 extra counts as 700; one that the catalogue doesn't list
    // counts as 500.
    contents[CurrencyType::Diamond()] = pack->Diamond + (offer == offers.end() ? 0 : offer->ex_diamond);
    if (const auto tokens = IsLotteryRunning() ? pack->GetCurrencyReward() : std::nullopt) {
      contents[tokens->i_id] = tokens->num;
    }
  }
  return contents;
}

SentRequest IAPModule::RequestSavingPotSubmitOrder() {
  const IapPiggyPackageConfigCell* pot = SavingPotModule::Package();
  // The sum is done in 64 bits: a pot of 300 with 60 extra gives 360. Without a pot it is 0.
  return SubmitOrder("iap_diamond_piggybank", PaymentConstant::PAYMENT_TYPE_SAVINGPOT, "0",  // not content
                     Amounts{{CurrencyType::Diamond(), pot ? int64_t{pot->Diamond} + pot->ExDiamond : 0}});
}

SentRequest IAPModule::SubmitOrder(const std::string& id, int32_t payType, const std::string& group,
                                   std::any sender) {
  const std::string& country = AppInfoManager::Instance().CountryCode;
  const std::string currency = GlobalizationCodeConverter::CountryCodeToCurrencyCode(country);
  return SendRequest(PlayerSubmitOrderParameter(id, payType, AppInfoManager::PaymentChannel, country,
                                                currency, group, false),
                     Lockable::Screen(), std::move(sender));
}

void IAPModule::OnSubmitOrder(bool result, const BaseServiceResponse& response) {
  if (!result) {
    // After a refusal the offers on show may no longer hold, so they are fetched anew.
    ReloadIAPList();
    return;
  }
  const Json& order = response.payload;
  // What follows the order is taken over now, before the payment has begun.
  if (const auto next = DataUtils::ToObject<std::shared_ptr<IAPPackageData>>(order["next_package"])) {
    UpdateIapPackage(*next);
  }
  if (const auto next = DataUtils::ToObject<std::shared_ptr<IAPDiamondData>>(order["next_gold"])) {
    UpdateIapDiamond(*next);
  }
  // An order carries one sender, so at most one of these two is found.
  const auto* given = response.UserDataAs<IapSender>();
  const auto* diamonds = response.UserDataAs<Amounts>();  // of a pack or the pot
  const auto param = response.ParamAs<PlayerSubmitOrderParameter>();
  // The callback holds copies, because the payment may end long after this response is gone.
  // Whereabouts are noted now and compared when the payment arrives, which decides whether the
  // success window opens at once.
  IAPHelper::PayOrder(
      order,
      Weakly(this, [this, here = Whereabouts(), sender = given ? std::optional(*given) : std::nullopt,
                    gains = diamonds ? *diamonds : Amounts(), id = param ? param->id.value_or("") : ""] {
        HandlePaymentSuccess(sender, here.IsSame());
        _hasBought = true;
        // Empty for a package, whose contents the success window shows instead.
        if (!gains.empty()) {
          // A pack's extra comes once: it isn't promised until the new catalogue is here.
          UpdateIapDiamond({.s_iap_gold_package = id, .ex_diamond = 0});
          // UpdateIapDiamond changes the list silently, so whoever shows it has to be told here.
          RaiseEvent(EventConstant::IAP_LIST_UPDATE);
          FlyIn({gains});
        }
      }));
}

void IAPModule::RequestDiamondBuy(const IapPackageConfigCell& cell,
                                  const IapPackageGroupConfigCell& groupCell,
                                  const IAPPackageData& packageData) {
  // Everything is captured by value, since the player answers the question later, when the
  // references may no longer hold.
  const auto buy = [id = cell.Id, group = groupCell.Id, packageData] {
    // The contents are worked out as IapSender is built, so they are those at the moment the
    // player agrees.
    SendRequest(PlayerDiamondBuyIapParameter(id, group), Lockable::Screen(), IapSender{packageData});
  };
  AskForDiamonds("id_uppercase_confirm",
                 Utils::I18N("marketplace_stall_purchase_confirm", "0",
                             AmountFormat::Whole(cell.DiamondPrice), "1", groupCell.LocName()),
                 cell.DiamondPrice, buy);
}

void IAPModule::OnDiamondBuy(const BaseServiceResponse& response) {
  const auto* sender = response.UserDataAs<IapSender>();
  // No payment through the store lies between request and answer, so it counts as awaited and the
  // window opens directly.
  HandlePaymentSuccess(sender ? std::optional(*sender) : std::nullopt, true);
}

// Fills IapSender's contents when it is built. A package that yields no offer has none.
std::vector<Reward> IAPModule::ContentsOf(const IAPPackageData& package) {
  const auto offer = PackageOffer::Of(package);
  return offer ? offer->Rewards() : std::vector<Reward>();
}

void IAPModule::HandlePaymentSuccess(std::optional<IapSender> sender, bool isAwaited) {
  // A payment may be late: only what offers this very package has done its work.
  RaiseEvent(EventConstant::PAYMENT_SUCCESS,
             sender ? sender->packageData.s_iap_package_group : std::string());
  // Packs and the pot come without a sender: for them only the event with an empty group and the
  // reload take place.
  if (sender) {
    LastBuyPackageGroup = sender->packageData.s_iap_package_group;
    // Counts this purchase for the success window. It changes the sender's own copy, not the
    // catalogue's package.
    ++sender->packageData.pay_times;
    IAPPackageParameter bought{.iapPackageData = sender->packageData, .contents = sender->contents};
    if (isAwaited) {
      Open<IAPPackageBuySuccessUIMediator>(std::move(bought));
    } else {
      ModuleRefer::GamePopupModule().ShowGamePopup(UINameConstant::IAPPackageBuySuccessUIMediator,
                                                   AsParameter(std::move(bought)));
    }
  }
  // Comes after LastBuyPackageGroup is set, because the answer to a reload is what clears it.
  ReloadIAPList();
}

void IAPModule::TryShowAccountBinding() const {
  constexpr const char* LastTipKey = "AccountBindingTips";
  constexpr int64_t TipInterval = 86400;
  const int64_t now = ServerTime::Now();
  // After a tip at 1,000,000 the next is possible from 1,086,400 on, and only if something has
  // been bought since ResetBoughtRecord.
  if (_hasBought && now - PlayerPrefsEx::GetLongByUid(LastTipKey) >= TipInterval) {
    Utils::ShowAccountBindingGuide();
    PlayerPrefsEx::SetLongByUid(LastTipKey, now);
  }
}
