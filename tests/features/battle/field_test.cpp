// The rules of the field: deployment, the grid, formations, searches, skills, projectiles and the camera.
#include "data/config/beast.h"
#include "data/config/city_pve.h"
#include "engine/assets/object_template.h"
#include "game/features/battle/actors/battle_actor.h"
#include "game/features/battle/ai/hero_states.h"
#include "game/features/battle/ai/troop_ai.h"
#include "game/features/battle/battle_module.h"
#include "game/features/battle/city_pve_data.h"
#include "game/features/battle/effects/actor_projectile.h"
#include "game/features/battle/effects/effect_loader.h"
#include "game/features/battle/scene/battle_ex_scene.h"
#include "game/features/battle/scene/battle_scene.h"
#include "game/features/battle/scene/battle_scene_camera.h"
#include "game/features/battle/scene/spawners.h"
#include "game/features/battle/windows/sample_replay.h"
#include "game/features/expedition/city_pve_module.h"
#include "support/story.h"

namespace {

using engine::Vector3;

// With cells 5 units wide, the first two cases give the reach: 3 cells are 15 units, so a target
// at 15 needs no step and one at 50 is met at 35. With 8 cells, or 40 units, the longer axis
// decides. At (-100, 25) the beast lines up on z and stops 40 short in x. At (24, 100) it keeps
// its x of 0 and stops at z 68, since 24 across and 32 ahead make exactly 40. Its own height of 20
// stays, whatever the target's height is.
TEST(BeastApproach, ShortRangesGoStraightAndLongOnesKeepToTheAxes) {
  const auto place = [](Vector3 target, int32_t cells) {
    return BaseHeroAICombat::GetAttackMovePos({0, 20, 0}, target, cells);
  };
  EXPECT_EQ(place({0, 0, 15}, 3), Vector3(0, 20, 0));
  EXPECT_EQ(place({0, 0, 50}, 3), Vector3(0, 20, 35));
  EXPECT_EQ(place({-100, 0, 25}, 8), Vector3(-60, 20, 25));
  EXPECT_EQ(place({24, 0, 100}, 8), Vector3(0, 20, 68));
}

TEST(BattleGrid, CellsAreCountedFromTheCornerAndEndAtTheEdge) {
  GridSystem grid;
  // The centre at (1000, 2000) puts the corner at (625, 1625), 375 units back on both axes. So 626
  // falls in column 0, and 1631, 6 units in, falls in row 1, whose middle is at 1632.5.
  grid.CenterOn({1000, 0, 2000});
  EXPECT_EQ(grid.GetCoordinate({626, 0, 1631}), (AICoordinate{0, 1}));
  EXPECT_EQ(grid.GetGridCenterPos({0, 1}), engine::Vector2(627.5f, 1632.5f));
  // Positions off the grid are clamped to it: 1525 would be column 180 and becomes 150. The huge
  // negative z must be clamped while it is still a float, because converting a float that doesn't
  // fit into an integer is undefined.
  EXPECT_EQ(grid.GetCoordinate({1525, 0, -1e30f}), (AICoordinate{150, 0}));
}

using BattleTables = YoungStory;

TEST_F(BattleTables, RanksMoveUpWhenThoseBeforeThemAreMissing) {
  // The digits in the strings below are indices into this array, and digit 0 stands for a slot
  // that stays empty.
  const char* const ranks[] = {"",
                               "infantry_riot_squad",
                               "infantry_commando",
                               "ranged_sniper",
                               "ranged_artilleryman",
                               "cavalry_velociraptor_rider",
                               "cavalry_triceratops_rider"};
  // Slots go in pairs: foot in 1 and 2, ranged in 3 and 4, riders in 5 and 6. Within a pair the
  // second unit moves up if the first is missing, so "24" gives 204000. Without foot, the ranged
  // units take the front pair, as "34" becomes 340000, but riders stay in their own pair: "45"
  // gives 400050, with slots 3 and 4 left empty.
  const std::pair<std::string, std::string> armiesAndSlots[] = {{"123456", "123456"}, {"45", "400050"},
                                                                {"34", "340000"},     {"14", "104000"},
                                                                {"234", "203400"},    {"24", "204000"}};
  for (const auto& [army, slots] : armiesAndSlots) {
    UnitCounts counts;
    for (const char rank : army) {
      counts[ranks[rank - '0']] = 10;
    }
    const Deployment::TroopConfig config = Deployment::GetTroopConfig(counts);
    // Slots count from 1 and string positions from 0. All six are compared, so a unit that turns
    // up in a second slot fails as well as one that is missing.
    for (int32_t slot = 1; slot <= 6; ++slot) {
      EXPECT_EQ(config.Get(slot), ranks[slots[static_cast<size_t>(slot - 1)] - '0'])
          << army << ", slot " << slot;
    }
  }
}

// A misspelt name in a table would otherwise show only when a fight happens to use that row, so
// this walks the tables and looks up what they name.
TEST_F(BattleTables, AllThatTheRowsNameExists) {
  // An empty name passes, since a row may do without a prefab or an effect. Only a name that leads
  // nowhere fails.
  const auto exists = [](const std::string& asset) {
    return asset.empty() || engine::FindAsset<engine::ObjectTemplate>(asset) != nullptr;
  };
  for (const BeastConfigCell* beast : ConfigRefer::BeastConfig().Rows()) {
    EXPECT_NE(ActorTypeData::Instance().GetActorData(beast->Id), nullptr) << beast->Id;
  }
  for (const ActorData& actor : ActorTypeData::Instance().GetAllData()) {
    for (const int32_t id : actor.skills) {
      const std::string& animation = ActorSkillData::Instance().GetData(id)->animation;
      // The blow lands when the clip fires its "attack" trigger, so it isn't enough that the
      // animation exists. The clip is looked up by prefab and animation together, and a missing
      // one fails the check without being dereferenced.
      const auto clip = AnimationInfoCache::Instance().GetAnimationInfo(actor.prefab, animation);
      EXPECT_TRUE(clip && std::ranges::count(clip->triggers, "attack", &AnimationTrigger::functionName) > 0)
          << actor.prefab << " lands no blow in " << animation;
    }
  }
  // The scene's asset is loaded ahead of the lookups of projectiles and effects, and the handle is
  // held until the test ends.
  const auto bundle = AssetManager::Instance().LoadAsset("battleScene");
  for (const ProjectileData& row : ProjectileTypeData::Instance().GetAllData()) {
    EXPECT_TRUE(exists(row.prefab) && exists(row.effect) && exists(row.explodeEffect)) << row.name;
  }
  for (const EffectData& row : ActorEffectData::Instance().GetAllData()) {
    EXPECT_TRUE(exists(row.effect)) << row.effect;
  }
  for (const SoundData& row : ActorSoundData::Instance().GetAllData()) {
    EXPECT_TRUE(SoundManager::Instance().FindSfxConfig(row.sound)) << row.sound;
  }
  EXPECT_EQ(CityPVEData::Instance().GetData(10002)->prefab, "ranged_t1");
}

// Loading takes time, so an effect can be called off before it exists. The first half covers that
// case, the second an effect that has already arrived.
TEST_F(BattleTables, ALoadersEffectCanBeCalledOffAndIsGivenBackOnce) {
  auto& loader = engine::SceneObject::Create("holder").Add<EffectLoader>();
  // Switched off so that the effect comes from the explicit calls below and not from the
  // component's own start.
  loader.createAtStart = false;
  loader.effect = "vfx_battle_charge";
  loader.LoadEffect();
  loader.DestroyEffect();
  // The wait gives a load that was wrongly left running time to deliver its child. Checked at
  // once, the count would be zero in either case.
  player.Wait(1s);
  EXPECT_EQ(loader.Place().ChildCount(), 0u);
  loader.LoadEffect();
  player.Until("the effect is there", [&] { return loader.Place().ChildCount() == 1; });
  loader.DestroyEffect();
  // The second call has nothing left to give back and must do no harm, as owners may clean up more
  // than once.
  loader.DestroyEffect();
  EXPECT_FALSE(engine::FindActive("vfx_battle_charge"));
}

TEST_F(BattleTables, TheTestSceneFightsWithoutTheReplaysShell) {
  // A bare field built from a template: two spawners of two soldiers each, 30 units apart and
  // turned to face each other. The second is in camp 1, without which there would be no enemy to
  // fight.
  engine::SceneObject& field = engine::Instantiate(*engine::ReadTemplate(Json::Parse(R"({
    "components": [{"type": "BattleSceneTest"}], "children": [
      {"components": [{"type": "TroopSpawner", "fields": {"priority": 1, "soldierCount": 2}}]},
      {"transform": {"position": [0, 0, 30], "rotation": [0, 180, 0]},
       "components": [{"type": "TroopSpawner", "fields": {"priority": 1, "soldierCount": 2, "camp": 1}}]}]})"),
                                                                         "field"));
  const auto troops = [&] { return field.Get<BattleScene>()->GetAllTroops(); };
  // The two troops of two make 4 members, so any sum below that means a death. The list is read
  // afresh each time and tested for being empty first, because the troops don't exist until the
  // spawners have run.
  player.Until("a soldier falls", [&] {
    return !troops().empty() && troops()[0]->GetMemberCount() + troops()[1]->GetMemberCount() < 4;
  });
}

