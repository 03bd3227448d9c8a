// QuestMainMediator: the main quest and the branch quests, and what the chosen one asks for and gives.
#include "data/config/items.h"
#include "data/config/resources.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/guidance/quests/quest_module.h"
#include "game/ui/kit.h"
#include "game/ui/widgets/ui_move_assistant.h"

/// One quest with its progress. A claimed one slides out and comes back with the next.
class QuestItemRenderer : public BaseComponent {
 public:
  using Self = QuestItemRenderer;
  static void Describe(WindowDescription<Self>& part);

  // The quest must not be null, since it is dereferenced at once. Feeding also makes the slot
  // visible and marks it as taken.
  void FeedData(const QuestModule::QuestData& quest);
  void Release() override;

  void SetSelected(bool value);
  bool IsEmpty() const { return _isEmpty; }
  /// The quest shown; 0 when the slot is empty.
  int32_t GetQuestId() const { return _isEmpty || !_uiData ? 0 : _uiData->QuestId(); }
  // Vacate leaves this quest in place and Release resets it, so ask IsEmpty whether the slot still
  // counts as showing it.
  const QuestModule::QuestData& Quest() const { return _uiData; }
  /// Leaves the slot to the next quest.
  void Vacate() { _isEmpty = true; }
  /// Hides the slot until there is one.
  void Finish() {
    Vacate();
    // FeedData switches the object on again, so a finished slot can take a later quest.
    Object().SetActive(false);
  }

  // Runs when the slot turns selected, not when it is deselected. The window hangs OnItemSelected
  // on it.
  Delegate<void(QuestItemRenderer&)> OnSelected;

 private:
  using BaseComponent::FeedData;
  void Refresh();
  void OnItemClick() { SetSelected(true); }
  void OnClaimHandler();
  void OnGoTo();

  Ref<engine::Button> _button;
  Ref<engine::SceneObject> _selectedGo;
  Ref<engine::Image> _questIcon;
  Ref<engine::Text> _name;
  Ref<engine::Slider> _progress;
  Ref<engine::Text> _progressContent;
  Ref<engine::Button> _claimButton;
  Ref<engine::Button> _goToButton;

  // Survives Vacate, so that FeedData can compare the next quest with the last one.
  QuestModule::QuestData _uiData;
  std::unique_ptr<UIMoveAssistant> _move;
  bool _selected = false;
  bool _isEmpty = true;
};

// One reward row. The number in i_item is looked up in the item table or in the resource table
// depending on isItem, so it means nothing without that flag.
struct QuestRewardItemRendererData {
  int32_t i_item = 0;
  int64_t value = 0;
  bool isItem = true;  // otherwise a resource
};

class QuestRewardItemRenderer : public Part<QuestRewardItemRendererData> {
 public:
  using Self = QuestRewardItemRenderer;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const QuestRewardItemRendererData& reward) override;

  Ref<engine::Image> item_icon;
  Ref<engine::Text> item_name;
  Ref<engine::Text> item_value;
};

// Holds two views, the quest itself and the notice that all are done. OnFeed and Empty set both
// objects together, so one is on while the other is off.
class QuestDetail : public Part<QuestUIData> {
 public:
  using Self = QuestDetail;
  static void Describe(WindowDescription<Self>& part);
  /// There is no quest left.
  void Empty();

 private:
  void OnFeed(const QuestUIData& quest) override;

  Ref<engine::SceneObject> _normalGo;
  Ref<engine::Image> _questIcon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _desc;
  Ref<PartList> _rewardContainer;
  Ref<engine::SceneObject> _finishGo;
};

// Keeps a single selection across the main slot and the branch slots, and shows the selected quest
// in the detail part. Slots report a selection through OnSelected; the window then clears the
// others.
class QuestMainMediator : public Window<> {
 public:
  using Self = QuestMainMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnClose() override;
  void UpdateUI();
  void OnQuestUpdate();
  void OnItemSelected(QuestItemRenderer& slot);
  void ShowMainQuest(const QuestModule::QuestData& quest);
  void ShowDetail(const QuestModule::QuestData& quest);
  void ShowMarkers(bool hasMain, bool hasBranches);
  void HideEmptyQuestItemerer();
  /// The branch slot that shows a quest; for 0 the first empty one.
  QuestItemRenderer* GetItem(int32_t questId) const;

