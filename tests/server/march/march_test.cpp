// Marches on the world's clock.
#include "server/op/march.h"
#include "server/db/alliance_job.h"
#include "server/db/city.h"
#include "server/db/city_ext.h"
#include "server/db/mail.h"
#include "server/db/user_info.h"
#include "server/db/user_profile.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_economy/technology.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/stamina.h"
#include "server/features/march/marches.h"
#include "server/features/march/peace_shield.h"
#include "server/features/march/travel.h"
#include "server/op/alliance.h"
#include "server/op/alliance_tech.h"
#include "server/op/city.h"
#include "server/op/item.h"
#include "server/op/map.h"
#include "server/op/pvp.h"
#include "server/table/alliance_research_group.h"
#include "server/table/benefits.h"
#include "server/table/block_resource_tile.h"
#include "server/table/mail.h"
#include "server/table/monster.h"
#include "server/table/resource_main.h"
#include "server/table/unit_stats.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// Sends marches from a player's city, moves the clock to their end and compares stamina, goods,
// troops, mails and map before and after. The fixture gives the acting player an army; a test puts
// a goal on free ground, builds an Order, hands it to Send and follows it with SkipToEndOf. Each
// leg has its own end_time, so the way home needs a fresh copy from Marches. The acting player is
// whoever uid names, and tests swap it to play several sides. Unaccounted checks that no soldier
// is lost or counted twice.
class MarchTest : public ServerTest {
 protected:
  MarchTest() { Give("infantry_t2", 3000); }

  op::MarchStartMarch Order(const char* type, const Tile& to, int64_t soldiers = 1000) {
    return {.x = to.x, .y = to.y, .troops = {{GoodsId("infantry_t2"), soldiers}}, .type = type};
  }
  /// Free ground near the player's city.
  Tile Ground() {
    // Walks along y from a tile 20 east of the city until one is free. Nothing is reserved: a
    // second call gives the same tile unless something has been put there meanwhile.
    return Ask([](Call& call) {
      Tile tile{HomeKingdom, HomeOf(call).x + 20, HomeOf(call).y};
      while (!IsFree(call, tile, 1)) {
        ++tile.y;
      }
      return tile;
    });
  }
  // Here row is the id in the table that belongs to the type, such as a monster's or a mine's.
  Tile Put(int64_t type, int64_t row, int64_t amount = 0) {
    const Tile tile = Ground();
    With([&](Call& call) {
      db::KingdomMap& thing = PutOnMap(call, tile, type);
      thing.resource_id = row;
      thing.resource_amt = amount;
    });
    return tile;
  }
  Tile PutMonster(const char* id) { return Put(tile_type::Monster, IdOf<table::Monster>(id)); }
  Tile PutMine(int64_t amount) {
    return Put(tile_type::Mine, IdOf<table::BlockResourceTile>("mine_gold_1"), amount);
  }
  std::optional<db::KingdomMap> At(const Tile& tile) {
    return Find<db::KingdomMap>(tile.kid, tile.x, tile.y);
  }

  // Copies, so a test can keep a march as it was and compare it with a later one. They don't
  // follow what happens afterwards.
  std::vector<db::March> Marches() {
    return Ask([](Call& call) {
      std::vector<db::March> copies;
      for (const db::March* march : OwnMarches(call)) {
        copies.push_back(*march);
      }
      return copies;
    });
  }
  // Takes the last of the player's marches for the one just ordered.
  db::March Send(const op::MarchStartMarch& order) {
    Do(order);
    return Marches().at(Marches().size() - 1);
  }
  // Reads nothing but end_time. A copy made before the troops turned round holds the end of the
  // way out, so fetch the march again before following it home.
  void SkipToEndOf(const db::March& march) { Skip(march.end_time - Now()); }

  /// A second player with an army; the first goes on acting.
  int64_t AddRival() {
    // The first exchange makes the new player the acting one, so that Give serves him. The second
    // puts the old one back and returns the new id in the same step.
    const int64_t self = std::exchange(uid, AddPlayer());
    Give("infantry_t2", 3000);
    return std::exchange(uid, self);
  }
  Tile CityOf(int64_t player) {
    const auto city = *Find<db::City>(player);
    return {city.kid, city.map_x, city.map_y};
  }
  void Ally(int64_t other) {
    // Both rows simply get the same id; no alliance is founded. Tests that need a log or
    // technology create a real one instead.
    With([&](Call& call) {
      call.Own<db::UserInfo>().alliance_id = call.Edit<db::UserInfo>(other).alliance_id = 77;
    });
  }
  void RaiseShield(int64_t player) {
    With([&](Call& call) {
      Call owner = call.As(player);
      owner.Own<db::City>().peace_shield_job_id = StartJob(owner, JobKind::PeaceShield, Day);
    });
  }
  /// Those who are the player's but neither at home, under way nor in hospital.
  int64_t Unaccounted() {
    // With 3000 in total, 2000 in the city, 10 in hospital and 990 marching, the rest is 0. A
    // positive rest means missing soldiers, a negative one soldiers counted twice.
    const auto city = Own<db::CityExt>();
    int64_t rest = Sum(city.total_troop) - Sum(city.city_troop);
    for (const auto& [unit, beds] : city.hospital_troop) {
      rest -= beds.total;
    }
    for (const db::March& march : Marches()) {
      rest -= Sum(march.troops);
    }
    return rest;
  }
};

