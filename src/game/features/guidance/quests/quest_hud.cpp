// The quests of the main screen: the chapter's slot, the recommended quest, and a finger for whoever does
// nothing.
#include "data/config/beast.h"
#include "data/config/game_configs.h"
#include "data/config/quest.h"
#include "data/db/quest.h"
#include "data/db/user_job.h"
#include "engine/time.h"
#include "framework/core/game_facade.h"
#include "framework/ui/ui_events.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/guidance/quests/chapter_quest_module.h"
#include "game/features/guidance/quests/parameters.h"
#include "game/features/guidance/quests/quest_module.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/skills/kingdom_skill_module.h"
#include "game/shell/scene_states.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/kit.h"
#include "game/ui/particles_above_window.h"
#include "game/ui/red_point_badges.h"

// Draws the current chapter and opens its windows. It stores widgets only: chapter, level and
// counts are asked for again at each draw and each click, so after a change the slot is right only
// once FeedData has run again.
class QuestChapterSlot : public BaseComponent {
 public:
  using Self = QuestChapterSlot;
  void FeedData(const DataObject& data) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void UpdateChapterInfo();
  void OnChapterQuestClick();

  Ref<engine::Button> _questChapterButton;
  Ref<engine::Text> _questChapterLabel;
  Ref<HudRedPoint> _hudRedPoint;
  Ref<engine::SceneObject> _normalEffect;
  Ref<engine::SceneObject> _finishEffect;
  Ref<engine::SceneObject> _infoGo;
  Ref<engine::SceneObject> _lockedGo;
  Ref<engine::SceneObject> _unlockBeastGo;
  Ref<engine::Image> _beastIcon;
};

// Draws the quest that GetHitQuest picks. One button serves two ends: it claims a finished quest
// and leads on to an unfinished one.
class QuestNormalSlot : public BaseComponent {
 public:
  using Self = QuestNormalSlot;
  void FeedData(const DataObject& data) override;
  // Empty because this slot loads no sprite and holds no part of its own; the window's OnClose
  // calls it as it does the chapter slot's.
  void Release() override {}
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnClaimQuestBtn();

  Ref<engine::Text> _staminaValue;  // the quest's name
  Ref<engine::SceneObject> _finish;
  Ref<engine::SceneObject> _normalEffect;
  Ref<engine::SceneObject> _finishEffect;
};

/// Measures how long nothing has happened.
class IdleTimer {
 public:
  // HasPassed stays false from here until Arm is called.
  void Stop() { _start = LOCKTICK; }
  // Forgets the time already run. Counting begins at the next HasPassed, not here, so the wait is
  // measured from the first check that follows.
  void Arm() { _start = UNLOCKTICK; }
  /// Starts an armed one; true once it has run for `seconds`.
  bool HasPassed(float seconds);

 private:
  // Both marks are negative so that HasPassed can tell them from a real start time, which is 0 or
  // more.
  static constexpr double LOCKTICK = -2, UNLOCKTICK = -1;
  double _start = UNLOCKTICK;
};

// Works on two paths. Events redraw the slots through DrawSlots, while a tick each second decides
// whether a finger should point at one of them. The paths meet in PointAt, which refuses a slot
// that DrawSlots has hidden.
class HudQuestChapterMediator : public Window<> {
 public:
  using Self = HudQuestChapterMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnClose() override;
  void DrawSlots();
  void Tick();
  void HintAtChapter();
  void HintAtQuest();
  /// Whether the player is to be left alone.
  static bool IsBusy();
  void PointAt(const char* name, GuideMode from);

  void OnWindowOpens(const UIMediatorPreOpenEvent& event);
  void OnTutorialStart();
  void OnTutorialEnd();
  void OnFingerLife(const GenericEvent& event);
  void OnCityChanged();
  bool IsLevelInRange() const;

  Ref<engine::SceneObject> _placeholder;
  Ref<QuestChapterSlot> _questChapterSlot;
  Ref<QuestNormalSlot> _questNormalSlot;
  // The last slot pointed at, kept so that PointAt needn't search for it by name every second.
  Ref<engine::SceneObject> hint_target;
  // Follows GUIDE_UI_EVENT alone; PointAt reads it but doesn't set it when it attaches a finger.
  bool _isFingerShown = false;
  // Times the finger at the quest. OnOpen arms it only within the level range; the chapter's timer
  // below has no such limit.
  IdleTimer cacheStartTickTime;
  IdleTimer cacheChapterStartTickTime;
  // Seconds of idleness before a finger comes, shared by both timers.
  float waitTime = 0;
  int32_t minLimitLevel = 0;
  int32_t maxLimitLevel = 0;
};

