// Keeps the hooks and runs them.
#include "server/rules/hooks.h"

#include "server/db/player_day.h"
#include "server/op/loader.h"
#include "server/rules/operation.h"
#include "server/world/data_sets.h"

namespace server {
namespace {

using NewPlayerHooks = Registry<OnNewPlayer, std::pair<OnNewPlayer::Stage, OnNewPlayer::Hook>>;
using LoginHooks = Registry<OnLogin, void (*)(Call&)>;
using LoaderHooks = Registry<OnLoader, std::pair<Loader, std::function<void(Call&)>>>;
using DayHooks = Registry<OnDayChange, void (*)(Call&)>;

void RunLoaderHooks(Call& call, Loader asked) {
  for (const auto& [loader, hook] : LoaderHooks::All()) {
    if (loader == asked) {
      hook(call);
    }
  }
}

// Moves the row's `end` before the hooks run: a due rule has to change its time or remove its row,
// or the row would stay due.
void ChangeDay(Call& call, db::PlayerDay& day) {
  day.end = call.Today() + Day;
  for (const auto hook : DayHooks::All()) {
    hook(call);
  }
}

// Registers the day change as a due rule. Its first time comes from CreatePlayer, and each run of
// ChangeDay sets the next.
const OnDue<db::PlayerDay> changeDay(&db::PlayerDay::end, &ChangeDay);

}  // namespace

// Matches the whole word and its case. "Young" or an empty name gives nullopt, so the caller
// decides what an unknown account means.
std::optional<Account> AccountNamed(std::string_view name) {
  if (name == "new") return Account::New;
  if (name == "young") return Account::Young;
  if (name == "seasoned") return Account::Seasoned;
  return std::nullopt;
}

OnNewPlayer::OnNewPlayer(Hook hook, Stage stage) {
  NewPlayerHooks::All().emplace_back(stage, hook);
}

OnLogin::OnLogin(void (*hook)(Call&)) {
  LoginHooks::All().push_back(hook);
}

OnLoader::OnLoader(Loader loader, void (*hook)(Call&)) {
  LoaderHooks::All().emplace_back(loader, hook);
}

// The closure keeps the pointer, not a copy of the text, so `operation` must live as long as the
// hook, as a string literal does. The operation runs in a call of its own, and its payload is
// pushed under its name.
OnLoader::OnLoader(Loader loader, const char* operation) {
  LoaderHooks::All().emplace_back(loader,
                                  [operation](Call& call) { call.Push(operation, call.Run(operation, {})); });
}

OnDayChange::OnDayChange(void (*hook)(Call&)) {
  DayHooks::All().push_back(hook);
}

void AddDueRule(std::string_view table, std::function<int64_t(const Json&)> time,
                std::function<void(Call&, const Json&)> run, std::function<void(Call&, const Json&)> rescue) {
  // Turns a rule that wants a Call into one that the world can run with a bare transaction: the
  // call is made for the player in the row's "uid".
  const auto asOwner = [](std::function<void(Call&, const Json&)> rule) {
    return [rule = std::move(rule)](Transaction& transaction, const Json& row) {
      WorkAs(transaction, row["uid"].AsLong(), [&](Call& call) { rule(call, row); });
    };
  };
  DueRule& due = DataSet::Named(table).dueRules.emplace_back(std::move(time), asOwner(std::move(run)));
  // OnDue passes an empty function when it was given no rescue. Wrapping that one too would make
  // `due.rescue` look set and fail when called.
  if (rescue) {
    due.rescue = asOwner(std::move(rescue));
  }
}

void CreatePlayer(Call& call, Account account) {
  using enum OnNewPlayer::Stage;
  call.Own<db::PlayerDay>().end = call.Today() + Day;
  // Stages are the outer loop, so the order of registration counts only within a stage. A
  // Buildings hook registered before a Lord hook still runs after it.
  for (const auto current : {Lord, Buildings, Features, Last}) {
    for (const auto& [stage, hook] : NewPlayerHooks::All()) {
      if (stage == current) {
        hook(call, account);
      }
    }
  }
}

void RunLoginHooks(Call& call) {
  for (const auto hook : LoginHooks::All()) {
    hook(call);
  }
}

OPERATION(Loader, Main) {
  RunLoaderHooks(call, Loader::Main);
}

OPERATION(Loader, Branch) {
  RunLoaderHooks(call, Loader::Branch);
}

}  // namespace server