TEST_F(MarchTest, AHuntCostsStaminaAndBringsLootAndAReport) {
  const Tile lair = PutMonster("monster_1");
  const int64_t stamina = Ask(&Stamina), gold = Has("resource_gold");
  const auto mails = [](Call& call) { return call.All<db::Mail>(call.uid).size(); };
  const auto monsters = [&lair](Call& call) {
    return std::ranges::count(ThingsAround(call, lair, 10), tile_type::Monster,
                              &db::KingdomMap::resource_type);
  };
  const size_t mailsBefore = Ask(mails);
  const auto monstersBefore = Ask(monsters);
  const db::March march = Send(Order("attack", lair));
  // Stamina is paid on departure, before anything has been fought.
  EXPECT_EQ(Ask(&Stamina), stamina - 5);
  SkipToEndOf(march);
  EXPECT_FALSE(At(lair));
  EXPECT_EQ(Ask(monsters), monstersBefore) << "another one has come";
  EXPECT_EQ(Ask(mails), mailsBefore + 1);
  // The loot travels with the troops. It is credited when they are home, which is why the 300 gold
  // show up only after the second skip.
  EXPECT_EQ(Has("resource_gold"), gold);
  SkipToEndOf(Marches().at(0));
  EXPECT_TRUE(Marches().empty());
  EXPECT_EQ(Has("resource_gold"), gold + 300);
  EXPECT_EQ(Unaccounted(), 0);
}

TEST_F(MarchTest, WhoComesSecondToAMonsterIsToldAndGetsHisStaminaBack) {
  for (const char* next : {"", "monster_4"}) {
    const Tile lair = PutMonster("monster_1");
    const db::March march = Send(Order("attack", lair));
    // Read after the departure has been paid for, so the 5 more expected below are a full refund.
    const int64_t stamina = Ask(&Stamina);
    // The prey vanishes while the hunters are under way. If next names a monster, that one takes
    // its place, and they must leave it alone too.
    With([&](Call& call) { call.Remove(*ThingAt(call, lair)); });
    if (*next != 0) {
      With([&](Call& call) {
        PutOnMap(call, lair, tile_type::Monster).resource_id = IdOf<table::Monster>(next);
      });
    }
    SkipToEndOf(march);
    EXPECT_EQ(Marches().at(0).state, MarchState::goHome);
    EXPECT_EQ(Ask(&Stamina), stamina + 5) << next;
    // Brings them home before the next round, so that at(0) there is the new march and not this
    // one.
    SkipToEndOf(Marches().at(0));
  }
  EXPECT_TRUE(Ask([](Call& call) {
    return std::ranges::any_of(call.All<db::Mail>(call.uid), [](const db::Mail* mail) {
      return mail->i_mail == IdOf<table::Mail>("came_too_late");
    });
  }));
}

TEST_F(MarchTest, ARecalledHunterGetsHisStaminaBack) {
  const int64_t stamina = Ask(&Stamina);
  const db::March march = Send(Order("attack", PutMonster("monster_1")));
  // An item is needed because an ordinary recall is refused while troops are still on their way
  // out.
  Give("item_marchrecall", 1);
  Do(op::ItemUseItem{.i_item = GoodsId("item_marchrecall"), .amount = 1, .march_id = march.march_id});
  EXPECT_EQ(Ask(&Stamina), stamina);
}

TEST_F(MarchTest, MonstersCarryMaterialsForTheForge) {
  const int64_t ore = Has("item_forge_ore");
  for (int hunt = 0; hunt < 10; ++hunt) {
    // Each hunt is followed home, since loot counts only from then on. The test asks for more ore
    // than before, not for a certain amount.
    SkipToEndOf(Send(Order("attack", PutMonster("monster_1"))));
    SkipToEndOf(Marches().at(0));
  }
  EXPECT_GT(Has("item_forge_ore"), ore);
}

TEST_F(MarchTest, BothSidesOfARaidGetAReportWhoseFiguresAddUp) {
  const int64_t rival = AddRival();
  SkipToEndOf(Send(Order("attack", CityOf(rival), 2000)));
  // Files the sections of the player's last mail under template and type run together, so "button"
  // and "battle_detail" become "buttonbattle_detail". Of two sections with the same key the later
  // one stays.
  const auto report = [&](int64_t player) {
    OrderedMap<std::string, Json> sections;
    With([&](Call& call) {
      for (const Json& section : call.All<db::Mail>(player).back()->data.Items()) {
        sections[section["template"].AsText() + section["type"].AsText()] = section["data"];
      }
    });
    return sections;
  };
  auto own = report(uid), rivals = report(rival);
  EXPECT_EQ(own["battle_war_overview"][0]["uid"].AsLong(), uid);
  // Each reader finds himself first, so the raider's entry 0 must be the rival's entry 1, letter
  // for letter.
  EXPECT_EQ(own["battle_war_overview"][0].Write(), rivals["battle_war_overview"][1].Write());

  const Json& totals = own["battle_stats_overviewbattle_troops"][0];
  const Json& details = own["buttonbattle_detail"];
  // Kills are split between the beast and each kind of soldier; only their sum can match the
  // total.
  int64_t kills = details[0]["troop_detail"][0]["beast"]["kill_troops"].AsLong();
  for (const Json::Member& unit : details[0]["troop_detail"][0]["kill_troops"].Members()) {
    kills += unit.value.AsLong();
  }
  EXPECT_EQ(totals["start_troops"].AsLong(), 2000);
  EXPECT_EQ(totals["kill_troops"].AsLong(), kills);
  EXPECT_EQ(kills, own["battle_war_overview"][1]["lost_num"].AsLong());
  // The overview's lost_num covers dead and wounded together, while the power lost, checked
  // further down, counts the dead alone.
  EXPECT_EQ(totals["lost_troops"].AsLong() + totals["wounded_troops"].AsLong(),
            own["battle_war_overview"][0]["lost_num"].AsLong());
  EXPECT_GT(own["pvp_pension"]["killing_reward"].AsLong(), 0);
  EXPECT_GT(totals["wounded_troops"].AsLong(), 0);
  EXPECT_EQ(own["battle_war_overview"][0]["power_lost"].AsLong(),
            totals["lost_troops"].AsLong() * Row<table::UnitStats>("infantry_t2").BattlePower);
}

