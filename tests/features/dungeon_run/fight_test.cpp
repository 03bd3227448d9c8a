// The rules of the squad's fight.
#include <gmock/gmock.h>

#include "features/dungeon_run/fight_arena.h"
#include "game/base/dungeon_events.h"
#include "game/features/dungeon_run/actions/game_editor_helper.h"
#include "game/features/dungeon_run/actions/game_projectile.h"
#include "game/features/dungeon_run/actions/game_skill.h"
#include "game/features/dungeon_run/actions/game_vfx_helper.h"
#include "game/features/dungeon_run/skills/dungeon_projectile.h"
#include "game/features/dungeon_run/skills/squad_effect.h"
#include "game/features/dungeon_run/skills/squad_skill_system.h"
#include "game/features/dungeon_run/skills/validation_utils.h"
#include "game/features/dungeon_run/squad/dungeon_ai_states.h"

namespace {

using engine::Vector3;

// A row with just what the rules read. The id tells buffs of one fighter apart where a test needs
// several.
BeastSquadBuffConfigCell BuffRow(std::string type, double factor, int32_t id = 1) {
  BeastSquadBuffConfigCell row;
  row.InternalId = id;
  // Has to come before the type is moved away in the next line.
  row.Id = type + std::to_string(id);
  row.Type = std::move(type);
  row.Factor = factor;
  return row;
}

BeastSquadEffectConfigCell EffectRow(std::string type, double rate, double secondRate = 0) {
  BeastSquadEffectConfigCell row;
  row.Id = type;
  row.Type = std::move(type);
  row.SkillRate_1 = rate;
  row.SkillRate_2 = secondRate;
  return row;
}

TEST(ActionRecords, WhatIsNoActionIsLeftOutAndMissingValuesAreEmpty) {
  // Of the four actions under AttackHit two are left: "vfx" is no known name because case counts,
  // and 5 is no object.
  const auto record = GameSkillHelper::Decode(R"({"Take": "attack", "Stages": [
      {"Event": "AttackHit", "Actions": [{"Action": "vfx"}, 5, {"Action": "VFX", "URI": "fire", "Scale": [2, 2]},
                                         {"Action": "Event", "EventType": "AttackHit"}]},
      {"Event": 2, "Actions": [{"Action": "SFX", "URI": "late"}]}, {"Event": "AttackEnd"}]})");
  ASSERT_TRUE(record);
  EXPECT_EQ(record->Speed, 1);
  const GameEventData* hit = record->GetEventData(GameEventType::AttackHit);
  ASSERT_EQ(hit->Actions.size(), 2u);
  // The third number is missing and becomes 0, not 1 or a copy of the others.
  EXPECT_EQ(dynamic_cast<const GameActionVfx&>(*hit->Actions[0]).Scale, Vector3(2, 2, 0));
  // What was left out is gone for good, so a second round through text must change nothing.
  const auto again = GameSkillHelper::Decode(GameSkillHelper::Encode(*record));
  EXPECT_EQ(GameSkillHelper::Encode(*again), GameSkillHelper::Encode(*record));
  // An empty take, no stages, and a list in place of an object: each of them makes the whole
  // record void.
  for (const char* broken : {R"({"Take": "", "Stages": []})", R"({"Take": "attack"})", "[]"}) {
    EXPECT_FALSE(GameSkillHelper::Decode(broken)) << broken;
  }
}

TEST(ActionPaths, LeadFromFoldersToNamesAndFromPartsToTheirFigure) {
  // The loading folder and the extension are taken off, and the backslash becomes a slash.
  EXPECT_EQ(
      GameEditorHelper::ToRuntimePath(std::string(GameEditorHelper::LoadingPaths[0]) + "Sound\\hit.mp3"),
      "Sound/hit");
  // The dot belongs to a folder, so there is no extension to cut.
  EXPECT_EQ(GameEditorHelper::ToRuntimePath("v1.2/hit"), "v1.2/hit");
}

TEST(EffectConditions, ABuffCountsEffectsWithAllItsTagsOrOnItsList) {
  BeastSquadEffectConfigCell effect;
  effect.InternalId = 7;
  effect.Tag = {"fire", "normal", "hot"};
  BeastSquadBuffConfigCell buff;
  const auto counts = [&](std::vector<std::string> tags, std::vector<int32_t> ids) {
    buff.ValidateTagId = std::move(tags);
    buff.ValidateEffectId = std::move(ids);
    return ValidationUtils::ValidateEffectBuff(effect, buff);
  };
  // With no tags asked for, the tag condition is met from the start, and the list without a 7 does
  // not matter.
  EXPECT_TRUE(counts({}, {9}));
  EXPECT_TRUE(counts({"hot", "fire"}, {}));
  // One of two tags is too few, and 9 is not this effect's id. The next case passes by the id
  // alone.
  EXPECT_FALSE(counts({"hot", "cold"}, {9}));
  EXPECT_TRUE(counts({"hot", "cold"}, {9, 7}));
}

