// The neighbours as people: who moderates, who writes, and whom the seasoned player knows already.
#include "server/db/city.h"
#include "server/db/kingdom_lookup.h"
#include "server/db/neighbour.h"
#include "server/db/user_info.h"
#include "server/features/chat/chat.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/contact.h"
#include "server/op/neighbour.h"
#include "server/table/small_talk.h"

namespace server {
namespace {

/// Uids of neighbours. Behind the five with names, the strangers have one part each.
enum Acquaintance : int64_t {
  Merlin = 101,
  Arwen = 102,
  Bors = 103,
  Percival = 105,
  FirstModerator = 106,
  SecondModerator = 107,
  AbsentFriend = 108,
  Blocker = 109,
  Blocked = 110,
  Foreigner = 111,
};

int64_t KingdomChannelOf(Call& call) {
  return call.Get<db::KingdomLookup>(call.Get<db::UserInfo>(call.uid).kid).chat_channel;
}

// Besides the marks of a moderator, this replaces the whole Neighbour row. Its text is what
// AnswerPrivateChat sends back to whoever writes to the moderator.
void Appoint(Call& call, int64_t uid, const char* name, const char* language) {
  auto& moderator = call.Edit<db::UserInfo>(uid);
  moderator.is_mod = 1;
  moderator.mod_name = name;
  moderator.mod_language = language;
  call.Edit<db::Neighbour>(uid) = {uid, true, "Thank you for writing. I will look into it."};
}

void CastStrangers(Call& call) {
  Appoint(call, FirstModerator, "Warden Owl", "en");
  Appoint(call, SecondModerator, "Warden Fox", "de");
  call.Edit<db::Neighbour>(AbsentFriend).is_online = false;
  auto& foreigner = call.Edit<db::UserInfo>(Foreigner);
  // Counted up and not set, so that the tag differs from the one that the row held before.
  ++foreigner.pl_tag;
  foreigner.pl_tag_local_key = "server_group_overseas";
}

void MakeAcquaintances(Call& call, Account account) {
  // Neighbours are new players too and must not befriend themselves. The highest uid of the cast
  // stands for the others: without it, there is nobody here to know.
  if (account != Account::Seasoned || IsNeighbour(call, call.uid) || !IsNeighbour(call, Foreigner)) {
    return;
  }
  // Four neighbours ask, but only Merlin and AbsentFriend are accepted below. The requests of
  // Arwen and Bors stay open for the player to decide. Asking has to come before accepting.
  for (const int64_t uid : {Merlin, AbsentFriend, Arwen, Bors}) {
    call.As(uid).Run(op::ContactAdd{.contact_uid = call.uid});
  }
  call.Run(op::ContactAccept{.contact_uid = Merlin});
  call.Run(op::ContactAccept{.contact_uid = AbsentFriend});
  // One block in each direction: the player has blocked one neighbour and is himself blocked by
  // another.
  call.Run(op::ContactBlock{.contact_uid = Blocked});
  call.As(Blocker).Run(op::ContactBlock{.contact_uid = call.uid});
  const auto hears = [&call](int64_t friendly, const char* line) {
    // SayToPlayer takes a Call by reference that can be changed, so the speaker's needs a name and
    // cannot be passed as a temporary.
    Call speaker = call.As(friendly);
    SayToPlayer(speaker, call.uid, line);
  };
  hears(AbsentFriend, "I'm off to the northern woods for a while. Keep my chair warm!");
  hears(Merlin, "The portal is nearly charged. Will you bring your riders when it opens?");
  SayToPlayer(call, Merlin, "With pleasure. Call me when it's time.");
  hears(Merlin, "I will. Bring Bors, too, he likes a good fight.");
  Intend(call, Percival, Minute,
         op::NeighbourSay{.to_uid = call.uid, .text = "Hello! May I ask you something?"});
}

/// Now and then the kingdom hears from somebody. All lines have their turn before one is heard again.
void Chatter(Call& call) {
  // One turn in six shares a position and leaves the count of lines untouched, so no line is
  // skipped by it.
  if (call.Random(6) == 0) {
    call.Run(op::NeighbourSharePosition{});
    return;
  }
  const auto& lines = Rows<table::SmallTalk>();
  // The running number wraps around the table: with 40 lines, number 45 picks the line at index 5.
  const auto& talk = lines[static_cast<size_t>(call.NextId("small_talk")) % lines.size()];
  call.Run(op::NeighbourSay{.text = talk.Line});
  std::vector<int64_t> others = Neighbours(call, call.Get<db::UserInfo>(call.uid).kid);
  // The speaker must not answer himself, and neither may anybody who is offline. If nobody
  // remains, the line goes unanswered.
  std::erase_if(others, [&call](int64_t uid) { return uid == call.uid || !IsOnline(call, uid); });
  if (!talk.Answer.empty() && !others.empty()) {
    const int64_t other = others[static_cast<size_t>(call.Random(std::ssize(others)))];
    // The answer comes after 20 to 79 seconds, as the other neighbour's own operation.
    Intend(call, other, 20 + call.Random(60), op::NeighbourSay{.text = talk.Answer});
  }
}

const OnNewWorld castStrangers(&CastStrangers);
const OnNewPlayer makeAcquaintances(&MakeAcquaintances, OnNewPlayer::Stage::Last);
const Habit chatter("chatter", 10 * Minute, &Chatter);

}  // namespace

OPERATION(Neighbour, Say) {
  // Operations run in the name of call.uid, so this keeps ordinary players from speaking through
  // it.
  Require(IsNeighbour(call, call.uid), refusal::NotAllowed);
  // A to_uid of 0 means the kingdom's chat; any other is the uid of the one reader.
  in.to_uid == 0 ? SayInGroup(call, KingdomChannelOf(call), in.text) : SayToPlayer(call, in.to_uid, in.text);
}

OPERATION(Neighbour, SharePosition) {
  Require(IsNeighbour(call, call.uid), refusal::NotAllowed);
  const auto& city = call.Get<db::City>(call.uid);
  PostNotice(call, KingdomChannelOf(call), "share_coordinate",
             Json::Object({{"kid", city.kid}, {"map_x", city.map_x}, {"map_y", city.map_y}}));
}

}  // namespace server
