// The moments at which features act without being asked. Each is a constant in the feature's own file:
//
//   const OnNewPlayer firstTroops(&GiveFirstTroops);
//
// Jobs, items and goods have further ones in their features' headers.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string_view>
#include <vector>

#include "server/rules/call.h"

namespace server {

/// What the hooks of one kind have registered, in the order of their files.
template <class Hook, class Entry>
struct Registry {
  static std::vector<Entry>& All() {
    static std::vector<Entry> entries;
    return entries;
  }
};

/// How far a player has come when he is made.
enum class Account {
  New,       // has yet to play the tutorial
  Young,     // stronghold 9, for locks and first times
  Seasoned,  // every feature is open and has something to show
};

/// From "new", "young" or "seasoned".
std::optional<Account> AccountNamed(std::string_view name);

/// The one of three values that goes with an account.
template <class T>
T ByAccount(Account account, T fresh, T young, T seasoned) {
  return account == Account::New ? fresh : account == Account::Young ? young : seasoned;
}

struct OnNewPlayer {
  enum class Stage {
    Lord,       // the rows that every player has
    Buildings,  // what stands in his city
    Features,
    Last,  // for what looks at everything else, as quests do
  };
  using Hook = void (*)(Call&, Account);
  explicit OnNewPlayer(Hook hook, Stage stage = Stage::Features);
};

/// At "Call:Init", whose payload the call's is.
struct OnLogin {
  explicit OnLogin(void (*hook)(Call&));
};

/// The client asks "Loader:Main" while it loads and "Loader:Branch" when it has arrived.
enum class Loader { Main, Branch };

struct OnLoader {
  OnLoader(Loader loader, void (*hook)(Call&));
  /// Adds the answer of an operation without arguments, as a command of its name.
  OnLoader(Loader loader, const char* operation);
};

/// For every player at midnight, UTC, whether he is there or not.
struct OnDayChange {
  explicit OnDayChange(void (*hook)(Call&));
};

void AddDueRule(std::string_view table, std::function<int64_t(const Json&)> time,
                std::function<void(Call&, const Json&)> run,
                std::function<void(Call&, const Json&)> rescue = nullptr);

/// Runs when the time in a row has come, as the player in its "uid"; 0 is no time. It must remove the row or
/// change that time. `const OnDue<db::March> arrive(&db::March::end_time, &Arrive);`
/// A rule that fails is tried again each hour, unless a `rescue` does the least that must happen.
template <class T>
struct OnDue {
  using Rule = void (*)(Call&, T&);

  OnDue(std::function<int64_t(const T&)> time, Rule run, Rule rescue = nullptr) {
    const auto onRow = [](Rule rule) -> std::function<void(Call&, const Json&)> {
      if (rule == nullptr) return nullptr;
      return [rule](Call& call, const Json& row) { rule(call, call.Edit(FromJson<T>(row))); };
    };
    AddDueRule(
        T::Table, [time](const Json& row) { return time(FromJson<T>(row)); }, onRow(run), onRow(rescue));
  }
};

/// Makes the rows of the call's player.
void CreatePlayer(Call& call, Account account);
void RunLoginHooks(Call& call);

}  // namespace server
