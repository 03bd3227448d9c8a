// The chapter's quests and rewards, and the dialogs that open and close a chapter.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/assets/visual_effect.h"
#include "framework/core/event_manager.h"
#include "framework/ui/base_component.h"
#include "framework/ui/table_view.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/base/guide_events.h"

// Declares the quest cell, the chapter window that fills it and the dialog window. The chapter
// window gives each cell its data together with two delegates, so the cell reports clicks without
// knowing the window. Config cells are held as plain pointers, while database rows and cell data
// are shared.
class BaseIcon;
class ChapterQuestGuidePanel;
class ChapterQuestGuideRightPanel;
class DialogPlayer;
class ChapterQuestGroupConfigCell;
class ChapterQuestMainConfigCell;
class UserQuestDatabaseCell;

class ChapterQuestItem : public TableViewCellBase {
 public:
  using Self = ChapterQuestItem;
  using Lockable = Ref<engine::RectTransform>;

  // All four pointers and delegates must be set: OnFeedData refuses null pointers, but the
  // delegates are called unchecked.
  struct Data {
    int32_t index = 0;  // in the chapter's list, for the stripes
    ChapterQuestMainConfigCell* taskConfigCell = nullptr;
    std::shared_ptr<UserQuestDatabaseCell> taskDBCell;
    Delegate<void(int32_t)> GotoAction;
    Delegate<void(int32_t, Lockable)> QuestRewardAction;

    /// What can be claimed comes first, what was claimed last.
    int32_t CalcPriority() const;
  };

  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnGotoClick();
  void OnClaimClick();

  Ref<engine::SceneObject> _bg0;
  Ref<engine::SceneObject> _bg1;
  Ref<engine::Text> _descText;
  Ref<engine::Text> _rewardText;
  Ref<engine::SceneObject> _completeGo;
  Ref<engine::Button> _gotoButton;
  Ref<engine::Button> _claimButton;
  Ref<engine::Text> _claimLabel;
  // The last valid data; null before the first feed, which the click handlers test.
  std::shared_ptr<Data> _data;
};

class ChapterQuestUIMediator : public UIMediator {
 public:
  using Self = ChapterQuestUIMediator;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void UpdateView();
  // Redraws everything instead of the one quest, as a claim also changes the order and perhaps the
  // chapter's button.
  void OnTaskClaimed(const IEvent&) { UpdateView(); }
  void OnChapterClaimed(const IEvent&) { CloseSelf(); }
  void OnGoto(int32_t gotoId);
  void OnTaskReward(int32_t quest, ChapterQuestItem::Lockable lockable);
  void OnChapterRewardClick();
  /// Shrinks into the chapter's button of the HUD.
  void OnCloseClick();

  Ref<engine::Text> _title;
  Ref<engine::Image> _portrait;
  Ref<engine::Text> _chatText;
  Ref<TableView> _taskTableView;
  Ref<TableView> _rewardTableView;
  Ref<engine::Button> _chapterRewardButton;
  Ref<engine::Text> _chapterRewardLabel;
  Ref<engine::Transform> _mainTransform;
  EffectCreater _sparks;  // where the window has gone
  // Chosen in OnOpen and not refreshed later. Null means no chapter, and UpdateView must not run
  // then.
  ChapterQuestGroupConfigCell* _currentChapterCell = nullptr;
};

class ChapterQuestGuideUIMediator : public UIMediator {
 public:
  using Self = ChapterQuestGuideUIMediator;

  class Parameter : public UIParameter {
   public:
    ChapterQuestGroupConfigCell* chapterQuestGroupCell = nullptr;
    // The step to begin with; 0 plays the dialog from its start.
    int32_t currentStep = 0;
    // Picks the dialog and also what follows it: true leads to the chapter window, false to
    // ChapterEndEvent.
    bool isUnlockDialog = false;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnDialogEnd();

  Ref<ChapterQuestGuidePanel> _leftPanel;
  Ref<ChapterQuestGuideRightPanel> _rightPanel;
  // Created in OnOpen for a valid parameter and released in OnClose.
  std::shared_ptr<DialogPlayer> _player;
  ChapterQuestGroupConfigCell* _chapterQuestGroupCell = nullptr;
  bool _isUnlockDialog = false;
};
