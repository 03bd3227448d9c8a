// Stands between the program and the run time's function that throws.
#include "engine/thrown_stack.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <array>
#include <cstdlib>
#include <memory>
#include <string_view>
#include <typeinfo>

namespace {

// Takes the place of __cxa_throw to note the exception's address and the calls that led there,
// then hands the throw on to the next function of that name. StackOfThrow later compares addresses
// and turns the noted calls into names. Each thread keeps only its latest throw, so the stack must
// be asked for before the thread throws again.
struct Throw {
  const void* exception;
  std::array<void*, 32> calls;
  int count;
};

thread_local Throw lastThrow;

/// Neither the throwing itself nor the standard library's functions that only find fault with their arguments.
bool IsOfProgram(const Dl_info& function) {
  const std::string_view library = function.dli_fname ? function.dli_fname : "";
  const std::string_view name = function.dli_sname ? function.dli_sname : "";
  return name != "__cxa_throw" && !name.starts_with("_ZNSt") && !name.starts_with("_ZNKSt") &&
         !name.starts_with("_ZSt") && !name.starts_with("_ZN9__gnu_cxx") &&
         library.find("libstdc++") == library.npos && library.find("libclang_rt") == library.npos;
}

std::string NameOf(const Dl_info& function, const void* call) {
  if (function.dli_sname != nullptr) {
    // The demangled name comes from malloc, hence free. A name that can't be demangled, such as
    // "main", gives null and is used as it stands.
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(function.dli_sname, nullptr, nullptr, nullptr), &std::free);
    return name ? name.get() : function.dli_sname;
  }
  std::array<char, 32> place{};
  // The distance from where the library was loaded: a call at 0x5010 in a library at 0x5000 gives
  // "+0x10".
  std::snprintf(place.data(), place.size(), "+%#tx",
                static_cast<const char*>(call) - static_cast<const char*>(function.dli_fbase));
  return std::string(function.dli_fname ? function.dli_fname : "") + place.data();
}

}  // namespace

extern "C" void __cxa_throw(void* exception, std::type_info* type, void (*destroy)(void*)) {
  lastThrow.exception = exception;
  lastThrow.count = backtrace(lastThrow.calls.data(), static_cast<int>(lastThrow.calls.size()));
  using Function = void (*)(void*, std::type_info*, void (*)(void*));
  // RTLD_NEXT skips this definition; finding it again would recurse without end.
  static const auto next = reinterpret_cast<Function>(dlsym(RTLD_NEXT, "__cxa_throw"));
  next(exception, type, destroy);
  std::abort();
}

std::string engine::StackOfThrow(const std::exception& exception) {
  std::string stack;
  // The cast gives the start of the whole object, as __cxa_throw received it; the std::exception
  // part may lie further in.
  if (dynamic_cast<const void*>(&exception) != lastThrow.exception) {
    return stack;
  }
  for (int i = 0; i < lastThrow.count; ++i) {
    // A function that ends with the call has its return address behind it.
    const void* call = static_cast<const char*>(lastThrow.calls[static_cast<size_t>(i)]) - 1;
    Dl_info function{};
    // Functions outside the program are dropped only until the first line is written; later ones
    // stay, as they belong to the path.
    if (dladdr(call, &function) != 0 && (!stack.empty() || IsOfProgram(function))) {
      stack += NameOf(function, call) + "\n";
    }
  }
  return stack;
}
