// The leaderboards: alliances and players by what they have at this moment. The boards of all kingdoms are
// renewed at noon.
#include <algorithm>

#include "server/db/alliance.h"
#include "server/db/city.h"
#include "server/db/user_info.h"
#include "server/db/user_info_ext.h"
#include "server/db/user_profile.h"
#include "server/db/world_board.h"
#include "server/features/alliance/alliances.h"
#include "server/features/kingdom/kingdoms.h"
#include "server/op/rank.h"

namespace server {
namespace {

// Limits the list in an answer, not the ranking itself: TellBoard finds the asker's own place
// beyond it, too.
constexpr size_t PlacesOnBoard = 100;

// An alliance's score is the sum of its members' scores, and the two levels aren't offered for
// that.
constexpr const char* AllianceCategories[] = {"battle_power", "economic_power", "troops_killed"};
constexpr const char* PlayerCategories[] = {"battle_power", "economic_power", "troops_killed", "lord_level",
                                            "stronghold_level"};

int64_t ScoreOfPlayer(Call& call, int64_t uid, std::string_view category) {
  if (category == "battle_power") {
    return call.Get<db::UserInfoExt>(uid).battle_power;
  }
  if (category == "economic_power") {
    return call.Get<db::UserInfoExt>(uid).economic_power;
  }
  if (category == "troops_killed") {
    return call.Get<db::UserProfile>(uid).troops_killed;
  }
  if (category == "lord_level") {
    // Ranked by experience, so lords of the same level can still differ. The score shown is the
    // experience, too.
    return call.Get<db::UserInfoExt>(uid).xp;
  }
  Require(category == "stronghold_level", refusal::BadArgument);
  return call.Get<db::City>(uid).level;
}

int64_t ScoreOfAlliance(Call& call, int64_t allianceId, std::string_view category) {
  // ScoreOfPlayer would accept the two levels as well, so they must be stopped here, before the
  // members are summed up.
  Require(std::ranges::find(AllianceCategories, category) != std::end(AllianceCategories),
          refusal::BadArgument);
  int64_t score = 0;
  for (const int64_t uid : MembersOf(call, allianceId)) {
    score += ScoreOfPlayer(call, uid, category);
  }
  return score;
}

Json DescribePlace(Call& call, const db::UserInfo& user) {
  const auto& lord = call.Get<db::UserInfoExt>(user.uid);
  // A player without an alliance finds no row here and gets an empty tag and name and the symbol
  // code 0.
  const auto* alliance = call.Find<db::Alliance>(user.alliance_id);
  return Json::Object({{"uid", user.uid},
                       {"kid", user.kid},
                       {"name", user.name},
                       {"portrait", user.portrait},
                       {"icon", user.icon},
                       {"battle_power", lord.battle_power},
                       {"economic_power", lord.economic_power},
                       {"lord_level", user.level},
                       {"lord_exp", lord.xp},
                       {"tag", alliance ? alliance->acronym : ""},
                       {"symbol_code", alliance ? alliance->symbol_code : 0},
                       {"alliance_name", alliance ? alliance->name : ""},
                       {"chat_channel", user.chat_channel},
                       {"pl_tag", user.pl_tag}});
}

// The call is unused, but PlacesOf calls both overloads in the same way. The acronym also goes out
// as tag, the key that players' places use.
Json DescribePlace(Call&, const db::Alliance& alliance) {
  return Json::Object({{"alliance_id", alliance.alliance_id},
                       {"kid", alliance.kid},
                       {"name", alliance.name},
                       {"symbol_code", alliance.symbol_code},
                       {"tag", alliance.acronym},
                       {"acronym", alliance.acronym},
                       {"lang", alliance.language},
                       {"member", alliance.member_count}});
}

int64_t ScoreOf(Call& call, const db::UserInfo& user, std::string_view category) {
  return ScoreOfPlayer(call, user.uid, category);
}
int64_t ScoreOf(Call& call, const db::Alliance& alliance, std::string_view category) {
  return ScoreOfAlliance(call, alliance.alliance_id, category);
}

/// Everybody with a score, the best first. `kid` 0: of all kingdoms.
template <class T>
Json PlacesOf(Call& call, std::string_view category, int64_t kid) {
  // Each score is worked out once, before the sorting, since an alliance's takes a walk through
  // all its members.
  std::vector<std::pair<int64_t, const T*>> scores;
  for (const T* row : call.All<T>()) {
    if (kid == 0 || row->kid == kid) {
      scores.emplace_back(ScoreOf(call, *row, category), row);
    }
  }
  std::erase_if(scores, [](const auto& entry) { return entry.first <= 0; });
  // Equal scores keep the order of the rows and still get different ranks: 500, 500 and 300 become
  // 1, 2 and 3.
  std::ranges::stable_sort(scores, std::greater(), &std::pair<int64_t, const T*>::first);
  Json ranking = Json::Array();
  for (const auto& [score, row] : scores) {
    Json place = DescribePlace(call, *row);
    place.Set("score", score);
    // The place isn't in the ranking yet, so the size plus one is its rank, counted from 1.
    place.Set("rank", ranking.Size() + 1);
    ranking.Add(std::move(place));
  }
  return ranking;
}

template <class T>
Json PlacesAtNoon(Call& call, std::string_view category) {
  const int64_t todaysNoon = call.Today() + 12 * Hour;
  // The last noon that has passed: at 9:00 that is yesterday's, at 12:00 or later today's.
  const int64_t noon = todaysNoon - (call.Now() < todaysNoon ? Day : 0);
  auto& board = call.Make<db::WorldBoard>(std::string(T::Table), std::string(category));
  // The board is renewed by the first question after a noon. Until the next noon the stored places
  // are told, even if scores have changed since.
  if (board.time < noon) {
    board.time = noon;
    board.places = PlacesOf<T>(call, category, 0);
  }
  return board.places;
}

/// The best places, and the one whose `key` is `own`.
Json TellBoard(const Json& ranking, const char* key, int64_t own) {
  Json answer = Json::Object({{"ranks", Json::Array()}});
  // Goes on after the list is full, because the asker's place may come later: at rank 250 he gets
  // the first 100 and his own as mine. Without a score there is no mine.
  for (const Json& place : ranking.Items()) {
    if (Json& ranks = *answer.Find("ranks"); ranks.Size() < PlacesOnBoard) {
      ranks.Add(place);
    }
    if (place[key].AsLong() == own) {
      answer.Set("mine", place);
    }
  }
  return answer;
}

/// The leaders by their categories.
template <size_t Count>
Json Leaders(const char* const (&categories)[Count], const std::function<Json(std::string_view)>& ranking) {
  Json leaders = Json::Object();
  for (const char* category : categories) {
    // A category in which nobody has a score is left out of the answer.
    if (const Json places = ranking(category); places.Size() > 0) {
      leaders.Set(category, places[size_t{0}]);
    }
  }
  return leaders;
}

}  // namespace

OPERATION(Rank, GetAllRank) {
  const int64_t kid = KingdomOf(call);
  // These leaders are worked out at each question, while those of all kingdoms come from the noon
  // boards.
  call.payload = Json::Object(
      {{"alliance", Leaders(AllianceCategories,
                            [&](std::string_view each) { return PlacesOf<db::Alliance>(call, each, kid); })},
       {"user", Leaders(PlayerCategories,
                        [&](std::string_view each) { return PlacesOf<db::UserInfo>(call, each, kid); })}});
}

OPERATION(Rank, GetAllRankForGlobal) {
  // std::ref keeps bind_front from copying the call; Leaders supplies the category.
  call.payload = Json::Object(
      {{"alliance",
        Leaders(AllianceCategories, std::bind_front(&PlacesAtNoon<db::Alliance>, std::ref(call)))},
       {"user", Leaders(PlayerCategories, std::bind_front(&PlacesAtNoon<db::UserInfo>, std::ref(call)))}});
}

OPERATION(Rank, GetAllianceRank) {
  call.payload =
      TellBoard(PlacesOf<db::Alliance>(call, in.category, KingdomOf(call)), "alliance_id", AllianceOf(call));
}

OPERATION(Rank, GetAllianceRankForGlobal) {
  call.payload = TellBoard(PlacesAtNoon<db::Alliance>(call, in.category), "alliance_id", AllianceOf(call));
}

OPERATION(Rank, GetUserRank) {
  call.payload = TellBoard(PlacesOf<db::UserInfo>(call, in.category, KingdomOf(call)), "uid", call.uid);
}

OPERATION(Rank, GetUserRankForGlobal) {
  // The asker's own place is as old as the board: what he has gained since its renewal doesn't
  // show yet.
  call.payload = TellBoard(PlacesAtNoon<db::UserInfo>(call, in.category), "uid", call.uid);
}

}  // namespace server
