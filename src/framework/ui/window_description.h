// WindowDescription: the one place that says what a window or a part of one is made of. It gives the binding
// of fields, the window's registration and its template. docs/windows.md is the guide; kit/pane.h lists what
// can be nested in it.
//
//   REGISTER_WINDOW(MembersUIMediator);             // parts: REGISTER_PART(MemberCell);
//
//   void MembersUIMediator::Describe(WindowDescription<Self>& window) {
//     window.Popup("id_uppercase_members");
//     window.List<MemberCell>(BIND(_table)).Empty("alliance_no_members");
//     window.Foot().Button("id_uppercase_invite", &Self::OnInviteClicked);
//   }
//
// What hangs in a scene only names its objects, with Bind and Child, and leaves their places and looks to a
// .window file (window_overlay.h).
#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <typeinfo>
#include <vector>

#include "framework/ui/field_description.h"
#include "framework/ui/kit/pane.h"
#include "framework/ui/kit/window_parameter.h"
#include "framework/ui/ui_mediator.h"

/// A field and its name, as Bind takes them.
#define FIELD(field) &Self::field, #field

/// Makes a class with a Describe known; each stands once, in the class's own .cpp.
#define REGISTER_WINDOW(Class) \
  [[maybe_unused]] static const bool isWindow##Class = ::Brimwork::WindowCatalogue::Add<Class>(true)
#define REGISTER_PART(Class) \
  [[maybe_unused]] static const bool isPart##Class = ::Brimwork::WindowCatalogue::Add<Class>(false)

namespace Brimwork {

/// Everything that is known of a class.
struct ClassDescription {
  std::string name;  // without namespaces; windows are opened by it
  const std::type_info* type = nullptr;
  const engine::ComponentType* component = nullptr;
  bool isWindow = false;

  std::deque<FieldDescription> fields;
  std::shared_ptr<LayoutNode> layout;  // the root of the panes
  bool IsNested() const;

  // Registration of a window.
  UIMediatorType layer = UIMediatorType::Dialog;
  int priority = 0;
  bool fullScreen = false;
  bool cullScene = false;
  bool useCache = false;
  bool doNotUseZBlock = false;
  bool useOpenAnimation = false;
  std::string prefabPath;
  UIMediatorProperty Property() const;
  /// The class's name serves when no path was given.
  const std::string& PrefabPath() const { return prefabPath.empty() ? name : prefabPath; }
  /// Makes a parameter to try the window with.
  std::function<std::shared_ptr<UIMediator::UIParameter>()> sample;
  std::string scene;  // that the window needs; empty for the city

  std::string title;          // localization key
  engine::Vector2 size{0};    // 0: as large as the content needs
  bool isPlain = false;       // no panel behind the content

  const FieldDescription* Find(std::string_view uniqueName) const;
};

template <class T>
class WindowDescription : public Pane {
 public:
  explicit WindowDescription(ClassDescription& description) : Pane(description), _class(description) {}

  /// Takes over all fields of a base class that has a description.
  template <class B>
  WindowDescription& Base();

  /// Fills a field from the object of that name; the field's own name serves when there is none.
  template <class F, class C>
  FieldDescription& Bind(Ref<F> C::*field, const char* fieldName, std::string uniqueName = {}) {
    return _class.fields.emplace_back(FieldDescription::Of(field, fieldName, std::move(uniqueName)));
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
  /// The path of the template, by which parts are created and closed windows are kept.
  WindowDescription& Prefab(std::string path) { return Set(_class.prefabPath, std::move(path)); }

  // The three usual frames, each with the key of its title.
  /// A panel over whatever is open, which grows out of its middle.
  WindowDescription& Popup(std::string title = {}) {
    return Layer(UIMediatorType::Popup).Title(std::move(title)).UseOpenAnimation();
  }
  /// A panel on the stack of dialogs, with a way back to the one below.
  WindowDescription& Dialog(std::string title = {}) {
    return Layer(UIMediatorType::Dialog).Title(std::move(title));
  }
  /// A dialog that fills the screen.
  WindowDescription& Screen(std::string title = {}) { return Dialog(std::move(title)).FullScreen(); }

  /// Makes what tests and the gallery open the window with. It runs in the game, once the scene is there.
  template <class Make>
  WindowDescription& Sample(Make make) {
    if constexpr (requires { typename T::Takes; }) {
      using Made = decltype(make());
      static_assert(ServesAs<Made, ParameterOf<T>> || std::is_same_v<Made, UIManager::Parameter>);
    }
    _class.sample = [make] { return AsParameter(make()); };
    return *this;
  }
  /// The scene that the window needs, if that isn't the city: "KingdomScene".
  WindowDescription& Scene(std::string name) { return Set(_class.scene, std::move(name)); }

  WindowDescription& Title(std::string localizationKey) {
    return Set(_class.title, std::move(localizationKey));
  }
  /// The text in the title bar, for a title that code sets.
  WindowDescription& Title(Binding binding) {
    BindTitle(std::move(binding));
    return *this;
  }
  /// 0 leaves a side to the content.
  WindowDescription& Size(float width, float height) {
    return Set(_class.size, engine::Vector2(width, height));
  }
  /// No panel behind the content.
  WindowDescription& Plain() { return Set(_class.isPlain, true); }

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
    if constexpr (requires { typename T::Takes; }) {
      static_assert(std::is_same_v<typename T::Takes, typename WindowSignature<T>::Takes>,
                    "DECLARE_WINDOW names another parameter than the window's class");
    }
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

}  // namespace Brimwork
