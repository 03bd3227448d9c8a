// Reads and keeps the leaderboards.
#include "game/features/throne/leaderboards/leader_board_module.h"

#include <algorithm>

#include "framework/core/data_utils.h"
#include "framework/core/n_logger.h"
#include "game/base/economy_events.h"
#include "game/base/module_catalogue.h"
#include "net/requests/rank.h"
#include "util/localization/i18n.h"

REGISTER_MODULE_WITHOUT_ACCESSOR(LeaderBoardModule);

namespace {

template <class Data>
using Leaders = LeaderBoardModule::Leaders<Data>;

// The place is counted from 1 among categories of the same kind only. For an order of alliance A,
// user B, alliance C, C gets 2 among alliances, while B gets 0 there, as an unknown key does.
int PriorityOf(std::string_view wireKey, bool isOfAlliances) {
  int place = 0;
  for (const LeaderBoardCategory& category : LeaderBoardModule::Categories) {
    place += category.isOfAlliances == isOfAlliances ? 1 : 0;
    if (category.isOfAlliances == isOfAlliances && category.wireKey == wireKey) {
      return place;
    }
  }
  return 0;
}

// Leaves a null entry for each category of the kind. InOrder fills only entries that exist, so
// this must run before it.
template <class Data>
void Reset(Leaders<Data>& byCategory, bool isOfAlliances) {
  byCategory.clear();
  for (const LeaderBoardCategory& category : LeaderBoardModule::Categories) {
    if (category.isOfAlliances == isOfAlliances) {
      byCategory[category.wireKey] = nullptr;
    }
  }
}

/// Also enters the leaders whose category is known into `byCategory`.
template <class Data>
std::vector<std::shared_ptr<Data>> InOrder(const Leaders<Data>& leaders,
                                           int (*compare)(std::string_view, std::string_view),
                                           Leaders<Data>& byCategory) {
  // Sorts a copy, so the received leaders stay as they are. Unknown categories share priority 0:
  // they come first and, thanks to the stable sort, keep the order they had in the map.
  std::vector<std::pair<std::string, std::shared_ptr<Data>>> sorted(leaders.begin(), leaders.end());
  std::ranges::stable_sort(sorted,
                           [=](const auto& a, const auto& b) { return compare(a.first, b.first) < 0; });
  std::vector<std::shared_ptr<Data>> list;
  for (const auto& [category, leader] : sorted) {
    // A leader of an unknown category still enters the list, though byCategory has no place for
    // it.
    list.push_back(leader);
    if (auto* place = byCategory.Find(category)) {
      *place = leader;
    }
  }
  return list;
}

// Callers return on false before they clear anything, so a failed request or a null payload leaves
// the former data in place.
bool IsAnswered(bool ok, const BaseServiceResponse& response) {
  return ok && !response.payload.IsNull();
}

bool HasObject(const Json& payload) {
  // The same check is also returned, so that callers stop even where the assertion lets them go
  // on.
  NLogger::Assert(payload.IsObject(), "obj is null");
  return payload.IsObject();
}

/// False for a ranking that is no list.
template <class Data>
bool ReadRanking(const Json& payload, std::shared_ptr<Data>& own, std::vector<Data>& ranking) {
  if (!HasObject(payload)) {
    return false;
  }
  // Set before the ranks are examined, so it can change even when the result is false.
  own = DataUtils::ToObject<std::shared_ptr<Data>>(payload["mine"]);
  const Json& ranks = payload["ranks"];
  // Missing ranks are accepted and leave the ranking as the caller cleared it; any other value
  // that is not a list is refused.
  if (!ranks.IsNull() && !ranks.IsArray()) {
    return false;
  }
  if (ranks.IsArray()) {
    ranking = DataUtils::ToObject<std::vector<Data>>(ranks);
  }
  return true;
}

// The event is built from its name alone and carries no rows, so the data must be stored before
// this call.
void Tell(const char* event) {
  RaiseEvent(LeaderBoardEvent(event));
}

}  // namespace

const LeaderBoardCategory* LeaderBoardModule::FindCategory(std::string_view key) {
  // Matches key, whereas PriorityOf matches wireKey. The result points into Categories and is no
  // copy.
  const auto* found = std::ranges::find(Categories, key, &LeaderBoardCategory::key);
  return found == Categories.end() ? nullptr : &*found;
}

// Gives the maps their categories, with null leaders, before any answer has arrived.
void LeaderBoardModule::OnRegister() {
  InitCategoryTitles();
  ResetAllianceDataMap();
  ResetUserDataMap();
}

void LeaderBoardModule::InitCategoryTitles() {
  for (const LeaderBoardCategory& category : Categories) {
    // Appends in the order of Categories, so title i belongs to category i; a second call would
    // add them all again.
    _categoryTitleList.push_back(Utils::I18N(category.titleKey));
  }
}

// Empties only what was received; the maps that InOrder filled keep their leaders until the next
// list is built.
void LeaderBoardModule::ClearAllRankData() {
  _allianceDic.clear();
  _userDic.clear();
}

