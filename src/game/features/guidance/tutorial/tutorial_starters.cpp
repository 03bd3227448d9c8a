// What starts the sequences that teach a feature. Those that belong to one building or window are started
// there.
#include <algorithm>
#include <array>

#include "data/config/items.h"
#include "data/config/quest.h"
#include "data/db/march.h"
#include "data/db/package.h"
#include "data/db/quest.h"
#include "data/db/user_job.h"
#include "framework/core/server_time.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/guide_events.h"
#include "game/base/job_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_utils.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/guidance/guide/guide_ui_button_element.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/guidance/tutorial/tutorial_param.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/player/player_module.h"
#include "game/shell/scene_states.h"
#include "game/ui/notices/game_popup_module.h"
#include "net/requests/chapter_quest.h"
#include "net/requests/city.h"
#include "net/requests/march.h"
#include "net/requests/research.h"
#include "util/ui/brim_gui_utils.h"

namespace {

/// Whether an open window shows a control of that name.
bool IsShown(const char* window, const char* control) {
  // A window that isn't found leaves the list empty, so the answer is the same as for a missing
  // control.
  UIMediator* open = UIManager::Instance().FindUIMediator(window);
  std::vector<Ref<engine::SceneObject>> found;
  if (open != nullptr) {
    BrimGUIUtils::FindTransformByName(open->Place(), control, found);
  }
  return !found.empty();
}

// The kind of job gives the item type; one item of that type in the player's package is enough.
bool HoldsSpeedUpFor(int64_t job) {
  const std::string type = ModuleRefer::JobModule().GetSpeedupItemType(job);
  const auto items =
      ConfigRefer::ItemlistConfig().All([&type](const auto& item) { return item.Type == type; });
  return std::ranges::any_of(items, [](const auto* item) {
    return DBRefer::PackageDatabase().GetUserItemCount(item->InternalId) > 0;
  });
}

template <class GameState>
bool IsIn() {
  return GameFacade::Instance().GameStateMachine().IsIn<GameState>();
}

/// Whether the server has sent troops out, and not asked something first, who come home by themselves.
bool WillComeHome(const BaseServiceResponse& response) {
  // Troops sent with one of these orders remain where they arrive, so there is no return to teach.
  static constexpr std::string_view Staying[] = {"encamp", "reinforce", "build"};
  const auto order = response.ParamAs<MarchStartMarchParameter>();
  const bool isUnderWay = response.payload.IsObject() && !response.payload.Has("break_shield") &&
                          response.payload["confirm"].AsInt() == 0;
  // The order is tested before the list is searched, since the search reads its type and a
  // response may carry no such parameter.
  return isUnderWay && order &&
         std::ranges::none_of(Staying, [&order](std::string_view type) { return order->type == type; });
}

bool IsWonExpedition(const UserQuestDatabaseCell& quest) {
  // A quest may have no row in the configuration; then it doesn't count as an expedition.
  const auto* row = ConfigRefer::ChapterQuestMainConfig().Find(quest.i_quest);
  return quest.show_complete_num >= quest.show_need_total_num && quest.status == 1 && row &&
         row->Type == "city_pve";
}

/// Whether the chapter asks for monsters that aren't slain yet.
bool IsHuntWanted() {
  return std::ranges::any_of(DBRefer::UserQuestDatabase().GetChapterQuests(), [](const auto& quest) {
    // With 3 of 5 monsters slain the hunt is still wanted, with 5 of 5 it isn't.
    return quest->type == "hunting" && quest->show_complete_num < quest->show_need_total_num;
  });
}

}  // namespace

