// Listeners: all that one object listens to. They end together, at the latest with that object.
//
//   Listen().Event<JobDeleteEvent>(&Self::OnJobDeleted);
//   Listen().Success<CityDismissTroopParameter>(&Self::Refresh);
//   Listen().On(DBRefer::CityTileDatabase().OnModify, &Self::OnTileChanged);
//   Listen().EverySecond([this] { ShowTimeLeft(); });
//
// Modules, windows and parts have Listen(); any other object keeps a member `Listeners _listeners{this};`.
// A handler is a method of the owner or a lambda, which may hold `this`. It takes as many of the arguments
// as it likes, from the first one on. A method that already listens to a source is not added again.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>

#include "base/delegate.h"
#include "framework/core/event_manager.h"

class Json;

namespace Brimwork {

class BaseServiceResponse;

namespace listeners_detail {

template <class Method>
struct ClassOf;
template <class F, class C>
struct ClassOf<F C::*> {
  using Type = C;
};

/// Calls a function with the longest start of the arguments that it takes.
template <class F, class Arguments, size_t... I>
void CallWithSome(F& function, const Arguments& arguments, std::index_sequence<I...>) {
  if constexpr (std::is_invocable_v<F&, std::tuple_element_t<I, Arguments>...>) {
    function(std::get<I>(arguments)...);
  } else if constexpr (sizeof...(I) > 0) {
    CallWithSome(function, arguments, std::make_index_sequence<sizeof...(I) - 1>());
  } else {
    static_assert(sizeof(F) == 0, "the handler takes other arguments than its source gives");
  }
}

template <class Handler, class... A>
void Call(Handler& handler, Managed& owner, A&... arguments) {
  if constexpr (std::is_member_function_pointer_v<Handler>) {
    auto method = std::bind_front(handler, &dynamic_cast<typename ClassOf<Handler>::Type&>(owner));
    CallWithSome(method, std::tie(arguments...), std::index_sequence_for<A...>());
  } else {
    CallWithSome(handler, std::tie(arguments...), std::index_sequence_for<A...>());
  }
}

/// Calls a handler as long as both its owner and `term` live. The owner outlasts the call.
template <class... A, class Handler>
Delegate<void(A...)> Bound(const Managed& term, Managed& owner, Handler handler) {
  return Delegate<void(A...)>::While(&term, [weak = owner.weak_from_this(), handler](A... given) mutable {
    if (const auto held = weak.lock(); held && held->IsAlive()) {
      Call(handler, *held, given...);
    }
  });
}

}  // namespace listeners_detail

/// A callback that does nothing once its owner is gone: `Weakly(this, &Self::Train)`.
template <class... A, class Handler>
Delegate<void(A...)> Weakly(Managed* owner, Handler handler) {
  return listeners_detail::Bound<A...>(*owner, *owner, std::move(handler));
}

class Listeners {
 public:
  explicit Listeners(Managed* owner) : _owner(*owner) {}
  Listeners(const Listeners&) = delete;
  ~Listeners() { End(); }

  /// Every answer to an operation, also a refusal: (bool result, const BaseServiceResponse&).
  template <class Request, class Handler>
  void Answer(Handler handler) {
    Answer(Request::SERVICE_EVENT_NAME, std::move(handler));
  }
  template <class Handler>
  void Answer(const std::string& name, Handler handler) {
    AddAnswer(name, Listener<bool, const BaseServiceResponse&>("answer " + name, std::move(handler)));
  }
  /// The answers in which the server has agreed: (const BaseServiceResponse&).
  template <class Request, class Handler>
  void Success(Handler handler) {
    const std::string name = Request::SERVICE_EVENT_NAME;
    AddSuccess(name, Listener<const BaseServiceResponse&>("success " + name, std::move(handler)));
  }
  /// A command that the server pushes: (const Json& payload).
  template <class Handler>
  void Push(const std::string& name, Handler handler) {
    AddPush(name, Listener<const Json&>("push " + name, std::move(handler)));
  }

  /// An event of a class with a NAME: (const E&).
  template <class E, class Handler>
  void Event(Handler handler) {
    Event<E>(E::NAME, std::move(handler));
  }
  /// An event by its name: (const E&). One of another class than E is passed over.
  template <class E = IEvent, class Handler>
  void Event(const std::string& name, Handler handler) {
    if (auto typed = Listener<const E&>("event " + name, std::move(handler))) {
      const auto listener = [typed](const IEvent& event) {
        if (const auto* wanted = dynamic_cast<const E*>(&event)) {
          typed(*wanted);
        }
      };
      EventManager::Instance().AddListener(name, EventListener::While(&CurrentTerm(), listener));
    }
  }

  /// A signal of a database, a module or a widget, with that signal's arguments.
  template <class... A, class Handler>
  void On(Signal<A...>& signal, Handler handler) {
    signal.Add(Listener<A...>(KeyOf(&signal), std::move(handler)));
  }

  // Time: (float seconds since the last call).
  template <class Handler>
  void EveryFrame(Handler handler) {
    AddTicker(Cadence::Frame, Listener<float>("frame", std::move(handler)));
  }
  template <class Handler>
  void EveryOtherFrame(Handler handler) {
    AddTicker(Cadence::OtherFrame, Listener<float>("other frame", std::move(handler)));
  }
  template <class Handler>
  void EverySecond(Handler handler) {
    AddTicker(Cadence::Second, Listener<float>("second", std::move(handler)));
  }
  /// Once; after 0 seconds means with the next tick. Each call counts.
  template <class Handler>
  void After(float seconds, Handler handler) {
    AddTimer(seconds, listeners_detail::Bound<>(CurrentTerm(), _owner, std::move(handler)));
  }

  /// No handler is called any more, not even by a source that is calling its listeners right now.
  void End();

 private:
  enum class Cadence { Frame, OtherFrame, Second };
  /// The time from the first listener to End. Sources hold it weakly and drop the listeners of a term that
  /// is over, so that neither side has to outlive the other.
  class Term;

  /// Empty for a method that already listens to that source.
  template <class... A, class Handler>
  Delegate<void(A...)> Listener(const std::string& source, Handler handler) {
    if constexpr (std::is_member_function_pointer_v<Handler>) {
      if (!IsNew(source + std::string(reinterpret_cast<const char*>(&handler), sizeof(handler)))) {
        return {};
      }
    }
    return listeners_detail::Bound<A...>(CurrentTerm(), _owner, std::move(handler));
  }
  const Managed& CurrentTerm();
  bool IsNew(std::string key);
  static std::string KeyOf(const void* signal);

  void AddAnswer(const std::string& name, Delegate<void(bool, const BaseServiceResponse&)> listener);
  void AddSuccess(const std::string& name, Delegate<void(const BaseServiceResponse&)> listener);
  void AddPush(const std::string& name, Delegate<void(const Json&)> listener);
  void AddTicker(Cadence cadence, Delegate<void(float)> listener);
  void AddTimer(float seconds, Delegate<void()> listener);

  Managed& _owner;
  std::shared_ptr<Term> _term;
};

}  // namespace Brimwork
