// The hospital, the wall and the beast in the streets.
#include "features/beast/beast_story.h"
#include "game/base/scene_refer.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/residents/city_dino_walk.h"

TEST_F(BeastStory, OneBeastAtATimeIsTreatedSpedUpAndCollected) {
  player.TapBuilding("dinosaur_hospital").Tap("city_building_beast_healing").Tap("p_btn_select[Stegosaurus]");
  player.Tap("[id_uppercase_confirm]").Sees("p_text_left_time", "*35:*");
  player.Tap("p_btn_select[Pterosaur]").Sees("[Stegosaurus is being treated.]");
  player.Tap("p_btn_speed_up").Tap("[id_uppercase_use]").Wait(1s).CloseWindows();
  EXPECT_LT(Owned("item_beast_healing_speedup_15m"), 10);
  // Of the 35 minutes the speed-up has taken 15, so 25 more are enough to finish the treatment.
  player.Skip(25min)
      .Open("BeastHospitalUIMeidator")
      .Tap("p_btn_collect")
      .Sees("[Stegosaurus is well again.]");
  EXPECT_EQ(Beast("stegosaurus").stamina, 100);
}

TEST_F(BeastStory, AnExhaustedBeastIsHealedByDiamondsAndTakesOverTheWall) {
  const int64_t diamonds = Diamonds();
  player.Open("WallSelectBeastUIMediator").Tap("p_btn_select[Triceratops]").Tap("p_btn_select[Pterosaur]");
  player.Sees("p_value_b", "60").Tap("p_btn_b").Sees("p_btn_remove[Pterosaur]");
  EXPECT_EQ(Diamonds(), diamonds - 60);
  // The wall has one guard: choosing the Pterosaur has to release the Triceratops that was chosen
  // first.
  EXPECT_EQ(Beast("triceratops").is_defend, 0);
}

TEST_F(BeastStory, WhoHasJustTakenOverTheWallStaysWhenTheGuardBeforeIsCalledBack) {
  player.Open("WallSelectBeastUIMediator").Tap("p_btn_select[Triceratops]").Hurry("Beast:SetDefend");
  // The Triceratops is called back while the order for its successor is still under way. The call
  // must concern the Triceratops alone and not empty the wall.
  player.Tap("p_btn_select[Tyrannosaurus]").Tap("p_btn_remove[Triceratops]").Calm();
  player.Sees("p_btn_remove[Tyrannosaurus]");
}

TEST_F(BeastStory, ABeastWalksTheStreets) {
  engine::SceneObject& walk = dynamic_cast<CityDinoWalk&>(*SceneRefer::CityScene()->DinoWalk).Object();
  // Looks up the last child at each call, so the wait also notices a beast that is added later.
  const auto beast = [&] { return walk.Place().Children().back(); };
  player.Until("a beast is there", [&] { return beast()->Name().starts_with("beast_"); });
  const engine::Vector3 before = beast()->Place().Position();
  player.Wait(2s);
  // Height is left out of the distance. Two seconds of walking make about 1.1 units, give or take
  // 0.3.
  EXPECT_NEAR(glm::distance(engine::Vector2(beast()->Place().Position()), engine::Vector2(before)), 1.1, 0.3);
}

TEST(CityDinoWalk, DrawsABeastByItsPower) {
  // The powers add up to 400. 0.25 of that is 100, which still belongs to the first beast, and
  // 0.26 is 104, which falls to the second. Without any power the first is taken, and an empty
  // list gives -1.
  EXPECT_EQ(CityDinoWalk::RandomBeast({100, 300}, 0.25f), 0);
  EXPECT_EQ(CityDinoWalk::RandomBeast({100, 300}, 0.26f), 1);
  EXPECT_EQ(CityDinoWalk::RandomBeast({0, 0}, 0.9f), 0);
  EXPECT_EQ(CityDinoWalk::RandomBeast({}, 0.5f), -1);
}