TEST_F(MarchTest, AllWhomAMonsterHasKilledAreInTheDetails) {
  SkipToEndOf(Send(Order("attack", PutMonster("monster_4"), 300)));
  const Json report = Ask([](Call& call) { return call.All<db::Mail>(call.uid).back()->data; });
  int64_t fallen = 0, kills = 0;
  for (const Json& section : report.Items()) {
    if (section["type"].AsText() == "battle_detail") {
      const Json& player = section["data"][0]["troop_detail"][0];
      // Subtracts unit by unit what was left from what set out, then adds up. Entry 0 of the
      // section is the player's side and entry 1 the monster's.
      fallen = Sum(FromJson<Amounts>(player["start_troops"]) - FromJson<Amounts>(player["end_troops"]));
      const Json& monster = section["data"][1]["troop_detail"][0];
      kills = monster["beast"]["kill_troops"].AsLong();
      for (const Json::Member& unit : monster["kill_troops"].Members()) {
        kills += unit.value.AsLong();
      }
    }
  }
  // Without this the test would also pass if the section were absent, as both figures would stay
  // 0.
  EXPECT_GT(fallen, 100);
  EXPECT_EQ(kills, fallen);
}

TEST_F(MarchTest, OthersSeeTroopsOnlyFromAfar) {
  const int64_t rival = AddRival();
  const int64_t raider = uid;
  Give("infantry_t4", 3000);
  auto order = Order("attack", CityOf(rival));
  order.troops = {{GoodsId("infantry_t4"), 1234}};
  Send(order);
  EXPECT_EQ(Received()["data"]["set"]["march"][0]["troops"], ToJson(order.troops));
  uid = rival;
  const Json seen = Received()["data"]["set"];
  // The 1234 soldiers of infantry_t4 look like 2000 of infantry_t2, so neither their kind nor
  // their number is given away.
  const Json fromAfar = ToJson(Amounts{{GoodsId("infantry_t2"), 2000}});
  EXPECT_EQ(seen["march"][0]["troops"], fromAfar);
  // Private columns may appear in the viewer's own profile and in nobody else's. The count makes
  // sure that the raider's profile was sent, and just once, so the check has something to look at.
  for (const auto& [table, secret] : {std::pair{"user_info_ext", "diamond"}, {"user_info", "kvid"}}) {
    int profiles = 0;
    for (const Json& profile : seen[table].Items()) {
      EXPECT_EQ(profile.Has(secret), profile["uid"].AsLong() == rival) << secret;
      profiles += profile["uid"].AsLong() == raider;
    }
    EXPECT_EQ(profiles, 1) << table;
  }

  uid = raider;
  const Tile ground = Ground();
  order = Order("encamp", ground);
  order.troops = {{GoodsId("infantry_t4"), 1234}};
  const db::March camp = Send(order);
  SkipToEndOf(camp);
  uid = rival;
  // Takes out what has piled up so far, so that the next Received shows what entering the block
  // brings.
  Received();
  Do(op::MapEnterKingdomBlock{.enter = {{ground.kid, ViewersOf(ground).block}}});
  const Json marches = Received()["data"]["set"]["march"];
  EXPECT_TRUE(std::ranges::any_of(marches.Items(), [&](const Json& march) {
    return march["march_id"].AsLong() == camp.march_id && march["troops"] == fromAfar;
  }));
}

TEST_F(MarchTest, RaidersTakeATenthOfWhatTheStorehouseCannotHold) {
  const int64_t rival = AddPlayer();
  const int64_t self = std::exchange(uid, rival);
  // With no soldiers of his own in the city, the raid can't fail because of them.
  With([](Call& call) { call.Own<db::CityExt>().city_troop = {}; });
  const int64_t safe = Ask([](Call& call) { return BoostedDown(call, "calc_storage_protect"); });
  for (const char* resource : {"resource_energy", "resource_ammo"}) {
    TakeAll(resource);
  }
  // One resource lies 100 above what the storehouse protects and the other right at the limit. A
  // tenth of the 100 is taken, which leaves safe + 90, and the other stays whole.
  Give("resource_energy", safe + 100);
  Give("resource_ammo", safe);
  uid = self;
  SkipToEndOf(Send(Order("attack", CityOf(rival), 2000)));
  uid = rival;
  EXPECT_GT(safe, 0);
  EXPECT_EQ(Has("resource_energy"), safe + 90);
  EXPECT_EQ(Has("resource_ammo"), safe);
}

