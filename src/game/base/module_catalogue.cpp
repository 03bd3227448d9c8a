// The table of modules that registered themselves.
#include "game/base/module_catalogue.h"

#include <map>

namespace {

std::map<std::string_view, ModuleCatalogue::Retrieve>& Entries() {
  static std::map<std::string_view, ModuleCatalogue::Retrieve> entries;
  return entries;
}

}  // namespace

bool ModuleCatalogue::Add(std::string_view name, Retrieve retrieve) { return Entries().emplace(name, retrieve).second; }

bool ModuleCatalogue::Wake(std::string_view name) {
  const auto found = Entries().find(name);
  if (found == Entries().end()) {
    return false;
  }
  found->second();
  return true;
}

std::vector<std::string_view> ModuleCatalogue::Names() {
  std::vector<std::string_view> names;
  for (const auto& [name, retrieve] : Entries()) {
    names.push_back(name);
  }
  return names;
}
