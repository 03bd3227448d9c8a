// The player's identity and own rows.
#include "game/features/player/player_module.h"

#include "base/parse_number.h"
#include "data/config/game_configs.h"
#include "data/db/alliance.h"
#include "data/db/alliance_roster.h"
#include "data/db/city.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "data/db/user_info_ext.h"
#include "engine/system/preferences.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/module_refer.h"
#include "game/base/preference_constant.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/player/account/account_binding_guide.h"
#include "util/format/player_prefs_ex.h"

// Keeps the local player's ids and looks up the rows that belong to them. Own rows are fetched on
// first use and then held until Release, while alliance, roster and city tile rows are looked up
// at each call. Most alliance answers start from UserInfo, so they give neutral values while that
// row is missing. Database changes arrive through the handlers set in OnRegister, which start the
// checks for a lost city, a new level and account binding.
REGISTER_MODULE(PlayerModule, Wake::AtBoot);

namespace {

using Title = AllianceModule::AllianceTitle;

int64_t StoredNumber(const char* key) {
  // Ids are stored as text; text that isn't a number gives 0.
  return ToLong(engine::Preferences::GetString(key)).value_or(0);
}

/// Looks a row up until there is one, and keeps it.
template <class Row, class Find>
const std::shared_ptr<Row>& Remember(std::shared_ptr<Row>& row, Find find) {
  // A failed lookup isn't remembered, so the next call tries again. A found row is kept even if
  // _uid changes afterwards, which is why a change of user needs Release.
  if (!row) {
    row = find();
  }
  return row;
}

}  // namespace

void PlayerModule::SetUid(int64_t uid) {
  _uid = uid;
  // The copy on the device outlives OnRemove, which clears just the ids in memory.
  engine::Preferences::SetString(PreferenceConstant::CACHED_UID, std::to_string(uid));
}

void PlayerModule::SetKvid(int64_t kvid) {
  _kvid = kvid;
  engine::Preferences::SetString(PreferenceConstant::CACHED_KVID, std::to_string(kvid));
}

int64_t PlayerModule::CACHED_UID() {
  return StoredNumber(PreferenceConstant::CACHED_UID);
}

int64_t PlayerModule::CACHED_KVID() {
  return StoredNumber(PreferenceConstant::CACHED_KVID);
}

const std::shared_ptr<UserInfoDatabaseCell>& PlayerModule::UserInfo() const {
  return Remember(_userInfo, [this] { return DBRefer::UserInfoDatabase().FindCell(_uid); });
}

const std::shared_ptr<UserInfoExtDatabaseCell>& PlayerModule::UserInfoExt() const {
  return Remember(_userExtInfo, [this] { return DBRefer::UserInfoExtDatabase().FindCell(_uid); });
}

const std::shared_ptr<CityDatabaseCell>& PlayerModule::City() const {
  return Remember(_city, [this] { return DBRefer::CityDatabase().FindCell(_uid); });
}

const std::shared_ptr<CityExtDatabaseCell>& PlayerModule::CityExt() const {
  return Remember(_cityExt, [this] { return DBRefer::CityExtDatabase().FindCell(_uid); });
}

const std::shared_ptr<KingdomLookupDatabaseCell>& PlayerModule::Kingdom() const {
  return Remember(_kingdom, [this] {
    // The kingdom is found through the player's own row, so it stays null, and is tried again,
    // until that row is there.
    return UserInfo() ? DBRefer::KingdomLookupDatabase().FindCell(UserInfo()->kid) : nullptr;
  });
}

int64_t PlayerModule::Kid() const {
  return UserInfo() ? UserInfo()->kid : 0;
}

int64_t PlayerModule::AllianceID() const {
  return UserInfo() ? UserInfo()->alliance_id : 0;
}

std::shared_ptr<AllianceDatabaseCell> PlayerModule::Alliance() const {
  // Looked up anew each time, so the result follows a change of alliance_id.
  return UserInfo() ? DBRefer::AllianceDatabase().FindCell(UserInfo()->alliance_id) : nullptr;
}

std::shared_ptr<AllianceExtDatabaseCell> PlayerModule::AllianceExt() const {
  return UserInfo() ? DBRefer::AllianceExtDatabase().FindCell(UserInfo()->alliance_id) : nullptr;
}