TEST_F(MarchTest, TheRecyclingCentreGetsAShareOfWhatRaidersTake) {
  const int64_t rival = AddPlayer(Account::Seasoned);
  const auto damaged = [&] {
    return Find<db::CityExt>(rival)->recycle_resource.Get(GoodsId("resource_energy")).total;
  };
  With([&](Call& call) { call.As(rival).Own<db::CityExt>().city_troop.clear(); });
  const auto march = Send(Order("attack", CityOf(rival), 2000));
  EXPECT_EQ(damaged(), 0);
  SkipToEndOf(march);
  // Half of what the raiders carry, rounded down: 1001 taken would give 500. The check after it
  // rules out that both sides are merely 0.
  EXPECT_EQ(damaged(), Marches().at(0).resources.Get(GoodsId("resource_energy")) / 2);
  EXPECT_GT(damaged(), 0);
}

TEST_F(MarchTest, BothAlliancesReadOfARaidInTheirLogs) {
  const int64_t raider = uid, rival = AddRival();
  Do(op::AllianceCreateAlliance{.name = "Oaks"});
  uid = rival;
  Do(op::AllianceCreateAlliance{.name = "Elms"});
  uid = raider;
  SkipToEndOf(Send(Order("attack", CityOf(rival), 2000)));

  // Leaves uid at the reader it was given; the checks below name their players themselves.
  const auto lastLine = [&](int64_t reader) {
    uid = reader;
    return Do(op::AllianceGetLog{.category = static_cast<int64_t>(LogCategory::Battle), .page = 1})[0];
  };
  const Json own = lastLine(raider), rivals = lastLine(rival);
  // Who wins isn't settled beforehand. The test takes the raider's line as it is and asks that the
  // rival's line tells the opposite.
  const bool isWon = own["type"].AsText() == "city_attack_win";
  EXPECT_EQ(rivals["type"].AsText(), isWon ? "city_defend_fail" : "city_defend_win");
  EXPECT_EQ(own["data"][0].AsText(), rivals["data"][1].AsText());
  EXPECT_EQ(own["pos"]["x"].AsLong(), CityOf(rival).x);
}

TEST_F(MarchTest, MonstersAreBeatenLevelByLevel) {
  const int64_t stamina = Ask(&Stamina);
  EXPECT_TRUE(IsRefused(Order("attack", PutMonster("monster_5")), refusal::Locked));
  // The refusal must come before stamina is taken.
  EXPECT_EQ(Ask(&Stamina), stamina);
  SkipToEndOf(Send(Order("attack", PutMonster("monster_4"), 2000)));
  // The victors are still on their way home here, so the next level opens with the victory and not
  // with the return.
  Do(Order("attack", PutMonster("monster_5")));
}

TEST_F(MarchTest, AMonsterThatWinsStays) {
  const Tile lair = PutMonster("monster_4");
  SkipToEndOf(Send(Order("attack", lair, 20)));
  EXPECT_TRUE(At(lair));
  EXPECT_TRUE(Marches().at(0).resources.empty());
}

TEST_F(MarchTest, FightsCountInTheProfile) {
  const auto before = Own<db::UserProfile>();
  SkipToEndOf(Send(Order("attack", PutMonster("monster_1"))));
  SkipToEndOf(Send(Order("attack", PutMonster("monster_4"), 20)));
  const auto after = Own<db::UserProfile>();
  EXPECT_EQ(after.battles_won, before.battles_won + 1);
  EXPECT_EQ(after.battles_lost, before.battles_lost + 1);
}

TEST_F(MarchTest, BlackEarthSlowsOnlyItsShareOfTheWay) {
  const auto seconds = [this](int64_t fromX) {
    return Ask([&](Call& call) { return TravelTime(call, {99, fromX, 850}, {99, fromX + 40, 850}, 1); });
  };
  EXPECT_EQ(seconds(100), 133);  // 1600 ^ 0.42 * 6
  // The whole way lies on black earth and takes twice the 133 seconds.
  EXPECT_EQ(seconds(820), 266);
  // Half the way is slow: about 66 seconds for the first 20 tiles and 133 for the other 20, near
  // 200 in all.
  EXPECT_NEAR(seconds(780), 200, 2);
  const auto diagonal = [this](int64_t from) {
    return Ask([&](Call& call) {
      return TravelTime(call, {99, from, from}, {99, from + 200, from + 200}, 1);
    });
  };
  // Both ways are 200 tiles along each axis, so equal times mean no slowing at all.
  EXPECT_EQ(diagonal(750), diagonal(100))
      << "who comes through its corner isn't slowed, as the client reckons";
}

TEST_F(MarchTest, ACampStandsUntilItsOwnerRecallsIt) {
  const Tile ground = Ground();
  const op::MarchRecallMarch recall{.k = HomeKingdom, .march_id = Send(Order("encamp", ground)).march_id};
  EXPECT_TRUE(IsRefused(recall, "Only an item can recall troops that are on their way."));
  // Long enough to show that a camp doesn't run out by itself.
  Skip(2 * Day);
  ASSERT_TRUE(At(ground));
  const int64_t owner = std::exchange(uid, AddPlayer());
  // Somebody else's march is answered as if it didn't exist.
  EXPECT_TRUE(IsRefused(recall, refusal::NotFound));
  uid = owner;
  Do(recall);
  EXPECT_FALSE(At(ground));
}

