// The campaign's progress, and the special level.
#include "game/features/expedition/city_pve_module.h"

#include <algorithm>

#include "data/config/city_pve.h"
#include "data/db/json_columns.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/game_facade.h"
#include "framework/core/server_time.h"
#include "framework/service/quiet_request.h"
#include "game/base/event_constant.h"
#include "game/base/feature_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/push_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/shell/feature_open_module.h"
#include "game/shell/goto_utils.h"
#include "game/shell/scene_states.h"
#include "game/ui/notices/game_popup_module.h"
#include "net/requests/expedition.h"

REGISTER_MODULE(CityPVEModule, Wake::BeforeFirstData);

bool CityPVEModule::IsOnMap() {
  return GameFacade::Instance().GameStateMachine().IsIn<CityPVEState>();
}

// 0 for a level without a chapter.
int32_t CityPVEModule::ChapterOf(const CityPveMainConfigCell& level) {
  const auto* chapter = level.Chapter2Cell();
  return chapter ? chapter->ChapterNumber : 0;
}

// Overwrites each field listed, so a message that carries just part of a record is read into a
// fresh one, from which the caller copies what it needs.
void CityPVEModule::ChapterData::ReadJson(const Json& token) {
  i_chapter = token["i_chapter"].AsInt();
  chest_list = JsonColumn::Numbered<int32_t, int32_t>(token["chest_list"]);
  is_finish = token["is_finish"].AsInt();
  i_main = token["i_main"].AsInt();
  special_beast = token["special_beast"].AsInt();
  special_expire_time = token["special_expire_time"].AsLong();
  i_special = token["i_special"].AsInt();
  chapter_chest_list = JsonColumn::Numbered<int32_t, int32_t>(token["chapter_chest_list"]);
}

// An unknown level leaves the former chapter and level numbers standing rather than setting them
// to 0.
void CityPVEModule::RuntimeInfo::Synchornize() {
  if (const auto* level =
          currentData ? ConfigRefer::CityPveMainConfig().Find(currentData->i_main) : nullptr) {
    curChapterNum = ChapterOf(*level);
    curLevel = level->Priority;
  }
}

// The chest has its handler told of failures as well, because the map must hear of those too; the
// other requests are handled on success. News is asked for after each login and reconnection.
void CityPVEModule::OnRegister() {
  Listen().Success<ExpeditionGetInfoParameter>(&CityPVEModule::OnGetPVEInfo);
  Listen().Answer<ExpeditionOpenChapterChestParameter>(&CityPVEModule::OnGetOpenChestRet);
  Listen().Push(PushConstant::CITY_PVE_SPECIAL, &CityPVEModule::OnCityPVESpecial);
  Listen().Success<ExpeditionChallengeParameter>(&CityPVEModule::OnAttackResponse);
  Listen().Success<ExpeditionChallengeSpecialParameter>(&CityPVEModule::OnAttackSpecialResponse);
  Listen().Event(EventConstant::LOGGED_IN, &CityPVEModule::AskForNews);
  Listen().Event(EventConstant::LYR_RECONNECTED, &CityPVEModule::AskForNews);
}

// The clock holds a pointer to this module and must let go of it before the module is gone.
void CityPVEModule::OnRemove() {
  GameFacade::Instance().RemoveTicker(this);
}

// With a record at hand the map opens at once and fresh news follows quietly. The first time it
// has to wait, and a failure sends the player back to the city, as there is nothing to show.
void CityPVEModule::GetCityPVEData() {
  if (_dataPrepared) {
    RaiseEvent(EventConstant::CITY_PVE_DATA_READY);
    AskForNews();
    return;
  }
  SendRequest(ExpeditionGetInfoParameter()).Else(this, [] { GotoUtils::TurnBackToCity(); });
}

void CityPVEModule::AskForNews() {
  if (ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::CITY_PVE)) {
    SendQuietly(ExpeditionGetInfoParameter());
  }
}

