// Slots and idle hints.
#include "game/features/guidance/quests/quest_hud.h"

#include "data/config/beast.h"
#include "data/config/game_configs.h"
#include "data/config/quest.h"
#include "data/db/quest.h"
#include "data/db/user_job.h"
#include "engine/time.h"
#include "engine/ui/widgets.h"
#include "framework/core/game_facade.h"
#include "framework/core/sound_manager.h"
#include "framework/ui/ui_events.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/guidance/quests/chapter_quest_module.h"
#include "game/features/guidance/quests/parameters.h"
#include "game/features/guidance/quests/quest_module.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/player/player_module.h"
#include "game/shell/scene_states.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/red_point_badges.h"
#include "game/ui/sprite_helper.h"
#include "game/ui/toast_module.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_PART(QuestChapterSlot);
REGISTER_PART(QuestNormalSlot);
REGISTER_WINDOW(HudQuestChapterMediator);

namespace {

constexpr const char* kChapterButton = "p_btn_quest_chapter";
constexpr const char* kQuestButton = "p_btn_tips";
constexpr const char* kFingerLife = "guide_ui_life";

ChapterQuestModule& Chapters() {
  return ModuleRefer::ChapterQuestModule();
}
int32_t Level() {
  return ModuleRefer::PlayerModule().StrongholdLevel();
}

bool IsInCity() {
  return GameFacade::Instance().GameStateMachine().IsIn<CityState>();
}

}  // namespace

// The chapter.

void QuestChapterSlot::Describe(WindowDescription<Self>& part) {
  part.Plain().Size(300, 84);
  part.Bind(FIELD(_questChapterButton), "p_btn_chapter").Size(300, 84).Click(&Self::OnChapterQuestClick);
  part.Child("p_group_chapter").In("p_btn_chapter").Row();
  part.Bind(FIELD(_infoGo), "p_icon_chapter").In("p_group_chapter").Sprite("sp_icon_quest").Size(56, 56);
  part.Bind(FIELD(_lockedGo), "p_icon_locked").In("p_group_chapter").Sprite("sp_icon_lock").Size(56, 56);
  part.Bind(FIELD(_questChapterLabel), "p_text_chapter").In("p_group_chapter");
  part.Bind(FIELD(_unlockBeastGo), "p_group_beast").In("p_group_chapter").Size(56, 56);
  part.Bind(FIELD(_beastIcon), "p_icon_beast").In("p_group_beast").Size(56, 56);
  part.Bind(FIELD(_normalEffect), "p_effect_normal").In("p_group_chapter").Size(2, 2);
  part.Bind(FIELD(_finishEffect), "p_effect_finish")
      .In("p_group_chapter")
      .Sprite("sp_sign_check")
      .Size(40, 40);
  part.Bind(FIELD(_hudRedPoint), "p_red_point").In("p_group_chapter");
}

void QuestChapterSlot::FeedData(const DataObject&) {
  UpdateChapterInfo();
  _hudRedPoint->FeedData(HudRedPointId::ID_CHAPTER_QUEST_REWARD, Chapters().ChapterRewardCount(), true);
}

void QuestChapterSlot::Release() {
  _hudRedPoint->Release();
  ReleaseSprite(_beastIcon);
}

void QuestChapterSlot::UpdateChapterInfo() {
  const auto* group = Chapters().CurrentChapterGroupCell();
  if (group == nullptr) {
    return;
  }
  const bool isLocked = Level() < group->UnlockLevel;
  int32_t finished = 0, total = 0;
  Chapters().GetChapterInfo(finished, total);
  BrimGUIUtils::ButtonEnable(*_questChapterButton, true);
  _lockedGo->SetActive(isLocked);
  _infoGo->SetActive(!isLocked);
  _normalEffect->SetActive(!isLocked && finished < total);
  _finishEffect->SetActive(!isLocked && finished >= total);
  _questChapterLabel->SetText(
      isLocked
          ? Utils::I18N("mission_chapter_progress_hq_unlock_tip", "0", group->UnlockLevel)
          : Utils::I18N("mission_chapter_progress_status", "0", group->Priority, "1", finished, "2", total));
  const auto* beast =
      group->DisplayBeast > 0 ? ConfigRefer::BeastConfig().Find(group->DisplayBeast) : nullptr;
  _unlockBeastGo->SetActive(beast != nullptr && !isLocked);
  if (beast != nullptr && !isLocked) {
    ShowSprite(_beastIcon, beast->ImageRound);
  }
}