REGISTER_PART(QuestChapterSlot);
REGISTER_PART(QuestNormalSlot);
REGISTER_WINDOW(HudQuestChapterMediator);

namespace {

// Describe gives the two slots these names and PointAt finds them by the same names, so both uses
// must stay on one constant.
constexpr const char* ChapterButton = "p_btn_quest_chapter";
constexpr const char* QuestButton = "p_btn_tips";
constexpr engine::Color GoldenGlow{1, 0.88f, 0.4f, 0.9f};

ChapterQuestModule& Chapters() {
  return ModuleRefer::ChapterQuestModule();
}
int32_t Level() {
  return ModuleRefer::PlayerModule().StrongholdLevel();
}

template <class GameState>
bool IsIn() {
  return GameFacade::Instance().GameStateMachine().IsIn<GameState>();
}

// Hud is left out of the mask: this window is on that layer itself and would otherwise count as an
// open one.
bool IsAnyWindowOpen() {
  return UIManager::Instance().HasOpenUIMediator(UIMediatorType::Dialog | UIMediatorType::Popup |
                                                 UIMediatorType::Tip);
}

/// A slot's picture with the glow of its state behind it.
Pane AddPicture(Pane row, Binding normalEffect, Binding finishEffect) {
  // The glows go in first, so the icons that the callers add afterwards lie over them. At 64 and
  // 92 they are larger than the 46 of the picture and show around its edge. Both start hidden
  // until FeedData picks one.
  Pane picture = row.Stack().Size(46, 46);
  picture.Image(std::move(normalEffect), "sp_glow").Size(64, 64).At(Edge::Middle, {0, 0}).Hidden();
  picture.Image(std::move(finishEffect), "sp_glow")
      .Size(92, 92)
      .At(Edge::Middle, {0, 0})
      .Tinted(GoldenGlow)
      .Hidden();
  return picture;
}

}  // namespace

// The chapter.

void QuestChapterSlot::Describe(WindowDescription<Self>& part) {
  Pane button = part.Size(240, 64)
                    .Stack(BIND(_questChapterButton, "p_btn_chapter"))
                    .OnClick(&Self::OnChapterQuestClick);
  button.Cover({}, "sp_btn_blue");
  Pane row = button.Row().Light().Bold().Small().Spacing(6).Size(212, 50).At(Edge::Middle, {0, 3});
  Pane picture =
      AddPicture(row, BIND(_normalEffect, "p_effect_normal"), BIND(_finishEffect, "p_effect_finish"));
  // The chapter icon and the lock share the same spot; UpdateChapterInfo shows exactly one of
  // them.
  picture.Image(BIND(_infoGo, "p_icon_chapter"), "sp_icon_quest").Size(44, 44).At(Edge::Middle, {0, 0});
  picture.Image(BIND(_lockedGo, "p_icon_locked"), "sp_icon_lock")
      .Size(40, 40)
      .At(Edge::Middle, {0, 0})
      .Hidden();
  row.Paragraph(BIND(_questChapterLabel, "p_text_chapter")).Lines(2);
  row.Stack(BIND(_unlockBeastGo, "p_group_beast"))
      .Size(44, 44)
      .Hidden()
      .Image(BIND(_beastIcon, "p_icon_beast"))
      .Size(44, 44)
      .At(Edge::Middle, {0, 0});
  button.Part(BIND(_hudRedPoint, "p_red_point")).Size(28, 28).At(Edge::TopRight, {-4, -6});
}

void QuestChapterSlot::FeedData(const DataObject&) {
  UpdateChapterInfo();
  // What is done in a locked chapter can't be claimed yet.
  _hudRedPoint->FeedData(HudRedPointId::ID_CHAPTER_QUEST_REWARD,
                         Chapters().IsCurrentChapterLocked() ? 0 : Chapters().ChapterRewardCount(), true);
}

// Gives back what drawing took: the red point's hold and the beast's sprite. The window calls it
// from OnClose.
void QuestChapterSlot::Release() {
  _hudRedPoint->Release();
  ReleaseSprite(_beastIcon);
}

