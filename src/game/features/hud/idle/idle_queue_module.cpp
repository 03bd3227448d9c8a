// The reminders, the most urgent one first.
#include "game/features/hud/idle/idle_queue_module.h"

#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/game_configs.h"
#include "data/config/next_building.h"
#include "data/config/research.h"
#include "data/config/troops.h"
#include "data/db/bookmark.h"
#include "data/db/city_tile.h"
#include "data/db/quest.h"
#include "framework/core/server_time.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/economy/research/research_module.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/guidance/quests/timer_quest_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/military/training/training_module.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/gifts/limited_time_chest_module.h"
#include "game/features/throne/wonders/wonder_attacks.h"
#include "game/features/throne/wonders/wonder_module.h"
#include "util/localization/i18n.h"

REGISTER_MODULE(IdleQueueModule);

namespace {

using namespace IdleQueueConstant;

// One line of the tables below: what the reminder is about, the key of its text, and the test for
// it. The test is a plain function pointer, so the lambdas in the tables can't capture anything
// and ask the modules anew at each call.
struct Reminder {
  IdleQueueHint hint;
  const char* text;
  bool (*isDue)();
};

JobModule& Jobs() {
  return ModuleRefer::JobModule();
}

/// Whether a builder without work could begin something.
bool HasWorkForBuilder() {
  // Null when there is no building to suggest; an idle builder is then not worth a reminder.
  const BuildingsConfigCell* next = ConfigRefer::BuildingsConfig().GetNextSugguestBuilding(true);
  return next != nullptr && NextBuilding::CanBegin(*next);
}

/// Whether the scholars could begin something.
bool HasWorkForScholars() {
  const ResearchModule& research = ModuleRefer::ResearchModule();
  return std::ranges::any_of(ConfigRefer::ResearchGroupConfig().Rows(), [&research](const auto* group) {
    const ResearchMainConfigCell* next = research.GetRequireData(group->InternalId);
    // The group is asked before the cost is read from next, so keep this order. An empty list of
    // lacking resources means that the research can be paid for.
    return research.GroupCanResearch(group->InternalId) &&
           ModuleRefer::ResourceModule().GetLackResources(next->FixedResourceCost()).empty();
  });
}

bool HasWorkForTrainers(const char* unitType) {
  const TrainingModule& training = ModuleRefer::TrainingModule();
  // One unit has to pass both tests. If one unit is unlocked but can't be paid for, and another is
  // affordable but locked, the trainers have no work.
  return training.CanTrain(unitType) &&
         std::ranges::any_of(
             training.GetAllUnitStatsConfigCellWithUnitType(ConfigRefer::UnitTypeConfig().s2i(unitType)),
             [&training](const UnitStatsConfigCell* unit) {
               return training.IsUnlocked(unit->InternalId) &&
                      training.GetMaxTrainingCountWithCurrentResource(unit->InternalId) > 0;
             });
}

bool IsTimerQuestReady() {
  const auto quest = ModuleRefer::TimerQuestModule().MyTimerQuestInfo();
  // False as well when there is no quest at all.
  return quest && quest->CanStart();
}

bool HasCourierArrived() {
  const auto courier = DBRefer::IntelligenceDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
  // The second of arrival already counts. The courier's row makes the same comparison to show its
  // card, so the two should change together.
  return courier && ServerTime::Now() >= courier->active_time;
}

bool CanResetDungeon() {
  const BeastDungeonModule& dungeon = ModuleRefer::BeastDungeonModule();
  // The dungeon's row tests these two values as well before it offers a reset.
  return dungeon.RealtimeResetTimes() > 0 && dungeon.GetDungeonState(0) == DungeonState::Settled;
}

/// The throne's monsters fight only those who have an alliance.
bool IsWarOpen(AttackTimesData::State state, const char* levelConstant) {
  const AttackTimesData& attacks = ModuleRefer::WonderModule().GetAttackTimesData();
  return attacks.state == state && attacks.used >= attacks.total &&
         ModuleRefer::PlayerModule().IsInAllince() &&
         ModuleRefer::PlayerModule().StrongholdLevel() >=
             ConfigRefer::GameConfigsConfig().GetIntValue(levelConstant, -1);
}

/// The kind of the troops that wait in the first building of a type; empty when none do.
std::string WaitingTroops(const char* buildingType) {
  const auto building =
      DBRefer::CityTileDatabase().GetByBuildingType(ConfigRefer::BuildingTypeConfig().s2i(buildingType));
  const auto waiting = building ? building->GetInBuilding() : nullptr;
  if (!waiting) {
    return "";
  }
  // Gives the name of the first unit that has a known class. Units without stats or class are
  // passed over, so the result is also empty when none of those waiting can be named.
  for (const auto& [unit, count] : *waiting) {
    const UnitStatsConfigCell* stats = ConfigRefer::UnitStatsConfig().Find(unit);
    const UnitTypeClassConfigCell* kind = stats ? stats->TroopClass2Cell() : nullptr;
    if (kind != nullptr) {
      return kind->LocName();
    }
  }
  return "";
}

// The order is the priority: GetHintText takes the first line that is due and not marked. With an
// open chest and an idle builder, the chest is mentioned until it is marked. The lines with true
// are idle notices, whose marks follow the timer instead of their test.
const Reminder Urgent[] = {
    {{LIMITED_TIME_CHEST, ""},
     "activity_overview_supplies_arrive_status",
     [] { return ModuleRefer::LimitedTimeChestModule().IsChestEventOpen(); }},
    {{TIMER_QUEST, ""}, "activity_overview_task_arrive_status", &IsTimerQuestReady},
    {{BUILD, SUB_BUILD_FREE, true},
     "activity_overview_idle_building_prompt",
     [] { return Jobs().HasIdleBuildQueue() && Jobs().IsFreeBuildQueueIdle() && HasWorkForBuilder(); }},
    {{BUILD, SUB_BUILD_PAID, true},
     "activity_overview_idle_building_prompt",
     [] { return Jobs().HasIdleBuildQueue() && Jobs().IsPaidBuildQueueIdle() && HasWorkForBuilder(); }},
    {{TRAIN, SUB_BARRACK, true},
     "activity_overview_idle_training_prompt",
     [] { return HasWorkForTrainers("infantry"); }},
    {{TRAIN, SUB_STABLE, true},
     "activity_overview_idle_training_prompt",
     [] { return HasWorkForTrainers("cavalry"); }},
    {{TRAIN, SUB_RANGE, true},
     "activity_overview_idle_training_prompt",
     [] { return HasWorkForTrainers("ranged"); }},
    {{TECH, "", true},
     "activity_overview_idle_research_prompt",
     [] { return ModuleRefer::ResearchModule().IsResearchQueueIdle() && HasWorkForScholars(); }},
    {{INTELLIGENCE, ""}, "activity_overview_explore_complete_status", &HasCourierArrived},
};

// Finished troops rank between the two tables. They aren't Reminder lines because their text needs
// the name of the troops, which WaitingTroops finds at run time.
constexpr std::pair<const char*, const char*> TroopBuildings[] = {{SUB_BARRACK, CityConstant::BARRACKS},
                                                                  {SUB_STABLE, CityConstant::STABLES},
                                                                  {SUB_RANGE, CityConstant::RANGE}};

// Both war lines have the same key, so a mark set during one step covers the other too while
// either is due. They test different states, so at most one is due at a time.
const Reminder LessUrgent[] = {
    {{DUNGEON_BEAST, ""}, "activity_overview_dungeon_reset_tip", &CanResetDungeon},
    {{KINGDOM_WAR, ""},
     "activity_overview_throne_first_tip",
     [] {
       return IsWarOpen(AttackTimesData::State::Step1, GameConfigNameConstant::IDLE_QUEUE_KINGDOM_WAR_1);
     }},
    {{KINGDOM_WAR, ""},
     "activity_overview_throne_monster_tip",
     [] {
       return IsWarOpen(AttackTimesData::State::Step3, GameConfigNameConstant::IDLE_QUEUE_KINGDOM_WAR_3);
     }},
};

}  // namespace

