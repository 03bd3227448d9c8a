/*
 * Carries one march through its phases, frame by frame. Tick hands the row's state, the kept type,
 * the pushed result and the fight's clock to NextPhase, and on a change runs Exit, switches and
 * runs Enter. Exit takes down what the old phase showed, and Enter builds what the new one needs.
 * The constructor enters Unknown, which shows nothing, so the first real move comes with the first
 * Tick.
 */
#include "game/features/march/map/march.h"

#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/march/map/march_system.h"
#include "game/features/march/map/monster_anim_event.h"
#include "game/features/player/player_module.h"

// ChooseFight reads the row through the half-built march, so _row has to stay declared ahead of
// _fight.
March::March(MarchRow row, ::MarchSystem& system)
    : _row(std::move(row)),
      _system(system),
      _fight(ChooseFight(*this)),
      _type(_row->type),
      _playerUid(ModuleRefer::PlayerModule().Uid()) {
  Enter();
}

void March::Tick(float delta) {
  const MarchPhase next =
      NextPhase(_phase, {.state = _row->state,
                         .type = _type,
                         .result = _result,
                         .isShowTimeOver = _timeFighting >= FightSeconds,
                         .isRallyAttackDrawn = _system.GetRallyAttackMarch(_row->rally_id) != nullptr});
  if (next != _phase) {
    // Exit must run while _phase still holds the old value, because Release ends the fight only if
    // IsFighting is true.
    Exit();
    _phase = next;
    Enter();
  } else if (IsFighting()) {
    // The clock is never reset: Fighting is entered only from Marching, and no phase leads back to
    // that.
    _timeFighting += delta;
  } else if (_phase == MarchPhase::Marching || _phase == MarchPhase::GoHome) {
    Walk();
  }
}

bool March::HasNewHome() const {
  return _phase == MarchPhase::GoHome &&
         MarchLocalCache::Calculate(*_row).endPosition != _view.Returning().endPosition;
}

void March::Release() {
  if (IsFighting()) {
    EndFight();
  }
  _view.Release();
}

void March::Enter() {
  NLogger::TraceChannel("March", "[{0}]Enter", NameOf(_phase));
  switch (_phase) {
    case MarchPhase::Marching:
      // Taken afresh on setting out, since NextPhase judges by this copy whether the march is an
      // attack, even if the row's type changes later.
      _type = _row->type;
      _view.SaveMarching();
      break;
    case MarchPhase::GoHome:
      if (_row->type == MarchDatabaseCell::EnumType::scout && _row->uid == _playerUid) {
        SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_KINGDOM_SCOUT_RETURN);
      }
      _view.SaveReturning();
      break;
    case MarchPhase::Fighting:
      return BeginFight();
    case MarchPhase::Done:
      return _system.MarkDelete(*this);
    default:
      return;
  }
  // Only Marching and GoHome get here; the other cases have returned.
  _view.CreateMarchPath();
  _view.CreateFormation();
  _view.Update();  // or the formation would stand at the map's origin for a frame
}

void March::Exit() {
  NLogger::TraceChannel("March", "[{0}]Exit", NameOf(_phase));
  Release();
}

void March::Walk() {
  constexpr uint32_t FramesBetweenLooks = 8;  // at what may have come into view
  // True on the 8th, 16th and 24th frame and so on. In between, the view is updated only while the
  // formation has figures to move.
  const bool isLookDue = ++_framesWalked % FramesBetweenLooks == 0;
  const MarchFormation* formation = _view.Formation();
  if (isLookDue || (formation && formation->HasFigures())) {
    _view.Update();
  }
  if (isLookDue) {
    _view.ShowPathInSight();
  }
  if (IsOverdueStranger()) {
    // Only the view goes. The phase stays, so a later change in the row is still followed.
    _view.Release();
  }
}

/// Such a march may end without this client hearing of it. One that may still fight stays to be seen.
bool March::IsOverdueStranger() const {
  using enum MarchDatabaseCell::EnumType;
  const auto type = _row->type;
  const bool endsUnheard = _phase == MarchPhase::GoHome || type == scout || type == rally || type == trade ||
                           type == reinforce || type == build || type == alliance_trade;
  return endsUnheard && _row->uid != _playerUid && _row->end_time < ServerTime::Now();
}

void March::BeginFight() {
  // Checked once, at the start: a fight that comes into sight later stays without this sound.
  if (_view.IsFightInSight()) {
    _attackSound = SoundManager::Instance().Create(PrefabPathConstant::SFX_MARCH_ATTACKING, nullptr);
  }
  if (_fight) {
    _fight->Start();
  }
  _view.CreateFormation();
  _view.SetPosition(_view.GetAttackPos());
}

void March::EndFight() {
  // The exchange empties the handle first, so a second Release during the same fight finds no
  // sound to destroy.
  if (const auto sound = std::exchange(_attackSound, {})) {
    SoundManager::Instance().Destroy(sound.Get());
  }
  if (_fight) {
    _fight->Finish();
  }
}

void March::AddAttacker() {
  for (MonsterAnimEvent* monster : _view.GetMonsterAnimEvents()) {
    monster->AddAttacker(_row->march_id);
  }
}

void March::RemoveAttacker() {
  for (MonsterAnimEvent* monster : _view.GetMonsterAnimEvents()) {
    monster->RemoveAttacker(_row->march_id);
  }
}

void March::Kill() {
  for (MonsterAnimEvent* monster : _view.GetMonsterAnimEvents()) {
    monster->Kill();
  }
}

void March::LookAt() {
  for (MonsterAnimEvent* monster : _view.GetMonsterAnimEvents()) {
    // Negated because the direction points along the way out: for a march heading (1, 0, 0) the
    // monsters face (-1, 0, 0).
    monster->LookAt(-_view.Marching().Direction());
  }
}
