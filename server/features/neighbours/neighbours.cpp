// Who the neighbours are.
#include "server/features/neighbours/neighbours.h"

#include <array>

#include "server/db/neighbour.h"
#include "server/db/peopled_kingdom.h"
#include "server/db/user_info.h"
#include "server/db/world_options.h"
#include "server/features/login/players.h"
#include "server/table/lord_profile.h"
#include "server/world/transaction.h"

namespace server {
namespace {

// Creates the neighbours and answers who is one. Everything goes through Settle, which writes the
// Neighbour row, has the player made like any other, and then lays the character over the
// defaults. SettleNeighbours does this for the fixed cast and some strangers when a world begins;
// AddNeighbour does it for a stranger with drawn traits. The Neighbour row alone tells a neighbour
// from a real player, and its stored flag takes the place of a connection.
constexpr int64_t UidsBeforeFirstNeighbour = 100;
constexpr int Strangers = 7;  // beside the five whom every world has

// The defaults serve strangers, for whom AddNeighbour sets neither signature nor answer.
struct Character {
  std::string name;
  std::string portrait;
  Account account;
  bool isOnline = true;
  const char* signature = "";
  const char* answer = "Well met! May your walls stand.";
};

// The order decides the uids, 101 to 105, and other code relies on these; a newcomer in the middle
// would shift those after him.
const std::array<Character, 5> Cast{{
    {"Merlin", "9", Account::Seasoned, true, "The stars are kind tonight. Who rides out with me?",
     "A wise question. Ask the stars, and then your builders."},
    {"Arwen", "18", Account::Young, true, "My archers have seen wolves near the river.",
     "Thank you for writing! Shall we stand together?"},
    {"Bors", "5", Account::Young, true, "Two more towers and my wall is done.",
     "No time to talk, the wall waits."},
    {"Morgana", "14", Account::Seasoned, true, "Whoever wants peace should leave my forest alone.",
     "Hm. We shall see."},
    {"Percival", "13", Account::Young, true, "New here. How do I get more energy?", "Hello neighbour!"},
}};

// The list must not be empty. The result refers into it, so the list has to outlive the result.
template <class List>
const auto& AnyOf(Call& call, const List& list) {
  return list[static_cast<size_t>(call.Random(std::ssize(list)))];
}

std::string UnusedName(Call& call) {
  static constexpr std::array beginnings{"Al", "Bran", "Ced",  "Dun", "El", "Fen", "Gar", "Hild",
                                         "Is", "Ket",  "Leof", "Mal", "Os", "Ro",  "Sig", "Wyn"};
  static constexpr std::array endings{"a",   "bert", "da",  "dric", "gar", "helm",
                                      "ith", "mund", "ric", "wen",  "win", "wyn"};
  constexpr int TriesWithoutNumber = 10;
  // There are 16 * 12 pairs. After ten taken names the number of the try is added, as in
  // "Branwen10", so the search ends even when the pairs run out.
  for (int tries = 0;; ++tries) {
    std::string name = AnyOf(call, beginnings);
    // A statement of its own: within one expression C++ leaves open which draw comes first, and
    // the same seed could give different names.
    name += AnyOf(call, endings);
    name += tries < TriesWithoutNumber ? "" : std::to_string(tries);
    if (PlayerNamed(call, name) == 0) {
      return name;
    }
  }
}

int64_t Settle(Call& call, const Character& character, int64_t kid) {
  Call neighbour = call.As(UidsBeforeFirstNeighbour + call.NextId("neighbour"));
  // Comes before CreatePlayer, so that its hooks already see a neighbour; BeginAchievements, for
  // one, depends on this.
  call.Add(db::Neighbour{.uid = neighbour.uid, .is_online = character.isOnline, .answer = character.answer});
  // Set early because MakeLord keeps a kingdom chosen before it and places the city row there.
  neighbour.Own<db::UserInfo>().kid = kid;
  CreatePlayer(neighbour, character.account);
  // Only now, since MakeLord fills in name, portrait and signature itself and would overwrite
  // these.
  db::UserInfo& user = neighbour.Own<db::UserInfo>();
  user.name = character.name;
  user.portrait = character.portrait;
  user.signature = character.signature;
  user.language = "en";
  // Somebody offline was last seen 1 to 48 hours ago.
  user.last_login = call.Now() - (character.isOnline ? 0 : (1 + call.Random(48)) * Hour);
  return neighbour.uid;
}

void SettleNeighbours(Call& call) {
  call.Make<db::PeopledKingdom>(HomeKingdom);
  for (const Character& character : Cast) {
    Settle(call, character, HomeKingdom);
  }
  for (int i = 0; i < Strangers; ++i) {
    AddNeighbour(call, Account::Young);
  }
}

/// Others judge by his last login how long somebody has been away. Who is never online still looks in each
/// day, unless he had left for good before he was first heard of.
void LogInForTheDay(Call& call) {
  constexpr int64_t LongestTrip = 3 * Day;
  if (!IsNeighbour(call, call.uid)) {
    return;
  }
  db::UserInfo& user = call.Own<db::UserInfo>();
  // Settle puts the last login at most two days back, so its neighbours pass. One whose last login
  // lies ten days before his creation fails each day and stays away.
  if (user.last_login + LongestTrip > user.ctime) {
    user.last_login = call.Now();
  }
}

// Has to run before hooks that call AddNeighbour, or the cast would not get the first uids.
const OnNewWorld settleNeighbours(&SettleNeighbours, OnNewWorld::Stage::Neighbours);
const OnDayChange logInForTheDay(&LogInForTheDay);

}  // namespace

std::vector<int64_t> Neighbours(Call& call, int64_t kid) {
  std::vector<int64_t> uids;
  for (const db::Neighbour* neighbour : call.All<db::Neighbour>()) {
    // Skips a neighbour whose UserInfo doesn't exist yet, as happens for a moment within Settle.
    if (const auto* user = call.Find<db::UserInfo>(neighbour->uid); user && user->kid == kid) {
      uids.push_back(neighbour->uid);
    }
  }
  return uids;
}

bool IsNeighbour(Call& call, int64_t uid) {
  return call.Find<db::Neighbour>(uid) != nullptr;
}

bool IsOnline(Call& call, int64_t uid) {
  const auto* neighbour = call.Find<db::Neighbour>(uid);
  return neighbour ? neighbour->is_online : call.Store().IsOnline(uid);
}

int64_t AddNeighbour(Call& call, Account account, int64_t kid) {
  // The draws stand in a braced list, which C++ evaluates from left to right, so a seed gives the
  // same neighbour each time.
  return Settle(call,
                {.name = UnusedName(call),
                 .portrait = AnyOf(call, Rows<table::LordProfile>()).Id,
                 .account = account,
                 .isOnline = call.Random(2) == 0},
                kid);
}

void KeepNeighboursStill(Call& call, bool isOn) {
  call.Edit<db::WorldOptions>(0).are_neighbours_still = isOn;
}

bool AreNeighboursStill(Call& call) {
  return call.Get<db::WorldOptions>(0).are_neighbours_still;
}

}  // namespace server
