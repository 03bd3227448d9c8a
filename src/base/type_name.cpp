// Turns the compiler's type names into the dotted names that the game shows.
#include "base/type_name.h"

#include <cxxabi.h>

#include <cstdlib>
#include <mutex>
#include <typeindex>
#include <unordered_map>

namespace {

std::string Readable(const char* mangled) {
  int status = 0;
  char* text = abi::__cxa_demangle(mangled, nullptr, nullptr, &status);
  std::string name = status == 0 ? text : mangled;
  std::free(text);
  static constexpr std::string_view Local = "(anonymous namespace)::";  // says nothing to a reader
  for (size_t at = name.find(Local); at != std::string::npos; at = name.find(Local)) {
    name.erase(at, Local.size());
  }
  for (size_t at = name.find("::"); at != std::string::npos; at = name.find("::", at)) {
    name.replace(at, 2, ".");
  }
  return name;
}

}  // namespace

const std::string& TypeName(std::type_index type) {
  static std::mutex lock;
  static std::unordered_map<std::type_index, std::string> names;
  std::lock_guard guard(lock);
  auto [entry, isNew] = names.try_emplace(type);
  if (isNew) {
    entry->second = Readable(type.name());
  }
  return entry->second;  // entries of a node-based map never move
}
