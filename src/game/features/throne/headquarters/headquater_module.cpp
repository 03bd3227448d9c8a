// What the headquarters know of a kingdom, its chief and its titles.
#include "game/features/throne/headquarters/headquater_module.h"

#include <algorithm>
#include <array>

#include "data/config/game_configs.h"
#include "data/config/kingdom_war.h"
#include "data/db/alliance.h"
#include "data/db/json_columns.h"
#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "framework/core/server_time.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/wonders/wonder_module.h"
#include "game/shell/goto_utils.h"
#include "net/requests/kingdom_war.h"
#include "util/localization/i18n.h"

// Answers questions about a kingdom out of the database rows of its throne, its players and their
// alliances, and sends the chief's changes to the server. It keeps no copy of those rows: each
// question looks them up again, and a missing row gives a neutral answer such as zero, an empty
// text, null or the role of citizen. Changes are not written into the rows here; they go out as
// requests. The answer to a new name is passed on as an event, so that windows can listen without
// knowing the request.
REGISTER_MODULE(HeadquaterModule);

namespace {

// Null when the row of that kingdom is not there, so callers test it before they read a field.
std::shared_ptr<WonderDatabaseCell> ThroneOf(int64_t kid) {
  return DBRefer::WonderDatabase().FindCell(kid);
}

}  // namespace

void TitleRecord::ReadJson(const Json& token) {
  uid = token["uid"].AsLong();
  cd = token["cd"].AsLong();
}

void HeadquaterModule::OnRegister() {
  // The event carries a plain bool. The lobby takes it out again as exactly that type, so the two
  // must change together.
  Listen().Answer<KingdomWarSetKingdomNameParameter>(
      [](bool ok) { RaiseEvent(EventConstant::KINGDOM_RENAME_RESULT, ok); });
}

std::string HeadquaterModule::GetZoneName(int64_t kid) const {
  const auto wonder = DBRefer::WonderDatabase().FindCell(kid);
  // With the name "North" and kid 12 this gives "North#12". An empty name counts as none and gives
  // the translated text with the number.
  return wonder && !wonder->name.empty() ? wonder->name + "#" + std::to_string(kid)
                                         : Utils::I18N("id_zone_num", "0", kid);
}

// The kingdom is not looked at: the title stands in the player's own row. A player whose row is
// missing has title 0, the same as one without a title.
int64_t HeadquaterModule::GetTitleForUid(int64_t, int64_t uid) const {
  const auto user = DBRefer::UserInfoDatabase().FindCell(uid);
  return user ? user->title : 0;
}

RoleInHeadquater HeadquaterModule::GetRoleInHeadquater() const {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const auto wonder = DBRefer::WonderDatabase().FindCell(player.Kid());
  // Without a ruling alliance there is neither a chief nor anyone to appoint him, so everybody is
  // a citizen.
  if (!wonder || wonder->king_alliance_id <= 0) {
    return RoleInHeadquater::CITIZEN;
  }
  // A king in office settles the question. The leader of the ruling alliance has his special role
  // just while king_uid is empty; after that he is a citizen, unless he is the king himself.
  if (wonder->king_uid > 0) {
    return wonder->king_uid == player.Uid() ? RoleInHeadquater::CHIEF : RoleInHeadquater::CITIZEN;
  }
  const auto alliance = DBRefer::AllianceDatabase().FindCell(wonder->king_alliance_id);
  return alliance && alliance->alliance_creator_id == player.Uid() ? RoleInHeadquater::NO_KING_ALLIANCE_LEADER
                                                                   : RoleInHeadquater::CITIZEN;
}

bool HeadquaterModule::IsInSameHeadquater(int64_t uid) const {
  const auto user = DBRefer::UserInfoDatabase().FindCell(uid);
  return user && user->kid == ModuleRefer::PlayerModule().Kid();
}