TEST_F(MarchTest, RecalledGatherersBringWhatTheyHaveDug) {
  const Tile mine = PutMine(3000);
  const int64_t gold = Has("resource_gold");
  const db::March march = Send(Order("gather", mine));
  SkipToEndOf(march);
  Skip(100);
  Do(op::MarchRecallMarch{.k = HomeKingdom, .march_id = march.march_id});
  SkipToEndOf(Marches().at(0));
  EXPECT_GE(Has("resource_gold") - gold, 100);
  // What came home and what the mine has lost must be the same gold, none made and none lost.
  EXPECT_EQ(At(mine)->resource_amt, 3000 - (Has("resource_gold") - gold));
  EXPECT_EQ(At(mine)->owner_id, 0);
}

TEST_F(MarchTest, WhatMakesGatherersFasterCountsAtOnceAndTheyKeepWhatTheyHaveDug) {
  // So much gold that the load of the troops, and not the mine, decides when they are done.
  const Tile mine = PutMine(1'000'000);
  const db::March march = Send(Order("gather", mine));
  SkipToEndOf(march);
  const db::March slow = Marches().at(0);
  const int64_t gold = Has("resource_gold");
  Skip(100);
  const auto faster = [this](double share) {
    With([&](Call& call) {
      SetBenefits(call, "talent", {{IdOf<table::Benefits>("gathering_speed"), share}});
    });
  };
  faster(0.5);
  // The new speed applies to what is left to dig, so the remaining time is divided by 1.5, not the
  // whole.
  EXPECT_NEAR(Marches().at(0).end_time - Now(), (slow.end_time - Now()) / 1.5, 2);
  Skip(100);
  faster(0);
  // 100 seconds at one and a half times the speed dig as much as 150 at the old one. Back at the
  // old speed, they finish 50 seconds earlier than first planned.
  EXPECT_NEAR(Marches().at(0).end_time, slow.end_time - 50, 2);
  Do(op::MarchRecallMarch{.k = HomeKingdom, .march_id = march.march_id});
  SkipToEndOf(Marches().at(0));
  // 100 seconds at full rate and 100 at 1.5 times the rate make 250 seconds' worth.
  EXPECT_NEAR(static_cast<double>(Has("resource_gold") - gold),
              250 * slow.battle_log["gather_rate"].AsDouble(), 5);
}

TEST_F(MarchTest, GatherersStayUntilTheyAreFullWhateverTheyCanCarryByThen) {
  SkipToEndOf(Send(Order("gather", PutMine(1'000'000))));
  const int64_t gold = Has("resource_gold");
  const db::March before = Marches().at(0);
  Skip(100);
  With([](Call& call) { SetBenefits(call, "research", {{IdOf<table::Benefits>("march_load"), 0.5}}); });
  const db::March after = Marches().at(0);
  // Half as much load again means half as much time again, counted from the start of the digging
  // and not from the moment of the change.
  EXPECT_NEAR(static_cast<double>(after.end_time - after.start_time),
              1.5 * static_cast<double>(before.end_time - before.start_time), 2);
  SkipToEndOf(after);
  SkipToEndOf(Marches().at(0));
  // 1000 soldiers with half as much load again carry like 1500; divided by the weight of one gold,
  // that is what they bring.
  EXPECT_EQ(Has("resource_gold") - gold, 1500 * Row<table::UnitStats>("infantry_t2").Load /
                                             Row<table::ResourceMain>("resource_gold").Weight);
}

TEST_F(MarchTest, AScoutsReportOnAMineGoesWithItsHolder) {
  const Tile mine = PutMine(1'000'000);
  const int64_t scout = AddRival(), next = AddRival();
  SkipToEndOf(Send(Order("gather", mine)));
  const auto report = [&] { return At(mine)->scout_reports.Get(scout).mail_id; };
  DoAs(scout, op::MarchStartMarch{.x = mine.x, .y = mine.y, .type = "scout"});
  Skip(5 * Minute);
  EXPECT_NE(report(), 0);
  // The report belongs to whoever held the mine when the scout came. After the next one moves in,
  // it has to be gone.
  Do(op::MarchRecallMarch{.k = HomeKingdom, .march_id = Marches().at(0).march_id});
  uid = next;
  SkipToEndOf(Send(Order("gather", mine)));
  EXPECT_EQ(At(mine)->owner_id, next);
  EXPECT_EQ(report(), 0);
}

TEST_F(MarchTest, GatherersProfitFromWhatTheirAllianceResearchesMeanwhile) {
  Do(op::AllianceCreateAlliance{.name = "Reapers"});
  const int64_t alliance = Ask(&AllianceOf);
  SkipToEndOf(Send(Order("gather", PutMine(1'000'000))));
  const auto rate = [&] { return Marches().at(0).battle_log["gather_rate"].AsDouble(); };
  const double alone = rate();
  const int64_t harvest = IdOf<table::AllianceResearchGroup>("harvest");
  With([&](Call& call) {
    db::AllianceTech& technology = TechnologyOf(call, alliance, harvest);
    // Fills up the donations so that the research can start at once; its job is then made to end
    // in a second instead of waiting for it.
    technology.donation = 1'000'000;
    call.Run(op::AllianceTechResearch{harvest, technology.i_research});
    call.Edit(*call.All<db::AllianceJob>(alliance).front()).time_end = call.Now() + 1;
  });
  Skip(2);
  EXPECT_NEAR(rate(), alone * 1.03, 0.001);
  With([](Call& call) { Dismiss(call); });
  // Who leaves the alliance loses its 3 percent at once, with the digging still going on.
  EXPECT_EQ(rate(), alone);
}

