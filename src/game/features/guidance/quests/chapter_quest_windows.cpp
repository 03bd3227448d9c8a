// Rebuilt from the databases whenever something was claimed.
#include "game/features/guidance/quests/chapter_quest_windows.h"

#include <algorithm>

#include "data/config/dialog.h"
#include "data/config/quest.h"
#include "data/db/quest.h"
#include "data/db/user_job.h"
#include "engine/animation/tween.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/core/sound_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/dialogs/dialog_player.h"
#include "game/features/guidance/dialogs/speaker_panel.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/guidance/quests/chapter_quest_module.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/icons/icon_cells.h"
#include "game/ui/sprite_helper.h"
#include "util/format/num_utils.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

// Runs the chapter's quest list and the dialogs around a chapter. The chapter window joins the
// config's quests with the player's rows, feeds one shared Data per quest to the cells and gets
// their clicks back through delegates, which it forwards to GuideModule or ChapterQuestModule.
// Reward events rebuild or close it, and its listeners live from OnOpen to OnClose. The dialog
// window plays a chapter's unlock or finish dialog, saves each step shown, and at the end either
// opens the chapter window or announces the chapter's end.
REGISTER_PART(ChapterQuestItem);
REGISTER_WINDOW(ChapterQuestUIMediator);
REGISTER_WINDOW(ChapterQuestGuideUIMediator);

namespace {

// Takes a reference, so callers must have checked the row. More progress than needed counts as
// done: 12 of 10 is the same as 10 of 10.
bool IsDone(const UserQuestDatabaseCell& quest) {
  return quest.show_complete_num >= quest.show_need_total_num;
}

}  // namespace

// One quest.

int32_t ChapterQuestItem::Data::CalcPriority() const {
  // Added to Priority, these split the list into three bands: a quest with Priority 7 gets 7 when
  // claimable, 10007 while in progress and 50007 when claimed. Priorities of 10000 or more would
  // run from one band into the next. Being done is tested first, so a row that is claimed but
  // short of its goal would sort as in progress.
  constexpr int32_t InProgress = 10000, Claimed = 50000;
  return taskConfigCell->Priority + (!IsDone(*taskDBCell) ? InProgress : taskDBCell->Claimed() ? Claimed : 0);
}

void ChapterQuestItem::Describe(WindowDescription<Self>& cell) {
  cell.Plain().Layered().Size(0, 76);
  cell.Bind(FIELD(_bg0), "p_zebra_stripe_0").Sprite("sp_card");
  cell.Bind(FIELD(_bg1), "p_zebra_stripe_1").Sprite("sp_card");
  // The stripes lie directly in the layered cell, behind this row, which holds everything else
  // side by side.
  cell.Child("p_group_row").Row();
  cell.Bind(FIELD(_completeGo), "p_icon_tick").In("p_group_row").Sprite("sp_sign_check").Size(44, 44);
  cell.Bind(FIELD(_descText), "p_text_item_discription").In("p_group_row");
  cell.Child<engine::Image>("p_icon_gold").In("p_group_row").Sprite("sp_icon_resource_gold").Size(44, 44);
  cell.Bind(FIELD(_rewardText), "p_value_item").In("p_group_row").Size(140, 50);
  cell.Bind(FIELD(_gotoButton), "p_btn_go_to").In("p_group_row").Size(170, 62).Click(&Self::OnGotoClick);
  cell.Child<engine::Text>("p_text_go_to").In("p_btn_go_to").Label("id_uppercase_go_to");
  // Shares its place in the row with the go-to button; OnFeedData shows at most one of the two.
  cell.Bind(FIELD(_claimButton), "p_btn_claim")
      .In("p_group_row")
      .Size(170, 62)
      .Click(&Self::OnClaimClick, false);
  // Bound to a field, unlike the fixed go-to label, because its text changes when the quest has
  // been claimed.
  cell.Bind(FIELD(_claimLabel), "p_text_claim").In("p_btn_claim");
}

