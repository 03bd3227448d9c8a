// Marches as the player sends and sees them.
#include "data/config/alliance_building.h"
#include "data/config/beast.h"
#include "data/config/benefits.h"
#include "data/config/map.h"
#include "data/config/map_block.h"
#include "data/config/rural.h"
#include "data/config/troops.h"
#include "data/db/city.h"
#include "data/db/city_ext.h"
#include "data/db/kingdom_map.h"
#include "engine/animation/animator.h"
#include "engine/input/input.h"
#include "engine/screen.h"
#include "features/kingdom/map_story.h"
#include "framework/core/animation/sprite_actor.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/city/residents/city_march_formation.h"
#include "game/features/kingdom/kingdom_mediator.h"
#include "game/features/march/map/march.h"
#include "game/features/march/map/march_path_line.h"
#include "game/features/march/map/march_system.h"
#include "game/features/march/march_module.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/march/selection/troop_selection.h"
#include "game/features/march/units/march_battle_scene.h"
#include "game/features/military/formations/troop_formation_module.h"
#include "game/startup/performance_module.h"
#include "game/ui/notices/game_popup_module.h"

namespace {

using RowState = MarchDatabaseCell::EnumState;

// These are uids, the keys by which CityOf and SendAs find a neighbour's rows on the server.
constexpr int64_t Merlin = 101;
constexpr int64_t Arwen = 102;
constexpr int64_t Morgana = 104;
constexpr int64_t Percival = 105;

int32_t UnitId(const char* id) {
  return ConfigRefer::UnitStatsConfig().s2i(id);
}

class MarchStory : public MapStory {
 protected:
  static int64_t TroopsAtHome() { return ModuleRefer::PlayerModule().CityExt()->GetTroopCountInCity(); }
  static Coordinate Home() { return ModuleRefer::PlayerModule().City()->Location(); }

  // The place comes from the server's row, not from the client's databases. The leading 1 is the
  // same kid that PutOnGround writes.
  Coordinate CityOf(int64_t uid) const {
    const Json city = server.Rows("city", {uid})[0];
    return {1, city["map_x"].AsInt(), city["map_y"].AsInt()};
  }
  // Searches eastwards along the row of the player's city and has no upper end, so a free tile
  // must exist there. The answer depends on what stands on the map at the time of the call: a test
  // that needs the same tile twice has to keep the coordinate.
  static Coordinate Ground(int distance = 7) {
    for (int x = Home().X + distance;; ++x) {
      if (TileAt(x, Home().Y).Type() == TileType::None && !TileAt(x, Home().Y).UseReference()) {
        return {1, x, Home().Y};
      }
    }
  }
  Coordinate PutOnGround(TileType type, int32_t row, int64_t amount = 0) {
    return PutOnGround(Ground(), type, row, amount);
  }
  // A row is found by kid, map_x and map_y, so a second call for the same place changes what
  // stands there. The tests use this to swap a target under an open menu.
  Coordinate PutOnGround(const Coordinate& place, TileType type, int32_t row, int64_t amount = 0) {
    player.Put("kingdom_map", Json::Object({{"kid", 1},
                                            {"map_x", place.X},
                                            {"map_y", place.Y},
                                            {"resource_type", static_cast<int>(type)},
                                            {"resource_id", row},
                                            {"resource_level", 1},
                                            {"resource_amt", amount},
                                            {"size_x", 1},
                                            {"size_y", 1}}));
    return place;
  }
  Driver& TapTile(const Coordinate& place) { return player.TapTile(place.X, place.Y); }
  // Ground() is looked up anew in each call, so repeated calls go to whichever tile is free by
  // then.
  void Occupy() { TapTile(Ground()).Tap("kingdom_slot_occupy").Tap("p_btn_equalize_1").Tap("p_btn_march_1"); }
  void SendAs(int64_t neighbour, const char* type, const Coordinate& goal) {
    // Takes 100 of the first kind listed in the neighbour's city_troop, which therefore must not
    // be empty. The order goes to the server in the neighbour's name and needs no window of the
    // player's.
    const Json troops = server.Rows("city_ext", {neighbour})[0]["city_troop"];
    player.As(std::to_string(neighbour), "March:StartMarch",
              Json::Object({{"x", goal.X},
                            {"y", goal.Y},
                            {"type", type},
                            {"troops", Json::Object({{troops.Members().front().Key(), 100}})}}));
  }
  void Ally(std::initializer_list<int64_t> neighbours) {
    // An alliance the player already has is kept; an AllianceID of 0 becomes 1. The player's own
    // row is written too, so that both sides end up with the same number.
    const int64_t alliance = std::max<int64_t>(1, ModuleRefer::PlayerModule().AllianceID());
    player.Put("user_info", Json::Object({{"uid", Uid()}, {"alliance_id", alliance}}));
    for (const int64_t uid : neighbours) {
      player.Put("user_info", Json::Object({{"uid", uid}, {"alliance_id", alliance}}));
    }
  }

