// ChapterQuestUIMediator: the story chapter that the player is in, with its quests and its reward.
#include "data/config/beast.h"
#include "data/config/quest.h"
#include "data/config/resources.h"
#include "data/db/quest.h"
#include "data/db/user_job.h"
#include "engine/animation/tween.h"
#include "framework/assets/visual_effect.h"
#include "framework/ui/tap_meaning.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/guide_events.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/resource_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/guidance/quests/chapter_quest_module.h"
#include "game/features/guidance/quests/parameters.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/base_icon.h"
#include "game/ui/kit.h"
#include "game/ui/particles_above_window.h"

namespace {

// Joins the config's quests of one chapter with the player's quest rows and shows them as a sorted
// list beside the chapter's rewards. The window fetches the chapter once on opening, builds one
// data struct per quest or reward and hands them to the two tables, whose cells draw them. A click
// in a quest cell travels back through the delegates in its data to the window, which passes it on
// to GuideModule or ChapterQuestModule. The clicks change nothing on screen themselves: reward
// events and changes of the quest database cause the redraw, and the event for the chapter's
// reward closes the window.
struct ChapterQuestItemData {
  int32_t index = 0;  // in the chapter's list, for the stripes
  const ChapterQuestMainConfigCell* taskConfigCell = nullptr;
  // Shared, so the row lives as long as the item that shows it. IsDone and CalcPriority
  // dereference it unchecked; ShowQuests creates items just for quests whose row was found.
  std::shared_ptr<UserQuestDatabaseCell> taskDBCell;
  Delegate<void(int32_t gotoId)> GotoAction;
  Delegate<void(int32_t quest, Lockable)> QuestRewardAction;

  // Progress may pass the goal: 5 of 3 is done as well, and so is a goal of 0.
  bool IsDone() const { return taskDBCell->show_complete_num >= taskDBCell->show_need_total_num; }
  /// What can be claimed comes first, what was claimed last.
  int32_t CalcPriority() const {
    // The offsets form three bands. A quest with Priority 3 sorts as 3 when it can be claimed,
    // 10003 while in progress and 50003 once claimed. The bands stay apart as long as the config's
    // priorities are below 10000.
    constexpr int32_t InProgress = 10000, Claimed = 50000;
    return taskConfigCell->Priority + (!IsDone() ? InProgress : taskDBCell->Claimed() ? Claimed : 0);
  }
};

/// One of the two.
struct ChapterQuestRewardData {
  // If both were set, the cell would show this one and ignore the beast.
  std::optional<Reward> reward;
  const BeastConfigCell* beastConfig = nullptr;
};

}  // namespace

class ChapterQuestItem : public ListCell<ChapterQuestItemData> {
 public:
  using Self = ChapterQuestItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const ChapterQuestItemData& quest) override;
  // Reached from a button that OnFeed shows just for unfinished quests with a positive GotoIdNew,
  // so the id needs no check here.
  void OnGotoClick() { Item().GotoAction(Item().taskConfigCell->GotoIdNew); }
  void OnClaimClick();

  Ref<engine::SceneObject> _bg0;
  Ref<engine::SceneObject> _bg1;
  Ref<engine::Text> _descText;
  Ref<engine::Text> _rewardText;
  Ref<engine::SceneObject> _completeGo;
  Ref<engine::Button> _gotoButton;
  Ref<engine::Button> _claimButton;
  Ref<engine::Text> _claimLabel;
};
REGISTER_PART(ChapterQuestItem);

void ChapterQuestItem::Describe(WindowDescription<Self>& cell) {
  Pane row = cell.Size(0, 84).CardRow();
  row.Cover(BIND(_bg0, "p_zebra_stripe_0"), "sp_card");
  row.Cover(BIND(_bg1, "p_zebra_stripe_1"), "sp_card").Tinted(engine::Color(1, 0.95f, 0.85f, 1));
  row.Stack().Size(36, 36).Image(BIND(_completeGo, "p_icon_tick"), "sp_sign_check").Size(36, 36);
  row.Paragraph(BIND(_descText, "p_text_item_discription")).Lines(2).AlignLeft();
  row.Amount("sp_icon_resource_gold", BIND(_rewardText, "p_value_item")).Size(124, 0);
  row.Button(BIND(_gotoButton, "p_btn_go_to"), "id_uppercase_go_to", &Self::OnGotoClick).Size(150, 60);
  // Created without a caption, because the label below is bound on its own and switches between
  // claim and claimed in OnFeed.
  Pane claim = row.Button(BIND(_claimButton, "p_btn_claim"), {}).Green().Size(150, 60).With<AnyRowButton>();
  claim.Caption(BIND(_claimLabel, "p_text_claim"));
  claim.Field().Click(&Self::OnClaimClick, false);
}

