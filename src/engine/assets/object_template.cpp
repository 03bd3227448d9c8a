// Reads .prefab files: JSON trees of objects with their components.
#include "engine/assets/object_template.h"

#include "engine/assets/asset_kind.h"

namespace engine {

namespace {

const AssetKind objectTemplate({".prefab"}, [](const AssetFile& file) -> std::shared_ptr<Asset> {
  // Pools find an object's template by its name, so the root always bears the file's name.
  const std::shared_ptr<SceneObject> object = ReadTemplate(ReadJson(file), file.name);
  object->SetName(file.name);
  return std::make_shared<ObjectTemplate>(object);
});

}  // namespace

}  // namespace engine