/// Two full armies, before they begin to move.
class FieldTest : public YoungStory {
 protected:
  // The troops' AI is switched off as soon as the scene is there, so that soldiers stay where the
  // tests put them and searches run only when a test calls them.
  void SetUp() override {
    YoungStory::SetUp();
    PrepareSampleReplay();
    player.GoTo("BattleExScene");
    for (const Ref<Troop>& troop : Field().GetAllTroops()) {
      troop->AI().SetEnabled(false);
    }
  }

  static BattleScene& Field() { return *SceneRefer::BattleScene()->Field(); }
  /// By the slot of the formation, from 1 on.
  static Troop& TroopOf(int32_t camp, size_t slot) {
    // The list holds the six troops of camp 0 and then the six of camp 1, so slot 3 of camp 1 is
    // at index 6 + 3 - 1 = 8.
    return *Field().GetAllTroops()[(camp == 0 ? 0 : 6) + slot - 1];
  }
  // Numbers are handed on when a soldier dies, so the same number may give another man later.
  // Tests that kill must take their references first. It throws if none is found, as a reference
  // can't be null.
  static GroupAI& Member(const Troop& troop, int32_t groupId) {
    for (GroupAI* soldier : Field().Object().GetAllInChildren<GroupAI>()) {
      if (soldier->InTroop == &troop && soldier->IsValid() && soldier->GroupID == groupId) {
        return *soldier;
      }
    }
    throw std::runtime_error("there is no such member");
  }
  static void Put(GroupAI& soldier, AICoordinate cell) {
    // The old cell is given up first, or the soldier would go on holding it and block enemies
    // there. The assertion below needs a function that returns void.
    soldier.UnLockCurrentGrid();
    ASSERT_TRUE(soldier.LockCoord(cell, GridSystem::LockLevel_Combat));
  }
};

