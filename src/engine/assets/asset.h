// Root of everything that a bundle can hold: textures, materials, fonts, meshes, sounds, texts, templates.
#pragma once

#include <string>

#include "base/ref.h"

namespace engine {

/// Assets are shared: whoever shows or plays one holds it by std::shared_ptr, and the last holder frees it.
class Asset : public Tracked {
 public:
  const std::string& Name() const { return _name; }
  void SetName(std::string name) { _name = std::move(name); }

 protected:
  explicit Asset(std::string name = "") : _name(std::move(name)) {}

 private:
  std::string _name;
};

}  // namespace engine