TEST_F(MarchTest, GatherersWhoHaveLostTroopsAreDoneSooner) {
  const Tile mine = PutMine(1'000'000);
  SkipToEndOf(Send(Order("gather", mine)));
  const int64_t gold = Has("resource_gold");
  const db::March before = Marches().at(0);
  // AddRival puts uid back before exchange reads it, so owner is the gatherer and uid then the
  // rival.
  const int64_t owner = std::exchange(uid, AddRival());
  SkipToEndOf(Send(Order("attack", mine, 500)));
  uid = owner;
  const db::March after = Marches().at(0);
  EXPECT_LT(Sum(after.troops), Sum(before.troops));
  EXPECT_LT(after.end_time, before.end_time);
  SkipToEndOf(after);
  SkipToEndOf(Marches().at(0));
  // Time spent times the rate is what the march row promises its owner. The gold that arrives may
  // differ from it by rounding only.
  const auto dug =
      static_cast<double>(after.end_time - after.start_time) * after.battle_log["gather_rate"].AsDouble();
  EXPECT_NEAR(static_cast<double>(Has("resource_gold") - gold), dug, 10) << "what its owner was shown";
}

TEST_F(MarchTest, WhoComesSecondToAMineIsWarnedAndTurnsRound) {
  const Tile mine = PutMine(3000);
  const db::March first = Send(Order("gather", mine));
  // Stops a second before the first gatherers arrive, so the second player orders while the mine
  // is still vacant but already somebody's goal.
  SkipToEndOf({.end_time = first.end_time - 1});
  uid = AddRival();
  EXPECT_EQ(Do(Order("gather", mine))["confirm"].AsInt(), 1);
  EXPECT_TRUE(Marches().empty());
  Do("March:ConfirmMarch", ToJson(Order("gather", mine)));
  SkipToEndOf(Marches().at(0));
  EXPECT_EQ(Marches().at(0).state, MarchState::goHome);
  // By now the first one is digging. The order is turned down, and the payload offers an attack in
  // its place.
  const Outcome again = Try("March:StartMarch", ToJson(Order("gather", mine)));
  EXPECT_EQ(again.code, 1500051);
  EXPECT_EQ(again.payload["type"].AsText(), "attack");
  const Outcome confirmed = Try("March:ConfirmMarch", ToJson(Order("gather", mine)));
  EXPECT_TRUE(confirmed.isRefused);
  EXPECT_NE(confirmed.code % 10, 1) << "he would see nothing";
}

TEST_F(MarchTest, GatherersLeaveAnotherMineAlone) {
  const Tile mine = PutMine(3000);
  const db::March march = Send(Order("gather", mine));
  With([&](Call& call) {
    // The place still holds a mine, but another kind than the one they set out for.
    call.Edit(*ThingAt(call, mine)).resource_id = IdOf<table::BlockResourceTile>("mine_gold_2");
  });
  SkipToEndOf(march);
  EXPECT_EQ(Marches().at(0).state, MarchState::goHome);
}

TEST_F(MarchTest, TroopsDoNothingElseWhenTheirGoalIsGone) {
  const int64_t rival = AddRival(), other = AddRival();
  // What the player believed to be there (seen, seenId) against what stands there when the order
  // comes in (now, owner). No case may fall back on another action.
  const struct {
    const char* type;
    int64_t seen;
    int64_t seenId;
    int64_t now;  // 0 for bare ground
    int64_t owner;
    const char* reason;
  } cases[] = {
      {"attack", tile_type::Monster, 1, 0, 0, "slain"},
      {"attack", tile_type::Monster, 1, tile_type::City, rival, "slain"},
      {"attack", tile_type::Monster, 1, tile_type::Monster, 0, "slain"},
      {"attack", tile_type::City, rival, tile_type::City, other, "moved away"},
      {"scout", tile_type::City, rival, tile_type::City, other, "moved away"},
      {"gather", tile_type::Mine, 1, 0, 0, "emptied"},
      {"gather", tile_type::Mine, 1, tile_type::Monster, 0, "emptied"},
      {"gather", tile_type::Mine, 1, tile_type::Mine, 0, "emptied"},
      {"encamp", 0, 0, tile_type::Monster, 0, "Something else"},
  };
  for (const auto& [type, seen, seenId, now, owner, reason] : cases) {
    op::MarchStartMarch order = Order(type, Ground());
    order.tile_type = seen;
    order.opp_id = seenId;
    if (now != 0) {
      With([&](Call& call) {
        db::KingdomMap& thing = PutOnMap(call, {HomeKingdom, order.x, order.y}, now);
        thing.owner_id = owner;
        thing.resource_id = now == tile_type::Monster ? IdOf<table::Monster>("monster_1") : 0;
      });
    }
    // Confirming must not get past the refusal either.
    for (const char* operation : {"March:StartMarch", "March:ConfirmMarch"}) {
      const Outcome outcome = Try(operation, ToJson(order));
      EXPECT_TRUE(outcome.isRefused) << type << " " << seen << " " << now;
      EXPECT_THAT(outcome.text, testing::HasSubstr(reason)) << type << " " << seen << " " << now;
    }
  }
  EXPECT_TRUE(Marches().empty());
}

