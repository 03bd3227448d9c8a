// Sets a replay up, runs it and takes it down.
#include "game/features/battle/scene/battle_scene.h"

#include <algorithm>

#include "data/config/troops.h"
#include "framework/core/game_facade.h"
#include "game/base/battle_events.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/battle/actors/battle_actor.h"
#include "game/features/battle/actors/heroes.h"
#include "game/features/battle/battle_module.h"
#include "game/features/battle/scene/battle_scene_camera.h"
#include "game/features/battle/scene/spawners.h"
#include "game/features/battle/scene/troop.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/shell/cloud_utils.h"

// Turns a battle log into a running fight. Deploy first starts the controller and writes classes,
// counts and beasts into the template's spawners; OnBegin later reads those spawners to create
// troops and heroes, so the two can't change places. A routine then lifts the clouds, plays
// opening skills and sets the ready flag. From there the controller drives the course: it is asked
// at each tick whether the fight is over, and the deaths it demands are shown by a troop where
// possible. Release undoes all this once, whoever calls it first.
REGISTER_COMPONENT(BattleScene);
REGISTER_COMPONENT(BattleSceneTest);

namespace {

constexpr float SecondsBehindClouds = 0.5f;
constexpr float SecondsOfOpeningSkills = 5;

// Null for a type outside the three cases, which CreateActor reports as a missing actor.
BaseActor* AddActor(engine::SceneObject& object, ActorType type) {
  switch (type) {
    case ActorType::commonSoldier:
      return &object.Add<BattleActor>();
    case ActorType::flyHero:
      return &object.Add<FlyingHero>();
    case ActorType::groundHero:
      return &object.Add<GroundHero>();
  }
  return nullptr;
}

}  // namespace

void BattleScene::InitBattle() {
  const BattleModule& module = ModuleRefer::BattleModule();
  Deploy(module.CurrentBattleData());
  SetTimeScale(module.PlaySpeed());
  ProcessTagPoint();
  _battleController->SoldierDieEvent.Add(To<&BattleScene::OnSoldierNeedKill>(this));
  GameFacade::Instance().AddTicker(this);
  _listeners.Event<BattleSpeedEvent>(&BattleScene::HandleBattleSpeed);
  _listeners.Event(EventConstant::BATTLE_SCENE_SOLDIER_FAIL, &BattleScene::OnSoldierCreateFail);
}

// Deploys here instead of in InitBattle, still ahead of the inherited OnBegin, which needs the
// spawners filled.
void BattleSceneTest::OnBegin() {
  BattleData battleData;
  battleData.Init(Json::Parse(AssetManager::Instance().LoadText("testbattle"))["data"]);
  Deploy(battleData);
  BattleScene::OnBegin();
}

void BattleScene::Deploy(const BattleData& battleData) {
  _battleController->Init(battleData);
  _battleController->OnBattleEnd.Add(To<&BattleScene::OnEnd>(this));
  ProcessSpawner(battleData);
}

void BattleScene::ProcessSpawner(const BattleData& battleData) {
  const BattleLog& log = battleData.battleLog;
  for (const bool isAttacker : {true, false}) {
    AssignTroops(log.start.Of(isAttacker), isAttacker);
    Deployment::FindSpawnerForBeast(Deployment::BeastsOf(battleData, isAttacker),
                                    Object().GetAllInChildren<HeroSpawner>(),
                                    _battleController->MeIsAttacker() == isAttacker);
  }
}

// Each spawner of this side takes the class that the army's slots hold for its priority. Its
// soldierCount goes in as the room it has and comes out as the number to show: room for 12 gives
// 12 with an army of 3000, but 5 with an army of 5. A second call would take the reduced number
// for the room.
void BattleScene::AssignTroops(const UnitCounts& army, bool isAttacker) {
  const Deployment::TroopConfig slots = Deployment::GetTroopConfig(army);
  for (TroopSpawner* spawner : Object().GetAllInChildren<TroopSpawner>()) {
    if (_battleController->IsAttackerCamp(spawner->camp) != isAttacker) {
      continue;
    }
    spawner->configID = slots.Get(spawner->priority);
    if (!spawner->configID.empty()) {
      const int64_t realCount = army.Get(spawner->configID);
      spawner->soldierCount = static_cast<int32_t>(std::min<int64_t>(spawner->soldierCount, realCount));
      // The controller gets both the true strength and the number shown, as one visible soldier
      // may stand for many.
      _battleController->AddSoldierCount(ConfigRefer::UnitTypeClassConfig().s2i(spawner->configID),
                                         isAttacker, realCount, spawner->soldierCount);
    }
  }
}

