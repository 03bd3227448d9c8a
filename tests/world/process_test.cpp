// The local server as a process with a file: what it still knows after it has ended or was killed.
#include <gmock/gmock.h>
#include <sys/file.h>
#include <sys/stat.h>

#include <atomic>
#include <random>

#include "server/world/audience.h"
#include "support/local_server.h"
#include "support/temporary_folder.h"

namespace {

// Runs the local server as a separate process, ends it in different ways, starts it again on the
// same file and reads from its tables what has survived. The fixture logs a player in and keeps
// the token that Command sends along with a sequence number. That number is how the server tells a
// repeated command from a new one, so tests count it up for new deeds and reuse it for a lost
// answer. Tests about access, content and addresses start servers of their own with other
// arguments.
class StoredWorldTest : public testing::Test {
 protected:
  // The player whom the constructor's login gets. The first device's passport leads to him as
  // well, and the next new device gets 5002.
  static constexpr int64_t Player = 5001;
  static constexpr int64_t Merlin = 101;

  StoredWorldTest() { token = LogIn(1001)["token"].AsText(); }

  Json Post(const std::string& path, const Json& body) const {
    return Json::Parse(server.Ask(path, body.Write()));
  }

  Json Query(const char* method, const Json& arguments) const {
    return Post("/api/", Json::Object({{"service", "Call"}, {"method", method}, {"param", arguments}}));
  }

  // A refused login shows in the payload: its token is null.
  Json LogIn(int64_t kvid, const std::string& sessionKey = {}) const {
    return Query("Init", Json::Object({{"kvid", kvid}, {"session_key", sessionKey}}))["payload"];
  }

  Json PassportOf(const char* device) const {
    return Post("/publisher/passport/api/?action=login", Json::Object({{"deviceUuid", device}}))["data"];
  }

  /// Null when no answer comes.
  Json Command(int64_t sequence, const char* operation, const Json& arguments) const {
    // The token is read at each call, so a test changes the session by assigning another one. The
    // sequence number travels outside the command.
    const Json command = Json::Object({{"token", token}, {"op", operation}, {"args", arguments}});
    return Post(
        "/api/",
        Json::Object({{"service", "Call"}, {"method", "Commit"}, {"seq", sequence}, {"param", command}}));
  }

  void Restart() {
    server.Stop();
    server.Start();
  }

