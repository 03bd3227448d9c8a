// Gathers, places and runs both sides of a fight, and reports its end.
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"

#include <cmath>

#include "engine/animation/tween.h"
#include "engine/time.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/sound_manager.h"
#include "framework/service/send_request.h"
#include "game/base/dungeon_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/dungeon_run/actions/dungeon_action_loader.h"
#include "game/features/dungeon_run/hud/round_player_hud.h"
#include "game/features/dungeon_run/skills/dungeon_projectile.h"
#include "game/features/dungeon_run/squad/dungeon_actor_ai.h"
#include "game/features/dungeon_run/squad/dungeon_battle_utils.h"
#include "game/features/dungeon_run/squad/dungeon_locomotion_system.h"
#include "game/features/dungeon_run/squad/sequence_validator.h"
#include "util/format/player_prefs_ex.h"
#include "util/scene/delayed_actions.h"

namespace {

// Runs the fight in a room from gathering both sides to reporting the result. Initialize starts
// the routine DoInit, which waits for requests and models, fills the two lists and calls
// StartBattle; after that OnTick removes the dead, checks for the end and ticks the fighters. The
// status steers all this: End lets a fight begin, only Start lets it tick, and PreEnd holds
// everything still once it is over. The monsters' list is shared with the room, so what is added
// or erased here changes it there too.
constexpr std::array<float, 5> OFFSETS = {0, -5, 5, -8, 8};
constexpr double LongestWaitForModels = 15;  // seconds

/// Each of a side, also when a blow changes the list meanwhile.
template <class Visit>
void ForEachActor(const std::shared_ptr<DungeonActorList>& side, Visit visit) {
  // The size is read again in each round and the pointer is copied, because a visit can append a
  // summoned monster and so move the list's storage while the actor is still in use.
  for (size_t i = 0; i < side->size(); ++i) {
    const DungeonActorPtr actor = (*side)[i];
    visit(*actor);
  }
}

}  // namespace

DungeonBattleController::DungeonBattleController()
    : _dragons(std::make_shared<DungeonActorList>()), _monsters(std::make_shared<DungeonActorList>()) {}

DungeonBattleController::~DungeonBattleController() = default;

std::shared_ptr<BeastDungeonDatabaseCell> DungeonBattleController::CurrentRun() const {
  return DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(ModuleRefer::BeastDungeonModule().IsSecret());
}

void DungeonBattleController::Initialize(std::shared_ptr<DungeonGrid> grid, int32_t roomFrom,
                                         int32_t roomTo) {
  // The status is still End during the preparation, so the routine has to be asked as well. A
  // fight in PreEnd also counts, which keeps a new one out while a result is on its way.
  if (IsInBattle() || engine::IsRoutineRunning(_preparation) || !_battleground) {
    return;
  }
  _grid = std::move(grid);
  _roomFrom = roomFrom;
  _roomTo = roomTo;
  _battleResut = 0;
  BattleTime = 0;
  BattleReady = false;
  _battleground->ShowFight(roomTo);
  _preparation = CoroutineManager::Start(DoInit());
}

engine::Routine DungeonBattleController::DoInit() {
  // A fight ends with the hit points that it counts itself: a potion that is still being drunk would be lost.
  const auto isAnswered = std::make_shared<bool>(false);
  // The flag is shared with the callback because Release can stop this routine before the answer
  // comes; a reference to a local variable would then point nowhere.
  ServiceManager::Instance().SendWhenFree(Lockable::Screen().All(), [isAnswered] { *isAnswered = true; });
  while (!*isAnswered) {
    co_await engine::NextFrame();
  }
  const double limit = engine::Time::Now() + LongestWaitForModels;
  // TakeMonsters stands first so that it runs in every frame and the list stays up to date while
  // the squad is still incomplete. When the time is up, the fight goes on with those that have
  // come.
  while (!(TakeMonsters() && IsSquadHere()) && engine::Time::Now() < limit) {
    co_await engine::NextFrame();
  }
  GatherSquad();
  const auto* room = _grid->GetRoom(_roomTo);
  const bool hasMonsters = room != nullptr && room->GetElement(DungeonElementType::Monster) != nullptr;
  // No monsters is an error only if the room should have some. Otherwise the fight begins, and the
  // first tick finds it won, since an empty side counts as beaten.
  if (_dragons->empty() || (_monsters->empty() && hasMonsters)) {
    NLogger::Error("the fight in room {0} has only one side", _roomTo);
    ClearActors();
    _battleground->LeaveFight();
    _grid->UpdateRoom(_roomTo);  // its monsters come again
    co_return;
  }
  ForEachActor(_monsters, [](BaseDungeonActor& monster) { monster.Initialize(); });
  DungeonProjectileSystem::Instance().Initialize();
  SoundManager::Instance().Create(PrefabPathConstant::SFX_DUNGEON_COMBAT_START, nullptr);
  StartBattle();
}

