// Slots, rewards and selection of the quest window.
#include "game/features/guidance/quests/quest_windows.h"

#include <algorithm>

#include "data/config/items.h"
#include "data/config/resources.h"
#include "engine/system/application.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/core/sound_manager.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/ui/sprite_helper.h"
#include "game/ui/widgets/ui_move_assistant.h"
#include "util/format/num_utils.h"
#include "util/ui/brim_gui_utils.h"

// Fills a window with one main quest, up to three branch quests and the details of the chosen one.
// UpdateUI fills it on opening, and OnQuestUpdate renews it on QUEST_REFRSH until OnClose. A click
// goes through SetSelected and the OnSelected callback to OnItemSelected, which moves the
// highlight and feeds the detail. A claim marks its slot empty, and the next update gives the slot
// to another quest or hides it. OnClose has to reset the selection and the slots, because the next
// opening relies on finding nothing chosen.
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

QuestItemRenderer::QuestItemRenderer() = default;
// Defined here, where UIMoveAssistant is a complete type. The unique_ptr to it could not be
// destroyed where the header alone is known.
QuestItemRenderer::~QuestItemRenderer() = default;

void QuestItemRenderer::Describe(WindowDescription<Self>& part) {
  part.Plain().Size(660, 116);
  // The pieces below hang in this button and in each other by name, so renaming one means changing
  // the In() calls that refer to it.
  part.Child<engine::Button>("p_btn_selected").Size(660, 116).Click(&Self::OnItemClick);
  part.Child("p_quest_card").In("p_btn_selected").Sprite("sp_card");
  part.Bind(FIELD(_selectedGo), "p_base_slot_selected").In("p_btn_selected").Sprite("sp_card_on").Hidden();
  part.Child("p_group_quest").In("p_btn_selected").Row();
  part.Bind(FIELD(_questIcon), "p_icon_quest").In("p_group_quest").Size(80, 80);
  part.Child("p_group_texts").In("p_group_quest");
  part.Bind(FIELD(_name), "p_text_quest_name").In("p_group_texts");
  part.Bind(FIELD(_progress), "p_progress_bar").In("p_group_texts").Size(240, 20);
  part.Bind(FIELD(_progressContent), "p_progress_bar_value").In("p_group_texts").Size(240, 30);
  part.Bind(FIELD(_claimButton), "p_btn_rewards")
      .In("p_group_quest")
      .Size(160, 60)
      .Click(&Self::OnClaimHandler, false);
  part.Child<engine::Text>("p_text_rewards").In("p_btn_rewards").Label("id_uppercase_claim");
  part.Bind(FIELD(_goToButton), "p_btn_go_to").In("p_group_quest").Size(160, 60).Click(&Self::OnGoTo);
  part.Child<engine::Text>("p_text_go_to").In("p_btn_go_to").Label("id_uppercase_go_to");
}

// Takes a quest that is not null and makes the slot visible and occupied. Name and icon are set
// just when the id changes; the progress is renewed on every call.
void QuestItemRenderer::FeedData(const QuestModule::QuestData& quest) {
  constexpr float Exit = 747, Entry = -738;
  // Created late and dropped by Release, so the first feeding after an opening builds it again.
  if (!_move) {
    _move = std::make_unique<UIMoveAssistant>(&Place());
    _move->SetData(Exit, Entry, UIMoveAssistant::Mode::horizontal);
  }
  quest->Refresh();
  // Compares with _uiData and not with GetQuestId, since a claimed slot reports 0 although its old
  // name and icon are still set.
  const bool isSame = _uiData && _uiData->QuestId() == quest->QuestId();
  _uiData = quest;
  if (!isSame) {
    _name->SetText(quest->Name());
    ShowSprite(_questIcon, quest->Image());
  }
  Refresh();
  Object().SetActive(true);
  _isEmpty = false;
  // Clearing the flag gets past the early return in SetSelected. A selected slot thus reports
  // itself again, and the detail changes from the claimed quest to its successor.
  if (_selected) {
    _selected = false;
    SetSelected(true);
  }
}

// Reads _uiData without a check, so FeedData stores the quest first. A finished quest shows the
// claim button in place of the progress bar.
void QuestItemRenderer::Refresh() {
  const bool isFinished = _uiData->IsFinish();
  BrimUtils::SetVisible(_claimButton, isFinished);
  BrimUtils::SetVisible(_goToButton, Quests().CanShowGoto(_uiData->QuestId()));
  BrimUtils::SetVisible(_progress, !isFinished);
  _progress->SetValue(_uiData->Progress());
  _progressContent->SetText(_uiData->ProgressContent());
}