  Ref<QuestDetail> _detail;
  Ref<QuestItemRenderer> _mainQuest;
  Ref<QuestItemRenderer> _firstBranch;
  Ref<QuestItemRenderer> _secondBranch;
  Ref<QuestItemRenderer> _thirdBranch;
  Ref<engine::SceneObject> _mainQuestFinish;
  Ref<engine::SceneObject> _branchQuestFinish;

  // The branch slots in screen order, filled by OnOpen before anything reads them and cleared by
  // OnClose.
  std::vector<Ref<QuestItemRenderer>> _branchQuest;
  // Null means that nothing is chosen yet, which lets the next fill pick a slot by itself.
  Ref<QuestItemRenderer> _selectedItem;
};

REGISTER_PART(QuestItemRenderer);
REGISTER_PART(QuestRewardItemRenderer);
REGISTER_PART(QuestDetail);
REGISTER_WINDOW(QuestMainMediator);

namespace {

QuestModule& Quests() {
  return ModuleRefer::QuestModule();
}

}  // namespace

// The slot.

void QuestItemRenderer::Describe(WindowDescription<Self>& part) {
  // The card is itself the button, and FeedData hands the place of that button to the move
  // assistant, so the slide moves the card with all that lies in it.
  Pane card = part.Size(0, 104).CardRow(BIND(_button, "p_btn_selected")).OnClick(&Self::OnItemClick);
  card.Cover(BIND(_selectedGo, "p_base_slot_selected"), "sp_card_on").Hidden();
  card.Image(BIND(_questIcon, "p_icon_quest")).Size(76, 76);
  Pane texts = card.Column();
  texts.Text(BIND(_name, "p_text_quest_name")).Bold();
  texts.Bar(BIND(_progress, "p_progress_bar")).Caption(BIND(_progressContent, "p_progress_bar_value"));
  card.Button(BIND(_goToButton, "p_btn_go_to"), "id_uppercase_go_to", &Self::OnGoTo).Size(150, 0);
  card.Button(BIND(_claimButton, "p_btn_rewards"), "id_uppercase_claim")
      .Green()
      .Size(150, 0)
      .Field()
      .Click(&Self::OnClaimHandler, false);  // it has a sound of its own
}

// Shows a quest, either as an update of the one already here or as its successor. With quest 12 in
// the slot, feeding 12 again just renews the progress, while feeding 14 also changes name and icon
// and slides the card in.
void QuestItemRenderer::FeedData(const QuestModule::QuestData& quest) {
  constexpr float Exit = 747, Entry = -738;
  if (!_move) {
    _move = std::make_unique<UIMoveAssistant>(&_button->Place());
    _move->SetData(Exit, Entry, UIMoveAssistant::Mode::horizontal);
  }
  // Has to come before the progress is read in Refresh below.
  quest->Refresh();
  const bool isSame = _uiData && _uiData->QuestId() == quest->QuestId();
  // The first quest after creation or Release has no predecessor, so it appears without a slide.
  const bool isNext = _uiData && !isSame;
  // Replaced after the comparison above, which needs the old quest.
  _uiData = quest;
  if (!isSame) {
    _name->SetText(quest->Name());
    ShowSprite(_questIcon, quest->Image());
  }
  Refresh();
  Object().SetActive(true);
  _isEmpty = false;
  if (isNext) {
    _move->Enter();
  }
  // SetSelected ignores a value that is already set. Dropping the flag first makes OnSelected run
  // again, so the detail follows the new content of a selected slot.
  if (_selected) {
    _selected = false;
    SetSelected(true);
  }
}

