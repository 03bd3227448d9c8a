// Delegate: the one callback type. Signal: a list of them that is called at once.
//
//   events.AddListener("loggedIn", To<&ChatModule::OnLoggedIn>(this));  // for listeners: held weakly
//   button.onClick.Add(Keep<&CircleMenu::OnBuild>(Shared(this)));       // keeps its owner alive
//   dialog.onConfirm = [id] { ModuleRefer::CityModule().Remove(id); };  // equal only to its own copies
//
// Two delegates are equal when they call the same method on the same object, which is what makes removal
// work. Never make one with To() in a constructor: no weak reference to the object exists there yet.
#pragma once

#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "base/listener_watch.h"
#include "base/managed.h"

template <class Signature>
class Delegate;

namespace delegate_detail {

template <class Method>
struct MethodTraits;
template <class R, class C, class... A>
struct MethodTraits<R (C::*)(A...)> {
  using Signature = R(A...);
};
template <class R, class C, class... A>
struct MethodTraits<R (C::*)(A...) const> {
  using Signature = R(A...);
};

/// Stands for a method where a type's name is asked for.
template <auto Method>
struct Named;

}  // namespace delegate_detail

template <class R, class... A>
class Delegate<R(A...)> {
 public:
  Delegate() = default;
  Delegate(std::nullptr_t) {}

  /// From a lambda, a function or any other callable; it is shared by all copies of the delegate.
  template <class F>
    requires(!std::is_same_v<std::remove_cvref_t<F>, Delegate> && std::is_invocable_v<F&, A...>)
  Delegate(F&& function) {
    using Function = std::decay_t<F>;
    auto held = std::make_shared<Function>(std::forward<F>(function));
    _target = held.get();
    _held = std::move(held);
    _function = &typeid(Function);
    _call = [](void* target, A... arguments) -> R {
      return static_cast<R>((*static_cast<Function*>(target))(std::forward<A>(arguments)...));
    };
  }

  /// Calls a method as long as its object lives.
  template <auto Method, class T>
  static Delegate To(T* object) {
    Delegate result;
    result._target = const_cast<std::remove_const_t<T>*>(object);
    result._call = &CallMethod<Method, T>;
    result._function = &typeid(delegate_detail::Named<Method>*);
    result._owner = object->weak_from_this();
    result._isWeak = true;
    return result;
  }

  /// Calls a method and keeps its object alive.
  template <auto Method, class T>
  static Delegate Keep(std::shared_ptr<T> object) {
    Delegate result;
    result._target = object.get();
    result._call = &CallMethod<Method, T>;
    result._function = &typeid(delegate_detail::Named<Method>*);
    result._held = std::move(object);
    return result;
  }

  /// Calls a lambda as long as the object that it belongs to lives.
  template <class F>
  static Delegate While(const Managed* owner, F&& function) {
    Delegate result(std::forward<F>(function));
    result._owner = std::const_pointer_cast<Managed>(owner->weak_from_this().lock());
    result._isWeak = true;
    return result;
  }

  /// Calls the target; does nothing, and returns an empty value, when there is none or its object is gone.
  R operator()(A... arguments) const {
    if (_call == nullptr) {
      return R();
    }
    const auto held = _held;  // a callback may clear the field that it is called from
    if (!_isWeak) {
      return _call(_target, std::forward<A>(arguments)...);
    }
    const auto owner = _owner.lock();
    if (!owner || !owner->IsAlive()) {
      return R();
    }
    return _call(_target, std::forward<A>(arguments)...);
  }

  explicit operator bool() const { return _call != nullptr; }

  /// True when there is a target and its object, if it has one, still lives.
  bool IsAlive() const {
    if (_call == nullptr || !_isWeak) {
      return _call != nullptr;
    }
    const auto owner = _owner.lock();
    return owner && owner->IsAlive();
  }

  /// The object that the delegate is bound to, if any; for log lines.
  std::shared_ptr<Managed> Owner() const { return _owner.lock(); }
  /// Its type names the function that is called, for log lines, too. Null when there is none.
  const std::type_info* Function() const { return _function; }

  /// Called by a list on the copy that it keeps, so that a ListenerWatch can tell how long it does.
  void MarkAsListener(std::string_view list) { ListenerWatch::Mark(_held, _owner, list); }

  friend bool operator==(const Delegate& a, const Delegate& b) {
    return a._target == b._target && a._call == b._call;
  }

 private:
  template <auto Method, class T>
  static R CallMethod(void* target, A... arguments) {
    return static_cast<R>((static_cast<T*>(target)->*Method)(std::forward<A>(arguments)...));
  }

  void* _target = nullptr;
  R (*_call)(void*, A...) = nullptr;
  const std::type_info* _function = nullptr;
  std::shared_ptr<void> _held;
  std::weak_ptr<Managed> _owner;
  bool _isWeak = false;
};

/// A listener: calls the method as long as the object lives.
template <auto Method, class T>
auto To(T* object) {
  return Delegate<typename delegate_detail::MethodTraits<decltype(Method)>::Signature>::template To<Method>(
      object);
}

/// A stored callback that keeps its object alive.
template <auto Method, class T>
auto Keep(std::shared_ptr<T> object) {
  return Delegate<typename delegate_detail::MethodTraits<decltype(Method)>::Signature>::template Keep<Method>(
      std::move(object));
}

/// A list of delegates. A call goes through the list as it was when the call began.
template <class... A>
class Signal {
 public:
  using Listener = Delegate<void(A...)>;

  /// Listeners whose objects are gone make room for the new one.
  void Add(Listener listener) {
    if (listener) {
      std::erase_if(Own(), [](const Listener& known) { return !known.IsAlive(); });
      listener.MarkAsListener(typeid(Signal).name());
      Own().push_back(std::move(listener));
    }
  }

  /// Removes the first listener equal to this one.
  void Remove(const Listener& listener) {
    for (size_t i = 0; i < Size(); ++i) {
      if ((*_listeners)[i] == listener) {
        Own().erase(Own().begin() + static_cast<std::ptrdiff_t>(i));
        return;
      }
    }
  }

  /// Registers a listener once, however often it is added this way.
  void AddOnce(Listener listener) {
    Remove(listener);
    Add(std::move(listener));
  }

  void Clear() { _listeners.reset(); }
  size_t Size() const { return _listeners ? _listeners->size() : 0; }
  bool IsEmpty() const { return Size() == 0; }

  void operator()(A... arguments) const {
    if (const auto listeners = _listeners) {
      for (const Listener& listener : *listeners) {
        listener(arguments...);
      }
    }
  }

 private:
  /// The list to change: a copy when a running call still walks the old one.
  std::vector<Listener>& Own() {
    if (!_listeners) {
      _listeners = std::make_shared<std::vector<Listener>>();
    } else if (_listeners.use_count() > 1) {
      _listeners = std::make_shared<std::vector<Listener>>(*_listeners);
    }
    return *_listeners;
  }

  std::shared_ptr<std::vector<Listener>> _listeners;
};