void QuestChapterSlot::UpdateChapterInfo() {
  const auto* group = Chapters().CurrentChapterGroupCell();
  // Without a current chapter the slot keeps what it last showed; DrawSlots hides it once all
  // chapters are complete.
  if (group == nullptr) {
    return;
  }
  // The level itself is enough: with UnlockLevel 8, a stronghold of 7 is locked and one of 8 is
  // open.
  const bool isLocked = Level() < group->UnlockLevel;
  int32_t finished = 0, total = 0;
  Chapters().GetChapterInfo(finished, total);
  SetGray(_questChapterButton, isLocked);
  SetVisible(_lockedGo, isLocked);
  SetVisible(_infoGo, !isLocked);
  // An open chapter has exactly one glow and a locked one has none. With 4 of 6 tasks done the
  // normal glow shows, with 6 of 6 the golden one; 0 of 0 counts as finished too.
  SetVisible(_normalEffect, !isLocked && finished < total);
  SetVisible(_finishEffect, !isLocked && finished >= total);
  // The arguments are pairs of a placeholder and its value. Chapter 3 with 4 of 6 tasks done fills
  // 0 with 3, 1 with 4 and 2 with 6; a locked chapter fills only 0, with the level it needs.
  _questChapterLabel->SetText(
      isLocked ? Utils::I18N("mission_chapter_progress_hq_unlock_tip", "0", group->UnlockLevel)
               : Utils::I18N("mission_chapter_progress_status", "0", Chapters().CurrentChapter(), "1",
                             finished, "2", total));
  // A locked chapter doesn't show its beast. A DisplayBeast of 0 or an id without a config row
  // also ends as null, which hides the group and leaves the sprite alone.
  const auto* beast =
      group->DisplayBeast > 0 && !isLocked ? ConfigRefer::BeastConfig().Find(group->DisplayBeast) : nullptr;
  SetVisible(_unlockBeastGo, beast != nullptr);
  if (beast != nullptr) {
    ShowSprite(_beastIcon, beast->ImageRound);
  }
}

void QuestChapterSlot::OnChapterQuestClick() {
  auto* group = Chapters().CurrentChapterGroupCell();
  if (group == nullptr) {
    return;
  }
  // The same test as in UpdateChapterInfo, made anew so that the click goes by the level of this
  // moment and not by the last drawing.
  if (Level() < group->UnlockLevel) {
    Toast("toast_mission_chapter_hq_unlock_tip", "0", group->UnlockLevel, "1", group->Priority);
    return;
  }
  // The dialog that opens a chapter is resumed where it was left. With a MaxUnlockStep of 5, a
  // stored step of 2 opens the dialog at 2, while 5 or more means it has been seen through and
  // opens the chapter's own window.
  const int32_t step = Chapters().LoadChapterDialogStep(group->Priority);
  if (step >= group->MaxUnlockStep()) {
    Open<ChapterQuestUIMediator>();
    return;
  }
  Open<ChapterQuestGuideUIMediator>(
      {.chapterQuestGroupCell = group, .currentStep = step, .isUnlockDialog = true});
}

// The recommended quest.

void QuestNormalSlot::Describe(WindowDescription<Self>& part) {
  Pane button = part.Size(240, 60).Stack().Name("p_btn_quest").OnClick(&Self::OnClaimQuestBtn);
  button.Cover({}, "sp_panel_dark");
  Pane row = button.Row().Light().Small().Spacing(6).Size(216, 50).At(Edge::Middle, {0, 0});
  Pane picture =
      AddPicture(row, BIND(_normalEffect, "p_effect_normal"), BIND(_finishEffect, "p_effect_finish"));
  picture.Image("sp_icon_quest").Size(38, 38).At(Edge::Middle, {0, 0});
  row.Paragraph(BIND(_staminaValue, "p_text_quest")).Lines(2).AlignLeft();
  button.Image(BIND(_finish, "p_icon_finish"), "sp_sign_check")
      .Size(34, 34)
      .At(Edge::TopRight, {-6, -8})
      .Hidden();
}

void QuestNormalSlot::FeedData(const DataObject&) {
  // The quest is picked anew at each draw. Without one, all three marks are hidden and the label
  // says that everything is completed.
  const auto quest = ModuleRefer::QuestModule().GetHitQuest();
  const bool isFinished = quest && quest->IsFinish();
  SetVisible(_finish, isFinished);
  SetVisible(_finishEffect, isFinished);
  // An unfinished quest glows only once the chapters are over; beside a locked chapter it stays
  // plain. A finished one always has the golden glow instead.
  SetVisible(_normalEffect, quest && !isFinished && Chapters().AllComplete());
  _staminaValue->SetText(quest ? quest->Name() : Utils::I18N("missions_all_completed_core"));
}

void QuestNormalSlot::OnClaimQuestBtn() {
  // Asks again instead of remembering the quest that was drawn, so a click never claims one that
  // has meanwhile given way to another.
  const auto quest = ModuleRefer::QuestModule().GetHitQuest();
  if (!quest) {
    return;
  }
  if (quest->IsFinish()) {
    ModuleRefer::QuestModule().ClaimQuest(quest->QuestId(), &Object());
  } else {
    ModuleRefer::QuestModule().GoTo(quest->QuestId(), &Object());
  }
}

