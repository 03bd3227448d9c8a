// HudCinematic: the talk that is laid over the intro, and its skip button. The cut scene waits while somebody
// speaks.
#include "engine/animation/timeline.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/guidance/cinematic/parameters.h"
#include "game/features/guidance/dialogs/speaker_panel.h"
#include "game/features/guidance/dialogs/typer_style.h"
#include "game/ui/preview/model_preview.h"
#include "sdk/pl_bi.h"

/// One line.
struct CinematicScript {
  int32_t index;          // 0: the speaker on the left, 1: the one on the right
  const char* image;      // the speaker's model
  const char* talk;       // a text's key
  bool showJoin = false;  // with a button that joins the fight
};

/// A speaker. The first tap completes the line, the next one goes on.
class CinematicNpcDialog : public BaseComponent {
 public:
  using Self = CinematicNpcDialog;
  void PlayScript(const CinematicScript& script);
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnNextStep();

  Ref<engine::Button> _joinButton;
  Ref<engine::Text> _talkText;
  Ref<ModelPreview> _avatarImage;
  // Types the current line and decides whether a tap is used up by completing it.
  TyperStyle _typerStyle;
};

/// The same on the other side of the screen.
class CinematicNpcRightDialog : public CinematicNpcDialog {
 public:
  using Self = CinematicNpcRightDialog;
  static void Describe(WindowDescription<Self>& part) { part.Base<CinematicNpcDialog>(); }
};

// Moves through Chapters() with two counters. NEXT_ACTION, raised from the timeline, pauses the
// director and begins a chapter; NEXT_STEP, raised by a dialog, goes on by one line. After a
// chapter's last line the director plays on to the next action.
class HudCinematic : public Window<std::optional<HudCinematicParameter>> {
 public:
  using Self = HudCinematic;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnClose() override;
  void OnNextAction();
  void OnNextStep();
  void ShowLine();
  void OnSkipClicked() { End(); }
  void End();
  void Trace(int chapter, int step, const char* state) const;

  Ref<CinematicNpcDialog> _leftDialog;
  Ref<CinematicNpcRightDialog> _rightDialog;
  // Begins at -1 because OnNextAction counts up before it reads, so the first action lands on
  // chapter 0.
  int _chapterIndex = -1;
  // Equals the number of lines once a chapter has been talked through.
  int _stepIndex = 0;
};

REGISTER_PART(CinematicNpcDialog);
REGISTER_PART(CinematicNpcRightDialog);
REGISTER_WINDOW(HudCinematic);

namespace {

// The values of CinematicScript::index, by which ShowLine picks the dialog.
constexpr int Left = 0, Right = 1;
constexpr const char* Sniper = PrefabPathConstant::CHARACTER_NPC_FEMALE_SNIPER;
constexpr const char* Doctor = PrefabPathConstant::CHARACTER_NPC_MALE_DR_CLAW;
constexpr const char* Trooper = PrefabPathConstant::CHARACTER_NPC_MALE_ND_TROOPER;

/// One for each action point of the cut scene but the last, which ends it.
const std::vector<std::vector<CinematicScript>>& Chapters() {
  // Five chapters, so the sixth NEXT_ACTION ends the talk. The list is built on the first call and
  // kept, so references to its lines stay valid.
  static const std::vector<std::vector<CinematicScript>> chapters{
      {{Left, Sniper, "game_intro_dialog_1"},
       {Left, Sniper, "game_intro_dialog_2", true},
       {Right, Doctor, "game_intro_dialog_3"},
       {Left, Sniper, "game_intro_dialog_4"}},
      {{Right, Trooper, "game_intro_dialog_5"}},
      {{Left, Sniper, "game_intro_dialog_6"}},
      {{Right, Trooper, "game_intro_dialog_7"}},
      {{Right, Doctor, "game_intro_dialog_8"}, {Left, Sniper, "game_intro_dialog_9"}}};
  return chapters;
}

}  // namespace

// A speaker.

