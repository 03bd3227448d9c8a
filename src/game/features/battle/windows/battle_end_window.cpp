// The end of a replay: who has won, how many each side has killed, and the choice to watch it again.
#include "framework/core/sound_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/battle/battle_module.h"
#include "game/features/battle/windows/battle_base_window.h"
#include "game/features/battle/windows/parameters.h"
#include "game/features/battle/windows/sample_replay.h"
#include "game/shell/cloud_utils.h"
#include "game/shell/goto_utils.h"
#include "util/scene/scene_behaviours.h"

// Shows the outcome of a finished replay as the viewing player sees it. Describe lays out both
// result banners, and OnOpen shows just one of them and turns the attacker's and defender's
// figures into own and enemy ones. From there the player watches again or leaves by the buttons.
// With BattleModule's AutoEnd set, the button for watching again is hidden, and a timer leaves by
// the same BackToLastState that the leave button uses.
class BattleEndMediator : public Window<BattleEndParameter, BattleBaseMediator> {
 public:
  using Self = BattleEndMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static constexpr float SecondsBeforeAutoEnd = 2;

  static void DescribeResult(Pane result, const char* ribbon, Binding text, const char* key);

  void OnOpen(const BattleEndParameter& given) override;
  void AutoEnd();
  void OnReplayAgain() { StartRoutine(ReplayAgain()); }
  engine::Routine ReplayAgain();
  void OnCloseReplay() { BackToLastState(); }

  Ref<engine::SceneObject> _win;
  Ref<engine::SceneObject> _fail;
  Ref<engine::Text> _victory;
  Ref<engine::Text> _defeat;
  Ref<engine::Text> _leftKillTxt;
  Ref<engine::Text> _rightKillTxt;
  Ref<engine::Text> _leftKill;
  Ref<engine::Text> _rightKill;
  Ref<engine::Button> _againBtn;
  Ref<engine::Button> _closeBtn;
  Ref<engine::Text> _replayBtn;
  Ref<engine::Text> _exitBtn;
};
REGISTER_WINDOW(BattleEndMediator);

void BattleEndMediator::Describe(WindowDescription<Self>& window) {
  // A dialog that opens by itself closes popups, and this is the only way out of the field.
  window.Layer(UIMediatorType::Tip).Plain().Sample([] {
    // The battle must be loaded first even for a sample, since OnOpen asks BattleModule which side
    // the player is on.
    PrepareSampleReplay();
    return BattleEndParameter{.isAttackerWin = true, .attackerKilled = 1234, .defenderKilled = 56789};
  });
  Pane panel = window.Column().On("sp_panel_dark").Size(680, 0).At(Edge::Middle).Centered().Spacing(16);
  DescribeResult(panel.Column(BIND(_win, "p_result_victory")), "sp_battle_victory",
                 BIND(_victory, "p_text_victory"), "id_uppercase_victory");
  DescribeResult(panel.Column(BIND(_fail, "p_result_defeat")), "sp_battle_defeat",
                 BIND(_defeat, "p_text_defeat"), "id_uppercase_defeat");

  // The left card is the viewing player's whether he attacked or defended, so OnOpen has to sort
  // the figures by role before it fills them in.
  auto [player, enemy] = panel.Columns(1, 1);
  Pane ours = player.Card();
  DescribePlayerPortrait(ours, 112);
  DescribePlayerName(ours).Bold();
  ours.Text(BIND(_leftKillTxt, "p_text_kills_player"), "id_kills").Small();
  ours.Text(BIND(_leftKill, "p_value_kills_player")).Large().Bold();
  Pane theirs = enemy.Card();
  DescribeEnemyPortrait(theirs, 112);
  DescribeEnemyName(theirs).Bold();
  theirs.Text(BIND(_rightKillTxt, "p_text_kills_enemy"), "id_kills").Small();
  theirs.Text(BIND(_rightKill, "p_value_kills_enemy")).Large().Bold();

  Pane foot = panel.Foot();
  foot.Button(BIND(_againBtn, "p_btn_again"), {}, &Self::OnReplayAgain)
      .Caption(BIND(_replayBtn, "p_text_again"), "id_uppercase_replay");
  foot.Button(BIND(_closeBtn, "p_btn_leave"), {}, &Self::OnCloseReplay)
      .Caption(BIND(_exitBtn, "p_text_leave"), "id_uppercase_continue");
}

// Lays the text over the lower part of its ribbon. The binding is moved into the text, so it
// serves for one text only.
void BattleEndMediator::DescribeResult(Pane result, const char* ribbon, Binding text, const char* key) {
  result.With<NullAnimationEventHandler>();
  Pane banner = result.Stack().Size(520, 170);
  banner.Image(ribbon).Size(520, 170);
  banner.Text(std::move(text), key).Light().Bold().Large().Size(340, 56).At(Edge::Bottom, {0, 16});
}

void BattleEndMediator::OnOpen(const BattleEndParameter& given) {
  const BattleModule& battle = ModuleRefer::BattleModule();
  const bool attacks = battle.MeIsAttacker();
  // A side's kills are the other side's dead, hence the crossing. With attackerKilled 1234 and
  // defenderKilled 56789, an attacking player reads 56789 on the left and 1234 on the right, and a
  // defending one reads them the other way round.
  _leftKill->SetText(Utils::BigNumberString(attacks ? given.defenderKilled : given.attackerKilled));
  _rightKill->SetText(Utils::BigNumberString(attacks ? given.attackerKilled : given.defenderKilled));

  // The comparison covers both roles: a defender has attacks == false, so he has won when
  // isAttackerWin is false too.
  const bool hasWon = attacks == given.isAttackerWin;
  SetVisible(_win, hasWon);
  SetVisible(_fail, !hasWon);
  SoundManager::Instance().PlayUI(hasWon ? PrefabPathConstant::SFX_BATTLE_VICTORY
                                         : PrefabPathConstant::SFX_BATTLE_DEFEAT);
  SetVisible(_againBtn, !battle.AutoEnd);  // the next showing would begin below what comes next
  if (battle.AutoEnd) {
    // The leave button stays visible meanwhile, so the player need not wait for the two seconds to
    // pass.
    Listen().After(SecondsBeforeAutoEnd, &Self::AutoEnd);
  }
}

void BattleEndMediator::AutoEnd() {
  // Only the timer's way raises this event, and it does so before leaving starts; the leave button
  // goes straight to BackToLastState.
  RaiseEvent(EventConstant::CITY_PVE_AUTO_END);
  BackToLastState();
}

engine::Routine BattleEndMediator::ReplayAgain() {
  // The window stays until the clouds are gone, and only then makes room for the new showing.
  // Re-entry has to be allowed before GotoBattleState, because the replay just watched was itself
  // a battle.
  co_await CloudUtils::WaitUntilGone();
  CloseSelf();
  GameFacade::Instance().GameStateMachine().AllowReEnter(true);
  GotoUtils::GotoBattleState();
}