// The window.

bool IdleTimer::HasPassed(float seconds) {
  // The first check of an armed timer sets its start. With 10 seconds to wait and a first check at
  // 100, the start becomes 100 and checks are false until 110. After that they stay true until
  // Stop or Arm. A wait of 0 passes at the first check.
  if (_start == UNLOCKTICK) {
    _start = engine::Time::Now();
  }
  return _start >= 0 && engine::Time::Now() - _start >= seconds;
}

void HudQuestChapterMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud);
  Pane slots = window.Column().AlignLeft().Size(240, 0).At(Edge::TopLeft, {12, 324});
  // On the map the marches need the room.
  slots.Column(BIND(_placeholder, "p_kingdom_placeholder")).Size(10, 146);
  slots.Part(BIND(_questChapterSlot, ChapterButton));
  slots.Part(BIND(_questNormalSlot, QuestButton));
}

void HudQuestChapterMediator::OnOpen() {
  // Chosen once per opening; DrawSlots doesn't touch the placeholder.
  SetVisible(_placeholder, IsIn<KingdomState>());
  const auto& configs = ConfigRefer::GameConfigsConfig();
  waitTime =
      static_cast<float>(configs.GetIntValue(GameConfigNameConstant::BUILDING_SLOT_GUIDE_IDLE_TIME, 0));
  maxLimitLevel = configs.GetIntValue(GameConfigNameConstant::BUILDING_SLOT_GUIDE_IDLE_MAX_LEVEL, 0);
  minLimitLevel = configs.GetIntValue(GameConfigNameConstant::BUILDING_SLOT_GUIDE_IDLE_MIN_LEVEL, 0);
  // Stopped first, so that a level outside the range leaves it stopped. The limits must be read
  // before this, because IsLevelInRange compares with them.
  cacheStartTickTime.Stop();
  if (IsLevelInRange()) {
    cacheStartTickTime.Arm();
  }
  Listen().Event<UIMediatorPreOpenEvent>(&Self::OnWindowOpens);
  Listen().Event(EventConstant::TUTORIAL_START, &Self::OnTutorialStart);
  Listen().Event(EventConstant::TUTORIAL_END, &Self::OnTutorialEnd);
  // A cancelled tutorial counts as ended: its start stopped both timers, and without this the
  // cancel wouldn't arm them again.
  Listen().Event(EventConstant::TUTORIAL_CANCEL, &Self::OnTutorialEnd);
  Listen().Event<GenericEvent>(EventConstant::GUIDE_UI_EVENT, &Self::OnFingerLife);
  Listen().Event(EventConstant::QUEST_REFRSH, &Self::DrawSlots);
  Listen().Event(EventConstant::CITY_STRONG_HOLD_CHANGED, &Self::DrawSlots);  // may open the chapter
  Listen().Event(EventConstant::CITY_TILE_BATCH_MODIFY, &Self::OnCityChanged);
  Listen().On(DBRefer::ChapterQuestGroupDatabase().OnBatchChanged, &Self::DrawSlots);
  Listen().On(DBRefer::UserQuestDatabase().OnBatchChanged, &Self::DrawSlots);
  Listen().EverySecond(&Self::Tick);
  // The events only report later changes, so the first picture has to be drawn here.
  DrawSlots();
  ParticlesAboveWindow::Follow(*this);
}

void HudQuestChapterMediator::OnClose() {
  _questChapterSlot->Release();
  _questNormalSlot->Release();
}

bool HudQuestChapterMediator::IsLevelInRange() const {
  // Both ends belong to the range: with limits 3 and 10, levels 3 and 10 are in and 11 is out.
  return Level() >= minLimitLevel && Level() <= maxLimitLevel;
}

void HudQuestChapterMediator::DrawSlots() {
  const bool areChaptersDone = Chapters().AllComplete();
  // An open chapter stands alone. When it is locked, the quest joins it in the city, and when all
  // chapters are done the quest has the place to itself. Outside the city the quest is never
  // shown.
  const bool showsQuest = IsIn<CityState>() && ModuleRefer::QuestModule().GetHitQuest() &&
                          (areChaptersDone || Chapters().IsCurrentChapterLocked());
  SetVisible(_questNormalSlot, showsQuest);
  // Only a visible slot is fed. A hidden one keeps old content, which is replaced in the same call
  // that shows it again.
  if (showsQuest) {
    _questNormalSlot->FeedData({});
  }
  SetVisible(_questChapterSlot, !areChaptersDone);
  if (!areChaptersDone) {
    _questChapterSlot->FeedData({});
  }
}