TEST_F(MarchTest, AnAttackOnAGathererMeetsNoOtherLordUnasked) {
  const int64_t seen = AddRival(), there = AddRival();
  const Tile mine = PutMine(1'000'000);
  DoAs(there, Order("gather", mine));
  // Skips to the end of the way of the kingdom's last march, the one just sent, so that the mine
  // is held.
  Skip(Ask([](Call& call) { return call.All<db::March>(HomeKingdom).back()->end_time; }) - Now());
  op::MarchStartMarch attack = Order("attack", mine);
  attack.tile_type = tile_type::Mine;
  attack.opp_id = seen;
  const Outcome asked = Try("March:StartMarch", ToJson(attack));
  EXPECT_EQ(asked.code, 1500051);
  EXPECT_EQ(asked.payload["opp_id"].AsLong(), there);
  // The payload is a complete order that names the real holder. Sent back unchanged, it is his
  // consent to attack that one.
  Do("March:StartMarch", asked.payload);
  EXPECT_EQ(Marches().at(0).opp_uid, there);
}

TEST_F(MarchTest, AnAttackUnderWayWarnsWhoeverHoldsThePlaceByNow) {
  const int64_t enemy = AddRival(), next = AddRival();
  const auto isWarned = [&](int64_t player) {
    return DoAs(player, op::PvpGetIncomingMarchList{}).Size() > 0;
  };
  const Tile mine = PutMine(1'000'000);
  SkipToEndOf(Send(Order("gather", mine)));
  DoAs(enemy, Order("attack", mine, 10));
  EXPECT_TRUE(isWarned(uid));
  // The attack goes on towards an empty mine, so there is nobody left to warn.
  With([&](Call& call) { GoHome(call, *OwnMarches(call).front()); });
  EXPECT_FALSE(isWarned(uid));
  // The successor is made to arrive within a second, ahead of the attackers, and the warning
  // passes to him.
  With([&](Call& call) {
    Call successor = call.As(next);
    Dispatch(successor, {.type = MarchType::gather,
                         .subType = MarchSubType::gather,
                         .goal = mine,
                         .troops = {{GoodsId("infantry_t2"), 1000}}})
        .end_time = call.Now() + 1;
  });
  Skip(1);
  EXPECT_TRUE(isWarned(next));
  EXPECT_FALSE(isWarned(uid));
}

TEST_F(MarchTest, NewAlliesOfACitysLordSeeTheAttackThatIsUnderWay) {
  const int64_t rival = AddRival();
  Send(Order("attack", CityOf(rival), 10));
  EXPECT_EQ(Marches().at(0).opp_alliance_id, 0);
  DoAs(rival, op::AllianceCreateAlliance{.name = "Elms"});
  // The march has already left, so founding the alliance has to reach marches under way as well.
  EXPECT_NE(Marches().at(0).opp_alliance_id, 0);
}

TEST_F(MarchTest, ItemsHurryAMarchAndTurnItRound) {
  const db::March march = Send(Order("encamp", Ground()));
  Give("item_marchspeed_100", 1);
  Do(op::ItemUseItem{.i_item = GoodsId("item_marchspeed_100"), .amount = 1, .march_id = march.march_id});
  EXPECT_EQ(Marches().at(0).end_time - Now(), (march.end_time - Now()) / 2);
  // Half of the remaining time passes, so the troops stand midway between city and goal when they
  // are turned round. That is where their way home must begin.
  Skip((Marches().at(0).end_time - Now()) / 2);
  Do(op::ItemUseItem{.i_item = GoodsId("item_marchrecall"), .amount = 1, .march_id = march.march_id});
  EXPECT_EQ(Marches().at(0).state, MarchState::goHome);
  EXPECT_NEAR(Marches().at(0).start_x, (march.start_x + march.end_x) / 2, 1);
}

TEST_F(MarchTest, ShieldsKeepAttackersAwayAndEndWithAnAttack) {
  const int64_t rival = AddRival();
  RaiseShield(uid);
  op::MarchStartMarch attack = Order("attack", CityOf(rival));
  // The first order is merely answered with a question and sends nobody. Confirming it sends the
  // march and ends the attacker's own shield.
  EXPECT_EQ(Do(attack)["break_shield"].AsInt(), 1);
  EXPECT_TRUE(Marches().empty());
  attack.confirm = true;
  const db::March march = Send(attack);
  EXPECT_EQ(Own<db::City>().peace_shield_job_id, 0);
  // This shield goes up after the troops have left. New attacks are refused even when confirmed,
  // and those under way turn round without losses.
  RaiseShield(rival);
  EXPECT_TRUE(IsRefused(attack, "This city lies under a peace shield."));
  SkipToEndOf(march);
  EXPECT_EQ(Marches().at(0).troops, march.troops);
  EXPECT_EQ(Ask([](Call& call) { return call.All<db::Mail>(call.uid).back()->i_mail; }),
            IdOf<table::Mail>("met_shield"));
}