// A column is made of numbers 7 apart, here 1, 8 and 15. When 8 dies, 15 takes over his number,
// while 1 in front of him and 9 in the next column keep theirs.
TEST_F(FieldTest, TheColumnClosesUpBehindADeadManAndOnlyEnemiesBlockACell) {
  Troop& guards = TroopOf(0, 1);
  GroupAI &front = Member(guards, 1), &behind = Member(guards, 15), &beside = Member(guards, 9);
  GroupAI& enemy = Member(TroopOf(1, 1), 0);
  GroupAI& victim = Member(guards, 8);
  const AICoordinate cell = victim.GetCurrentCoord();
  // The same cell is asked for by both sides while the victim stands on it: the enemy is refused
  // and the comrade is not. After the death the enemy's request succeeds too.
  EXPECT_FALSE(Field().GetGrid()->LockGrid(cell, enemy, GridSystem::LockLevel_Combat));
  EXPECT_TRUE(Field().GetGrid()->LockGrid(cell, front, GridSystem::LockLevel_Combat));

  victim.Object().Send(ActorEvent::ActorDead);
  EXPECT_EQ(std::tuple(front.GroupID, behind.GroupID, beside.GroupID), std::tuple(1, 8, 9));
  EXPECT_TRUE(Field().GetGrid()->LockGrid(cell, enemy, GridSystem::LockLevel_Combat));
}

TEST_F(FieldTest, ASoldierStrikesNeighboursFromWhereHeStandsAndOthersFromTheNearSide) {
  GroupAI &soldier = Member(TroopOf(0, 1), 0), &enemy = Member(TroopOf(1, 1), 0);
  const AICoordinate own{20, 20};
  Put(soldier, own);
  Put(enemy, {21, 21});
  // An enemy one cell off diagonally counts as a neighbour, so the answer is the soldier's own
  // cell and he can strike without a step.
  EXPECT_EQ(soldier.FindTarget(1, own, 4), own);
  EXPECT_TRUE(soldier.CanAttackTarget());
  Put(enemy, {20, 25});
  // Five cells away is beyond a search of 4. The target from the search before must be dropped as
  // well, or he would go on chasing it.
  EXPECT_FALSE(soldier.FindTarget(1, own, 4) || soldier.Target);
  EXPECT_EQ(soldier.FindTarget(1, own, 6), (AICoordinate{20, 24}));
  // With a friend on the nearest cell, he is sent to (19, 25), which is free and still touches the
  // enemy at (20, 25).
  Put(Member(TroopOf(0, 1), 1), {20, 24});
  EXPECT_EQ(soldier.FindTarget(1, own, 6), (AICoordinate{19, 25}));
}

