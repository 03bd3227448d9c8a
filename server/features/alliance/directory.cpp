// Finding alliances to join and players to invite, a page at a time.
#include <algorithm>

#include "server/db/alliance_invite_apply.h"
#include "server/db/city.h"
#include "server/db/user_info.h"
#include "server/db/user_info_ext.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance/names.h"
#include "server/features/kingdom/kingdoms.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance.h"

namespace server {
namespace {

constexpr int64_t HitsPerPage = 20;
constexpr int64_t GuestsPerPage = 6;

/// Up to `count` rows from `offset` on, each as `describe` gives it.
template <class T, class Describe>
Json PageOf(const std::vector<const T*>& rows, int64_t offset, int64_t count, Describe describe) {
  Json page = Json::Array();
  for (int64_t i = offset; i < std::min(offset + count, std::ssize(rows)); ++i) {
    page.Add(describe(*rows[static_cast<size_t>(i)]));
  }
  return page;
}

/// What lists show of an alliance. Its channels and its announcement are the members' own.
Json Overview(Call& call, const db::Alliance& alliance) {
  const auto& leader = call.Get<db::UserInfo>(alliance.alliance_creator_id);
  const db::AllianceExt& power = CountPower(call, alliance.alliance_id);
  return Json::Object({{"alliance_id", alliance.alliance_id},
                       {"alliance_creator_id", leader.uid},
                       {"creator_name", leader.name},
                       {"creator_icon", leader.icon},
                       {"kid", alliance.kid},
                       {"name", alliance.name},
                       {"acronym", alliance.acronym},
                       {"level", alliance.level},
                       {"power_limit", alliance.power_limit},
                       {"level_limit", alliance.level_limit},
                       {"member_count", alliance.member_count},
                       {"member_max", alliance.member_max},
                       {"is_private", alliance.is_private},
                       {"symbol_code", alliance.symbol_code},
                       {"language", alliance.language},
                       {"battle_power", power.battle_power},
                       {"economic_power", power.economic_power}});
}

}  // namespace

// Those that speak the player's language come first. Only the client's own offers ask for public ones: it picks
// any of the list, so that has no others while there are some. Neighbours who keep still make no offers.
OPERATION(Alliance, RecommendAllianceList) {
  auto alliances = AlliancesIn(call, KingdomOf(call));
  const int64_t power = call.Get<db::UserInfoExt>(call.uid).battle_power;
  const int64_t level = call.Get<db::City>(call.uid).level;
  std::erase_if(alliances, [&](const db::Alliance* alliance) {
    const bool isSilent = AreNeighboursStill(call) && IsNeighbour(call, alliance->alliance_creator_id);
    const bool isOpenToHim = alliance->is_private == 0 && alliance->power_limit <= power &&
                             alliance->level_limit <= level && !isSilent;
    return alliance->member_count >= alliance->member_max || (in.only_public && !isOpenToHim);
  });
  const auto foreign = std::ranges::stable_partition(
      alliances, [&](const db::Alliance* each) { return each->language == in.lang; });
  if (in.only_public && foreign.begin() != alliances.begin()) {
    alliances.erase(foreign.begin(), foreign.end());
  }
  Json page = PageOf(alliances, in.offset, WholeConstant("max_recommend_alliance_num"),
                     std::bind_front(&Overview, std::ref(call)));
  const int64_t next = in.offset + static_cast<int64_t>(page.Size());
  call.payload = Json::Object({{"list", page},
                               {"offset", next},
                               {"paging", next < std::ssize(alliances)},
                               {"lang_type", in.lang_type}});
}

OPERATION(Alliance, SearchAllianceByUser) {
  auto alliances = AlliancesIn(call, KingdomOf(call));
  std::erase_if(alliances, [&](const db::Alliance* alliance) {
    return !IsFoundIn(in.context, alliance->name) && !IsFoundIn(in.context, alliance->acronym);
  });
  call.payload =
      PageOf(alliances, in.page * HitsPerPage, HitsPerPage, std::bind_front(&Overview, std::ref(call)));
}

/// Rankings and old mails still name an alliance that is no more.
OPERATION(Alliance, GetAllianceDetailInfo) {
  Require(call.Find<db::Alliance>(in.alliance_id) != nullptr, "This alliance has disbanded.");
  ShowAlliance(call, in.alliance_id);
}

/// Whoever has applied waits among the members; only a search still finds him.
OPERATION(Alliance, SearchUserByAlliance) {
  const db::Alliance& alliance = RequireTitle(call, title::Duke);
  const auto hasApplied = [&](const db::UserInfo& player) {
    const auto* request = call.Find<db::AllianceInviteApply>(alliance.kid, alliance.alliance_id, player.uid);
    return request && request->status == Asking;
  };
  auto players = call.All<db::UserInfo>();
  std::erase_if(players, [&](const db::UserInfo* player) {
    return player->alliance_id != 0 || player->kid != alliance.kid || !IsFoundIn(in.context, player->name) ||
           (in.context.empty() && hasApplied(*player));
  });
  Json page = PageOf(players, in.offset, GuestsPerPage, [&](const db::UserInfo& player) {
    return Json::Object({{"uid", player.uid},
                         {"name", player.name},
                         {"language", player.language},
                         {"icon", player.icon},
                         {"portrait", player.portrait},
                         {"battle_power", call.Get<db::UserInfoExt>(player.uid).battle_power}});
  });
  const int64_t next = in.offset + static_cast<int64_t>(page.Size());
  call.payload = Json::Object({{"res", page}, {"offset", next}, {"lang", in.lang}});
}

}  // namespace server
