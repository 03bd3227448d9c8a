// Named properties of materials and renderers.
#include "engine/render/material.h"

namespace engine {

// Keeps named values in a list that is searched from the front, and copies materials. Set replaces
// the value of a known name, so each name occurs once and the first match is the only one. The
// typed getters share ReadAs, which falls back to the given value.
const PropertyBlock::Value* PropertyBlock::Find(std::string_view name) const {
  // A handful of properties: walking them is faster than any table.
  for (const auto& [key, value] : _values) {
    if (key == name) {
      return &value;
    }
  }
  return nullptr;
}

void PropertyBlock::Set(std::string_view name, Value value) {
  if (const Value* found = Find(name)) {
    // The cast is allowed because Set isn't const. The new value may be of another kind than the
    // old.
    const_cast<Value&>(*found) = std::move(value);
  } else {
    _values.emplace_back(name, std::move(value));
  }
}

template <class T>
static T ReadAs(const PropertyBlock::Value* value, T otherwise) {
  const T* held = value ? std::get_if<T>(value) : nullptr;
  return held ? *held : otherwise;
}

float PropertyBlock::GetFloat(std::string_view name, float otherwise) const {
  return ReadAs(Find(name), otherwise);
}

Color PropertyBlock::GetColor(std::string_view name, Color otherwise) const {
  return ReadAs(Find(name), otherwise);
}

std::shared_ptr<Texture> PropertyBlock::GetTexture(std::string_view name) const {
  return ReadAs(Find(name), std::shared_ptr<Texture>());
}

std::shared_ptr<Material> Material::Clone() const {
  auto copy = std::make_shared<Material>(shader, blend);
  copy->SetName(Name());
  // Copies the properties alone, without the asset's part; textures stay shared. A new field of
  // Material needs a line of its own here.
  static_cast<PropertyBlock&>(*copy) = *this;
  copy->isTwoSided = isTwoSided;
  copy->mainTextureOffset = mainTextureOffset;
  copy->mainTextureScale = mainTextureScale;
  return copy;
}

// Made once, at the first call, and shared by all who ask: a change to it reaches each of them, so
// Clone it first.
const std::shared_ptr<Material>& Material::Default() {
  static const auto material = [] {
    auto result = std::make_shared<Material>();
    result->SetName("default");
    return result;
  }();
  return material;
}

}  // namespace engine