// Begins without marks and with the timer at zero, then has Tick called each second.
void IdleQueueModule::OnRegister() {
  _tipsMap.clear();
  ResetTimer();
  Listen().EverySecond(&IdleQueueModule::Tick);
}

std::string IdleQueueModule::KeyOf(const IdleQueueHint& hint) {
  // For queueType "a" and subType "b", an idle notice gives "a_1" and another reminder gives
  // "a_b_0". Looking at one idle builder therefore silences the other, while finished troops are
  // marked for each building.
  return hint.isIdleNotice ? hint.queueType + "_1" : hint.queueType + "_" + hint.subType + "_0";
}

void IdleQueueModule::MarkTip(const IdleQueueHint& hint) {
  _tipsMap.insert(KeyOf(hint));
  // Raised even when the key was marked before and the set doesn't change.
  RaiseEvent(EventConstant::IDLE_QUEUE_MARK_TIP);
}

void IdleQueueModule::ResetTimer() {
  IdleQueueTimer = 0;
  for (const char* type : {BUILD, TRAIN, TECH}) {
    // The subType can stay empty, because KeyOf leaves it out for idle notices. Erasing a key that
    // isn't there does nothing.
    RemoveMarkTip({type, "", true});
  }
}

void IdleQueueModule::ForgetWhatIsOver() {
  // After the player has looked at a chest, its mark lasts while the chest is open and goes at the
  // first tick after it closes, so the next chest is mentioned again.
  std::erase_if(_tipsMap, [](const std::string& mark) {
    const auto isStillDue = [&mark](const Reminder& reminder) {
      // The key is compared first, so the tests run only for marks that are set. An idle notice
      // counts as still due without a test, since only ResetTimer and RemoveMarkTip may lift its
      // mark.
      return KeyOf(reminder.hint) == mark && (reminder.hint.isIdleNotice || reminder.isDue());
    };
    return std::ranges::none_of(Urgent, isStillDue) && std::ranges::none_of(LessUrgent, isStillDue) &&
           std::ranges::none_of(TroopBuildings, [&mark](const auto& troops) {
             return KeyOf({TRAIN, troops.first}) == mark && !WaitingTroops(troops.second).empty();
           });
  });
}

