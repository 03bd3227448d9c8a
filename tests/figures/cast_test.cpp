// The cast, as the game gets it from its bundles: what features ask of a figure by name must be there.
#include <set>

#include "data/config/npc.h"
#include "data/config/troops.h"
#include "engine/animation/animator.h"
#include "framework/assets/asset_manager.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/core/animation/sprite_actor.h"
#include "game/base/battle_constant.h"
#include "support/game_in_city.h"
#include "util/scene/object_helpers.h"
#include "util/skeleton/share_skeleton.h"

namespace {

using Names = std::vector<std::string>;

// These names are also the beginnings of others: beast_stegosaurus leads to
// beast_stegosaurus_armor_2 and to beast_stegosaurus_action_attack. A renamed beast needs its
// armor and clips renamed with it.
const Names beasts{"beast_tyrannosaurus", "beast_triceratops", "beast_stegosaurus",
                   "beast_brachiosaurus", "beast_pterosaur",   "beast_tapejara"};

class CastTest : public GameInCity {
 protected:
  // Turns a missing template into an exception that names it. The test ends there, so figures
  // after the missing one aren't looked at in that run.
  static engine::SceneObject& Create(const std::string& name) {
    engine::SceneObject* object = GameObjectCreateHelper::CreateTemplateGameObject(name, nullptr);
    return object ? *object : throw std::runtime_error("there is no template " + name);
  }

  // Goes on after a missing state and prints its name, so one run lists all that a figure lacks.
  // The Animator must sit on the figure itself.
  static void ExpectStates(engine::SceneObject& figure, const Names& states) {
    for (const std::string& state : states) {
      EXPECT_TRUE(figure.Get<engine::Animator>()->GetController()->Find(state)) << state;
    }
  }

  /// A battle goes on only when a blow's trigger fires.
  static void ExpectBlow(const std::string& figure, const std::string& action) {
    // The clip is read as text under the names of figure and action. If it has several triggers
    // called "attack", the last one is checked.
    const Json clip = Json::Parse(AssetManager::Instance().LoadText(figure + "_" + action));
    Json trigger;
    for (const Json& one : clip["triggers"].Items()) {
      if (one["functionName"].AsText() == "attack") {
        trigger = one;
      }
    }
    // The blow must fall inside the clip, after its first frame and before its end. A clip of 2
    // seconds at 30 frames each has 60, so 1 to 59 would pass. It may not loop either, or one
    // action would strike again and again.
    EXPECT_GT(trigger["frame"].AsInt(), 0) << action;
    EXPECT_LT(trigger["frame"].AsInt(), clip["endTime"].AsDouble() * clip["fps"].AsDouble()) << action;
    EXPECT_FALSE(clip["loop"].AsBool()) << action;
  }
};

TEST_F(CastTest, FightersHaveTheStatesAndPointsOfBattleMapAndDungeon) {
  Names fighters = beasts;
  for (const auto* monster : ConfigRefer::NpcMonsterConfig().Rows()) {
    if (monster->Id.starts_with("npc_") &&
        !monster->Model.empty()) {  // events and levels borrow these figures
      fighters.push_back(monster->Id);
    }
  }
  for (const std::string& name : fighters) {
    SCOPED_TRACE(name);
    engine::SceneObject& figure = Create(name);
    // States are found by their exact names, so action_idle, Idle and idle are three entries even
    // if they look alike. All of them are needed, as battle, map and dungeon don't ask for the
    // same ones.
    ExpectStates(figure, {"action_idle", "action_run", "action_attack", "action_skill", "action_dead",
                          "action_win", "action_fail", "Idle", "Attack", "Death", "Relax", "idle", "run",
                          "fail", "hit", "dizzy", "provoke"});
    for (const char* point : {"point_head", "point_foot", "point_leftfoot", "point_rightfoot", "point_weapon",
                              "point_weapon1", "point_weapon_left", "point_weapon_right", "select"}) {
      EXPECT_TRUE(Utils::FindChild(&figure, point)) << point;
    }
    ExpectBlow(name, "action_attack");
    ExpectBlow(name, "action_skill");

    // The transform is held by reference and follows the animation, while the position at rest is
    // a copy to measure from. Half a second into the attack the point must be more than 0.2 away,
    // which shows that the clip really moves the skeleton.
    const engine::Transform& mouth = Utils::FindChild(&figure, "point_weapon")->Place();
    const engine::Vector3 atRest = mouth.Position();
    figure.Get<engine::Animator>()->SetTrigger("Attack");
    figure.Get<engine::Animator>()->Advance(0.5f);
    EXPECT_GT(glm::distance(mouth.Position(), atRest), 0.2f);
  }
}

TEST_F(CastTest, ArmorBindsToItsBeastsBones) {
  for (const std::string& name : beasts) {
    engine::SceneObject& beast = Create(name);
    for (const char* rank : {"1", "2", "3"}) {
      SCOPED_TRACE(name + " " + rank);
      engine::SceneObject& armor = Create(name + "_armor_" + rank);
      // After binding, the cloth must hang on the beast's own bones. The objects themselves are
      // compared, so a bone of the same name in the armor's skeleton would not do.
      armor.Get<CharacterCustomization>()->BindSkeleton(&beast.Place());
      const auto* cloth = Utils::FindChild(&armor, name + "_armor_" + rank + "_cloth");
      for (const auto& bone : cloth->Get<engine::SkinnedMeshRenderer>()->bones) {
        EXPECT_EQ(&bone->Object(), Utils::FindChild(&beast, bone->Object().Name()));
      }
    }
  }
}

TEST_F(CastTest, EveryUnitHasAModelAndItsClassAFlipBookWithEightFacings) {
  for (const auto* unit : ConfigRefer::UnitStatsConfig().Rows()) {
    ExpectStates(Create("Prefab/Soldier/" + unit->Art_3d), {"idle"});
  }
  for (const auto* troopClass : ConfigRefer::UnitTypeClassConfig().Rows()) {
    const std::string& name = troopClass->Id;
    SCOPED_TRACE(name);
    engine::SceneObject& soldier = Create("Prefab/Battle/_Static/Soldier/" + name + "/" + name);
    SpriteActor& actor = *soldier.Get<SpriteActor>();
    // Walks through the numbers from Attack to Idle1, so each action between them needs its
    // pictures, also one that is added there later.
    for (int action = SoldierActionConstant::Attack; action <= SoldierActionConstant::Idle1; ++action) {
      actor.SetAction(action);
      // A look is a sprite together with its mirroring, so a mirrored picture counts as a facing
      // of its own. Two plain pictures and three that are also used mirrored would give 2 + 3 * 2
      // = 8.
      std::set<std::pair<const engine::Sprite*, bool>> looks;
      for (float angle = 0; angle < 360; angle += 45) {
        const SpriteActionAnimation& facing = *actor.GetAction()->GetActionAnimation(
            SpriteAction::GetDirectionBySpace(angle, actor.space), actor.space);
        // Compares the second frame of each facing, so an animation needs at least two frames;
        // with fewer, at() throws.
        looks.emplace(facing.animation->frames.at(1).sprite.get(), facing.flipX);
      }
      EXPECT_EQ(looks.size(), 8) << action;
    }
    ExpectBlow(name, "action_attack");
    EXPECT_TRUE(AssetManager::Instance().LoadMaterial("TroopSoldierRed_" + name));
  }
}

}  // namespace
