// The catalogue of described classes. A description is made when it is first asked for.
#include "framework/ui/window_description.h"

#include <algorithm>
#include <map>
#include <typeindex>
#include <unordered_map>

#include "engine/assets/asset_path.h"
#include "framework/ui/kit/layout_node.h"
#include "framework/ui/ui_manager.h"

namespace Brimwork {
namespace {

// Keeps one entry for each registered class, holding the function that describes it, and runs that
// function when the class is first asked for. Registration therefore costs little and may happen
// while static variables are set up. Find looks a class up by its type; the searches by window
// name or template path go through an index, which describes every class when it is made. A
// finished description stays at its address, so the index and callers can hold plain pointers to
// it.
struct Entry {
  WindowCatalogue::Build build;
  bool isWindow;
  std::unique_ptr<ClassDescription> description;
};

// A static inside a function exists from the first call on, so REGISTER_WINDOW and REGISTER_PART
// can add to it from any .cpp, in whatever order those are initialized.
std::map<std::type_index, Entry>& Entries() {
  static std::map<std::type_index, Entry> entries;
  return entries;
}

const ClassDescription& Describe(Entry& entry) {
  if (!entry.description) {
    auto made = std::make_unique<ClassDescription>();
    made->isWindow = entry.isWindow;
    entry.build(*made);
    // The build function has to set `component`, as the one in WindowCatalogue::Add does, since
    // the name comes from there.
    made->name = made->component->Name();
    entry.description = std::move(made);
  }
  return *entry.description;
}

/// Descriptions by a key, so that opening a window doesn't search all classes.
struct Index {
  size_t classes = 0;  // how many there were when it was made
  std::map<std::string, const ClassDescription*, std::less<>> windowsByName;
  std::map<std::string, const ClassDescription*, std::less<>> byPrefab;
};

// Leaves out folders and case, so "UI/MemberCell" and "membercell" meet. Both the index and the
// search have to go through here.
std::string PrefabKey(std::string_view path) {
  return engine::Lower(engine::FileNameOf(path));
}

const Index& CurrentIndex() {
  static Index index;
  // Entries are added but never removed, so a changed count is enough to tell that the index is
  // old.
  if (index.classes != Entries().size()) {
    index = {Entries().size(), {}, {}};
    for (auto& [type, entry] : Entries()) {
      const ClassDescription& description = Describe(entry);
      // emplace keeps the first of two classes with the same key; the second can then be found
      // only by its type.
      index.byPrefab.emplace(PrefabKey(description.PrefabPath()), &description);
      if (entry.isWindow) {
        index.windowsByName.emplace(description.name, &description);
      }
    }
  }
  return index;
}

/// The frame of a full-screen window leaves nothing of the scene to be seen.
bool HidesScene(const ClassDescription& window) {
  const bool hasFrame =
      !window.isPlain && IsInMask(window.layer, UIMediatorType::Dialog | UIMediatorType::Popup);
  return window.cullScene || (window.fullScreen && hasFrame);
}

}  // namespace

// Reaches the label and clicks that are there already. Those added later copy value.Required, so
// Click().Optional() and Optional().Click() come to the same.
FieldDescription& FieldDescription::Optional() {
  value.Required = false;
  if (localization) {
    localization->Required = false;
  }
  for (const auto& callback : callbacks) {
    if (auto* click = dynamic_cast<UICallback::ButtonClickedCallbackAttribute*>(callback.get())) {
      click->Required = false;
    }
  }
  return *this;
}

// A second label replaces the first, whereas callbacks add up.
FieldDescription& FieldDescription::Label(std::string localizationKey) {
  localization = LocalizationAttribute{std::move(localizationKey), value.Required};
  return *this;
}

FieldDescription& FieldDescription::Click(OwnerMethod<> method, bool playSFX) {
  auto click = std::make_shared<UICallback::ButtonClickedCallbackAttribute>(method, playSFX);
  click->Required = value.Required;
  callbacks.push_back(std::move(click));
  return *this;
}

FieldDescription& FieldDescription::ToggleChanged(OwnerMethod<> method, bool playSFX) {
  callbacks.push_back(std::make_shared<UICallback::ToggleValueChangedCallbackAttribute>(method, playSFX));
  return *this;
}

FieldDescription& FieldDescription::SliderChanged(OwnerMethod<> method) {
  callbacks.push_back(std::make_shared<UICallback::SliderValueChangedCallbackAttribute>(method));
  return *this;
}

FieldDescription& FieldDescription::Scrolled(OwnerMethod<engine::Vector2> method) {
  callbacks.push_back(std::make_shared<UICallback::ScrollRectValueChangedCallbackAttribute>(method));
  return *this;
}

FieldDescription& FieldDescription::TextChanged(OwnerMethod<> method) {
  callbacks.push_back(std::make_shared<UICallback::InputFieldValueChangedCallbackAttribute>(method));
  return *this;
}

FieldDescription& FieldDescription::TextEntered(OwnerMethod<> method) {
  callbacks.push_back(std::make_shared<UICallback::InputFieldEndEditCallbackAttribute>(method));
  return *this;
}

FieldDescription& FieldDescription::StateChanged(OwnerMethod<int> method) {
  callbacks.push_back(std::make_shared<UICallback::StateChangedCallbackAttribute>(method));
  return *this;
}

// Passes on what HidesScene works out, not the bare cullScene: a full-screen dialog with a frame
// hides the scene without asking for it.
UIMediatorProperty ClassDescription::Property() const {
  return {name,     PrefabPath(),   layer,           priority, fullScreen, HidesScene(*this),
          useCache, doNotUseZBlock, useOpenAnimation};
}

// A root pane without children doesn't count.
bool ClassDescription::IsNested() const {
  return layout && !layout->children.empty();
}

// The first of several fields with that name wins. The pointer outlives later additions at the
// end, because `fields` is a deque.
const FieldDescription* ClassDescription::Find(std::string_view uniqueName) const {
  const auto found = std::find_if(fields.begin(), fields.end(), [uniqueName](const FieldDescription& field) {
    return field.value.UniqueName == uniqueName;
  });
  return found == fields.end() ? nullptr : &*found;
}

void WindowCatalogue::Add(const std::type_info& type, bool isWindow, Build build) {
  // A class that is added twice keeps its first entry, along with a description already made from
  // it.
  Entries().try_emplace(type, Entry{build, isWindow, nullptr});
}

const ClassDescription* WindowCatalogue::Find(const std::type_info& type) {
  // The map compares the names of classes, and a window that opens asks for hundreds.
  static std::unordered_map<const std::type_info*, const ClassDescription*> known;
  if (const auto answer = known.find(&type); answer != known.end()) {
    return answer->second;
  }
  const auto found = Entries().find(type);
  // Null is remembered too: a class has to be registered before it is first asked for, or it stays
  // unknown here.
  return known[&type] = found == Entries().end() ? nullptr : &Describe(found->second);
}

// Sorted by name, as the index is. Parts come in the order of their type_index, which the compiler
// decides.
std::vector<const ClassDescription*> WindowCatalogue::AllWindows() {
  std::vector<const ClassDescription*> windows;
  for (const auto& [name, window] : CurrentIndex().windowsByName) {
    windows.push_back(window);
  }
  return windows;
}

std::vector<const ClassDescription*> WindowCatalogue::AllParts() {
  std::vector<const ClassDescription*> parts;
  for (auto& [type, entry] : Entries()) {
    if (!entry.isWindow) {
      parts.push_back(&Describe(entry));
    }
  }
  return parts;
}

void WindowCatalogue::RegisterMissing() {
  for (const ClassDescription* window : AllWindows()) {
    // A window that is known there already keeps its properties, even where its description says
    // otherwise.
    if (UIManager::Instance().GetUIPropertyByName(window->name) == nullptr) {
      UIManager::Instance().RegisterUI(window->Property());
    }
  }
}

int WindowCatalogue::OpenSample(std::string_view name) {
  const ClassDescription* window = FindWindow(name);
  // An unknown name, or a window without a sample, still goes to Open, with a null parameter.
  return UIManager::Instance().Open(name, window && window->sample ? window->sample() : nullptr);
}

const ClassDescription* WindowCatalogue::FindWindow(std::string_view name) {
  const auto& windows = CurrentIndex().windowsByName;
  const auto found = windows.find(name);
  return found == windows.end() ? nullptr : found->second;
}

const ClassDescription* WindowCatalogue::FindByPrefab(std::string_view path) {
  const auto& classes = CurrentIndex().byPrefab;
  const auto found = classes.find(PrefabKey(path));
  return found == classes.end() ? nullptr : found->second;
}

}  // namespace Brimwork
