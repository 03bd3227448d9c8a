// All that a file of operations needs. docs/server.md is the guide, features/military/training.cpp the
// example.
//
//   OPERATION(City, DismissTroop) {  // has `Call& call` and `const op::CityDismissTroop& in`
//     Require(Covers(call.Own<db::CityExt>().city_troop, in.troops), refusal::LackOfTroops);
//     ...
//   }
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "server/rules/amounts.h"
#include "server/rules/call.h"
#include "server/rules/deeds.h"
#include "server/rules/hooks.h"
#include "server/rules/refusal.h"
#include "server/rules/tables.h"
#include "server/rules/world_hooks.h"

/// Stands in the namespace `server`, outside any other.
#define OPERATION(Service, Method)                                                                         \
  static void Run##Service##Method(Call&, const op::Service##Method&);                                     \
  static const OperationEntry k##Service##Method(#Service ":" #Method, [](Call& call, const Json& given) { \
    Run##Service##Method(call, ReadArguments<op::Service##Method>(given));                                 \
  });                                                                                                      \
  static void Run##Service##Method([[maybe_unused]] Call& call,                                            \
                                   [[maybe_unused]] const op::Service##Method& in)

namespace server {

struct OperationEntry {
  OperationEntry(std::string_view name, void (*run)(Call&, const Json& arguments));
};

/// All that the server can do, such as "City:TrainTroop".
std::vector<std::string_view> OperationNames();

/// Refuses what the client could not have sent: another type, a negative number unless the argument is
/// `signed`, a huge number or text. What is absent or null stays empty.
void ReadArguments(const Layout& layout, const Json& given, void* arguments);

/// For what clients keep here under names of their own, such as settings. Other players may get it, too.
void RequireSmall(const Json& kept);

template <class T>
T ReadArguments(const Json& given) {
  T arguments;
  ReadArguments(T::StructLayout(), given, &arguments);
  return arguments;
}

struct Outcome {
  bool isRefused = false;  // the transaction must be undone
  int64_t code = 0;
  std::string text;
  Json payload = Json::Object();
  std::string problem;  // for developers: there is no such operation, or it has a fault
};

/// Carries out an operation by its name.
Outcome RunOperation(Transaction& transaction, int64_t uid, std::string_view name, const Json& arguments);

}  // namespace server