// Needs _uiData to be set. The claim button and the progress bar exclude each other, while the
// go-to button follows the quest module alone.
void QuestItemRenderer::Refresh() {
  const bool isFinished = _uiData->IsFinish();
  SetVisible(_claimButton, isFinished);
  SetVisible(_goToButton, Quests().CanShowGoto(_uiData->QuestId()));
  SetVisible(_progress, !isFinished);
  _progress->SetValue(_uiData->Progress());
  _progressContent->SetText(_uiData->ProgressContent());
}

// The early return also ends the recursion: OnItemSelected calls back into the slot that reported
// itself, which by then already has the value true.
void QuestItemRenderer::SetSelected(bool value) {
  if (_selected == value) {
    return;
  }
  _selected = value;
  _selectedGo->SetActive(value);
  if (value && OnSelected) {
    OnSelected(*this);
  }
}

void QuestItemRenderer::OnClaimHandler() {
  if (_uiData) {
    // The slot stays taken here. A branch slot is vacated in OnQuestUpdate, once the module no
    // longer lists the quest.
    Quests().ClaimQuest(_uiData->QuestId(), _claimButton);
  }
}

void QuestItemRenderer::OnGoTo() {
  if (_uiData) {
    Quests().GoTo(_uiData->QuestId(), _goToButton);
  }
}

// Dropping _uiData makes the next FeedData set name and icon anew, which it must, as the sprite is
// released here. The selection is left alone, so OnClose clears it separately.
void QuestItemRenderer::Release() {
  ReleaseSprite(_questIcon);
  _move.reset();
  _uiData.reset();
  _isEmpty = true;
}

// Rewards and detail.

void QuestRewardItemRenderer::Describe(WindowDescription<Self>& part) {
  Pane row = part.CardRow();
  row.Image(BIND(item_icon, "p_icon_reward")).Size(56, 56);
  row.Text(BIND(item_name, "p_text_item"));
  row.Text(BIND(item_value, "p_value_item")).Bold().Fit();
}

void QuestRewardItemRenderer::OnFeed(const QuestRewardItemRendererData& reward) {
  // One table is searched and the other pointer stays null, so the choices below can test item
  // first and then resource.
  const auto* item = reward.isItem ? ConfigRefer::ItemlistConfig().Find(reward.i_item) : nullptr;
  const auto* resource = reward.isItem ? nullptr : ConfigRefer::ResourceMainConfig().Find(reward.i_item);
  // An id missing from its table is logged, but the row stays with its amount and without a name.
  if (item == nullptr && resource == nullptr) {
    NLogger::Error(reward.isItem ? "ItemlistConfig not found id:{0}" : "ResourceMainConfig not found id:{0}",
                   reward.i_item);
  }
  ShowSprite(item_icon, item ? item->ImageCentral : resource ? resource->Icon : "");
  item_name->SetText(item ? item->LocColorName() : resource ? resource->LocName() : "");
  item_value->SetText(AmountFormat::Whole(reward.value));
}

void QuestDetail::Describe(WindowDescription<Self>& part) {
  Pane quest = part.Column(BIND(_normalGo, "p_normal_go"));
  Pane card = quest.Card();
  Pane head = card.Row();
  head.Image(BIND(_questIcon, "p_icon_quest")).Size(84, 84);
  head.Heading(BIND(_name, "p_text_quest_name"));
  card.Paragraph(BIND(_desc, "p_text_quest_discription"));
  quest.Heading("id_rewards").Name("p_text_rewards");
  quest.Repeat<QuestRewardItemRenderer>(BIND(_rewardContainer, "p_items_container"));
  Pane finished = part.Card(BIND(_finishGo, "p_text_quest_completed_all")).Hidden();
  finished.Paragraph("missions_all_completed").Centered();
}

void QuestDetail::OnFeed(const QuestUIData& quest) {
  _normalGo->SetActive(true);
  _finishGo->SetActive(false);
  _name->SetText(quest.Name());
  _desc->SetText(quest.Description());
  ShowSprite(_questIcon, quest.Image());
  std::vector<QuestRewardItemRendererData> rewards;
  // The list gives the ids and their order, the other call gives the amounts by id. Items come
  // first, then resources.
  const auto items = Quests().GetRewardItem(quest.QuestId());
  for (const int32_t item : Quests().GetRewardItemList(quest.QuestId())) {
    rewards.push_back({item, items.Get(item), true});
  }
  const auto resources = Quests().GetRewardResources(quest.QuestId());
  for (const int32_t resource : Quests().GetRewardResourceList(quest.QuestId())) {
    rewards.push_back({resource, resources.Get(resource), false});
  }
  _rewardContainer->SetItems(rewards);
}

