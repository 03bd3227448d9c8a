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
  constexpr const char* kMessage = "OnSpriteChanged";
  std::vector<engine::SceneObject*> savers;
  if (!Get<MaterialSaver>()) {
    for (engine::Transform* place = Place().Parent(); place != nullptr; place = place->Parent()) {
      savers.insert(savers.end(), place->Object().GetAll<MaterialSaver>().size(), &place->Object());
    }
  }
  if (savers.empty()) {
    savers.push_back(&Object());
  }
  for (engine::SceneObject* object : savers) {
    object->Send(kMessage);
  }
}
