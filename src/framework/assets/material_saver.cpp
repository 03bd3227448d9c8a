// Greying out parts of windows.
#include "framework/assets/material_saver.h"

#include "engine/ui/image.h"
#include "framework/assets/asset_manager.h"

namespace Brimwork {

REGISTER_COMPONENT(MaterialSaver);

std::shared_ptr<engine::Material> CommonMaterialCache::GetMaterial(const std::string& materialPath) {
  const auto found = cachePrefabIndex.find(materialPath);
  if (found != cachePrefabIndex.end()) {
    return found->second;
  }
  const std::shared_ptr<AssetHandle> handle = AssetManager::Instance().LoadAsset(materialPath);
  // A failed load is not remembered, so the next call for this path tries again.
  if (!handle->asset()) {
    return nullptr;
  }
  cachedPrefabs.push_back(handle);
  return cachePrefabIndex[materialPath] = handle->As<engine::Material>();
}

bool GraySwitch::TakeMaterials(const std::string& materialPath, const std::string& materialPathEct1) {
  // The paths are stored before it is known whether the materials exist. With two non-empty paths
  // IsGray is true even after a failure, and OnSpriteChanged then tries again.
  _commonGray = materialPath;
  _etc1Gray = materialPathEct1;
  _gray = CommonMaterialCache::Instance().GetMaterial(materialPath);
  _grayEtc1 = CommonMaterialCache::Instance().GetMaterial(materialPathEct1);
  return _gray && _grayEtc1;
}

bool GraySwitch::Forget() {
  const bool wasGray = !_commonGray.empty();
  _commonGray.clear();
  _etc1Gray.clear();
  return wasGray;
}

void MaterialSaver::Describe(engine::ComponentDescription<MaterialSaver>& type) {
  type.Message("OnSpriteChanged", &MaterialSaver::OnSpriteChanged);
}

void MaterialSaver::Init() {
  // The first search that finds something is final. An empty result is not, so the next call
  // searches again.
  if (!_graphics.empty()) {
    return;
  }
  for (engine::Image* image : Object().GetAllInChildren<engine::Image>(true)) {
    _graphics.push_back(image);
  }
  if (_graphics.empty()) {
    for (engine::RawImage* image : Object().GetAllInChildren<engine::RawImage>(true)) {
      _graphics.push_back(image);
    }
  }
}

void MaterialSaver::ReplaceMaterial(const std::string& materialPath, const std::string& materialPathEct1) {
  Init();
  if (!TakeMaterials(materialPath, materialPathEct1)) {
    return;
  }
  for (const Ref<engine::Graphic>& graphic : _graphics) {
    // Graphics may have been destroyed since Init; their references are skipped.
    if (graphic) {
      const auto image = graphic.As<engine::Image>();
      // Chosen for each graphic at the time of the call, which is why a changed sprite needs
      // another pass through OnSpriteChanged.
      const bool hasOwnAlpha = image && image->GetSprite() && image->GetSprite()->alphaTexture;
      graphic->SetMaterial(hasOwnAlpha ? _grayEtc1 : _gray);
    }
  }
}

void MaterialSaver::RestoreMaterials() {
  // Forget clears the paths, so a second call, such as OnDestroy after Release, leaves the
  // materials alone.
  if (Forget()) {
    for (const Ref<engine::Graphic>& graphic : _graphics) {
      if (graphic) {
        graphic->SetMaterial(nullptr);
      }
    }
  }
}

void MaterialSaver::OnSpriteChanged() {
  if (IsGray()) {
    // Copies, because TakeMaterials assigns to these very fields while it reads its arguments.
    ReplaceMaterial(std::string(_commonGray), std::string(_etc1Gray));
  }
}

}  // namespace Brimwork