/// What a locked chapter has for the player can't be done or claimed yet: then the quests lead on.
void HudQuestChapterMediator::Tick() {
  Chapters().AllComplete() || Chapters().IsCurrentChapterLocked() ? HintAtQuest() : HintAtChapter();
}

void HudQuestChapterMediator::HintAtChapter() {
  const bool isIdle =
      cacheChapterStartTickTime.HasPassed(waitTime) && Chapters().ChapterUncompleteCount() > 0;
  // IsBusy is asked before the reasons to point, as it also removes the hint during a cast. A
  // reward to claim needs no idle time: the finger may come at the very next tick.
  if (!IsBusy() && (isIdle || Chapters().ChapterRewardCount() > 0)) {
    PointAt(ChapterButton, GuideMode::Right);
  }
}

void HudQuestChapterMediator::HintAtQuest() {
  const bool isIdle =
      ModuleRefer::JobModule().IsFreeBuildQueueIdle() && cacheStartTickTime.HasPassed(waitTime);
  if (!isIdle || ModuleRefer::NewbieModule().Enable()) {
    return;
  }
  if (IsAnyWindowOpen()) {
    // An open window starts the wait over, so after it closes the full waitTime must pass again.
    // The chapter's timer isn't reset in that case.
    cacheStartTickTime.Arm();
  } else {
    PointAt(QuestButton, GuideMode::Bottom);  // from above it would cover a locked chapter
  }
}

bool HudQuestChapterMediator::IsBusy() {
  if (ModuleRefer::NewbieModule().Enable() || ModuleRefer::GuideModule().IsGuiding()) {
    return true;
  }
  // Unlike the other cases, a cast also takes away a hint that is already there. This is skipped
  // when the tutorial or a guide is running, since the check above returns first.
  if (ModuleRefer::KingdomSkillModule().IsCasting()) {
    ModuleRefer::GuideModule().DeattachHint();
    return true;
  }
  const UIManager& windows = UIManager::Instance();
  // Gains::Show opens the item collection after a claim, so no finger comes at the chapter while
  // the rewards are shown.
  return windows.IsOpened("HudCloudScreen") || IsAnyWindowOpen() ||
         windows.IsOpened(UINameConstant::HudItemCollectionMediator);  // the next window may wait for these
}

void HudQuestChapterMediator::PointAt(const char* name, GuideMode from) {
  // Searches only when nothing is cached or the other slot is wanted. A failed search leaves null,
  // which the next call tries again.
  if (!hint_target || hint_target->Name() != name) {
    hint_target = UIManager::Instance().FindGameObject(UINameConstant::HudQuestChapterMediator, name);
  }
  if (!_isFingerShown && hint_target && hint_target->ActiveSelf()) {  // or it would begin anew every second
    ModuleRefer::GuideModule().AttachUIHint(*hint_target, from, true);
  }
}

void HudQuestChapterMediator::OnWindowOpens(const UIMediatorPreOpenEvent& event) {
  using enum UIMediatorType;
  // SystemMsg removes the finger although IsAnyWindowOpen doesn't count it, so such a message
  // doesn't hold back the next one.
  if (IsInMask(event.UI_Type, Dialog | Popup | Tip | SystemMsg)) {  // a notice covers nothing
    ModuleRefer::GuideModule().DeattachHint();
  }
}

void HudQuestChapterMediator::OnTutorialStart() {
  cacheStartTickTime.Stop();
  cacheChapterStartTickTime.Stop();
  ModuleRefer::GuideModule().DeattachHint();
}

void HudQuestChapterMediator::OnTutorialEnd() {
  cacheStartTickTime.Arm();
  cacheChapterStartTickTime.Arm();
}

void HudQuestChapterMediator::OnFingerLife(const GenericEvent& event) {
  // The pointer form of any_cast gives null for another payload where the reference form would
  // throw, so such an event changes nothing.
  const bool* isShown = std::any_cast<bool>(&event.userData);
  if (isShown == nullptr) {
    return;
  }
  _isFingerShown = *isShown;
  // While a finger is up no time is counted; once it is gone both timers start over, so the next
  // idle hint is a full waitTime away.
  for (IdleTimer* timer : {&cacheStartTickTime, &cacheChapterStartTickTime}) {
    *isShown ? timer->Stop() : timer->Arm();
  }
}

void HudQuestChapterMediator::OnCityChanged() {
  // Only stops: a level that comes into the range here doesn't arm the timer.
  if (!IsLevelInRange()) {
    cacheStartTickTime.Stop();
  }
}
