// The king's government: titles, gifts, the kingdom's flag, name and board.
#include <algorithm>

#include "server/db/alliance.h"
#include "server/db/king_gift_log.h"
#include "server/db/reign.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance/names.h"
#include "server/features/economy/benefits.h"
#include "server/features/hud/news.h"
#include "server/features/kingdom/kingdoms.h"
#include "server/features/login/players.h"
#include "server/features/mail/mail.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/throne/throne.h"
#include "server/op/contact.h"
#include "server/op/kingdom_war.h"
#include "server/table/kingdom_war_flag.h"
#include "server/table/kingdom_war_king_gift.h"
#include "server/table/kingdom_war_king_title.h"

namespace server {
namespace {

// Carries out the ruler's powers and the changes of ruler, with most of the state in the kingdom's
// Wonder row. Operations reserved for the ruler begin with RequireKing, which returns that row for
// editing. A title is recorded twice, in the throne's titles and on its holder together with the
// benefits, and both must change together. The ruler's own title is the exception: it is not in
// the throne's titles, and king_uid tells who bears it.
const std::string TitleSource = "kingdom_title";

// The table must have a row with Belong 1, as the result is used without a check.
const table::KingdomWarKingTitle& KingsOwnTitle() {
  return *FindRow<table::KingdomWarKingTitle>(
      [](const table::KingdomWarKingTitle& row) { return row.Belong == 1; });
}

/// No title takes the benefits of the last one.
void Bear(Call& call, int64_t uid, const table::KingdomWarKingTitle* title) {
  Call holder = call.As(uid);
  holder.Own<db::UserInfo>().title = title ? title->InternalId : 0;
  SetBenefits(holder, TitleSource, title ? title->Benefits : std::vector<Benefit>());
}

/// The call's player loses it.
void TakeTitle(Call& call, db::Wonder& throne, int64_t title) {
  // The cd stays in the record, so a title taken back can't be passed on before its waiting time
  // is over.
  throne.titles[title].uid = 0;
  Bear(call, call.uid, nullptr);
}

void ShowRuler(Call& call, const db::Wonder& throne) {
  call.Show(throne);
  if (throne.king_uid != 0) {
    ShowPlayer(call, throne.king_uid);
  }
}

// Counts the bytes that don't continue a UTF-8 character, which are those not of the form
// 10xxxxxx. "né" has three bytes but two letters.
size_t LettersIn(std::string_view text) {
  return static_cast<size_t>(std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; }));
}

/// Clients show a kingdom as "North#12" and let the king edit that.
std::string WithoutNumber(std::string name, int64_t kid) {
  const std::string number = "#" + std::to_string(kid);
  if (name.ends_with(number)) {
    name.resize(name.size() - number.size());
  }
  return name;
}

/// A neighbour who rules gives one honour after the other to his allies, to players first.
void HonourAlly(Call& neighbour) {
  const auto& throne = neighbour.Get<db::Wonder>(KingdomOf(neighbour));
  // Picks the first title that is an honour, has no holder and is past its waiting time.
  const auto* title = FindRow<table::KingdomWarKingTitle>([&](const table::KingdomWarKingTitle& row) {
    constexpr int64_t Honour = 0;
    const KingdomTitle record = throne.titles.Get(row.InternalId);
    return row.Belong == 0 && row.Type == Honour && record.uid == 0 && record.cd <= neighbour.Now();
  });
  std::vector<int64_t> allies = MembersOf(neighbour, throne.king_alliance_id);
  // Stable, so players and neighbours each keep their order within the alliance.
  std::ranges::stable_partition(allies, [&](int64_t uid) { return !IsNeighbour(neighbour, uid); });
  // The ruler is passed over because he already bears his own title.
  const auto ally =
      std::ranges::find(allies, 0, [&](int64_t uid) { return neighbour.Get<db::UserInfo>(uid).title; });
  if (IsNeighbour(neighbour, throne.king_uid) && title != nullptr && ally != allies.end()) {
    // Run as the ruler, who need not be the neighbour whose habit this is, because AssignTitle
    // accepts nobody else.
    neighbour.As(throne.king_uid)
        .Run(op::KingdomWarAssignTitle{.title_uid = *ally, .i_title_id = title->InternalId});
  }
}

