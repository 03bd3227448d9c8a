// Makes the world, and runs each step in a transaction of its own as the server's host does.
#include "tests/server/server_test.h"

#include "server/db/user_info.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/goods.h"
#include "server/rules/world_setup.h"
#include "server/table/itemlist.h"
#include "server/table/resource_main.h"
#include "server/table/unit_stats.h"
#include "server/world/world.h"

namespace server {
namespace {

// Each test gets its own copy of one prepared world, so the tables are loaded once and no test
// sees what another has changed. Work on that copy passes through Try or With, in one transaction
// for each call, and most other helpers are built on these two. The member uid decides who acts
// and whose rows are read. Problems that a test has not taken by its end make it fail.
constexpr int64_t Monday = 1893978000;  // at one in the morning, UTC

/// Made once for all tests.
const World& PreparedWorld() {
  // Filled on the first call and kept for the rest of the process. It is handed out as const
  // because later fixtures copy from it: a change made here would reach all of them.
  static const auto world = [] {
    LoadTables("content");
    auto made = std::make_unique<World>(World::Settings{.time = Monday});
    PrepareWorld(*made, {});
    return made;
  }();
  return *world;
}

}  // namespace

ServerTest::ServerTest(Account account) : _world(std::make_unique<World>(PreparedWorld())) {
  PrepareWorld(*_world, {.newcomer = account, .areNeighboursStill = true});
  uid = AddPlayer(account);
}

ServerTest::~ServerTest() {
  EXPECT_THAT(_world->TakeProblems(), testing::IsEmpty());
}

int64_t ServerTest::AddPlayer(Account account) {
  const int64_t added = ++_lastUid;
  // In the constructor uid is still 0 at this point, so the rows have to be made through the call
  // of the new player, not through the one that With passes in.
  With([&](Call& call) {
    Call player = call.As(added);
    CreatePlayer(player, account);
    player.Own<db::UserInfo>().last_login = call.Now();
  });
  _world->Open(added);
  // The result is dropped on purpose: a test's first Received() then starts after whatever the
  // creation has sent.
  _world->Receive(added);
  return added;
}

void ServerTest::ComeOnline(int64_t player) {
  _world->SetConnected(player, true);
}

void ServerTest::GoOffline(int64_t player) {
  _world->SetConnected(player, false);
}

Outcome ServerTest::Try(std::string_view operation, const Json& arguments) {
  Transaction transaction(*_world);
  Outcome outcome = RunOperation(transaction, uid, operation, arguments);
  // A refused operation is never committed. An outcome with a problem but without a refusal is,
  // and Do turns it into an exception only afterwards.
  if (!outcome.isRefused) {
    transaction.Commit();
  }
  return outcome;
}

Json ServerTest::Do(std::string_view operation, const Json& arguments) {
  const Outcome outcome = Try(operation, arguments);
  if (outcome.isRefused || !outcome.problem.empty()) {
    throw std::runtime_error(std::string(operation) + " failed: " + outcome.text + " " + outcome.problem);
  }
  return outcome.payload;
}

testing::AssertionResult ServerTest::IsRefused(std::string_view operation, const Json& arguments,
                                               Refusal expected) {
  const Outcome outcome = Try(operation, arguments);
  if (outcome.isRefused && outcome.code == expected.code && outcome.text.starts_with(expected.text)) {
    return testing::AssertionSuccess();
  }
  return testing::AssertionFailure() << operation << arguments.Write() << ": "
                                     << (outcome.isRefused ? outcome.text : "carried out") << " "
                                     << outcome.problem;
}

void ServerTest::With(const std::function<void(Call&)>& work) {
  Transaction transaction(*_world);
  WorkAs(transaction, uid, work);
  transaction.Commit();
}

int64_t ServerTest::GoodsId(std::string_view id) {
  // Troops are looked up first, since no prefix marks their ids. After that "resource_diamond"
  // goes to ResourceMain, and "item_targettele" to Itemlist.
  if (const auto* troop = FindRow<table::UnitStats>(id)) {
    return troop->InternalId;
  }
  return id.starts_with("resource_") ? IdOf<table::ResourceMain>(id) : IdOf<table::Itemlist>(id);
}

int64_t ServerTest::Has(std::string_view id) {
  return Ask([&](Call& call) { return Owned(call, GoodsId(id)); });
}

void ServerTest::Give(std::string_view id, int64_t amount) {
  With([&](Call& call) { Grant(call, GoodsId(id), amount); });
}

void ServerTest::TakeAll(std::string_view id) {
  With([&](Call& call) { Pay(call, {{GoodsId(id), Owned(call, GoodsId(id))}}); });
}

int64_t ServerTest::SlotOf(std::string_view buildingType) {
  return Ask([&](Call& call) {
    const db::CityTile* building = BestBuilding(call, buildingType);
    return building ? building->i_slot : throw std::runtime_error("no " + std::string(buildingType));
  });
}

int64_t ServerTest::Now() const {
  return _world->Now();
}

void ServerTest::Skip(int64_t seconds) {
  _world->Skip(seconds);
}

Json ServerTest::Received() {
  return _world->Receive(uid);
}

std::vector<std::string> ServerTest::Problems() {
  return _world->TakeProblems();
}

std::vector<Json> ServerTest::Heard() {
  std::vector<Json> lines;
  _world->say = [&lines](const Speech& speech) {
    lines.push_back(Json::Parse(speech.message)["cmds"][0]["payload"]);
  };
  _world->Work([] {});
  // The handler holds a reference to the local vector, so it must be gone before this method
  // returns.
  _world->say = nullptr;
  return lines;
}

}  // namespace server