TEST_F(MarchTest, AnEmbassyTakesOneMarchOfEachAllyAsFarAsItHasRoom) {
  const int64_t host = AddRival();
  // Before they are allies the answer carries no error code, yet no march leaves.
  EXPECT_EQ(Try("March:StartMarch", ToJson(Order("reinforce", CityOf(host)))).code, 0);
  EXPECT_TRUE(Marches().empty());
  Ally(host);
  SkipToEndOf(Send(Order("reinforce", CityOf(host))));
  EXPECT_TRUE(IsRefused(Order("reinforce", CityOf(host)), "You have already sent troops to this ally."));
  const Json room = Do(op::PvpGetReinforceList{.opp_uid = host})["capacity_info"];
  EXPECT_EQ(room["troops_amount"].AsLong(), 1000);
  EXPECT_EQ(room["capacity"].AsLong(), 5000);
  const int64_t guest = std::exchange(uid, host);
  EXPECT_TRUE(Own<db::CityExt>().embassy_troop.contains(guest));
  Do(op::CitySendEmbassyTroopBack{.back_uid = guest});
  EXPECT_TRUE(Own<db::CityExt>().embassy_troop.empty());
  uid = guest;
  EXPECT_EQ(Marches().at(0).state, MarchState::goHome);
  // The host sent them away, so a mail has to tell the guest why his troops are coming back.
  EXPECT_EQ(Ask([](Call& call) { return call.All<db::Mail>(call.uid).back()->i_mail; }),
            IdOf<table::Mail>("came_too_late"))
      << "he has not called them back";
}

TEST_F(MarchTest, AGuestWhoLosesAllHisTroopsGoesHome) {
  const int64_t enemy = AddRival();
  const int64_t host = AddPlayer();
  const int64_t guest = std::exchange(uid, host);
  Give("ranged_t1", 1000);  // they stand behind the guest's soldiers
  uid = guest;
  Ally(host);
  SkipToEndOf(Send(Order("reinforce", CityOf(host), 20)));
  uid = enemy;
  SkipToEndOf(Send(Order("attack", CityOf(host), 3000)));
  uid = guest;
  // The march goes home with nobody left in it and isn't removed on the spot.
  EXPECT_EQ(Sum(Marches().at(0).troops), 0);
  EXPECT_EQ(Marches().at(0).state, MarchState::goHome);
  // A quarter of the battle power of the 20 fallen: at a power of 4 each, 80 / 4 = 20. The host's
  // dead archers must not add to it.
  EXPECT_EQ(Own<db::CityExt>().lose_reward, 20 * Row<table::UnitStats>("infantry_t2").BattlePower / 4)
      << "a pension for all of his own, and for nobody else's";
}

TEST_F(MarchTest, NeedsTroopsASlotAndAFittingTarget) {
  EXPECT_TRUE(IsRefused(Order("encamp", Ground(), 10'000'000), refusal::LackOfTroops));
  EXPECT_TRUE(IsRefused(Order("encamp", Ground(), 0), refusal::BadArgument));
  EXPECT_TRUE(IsRefused(Order("attack", CityOf(uid)), "Your troops can't do that there."));
  const Tile blackEarth = Ask([](Call& call) { return *FreeSiteNear(call, {HomeKingdom, 830, 830}, 1); });
  EXPECT_TRUE(IsRefused(Order("encamp", blackEarth), "Your troops can't camp there."));
  // With enough soldiers in the city, the refusal below must come from the size of the march and
  // not from a lack of troops.
  Give("infantry_t2", 90000);
  EXPECT_TRUE(IsRefused(Order("encamp", Ground(), 90000), "A march can't take so many troops."));
  // Three marches fill the slots, so even a single soldier can't leave any more.
  for (int march = 0; march < 3; ++march) {
    Do(Order("encamp", Ground(), 1));
  }
  EXPECT_TRUE(IsRefused(Order("encamp", Ground(), 1), "All your marches are under way."));
}

TEST_F(MarchTest, NoSoldierGoesMissing) {
  const int64_t players[] = {uid, AddRival(), AddRival()};
  Ally(players[1]);
  std::vector<Tile> goals{Ground(), CityOf(players[0]), CityOf(players[1]), CityOf(players[2])};
  const char* const types[] = {"attack", "attack", "gather", "encamp", "reinforce"};
  const auto any = [this](auto& list) {
    return list[Ask([&](Call& call) { return call.Random(std::ssize(list)); })];
  };
  int started = 0;
  for (int step = 0; step < 400; ++step) {
    uid = any(players);
    // Mines run dry and monsters get slain, so new ones join the goals at steps 0, 100, 200 and
    // 300.
    if (step % 100 == 0) {
      goals.insert(goals.end(), {PutMine(500), PutMonster("monster_4")});
    }
    Give("infantry_t2", 100);
    // Types and goals are drawn independently, so many orders make no sense and are refused. Those
    // don't count as started.
    started += !Try("March:ConfirmMarch", ToJson(Order(any(types), any(goals), 300))).isRefused;
    if (const auto marches = Marches(); !marches.empty() && step % 3 == 0) {
      Try("March:RecallMarch", ToJson(op::MarchRecallMarch{HomeKingdom, any(marches).march_id}));
    }
    // Short steps, 8000 seconds in all, so that marches overlap and are checked in whatever stage
    // they happen to be.
    Skip(20);
    for (const int64_t player : players) {
      uid = player;
      ASSERT_EQ(Unaccounted(), 0) << "at step " << step;
    }
  }
  // If almost every order had been refused, the balance above would prove nothing.
  EXPECT_GT(started, 40);
}

}  // namespace
}  // namespace server
