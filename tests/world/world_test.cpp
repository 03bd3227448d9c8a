// The local server's world without any rules of the game: who hears what and when, undoing, the clock, the
// file.
#include "server/world/world.h"

#include <gmock/gmock.h>
#include <sqlite3.h>
#include <sys/resource.h>

#include <atomic>
#include <chrono>
#include <csignal>
#include <fstream>
#include <thread>

#include "support/temporary_folder.h"

namespace server {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Most expectations rest on who these two are after SetUp: Anna is in kingdom 1 and alliance 7,
// Bert in kingdom 2 and in alliance 0, which stands for none.
constexpr int64_t Anna = 1;
constexpr int64_t Bert = 2;

// Lets a test run code of its own inside the transaction of a due row, because the rule below is
// declared once for the whole program. It must be set before a kettle that "whistles" comes due:
// calling an empty std::function throws.
std::function<void(Transaction&)> whistle;

/// A kettle boils at its "time", rests ten seconds, and is gone. One with a "fault" fails in that way, and is
/// taken off the fire if it has a "watcher".
void Boil(Transaction& transaction, const Json& row) {
  // The kettle is removed after the whistle, so it does not come due a second time.
  if (row["fault"].Text() == "whistles") {
    whistle(transaction);
    transaction.Remove("kettle", {row["id"].AsLong()});
    return;
  }
  // Leaves the row as it is, and with it the time that has passed: the rule has run and the row is
  // still due.
  if (row["fault"].Text() == "stays") {
    return;
  }
  // A new kettle has no state and announces "boils", a cold one announces its state. The payload
  // is the transaction's time, from which a test can read when the rule ran.
  transaction.Push(Audience::Player(Anna), row["state"].AsText("boils"), transaction.Now());
  // Thrown after the push, so that a failure has something to undo: nobody may hear this "boils".
  if (row["fault"].Text() == "throws") {
    throw std::runtime_error("burst");
  }
  // A state means that the kettle has boiled before and has had its ten seconds of rest. One due
  // at 100 boils then, comes due again at 110 and is gone.
  if (row.Has("state")) {
    transaction.Remove("kettle", {row["id"].AsLong()});
    return;
  }
  transaction.Set("kettle",
                  Json::Object({{"id", row["id"]}, {"state", "cold"}, {"time", transaction.Now() + 10}}));
}

// Initialised before main, so the data sets and their rules exist before the first world does. The
// last argument of Declare keeps a table to the server: a "secret" row does not even reach the
// player in its key.
const bool areDataSetsDeclared = [] {
  DataSet::Declare("user_info", {"uid"}, false);
  DataSet::Declare("roster", {"alliance_id", "uid"}, false);
  DataSet::Declare("tile", {"kid", "map_x", "map_y"}, false);
  DataSet::Declare("throne", {"kid"}, false);
  DataSet::Declare("secret", {"uid"}, true);
  DataSet::Declare("kettle", {"id"}, true);
  // Whoever gets to see a tile is also given the row of its owner, and loses it together with the
  // tile.
  DataSet::Named("tile").sharingRules.push_back([](const Json& row, Sharing& sharing) {
    sharing.brought.push_back({"user_info", {row["owner"].AsLong()}});
  });
  // A due rule has three parts: when a row is due, what happens then, and what is done when that
  // has failed.
  DataSet::Named("kettle").dueRules.push_back({[](const Json& row) { return row["time"].AsLong(); }, &Boil,
                                               [](Transaction& kitchen, const Json& row) {
                                                 // Without a watcher the rescue fails too, so such a
                                                 // kettle reports two problems and stays in the
                                                 // table.
                                                 if (!row.Has("watcher"))
                                                   throw std::runtime_error("nobody watches");
                                                 kitchen.Remove("kettle", {row["id"].AsLong()});
                                               }});
  return true;
}();

/// A message in few words: "+table" for each row set, "-table" for each removed, "!name" for each command.
std::string Gist(const Json& message) {
  std::string gist;
  // Rows set come first, then rows removed, then commands, whatever their order in the message. A
  // message with a throne and the command "second" gives "+throne !second".
  for (const auto& [part, sign] : {std::pair("set", " +"), std::pair("del", " -")}) {
    for (const Json::Member& table : message["data"][part].Members()) {
      for (size_t i = 0; i < table.value.Size(); ++i) {
        gist += sign + std::string(table.Key());
      }
    }
  }
  for (const Json& command : message["cmds"].Items()) {
    gist += " !" + command["cmd"].AsText();
  }
  // Each piece begins with a space, and the first one is cut off. A message that carries nothing
  // but the time gives an empty gist, on which substr(1) would throw.
  return gist.empty() ? gist : gist.substr(1);
}

// Keeps one world at a time and collects what it pushes to each player. Tests change the world
// through Do, Set and Skip and then ask Heard what has arrived.
class WorldTest : public testing::Test {
 protected:
  void SetUp() override {
    Start({});
    Do([](Transaction& transaction) {
      transaction.Set("user_info", Json::Parse(R"({"uid": 1, "kid": 1, "alliance_id": 7})"));
      transaction.Set("user_info", Json::Parse(R"({"uid": 2, "kid": 2, "alliance_id": 0})"));
    });
    for (const int64_t uid : {Anna, Bert}) {
      // Takes away what waits from the setup before the connection opens, so that Heard begins
      // with what the test itself does.
      world->Receive(uid);
      world->SetConnected(uid, true);
    }
  }

