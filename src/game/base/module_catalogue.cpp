// The table of modules that registered themselves.
#include "game/base/module_catalogue.h"

#include <map>

#include "framework/core/n_logger.h"

namespace {

std::map<std::string_view, ModuleCatalogue::Retrieve>& Entries() {
  static std::map<std::string_view, ModuleCatalogue::Retrieve> entries;
  return entries;
}

}  // namespace

bool ModuleCatalogue::Add(std::string_view name, Retrieve retrieve) {
  return Entries().emplace(name, retrieve).second;
}

void ModuleCatalogue::Wake(std::initializer_list<std::string_view> names) {
  for (const std::string_view name : names) {
    if (const auto found = Entries().find(name); found != Entries().end()) {
      found->second();
    } else {
      NLogger::Log("{0} is not part of this build", name);
    }
  }
}

std::vector<std::string_view> ModuleCatalogue::Names() {
  std::vector<std::string_view> names;
  for (const auto& [name, retrieve] : Entries()) {
    names.push_back(name);
  }
  return names;
}
