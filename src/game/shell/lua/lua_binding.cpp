// The table of bindings, filled by the files that declare them.
#include "game/shell/lua/lua_binding.h"

namespace {

std::map<std::string, std::shared_ptr<LuaBinding::Entry>>& Entries() {
  static std::map<std::string, std::shared_ptr<LuaBinding::Entry>> entries;
  return entries;
}

std::map<std::type_index, std::string>& Types() {
  static std::map<std::type_index, std::string> types;
  return types;
}

}  // namespace

LuaBinding::LuaBinding(std::string name) {
  auto& entry = Entries()[name];
  if (!entry) {
    entry = std::make_shared<Entry>();
    entry->name = std::move(name);
  }
  _entry = entry;
}

const std::map<std::string, std::shared_ptr<LuaBinding::Entry>>& LuaBinding::All() { return Entries(); }

void LuaBinding::AddType(const std::type_info& type, const std::string& name) { Types()[type] = name; }

const LuaBinding::Entry* LuaBinding::Find(const std::type_info& type) {
  const auto found = Types().find(type);
  return found == Types().end() ? nullptr : Find(found->second);
}

const LuaBinding::Entry* LuaBinding::Find(const std::string& name) {
  const auto found = Entries().find(name);
  return found == Entries().end() ? nullptr : found->second.get();
}