void ChapterQuestItem::OnFeedData(const DataObject& data) {
  const auto given = data.Shared<Data>();
  // Unusable data is turned away before anything is touched, so the cell goes on showing, and
  // clicking for, the quest it had. The index must not be negative because the stripes use % 2,
  // which gives -1 for -1 and would match neither stripe.
  if (!given || given->index < 0 || given->taskConfigCell == nullptr || !given->taskDBCell) {
    return;
  }
  // Kept for the click handlers, and shared, so config pointer, row and delegates stay available
  // between feeds.
  _data = given;
  const auto& quest = *given->taskDBCell;
  const bool isDone = IsDone(quest);
  _bg0->SetActive(given->index % 2 == 0);
  _bg1->SetActive(given->index % 2 == 1);
  _descText->SetText(given->taskConfigCell->LocDesc() + " (" + std::to_string(quest.show_complete_num) + "/" +
                     std::to_string(quest.show_need_total_num) + ")");
  _rewardText->SetText("+" + NumUtils::Format(given->taskConfigCell->RewardGold,
                                              NumRuleType::SHOW_ORIGINAL_NUMBERS,
                                              RoundOffType::TRUNC_MANTISSA));
  _completeGo->SetActive(isDone);
  // Three outcomes: go-to for an unfinished quest with a target, no button for one without, and
  // the claim button for a finished one.
  BrimUtils::SetVisible(_gotoButton, !isDone && given->taskConfigCell->GotoIdNew > 0);
  BrimUtils::SetVisible(_claimButton, isDone);
  // Once claimed, the button remains visible but disabled and serves as the mark that the reward
  // was taken.
  BrimGUIUtils::ButtonEnable(*_claimButton, !quest.Claimed());
  _claimLabel->SetText(Utils::I18N(quest.Claimed() ? "id_uppercase_claimed" : "id_uppercase_claim"));
}

void ChapterQuestItem::OnGotoClick() {
  // Null until the first valid feed; a click before that does nothing.
  if (_data) {
    _data->GotoAction(_data->taskConfigCell->GotoIdNew);
  }
}

void ChapterQuestItem::OnClaimClick() {
  if (_data) {
    _data->QuestRewardAction(_data->taskDBCell->i_quest, _claimButton->Get<engine::RectTransform>());
    // The sound answers the click itself and does not wait for the outcome of the request.
    SoundManager::Instance().PlayUI("sfx_claim_small");
  }
}

// The chapter.

void ChapterQuestUIMediator::Describe(WindowDescription<Self>& window) {
  window.Size(960, 0).Title("id_uppercase_missions");
  // OnCloseClick shrinks and moves this transform, so whatever should fly to the HUD has to be
  // inside p_content. The close button below is not.
  window.Bind(FIELD(_mainTransform), "p_content");
  window.Child("p_group_chapter").In("p_content").Row();
  window.Bind(FIELD(_portrait), "p_avatar_portrait").In("p_group_chapter").Size(110, 110);
  window.Child("p_group_texts").In("p_group_chapter");
  window.Bind(FIELD(_title), "p_little_title_text").In("p_group_texts");
  window.Bind(FIELD(_chatText), "p_text_chat").In("p_group_texts");
  window.Bind(FIELD(_taskTableView), "p_item_table").In("p_content").Size(880, 246).Cells<ChapterQuestItem>();
  window.Child<engine::Text>("p_text_chapter_rewards").In("p_content").Label("mission_chapter_rewards");
  window.Child("p_group_rewards").In("p_content").Row();
  window.Bind(FIELD(_rewardTableView), "p_item_table_chapter_rewards")
      .In("p_group_rewards")
      .Size(640, 100)
      .Cells<TableViewBaseIconComponent>(1, true);
  // OnChapterRewardClick does not test whether the reward is due; it relies on UpdateView enabling
  // this button at the right time.
  window.Bind(FIELD(_chapterRewardButton), "p_btn_claim_chapter")
      .In("p_group_rewards")
      .Size(220, 80)
      .Click(&Self::OnChapterRewardClick, false);
  window.Child<engine::Text>("p_text_claim_chapter").In("p_btn_claim_chapter").Label("id_uppercase_claim");
  window.Child<engine::Button>("p_custom_btn_close").Click(&Self::OnCloseClick);
}

void ChapterQuestUIMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  _currentChapterCell = ModuleRefer::ChapterQuestModule().CurrentChapterGroupCell();
  // Leaves before UpdateView and the listeners, both of which need a chapter: UpdateView
  // dereferences the cell unchecked.
  if (_currentChapterCell == nullptr) {
    return;
  }
  ModuleRefer::GuideModule().DeattachHint();
  UpdateView();
  auto& events = EventManager::Instance();
  // Both listeners are bound to this window by plain pointer, so OnClose has to remove them with
  // the very same event names and methods.
  events.AddListener(EventConstant::CHAPTER_QUEST_TASK_REWARD, To<&Self::OnTaskClaimed>(this));
  events.AddListener(EventConstant::CHAPTER_QUEST_TOTAL_REWARD, To<&Self::OnChapterClaimed>(this));
  NewbieModule::TraceExLog("ChapterQuestUI Opend");
  constexpr float UntilTheListStands = 0.2f;  // the tutorial looks for its buttons
  // Takes the chapter's number by value, so the delayed call needs nothing from the window. The
  // general event goes out before the one that names the chapter.
  Listen().After(UntilTheListStands, [chapter = _currentChapterCell->Priority] {
    EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::SHOW_FIRST_OPEN_CHAPTER_GUIDE));
    EventManager::Instance().TriggerEvent(ChapterQuestOpen(chapter));
  });
}

