// FieldDescription: one named object of a window's template, the field that it goes to, and its callbacks.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/scene/component_type.h"
#include "framework/ui/ui_callback.h"

namespace Brimwork {

/// Where a field's value comes from.
struct ValueFromPrefabAttribute {
  std::string UniqueName;
  bool Required = true;
};

/// The text that a text field shows from the start.
struct LocalizationAttribute {
  std::string LocalizationKey;
  bool Required = true;
};

/// How fields of one type take an object of the template; the same for all classes that have such fields.
struct FieldKind {
  const std::type_info* type;
  const engine::ComponentType* (*component)();             // none for scene objects
  bool (*take)(void* field, engine::SceneObject& object);  // false when the object has no such component
  engine::Component* (*current)(const void* field);
  engine::Component* (*find)(engine::SceneObject& object);

  template <class T>
  static const FieldKind& Of();
};

/// One named object of the template, and the field that it goes to.
class FieldDescription {
 public:
  /// A template without the object is no error.
  FieldDescription& Optional();
  /// A text that shows an entry of the language files from the start.
  FieldDescription& Label(std::string localizationKey);
  FieldDescription& Click(OwnerMethod<> method, bool playSFX = true);
  FieldDescription& ToggleChanged(OwnerMethod<> method, bool playSFX = true);
  FieldDescription& SliderChanged(OwnerMethod<> method);
  FieldDescription& Scrolled(OwnerMethod<engine::Vector2> method);
  FieldDescription& TextChanged(OwnerMethod<> method);
  FieldDescription& TextEntered(OwnerMethod<> method);
  FieldDescription& StateChanged(OwnerMethod<int> method);

  /// For the object of that name; the field's own name serves when there is none.
  template <class F, class C>
  static FieldDescription Of(Ref<F> C::*member, const char* fieldName, std::string uniqueName) {
    FieldDescription field;
    field.fieldName = fieldName;
    field.value.UniqueName = uniqueName.empty() ? fieldName : std::move(uniqueName);
    field.kind = &FieldKind::Of<F>();
    static_assert(sizeof(member) <= sizeof(field._member));
    std::memcpy(field._member.data(), &member, sizeof(member));
    field._locate = &LocateIn<Ref<F>, C>;
    return field;
  }

  std::string fieldName;
  ValueFromPrefabAttribute value;
  std::optional<LocalizationAttribute> localization;
  std::vector<std::shared_ptr<UICallback::AbstractCallbackAttribute>> callbacks;
  std::vector<const std::type_info*> cells;  // the classes of what a list shows
  const FieldKind* kind = nullptr;
  bool isPlaced = false;  // a pane says where its object lies

  /// The field in an object of the class.
  void* Locate(AttributeHelper& owner) const { return _locate ? _locate(owner, _member.data()) : nullptr; }

 private:
  template <class T, class C>
  static void* LocateIn(AttributeHelper& owner, const std::byte* bytes) {
    T C::*member;
    std::memcpy(&member, bytes, sizeof(member));
    if constexpr (requires { static_cast<C&>(owner); }) {
      return &(static_cast<C&>(owner).*member);
    } else {
      return &(dynamic_cast<C&>(owner).*member);
    }
  }

  std::array<std::byte, sizeof(void*)> _member{};
  void* (*_locate)(AttributeHelper&, const std::byte*) = nullptr;  // none: an object without a field
};

template <class T>
const FieldKind& FieldKind::Of() {
  static const FieldKind kind{
      &typeid(T),
      []() -> const engine::ComponentType* {
        if constexpr (std::is_base_of_v<engine::Component, T>) {
          return &engine::ComponentType::Of<T>();
        } else {
          return nullptr;
        }
      },
      [](void* field, engine::SceneObject& object) {
        if constexpr (std::is_same_v<T, engine::SceneObject>) {
          *static_cast<Ref<T>*>(field) = &object;
          return true;
        } else {
          T* component = object.Get<T>();
          if (component != nullptr) {
            *static_cast<Ref<T>*>(field) = component;
          }
          return component != nullptr;
        }
      },
      [](const void* field) -> engine::Component* {
        if constexpr (std::is_same_v<T, engine::SceneObject>) {
          return nullptr;
        } else {
          return dynamic_cast<engine::Component*>(static_cast<const Ref<T>*>(field)->Get());
        }
      },
      [](engine::SceneObject& object) -> engine::Component* {
        if constexpr (std::is_same_v<T, engine::SceneObject>) {
          return nullptr;
        } else {
          return dynamic_cast<engine::Component*>(object.Get<T>());
        }
      }};
  return kind;
}

}  // namespace Brimwork
