// The table of modules that registered themselves.
#include "game/base/module_catalogue.h"

#include <algorithm>
#include <map>

namespace {

// Keeps the registered modules in a map inside a function, which is built on the first call.
// Registrations run while other source files initialise their statics, and a plain global might
// not be constructed by then. WakeAll later walks the same map and calls the retrieve function of
// each entry that lists the given time.
struct Entry {
  std::vector<Wake> times;
  ModuleCatalogue::Retrieve retrieve;
};

std::map<std::string_view, Entry>& Entries() {
  static std::map<std::string_view, Entry> entries;
  return entries;
}

}  // namespace

bool ModuleCatalogue::Add(std::string_view name, std::initializer_list<Wake> times, Retrieve retrieve) {
  // A name that is already present keeps its first entry, and the result is false. The map stores
  // only a view of the name, so the text must outlive it, as the macro's string literals do.
  return Entries().emplace(name, Entry{times, retrieve}).second;
}

void ModuleCatalogue::WakeAll(Wake time) {
  for (const auto& [name, entry] : Entries()) {
    if (std::ranges::find(entry.times, time) != entry.times.end()) {
      entry.retrieve();
    }
  }
}
