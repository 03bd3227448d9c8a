// The bars over a running replay: the two sides with the morale between them, and the buttons for the view,
// the speed and the end.
#include <algorithm>

#include "engine/animation/tween.h"
#include "engine/system/preferences.h"
#include "framework/assets/visual_effect.h"
#include "game/base/battle_events.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/preference_constant.h"
#include "game/features/battle/actor_type_data.h"
#include "game/features/battle/battle_module.h"
#include "game/features/battle/scene/battle_scene_camera.h"
#include "game/features/battle/windows/battle_base_window.h"
#include "game/features/battle/windows/parameters.h"
#include "game/features/battle/windows/replay_locks.h"
#include "game/features/battle/windows/sample_replay.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/shell/client_config_module.h"
#include "game/shell/lua/lua_event.h"

// Runs the controls over a replay while it plays. OnOpen brings morale, speed, locks and view to a
// starting state and subscribes to events, and from then on the handlers keep the display in step.
// The view buttons only raise an AutoViewEvent, which comes back to OnAutoViewChanged, and a new
// speed goes to BattleModule, with BattleSpeedEvent refreshing the label. Speeding up and skipping
// ask ReplayLocks first. The window ends by the end button, which leaves at once, or by
// BattleEndEvent, which opens the result; _pressClosed keeps the second from following the first.
class BattleReplayMediator : public Window<void, BattleBaseMediator> {
 public:
  using Self = BattleReplayMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static void DescribeSides(Pane bar);
  static void DescribeButtons(Pane row);

  void OnOpen() override;
  void OnClose() override;

  void OpenMorale();
  void OnMoraleChanged(const MoraleEvent& evt);
  void SetMorale(float ratio);

  void OpenSpeed();
  void OnSpeedClick();
  void UpdateSpeed();

  // Each button shows the present view and asks for the other one. Pressing the automatic button
  // sends false, on which OnAutoViewChanged hides it, shows the manual one and turns the camera's
  // automatic view off.
  void OnAutoView() { RaiseEvent(AutoViewEvent(false)); }
  void OnMannualView() { RaiseEvent(AutoViewEvent(true)); }
  void OnAutoViewChanged(const AutoViewEvent& evt);

  /// A fight of the expedition that was bound to be lost may always be left.
  bool WatchTowerGoing() const { return _watchTowerGoing && ModuleRefer::BattleModule().CityPVE; }
  void SetWatchTowerGoing(bool isGoing);
  void OnWatchTowerGoing(const LuaEvent& evt);
  void OnCloseReplay();
  void OnBattleEnd(const BattleEndEvent& evt);

  Ref<engine::SceneObject> _sideInfo;
  Ref<engine::Image> _blueMroale;
  Ref<engine::SceneObject> _moraleEffectPoint;
  Ref<engine::Text> _moraleText;
  Ref<engine::Button> _autoviewBtn;
  Ref<engine::Button> _manualViewBtn;
  Ref<engine::Button> _speedBtn;
  Ref<engine::Text> _battleSpeed1;
  Ref<engine::Text> _battleSpeed15;
  Ref<engine::Text> _battleSpeed2;
  Ref<engine::SceneObject> _speedLock;
  Ref<engine::Button> _closeBtn;
  Ref<engine::SceneObject> _endLock;

  EffectCreater _moraleEffect;
  engine::Tween _moraleTweener;
  // True once the end button has been accepted; from then on the battle's end opens no result
  // window.
  bool _pressClosed = false;
  // The flag as last reported. Ask WatchTowerGoing() instead when deciding, since that counts it
  // only within the expedition.
  bool _watchTowerGoing = false;
};
REGISTER_WINDOW(BattleReplayMediator);

namespace {

// Both the track's size and the marker's position are taken from this width, so that the marker
// stays on the edge of the blue part.
constexpr float MoraleBarWidth = 420;
constexpr float MoraleBarHeight = 22;
// The order is that in which clicks step through the speeds, and UpdateSpeed ties indexes 0, 1 and
// 2 to the three labels. All three are exact as floats, so they can be compared with ==; a value
// such as 1.1 would need more care.
constexpr float ReplaySpeeds[] = {1, 1.5f, 2};

}  // namespace

void BattleReplayMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Plain().Sample([] {
    PrepareSampleReplay();
    return UIManager::Parameter();
  });
  DescribeSides(
      window.Row(BIND(_sideInfo, "p_side_info")).On("sp_panel_dark").Size(960, 0).At(Edge::Top).Light());
  DescribeButtons(window.Row().Fit().At(Edge::BottomRight, engine::Vector2(16)));
}

