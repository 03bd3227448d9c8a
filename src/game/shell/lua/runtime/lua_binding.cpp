// The table of bindings, filled by the files that declare them.
#include "game/shell/lua/runtime/lua_binding.h"

#include <typeindex>
#include <unordered_map>

namespace {

// Counts an entry together with its bases: null gives 0, an entry without a base 1, one above it
// 2.
int DepthOf(const LuaBinding::Entry* entry) {
  return entry ? 1 + DepthOf(entry->base) : 0;
}

// Picks the deepest binding that accepts the object and remembers it by exact class. A null result
// is remembered too, so bindings must be declared before the first lookup of their class.
const LuaBinding::Entry* NearestBinding(const Managed& object) {
  static std::unordered_map<std::type_index, const LuaBinding::Entry*> known;
  const auto [place, isNew] = known.try_emplace(typeid(object));
  if (isNew) {
    for (const auto& [name, entry] : LuaBinding::All()) {
      // At equal depth the first by name stays.
      if (entry.isOne != nullptr && entry.isOne(object) && DepthOf(&entry) > DepthOf(place->second)) {
        place->second = &entry;
      }
    }
  }
  return place->second;
}

}  // namespace

// Built on first use, so bindings made during static initialisation find it ready. A map keeps its
// entries in place, which the stored entry and base pointers rely on.
std::map<std::string, LuaBinding::Entry>& LuaBinding::Entries() {
  static std::map<std::string, Entry> entries;
  return entries;
}

LuaBinding LuaBinding::Add(Kind kind, const std::string& name, LuaNative native) const {
  _entry->members[kind][name] = std::move(native);
  return *this;
}

const LuaValue& LuaBinding::Argument(std::span<const LuaValue> arguments, size_t place) {
  static const LuaValue nil;
  return place < arguments.size() ? arguments[place] : nil;
}

const LuaNative* LuaBinding::FindMember(const Managed& object, Kind kind, std::string_view name) {
  // Goes from the nearest binding to its bases, so a member declared nearer hides one of the same
  // name and kind further down.
  for (const Entry* entry = NearestBinding(object); entry != nullptr; entry = entry->base) {
    if (const auto found = entry->members[kind].find(name); found != entry->members[kind].end()) {
      return &found->second;
    }
  }
  return nullptr;
}
