// WindowDescription: the one place that says what a window or a part of one is made of. It gives the binding
// of fields, the window's registration and a tidy default template, which an authored template may override.
//
//   REGISTER_WINDOW(AllianceMemberUIMediator);             // parts: REGISTER_PART(AllianceMemberCell);
//
//   void AllianceMemberUIMediator::Describe(WindowDescription<Self>& window) {
//     window.Layer(UIMediatorType::Popup).Title("id_uppercase_members");
//     window.Bind(FIELD(_textName), "p_text_name");                            // Text, Image, Toggle ...
//     window.Bind(FIELD(_buttonPromote), "p_btn_promote").Click(&Self::OnButtonPromoteClicked);
//     window.Bind(FIELD(_textPromote), "p_text_promote").Label("id_promote");  // on the button of its name
//     window.Bind(FIELD(_rewards), "p_group_rewards").Row();                   // a Ref<SceneObject>
//     window.Bind(FIELD(_textReward), "p_text_reward").In("p_group_rewards");
//     window.Bind(FIELD(_table), "p_table_members").Cells<AllianceMemberCell>();  // a TableView
//     window.Bind(FIELD(_rank), "p_panel_rank");  // a part with a description of its own
//   }
#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/scene/component_type.h"
#include "framework/ui/ui_callback.h"
#include "framework/ui/ui_mediator.h"

/// A field and its name, as Bind takes them.
#define FIELD(field) &Self::field, #field

/// Makes a class with a Describe known; each stands once, in the class's own .cpp.
#define REGISTER_WINDOW(Class) \
  [[maybe_unused]] static const bool isWindow##Class = ::Brimwork::WindowCatalogue::Add<Class>(true)
#define REGISTER_PART(Class) \
  [[maybe_unused]] static const bool isPart##Class = ::Brimwork::WindowCatalogue::Add<Class>(false)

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

/// What lies in a default template below an object, beyond what the fields say.
struct TemplateHints {
  std::string parent;  // name of the object that it lies in
  bool startsInactive = false;
  bool hasChoices = false;
  bool isInvisible = false;
  bool isGrid = false;
  engine::Vector2 size{0};  // 0: as the look has it
  std::string sprite;
  std::string text;
  const std::type_info* cell = nullptr;  // of a table view
  std::vector<const std::type_info*> otherCells;
  int cellsInGroup = 1;
  bool isHorizontal = false;
};

/// One named object of the template, and the field that it goes to.
class FieldDescription {
 public:
  // What the field is. Declarations may follow each other in any order.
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

  // What the default template makes of it.
  /// Lies inside the object of that name instead of directly in the window.
  FieldDescription& In(std::string parent);
  /// Starts inactive: shown later by code, or only there to be copied.
  FieldDescription& Hidden();
  /// Takes touches without being seen.
  FieldDescription& Invisible();
  FieldDescription& Size(float width, float height);
  FieldDescription& Sprite(std::string name);
  FieldDescription& Text(std::string text);
  /// What lies in the object stands side by side.
  FieldDescription& Row();
  /// What lies in the object stands in rows of cells as large as the first one.
  FieldDescription& Grid();
  /// Only one of the toggles below the object is on at a time.
  FieldDescription& Choices();
  /// The cells of a table view, how many stand side by side, and whether the list runs to the side. Called
  /// again for each further kind of cell.
  template <class Cell>
  FieldDescription& Cells(int inGroup = 1, bool isHorizontal = false) {
    if (hints.cell != nullptr) {
      hints.otherCells.push_back(&typeid(Cell));
      return *this;
    }
    hints.cell = &typeid(Cell);
    hints.cellsInGroup = inGroup;
    hints.isHorizontal = isHorizontal;
    return *this;
  }

  std::string fieldName;
  ValueFromPrefabAttribute value;
  std::optional<LocalizationAttribute> localization;
  std::vector<std::shared_ptr<UICallback::AbstractCallbackAttribute>> callbacks;
  TemplateHints hints;
  const FieldKind* kind = nullptr;

  /// The field in an object of the class.
  void* Locate(AttributeHelper& owner) const { return _locate ? _locate(owner, _member.data()) : nullptr; }

 private:
  template <class T>
  friend class WindowDescription;

  template <class T, class C>
  static void* LocateIn(AttributeHelper& owner, const std::byte* bytes) {
    T C::*member;
    std::memcpy(&member, bytes, sizeof(member));
    return &(dynamic_cast<C&>(owner).*member);
  }

  std::array<std::byte, sizeof(void*)> _member{};
  void* (*_locate)(AttributeHelper&, const std::byte*) = nullptr;  // none: an object without a field
};

/// Everything that is known of a class.
struct ClassDescription {
  std::string name;  // without namespaces; windows are opened by it
  const std::type_info* type = nullptr;
  const engine::ComponentType* component = nullptr;
  bool isWindow = false;

  std::deque<FieldDescription> fields;

  // Registration of a window.
  UIMediatorType layer = UIMediatorType::Dialog;
  int priority = 0;
  bool fullScreen = false;
  bool cullScene = false;
  bool useCache = false;
  bool doNotUseZBlock = false;
  bool useOpenAnimation = false;
  bool reserveCanvas = true;
  std::string prefabPath;
  UIMediatorProperty Property() const;
  /// The class's name serves when no path was given.
  const std::string& PrefabPath() const { return prefabPath.empty() ? name : prefabPath; }
  /// Makes a parameter to try the window with.
  std::function<std::shared_ptr<UIMediator::UIParameter>()> sample;

