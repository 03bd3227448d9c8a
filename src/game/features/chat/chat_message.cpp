// The chat message's form on the wire and on the screen.
#include "game/features/chat/chat_message.h"

#include <cstdlib>
#include <set>

#include "base/parse_number.h"
#include "data/config/alliance_building.h"
#include "data/config/beast.h"
#include "data/config/equipment.h"
#include "data/config/items.h"
#include "data/config/map.h"
#include "data/config/npc.h"
#include "data/config/trading.h"
#include "data/db/chat_notices.h"
#include "data/db/user_info.h"
#include "framework/core/data_utils.h"
#include "framework/core/server_time.h"
#include "game/base/chat_constant.h"
#include "game/base/module_refer.h"
#include "game/base/push_constant.h"
#include "game/features/player/player_module.h"
#include "game/features/player/vip/vip_module.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"
#include "util/ui/ui_utils.h"

namespace {

using namespace ChatConstant;

// The notices this client can show. IsSupportType refuses a notice whose command is not listed,
// which keeps it out of ChatHistoryCache::GetHistory. A new command needs an entry here and a
// branch in NoticeText, otherwise it is either left out or shown as raw text.
const std::set<std::string, std::less<>> SupportedNotices = {CMD_RALLY_START,
                                                             CMD_GVE_RALLY_START,
                                                             CMD_TRADE_RALLY_START,
                                                             CMD_SHARE_COORDINATE,
                                                             CMD_FALLEN_KNIGHT_START,
                                                             CMD_ALLIANCE_MEMBER,
                                                             CMD_MAIL_SHARE,
                                                             CMD_ALLIANCE_RANK,
                                                             CMD_MAP_BUILDING_RALLY_START,
                                                             CMD_ALLIANCE_BOSS_START,
                                                             NOTICE_BEAST_UNLOCK,
                                                             NOTICE_BEAST_RANK_UP,
                                                             NOTICE_BEAST_EVOLVE_TIME_UP,
                                                             NOTICE_EQUIPMENT_FORGE_FINISH};

// These four get the join link and the share icon. ChatItemBase::OnTextClick compares with the
// same four on its own, so a new kind of rally has to be added in both places.
const std::set<std::string, std::less<>> Rallies = {CMD_RALLY_START, CMD_GVE_RALLY_START,
                                                    CMD_TRADE_RALLY_START, CMD_MAP_BUILDING_RALLY_START};

// An unknown beast gives no name, and the notice is still built around the gap.
std::string BeastName(const Json& param) {
  const auto* beast = ConfigRefer::BeastConfig().Find(param["i_beast"].AsInt());
  return beast ? beast->LocMiniName() : "";
}

}  // namespace

// Ids and times stay text, as they travel, and Number converts them when needed. Write must use
// the same keys, or a field is lost between sending and reading.
ChatMessageResponse ChatMessageResponse::Read(const Json& payload) {
  ChatMessageResponse message;
  const auto text = [&payload](const char* key) { return payload[key].AsText(); };
  message.mod_type = static_cast<ModType>(payload["mod_type"].AsInt());
  message.is_system = payload["is_system"].AsBool();
  message.source_channel = text("source_channel");
  message.target_channel = text("target_channel");
  message.timestamp = text("timestamp");
  message.first_timestamp = text("first_timestamp");
  message.uid = text("uid");
  message.kid = text("kid");
  message.allianceId = text("allianceId");
  message.name = text("name");
  message.full_name = text("full_name");
  message.portrait = text("portrait");
  message.custom_portrait = text("custom_portrait");
  message.language = text("language");
  message.vip = payload["vip"].AsInt();
  message.vip_active = payload["vip_active"].AsBool();
  // The default is -1 because 0 is a real function, the one with the search icon; a negative value
  // hides the button in ChatItemBase::SetData.
  message.useFunction = payload["useFunction"].AsInt(-1);
  message.functionKey = text("functionKey");
  message.text = text("text");
  return message;
}

Json ChatMessageResponse::Write() const {
  Json message = Json::Object({{"mod_type", static_cast<int>(mod_type)},
                               {"is_system", is_system},
                               {"source_channel", source_channel},
                               {"target_channel", target_channel},
                               {"timestamp", timestamp},
                               {"uid", uid},
                               {"kid", kid},
                               {"allianceId", allianceId},
                               {"name", name},
                               {"full_name", full_name},
                               {"portrait", portrait},
                               {"custom_portrait", custom_portrait},
                               {"language", language},
                               {"vip", vip},
                               {"vip_active", vip_active},
                               {"useFunction", useFunction},
                               {"functionKey", functionKey},
                               {"text", text}});
  // Left out while empty, so the field travels only once it has been set, as Renew does.
  if (!first_timestamp.empty()) {
    message.Set("first_timestamp", first_timestamp);
  }
  return message;
}

void ChatMessageResponse::Renew() {
  // FirstTimestamp() is asked before timestamp is overwritten, so that it can still draw on the
  // old time; the two lines must not change places.
  first_timestamp = FirstTimestamp();
  timestamp = std::to_string(ServerTime::Instance().ServerTimestampInMilliseconds());
}