TEST_F(FightStory, DamageFollowsAttackEquipmentAndBuffs) {
  const auto source = Add({.hp = 1000, .max_hp = 4000, .attack = 1000});
  const auto target = Add({.hp = 100000, .max_hp = 100000});
  source->attackPercent = 0.1;
  target->defensePercent = 0.2;
  // Applies one effect and returns the hit points that it cost, so each line below stands by
  // itself whatever went before.
  const auto loss = [&](const BeastSquadEffectConfigCell& row) {
    const int64_t before = target->GetHp();
    SquadEffectFactory::Apply(source, target, row);
    return before - target->GetHp();
  };
  // The shares are added up before they are multiplied: 1000 * 1.5 * (1 + 0.1 - 0.2) is 1350 on
  // paper. In floating point it comes out a hair above that, and rounding up makes it 1351.
  EXPECT_EQ(loss(EffectRow("damage", 1.5)), 1351);  // the order of the operations decides
  source->BuffSystem()->AddBuff(source, BuffRow("damage_up", 0.2), 3);
  target->BuffSystem()->AddBuff(source, BuffRow("wounded_down", 0.1), 3);
  // The buffs of both sides are added up in the same way: 1350 * (1 + 0.2 - 0.1) = 1485.
  EXPECT_EQ(loss(EffectRow("damage", 1.5)), 1485);
  target->defensePercent = 2;
  // 1 + 0.1 - 2 is below zero, and a blow must not heal.
  EXPECT_EQ(loss(EffectRow("damage", 1.5)), 0);
  EXPECT_EQ(loss(EffectRow("Damage", 1.5)), 0);

  target->defensePercent = 0;
  source->attackPercent = 0;
  target->BuffSystem()->AddBuff(source, BuffRow("sheild", 1, 2), 3);
  EXPECT_EQ(loss(EffectRow("drain", 1, 0.5)), 0) << "the shield takes it all";
  // The blow is 1000 * (1 + 0.2 - 0.1) = 1100, and half of it comes back to the source.
  EXPECT_EQ(source->GetHp(), 1000 + 550) << "a drain heals all the same";
  SquadEffectFactory::Apply(source, source, EffectRow("cure", 0.15));
  // A cure goes by the maximum, 0.15 * 4000 = 600, and not by what is left.
  EXPECT_EQ(source->GetHp(), 1550 + 600);
  SquadEffectFactory::Apply(source, source, EffectRow("cure", 1));
  // Another 4000 would be too many, so it stops at the maximum.
  EXPECT_EQ(source->GetHp(), 4000);

  const auto weak = Add({.hp = 100, .max_hp = 100});
  SquadEffectFactory::Apply(source, weak, EffectRow("damage", 1));
  EXPECT_FALSE(weak->IsAlive());
  // The blow of 1200 is far more than the 100 there were, yet the count ends at zero and not
  // below.
  EXPECT_EQ(weak->GetHp(), 0);
  for (const auto& fighter : {source, target, weak}) fighter->Release();
}