  // Declared before the server, which needs its path, and therefore destroyed after it: the
  // process has ended before its folder goes.
  TemporaryFolder folder;
  LocalServer server{"content", "young", {"--still", "--world", folder.path + "/world.sqlite"}};
  std::string token;
};

/// Each command writes two rows. As a client does, the test repeats the one whose answer it missed.
TEST_F(StoredWorldTest, KilledAtAnyMomentItLosesNothingAndDoesNothingTwice) {
  const size_t ownBefore = server.Rows("mail", {Player}).Size();
  const size_t merlinsBefore = server.Rows("mail", {Merlin}).Size();
  const Json letter = Json::Object({{"to_uids", Json::Array({Player, Merlin})}, {"text", "Hello"}});
  // A fixed seed gives the same delays in each run, though not the same moment within a command.
  std::mt19937 chance(1);
  size_t answered = 0;
  for (int round = 0; round < 8; ++round) {
    {
      // The delay is drawn while the lambda is made, on the test's own thread, and lies between 20
      // and just under 80 milliseconds. The thread is joined at the end of the block, so Start
      // can't overtake Stop.
      const std::jthread killer([this, delay = std::chrono::microseconds(20'000 + chance() % 60'000)] {
        std::this_thread::sleep_for(delay);
        server.Stop();
      });
      // A missing answer reads as something other than 1 and ends the loop without counting, so
      // answered + 1 remains the number of the command whose fate is unknown.
      while (Command(answered + 1, "Mail:SendUserMail", letter)["ok"].AsInt() == 1) {
        ++answered;
      }
    }
    server.Start();
    const size_t delivered = server.Rows("mail", {Merlin}).Size() - merlinsBefore;
    // With 12 answers received, the 13th command was either stored before the kill or not: 12 or
    // 13 letters are right. Fewer would mean that an answered one is lost.
    ASSERT_THAT(delivered, testing::AnyOf(answered, answered + 1));
    // Both recipients' rows must have come through together; a difference would show half a
    // command.
    ASSERT_EQ(server.Rows("mail", {Player}).Size() - ownBefore, delivered);
    // Repeats the doubtful number. If the 13th letter was stored, this only fetches its answer; if
    // not, it is written now. Either way there are 13 afterwards.
    ASSERT_EQ(Command(++answered, "Mail:SendUserMail", letter)["ok"].AsInt(), 1);
    ASSERT_EQ(server.Rows("mail", {Merlin}).Size() - merlinsBefore, answered);
  }
  Restart();
  // The last number once more, after another restart: that it was already carried out has to be
  // known from the file, not from memory.
  EXPECT_EQ(Command(answered, "Mail:SendUserMail", letter)["ok"].AsInt(), 1);
  EXPECT_EQ(server.Rows("mail", {Merlin}).Size() - merlinsBefore, answered);
}

TEST_F(StoredWorldTest, AnOrderlyEndLeavesOneWholeFileEvenWhileTheWorldCatchesUp) {
  static constexpr int64_t Year = 365 * 86400;
  const auto time = [this] { return server.Control("clock")["time"].AsLong(); };
  const int64_t start = time();
  const Json letter = Json::Object({{"to_uids", Json::Array({Merlin})}, {"text", "Hello"}});
  const size_t before = server.Rows("mail", {Merlin}).Size();
  size_t sent = 0;
  for (const int signal : {0, SIGINT, SIGTERM, SIGHUP}) {
    ASSERT_EQ(Command(++sent, "Mail:SendUserMail", letter)["ok"].AsInt(), 1);
    {
      // The request lasts as long as the server works on it, so it has a thread of its own, and
      // the pause below lets that work begin before the end is asked for.
      const std::jthread longWork([this] {
        server.Ask("/control/clock", Json::Object({{"skip", Year}}).Write());
      });
      std::this_thread::sleep_for(std::chrono::milliseconds(200));
      server.End(signal);
    }
    // SQLite removes its write-ahead log when the last connection closes in order. A log left
    // behind could hold changes that the main file lacks.
    EXPECT_FALSE(std::filesystem::exists(folder.path + "/world.sqlite-wal")) << signal;
    server.Start();
    EXPECT_EQ(server.Rows("mail", {Merlin}).Size() - before, sent) << signal;
    // The start is taken once, before the loop, so even the four interrupted skips together must
    // stay below one year.
    EXPECT_LT(time() - start, Year) << signal << " has waited for all that was under way";
  }
}

TEST_F(StoredWorldTest, WhoseEarlierWorldComesBackReadsOnceWhereTheOtherOneIs) {
  const std::string file = folder.path + "/world.sqlite";
  // Moves a file while no server is running, then starts one on whatever lies in the folder now.
  const auto startAfterMoving = [&](const std::string& from, const std::string& to) {
    std::filesystem::rename(from, to);
    server.Start();
  };
  const auto write = [&](int letters) {
    for (int i = 1; i <= letters; ++i) {
      const Json letter = Json::Object({{"to_uids", Json::Array({Merlin})}, {"text", "Hello"}});
      ASSERT_EQ(Command(i, "Mail:SendUserMail", letter)["ok"].AsInt(), 1);
    }
  };
  write(20);
  {
    const auto lastSave = [log = file + "-wal"] { return std::filesystem::last_write_time(log); };
    const auto former = lastSave();
    const std::jthread longSleep([this] {
      server.Ask("/control/clock", Json::Object({{"sleep", 60 * 86400}}).Write());
    });
    // A new time on the log shows that the long sleep has begun to store its steps. Ending the
    // server earlier could leave nothing half done to catch up with.
    while (lastSave() == former) {
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    server.End(SIGTERM);  // its next start has to catch up
  }
  startAfterMoving(file, file + ".mine");
  // The world that has just begun in the empty place doesn't know the old session, so the test
  // logs in again before it writes.
  token = LogIn(1001)["token"].AsText();
  write(1);
  server.End(SIGTERM);
  {
    const std::jthread impatience([this, &file] {  // ends it as soon as that world stores anything
      constexpr off_t EmptyLog = 8192;
      struct stat log {};
      // Both must hold: the other world has been put aside as .left1, and the log has grown. stat
      // comes before the size is read, because it fills the struct.
      while (!std::filesystem::exists(file + ".left1") || stat((file + "-wal").c_str(), &log) != 0 ||
             log.st_size <= EmptyLog) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
      }
      server.End(SIGTERM);
    });
    // The server is ended before it is ready, which Start reports by throwing. The rename has
    // happened by then, so the next start goes on from the half-done change.
    EXPECT_THROW(startAfterMoving(file + ".mine", file + ".old1"), std::runtime_error);
  }
  server.Start();
  // The second round follows a restart: the letter must neither be missing after the interrupted
  // start nor be written again by a later one.
  for (int start = 0; start < 2; ++start) {
    const Json mails = server.Rows("mail", {Player});
    EXPECT_EQ(std::ranges::count(mails.Items(), "world.sqlite.left1",
                                 [](const Json& mail) { return mail["param"]["subject"][0].AsText(); }),
              1);
    Restart();
  }
}

TEST(StoredWorld, PlayersCannotSteerIt) {
  const LocalServer server("content", "young", {}, false);
  const std::string rows = R"({"table": "session_token"})";
  EXPECT_EQ(server.Ask("/control/rows", rows), "");
  EXPECT_EQ(server.Ask("/control/gate", R"({"action": "drop"})"), "");
  // Shows that the server is up and answering, so the empty answers above are refusals.
  EXPECT_NE(server.Ask("/api/", R"({"service": "Call", "method": "Manifest"})"), "");
}

TEST(StoredWorld, PagesInABrowserCannotSteerItEither) {
  const LocalServer server;
  // Without a file this posts an empty object to the clock; with one it gets that file.
  const auto ask = [&server](const char* header, const std::string& value, const std::string& file = {}) {
    engine::WebRequest request{.url = server.Address() + (file.empty() ? "/control/clock" : file),
                               .isPost = file.empty(),
                               .body = "{}"};
    request.headers.emplace_back(header, value);
    const auto exchange = engine::WebClient::Instance().Send(std::move(request));
    while (!exchange->IsDone()) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return exchange->Response();
  };
  EXPECT_EQ(ask("Origin", "http://example.com").status, 403);
  EXPECT_EQ(ask("Origin", "null").status, 403);
  // A page whose own domain name leads to this machine counts as the same origin for the browser.
  // Its name still stands in Host, so that header has to be checked as well.
  EXPECT_EQ(ask("Host", "example.com:80").status, 403);
  EXPECT_EQ(ask("Host", "example.com:80", "/versions.json").body, "");
  EXPECT_EQ(ask("Host", "localhost").status, 200);
  EXPECT_EQ(ask("Origin", server.Address()).status, 200) << "support's page sends letters";
}

TEST(StoredWorld, KeepsToTheContentWithWhichItHasBegun) {
  const TemporaryFolder folder;
  // Links, so that the test can take the content away below without touching the real folders.
  for (const char* part : {"package", "rules"}) {
    std::filesystem::create_symlink(std::filesystem::absolute("content") / part, folder.path + "/" + part);
  }
  folder.Write("server/versions.json", R"({"config_version": "old"})");
  const LocalServer server(folder.path);
  folder.Write("server/versions.json", R"({"config_version": "new"})");
  std::filesystem::remove(folder.path + "/package");
  std::filesystem::remove(folder.path + "/rules");
  const auto ask = [&server](const char* method) {
    return Json::Parse(server.Ask(
        "/api/",
        Json::Object({{"service", "Call"}, {"method", method}, {"param", Json::Object({{"kvid", 1}})}})
            .Write()));
  };
  EXPECT_EQ(ask("Manifest")["payload"]["app_ver"]["config_version"].Text(), "old");
  EXPECT_EQ(ask("Init")["ok"].AsInt(), 1);  // making a player reads many tables
  const int offered = open((folder.path + "/server").c_str(), O_RDONLY | O_CLOEXEC);
  // LOCK_NB makes flock fail at once instead of waiting for as long as the server holds the
  // folder.
  EXPECT_NE(flock(offered, LOCK_EX | LOCK_NB), 0) << "the packer would remove what others download";
  close(offered);
}

TEST(StoredWorld, StaysWhereFriendsLookForItUnlessAnotherTookThePlace) {
  const TemporaryFolder folder;
  const auto open = [&folder](const char* world) {
    return std::make_unique<LocalServer>(
        "content", "young", std::vector<std::string>{"--world", folder.path + "/" + world + "/world.sqlite"});
  };
  std::filesystem::create_directory(folder.path + "/first");
  // This server lives only until the end of the statement, so its address is free again when the
  // same world is opened below.
  const std::string address = open("first")->Address();
  std::filesystem::copy(folder.path + "/first", folder.path + "/second");
  const auto again = open("first");
  EXPECT_EQ(again->Address(), address);
  // The copied world brings the same address along, but the server in again is still alive and
  // holds it, so the second has to move.
  EXPECT_NE(open("second")->Address(), address);
}

TEST_F(StoredWorldTest, ABuildingOrderedBeforeTheKillIsFinishedAfterIt) {
  const Json tiles = server.Rows("city_tile", {Player});
  // Not all tiles can be upgraded, so they are tried in turn until the server accepts one. Each
  // try takes a new number, since a used one would count as a repeat.
  const auto ordered = std::ranges::find_if(tiles.Items(), [&, sequence = 0](const Json& tile) mutable {
    return Command(++sequence, "City:UpgradeObject", Json::Object({{"i_slot", tile["i_slot"]}}))["ok"]
               .AsInt() == 1;
  });
  ASSERT_NE(ordered, tiles.Items().end());
  const auto tileNow = [&] { return server.Rows("city_tile", {Player, (*ordered)["i_slot"]})[0]; };
  const int64_t end = server.Rows("user_job", {Player, tileNow()["job_id"]})[0]["time_end"].AsLong();
  const int64_t now = server.Control("clock", Json::Object({{"hold", true}}))["time"].AsLong();
  // The clock is held, so the rest is exact: with now at 1000 and the end at 1300 it skips 299 and
  // stands at 1299, one second before the building is finished.
  server.Control("clock", Json::Object({{"skip", end - now - 1}}));
  ASSERT_EQ(tileNow()["level"], (*ordered)["level"]);

  server.Stop();
  // The missing second passes while no server runs; the next start has to make up for it.
  std::this_thread::sleep_for(std::chrono::seconds(1));
  server.Start();
  EXPECT_EQ(tileNow()["level"].AsInt(), (*ordered)["level"].AsInt() + 1);
  // The number 1000 lies beyond those the search has used, so this is a new command and not the
  // repeat of an old answer.
  EXPECT_EQ(Command(1000, "Test:Set", {})["data"]["del"]["user_job"].Size(),
            1U);  // the client hears of it too
}

TEST_F(StoredWorldTest, TroopsAddUpOverMarchesRecallsAndKills) {
  const auto sum = [](const Json& troops) {
    int64_t count = 0;
    for (const Json::Member& kind : troops.Members()) {
      // A kind of troops is either a plain number or an object with a total: 40 and {"total": 5}
      // make 45.
      count += kind.value.IsObject() ? kind.value["total"].AsLong() : kind.value.AsLong();
    }
    return count;
  };
  const auto cityExt = [this] { return server.Rows("city_ext", {Player})[0]; };
  const Json enemy = server.Rows("city", {Merlin})[0];
  const Json troops = Json::Object({{cityExt()["city_troop"].Members().front().Key(), 40}});
  std::mt19937 chance(1);
  int64_t sequence = 0;
  size_t underWay = 0;
  for (int step = 0; step < 24; ++step) {
    const bool isAttack = chance() % 2 == 0;
    // The answer isn't checked, because a refused march must leave the sum right as well. Attacks
    // go to Merlin's own tile, encampments to the one beside it.
    Command(++sequence, "March:ConfirmMarch",
            Json::Object({{"type", isAttack ? "attack" : "encamp"},
                          {"troops", troops},
                          {"x", enemy["map_x"].AsInt() - (isAttack ? 0 : 1)},
                          {"y", enemy["map_y"]}}));
    // With the clock held, the city and the marches are read at the same moment. Otherwise troops
    // that come home between the two reads would be found in neither.
    server.Control("clock", Json::Object({{"skip", chance() % 40}, {"hold", true}}));
    if (step % 6 == 5) {
      Restart();
      // Asked for again, so that the clock of the new process stands still too.
      server.Control("clock", Json::Object({{"hold", true}}));
    }
    const Json city = cityExt();
    const Json marches = server.Rows("march", {1, Player});
    int64_t found = sum(city["city_troop"]) + sum(city["hospital_troop"]);
    for (const Json& march : marches.Items()) {
      found += sum(march["troops"]);
      Command(++sequence, "March:RecallMarch", Json::Object({{"k", 1}, {"march_id", march["march_id"]}}));
    }
    underWay += marches.Size();
    // The city keeps its total apart from the places where troops are, so troops lost or doubled
    // on the way show up as a difference.
    ASSERT_EQ(found, sum(city["total_troop"])) << "at step " << step;
  }
  // Guards against an empty success: if marches were hardly ever out, the sums would prove little.
  EXPECT_GT(underWay, 10U);
}

TEST_F(StoredWorldTest, EachDeviceFindsItsPlayerAgain) {
  const auto playerOf = [this](const char* device) {
    const Json passport = PassportOf(device);
    return LogIn(passport["kvid"].AsLong(), passport["sessionKey"].AsText())["uid"].AsLong();
  };
  EXPECT_EQ(playerOf("first"), Player);
  EXPECT_EQ(playerOf("second"), Player + 1);
  Restart();
  EXPECT_EQ(playerOf("second"), Player + 1);
  // The next free number has outlived the restart too: a new device gets 5003 and not a player who
  // is taken.
  EXPECT_EQ(playerOf("third"), Player + 2);
  EXPECT_EQ(playerOf("first"), Player);
  constexpr int RestartGame = 3;
  EXPECT_EQ(Command(1, "Test:Set", {})["ok"].AsInt(), RestartGame);  // the token is of an earlier session
}

TEST_F(StoredWorldTest, AnAccountDoesNotOpenToTheKeyOfAnother) {
  const int64_t kvid = PassportOf("first")["kvid"].AsLong();
  EXPECT_TRUE(LogIn(kvid, PassportOf("second")["sessionKey"].AsText())["token"].IsNull());
  // The constructor got in without a key, before any device had asked for its passport. From then
  // on the account wants its own key.
  EXPECT_TRUE(LogIn(kvid)["token"].IsNull());
  EXPECT_EQ(Command(1, "Test:Set", {})["ok"].AsInt(), 1);  // its owner's session goes on
}

TEST_F(StoredWorldTest, ARepeatedAnswerRemovesNothingThatHasComeBack) {
  const Json city = server.Rows("city", {Merlin})[0];
  const Json block =
      Json::Array({Json::Array({1, server::BlockOf(city["map_x"].AsInt(), city["map_y"].AsInt())})});
  const auto removedCities = [&](int64_t sequence, const char* deed) {
    const Json answer = Command(sequence, "Map:EnterKingdomBlock", Json::Object({{deed, block}}));
    return answer["data"]["del"]["city"].Size();
  };
  removedCities(1, "enter");
  EXPECT_GT(removedCities(2, "leave"), 0U);
  // The first answer may have been lost, so the repeat still has to name the cities to remove.
  EXPECT_GT(removedCities(2, "leave"), 0U);
  removedCities(3, "enter");
  // By now the block has been entered again. The old removal, repeated as it was, would take
  // cities from the client that it is meant to see.
  EXPECT_EQ(removedCities(2, "leave"), 0U);
}

TEST_F(StoredWorldTest, ARepeatedLoginAlsoBringsWhatHasComeSince) {
  const Json launch = Json::Object({{"kvid", 1001}, {"lanuch_id", "a launch"}});
  const auto logIn = [&] {
    const Json answer = Query("Init", launch);
    token = answer["payload"]["token"].AsText();
    // The client is told to drop all its mail first, so the set that comes with it has to be the
    // full list and not just the news.
    EXPECT_THAT(answer["data"]["del_all"].Items(), testing::Contains(Json("mail")));
    return answer["data"]["set"]["mail"].Size();
  };
  const size_t before = logIn();
  const std::string session = token;
  const Json letter = Json::Object({{"to_uids", Json::Array({Player})}, {"text", "Hello"}});
  ASSERT_EQ(Command(1, "Mail:SendUserMail", letter)["ok"].AsInt(), 1);
  server.Put("user_info", Json::Object({{"uid", Player}, {"mod_language", "fr"}}));
  EXPECT_EQ(logIn(), before + 1);
  // The same launch gets the same session back, so a login repeated for want of an answer doesn't
  // shut out the first.
  EXPECT_EQ(token, session);
  EXPECT_EQ(Command(2, "Test:Set", {})["data"]["set"]["user_info"].Size(), 1U)
      << "the repeated answer may be lost, too";

  // A login without the launch's name opens another session. The old launch then repeats its
  // login, which must not use up the change that this later session has yet to hear of.
  const std::string elsewhere = LogIn(1001)["token"].AsText();
  server.Put("user_info", Json::Object({{"uid", Player}, {"mod_language", "de"}}));
  logIn();
  // logIn has put the older session's token in place, so the later one is restored. Its commands
  // count from 1 again.
  token = elsewhere;
  EXPECT_EQ(Command(1, "Test:Set", {})["data"]["set"]["user_info"].Size(), 1U)
      << "a later session loses nothing";
}

TEST_F(StoredWorldTest, AClientThatOutlivesTheServerFindsTheGateAndKeepsItsViewOfTheMap) {
  const Json city = server.Rows("city", {Merlin})[0];
  const int block = server::BlockOf(city["map_x"].AsInt(), city["map_y"].AsInt());
  Json blocks = Json::Array();
  blocks.Add(Json::Array({1, block}));
  ASSERT_EQ(Command(1, "Map:EnterKingdomBlock", Json::Object({{"enter", blocks}}))["ok"].AsInt(), 1);
  const Json gate = Query("Manifest", {})["payload"]["lyr"]["client_hosts"];
  Restart();
  EXPECT_EQ(Query("Manifest", {})["payload"]["lyr"]["client_hosts"], gate);
  // The block isn't entered again after the restart. The city can only come because the server has
  // kept which blocks this session looks at.
  const Json rows = Command(2, "Test:Set", {})["data"]["set"];
  EXPECT_THAT(rows["city"].Items(), testing::Contains(city));
}

}  // namespace
