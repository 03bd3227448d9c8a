// Declarations that connect the control in a field to a method of the field's owner.
#pragma once

#include <array>
#include <cstring>
#include <memory>

#include "engine/math/vector.h"
#include "framework/ui/attribute_helper.h"

namespace Brimwork {

/// A method of some UI behaviour. Its class is forgotten, so that one piece of code serves all windows.
template <class... A>
class OwnerMethod {
 public:
  // Not explicit, so a declaration can be given `&SomeWindow::SomeMethod` directly. The class C
  // survives only in the choice of `Call<C>`; the object itself has the same type for all windows.
  // The parameter types in A must match the method exactly, and a const method does not fit.
  template <class C>
  OwnerMethod(void (C::*method)(A...)) : _call(&Call<C>) {
    // The size of a pointer to member depends on the compiler and on the class. One that needs
    // more than two ordinary pointers, 16 bytes on a 64-bit platform, stops the build here instead
    // of overrunning the array.
    static_assert(sizeof(method) <= sizeof(_method));
    std::memcpy(_method.data(), &method, sizeof(method));
  }
  void operator()(AttributeHelper& owner, A... arguments) const {
    _call(_method.data(), owner, arguments...);
  }

 private:
  template <class C>
  static void Call(const std::byte* bytes, AttributeHelper& owner, A... arguments) {
    // The bytes are read back as the very type they were written from, because the constructor
    // that stored them also chose this instance of Call. The owner is then cast at run time: if it
    // is not a C, dynamic_cast on a reference throws std::bad_cast.
    void (C::*method)(A...);
    std::memcpy(&method, bytes, sizeof(method));
    (dynamic_cast<C&>(owner).*method)(arguments...);
  }

  // A byte array has no alignment of its own, so the pointer is moved in and out with memcpy and
  // not through a cast.
  std::array<std::byte, 2 * sizeof(void*)> _method{};
  void (*_call)(const std::byte*, AttributeHelper&, A...);
};

// Groups the declarations, one class per kind of control event. A declaration is a small constant
// object: it keeps the method, and AttachEvent, which is const, can be used on it for one owner
// after another.
class UICallback {
 public:
  class AbstractCallbackAttribute {
   public:
    virtual ~AbstractCallbackAttribute() = default;
    /// `control` is what the field holds, null when it is empty.
    virtual void AttachEvent(engine::Component* control, AttributeHelper& owner) const = 0;
  };

  class ButtonClickedCallbackAttribute : public AbstractCallbackAttribute {
   public:
    ButtonClickedCallbackAttribute(OwnerMethod<> method, bool playSFX) : _method(method), _playSFX(playSFX) {}
    void AttachEvent(engine::Component* control, AttributeHelper& owner) const override;
    // Read when the listener is attached, so it has to be set before AttachEvent. When false, a
    // field without a button is passed over silently.
    bool Required = true;

   private:
    OwnerMethod<> _method;
    bool _playSFX;
  };

  class ToggleValueChangedCallbackAttribute : public AbstractCallbackAttribute {
   public:
    ToggleValueChangedCallbackAttribute(OwnerMethod<> method, bool playSFX)
        : _method(method), _playSFX(playSFX) {}
    void AttachEvent(engine::Component* control, AttributeHelper& owner) const override;

   private:
    // Takes no argument: the owner learns that the toggle changed, not to which state.
    OwnerMethod<> _method;
    bool _playSFX;
  };

  class SliderValueChangedCallbackAttribute : public AbstractCallbackAttribute {
   public:
    explicit SliderValueChangedCallbackAttribute(OwnerMethod<> method) : _method(method) {}
    void AttachEvent(engine::Component* control, AttributeHelper& owner) const override;

   private:
    OwnerMethod<> _method;
  };

  class ScrollRectValueChangedCallbackAttribute : public AbstractCallbackAttribute {
   public:
    explicit ScrollRectValueChangedCallbackAttribute(OwnerMethod<engine::Vector2> method) : _method(method) {}
    void AttachEvent(engine::Component* control, AttributeHelper& owner) const override;

   private:
    // The type demands a method with one Vector2 parameter; a method without parameters does not
    // compile here.
    OwnerMethod<engine::Vector2> _method;
  };

  class InputFieldValueChangedCallbackAttribute : public AbstractCallbackAttribute {
   public:
    explicit InputFieldValueChangedCallbackAttribute(OwnerMethod<> method) : _method(method) {}
    void AttachEvent(engine::Component* control, AttributeHelper& owner) const override;

   private:
    OwnerMethod<> _method;
  };

  class InputFieldEndEditCallbackAttribute : public AbstractCallbackAttribute {
   public:
    explicit InputFieldEndEditCallbackAttribute(OwnerMethod<> method) : _method(method) {}
    void AttachEvent(engine::Component* control, AttributeHelper& owner) const override;

   private:
    OwnerMethod<> _method;
  };

  /// Replaces the callback that the button had before.
  class StateChangedCallbackAttribute : public AbstractCallbackAttribute {
   public:
    explicit StateChangedCallbackAttribute(OwnerMethod<int> method) : _method(method) {}
    void AttachEvent(engine::Component* control, AttributeHelper& owner) const override;

   private:
    OwnerMethod<int> _method;
  };
};

}  // namespace Brimwork
