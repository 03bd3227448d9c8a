// ModuleCatalogue: the feature modules that this build has, by name. No restart clears it.
//
//   REGISTER_MODULE(PlayerModule);   // once, in the module's own .cpp: its accessor, and its entry here
#pragma once

#include <initializer_list>
#include <string_view>
#include <vector>

#include "framework/core/module_manager.h"
#include "game/base/module_refer.h"

class ModuleCatalogue {
 public:
  using Retrieve = BaseModule& (*)();

  /// Makes and registers those modules that aren't there yet. One that this build lacks gets a line in the
  /// log.
  static void Wake(std::initializer_list<std::string_view> names);
  static std::vector<std::string_view> Names();

  template <class T>
  static bool Add(std::string_view name) {
    return Add(name, []() -> BaseModule& { return ModuleManager::Instance().RetrieveModule<T>(); });
  }

 private:
  static bool Add(std::string_view name, Retrieve retrieve);
};

/// For modules that are reached through ModuleRefer.
#define REGISTER_MODULE(Module)                                              \
  ::Module& ModuleRefer::Module() {                                          \
    return ::Brimwork::ModuleManager::Instance().RetrieveModule<::Module>(); \
  }                                                                          \
  REGISTER_MODULE_WITHOUT_ACCESSOR(Module)

/// For modules that only listen.
#define REGISTER_MODULE_WITHOUT_ACCESSOR(Module) \
  [[maybe_unused]] static const bool isRegistered##Module = ModuleCatalogue::Add<::Module>(#Module)