void CinematicNpcDialog::Describe(WindowDescription<Self>& part) {
  part.Child<engine::Button>("p_response").Click(&Self::OnNextStep);
  part.Bind(FIELD(_avatarImage), "p_avatar");
  part.Bind(FIELD(_talkText), "p_talk_text");
  // Shares its handler with the response area: a tap here while the line is still being typed may
  // only complete it.
  part.Bind(FIELD(_joinButton), "p_btn_join").Click(&Self::OnNextStep);
  part.Child<engine::Text>("p_text_join").Label("game_intro_attack_button");
}

void CinematicNpcDialog::PlayScript(const CinematicScript& script) {
  constexpr float SecondsPerLetter = 0.03f;
  SetVisible(_joinButton, script.showJoin);
  // Emptied first, so the previous line does not linger until the first letter is typed.
  _talkText->SetText("");
  // At 0.03 seconds a letter, a line of 40 letters takes about 1.2 seconds. The callback writes
  // through this dialog, so typing has to stop before the dialog goes; Release sees to that.
  _typerStyle.Initialize(
      Utils::I18N(script.talk), [this](const std::string& shown) { _talkText->SetText(shown); },
      SecondsPerLetter);
  _typerStyle.StartTyping();
  ShowSpeaker(*_avatarImage, script.image, "Idle", script.index == Left);
}

void CinematicNpcDialog::OnNextStep() {
  // A tap that the typer takes goes no further; otherwise NEXT_STEP is raised and the window
  // chooses what follows.
  if (_typerStyle.TakesTap()) {
    return;
  }
  _typerStyle.StopTyping();
  RaiseEvent(CinematicEvent::NEXT_STEP);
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

void HudCinematic::OnOpen() {
  // Both speakers stay hidden until the first NEXT_ACTION brings a line.
  SetVisible(_leftDialog, false);
  SetVisible(_rightDialog, false);
  Listen().Event(CinematicEvent::NEXT_ACTION, &Self::OnNextAction);
  Listen().Event(CinematicEvent::NEXT_STEP, &Self::OnNextStep);
  Trace(0, 0, "start");
}

void HudCinematic::OnClose() {
  _leftDialog->Release();
  _rightDialog->Release();
}

void HudCinematic::OnNextAction() {
  ++_chapterIndex;
  // The counter has run past the last chapter, so this action point closes the talk and the
  // director is not paused.
  if (_chapterIndex >= std::ssize(Chapters())) {
    End();
    return;
  }
  // Without a director the talk still runs; there is just nothing to pause or resume.
  if (Given().director) {
    Given().director->Pause();
  }
  _stepIndex = 0;
  ShowLine();
}

void HudCinematic::OnNextStep() {
  // May go one past the last line, which ShowLine takes as the end of the chapter.
  ++_stepIndex;
  ShowLine();
}

void HudCinematic::ShowLine() {
  const auto& lines = Chapters()[static_cast<size_t>(_chapterIndex)];
  // -1 matches neither side, so both dialogs are hidden when the lines run out. In the first
  // chapter, with four lines, that happens at step 4.
  const int speaker = _stepIndex < std::ssize(lines) ? lines[static_cast<size_t>(_stepIndex)].index : -1;
  SetVisible(_leftDialog, speaker == Left);
  SetVisible(_rightDialog, speaker == Right);
  if (_stepIndex >= std::ssize(lines)) {
    if (Given().director) {
      Given().director->Play();
    }
    return;
  }
  const CinematicScript& line = lines[static_cast<size_t>(_stepIndex)];
  CinematicNpcDialog& dialog = line.index == Left ? *_leftDialog : *_rightDialog;
  dialog.PlayScript(line);
  // Reported counting from 1, so the first line is "1_1" and "0_0" is left to the start.
  Trace(_chapterIndex + 1, _stepIndex + 1, "run");
}

// Reached by the skip button or by the action after the last chapter. It does not close the window
// itself but raises END. A skip before the first chapter is traced as "0_1".
void HudCinematic::End() {
  RaiseEvent(CinematicEvent::END);
  Trace(_chapterIndex + 1, _stepIndex + 1, "finish");
}

void HudCinematic::Trace(int chapter, int step, const char* state) const {
  PLBI::GetInstance().traceEvent(
      "cinematic", {},
      Json::Object(
          {{"step", Format("{0}_{1}", chapter, step)}, {"state", state}, {"statistic_type", "funnel"}}));
}
