// Reads the places that the server tells.
#include "game/features/throne/leaderboards/board_data.h"

#include "base/json.h"
#include "data/config/lord.h"
#include "util/ui/ui_utils.h"

// Assigns every field, so an object that is read into again mixes no values of two alliances.
void AllianceBoardData::ReadJson(const Json& token) {
  alliance_id = token["alliance_id"].AsLong();
  kid = token["kid"].AsInt();
  score = token["score"].AsLong();
  name = token["name"].AsText();
  symbol_code = token["symbol_code"].AsInt();
  tag = token["tag"].AsText();
  lang = token["lang"].AsText();
  member = token["member"].AsInt();
  rank = token["rank"].AsInt();
  acronym = token["acronym"].AsText();
}

// The alliance's tag, symbol_code and alliance_name lie flat beside the player's own values in the
// same object, not in a nested one.
void UserBoardData::ReadJson(const Json& token) {
  uid = token["uid"].AsLong();
  kid = token["kid"].AsInt();
  score = token["score"].AsLong();
  name = token["name"].AsText();
  portrait = token["portrait"].AsText();
  icon = token["icon"].AsText();
  battle_power = token["battle_power"].AsLong();
  economic_power = token["economic_power"].AsLong();
  rank = token["rank"].AsInt();
  lord_level = token["lord_level"].AsInt();
  lord_exp = token["lord_exp"].AsLong();
  tag = token["tag"].AsText();
  symbol_code = token["symbol_code"].AsInt();
  alliance_name = token["alliance_name"].AsText();
  chat_channel = token["chat_channel"].AsLong();
  pl_tag = token["pl_tag"].AsInt();
}

// Relies on tag being empty for a player without an alliance.
std::string UserBoardData::DisplayName() const {
  return UIUtils::GetPlayerDisplayName(tag, name);
}

// Looks up portrait in the config and gives an empty string when it has no row there. The player's
// own picture in icon is not considered, so callers must handle it separately.
std::string UserBoardData::ImagePath() const {
  const auto* profile = ConfigRefer::LordProfileConfig().Find(portrait);
  return profile ? profile->Image : "";
}