void QuestItemRenderer::SetSelected(bool value) {
  if (_selected == value) {
    return;
  }
  // Stored before the callback, because OnItemSelected calls SetSelected on this same slot and
  // must find the value already there.
  _selected = value;
  _selectedGo->SetActive(value);
  if (value && OnSelected) {
    OnSelected(*this);
  }
}

void QuestItemRenderer::OnClaimHandler() {
  if (!_uiData) {
    return;
  }
  // Frees the slot before the claim goes out, so an update raised during the call would already
  // find it with GetItem(0). _uiData stays, as its id is needed in the next line.
  _isEmpty = true;
  Quests().ClaimQuest(_uiData->QuestId());
  // A slide that is already running is not started over.
  if (_move && !_move->IsMoving()) {
    _move->Exit(0);
  }
  SoundManager::Instance().PlayUI("sfx_claim");
}

void QuestItemRenderer::OnGoTo() {
  if (!_uiData) {
    return;
  }
  // Taken once at the start, so the later steps do not depend on _uiData still holding this quest.
  const int32_t id = _uiData->QuestId();
  // A quest with a link opens it and is then reported as a finished social quest. The guide target
  // is considered just when there is no link.
  if (const std::string url = Quests().GetURL(id); !url.empty()) {
    engine::Application::OpenUrl(url);
    Quests().FinishSocialQuest(id, _goToButton->Get<engine::RectTransform>());
  } else if (const int32_t target = Quests().GetGoTo(id); target > 0) {
    // Reached for a target above 0. With neither a link nor such a target, the click has no
    // effect.
    ModuleRefer::GuideModule().Execute(target);
  }
}

// Hides the slot without touching _isEmpty or the quest; FeedData shows it again.
void QuestItemRenderer::Finish() {
  Object().SetActive(false);
}

// Forgetting the quest matters as much as releasing the sprite: with the same id still stored, the
// next FeedData would skip loading the icon. _selected is not reset here.
void QuestItemRenderer::Release() {
  ReleaseSprite(_questIcon);
  _move.reset();
  _uiData.reset();
  _isEmpty = true;
}

// Rewards and detail.

void QuestRewardItemRenderer::Describe(WindowDescription<Self>& part) {
  part.Horizontal().Size(440, 70);
  part.Bind(FIELD(item_icon), "p_icon_reward").Size(60, 60);
  part.Bind(FIELD(item_name), "p_text_item");
  part.Bind(FIELD(item_value), "p_value_item");
}

// Shows a single reward from untyped data. Data of another type is logged and leaves the row as it
// was.
void QuestRewardItemRenderer::FeedData(const DataObject& data) {
  const auto* reward = data.As<Data>();
  if (reward == nullptr) {
    NLogger::Error("QuestRewardItemRenderer.data is null:");
    return;
  }
  std::string icon;
  std::string name;
  // Decides which table the id belongs to. If it is not found there, the error is logged and the
  // row goes on with an empty name, so the amount can still be read.
  if (reward->isItem) {
    if (const auto* item = ConfigRefer::ItemlistConfig().Find(reward->i_item)) {
      icon = item->ImageCentral;
      name = item->LocColorName();
    } else {
      NLogger::Error("ItemlistConfig not found id:{0}", reward->i_item);
    }
  } else if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(reward->i_item)) {
    icon = resource->Icon;
    name = resource->LocName();
  } else {
    NLogger::Error("ResourceMainConfig not found id:{0}", reward->i_item);
  }
  ShowSprite(item_icon, icon);
  item_name->SetText(name);
  item_value->SetText(
      NumUtils::Format(reward->value, NumRuleType::SHOW_ORIGINAL_NUMBERS, RoundOffType::TRUNC_MANTISSA));
}

void QuestRewardItemRenderer::Release() {
  ReleaseSprite(item_icon);
}

void QuestDetail::Describe(WindowDescription<Self>& part) {
  part.Size(480, 0);
  part.Bind(FIELD(_normalGo), "p_normal_go");
  part.Child("p_group_head").In("p_normal_go").Row();
  part.Bind(FIELD(_questIcon), "p_icon_quest").In("p_group_head").Size(90, 90);
  part.Bind(FIELD(_name), "p_text_quest_name").In("p_group_head");
  part.Bind(FIELD(_desc), "p_text_quest_discription").In("p_normal_go").Size(440, 76);
  part.Child("p_group_rewards").In("p_normal_go");
  part.Child<engine::Text>("p_text_rewards").In("p_group_rewards").Label("id_uppercase_reward");
  part.Child("p_items_container").In("p_normal_go");
  part.Bind(FIELD(reward_template), "p_reward_item").In("p_items_container");
  part.Bind(FIELD(_finishGo), "p_group_quest_completed").Hidden();
  part.Child<engine::Text>("p_text_quest_completed_all")
      .In("p_group_quest_completed")
      .Label("missions_all_completed");
}

