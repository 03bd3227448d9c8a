// Contacts: invitations, friends and blocks. Each of the two players has a row that names the other.
#include <algorithm>
#include <set>

#include "base/unicode.h"
#include "server/db/chat_line.h"
#include "server/db/contact.h"
#include "server/db/muted_conversation.h"
#include "server/db/user_info.h"
#include "server/features/chat/chat.h"
#include "server/features/login/players.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/contact.h"
#include "server/rules/tables.h"

namespace server {
namespace {

/// The values of contact.status.
enum Relation : int64_t {
  // The values pair up across the two rows: Invites faces IsInvited, Friend faces Friend, and
  // Blocks faces IsBlocked, or Blocks when both have blocked.
  Stranger = 0,
  Blocks = 10,
  IsBlocked = 11,
  Invites = 20,
  IsInvited = 21,
  Friend = 30
};

constexpr int64_t SecondsToAccept = 3;

// A missing row reads as Stranger, so two players who never met look the same as two whose rows
// were removed.
Relation RelationOf(Call& call, int64_t uid, int64_t other) {
  const auto* contact = call.Find<db::Contact>(uid, other);
  return contact ? static_cast<Relation>(contact->status) : Stranger;
}

/// His client may not have heard of a new block yet.
void RequireNoBlock(Call& call, int64_t other) {
  Require(!IsBlockBetween(call, other), "One of you has blocked the other.");
}

// Stranger is kept as no row at all, which RelationOf reads back as Stranger.
void SetRelation(Call& call, int64_t uid, int64_t other, Relation relation) {
  db::Contact& contact = call.Make<db::Contact>(uid, other);
  contact.status = relation;
  contact.mtime = call.Now();
  if (relation == Stranger) {
    call.Remove(contact);
  }
}

// Writes both rows of the pair together, so that the two sides cannot disagree. The check comes
// first: nothing is written for the player himself or for a uid that does not exist.
void Relate(Call& call, int64_t other, Relation own, Relation his) {
  Require(other != call.uid && call.Find<db::UserInfo>(other), refusal::NotFound);
  SetRelation(call, call.uid, other, own);
  SetRelation(call, other, call.uid, his);
}

/// `most` names the constant that says how many contacts of a kind a player may have.
bool HasRoom(Call& call, int64_t uid, Relation relation, const char* most) {
  const auto isAlike = [&](const db::Contact* contact) { return contact->status == relation; };
  // The comparison is strict because the new contact is not counted yet: with a limit of 50, a
  // player who has 49 gets one more, and one who has 50 does not.
  return std::ranges::count_if(call.All<db::Contact>(uid), isAlike) < WholeConstant(most);
}

void RequireRoomForFriend(Call& call) {
  Require(HasRoom(call, call.uid, Friend, "contact_max_friend"), refusal::TooMany);
}

/// The lists of both may have filled since the invitation.
void BecomeFriends(Call& call, int64_t inviter) {
  // Both lists are checked before either row changes. The second check has a message of its own,
  // since it is the inviter's list that is full and not the caller's.
  RequireRoomForFriend(call);
  Require(HasRoom(call, inviter, Friend, "contact_max_friend"),
          "This player has no room left for another contact.");
  Relate(call, inviter, Friend, Friend);
}

/// Everybody with whom the player has exchanged lines. A player's channel is his uid.
std::set<int64_t> PartnersOf(Call& call) {
  std::set<int64_t> uids;
  for (const db::ChatLine* line : call.All<db::ChatLine>()) {
    // For a line between two other players this gives its sender; the condition below then drops
    // the line.
    const int64_t other = line->from == call.uid ? line->to : line->from;
    if (line->partner != 0 && (line->from == call.uid || line->to == call.uid) &&
        call.Find<db::UserInfo>(other)) {
      uids.insert(other);
    }
  }
  return uids;
}

const Shared<db::Contact> profileOfContact([](const db::Contact& contact, Sharing& sharing) {
  BringPlayer(sharing, contact.contact_uid);
});

/// Once it has the contacts, the client fetches the history of its private chats.
const OnLoader loadContacts(Loader::Branch, "Contact:GetContact");

}  // namespace

// The player's own row is enough to see a block from either side, because Relate writes the
// matching value into both rows.
bool IsBlockBetween(Call& call, int64_t other) {
  const Relation relation = RelationOf(call, call.uid, other);
  return relation == Blocks || relation == IsBlocked;
}

// Also true when the block is mutual, as each row then says Blocks; false if he is merely the one
// who is blocked.
bool HasBlocked(Call& call, int64_t other) {
  return RelationOf(call, call.uid, other) == Blocks;
}

// Inviting somebody whose own invitation is still open accepts that one instead. Otherwise just
// the caller's room is checked here; the other's is checked in BecomeFriends, when the invitation
// is accepted.
OPERATION(Contact, Add) {
  RequireNoBlock(call, in.contact_uid);
  const Relation relation = RelationOf(call, call.uid, in.contact_uid);
  Require(relation != Friend, refusal::AlreadyDone);
  if (relation == IsInvited) {
    BecomeFriends(call, in.contact_uid);
    return;
  }
  RequireRoomForFriend(call);
  Relate(call, in.contact_uid, Invites, IsInvited);
  if (IsOnline(call, in.contact_uid)) {  // a neighbour who is away never answers
    // The operation is carried out as the neighbour, so the contact that it names is the inviter,
    // the present caller.
    Intend(call, in.contact_uid, SecondsToAccept, op::ContactAccept{.contact_uid = call.uid});
  }
}

OPERATION(Contact, Accept) {
  RequireNoBlock(call, in.contact_uid);
  // The inviter's own row says Invites, so he cannot accept his invitation in the other's place.
  Require(RelationOf(call, call.uid, in.contact_uid) == IsInvited, refusal::NotFound);
  BecomeFriends(call, in.contact_uid);
}

OPERATION(Contact, Deny) {
  RequireNoBlock(call, in.contact_uid);
  Require(RelationOf(call, call.uid, in.contact_uid) == IsInvited, refusal::NotFound);
  Relate(call, in.contact_uid, Stranger, Stranger);
}

OPERATION(Contact, Remove) {
  // Without this check a blocked player could lift the block himself, since Relate below clears
  // both rows. The relation is not tested further, so the operation ends a friendship and
  // withdraws an invitation alike.
  RequireNoBlock(call, in.contact_uid);
  Relate(call, in.contact_uid, Stranger, Stranger);
}

OPERATION(Contact, Block) {
  Require(HasRoom(call, call.uid, Blocks, "contact_max_block"), refusal::TooMany);
  // The other may have blocked the player before. His row must then go on saying Blocks; IsBlocked
  // would wipe out his own block.
  const bool isMutual = RelationOf(call, in.contact_uid, call.uid) == Blocks;
  Relate(call, in.contact_uid, Blocks, isMutual ? Blocks : IsBlocked);
}

OPERATION(Contact, UnBlock) {
  Require(RelationOf(call, call.uid, in.contact_uid) == Blocks, refusal::NotFound);
  // Takes back one side of the block. If A and B block each other and A unblocks, A's row becomes
  // IsBlocked and B's stays Blocks; if A alone had blocked, both rows go.
  const bool isMutual = RelationOf(call, in.contact_uid, call.uid) == Blocks;
  Relate(call, in.contact_uid, isMutual ? IsBlocked : Stranger, isMutual ? Blocks : Stranger);
}

OPERATION(Contact, GetContact) {
  Json partners = Json::Array();
  for (const int64_t uid : PartnersOf(call)) {
    ShowPlayer(call, uid);
    partners.Add(uid);
  }
  const int64_t ownTag = call.Get<db::UserInfo>(call.uid).pl_tag;
  call.payload = Json::Object({{"group_tags", Json::Array({ownTag})}, {"last_contact_list", partners}});
}

OPERATION(Contact, SetIgnoreNotifaciton) {
  Require(call.Find<db::UserInfo>(in.contact_uid), refusal::NotFound);
  // The row itself is the setting: it exists while the conversation is muted. It is fetched before
  // the test so that there is one to remove when the value is false.
  const auto& muted = call.Own<db::MutedConversation>(in.contact_uid);
  if (!in.value) {
    call.Remove(muted);
  }
}

OPERATION(Contact, SearchUser) {
  call.payload = Json::Array();
  for (const db::UserInfo* user : call.All<db::UserInfo>()) {
    // Both names are lowered, so case does not matter, and a match anywhere in the name counts.
    if (user->uid != call.uid && ToLower(user->name).find(ToLower(in.name)) != std::string::npos) {
      ShowPlayer(call, user->uid);
      call.payload.Add(Json::Object({{"uid", user->uid},
                                     {"kid", user->kid},
                                     {"name", user->name},
                                     {"portrait", user->portrait},
                                     {"icon", user->icon}}));
    }
  }
}

}  // namespace server