TEST_F(FightStory, BuffsEndBreakReplaceAndAct) {
  const auto fighter = Add({.hp = 1000, .max_hp = 1000});
  DungeonBuffSystem& buffs = *fighter->BuffSystem();
  const auto icons = [&] { return DungeonBuffUtils::GetBuffIcons(*fighter).size(); };
  auto row = BuffRow("damage_up", 0.2);
  row.Icon = "sp_icon_dungeon_rage";
  buffs.AddBuff(fighter, row, 3);
  buffs.AddBuff(fighter, row, 3);
  EXPECT_EQ(icons(), 1u);
  EXPECT_DOUBLE_EQ(DungeonBuffUtils::GetDamageUp(*fighter), 0.4) << "the replaced one counts until the sweep";
  // This tick sweeps the replaced buff away and ages the new one by its full three seconds.
  buffs.OnTick(3);
  EXPECT_DOUBLE_EQ(DungeonBuffUtils::GetDamageUp(*fighter), 0.2);
  // Now at 3.15 seconds, past 3 + 0.1. The tick that follows takes no time and is there to sweep
  // out what has ended.
  buffs.OnTick(0.15f);  // a buff lasts a tenth longer than it says
  buffs.OnTick(0);
  EXPECT_TRUE(buffs.Buffs().empty());

  buffs.AddBuff(fighter, BuffRow("damage_down", 0.1), -1.5f);
  buffs.OnTick(1000);
  buffs.OnTick(0);
  EXPECT_EQ(buffs.Buffs().size(), 1u) << "one with a time below zero never ends";

  buffs.AddBuff(fighter, BuffRow("sheild", 1, 3), 10);
  const auto shield = DungeonBuffUtils::GetSheild(*fighter);
  // Factor 1 of 1000 hit points makes a shield of 1000. After 300 there are 700 left, so of the
  // next 800 a remainder of 100 gets through, and the shield is used up. OnDamage returns that
  // remainder.
  EXPECT_EQ(shield->OnDamage(300), 0);
  EXPECT_EQ(shield->OnDamage(800), 100);
  EXPECT_FALSE(DungeonBuffUtils::GetSheild(*fighter));

  auto fury = BuffRow("period", 0, 4);
  // Each third action sets off the effect: nothing after the first and second, and rage after the
  // third.
  fury.Value = 3;
  fury.EffectId = {ConfigRefer::BeastSquadEffectConfig().s2i("rage")};
  buffs.AddBuff(fighter, fury, -1.5f);
  for (int action = 1; action <= 3; ++action) {
    buffs.IncreaseCounter();
    player.Wait(100ms);
    EXPECT_EQ(DungeonBuffUtils::GetDamageUp(*fighter) > 0, action == 3);
  }

  // The stun is still on when the fighter dies and runs out afterwards. Its end must not lead the
  // AI from death back to its usual states.
  buffs.AddBuff(fighter, BuffRow("stun", 0, 5), 0.5f);
  fighter->OnDie(false);
  buffs.OnTick(1);
  buffs.OnTick(0);
  fighter->AI()->OnTick(2);
  EXPECT_TRUE(fighter->NeedRemove) << "the dead stay dead when a stun ends";

  // Its effect has yet to be loaded when the fight ends.
  buffs.AddBuff(fighter, *ConfigRefer::BeastSquadBuffConfig().Find("bleeding"), 5);
  fighter->Release();
  // Long enough for the model to arrive. It must not stay behind in the scene, where nobody would
  // take it away any more.
  player.Wait(1s);
  EXPECT_TRUE(std::ranges::none_of(engine::SceneRoots(), [](const auto& root) {
    return root && root->ActiveSelf() && root->Name() == "vfx_dungeon_bleeding";
  }));
}

TEST_F(FightStory, OfSeveralStunsAndTrancesTheLastOneFreesAFighter) {
  const auto fighter = Add({.hp = 1000, .max_hp = 1000});
  DungeonBuffSystem& buffs = *fighter->BuffSystem();
  const auto isStunned = [&] { return fighter->AI()->AIFSM()->IsIn<DungeonActorAIStun>(); };
  // The second tick takes no time: a buff that has run out is swept, and its effect undone, with
  // the tick after.
  const auto pass = [&](float seconds) {
    buffs.OnTick(seconds);
    buffs.OnTick(0);
  };
  // Two buffs of each type, for one second and for three. After two seconds the shorter one has
  // ended, and that alone must not free the fighter; after four both have.
  for (const char* type : {"confuse", "stun"}) {
    buffs.AddBuff(fighter, BuffRow(type, 0), 1);
    buffs.AddBuff(fighter, BuffRow(type, 0), 3);
  }
  pass(2);
  EXPECT_TRUE(fighter->AI()->IsChaos);
  EXPECT_TRUE(isStunned());
  pass(2);
  EXPECT_FALSE(fighter->AI()->IsChaos);
  EXPECT_FALSE(isStunned());
  fighter->Release();
}

