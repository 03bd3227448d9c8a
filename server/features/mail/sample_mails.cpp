// The seasoned player has met every kind of report. Those whose events the server can't play are made up
// here, about places, beasts and benefits that are really there.
#include <algorithm>

#include "server/db/alliance.h"
#include "server/db/beast.h"
#include "server/db/super_mine.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/economy/timed_buffs.h"
#include "server/features/mail/mail.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/throne/throne.h"
#include "server/table/alliance_boss_main.h"
#include "server/table/buff.h"
#include "server/table/event_fallen_knight_main.h"
#include "server/table/kingdom_war_king_title.h"
#include "server/table/mail.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

// Fills the mailbox of a seasoned new player with one-off reports, using real mines, beasts and
// buffs where the world has them and fixed numbers elsewhere. Two handlers share the work:
// RememberFormerMine delivers an empty mail early so that it stands first, and GiveSamples runs in
// the last stage, when it either fills that mail in, through ReportHeldMine, or removes it if the
// player has no alliance. FormerMineMail is the link between them, as it finds the mail again by
// its kind.
constexpr const char* FormerMine = "super_mine_taken";

Json PlaceOf(int64_t x, int64_t y) {
  return Json::Object({{"k", 1}, {"x", x}, {"y", y}});
}

// Works on its own copy of the object, so a place or a face can be extended without a change to
// the one it came from.
Json With(Json object, std::initializer_list<std::pair<std::string_view, Json>> members) {
  for (const auto& [name, value] : members) {
    object.Set(name, value);
  }
  return object;
}

// Here the place travels inside the component, whereas ReportHeldMine sets it on the mail itself.
void ReportFreeMine(Call& call, const db::SuperMine& mine) {
  DeliverMail(call, "super_mine_scouted",
              {MailComponent("banner"), MailComponent("radar_super_mine_no_guard", "",
                                                      Json::Object({{"resource_id", mine.building_id},
                                                                    {"kid", mine.kid},
                                                                    {"map_x", mine.map_x},
                                                                    {"map_y", mine.map_y}}))});
}

const db::Mail* FormerMineMail(Call& call) {
  const auto mails = call.All<db::Mail>(call.uid);
  // The list holds pointers; the projection reads i_mail through each of them, and the kind is
  // compared by its number in the table, not by its name.
  const auto found = std::ranges::find(mails, IdOf<table::Mail>(FormerMine), &db::Mail::i_mail);
  return found == mails.end() ? nullptr : *found;
}

void ReportHeldMine(Call& call, const db::SuperMine& mine) {
  // Both mails of this method speak of the same mine, so the earlier victory and the later
  // scouting agree on the place.
  const Json victory = With(PlaceOf(mine.map_x, mine.map_y), {{"defender", "Morgana"}, {"points", 350}});
  if (const db::Mail* mail = FormerMineMail(call)) {
    // Edited in place rather than delivered anew: the mail keeps its early position and its
    // backdated ctime.
    call.Edit(*mail).data = Json::Array({MailComponent("slot_occupy_super_mine", "", victory)});
  }
  const Json gold = Json::Object({{"resource", Json::Array({12000, 480000})}});
  SetPlace(DeliverMail(call, "super_mine_scouted",
                       {MailComponent("banner"), MailComponent("radar_super_mine", "", gold)}),
           mine.kid, mine.map_x, mine.map_y);
}

// An owner of 0 means that no alliance holds the mine.
bool IsFree(const db::SuperMine* mine) {
  return mine->owner_alliance_id == 0;
}

void ReportSuperMines(Call& call) {
  const auto mines = call.All<db::SuperMine>();
  // At most one free and one held mine are reported, the first of each in the list. Either search
  // may end without a find, and then its mail is left out.
  if (const auto mine = std::ranges::find_if(mines, &IsFree); mine != mines.end()) {
    ReportFreeMine(call, **mine);
  }
  if (const auto mine = std::ranges::find_if_not(mines, &IsFree); mine != mines.end()) {
    ReportHeldMine(call, **mine);
  }
}

