// ModuleCatalogue: the modules that this build has, and when each of them wakes.
//
//   REGISTER_MODULE(TrainingModule);              // once, in the module's .cpp: made when first asked for
//   REGISTER_MODULE(MailModule, Wake::AtBoot);    // made at that time, because it listens from then on
//
// ModuleRefer gets its accessors from these lines when the game is built.
#pragma once

#include <initializer_list>
#include <string_view>
#include <vector>

#include "framework/core/module_manager.h"
#include "game/base/module_refer.h"

/// Times at which modules are made that nobody has asked for yet, in the order of a start.
enum class Wake {
  AtBoot,           // nobody is logged in yet
  BeforeFirstData,  // the login is answered, and the queries for the player's data are about to be sent
  AfterLoading,     // the chain of load states is done
  AtLogin,          // the game begins
  AtFirstScene,     // the first scene is visible
};

class ModuleCatalogue {
 public:
  using Retrieve = BaseModule& (*)();

  /// Makes and registers the modules of that time that aren't there yet, in the order of their names.
  static void WakeAll(Wake time);

  template <class T>
  static bool Add(std::string_view name, std::initializer_list<Wake> times) {
    return Add(name, times, []() -> BaseModule& { return ModuleManager::Instance().RetrieveModule<T>(); });
  }

 private:
  static bool Add(std::string_view name, std::initializer_list<Wake> times, Retrieve retrieve);
};

/// For modules that are reached through ModuleRefer.
#define REGISTER_MODULE(Module, ...)                                         \
  ::Module& ModuleRefer::Module() {                                          \
    return ::Brimwork::ModuleManager::Instance().RetrieveModule<::Module>(); \
  }                                                                          \
  REGISTER_MODULE_WITHOUT_ACCESSOR(Module __VA_OPT__(, ) __VA_ARGS__)

/// For modules that only listen.
#define REGISTER_MODULE_WITHOUT_ACCESSOR(Module, ...)       \
  [[maybe_unused]] static const bool isRegistered##Module = \
      ModuleCatalogue::Add<::Module>(#Module, {__VA_ARGS__})
