// Players by name and account, and their public rows.
#include "server/features/login/players.h"

#include <algorithm>

#include "base/trim.h"
#include "base/unicode.h"
#include "server/db/account_player.h"
#include "server/db/alliance.h"
#include "server/db/city.h"
#include "server/db/user_info.h"
#include "server/db/user_info_ext.h"

namespace server {
namespace {

/// A name is shown with its alliance's tag.
const Shared<db::UserInfo> allianceOfPlayer([](const db::UserInfo& user, Sharing& sharing) {
  sharing.Bring<db::Alliance>(user.alliance_id);
});

/// What a player owns is nobody else's business.
const Personal<db::UserInfoExt> ownPurse([](Json& figures, int64_t viewer) {
  // The owner gets his row whole. For others the columns go by name, so a new column of this kind
  // reaches all viewers until it is listed here too.
  if (figures["uid"].AsLong() != viewer) {
    for (const char* column : {"diamond", "normal_diamond", "hidden_diamond", "hold_diamond", "saving_pot"}) {
      figures.Remove(column);
    }
  }
});

/// The number of his account, by which support knows him, isn't either.
const Personal<db::UserInfo> ownAccount([](Json& user, int64_t viewer) {
  if (user["uid"].AsLong() != viewer) {
    user.Remove("kvid");
  }
});

}  // namespace

// Reads the users one by one and compares the spelling exactly. As 0 stands for nobody, no player
// may have that uid.
int64_t PlayerNamed(Call& call, std::string_view name) {
  for (const db::UserInfo* user : call.All<db::UserInfo>()) {
    if (user->name == name) {
      return user->uid;
    }
  }
  return 0;
}

int64_t PlayerMeant(Call& call, std::string_view typed) {
  const std::string name = TrimBlanks(typed);
  // The exact spelling goes first: if both "Anna" and "anna" play, typing "anna" finds the second,
  // even when "Anna" comes earlier in the table.
  if (const int64_t exact = PlayerNamed(call, name); exact != 0) {
    return exact;
  }
  const auto users = call.All<db::UserInfo>();
  // Among names that differ in capitals only, the first row wins.
  const auto found = std::ranges::find_if(
      users, [wanted = ToLower(name)](const db::UserInfo* user) { return ToLower(user->name) == wanted; });
  return found == users.end() ? 0 : (*found)->uid;
}

int64_t PlayerOfAccount(Call& call, int64_t kvid) {
  // Enrol adds this row with the player, so CheckUser and Init take a 0 for an account that has
  // yet to get one.
  const auto* player = call.Find<db::AccountPlayer>(kvid);
  return player ? player->uid : 0;
}

void ShowPlayer(Call& call, int64_t uid) {
  // An unknown uid is refused here, before any row is shown.
  call.Show(call.Get<db::UserInfo>(uid));
  call.Show(call.Get<db::UserInfoExt>(uid));
  call.Show(call.Get<db::City>(uid));
}

void BringPlayer(Sharing& sharing, int64_t uid) {
  // Shared rows may name nobody. Unlike ShowPlayer, this lets a 0 pass and brings nothing.
  if (uid != 0) {
    sharing.Bring<db::UserInfo>(uid);
    sharing.Bring<db::UserInfoExt>(uid);
    sharing.Bring<db::City>(uid);
  }
}

}  // namespace server