// Returns early for no quest and for the quest already shown, so the window may call it repeatedly
// during one update without rebuilding the rewards. It also means that a change within the same
// quest id is not redrawn.
void QuestDetail::FeedData(const QuestModule::QuestData& quest) {
  if (!quest || (_uiData && _uiData->QuestId() == quest->QuestId())) {
    return;
  }
  _uiData = quest;
  _normalGo->SetActive(true);
  _finishGo->SetActive(false);
  _name->SetText(quest->Name());
  _desc->SetText(quest->Description());
  ShowSprite(_questIcon, quest->Image());
  // The pool gets its template once and is not initialized again while it holds rows.
  if (_items.ReusedList().empty()) {
    _items.Initialize(reward_template);
  }
  // Hands the rows of the previous quest back, so the loops below reuse them and do not add to
  // them.
  _items.Reset();
  const int32_t id = quest->QuestId();
  const auto items = Quests().GetRewardItem(id);
  const auto resources = Quests().GetRewardResources(id);
  // The ids come in list order and the amounts are looked up by id. Items are placed before
  // resources, and the flag in the last field tells the row which table to search.
  for (const int32_t item : Quests().GetRewardItemList(id)) {
    _items.GetItem().FeedData(std::make_shared<QuestRewardItemRenderer::Data>(
        QuestRewardItemRenderer::Data{item, items.Get(item), true}));
  }
  for (const int32_t resource : Quests().GetRewardResourceList(id)) {
    _items.GetItem().FeedData(std::make_shared<QuestRewardItemRenderer::Data>(
        QuestRewardItemRenderer::Data{resource, resources.Get(resource), false}));
  }
}

void QuestDetail::Empty() {
  // Needed for the early return in FeedData: if the same quest came back, it would otherwise count
  // as shown and the notice would stay.
  _uiData.reset();
  _normalGo->SetActive(false);
  _finishGo->SetActive(true);
}

void QuestDetail::Release() {
  // After this the next opening draws the quest in full, even if it is the one shown last, and so
  // loads the icon released below.
  _uiData.reset();
  _items.Reset();
  ReleaseSprite(_questIcon);
}

// The window.

void QuestMainMediator::Describe(WindowDescription<Self>& window) {
  window.FullScreen().Title("id_uppercase_missions");
  window.Child("p_group_window").Row();
  window.Child("p_group_slots").In("p_group_window");
  window.Child<engine::Text>("p_text_main_quest").In("p_group_slots").Label("id_core_missions");
  window.Bind(FIELD(_mainQuest), "p_slot_quest_main").In("p_group_slots");
  window.Bind(FIELD(_mainQuestFinish), "p_completed_quest_main").In("p_group_slots").Hidden();
  window.Child<engine::Text>("p_text_completed_quest_main")
      .In("p_completed_quest_main")
      .Label("missions_all_completed_core");
  window.Child<engine::Text>("p_text_growth_quest").In("p_group_slots").Label("id_growth_missions");
  window.Bind(FIELD(_firstBranch), "p_slot_quest_growth_1").In("p_group_slots");
  window.Bind(FIELD(_secondBranch), "p_slot_quest_growth_2").In("p_group_slots");
  window.Bind(FIELD(_thirdBranch), "p_slot_quest_growth_3").In("p_group_slots");
  window.Bind(FIELD(_branchQuestFinish), "p_completed_quest_growth").In("p_group_slots").Hidden();
  window.Child<engine::Text>("p_text_completed_quest_growth")
      .In("p_completed_quest_growth")
      .Label("missions_all_completed_growth");
  window.Bind(FIELD(_detail), "p_quest_details").In("p_group_window");
  window.Bind(FIELD(_allQuestFinish), "p_text_quest_completed_all").Hidden();
}

void QuestMainMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  // Filled before UpdateUI, which goes by the size of this list.
  _branchQuest = {_firstBranch, _secondBranch, _thirdBranch};
  UpdateUI();
  // Added after the first fill, so an update finds the slots already set up.
  EventManager::Instance().AddListener(EventConstant::QUEST_REFRSH, To<&Self::OnQuestDataChange>(this));
}

void QuestMainMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  // Comes first, because OnQuestUpdate takes the front of _branchQuest, which is emptied below.
  // The delegate must name the same method and object as in OnOpen.
  EventManager::Instance().RemoveListener(EventConstant::QUEST_REFRSH, To<&Self::OnQuestDataChange>(this));
  _detail->Release();
  _mainQuest->Release();
  // Release does not clear the highlight. Passing false raises no callback, so the released detail
  // is not fed again.
  _mainQuest->SetSelected(false);
  _selectedItem = nullptr;
  for (const auto& slot : _branchQuest) {
    slot->SetSelected(false);
    slot->Release();
  }
  _branchQuest.clear();
}