void HeadquaterModule::GotoLocation(int64_t kid) const {
  // The first four places are the corners and the last is the middle. The index is 5 - lock_num,
  // held within 0 to 4: lock_num 5 gives index 0 and (845, 845), 2 gives index 3 and (845, 854),
  // and both 1 and 0 give index 4 and (849, 849).
  static constexpr std::array<std::array<int32_t, 2>, 5> places{
      {{845, 845}, {854, 845}, {854, 854}, {845, 854}, {849, 849}}};
  if (const auto wonder = DBRefer::WonderDatabase().FindCell(kid)) {
    const auto [x, y] = places[static_cast<size_t>(std::clamp(5 - wonder->lock_num, 0, 4))];
    GotoUtils::GotoMapLocation({static_cast<int32_t>(kid), x, y});
  }
}

HeadquaterModule::TitleRecords HeadquaterModule::GetTitleRecord(int64_t kid) const {
  const auto throne = ThroneOf(kid);
  // The titles lie in the row as JSON and are parsed at each call, so a caller with many questions
  // does better to keep the result.
  return throne ? JsonColumn::FromObject<TitleRecords>(throne->titles) : TitleRecords();
}

bool HeadquaterModule::HasChief(int64_t kid) const {
  const auto throne = ThroneOf(kid);
  return throne && throne->king_uid > 0;
}

std::string HeadquaterModule::GetChiefName(int64_t kid) const {
  const WonderModule& thrones = ModuleRefer::WonderModule();
  const auto wonder = thrones.GetWonder(kid);
  const auto name = wonder ? thrones.GetKingDisplayText(wonder.get(), true) : std::nullopt;
  return Utils::I18N("id_zone_chief") + ": " + name.value_or(Utils::I18N("id_none"));
}

std::string HeadquaterModule::GetChiefAllianceName(int64_t kid) const {
  const auto throne = ThroneOf(kid);
  // King, then his row, then his alliance: each step needs the one before it, and the first that
  // is missing makes the name empty.
  const auto king = throne ? DBRefer::UserInfoDatabase().FindCell(throne->king_uid) : nullptr;
  const auto alliance = king ? DBRefer::AllianceDatabase().FindCell(king->alliance_id) : nullptr;
  return alliance ? alliance->NameWithAcronym() : "";
}

int64_t HeadquaterModule::GetZoneNameCD(int64_t kid) const {
  const auto throne = ThroneOf(kid);
  if (!throne) {
    return 0;
  }
  // A change time that lies ahead of the server clock counts as no time passed, so the wait never
  // exceeds the configured one.
  const int64_t elapsed = std::max<int64_t>(0, ServerTime::Now() - throne->last_change_name_time);
  const int64_t wait =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::KINGDOM_NAME_CHANGE_CD, 0);
  // With a wait of 86400 seconds and 3600 elapsed, 82800 are left. Once the wait is over the
  // result stays at 0 and does not turn negative.
  return std::max<int64_t>(0, wait - elapsed);
}

SentRequest HeadquaterModule::ChangeZoneName(const std::string& text) {
  return SendRequest(KingdomWarSetKingdomNameParameter(text));
}

std::string HeadquaterModule::GetBoardText(int64_t kid) const {
  const auto throne = ThroneOf(kid);
  return throne ? throne->announcement : "";
}

void HeadquaterModule::SetAnnouncement(const std::string& content, Lockable lockable) {
  SendRequest(KingdomWarSetAnnouncementParameter(content), lockable);
}

const KingdomWarFlagConfigCell* HeadquaterModule::GetHeadquarterFlag(int64_t kid) const {
  const auto throne = ThroneOf(kid);
  // Flag 0 means that none was chosen, so the config is not asked for it.
  return throne && throne->flag != 0
             ? ConfigRefer::KingdomWarFlagConfig().Find(static_cast<int32_t>(throne->flag))
             : nullptr;
}

int64_t HeadquaterModule::GetCoinValue(int64_t kid) const {
  const auto throne = ThroneOf(kid);
  return throne ? throne->kingdom_coin : 0;
}
