// The table of bindings, filled by the files that declare them.
#include "game/shell/lua/lua_binding.h"

namespace {

// Bindings are filled in by constants of other files, whose order of initialization isn't fixed. A
// static inside a function is built on first use, whichever file comes first.
std::map<std::string, std::shared_ptr<LuaBinding::Entry>>& Entries() {
  static std::map<std::string, std::shared_ptr<LuaBinding::Entry>> entries;
  return entries;
}

struct BoundType {
  std::string name;
  bool (*isOne)(const Managed&);
};

std::map<std::type_index, BoundType>& Types() {
  static std::map<std::type_index, BoundType> types;
  return types;
}

}  // namespace

LuaBinding::LuaBinding(std::string name) {
  // Declaring a name twice continues the same entry. The map copies the name as its key, so it can
  // still be moved below.
  auto& entry = Entries()[name];
  if (!entry) {
    entry = std::make_shared<Entry>();
    entry->name = std::move(name);
  }
  _entry = entry;
}

const std::map<std::string, std::shared_ptr<LuaBinding::Entry>>& LuaBinding::All() { return Entries(); }

void LuaBinding::AddType(const std::type_info& type, const std::string& name, bool (*isOne)(const Managed&)) {
  Types()[type] = {name, isOne};
}

const LuaBinding::Entry* LuaBinding::Find(const Managed& object) {
  if (const auto exact = Types().find(typeid(object)); exact != Types().end()) {
    return Find(exact->second.name);
  }
  // An object whose own class has no binding is served by that of a class it derives from.
  for (const auto& [type, bound] : Types()) {
    if (bound.isOne(object)) {
      return Find(bound.name);
    }
  }
  return nullptr;
}

const LuaBinding::Entry* LuaBinding::Find(const std::string& name) {
  const auto found = Entries().find(name);
  return found == Entries().end() ? nullptr : found->second.get();
}