void QuestMainMediator::ShowMainQuest(const QuestModule::QuestData& quest) {
  if (quest) {
    _mainQuest->FeedData(quest);
    // Holds on opening, or when quests arrive in a window that had none. A branch quest chosen by
    // the player keeps its selection.
    if (!_selectedItem) {
      _selectedItem = _mainQuest;
      _mainQuest->SetSelected(true);
    }
    // Comes after the selection above, so the first time nothing is reported and UpdateUI feeds
    // the detail.
    _mainQuest->OnSelected = To<&Self::OnItemSelected>(this);
  } else {
    _mainQuest->Finish();
  }
}

// Must be told about both kinds at once: with a main quest and no branch quests just the branch
// marker appears, and with neither the detail switches to its notice too.
void QuestMainMediator::ShowMarkers(bool hasMain, bool hasBranches) {
  _mainQuestFinish->SetActive(!hasMain);
  _branchQuestFinish->SetActive(!hasBranches);
  _allQuestFinish->SetActive(!hasMain && !hasBranches);
  if (!hasMain && !hasBranches) {
    _detail->Empty();
  }
}

void QuestMainMediator::UpdateUI() {
  const auto main = Quests().GetMainQuest();
  const auto branches = Quests().GetBranchQuests();
  // Starts as the main quest and moves to a branch quest if there is no main one to select.
  auto described = main;
  ShowMainQuest(main);
  for (size_t i = 0; i < _branchQuest.size(); ++i) {
    const auto& slot = _branchQuest[i];
    slot->SetSelected(false);
    // Slots past the end of the list are not fed and stay empty; quests past the last slot are not
    // shown.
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
  // When there is no quest at all this is null, FeedData returns, and the notice from ShowMarkers
  // stays.
  _detail->FeedData(described);
}

// Renews the window while it is open. If 12 is claimed out of 11, 12 and 13 and the module then
// lists 11, 13 and 14, the first and third slots are renewed and 14 takes the second.
void QuestMainMediator::OnQuestUpdate() {
  const auto main = Quests().GetMainQuest();
  const auto branches = Quests().GetBranchQuests();
  ShowMainQuest(main);
  for (const auto& quest : branches) {
    if (!_selectedItem) {
      _selectedItem = _branchQuest.front();
    }
    // The search by id goes first, so a quest already on screen stays where it is. A new one takes
    // the first empty slot, if there is one.
    if (QuestItemRenderer* shown = GetItem(quest->QuestId())) {
      shown->FeedData(quest);
    } else if (QuestItemRenderer* empty = GetItem(0)) {
      empty->FeedData(quest);
    }
  }
  HideEmptyQuestItemerer();
  ShowMarkers(main != nullptr, !branches.empty());
  // Nothing is left to select, and the line that reads branches.front() must not run on an empty
  // list.
  if (!main && branches.empty()) {
    return;
  }
  // True when the chosen quest was claimed and its slot got no successor. The highlight is taken
  // off before the choice passes on.
  if (_selectedItem && _selectedItem->IsEmpty()) {
    _selectedItem->SetSelected(false);
    _selectedItem = main ? _mainQuest.Get() : GetItem(branches.front()->QuestId());
  }
  if (_selectedItem) {
    // Costs nothing if the callback of the slot has already fed this quest, since FeedData
    // compares the ids.
    _detail->FeedData(_selectedItem->Quest());
    _selectedItem->SetSelected(true);
  }
}

void QuestMainMediator::OnItemSelected(QuestItemRenderer& slot) {
  if (_mainQuest.Get() != &slot) {
    _mainQuest->SetSelected(false);
  }
  _detail->FeedData(slot.Quest());
  for (const auto& branch : _branchQuest) {
    // The reporting slot is set to the value it already has and returns at once, so this does not
    // loop.
    branch->SetSelected(branch.Get() == &slot);
  }
  _selectedItem = &slot;
}

// Called after the slots are fed, so a claimed slot disappears when no quest has taken it over.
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

// Searches the branch slots and not the main one. The lookup for 0 relies on GetQuestId giving 0
// for an empty slot.
QuestItemRenderer* QuestMainMediator::GetItem(int32_t questId) const {
  const auto found =
      std::ranges::find(_branchQuest, questId, [](const auto& slot) { return slot->GetQuestId(); });
  return found == _branchQuest.end() ? nullptr : found->Get();
}
