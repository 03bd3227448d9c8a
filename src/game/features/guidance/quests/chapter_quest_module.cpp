// Everything is computed from the databases when asked.
#include "game/features/guidance/quests/chapter_quest_module.h"

#include <algorithm>

#include "data/config/dialog.h"
#include "data/config/game_configs.h"
#include "data/config/quest.h"
#include "data/config/resources.h"
#include "data/db/beast.h"
#include "data/db/quest.h"
#include "data/db/user_job.h"
#include "framework/core/event_manager.h"
#include "framework/core/n_logger.h"
#include "framework/service/send_request.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/resource_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/quests/gains.h"
#include "game/features/guidance/quests/parameters.h"
#include "game/features/guidance/quests/quest_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/notices/game_popup_module.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/chapter_quest.h"
#include "util/format/player_prefs_ex.h"

// Answers questions about the player's current chapter and claims its rewards. The answers join
// the player's rows in the databases with the config tables. A claim sends a record along with its
// request, and the handlers set up in OnRegister read that record back to show what was gained.
// The steps of the dialogs take another path: they are kept in the preferences, by player and
// chapter.
REGISTER_MODULE(ChapterQuestModule);

namespace {

// Null when the player has no row. The callers answer that differently: the chapter then counts as
// 1, as 0, as locked or as the end of all chapters.
auto ChapterRow() {
  return DBRefer::ChapterQuestGroupDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
}

template <class Predicate>
int32_t CountQuests(Predicate&& wanted) {
  return static_cast<int32_t>(std::ranges::count_if(DBRefer::UserQuestDatabase().GetChapterQuests(), wanted));
}

// Saved steps are found again by this text, "chapter_3" for chapter 3, so a change of its form
// would lose them.
std::string DialogKey(int32_t chapter) {
  return "chapter_" + std::to_string(chapter);
}

}  // namespace

void ChapterQuestModule::OnRegister() {
  Listen().Success<ChapterQuestCollectQuestRewardParameter>(&ChapterQuestModule::OnQuestClaimed);
  Listen().Success<ChapterQuestCollectChapterRewardParameter>(&ChapterQuestModule::OnChapterClaimed);
}

ChapterQuestGroupConfigCell* ChapterQuestModule::CurrentChapterGroupCell() const {
  const auto row = ChapterRow();
  if (!row) {
    NLogger::Warn("[Warning]Cannot find chapter_quest_group, uid {0}", ModuleRefer::PlayerModule().Uid());
    return nullptr;
  }
  return ConfigRefer::ChapterQuestGroupConfig().Find(row->i_chapter_quest_group);
}

// Falls back to the first chapter, while GetCurrentChaperPriority gives 0. Whoever must tell "no
// chapter" from chapter 1 needs the other one.
int32_t ChapterQuestModule::CurrentChapter() const {
  const auto* group = CurrentChapterGroupCell();
  return group == nullptr ? 1 : group->Priority;
}

int32_t ChapterQuestModule::GetCurrentChaperPriority() const {
  const auto* group = CurrentChapterGroupCell();
  return group == nullptr ? 0 : group->Priority;
}

bool ChapterQuestModule::IsCurrentChapterLocked() const {
  const auto* group = CurrentChapterGroupCell();
  // Reaching the level is enough: if 5 is wanted, a stronghold at 5 opens the chapter and one at 4
  // doesn't.
  return group == nullptr || ModuleRefer::PlayerModule().StrongholdLevel() < group->UnlockLevel;
}

bool ChapterQuestModule::AllComplete() const {
  const auto row = ChapterRow();
  // The last chapter counts only once its reward is Claimed; one that still waits keeps this
  // false. The comparison relies on priorities that run from 1 up to the number of chapters.
  return !row || (CurrentChapter() == ConfigRefer::ChapterQuestGroupConfig().ChapterCount() &&
                  row->status == Claimed);
}

int32_t ChapterQuestModule::ChapterUncompleteCount() const {
  return CountQuests([](const auto& quest) { return quest->status == 0; });
}

int32_t ChapterQuestModule::ChapterRewardCount() const {
  const auto row = ChapterRow();
  // Two quests and the chapter itself ready to be claimed make 3.
  return CountQuests([](const auto& quest) { return quest->status == CanClaim; }) +
         (row && row->status == CanClaim ? 1 : 0);
}

void ChapterQuestModule::GetChapterInfo(int32_t& finishCount, int32_t& totalCount) const {
  // The total comes from the config, the finished number from the player's quests. Without a row,
  // the total is that of chapter 1.
  const auto* group = ConfigRefer::ChapterQuestGroupConfig().GetChapter(CurrentChapter());
  totalCount = group == nullptr
                   ? 0
                   : static_cast<int32_t>(
                         ConfigRefer::ChapterQuestMainConfig().GetChapterTasks(group->InternalId).size());
  // A quest is finished as soon as its reward can be claimed, not only after the claim.
  finishCount =
      CountQuests([](const auto& quest) { return quest->status == CanClaim || quest->status == Claimed; });
}

