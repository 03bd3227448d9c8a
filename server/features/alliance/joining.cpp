// The ways into an alliance: founding one, joining an open one, applying, and being invited.
#include "server/db/alliance_invite_apply.h"
#include "server/db/city.h"
#include "server/db/user_info.h"
#include "server/db/user_info_ext.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance/names.h"
#include "server/features/alliance/neighbourly.h"
#include "server/features/economy/goods.h"
#include "server/features/login/players.h"
#include "server/features/mail/mail.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance.h"

namespace server {
namespace {

// Checks who may enter an alliance and brings him in. Founding, joining, an accepted application
// and an accepted invitation all end in Admit, which has the last word on a free seat and on a
// second alliance. Applications and invitations are rows of one table, told apart by their status,
// with at most one row for a player and an alliance. An operation that answers or withdraws one
// first fetches it with RequestOf, which insists on the right status. Neighbours take part through
// intended operations that run some seconds later and pass the same checks.
constexpr int64_t Seats = 100;
constexpr int64_t FirstAllianceChannel = 1'000'000;  // each alliance has two
constexpr int64_t CommentLimit = 200;
constexpr int64_t SecondsToAccept = 4;
constexpr int64_t SecondsToApprove = 30;  // time enough to add a message, or to think again

// A request holds little more than ids, so the player and the alliance it names are brought along
// for whoever receives it.
const Shared<db::AllianceInviteApply> partiesOfRequest([](const auto& request, Sharing& sharing) {
  BringPlayer(sharing, request.uid);
  sharing.Bring<db::Alliance>(request.alliance_id);
  sharing.Bring<db::AllianceExt>(request.alliance_id);
});

// The kingdom is part of the key and comes from the alliance, so new rows must be stored with the
// alliance's kingdom, too. Null means that there is neither an application nor an invitation.
const db::AllianceInviteApply* FindRequest(Call& call, int64_t allianceId, int64_t uid) {
  return call.Find<db::AllianceInviteApply>(call.Get<db::Alliance>(allianceId).kid, allianceId, uid);
}

// The status keeps the two kinds apart: a player can't accept his own application as if it were an
// invitation. The message follows the status asked for, also when a row of the other kind exists.
const db::AllianceInviteApply& RequestOf(Call& call, int64_t allianceId, int64_t uid, int64_t status) {
  const auto* request = FindRequest(call, allianceId, uid);
  Require(request && request->status == status,
          status == Asking ? "This application is no longer open." : "This invitation is no longer open.");
  return *request;
}

// Any other word is refused rather than taken for a denial.
bool IsAccepted(const std::string& answer) {
  Require(answer == "accept" || answer == "deny", refusal::BadArgument);
  return answer == "accept";
}

void RequireNoAlliance(Call& call) {
  Require(AllianceOf(call) == 0, "You are in an alliance already.");
}

/// Refuses unless the player meets what that alliance asks of newcomers.
const db::Alliance& AllianceInReach(Call& call, int64_t allianceId) {
  // Whether the alliance is private is left to the caller, as applying is allowed either way;
  // whether it has a free seat is left to Admit.
  RequireNoAlliance(call);
  const auto& alliance = call.Get<db::Alliance>(allianceId);
  Require(alliance.kid == call.Get<db::UserInfo>(call.uid).kid, "This alliance is in another kingdom.");
  Require(MeetsRequirements(call, alliance), refusal::Locked);
  return alliance;
}

/// The news comes before the members' welcome.
void Join(Call& call, int64_t allianceId) {
  TellOfMembers(call, allianceId, "alliance_member", "join", {call.uid});
  Admit(call, allianceId);
}

// The figures are taken when the invitation is sent. The one called battle_power is the sum of
// both powers: 300 in battle and 200 in economy are shown as 500, unlike in the lists of
// alliances, which keep them apart.
void MailInvitation(Call& call, const db::Alliance& alliance, int64_t guest) {
  const db::AllianceExt& power = CountPower(call, alliance.alliance_id);
  const Json overview = Json::Object({{"alliance_id", alliance.alliance_id},
                                      {"alliance_name", alliance.name},
                                      {"alliance_acronym", alliance.acronym},
                                      {"symbol", alliance.symbol_code},
                                      {"language", alliance.language},
                                      {"member_count", alliance.member_count},
                                      {"battle_power", power.battle_power + power.economic_power},
                                      {"uid", alliance.alliance_creator_id},
                                      {"name", call.Get<db::UserInfo>(alliance.alliance_creator_id).name}});
  Call recipient = call.As(guest);
  DeliverMail(recipient, "alliance_invitation", {MailComponent("alliance_invitation", "", overview)});
}

}  // namespace

// Both limits are inclusive and both must be met: with a level limit of 28, level 28 passes and 27
// doesn't. Economic power doesn't count.
bool MeetsRequirements(Call& call, const db::Alliance& alliance) {
  return call.Get<db::UserInfoExt>(call.uid).battle_power >= alliance.power_limit &&
         call.Get<db::City>(call.uid).level >= alliance.level_limit;
}

OPERATION(Alliance, CreateAlliance) {
  RequireNoAlliance(call);
  // The name is settled before anything is paid or stored.
  const std::string name = FreeAllianceName(call, in.name);
  // The free level itself costs nothing; only cities below it pay.
  if (call.Get<db::City>(call.uid).level < WholeConstant("alliance_create_free_level")) {
    PayDiamonds(call, WholeConstant("alliance_create_diamond_cost"));
  }
  const auto& founder = call.Get<db::UserInfo>(call.uid);
  const int64_t id = call.NextId("alliance");
  // Each id owns an even and an odd channel number: alliance 1 gets 1000002 and 1000003, alliance
  // 2 the next two, so they never overlap.
  call.Add(db::Alliance{.alliance_id = id,
                        .alliance_creator_id = call.uid,
                        .kid = founder.kid,
                        .name = name,
                        .acronym = TagFor(call, name),
                        .level = 1,
                        .public_message = WithinLimit(in.public_message, MottoLimit),
                        .chat_channel = FirstAllianceChannel + 2 * id,
                        .push_channel = FirstAllianceChannel + 2 * id + 1,
                        .member_max = Seats,
                        .language = founder.language.empty() ? "all" : founder.language});
  // The alliance's row has to exist before its first member enters. The title is given explicitly,
  // since Admit would otherwise make the founder a vassal.
  Admit(call, id, title::Lord);
  // This goes to the log but not to the chat, where nobody else could read it yet.
  LogMembers(call, id, "join", {call.uid});
}

OPERATION(Alliance, JoinAlliance) {
  // AllianceInReach runs first, so a player who couldn't enter anyway learns that reason and not
  // that the alliance is private.
  Require(AllianceInReach(call, in.alliance_id).is_private == 0, "This alliance only takes applications.");
  Join(call, in.alliance_id);
}

OPERATION(Alliance, ApplyAlliance) {
  const db::Alliance& alliance = AllianceInReach(call, in.alliance_id);
  // A row of either kind blocks another one, as both would have the same key. An invited player is
  // sent to his invitation instead.
  if (const auto* request = FindRequest(call, in.alliance_id, call.uid)) {
    Refuse(request->status == Asking ? "You have applied already." : "You are invited: see Join requests.");
  }
  call.Add(db::AllianceInviteApply{
      .kid = alliance.kid, .alliance_id = in.alliance_id, .uid = call.uid, .status = Asking});
  // The acceptance is intended for whoever leads now. When it runs, it checks rank and row again,
  // so an application revoked in the meantime isn't accepted.
  Intend(call, alliance.alliance_creator_id, SecondsToApprove,
         op::AllianceDenyOrAcceptApplyByAlliance{
             .alliance_id = in.alliance_id, .apply_uid = call.uid, .type = "accept"});
}

OPERATION(Alliance, ApplyComment) {
  // A comment can be added or replaced while the application is open; an invitation takes none.
  call.Edit(RequestOf(call, in.alliance_id, call.uid, Asking)).comment =
      WithinLimit(in.comment, CommentLimit);
}

OPERATION(Alliance, RevokeApply) {
  call.Remove(RequestOf(call, in.alliance_id, call.uid, Asking));
}

OPERATION(Alliance, DenyOrAcceptApplyByAlliance) {
  RequireTitle(call, title::Duke, in.alliance_id);
  // Removed for either answer, because a denial never reaches Admit, which would otherwise drop
  // the player's requests.
  call.Remove(RequestOf(call, in.alliance_id, in.apply_uid, Asking));
  // From here two players are involved: the officer's call answers, while admission, mail and deed
  // belong to the applicant. Passing the wrong one to Admit would try to admit the officer.
  Call applicant = call.As(in.apply_uid);
  if (IsAccepted(in.type)) {
    TellOfMembers(call, in.alliance_id, "alliance_member", "permit", {call.uid, in.apply_uid});
    // The alliance's demands were checked when he applied and aren't checked again, so limits
    // raised since then don't stop him.
    Admit(applicant, in.alliance_id);
    TellByMail(applicant, in.alliance_id, "alliance_acceptance");
  } else {
    TellByMail(applicant, in.alliance_id, "alliance_refusal");
    // The deed is the applicant's, not the officer's, just as when a guest declines an invitation
    // himself.
    Report(applicant, deed::StayedOutside, in.alliance_id);
  }
}

OPERATION(Alliance, SendAllianceInvite) {
  const db::Alliance& alliance = RequireTitle(call, title::Duke, in.alliance_id);
  const auto& guest = call.Get<db::UserInfo>(in.invite_uid);
  Require(guest.alliance_id == 0, "This player is in an alliance already.");
  Require(guest.kid == alliance.kid, "This player lives in another kingdom.");
  if (IsNeighbour(call, call.uid)) {  // he may have refused another one since this was intended
    Call player = call.As(guest.uid);
    Require(CanBeAsked(player, in.alliance_id), refusal::NotAllowed);
  }
  // An application isn't turned into an invitation: the officer has to answer it where it is
  // listed.
  if (const auto* request = FindRequest(call, in.alliance_id, guest.uid)) {
    Refuse(request->status == Asking ? "This player has applied: see Members."
                                     : "This player is invited already.");
  }
  // The row must be there before the guest's answer runs, since that looks for an open invitation.
  call.Add(db::AllianceInviteApply{
      .kid = alliance.kid, .alliance_id = in.alliance_id, .uid = guest.uid, .status = Invited});
  MailInvitation(call, alliance, guest.uid);
  LogMembers(call, in.alliance_id, "invite", {call.uid, guest.uid});
  // By then the invitation may have been revoked or the guest may have joined elsewhere; the
  // operation finds out by itself.
  Intend(call, guest.uid, SecondsToAccept,
         op::AllianceDenyOrAcceptInviteByUser{.alliance_id = in.alliance_id, .type = "accept"});
}

OPERATION(Alliance, RevokeInviteByAlliance) {
  RequireTitle(call, title::Duke, in.alliance_id);
  // An application can't be removed this way, without an answer to the player. The mail isn't
  // touched, but accepting from it afterwards is refused.
  call.Remove(RequestOf(call, in.alliance_id, in.invite_uid, Invited));
}

// Whoever is invited needn't meet the alliance's requirements.
OPERATION(Alliance, DenyOrAcceptInviteByUser) {
  call.Remove(RequestOf(call, in.alliance_id, call.uid, Invited));
  if (IsAccepted(in.type)) {
    // A private alliance is open to him as well, since the invitation stands for its consent. A
    // full one still refuses him in Admit.
    Join(call, in.alliance_id);
  } else {
    Report(call, deed::StayedOutside, in.alliance_id);
  }
}

}  // namespace server
