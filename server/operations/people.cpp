// Other players: their profiles, the search for them, contacts and blocks.
#include <algorithm>

#include "server/call.h"
#include "server/people.h"

namespace server {
namespace {

// Relations, as the client knows them.
constexpr int Block = 10;
constexpr int Friend = 30;

// The profile itself goes into the caller's records through ShowPlayer; the two numbers in the
// answer are the same for everyone.
void GetInfo(Call& call) {
  ShowPlayer(call.kingdom, *call.player, call.Long("target_uid"));
  call.payload = Json::Object({{"troops_killed", 1200}, {"win_ratio", 0.6}});
}

// The row's keys are the two players, so a new status replaces the old one: blocking a friend
// turns 30 into 10 instead of adding a second row.
void Relate(Call& call, int status) {
  const int64_t contact = call.Long("contact_uid");
  // Checks that the player exists and, in the same step, puts the profile into the caller's
  // records, where the contact needs it.
  if (!ShowPlayer(call.kingdom, *call.player, contact)) {
    call.Fail(1, "nobody of that name");
    return;
  }
  call.player->records.Set(
      "contact", Json::Object({{"uid", call.player->uid}, {"contact_uid", contact}}),
      Json::Object({{"status", status}, {"ctime", Now() / 1000}, {"mtime", Now() / 1000}}));
}

/// Neighbours are glad about every invitation.
void Add(Call& call) {
  Relate(call, Friend);
}
void BlockPlayer(Call& call) {
  Relate(call, Block);
}

// Deletes the row whatever its status, so it serves to unblock, to remove and to deny alike.
void Remove(Call& call) {
  call.player->records.Remove(
      "contact", Json::Object({{"uid", call.player->uid}, {"contact_uid", call.Long("contact_uid")}}));
}

// Makes the neighbours' profiles known to the caller. LoadBranch also runs this during loading and
// passes the payload on as a command.
void GetContacts(Call& call) {
  for (const Neighbour& neighbour : Neighbours()) {
    ShowPlayer(call.kingdom, *call.player, neighbour.uid);
  }
  call.payload = Json::Object({{"group_tags", Json::Array({0})}, {"last_contact_list", Json::Array()}});
}

// Looks among the neighbours only. Case doesn't matter and any part of the name will do: "MER"
// finds Merlin, and an empty text finds them all.
void Search(Call& call) {
  const auto lower = [](std::string text) {
    // Taken as unsigned char, since std::tolower is undefined for negative values, which bytes
    // beyond ASCII can be.
    std::transform(text.begin(), text.end(), text.begin(), [](unsigned char c) { return std::tolower(c); });
    return text;
  };
  const std::string name = lower(call.Text("name"));
  call.payload = Json::Array();
  for (const Neighbour& neighbour : Neighbours()) {
    if (lower(neighbour.name).find(name) != std::string::npos) {
      call.payload.Add(Json::Object({{"uid", neighbour.uid},
                                     {"kid", 1},
                                     {"name", neighbour.name},
                                     {"portrait", neighbour.portrait},
                                     {"icon", ""}}));
    }
  }
}

const Operations kPeople({
    {"Player:GetInfo", &GetInfo},
    {"Contact:GetContact", &GetContacts},
    {"Contact:Add", &Add},
    {"Contact:Accept", &Add},
    {"Contact:Block", &BlockPlayer},
    {"Contact:UnBlock", &Remove},
    {"Contact:Remove", &Remove},
    {"Contact:Deny", &Remove},
    {"Contact:SearchUser", &Search},
});

}  // namespace
}  // namespace server