const Habit honourAlly("honour_ally", 4 * Hour, &HonourAlly);

}  // namespace

// Looks up the throne of the kingdom the caller lives in, so a ruler has no power over any other.
db::Wonder& RequireKing(Call& call) {
  const auto* throne = call.Find<db::Wonder>(call.Get<db::UserInfo>(call.uid).kid);
  Require(throne != nullptr && throne->king_uid == call.uid, "Only the ruler of the kingdom can do this.");
  return call.Edit(*throne);
}

const db::UserInfo& SubjectOf(Call& call, const db::Wonder& throne, int64_t uid) {
  const auto* subject = call.Find<db::UserInfo>(uid);
  Require(subject != nullptr && subject->kid == throne.kid, "This player doesn't live in your kingdom.");
  return *subject;
}

// Works on a vacant throne too, since entries with uid 0 are skipped. Crown relies on that.
void Dethrone(Call& call, db::Wonder& throne) {
  // The ruler's own title is put in by hand, because throne.titles doesn't hold it.
  std::vector<std::pair<int64_t, int64_t>> titles{{KingsOwnTitle().InternalId, throne.king_uid}};
  for (const auto& [title, record] : throne.titles) {
    titles.emplace_back(title, record.uid);
  }
  for (const auto& [title, uid] : titles) {
    if (uid != 0) {
      Bear(call, uid, nullptr);
      Call holder = call.As(uid);
      MailTitle(holder, title, "mail_title_taken");
    }
  }
  // This drops the waiting times as well, so the next ruler can give out all titles at once.
  throne.titles.clear();
  throne.king_gifts = KingGifts{};
  // king_alliance_id is left as it is: AssignKing reads it while the throne is vacant to learn
  // whose leader may choose.
  throne.king_uid = 0;
  throne.announcement.clear();
}

void Crown(Call& call) {
  const auto& king = call.Get<db::UserInfo>(call.uid);
  const auto* alliance = call.Find<db::Alliance>(king.alliance_id);
  db::Wonder& throne = call.Edit<db::Wonder>(king.kid);
  // Must come before king_uid is overwritten, as the old ruler is found through it. It also frees
  // the new ruler from any lesser title he held under the old one.
  Dethrone(call, throne);
  throne.king_uid = king.uid;
  throne.king_alliance_id = king.alliance_id;
  Bear(call, king.uid, &KingsOwnTitle());
  MailTitle(call, KingsOwnTitle().InternalId, "mail_title_given");
  // The raised king_index is the key of the new reign, so the throne's index leads to the latest
  // one.
  db::Reign& reign = call.Make<db::Reign>(king.kid, ++throne.king_index);
  reign.king_uid = king.uid;
  // Name, tag and portrait are copied, so the history shows them as they were at the coronation
  // even if they change later.
  reign.king_name = king.name;
  reign.king_alliance_id = king.alliance_id;
  reign.king_alliance_tag = alliance ? alliance->acronym : "";
  reign.king_portrait = king.portrait;
  reign.king_icon = king.icon;
  reign.time = call.Now();
  Proclaim(call, king.kid, "id_news_new_chief", {king.name});
}

// Call it while the player still belongs to the old kingdom, since his kid picks the throne whose
// record is cleared. Without a title it does nothing.
void GiveUpTitle(Call& call) {
  const db::UserInfo& holder = call.Get<db::UserInfo>(call.uid);
  const auto& throne = call.Get<db::Wonder>(holder.kid);
  Require(throne.king_uid != call.uid, "The ruler can't leave the kingdom.");
  if (holder.title != 0) {
    TakeTitle(call, call.Edit(throne), holder.title);
  }
}

