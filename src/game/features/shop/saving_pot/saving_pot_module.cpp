// Reads the pot from the player's row, and claims it.
#include "game/features/shop/saving_pot/saving_pot_module.h"

#include "data/config/game_configs.h"
#include "data/config/month_card.h"
#include "data/config/purchase.h"
#include "data/db/user_info_ext.h"
#include "framework/service/send_request.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/currencies.h"
#include "game/features/shop/fly_in.h"
#include "game/features/shop/iap/iap_helper.h"
#include "net/requests/saving_pot.h"

// Derives the pot's score, waiting time and price on each call from the player's row and the
// config tables, and keeps no copy. Claiming goes through SendFreeSavingPot, and the listener set
// up in OnRegister plays the diamonds' flight once a claim succeeds.
REGISTER_MODULE(SavingPotModule);

namespace {

std::shared_ptr<SavingPot> OwnPot() {
  const auto& player = ModuleRefer::PlayerModule().UserInfoExt();
  return player ? player->SavingPot() : nullptr;
}

}  // namespace

void SavingPotModule::OnRegister() {
  Listen().Success<SavingPotClaimParameter>([](const BaseServiceResponse& response) {
    // This is the amount that SendFreeSavingPot attached to its request. A claim sent without an
    // int64_t plays nothing.
    if (const auto* diamond = response.UserDataAs<int64_t>()) {
      FlyIn(CurrencyType::Diamond(), *diamond);
    }
  });
}

int64_t SavingPotModule::ScoreLimit() {
  return ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::PIGGY_BANK_SCORE_LIMIT, 0);
}

int64_t SavingPotModule::CurrentScore() {
  const auto pot = OwnPot();
  // The score isn't reset by a claim, so the claimed pots are subtracted: with a limit of 100, a
  // score of 250 and 2 claims, the present pot holds 50.
  return pot ? pot->score - ScoreLimit() * pot->claim_num : 0;
}

bool SavingPotModule::GetCDTime(std::string& text) {
  const auto pot = OwnPot();
  const int64_t remaining = pot ? pot->cd_time - ServerTime::Now() : 0;
  // The text is written in every case, as zero time when there is no pot or the wait is over.
  text = Utils::FormatSimpleTime(std::max<int64_t>(0, remaining));
  return remaining > 0;
}

const IapPiggyPackageConfigCell* SavingPotModule::Package() {
  return ConfigRefer::IapPiggyPackageConfig().Find("iap_diamond_piggybank");  // not content
}

std::string SavingPotModule::PriceText() {
  const IapPlatformConfigCell* payment = Package() ? Package()->PayId2Cell() : nullptr;
  return payment ? IAPHelper::GetFormattedPrice(payment->Id) : IAPHelper::PRICE_NONE;
}

SentRequest SavingPotModule::SendFreeSavingPot(Lockable lockable, int64_t diamond) {
  // The amount only travels along as user data for the listener; it isn't put into the claim
  // parameter.
  return SendRequest(SavingPotClaimParameter(), lockable, diamond);
}