// Undoes what OnOpen and UpdateView set up: the listeners, the portrait's sprite and the contents
// of both tables. A listener added in OnOpen needs its counterpart here.
void ChapterQuestUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  auto& events = EventManager::Instance();
  events.RemoveListener(EventConstant::CHAPTER_QUEST_TASK_REWARD, To<&Self::OnTaskClaimed>(this));
  events.RemoveListener(EventConstant::CHAPTER_QUEST_TOTAL_REWARD, To<&Self::OnChapterClaimed>(this));
  ReleaseSprite(_portrait);
  _taskTableView->clear();
  _rewardTableView->clear();
}

void ChapterQuestUIMediator::UpdateView() {
  const auto& chapter = *_currentChapterCell;
  // Players see Priority as the chapter's number; InternalId is the key for quests and requests.
  _title->SetText(Utils::I18N("mission_chapter_title") + ": " + std::to_string(chapter.Priority));
  ShowSprite(_portrait, chapter.ChapterIcon);
  _chatText->SetText(Utils::I18N(chapter.ChapterDescription));

  const auto rows = DBRefer::UserQuestDatabase().GetChapterQuests();
  std::vector<std::shared_ptr<ChapterQuestItem::Data>> tasks;
  int32_t index = 0;
  // True until a quest proves otherwise, hence also true for a chapter with no quests, which the
  // test for an empty list below rules out.
  bool areAllClaimed = true;
  for (auto* task : ConfigRefer::ChapterQuestMainConfig().GetChapterTasks(chapter.InternalId)) {
    // The rows are shared pointers, so the projection reads the quest's id through them.
    const auto row =
        std::ranges::find(rows, task->InternalId, [](const auto& quest) { return quest->i_quest; });
    if (row == rows.end()) {
      NLogger::Error("Chapter quest {0} has no row", task->InternalId);
      // The quest is logged and not listed, yet it keeps the chapter's reward locked, since nobody
      // can tell whether it was claimed.
      areAllClaimed = false;
    } else {
      areAllClaimed = areAllClaimed && (*row)->Claimed();
      // Each entry is a shared Data because that is the type OnFeedData asks its DataObject for;
      // another type would be refused there.
      tasks.push_back(std::make_shared<ChapterQuestItem::Data>(
          ChapterQuestItem::Data{index, task, *row, To<&Self::OnGoto>(this), To<&Self::OnTaskReward>(this)}));
    }
    // Advances for unlisted quests as well: if the second of three has no row, the others keep the
    // indexes 0 and 2.
    ++index;
  }
  // Quests with the same priority value stay in config order, so rows do not swap places between
  // two rebuilds.
  std::ranges::stable_sort(tasks, {}, [](const auto& task) { return task->CalcPriority(); });
  _taskTableView->clear();
  _taskTableView->SetDataList(tasks);

  // The button needs all of these at once: a chapter row for this player, the status CanClaim, at
  // least one listed quest and every quest claimed.
  const auto row = DBRefer::ChapterQuestGroupDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
  BrimGUIUtils::ButtonEnable(*_chapterRewardButton, row && row->status == ChapterQuestModule::CanClaim &&
                                                        !tasks.empty() && areAllClaimed);

  std::vector<std::shared_ptr<BaseIcon::BaseIconData>> rewards;
  for (const Reward& reward : chapter.RewardItem) {
    rewards.push_back(BaseIconDataUtils::CreateItemIconData(reward.i_id, reward.num, true, false));
  }
  for (const Reward& reward : chapter.RewardResource) {
    // Resources need their own icon data type, whereas items go through the helper above. The list
    // therefore mixes two kinds behind the base type.
    const auto icon = std::make_shared<BaseIcon::ResourceIconData>();
    icon->ItemId = reward.i_id;
    icon->ItemCount = reward.num;
    icon->IsShowCount = true;
    rewards.push_back(icon);
  }
  _rewardTableView->clear();
  _rewardTableView->SetDataList(rewards);
}

void ChapterQuestUIMediator::OnGoto(int32_t gotoId) {
  // The guide starts first, then the window closes without the shrinking animation.
  ModuleRefer::GuideModule().Execute(gotoId);
  CloseSelf();
}

