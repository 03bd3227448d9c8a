// Requests, and what a task's row means.
#include "game/features/guidance/quests/timer_quest_module.h"

#include <algorithm>

#include "base/parse_number.h"
#include "base/split.h"
#include "data/config/benefits.h"
#include "data/config/dialog.h"
#include "data/config/game_configs.h"
#include "data/config/items.h"
#include "data/config/limit_time_mission.h"
#include "data/config/resources.h"
#include "data/config/troops.h"
#include "data/db/benefit.h"
#include "data/db/package.h"
#include "data/db/quest.h"
#include "data/db/user_job.h"
#include "framework/ui/ui_manager.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/module_refer.h"
#include "game/base/push_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_utils.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/guidance/quests/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "game/ui/notices/game_popup_module.h"
#include "net/requests/timer_quest.h"

// Decides whether a tap on timer quests opens the running task, starts a new one or asks the
// server for news, and turns task and buff rows into what the windows show. Answers to the get and
// start requests both end in OpenRunningTask, which reads the player's database row again before
// it opens anything. A completion push goes to the popup module unless the task's window is
// already open. The Task class below derives progress, names and the way to go from a quest row
// and the config of its type.
REGISTER_MODULE(TimerQuestModule);

namespace {

using namespace TimerQuestConstant;

constexpr const char* Completed = PushConstant::TIMER_QUEST_COMPLETE;

// The sort key of both buff lists. A buff that the config lacks counts as priority 0 and stays in
// the list.
int32_t PriorityOf(const TimerQuestModule::BuffRow& buff) {
  const auto* row = ConfigRefer::BuffConfig().Find(buff->i_buff);
  return row ? row->Priority : 0;
}

}  // namespace

void TimerQuestModule::OnRegister() {
  // Forgets the cached level, so that the next UnlockLevel() reads the config again.
  _unlockLevel = -1;
  Listen().Answer<TimerQuestGetInfoParameter>(&TimerQuestModule::OpenRunningTask);
  Listen().Answer<TimerQuestStartParameter>(&TimerQuestModule::OpenRunningTask);
  Listen().Push(Completed, &TimerQuestModule::OnTimerQuestComplete);
}

int32_t TimerQuestModule::UnlockLevel() const {
  // Only a positive level counts as cached. With -1 or 0 each call asks the config again, so a
  // lookup that found nothing isn't kept for good.
  if (_unlockLevel <= 0) {
    _unlockLevel = ConfigRefer::GameConfigsConfig().GetIntValue(
        GameConfigNameConstant::LIMIT_TIME_MISSION_UNLOCK_LEVEL, _unlockLevel);
  }
  return _unlockLevel;
}

bool TimerQuestModule::IsTimerQuestUnlock() const {
  return ModuleRefer::PlayerModule().StrongholdLevel() >= UnlockLevel();
}

std::shared_ptr<TimerQuestDatabaseCell> TimerQuestModule::MyTimerQuestInfo() const {
  return DBRefer::TimerQuestDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
}

ServiceResult TimerQuestModule::TryOpenTimerQuestUIMediator(Lockable lockable) {
  const auto quest = MyTimerQuestInfo();
  // A running task needs no request: the window opens at once and the result is Ignored.
  if (quest && quest->TaskLeftTime() > 0) {
    Open<TimerQuestUIMediator>();
    return ServiceResult::Ignored;
  }
  // CanStart() checks the waiting time and the stronghold level. If it fails, or there is no row
  // yet, the task is only asked for, and the answer opens the window just when time is left on it.
  return quest && quest->CanStart() ? RequestStartTask(lockable) : LoadTaskInfo(lockable);
}

ServiceResult TimerQuestModule::LoadTaskInfo(Lockable lockable) {
  return SendRequest(TimerQuestGetInfoParameter(), lockable).Result();
}

ServiceResult TimerQuestModule::RequestStartTask(Lockable lockable) {
  return SendRequest(TimerQuestStartParameter(), lockable).Result();
}

