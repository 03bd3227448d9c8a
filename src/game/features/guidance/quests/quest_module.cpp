// Choosing, ordering and claiming quests.
#include "game/features/guidance/quests/quest_module.h"

#include <algorithm>
#include <tuple>

#include "base/split.h"
#include "data/config/items.h"
#include "data/config/quest.h"
#include "data/config/resources.h"
#include "data/db/user_job.h"
#include "engine/system/application.h"
#include "framework/core/event_manager.h"
#include "framework/service/send_request.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/red_point_events.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/guidance/quests/gains.h"
#include "game/features/player/player_module.h"
#include "game/ui/amount_format.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/quest.h"

#include "game/base/job_constant.h"
#include "util/localization/localization.h"

REGISTER_MODULE(QuestModule);

namespace {

// Null for an id without a config row; each caller checks for it and falls back to an empty, zero
// or null result.
QuestMainConfigCell* ConfigOf(int32_t questId) {
  return ConfigRefer::QuestMainConfig().Find(questId);
}

// Rows are found by player and quest together. Null means that this player has no such quest at
// present.
std::shared_ptr<UserQuestDatabaseCell> RowOf(int32_t questId) {
  return DBRefer::UserQuestDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), questId);
}

bool IsComplete(const UserQuestDatabaseCell& row) {
  return row.status == static_cast<int>(QuestStatus::COMPLETE);
}

template <class Table>
std::vector<int32_t> ByPriority(const OrderedMap<int32_t, int32_t>& rewards, const Table& table) {
  std::vector<int32_t> ids;
  for (const auto& [id, count] : rewards) {
    ids.push_back(id);
  }
  // Lower priorities come first, and an id without a config row counts as 0. With priorities 2 for
  // id 5, 1 for id 9 and no row for id 8, the order is 8, 9, 5. The sort is stable, so equal ones
  // stay as the map gave them.
  std::ranges::stable_sort(ids, {}, [&](int32_t id) {
    const auto* row = table.Find(id);
    return row == nullptr ? 0 : row->Priority;
  });
  return ids;
}

}  // namespace

// This and the three getters below look the value up by id at each call, so an old QuestUIData
// still answers with the present state. Its name, texts and progress are copies.
int64_t QuestUIData::Current() const {
  return ModuleRefer::QuestModule().GetCurrentValue(_questId);
}
int64_t QuestUIData::TargetCount() const {
  return ModuleRefer::QuestModule().GetTargetValue(_questId);
}
int32_t QuestUIData::TargetIndex() const {
  return ModuleRefer::QuestModule().GetTargetIndex(_questId);
}
bool QuestUIData::IsFinish() const {
  return ModuleRefer::QuestModule().IsFinish(_questId);
}

void QuestUIData::Refresh() {
  const int64_t target = TargetCount();
  // Capped, so a quest overfulfilled with 7 of 5 shows 5 of 5 and a progress of 1. A target of 0,
  // which a missing row also gives, yields 0 instead of a division by zero.
  const int64_t shown = std::min(Current(), target);
  _progress = target == 0 ? 0 : static_cast<float>(shown) / static_cast<float>(target);
  _progressContent = AmountFormat::Whole(shown) + "/" + AmountFormat::Whole(target);
}

// One handler serves all three answers; it tells a claim from the others by the Gains that were
// sent along.
void QuestModule::OnRegister() {
  Listen().On(DBRefer::UserQuestDatabase().OnBatchChanged, &QuestModule::OnDataChange);
  Listen().Answer<QuestCollectUserQuestRewardParameter>(&QuestModule::OnFinishHandler);
  Listen().Answer<QuestCompleteSocialQuestParameter>(&QuestModule::OnFinishHandler);
  Listen().Answer<QuestJumpToFacebookParameter>(&QuestModule::OnFinishHandler);
}

void QuestModule::OnDataChange() {
  RaiseEvent(EventConstant::QUEST_REFRSH);
  SendRedPointEvent();
}

/// A refused claim refreshes too: its quest must come back.
void QuestModule::OnFinishHandler(bool result, const BaseServiceResponse& response) {
  RaiseEvent(EventConstant::QUEST_REFRSH);
  // Null for the two social requests, which are sent without Gains. A refused claim does carry
  // them but must not show them, hence the check of the result.
  if (const auto* claimed = response.UserDataAs<Gains>(); claimed && result) {
    claimed->Show();
  }
}