  void Start(const World::Settings& settings) {
    // The old world has to end before the new one opens, because a second world on the same file
    // is refused. The collected pushes are kept over a restart.
    world.reset();
    world.emplace(settings);
    world->HoldClock(true);
    world->push = [this](int64_t uid, const Json& message) { pushes[uid].push_back(message); };
  }

  // Each call is one transaction of its own. If the work throws, Commit is not reached and its
  // changes are undone.
  void Do(const std::function<void(Transaction&)>& work) {
    world->Work([&] {
      Transaction transaction(*world);
      work(transaction);
      transaction.Commit();
    });
  }

  void Set(std::string_view table, std::string_view row) {
    Do([&](Transaction& transaction) { transaction.Set(table, Json::Parse(row)); });
  }

  // The time counts from now and may be negative for a kettle that is overdue. The same id
  // replaces the earlier kettle, and an empty fault lets it boil as usual.
  void PutKettle(int id, int64_t seconds, const char* fault = "") {
    Set("kettle", Json::Object({{"id", id}, {"time", world->Now() + seconds}, {"fault", fault}}).Write());
  }

  void Skip(int64_t seconds) {
    world->Work([&] { world->Skip(seconds); });
  }

  // Empties the list while reading it, so each call tells what has come since the last one.
  std::vector<std::string> Heard(int64_t uid) {
    std::vector<std::string> gists;
    for (const Json& message : std::exchange(pushes[uid], {})) {
      gists.push_back(Gist(message));
    }
    return gists;
  }

  /// Somebody gives so many orders in a new world.
  void BeginWorld(const Content& content, int64_t orders, int prize) {
    Start({.file = file, .content = content});
    EXPECT_TRUE(world->IsNew());
    world->Work([&] { world->Open(Anna); });
    // Every order is a transaction of its own, so the number of orders tells how much has been
    // played in this world.
    for (int64_t i = 0; i < orders; ++i) {
      Set("roster", Json::Object({{"alliance_id", 7}, {"uid", 100 + i}, {"prize", prize}}).Write());
    }
  }