TEST_F(FightStory, SkillsCoolDownByTheirOwnersTimeAndSplitTheirTargets) {
  const auto fighter = Add({.hp = 10, .max_hp = 100});
  BeastSquadSkillConfigCell row;
  row.PreCooldown = 2;
  row.Cooldown = 4;
  row.TargetId = {ConfigRefer::BeastSquadTargetConfig().s2i("thorns_self")};
  row.Type = SquadSkillType::ACTIVE_SKILL;
  const auto skill = SquadSkillFactory::CreateSkill(*fighter, row, nullptr);
  // Sets the owner's own clock, against which the cooldown is measured.
  const auto isReadyAt = [&](float time) {
    fighter->LifeTimer = time;
    return skill->IsCDReady();
  };
  EXPECT_FALSE(isReadyAt(3));
  EXPECT_TRUE(isReadyAt(3.01f));
  // Fire starts the cooldown from the fight's time, 10, while readiness goes by the owner's
  // LifeTimer. Six seconds on makes 16, and at exactly 16 it is still too early.
  fight.BattleTime = 10;
  skill->Fire();
  EXPECT_TRUE(skill->IsFinished()) << "one without an action ends at once";
  EXPECT_FALSE(isReadyAt(16));
  EXPECT_TRUE(isReadyAt(16.01f));
  fighter->LifeTimer = 10;
  // At 10 nothing has passed yet, so all six seconds are left and the share is 1.
  EXPECT_FLOAT_EQ(skill->GetCDInfo().left, 6);
  EXPECT_FLOAT_EQ(skill->GetCDInfo().leftPercet, 1);
  // The skill's target row has put its buff on the fighter, although there was no action to carry
  // it.
  EXPECT_EQ(fighter->BuffSystem()->Buffs().size(), 1u);

  const auto validation = [&](const char* id) {
    return ValidationUtils::ValidateTarget(*fighter,
                                           std::vector{ConfigRefer::BeastSquadValidateConfig().s2i(id), 0});
  };
  // With 10 of 100 hit points the fighter counts as weak, but nothing has made it bleed.
  EXPECT_TRUE(validation("weak"));
  EXPECT_FALSE(validation("bleeding"));
  fighter->Release();
}

TEST_F(FightStory, EveryKindOfShotHitsOnce) {
  const auto shooter = Add({.hp = 10, .max_hp = 10, .attack = 100});
  const auto target = Add({.hp = 1000, .max_hp = 1000}, {30, 0, 0});
  auto& projectiles = DungeonProjectileSystem::Instance();
  const auto* row = ConfigRefer::BeastSquadSkillConfig().Find("squad_gust");
  // The last type is one that the projectiles don't know. Its shot has to end like the others,
  // only without a hit.
  for (const int32_t type : {0, 1, 2, 3, 7}) {
    const auto skill = SquadSkillFactory::CreateSkill(*shooter, *row, nullptr);
    shooter->AI()->SetTarget(target);
    skill->Fire();
    // Taken after Fire, so that what is measured is the shot's work alone.
    const int64_t before = target->GetHp();
    // The target has no such point, and the shot has to find its way to it nevertheless.
    projectiles.CreateProjectile(skill, target,
                                 {.start_point = "point_weapon",
                                  .target_point = "no such point",
                                  .prefab = type == 2 ? "dungeon_laser" : "dungeon_shot_gust",
                                  .type = type,
                                  .velocity = 40,
                                  .height = 6,
                                  .duration = 0.2f});
    player.Until("the shot is over", [&] {
      projectiles.OnTick(engine::Time::Delta());
      return projectiles.Count() == 0;
    });
    // A shot that struck on two frames would cost 180.
    EXPECT_EQ(before - target->GetHp(), type == 7 ? 0 : 90) << type;
  }

  // At a speed of 1 over 30 units the shot is still on its way when its target disappears.
  projectiles.CreateProjectile(SquadSkillFactory::CreateSkill(*shooter, *row, nullptr), target,
                               {.prefab = "dungeon_shot_gust", .velocity = 1});
  player.Wait(1s);  // its model is there
  projectiles.OnTick(0.1f);
  EXPECT_EQ(projectiles.Count(), 1u);
  engine::Destroy(&target->Avatar()->Object());
  // Gives the engine a frame in which the object is really destroyed.
  player.Wait(100ms);
  projectiles.OnTick(0.1f);
  EXPECT_EQ(projectiles.Count(), 0u) << "nobody is left to be hit";
  for (const auto& fighter : {shooter, target}) fighter->Release();
}