// OnRegister calls this once. Begin refuses completed sequences by itself, but it takes the place
// of one that runs; handlers that must not interrupt ask IsRunning first. Lessons that follow a
// server answer go through BeginWhenFree instead.
void NewbieModule::ListenForStarts() {
  // Seconds that are worth a speed-up.
  constexpr int64_t LongBuilding = 320, LongTraining = 20, LongResearch = 20;
  constexpr int32_t KnightsChapter = 8;
  constexpr const char* QuestWithLetter = "chapter_quest_1_25";
  // A new building and an upgrade are the same kind of job, so both answers share this handler.
  const auto buildingBegun = [this] {
    BeginSpeedUp(SequenceBuildSpeedup, UserJobConstant::BUILDING_CONSTRUCTION, LongBuilding);
  };
  Listen().Answer<CityAddObjectParameter>(buildingBegun);
  Listen().Answer<CityUpgradeObjectParameter>(buildingBegun);
  Listen().Answer<CityTrainTroopParameter>(
      [this] { BeginSpeedUp(SequenceTrainSpeedup, UserJobConstant::TRAIN_TROOP, LongTraining); });
  Listen().Answer<ResearchStartParameter>(
      [this] { BeginSpeedUp(SequenceResearchSpeedup, UserJobConstant::RESEARCH, LongResearch); });
  Listen().Success<MarchStartMarchParameter>([this](const BaseServiceResponse& response) {
    if (WillComeHome(response)) {
      // The lesson waits until no fight is ahead. It is due only while the player is on the
      // kingdom map, so going to the city drops it.
      BeginWhenFree(
          SequenceBackCity, [] { return IsIn<KingdomState>() && !IsFightAhead(); }, &IsIn<KingdomState>);
    }
  });
  // The old value is kept, so that another sequence ending in between doesn't cancel an offer that
  // is still open.
  Listen().Event(EventConstant::TUTORIAL_END,
                 [this] { _isWayHomeDue = _isWayHomeDue || _currentSequence == SequenceBackCity; });
  Listen().EveryOtherFrame(&NewbieModule::OfferWayHome);
  Listen().Success<ChapterQuestCollectQuestRewardParameter>([this](const BaseServiceResponse& response) {
    const auto claim = response.ParamAs<ChapterQuestCollectQuestRewardParameter>();
    // Only the reward of this one quest leads on to the mail lesson.
    if (!claim || claim->i_quest != ConfigRefer::ChapterQuestMainConfig().s2i(QuestWithLetter)) {
      return;
    }
    // With the chapter window open, the lesson has to begin now: BeginWhenFree would hold it back
    // until that window is closed.
    if (!IsRunning() && UIManager::Instance().IsOpened(UINameConstant::ChapterQuestUIMediator)) {
      Begin(SequenceMail);  // which shows the way out of it
    } else {
      // It is due at all times, so it outlasts whatever the player does until he is free in the
      // city or on the map.
      BeginWhenFree(
          SequenceMail, [] { return IsIn<CityState>() || IsIn<KingdomState>(); }, [] { return true; });
    }
  });
  Listen().EveryOtherFrame(&NewbieModule::BeginAwaited);

  Listen().Event(EventConstant::CONSTRUCTION_NOT_ENOUGH_OPEN, &NewbieModule::BeginAtMissingResource);
  Listen().Event(EventConstant::BATTLE_RESULT_CLOSE, &NewbieModule::BeginAfterExpedition);
  Listen().Event(EventConstant::BEAST_RECOVER_END, [this] { Begin(SequenceBeast); });
  Listen().Event(EventConstant::ALLIANCE_MAIN_OPEN, [this] {
    if (!IsRunning()) {
      Begin(SequenceAlliance);
    }
  });
  Listen().Event(EventConstant::ALLIANCE_TIP_CLOSE, [this] {
    // An alliance id of 0 means that the player belongs to none, and only then is there something
    // to join.
    if (ModuleRefer::PlayerModule().AllianceID() == 0 && !IsRunning()) {
      Begin(SequenceJoinAlliance);
    }
  });
  Listen().Event<ChapterQuestOpen>([this](const ChapterQuestOpen& opened) {
    if (opened.chapterPriority == KnightsChapter && !IsRunning()) {
      Begin(SequenceDarkKinght);
    }
  });
  Listen().Event(EventConstant::SHOW_SECOND_QUEUE_GUIDE, [this] {
    if (!IsRunning()) {
      Begin(SequenceSecondQueue);
    }
  });
  Listen().Event(EventConstant::SHOW_FIRST_OPEN_CHAPTER_GUIDE, &NewbieModule::BeginWithFirstChapter);
}

bool NewbieModule::IsFightAhead() {
  using enum MarchDatabaseCell::EnumType;
  constexpr int64_t LastBlows = 2;  // on the map they come a little late
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  return DBRefer::MarchDatabase().Any([player](const MarchDatabaseCell& march) {
    // On the way out, only these kinds of march lead to a fight. On the way home the kind isn't
    // asked: with a start time of 100, a march still counts at 101 and no longer at 102.
    const bool isAttack = march.type == attack || march.type == dig || march.type == rally_attack ||
                          march.type == wonder_monster_attack;
    // While they fight, their way home is already there.
    const bool hasFightAhead = march.state == MarchDatabaseCell::EnumState::goHome
                                   ? march.start_time + LastBlows > ServerTime::Now()
                                   : isAttack && march.state == MarchDatabaseCell::EnumState::marching;
    // The database may hold marches of other players, which must not hold back this player's
    // lessons.
    return march.uid == player && hasFightAhead;
  });
}

/// A finger that locks nothing: whoever has sent troops out may have more to do on the map. It waits while the
/// chapter sends him there.
void NewbieModule::OfferWayHome() {
  // This runs before the other tests, so that entering the city withdraws the offer even while a
  // hunt is wanted.
  _isWayHomeDue = _isWayHomeDue && !IsIn<CityState>();
  // The flag stays set on this way out, so the offer is tried again every other frame until
  // nothing stands against it.
  if (!_isWayHomeDue || !IsIn<KingdomState>() || IsHuntWanted() || !GamePopupModule::IsPlayerFree() ||
      ModuleRefer::GuideModule().IsGuiding()) {
    return;
  }
  // Cleared before the finger appears, so that each ending of the lesson leads to one offer.
  _isWayHomeDue = false;
  const auto way = std::make_shared<GuideUIButtonElement>();
  way->SetData(UINameConstant::HudLowerRightMediator, "p_btn_city");
  ModuleRefer::GuideModule().Execute(way);
}