/// A squad that comes back into a fight gets its models one after the other.
bool DungeonBattleController::IsSquadHere() const {
  const auto run = CurrentRun();
  return run && std::ranges::all_of(run->Attackers(), [this](const DungeonActorData& beast) {
           return _battleground->FindAvatar(beast.i_beast) != nullptr;
         });
}

void DungeonBattleController::GatherSquad() {
  const auto run = CurrentRun();
  if (!run) {
    return;
  }
  // The fight works on its own copy of the squad's hit points, one pool for all beasts, and
  // ProcessBattleEnd sends what is left.
  Hp = run->hp;
  MaxHp = run->max_hp;
  for (const DungeonActorData& attacker : run->Attackers()) {
    if (DungeonAvatar* avatar = _battleground->FindAvatar(attacker.i_beast)) {
      const auto actor = std::make_shared<DragonActor>(*avatar, attacker);
      actor->Initialize();
      _dragons->push_back(actor);
    } else {
      NLogger::Error("the beast {0} has no model in the dungeon", attacker.i_beast);
    }
  }
}

bool DungeonBattleController::TakeMonsters() {
  const auto monsters = _battleground->GetMonstersByRoom(_roomTo);
  if (!monsters) {
    return false;
  }
  _monsters = monsters;
  // The list is complete when it has at least as many entries as the room has living monsters.
  // With three monsters, one of them at 0 hit points, two entries are enough. A room without a
  // monster element needs none.
  const auto* room = _grid->GetRoom(_roomTo);
  const auto element = room ? room->GetElement<DungeonElementMonster>() : nullptr;
  const auto isAlive = [](const auto& entry) { return entry.second->actorData->hp > 0; };
  return !element || std::ranges::count_if(element->monsters, isAlive) <= std::ssize(*monsters);
}

void DungeonBattleController::StartBattle() {
  // Starting only from End keeps a second call from placing the fighters again. The squad must not
  // be empty, because GetEnterCoordinate reads its first beast.
  if (_battleStatus == BattleStatus::End && !_dragons->empty()) {
    _battleStatus = BattleStatus::Start;
    ProcessBattleBegin();
  }
}

void DungeonBattleController::ProcessBattleBegin() {
  const SpawnCoords places = GetSpawnCoords();
  Spawn(*_dragons, places.attackers, 3);
  Spawn(*_monsters, places.defenders, 2.5f);
  RaiseEvent(EventConstant::BEAST_DUNGEON_BATTLE_START);
  // The player's choices are heard from here until ProcessBattleEnd or Release ends the listeners.
  _choices.Event<DungeonBattleActorChooseEvent>(&DungeonBattleController::OnActorClick);
  _choices.Event<DungeonBattleSkillChooseEvent>(&DungeonBattleController::OnSkillChoose);
  if (DungeonBattleUtils::UseGodKill) {
    CmdKillAll();
  }
  SequenceValidator::Instance().Reset();
}

WorldCoordinate DungeonBattleController::GetEnterCoordinate(WorldCoordinate centre) const {
  // The beast nearest to the centre tells from which side the squad comes. Distances are squared,
  // so a beast 100 cells away has 10000, which is over the starting limit of 9999; if all are that
  // far, the first beast's cell is used.
  WorldCoordinate nearest = _dragons->front()->LocomotionSystem()->GetLocation();
  int32_t least = 9999;
  for (const DungeonActorPtr& beast : *_dragons) {
    const WorldCoordinate cell = beast->LocomotionSystem()->GetLocation();
    if (const int32_t distance = WorldCoordinate::DistanceSquared(cell, centre); distance < least) {
      least = distance;
      nearest = cell;
    }
  }
  return nearest;
}