void IdleQueueModule::Tick(float delta) {
  ForgetWhatIsOver();
  IdleQueueTimer += delta;
  // Strictly greater: with steps of one second, the notice comes at 301 and not at 300.
  if (IdleQueueTimer > THRESHOLD) {
    // Has to come before the event, so that listeners who ask for a hint find the idle queues
    // unmarked.
    ResetTimer();
    RaiseEvent(EventConstant::IDLE_QUEUE_NOTICE);
  }
}

bool IdleQueueModule::IsTipsLimitOK() const {
  // GetHintText doesn't test this level itself; a caller that wants the limit has to ask here.
  return ModuleRefer::PlayerModule().StrongholdLevel() >=
         ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::BUILDING_QUEUE_FLOW_BUBBLE, -1);
}

std::string IdleQueueModule::GetHintText(IdleQueueHint& hint) const {
  const auto isDue = [this](const Reminder& reminder) {
    // The mark is checked first because it is a mere lookup, while isDue may walk configs and
    // databases.
    return !IsTipMarked(reminder.hint) && reminder.isDue();
  };
  if (const auto* found = std::ranges::find_if(Urgent, isDue); found != std::end(Urgent)) {
    hint = found->hint;
    return Utils::I18N(found->text);
  }
  for (const auto& [subType, building] : TroopBuildings) {
    // Written before the test, since the mark is looked up by it. If no building has troops to
    // name, the value left here is replaced further down.
    hint = {TRAIN, subType};
    const std::string troops = IsTipMarked(hint) ? "" : WaitingTroops(building);
    if (!troops.empty()) {
      return Utils::I18N("activity_overview_train_complete_status", "0", troops);
    }
  }
  if (const auto* found = std::ranges::find_if(LessUrgent, isDue); found != std::end(LessUrgent)) {
    hint = found->hint;
    return Utils::I18N(found->text);
  }
  // Clears what the loop over the troop buildings left in hint.
  hint = {};
  return "";
}
