// What neighbours do by themselves: intentions and habits, both rows that fall due.
#include "server/db/city_ext.h"
#include "server/db/neighbour_habit.h"
#include "server/db/neighbour_intent.h"
#include "server/db/peopled_kingdom.h"
#include "server/features/march/marches.h"
#include "server/features/neighbours/neighbours.h"
#include "server/world/transaction.h"

namespace server {
namespace {

// Runs the neighbours from two kinds of rows whose time comes due: an intent, carried out once and
// then gone, and a habit, put off by its period again and again. Intend stores the first kind,
// while Habit objects fill a registry from which BeginHabits stores the second at a login. The due
// rules registered here pass a row to CarryOutIntent or FollowHabit, and both settle the row
// itself before they hand the deed to Attempt. A refused deed is therefore lost and not repeated.
struct HabitEntry {
  std::string name;
  int64_t period;
  void (*follow)(Call&);
};
using Habits = Registry<Habit, HabitEntry>;

/// Keeps what the transaction has done so far, whatever becomes of the attempt.
void Attempt(Transaction& transaction, int64_t uid, const std::function<void(Call&)>& attempt) {
  // Undo below then takes back the attempt alone; without this commit a refusal would also bring
  // back the removed intent or the old time of the habit.
  transaction.Commit();
  try {
    WorkAs(transaction, uid, [&](Call& call) {
      if (!AreNeighboursStill(call)) {
        attempt(call);
      }
    });
  } catch (const Refused&) {
    // Only a refusal ends here; other exceptions pass on to whoever runs the due rule.
    transaction.Undo();
  }
}

void CarryOutIntent(Transaction& transaction, const Json& row) {
  const auto intent = FromJson<db::NeighbourIntent>(row);
  // Removed before the attempt, so that still neighbours and refusals use the intent up as well.
  transaction.Remove(db::NeighbourIntent::Table, {intent.id});
  Attempt(transaction, intent.uid, [&](Call& call) { call.Run(intent.operation, intent.arguments); });
}

void FollowHabit(Transaction& transaction, const Json& row) {
  const auto habit = std::ranges::find(Habits::All(), row["name"].Text(), &HabitEntry::name);
  if (habit == Habits::All().end()) {  // the world is older than this server
    transaction.Remove(db::NeighbourHabit::Table, {row["name"].AsText()});
    return;
  }
  // The next time counts from the clock and not from the time that was due, so a long jump doesn't
  // make the habit catch up on the periods it missed.
  transaction.Set(db::NeighbourHabit::Table,
                  ToJson(db::NeighbourHabit{habit->name, transaction.ClockTime() + habit->period}));
  // The kids are copied first, because the attempts below commit and change rows while the loop
  // runs.
  std::vector<int64_t> kingdoms;
  for (const Json* kingdom : transaction.All(db::PeopledKingdom::Table, {})) {
    kingdoms.push_back((*kingdom)["kid"].AsLong());
  }
  for (const int64_t kid : kingdoms) {
    Attempt(transaction, 0, [&](Call& call) {
      const std::vector<int64_t> uids = Neighbours(call, kid);
      // Needs at least one neighbour in the kingdom. Whoever makes a PeopledKingdom row settles
      // neighbours there in the same call.
      Call neighbour = call.As(uids[static_cast<size_t>(call.Random(std::ssize(uids)))]);
      habit->follow(neighbour);
    });
  }
}

/// At a login, so that a stored world learns the habits of a newer server too.
void BeginHabits(Call& call) {
  // Only missing rows are added, so a login doesn't postpone a habit that is already waiting.
  for (const HabitEntry& habit : Habits::All()) {
    if (!call.Find<db::NeighbourHabit>(habit.name)) {
      call.Add(db::NeighbourHabit{habit.name, call.Now() + habit.period});
    }
  }
}

const OnLogin beginHabits(&BeginHabits);

// The value doesn't matter: initialising it registers the rules before the server starts its work.
const bool areDueRulesAdded = [] {
  const auto time = [](const Json& row) { return row["time"].AsLong(); };
  DataSet::Named(db::NeighbourIntent::Table).dueRules.push_back({time, &CarryOutIntent});
  DataSet::Named(db::NeighbourHabit::Table).dueRules.push_back({time, &FollowHabit});
  return true;
}();

}  // namespace

Amounts SomeTroops(Call& neighbour, int64_t ofEach, int64_t most) {
  Amounts troops;
  for (const auto& [unit, count] : neighbour.Get<db::CityExt>(neighbour.uid).city_troop) {
    if (count > 0) {
      troops[unit] = std::min(count, ofEach);
    }
  }
  // With ofEach 100, stocks of 250 and 40 give 100 and 40, together 140; if most is 70, the share
  // asked for is 70 of 140.
  if (const int64_t all = Sum(troops); all > most) {
    troops = ShareOf(std::move(troops), most, all);
  }
  return troops;
}

bool CanFollow(Call& member) {
  return IsNeighbour(member, member.uid) && HasFreeMarch(member) && !SomeTroops(member, 1).empty();
}

void Intend(Call& call, int64_t uid, int64_t seconds, std::string_view operation, Json arguments) {
  if (IsNeighbour(call, uid)) {
    call.Add(db::NeighbourIntent{.id = call.NextId("neighbour_intent"),
                                 .uid = uid,
                                 .time = call.Now() + seconds,
                                 .operation = std::string(operation),
                                 .arguments = std::move(arguments)});
  }
}

// The name is also the key of the stored row: under a new name a habit starts afresh, and its old
// row goes when it falls due.
Habit::Habit(std::string_view name, int64_t period, void (*follow)(Call&)) {
  Habits::All().push_back({std::string(name), period, follow});
}

}  // namespace server