void BattleReplayMediator::DescribeSides(Pane bar) {
  DescribePlayerPortrait(bar, 64);
  DescribePlayerName(bar).Bold().Share(1);

  Pane morale = bar.Column().Fit().Spacing(4).Centered();
  morale.Text(BIND(_moraleText, "p_text_morale"), "id_battle_morale").Small();
  Pane track = morale.Stack().Size(MoraleBarWidth, MoraleBarHeight);
  // Red fills the whole track and blue lies above it. Only blue is ever scaled, and what it leaves
  // uncovered reads as the enemy's share.
  track.Cover({}, "sp_bar_red");
  track.Cover(BIND(_blueMroale, "p_blue_image"), "sp_bar_blue");
  track.Image(BIND(_moraleEffectPoint, "p_icon_morale"), "sp_battle_clash")
      .Size(40, 40)
      .At(Edge::Left, {0, 0});

  DescribeEnemyName(bar).Bold().AlignRight().Share(1);
  DescribeEnemyPortrait(bar, 64);
}

void BattleReplayMediator::DescribeButtons(Pane row) {
  const auto addLock = [](Pane button, Binding lock) {
    button.Image(std::move(lock), "sp_icon_lock").Size(34, 34).At(Edge::TopRight, {-6, -8});
  };
  row.Button(BIND(_autoviewBtn, "p_btn_view_auto"), "battle_view_auto", &Self::OnAutoView).Size(170, 0);
  row.Button(BIND(_manualViewBtn, "p_btn_view_manual"), "battle_view_manual", &Self::OnMannualView)
      .Size(170, 0)
      .Yellow();

  Pane speed =
      row.Stack(BIND(_speedBtn, "p_btn_speed")).On("sp_btn_blue").Size(110, 52).OnClick(&Self::OnSpeedClick);
  speed.Light().Bold().Centered();
  speed.Text(BIND(_battleSpeed1, "p_speed_x1"), "battle_speed_1");
  speed.Text(BIND(_battleSpeed15, "p_speed_x1.5"), "battle_speed_15");
  speed.Text(BIND(_battleSpeed2, "p_speed_x2"), "battle_speed_2");
  addLock(speed, BIND(_speedLock, "p_speed_locked"));

  addLock(row.Button(BIND(_closeBtn, "p_btn_end"), "battle_skip", &Self::OnCloseReplay).Size(140, 0).Red(),
          BIND(_endLock, "p_end_locked"));
}

void BattleReplayMediator::OnOpen() {
  // Cleared on every opening, or a replay once left early would suppress the result of a later one
  // shown by the same object.
  _pressClosed = false;
  OpenMorale();
  OpenSpeed();
  // The expedition's state is asked for only when the battle belongs to it; && stops before
  // CurrentInfo() otherwise.
  SetWatchTowerGoing(ModuleRefer::BattleModule().CityPVE &&
                     ModuleRefer::CityPVEModule().CurrentInfo().isWatchTowerGoing);
  SetVisible(_sideInfo, !ModuleRefer::NewbieModule().IsRunning());
  SetVisible(_autoviewBtn, true);
  SetVisible(_manualViewBtn, false);
  Listen().Event<BattleEndEvent>(&Self::OnBattleEnd);
  Listen().Event<AutoViewEvent>(&Self::OnAutoViewChanged);
  Listen().Event<LuaEvent>("Lua_WatchTowerIsGoing", &Self::OnWatchTowerGoing);
}

void BattleReplayMediator::OnClose() {
  // A tween still running would go on calling SetMorale on a window that has closed.
  _moraleTweener.Stop();
  _moraleEffect.Destroy();
}

void BattleReplayMediator::OpenMorale() {
  constexpr int32_t EffectConstant = 1002;
  // With its pivot on the left edge, the blue bar shrinks towards the left when scaled. The
  // marker's pivot is its centre, so it sits evenly across the border of the two colours.
  engine::RectOf(_blueMroale->Object())->SetPivot({0, 0.5f});
  engine::RectOf(*_moraleEffectPoint)->SetPivot(engine::Vector2(0.5f));
  // Both sides start even: the bar is scaled to 0.5 and the marker stands at 420 * 0.5 = 210.
  SetMorale(0.5f);
  const std::string effect = ModuleRefer::ClientConfigModule().GetStringValue(
      EffectConstant, PrefabPathConstant::VFX_SP_PROGRESS_BAR_B);
  _moraleEffect.Create(ActorResourceUtils::GetEffectPath(effect), PoolUsage::BATTLE,
                       &_moraleEffectPoint->Place(), false);
  Listen().Event<MoraleEvent>(&Self::OnMoraleChanged);
}

void BattleReplayMediator::OnMoraleChanged(const MoraleEvent& evt) {
  // The bar shows the viewing player's morale, so the role decides which value of the event
  // counts.
  const float morale = ModuleRefer::BattleModule().MeIsAttacker() ? evt.attackMorale : evt.defendMorale;
  _moraleTweener.Stop();
  // The tween starts from the scale now shown, not from the last target, so a change that arrives
  // halfway goes on without a jump. The clamp keeps the marker on the track: a morale of 1.2 ends
  // at 1, which is position 420.
  _moraleTweener = engine::TweenValue(this, _blueMroale->Place().LocalScale().x,
                                      std::clamp(morale, 0.0f, 1.0f), 0.5f, To<&Self::SetMorale>(this));
}