  // Look of the default template.
  std::string title;          // localization key
  engine::Vector2 size{0};    // 0: as large as the content needs
  bool isPlain = false;       // no panel behind the content
  bool isHorizontal = false;  // a part whose content stands side by side
  bool isLayered = false;     // or lies one over the other

  const FieldDescription* Find(std::string_view uniqueName) const;
};

template <class T>
class WindowDescription {
 public:
  explicit WindowDescription(ClassDescription& description) : _class(description) {}

  /// Takes over all fields of a base class that has a description.
  template <class B>
  WindowDescription& Base();

  /// Fills a field from the object of that name; the field's own name serves when there is none.
  template <class F, class C>
  FieldDescription& Bind(Ref<F> C::*field, const char* fieldName, std::string uniqueName = {}) {
    FieldDescription& entry = Add(uniqueName.empty() ? fieldName : std::move(uniqueName));
    entry.fieldName = fieldName;
    entry.kind = &FieldKind::Of<F>();
    static_assert(sizeof(field) <= sizeof(entry._member));
    std::memcpy(entry._member.data(), &field, sizeof(field));
    entry._locate = &FieldDescription::LocateIn<Ref<F>, C>;
    return entry;
  }
  /// An object of the template that has no field; it may have a label and callbacks all the same.
  template <class F = engine::SceneObject>
  FieldDescription& Child(std::string uniqueName) {
    FieldDescription& entry = Add(std::move(uniqueName));
    entry.kind = &FieldKind::Of<F>();
    return entry;
  }

  // Registration of a window; the registry file goes before it.
  WindowDescription& Layer(UIMediatorType layer) { return Set(_class.layer, layer); }
  WindowDescription& Priority(int priority) { return Set(_class.priority, priority); }
  WindowDescription& FullScreen() { return Set(_class.fullScreen, true); }
  WindowDescription& CullScene() { return Set(_class.cullScene, true); }
  WindowDescription& UseCache() { return Set(_class.useCache, true); }
  WindowDescription& DoNotUseZBlock() { return Set(_class.doNotUseZBlock, true); }
  WindowDescription& UseOpenAnimation() { return Set(_class.useOpenAnimation, true); }
  WindowDescription& WithoutCanvas() { return Set(_class.reserveCanvas, false); }
  /// The path of the template, by which parts are created and closed windows are kept.
  WindowDescription& Prefab(std::string path) { return Set(_class.prefabPath, std::move(path)); }

  /// What the window is opened with by `game --window NAME` and by the scenario step `open NAME`.
  WindowDescription& Sample(std::function<std::shared_ptr<UIMediator::UIParameter>()> make) {
    return Set(_class.sample, std::move(make));
  }

  // Look of the default template.
  WindowDescription& Title(std::string localizationKey) {
    return Set(_class.title, std::move(localizationKey));
  }
  WindowDescription& Size(float width, float height) {
    return Set(_class.size, engine::Vector2(width, height));
  }
  /// No panel behind the content.
  WindowDescription& Plain() { return Set(_class.isPlain, true); }
  /// The content stands side by side, as in the cell of a list.
  WindowDescription& Horizontal() { return Set(_class.isHorizontal, true); }
  /// The objects lie one over the other, each as large as the part: the looks of one button in its states.
  WindowDescription& Layered() { return Set(_class.isLayered, true); }

 private:
  template <class V>
  WindowDescription& Set(V& setting, V value) {
    setting = std::move(value);
    return *this;
  }
  FieldDescription& Add(std::string uniqueName) {
    FieldDescription& entry = _class.fields.emplace_back();
    entry.value.UniqueName = std::move(uniqueName);
    return entry;
  }

  ClassDescription& _class;
};

/// All described classes of the program.
class WindowCatalogue {
 public:
  using Build = void (*)(ClassDescription&);

  template <class T>
  static bool Add(bool isWindow) {
    engine::ComponentType::Of<T>();
    Add(typeid(T), isWindow, [](ClassDescription& description) {
      description.component = &engine::ComponentType::Of<T>();
      WindowDescription<T> window(description);
      T::Describe(window);
    });
    return true;
  }
  /// The description of a class; null when it has none.
  static const ClassDescription* Find(const std::type_info& type);
  /// A window by the name that it is opened by.
  static const ClassDescription* FindWindow(std::string_view name);
  /// A window or a part by its template's path; only the file's name counts.
  static const ClassDescription* FindByPrefab(std::string_view path);
  static std::vector<const ClassDescription*> AllWindows();
  static std::vector<const ClassDescription*> AllParts();

  /// Registers all windows at the UI manager that aren't registered there yet: the registry file goes first.
  static void RegisterMissing();
  /// Opens a window with its sample parameter; gives its runtime id, 0 for an unknown name.
  static int OpenSample(std::string_view name);

 private:
  static void Add(const std::type_info& type, bool isWindow, Build build);
};

template <class T>
template <class B>
WindowDescription<T>& WindowDescription<T>::Base() {
  WindowDescription<B> base(_class);
  B::Describe(base);
  return *this;
}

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
