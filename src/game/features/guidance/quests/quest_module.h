// QuestModule: the player's main quest and branch quests, as the windows and the HUD show them.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "base/ref.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "framework/service/service_response.h"

namespace engine {
class RectTransform;
}
class UserQuestDatabaseCell;

/// One quest as it is shown.
class QuestUIData {
 public:
  explicit QuestUIData(int32_t questId) : _questId(questId) {}

  int32_t QuestId() const { return _questId; }
  const std::string& Name() const { return _name; }
  const std::string& Description() const { return _desc; }
  const std::string& Image() const { return _image; }
  const std::string& Target() const { return _target; }
  float Progress() const { return _progress; }
  const std::string& ProgressContent() const { return _progressContent; }

  // As the server has them now.
  int64_t Current() const;
  int64_t TargetCount() const;
  int32_t TargetIndex() const;
  bool IsFinish() const;

  /// Computes the progress.
  void Refresh();

 private:
  friend class QuestModule;

  int32_t _questId;
  std::string _name;
  std::string _desc;
  std::string _image;
  std::string _target;
  std::vector<std::string> _targets;
  float _progress = 0;
  std::string _progressContent = "0/1";
};

class QuestModule : public BaseModule {
 public:
  using QuestData = std::shared_ptr<QuestUIData>;
  static constexpr const char* QUEST_TYPE_SOCIAL = "social_contact";

  /// Opens their window.
  void OpenQuest();
  QuestData GetMainQuest() const;
  std::vector<QuestData> GetBranchQuests() const;
  std::vector<QuestData> GetFinishBranchQuests() const;
  /// The quest that the HUD recommends: one that can be claimed, the main quest, or what else is left. Null
  /// without any.
  QuestData GetHitQuest() const;
  QuestData CreateQuestUIData(int32_t questId) const;

  bool IsMainQuest(int32_t questId) const;
  bool IsFinish(int32_t questId) const;
  bool CanShowGoto(int32_t questId) const;
  int32_t GetGoTo(int32_t questId) const;
  /// The page of a social quest.
  std::string GetURL(int32_t questId) const;
  int64_t GetCurrentValue(int32_t questId) const;
  int64_t GetTargetValue(int32_t questId) const;
  int32_t GetTargetIndex(int32_t questId) const;

  OrderedMap<int32_t, int32_t> GetRewardItem(int32_t questId) const;
  OrderedMap<int32_t, int32_t> GetRewardResources(int32_t questId) const;
  // Their ids in the order in which they are shown.
  std::vector<int32_t> GetRewardItemList(int32_t questId) const;
  std::vector<int32_t> GetRewardResourceList(int32_t questId) const;

  SentRequest ClaimQuest(int32_t questId, Lockable button);
  /// Opens the page of a social quest, which is done with that, or leads to where another one is done.
  void GoTo(int32_t questId, Lockable button);
  void FinishSocialQuest(int32_t questId, Lockable rect);
  void FinishFBQuest(int32_t questId, Lockable rect);

  int32_t GetFinishCount() const;
  void SendRedPointEvent();

  void OnRegister() override;

 private:
  void OnDataChange();
  void OnFinishHandler(bool result, const BaseServiceResponse&);
};
