// Binding: names to objects, objects to fields, controls to methods, keys to texts.
#include "framework/ui/attribute_helper.h"

#include "engine/ui/text.h"
#include "framework/core/n_logger.h"
#include "framework/ui/base_component.h"
#include "framework/ui/window_description.h"
#include "util/localization/localization.h"

namespace Brimwork {
namespace {

// Fills one field from the template. A field without a member to fill is left to ValueOf, which
// looks its object up when needed. `take` reports whether the object had what the field wants; a
// miss is logged only for a required field, and binding goes on either way.
void TakeValue(AttributeHelper& owner, const FieldDescription& field) {
  void* target = field.Locate(owner);
  if (target == nullptr) {
    return;
  }
  const std::string& name = field.value.UniqueName;
  engine::Transform* place = owner.GetTransformWithUniqueName(name);
  if (place != nullptr && field.kind->take(target, place->Object())) {
    return;
  }
  if (!field.value.Required) {
    return;
  }
  if (place != nullptr) {
    NLogger::Error("{0}::{1} cannot find component({2}) in {3}", TypeNameOf(owner), field.fieldName,
                   TypeName(*field.kind->type), name);
  } else {
    NLogger::Error("{0} on {1}: {2} found no object named {3}", TypeNameOf(owner), owner.Object().Name(),
                   field.fieldName, name);
  }
}

// Reads the member if the field has one, so TakeValue must have run for it before. Otherwise it
// searches by name on each call. The result may be null.
engine::Component* ValueOf(AttributeHelper& owner, const FieldDescription& field) {
  if (const void* target = field.Locate(owner)) {
    return field.kind->current(target);
  }
  engine::Transform* place = owner.GetTransformWithUniqueName(field.value.UniqueName);
  return place ? field.kind->find(place->Object()) : nullptr;
}

void ShowText(AttributeHelper& owner, const FieldDescription& field) {
  engine::Component* shown = ValueOf(owner, field);
  if (auto* text = shown ? engine::As<engine::Text>(*shown) : nullptr) {
    // A required text is also reported when no component was found at all, not just when it is of
    // another kind.
    text->SetText(Localization::Instance().Get(field.localization->LocalizationKey, true));
  } else if (field.localization->Required) {
    NLogger::Error("SerializationAttribute Only Support Text Currently." + field.fieldName);
  }
}

size_t HashOf(std::string_view name) {
  return std::hash<std::string_view>()(name);
}

// The lookup goes by the object's dynamic class. A helper whose class has no description is no
// part: its children count as the outer object's own.
bool IsPart(const engine::SceneObject& object) {
  const auto* helper = object.Get<AttributeHelper>();
  return helper != nullptr && WindowCatalogue::Find(typeid(*helper)) != nullptr;
}

}  // namespace

void AttributeHelper::Bind() {
  if (initialized) {
    return;
  }
  // Set before the work, so that a call that comes back here meanwhile, or OnAwake after an early
  // Bind, does nothing.
  initialized = true;
  if (const ClassDescription* description = WindowCatalogue::Find(typeid(*this))) {
    // A window and a part in it may each have a "p_icon". Templates can't put the part first, as an author
    // would, so what lies outside of inner parts comes last.
    IndexInnerParts(Place());
    IndexOwnNames(Place());
    BindFields(*description);
  } else {
    // Without a description no field is filled, but lookups by name still work.
    IndexNames(Place());
  }
  OnBound();
}

// Each pass goes over all fields before the next begins: callbacks and texts read through ValueOf
// what the first pass has stored, and parts are bound before this object's callbacks are attached.
void AttributeHelper::BindFields(const ClassDescription& description) {
  for (const FieldDescription& field : description.fields) {
    TakeValue(*this, field);
  }
  for (const FieldDescription& field : description.fields) {
    // A part on a page that has never been shown must be ready all the same.
    engine::Component* value = field.isPlaced ? ValueOf(*this, field) : nullptr;
    if (auto* part = value ? engine::As<AttributeHelper>(*value) : nullptr) {
      part->Bind();
    }
  }
  for (const FieldDescription& field : description.fields) {
    for (const auto& callback : field.callbacks) {
      callback->AttachEvent(ValueOf(*this, field), *this);
    }
  }
  for (const FieldDescription& field : description.fields) {
    if (field.localization) {
      ShowText(*this, field);
    }
  }
}

/// Children before their parent, so that of several objects with one name an outer or later one counts.
void AttributeHelper::IndexNames(engine::Transform& place) {
  for (const auto& child : place.Children()) {
    IndexNames(child->Place());
  }
  _names.push_back({HashOf(place.Object().Name()), &place});
}

// Adds what lies below each part, however deep, but not the part's own object, which IndexOwnNames
// adds.
void AttributeHelper::IndexInnerParts(const engine::Transform& place) {
  for (const auto& child : place.Children()) {
    if (!IsPart(*child)) {
      IndexInnerParts(child->Place());
      continue;
    }
    for (const auto& inner : child->Place().Children()) {
      IndexNames(inner->Place());
    }
  }
}

// Stops at parts, but never tests the object it starts from, which may be one itself. With
// "p_icon" in both a row and its window, the row's is entered first and the window's after it.
void AttributeHelper::IndexOwnNames(engine::Transform& place) {
  for (const auto& child : place.Children()) {
    if (IsPart(*child)) {
      _names.push_back({HashOf(child->Name()), &child->Place()});
    } else {
      IndexOwnNames(child->Place());
    }
  }
  _names.push_back({HashOf(place.Object().Name()), &place});
}

engine::Transform* AttributeHelper::GetTransformWithUniqueName(std::string_view name) const {
  // From the back, so the entry added last wins: here the window's "p_icon".
  const auto found = std::find_if(_names.rbegin(), _names.rend(), [wanted = HashOf(name)](const auto& entry) {
    return entry.name == wanted;
  });
  return found == _names.rend() ? nullptr : found->place.Get();
}

void BaseComponent::FeedData(const DataObject& data) {
  // Data may arrive before the object awakes; OnFeedData then still finds its fields filled.
  if (!initialized) {
    Bind();
  }
  OnFeedData(data);
}

}  // namespace Brimwork