void ChapterQuestUIMediator::OnTaskReward(int32_t quest, ChapterQuestItem::Lockable lockable) {
  // The callback captures nothing, so it can still run after this window has closed. It singles
  // out one quest by its config Id and starts the mail sequence for it.
  ModuleRefer::ChapterQuestModule().RequestQuestReward(
      quest, lockable, [](const ChapterQuestMainConfigCell& claimed) {
        if (claimed.Id == "chapter_quest_1_25") {  // its reward comes with a mail
          ModuleRefer::NewbieModule().Begin(NewbieModule::SequenceMail);
        }
      });
}

void ChapterQuestUIMediator::OnChapterRewardClick() {
  // The cell stays null if the window was opened without a chapter; there is then nothing to
  // request.
  if (_currentChapterCell != nullptr) {
    SoundManager::Instance().PlayUI("sfx_claim");
    ModuleRefer::ChapterQuestModule().RequestChapterReward(
        _currentChapterCell->InternalId, _chapterRewardButton->Get<engine::RectTransform>());
  }
}

void ChapterQuestUIMediator::OnCloseClick() {
  // Shrinking takes 0.3 of the 0.5 seconds, which leaves 0.2 for the effect at the button before
  // the window closes.
  constexpr float Shrink = 0.3f, Wait = 0.5f;
  const auto button = UIManager::Instance().FindGameObject("HudQuestChapterMediator", "p_btn_quest_chapter");
  // With no button in the HUD there is no goal for the flight, so the window closes at once.
  if (!button) {
    CloseSelf();
    return;
  }
  engine::TweenScale(*_mainTransform, engine::Vector3(0.01f), Shrink);
  engine::TweenPosition(*_mainTransform, button->Place().Position(), Shrink);
  // The position is copied into the callback, and the weak binding covers the case that the window
  // is gone before the effect arrives.
  _sparks.Create("vfx_ui_quest_chapter", PoolUsage::HUD, &Place(),
                 Weakly(this, [this, place = button->Place().Position()] {
                   if (_sparks.Effect() != nullptr) {
                     _sparks.Effect()->AttachedObject()->Place().SetPosition(place);
                   }
                 }),
                 false);
  // Closing earlier would take _sparks along, as the effect's holder is a member of this window.
  engine::DelayedCall(this, Wait, To<&Self::CloseSelf>(this));
}

// Dialogs.

void ChapterQuestGuideUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).Plain();
  window.Bind(FIELD(_leftPanel), "p_npc_left");
  window.Bind(FIELD(_rightPanel), "p_npc_right");
  // Supplies a parameter that OnOpen accepts, with a chapter cell and the unlock dialog, starting
  // from step 0.
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->chapterQuestGroupCell = ConfigRefer::ChapterQuestGroupConfig().GetChapter(1);
    parameter->isUnlockDialog = true;
    return parameter;
  });
}

void ChapterQuestGuideUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const auto given = std::dynamic_pointer_cast<Parameter>(parameter);
  // With a parameter of another type or without a chapter no player is created, and the window
  // stays empty; OnClose allows for that.
  if (!given || given->chapterQuestGroupCell == nullptr) {
    return;
  }
  _chapterQuestGroupCell = given->chapterQuestGroupCell;
  _isUnlockDialog = given->isUnlockDialog;
  _player = std::make_shared<DialogPlayer>();
  // Both callbacks are set before Begin, so that the first step shown is already reported.
  _player->onEnd = Weakly(this, &Self::OnDialogEnd);
  // Saves progress under the chapter's Priority, which is copied so that this callback does not
  // reach back into the window.
  _player->onShown = [chapter = _chapterQuestGroupCell->Priority](int32_t step) {
    ModuleRefer::ChapterQuestModule().SaveChapterDialogStep(chapter, step);
  };
  // A currentStep above 0 takes up a dialog again from that step; which of the chapter's two
  // dialogs it belongs to is decided by the flag.
  _player->Begin(_leftPanel.Get(), _rightPanel.Get(),
                 _isUnlockDialog ? _chapterQuestGroupCell->UnlockDialog : _chapterQuestGroupCell->FinishDialog,
                 given->currentStep);
}

void ChapterQuestGuideUIMediator::OnDialogEnd() {
  // Both values are copied before CloseSelf, because the window's members should not be relied on
  // afterwards.
  const int32_t chapter = _chapterQuestGroupCell->Priority;
  const bool isUnlockDialog = _isUnlockDialog;
  CloseSelf();
  // An unlock dialog leads into the chapter's quests. A finish dialog opens nothing here and
  // leaves the next move to whoever listens for the chapter's end.
  if (isUnlockDialog) {
    UIManager::Instance().Open(UINameConstant::ChapterQuestUIMediator);
  } else {
    EventManager::Instance().TriggerEvent(ChapterEndEvent(chapter));
  }
}

void ChapterQuestGuideUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  // Null when OnOpen turned its parameter away.
  if (_player) {
    _player->Release();
  }
}
