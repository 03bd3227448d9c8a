// ComponentType: what the engine knows of a component class. It lets templates name classes and their
// settings, copies them, and calls operations by name.
//
//   // in the class:             static void Describe(ComponentDescription<Spinner>& type);
//   // in its .cpp:
//   REGISTER_COMPONENT(Spinner);
//   void Spinner::Describe(ComponentDescription<Spinner>& type) {
//     type.Base<Graphic>();
//     type.Field("speed", &Spinner::_speed);           // set by templates, copied by Instantiate
//     type.Message("OnScaleChanged", &Spinner::OnScaleChanged);
//   }
// A class without one of its own has the settings of the class that it derives from.
#pragma once

#include <any>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "base/recycling_allocator.h"
#include "engine/scene/component.h"
#include "engine/scene/field.h"

namespace engine {

template <class T>
class ComponentDescription;

class ComponentType {
 public:
  struct FieldEntry {
    std::string name;
    std::function<void(Component&, const Json&, TemplateReader&)> read;
    std::function<void(const Component& from, Component& to, const CopyMap&)> copy;
  };
  struct MessageEntry {
    std::string name;
    std::function<void(Component&, const std::any&)> call;
  };
  struct Hooks {
    bool frame = false, lateFrame = false, frameEnd = false;
  };

  const std::string& Name() const { return _name; }  // without namespaces, as templates write it
  std::shared_ptr<Component> Create() const;
  bool IsAbstract() const { return _create == nullptr; }
  const Hooks& GetHooks() const { return _hooks; }
  /// Also looks through the base classes.
  const FieldEntry* FindField(std::string_view name) const;
  const MessageEntry* FindMessage(std::string_view name) const;
  void CopyFields(const Component& from, Component& to, const CopyMap& map) const;

  template <class T>
  static const ComponentType& Of();
  /// A registered class by its name, null when there is none.
  static const ComponentType* Find(std::string_view name);

 private:
  template <class T>
  friend class ComponentDescription;
  static const ComponentType& Add(std::unique_ptr<ComponentType> type, const std::type_info& info);

  std::string _name;
  std::shared_ptr<Component> (*_create)() = nullptr;
  Hooks _hooks;
  const ComponentType* _base = nullptr;
  std::vector<FieldEntry> _fields;
  std::vector<MessageEntry> _messages;
};

template <class T>
class ComponentDescription {
 public:
  explicit ComponentDescription(ComponentType& type) : _type(type) {}

  template <class B>
  void Base() {
    _type._base = &ComponentType::Of<B>();
  }

  /// A setting that templates write and copies take over.
  template <class C, class M>
  void Field(std::string name, M C::*member) {
    _type._fields.push_back({std::move(name),
                             [member](Component& component, const Json& json, TemplateReader& reader) {
                               FieldCodec<M>::Read(json, static_cast<T&>(component).*member, reader);
                             },
                             [member](const Component& from, Component& to, const CopyMap& map) {
                               FieldCodec<M>::Copy(static_cast<const T&>(from).*member,
                                                   static_cast<T&>(to).*member, map);
                             }});
  }

  /// A setting with operations of its own, for instance `Property("text", &Text::GetText, &Text::SetText)`.
  template <class Get, class Set>
  void Property(std::string name, Get get, Set set) {
    using M = std::remove_cvref_t<std::invoke_result_t<Get, const T&>>;
    _type._fields.push_back({std::move(name),
                             [get, set](Component& component, const Json& json, TemplateReader& reader) {
                               T& target = static_cast<T&>(component);
                               M value = std::invoke(get, std::as_const(target));
                               FieldCodec<M>::Read(json, value, reader);
                               std::invoke(set, target, std::move(value));
                             },
                             [get, set](const Component& from, Component& to, const CopyMap& map) {
                               M value{};
                               FieldCodec<M>::Copy(std::invoke(get, static_cast<const T&>(from)), value, map);
                               std::invoke(set, static_cast<T&>(to), std::move(value));
                             }});
  }

  /// An operation that can be called by name, with one argument or none.
  template <class R, class C>
  void Message(std::string name, R (C::*method)()) {
    _type._messages.push_back({std::move(name), [method](Component& component, const std::any&) {
                                 (static_cast<T&>(component).*method)();
                               }});
  }
  template <class R, class C, class A>
  void Message(std::string name, R (C::*method)(A)) {
    _type._messages.push_back({std::move(name), [method](Component& component, const std::any& argument) {
                                 if (const auto* value = std::any_cast<std::remove_cvref_t<A>>(&argument)) {
                                   (static_cast<T&>(component).*method)(*value);
                                 }
                               }});
  }

 private:
  ComponentType& _type;
};

namespace component_detail {

/// The class whose Describe a class has: its own, or the one that it inherits.
template <class T>
std::type_identity<T> DescribedBy(void (*)(ComponentDescription<T>&));

// A class overrides a hook when naming it no longer gives Component's own (or when it is private to the
// class).
template <class T>
concept KeepsFrame = requires {
  requires std::is_same_v<decltype(&T::OnFrame), void (Component::*)()>;
};
template <class T>
concept KeepsLateFrame = requires {
  requires std::is_same_v<decltype(&T::OnLateFrame), void (Component::*)()>;
};
template <class T>
concept KeepsFrameEnd = requires {
  requires std::is_same_v<decltype(&T::OnFrameEnd), void (Component::*)()>;
};

}  // namespace component_detail

template <class T>
const ComponentType& ComponentType::Of() {
  static const ComponentType& type = [&]() -> const ComponentType& {
    auto made = std::make_unique<ComponentType>();
    if constexpr (std::is_default_constructible_v<T>) {
      made->_create = []() -> std::shared_ptr<Component> { return MakeRecycled<T>(); };
    }
    made->_hooks = {!component_detail::KeepsFrame<T>, !component_detail::KeepsLateFrame<T>,
                    !component_detail::KeepsFrameEnd<T>};
    if constexpr (requires { component_detail::DescribedBy(&T::Describe); }) {
      using Owner = typename decltype(component_detail::DescribedBy(&T::Describe))::type;
      if constexpr (std::is_same_v<Owner, T>) {
        ComponentDescription<T> description(*made);
        T::Describe(description);
      } else {
        made->_base = &Of<Owner>();
      }
    }
    return Add(std::move(made), typeid(T));
  }();
  return type;
}

template <class T>
const ComponentType& ComponentTypeOf() {
  return ComponentType::Of<T>();
}

}  // namespace engine

/// Makes a component class known by name to templates. Stands once, in the class's own .cpp.
#define REGISTER_COMPONENT(Class)                                            \
  [[maybe_unused]] static const ::engine::ComponentType& registered##Class = \
      ::engine::ComponentType::Of<Class>()
