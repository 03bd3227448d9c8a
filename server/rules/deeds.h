// Deeds: what a player does that other features count. The doer reports it and needn't know who listens.
#pragma once

#include <cstdint>
#include <string_view>

namespace server {

class Call;

/// A feature declares further kinds in a header of its own.
struct DeedKind {
  std::string_view name;
  bool operator==(const DeedKind&) const = default;
};

// Behind each: its subject, and what its count counts.
namespace deed {
inline constexpr DeedKind Built{"built"};             // the row of buildings that now stands; 1
inline constexpr DeedKind Cleared{"cleared"};         // the row of rural_slot_group; 1
inline constexpr DeedKind Researched{"researched"};   // the row of research_main; 1
inline constexpr DeedKind Trained{"trained"};         // the row of unit_stats; soldiers
inline constexpr DeedKind Healed{"healed"};           // the row of unit_stats; soldiers
inline constexpr DeedKind Killed{"killed"};           // the row of unit_stats; soldiers of lords or rebels
inline constexpr DeedKind Fallen{"fallen"};           // nothing; own soldiers, the wounded too
inline constexpr DeedKind Collected{"collected"};     // the resource; the amount from the city's plants
inline constexpr DeedKind Composed{"composed"};       // the resource; the amount
inline constexpr DeedKind Gained{"gained"};           // the resource or item; the amount, whatever its origin
inline constexpr DeedKind Spent{"spent"};             // the resource or item; the amount
inline constexpr DeedKind Bought{"bought"};           // the item or resource; how many times
inline constexpr DeedKind Used{"used"};               // the item; how many
inline constexpr DeedKind SpedUp{"sped_up"};          // the JobKind; seconds
inline constexpr DeedKind LevelledUp{"levelled_up"};  // the lord's new level; 1
}  // namespace deed

struct Deed {
  DeedKind kind;
  int64_t subject = 0;
  int64_t count = 1;
};

/// Tells all who listen, at once and in the same transaction.
void Report(Call& call, DeedKind kind, int64_t subject = 0, int64_t count = 1);

/// Listens to one kind of deed, or to all: `const OnDeed countTroops(deed::Trained, &CountTroops);`
struct OnDeed {
  using Listener = void (*)(Call&, const Deed&);
  OnDeed(DeedKind kind, Listener listener);
  explicit OnDeed(Listener listener) : OnDeed({}, listener) {}
};

}  // namespace server
