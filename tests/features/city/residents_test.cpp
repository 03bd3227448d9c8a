// What lives in the city beside its buildings: the troops on the parade ground, and the courier.
#include <gmock/gmock.h>

#include "engine/scene/transform.h"
#include "features/city/city_world.h"
#include "framework/core/animation/sprite_actor.h"
#include "game/base/module_catalogue.h"
#include "game/features/city/residents/city_formation.h"
#include "game/features/city/residents/city_intelligence.h"
#include "game/features/city/residents/city_parade.h"
#include "game/features/map_actions/intelligence/intelligence_module.h"
#include "game/features/military/parade/parade_ground_module.h"

using engine::FindActive;
using engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Soldiers by spot.
std::vector<size_t> Blocks() {
  // One count for each spot, in the order of the spots. Each must be active, since what
  // `FindActive` returns is used unchecked.
  std::vector<size_t> counts;
  for (const char* spot : {"formation (1)", "formation (2)", "formation (3)", "formation (4)"}) {
    counts.push_back(FindActive(spot)->GetAllInChildren<SpriteActor>().size());
  }
  return counts;
}

}  // namespace

// The second argument is the number of spots in all. Wishes that fit are left alone (1 + 0 + 2 is
// below 6). Otherwise the largest gives way first: {7, 1, 1} with 4 spots becomes {2, 1, 1}, so
// that small kinds still show.
TEST(Parade, SharesTooFewSpotsAlike) {
  EXPECT_THAT(CityParade::Rerange({1, 0, 2}, 6), ElementsAre(1, 0, 2));
  EXPECT_THAT(CityParade::Rerange({4, 4, 4}, 6), ElementsAre(2, 2, 2));
  EXPECT_THAT(CityParade::Rerange({7, 1, 1}, 4), ElementsAre(2, 1, 1));
  EXPECT_THAT(CityParade::Rerange({7, 1, 1}, 0), ElementsAre(0, 0, 0));
}

TEST(Parade, BlocksFollowTheTroops) {
  CityWorld city;
  city.Set("city_ext", R"("city_troop": {"401": 250, "402": 30})");
  city.Enter();
  // 100 footmen fill a block of 16 soldiers, so 250 make 16, 16 and 8. 100 riders fill a block of
  // 4; 30 of them would be 1.2 and are rounded up to 2.
  EXPECT_THAT(Blocks(), ElementsAre(16, 16, 8, 2));
  city.Set("city_ext", R"("city_troop": {"402": 100})");
  city.Settle();
  // The riders move up to the first spot, and the soldiers of the other three have to be removed,
  // not just left standing.
  EXPECT_THAT(Blocks(), ElementsAre(4, 0, 0, 0));
}

TEST(Parade, CollectedTroopsMarchToTheGateBeforeTheyStand) {
  CityWorld city;
  city.Put("barracks", R"("in_building": {"401": 100})");
  city.Enter();
  city.TapSlot();
  // The answer already counts the troops as the player's. Even so the ground stays empty while the
  // group of 4 marches, and the block of 16 appears only after its arrival; otherwise they would
  // be seen twice.
  city.Answer(R"({"ok": 1, "data": {"set": {"city_ext": [{"uid": 7, "city_troop": {"401": 100}}]}}})");
  EXPECT_EQ(FindActive("template_city_formation")->GetAllInChildren<SpriteActor>().size(), 4u);
  EXPECT_THAT(Blocks(), ElementsAre(0, 0, 0, 0));
  city.Pass(2);
  EXPECT_FALSE(FindActive("template_city_formation"));
  EXPECT_THAT(Blocks(), ElementsAre(16, 0, 0, 0));
}

TEST(Parade, TroopsArriveOnceAlsoWhenNobodyWatches) {
  CityWorld city;
  city.Set("city_ext", R"("city_troop": {"401": 300})");
  city.Enter();
  ParadeGroundModule& parade = ModuleRefer::ParadeGroundModule();
  parade.PlayGotoParadeGroudAnimation(CityWorld::reservedSlot, {{CityWorld::footman, 50}});  // has no place
  parade.PlayGotoParadeGroudAnimation(CityWorld::streetSlot, {{CityWorld::footman, 120}});
  // 300 less the 120 that are marching. The 50 from the slot without a place aren't held back, as
  // no march could ever bring them in.
  EXPECT_EQ(parade.GetTroopsInParadeGround("infantry"), 180);
  city.Leave(false);
  city.Settle();
  // Leaving the city ends the march early, and the 120 are added exactly once: 180 + 120 = 300.
  // The log shows that no count fell below zero on the way.
  EXPECT_EQ(parade.GetTroopsInParadeGround("infantry"), 300);
  EXPECT_EQ(city.world.log.Count("should not less than zero."), 0);
}

