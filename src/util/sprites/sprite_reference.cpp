// Giving names back, and telling the grey looks around the target that its picture has changed.
#include "util/sprites/sprite_reference.h"

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "framework/assets/material_saver.h"

REGISTER_COMPONENT(SpriteReference);

SpriteReference::~SpriteReference() {
  if (!_spName.empty()) {
    destroyBack(_spName);  // an object that was never active ends without OnDestroy
  }
}

void SpriteReference::SetSpriteName(const std::string& spriteName) {
  if (!_spName.empty()) {
    destroyBack(_spName);
  }
  _spName = spriteName;
  TellSavers();
}

void SpriteReference::TellSavers() {
  constexpr const char* Message = "OnSpriteChanged";
  bool isTold = false;
  if (!Get<MaterialSaver>()) {
    for (engine::Transform* place = Place().Parent(); place != nullptr; place = place->Parent()) {
      if (place->Object().Get<MaterialSaver>()) {
        place->Object().Send(Message);
        isTold = true;
      }
    }
  }
  if (!isTold) {
    Object().Send(Message);
  }
}