SentRequest TimerQuestModule::RequestCompleteTask(Lockable lockable) {
  return SendRequest(TimerQuestCompleteParameter(), lockable);
}

/// Only to a player who is still where he has asked for it. A second tap may have done that, too.
void TimerQuestModule::OpenRunningTask() {
  // The answer may arrive late. Outside the city, or with a dialog or popup already open, the
  // window would get in the way of something else.
  const bool isElsewhere =
      !CityUtils::IsPlayerInCity() ||
      UIManager::Instance().HasOpenUIMediator(UIMediatorType::Dialog | UIMediatorType::Popup);
  if (const auto quest = MyTimerQuestInfo(); !isElsewhere && quest && quest->TaskLeftTime() > 0) {
    Open<TimerQuestUIMediator>();
  }
}

void TimerQuestModule::OnTimerQuestComplete(const Json& payload) {
  // The open window hears of it itself.
  const bool isKnown = UIManager::Instance().IsOpened(UINameConstant::TimerQuestUIMediator);
  // Both ids are needed to find the task and its reward, so a push without either is dropped. The
  // ratio may be missing and then counts as 1, which leaves the reward amounts unchanged.
  if (!isKnown && payload.Has("i_timer_quest") && payload.Has("i_reward_id")) {
    ModuleRefer::GamePopupModule().ShowGamePopup(
        UINameConstant::TimerQuestUIMediator,
        AsParameter(
            TimerQuestParameter{.i_quest = payload["i_timer_quest"].AsInt(),
                                .i_reward = payload["i_reward_id"].AsInt(),
                                .reward_ratio = static_cast<float>(payload["reward_ratio"].AsDouble(1))}));
  }
}

TimerQuestModule::Buffs TimerQuestModule::GenerateBuffList() const {
  Buffs buffs = DBRefer::UserTimerBuffDatabase().All([](const auto& buff) { return buff.LeftTime() > 0; });
  // Lowest priority number first; equal ones keep the order of the database. Priorities 3, 1, 3
  // become 1, 3, 3, with the earlier 3 still ahead of the later.
  std::ranges::stable_sort(buffs, {}, &PriorityOf);
  return buffs;
}

OrderedMap<std::string, TimerQuestModule::Buffs> TimerQuestModule::GenerateBuffsMap() const {
  OrderedMap<std::string, Buffs> sources;
  for (const BuffRow& buff :
       DBRefer::UserTimerBuffDatabase().All([](const auto& row) { return row.LeftTime() > 0; })) {
    sources[buff->buff_trace].push_back(buff);
  }
  for (const auto& [source, buffs] : sources) {
    // The loop's own `buffs` is const, so the list is sorted through the map. The key is already
    // there, so this inserts nothing while the map is being walked.
    std::ranges::stable_sort(sources[source], {}, &PriorityOf);
  }
  return sources;
}

// A task's state.

namespace {

class Task {
 public:
  // The quest must have its TimerQuestProperty, which QueryTimerQuest checks beforehand. Quest and
  // type are held by reference, so a Task mustn't outlive them.
  Task(const UserQuestDatabaseCell& quest, const LimitTimeMissionTypeConfigCell& type)
      : _quest(quest), _type(type), _param(Split(quest.TimerQuestProperty()->param, '|')) {}

  TimerQuestState Query() const {
    TimerQuestState state;
    state.i_goto = QueryGoto();
    // Comes before QueryDesc, which puts the total into the text.
    QueryCount(state);
    state.submitName = QueryName();
    state.desc = QueryDesc(state.total);
    return state;
  }

 private:
  /// Empty when the task has fewer.
  std::string Param(size_t index) const { return index < _param.size() ? _param[index] : ""; }
  // The id of a troop row: "archer|3" gives "archer_t3", and QueryGoto looks for
  // "goto_train_troops_archer_t3".
  std::string Troop() const { return Format("{0}_t{1}", Param(0), Param(1)); }

