// The platforms' looks, and the two ways into another account.
#include "game/features/player/account/account_utils.h"

#include <algorithm>
#include <array>

#include "base/parse_number.h"
#include "framework/core/n_logger.h"
#include "framework/service/quiet_request.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "game/ui/restart_dialogs.h"
#include "net/requests/player.h"
#include "sdk/account_manager.h"
#include "util/localization/text_helpers.h"

namespace AccountUtils {
namespace {

// Maps each platform to its icon and texts, and carries out the change to another account.
// SwitchAccount lets AccountManager do the sign-in and restarts the game from the callback, while
// AdoptNewAccount writes a fresh account's id and session into PlayerModule and leaves the restart
// to its caller. Failures of the switch go through ToastIfFailed.
struct Brand {
  PLAccountType type;
  const char* icon;
  const char* unbindTitle;
};

constexpr std::array Brands{
    Brand{PLAccountType::Facebook, "sp_icon_account_facebook", "account_facebook_unbind"},
    Brand{PLAccountType::Wechat, "sp_icon_account_wechat", "account_wechat_unbind"},
    Brand{PLAccountType::VK, "sp_icon_account_vk", "account_vk_unbind"},
    Brand{PLAccountType::GooglePlus, "sp_icon_account_google", "account_google_play_unbind"},
    Brand{PLAccountType::GameCenter, "sp_icon_account_game_center", "account_game_center_unbind"},
};

// Callers needn't check for an unknown platform, since they get a stand-by entry with an empty
// icon and the general warning title. The result is a copy because that entry is built here and
// doesn't live in the table.
Brand BrandOf(PLAccountType type) {
  const auto known = std::ranges::find(Brands, type, &Brand::type);
  return known != Brands.end() ? *known : Brand{type, "", "id_uppercase_warning"};
}

}  // namespace

std::string GetBrandIcon(PLAccountType type) {
  return BrandOf(type).icon;
}

std::string GetUnbindWarningTitle(PLAccountType type) {
  return Utils::I18N(BrandOf(type).unbindTitle);
}

bool ToastIfFailed(int32_t code) {
  if (code != 0) {
    Toast(Utils::TranslateSdkErrorNo(code));
  }
  return code != 0;
}

void SendAccountBindSuccess() {
  SendQuietly(PlayerAccountBindParameter());
}

void SwitchAccount(PLAccountType type) {
  const PLUser* present = PLAccount::GetInstance().getCurrentUser();
  // Copied before the switch begins, because by the time the callback runs the current user may be
  // another one.
  const std::string presentId = present ? present->UserId : "";
  AccountManager::Instance().switchAccount(type,
                                           [presentId](int32_t code, const std::string&, const PLUser* user) {
                                             if (ToastIfFailed(code)) {
                                               return;
                                             }
                                             // Signing in to the account already in use changes
                                             // nothing, so the player gets a message instead of a
                                             // restart. A success that brings no user restarts the
                                             // game as well.
                                             if (user && user->UserId == presentId) {
                                               Toast("account_switch_fail_current_account");
                                             } else {
                                               Utils::RestartGame();
                                             }
                                           });
}

bool AdoptNewAccount(const PLUser& user) {
  // Parsed before anything is written, so an id that is no number leaves PlayerModule as it was.
  const auto kvid = ToLong(user.UserId);
  if (!kvid) {
    NLogger::Log("AccountState createNewAccount fail userId = {0}", user.UserId);
    return false;
  }
  PlayerModule& player = ModuleRefer::PlayerModule();
  player.SetKvid(*kvid);
  player.PassportSessionKey = user.SessionKey;
  player.KvidCreateTs = user.UserIdCreateTs;
  NLogger::Log("AccountState createNewAccount success userId = {0}", *kvid);
  return true;
}

}  // namespace AccountUtils
