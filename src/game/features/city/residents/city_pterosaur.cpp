/*
 * Drives a flying creature and its bubble from the state of the player's timer quest. While shown,
 * Tick derives the wanted state from the quest in every frame, and ChangeStateTo acts only when it
 * differs from the current one. The bubble gets this object as its source for the remaining time,
 * the text and the colour. A tap locks the bubble until a quest answer arrives.
 */
#include "game/features/city/residents/city_pterosaur.h"

#include "data/db/quest.h"
#include "engine/animation/animator.h"
#include "framework/core/sound_manager.h"
#include "framework/service/service_manager.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/guidance/quests/timer_quest_module.h"
#include "net/requests/timer_quest.h"
#include "util/localization/time_texts.h"

REGISTER_COMPONENT(CityPterosaure);

namespace {

constexpr const char* Sound = PrefabPathConstant::SFX_CITY_TEMPORARY_TASK;

std::shared_ptr<TimerQuestDatabaseCell> Quest() {
  return ModuleRefer::TimerQuestModule().MyTimerQuestInfo();
}

/// Passes events of the pterosaur's clips on to an animator, as triggers.
class CityPterosaurAnimEventReceiver : public engine::Component {
 public:
  void OnAction(const std::string& trigger) {
    if (_animator) {
      _animator->SetTrigger(trigger);
    }
  }
  static void Describe(engine::ComponentDescription<CityPterosaurAnimEventReceiver>& type) {
    type.Field("animator", &CityPterosaurAnimEventReceiver::_animator);
    type.Message("OnAction", &CityPterosaurAnimEventReceiver::OnAction);
  }

 private:
  Ref<engine::Animator> _animator;
};

REGISTER_COMPONENT(CityPterosaurAnimEventReceiver);

}  // namespace

void CityPterosaure::Describe(engine::ComponentDescription<CityPterosaure>& type) {
  type.Field("animator", &CityPterosaure::_animator);
}

void CityPterosaure::Show() {
  // An answer can arrive before the first fly-in, when there is no bubble yet.
  const auto unlock = [this] {
    if (_bubbleView) {
      _bubbleView->HideLocker();
    }
  };
  // Makes a repeated Show start afresh instead of registering the listeners twice.
  _listeners.End();
  _listeners.EveryFrame([this] { Tick(); });
  _listeners.Answer<TimerQuestGetInfoParameter>(unlock);
  _listeners.Answer<TimerQuestStartParameter>(unlock);
}

void CityPterosaure::Hide() {
  // Ticking has to stop first, or the next frame would bring the creature back. The state None
  // then lets a later Show play the fly-in again.
  _listeners.End();
  ChangeStateTo(State::None);
}

void CityPterosaure::Release() {
  Hide();
  if (_bubbleView) {
    _bubbleView->Release();
    // Without the old view, a later fly-in creates a new one.
    _bubbleView = nullptr;
  }
}

void CityPterosaure::Tick() {
  const auto quest = Quest();
  // A quest that can be started or still has time keeps the creature in. One that can't be started
  // and has 0 seconds left sends it away.
  ChangeStateTo(!quest                                           ? State::Hide
                : quest->CanStart() || quest->TaskLeftTime() > 0 ? State::MoveIn
                                                                 : State::MoveOut);
}

// Without an animator the state stays as it is, so the code below may rely on having one.
void CityPterosaure::ChangeStateTo(State state) {
  if (state == _state || !_animator) {
    return;
  }
  const bool wasIn = std::exchange(_state, state) == State::MoveIn;
  // Only a creature that is in can fly out. If the quest is already over at the first Tick, the
  // change is from None to MoveOut, and it stays hidden without a sound.
  const bool fliesOut = state == State::MoveOut && wasIn;
  // Stays active during MoveOut so that the exit can be seen; Hide or None switches it off.
  _animator->Object().SetActive(state == State::MoveIn || fliesOut);
  if (state == State::MoveIn) {
    _animator->SetTrigger("In");
    ShowBubble();
    return;
  }
  if (fliesOut) {
    SoundManager::Instance().PlayUI(Sound);
    _animator->SetTrigger("Out");
  }
  HideBubble();
}

void CityPterosaure::ShowBubble() {
  // Created at the first fly-in, attached to the animated object, and reused afterwards.
  if (!_bubbleView) {
    _bubbleView = std::make_shared<CityTimerBubbleView>();
    _bubbleView->Create({.attach = &_animator->Place(),
                         .icon = "sp_icon_resistance_tasks",
                         .bubbleScale = 1.2f,
                         .iconScale = 0.9f,
                         .offset = {0, -60, 0}},
                        CityTimerBubbleView::Style::OnlyHideTimer, *this);
  }
  _bubbleView->Show();
}

void CityPterosaure::HideBubble() {
  if (_bubbleView) {
    _bubbleView->Hide();
  }
}

int64_t CityPterosaure::GetRemainTime() const {
  const auto quest = Quest();
  return quest ? quest->TaskLeftTime() : 0;
}

std::string CityPterosaure::GetTimerText(int64_t leftTime) const {
  return leftTime >= 0 ? Utils::FormatSimpleTime(leftTime) : "";
}

// Takes seconds: 1800 and more are green, 1799 down to 1 red. At 0, which also stands for no
// quest, the text is transparent.
engine::Color CityPterosaure::GetTimerColor(int64_t leftTime) const {
  constexpr int64_t THRESHOLD = 1800;
  return leftTime >= THRESHOLD ? engine::Color(0, 1, 0, 1)
         : leftTime > 0        ? engine::Color(1, 0, 0, 1)
                               : engine::Color::Clear();
}

void CityPterosaure::OnClickBubble(engine::SceneObject&) {
  SoundManager::Instance().PlayUI(Sound);
  _bubbleView->ShowLocker();  // the answer hides it
  // If no request went out, no answer will come to remove the locker, so it is removed here.
  if (ModuleRefer::TimerQuestModule().TryOpenTimerQuestUIMediator({}) != ServiceResult::Sent) {
    _bubbleView->HideLocker();
  }
}