  int32_t QueryGoto() const {
    // Type 1 has no way to go, 2 finds it by the resource and 3 by the troops; other types use the
    // fixed Goto of their config row.
    switch (_type.GotoType) {
      case 1:
        return 0;
      case 2:
        return TimerQuestUtils::FindResourceGoto(Param(0));
      case 3:
        return ConfigRefer::GotoConfig().s2i("goto_train_troops_" + Troop());
      default:
        return _type.Goto;
    }
  }

  void QueryCount(TimerQuestState& state) const {
    // Tasks without a hand-in take both numbers from the quest row. The others compare what the
    // player owns now with the second parameter, so progress can fall again or pass the total:
    // "wood|5000" with 7200 owned gives 7200 of 5000. If the kind and the first parameter don't
    // fit, the counts and submitId stay 0.
    if (!_type.NeedSubmit()) {
      state.complete = _quest.show_complete_num;
      state.total = _quest.show_need_total_num;
    } else if (const auto* item = ConfigRefer::ItemlistConfig().Find(Param(0));
               item && _type.Id == TYPE_ITEM) {
      state.submitId = item->InternalId;
      state.complete = DBRefer::PackageDatabase().GetUserItemCount(item->InternalId);
      // A missing or unreadable amount becomes 0; the window raises it to 1 before it divides.
      state.total = ToLong(Param(1)).value_or(0);
    } else if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(Param(0));
               resource && _type.Id == TYPE_RESOURCE) {
      state.submitId = resource->InternalId;
      state.complete = ModuleRefer::ResourceModule().GetResourceAmount(resource->InternalId);
      state.total = ToLong(Param(1)).value_or(0);
    }
  }

  std::string QueryName() const {
    // Chosen by the kind of task, while the description follows LanguageSource, so the two names
    // may differ.
    return NameOf(_type.Id == TYPE_ITEM ? 1 : _type.Id == TYPE_RESOURCE ? 2 : _type.Id == TYPE_TRAIN ? 3 : 0);
  }

  /// `source`: 1 an item, 2 a resource, 3 a kind of troops.
  std::string NameOf(int32_t source) const {
    const auto name = [](const auto* row) { return row ? row->LocName() : std::string(); };
    switch (source) {
      case 1:
        return name(ConfigRefer::ItemlistConfig().Find(Param(0)));
      case 2:
        return name(ConfigRefer::ResourceMainConfig().Find(Param(0)));
      case 3:
        return name(ConfigRefer::UnitStatsConfig().Find(Troop()));
      default:
        return "";
    }
  }

  std::string QueryDesc(int64_t total) const {
    const std::string name = NameOf(_type.LanguageSource);
    // Without a name the text gets the raw parameters in their order. With one, {0} is the name
    // and {1} the formatted total.
    return name.empty() ? Utils::I18N(_type.Conversation, _param)
                        : Utils::I18N(_type.Conversation, "0", name, "1", AmountFormat::Whole(total));
  }

  const UserQuestDatabaseCell& _quest;
  const LimitTimeMissionTypeConfigCell& _type;
  std::vector<std::string> _param;
};

}  // namespace

TimerQuestState TimerQuestUtils::QueryTimerQuest(const UserQuestDatabaseCell& quest) {
  const auto* task = ConfigRefer::LimitTimeMissionMainConfig().Find(quest.i_quest);
  const auto* type = task ? task->Type2Cell() : nullptr;
  // A quest without a config row, type or property gives the default state: no counts, no texts
  // and no way to go.
  return type && quest.TimerQuestProperty() ? Task(quest, *type).Query() : TimerQuestState();
}

int32_t TimerQuestUtils::FindResourceGoto(const std::string& sid) {
  // Several rows may name the same resource; the first in the table wins.
  const auto* way = ConfigRefer::GotoConfig().First([&sid](const auto& row) { return row.Param == sid; });
  return way ? way->InternalId : 0;
}