int32_t PlayerModule::TitleOf(int64_t uid) const {
  // Without an alliance the roster isn't searched. That case and a uid missing from the roster
  // both give -1, below any real title.
  const auto member = IsInAllince() ? DBRefer::AllianceRosterDatabase().FindCell(AllianceID(), uid) : nullptr;
  return member ? member->title : -1;
}

bool PlayerModule::IsR4orAbove() const {
  return Title::IsR4orAbove(TitleOf(_uid));
}

bool PlayerModule::IsR5orAbove() const {
  return Title::IsR5OrAbove(TitleOf(_uid));
}

bool PlayerModule::CanRepatriateOther(int64_t otherUid) const {
  const int32_t otherTitle = TitleOf(otherUid);
  // The check against 0 keeps out players who aren't in the roster: their -1 would otherwise pass
  // as a lower title. Equal titles don't suffice.
  return IsR4orAbove() && otherTitle >= 0 && otherTitle < TitleOf(_uid);
}

std::shared_ptr<CityTileDatabaseCell> PlayerModule::Stronghold() const {
  return DBRefer::CityTileDatabase().GetStronghold(_uid);
}

std::shared_ptr<CityTileDatabaseCell> PlayerModule::Wall() const {
  return DBRefer::CityTileDatabase().GetWall(_uid);
}

int32_t PlayerModule::StrongholdLevel() const {
  const auto stronghold = Stronghold();
  return stronghold ? stronghold->level : 1;
}

int32_t PlayerModule::MaxProtectLevel() const {
  // Starts at -1 and is read from the config once a positive value is there; a value of 0 is read
  // again at each call.
  if (_maxProtectedLevel <= 0) {
    _maxProtectedLevel =
        ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::NEW_PLAYER_PROTECT_MAX_LEVEL, 0);
  }
  return _maxProtectedLevel;
}

bool PlayerModule::IsPay() const {
  return _userInfo && _userInfo->is_pay > 0;
}

void PlayerModule::OnRegister() {
  Listen().On(DBRefer::CityDatabase().OnChanged, &PlayerModule::OnCityChanged);
  Listen().On(DBRefer::UserInfoDatabase().OnChanged, &PlayerModule::OnUserInfoChanged);
  Listen().On(DBRefer::CityTileDatabase().OnChanged, &PlayerModule::OnCityTileChanged);
  Listen().Event(EventConstant::LOGGED_IN, &PlayerModule::OnLoggedIn);
  ListenToAnswers();
}

void PlayerModule::OnRemove() {
  _uid = 0;
  _kvid = 0;
  _loggedIn = false;
  // Release drops the rows but not the ids or _loggedIn, so these are cleared here first.
  Release();
}

void PlayerModule::Release() {
  BaseModule::Release();
  _userInfo.reset();
  _userExtInfo.reset();
  _city.reset();
  _cityExt.reset();
  _kingdom.reset();
}

void PlayerModule::OnLoggedIn(const IEvent&) {
  _loggedIn = true;
}

void PlayerModule::OnCityChanged(const std::shared_ptr<CityDatabaseCell>& row) {
  // A block of the map brings many cities; each of them would offer the new place once more.
  if (_loggedIn && row->uid == _uid) {
    CheckCityAway();
  }
}

void PlayerModule::OnUserInfoChanged(const std::shared_ptr<UserInfoDatabaseCell>&) {
  CheckLordLevelup();
}

void PlayerModule::OnCityTileChanged(const std::shared_ptr<CityTileDatabaseCell>& row) {
  if (row->uid != _uid) {
    return;
  }
  // The level must match exactly, so a wall already above it doesn't bring up the guide. The
  // stored number then has to be below 1 for the guide to show.
  if (row->level == AccountConstant::GUIDE_TRIGGER_WALL_LEVEL && row->IsCityWall()) {
    if (PlayerPrefsEx::GetIntByUid(AccountConstant::BINDING_GUIDE) < 1) {
      Utils::ShowAccountBindingGuide();
    }
  } else if (row->IsStrongHold()) {
    RaiseEvent(EventConstant::CITY_STRONG_HOLD_CHANGED);
  }
}