void BattleReplayMediator::SetMorale(float ratio) {
  _blueMroale->Place().SetLocalScale({ratio, 1, 1});
  engine::RectTransform& tip = *engine::RectOf(*_moraleEffectPoint);
  // Only x follows the morale; y is handed back as it was.
  tip.SetAnchoredPosition({MoraleBarWidth * ratio, tip.AnchoredPosition().y});
}

void BattleReplayMediator::OpenSpeed() {
  // Asked quietly, as a refusal should not pop up merely because the window opens.
  const bool isFree = ReplayLocks::CheckSpeedupCanUse(false);
  const float stored = engine::Preferences::GetFloat(PreferenceConstant::CITY_PVE_BATTLE_SPEED, 1);
  // While speeding up is locked, or nothing positive is stored, the replay runs at 1. The stored
  // choice is not overwritten here, so it applies again once the lock is gone.
  ModuleRefer::BattleModule().SetPlaySpeed(isFree && stored > 0 ? stored : 1);
  SetVisible(_speedLock, !isFree);
  // Called directly, because the subscription below comes too late for the SetPlaySpeed above.
  UpdateSpeed();
  Listen().Event<BattleSpeedEvent>(&Self::UpdateSpeed);
}

void BattleReplayMediator::OnSpeedClick() {
  if (!ReplayLocks::CheckSpeedupCanUse(true)) {
    return;
  }
  BattleModule& battle = ModuleRefer::BattleModule();
  // Steps to the next speed and wraps round: 1.5 has index 1 and leads to 2, while 2 has index 2
  // and leads to (2 + 1) % 3 = 0, which is speed 1. A speed that is not in the list is left as it
  // is.
  if (const float* speed = std::ranges::find(ReplaySpeeds, battle.PlaySpeed());
      speed != std::end(ReplaySpeeds)) {
    battle.SetPlaySpeed(ReplaySpeeds[(speed - ReplaySpeeds + 1) % std::ssize(ReplaySpeeds)]);
  }
  // Stores what BattleModule reports after the step, for OpenSpeed to read at the next opening.
  // The label is not touched here; it changes through BattleSpeedEvent.
  engine::Preferences::SetFloat(PreferenceConstant::CITY_PVE_BATTLE_SPEED, battle.PlaySpeed());
}

void BattleReplayMediator::UpdateSpeed() {
  const float speed = ModuleRefer::BattleModule().PlaySpeed();
  // A speed without a label leaves the last label standing instead of hiding all three.
  if (std::ranges::count(ReplaySpeeds, speed) > 0) {
    SetVisible(_battleSpeed1, speed == ReplaySpeeds[0]);
    SetVisible(_battleSpeed15, speed == ReplaySpeeds[1]);
    SetVisible(_battleSpeed2, speed == ReplaySpeeds[2]);
  }
}

void BattleReplayMediator::OnAutoViewChanged(const AutoViewEvent& evt) {
  SetVisible(_autoviewBtn, evt.autoOpen);
  SetVisible(_manualViewBtn, !evt.autoOpen);
  // The buttons change even when there is no main battle camera to be told.
  if (BattleSceneCamera* camera = BattleSceneCamera::Main()) {
    camera->EnableAutoView = evt.autoOpen;
  }
}

void BattleReplayMediator::SetWatchTowerGoing(bool isGoing) {
  _watchTowerGoing = isGoing;
  // The raw flag is enough here: outside the expedition CheckSkipCanUse is true anyway, and the
  // lock stays hidden.
  SetVisible(_endLock, !isGoing && !ReplayLocks::CheckSkipCanUse(false));
}

void BattleReplayMediator::OnWatchTowerGoing(const LuaEvent& evt) {
  // An event whose parameter yields no such object leaves the lock and the flag unchanged.
  if (const auto given = ObjectOf<LuaWatchTowerGoingParam>(evt.Parameter)) {
    SetWatchTowerGoing(given->isWatchTowerGoing);
  }
}

void BattleReplayMediator::OnCloseReplay() {
  // The watch tower is asked first, so that a player who may leave on its account never gets the
  // refusal's toast.
  if (WatchTowerGoing() || ReplayLocks::CheckSkipCanUse(true)) {
    // Must be set before leaving starts, since the battle can still end while the routine of
    // leaving runs.
    _pressClosed = true;
    BackToLastState();
  }
}

void BattleReplayMediator::OnBattleEnd(const BattleEndEvent& evt) {
  if (!_pressClosed) {
    // The values fill BattleEndParameter by position. Both counts have the same type, so a swap
    // would go unnoticed by the compiler.
    Open<BattleEndMediator>({evt.isAttackerWin, evt.attackerKilled, evt.defenderKilled});
    CloseSelf();
  }
}
