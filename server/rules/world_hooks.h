// What features say about the world as a whole: how it begins, and who sees which rows.
#pragma once

#include "server/rules/call.h"
#include "server/world/data_sets.h"

namespace server {

/// Once, before anybody logs in. The call is nobody's: its uid is 0.
struct OnNewWorld {
  enum class Stage { Land, Neighbours, Features };
  explicit OnNewWorld(void (*hook)(Call&), Stage stage = Stage::Features);
};

/// Widens who sees the rows of a database, beyond the owners that their key names. The rule looks at the row
/// alone.
///
///   const Shared<db::March> marchViewers([](const db::March& march, Sharing& sharing) {
///     sharing.With(Audience::Player(march.opp_uid));
///     sharing.Bring<db::UserInfo>(march.uid);
///   });
template <class T>
struct Shared {
  explicit Shared(void (*rule)(const T&, Sharing&)) {
    DataSet::Named(T::Table).sharingRules.push_back(
        [rule](const Json& row, Sharing& sharing) { rule(FromJson<T>(row), sharing); });
  }
};

/// Changes what each viewer gets of a shared row, for a column that differs from player to player.
///
///   const Personal<db::KingdomMap> ownScouts([](Json& tile, int64_t viewer) { ... });
template <class T>
struct Personal {
  explicit Personal(void (*rule)(Json& row, int64_t viewer)) {
    DataSet::Named(T::Table).viewRules.push_back(rule);
  }
};

}  // namespace server
