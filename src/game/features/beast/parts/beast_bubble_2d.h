// BeastBubble2D: the small round picture of a beast in a formation on the map.
#pragma once

#include <string>

#include "engine/scene/component_type.h"
#include "framework/core/brim_behaviour.h"

class U2DSpriteMesh;

class BeastBubble2D : public BrimBehaviour {
 public:
  /// `id` is the text id of the beast.
  void SetData(const std::string& id);
  /// Empty for an unknown beast.
  static std::string GetIconSpriteName(const std::string& id);

  void Release() override {}
  static void Describe(engine::ComponentDescription<BeastBubble2D>& type);

 private:
  Ref<U2DSpriteMesh> _image;
};
