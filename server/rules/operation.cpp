// Finds operations by their names, checks their arguments and turns refusals into outcomes.
#include "server/rules/operation.h"

#include <algorithm>
#include <map>
#include <ranges>
#include <stdexcept>

namespace server {
namespace {

// Up to this bound a double holds every whole number exactly. It also leaves room for sums: 1023
// such values still fit into an int64_t.
constexpr int64_t LargestArgument = int64_t{1} << 53;
// Bytes.
constexpr size_t LongestArgument = 16 * 1024;
constexpr size_t LongestOrder = 256 * 1024;  // all arguments together
constexpr size_t MostKept = 16 * 1024;

// The map is made at its first use because OperationEntry constants in other files fill it during
// static initialization, in no fixed order between files. It keeps views of the names, which must
// therefore outlive it.
auto& OperationsByName() {
  static std::map<std::string_view, void (*)(Call&, const Json&)> operations;
  return operations;
}

// Goes down into lists and objects, so one number out of bounds at any depth fails the whole
// argument. Without `isSigned` the least is 0.
bool IsWithinBounds(const Json& value, bool isSigned) {
  if (value.IsInteger()) {
    return value.AsLong() <= LargestArgument && value.AsLong() >= (isSigned ? -LargestArgument : 0);
  }
  return value.Text().size() <= LongestArgument &&
         std::ranges::all_of(value.Items(),
                             [=](const Json& item) { return IsWithinBounds(item, isSigned); }) &&
         std::ranges::all_of(value.Members(), [=](const Json::Member& member) {
           return IsWithinBounds(member.value, isSigned);
         });
}

// Checks only the upper limit, 2147483647 for each amount. ReadArguments has tested the lower one
// by then.
bool AreCounts(const Json& amounts) {
  return std::ranges::all_of(amounts.Members(),
                             [](const Json::Member& one) { return one.value.AsLong() <= MaxCount; });
}

Outcome RefusedOutcome(Refusal refusal, std::string problem) {
  return {.isRefused = true, .code = refusal.code, .text = refusal.text, .problem = std::move(problem)};
}

}  // namespace

// The names come out sorted, as the map keeps them.
std::vector<std::string_view> OperationNames() {
  const auto names = std::views::keys(OperationsByName());
  return {names.begin(), names.end()};
}

OperationEntry::OperationEntry(std::string_view name, void (*run)(Call&, const Json&)) {
  if (!OperationsByName().emplace(name, run).second) {
    throw std::logic_error(std::string(name) + " is written twice");
  }
}

void ReadArguments(const Layout& layout, const Json& given, void* arguments) {
  Require(given.IsObject() || given.IsNull(), refusal::BadArgument);
  // The size of the whole is checked before the fields are read and walked through.
  Require(given.Write().size() <= LongestOrder, refusal::TooMany);
  if (const std::string_view misfit = layout.Read(given, arguments); !misfit.empty()) {
    Refuse(refusal::BadArgument, std::string(misfit));
  }
  for (const Field& field : layout.fields) {
    const Json& value = given[field.name];
    // An argument that is free Json has no fields of its own to mark as signed, so negative
    // numbers are let through in it.
    const bool isSigned = field.isSigned || field.codec == &CodecOf<Json>;
    if (!IsWithinBounds(value, isSigned) || (field.codec == &CodecOf<Amounts> && !AreCounts(value))) {
      Refuse(refusal::BadArgument, std::string(field.name));
    }
  }
}

void RequireSmall(const Json& kept) {
  Require(kept.Write().size() <= MostKept, refusal::TooMany);
}

Json Call::Run(std::string_view operation, const Json& arguments) {
  const auto found = OperationsByName().find(operation);
  if (found == OperationsByName().end()) {
    throw std::logic_error("nobody has written " + std::string(operation));
  }
  // The inner call has the same player but a payload of its own, so the answer doesn't mix with
  // the caller's. A refusal in it goes on to the outer operation.
  Call inner = As(uid);
  found->second(inner, arguments);
  return std::move(inner.payload);
}

Outcome RunOperation(Transaction& transaction, int64_t uid, std::string_view name, const Json& arguments) {
  // Asked here first because Call::Run treats an unknown name as a fault of the code, which would
  // come out as ServerFault.
  if (!OperationsByName().contains(name)) {
    return RefusedOutcome(refusal::UnknownOperation, "unknown operation " + std::string(name));
  }
  try {
    Outcome outcome;
    WorkAs(transaction, uid, [&](Call& call) { outcome.payload = call.Run(name, arguments); });
    return outcome;
  } catch (const Refused& refused) {
    return {.isRefused = true, .code = refused.code, .text = refused.text, .payload = refused.payload};
  } catch (const std::exception& fault) {
    return RefusedOutcome(refusal::ServerFault, std::string(name) + ": " + fault.what());
  }
}

}  // namespace server