void ReportBeast(Call& call) {
  for (const db::Beast* beast : call.All<db::Beast>(call.uid)) {
    // One mail for each beast that is still locked. The beast's number becomes the name of the
    // member: beast 7 gives {"7": 1}.
    if (beast->is_unlock == 0) {
      const Json tracks = Json::Object({{std::to_string(beast->i_beast), 1}});
      DeliverMail(call, "beast_found", {MailComponent("intelligence_beast", "", tracks)});
    }
  }
}

/// The thanks of the resistance.
void GiveBenefit(Call& call) {
  // The same value starts the buff and is told in the mail, so the two can't disagree.
  constexpr int64_t Duration = 25 * Hour;
  const int64_t harvest = IdOf<table::Buff>("buff_harvest");
  StartBuff(call, harvest, "timer_quest", Duration);
  DeliverMail(
      call, "benefit_gift",
      {MailComponent("timer_buff_reward", "", Json::Object({{"i_buff", harvest}, {"duration", Duration}}))});
}

void ReportPortal(Call& call) {
  const auto& boss = Row<table::AllianceBossMain>("alliance_boss_1");
  // The numbers are made to fit each other: the two fighters below do 30000 and 12000 damage,
  // which is the 42000 taken here. The 104000 of all three rallies includes it. Whoever changes
  // one of them must change the others.
  const Json defender =
      Json::Object({{"i_alliance_boss", boss.InternalId}, {"reduce_hp", 42000}, {"left_hp", 96000}});
  // The second fighter is the first neighbour, so this needs a world in which the player has at
  // least one.
  const int64_t ally = Neighbours(call).front();
  DeliverMail(call, "portal_report",
              {MailComponent("banner"),
               MailComponent("alliance_boss_overview", "",
                             Json::Object({{"attacker", FaceOf(call, call.uid)}, {"defender", defender}})),
               MailComponent("alliance_boss_stats", "",
                             With(FaceOf(call, call.uid), {{"troops_num", 12000}, {"damage", 30000}})),
               MailComponent("alliance_boss_stats", "",
                             With(FaceOf(call, ally), {{"troops_num", 5000}, {"damage", 12000}})),
               MailComponent("alliance_boss_result_detail", "",
                             Json::Object({{"i_alliance_boss", boss.InternalId},
                                           {"rally_times", 3},
                                           {"total_damage", 104000},
                                           {"msg_key", "mail_portal_boss_stands"}}))});
}

void ReportKnights(Call& call) {
  // The ratio follows from the troops: 3100 of 4000 are 77.5 percent. It is a text here, but a
  // plain number as kill_ratio further down.
  const Json knights =
      With(PlaceOf(140, 90),
           {{"level", 1}, {"start_troops", 4000}, {"lost_troops", 3100}, {"lost_ratio", "77.5%"}});
  const Json defender =
      With(FaceOf(call, call.uid), {{"key", "mail_knights_met"}, {"param", Json::Array({"1"})}});
  DeliverMail(
      call, "knights_report",
      {MailComponent("banner"),
       MailComponent("knight_overview", "", Json::Object({{"attacker", knights}, {"defender", defender}})),
       MailComponent("knight_memeber_stats", "",
                     With(FaceOf(call, call.uid), {{"power_lost", 5400},
                                                   {"lost_troops", 120},
                                                   {"wounded_troops", 480},
                                                   {"kill_ratio", 77.5},
                                                   {"score", 260}}))});
}