int64_t ChatMessageResponse::Number(const std::string& text) {
  // Text that cannot be read as a number counts as 0, so callers get no error: "42" gives 42 and
  // "abc" gives 0.
  return ReadNumber<int64_t>(text).value_or(0);
}

const Json& ChatMessageResponse::SubParam() const {
  // Parsed on first use and kept. Once that has succeeded, a change to text is not seen here,
  // since _parsed still holds the old content. A parse that yields null is not remembered and runs
  // again on the next call.
  if (_parsed.IsNull()) {
    _parsed = Json::Parse(text);
  }
  return _parsed;
}

bool ChatMessageResponse::IsSupportType() const {
  // Players' lines always pass. A notice needs both a listed command and parameters, because
  // without the latter NoticeText has nothing to fill in.
  return !is_system || (SupportedNotices.contains(GetSubCmd()) && !GetSubParam().IsNull());
}

// Returns the text to show and, for some notices, changes useFunction and functionKey on the way,
// so callers must read those two afterwards. Other messages keep the values that Read brought.
std::string ChatMessageResponse::GetText() {
  if (!is_system) {
    // Leaves before any command is looked at, so a typed line that resembles a notice is neither
    // translated nor given a button.
    return UIUtils::AsWritten(text);
  }
  if (GetSubParam().IsNull()) {
    return text;
  }
  const std::string command = GetSubCmd();
  // The numbers index the icons laid out in ChatItemBase::DescribeMessage: 0 search, 1 mail.
  if (command == CMD_ALLIANCE_RANK || command == CMD_ALLIANCE_MEMBER) {
    useFunction = 0;
    functionKey = "id_view_profile";
  } else if (command == CMD_MAIL_SHARE) {
    useFunction = 1;
    functionKey = "chat_share_view_report";
  } else if (command == NOTICE_EQUIPMENT_FORGE_FINISH) {
    useFunction = 0;
    functionKey = "id_check_it_out";
  }
  // NoticeText needs named fields, so parameters of another shape show the raw text, or nothing
  // for a shared mail. The button chosen above stays set.
  if (!GetSubParam().IsObject()) {
    return command == CMD_MAIL_SHARE ? "" : text;
  }
  return NoticeText(command, GetSubParam());
}

/// A notice whose table rows this client lacks shows as it came.
std::string ChatMessageResponse::NoticeText(const std::string& command, const Json& param) const {
  using Utils::I18N;
  if (command == CMD_RALLY_START) {
    const auto rally = DataUtils::ToObject<ChatMsgRallyData>(param);
    // After the key come pairs of placeholder name and value: here "0" is replaced by target_user.
    return I18N("chat_rally_launched_message", "0", rally.target_user);
  }
  if (command == CMD_GVE_RALLY_START) {
    const auto rally = DataUtils::ToObject<ChatMsgRallyData>(param);
    const auto* boss = ConfigRefer::GveBossConfig().Find(static_cast<int32_t>(rally.i_boss));
    const auto* monster = boss ? boss->Monster2Cell() : nullptr;
    // Does not fall back to the raw text: an unknown boss becomes level 1 with the general captain
    // name, and a known boss without a monster row keeps its level.
    return I18N("chat_rally_gve_launched_message", "0", boss ? boss->BossLevel : 1, "1",
                monster ? monster->LocalizedName() : I18N("monster_gve_captain_name"));
  }
  if (command == CMD_TRADE_RALLY_START) {
    const auto rally = DataUtils::ToObject<ChatMsgTradeRallyData>(param);
    const auto* post = ConfigRefer::TradingPostConfigConfig().Find(rally.i_trade_post);
    // Either lookup may fail. Null is carried through to the next line, which then returns the raw
    // text.
    const auto* monster = post ? post->MonsterInit2Cell() : nullptr;
    return monster ? I18N("chat_rally_launched_message", "0", monster->LocalizedName()) : text;
  }
  if (command == CMD_SHARE_COORDINATE) {
    const auto place = DataUtils::ToObject<ChatMsgShareCoordinate>(param);
    // With map_x 120 and map_y 45, "0" becomes 120 and "1" becomes 45.
    return I18N("chat_bookmark_shared", "0", place.map_x, "1", place.map_y);
  }
  if (command == CMD_FALLEN_KNIGHT_START) {
    const auto start = DataUtils::ToObject<ChatMsgFallenKnightStart>(param);
    return I18N("chat_event_fallen_knight_activated", "1", Utils::FormatSimpleTime(start.time));
  }
  if (command == CMD_MAP_BUILDING_RALLY_START) {
    const auto rally = DataUtils::ToObject<MapBuildingMsgData>(param);
    // true because these parameters are themselves text keys to be translated; the alliance and
    // mail notices below pass false, as theirs go in literally.
    return GetChangeArrayContent(rally.key, rally.param, true);
  }
  if (command == CMD_ALLIANCE_RANK || command == CMD_ALLIANCE_MEMBER) {
    const auto change = DataUtils::ToObject<ChatMsgAllianceData>(param);
    return GetChangeArrayContent(change.key, change.param, false);
  }
  if (command == CMD_MAIL_SHARE) {
    const auto mail = DataUtils::ToObject<ShareMailMsgData>(param);
    return GetChangeArrayContent(mail.key, mail.param, false);
  }
  if (command == CMD_ALLIANCE_BOSS_START) {
    const auto* boss = ConfigRefer::AllianceBossMainConfig().Find(param["i_alliance_boss"].AsInt());
    const auto* monster = boss ? boss->AllianceBoss2Cell() : nullptr;
    // Checking monster is enough to read boss->BossLevel, since monster can be non-null only if
    // boss was found.
    return monster ? I18N("chat_alliance_portal_open", "0", boss->BossLevel, "1", monster->LocalizedName())
                   : text;
  }
  if (command == NOTICE_BEAST_EVOLVE_TIME_UP) {
    return I18N("chat_beast_bioenhance_message", "0", BeastName(param), "1", param["evolve_time"].AsInt());
  }
  if (command == NOTICE_BEAST_RANK_UP) {
    return I18N("chat_equipment_upgrade_message", "0", BeastName(param), "1", param["rank"].AsInt());
  }
  if (command == NOTICE_BEAST_UNLOCK) {
    return I18N("chat_beast_unlock_message", "0", BeastName(param));
  }
  if (command == NOTICE_EQUIPMENT_FORGE_FINISH) {
    // Two steps: the equipment row gives its Id as text, and that number finds the item row which
    // holds the coloured name. If either is missing, the raw text is shown.
    const auto* equipment = ConfigRefer::EquipmentMainConfig().Find(param["i_equipment"].AsInt());
    const auto* item =
        equipment ? ConfigRefer::ItemlistConfig().Find(std::atoi(equipment->Id.c_str())) : nullptr;
    return item ? I18N("chat_equipment_craft_success_message", "0", item->LocColorName()) : text;
  }
  return text;
}

