// The alliances that a world begins with, and the seasoned player's place in one.
#include <span>

#include "server/db/alliance_log.h"
#include "server/db/city.h"
#include "server/db/neighbour.h"
#include "server/db/user_info.h"
#include "server/db/user_status.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance/neighbourly.h"
#include "server/features/alliance_economy/treasury.h"
#include "server/features/chat/chat.h"
#include "server/features/economy/goods.h"
#include "server/features/kingdom/kingdoms.h"
#include "server/features/military/troops.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance.h"
#include "server/table/alliance_levels.h"
#include "server/table/unit_stats.h"

namespace server {
namespace {

// Fills a new world with alliances led by neighbours, and later hands one of them to a seasoned
// player. FoundFirstAlliances adds the neighbours still needed, sends the entries of
// FirstAlliances through Found, and then gives the Round Table a past and some chat.
// SeatSeasonedPlayer runs for a new player and puts him at the head of that same alliance. Both
// paths find it by the fixed id 1, so it has to be founded before the others.
constexpr int64_t RoundTable = 1;
// These neighbours stay without an alliance; the Round Table's log names them as visitors who came
// and left.
constexpr int FreeLords = 7;

struct FirstAlliance {
  const char* name;
  const char* tag;
  const char* motto;
  // Found packs both into one symbol_code, the pattern from bit 16 up and the flag below it.
  int64_t flag, pattern;
  /// Places in the list of neighbours, with their titles; the leader first.
  std::vector<std::pair<size_t, int64_t>> members;
  int64_t level = 1;
  const char* language = "en";
  bool isPrivate = false;
  // A limit of 0 keeps nobody out, as newcomers need at least the limit.
  int64_t levelLimit = 0, powerLimit = 0;
  int64_t daysLeaderIsAway = 0;
};

// The places 0 to 12 occur once each: a neighbour who has an alliance can neither found nor enter
// another. A new entry needs places that are still free, and must not take those of the free lords
// at the end of the list.
const FirstAlliance FirstAlliances[] = {
    {.name = "Round Table",
     .tag = "RTB",
     .motto = "No seat is higher than another, and no call for help goes unheard.",
     .flag = 1,
     .pattern = 0,
     .members =
         {{0, title::Lord}, {1, title::Baron}, {2, title::Knight}, {5, title::Vassal}, {6, title::Vassal}},
     .level = 3},
    {.name = "Thornwood Coven",
     .tag = "TWC",
     .motto = "The forest keeps its own. Tell us why it should keep you.",
     .flag = 2,
     .pattern = 9,
     .members = {{3, title::Lord}, {7, title::Duke}},
     .level = 2,
     .isPrivate = true,
     .levelLimit = 5},
    {.name = "Open Road",
     .tag = "ORD",
     .motto = "Everybody is welcome. Bring your own boots.",
     .flag = 0,
     .pattern = 6,
     .members = {{8, title::Lord}, {4, title::Duke}}},
    {.name = "Iron Crown",
     .tag = "IRC",
     .motto = "Only the strongest.",
     .flag = 0,
     .pattern = 5,
     .members = {{9, title::Lord}},
     .level = 5,
     .levelLimit = 28,
     .powerLimit = 50'000'000},
    {.name = "Sleeping Giants",
     .tag = "ZZZ",
     .motto = "Our leader has gone to sea. Who keeps the hall?",
     .flag = 1,
     .pattern = 10,
     .members = {{10, title::Lord}, {11, title::Vassal}},
     .daysLeaderIsAway = 20},
    {.name = "Wolfsrudel",
     .tag = "WLF",
     .motto = "Gemeinsam jagen, gemeinsam teilen.",
     .flag = 2,
     .pattern = 2,
     .members = {{12, title::Lord}},
     .language = "de"},
};

int64_t ExperienceAt(int64_t level) {
  return Row<table::AllianceLevels>("alliance_level_" + std::to_string(level)).Experience;
}

// Founding goes through the same operation that players use, so the leader gets his roster row,
// title and log line in the usual way. What that operation can't set is edited into the row
// afterwards.
void Found(Call& call, const FirstAlliance& first, const std::vector<int64_t>& neighbours) {
  Call leader = call.As(neighbours.at(first.members.front().first));
  // Founding costs diamonds below a certain city level, so the leader gets the price beforehand;
  // without it a small city couldn't pay.
  Grant(leader, DiamondId(), WholeConstant("alliance_create_diamond_cost"));
  leader.Run(op::AllianceCreateAlliance{.name = first.name, .public_message = first.motto});
  leader.Run(op::AllianceEditAnnouncement{.alliance_id = AllianceOf(leader),
                                          .announcement = "Welcome! Ask for help, and give it in return."});
  // This must follow the founding, which starts at level 1 with a derived tag and the founder's
  // language; the edits replace those.
  db::Alliance& alliance = call.Edit<db::Alliance>(AllianceOf(leader));
  alliance.acronym = first.tag;
  // The shift binds tighter than the bitwise or: flag 2 with pattern 9 gives 2 + 9 * 65536 =
  // 589826.
  alliance.symbol_code = first.flag | first.pattern << 16;
  alliance.level = first.level;
  alliance.language = first.language;
  alliance.is_private = first.isPrivate;
  alliance.level_limit = first.levelLimit;
  alliance.power_limit = first.powerLimit;
  // A third of the way from this level's experience to the next one's: 300 and 600 would give (600
  // + 600) / 3 = 400. The table therefore needs a row above the highest level used here.
  call.Edit<db::AllianceExt>(alliance.alliance_id).xp =
      (2 * ExperienceAt(first.level) + ExperienceAt(first.level + 1)) / 3;
  // The leader is skipped, since founding has admitted him already. Admit doesn't look at the
  // level and power limits set above, so the listed members enter whatever their strength.
  for (const auto& [place, rank] : std::span(first.members).subspan(1)) {
    Call member = call.As(neighbours.at(place));
    Admit(member, alliance.alliance_id, rank);
    LogMembers(call, alliance.alliance_id, "join", {member.uid});
  }
  GiveFirstEconomy(call, alliance.alliance_id);
  // The login time and the online flag have to agree, or the leader would count as long gone and
  // present at once. With 0 days both stay as they are.
  if (first.daysLeaderIsAway > 0) {
    leader.Own<db::UserInfo>().last_login = call.Now() - first.daysLeaderIsAway * Day;
    leader.Own<db::Neighbour>().is_online = false;
  }
}

/// What its members have said to each other before the first player joins.
void LetRoundTableTalk(Call& call) {
  constexpr const char* Lines[] = {"Morgana's scouts were here again. Keep your shields at hand.",
                                   "My wall grows faster with your help. Thank you all!",
                                   "I have energy to spare. Who needs some?",
                                   "The tower stands. Our land is a good deal wider now."};
  const db::Alliance& table = call.Get<db::Alliance>(RoundTable);
  const std::vector<int64_t> members = MembersOf(call, RoundTable);
  for (size_t i = 0; i < std::size(Lines); ++i) {
    // The lines go round the members in turn: with five members and four lines, nobody speaks
    // twice.
    Call member = call.As(members[i % members.size()]);
    SayInGroup(member, table.chat_channel, Lines[i]);
  }
}

/// Lines for more than a page, some hours apart.
void GiveRoundTableAPast(Call& call, std::span<const int64_t> visitors) {
  Call merlin = call.As(call.Get<db::Alliance>(RoundTable).alliance_creator_id);
  const auto fight = [&call](std::string_view type, std::initializer_list<Json> names) {
    WriteLog(call, RoundTable, LogCategory::Battle, type, names);
  };
  fight("city_attack_fail", {"Bors", "Morgana"});
  fight("wonder_occupy", {"Merlin"});
  fight("super_mine_attack_success", {"Arwen"});
  fight("city_attack_win", {"Merlin", "Morgana"});
  // The visitors exist in the log alone and are never admitted. Seven of them give 21 lines,
  // besides the four fights and the joins from the founding.
  for (const int64_t visitor : visitors) {
    LogMembers(call, RoundTable, "invite", {merlin.uid, visitor});
    LogMembers(call, RoundTable, "join", {visitor});
    LogMembers(call, RoundTable, "leave", {visitor});
  }
  const auto lines = call.All<db::AllianceLog>(RoundTable);
  // The first line gets the greatest age: of 30 lines it moves back 90 hours and a random part of
  // an hour, the last one 3 hours and such a part. As that part is smaller than the 3-hour step,
  // the lines keep their order.
  for (int64_t age = std::ssize(lines); const db::AllianceLog* line : lines) {
    call.Edit(*line).time -= age-- * 3 * Hour + call.Random(Hour);
  }
  const auto& city = call.Get<db::City>(merlin.uid);
  // Written after the ageing, so this line and the next keep the present time and stand as the
  // newest.
  WriteLog(call, RoundTable, LogCategory::Battle, "city_defend_win", {"Merlin", "Morgana"},
           Json::Object({{"k", city.kid}, {"x", city.map_x}, {"y", city.map_y}}));
  WriteLog(call, RoundTable, LogCategory::Building, "level_up", {call.Get<db::Alliance>(RoundTable).level});

  // The shown names are shifted against the fields: barons are called "Knight" here, and knights
  // "Squire".
  merlin.Run(op::AllianceSetRosterName{.baron_name = "Knight",
                                       .lord_name = "High King",
                                       .duke_name = "Marshal",
                                       .knight_name = "Squire",
                                       .vassal_name = "Page"});
  // Replaces the general welcome that Found has given every alliance.
  merlin.Run(op::AllianceEditAnnouncement{
      .alliance_id = RoundTable,
      .announcement = "Ask for help with every building, and give it when you can. We hunt at dusk."});
}

void FoundFirstAlliances(Call& call) {
  for (int i = 0; i < 1 + FreeLords; ++i) {  // the first one leads the last alliance
    Call newcomer = call.As(AddNeighbour(call, Account::New));
    // The remainder is taken before the addition, so the numbers spread between 15 and 114: 15,
    // 52, 89, 26 and so on.
    AddTroops(newcomer, {{IdOf<table::UnitStats>("infantry_t1"), 15 + 37 * i % 100}});
  }
  // Read after the newcomers are added, because the last entry's leader at place 12 is the first
  // of them.
  const std::vector<int64_t> neighbours = Neighbours(call);
  for (const FirstAlliance& first : FirstAlliances) {
    Found(call, first, neighbours);
  }
  GiveRoundTableAPast(call, std::span(neighbours).last(FreeLords));
  LetRoundTableTalk(call);
}

/// Merlin keeps the Round Table for the first seasoned player, who finds an applicant and two calls for help.
void SeatSeasonedPlayer(Call& call, Account account) {
  // Once a player leads the Round Table its creator is no neighbour any more, so this check also
  // turns away later seasoned players. The null check has to stand before the uses of the row.
  const auto* table = call.Find<db::Alliance>(RoundTable);
  if (account != Account::Seasoned || IsNeighbour(call, call.uid) || !table ||
      table->kid != KingdomOf(call) || !IsNeighbour(call, table->alliance_creator_id)) {
    return;
  }
  call.Own<db::UserStatus>().alliance_join = 1;
  Admit(call, RoundTable);
  // The roster row exists only after Admit, so the date can't be moved earlier in the function.
  call.Edit<db::AllianceRoster>(RoundTable, call.uid).join_time -= Day;  // its vault is open to him
  // He enters as a vassal and is raised here; Merlin steps down to R4.
  MakeLeader(call, *table, call.uid);
  // From now on JoinAlliance refuses newcomers, who have to apply and wait for the new leader's
  // answer.
  call.Edit(*table).is_private = 1;
  SendApplicant(call, *table);
  GreetFirstLeader(call);
  // The first two neighbours sit in the Round Table by the list above, so their calls reach the
  // player's own alliance.
  for (const int64_t ally : {Neighbours(call)[0], Neighbours(call)[1]}) {
    Call builder = call.As(ally);
    BuildAndAskForHelp(builder);  // once, also if he has asked as he greeted the player
  }
}

const OnNewWorld foundFirstAlliances(&FoundFirstAlliances);
const OnNewPlayer seatSeasonedPlayer(&SeatSeasonedPlayer, OnNewPlayer::Stage::Last);

}  // namespace
}  // namespace server
