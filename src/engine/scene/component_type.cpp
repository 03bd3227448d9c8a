// The table of component classes.
#include "engine/scene/component_type.h"

#include <unordered_map>

#include "base/type_name.h"

namespace engine {

namespace {

// Keeps the registered component classes in one map by name and works through their entries. Add
// files a class, Find gets it back, and the lookups of fields and messages climb the chain of
// bases. The transparent hash lets Find take a string_view without building a string.
struct NameHash : std::hash<std::string_view> {
  using is_transparent = void;
};
using Types = std::unordered_map<std::string, std::unique_ptr<ComponentType>, NameHash, std::equal_to<>>;

Types& AllTypes() {
  // Released and never freed, so references to the types stay valid while static objects are
  // destroyed at exit.
  static Types& types = *std::make_unique<Types>().release();
  return types;
}

}  // namespace

const ComponentType& ComponentType::Add(std::unique_ptr<ComponentType> type, const std::type_info& info) {
  const std::string& fullName = TypeName(info);
  // Without a dot rfind gives npos, and npos + 1 wraps to 0: the whole name stays. "a.b.Text"
  // gives "Text".
  type->_name = fullName.substr(fullName.rfind('.') + 1);
  const ComponentType& added = *type;
  // Two classes of one name in different namespaces: the first keeps the short name.
  const std::string key = AllTypes().contains(type->_name) ? fullName : type->_name;
  AllTypes()[key] = std::move(type);
  return added;
}

const ComponentType* ComponentType::Find(std::string_view name) {
  const auto found = AllTypes().find(name);
  return found == AllTypes().end() ? nullptr : found->second.get();
}

std::shared_ptr<Component> ComponentType::Create() const {
  if (_create == nullptr) {
    throw std::logic_error("a component of the abstract class " + _name + " can't be made");
  }
  return _create();
}

const ComponentType::FieldEntry* ComponentType::FindField(std::string_view name) const {
  for (const FieldEntry& field : _fields) {
    if (field.name == name) {
      return &field;
    }
  }
  return _base ? _base->FindField(name) : nullptr;
}

const ComponentType::MessageEntry* ComponentType::FindMessage(std::string_view name) const {
  for (const MessageEntry& message : _messages) {
    if (message.name == name) {
      return &message;
    }
  }
  return _base ? _base->FindMessage(name) : nullptr;
}

void ComponentType::CopyFields(const Component& from, Component& to, const CopyMap& map) const {
  // Base settings go first, so a setter of the derived class finds them already copied.
  if (_base != nullptr) {
    _base->CopyFields(from, to, map);
  }
  for (const FieldEntry& field : _fields) {
    field.copy(from, to, map);
  }
}

}  // namespace engine