// Leaves the old texts and rewards in the hidden view; the next OnFeed overwrites them and
// switches back.
void QuestDetail::Empty() {
  _normalGo->SetActive(false);
  _finishGo->SetActive(true);
}

// The window.

void QuestMainMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_missions");
  auto [slots, details] = window.Columns(3, 2);
  slots.Heading("id_core_missions").Name("p_text_main_quest");
  slots.Part(BIND(_mainQuest, "p_slot_quest_main"));
  slots.Card(BIND(_mainQuestFinish, "p_completed_quest_main"))
      .Hidden()
      .Text("missions_all_completed_core")
      .Centered();
  slots.Heading("id_growth_missions").Name("p_text_growth_quest");
  slots.Part(BIND(_firstBranch, "p_slot_quest_growth_1"));
  slots.Part(BIND(_secondBranch, "p_slot_quest_growth_2"));
  slots.Part(BIND(_thirdBranch, "p_slot_quest_growth_3"));
  slots.Card(BIND(_branchQuestFinish, "p_completed_quest_growth"))
      .Hidden()
      .Text("missions_all_completed_growth")
      .Centered();
  details.Part(BIND(_detail, "p_quest_details"));
}

void QuestMainMediator::OnOpen() {
  // Must precede UpdateUI, which walks this list. The order decides which slot gets the first
  // branch quest.
  _branchQuest = {_firstBranch, _secondBranch, _thirdBranch};
  UpdateUI();
  Listen().Event(EventConstant::QUEST_REFRSH, &Self::OnQuestUpdate);
}

void QuestMainMediator::OnClose() {
  _mainQuest->Release();
  _mainQuest->SetSelected(false);
  // Without this the next opening would take the old slot as chosen and would not select a quest.
  _selectedItem = nullptr;
  for (const auto& slot : _branchQuest) {
    // Deselecting does not call OnSelected, so closing does not feed the detail again.
    slot->SetSelected(false);
    slot->Release();
  }
  _branchQuest.clear();
}

void QuestMainMediator::ShowDetail(const QuestModule::QuestData& quest) {
  // With no quest to describe, the notice set by Empty stays on.
  if (quest) {
    _detail->Feed(quest);
  }
}

void QuestMainMediator::ShowMainQuest(const QuestModule::QuestData& quest) {
  if (quest) {
    _mainQuest->FeedData(quest);
    // The main quest is the first choice, but it does not take the selection from a branch slot
    // that already has it.
    if (!_selectedItem) {
      _selectedItem = _mainQuest;
      _mainQuest->SetSelected(true);
    }
    // Set after the first selection, so on the first opening no callback runs there and UpdateUI
    // fills the detail itself.
    _mainQuest->OnSelected = To<&Self::OnItemSelected>(this);
  } else {
    _mainQuest->Finish();
  }
}

void QuestMainMediator::ShowMarkers(bool hasMain, bool hasBranches) {
  _mainQuestFinish->SetActive(!hasMain);
  _branchQuestFinish->SetActive(!hasBranches);
  // One missing kind has its own marker; the detail gives way to its notice when both kinds are
  // gone.
  if (!hasMain && !hasBranches) {
    _detail->Empty();
  }
}