TEST(Formation, StandsAroundItsMiddle) {
  const FormationGrid riders{
      .maxColumn = 2, .formationWidth = 50, .formationHeight = 100, .columnPivot = -15};
  // Two columns 50 apart stand at -25 and 25 around the middle, and the pivot of -15 moves them to
  // -40 and 10. The single row lies half its height of 100 back, at -50.
  EXPECT_THAT(riders.Places({1, 0, 0}, {0, 1, 0}), ElementsAre(Vector3(-40, -50, 0), Vector3(10, -50, 0)));
}

TEST(Formation, CarriesAStepAroundTheCornerAndEndsOnce) {
  auto& formation = engine::SceneObject::Create("block").Add<CityFormation>();
  int ends = 0;
  // The path has the same point twice. That leg has no length and must neither stop the march nor
  // spoil its direction.
  formation.StartMoving({{0, 0, 0}, {1, 0, 0}, {1, 0, 0}, {1, 8, 0}}, [&] { ++ends; });
  engine::Step(0);
  engine::Step(0.1f);  // three and a half units
  // Of 3.5 units, 1 goes to the corner and the other 2.5 up the last leg. A step that stopped at
  // each corner would give (1, 0, 0).
  EXPECT_LT(glm::distance(formation.Place().Position(), Vector3(1, 2.5f, 0)), 1e-4f);
  for (int i = 0; i < 5; ++i) {
    engine::Step(0.1f);
  }
  // Destroying the block after its arrival must not report the end again.
  engine::DestroyNow(&formation.Object());
  EXPECT_EQ(ends, 1);
}

TEST(Courier, ComesAtHisTimeAndLeavesWhenHisParcelIsTaken) {
  CityWorld city;
  // 500 seconds after the start of the world's clock, so passing 501 seconds brings him.
  city.Set("intelligence", R"("active_time": 1700000500)");
  city.Enter();
  EXPECT_TRUE(FindActive("countdown"));
  EXPECT_FALSE(FindActive("Soldierraptor"));

  city.Pass(501);
  const engine::Transform& spy = *city.Scene().CityIntelligence->Spy();
  EXPECT_FALSE(FindActive("countdown"));
  EXPECT_EQ(spy.Position(), Vector3(-40, 0, 0));
  EXPECT_EQ(spy.Object().GetAllInChildren<SpriteActor>().size(), 3u);
  EXPECT_EQ(city.Scene().CityIntelligence->CollectHeadParam()->mountPoint, spy.Position());

  city.Scene().CityIntelligence->OnClickBubble(spy.Object());
  city.Settle();
  // The first click has to ask what the parcel holds. A refusal must clear the busy sign, so that
  // the next click can ask again.
  EXPECT_THAT(city.TakeRequests(), ElementsAre("Intelligence:GetInfo"));
  EXPECT_TRUE(FindActive("p_busy"));
  city.Answer(R"({"ok": 0, "code": 1})");
  EXPECT_FALSE(FindActive("p_busy"));
  city.Scene().CityIntelligence->OnClickBubble(spy.Object());
  city.Settle();
  EXPECT_THAT(city.TakeRequests(), ElementsAre("Intelligence:GetInfo"));
  city.Answer(R"({"ok": 1, "payload": {"300001": 2}})");
  city.Scene().CityIntelligence->OnClickBubble(spy.Object());
  city.Settle();
  // The contents are known by now, so this click opens the window without a request. The count of
  // 2 is made up of the opening after the answer and this one.
  EXPECT_THAT(city.TakeRequests(), IsEmpty());
  EXPECT_EQ(city.Opened("IntelligenceCollectUIMediator"), 2);

  // The next visit lies 9000 seconds after the start, far ahead of the clock, so that taking the
  // parcel sends him away and the countdown returns.
  city.Set("intelligence", R"("active_time": 1700009000)");
  ModuleRefer::IntelligenceModule().Collect();
  city.Settle();
  EXPECT_THAT(city.TakeRequests(), ElementsAre("Intelligence:Gain"));
  city.Answer(R"({"ok": 1, "payload": {}})");
  city.Pass(2);
  EXPECT_TRUE(FindActive("countdown"));
  EXPECT_EQ(spy.Position(), Vector3(-75, 0, 0));
}