// The own alliance and the list come from one answer, so they are dropped together.
void LeaderBoardModule::ClearAllianceRankData() {
  _myAllianceData = nullptr;
  _allianceDataList.clear();
}

void LeaderBoardModule::ClearPlayerRankData() {
  _myRankData = nullptr;
  _userDataList.clear();
}

void LeaderBoardModule::ResetAllianceDataMap() {
  Reset(_allianceDataMap, true);
}

void LeaderBoardModule::ResetUserDataMap() {
  Reset(_userDataMap, false);
}

// Changes no data of the module; the caller gets the sent request back, and userData travels with
// it.
SentRequest LeaderBoardModule::SendGetAllRankRequest(const Lockable& lockable, std::any userData) const {
  return SendRequest(RankGetAllRankParameter(), lockable, std::move(userData));
}

SentRequest LeaderBoardModule::SendGetAllRankForGlobalRequest(const Lockable& lockable,
                                                              std::any userData) const {
  return SendRequest(RankGetAllRankForGlobalParameter(), lockable, std::move(userData));
}

SentRequest LeaderBoardModule::SendGetUserRankRequest(const std::string& category, const Lockable& lockable,
                                                      std::any userData) const {
  return SendRequest(RankGetUserRankParameter(category), lockable, std::move(userData));
}

SentRequest LeaderBoardModule::SendGetUserRankForGlobalRequest(const std::string& category,
                                                               const Lockable& lockable,
                                                               std::any userData) const {
  return SendRequest(RankGetUserRankForGlobalParameter(category), lockable, std::move(userData));
}

SentRequest LeaderBoardModule::SendGetAllianceRankRequest(const std::string& category,
                                                          const Lockable& lockable, std::any userData) const {
  return SendRequest(RankGetAllianceRankParameter(category), lockable, std::move(userData));
}

SentRequest LeaderBoardModule::SendGetAllianceRankForGlobalRequest(const std::string& category,
                                                                   const Lockable& lockable,
                                                                   std::any userData) const {
  return SendRequest(RankGetAllianceRankForGlobalParameter(category), lockable, std::move(userData));
}

void LeaderBoardModule::OnResponse(bool ok, const BaseServiceResponse& response) {
  if (!IsAnswered(ok, response)) {
    return;
  }
  // From here the old data is gone. A payload that is no object leaves both boards empty and
  // raises no event, while one that lacks a part leaves just that board empty and still raises it.
  ClearAllRankData();
  if (!HasObject(response.payload)) {
    return;
  }
  if (const Json& alliances = response.payload["alliance"]; !alliances.IsNull()) {
    _allianceDic = DataUtils::ToObject<Leaders<AllianceBoardData>>(alliances);
  }
  if (const Json& users = response.payload["user"]; !users.IsNull()) {
    _userDic = DataUtils::ToObject<Leaders<UserBoardData>>(users);
  }
  Tell(LeaderBoardEvent::ALL_RANK_DATA_READY);
}

void LeaderBoardModule::OnAllianceRequestResponse(bool ok, const BaseServiceResponse& response) {
  if (!IsAnswered(ok, response)) {
    return;
  }
  // Needed before ReadRanking, which does not touch the list when the answer has no ranks.
  ClearAllianceRankData();
  if (ReadRanking(response.payload, _myAllianceData, _allianceDataList)) {
    Tell(LeaderBoardEvent::ALLIANCE_RANK_DATA_READY);
  }
}

void LeaderBoardModule::OnUserRequestResponse(bool ok, const BaseServiceResponse& response) {
  if (!IsAnswered(ok, response)) {
    return;
  }
  ClearPlayerRankData();
  // An answer without ranks still raises the event, with an empty list; ranks of a wrong type
  // raise none.
  if (ReadRanking(response.payload, _myRankData, _userDataList)) {
    Tell(LeaderBoardEvent::USER_RANK_DATA_READY);
  }
}

std::vector<std::shared_ptr<AllianceBoardData>> LeaderBoardModule::GetAllianceBoardList() {
  // Puts the null places back first; otherwise a category that has lost its leader would keep the
  // former one.
  ResetAllianceDataMap();
  return InOrder(_allianceDic, &AllianceDataCompare, _allianceDataMap);
}

std::vector<std::shared_ptr<UserBoardData>> LeaderBoardModule::GetUserBoardList() {
  ResetUserDataMap();
  return InOrder(_userDic, &UserDataCompare, _userDataMap);
}

int LeaderBoardModule::GetAllianceDataPriority(std::string_view category) {
  return PriorityOf(category, true);
}

int LeaderBoardModule::GetUserDataPriority(std::string_view category) {
  return PriorityOf(category, false);
}

// Places 1 and 3 give -2, so a comes ahead of b. An unknown category against place 1 gives 0 - 1 =
// -1 and so precedes the known ones.
int LeaderBoardModule::AllianceDataCompare(std::string_view a, std::string_view b) {
  return GetAllianceDataPriority(a) - GetAllianceDataPriority(b);
}

// These places count user categories only, so they must not be mixed with those of alliances.
int LeaderBoardModule::UserDataCompare(std::string_view a, std::string_view b) {
  return GetUserDataPriority(a) - GetUserDataPriority(b);
}