DungeonBattleController::SpawnCoords DungeonBattleController::GetSpawnCoords() const {
  const WorldCoordinate centre = _grid->GetRoomCenter(_grid->RoomIndex2Coord(_roomTo));
  WorldCoordinate way = centre - GetEnterCoordinate(centre);
  // This happens when the nearest beast stands on the centre itself. Without a direction the share
  // below would be a division by zero.
  if (way == WorldCoordinate()) {
    way = {0, 1};  // as if the squad had come from below
  }
  const float third = static_cast<float>(_grid->GridRoomSize()) / 3;
  // Both sides stand on the line of the squad's way, a third of the room less 0.6 from the centre.
  // In a room of 30 cells with a way of (0, 20) the share is 9.4 / 20 = 0.47; around a centre at Y
  // 50 the attackers get 40.6, cut to 40, and the defenders 59.4, cut to 59.
  const double share = (third - 0.6) / std::sqrt(WorldCoordinate::DistanceSquared(way, {}));
  const auto beside = [&](double side) {
    return WorldCoordinate(static_cast<int32_t>(centre.X + way.X * side),
                           static_cast<int32_t>(centre.Y + way.Y * side));
  };
  return {.attackers = beside(-share), .defenders = beside(share)};
}

void DungeonBattleController::Spawn(const DungeonActorList& side, WorldCoordinate place, float width) const {
  const engine::Vector3 centre = _grid->GetRoomPosition(_roomTo);
  const engine::Vector3 front = _grid->GetCellCenter(place);
  const engine::Vector3 forward = engine::Normalized(centre - front);
  const engine::Vector3 lateral = engine::Normalized(glm::cross(forward, engine::up));
  for (size_t i = 0; i < side.size(); ++i) {
    // The first fighter stands in front, the others take turns on either side and further back.
    // With a width of 3 the second one, at -5, stands 10 behind and 15 to the side. A sixth
    // fighter gets the same wanted place as the first.
    const float offset = OFFSETS[i % OFFSETS.size()];
    const engine::Vector3 wanted = front - forward * (std::abs(offset) * 2) + lateral * (offset * width);
    side[i]->OnBattleStart(GetMovableCoord(*_grid, wanted, centre));
  }
}

engine::Vector3 DungeonBattleController::GetMovableCoord(const DungeonGrid& grid, engine::Vector3 start,
                                                         engine::Vector3 end) {
  const engine::Vector3 way = end - start;
  const float step = grid.GridCellSize() * 0.5f;
  // Steps of half a cell keep the search from jumping over a cell on a straight way. With cells of
  // 4 and a way of 10 it looks at 0, 2, 4, 6 and 8. A way no longer than 1 gets no steps, which
  // also avoids normalizing a zero vector, and then `end` is returned without being checked or
  // centred on a cell.
  const int steps = engine::SqrLength(way) <= 1 ? 0 : static_cast<int>(glm::length(way) / step);
  for (int i = 0; i < steps; ++i) {
    const DungeonCell& cell = grid.GetCell(start + engine::Normalized(way) * (static_cast<float>(i) * step));
    const DungeonCellType type = cell.CellType();
    if (type == DungeonCellType::Door || type == DungeonCellType::Walkable || type == DungeonCellType::Gear ||
        (type == DungeonCellType::TreasureDoor && !cell.Enabled())) {
      return grid.GetCellCenter(cell.WorldCoordinate());
    }
  }
  return end;
}

void DungeonBattleController::OnTick(float delta) {
  if (_battleStatus != BattleStatus::Start) {
    return;
  }
  // BattleReady is set before the fighters tick, so those waiting at their places can see it in
  // the same frame.
  if (!BattleReady && CheckActorsReady()) {
    BattleReady = true;
    RaiseEvent(EventConstant::BEAST_DUNGEON_BATTLE_READY);
  }
  RemoveDead(*_dragons);
  RemoveDead(*_monsters);
  if (CheckBattleEnd()) {
    return ProcessBattleEnd();
  }
  BattleTime += delta;
  // The time scale applies to the fighters alone; BattleTime and the projectiles advance by the
  // plain delta.
  const auto tick = [scaled = delta * _timeScale](BaseDungeonActor& actor) { actor.OnTick(scaled); };
  ForEachActor(_dragons, tick);
  ForEachActor(_monsters, [&tick](BaseDungeonActor& monster) {
    // Summoned monsters are left out, because AddSummonUnit initializes them itself one frame
    // after they join.
    if (!monster.Inited && !monster.IsSummon) {
      monster.Initialize();  // its model has come late
    }
    tick(monster);
  });
  DungeonProjectileSystem::Instance().OnTick(delta);
}

bool DungeonBattleController::CheckActorsReady() const {
  const auto isReady = [](const DungeonActorPtr& actor) { return actor->IsReady; };
  return std::ranges::all_of(*_dragons, isReady) && std::ranges::all_of(*_monsters, isReady);
}

void DungeonBattleController::RemoveDead(DungeonActorList& side) {
  // The predicate is called exactly once for each fighter, so it can also do the dismissal.
  std::erase_if(side, [](const DungeonActorPtr& actor) {
    if (actor->NeedRemove) {
      Dismiss(*actor);
    }
    return actor->NeedRemove;
  });
}