// The call's player receives the letter, so callers pass the holder's call and not the ruler's.
void MailTitle(Call& call, int64_t title, const std::string& text) {
  const Json notice = Json::Object({{"i_title", title},
                                    {"key", text},
                                    {"param", Json::Array({Row<table::KingdomWarKingTitle>(title).Name})}});
  DeliverMail(call, "throne_title", {MailComponent("details_slot_throne_titles", "", notice)});
}

// ---- Who rules ----

OPERATION(KingdomWar, GetWonderInfo) {
  ShowRuler(call, call.Get<db::Wonder>(call.Get<db::UserInfo>(call.uid).kid));
}

OPERATION(KingdomWar, GetTitlesInfo) {
  const auto& throne = call.Get<db::Wonder>(in.kingdom_id);
  ShowRuler(call, throne);
  for (const auto& [title, record] : throne.titles) {
    // Records without a holder remain in the list for their waiting time.
    if (record.uid != 0) {
      ShowPlayer(call, record.uid);
    }
  }
}

OPERATION(KingdomWar, GetKingHistory) {
  Json list = Json::Array();
  for (const db::Reign* reign : call.All<db::Reign>(in.kingdom_id)) {
    list.Add(ToJson(*reign));
  }
  call.payload = Json::Object({{"list", std::move(list)}});
}

/// The leader of the alliance that has won the throne names one of its members.
OPERATION(KingdomWar, AssignKing) {
  const auto& throne = call.Get<db::Wonder>(call.Get<db::UserInfo>(call.uid).kid);
  const auto* winner = call.Find<db::Alliance>(throne.king_alliance_id);
  Require(winner != nullptr && winner->alliance_creator_id == call.uid,
          "Only the leader of the alliance that has won the throne appoints the ruler.");
  // A sitting ruler can't be replaced this way; the seat must be empty first.
  Require(throne.king_uid == 0, refusal::AlreadyDone);
  Require(SubjectOf(call, throne, in.king_uid).alliance_id == winner->alliance_id, refusal::NoAlly);
  Call king = call.As(in.king_uid);
  Crown(king);
}

// ---- Titles ----

OPERATION(KingdomWar, AssignTitle) {
  db::Wonder& throne = RequireKing(call);
  const auto& title = Row<table::KingdomWarKingTitle>(in.i_title_id);
  Require(title.Belong == 0, refusal::NotAllowed);
  // This also keeps the ruler from honouring himself, since he bears his own title.
  Require(SubjectOf(call, throne, in.title_uid).title == 0, "This player already has a title.");
  KingdomTitle& record = throne.titles[title.InternalId];
  Require(record.uid == 0, "Somebody else has this title.");
  Require(record.cd <= call.Now(), refusal::NotReady);
  // The waiting time runs from the award and not from the loss: a title given at 1000 with a
  // ChangeCd of 600 and cancelled at 1200 is free again at 1600.
  record = {.uid = in.title_uid, .cd = call.Now() + title.ChangeCd};
  Bear(call, in.title_uid, &title);
  Call holder = call.As(in.title_uid);
  MailTitle(holder, title.InternalId, "mail_title_given");
}

OPERATION(KingdomWar, CancelTitle) {
  db::Wonder& throne = RequireKing(call);
  Call holder = call.As(throne.titles.Get(in.i_title_id).uid);
  // The ruler's own title ends here too, because it has no record in throne.titles.
  Require(holder.uid != 0, refusal::NotFound);
  TakeTitle(holder, throne, in.i_title_id);
  MailTitle(holder, in.i_title_id, "mail_title_taken");
}

// ---- Flag, name and board ----

OPERATION(KingdomWar, GetFlagList) {
  std::vector<const table::KingdomWarFlag*> flags;
  for (const auto& flag : Rows<table::KingdomWarFlag>()) {
    flags.push_back(&flag);
  }
  // Sorts pointers, so the table keeps its order, and flags of equal priority stay in that order.
  std::ranges::stable_sort(flags, {}, &table::KingdomWarFlag::Priority);
  Json list = Json::Array();
  for (const auto* flag : flags) {
    list.Add(flag->InternalId);
  }
  call.payload = Json::Object({{"list", std::move(list)}});
}