/// The map moves its view only for a record that tells of other progress.
void CityPVEModule::OnGetPVEInfo(const BaseServiceResponse& response) {
  ChapterData record;
  record.ReadJson(response.payload);
  // The former record is kept for the comparisons below; it is empty the first time, which counts
  // as a change.
  const auto known = std::exchange(_currentData.currentData, record);
  _currentData.Synchornize();
  // Set just with the first record, so that later progress can be told from the chapter last seen.
  if (!known) {
    _currentData.lastChapter = _currentData.curChapterNum;
  }
  // 0 means that no chapter is selected yet. A later answer doesn't pull the player away from the
  // chapter he is looking at.
  if (_currentData.selectedChapter == 0) {
    _currentData.selectedChapter = _currentData.curChapterNum;
  }
  // Set before the event, so a listener that calls GetCityPVEData finds the record ready.
  _dataPrepared = true;
  if (!known || known->i_main != record.i_main || known->is_finish != record.is_finish ||
      known->chapter_chest_list != record.chapter_chest_list) {
    RaiseEvent(EventConstant::CITY_PVE_DATA_READY);
  }
  // Compared apart from the progress, so a new special level is announced without moving the map.
  if (!known || known->i_special != record.i_special ||
      known->special_expire_time != record.special_expire_time) {
    AnnounceSpecial();
  }
}

// ---- Levels ----

void CityPVEModule::SetData(std::vector<engine::Vector3> levelPoints,
                            std::vector<engine::Vector3> boxPoints) {
  _levelPoints = std::move(levelPoints);
  _boxPoints = std::move(boxPoints);
}

// Places count from 1: place 1 is points[0]. With three points, places 0 and 4 both give the zero
// vector.
engine::Vector3 CityPVEModule::PointAt(const std::vector<engine::Vector3>& points, int32_t place) {
  return place >= 1 && place <= std::ssize(points) ? points[static_cast<size_t>(place - 1)]
                                                   : engine::Vector3(0);
}

// Chapters are compared before levels. With the player at chapter 3, level 5, all of chapter 2 is
// cleared and all of chapter 4 locked; within chapter 3, level 4 is cleared and level 6 locked.
CityPVEModule::LevelStatus CityPVEModule::GetStatus(const CityPveMainConfigCell& cell) const {
  const int32_t chapter = ChapterOf(cell);
  if (chapter != _currentData.curChapterNum) {
    return chapter < _currentData.curChapterNum ? LevelStatus::Cleared : LevelStatus::Locked;
  }
  if (cell.Priority == _currentData.curLevel) {
    // i_main stays on the last level once the campaign is done, so is_finish is what tells beaten
    // from current.
    const bool isFinished = _currentData.currentData && _currentData.currentData->is_finish != 0;
    return isFinished ? LevelStatus::Cleared : LevelStatus::Current;
  }
  return cell.Priority < _currentData.curLevel ? LevelStatus::Cleared : LevelStatus::Locked;
}

// Unlike GetStatus, this stays true for the level that the record names after it has been beaten.
bool CityPVEModule::IsCurrentLevel(const CityPveMainConfigCell& cell) const {
  return ChapterOf(cell) == _currentData.curChapterNum && cell.Priority == _currentData.curLevel;
}

int32_t CityPVEModule::GetMaxChapterNum() {
  // Negative means not yet counted. The result is kept after the first search; without any
  // chapters it stays negative.
  if (_maxChapterNum < 0) {
    for (const CityPveChapterConfigCell* chapter : ConfigRefer::CityPveChapterConfig().Rows()) {
      _maxChapterNum = std::max(_maxChapterNum, chapter->ChapterNumber);
    }
  }
  return _maxChapterNum;
}

// A locked level leads to the one that the player has to beat next; without a record the level
// itself is returned.
int32_t CityPVEModule::LevelShownFor(const CityPveMainConfigCell& cell) const {
  const auto& record = _currentData.currentData;
  return record && GetStatus(cell) == LevelStatus::Locked ? record->i_main : cell.InternalId;
}

// False means not yet: the record or one of the map's two functions isn't there. Nothing has moved
// then, so GogoSpecialLevel can simply try again.
bool CityPVEModule::GotoLevel(const CityPveMainConfigCell& cell) {
  const auto& record = _currentData.currentData;
  if (!record || record->i_main == 0 || !_cityPVEGotoFunc || !_displayHintFunc) {
    return false;
  }
  const int32_t target = LevelShownFor(cell);
  _cityPVEGotoFunc(target);
  _displayHintFunc(target);
  return true;
}