// Sets each part in both directions, shown or hidden, so that a cell that gets another quest keeps
// nothing of the one before.
void ChapterQuestItem::OnFeed(const ChapterQuestItemData& quest) {
  const auto& row = *quest.taskDBCell;
  const bool isDone = quest.IsDone();
  // The id must follow the data: after a claim the sort can put a different quest into the same
  // place of the list.
  _claimButton->Get<AnyRowButton>()->Serve(row.i_quest);
  // Even indexes show the first stripe and odd ones the second, so one of the two is visible for
  // every index from 0 up.
  SetVisible(_bg0, quest.index % 2 == 0);
  SetVisible(_bg1, quest.index % 2 == 1);
  _descText->SetText(Format("{0} ({1}/{2})", quest.taskConfigCell->LocDesc(),
                            AmountFormat::Whole(row.show_complete_num),
                            AmountFormat::Whole(row.show_need_total_num)));
  _rewardText->SetText("+" + AmountFormat::Whole(quest.taskConfigCell->RewardGold));
  SetVisible(_completeGo, isDone);
  // An unfinished quest without a target to go to shows neither button; a finished one has the
  // claim button in this place.
  SetVisible(_gotoButton, !isDone && quest.taskConfigCell->GotoIdNew > 0);
  SetVisible(_claimButton, isDone);
  // A claimed quest keeps its button as a disabled label, since visibility depends on being done
  // and not on being claimed.
  BrimGUIUtils::ButtonEnable(*_claimButton, !row.Claimed());
  _claimLabel->SetText(Utils::I18N(row.Claimed() ? "id_uppercase_claimed" : "id_uppercase_claim"));
}

// Hands over the button along with the quest's id, as the module's request takes a Lockable.
void ChapterQuestItem::OnClaimClick() {
  Item().QuestRewardAction(Item().taskDBCell->i_quest, _claimButton);
}

class ChapterQuestRewardItem : public ListCell<ChapterQuestRewardData> {
 public:
  using Self = ChapterQuestRewardItem;
  static void Describe(WindowDescription<Self>& cell) {
    // Both looks lie in one stack at the same size, and OnFeed shows the one that the data
    // carries.
    Pane stack = cell.Size(92, 92).Stack();
    stack.Part(BIND(_baseIcon, "p_scale_item")).Size(92, 92);
    stack.Stack(BIND(_beastRoot, "p_scale_beast"))
        .IconButton(BIND(_beastImage, "p_icon_beast"), "", &Self::OnBeastClick)
        .Size(92, 92);
  }

 private:
  void OnFeed(const ChapterQuestRewardData& data) override {
    SetVisible(_baseIcon, data.reward.has_value());
    SetVisible(_beastRoot, !data.reward && data.beastConfig);
    if (data.reward) {
      // Items and resources arrive in one list as plain Reward values, so the kind has to be found
      // again here: an id that ResourceMainConfig knows is a resource, anything else is treated as
      // an item.
      const bool isResource = ConfigRefer::ResourceMainConfig().Find(data.reward->i_id) != nullptr;
      const auto icon = BaseIconDataUtils::CreateIconData(data.reward->i_id, !isResource);
      icon->ItemCount = data.reward->num;
      icon->IsShowCount = true;
      _baseIcon->FeedData(icon);
    } else if (data.beastConfig) {
      ShowSprite(_beastImage, data.beastConfig->ImageSmall);
    }
  }
  void OnBeastClick() { Toast("toast_mission_chapter_unlock_mammoth_tip"); }

  Ref<BaseIcon> _baseIcon;
  Ref<engine::SceneObject> _beastRoot;
  Ref<engine::Image> _beastImage;
};
REGISTER_PART(ChapterQuestRewardItem);

class ChapterQuestUIMediator : public Window<> {
 public:
  using Self = ChapterQuestUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  // Runs with each showing and not just with the first opening, and needs no chapter.
  void OnShow() override { ModuleRefer::GuideModule().DeattachHint(); }
  void UpdateView();
  void OnProgress();
  void ShowQuests();
  void ShowRewards();
  void OnGoto(int32_t gotoId);
  void OnTaskReward(int32_t quest, Lockable button);
  void OnChapterRewardClick();
  void OnCloseClick();

  Ref<engine::Text> _title;
  Ref<engine::Image> _portrait;
  Ref<engine::Text> _chatText;
  Ref<TableView> _taskTableView;
  Ref<TableView> _rewardTableView;
  Ref<engine::Button> _chapterRewardButton;
  EffectCreater _sparks;  // where the window has gone
  // Set once in OnOpen and kept, even when the player moves on to the next chapter meanwhile. Null
  // if there was no chapter on opening.
  const ChapterQuestGroupConfigCell* _currentChapterCell = nullptr;
};
REGISTER_WINDOW(ChapterQuestUIMediator);

void ChapterQuestUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_chapter_quests").Size(1080, 660);
  window.CloseButton({}, &Self::OnCloseClick).Name("p_custom_btn_close");
  auto [chapter, quests] = window.Columns(3, 8);
  chapter.Stage().On("sp_card").Image(BIND(_portrait, "p_avatar_portrait"));
  chapter.Heading(BIND(_title, "p_little_title_text")).Centered();
  chapter.Paragraph(BIND(_chatText, "p_text_chat")).Lines(3).Centered();
  quests.List<ChapterQuestItem>(BIND(_taskTableView, "p_item_table"));
  Pane reward = quests.CardRow();
  reward.Paragraph("mission_chapter_rewards").Name("p_text_chapter_rewards").Lines(2).AlignLeft().Bold();
  reward.List<ChapterQuestRewardItem>(BIND(_rewardTableView, "p_item_table_chapter_rewards"))
      .Sideways()
      .Size(304, 112);
  reward.Button(BIND(_chapterRewardButton, "p_btn_claim_chapter"), "id_uppercase_claim")
      .Green()
      .Size(180, 68)
      .Field()
      .Click(&Self::OnChapterRewardClick, false);
}

void ChapterQuestUIMediator::OnOpen() {
  _currentChapterCell = ModuleRefer::ChapterQuestModule().CurrentChapterGroupCell();
  // Returning before the first UpdateView and before the listeners is what lets UpdateView,
  // ShowQuests and ShowRewards dereference the cell without a check.
  if (_currentChapterCell == nullptr) {
    return;
  }
  UpdateView();
  Listen().Event(EventConstant::CHAPTER_QUEST_TASK_REWARD, &Self::UpdateView);
  Listen().Event(EventConstant::CHAPTER_QUEST_TOTAL_REWARD, &Self::CloseSelf);
  // The zero delay takes the redraw out of the database's own notification instead of rebuilding
  // the lists in the middle of it.
  Listen().On(DBRefer::UserQuestDatabase().OnBatchChanged, [this] { Listen().After(0, &Self::OnProgress); });
  NewbieModule::TraceExLog("ChapterQuestUI Opend");
  constexpr float UntilTheListStands = 0.2f;  // the tutorial looks for its buttons
  // The chapter's number is copied into the callback, which therefore reads neither the window nor
  // the config cell when it runs.
  Listen().After(UntilTheListStands, [chapter = _currentChapterCell->Priority] {
    RaiseEvent(EventConstant::SHOW_FIRST_OPEN_CHAPTER_GUIDE);
    RaiseEvent(ChapterQuestOpen(chapter));
  });
}

void ChapterQuestUIMediator::UpdateView() {
  // The number shown is Priority, while quests and reward requests are looked up by InternalId;
  // the two must not be mixed up.
  _title->SetText(Format("{0}: {1}", Utils::I18N("mission_chapter_title"), _currentChapterCell->Priority));
  ShowSprite(_portrait, _currentChapterCell->ChapterIcon);
  _chatText->SetText(Utils::I18N(_currentChapterCell->ChapterDescription));
  ShowQuests();
  ShowRewards();
}

/// The next chapter's quests are the next window's.
void ChapterQuestUIMediator::OnProgress() {
  // Compares cell pointers. Once the player's chapter has moved on, the view stays as it is until
  // the window closes, rather than mixing the old chapter's quests with new rows.
  if (ModuleRefer::ChapterQuestModule().CurrentChapterGroupCell() == _currentChapterCell) {
    UpdateView();
  }
}

