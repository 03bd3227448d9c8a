// Moderators: finding one, talking with one, and their power to silence a player.
#include "server/db/moderator_contact.h"
#include "server/db/user_info.h"
#include "server/features/chat/reports.h"
#include "server/features/login/players.h"
#include "server/op/player.h"
#include "server/table/language.h"

namespace server {
namespace {

bool IsModerator(Call& call, int64_t uid) {
  return call.Get<db::UserInfo>(uid).is_mod == 1;
}

/// Each of the two has a row that names the other.
void NoteContact(Call& call, int64_t other) {
  call.Make<db::ModeratorContact>(call.uid, other).last_contact_time = call.Now();
  call.Make<db::ModeratorContact>(other, call.uid).last_contact_time = call.Now();
}

// Mute and UnMute both come through here, so one check covers both: the caller must be a moderator
// and the target must not be, which also keeps a moderator from silencing himself.
void SilenceUntil(Call& call, int64_t uid, int64_t time) {
  Require(IsModerator(call, call.uid) && !IsModerator(call, uid), refusal::NotAllowed);
  call.Edit<db::UserInfo>(uid).mute_time = time;
  ShowPlayer(call, uid);
}

const Shared<db::ModeratorContact> profileOfModeratorContact([](const db::ModeratorContact& contact,
                                                                Sharing& sharing) {
  BringPlayer(sharing, contact.contact_uid);
});

const OnLogin offerQuestionnaire([](Call& call) {
  call.payload.Set("mod_questionnaire_url", "https://example.com/moderators/apply?account={0}");
});

}  // namespace

/// Finds one whom the player doesn't know yet, if possible in his language.
OPERATION(Player, SearchModerator) {
  // The comparison is strict because a search adds one contact: with a maximum of 20, a player who
  // has 19 may search and one who has 20 may not.
  Require(std::ssize(call.All<db::ModeratorContact>(call.uid)) < WholeConstant("contact_mod_player_num_max"),
          refusal::TooMany);
  const auto& player = call.Get<db::UserInfo>(call.uid);
  const std::string& language = player.mod_language.empty() ? player.language : player.mod_language;
  const db::UserInfo* found = nullptr;
  for (const db::UserInfo* other : call.All<db::UserInfo>()) {
    const bool isNew = other->is_mod == 1 && other->uid != call.uid &&
                       !call.Find<db::ModeratorContact>(call.uid, other->uid);
    // The first new moderator is kept as a fallback and gives way once to one whose mod_language
    // fits. For "en" and candidates with "de", "en", "en", the second is found; from then on the
    // found one fits, and nobody replaces him.
    if (isNew && (found == nullptr || (found->mod_language != language && other->mod_language == language))) {
      found = other;
    }
  }
  Require(found != nullptr, "No other moderator is on duty.");
  // Only the player's own row is written; the moderator's comes with NoteContact, once
  // ContactModerator runs.
  call.Own<db::ModeratorContact>(found->uid).last_contact_time = call.Now();
}

OPERATION(Player, ContactModerator) {
  // One side must be a moderator: the caller if the request says is_mod 1, otherwise the one
  // addressed. The claim is checked against user_info, so two ordinary players can't get in
  // contact this way.
  Require(in.to_uid != call.uid && IsModerator(call, in.is_mod == 1 ? call.uid : in.to_uid),
          refusal::NotAllowed);
  ShowPlayer(call, in.to_uid);
  NoteContact(call, in.to_uid);
}

OPERATION(Player, SetModLanguage) {
  call.Own<db::UserInfo>().mod_language = Row<table::Language>(in.language).Id;
}

OPERATION(Player, ReportModerator) {
  Require(IsModerator(call, in.report_uid), refusal::NotFound);
  Require(!in.content.empty(), "Please say what has happened.");
  FileReport(call, in.report_uid, ReportKind::Moderator, in.content);
}

/// The time is in minutes.
OPERATION(Player, Mute) {
  // The limit is in minutes too, so it is applied before the conversion.
  RequireCount(in.time, WholeConstant("ban_talk_max_time"));
  SilenceUntil(call, in.opp_uid, call.Now() + in.time * Minute);
}

OPERATION(Player, UnMute) {
  SilenceUntil(call, in.opp_uid, 0);
}

}  // namespace server
