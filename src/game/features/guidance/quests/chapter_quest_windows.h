// The chapter's quests and rewards, and the dialogs that open and close a chapter.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/core/event_manager.h"
#include "framework/ui/base_component.h"
#include "framework/ui/table_view.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/base/generic_event.h"
#include "game/features/guidance/quests/typer_style.h"

class BaseIcon;
class ChapterQuestGroupConfigCell;
class ChapterQuestMainConfigCell;
class DialogMainConfigCell;
class UserQuestDatabaseCell;

/// A chapter's window has opened; the tutorial waits for it.
class ChapterQuestOpen : public NamedEvent<ChapterQuestOpen> {
 public:
  static constexpr const char* NAME = "ChapterQuestOpen";
  explicit ChapterQuestOpen(int32_t chapter) : chapterPriority(chapter) {}
  int32_t chapterPriority;
};

/// The last dialog of a chapter has ended.
class ChapterEndEvent : public NamedEvent<ChapterEndEvent> {
 public:
  static constexpr const char* NAME = "ChapterEndEvent";
  explicit ChapterEndEvent(int32_t number) : chapter(number) {}
  int32_t chapter;
};

class ChapterQuestItem : public TableViewCellBase {
 public:
  using Self = ChapterQuestItem;
  using Lockable = Ref<engine::RectTransform>;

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
  ChapterQuestGroupConfigCell* _currentChapterCell = nullptr;
};

/// One speaker: a portrait, and a line that is typed letter by letter.
class ChapterQuestGuidePanel : public BaseComponent {
 public:
  using Self = ChapterQuestGuidePanel;
  struct Data {
    DialogMainConfigCell* dialogMainCell = nullptr;
    Delegate<void()> OnClick;
  };
  void FeedData(const DataObject& data) override;
  void Release() override;
  bool IsWriteComplete() const { return _typerStyle.IsTypingComplete(); }
  void WriteText() { _typerStyle.StartTyping(); }
  void WriteComplete() { _typerStyle.CompleteTyping(); }
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnResponseClick();

  Ref<engine::Image> _portrait;
  Ref<engine::Text> _chatText;
  Delegate<void()> _onClick;
  TyperStyle _typerStyle;
};

class ChapterQuestGuideUIMediator : public UIMediator {
 public:
  using Self = ChapterQuestGuideUIMediator;

  class Parameter : public UIParameter {
   public:
    ChapterQuestGroupConfigCell* chapterQuestGroupCell = nullptr;
    int32_t currentStep = 0;
    bool isUnlockDialog = false;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void ShowCurrentLine();
  void OnResponse();

  Ref<ChapterQuestGuidePanel> _leftPanel;
  Ref<ChapterQuestGuidePanel> _rightPanel;
  ChapterQuestGroupConfigCell* _chapterQuestGroupCell = nullptr;
  int32_t _currentStep = 0;
  int32_t _maxStep = 0;
  bool _isUnlockDialog = false;
};