// Fills the window on opening. Slots are matched by position: with two branch quests the first two
// slots are fed, and the third stays empty and is hidden below.
void QuestMainMediator::UpdateUI() {
  const auto main = Quests().GetMainQuest();
  const auto branches = Quests().GetBranchQuests();
  // Follows the selection: the main quest if there is one, otherwise the first branch quest.
  auto described = main;
  ShowMainQuest(main);
  for (size_t i = 0; i < _branchQuest.size(); ++i) {
    const auto& slot = _branchQuest[i];
    slot->SetSelected(false);
    if (i < branches.size()) {
      slot->FeedData(branches[i]);
      if (!_selectedItem) {
        _selectedItem = slot;
        slot->SetSelected(true);
        described = branches[i];
      }
    }
    slot->OnSelected = To<&Self::OnItemSelected>(this);
  }
  HideEmptyQuestItemerer();
  ShowMarkers(main != nullptr, !branches.empty());
  // Comes after ShowMarkers, as feeding the detail turns its quest view on.
  ShowDetail(described);
}

// Keeps the quests in their slots across an update. With 11, 12 and 13 shown and 11, 13 and 14
// arriving, the second slot is vacated, 11 and 13 are renewed in place, and 14 slides into the
// second slot.
void QuestMainMediator::OnQuestUpdate() {
  const auto main = Quests().GetMainQuest();
  const auto branches = Quests().GetBranchQuests();
  ShowMainQuest(main);
  // All vanished quests are vacated before the new ones are placed; otherwise GetItem(0) could
  // find no slot for them.
  for (const auto& slot : _branchQuest) {
    const auto isShown = [&slot](const auto& quest) { return quest->QuestId() == slot->GetQuestId(); };
    if (std::ranges::none_of(branches, isShown)) {
      slot->Vacate();
    }
  }
  for (const auto& quest : branches) {
    // Happens when there was no quest at all until now and there is still no main one. The
    // highlight follows at the end of the method.
    if (!_selectedItem) {
      _selectedItem = _branchQuest.front();
    }
    // Looked up by id first, so a quest does not jump to another slot when the order of the list
    // changes. If no slot is free either, the quest is not shown.
    if (QuestItemRenderer* shown = GetItem(quest->QuestId())) {
      shown->FeedData(quest);
    } else if (QuestItemRenderer* empty = GetItem(0)) {
      empty->FeedData(quest);
    }
  }
  HideEmptyQuestItemerer();
  ShowMarkers(main != nullptr, !branches.empty());
  // Empty has already run, and branches.front() below needs a list with an entry.
  if (!main && branches.empty()) {
    return;
  }
  // The chosen quest went away and nothing took its slot. The selection passes to the main quest,
  // or without one to the slot of the first branch quest.
  if (_selectedItem && _selectedItem->IsEmpty()) {
    _selectedItem->SetSelected(false);
    _selectedItem = main ? _mainQuest.Get() : GetItem(branches.front()->QuestId());
  }
  // GetItem may have returned null above.
  if (_selectedItem) {
    ShowDetail(_selectedItem->Quest());
    // Does nothing for a slot that is still selected; for a newly chosen one it moves the
    // highlight and reports to OnItemSelected.
    _selectedItem->SetSelected(true);
  }
}

// Makes the selection exclusive. The main slot is not in _branchQuest, so it is handled on its
// own; choosing it clears the branch slots in the loop.
void QuestMainMediator::OnItemSelected(QuestItemRenderer& slot) {
  if (_mainQuest.Get() != &slot) {
    _mainQuest->SetSelected(false);
  }
  ShowDetail(slot.Quest());
  for (const auto& branch : _branchQuest) {
    branch->SetSelected(branch.Get() == &slot);
  }
  _selectedItem = &slot;
}

// Runs after feeding, when a slot that is still empty has no quest to come in this pass.
void QuestMainMediator::HideEmptyQuestItemerer() {
  if (_mainQuest->IsEmpty()) {
    _mainQuest->Finish();
  }
  for (const auto& slot : _branchQuest) {
    if (slot->IsEmpty()) {
      slot->Finish();
    }
  }
}

// Works for 0 because GetQuestId reports 0 for an empty slot, whatever quest it held before.
QuestItemRenderer* QuestMainMediator::GetItem(int32_t questId) const {
  const auto found =
      std::ranges::find(_branchQuest, questId, [](const auto& slot) { return slot->GetQuestId(); });
  return found == _branchQuest.end() ? nullptr : found->Get();
}
