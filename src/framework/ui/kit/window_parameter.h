// Which parameter a window takes, and opening it with one that fits.
//
//   struct DismissParameter { int32_t unitId = 0; };       // in the feature's parameters.h
//   DECLARE_WINDOW(DismissUIMediator, DismissParameter);   // or std::optional<DismissParameter>, or void
//
//   Open<DismissUIMediator>({.unitId = id});               // anywhere, without the window's header
//
// A parameter is a plain struct or a class derived from UIParameter. Classes derived from it pass as well.
#pragma once

#include <concepts>
#include <memory>
#include <optional>
#include <string_view>
#include <type_traits>

#include "base/type_name.h"
#include "framework/ui/ui_manager.h"

namespace Brimwork {

/// The name of a window and what it takes. Without DECLARE_WINDOW its class says so.
template <class W>
struct WindowSignature {
  using Takes = typename W::Takes;
  static std::string_view Name() {
    const std::string_view name = TypeName<W>();
    return name.substr(name.rfind('.') + 1);
  }
};

#define DECLARE_WINDOW(Class, ...)          \
  class Class;                              \
  template <>                               \
  struct Brimwork::WindowSignature<Class> { \
    using Takes = __VA_ARGS__;              \
    static std::string_view Name() {        \
      return #Class;                        \
    }                                       \
  }

/// Stands for the parameter of a window that takes none.
struct NoParameter {};

/// Reads `P`, `std::optional<P>` and `void`.
template <class Takes>
struct ParameterRule {
  using Type = Takes;
  static constexpr bool IsRequired = true;
};
template <class P>
struct ParameterRule<std::optional<P>> {
  using Type = P;
  static constexpr bool IsRequired = false;
};
template <>
struct ParameterRule<void> : ParameterRule<std::optional<NoParameter>> {};

template <class W>
using ParameterOf = typename ParameterRule<typename WindowSignature<W>::Takes>::Type;

template <class P>
class BoxedParameter : public UIMediator::UIParameter, public P {
 public:
  explicit BoxedParameter(P value) : P(std::move(value)) {}
};

/// A parameter as the UI manager takes it, for opening a window by its name.
template <class P>
UIManager::Parameter AsParameter(P parameter) {
  if constexpr (std::is_convertible_v<P, UIManager::Parameter>) {
    return parameter;
  } else if constexpr (std::is_base_of_v<UIMediator::UIParameter, P>) {
    return std::make_shared<P>(std::move(parameter));
  } else {
    return std::make_shared<BoxedParameter<P>>(std::move(parameter));
  }
}

/// Whether `Given`, as a value or in a shared pointer, serves as a `P`.
template <class Given, class P>
concept ServesAs = std::derived_from<Given, P> || (std::convertible_to<Given, std::shared_ptr<P>> &&
                                                   std::convertible_to<Given, UIManager::Parameter>);

/// Opens a window and gives its runtime id.
template <class W, ServesAs<ParameterOf<W>> Given = ParameterOf<W>>
int Open(Given parameter) {
  return UIManager::Instance().Open(WindowSignature<W>::Name(), AsParameter(std::move(parameter)));
}
template <class W>
  requires(!ParameterRule<typename WindowSignature<W>::Takes>::IsRequired)
int Open() {
  return UIManager::Instance().Open(WindowSignature<W>::Name());
}

/// Closes the only live window of a class.
template <class W>
void CloseWindow() {
  UIManager::Instance().Close(WindowSignature<W>::Name());
}

/// The opened window of a class, hidden or not; null when there is none.
template <class W>
W* FindWindow() {
  return UIManager::Instance().FindUIMediator<W>(WindowSignature<W>::Name());
}

}  // namespace Brimwork
