// The chapters of the intro, and the way through them.
#include "game/features/guidance/cinematic/hud_cinematic.h"

#include <vector>

#include "engine/animation/timeline.h"
#include "engine/ui/widgets.h"
#include "framework/core/event_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/features/guidance/dialogs/speaker_panel.h"
#include "game/ui/preview/model_preview.h"
#include "sdk/pl_bi.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_PART(CinematicNpcDialog);
REGISTER_PART(CinematicNpcRightDialog);
REGISTER_WINDOW(HudCinematic);

namespace {

constexpr int kLeft = 0, kRight = 1;
constexpr const char* kSniper = "character_npc_female_sniper";
constexpr const char* kDoctor = "character_npc_male_dr_claw";
constexpr const char* kTrooper = "character_npc_male_nd_trooper";

/// One for each action point of the cut scene but the last, which ends it.
const std::vector<std::vector<CinematicScript>>& Chapters() {
  static const std::vector<std::vector<CinematicScript>> chapters{
      {{kLeft, kSniper, "game_intro_dialog_1"},
       {kLeft, kSniper, "game_intro_dialog_2", true},
       {kRight, kDoctor, "game_intro_dialog_3"},
       {kLeft, kSniper, "game_intro_dialog_4"}},
      {{kRight, kTrooper, "game_intro_dialog_5"}},
      {{kLeft, kSniper, "game_intro_dialog_6"}},
      {{kRight, kTrooper, "game_intro_dialog_7"}},
      {{kRight, kDoctor, "game_intro_dialog_8"}, {kLeft, kSniper, "game_intro_dialog_9"}}};
  return chapters;
}

}  // namespace

// A speaker.

void CinematicNpcDialog::Describe(WindowDescription<Self>& part) {
  part.Plain();
  part.Child<engine::Button>("p_response").Click(&Self::OnNextStep);
  part.Bind(FIELD(_avatarImage), "p_avatar");
  part.Bind(FIELD(_talkText), "p_talk_text");
  part.Bind(FIELD(_joinButton), "p_btn_join").Click(&Self::OnNextStep);
  part.Child<engine::Text>("p_text_join").Label("game_intro_attack_button");
}

void CinematicNpcDialog::PlayScript(const CinematicScript& script) {
  constexpr float SecondsPerLetter = 0.03f;
  BrimUtils::SetVisible(_joinButton, script.showJoin);
  _talkText->SetText("");
  _typerStyle.Initialize(
      Utils::I18N(script.talk), [this](const std::string& shown) { _talkText->SetText(shown); },
      SecondsPerLetter);
  _typerStyle.StartTyping();
  ShowSpeaker(*_avatarImage, script.image, "Idle", script.index == kLeft);
}

void CinematicNpcDialog::OnNextStep() {
  if (!_typerStyle.IsTypingComplete()) {
    _typerStyle.CompleteTyping();
    return;
  }
  Release();
  EventManager::Instance().TriggerEvent(GenericEvent(CinematicEvent::NEXT_STEP));
}

void CinematicNpcDialog::Release() {
  _typerStyle.StopTyping();
  _avatarImage->Clear();
}

// The talk.

void HudCinematic::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Plain();
  window.Bind(FIELD(_leftDialog), "p_npc_left");
  window.Bind(FIELD(_rightDialog), "p_npc_right");
  window.Child<engine::Button>("p_btn_skip").Click(&Self::OnSkipClicked);
  window.Child<engine::Text>("p_text_skip").Label("game_intro_skip_button");
}

void HudCinematic::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _parameter = std::dynamic_pointer_cast<Parameter>(parameter);
  BrimUtils::SetVisible(_leftDialog, false);
  BrimUtils::SetVisible(_rightDialog, false);
  Listen().Event(CinematicEvent::NEXT_ACTION, &Self::OnNextAction);
  Listen().Event(CinematicEvent::NEXT_STEP, &Self::OnNextStep);
  Trace(0, 0, "start");
}

void HudCinematic::OnClose(const std::shared_ptr<UIParameter>&) {
  _leftDialog->Release();
  _rightDialog->Release();
}

void HudCinematic::OnNextAction() {
  ++_chapterIndex;
  if (_chapterIndex >= std::ssize(Chapters())) {
    End();
    return;
  }
  if (_parameter && _parameter->director) {
    _parameter->director->Pause();
  }
  _stepIndex = 0;
  ShowLine();
}

void HudCinematic::OnNextStep() {
  ++_stepIndex;
  ShowLine();
}

void HudCinematic::ShowLine() {
  BrimUtils::SetVisible(_leftDialog, false);
  BrimUtils::SetVisible(_rightDialog, false);
  const auto& lines = Chapters()[static_cast<size_t>(_chapterIndex)];
  if (_stepIndex >= std::ssize(lines)) {
    if (_parameter && _parameter->director) {
      _parameter->director->Play();
    }
    return;
  }
  const CinematicScript& line = lines[static_cast<size_t>(_stepIndex)];
  CinematicNpcDialog& dialog = line.index == kLeft ? *_leftDialog : *_rightDialog;
  BrimUtils::SetVisible(dialog, true);
  dialog.PlayScript(line);
  Trace(_chapterIndex + 1, _stepIndex + 1, "run");
}

void HudCinematic::End() {
  EventManager::Instance().TriggerEvent(GenericEvent(CinematicEvent::END));
  Trace(_chapterIndex + 1, _stepIndex + 1, "finish");
}

void HudCinematic::Trace(int chapter, int step, const char* state) const {
  PLBI::GetInstance().traceEvent(
      "cinematic", {},
      Json::Object(
          {{"step", Format("{0}_{1}", chapter, step)}, {"state", state}, {"statistic_type", "funnel"}}));
}