TEST_F(FieldTest, TroopsGoForTheForemostClassAndMarksmenWalkRoundFriends) {
  BaseTroopAI &archers = TroopOf(0, 3).AI(), &swordsmen = TroopOf(0, 2).AI();
  // The enemy's third troop is brought within 30 cells of the archers, and still they must choose
  // the one in slot 1: the class in front decides, not the distance.
  TroopOf(1, 3).AI().SetCurrentCoord(archers.CurrentCoord() + AICoordinate{30, 0});
  archers.FindTargetTroop();
  EXPECT_EQ(archers.TargetTroop, &TroopOf(1, 1).AI());

  // A friendly troop 3 cells ahead stops the step entirely and is reported as the contact. The way
  // round it then starts 8 cells to the side, at the same depth.
  swordsmen.SetCurrentCoord(archers.CurrentCoord() + AICoordinate{0, 3});
  const TroopStep step = archers.GetTargetMoveWithTroopCollide();
  EXPECT_TRUE(step.delta.IsZero());
  EXPECT_EQ(step.contact.contactTroop, &swordsmen.InTroop());
  EXPECT_EQ(archers.GetAvoidCoord(swordsmen.InTroop()), (archers.CurrentCoord() + AICoordinate{8, 0}));
}

TEST_F(FieldTest, ABeastsThirdAttackIsSpecialAndItsShotsLandWhereTheyWereAimed) {
  BaseActor& beast = *Field().CreateActor("beast_pterosaur", nullptr);
  player.Pass(0.1s);
  // The beast is enabled for a moment and then switched off, so that it picks no skills by itself
  // and the count of its attacks starts at the first call below.
  beast.SetEnabled(false);
  const std::vector<int32_t>& skills = beast.Data->skills;
  // The fourth choice is the plain skill again, which shows that the count starts over after the
  // special one.
  for (const int32_t expected : {skills[0], skills[0], skills[1], skills[0]}) {
    EXPECT_EQ(beast.SkillSystem().ChooseSkill(), expected);
  }

  const Vector3 target{200, 0, 30};
  for (const int32_t skill : skills) {  // a line, a hovering dive and an arc
    beast.SkillSystem().StartSkill(skill);
    ActorProjectile::Launch(beast, {200, 20, 0}, target);
    // The loop waits until each shot is gone before it launches the next, so this search can find
    // only the new one.
    const Ref<ActorProjectile> shot = Field().Object().GetInChildren<ActorProjectile>();
    Vector3 last{0};
    // The reference turns false once the shot is destroyed, and its position can't be read after
    // that. The comma expression therefore notes the position on each check and yields false to
    // keep waiting, which leaves the last place it was seen.
    player.Until("it arrives", [&] { return !shot || (last = shot->Place().Position(), false); });
    EXPECT_LT(glm::distance(last, target), 5) << skill;
  }
}

// An effect that ends by itself goes back to the pool and may be handed to another soldier. The
// first owner must have let go of it by then, or his Release would put out the effect that the
// second is showing.
TEST_F(FieldTest, AnEffectThatHasGoneBackToItsPoolIsNoLongerItsFirstOwners) {
  constexpr int32_t Charge = 1;
  ActorRenderer &first = *Member(TroopOf(0, 1), 0).Get<ActorRenderer>(),
                &second = *Member(TroopOf(0, 1), 1).Get<ActorRenderer>();
  const auto isShown = [] { return static_cast<bool>(engine::FindActive("vfx_battle_charge")); };
  first.EffectManager().HandleEffect(Charge);
  player.Until("it shows", isShown).Until("it ends", std::not_fn(isShown));
  second.EffectManager().HandleEffect(Charge);
  first.EffectManager().Release();
  EXPECT_TRUE(isShown());
  second.EffectManager().DeleteInstance(Charge);
  EXPECT_FALSE(isShown());
}

