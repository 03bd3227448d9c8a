// ChapterQuestModule: the story chapter that the player is in, its quests and rewards.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/delegate.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class ChapterQuestGroupConfigCell;
class ChapterQuestMainConfigCell;

class ChapterQuestModule : public BaseModule {
 public:
  using ClaimCallback = Delegate<void(const ChapterQuestMainConfigCell&)>;

  /// What the player's chapter row has as status.
  enum Status : int { CanClaim = 1, Claimed = 2 };

  struct QuestRewardSender {
    int32_t i_quest = 0;
    ClaimCallback callback;
  };
  struct ChapterRewardSender {
    int32_t i_chapter_group = 0;
    int32_t genes = 0;  // in the place of its beast
  };

  /// Null without a chapter.
  ChapterQuestGroupConfigCell* CurrentChapterGroupCell() const;
  int32_t CurrentChapter() const;
  int32_t GetCurrentChaperPriority() const;
  bool IsCurrentChapterLocked() const;
  bool AllComplete() const;
  int32_t ChapterUncompleteCount() const;
  int32_t ChapterRewardCount() const;
  void GetChapterInfo(int32_t& finishCount, int32_t& totalCount) const;

  /// The types of new buildings that the chapter's open quests ask for, then that of the main quest.
  std::vector<std::string> NewBuildingsWanted() const;

  /// The genes that a chapter gives in the place of its beast; 0 while the player lacks that.
  int32_t GenesForBeast(const ChapterQuestGroupConfigCell& chapter) const;

  void RequestQuestReward(int32_t iQuest, const Lockable& lockable, const ClaimCallback& callback = {});
  void RequestChapterReward(int32_t i_chapter_group, const Lockable& lockable);

  // How far the player has seen a chapter's dialog.
  void SaveChapterDialogStep(int32_t chapter, int32_t step);
  int32_t LoadChapterDialogStep(int32_t chapter) const;

  void OnRegister() override;

 private:
  void OnQuestClaimed(const BaseServiceResponse& response);
  void OnChapterClaimed(const BaseServiceResponse& response);
};