void QuestChapterSlot::OnChapterQuestClick() {
  auto* group = Chapters().CurrentChapterGroupCell();
  if (group == nullptr) {
    return;
  }
  if (Level() < group->UnlockLevel) {
    ModuleRefer::ToastModule().AddSimpleToast(
        Utils::I18N("toast_mission_chapter_hq_unlock_tip", "0", group->UnlockLevel, "1", group->Priority));
    return;
  }
  const int32_t step = Chapters().LoadChapterDialogStep(group->Priority);
  if (step >= group->MaxUnlockStep()) {
    Open<ChapterQuestUIMediator>();
    return;
  }
  Open<ChapterQuestGuideUIMediator>({.chapterQuestGroupCell = group, .currentStep = step, .isUnlockDialog = true});
}

// The recommended quest.

void QuestNormalSlot::Describe(WindowDescription<Self>& part) {
  part.Plain().Size(300, 64);
  part.Child<engine::Button>("p_btn_quest").Size(300, 64).Click(&Self::OnClaimQuestBtn);
  part.Child("p_group_quest").In("p_btn_quest").Row();
  part.Bind(FIELD(_staminaValue), "p_text_quest").In("p_group_quest");
  part.Bind(FIELD(_finish), "p_icon_finish").In("p_group_quest").Sprite("sp_sign_check").Size(40, 40);
  part.Bind(FIELD(_normalEffect), "p_effect_normal").In("p_group_quest").Size(2, 2);
  part.Bind(FIELD(_finishEffect), "p_effect_finish").In("p_group_quest").Size(2, 2);
}

void QuestNormalSlot::FeedData(const DataObject&) {
  const auto quest = ModuleRefer::QuestModule().GetHitQuest();
  const bool isFinished = quest && quest->IsFinish();
  _finish->SetActive(isFinished);
  _finishEffect->SetActive(isFinished);
  _normalEffect->SetActive(quest && !isFinished && Chapters().AllComplete());
  _staminaValue->SetText(quest ? quest->Name() : Utils::I18N("missions_all_completed_core"));
}

void QuestNormalSlot::OnClaimQuestBtn() {
  const auto quest = ModuleRefer::QuestModule().GetHitQuest();
  if (!quest) {
    return;
  }
  if (quest->IsFinish()) {
    ModuleRefer::QuestModule().ClaimQuest(quest->QuestId());
    SoundManager::Instance().PlayUI("sfx_claim");
  } else if (const int32_t target = ModuleRefer::QuestModule().GetGoTo(quest->QuestId()); target > 0) {
    ModuleRefer::GuideModule().Execute(target);
  }
}

// The window.

bool HudQuestChapterMediator::IdleTimer::HasPassed(float seconds) {
  if (_start == Armed) {
    _start = engine::Time::Now();
  }
  return _start >= 0 && engine::Time::Now() - _start >= seconds;
}

void HudQuestChapterMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Plain();
  window.Bind(FIELD(_placeholder), "p_kingdom_placeholder").Size(10, 120);
  window.Bind(FIELD(_questChapterSlot), kChapterButton);
  window.Bind(FIELD(_questNormalSlot), kQuestButton);
}

void HudQuestChapterMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  _placeholder->SetActive(!IsInCity());
  const auto& configs = ConfigRefer::GameConfigsConfig();
  _waitTime = static_cast<float>(configs.GetIntValue("building_slot_guide_idle_time", 0));
  _maxLimitLevel = configs.GetIntValue("building_slot_guide_idle_max_level", 0);
  _minLimitLevel = configs.GetIntValue("building_slot_guide_idle_min_level", 0);
  _builderTimer.Stop();
  if (IsLevelInRange()) {
    _builderTimer.Arm();
  }
  auto& events = EventManager::Instance();
  events.AddListener(UIMediatorPreOpenEvent::NAME, To<&Self::OnWindowOpens>(this));
  events.AddListener(EventConstant::TUTORIAL_START, To<&Self::OnTutorialStart>(this));
  events.AddListener(EventConstant::TUTORIAL_END, To<&Self::OnTutorialEnd>(this));
  events.AddListener(kFingerLife, To<&Self::OnFingerLife>(this));
  events.AddListener(EventConstant::QUEST_REFRSH, To<&Self::OnQuestRefresh>(this));
  events.AddListener(EventConstant::CITY_TILE_BATCH_MODIFY, To<&Self::OnCityChanged>(this));
  DBRefer::ChapterQuestGroupDatabase().OnBatchChanged.Add(To<&Self::OnChaptersChanged>(this));
  DBRefer::UserQuestDatabase().OnBatchChanged.Add(To<&Self::OnQuestsChanged>(this));
  DrawSlots();
  GameFacade::Instance().AddTicker(this);
}

void HudQuestChapterMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  GameFacade::Instance().RemoveTicker(this);
  _questChapterSlot->Release();
  _questNormalSlot->Release();
  auto& events = EventManager::Instance();
  events.RemoveListener(UIMediatorPreOpenEvent::NAME, To<&Self::OnWindowOpens>(this));
  events.RemoveListener(EventConstant::TUTORIAL_START, To<&Self::OnTutorialStart>(this));
  events.RemoveListener(EventConstant::TUTORIAL_END, To<&Self::OnTutorialEnd>(this));
  events.RemoveListener(kFingerLife, To<&Self::OnFingerLife>(this));
  events.RemoveListener(EventConstant::QUEST_REFRSH, To<&Self::OnQuestRefresh>(this));
  events.RemoveListener(EventConstant::CITY_TILE_BATCH_MODIFY, To<&Self::OnCityChanged>(this));
  DBRefer::ChapterQuestGroupDatabase().OnBatchChanged.Remove(To<&Self::OnChaptersChanged>(this));
  DBRefer::UserQuestDatabase().OnBatchChanged.Remove(To<&Self::OnQuestsChanged>(this));
}

bool HudQuestChapterMediator::IsLevelInRange() const {
  return Level() >= _minLimitLevel && Level() <= _maxLimitLevel;
}

void HudQuestChapterMediator::DrawSlots() {
  const bool areChaptersDone = Chapters().AllComplete();
  const bool showsQuest = IsInCity() && ModuleRefer::QuestModule().GetMainQuest() &&
                          (areChaptersDone || Chapters().IsCurrentChapterLocked());
  BrimUtils::SetVisible(_questNormalSlot, showsQuest);
  if (showsQuest) {
    _questNormalSlot->FeedData({});
  }
  BrimUtils::SetVisible(_questChapterSlot, !areChaptersDone);
  if (!areChaptersDone) {
    _questChapterSlot->FeedData({});
  }
}

bool HudQuestChapterMediator::IsBusy() const {
  const auto& windows = UIManager::Instance();
  return ModuleRefer::NewbieModule().Enable() || ModuleRefer::GuideModule().IsGuiding() ||
         windows.IsOpened("HudCloudScreen") ||
         windows.HasOpenUIMediator(UIMediatorType::Dialog | UIMediatorType::Popup | UIMediatorType::Tip);
}

void HudQuestChapterMediator::Tick(float) {
  if (_questChapterSlot->Object().ActiveSelf()) {
    const bool isIdle = _chapterTimer.HasPassed(_waitTime) && Chapters().ChapterUncompleteCount() > 0;
    if (!IsBusy() && (isIdle || Chapters().ChapterRewardCount() > 0)) {
      PointAt(kChapterButton);
    }
    return;
  }
  if (!ModuleRefer::JobModule().IsFreeBuildQueueIdle() || !_builderTimer.HasPassed(_waitTime)) {
    return;
  }
  if (UIManager::Instance().HasOpenUIMediator(UIMediatorType::Dialog | UIMediatorType::Popup |
                                              UIMediatorType::Tip)) {
    _builderTimer.Arm();
  } else if (!ModuleRefer::NewbieModule().Enable()) {
    PointAt(kQuestButton);
  }
}

void HudQuestChapterMediator::PointAt(const std::string& name) {
  const auto target = UIManager::Instance().FindGameObject(UINameConstant::HudQuestChapterMediator, name);
  if (target && target->ActiveSelf()) {
    ModuleRefer::GuideModule().AttachUIHint(*target, GuideMode::Right, true);
  }
}

void HudQuestChapterMediator::OnWindowOpens(const IEvent& event) {
  const auto* opening = dynamic_cast<const UIMediatorPreOpenEvent*>(&event);
  if (opening != nullptr && opening->UI_Type > UIMediatorType::Hud &&
      opening->UI_Type != UIMediatorType::TopMostHud) {
    ModuleRefer::GuideModule().DeattachHint();
  }
}

void HudQuestChapterMediator::OnTutorialStart(const IEvent&) {
  _builderTimer.Stop();
  _chapterTimer.Stop();
  ModuleRefer::GuideModule().DeattachHint();
}

void HudQuestChapterMediator::OnTutorialEnd(const IEvent&) {
  _builderTimer.Arm();
  _chapterTimer.Arm();
}

void HudQuestChapterMediator::OnFingerLife(const IEvent& event) {
  const auto* finger = dynamic_cast<const GenericEvent*>(&event);
  const auto* isShown = finger == nullptr ? nullptr : std::any_cast<bool>(&finger->userData);
  if (isShown == nullptr) {
    return;
  }
  for (IdleTimer* timer : {&_builderTimer, &_chapterTimer}) {
    if (*isShown) {
      timer->Stop();
    } else {
      timer->Arm();
    }
  }
}

void HudQuestChapterMediator::OnCityChanged(const IEvent&) {
  if (!IsLevelInRange()) {
    _builderTimer.Stop();
  }
}
