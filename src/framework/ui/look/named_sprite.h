// NamedSprite: shows a sprite that isn't there yet when its template is read, because it comes with a bundle.
#pragma once

#include <string>

#include "engine/scene/component_type.h"
#include "framework/core/brim_behaviour.h"

namespace Brimwork {

class NamedSprite : public BrimBehaviour {
 public:
  void OnAwake() override;
  void Release() override {}
  static void Describe(engine::ComponentDescription<NamedSprite>& type);

 private:
  std::string _sprite;
};

}  // namespace Brimwork