// ---- The special level ----

void CityPVEModule::OnCityPVESpecial(const Json& payload) {
  auto& record = _currentData.currentData;
  const Json& info = payload["info"];
  if (!info.IsObject()) {
    return;
  }
  if (!record) {  // the player hasn't been on the map since the start; the record names the level, too
    // The flag keeps several messages from sending several requests. It is taken back on failure,
    // so the next message may ask again.
    if (!std::exchange(_hasAskedForSpecial, true)) {
      SendQuietly(ExpeditionGetInfoParameter()).Then(this, &CityPVEModule::OfferSpecial).Else(this, [this] {
        _hasAskedForSpecial = false;
      });
    }
    return;
  }
  ChapterData news;
  news.ReadJson(info);
  // Just the three fields of the special level are taken; the message isn't used for the
  // campaign's progress.
  record->i_special = news.i_special;
  record->special_beast = news.special_beast;
  record->special_expire_time = news.special_expire_time;
  AnnounceSpecial();
  OfferSpecial();
}

/// At once, or on the map once the player is done with his battle.
void CityPVEModule::OfferSpecial() {
  // A level that has run out meanwhile, or was never there, isn't offered.
  if (GetSpecialLeftTime() <= 0) {
    return;
  }
  if (IsOnMap()) {
    _currentData.needDisplayGuide = true;
  } else {
    ModuleRefer::GamePopupModule().ShowGamePopup(UINameConstant::CityPVEGuideUIMediator);
  }
}

// Starts the clock that ends the level in Tick, then tells the listeners. An expired level does
// neither.
void CityPVEModule::AnnounceSpecial() {
  if (GetSpecialLeftTime() > 0) {
    GameFacade::Instance().AddTicker(this);
    RaiseEvent(EventConstant::CITY_PVE_SPECIAL_LEVEL_READY);
  }
}

// 0 without a special level, and below 0 once its time has passed, so callers test for more than
// 0.
int64_t CityPVEModule::GetSpecialLeftTime() const {
  const auto& record = _currentData.currentData;
  return record && record->i_special >= 1 ? record->special_expire_time - ServerTime::Now() : 0;
}

// Finds the campaign level to which the special one is tied, or null without a running or
// configured one.
const CityPveMainConfigCell* CityPVEModule::GetSpecialPriorityCell() const {
  const auto& record = _currentData.currentData;
  const auto* special = record && record->i_special >= 1
                            ? ConfigRefer::CityPveMainSpecialConfig().Find(record->i_special)
                            : nullptr;
  return special ? special->Priority2Cell() : nullptr;
}

void CityPVEModule::Tick(float) {
  auto& record = _currentData.currentData;
  // The test is for less than 0: a level that ends at 100 is kept at 100, where OfferSpecial
  // already refuses it, and dropped at 101.
  if (record && GetSpecialLeftTime() < 0) {
    record->i_special = 0;
  }
  // Reached in the same tick when the time runs out, and in the next one after a victory has set
  // i_special to 0. AnnounceSpecial starts the clock again for a new level.
  if (!record || record->i_special < 1) {
    GameFacade::Instance().RemoveTicker(this);
  }
}

void CityPVEModule::GotoSpecialLevel() {
  const CityPveMainConfigCell* target = GetSpecialPriorityCell();
  if (target == nullptr) {
    return;
  }
  // The change to the map isn't finished when this returns, which is why the routine below waits.
  if (!IsOnMap()) {
    GotoUtils::GotoExpedition();
  }
  CoroutineManager::Start(GogoSpecialLevel(target->InternalId));
}

engine::Routine CityPVEModule::GogoSpecialLevel(int32_t levelId) {
  // The condition does the work: GotoLevel moves the map on the first try that succeeds, and its
  // true ends the wait. Level and module are looked up anew at each try, so the routine holds no
  // pointer to either. An unknown level ends it at once instead of waiting forever.
  co_await engine::Until([levelId] {
    const auto* level = ConfigRefer::CityPveMainConfig().Find(levelId);
    return level == nullptr || ModuleRefer::CityPVEModule().GotoLevel(*level);
  });
}