TEST_F(FieldTest, TheCameraKeepsToItsAxisAndItsSizes) {
  BattleSceneCamera& camera = *BattleSceneCamera::Main();
  // Tapping the button for the automatic view hands the camera to the player, so that it doesn't
  // follow the fight while its position is measured.
  player.Wait(4s).Tap("p_btn_view_auto");
  const Vector3 start = camera.CorrectTargetPosition(Vector3(-1000)) + Vector3(0, 0, 80);
  // Each drag goes 700 pixels across as well as 200 along, yet the camera ends 60 further in z
  // with its x unmoved.
  for (int drag = 0; drag < 3; ++drag) {
    player.DragAt({1000, 300}, {300, 500});
  }
  EXPECT_LT(glm::distance(camera.Place().Position(), start + Vector3(0, 0, 60)), 0.01f);

  const auto drag = [&](Vector3 from, Vector3 to) {
    camera.OnDrag({.phase = GesturePhase::Updated, .position = to, .lastPosition = from});
    return camera.Place().Position().z;
  };
  // The two points lie 10 pixels apart on either side of the window's edge. Leaving may shift the
  // view by less than 5 units, and coming back must undo the shift, so that nothing adds up.
  const Vector3 inside{640, 715, 0}, outside{640, 725, 0};
  const float before = camera.Place().Position().z;
  EXPECT_NEAR(drag(inside, outside), before, 5) << "the finger has left the window";
  EXPECT_NEAR(drag(outside, inside), before, 0.1f);

  const Vector3 fingers{400, 300, 0};
  const Vector3 ground = camera.GetWorldHitPoint(fingers);
  // A pinch of 5000 is far beyond any limit. While the fingers are down the size may pass the
  // minimum by the buffer and no more, and once they lift it returns to the minimum. The ground
  // under the fingers must stay in place through both.
  camera.OnPinch({GesturePhase::Updated, fingers, 5000});
  EXPECT_EQ(camera.Size(), camera.minSize - camera.sizeBuffer);
  camera.OnPinch({GesturePhase::Ended, fingers});
  player.Wait(2s);
  EXPECT_NEAR(camera.Size(), camera.minSize, 0.1f);
  EXPECT_NEAR(camera.GetWorldHitPoint(fingers).z, ground.z, 0.1f);
  EXPECT_EQ(camera.Place().Position().x, start.x);

  // The last argument is a priority: the move to the origin has 10000 against 10100, so it is
  // ignored and the camera arrives at the start.
  camera.FocusMove(start, {}, 0.3f, 10100);
  camera.FocusMove(Vector3(0), {}, 0.3f, 10000);
  player.Wait(1s);
  EXPECT_EQ(camera.Place().Position(), start);
  const Vector3 further = start + Vector3(0, 0, 10);
  // The shake is still running when the move ends, 0.3 against 0.2 seconds. Were it to restore the
  // position it began from, the move would be lost.
  camera.Shake(0.3f, 1, 1);
  camera.FocusMove(further, {}, 0.2f, 10200);
  player.Wait(1s);
  EXPECT_EQ(camera.Place().Position(), further) << "where the view has come to while it shook";
}

using ReplayLocksTest = YoungStory;

TEST_F(ReplayLocksTest, InTheExpeditionSpeedAndSkipComeWithTheLevelsAfterTheirOwn) {
  PrepareSampleReplay();
  // Marks the battle as one of the expedition, where the locks depend on the level reached.
  ModuleRefer::BattleModule().CityPVE = CityPVEInfo{1};
  const auto reach = [](const char* level) {
    ModuleRefer::CityPVEModule().CurrentInfo().currentData = {
        .i_main = ConfigRefer::CityPveMainConfig().s2i(level)};
    UIManager::Instance().Open(UINameConstant::BattleReplayMediator);
  };
  // On level 5 the tap on speed changes nothing. The window is closed in between so that it opens
  // anew with the next level.
  reach("5");
  player.Sees("p_speed_locked").Tap("p_btn_speed").Sees("p_speed_x1").Close("BattleReplayMediator");
  reach("6");
  player.Tap("p_btn_speed").Sees("p_speed_x1.5").SeesNo("p_speed_locked");
  // Level 6 frees the speed but not the skip. The wait gives a skip that wrongly went through time
  // to close the window.
  player.Sees("p_end_locked").Tap("p_btn_end").Wait(3s).Sees("BattleReplayMediator");
}

}  // namespace