void NewbieModule::BeginWhenFree(const char* sequence, Delegate<bool()> isInPlace, Delegate<bool()> isDue) {
  // A sequence waits once at most. Asking again replaces its conditions and moves it to the end of
  // the row.
  std::erase_if(_awaited, [sequence](const AwaitedLesson& lesson) { return lesson.sequence == sequence; });
  if (!CheckFinished(sequence)) {
    _awaited.push_back({sequence, std::move(isInPlace), std::move(isDue)});
  }
}

void NewbieModule::BeginInCity(const char* sequence, Delegate<bool()> isDue) {
  if (_awaited.empty()) {
    BeginWhenFree(sequence, &CityUtils::IsPlayerInCity, std::move(isDue));
  }
}

void NewbieModule::BeginAwaited() {
  // Lessons that are no longer due go even while the player is busy, or they could begin late when
  // he is free again.
  std::erase_if(_awaited, [](const AwaitedLesson& lesson) { return !lesson.isDue(); });
  if (_awaited.empty() || !GamePopupModule::IsPlayerFree() || ModuleRefer::GuideModule().IsGuiding()) {
    return;
  }
  // The first lesson in its place begins, not simply the first in the row. If one for the city
  // waits ahead of one for the map, the player on the map gets the second, and the first keeps
  // waiting.
  const auto next =
      std::ranges::find_if(_awaited, [](const AwaitedLesson& lesson) { return lesson.isInPlace(); });
  if (next != _awaited.end()) {
    // The name is copied because erasing destroys the entry. The entry goes before Begin, whose
    // events may reach code that changes the row.
    const std::string sequence = next->sequence;
    _awaited.erase(next);
    Begin(sequence);
  }
}

/// Shows how to shorten the first long job, if there is an item for it. All kinds of jobs teach the same.
void NewbieModule::BeginSpeedUp(const char* sequence, int32_t jobKind, int64_t leastTime) {
  const JobModule& jobs = ModuleRefer::JobModule();
  const int64_t job = jobs.GetJobId(jobKind);
  // Having completed any one of these three rules out the other two.
  const std::array lessons = {SequenceBuildSpeedup, SequenceTrainSpeedup, SequenceResearchSpeedup};
  const bool isKnown =
      std::ranges::any_of(lessons, [this](const char* lesson) { return CheckFinished(lesson); });
  // A job id of 0 means that there is no such job. The limit itself isn't enough: with 320 seconds
  // required, a building needs at least 321 left. The search through the items comes last, after
  // the cheaper tests.
  if (job != 0 && jobs.GetJobLeftTime(job) > leastTime && !isKnown && HoldsSpeedUpFor(job)) {
    std::erase_if(_awaited, [&lessons](const AwaitedLesson& awaited) {
      return std::ranges::count(lessons, awaited.sequence) > 0;  // it would point at this job, too
    });
    // The sequence itself carries no job, so the id is left here for its "job" node to read when
    // it runs.
    TutorialParam::SetLongParam(TutorialParam::PARAM_JOB_ID, job);
    // The remaining time is asked again while the lesson waits, as the job may run down or be
    // shortened meanwhile. The id and the limit are captured by value, because the lesson outlives
    // this call.
    BeginWhenFree(sequence, &CityUtils::IsPlayerInCity,
                  [job, leastTime] { return ModuleRefer::JobModule().GetJobLeftTime(job) > leastTime; });
  }
}

void NewbieModule::BeginAtMissingResource() {
  // The event alone isn't enough: the lesson needs the construction window open with this button
  // in it.
  if (IsShown(UINameConstant::BuildingConstructionUIMediator, "p_btn_get_more")) {
    Begin(SequenceGetmore);
  }
}

void NewbieModule::BeginAfterExpedition() {
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  // The event doesn't say which battle was shown, so the player's quests are searched for a won
  // expedition.
  if (DBRefer::UserQuestDatabase().First(
          [player](const auto& quest) { return quest.uid == player && IsWonExpedition(quest); })) {
    Begin(SequenceCityPVEOut);
  }
}

void NewbieModule::BeginWithFirstChapter() {
  // Begin stands last, so it runs only when the other tests have passed, and its result tells
  // whether the lesson really started.
  if (!IsRunning() && IsShown(UINameConstant::ChapterQuestUIMediator, "p_btn_go_to") &&
      Begin(SequenceFirstChapter)) {
    // Recorded at the start and not at the end, so a player who breaks the lesson off doesn't get
    // it again.
    SetFinished(SequenceFirstChapter);
  }
}
