// The window of the main quest and the branch quests.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/core/event_manager.h"
#include "framework/ui/base_component.h"
#include "framework/ui/reused_component_pool.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/guidance/quests/quest_module.h"

// Declares a quest window built from slots, a detail part and reward rows. The window hands quests
// to the slots and to the detail, and the detail makes a row for each reward. Slots know nothing
// of the window: they report a selection through OnSelected, and the window answers by clearing
// the others. Slots and detail keep their quest between calls to recognize a repeated one, so
// Release must run before the window is filled anew.
class UIMoveAssistant;

/// One quest with its progress. A claimed one slides out and comes back with the next.
class QuestItemRenderer : public BaseComponent {
 public:
  using Self = QuestItemRenderer;
  QuestItemRenderer();
  // Not defined inline, because _move points to a type that is only declared in this header.
  ~QuestItemRenderer() override;

  void FeedData(const QuestModule::QuestData& quest);
  void Release() override;

  bool Selected() const { return _selected; }
  void SetSelected(bool value);
  bool IsEmpty() const { return _isEmpty; }
  /// The quest shown; 0 when the slot is empty.
  int32_t GetQuestId() const { return _isEmpty || !_uiData ? 0 : _uiData->QuestId(); }
  // Remains set after a claim, although GetQuestId then gives 0.
  const QuestModule::QuestData& Quest() const { return _uiData; }
  /// Hides the slot.
  void Finish();

  // Receives the slot itself, so one handler serves the main slot and the branch slots.
  Delegate<void(QuestItemRenderer&)> OnSelected;

  static void Describe(WindowDescription<Self>& part);

 private:
  using BaseComponent::FeedData;
  void Refresh();
  void OnItemClick() { SetSelected(true); }
  void OnClaimHandler();
  void OnGoTo();

  Ref<engine::Text> _name;
  Ref<engine::Image> _questIcon;
  Ref<engine::Slider> _progress;
  Ref<engine::Text> _progressContent;
  Ref<engine::Button> _claimButton;
  Ref<engine::SceneObject> _selectedGo;
  Ref<engine::Button> _goToButton;

  QuestModule::QuestData _uiData;
  std::unique_ptr<UIMoveAssistant> _move;
  bool _selected = false;
  // Separate from _uiData, so a claimed slot is free while its quest is still known.
  bool _isEmpty = true;
};

class QuestRewardItemRenderer : public BaseComponent {
 public:
  using Self = QuestRewardItemRenderer;
  // The meaning of i_item depends on isItem, which picks the table for the lookup.
  struct Data {
    int32_t i_item = 0;
    int64_t value = 0;
    bool isItem = true;  // otherwise a resource
  };
  void FeedData(const DataObject& data) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Image> item_icon;
  Ref<engine::Text> item_name;
  Ref<engine::Text> item_value;
};

/// What the chosen quest asks for and gives.
class QuestDetail : public BaseComponent {
 public:
  using Self = QuestDetail;
  void FeedData(const QuestModule::QuestData& quest);
  /// There is no quest left.
  void Empty();
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  using BaseComponent::FeedData;

  // The row from which the pool _items is initialized.
  Ref<QuestRewardItemRenderer> reward_template;
  Ref<engine::Text> _name;
  Ref<engine::Text> _desc;
  Ref<engine::Image> _questIcon;
  Ref<engine::SceneObject> _normalGo;
  Ref<engine::SceneObject> _finishGo;
  // The quest drawn last; FeedData skips a quest with the same id.
  QuestModule::QuestData _uiData;
  ReusedComponentPool<QuestRewardItemRenderer> _items;
};

class QuestMainMediator : public UIMediator {
 public:
  using Self = QuestMainMediator;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void UpdateUI();
  // Fits the event signature; the event itself is ignored, as OnQuestUpdate asks the module for
  // the current quests.
  void OnQuestDataChange(const IEvent&) { OnQuestUpdate(); }
  void OnQuestUpdate();
  void OnItemSelected(QuestItemRenderer& slot);
  void ShowMainQuest(const QuestModule::QuestData& quest);
  void ShowMarkers(bool hasMain, bool hasBranches);
  void HideEmptyQuestItemerer();
  bool IsInDisplay(int32_t questId) const { return GetItem(questId) != nullptr; }
  /// The branch slot that shows a quest; for 0 the first empty one.
  QuestItemRenderer* GetItem(int32_t questId) const;

  Ref<QuestDetail> _detail;
  Ref<QuestItemRenderer> _mainQuest;
  Ref<QuestItemRenderer> _firstBranch;
  Ref<QuestItemRenderer> _secondBranch;
  Ref<QuestItemRenderer> _thirdBranch;
  Ref<engine::SceneObject> _mainQuestFinish;
  Ref<engine::SceneObject> _branchQuestFinish;
  Ref<engine::SceneObject> _allQuestFinish;

  // Valid between OnOpen and OnClose, in the order of the three slots above.
  std::vector<Ref<QuestItemRenderer>> _branchQuest;
  // May be the main slot or a branch slot, and is null while nothing is chosen.
  Ref<QuestItemRenderer> _selectedItem;
};
