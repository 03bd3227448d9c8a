// What others see of a lord: name, motto, and the figures of his profile.
#include <algorithm>

#include "server/db/user_info.h"
#include "server/db/user_profile.h"
#include "server/features/alliance/names.h"
#include "server/features/inventory/items.h"
#include "server/features/login/players.h"
#include "server/features/march/marches.h"
#include "server/features/player/lord.h"
#include "server/op/city.h"
#include "server/op/player.h"

namespace server {
namespace {

// Bytes of UTF-8.
constexpr size_t ShortestName = 3;
// Since bytes are counted, 16 letters of ASCII fit, but only five characters of three bytes each.
constexpr size_t LongestName = 16;
constexpr size_t LongestMotto = 25;

/// The player is told nothing: the window that asks marks the name itself.
constexpr Refusal NameIsNotFree(14001, "the name is not free");

bool IsFreeName(Call& call, std::string_view name) {
  // The parameter is unsigned on purpose: where char is signed, the bytes of non-ASCII letters
  // would be negative, count as less than ' ' and be forbidden along with the control characters.
  const auto isForbidden = [](unsigned char c) {
    return c < ' ' || c == '#' || c == '<';
  };  // '<' begins a tag
  // The length and the characters are tested first, so the search for a player of that name runs
  // only for a well-formed one. There is no exception for the caller's own present name.
  return name.size() >= ShortestName && name.size() <= LongestName &&
         std::ranges::none_of(name, isForbidden) && PlayerNamed(call, name) == 0;
}

void RenameLord(Call& call, const ItemUse& use) {
  // The blanks go before the check, so they don't count towards the length, and the trimmed name
  // is the one stored. CheckCityName trims likewise, so that both judge the same text.
  const std::string_view name = WithoutOuterBlanks(use.in.name);
  RequireCount(use.in.amount, 1);
  Require(IsFreeName(call, name), "This name isn't available.");
  call.Own<db::UserInfo>().name = name;
}

void GivePastBattles(Call& call, Account account) {
  auto& profile = call.Own<db::UserProfile>();
  // The wins and losses have to be plausible together, as GetInfo derives the ratio from them: 84
  // won and 21 lost show as 0.8.
  profile.battles_won = ByAccount(account, 0, 6, 84);
  profile.battles_lost = ByAccount(account, 0, 3, 21);
  profile.troops_killed = ByAccount(account, 0, 1450, 96300);
  profile.troops_lost = ByAccount(account, 0, 320, 18750);
  profile.monsters_killed = ByAccount(account, 0, 4, 57);
}

const OnItemUse renameLord("lord_rename", &RenameLord);
// A deed of killing carries the number of troops in its count, whereas the two handlers below add
// one per deed.
const OnDeed countKills(deed::Killed, [](Call& call, const Deed& killed) {
  call.Own<db::UserProfile>().troops_killed += killed.count;
});
const OnDeed countMonsters(deed::Slain,
                           [](Call& call, const Deed&) { ++call.Own<db::UserProfile>().monsters_killed; });
const OnDeed countScouts(deed::Scouted,
                         [](Call& call, const Deed&) { ++call.Own<db::UserProfile>().total_scout; });
const OnNewPlayer givePastBattles(&GivePastBattles);

}  // namespace

// Reserves nothing. Another player can take the name in the meantime, so RenameLord checks it
// again.
OPERATION(City, CheckCityName) {
  Require(IsFreeName(call, WithoutOuterBlanks(in.name)), NameIsNotFree);
}

OPERATION(Player, UpdateSignature) {
  // The length is in bytes here too. An empty motto passes, and so clears the old one.
  Require(in.signature.size() <= LongestMotto && in.signature.find('\n') == std::string::npos,
          refusal::BadArgument);
  call.Own<db::UserInfo>().signature = in.signature;
}

/// The answer has the statistics by the Ids of player_profile_info. The parts of his power a player keeps to
/// himself.
OPERATION(Player, GetInfo) {
  ShowPlayer(call, in.target_uid);
  const auto& profile = call.Get<db::UserProfile>(in.target_uid);
  const int64_t battles = profile.battles_won + profile.battles_lost;
  // This assignment replaces the whole payload, so the power columns below must be added after it.
  // Without battles the ratio is 0.0, which avoids a division by zero.
  call.payload = Json::Object(
      {{"battles_won", profile.battles_won},
       {"battles_lost", profile.battles_lost},
       {"win_ratio",
        battles > 0 ? static_cast<double>(profile.battles_won) / static_cast<double>(battles) : 0.0},
       {"troops_killed", profile.troops_killed},
       {"troops_lost", profile.troops_lost},
       {"troops_healed", profile.troops_healed},
       {"monsters_killed", profile.monsters_killed},
       {"total_scout", profile.total_scout}});
  if (in.target_uid == call.uid) {
    const Json columns = ToJson(call.Get<db::UserInfoExt>(call.uid));
    for (const Json::Member& column : columns.Members()) {
      // The columns are picked by the ending of their names: a new column of user_info_ext that
      // ends in "_power" appears here without a change to this code.
      if (std::string_view(column.Key()).ends_with("_power")) {
        call.payload.Set(column.Key(), column.value);
      }
    }
  }
}

/// Only tells the game server; the publisher's passport keeps the binding.
OPERATION(Player, AccountBind) {}

}  // namespace server