/// The models of the others belong to the scene.
void DungeonBattleController::Dismiss(BaseDungeonActor& actor) {
  actor.Release();
  if (actor.IsSummon && actor.Avatar()) {
    GameObjectCreateHelper::DestoryGameObject(&actor.Avatar()->Object());
  }
}

bool DungeonBattleController::IsAttackersWin() const {
  // RemoveDead has usually emptied the list by the time the fight is won, and an empty list counts
  // as a victory. A monster that is still being shown dead holds it up until NeedRemove is set.
  return std::ranges::all_of(
      *_monsters, [](const DungeonActorPtr& monster) { return !monster->IsAlive() && monster->NeedRemove; });
}

bool DungeonBattleController::CheckBattleEnd() {
  // Victory goes first: if the last monster is gone and the squad's hit points are at 0 in the
  // same tick, the result is 1.
  const bool hasWon = IsAttackersWin();
  _battleResut = hasWon ? 1 : 0;
  return hasWon || IsDefendersWin();
}

void DungeonBattleController::EndBattle() {
  // The result is the one that the last check left behind, so a fight that is still undecided is
  // reported with 0, as lost.
  if (IsInBattle()) {
    ProcessBattleEnd();
  }
}

void DungeonBattleController::BreakOff() {
  if (IsInBattle() || IsPreparing()) {
    // Release puts the status back to End, which would let Initialize begin the next fight, so
    // PreEnd can only be set after it.
    Release();
    _battleStatus = BattleStatus::PreEnd;  // until the squad has left, nobody moves any more
  }
}

void DungeonBattleController::ProcessBattleEnd() {
  // Set before the report goes out, so that it cannot overwrite the End that an answer brings,
  // however soon that comes.
  _battleStatus = BattleStatus::PreEnd;
  SoundManager::Instance().PlayUI(_battleResut == 1 ? PrefabPathConstant::SFX_BATTLE_VICTORY
                                                    : PrefabPathConstant::SFX_BATTLE_DEFEAT);
  _battleground->LeaveFight();
  ClearActors();
  RecallSquad();
  DungeonProjectileSystem::Instance().Release();
  _battleground->ReportEnd(_roomTo,
                           Json::Object({{"is_win", _battleResut},
                                         {"hp", Hp},
                                         {"validator", SequenceValidator::Instance().GetSequencesJToken()}}));
  RaiseEvent(EventConstant::BEAST_DUNGEON_BATTLE_END);
  _choices.End();
}

void DungeonBattleController::ClearActors() {
  // Models of summoned monsters that are still loading are cancelled first, or they could join
  // after the lists have been emptied.
  _helper.CancelAllCreate();
  for (auto* side : {&_dragons, &_monsters}) {
    // A new list takes the member's place before anyone is dismissed, so whatever a release sets
    // off finds this side already empty.
    const auto leaving = std::exchange(*side, std::make_shared<DungeonActorList>());
    ForEachActor(leaving, [](BaseDungeonActor& actor) {
      if (actor.Avatar()) {
        actor.Avatar()->MarkSelect(false);
      }
      Dismiss(actor);
    });
    leaving->clear();  // the room's own list, too
  }
}

/// The beasts walk on together, also those that fell while the squad had hit points left.
void DungeonBattleController::RecallSquad() const {
  const auto run = Hp > 0 ? CurrentRun() : nullptr;
  for (const DungeonActorData& beast : run ? run->Attackers() : std::vector<DungeonActorData>()) {
    if (DungeonAvatar* avatar = _battleground->FindAvatar(beast.i_beast)) {
      // The death state has hidden the models of fallen beasts, so they are shown again before the
      // idle action.
      avatar->Object().SetActive(true);
      avatar->SetSkill(DungeonActionLoader::Instance().GetIdle(), false, nullptr);
    }
  }
}

void DungeonBattleController::OnBattleEndCallback() {
  const auto& module = ModuleRefer::BeastDungeonModule();
  const DungeonState state = module.GetDungeonState(module.IsSecret());
  // With the dungeon at Victory or Defeat the status stays at PreEnd, and Initialize refuses
  // further fights until something like Release sets it to End.
  if (state != DungeonState::Victory && state != DungeonState::Defeat) {
    _battleStatus = BattleStatus::End;
  }
}

void DungeonBattleController::OnBattleEndFailed() {
  // Back at End, the same room can be fought again.
  _battleStatus = BattleStatus::End;
  if (_grid) {
    _grid->UpdateRoom(_roomTo);  // its monsters are there again
  }
}