std::string ChatMessageResponse::GetShareText() const {
  // The link text exists only for rallies; ChatItemBase::SetData hides its label when this is
  // empty.
  return is_system && Rallies.contains(GetSubCmd()) ? Utils::I18N("chat_rally_join_link") : "";
}

bool ChatMessageResponse::GetShareIconShow() const {
  const std::string command = GetSubCmd();
  const bool isPlace = Rallies.contains(command) || command == CMD_SHARE_COORDINATE;
  // The icon marks notices that lead to a place, and also those with an unlisted command.
  // CMD_SHARE_COORDINATE gives true and CMD_MAIL_SHARE false, since the latter has a function
  // button instead.
  return is_system && (isPlace || !SupportedNotices.contains(command));
}

std::string ChatMessageResponse::GetChangeArrayContent(const std::string& key,
                                                       const std::vector<std::string>& t_params,
                                                       bool params_iskey) {
  // With params_iskey each parameter is translated by itself before it goes into the sentence;
  // otherwise it is copied unchanged. An empty list uses the form of I18N without arguments.
  std::vector<std::string> arguments;
  for (const std::string& param : t_params) {
    arguments.push_back(params_iskey ? Utils::I18N(param) : param);
  }
  return arguments.empty() ? Utils::I18N(key) : Utils::I18N(key, arguments);
}

Json ChatHelper::ChatPacket::Write() const {
  return Json::Object({{"cmd", PushConstant::CHAT_MESSAGE}, {"payload", payload.Write()}});
}

// Builds a message ready to send, stamped with the present user's details. The content, target and
// time are filled in first, so they are present even when the user is not known yet.
ChatHelper::ChatPacket ChatHelper::MakeChatPacket(int64_t channel, const std::string& text, bool isSystem,
                                                  ChatMessageResponse::ModType modType) {
  ChatPacket packet;
  ChatMessageResponse& message = packet.payload;
  message.mod_type = modType;
  message.is_system = isSystem;
  message.text = text;
  message.target_channel = std::to_string(channel);
  // Server time rather than the device clock, so messages from different clients can be sorted
  // together in ChatHistoryCache.
  message.timestamp = std::to_string(ServerTime::Instance().ServerTimestampInMilliseconds());
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  // Without user info the packet goes back with its sender fields at their defaults; callers get
  // no other sign of it.
  if (!user) {
    return packet;
  }
  message.source_channel = std::to_string(user->chat_channel);
  message.uid = std::to_string(user->uid);
  message.kid = std::to_string(user->kid);
  message.allianceId = std::to_string(user->alliance_id);
  message.portrait = ToText(user->portrait);
  message.custom_portrait = user->icon;
  message.language = user->language;
  // Level and activity travel separately: the receiving row shows the level only if vip_active is
  // set.
  message.vip = ModuleRefer::VipModule().UserVipLevel();
  message.vip_active = ModuleRefer::VipModule().IsVipActive();
  // Only AsMod swaps the names, and it swaps both, because the chat row and the card show
  // full_name for a moderator. A ToMod message keeps the player's own names.
  const bool isMod = modType == ChatMessageResponse::ModType::AsMod;
  message.name = isMod ? user->mod_name : user->name;
  message.full_name = isMod ? user->mod_name : user->FullNameWithAllianceAcronym();
  return packet;
}