/// The main screen shows the same rows: there is nothing to ask the server for.
void QuestModule::OpenQuest() {
  UIManager::Instance().Open(UINameConstant::QuestMainMediator);
}

// Fills in the texts but not the progress: that stays at 0 and "0/1" until Refresh is called.
QuestModule::QuestData QuestModule::CreateQuestUIData(int32_t questId) const {
  const auto* config = ConfigOf(questId);
  if (config == nullptr) {
    return nullptr;
  }
  auto data = std::make_shared<QuestUIData>(questId);
  Localization::Parameters pieces;
  if (!config->Param.empty()) {
    // Param holds the values for the texts, divided by bars. "farm|3" gives placeholder 0 the
    // value farm and placeholder 1 the value 3, in the name and the description alike.
    data->_targets = Split(config->Param, '|');
    for (size_t i = 0; i < data->_targets.size(); ++i) {
      pieces.emplace_back(std::to_string(i), data->_targets[i]);
    }
  }
  data->_target = config->Param;
  data->_image = config->Image;
  data->_name = Localization::Instance().GetWithPara(config->LocNameId, pieces);
  data->_desc = Localization::Instance().GetWithPara(config->LocDescriptionId, pieces);
  return data;
}

// Null without a row and also for a row whose quest has no config.
QuestModule::QuestData QuestModule::GetMainQuest() const {
  const auto row = DBRefer::UserQuestDatabase().GetMainQuest();
  return row ? CreateQuestUIData(row->i_quest) : nullptr;
}

std::vector<QuestModule::QuestData> QuestModule::GetBranchQuests() const {
  auto rows = DBRefer::UserQuestDatabase().GetBranchQuests();
  // Ordered by chain, then by id: quest 40 of chain 2 comes before quest 7 of chain 3. A row
  // without a config sorts as chain 0, but the loop below drops it.
  std::ranges::sort(rows, {}, [](const auto& row) {
    const auto* config = ConfigOf(row->i_quest);
    return std::pair(config == nullptr ? 0 : config->Chain, row->i_quest);
  });
  std::vector<QuestData> quests;
  for (const auto& row : rows) {
    if (auto data = CreateQuestUIData(row->i_quest)) {
      quests.push_back(std::move(data));
    }
  }
  return quests;
}

std::vector<QuestModule::QuestData> QuestModule::GetFinishBranchQuests() const {
  // Filtering keeps the order of GetBranchQuests, and GetHitQuest relies on that when it takes the
  // first.
  auto quests = GetBranchQuests();
  std::erase_if(quests, [](const QuestData& quest) { return !quest->IsFinish(); });
  return quests;
}

QuestModule::QuestData QuestModule::GetHitQuest() const {
  auto main = GetMainQuest();
  if (main && main->IsFinish()) {
    return main;
  }
  const auto finished = GetFinishBranchQuests();
  // Unfinished branch quests are a last resort, used only without a main quest. So a finished main
  // quest wins, then the first finished branch quest, then the running main quest, then the first
  // running branch quest.
  const auto others = finished.empty() && !main ? GetBranchQuests() : finished;
  return others.empty() ? main : others.front();
}

bool QuestModule::IsMainQuest(int32_t questId) const {
  const auto* config = ConfigOf(questId);
  // Chain 1 is the main quest's chain.
  return config != nullptr && config->Chain == 1;
}

bool QuestModule::IsFinish(int32_t questId) const {
  const auto row = RowOf(questId);
  return row && IsComplete(*row);
}

bool QuestModule::CanShowGoto(int32_t questId) const {
  const auto* config = ConfigOf(questId);
  // A social quest needs no GotoIdNew because GoTo opens its page instead. A finished quest is
  // there to be claimed, so it leads nowhere.
  return config != nullptr && (config->GotoIdNew > 0 || config->Type == QUEST_TYPE_SOCIAL) &&
         !IsFinish(questId);
}

int32_t QuestModule::GetGoTo(int32_t questId) const {
  const auto* config = ConfigOf(questId);
  return config == nullptr ? 0 : config->GotoIdNew;
}