void DungeonBattleController::PauseBattle() {
  // A fight that has ended or is waiting for its answer cannot be paused, so ResumeBattle cannot
  // bring it back to life either.
  if (_battleStatus == BattleStatus::Start) {
    _battleStatus = BattleStatus::Pause;
  }
}

void DungeonBattleController::ResumeBattle() {
  if (_battleStatus == BattleStatus::Pause) {
    _battleStatus = BattleStatus::Start;
  }
}

void DungeonBattleController::Release() {
  // The preparation is stopped before the lists are cleared; otherwise DoInit could go on to fill
  // them again and start the fight.
  engine::StopRoutine(std::exchange(_preparation, 0));
  ClearActors();
  DungeonProjectileSystem::Instance().Release();
  _battleStatus = BattleStatus::End;
  _battleResut = 0;
  BattleTime = 0;
  BattleReady = false;
  _choices.End();
}

void DungeonBattleController::OnActorClick(const DungeonBattleActorChooseEvent& event) {
  const auto chosen = std::ranges::find(*_monsters, event.actorId, [](const DungeonActorPtr& monster) {
    return monster->DataSystem().GetActorID();
  });
  // A monster that has been removed since the click is not found, and the squad keeps its targets.
  if (chosen != _monsters->end()) {
    ForceSetTarget(*chosen);
  }
}

void DungeonBattleController::ForceSetTarget(const DungeonActorPtr& actor) {
  // Going through all the monsters also takes the arrow and the mark off the former target.
  for (const DungeonActorPtr& monster : *_monsters) {
    if (monster->PlayerHud() && monster->Avatar()) {
      monster->PlayerHud()->SetArrow(monster == actor);
      monster->Avatar()->MarkSelect(monster == actor);
    }
  }
  for (const DungeonActorPtr& beast : *_dragons) {
    beast->AI()->ForceSetTarget(actor);
  }
}

void DungeonBattleController::OnSkillChoose(const DungeonBattleSkillChooseEvent& event) {
  for (const DungeonActorPtr& beast : *_dragons) {
    if (beast->DataSystem().GetActorID() == event.actorId) {
      beast->AI()->ForceChooseSkill(event.skillId);
    }
  }
}

void DungeonBattleController::CmdKillAll() {
  ForEachActor(_monsters, [](BaseDungeonActor& monster) { monster.OnDie(true); });
}

void DungeonBattleController::Summon(const std::string& model, engine::Vector3 place, DungeonActorData data,
                                     float lifetime) {
  // The callback may run after Summon has returned, so it holds its own copies of place, data and
  // lifetime. Without a model nobody joins.
  const auto join = [this, place, data = std::move(data), lifetime](engine::SceneObject* go) {
    if (go == nullptr) {
      return;
    }
    auto& avatar = go->GetOrAdd<DungeonAvatar>();
    avatar.SetPosition(place);
    avatar.SetRotation(engine::noRotation);
    avatar.SetLocalScale(engine::Vector3(0.1f));
    engine::TweenScale(avatar.Place(), engine::Vector3(1), 1);
    const auto actor = std::make_shared<MonsterActor>(avatar, data);
    actor->LeftTime = lifetime;
    // This has to be set before the monster joins: OnTick would otherwise initialize it too early,
    // and Dismiss would leave its model in the scene.
    actor->IsSummon = true;
    AddSummonUnit(actor);
  };
  _helper.CreateGameObject(model, _battleground->GetRoot(), join);
}

void DungeonBattleController::AddSummonUnit(DungeonActorPtr actor) {
  _monsters->push_back(actor);
  // The weak pointers keep neither the monster nor its side alive for this call. If ClearActors
  // has run in between, the list is gone or empty and the monster is not initialized.
  Utils::ExecuteNextFrame([weak = std::weak_ptr(actor), side = std::weak_ptr(_monsters)] {
    const DungeonActorPtr summoned = weak.lock();
    const auto list = side.lock();
    if (summoned && list && std::ranges::find(*list, summoned) != list->end()) {
      summoned->Initialize();  // the fight is still the same
    }
  });
}

bool DungeonBattleController::AutoFight() const {
  // The player's stored choice stays as it is while automatic fighting is not allowed, and counts
  // again as soon as it is.
  return DungeonBattleUtils::CanAutoFight() &&
         PlayerPrefsEx::GetIntByUid(DungeonBattleConstant::AutoFightKey) > 0;
}

void DungeonBattleController::SetAutoFight(bool isOn) {
  PlayerPrefsEx::SetIntByUid(DungeonBattleConstant::AutoFightKey, isOn ? 1 : 0);
}