TEST_F(FightStory, ASingleProjectileFollowsItsTargetAtASteadySpeed) {
  engine::Transform& target = arena->Figure("dungeon_boar", {100, 0, 0})->Place();
  const auto config = std::make_shared<GameProjectileConfigConfig>();
  config->prefab = "dungeon_shot_quill";
  config->velocity = 10;
  config->acceleration = 5;
  GameProjectileLine shot(config, {nullptr, &target});
  // Must do nothing rather than fail, as models are loaded in the background and frames go on
  // meanwhile.
  shot.OnUpdate(1);  // before its model has come
  shot.Initialize();
  player.Until("the model is there", [&] { return shot.ProjectileTransform() != nullptr; });
  shot.OnUpdate(0.1f);
  shot.OnUpdate(0.1f);
  // Each step is 10 * 0.1 + 5 * 0.1 * 0.1 = 1.05. The acceleration adds the same to both and does
  // not build up from step to step.
  EXPECT_NEAR(shot.ProjectileTransform()->Position().x, 2 * 1.05f, 1e-4f);
  target.SetPosition({2, 0, 0});
  shot.OnUpdate(0.1f);
  // The shot was at 2.1 and the target is nearer than one step, so it stops right there and does
  // not fly past.
  EXPECT_EQ(shot.ProjectileTransform()->Position(), Vector3(2, 0, 0));
  shot.Release();

  const engine::Transform* leaf = target.Find("npc_boar/root/hips");
  ASSERT_NE(leaf, nullptr);
  EXPECT_EQ(GameVFXHelper::GenerateXPath(leaf, &target, ""), "npc_boar/root/hips");
  // With the two mixed up, the answer is this text and not an exception, so callers get no path
  // that could be found.
  EXPECT_EQ(GameVFXHelper::GenerateXPath(&target, leaf, ""), "Root may not be ancestor of leaf!");
}

TEST_F(FightStory, TheSquadFollowsTapsAndReportsItsVictory) {
  const Vector3 middle = grid->GetRoomPosition(Room);
  // 35 units to the left of the middle, on the side from which the squad comes in.
  SendSquad(20000, {"tyrannosaurus", "pterosaur", "triceratops"}, middle - Vector3(35, 0, 0));
  arena->AddMonster("dungeon_carnotaurus", 6000, 20, middle);
  arena->AddMonster("dungeon_vulture", 500, 20, middle + Vector3(10, 0, 0));
  fight.Initialize(grid, From, Room);
  player.Until("the fight has begun", [&] { return fight.IsInBattle(); });
  ASSERT_EQ(fight.Dragons().size(), 3u);
  const DungeonActorPtr boss = fight.Monsters().front();
  const DungeonActorPtr tyrannosaurus = fight.Dragons().front();
  const int32_t maul = ConfigRefer::BeastSquadSkillConfig().s2i("squad_maul");
  // A tap on the boss makes it the target of the whole squad, and the event then stands for a tap
  // on a skill's button.
  boss->Avatar()->OnRaycastClick();
  RaiseEvent(DungeonBattleSkillChooseEvent(tyrannosaurus->DataSystem().GetActorID(), maul));
  for (const DungeonActorPtr& beast : fight.Dragons()) {
    EXPECT_EQ(beast->AI()->TargetActor(), boss);
  }
  const DungeonActorPtr triceratops = fight.Dragons().back();
  const auto& skills = triceratops->SkillSystem()->GetActiveSkills();
  ASSERT_EQ(skills.size(), 2u);
  // Chooses both skills one after the other. A beast prepares one at a time, so the second choice
  // lets go of the first.
  for (const auto& skill : skills) triceratops->AI()->ForceChooseSkill(skill->SkillConfigCell().InternalId);
  EXPECT_FALSE(skills[0]->PrepareFire) << "it can be chosen again";
  EXPECT_TRUE(skills[1]->PrepareFire);
  // Has to be seen during the fight, since fallen monsters are gone from the list by its end.
  player.Until("the boss has called for help", [&] {
    fight.OnTick(engine::Time::Delta());
    return std::ranges::any_of(fight.Monsters(), [](const auto& monster) { return monster->IsSummon; });
  });

  FightToTheEnd();
  const auto& [room, result] = arena->reports.front();
  EXPECT_EQ(room, Room);
  EXPECT_EQ(result["is_win"].AsInt(), 1);
  EXPECT_EQ(result["hp"].AsLong(), fight.Hp);
  EXPECT_LT(fight.Hp, 20000) << "nobody has touched the squad";
  // The report lists under each beast's id the skills it has used, and the one chosen by hand has
  // to be among them.
  const Json& used = result["validator"][std::to_string(tyrannosaurus->DataSystem().GetActorID())];
  EXPECT_TRUE(
      std::ranges::any_of(used.Items(), [&](const Json& use) { return use["i_skill"] == Json(maul); }));
  EXPECT_TRUE(arena->monsters->empty());
  EXPECT_TRUE(fight.IsInBattle()) << "the server's answer ends the fight";
  // Stands for the server's answer. Until then the controller stays in battle, so that nothing
  // else begins on a result that isn't confirmed.
  fight.OnBattleEndCallback();
  EXPECT_FALSE(fight.IsInBattle());
}