OPERATION(KingdomWar, SetKingdomFlag) {
  db::Wonder& throne = RequireKing(call);
  Require(throne.last_change_flag_time + WholeConstant("kingdom_flag_change_cd") <= call.Now(),
          refusal::NotReady);
  throne.flag = Row<table::KingdomWarFlag>(in.flag).InternalId;
  throne.last_change_flag_time = call.Now();
}

OPERATION(KingdomWar, SetKingdomName) {
  constexpr size_t Shortest = 3;  // in bytes of UTF-8, like players' names
  constexpr size_t Longest = 16;
  db::Wonder& throne = RequireKing(call);
  Require(throne.last_change_name_time + WholeConstant("kingdom_name_change_cd") <= call.Now(),
          refusal::NotReady);
  // The number goes first and the blanks after it, so that "North #12" in kingdom 12 becomes
  // "North" without a trailing blank.
  const std::string typed = WithoutNumber(in.name, throne.kid);
  const std::string name(WithoutOuterBlanks(typed));
  // The byte must be unsigned: as a negative char, each byte of a non-ASCII letter would count as
  // smaller than a blank and the name would be refused.
  const bool isPlain =
      std::ranges::none_of(name, [](unsigned char byte) { return byte < ' ' || byte == '<'; });
  Require(isPlain && name.size() >= Shortest && name.size() <= Longest,
          "This name is too short or too long, or has characters that aren't allowed.");
  throne.name = name;
  throne.last_change_name_time = call.Now();
}

OPERATION(KingdomWar, SetAnnouncement) {
  constexpr size_t Longest = 300;
  db::Wonder& throne = RequireKing(call);
  // Counted in letters, unlike the kingdom's name, so that text in any script may be equally long.
  Require(LettersIn(in.announcement) <= Longest, refusal::TooMany);
  throne.announcement = in.announcement;
}

// ---- Gifts ----

OPERATION(KingdomWar, SearchUser) {
  const int64_t kid = call.Get<db::UserInfo>(call.uid).kid;
  // The general search does the finding, and its result is then narrowed to players of the
  // caller's own kingdom.
  const Json found = call.Run(op::ContactSearchUser{.name = in.name});
  call.payload = Json::Array();
  for (const Json& player : found.Items()) {
    if (player["kid"].AsLong() == kid) {
      call.payload.Add(player);
    }
  }
}

OPERATION(KingdomWar, AssignGift) {
  db::Wonder& throne = RequireKing(call);
  const auto& gift = Row<table::KingdomWarKingGift>(in.i_king_gift);
  const auto& receiver = SubjectOf(call, throne, in.to_uid);
  Require(receiver.uid != call.uid, refusal::NotAllowed);
  KingGifts& given = throne.king_gifts;
  // One gift per player and reign, whatever its kind. The limit on each kind is checked separately
  // below, and Dethrone resets both.
  Require(std::ranges::count(given.sent_users, receiver.uid) == 0,
          "This player already has a gift of yours.");
  Require(given.sent_num.Get(gift.InternalId) < gift.Max, "You have given all gifts of this kind.");
  ++given.sent_num[gift.InternalId];
  given.sent_users.push_back(receiver.uid);
  Call subject = call.As(receiver.uid);
  AttachGift(subject, DeliverMail(subject, "king_gift"), AmountsOf(gift.Reward));
  auto& entry = AddToLog<db::KingGiftLog>(call, "king_gift", throne.kid);
  entry.time = call.Now();
  entry.i_king_gift = gift.InternalId;
  entry.king_uid = call.uid;
  // Both names are copied, so the entry keeps those borne on the day of the gift.
  entry.king_name = call.Get<db::UserInfo>(call.uid).name;
  entry.uid = receiver.uid;
  entry.name = receiver.name;
}

OPERATION(KingdomWar, GetGiftLog) {
  TellLog<db::KingGiftLog>(call);
}

}  // namespace server
