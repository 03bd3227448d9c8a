// Writes go straight into the store; the first value of each row is kept for undoing.
#include "server/world/transaction.h"

#include <set>
#include <stdexcept>
#include <utility>

#include "server/world/world.h"

namespace server {
namespace {

constexpr std::string_view Counters = "counter";
const DataSet& CounterSet = DataSet::Declare(Counters, {"name"}, true);

/// The SplitMix64 finalizer: consecutive numbers give unrelated ones.
uint64_t Scramble(uint64_t number) {
  number = (number ^ (number >> 30)) * 0xbf58476d1ce4e5b9;
  number = (number ^ (number >> 27)) * 0x94d049bb133111eb;
  return number ^ (number >> 31);
}

}  // namespace

// The exchange sets the flag and gives its former value in one go. When it throws, no destructor
// runs for this object, so the flag stays set for the transaction that is still open.
Transaction::Transaction(World& world) : _world(world) {
  if (std::exchange(_world._isInTransaction, true)) {
    throw std::logic_error("transactions don't nest");
  }
}

Transaction::~Transaction() {
  Undo();
  _world._isInTransaction = false;
}

// Emptying the map first makes a second call harmless, as after a Commit. A null original means
// that the row had no value before this transaction, so the index has to hear of it again.
void Transaction::Undo() {
  for (auto& [serial, original] : std::exchange(_originals, {})) {
    original.row->value = std::move(original.value);
    if (original.row->value.IsNull()) {
      _world._rows.Index(original.row);
    }
  }
  _written.clear();
  _changes = {};
}

// CloseStep comes first, or rows written after the last Push would never reach the sessions. Both
// exchanges leave the transaction empty: it can go on, and the destructor then undoes only what
// came after.
void Transaction::Commit() {
  CloseStep();
  for (const auto& [serial, original] : std::exchange(_originals, {})) {
    _world.Keep(original.row);
  }
  _world.Tell(std::exchange(_changes, {}));
}

int64_t Transaction::Now() const {
  return _world.Now();
}

int64_t Transaction::NowInMilliseconds() const {
  return _world.NowInMilliseconds();
}

int64_t Transaction::ClockTime() const {
  return _world.ClockTime();
}

const Json* Transaction::Find(std::string_view table, const Key& key) const {
  const StoredRowPtr row = _world._rows.Find(table, key);
  return row ? &row->value : nullptr;
}

std::vector<const Json*> Transaction::All(std::string_view table, const Key& prefix) const {
  return _world._rows.All(table, prefix);
}

std::vector<const Json*> Transaction::Between(std::string_view table, const Key& first,
                                              const Key& last) const {
  return _world._rows.Between(table, first, last);
}

// Place gives a row with a null value where none stood. An equal value ends here, so it is neither
// saved nor sent.
void Transaction::Set(std::string_view table, Json row) {
  const StoredRowPtr place = _world._rows.Place(table, DataSet::Get(table).KeyOf(row));
  if (place->value.IsNull() || place->value != row) {
    Write(place, std::move(row));
  }
}

void Transaction::Remove(std::string_view table, const Key& key) {
  if (const StoredRowPtr row = _world._rows.Find(table, key)) {
    Write(row, {});
  }
}

// The exchange runs even if the serial is already in the map, which then keeps its first entry.
// Setting 5 to 6 and then to 7 leaves 7 in the row and 5 for Undo.
void Transaction::Write(const StoredRowPtr& row, Json value) {
  _originals.try_emplace(row->serial, Original{row, std::exchange(row->value, std::move(value))});
  if (!row->dataSet.isServerOnly) {
    _written.push_back(row);
  }
}

void Transaction::CloseStep() {
  if (_written.empty()) {
    return;
  }
  Changes::Step& step = _changes.steps.emplace_back();
  std::set<int64_t> noted;
  for (const StoredRowPtr& row : std::exchange(_written, {})) {
    // Rows written as A, B, A give two writes, A and B, and A carries its latest value.
    if (noted.insert(row->serial).second) {
      step.writes.push_back({row, row->value});
    }
  }
}

// The counter is a row like others, so an undone transaction gives its numbers back.
int64_t Transaction::NextId(std::string_view counter) {
  const Json* last = Find(Counters, {std::string(counter)});
  const int64_t next = last ? (*last)["value"].AsLong() + 1 : 1;
  Set(Counters, Json::Object({{"name", counter}, {"value", next}}));
  return next;
}

int64_t Transaction::Random(int64_t count) {
  // The seed is scrambled by itself first. Otherwise seed 1 at draw 2 and seed 2 at draw 1 would
  // both scramble 3. A draw moves the counter on even when `count` is 0.
  const uint64_t drawn = Scramble(Scramble(_world._seed) + static_cast<uint64_t>(NextId("random")));
  return count > 0 ? static_cast<int64_t>(drawn % static_cast<uint64_t>(count)) : 0;
}

void Transaction::Push(Audience to, std::string_view command, Json payload) {
  CloseStep();
  // With no rows written since the last command, this one joins the last step; an empty step is
  // made only if there is none at all.
  if (_changes.steps.empty()) {
    _changes.steps.emplace_back();
  }
  _changes.steps.back().commands.push_back(
      {to, Json::Object({{"cmd", command}, {"payload", std::move(payload)}})});
}

void Transaction::Show(int64_t uid, std::string_view table, const Key& key) {
  _changes.shows.push_back({uid, {std::string(table), key}});
}

void Transaction::Watch(int64_t uid, Audience audience) {
  _changes.watches.push_back({uid, audience, true});
}

void Transaction::Unwatch(int64_t uid, Audience audience) {
  _changes.watches.push_back({uid, audience, false});
}

bool Transaction::IsOnline(int64_t uid) const {
  return !_world._isCatchingUp && _world._connected.contains(uid);
}

}  // namespace server