void ChapterQuestUIMediator::ShowQuests() {
  const auto rows = DBRefer::UserQuestDatabase().GetChapterQuests();
  std::vector<ChapterQuestItemData> quests;
  int32_t index = 0;
  // Starts as true and can only fall, so for a chapter without quests it stays true; the check for
  // an empty list at the end covers that case.
  bool areAllClaimed = true;
  for (const auto* quest :
       ConfigRefer::ChapterQuestMainConfig().GetChapterTasks(_currentChapterCell->InternalId)) {
    // The projection is a member pointer, which std::ranges applies through the shared pointers in
    // the list.
    const auto row = std::ranges::find(rows, quest->InternalId, &UserQuestDatabaseCell::i_quest);
    if (row == rows.end()) {
      NLogger::Error("章节任务{0}找不到DB", quest->InternalId);  // the player has no row for this quest
      // A quest without a row is left out of the list but still blocks the chapter's reward. With
      // three quests, two claimed and one without a row, two are listed and the button stays
      // disabled.
      areAllClaimed = false;
    } else {
      areAllClaimed = areAllClaimed && (*row)->Claimed();
      quests.push_back({index, quest, *row, To<&Self::OnGoto>(this), To<&Self::OnTaskReward>(this)});
    }
    // Counts skipped quests too, so the index is the place in the config's list and not in the
    // vector.
    ++index;
  }
  // Stable, so quests with equal priority keep the order of the config.
  std::ranges::stable_sort(quests, {}, &ChapterQuestItemData::CalcPriority);
  _taskTableView->SetItems(quests);

  const auto chapter = DBRefer::ChapterQuestGroupDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
  // A player without a chapter row cannot claim. The status alone is not enough either: every
  // quest must have been claimed first.
  const bool canClaim = chapter && chapter->status == ChapterQuestModule::CanClaim;
  BrimGUIUtils::ButtonEnable(*_chapterRewardButton, canClaim && !quests.empty() && areAllClaimed);
}

void ChapterQuestUIMediator::ShowRewards() {
  std::vector<ChapterQuestRewardData> rewards;
  // Items come before resources, and the beast or its genes are last.
  for (const auto* list : {&_currentChapterCell->RewardItem, &_currentChapterCell->RewardResource}) {
    for (const Reward& reward : *list) {
      rewards.push_back({.reward = reward});
    }
  }
  // Zero means that the player still lacks the beast, and then its picture is shown. Otherwise the
  // genes appear as an ordinary reward: 40 genes become a BEAST_STAR_EXP icon with the count 40.
  if (const int32_t genes = ModuleRefer::ChapterQuestModule().GenesForBeast(*_currentChapterCell)) {
    const int32_t kind = ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::BEAST_STAR_EXP);
    rewards.push_back({.reward = Reward{.i_id = kind, .num = genes}});
  } else if (const BeastConfigCell* beast = _currentChapterCell->DisplayBeast2Cell()) {
    rewards.push_back({.beastConfig = beast});
  }
  _rewardTableView->SetItems(rewards);
}

void ChapterQuestUIMediator::OnGoto(int32_t gotoId) {
  // The guide is started before the window closes, and the window goes at once, without the
  // shrinking of OnCloseClick.
  ModuleRefer::GuideModule().Execute(gotoId);
  CloseSelf();
}

void ChapterQuestUIMediator::OnTaskReward(int32_t quest, Lockable button) {
  // No callback is passed; the list is redrawn through the listeners from OnOpen.
  ModuleRefer::ChapterQuestModule().RequestQuestReward(quest, button);
}

void ChapterQuestUIMediator::OnChapterRewardClick() {
  if (_currentChapterCell) {
    ModuleRefer::ChapterQuestModule().RequestChapterReward(_currentChapterCell->InternalId,
                                                           _chapterRewardButton);
  }
}

/// The window shrinks into the chapter's button of the HUD, which sparkles.
void ChapterQuestUIMediator::OnCloseClick() {
  // The window closes after 0.3 + 0.2 = 0.5 seconds, so the sparkle has 0.2 seconds left once the
  // panel has arrived.
  constexpr float Shrink = 0.3f, Sparkle = 0.2f;
  const auto button =
      UIManager::Instance().FindGameObject(UINameConstant::HudQuestChapterMediator, "p_btn_quest_chapter");
  engine::Transform* panel = Place().Find("panel");
  // Without a HUD button to fly to, or a panel to move, the window closes right away.
  if (!button || panel == nullptr) {
    CloseSelf();
    return;
  }
  // Copied as a value, so the effect's callback does not depend on the button still being there.
  const engine::Vector3 goal = button->Place().Position();
  engine::TweenScale(*panel, engine::Vector3(0.01f), Shrink);
  engine::TweenPosition(*panel, goal, Shrink);
  _sparks.Create(PrefabPathConstant::VFX_UI_QUEST_CHAPTER, PoolUsage::HUD, &Place(),
                 Weakly(this,
                        [this, goal] {
                          // The callback is bound weakly and checks the effect, because it may run
                          // after the window has gone or without an effect to place.
                          if (_sparks.Effect() != nullptr) {
                            _sparks.Effect()->AttachedObject()->Place().SetPosition(goal);
                            Object().GetOrAdd<ParticlesAboveWindow>().Apply(CachedCanvas()->SortingOrder());
                          }
                        }),
                 false);
  // The closing has to wait, as _sparks is a member of this window and the effect is created with
  // the window's own Place.
  Listen().After(Shrink + Sparkle, &Self::CloseSelf);
}
