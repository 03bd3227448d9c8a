// What the leader and the officers may change of their alliance.
#include "server/db/alliance_info_stats.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance/names.h"
#include "server/features/economy/goods.h"
#include "server/op/alliance.h"

namespace server {
namespace {

constexpr int64_t HighestLevelLimit = 30;
constexpr int64_t Flags = 6, Patterns = 12;
// Counted in bytes, so letters outside ASCII use up more than one.
constexpr size_t LongestTitleName = 10;
constexpr size_t LongestLanguageCode = 8;

/// How often that was done before this time.
int64_t CountEdit(Call& call, int64_t allianceId, const char* statistic) {
  // Returns the value from before the increment: 0 for the first edit, 1 for the second.
  return call.Make<db::AllianceInfoStats>(allianceId, statistic).value++;
}

/// By the three constants that begin with `price`.
int64_t RisingPrice(const std::string& price, int64_t steps) {
  // With a base of 100, an addition of 50 and a maximum of 220, the steps 0 to 3 cost 100, 150,
  // 200 and 220.
  return std::min(WholeConstant(price + "_base") + WholeConstant(price + "_addition") * steps,
                  WholeConstant(price + "_max"));
}

}  // namespace

OPERATION(Alliance, EditAllianceName) {
  const db::Alliance& alliance = RequireTitle(call, title::Lord, in.alliance_id);
  // The name is checked before anything is paid, and the cleaned form is what gets stored, not the
  // text as typed.
  const std::string name = FreeAllianceName(call, in.name);
  // Even the first renaming costs the base price, unlike the first change of a tag.
  PayDiamonds(call,
              RisingPrice("alliance_rename_price", CountEdit(call, in.alliance_id, "edit_alliance_name")));
  call.Edit(alliance).name = name;
}

OPERATION(Alliance, EditAllianceAcronym) {
  const db::Alliance& alliance = RequireTitle(call, title::Lord, in.alliance_id);
  RequireFreeTag(call, in.acronym);
  // The first change is free. The second has `before` at 1 and so pays for step 0, the base price.
  if (const int64_t before = CountEdit(call, in.alliance_id, "edit_alliance_acronym"); before > 0) {
    PayDiamonds(call, RisingPrice("alliance_tag_rename_price", before - 1));
  }
  call.Edit(alliance).acronym = in.acronym;
}

OPERATION(Alliance, EditAllianceSymbol) {
  db::Alliance& alliance = call.Edit(RequireTitle(call, title::Lord, in.alliance_id));
  // The low byte selects the flag and the bits from 16 upwards the pattern, both counted from 0:
  // 0x0B0005 is pattern 11 with flag 5, the last of each.
  Require((in.symbol_code & 0xFF) < Flags && in.symbol_code >> 16 < Patterns, refusal::BadArgument);
  alliance.symbol_code = in.symbol_code;
}

OPERATION(Alliance, SetRosterName) {
  db::Alliance& alliance = call.Edit(RequireTitle(call, title::Lord));
  // All five names have to come together, as an empty one is refused. The pairs hold pointers,
  // which spares copies of the texts.
  for (const auto& [rank, typed] : {std::pair{title::Lord, &in.lord_name},
                                    {title::Duke, &in.duke_name},
                                    {title::Baron, &in.baron_name},
                                    {title::Knight, &in.knight_name},
                                    {title::Vassal, &in.vassal_name}}) {
    const std::string_view name = WithoutOuterBlanks(*typed);
    Require(!name.empty() && name.size() <= LongestTitleName, "The name of a rank has at most 10 letters.");
    Require(name.find('<') == std::string_view::npos, refusal::BadArgument);  // it begins a tag
    // The rank itself is the index, so the order of the list above doesn't matter.
    alliance.roster_names[rank] = name;
  }
}

OPERATION(Alliance, EditAlliancePublicMsg) {
  db::Alliance& alliance = call.Edit(RequireTitle(call, title::Duke, in.alliance_id));
  // WithinLimit hands back the text it has checked, so check and assignment fit in one line.
  alliance.public_message = WithinLimit(in.public_message, MottoLimit);
}

OPERATION(Alliance, EditAnnouncement) {
  db::Alliance& alliance = call.Edit(RequireTitle(call, title::Duke, in.alliance_id));
  alliance.announcement = WithinLimit(in.announcement, WholeConstant("alliance_announcement_limit"));
  // Keeps who wrote the present announcement; each edit replaces the uid along with the text.
  alliance.last_up_announcement_uid = call.uid;
}

OPERATION(Alliance, EditAllianceIsPrivate) {
  // Any number other than 0 is stored as true.
  call.Edit(RequireTitle(call, title::Duke, in.alliance_id)).is_private = in.is_private != 0;
}

OPERATION(Alliance, EditAllianceLanguage) {
  db::Alliance& alliance = call.Edit(RequireTitle(call, title::Duke, in.alliance_id));
  // Only the length is checked; the code isn't compared with a list of languages.
  Require(!in.language.empty() && in.language.size() <= LongestLanguageCode, refusal::BadArgument);
  alliance.language = in.language;
}

OPERATION(Alliance, SetAllianceJoinLimit) {
  // The request names no alliance, so this is the one the player belongs to.
  db::Alliance& alliance = call.Edit(RequireTitle(call, title::Duke));
  // Only the level has an upper bound here; the power is stored as given.
  Require(in.level_limit <= HighestLevelLimit, refusal::BadArgument);
  alliance.level_limit = in.level_limit;
  alliance.power_limit = in.power_limit;
}

}  // namespace server