TEST_F(FightStory, AChosenSkillIsKeptForTheNextTargetIfItsOwnFallsFirst) {
  const Vector3 middle = grid->GetRoomPosition(Room);
  SendSquad(20000, {"tyrannosaurus"}, middle - Vector3(35, 0, 0));
  // The wolves have many hit points and hardly bite, so neither side falls before the test wants
  // it to.
  arena->AddMonster("dungeon_direwolf", 5000, 1, middle);
  arena->AddMonster("dungeon_direwolf", 5000, 1, middle + Vector3(30, 0, 0));
  fight.Initialize(grid, From, Room);
  player.Until("the fight has begun", [&] { return fight.IsInBattle(); });
  BaseDungeonActor& beast = *fight.Dragons().front();
  const auto chosen = beast.SkillSystem()->GetActiveSkills().front();
  beast.AI()->ForceChooseSkill(chosen->SkillConfigCell().InternalId);
  // Ticks the fight with each frame until the test holds. Without these ticks the actors would
  // stand still.
  const auto fightUntil = [&](const char* what, const auto& test) {
    player.Until(what, [&] {
      fight.OnTick(engine::Time::Delta());
      return test();
    });
  };
  fightUntil("the beast sets out", [&] { return beast.SkillSystem()->GetCurrentSkill() == chosen; });
  // The target falls while the beast is on its way, so the chosen skill has not been fired yet.
  beast.AI()->TargetActor()->OnDie(true);
  ASSERT_TRUE(chosen->PrepareFire);
  // PrepareFire is cleared when the skill is fired, and by now that can only be at the second
  // wolf.
  fightUntil("the other wolf is struck", [&] { return !chosen->PrepareFire; });
  EXPECT_TRUE(chosen->IsFiring());
}

TEST_F(FightStory, AFightWaitsForItsMonstersAndCanBeLost) {
  const Vector3 middle = grid->GetRoomPosition(Room);
  SendSquad(50, {"tapejara"}, middle);  // in the middle of the room, where no side is given
  // Takes the list away, so GetMonstersByRoom gives null as long as the room's monsters are being
  // made.
  const auto arriving = std::exchange(arena->monsters, nullptr);
  fight.Initialize(grid, From, Room);
  player.Wait(200ms);
  EXPECT_FALSE(fight.IsInBattle());
  arena->monsters = arriving;
  for (int place = 0; place < 6; ++place) {  // one more than a side has places
    arena->AddMonster("dungeon_direwolf", 500, 40, middle);
  }
  // Six wolves with an attack of 40 against 50 hit points leave no doubt about who loses.
  FightToTheEnd();
  EXPECT_EQ(arena->reports.front().second["is_win"].AsInt(), 0);
  EXPECT_EQ(arena->reports.front().second["hp"].AsInt(), 0);
  // The server may refuse a result. That has to end the battle just as a confirmed one does.
  fight.OnBattleEndFailed();
  EXPECT_FALSE(fight.IsInBattle()) << "a refused result must not hold the squad";
}

/// Else the room would be empty from then on.
TEST_F(FightStory, MonstersWhoseFightCantBeginComeAgain) {
  const Vector3 middle = grid->GetRoomPosition(Room);
  SendSquad(50, {"tapejara"}, middle);
  // After SendSquad, which fills it: the data still name the beast, but FindAvatar has nothing for
  // it.
  arena->beasts.clear();  // its model never comes
  arena->AddMonster("dungeon_direwolf", 500, 40, middle);
  int rebuilt = 0;
  grid->OnDungeonRoomChanged.Add([&](WorldCoordinate) { ++rebuilt; });
  // Announced before the fight is prepared, since both errors are part of what is tested here: the
  // beast is left out, and then the squad's side is empty.
  player.ExpectError("has no model in the dungeon").ExpectError("has only one side");
  fight.Initialize(grid, From, Room);
  player.Until(
      "the fight is given up", [&] { return !fight.IsPreparing(); }, 60s);
  // The room is announced as changed once, which is what has its monsters made again.
  EXPECT_EQ(rebuilt, 1);
}

}  // namespace