  // Declared before the world, so it is destroyed after it: the world has closed its file when the
  // folder goes.
  TemporaryFolder folder;
  const std::filesystem::path file = folder.path + "/world.sqlite";
  std::optional<World> world;
  std::map<int64_t, std::vector<Json>> pushes;
};

TEST_F(WorldTest, ARowReachesThoseWhomItsKeyNames) {
  // The roster row of alliance 7 and uid 2 reaches Anna by the alliance and Bert by his uid. The
  // one of alliance 0 reaches nobody, although Bert's own row says 0 too. A tile needs somebody
  // who watches its block.
  const struct {
    const char* table;
    const char* row;
    bool reachesAnna;
    bool reachesBert;
  } cases[] = {
      {"user_info", R"({"uid": 2, "kid": 2, "name": "Bert"})", false, true},
      {"roster", R"({"alliance_id": 7, "uid": 9})", true, false},
      {"roster", R"({"alliance_id": 7, "uid": 2})", true, true},
      {"roster", R"({"alliance_id": 0, "uid": 9})", false, false},
      {"throne", R"({"kid": 2})", false, true},
      {"tile", R"({"kid": 1, "map_x": 3, "map_y": 4})", false, false},
      {"secret", R"({"uid": 1})", false, false},
  };
  for (const auto& [table, row, reachesAnna, reachesBert] : cases) {
    Set(table, row);
    // The bool counts as 0 or 1, so this also fails if one row arrives in two messages.
    EXPECT_EQ(Heard(Anna).size(), reachesAnna) << row;
    EXPECT_EQ(Heard(Bert).size(), reachesBert) << row;
  }
}

TEST_F(WorldTest, ASessionThatOpensWithinATransactionHearsAllOfIt) {
  // A fresh world in which nobody has a session yet. Anna's opens after the row and the command,
  // and still she must receive both.
  Start({});
  Do([this](Transaction& transaction) {
    transaction.Set("user_info", Json::Parse(R"({"uid": 1})"));
    transaction.Push(Audience::Player(Anna), "welcome", {});
    world->Open(Anna);
  });
  EXPECT_EQ(Gist(world->Receive(Anna)), "+user_info !welcome");
}

TEST_F(WorldTest, RowsComeAndGoWithMembership) {
  // The row names Anna, so Bert can get it by the alliance alone: joining brings him a row that
  // was there before, and leaving takes it away.
  Set("roster", R"({"alliance_id": 7, "uid": 1})");
  Set("user_info", R"({"uid": 2, "kid": 2, "alliance_id": 7})");
  EXPECT_THAT(Heard(Bert), ElementsAre("+roster +user_info"));
  Set("user_info", R"({"uid": 2, "kid": 2, "alliance_id": 0})");
  EXPECT_THAT(Heard(Bert), ElementsAre("+user_info -roster"));
}

TEST_F(WorldTest, AWatchedBlockBringsItsOwnersAndTheirChanges) {
  // The places 60, 10 and 99, 49 lie in one block, while 100, 49 is already in the next. That is
  // why a single tile is heard of below.
  const Audience block = Audience::Tile(1, 60, 10);
  Set("tile", R"({"kid": 1, "map_x": 99, "map_y": 49, "owner": 2})");
  Set("tile", R"({"kid": 1, "map_x": 100, "map_y": 49})");
  for (int time = 0; time < 2; ++time) {  // a client that asks again has lost them
    Do([&](Transaction& transaction) { transaction.Watch(Anna, block); });
    EXPECT_THAT(Heard(Anna), ElementsAre("+user_info +tile"));
  }
  // Nothing but the tile ties Anna to Bert's row, yet as long as she watches the block she hears
  // of his changes too.
  Set("user_info", R"({"uid": 2, "kid": 2, "name": "Albert"})");
  EXPECT_THAT(Heard(Anna), ElementsAre("+user_info"));
  Do([&](Transaction& transaction) { transaction.Unwatch(Anna, block); });
  EXPECT_THAT(Heard(Anna), ElementsAre("-user_info -tile"));
}

TEST_F(WorldTest, RowsAndCommandsKeepTheirOrder) {
  Do([](Transaction& transaction) {
    transaction.Push(Audience::Kingdom(1), "first", {});
    transaction.Set("throne", Json::Parse(R"({"kid": 1, "state": "fought"})"));
    transaction.Push(Audience::Alliance(7), "second", {});
    transaction.Push(Audience::Player(Bert), "other", {});
    transaction.Set("throne", Json::Parse(R"({"kid": 1, "state": "held"})"));
  });
  // A row waits for the next command to the same player and travels with it. The first throne goes
  // with "second", the last one alone, and Bert's command does not split Anna's messages.
  ASSERT_EQ(pushes[Anna].size(), 3u);
  // The message keeps the row as it was at that moment, although the same transaction changes it
  // again to "held".
  EXPECT_EQ(pushes[Anna][1]["data"]["set"]["throne"][0]["state"].Text(), "fought");
  // Even the messages of one transaction bear rising times, so the client can tell their order.
  EXPECT_LT(pushes[Anna][1]["time"].AsLong(), pushes[Anna][2]["time"].AsLong());
  EXPECT_THAT(Heard(Anna), ElementsAre("!first", "+throne !second", "+throne"));
  EXPECT_THAT(Heard(Bert), ElementsAre("!other"));
}

TEST_F(WorldTest, WhatIsNotCommittedNeverHappened) {
  int64_t drawn = 0;
  // Goes round Do because there must be no Commit: the transaction ends with the block and takes
  // everything back.
  world->Work([&] {
    Transaction transaction(*world);
    transaction.Set("throne", Json::Parse(R"({"kid": 1})"));
    // Anna's row is changed and then removed. Both steps have to be undone, or she would come back
    // with kingdom 5 instead of 1.
    transaction.Set("user_info", Json::Parse(R"({"uid": 1, "kid": 5})"));
    transaction.Remove("user_info", {Anna});
    transaction.Remove("user_info", {Bert});
    transaction.Push(Audience::Player(Anna), "hello", {});
    transaction.Show(Anna, "user_info", {Bert});
    transaction.NextId("march");
    drawn = transaction.Random(1'000'000);
  });
  Do([&](Transaction& transaction) {
    EXPECT_THAT(transaction.All("throne"), IsEmpty());
    ASSERT_EQ(transaction.All("user_info").size(), 2u);
    EXPECT_EQ((*transaction.Find("user_info", {Anna}))["kid"].AsInt(), 1);
    EXPECT_EQ(transaction.NextId("march"), 1);
    // Ids and random numbers are part of the world: after the undoing, the same id and the same
    // number are drawn again.
    EXPECT_EQ(transaction.Random(1'000'000), drawn);
  });
  EXPECT_THAT(Heard(Anna), IsEmpty());
}

TEST_F(WorldTest, AClientThatLostItsConnectionMissesNothing) {
  Set("throne", R"({"kid": 1})");
  Do([](Transaction& transaction) { transaction.Remove("throne", {1}); });
  world->Receive(Anna);
  pushes.clear();  // lost with the connection
  world->SetConnected(Anna, false);
  Do([](Transaction& transaction) { transaction.Push(Audience::Player(Anna), "meanwhile", {}); });
  EXPECT_THAT(Heard(Anna), IsEmpty());
  // What has waited comes first. Then her rows are sent anew, and the removal of the throne is
  // repeated, since nobody knows whether it arrived before the connection was lost.
  world->Work([&] { world->SetConnected(Anna, true); });
  EXPECT_THAT(Heard(Anna), ElementsAre("!meanwhile", "+user_info -throne"));
}

TEST_F(WorldTest, NoPushIsTooLargeForAConnection) {
  constexpr int Letters = 300;
  // 300 rows of 10,000 letters make three million bytes, more than one message may hold, so they
  // have to be spread over several.
  const std::string text(10'000, 'x');
  world->SetConnected(Anna, false);
  Do([&](Transaction& transaction) {
    for (int i = 0; i < Letters; ++i) {
      transaction.Set("roster", Json::Object({{"alliance_id", 7}, {"uid", 100 + i}, {"text", text}}));
    }
    transaction.Push(Audience::Player(Anna), "news", {});
  });
  // Drops what was pushed before the new connection, so that the count below starts with it.
  Heard(Anna);
  world->Work([&] { world->SetConnected(Anna, true); });
  size_t rows = 0;
  for (const Json& message : pushes[Anna]) {
    EXPECT_LT(message.Write().size(), 2'000'000U);
    rows += message["data"]["set"]["roster"].Size();
  }
  EXPECT_EQ(rows, 2U * Letters) << "once as they were written, and once for the new connection";
  // The command stays behind the rows that were written before it, even when these are split up.
  EXPECT_THAT(Heard(Anna), testing::Contains(testing::EndsWith("+roster !news")));
}

TEST_F(WorldTest, WhoIsSilentForLongGetsWhatThereIsAndKeepsHisView) {
  int gold = 0;
  const auto pay = [&] {
    Set("user_info", Json::Object({{"uid", Bert}, {"kid", 2}, {"gold", ++gold}}).Write());
  };
  Set("throne", R"({"kid": 1})");
  Set("tile", R"({"kid": 1, "map_x": 99, "map_y": 49, "owner": 2})");
  Do([](Transaction& transaction) { transaction.Watch(Anna, Audience::Tile(1, 99, 49)); });
  world->SetConnected(Anna, false);
  Do([](Transaction& transaction) { transaction.Remove("throne", {1}); });
  // A thousand changes are too many to keep for somebody who does not answer. Instead of them she
  // gets the present state: each row once, here her own, Bert's and the tile, and the throne's
  // removal.
  for (int i = 0; i < 1000; ++i) {
    pay();
  }
  EXPECT_EQ(Gist(world->Receive(Anna)), "+user_info +user_info +tile -throne");
  // She still watches the block, so a change of the tile's owner reaches her, and nothing else is
  // sent again.
  pay();
  EXPECT_EQ(Gist(world->Receive(Anna)), "+user_info");
}

TEST_F(WorldTest, ARemovalThatMayHaveOvertakenAnAnswerIsRepeatedOnce) {
  Set("throne", R"({"kid": 1})");
  Do([](Transaction& transaction) { transaction.Remove("throne", {1}); });
  // Anna is connected, so the removal has already been pushed to her. The next answer repeats it,
  // and the one after that does not.
  EXPECT_EQ(Gist(world->Receive(Anna)), "-throne");
  EXPECT_EQ(Gist(world->Receive(Anna)), "");
}

TEST_F(WorldTest, DueRowsRunInOrderEachAtItsOwnTime) {
  const int64_t start = world->Now();
  PutKettle(1, 100);
  PutKettle(2, 500);
  // The new time has to replace the old one: kettle 2 must boil at 105 and not at 500 as well.
  PutKettle(2, 105);  // sped up
  PutKettle(3, 50);
  Do([](Transaction& transaction) { transaction.Remove("kettle", {3}); });
  Skip(99);
  EXPECT_THAT(Heard(Anna), ElementsAre(""));  // only the time
  // Together with the first skip this makes 3699 seconds. The last message carries just the time,
  // in milliseconds, and is taken off before the commands are read.
  Skip(3600);
  EXPECT_NEAR(pushes[Anna].back()["time"].AsLong() / 1000, start + 3699, 1);  // the clock goes on
  pushes[Anna].pop_back();
  std::vector<int64_t> times;
  for (const Json& message : pushes[Anna]) {
    times.push_back(message["cmds"][0]["payload"].AsLong() - start);
  }
  // Kettle 1 boils at 100 and is cold at 110, kettle 2 at 105 and 115. One skip passes over them
  // all, yet each rule sees its own time, and a row made on the way takes its turn.
  EXPECT_THAT(times, ElementsAre(100, 105, 110, 115));
  EXPECT_THAT(world->TakeProblems(), IsEmpty());
}

TEST_F(WorldTest, WhileTheServerSleepsNobodyIsThereAndOneMessageTellsWhatHasChanged) {
  Set("roster", R"({"alliance_id": 7, "uid": 9})");
  Set("roster", R"({"alliance_id": 7, "uid": 8})");
  Set("tile", R"({"kid": 2, "map_x": 99, "map_y": 49})");
  Do([](Transaction& transaction) {
    transaction.Show(Anna, "user_info", {Bert});
    transaction.Watch(Anna, Audience::Tile(2, 99, 49));
  });
  int64_t toldAt = 0;
  bool isAnnaThere = true;
  world->hasSlept = [&] { toldAt = world->Now(); };
  // Ten minutes are too short for hasSlept to be called. The two hours further down are long
  // enough.
  world->Work([&] { world->Sleep(600); });
  EXPECT_EQ(toldAt, 0) << "nobody is thrown out of his windows for a nap";
  const int64_t start = world->Now();
  // Runs while the sleep is caught up. Roster row 9 goes, row 8 goes and comes back changed, and
  // Anna's view moves to another block.
  whistle = [&](Transaction& kitchen) {
    isAnnaThere = kitchen.IsOnline(Anna);
    kitchen.Remove("roster", {7, 9});
    kitchen.Remove("roster", {7, 8});
    kitchen.Set("roster", Json::Parse(R"({"alliance_id": 7, "uid": 8, "title": 2})"));
    kitchen.Set("throne", Json::Parse(R"({"kid": 1})"));
    kitchen.Unwatch(Anna, Audience::Tile(2, 99, 49));
    kitchen.Watch(Anna, Audience::Tile(1, 10, 10));
  };
  PutKettle(1, 100, "whistles");
  PutKettle(2, 200);
  Heard(Anna);
  world->Work([&] { world->Sleep(2 * 3600); });
  // She is told while the world's clock still stands where the sleep began, before the due rows
  // run.
  EXPECT_EQ(toldAt, start);
  EXPECT_FALSE(isAnnaThere);
  // One message gives the outcome: row 8 appears as set and not as removed, the tile is gone with
  // its block, and Bert's row is there because it was shown to her. The "boils" of kettle 2 is
  // missing, since it fell into the sleep.
  EXPECT_THAT(Heard(Anna), ElementsAre("+user_info +user_info +roster +throne -roster -tile"));

  Do([&](Transaction& transaction) { EXPECT_TRUE(transaction.IsOnline(Anna)); });
  Set("user_info", R"({"uid": 2, "kid": 2, "name": "Albert"})");
  Set("tile", R"({"kid": 1, "map_x": 11, "map_y": 11})");
  EXPECT_THAT(Heard(Anna), ElementsAre("+user_info -roster -tile", "+tile")) << "removals are repeated once";
}

TEST_F(WorldTest, AFaultyDueRowIsReportedAndHoldsUpNothing) {
  PutKettle(1, 1, "throws");
  PutKettle(2, 2, "stays");
  PutKettle(3, 3);
  Skip(5);
  // The second skip must neither run the faulty rows again nor report them again.
  Skip(1);
  EXPECT_THAT(Heard(Anna), ElementsAre("!boils", "", ""));
  // Kettle 1 fails in its rule and then in its rescue, kettle 2 is still due after its rule.
  // Kettle 3 boils all the same.
  EXPECT_THAT(world->TakeProblems(),
              ElementsAre(HasSubstr("burst"), HasSubstr("nobody watches"), HasSubstr("stays due")));
}

TEST_F(WorldTest, WhatHasFailedIsRescuedOrTriedAgainLater) {
  PutKettle(1, 1, "throws");
  Set("kettle",
      Json::Object({{"id", 2}, {"time", world->Now() + 1}, {"fault", "throws"}, {"watcher", 1}}).Write());
  Skip(5);
  // Kettle 1 reports the failure and the failed rescue, kettle 2 the failure alone, because its
  // watcher lets it be removed.
  EXPECT_EQ(world->TakeProblems().size(), 3U);
  Do([](Transaction& transaction) { EXPECT_EQ(transaction.Find("kettle", {2}), nullptr); });
  Skip(3600);
  // In a whole hour the remaining kettle is tried once more, which gives its two problems again.
  EXPECT_EQ(world->TakeProblems().size(), 2U);
  PutKettle(1, -3000);  // mended, and long overdue
  Heard(Anna);
  Skip(1);
  // An overdue row runs at the present time and not at its own. Otherwise the ten seconds of rest
  // would be over as well, and "cold" would follow at once.
  EXPECT_THAT(Heard(Anna), ElementsAre("!boils", ""));
}

TEST_F(WorldTest, ACopyLivesALifeOfItsOwn) {
  PutKettle(1, 5);
  // The copy is taken while the kettle is on the fire. What happens to the first world afterwards
  // must not reach it: there the kettle still boils, and Anna is still in kingdom 1.
  World copy(*world);
  Do([](Transaction& transaction) { transaction.Remove("kettle", {1}); });
  Set("user_info", R"({"uid": 1, "kid": 9})");
  copy.Open(Anna);
  copy.Skip(5);
  const Json received = copy.Receive(Anna);
  EXPECT_EQ(Gist(received), "+user_info !boils");
  EXPECT_EQ(received["data"]["set"]["user_info"][0]["kid"].AsInt(), 1);
}

TEST_F(WorldTest, AStoredWorldGoesOnWhereItEnded) {
  Start({.file = file});
  EXPECT_TRUE(world->IsNew());
  // The quote in the name would end an SQL text into which it was pasted. The name has to come
  // back as it was written.
  Set("user_info", R"({"uid": 1, "name": "Anna'); DROP TABLE rows; --"})");
  Set("throne", R"({"kid": 1})");
  // The first id drawn is 1, the key of the throne just set. After the restart the next one must
  // be 2, although no throne is left.
  Do([](Transaction& transaction) { transaction.Remove("throne", {transaction.NextId("throne")}); });
  PutKettle(1, 2 * 86400);
  Skip(86400);
  const int64_t end = world->Now();
  EXPECT_THROW(World({.file = file}), std::runtime_error);  // one server at a time

  Start({.file = file});
  EXPECT_FALSE(world->IsNew());
  EXPECT_GE(world->ClockTime(), end);
  Do([](Transaction& transaction) {
    EXPECT_THAT((*transaction.Find("user_info", {Anna}))["name"].AsText(), HasSubstr("DROP TABLE"));
    EXPECT_THAT(transaction.All("throne"), IsEmpty());
    EXPECT_EQ(transaction.NextId("throne"), 2);
  });
  world->Open(Anna);
  // The kettle was due after two days. One passed before the restart and one passes now, so its
  // time must have been stored with it.
  Skip(86400);
  EXPECT_THAT(Gist(world->Receive(Anna)), HasSubstr("+user_info !boils"));
}

TEST_F(WorldTest, OnlyANewFolderIsClosedToOthers) {
  using std::filesystem::perms;
  // The folder gets rights that differ from those of a new one, so a change made by the world
  // would show.
  std::filesystem::permissions(folder.path, perms(0755));
  Start({.file = file});
  Start({.file = folder.path + "/new/world.sqlite"});
  EXPECT_EQ(std::filesystem::status(folder.path).permissions(), perms(0755));
  EXPECT_EQ(std::filesystem::status(folder.path + "/new").permissions(), perms::owner_all);
}

TEST_F(WorldTest, WhatHasBeenCaughtUpIsStoredInTheMeantime) {
  constexpr int64_t Week = 7 * 86400;
  const std::filesystem::path early = folder.path + "/early.sqlite";
  Start({.file = file});
  Set("user_info", R"({"uid": 1, "kid": 1, "alliance_id": 7})");
  Set("roster", R"({"alliance_id": 7, "uid": 9})");
  Set("tile", R"({"kid": 1, "map_x": 10, "map_y": 10})");
  world->Work([&] { world->Open(Anna); });
  Do([](Transaction& transaction) { transaction.Watch(Anna, Audience::Tile(1, 10, 10)); });
  // The first kettle whistles in the middle of the first week, the second after three weeks. Both
  // fall into the four weeks of sleep.
  PutKettle(1, Week / 2, "whistles");
  PutKettle(2, 3 * Week, "whistles");
  const int64_t start = world->Now();
  whistle = [&](Transaction& kitchen) {
    kitchen.Set("throne", Json::Object({{"kid", 1}, {"boils", kitchen.All("throne").size() + 1}}));
    kitchen.Say({.from = Anna, .to = 7, .isGroup = true, .message = "Tea!"});
    kitchen.Remove("tile", {1, 10, 10});
    // Only the second whistle comes this late. Its own transaction is still open, so the copy can
    // contain no more than what was stored before it.
    if (kitchen.Now() > start + Week) {  // what an end at this moment would leave behind
      std::filesystem::copy(file, early);
      // SQLite keeps recent commits in the file ending in -wal, so the database alone could lack
      // the newest ones.
      std::filesystem::copy(file.string() + "-wal", early.string() + "-wal");
    }
  };
  world->Work([&] { world->Sleep(4 * Week); });

  // In the copy the second kettle is still on the fire, so the new whistle must be in place before
  // that world goes on. It removes the roster row that Anna is told about below.
  whistle = [](Transaction& kitchen) { kitchen.Remove("roster", {7, 9}); };
  Start({.file = early});
  EXPECT_GE(world->Now(), start + Week);
  std::vector<std::string> said;
  world->say = [&said](const Speech& speech) { said.push_back(speech.message); };
  Do([](Transaction& transaction) { EXPECT_EQ(transaction.All("throne").size(), 1U); });
  // The words were spoken before the copy was made. They are stored until somebody is there to
  // pass them on.
  EXPECT_THAT(said, ElementsAre("Tea!"));
  EXPECT_EQ(Gist(world->Receive(Anna)), "+user_info +throne -roster -tile")
      << "her client may have outlived the server";
}

TEST_F(WorldTest, AFullDiskHoldsTheWorldUpAndLosesNothing) {
  Start({.file = file});
  rlimit sizes{};
  getrlimit(RLIMIT_FSIZE, &sizes);
  const auto allow = [&sizes](rlim_t bytes) {
    const rlimit limit{.rlim_cur = bytes, .rlim_max = sizes.rlim_max};
    setrlimit(RLIMIT_FSIZE, &limit);
  };
  // By default this signal ends the process when a write goes beyond the limit. Ignored, it leaves
  // the write to fail with an error.
  std::signal(SIGXFSZ, SIG_IGN);
  allow(4096);
  std::atomic<bool> hasRoom = false;
  const std::jthread cleaner([&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    // Set before the limit is lifted. The other way round, the order could be finished before the
    // flag is true.
    hasRoom = true;
    allow(sizes.rlim_cur);
  });
  // Has to wait here until the cleaner has made room, and then return as if nothing had happened.
  Set("secret", R"({"uid": 1, "word": "sesame"})");
  EXPECT_TRUE(hasRoom);
  Set("secret", R"({"uid": 2, "word": "abracadabra"})");
  Start({.file = file});
  world->Work([&] {
    Transaction transaction(*world);
    EXPECT_EQ(transaction.All("secret").size(), 2u);
  });
}

TEST_F(WorldTest, AWorldGoesOnWhileTheNumbersInItStandForTheSame) {
  const Content first{.names = {{"item/10", "sword"}, {"item/20", "shield"}, {"item/30", "bow"}}};
  // Number 10 keeps its name, 20 gets another, and 30 is gone, since the bow is now 40. A world
  // goes on if the numbers it uses are like 10.
  const Content changed{.names = {{"item/10", "sword"}, {"item/20", "axe"}, {"item/40", "bow"}}};
  const struct {
    const char* row;
    bool goesOn;
  } cases[] = {
      {R"({"kid": 1, "prize": 10, "gold": 205})", true},
      {R"({"kid": 1, "prize": 20})", false},
      {R"({"kid": 1, "prizes": {"30": 1}})", false},
      {R"({"kid": 1, "letter": "{\"item\":30}"})", false},
  };
  // The number is also found as a key of an object and within a text that holds JSON. The 205 of
  // the first row is no number of an item and does no harm.
  for (const auto& [row, goesOn] : cases) {
    Start({.file = file, .content = first});
    Set("throne", row);
    Start({.file = file, .content = changed});
    EXPECT_EQ(world->IsNew(), !goesOn) << row;
    EXPECT_EQ(world->HasReplacedAnother(), !goesOn) << row;
    Start({});
    std::filesystem::remove(file);
  }
}

TEST_F(WorldTest, AWorldThatWasSetAsideComesBackUnlessMoreWasPlayedInTheNewOne) {
  const Content former{.names = {{"item/10", "sword"}}};
  const Content other{.names = {{"item/10", "axe"}}};
  // The first number is what is played in the new world, the second what the present one must hold
  // afterwards. With 2 against 5 the former world returns, with 9 against 5 the new one stays.
  for (const auto& [ordersInNewOne, ordersInPresentOne] : {std::pair(2, 5), std::pair(9, 9)}) {
    BeginWorld(former, 5, 10);
    // No content names the number 50, so this world could go on under the former content too. What
    // decides is how much was played.
    BeginWorld(other, ordersInNewOne, 50);
    // The second start must change nothing more: no world is displaced again.
    for (int start = 0; start < 2; ++start) {
      Start({.file = file, .content = former});
      EXPECT_FALSE(world->HasReplacedAnother());
      EXPECT_EQ(world->Displaced(), start == 0 && ordersInNewOne < 5 ? "world.sqlite.left1" : "");
      Do([&, expected = ordersInPresentOne](Transaction& transaction) {
        EXPECT_EQ(transaction.All("roster").size(), static_cast<size_t>(expected));
      });
    }
    Start({});
    EXPECT_TRUE(std::filesystem::remove(file));
    EXPECT_TRUE(std::filesystem::remove(file.string() + ".left1")) << "the other one is kept";
  }
}

TEST_F(WorldTest, AWorldThatWasLeftGoesOnWhereThePresentOneCannot) {
  const Content former{.names = {{"item/10", "sword"}}};
  const Content other{.names = {{"item/10", "axe"}}};
  BeginWorld(former, 5, 10);
  BeginWorld(other, 2, 50);
  // At even changes the former world returns because more was played in it. At odd ones it cannot
  // go on, as its 10 now means an axe, and the other takes its place. The names do not count up,
  // because each is free again once its world has returned.
  for (int change = 0; change < 5; ++change) {
    const bool isFormer = change % 2 == 0;
    Start({.file = file, .content = isFormer ? former : other});
    EXPECT_EQ(world->Displaced(), isFormer ? "world.sqlite.left1" : "world.sqlite.old1");
    Do([isFormer](Transaction& transaction) {
      EXPECT_EQ(transaction.All("roster").size(), isFormer ? 5u : 2u);
    });
  }
  Start({});
  // The former world is taken away by hand. Although the other still lies beside it, the start
  // must not fetch that one back.
  std::filesystem::rename(file, file.string() + ".old");
  Start({.file = file, .content = former});
  EXPECT_TRUE(world->IsNew()) << "whoever takes a world away wants a new one";
}

/// Runs SQL on a world's file that no server has open.
void Alter(const std::filesystem::path& file, const char* statements) {
  sqlite3* database = nullptr;
  // An ASSERT leaves just this function. The calling test goes on.
  ASSERT_EQ(sqlite3_open(file.c_str(), &database), SQLITE_OK);
  EXPECT_EQ(sqlite3_exec(database, statements, nullptr, nullptr, nullptr), SQLITE_OK);
  sqlite3_close(database);
}

TEST_F(WorldTest, AWrongClockOfTheMachineMovesTheWorldOnlyWhileItIsWrong) {
  constexpr int64_t Day = 86400;
  constexpr int64_t Year = 365 * Day;
  int64_t start = 0;
  // For the stored world, it makes no difference whether the machine's clock or its own times have changed.
  const auto restartWithClockMovedBy = [&](int64_t seconds) {
    Start({});
    // The stored time is in milliseconds. Taking seconds from it looks like a machine whose clock
    // has gone ahead by as many, and a negative number like one that was set back.
    Alter(file, ("UPDATE rows SET value = json_set(value, '$.now', json_extract(value, '$.now') - " +
                 std::to_string(seconds * 1000) + ") WHERE data_set = 'clock'")
                    .c_str());
    Start({.file = file});
    Set("throne", R"({"kid": 1})");
    return world->ClockTime() - start;
  };
  // After the clock is set back a year, the world stays a year ahead of it. A year and a day
  // forward puts the stored time behind the machine's again, and the world follows the machine,
  // back to about 0. One day forward is not enough, so the year remains.
  for (const auto& [second, expected] : {std::pair(Year + Day, int64_t{0}), std::pair(Day, Year)}) {
    Start({.file = file});
    Set("throne", R"({"kid": 1})");
    start = world->ClockTime();
    EXPECT_NEAR(restartWithClockMovedBy(-Year), Year, 60);
    EXPECT_NEAR(restartWithClockMovedBy(second), expected, 60);
    Start({});
    std::filesystem::remove(file);
  }
}

TEST_F(WorldTest, AWorldThatOnlyKnowsAFingerprintGoesOnIfItIsTheLastOne) {
  const Content content{.names = {{"item/1", "sword"}}, .formerFingerprint = "123"};
  // The fingerprint has to match as a whole: 1234 begins with 123 and still belongs to another
  // world.
  for (const auto& [fingerprint, isNew] :
       {std::pair("123 throne:kid,;", false), std::pair("1234 throne:kid,;", true)}) {
    Start({.file = file, .content = content});
    Set("throne", R"({"kid": 1})");
    Start({});
    // Without the table of names, the fingerprint is all that is left to compare.
    Alter(file,
          (std::string("DROP TABLE names; UPDATE origin SET fingerprint = '") + fingerprint + "'").c_str());
    Start({.file = file, .content = content});
    EXPECT_EQ(world->IsNew(), isNew);
  }
}

TEST_F(WorldTest, RowsOfUnknownDataSetsAreLeftOutAndOtherKeysEndAWorld) {
  Start({.file = file});
  Set("throne", R"({"kid": 1})");
  Start({});
  // No data set of this name is declared, so the row is passed over and the world goes on.
  Alter(file, R"(INSERT INTO rows VALUES ('gone', '{"id":1}', '{"id":1}'))");
  Start({.file = file});
  EXPECT_FALSE(world->IsNew());
  Start({});
  // This data set is declared with the key uid, but the row is stored under id, so the world
  // cannot be read as it is.
  Alter(file, R"(INSERT INTO rows VALUES ('secret', '{"id":1}', '{"id":1}'))");
  Start({.file = file});
  EXPECT_TRUE(world->IsNew());
}

TEST_F(WorldTest, TheLogOfAWorldThatWasMovedAwayIsKept) {
  Start({});
  // SQLite would look for the log of the new database under this very name, so the old one has to
  // be moved before that is opened.
  std::ofstream(file.string() + "-wal") << "orders";
  Start({.file = file});
  EXPECT_EQ(folder.Read("world.sqlite.log1"), "orders");
}

TEST_F(WorldTest, ADamagedWorldIsSetAside) {
  Start({});
  // Not the beginning of an SQLite file, so it cannot be opened as a world.
  std::ofstream(file) << std::string(5000, 'x');
  Start({.file = file});
  EXPECT_TRUE(world->IsNew());
  // The size shows that the file was moved as it was and not overwritten.
  EXPECT_EQ(std::filesystem::file_size(file.string() + ".old1"), 5000u);
}

}  // namespace
}  // namespace server