std::string QuestModule::GetURL(int32_t questId) const {
  const auto* config = ConfigOf(questId);
  // Param is appended to the prefix as it stands, so it has to begin with the domain's name. An
  // empty result means that the quest isn't social, and GoTo decides by that.
  return config != nullptr && config->Type == QUEST_TYPE_SOCIAL ? "https://www." + config->Param : "";
}

int64_t QuestModule::GetCurrentValue(int32_t questId) const {
  const auto row = RowOf(questId);
  return row ? row->show_complete_num : 0;
}

int64_t QuestModule::GetTargetValue(int32_t questId) const {
  const auto row = RowOf(questId);
  return row ? row->show_need_total_num : 0;
}

int32_t QuestModule::GetTargetIndex(int32_t questId) const {
  const auto* config = ConfigOf(questId);
  // TargetParam counts from 1 and the index from 0, so 3 becomes 2. Without a config the result is
  // -1, which callers must not use as an index.
  return config == nullptr ? -1 : config->TargetParam - 1;
}

OrderedMap<int32_t, int32_t> QuestModule::GetRewardItem(int32_t questId) const {
  const auto* config = ConfigOf(questId);
  return config == nullptr ? OrderedMap<int32_t, int32_t>() : config->RewardItem;
}

OrderedMap<int32_t, int32_t> QuestModule::GetRewardResources(int32_t questId) const {
  const auto* config = ConfigOf(questId);
  return config == nullptr ? OrderedMap<int32_t, int32_t>() : config->RewardResource;
}

std::vector<int32_t> QuestModule::GetRewardItemList(int32_t questId) const {
  return ByPriority(GetRewardItem(questId), ConfigRefer::ItemlistConfig());
}

std::vector<int32_t> QuestModule::GetRewardResourceList(int32_t questId) const {
  return ByPriority(GetRewardResources(questId), ConfigRefer::ResourceMainConfig());
}

SentRequest QuestModule::ClaimQuest(int32_t questId, Lockable button) {
  // Filled from the config before sending and handed to the request, from which OnFinishHandler
  // takes it back when the answer arrives. The counts widen to 64 bits on the way.
  Gains gains;  // fly in once the server agrees
  for (const auto& [id, count] : GetRewardItem(questId)) {
    gains.items[id] = count;
  }
  for (const auto& [id, amount] : GetRewardResources(questId)) {
    gains.resources[id] = amount;
  }
  return PlayWhenDone(
      PrefabPathConstant::SFX_CLAIM,
      SendRequest(QuestCollectUserQuestRewardParameter(questId), std::move(button), std::move(gains)));
}

void QuestModule::GoTo(int32_t questId, Lockable button) {
  // The page comes before any GotoIdNew. The quest is reported as done right after the page is
  // asked for, without waiting for anything to happen there. With neither a page nor a target,
  // nothing happens.
  if (const std::string url = GetURL(questId); !url.empty()) {
    engine::Application::OpenUrl(url);
    FinishSocialQuest(questId, std::move(button));
  } else if (const int32_t target = GetGoTo(questId); target > 0) {
    ModuleRefer::GuideModule().Execute(target);
  }
}

void QuestModule::FinishSocialQuest(int32_t questId, Lockable rect) {
  // Sent without Gains, so its answer refreshes the quests but shows no rewards.
  SendRequest(QuestCompleteSocialQuestParameter(questId), rect);
}

void QuestModule::FinishFBQuest(int32_t questId, Lockable rect) {
  SendRequest(QuestJumpToFacebookParameter(questId), rect);
}

int32_t QuestModule::GetFinishCount() const {
  return static_cast<int32_t>(DBRefer::UserQuestDatabase()
                                  .All([](const auto& row) {
                                    // Chapter tasks stay out of this count; the chapter's slot
                                    // puts its own number on its red point.
                                    return row.chain != UserQuestDatabaseCell::CHAIN_CHAPTER &&
                                           IsComplete(row);
                                  })
                                  .size());
}

void QuestModule::SendRedPointEvent() {
  // Sent at 0 as well, so that listeners also learn when the last finished quest is gone.
  RaiseEvent(RedPointEvent(HudRedPointId::ID_QUEST, GetFinishCount()));
}