void BattleScene::ProcessTagPoint() {
  for (const TagPoint* point : Object().GetAllInChildren<TagPoint>(true)) {
    // If two points share camp and tag, the later one replaces the earlier.
    _allTagPoint[{point->camp, point->attackTag}] = &point->Place();
  }
}

engine::Transform* BattleScene::GetTagPoint(const std::string& tag, int32_t camp) const {
  const auto found = _allTagPoint.find({camp, tag});
  return found == _allTagPoint.end() ? nullptr : found->second.Get();
}

// Does nothing if the scene was released before its first frame. The grid must be centred and
// initialised before spawning, because troops and heroes are snapped to it.
void BattleScene::OnBegin() {
  if (_released) {
    return;
  }
  InitPool();
  grid.CenterOn(Place().Position());
  grid.Init();
  for (const TroopSpawner* spawner : Object().GetAllInChildren<TroopSpawner>()) {
    SpawnTroop(*spawner);
  }
  for (const HeroSpawner* spawner : Object().GetAllInChildren<HeroSpawner>()) {
    SpawnHero(*spawner);
  }
  StartRoutine(BattleStartCounter());
  NewbieModule::TraceExLog("BattleScene Started");
}

// Tells the pool under which path each projectile's prefab is found, so that it can be requested
// by its short name. Rows without a prefab are left out.
void BattleScene::InitPool() const {
  GameObjectPool& pool = GameObjectPoolManager::Instance().GetPool(PoolUsage::BATTLE);
  for (const ProjectileData& row : ProjectileTypeData::Instance().GetAllData()) {
    if (!row.prefab.empty()) {
      pool.AddRouteMapping(row.prefab, ActorResourceUtils::GetProjectilePath(row.prefab));
    }
  }
}

engine::SceneObject& BattleScene::CreateChild(std::string name) const {
  engine::SceneObject& object = engine::SceneObject::Create(std::move(name));
  object.Place().SetParent(&Place());
  return object;
}

// Skips spawners with an unknown class or with no soldiers to show. SpawnSoldiers comes last,
// after the troop has its place, row, formation and scene.
void BattleScene::SpawnTroop(const TroopSpawner& spawner) {
  const ActorData* row = ActorTypeData::Instance().GetActorData(spawner.configID);
  if (row == nullptr || spawner.soldierCount <= 0) {
    return;
  }
  Troop& troop = CreateChild(row->name + std::to_string(spawner.camp)).Add<Troop>();
  allTroops.push_back(&troop);
  troop.Place().SetPosition(grid.Snap(spawner.Place().Position()));
  troop.Place().SetRotation(spawner.Place().Rotation());
  troop.Init(*row, spawner.soldierCount, spawner.camp);
  troop.Column = spawner.column;
  troop.SoldierDistance = spawner.soldierDistance;
  troop.InScene = this;
  troop.SpawnSoldiers();
}

void BattleScene::SpawnHero(const HeroSpawner& spawner) {
  // A spawner without a beast is normal, so it is passed over before CreateActor can warn about
  // it.
  if (BaseActor* hero = spawner.configID.empty() ? nullptr : CreateActor(spawner.configID, nullptr)) {
    allBeast.push_back(hero);
    hero->SetRotation(spawner.Place().Rotation());
    hero->SetPosition(grid.Snap(spawner.Place().Position()));
    hero->baseAI().SetCamp(spawner.camp);
  }
}

