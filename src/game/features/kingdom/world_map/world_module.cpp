/*
 * Keeps the kingdoms the server has described, keyed by number, and answers questions about them.
 * Both load methods send the same kind of request, and one handler merges the answer into the
 * store and then raises WorldMapUpdateEvent. Changes in the wonder database go into entries that
 * already exist, without that event. Zones are not stored but derived from the number on the
 * spiral, and display texts are put together on demand from user, alliance and flag data.
 */
#include "game/features/kingdom/world_map/world_module.h"

#include "base/json.h"
#include "data/config/kingdom_war.h"
#include "data/db/alliance.h"
#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "framework/core/data_utils.h"
#include "framework/core/event_manager.h"
#include "framework/service/service_manager.h"
#include "game/base/kingdom_events.h"
#include "game/base/module_catalogue.h"
#include "game/features/kingdom/grid/kingdom_spiral.h"
#include "game/features/kingdom/mini_map/mini_map_utils.h"
#include "net/requests/map.h"
#include "util/localization/i18n.h"

REGISTER_MODULE(WorldModule, Wake::BeforeFirstData);

int32_t ActiveKingdom::KingdomX() const {
  // Depends on k alone, so k must have been read before the zone means anything.
  return HelixArrayCalaculater::GetCoordinate(k).X;
}
int32_t ActiveKingdom::KingdomY() const {
  return HelixArrayCalaculater::GetCoordinate(k).Y;
}

engine::Vector2 ActiveKingdom::pixelOrigin() const {
  return MiniMapUtils::CalculateKingdomPixelOrigin(KingdomX(), KingdomY());
}

void ActiveKingdom::ReadJson(const Json& token) {
  k = token["k"].AsInt();
  hot = token["hot"].AsInt();
  name = token["name"].AsText();
  king_uid = token["king_uid"].AsLong();
  king_alliance_id = token["king_alliance_id"].AsLong();
  flag = token["flag"].AsInt();
  portrait = token["portrait"].AsInt();
  pl_tag = token["pl_tag"].AsInt();
  pl_tag_local_key = token["pl_tag_local_key"].AsText();
}

// Touches just the fields a wonder cell carries; the number, hot and the group tags stay as the
// last map answer left them.
void ActiveKingdom::UpdateData(const WonderDatabaseCell& cell) {
  name = cell.name;
  flag = static_cast<int32_t>(cell.flag);
  portrait = static_cast<int32_t>(cell.portrait);
  king_uid = cell.king_uid;
  king_alliance_id = cell.king_alliance_id;
}

void WorldModule::OnRegister() {
  Listen().Answer<MapGetWorldMapParameter>(&WorldModule::OnGetWorldMapCallback);
  Listen().On(DBRefer::WonderDatabase().OnChanged, &WorldModule::OnWonderDatabaseChanged);
}

void WorldModule::LoadAllMapData() {
  SendRequest(MapGetWorldMapParameter(Json()));
}

void WorldModule::LoadMapData(const std::vector<int64_t>& worldIds, std::any userObj) {
  // An empty worldIds still sends an array, unlike LoadAllMapData, which sends a default Json.
  Json kids = Json::Array();
  for (const int64_t id : worldIds) kids.Add(id);
  SendRequest(MapGetWorldMapParameter(std::move(kids)), {}, std::move(userObj));
}

void WorldModule::OnGetWorldMapCallback(bool ret, const BaseServiceResponse& response) {
  const Json& answer = response.payload;
  // A failed or malformed answer leaves the store as it was and raises no event, so a waiting
  // window hears nothing.
  if (!ret || !answer.IsObject()) return;
  // An answer without max_kid keeps the former limit, on which IsKingdomActive depends.
  if (answer.Has("max_kid")) MaxKid = answer["max_kid"].AsLong();
  for (const Json& entry : answer["map"].Items()) {
    // Whoever holds a kingdom sees what has changed.
    std::shared_ptr<ActiveKingdom>& kingdom = _activeKingdoms[entry["k"].AsLong()];
    // The variable refers to the slot in the map itself, so this assignment also stores the new
    // object. Kingdoms that the answer leaves out are kept.
    if (!kingdom) kingdom = std::make_shared<ActiveKingdom>();
    kingdom->ReadJson(entry);
  }
  // Raised after the loop, so listeners find the whole answer in the store.
  RaiseEvent(WorldMapUpdateEvent(response.GetUserData()));
}