void ChapterQuestModule::RequestQuestReward(int32_t iQuest, const Lockable& lockable,
                                            const ClaimCallback& callback) {
  // The record comes back with the response and tells OnQuestClaimed which quest was meant and
  // whom to call.
  PlayWhenDone(PrefabPathConstant::SFX_CLAIM_SMALL,
               SendRequest(ChapterQuestCollectQuestRewardParameter(iQuest), lockable,
                           QuestRewardSender{iQuest, callback}));
}

void ChapterQuestModule::RequestChapterReward(int32_t i_chapter_group, const Lockable& lockable) {
  const auto* chapter = ConfigRefer::ChapterQuestGroupConfig().Find(i_chapter_group);
  PlayWhenDone(PrefabPathConstant::SFX_CLAIM,
               SendRequest(ChapterQuestCollectChapterRewardParameter(), lockable,
                           ChapterRewardSender{i_chapter_group, chapter ? GenesForBeast(*chapter) : 0}));
}

std::vector<std::string> ChapterQuestModule::NewBuildingsWanted() const {
  std::vector<std::string> types;
  const auto add = [&types](const std::shared_ptr<UserQuestDatabaseCell>& quest, int32_t way) {
    const auto* goal = ConfigRefer::GotoConfig().Find(way);
    // Only a quest for a single building that isn't done yet counts. A need of 2 drops out, and so
    // does a quest with 1 of 1.
    if (quest->type == "building" && quest->show_need_total_num == 1 && quest->show_complete_num == 0 &&
        goal) {
      types.push_back(goal->Param);
    }
  };
  auto quests = DBRefer::UserQuestDatabase().GetChapterQuests();
  const auto rowOf = [](const auto& quest) {
    return ConfigRefer::ChapterQuestMainConfig().Find(quest->i_quest);
  };
  // Has to come before the sort and the loop, which both read the row without a check.
  std::erase_if(quests, [&](const auto& quest) { return rowOf(quest) == nullptr; });
  // Quests of equal priority keep the order in which the database gave them.
  std::ranges::stable_sort(quests, {}, [&](const auto& quest) { return rowOf(quest)->Priority; });
  for (const auto& quest : quests) {
    add(quest, rowOf(quest)->GotoIdNew);
  }
  // The main quest comes last whatever its priority, and its way comes from QuestModule. A type
  // that is wanted twice appears twice in the result.
  if (const auto main = DBRefer::UserQuestDatabase().GetMainQuest()) {
    add(main, ModuleRefer::QuestModule().GetGoTo(main->i_quest));
  }
  return types;
}

int32_t ChapterQuestModule::GenesForBeast(const ChapterQuestGroupConfigCell& chapter) const {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  return DBRefer::BeastDatabase().FindCell(uid, chapter.RewardBeast)
             ? ConfigRefer::GameConfigsConfig().GetIntValue("doubled_beast_genes", 0)
             : 0;
}

void ChapterQuestModule::OnQuestClaimed(const BaseServiceResponse& response) {
  // Raised before the record is looked at, so listeners hear of the success even if there is
  // nothing to show.
  RaiseEvent(EventConstant::CHAPTER_QUEST_TASK_REWARD);
  // Given a pointer, any_cast returns null for data of another type instead of throwing.
  const auto* sender = std::any_cast<QuestRewardSender>(&response.GetUserData());
  const auto* quest = sender ? ConfigRefer::ChapterQuestMainConfig().Find(sender->i_quest) : nullptr;
  if (quest == nullptr) {
    return;
  }
  Gains gains;
  gains.resources[ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::GOLD)] = quest->RewardGold;
  gains.Show();
  if (sender->callback) {
    sender->callback(*quest);
  }
}

void ChapterQuestModule::OnChapterClaimed(const BaseServiceResponse& response) {
  RaiseEvent(EventConstant::CHAPTER_QUEST_TOTAL_REWARD);
  const auto* sender = std::any_cast<ChapterRewardSender>(&response.GetUserData());
  auto* chapter = sender ? ConfigRefer::ChapterQuestGroupConfig().Find(sender->i_chapter_group) : nullptr;
  if (chapter == nullptr) {
    return;
  }
  Gains gains;
  for (const Reward& reward : chapter->RewardItem) {
    // Adds up, so an item listed with 3 and again with 2 is shown once with 5.
    gains.items[reward.i_id] += reward.num;
  }
  for (const Reward& reward : chapter->RewardResource) {
    gains.resources[reward.i_id] += reward.num;
  }
  if (sender->genes > 0) {
    // Added to the sum, because the chapter's own resources may already hold the same kind.
    gains.resources[ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::BEAST_STAR_EXP)] += sender->genes;
  }
  gains.Show();
  if (chapter->FinishDialog2Cell() != nullptr) {
    // He may have gone on to another window before the answer.
    ModuleRefer::GamePopupModule().ShowGamePopup(
        UINameConstant::ChapterQuestGuideUIMediator,
        AsParameter(ChapterQuestGuideParameter{.chapterQuestGroupCell = chapter}));
  }
}

void ChapterQuestModule::SaveChapterDialogStep(int32_t chapter, int32_t step) {
  PlayerPrefsEx::SetIntByUid(DialogKey(chapter), step);
}

int32_t ChapterQuestModule::LoadChapterDialogStep(int32_t chapter) const {
  return PlayerPrefsEx::GetIntByUid(DialogKey(chapter));
}