// Ignores the offered object and makes a new child for each actor. The running number keeps names
// apart: two actors of a row named "A" could become "A0" and "A1".
BaseActor* BattleScene::CreateActor(const std::string& configID, engine::SceneObject*) {
  const ActorData* row = ActorTypeData::Instance().GetActorData(configID);
  BaseActor* actor =
      row ? AddActor(CreateChild(row->name + std::to_string(IdStart++)), row->actorType) : nullptr;
  if (actor == nullptr) {
    NLogger::WarnChannel(LogChannel, "there is no actor for {0}", configID);
    return nullptr;
  }
  actor->Data = row;
  actor->InScene = this;
  return actor;
}

// The camera's animator is stopped at once, so that the opening doesn't run unseen behind the
// clouds. If the fight turns out to be over when they are gone, the routine ends without setting
// ready or playing the opening.
engine::Routine BattleScene::BattleStartCounter() {
  const Ref<BattleSceneCamera> camera = Object().GetInChildren<BattleSceneCamera>(true);
  if (camera) {
    camera->InitBaseScene(this);
    camera->StopPlay();
  }
  co_await engine::Seconds(SecondsBehindClouds);

  CloudUtils::Uncover([] {});
  co_await CloudUtils::WaitUntilGone();
  if (_battleController->CheckEnd()) {
    co_return;
  }
  if (PlayOpeningSkills()) {
    co_await engine::Seconds(SecondsOfOpeningSkills);
  }
  ready = true;
  if (camera) {
    camera->PlayStartAnimation();
  }
}

bool BattleScene::PlayOpeningSkills() {
  bool hasAny = false;
  for (const Ref<BaseActor>& hero : allBeast) {
    hero->baseAI().OnBattleEvent(BattleEvent::preSkill, {});
    // The |= doesn't cut the loop short: every beast gets its preSkill event, even after one with
    // a skill has been found.
    hasAny |= hero->HasBeforehandSkill();
  }
  return hasAny;
}

void BattleScene::Tick(float) {
  grid.ClearDirtyLock();
  _battleController->CheckEnd();
}

// Carries out one death. any_of stops at the first troop of that side and class that accepts the
// kill, so no second soldier falls. If no troop accepts it, the controller books the loss itself
// and the numbers still follow the log.
void BattleScene::OnSoldierNeedKill(int32_t soldierId, bool isAttacker, bool isSoldierKill) {
  const bool isShown = std::ranges::any_of(allTroops, [=](const Ref<Troop>& troop) {
    return troop->IsAttacker() == isAttacker && troop->SoldierID() == soldierId &&
           troop->GodKillRandomMember(isSoldierKill);
  });
  if (!isShown) {
    _battleController->AttackSoldier(soldierId, isAttacker, isSoldierKill);
  }
}

void BattleScene::HandleBattleSpeed(const BattleSpeedEvent& evt) {
  SetTimeScale(evt.speed);
}

// Scene and controller each hold the scale, and have to change together or actors and log would
// drift apart.
void BattleScene::SetTimeScale(float scale) {
  _timeScale = scale;
  _battleController->SetTimeScale(scale);
}

void BattleScene::OnSoldierCreateFail() {
  _battleController->OnEnd();
  NLogger::Error("soldier created fail,battle end");
}

// Reached both from the owning scene and from OnDestroy, so the flag lets just the first call
// through. Tickers, listeners and routines stop before the actors go, as they would otherwise
// touch released ones.
void BattleScene::Release() {
  if (std::exchange(_released, true)) {
    return;
  }
  GameFacade::Instance().RemoveTicker(this);
  _listeners.End();
  StopAllRoutines();
  _helper.CancelAllCreate();
  // The list is emptied before its troops are released, so GetAllTroops shows none of them during
  // the teardown.
  for (Ref<Troop>& troop : std::exchange(allTroops, {})) {
    ReleaseComponents(troop);
  }
  for (Ref<BaseActor>& hero : std::exchange(allBeast, {})) {
    ReleaseComponents(hero);
  }
  _battleController->OnBattleEnd.Remove(To<&BattleScene::OnEnd>(this));
  _battleController->SoldierDieEvent.Remove(To<&BattleScene::OnSoldierNeedKill>(this));
  _battleController->Release();
}