void WorldModule::OnWonderDatabaseChanged(const std::shared_ptr<WonderDatabaseCell>& cell) {
  // A null cell, or one for a kingdom that is not in the store, is dropped; no entry is created
  // from it.
  if (const auto kingdom = cell ? FindKingdomByID(cell->kid) : nullptr) kingdom->UpdateData(*cell);
}

// Gives null for a kingdom not yet described, even where IsKingdomActive says true, since that
// only compares the number with MaxKid.
std::shared_ptr<ActiveKingdom> WorldModule::FindKingdomByID(int64_t worldID) const {
  const auto* found = _activeKingdoms.Find(worldID);
  return found ? *found : nullptr;
}

std::shared_ptr<ActiveKingdom> WorldModule::FindKingdomByLocation(int32_t kingdomX, int32_t kingdomY) const {
  return FindKingdomByID(GetWorldIdByLocation(kingdomX, kingdomY));
}

// Pure geometry: a number comes back whether or not such a kingdom is known, and
// FindKingdomByLocation then turns an unknown one into null.
int64_t WorldModule::GetWorldIdByLocation(int32_t kingdomX, int32_t kingdomY) const {
  return HelixArrayCalaculater::GetIndex(kingdomX, kingdomY);
}

WorldCoordinate WorldModule::GetCoordinateByWorldId(int64_t worldId) const {
  return HelixArrayCalaculater::GetCoordinate(static_cast<int32_t>(worldId));
}

// The vector is the caller's own and may be sorted freely, but the kingdoms in it are the stored
// objects themselves.
std::vector<std::shared_ptr<ActiveKingdom>> WorldModule::GetAllActiveKingdoms() const {
  std::vector<std::shared_ptr<ActiveKingdom>> all;
  for (const auto& [id, kingdom] : _activeKingdoms) all.push_back(kingdom);
  return all;
}

std::string WorldModule::GetZoneName(int64_t kid) const {
  const auto kingdom = FindKingdomByID(kid);
  // A kingdom 12 named "Avalon" reads "Avalon#12"; an unnamed or unknown one gets the numbered
  // text instead.
  return kingdom && !kingdom->name.empty() ? kingdom->name + "#" + std::to_string(kid)
                                           : Utils::I18N("id_zone_num", 0, kid);
}

std::string WorldModule::GetMapDiaplayKingName(int64_t kid) const {
  const std::string title = Utils::I18N("id_zone_chief") + ": ";
  const auto kingdom = FindKingdomByID(kid);
  // A king needs a positive uid and a cell in the user database; if either is lacking, the text
  // for none follows the title.
  const auto king =
      kingdom && kingdom->king_uid > 0 ? DBRefer::UserInfoDatabase().FindCell(kingdom->king_uid) : nullptr;
  if (!king || king->name.empty()) return title + Utils::I18N("id_none");
  // The alliance is taken from the king's user record, not from king_alliance_id. With acronym
  // "ABC" and name "Rex" the result ends in "[ABC] Rex"; without an acronym the brackets are left
  // out too.
  const auto alliance =
      king->alliance_id > 0 ? DBRefer::AllianceDatabase().FindCell(king->alliance_id) : nullptr;
  return title + (alliance && !alliance->acronym.empty() ? "[" + alliance->acronym + "] " : "") + king->name;
}

std::string WorldModule::GetZoneFlag(int64_t kid) const {
  const auto kingdom = FindKingdomByID(kid);
  const auto* flag =
      kingdom && kingdom->flag > 0 ? ConfigRefer::KingdomWarFlagConfig().Find(kingdom->flag) : nullptr;
  return flag ? flag->Icon() : "";
}
