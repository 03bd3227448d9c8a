// Joins the rules to the world's transactions.
#include "server/rules/world_setup.h"

#include <fstream>
#include <sstream>

#include "server/db/world_options.h"
#include "server/world/world.h"

namespace server {
namespace {

using NewWorldHooks = Registry<OnNewWorld, std::pair<OnNewWorld::Stage, void (*)(Call&)>>;

// Every hook gets a call of its own with uid 0, but all share one transaction, so later stages can
// build on what earlier ones did. All Land hooks run before the first of Neighbours, however they
// were registered.
void FillWorld(Transaction& transaction) {
  using enum OnNewWorld::Stage;
  for (const auto current : {Land, Neighbours, Features}) {
    for (const auto& [stage, hook] : NewWorldHooks::All()) {
      if (stage == current) {
        WorkAs(transaction, 0, hook);
      }
    }
  }
}

}  // namespace

OnNewWorld::OnNewWorld(void (*hook)(Call&), Stage stage) {
  NewWorldHooks::All().emplace_back(stage, hook);
}

void PrepareWorld(World& world, const WorldOptions& options) {
  {
    Transaction transaction(world);
    const Json* former = transaction.Find(db::WorldOptions::Table, {0});
    // Starts from the stored row so that columns not set below keep their values from earlier
    // runs.
    auto stored = former ? FromJson<db::WorldOptions>(*former) : db::WorldOptions();
    stored.newcomer = static_cast<int64_t>(options.newcomer);
    stored.are_neighbours_still = options.areNeighboursStill;
    // Once true it stays true, also at later starts that replace nothing.
    stored.has_replaced_another |= world.HasReplacedAnother();
    // Without a displaced world both columns are left alone, so the record of an earlier return
    // survives.
    if (!world.Displaced().empty()) {
      stored.displaced_world = world.Displaced();
      stored.return_time = transaction.ClockTime();
    }
    transaction.Set(db::WorldOptions::Table, ToJson(stored));
    // A refusal here has no player to go to, so it becomes a fault that leaves PrepareWorld. The
    // commit is skipped, and with it the options set above.
    try {
      if (world.IsNew()) {
        FillWorld(transaction);
      }
    } catch (const Refused& refused) {
      throw std::logic_error("the new world was refused: " + refused.text);
    }
    transaction.Commit();
  }
  // It is stored before the world catches up: whoever ends the server meanwhile still reads about the return.
  world.Work([] {});
}

Content ContentOf(const std::filesystem::path& content) {
  // Of the last tables before worlds kept the names of rows. Whoever moves a number afterwards takes it out.
  Content found{.formerFingerprint = "17684515513235420579"};
  for (const char* folder : {"package/GameAssets/Config", "rules"}) {
    std::error_code isMissing;
    for (const auto& entry : std::filesystem::directory_iterator(content / folder, isMissing)) {
      std::ostringstream text;
      text << std::ifstream(entry.path()).rdbuf();
      const Json table = Json::Parse(text.view());
      for (const Json& row : table.Items()) {
        // Maps table and number to the row's name: a row of table "x" with InternalId 12 and Id
        // "y" is kept as "x/12" with "y".
        found.names.emplace(entry.path().stem().string() + "/" + row["InternalId"].AsText(),
                            row["Id"].AsText());
      }
    }
  }
  return found;
}

Outcome Perform(World& world, int64_t uid, std::string_view operation, const Json& arguments) {
  Outcome outcome;
  {
    // The block ends the transaction before the world reports or runs due rules. After a refusal
    // it ends without a commit, so nothing of the operation is kept.
    Transaction transaction(world);
    outcome = RunOperation(transaction, uid, operation, arguments);
    if (!outcome.isRefused) {
      transaction.Commit();
    }
  }
  if (!outcome.problem.empty()) {
    world.Report(outcome.problem);
  }
  // Runs after refused operations as well.
  world.RunDue();
  return outcome;
}

void Transact(World& world, int64_t uid, const std::function<void(Call&)>& work) {
  world.Work([&] {
    try {
      // Made inside the try, so it is already gone, uncommitted, when a handler reports. Refusals
      // and faults stop here: the caller learns of them only through the world's report.
      Transaction transaction(world);
      WorkAs(transaction, uid, work);
      transaction.Commit();
    } catch (const Refused& refused) {
      world.Report("refused: " + refused.text);
    } catch (const std::exception& fault) {
      world.Report(fault.what());
    }
  });
}

}  // namespace server