void SendNotices(Call& call) {
  MailTitle(call, IdOf<table::KingdomWarKingTitle>("title_herald"), "mail_title_taken");
  // The parameters are texts, even the moment one day ahead. The entry "2" under type marks the
  // second of them as a time.
  const Json hint =
      Json::Object({{"key", "mail_road_closed"},
                    {"param", Json::Array({"id_uppercase_mail", std::to_string(call.Now() + Day)})},
                    {"type", Json::Object({{"2", "time"}})}});
  // Unlike the other two texts, this one has a title and a subject, so its keys and parameters are
  // grouped by those names.
  const Json news =
      Json::Object({{"keys", Json::Object({{"title", "mail_news_title"}, {"subject", "mail_news_subject"}})},
                    {"param", Json::Object({{"subject", Json::Array({"12"})}})}});
  const Json advice = Json::Object({{"key", "mail_news_advice"}, {"param", Json::Array({"3"})}});
  DeliverMail(call, "system_news",
              {MailComponent("banner"), MailComponent("text_hint_2", "", news),
               MailComponent("text_hint", "", hint), MailComponent("text_hint_4", "", advice),
               MailComponent("button", "vip"), MailComponent("button", "power_up")});
}

/// One for each way in which a gift can depend on something.
void SendGifts(Call& call) {
  const Amounts gold{{IdOf<table::ResourceMain>("resource_gold"), 1000}};
  // Must run after AttachGift: it rewrites the last component of the mail, which has to be the
  // gift's button by then and must already have a data member, since the result of Find is used
  // unchecked. The gift itself stays as it is; what changes is the button's type and one value in
  // its data.
  const auto replaceButton = [](db::Mail& mail, const char* kind, const char* name, Json value) {
    Json& button = mail.data.Items().back();
    button.Set("type", kind);
    button.Find("data")->Set(name, std::move(value));
  };
  db::Mail& update = DeliverMail(call, "system_update");
  AttachGift(call, update, gold);
  replaceButton(update, "app_update", "version", "1.0.0");
  db::Mail& survey = DeliverMail(call, "system_survey");
  AttachGift(call, survey, gold);
  replaceButton(survey, "goto_link", "links", Json::Object({{"default", "https://localhost/survey"}}));
  // The flag lies in the mail's param, not in its button, and is the text "true" rather than a
  // boolean.
  survey.param.Set("data", Json::Object({{"disable_gain_attachment", "true"}}));
}

bool IsSeasonedPlayer(Call& call, Account account) {
  // The neighbours are players, too, and may not get these mails, whatever their account.
  return account == Account::Seasoned && !IsNeighbour(call, call.uid);
}

/// His alliance had a mine some days ago. Lists go by the order of arrival, so this mail comes before all
/// others, and is filled in when there are mines.
void RememberFormerMine(Call& call, Account account) {
  if (IsSeasonedPlayer(call, account)) {
    // Delivered without components, as there is nothing to tell yet. The time is set back so that
    // the mail looks as old as its story.
    DeliverMail(call, FormerMine).ctime = call.Now() - 5 * Day;
  }
}

/// What the player's alliance has been through. Only the first player of a world is in one.
void ReportOfAlliance(Call& call) {
  ReportSuperMines(call);
  ReportPortal(call);
  ReportKnights(call);
}

void GiveSamples(Call& call, Account account) {
  if (!IsSeasonedPlayer(call, account)) {
    return;
  }
  // Reports of mines, portals and knights make sense only for a member of an alliance.
  if (AllianceOf(call) != 0) {
    ReportOfAlliance(call);
  } else if (const db::Mail* mail = FormerMineMail(call)) {
    // Without an alliance nobody would fill in the early mail, and it would stay behind empty.
    call.Remove(*mail);
  }
  ReportBeast(call);
  GiveBenefit(call);
  SendNotices(call);
  SendGifts(call);
}

const OnNewPlayer rememberFormerMine(&RememberFormerMine);
// The last stage, because the reports read the alliance, mines and beasts that must exist by then.
// The handler above can't wait that long, or its mail would lose its place at the front.
const OnNewPlayer giveSamples(&GiveSamples, OnNewPlayer::Stage::Last);

}  // namespace
}  // namespace server
