// What happens in the world reaches the running game by itself.
#include "data/db/city.h"
#include "data/db/march.h"
#include "framework/core/server_time.h"
#include "game/base/module_refer.h"
#include "game/driver/replicas.h"
#include "game/features/player/player_module.h"
#include "net/requests/map.h"
#include "net/requests/player.h"
#include "server/world/audience.h"
#include "support/story.h"

namespace {

using namespace std::chrono_literals;
using SharedWorldStory = Story;

// The mailbox holds a cell #4 and no #5 before Morgana writes, so the #5 seen afterwards can only
// be her letter. The button is not tapped again in between: the open window has to take the letter
// in by itself.
TEST_F(SharedWorldStory, ANeighboursMailAppearsInTheOpenMailbox) {
  player.Tap("p_btn_mail").Sees("MailMainCell#4").SeesNo("MailMainCell#5");
  player.As("Morgana", "Mail:SendUserMail", R"({"to_uids": [5001], "text": "Keep out of my forest."})");
  player.Sees("MailMainCell#5");
}

// The march has to be unknown, then known, then unknown again: it is known for as long as the
// player stands in the scene where it can be seen. Each check needs the one before it, so the
// order of the steps matters.
TEST_F(SharedWorldStory, TheMapShowsANeighboursMarchAndTheClockEndsIt) {
  // Percival is no ally: the marches of allies are known everywhere, not only on the map.
  const Json troops = server.Rows("city_ext", {105})[0]["city_troop"];
  const Json order = Json::Object({{"x", 99}, {"y", 98}, {"type", "encamp"}, {"troops", troops}});
  // Searches the client's own database anew at each call, since the march comes and goes while the
  // story runs.
  const auto known = [] {
    return DBRefer::MarchDatabase().First([](const MarchDatabaseCell& march) { return march.uid == 105; });
  };
  player.As("Percival", "March:StartMarch", order);
  // Without this check before the map is opened, the wait below would also succeed if the client
  // had known the march from the start.
  EXPECT_FALSE(known());

  player.GoTo("KingdomScene").Until("the march is known", [&] { return known() != nullptr; });
  // Read before the skip, so that three hours, 10800 seconds, can be compared. The five seconds of
  // tolerance are for the time that passes by itself.
  const int64_t before = ServerTime::Now();
  player.Skip(3h);
  EXPECT_NEAR(ServerTime::Now() - before, 3 * 3600, 5);
  EXPECT_EQ(known()->state, MarchDatabaseCell::EnumState::encamping);

  player.GoTo("").Until("the march is out of sight", [&] { return known() == nullptr; });
}

// The skipped hour sets the login and the leaving apart. Without it both would lie within seconds
// of each other, and a last_login written at the login would pass as well.
TEST_F(SharedWorldStory, WhoeverLeavesWasThereUntilThen) {
  player.Skip(1h);
  server.Control("gate", Json::Object({{"action", "drop"}, {"uid", Uid()}}));
  player.Wait(2s);
  EXPECT_NEAR(server.Rows("user_info", {Uid()})[0]["last_login"].AsLong(), ServerTime::Now(), 5);
}

/// From the caves, a client whose connection is back goes on without a login.
TEST_F(SharedWorldStory, WhatCameInHisAbsenceLastsFromThePlayersReturnOn) {
  constexpr int64_t Lifetime = 9 * 86400;
  // Finds the player's first row whose state column has the wanted value. A row without that
  // column reads as -1, so it is not mistaken for one that waits with 0. The result is a Json of
  // its own because the rows end with the lambda.
  const auto ownedIn = [this](const char* table, const char* state, int64_t waiting) {
    const Json rows = server.Rows(table, {Uid()});
    const auto found =
        std::ranges::find_if(rows.Items(), [&](const Json& row) { return row[state].AsLong(-1) == waiting; });
    return Json(*found);
  };
  const Json prize = ownedIn("reward_center", "status", 0);
  const Json letter = ownedIn("mail", "attachment_status", 1);
  player.GoTo("BeastDungeonScene");
  player.Put("reward_center",
             Json::Object({{"uid", Uid()}, {"reward_id", prize["reward_id"]}, {"lifetime", Lifetime}}));
  // The gift names the letter and the expiry it has at present. After the return, the letter's
  // expiry must have moved to nine days from then.
  player.Put("awaited_gift", Json::Object({{"uid", Uid()},
                                           {"mail_id", letter["mail_id"]},
                                           {"lifetime", Lifetime},
                                           {"end_time", letter["attachment_expiration_time"]}}));
  server.Control("gate", Json::Object({{"action", "drop"}, {"uid", Uid()}}));
  // The first second lets the loss of the connection arrive. Otherwise the wait could end at once
  // on the connection that is about to go.
  player.Wait(1s).Until("the connection is back", &IsConnected, 60s).Wait(2s);
  // Both tables are asked with a key of two parts, the player and the id of the row. The result is
  // the number of seconds that remain by the client's clock.
  const auto left = [this](const char* table, const Json& id, const char* end) {
    return server.Rows(table, {Uid(), id.AsLong()})[0][end].AsLong() - ServerTime::Now();
  };
  EXPECT_NEAR(left("reward_center", prize["reward_id"], "expiration_time"), Lifetime, 10);
  EXPECT_NEAR(left("mail", letter["mail_id"], "attachment_expiration_time"), Lifetime, 10);
}

// Nine days of sleep must count neither as nine days of play for the player nor as nine days of
// absence for the guest.
TEST_F(SharedWorldStory, HoursInWhichTheMachineSleptAreNobodysPresenceOrAbsence) {
  constexpr int64_t Day = 86400;
  const auto ask = R"({"service": "Call", "method": "Init", "param": {"kvid": 77}})";
  // The guest is made by a bare request to the server, so there is an account besides the one
  // whose game is running.
  const int64_t guest = Json::Parse(server.Ask("/api/", ask))["payload"]["uid"].AsLong();
  const auto loginDays = [this] {
    return server.Rows("user_profile", {Uid()})[0]["total_login_days"].AsLong();
  };
  const int64_t daysBefore = loginDays();
  player.GoTo("KingdomScene");
  server.Control("clock", Json::Object({{"sleep", 9 * Day}}));
  player.Wait(1s).Until("the connection is back", &IsConnected, 60s).Wait(2s);
  // The sleep spans nine days, but the player's return adds a single login day.
  EXPECT_EQ(loginDays(), daysBefore + 1);
  EXPECT_NEAR(ServerTime::Now(), server.Control("clock")["time"].AsLong(), 2);
  // With the sleep counted as absence, this difference would be about nine days. It has to stay
  // below one.
  EXPECT_LT(ServerTime::Now() - server.Rows("user_info", {guest})[0]["last_login"].AsLong(), Day);
  EXPECT_EQ(DifferencesToServer(ModuleRefer::PlayerModule().Uid()), "");
}

TEST_F(SharedWorldStory, TheClientKnowsEveryRowAsTheServerHasIt) {
  player.TapBuilding("barracks")
      .Tap("city_building_training")
      .Tap("p_btn_train")
      .SeesNo("TrainingUIMediator");
  // Any 26 hours contain a change of day, so the comparison also covers what the server does then,
  // besides the training and the change of scenes.
  player.GoTo("KingdomScene").Skip(26h).GoTo("").Wait(2s);
  EXPECT_EQ(DifferencesToServer(ModuleRefer::PlayerModule().Uid()), "");
}

/// A command and a query whose answers are lost. When they are repeated, the server refuses everything new.
TEST_F(SharedWorldStory, WhatIsRepeatedIsDoneOnceAndStillBringsItsRows) {
  const auto contacts = [this] { return server.Rows("moderator_contact", {5001}).Size(); };
  const size_t contactsBefore = contacts();
  // Takes either kind of request. The first attempt has its second under the first fault. Then the
  // other fault replaces it, and the six seconds leave time for the repetition to meet that one.
  const auto ask = [this](auto request) {
    server.Faults(R"([{"kind": "cut", "match": "Player:", "times": 1}])");
    SendRequest(std::move(request));
    player.Wait(1s);
    server.Faults(R"([{"kind": "answer", "match": "Player:", "ok": 0, "code": 1030}])");
    player.Wait(6s);
    server.Faults("[]");
  };
  ask(PlayerSetModLanguageParameter("de"));
  ask(PlayerSearchModeratorParameter());
  EXPECT_EQ(server.Rows("user_info", {5001})[0]["mod_language"].Text(), "de");
  // One more contact, not two: the repetition must be answered from what the first attempt did.
  EXPECT_EQ(contacts(), contactsBefore + 1);
  EXPECT_EQ(DifferencesToServer(ModuleRefer::PlayerModule().Uid()), "");
}

/// The request that is lost arrives with its repetition, after all newer ones.
TEST_F(SharedWorldStory, ALateRequestAboutTheMapsViewGivesWayToNewerOnes) {
  constexpr int64_t Percival = 105;  // no ally: he is seen on the map only
  const Json city = server.Rows("city", {Percival})[0];
  const Json block =
      Json::Array({Json::Array({1, server::BlockOf(city["map_x"].AsInt(), city["map_y"].AsInt())})});
  const Json none = Json::Array();
  const auto ask = [&](const Json& enter, const Json& leave) {
    SendRequest(MapEnterKingdomBlockParameter(enter, leave));
    player.Wait(1s);
  };
  // The fault hits one request, so whatever is sent after it gets through first and the repetition
  // comes late.
  const auto lose = [&](const Json& enter, const Json& leave) {
    server.Faults(R"([{"kind": "lose", "match": "/api", "times": 1}])");
    ask(enter, leave);
  };
  // Waits until a late repetition has had its time, then changes the city on the server. The
  // client learns the new level only while the server counts it as a viewer. Each call uses
  // another level, so an old cell cannot pass for news.
  const auto hearsOfLevel = [&](int level) {
    player.Wait(6s);
    server.Put("city", Json::Object({{"uid", Percival}, {"level", level}}));
    player.Wait(1s);
    const auto known = DBRefer::CityDatabase().FindCell(Percival);
    return known && known->level == level;
  };
  // The lost request to leave arrives after the second request to enter and must not undo it.
  ask(block, none);
  lose(none, block);
  ask(block, none);
  EXPECT_TRUE(hearsOfLevel(12)) << "he left and came back";
  ask(none, block);
  // Nothing newer follows this request to enter, so its late repetition has to count.
  lose(block, none);
  EXPECT_TRUE(hearsOfLevel(13)) << "what he asks has been answered before";
  lose(none, block);
  EXPECT_FALSE(hearsOfLevel(14)) << "he left for good";
}

/// On a server that remembers its world.
class LastingWorldStory : private TemporaryFolder, public Story {
 protected:
  // The folder is the first base class, so its path exists when Story is built with it, and it
  // goes after Story has ended.
  LastingWorldStory() : Story("seasoned", path + "/world.sqlite") {}
};

TEST_F(LastingWorldStory, WhatIsAskedWhileTheServerIsAwayIsDoneOnceItIsBack) {
  // The window is opened while the server still runs, so that the order to train is what falls
  // into its absence.
  player.TapBuilding("barracks").Tap("city_building_training").Sees("p_btn_train");
  server.Stop();
  player.TolerateErrors(true);
  player.Frames().SetImpatient(true);
  player.Tap("p_btn_train").Wait(3s);
  server.Start();
  player.Frames().SetImpatient(false);
  player.SeesNo("TrainingUIMediator").Until("the gate is open again", &IsConnected, 60s).Wait(2s);
  // However often the client has tried, the order must have been carried out once.
  EXPECT_EQ(Carried("City:TrainTroop"), 1);
  EXPECT_EQ(DifferencesToServer(ModuleRefer::PlayerModule().Uid()), "");
}

}  // namespace