  // Gives the first march that belongs to the uid, or nullptr if there is none. With several
  // marches of one player under way it does not say which one it is.
  static MarchRow RowOf(int64_t uid) {
    return DBRefer::MarchDatabase().First([uid](const MarchDatabaseCell& march) { return march.uid == uid; });
  }
  // Needs both a row and a march that the map's system has already built from it, so it is of use
  // on the map and not in the city.
  static March& MarchOf(int64_t uid) { return *Map().MarchSystem()->GetMarch(RowOf(uid)->march_id); }
  static engine::SceneObject& FormationOf(int64_t uid) {
    return MarchOf(uid).View().Formation()->RootTransform()->Object();
  }
  Driver& TapFormation() {
    const auto& first = FormationOf(Uid()).GetInChildren<Brimwork::SpriteActor>()->Place();
    // Screen points count y from the bottom while TapAt counts from the top, hence the
    // subtraction: on a screen 720 high, a figure at y 200 is tapped at 520.
    const engine::Vector3 point = Map().EngineCamera()->WorldToScreen(first.Position());
    return player.TapAt({point.x, engine::Screen::Height() - point.y});
  }
  void SkipToEndOf(int64_t uid) {
    // Moves the time on by what is left of the current way: with end_time 1300 and a server time
    // of 1240 it skips 60 seconds. A march that has turned round has a new end_time, so a second
    // call brings it home.
    player.Skip(std::chrono::seconds(RowOf(uid)->end_time - ServerTime::Now()));
  }
  void AwaitPhase(MarchPhase phase) {
    // The march is looked up again at each check, because its row may be replaced meanwhile. The
    // row must not vanish before the phase is reached.
    player.Until(
        NameOf(phase), [=] { return MarchOf(Uid()).Phase() == phase; }, 12s);
  }
};

TEST_F(MarchStory, TheBeastOnTheWallIsRecalledForAMarchAfterAQuestion) {
  const int32_t guard = ConfigRefer::BeastConfig().s2i("beast_triceratops");
  player.Open("WallSelectBeastUIMediator").Tap("p_btn_select[Triceratops]").CloseWindows();
  TapTile(Ground()).Tap("kingdom_slot_occupy").Tap("p_btn_equalize_1");
  const std::string cell = "DinosaurCell[" + Beasts::PowerText(guard) + "]";
  // From Hurry to Calm the player goes on without the answer to the named request. The cell is
  // thus tapped and confirmed a second time while the first recall from the wall is still open,
  // and the march must nevertheless get this beast.
  player.Tap(cell).Sees("[beast_patrol_march_tip]").Hurry("Beast:RemoveDefend");
  player.Tap("[id_uppercase_confirm]").Tap(cell).Tap("[id_uppercase_confirm]").Calm().Tap("p_btn_march_1");
  EXPECT_EQ(RowOf(Uid())->i_beast, guard);
}

TEST_F(MarchStory, TroopsAndABeastSlayAMonsterAndComeHome) {
  const int64_t troops = TroopsAtHome();
  const Coordinate lair = PutOnGround(TileType::Monster, ConfigRefer::MonsterConfig().s2i("monster_1"));
  const std::string speed = std::to_string(ConfigRefer::BenefitsConfig().s2i("march_speed"));
  // Both beasts carry the speed benefit, so the travel time depends on the beast whichever of them
  // the cell offers.
  for (const char* beast : {"beast_tyrannosaurus", "beast_triceratops"}) {
    player.Put("beast", Json::Object({{"uid", Uid()},
                                      {"i_beast", ConfigRefer::BeastConfig().s2i(beast)},
                                      {"benefits", Json::Object({{speed, Json::Object({{"skill", 1}})}})}}));
  }
  TapTile(lair)
      .Tap("p_btn_attack")
      .Tap("p_btn_equalize_1")
      .Tap("p_btn_formation#1")
      .Tap("p_beast_table/DinosaurCell#1");
  // Read before the march is sent, since the selection closes then. Comparing it with the row's
  // duration shows that the client's forecast, bonus of the beast included, agrees with what the
  // server made of it.
  const std::string shownTime = player.Read("p_value_march_1");
  player.Tap("p_btn_march_1").SeesNo("MarchSoliderSelectUIMediator").Sees("p_text_discription", "To X:*");
  EXPECT_EQ(Utils::FormatSimpleTime(RowOf(Uid())->Duration()), shownTime);
  EXPECT_NE(RowOf(Uid())->i_beast, 0);
  AwaitOnMap("march_line", 1);
  EXPECT_EQ(OnMap("march_line")[0]->Get<MarchPathLine>()->GetColor(), engine::Color(0, 1, 0));

  SkipToEndOf(Uid());
  AwaitPhase(MarchPhase::Fighting);
  // Six seconds into the fight the monster must still stand on its tile: the map may not clear it
  // before the fight has been shown to its end.
  player.Wait(6s);
  EXPECT_EQ(TileAt(lair.X, lair.Y).Type(), TileType::Monster);
  EXPECT_NE(FormationOf(Uid()).GetInChildren<MarchBattleActor>()->CurrentSkill(), nullptr);
  AwaitPhase(MarchPhase::GoHome);
  // The way back starts at the place of the fight. A figure's offset from there, projected on the
  // direction home, must be positive: on a way towards smaller x that starts at x 10, a figure at
  // 9 gives 1 and passes, while one at 11 gives -1 and would have to walk through its foe.
  const MarchLocalCache& way = MarchOf(Uid()).View().Returning();
  for (const auto& figure : FormationOf(Uid()).Place().Children()) {
    EXPECT_GT(glm::dot(figure->Place().Position() - way.startPosition, way.Direction()), 0)
        << "beyond its foe";
  }
  player.Until("the monster is gone", [&] { return TileAt(lair.X, lair.Y).Type() != TileType::Monster; });
  // The first skip ended the way there; this one ends the way home, after which row, button and
  // march have to be gone.
  SkipToEndOf(Uid());
  player.SeesNo("p_btn_march_queue");
  EXPECT_EQ(Map().MarchSystem()->GetMarchCount(), 0U);
  EXPECT_GT(TroopsAtHome(), troops - 50);
}

TEST_F(MarchStory, ACityTakesItsTapsWhileAnArmyLeavesIt) {
  TapTile({1, Home().X, Home().Y - 6}).Tap("kingdom_slot_occupy");  // it covers most of the city
  // After three seconds the army is still above the city. The tap on the city must open the city's
  // menu and not that of the formation in front of it.
  player.Tap("p_btn_equalize_1").Tap("p_btn_march_1").Wait(3s);
  TapTile(Home()).Sees("[City buffs]");
}

TEST_F(MarchStory, AFormationsMenuShowsHurriesAndRecallsItsMarch) {
  // The goal is 40 tiles away, so the view has to be there before the tile can be tapped.
  LookAt({1, Home().X + 40, Home().Y});
  TapTile(Ground(40)).Tap("kingdom_slot_occupy").Tap("p_btn_march_1");
  player.Skip(std::chrono::seconds(RowOf(Uid())->Duration() / 4));  // the recall needs a way back to walk
  player.Tap("p_btn_march_queue/p_text_discription");
  // The camera follows an object that hangs below the formation's root, so its parent is compared.
  // Going back from the details must release the camera again.
  EXPECT_EQ(Map().KingdomCamera()->FollowTarget()->Parent(), &FormationOf(Uid()).Place());
  player.Tap("kingdom_march_info").Sees("p_text_total_troops", "* troops").Back();
  EXPECT_EQ(Map().KingdomCamera()->FollowTarget(), nullptr);

  const int64_t arrival = RowOf(Uid())->end_time, diamonds = Diamonds();
  Own("item_marchspeed_25", 1);
  // The one item owned is used up by this tap, and the button in its place now buys another. A tap
  // that comes 0.4 seconds later is refused with a toast and costs nothing.
  TapFormation().Tap("kingdom_march_speedup").Tap("p_item_slot_25/p_btn_use").Wait(0.4s);
  player.Tap("p_item_slot_25/p_btn_buy_and_use").Sees("[toast_offer_changed]");
  EXPECT_EQ(Diamonds(), diamonds) << "that tap was meant for one more item";
  const int64_t earlier = RowOf(Uid())->end_time;
  EXPECT_LT(earlier, arrival);
  // A different item was not touched just before, so its first tap buys and uses it, and the
  // arrival moves forward once more.
  player.Tap("p_item_slot_50/p_btn_buy_and_use").Tap("MarchSpeedUpMediator/p_comp_btn_close");
  EXPECT_LT(RowOf(Uid())->end_time, earlier);

  // The recall has been confirmed but not answered when the player opens the speed-up window and
  // taps a purchase. Once the answer is in, the march is on its way home, so the window must close
  // without the diamonds being spent.
  TapFormation().Tap("kingdom_march_callback").Hurry("Item:UseItem").Tap("[id_uppercase_use]").Wait(1s);
  const int64_t left = Diamonds();
  TapFormation().Wait(1s).Tap("kingdom_march_speedup").Tap("p_item_slot_50/p_btn_buy_and_use");
  player.Calm().SeesNo("MarchSpeedUpMediator").Sees("[toast_closed_too_soon]");
  EXPECT_EQ(Diamonds(), left) << "it was to hurry the way there";
  AwaitPhase(MarchPhase::GoHome);
  player.Tap("p_btn_march_queue/p_text_discription").Tap("kingdom_march_info").Back();  // the view is there now
  // The drag of 200 pixels leaves the army away from the middle of the view. Without it the
  // distance measured below would have nothing to shrink from.
  TapFormation().Sees("kingdom_march_info").Back().DragAt({640, 300}, {440, 300}).Wait(1s);

  MarchFormation& formation = *MarchOf(Uid()).View().Formation();
  const auto distance = [&] {
    return glm::distance(Map().KingdomCamera()->GetLookAtPosition(), formation.GetMiddle());
  };
  const float before = distance();
  // Following has to glide. If the view is 8 units off, it must still be more than 4 away after
  // 0.04 seconds, and closer than 1 after another half second.
  formation.OnTap();
  player.Wait(0.04s);
  EXPECT_GT(distance(), before / 2) << "the view leaps";
  player.Wait(0.5s);
  EXPECT_LT(distance(), 1);
}

TEST_F(MarchStory, WhoeverLooksAfterHisArmyNoLongerPlacesABuilding) {
  Occupy();
  // Halfway there the march still has its button in the queue and a formation to look at.
  player.Skip(std::chrono::seconds(RowOf(Uid())->Duration() / 2));
  const int32_t tower = ConfigRefer::AllianceBuildingsConfig().s2i("alliance_tower_2");
  const Coordinate beside(1, Home().X - 3, Home().Y);
  Map().Mediator().BeginPlaceAllianceFortress(Map().GridMap()->GetWorldCoordinateAt(beside), tower);
  // Tapping the march takes the view off the building site and opens the march's menu, so the
  // placing that was begun has to end with it.
  player.Sees("p_btn_place").Wait(1s).Tap("p_btn_march_queue/p_text_discription").Sees("kingdom_march_info");
  player.SeesNo("AllianceFortressPlaceBanner");
}

TEST_F(MarchStory, TroopsWalkToWhereTheirCityHasGotItsNewPlace) {
  const std::string self = std::to_string(Uid());
  Occupy();
  player.Skip(10min);
  // Sends the recall directly in the player's name, without the menu. The march must be on its way
  // home before the city moves, since the test is about a return that has already been laid out.
  player.As(self, "March:RecallMarch", Json::Object({{"k", 1}, {"march_id", RowOf(Uid())->march_id}}));
  AwaitPhase(MarchPhase::GoHome);
  player.Put("city", Json::Object({{"uid", Uid()}, {"clear_away", 2}}));
  player.As(self, "City:Replace", Json::Object()).Wait(1s);
  // The view holds a way that was worked out when the return began. It must be worked out again
  // after the move: its end is compared with one calculated afresh from the present row.
  EXPECT_EQ(MarchOf(Uid()).View().Returning().endPosition,
            MarchLocalCache::Calculate(*RowOf(Uid())).endPosition);
}

TEST_F(MarchStory, ALowFrameRateRebuildsAnArmyWithoutDoublingIt) {
  Occupy();
  const auto figures = [] { return FormationOf(Uid()).Place().ChildCount(); };
  // The figures come in over several frames. Waiting for more than ten and one second longer gives
  // a steady number to compare with after the rebuild.
  player.Until("the army is there", [&] { return figures() > 10; }).Wait(1s);
  const auto& army = FormationOf(Uid());
  // With true the search includes inactive objects. The beast's animator is found that way and not
  // without it, so the beast has been built but is switched off until it has left the city.
  EXPECT_NE(army.GetInChildren<engine::Animator>(true), nullptr);
  EXPECT_EQ(army.GetInChildren<engine::Animator>(), nullptr) << "the beast is still in the city";
  const size_t before = figures();
  ModuleRefer::PerformanceModule().FakeLowFPS = true;
  // Two calls follow each other with no frame between them. Old figures that were merely marked
  // for removal, or a rebuild started twice, would show up in the count below.
  ModuleRefer::PerformanceModule().OnLowFPS();
  ModuleRefer::PerformanceModule().OnLowFPS();
  player.Wait(1s);
  EXPECT_EQ(figures(), before);
  EXPECT_NE(FormationOf(Uid()).Place().Find("BeastBubble2D"), nullptr);
}

TEST_F(MarchStory, MarchesFillTheBarAndTheSlots) {
  const int slots = ModuleRefer::MarchModule().GetMaxSlotCount();
  for (int march = 0; march < slots; ++march) {
    Occupy();
    player.Skip(2min);
  }
  // The closed bar shows two marches and the button names the rest: with five slots it reads "3
  // more".
  EXPECT_EQ(player.Count("p_btn_march_queue"), 2);
  player.Sees("p_btn_expand", std::to_string(slots - 2) + " more").Tap("p_btn_expand");
  EXPECT_EQ(player.Count("p_btn_march_queue"), slots);
  player.Tap("p_btn_quest_chapter").CloseWindows();  // the list leaves it free
  // With the slots full, one more order leads to an explanation with a way to the research, in
  // place of the selection.
  TapTile(Ground()).Tap("kingdom_slot_occupy").Sees("[march_slots_full_description]");
  player.Tap("[id_uppercase_go_to_research_lab]").Sees("ResearchDetailMediator");
}

TEST_F(MarchStory, TroopsThatComeHomeCanBeChosenAtOnce) {
  Occupy();
  SkipToEndOf(Uid());
  // The troops have arrived and are called back, so they are still walking home while the next
  // selection is opened.
  player.Tap("p_btn_call_back").Tap("[id_uppercase_confirm]");
  TapTile(Ground(12)).Tap("kingdom_slot_occupy").Tap("p_btn_equalize_1");
  const std::string chosen = player.Read("p_value_troop_amount");
  // The amount is written with one character in front of the number, which substr cuts off before
  // the conversion.
  const int64_t there = std::stoll(player.Read("p_soldier_table/p_value_item_amount").substr(1));
  player.Open("EmbassyUIMediator");  // covers the selection
  SkipToEndOf(Uid());
  player.Back();
  // The return must raise the number on hand in the open selection without touching what the
  // player had already chosen, and the beast must no longer count as away.
  EXPECT_GT(std::stoll(player.Read("p_soldier_table/p_value_item_amount").substr(1)), there);
  player.Sees("p_value_troop_amount", chosen)
      .Sees("p_beast_table")
      .SeesNo("p_beast_table/[beast_status_away]");
}

TEST_F(MarchStory, TheGameAsksAfterAMarchWhoseArrivalItHasMissed) {
  Occupy();
  // The fault drops the push about the arrival, so the client's row still says marching although
  // its end_time has passed.
  server.Faults(R"([{"kind": "miss"}])");
  SkipToEndOf(Uid());
  EXPECT_EQ(RowOf(Uid())->state, RowState::marching) << "the push was lost";
  // Within 14 seconds the client has to ask the server by itself. The button to call the troops
  // back shows that it has learnt of the arrival; the same is then repeated for the way home.
  player.Wait(14s).Tap("p_btn_call_back").Tap("[id_uppercase_confirm]").Sees("p_btn_speed_up");
  SkipToEndOf(Uid());
  player.Sees("p_btn_march_queue").Wait(14s).SeesNo("p_btn_march_queue");
  EXPECT_EQ(Map().MarchSystem()->GetMarchCount(), 0U);
}

TEST_F(MarchStory, GatherersAreTrimmedToTheMineAndFoundAgainAfterAVisitToTheCity) {
  const Coordinate mine =
      PutOnGround(TileType::Mine, ConfigRefer::BlockResourceTileConfig().s2i("mine_gold_1"), 3000);
  // The mine holds 3000, and the chosen troops are cut down until they carry about that much. The
  // pattern accepts a load slightly above it, since soldiers are whole.
  TapTile(mine).Tap("kingdom_slot_gather").Sees("p_value_troop_load", "3,0*").Tap("p_btn_march_1");
  // Leaving for the city and coming back makes the map build its marches anew from the rows, and
  // the vehicle has to be there again.
  player.GoTo("").GoTo("KingdomScene");
  player.Until("the vehicle drives", [] { return FormationOf(Uid()).Place().Find("Vehicle") != nullptr; });
  SkipToEndOf(Uid());
  player.Skip(100s).Tap("p_btn_call_back").Tap("[id_uppercase_confirm]");
  EXPECT_EQ(RowOf(Uid())->state, RowState::goHome);
  // At least 100 of the 3000 must have been taken from the mine during the 100 seconds of
  // gathering.
  EXPECT_LE(DBRefer::KingdomMapDatabase().FindCell(1, mine.X, mine.Y)->resource_amt, 2900);
}

TEST_F(MarchStory, AChosenNumberFollowsALimitThatFalls) {
  // With 9000 soldiers at home it is the limit and not the supply that bounds the number.
  const Json troops = Json::Object({{std::to_string(UnitId("infantry_t4")), 9000}});
  player.Put("city_ext", Json::Object({{"uid", Uid()}, {"city_troop", troops}}));
  player.Open("MarchSoliderSelectUIMediator").Type("p_soldier_table/p_input_count", "7500");
  player.Sees("p_value_troop_amount", "7,500/7,800");
  // Without the benefits the limit falls from 7,800 to 6,800. The 7,500 typed before no longer fit
  // and become 6,800, in the total as well as in the field itself.
  player.Put("user_benefit", Json::Object({{"uid", Uid()}, {"benefits", Json::Object()}}));
  player.Sees("p_value_troop_amount", "6,800/6,800").Sees("p_soldier_table/p_input_count", "6,800");
}

TEST_F(MarchStory, ATabulatorLeadsThroughAllTroopsAlsoThoseOutOfSight) {
  player.Open("MarchSoliderSelectUIMediator").Tap("p_soldier_table/p_input_count");
  const size_t kinds = ModuleRefer::TroopFormationModule().GetCitySoldierInfos().size();
  for (size_t i = 0; i < kinds; ++i) {
    // Typing one soldier into a field and moving on must also reach rows that first have to scroll
    // into view. Every kind then has one soldier, so the total equals the number of kinds. The
    // comparison of two characters expects that number to have one digit.
    engine::InputQueue::Type("1");
    engine::InputQueue::KeyDown(engine::Key::Tab);
    player.Wait(100ms);
  }
  EXPECT_EQ(player.Read("p_value_troop_amount").substr(0, 2), std::to_string(kinds) + "/");
  engine::InputQueue::Type("2");
  const std::string seen = std::to_string(player.Wait(100ms).Count("p_soldier_table/p_input_count"));
  // Numbering after # starts at one, so the count of visible fields names the last of them. The
  // Tab pressed there must not have moved the keyboard away.
  EXPECT_EQ(player.Read("p_soldier_table/p_input_count#" + seen), "2") << "the last row keeps the keyboard";
}

TEST_F(MarchStory, AnAttackAsksBeforeItEndsThePeaceShield) {
  player.Put("city", Json::Object({{"uid", Uid()}, {"peace_shield_job_id", 999}}));
  TapTile(CityOf(Morgana)).Tap("kingdom_castle_attack").Tap("p_btn_march_1").Sees("MessageBoxTwoMediator");
  // As long as the question is open, nothing may have been sent. Agreeing sends the march, and
  // that ends the shield.
  EXPECT_EQ(RowOf(Uid()), nullptr);
  player.Tap("[id_uppercase_confirm]").SeesNo("MarchSoliderSelectUIMediator");
  EXPECT_NE(RowOf(Uid()), nullptr);
  EXPECT_EQ(ModuleRefer::PlayerModule().City()->peace_shield_job_id, 0);
}

TEST_F(MarchStory, AScoutsLateAnswerLeavesTheNextSelectionOpen) {
  TapTile(CityOf(Morgana)).Tap("kingdom_common_scout").Hurry("March:StartMarch").Tap("p_btn_scout");
  // This selection opens while the scout's order is still unanswered. When the answer arrives it
  // may close the scout's own window but not this one, which must still be able to send its march.
  TapTile(CityOf(Morgana)).Tap("kingdom_castle_attack").Sees("MarchSoliderSelectUIMediator");
  player.Calm().Wait(1s).Sees("MarchSoliderSelectUIMediator");
  EXPECT_NE(RowOf(Uid()), nullptr);
  player.Tap("p_btn_march_1").SeesNo("MarchSoliderSelectUIMediator");
}

TEST_F(MarchStory, AnOrderThatIsGivenBeforeTheLastAnswerIsNotLost) {
  // Counts the player's rows in the client's database, so a march counts once the client has heard
  // of it.
  const auto areUnderWay = [](size_t count) {
    return DBRefer::MarchDatabase().All([&](const auto& march) { return march.uid == Uid(); }).size() ==
           count;
  };
  player.Hurry("March:StartMarch");
  Occupy();
  player.Back();
  // The second order is given on the basis of troops that the first one has already taken. When
  // the first answer arrives the selection changes, so the order is held back with a toast and
  // needs a second tap.
  TapTile(Ground(12)).Tap("kingdom_slot_occupy").Tap("p_btn_march_1").Calm();
  player.Sees("[toast_march_selection_changed]");
  EXPECT_TRUE(areUnderWay(1)) << "the beast and many troops are gone: the player looks again";
  player.Tap("p_btn_march_1").SeesNo("MarchSoliderSelectUIMediator");
  EXPECT_TRUE(areUnderWay(2));

  TapTile(CityOf(Morgana)).Tap("kingdom_common_scout").Hurry("March:StartMarch").Tap("p_btn_scout");
  // Two scouts ordered in quick succession must both leave without a further look. With the two
  // marches from before that makes four.
  TapTile(CityOf(Percival)).Tap("kingdom_common_scout").Tap("p_btn_scout").Calm();
  player.SeesNo("ScoutConfirmUIMediator");
  EXPECT_TRUE(areUnderWay(4));
}

TEST_F(MarchStory, TheServersQuestionsOutliveTheSelection) {
  const Coordinate ground = Ground();
  SendAs(Morgana, "encamp", ground);
  // Her army is on its way to the same tile, so the server asks before it sends the player's.
  // Answering no leaves the player without a march.
  TapTile(ground).Tap("kingdom_slot_occupy").Tap("p_btn_march_1").Sees("[march_target_incoming_description]");
  player.Tap("[id_uppercase_no]");
  EXPECT_EQ(RowOf(Uid()), nullptr);

  TapTile(ground).Tap("kingdom_slot_occupy");
  // She arrives while the selection is open, so the order meets a camp that was not there when the
  // menu was opened. Agreeing turns the occupation into an attack on it.
  SkipToEndOf(Morgana);
  player.Tap("p_btn_march_1").Sees("[march_camp_taken_confirm]").Tap("[id_uppercase_yes]");
  EXPECT_EQ(RowOf(Uid())->sub_type, MarchDatabaseCell::EnumSubType::encamp_attack);
}

TEST_F(MarchStory, HuntersStayAtHomeWhenTheirPreyIsGone) {
  const Coordinate lair = PutOnGround(TileType::Monster, ConfigRefer::MonsterConfig().s2i("monster_1"));
  TapTile(lair).Sees("p_btn_attack");
  // The menu still belongs to the first monster when another kind takes its place. The order must
  // not fall on the new one.
  PutOnGround(lair, TileType::Monster, ConfigRefer::MonsterConfig().s2i("monster_4"));
  player.Tap("p_btn_attack").Tap("p_btn_march_1").Sees("[That monster has been slain*]").CloseWindows();
  EXPECT_EQ(RowOf(Uid()), nullptr);

  TapTile(lair).Tap("p_btn_attack");
  // This time a mine with an owner replaces the monster while the selection is open. The march
  // would otherwise become an attack on a player.
  player.Put("kingdom_map", Json::Object({{"kid", 1},
                                          {"map_x", lair.X},
                                          {"map_y", lair.Y},
                                          {"resource_type", static_cast<int>(TileType::Mine)},
                                          {"owner_id", Morgana}}));
  player.Tap("p_btn_march_1").Sees("[That monster has been slain*]").SeesNo("MarchSoliderSelectUIMediator");
  EXPECT_EQ(RowOf(Uid()), nullptr);
  player.CloseWindows();

  const auto mineId = [](const char* id) { return ConfigRefer::BlockResourceTileConfig().s2i(id); };
  const Coordinate mine = PutOnGround(TileType::Mine, mineId("mine_gold_4"), 12'000);
  TapTile(mine).Tap("kingdom_slot_gather").Sees("GatherMonsterMediator");
  // The player has accepted a fight against the first mine's guard, so a different mine on the
  // same tile must stop the march as well.
  PutOnGround(mine, TileType::Mine, mineId("mine_gold_10"), 30'000);  // with a stronger guard
  player.Tap("p_btn_attack").Tap("p_btn_march_1").Sees("[That mine has been emptied*]");
  EXPECT_EQ(RowOf(Uid()), nullptr);
}

TEST_F(MarchStory, AnotherLordWhoHasComeUnderTheOpenMenuIsNotAttackedUnasked) {
  const Coordinate mine =
      PutOnGround(TileType::Mine, ConfigRefer::BlockResourceTileConfig().s2i("mine_gold_1"), 300'000);
  SendAs(Morgana, "gather", mine);
  SkipToEndOf(Morgana);
  TapTile(mine).Sees("kingdom_castle_attack");
  // Only the owner changes and the mine stays. The player chose to attack Morgana, so with
  // Percival there the server has to ask first, and no row may exist before the answer.
  player.Put("kingdom_map",
             Json::Object({{"kid", 1}, {"map_x", mine.X}, {"map_y", mine.Y}, {"owner_id", Percival}}));
  player.Tap("kingdom_castle_attack").Tap("p_btn_march_1").Sees("[march_mine_taken_confirm]");
  EXPECT_EQ(RowOf(Uid()), nullptr);
}

TEST_F(MarchStory, QuickSelectClearsWhatItWouldChoose) {
  TapTile(Ground()).Tap("kingdom_slot_occupy");
  const std::string all = player.Read("p_value_troop_amount");
  // The first tap leaves the total as it was. The second finds exactly the choice that the button
  // makes and clears it, and the third makes it again. After equalizing the choice differs, so one
  // tap fills it up and does not clear it.
  player.Tap("p_btn_quick_queue_1").Sees("p_value_troop_amount", all).Tap("p_btn_quick_queue_1");
  player.Sees("p_value_troop_amount", "0/*").Tap("p_btn_quick_queue_1");
  player.Sees("p_value_troop_amount", all).Tap("p_btn_equalize_1").Tap("p_btn_quick_queue_1");
  player.Sees("p_value_troop_amount", all);
}

TEST_F(MarchStory, AnEnemyIsRedAndAStrangerIsThereOnlyWhileInView) {
  // A march against the player's city is red, and one that merely camps nearby is white.
  SendAs(Morgana, "attack", Home());
  SendAs(105, "encamp", Ground());
  EXPECT_EQ(MarchUtils::GetMarchPathColor(*RowOf(Morgana)), engine::Color(1, 0, 0));
  EXPECT_EQ(MarchUtils::GetMarchPathColor(*RowOf(105)), engine::Color(1, 1, 1));
  AwaitOnMap("march_line", 2);
  // Far from home one of the two lines goes, and it has to come back with the view. The visit to
  // the city afterwards must restore both from the rows.
  LookAt({1, 425, 425});
  AwaitOnMap("march_line", 1);
  LookAt(Home());
  AwaitOnMap("march_line", 2);
  player.GoTo("").GoTo("KingdomScene");
  AwaitOnMap("march_line", 2);
}

TEST_F(MarchStory, AnAllysEmbassyCapsTheReinforcementWhichCanBeRecalled) {
  Ally({Merlin});
  const std::string room = std::to_string(ConfigRefer::BenefitsConfig().s2i("embassy_room"));
  // The benefit sets the ally's room to 2000, which has to appear both as the capacity and as the
  // maximum of the selection.
  const Json benefits = Json::Object({{room, Json::Object({{"building", 2000}})}});
  player.Put("user_benefit", Json::Object({{"uid", Merlin}, {"benefits", benefits}}));
  // Closing the question about capacity must not lead on to the selection, which opens by the
  // confirm button alone.
  TapTile(CityOf(Merlin))
      .Tap("kingdom_castle_reinforce")
      .Tap("MarchReinforceConfirmMediator/p_comp_btn_close");
  player.SeesNo("MarchSoliderSelectUIMediator");
  TapTile(CityOf(Merlin)).Tap("kingdom_castle_reinforce").Sees("p_progress_bar_capacity_value", "0/2,000");
  player.Tap("p_btn_confirm").Sees("p_value_troop_amount", "2,000/2,000").Tap("p_btn_march_1");
  SkipToEndOf(Uid());
  TapTile(CityOf(Merlin))
      .Tap("kingdom_castle_reinforce_info")
      .Tap("p_btn_action")
      .Tap("[id_uppercase_confirm]");
  player.SeesNo("p_btn_action");
  EXPECT_EQ(RowOf(Uid())->state, RowState::goHome);
}

TEST_F(MarchStory, WhoeverIsSentHomeWhileHisLordIsAskedNeedsNoRecall) {
  Ally({Merlin});
  TapTile(CityOf(Merlin)).Tap("kingdom_castle_reinforce").Tap("p_btn_confirm").Tap("p_btn_march_1");
  SkipToEndOf(Uid());
  TapTile(CityOf(Merlin)).Tap("kingdom_castle_reinforce_info").Tap("p_btn_action");
  // The ally sends the troops away while the player's own confirmation is still open. Confirming
  // then asks for something that has already happened and must pass without an error message.
  player.As("Merlin", "City:SendEmbassyTroopBack", Json::Object({{"back_uid", Uid()}}));
  player.Tap("[id_uppercase_confirm]").Wait(1s).SeesNo("[id_uppercase_oops]");
}

TEST_F(MarchStory, TheEmbassySendsOneGuestHomeAndThenAll) {
  Ally({Merlin, Arwen});
  SendAs(Merlin, "reinforce", Home());
  SendAs(Arwen, "reinforce", Home());
  // Ten minutes are enough for both guests to arrive. With 100 soldiers from each, the total falls
  // from 200 to 100 and then to the empty list, where the button for sending all has no more use.
  player.Skip(10min).GoTo("").TapBuilding("embassy").Tap("city_building_reinforce_info");
  player.Sees("p_text_total_troops", "200/*").Tap("p_btn_action#1").Sees("p_text_total_troops", "100/*");
  player.Tap("p_btn_send_all").Sees("p_text_no_content_hint").SeesNo("p_btn_send_all");
}

TEST_F(MarchStory, TheOlderSelectionSendsAMarchToo) {
  ModuleRefer::MarchModule().IsEnableRefactorMarchUI = false;
  // In the older selection the first tap already clears the choice, so the second is needed to
  // fill it before the march can leave.
  TapTile(Ground()).Tap("kingdom_slot_occupy").Tap("p_btn_quick_queue_1").Sees("p_value_troop_amount", "0/*");
  player.Tap("p_btn_quick_queue_1").Tap("p_btn_march_1").SeesNo("MarchSoliderSelectMediator");
  EXPECT_NE(RowOf(Uid())->i_beast, 0);
}

using CityMarchStory = Story;

TEST_F(CityMarchStory, TroopsWalkToTheMonstersOfAnAreaAndFightBeforeTheReplay) {
  // The swamp gets a different value from the other four areas, and it is the swamp's formation
  // that is looked up below.
  Json areas = Json::Object();
  for (const char* open : {"area_town", "area_fields", "area_forest", "area_hills"}) {
    areas.Set(std::to_string(ConfigRefer::RuralSlotGroupConfig().s2i(open)), 200);
  }
  areas.Set(std::to_string(ConfigRefer::RuralSlotGroupConfig().s2i("area_swamp")), 100);
  player.Put("city_ext", Json::Object({{"uid", Uid()}, {"block_info", areas}}));
  player.Open("RuralMonsterUnlockUIMediator")
      .Tap("p_btn_attack")
      .Sees("p_value_march_1", "*:1*")
      .Tap("p_btn_march_1");
  player.Sees("HudCityMarchMediator");
  const int32_t swamp = ConfigRefer::RuralSlotGroupConfig().s2i("area_swamp");
  for (const auto& figure : CityMarchFormation::OfSlotGroup(swamp)->Place().Children()) {
    // Measured from the parent, a figure may stand at most 1.8 units off, or it would walk beside
    // the road.
    EXPECT_LT(glm::distance(figure->Place().Position(), figure->Place().Parent()->Position()), 1.8F)
        << "beside its road";
  }
  ModuleRefer::GamePopupModule().ShowGamePopup(
      "DailySigninUIMediator");  // such news would keep the replay away
  // Ten seconds later the march still shows and the news has to wait. The enemy's name belongs to
  // the replay, which follows the fight in the city.
  player.Wait(10s).Sees("HudCityMarchMediator").SeesNo("DailySigninUIMediator");
  player.Sees("p_text_name_enemy", "Woolly mammoth");
}

TEST_F(CityMarchStory, ASelectionStaysUnderItsMaximumAndIsTrimmedToALoad) {
  TroopSelection::Rows rows;
  for (const char* unit : {"infantry_t1", "infantry_t2"}) {
    rows.push_back(std::make_shared<SoldierInfo>());
    rows.back()->unitId = UnitId(unit);
    rows.back()->totalCount = 500;
  }
  TroopSelection selection(rows);
  // The stronger unit is named first, although its row comes second.
  const auto counts = [&] { return std::pair(rows[1]->selectedCount, rows[0]->selectedCount); };
  using Counts = decltype(counts());
  selection.SetMaximum(800);
  selection.MaxSelection();
  // Filling up starts with the stronger unit: 500 of the 800 go to infantry_t2 and the remaining
  // 300 to infantry_t1.
  EXPECT_EQ(counts(), Counts(500, 300));
  selection.SetCount(UnitId("infantry_t1"), 450);
  // The 450 asked for are cut to 300, because the other row already holds 500 of the 800. A row
  // does not take from its neighbour.
  EXPECT_EQ(counts(), Counts(500, 300));
  selection.SetMaximum(600);
  // Lowering the maximum by 200 takes them from the weaker unit first.
  EXPECT_EQ(counts(), Counts(500, 100));
  selection.Equalize(2);
  // Half of the 1000 soldiers is 500, within the maximum of 600, and both rows give the same
  // share.
  EXPECT_EQ(counts(), Counts(250, 250));
  const int64_t each = ConfigRefer::UnitStatsConfig().Find(UnitId("infantry_t2"))->Load;
  // The load is one more than 100 soldiers can carry, so a further one is needed. The stronger
  // unit supplies all 101 and the weaker one is dropped.
  selection.TrimToLoad(static_cast<int64_t>(TroopSelection::WithBenefits(100 * each)) + 1, 0);
  EXPECT_EQ(counts(), Counts(101, 0));
}

TEST_F(CityMarchStory, AFormationsGridsGrowWithItsFamilies) {
  const auto layoutOf = [](const char* unit, int64_t count) {
    return FormationLayout({{UnitId(unit), count}}, "");
  };
  // The number of figures rises in steps: 999 soldiers show four, one soldier more shows ten, and
  // 10000 show fifteen.
  EXPECT_EQ(layoutOf("ranged_t1", 999).Figures().size(), 4U);
  EXPECT_EQ(layoutOf("ranged_t1", 1000).Figures().size(), 10U);
  EXPECT_EQ(layoutOf("ranged_t1", 10000).Figures().size(), 15U);
  const FormationLayout mixed(
      {{UnitId("ranged_t1"), 1}, {UnitId("infantry_t1"), 5000}, {UnitId("infantry_t2"), 5000}},
      "beast_triceratops");
  const auto& figures = mixed.Figures();
  // The two infantry units share one block of twelve, followed by the beast and then the four
  // figures for the single ranged soldier. The indices below rely on that order.
  ASSERT_EQ(figures.size(), 12U + 1 + 4);
  EXPECT_EQ(std::pair(figures[11].id, figures[11].columnIndex),
            std::pair(std::string("infantry_riot_squad"), 7));
  EXPECT_TRUE(figures[12].isBeast);
  EXPECT_EQ(figures[13].id, figures[14].id);  // one class fills the other's cells
  // Offsets fall from front to back, so the list begins with the foremost figures.
  EXPECT_TRUE(std::ranges::is_sorted(figures, std::greater(),
                                     [](const FigurePlace& place) { return place.localOffset.z; }));
}

}  // namespace
