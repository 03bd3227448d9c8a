// Greying out parts of windows: savers remember the graphics below their object, give them grey materials and
// take those away again.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/render/material.h"
#include "engine/ui/graphic.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/singleton.h"

namespace Brimwork {

class AssetHandle;

/// Shared materials by asset path. They stay loaded for the rest of the run.
class CommonMaterialCache : public Singleton<CommonMaterialCache> {
 public:
  /// None when there is no such asset or it is no material.
  std::shared_ptr<engine::Material> GetMaterial(const std::string& materialPath);

 private:
  std::unordered_map<std::string, std::shared_ptr<engine::Material>> cachePrefabIndex;
  std::vector<std::shared_ptr<AssetHandle>> cachedPrefabs;
};

/// What all savers share: whether grey is applied, and with which materials.
class GraySwitch {
 protected:
  /// Remembers the paths and gives both materials; false when one of them is missing.
  bool TakeMaterials(const std::string& materialPath, const std::string& materialPathEct1);
  /// False when no grey was applied.
  bool Forget();
  bool IsGray() const { return !_commonGray.empty() && !_etc1Gray.empty(); }

  std::string _commonGray;
  std::string _etc1Gray;
  std::shared_ptr<engine::Material> _gray;
  std::shared_ptr<engine::Material> _grayEtc1;
};

/// Greys the images below its object, or, when there are none, the raw images.
class MaterialSaver : public BrimBehaviour, protected GraySwitch {
 public:
  /// Remembers the graphics that are there now; later ones are not taken up.
  void Init();
  /// The second material is for sprites whose alpha lies in a texture of its own.
  void ReplaceMaterial(const std::string& materialPath, const std::string& materialPathEct1);
  /// Gives the graphics their default material back.
  void RestoreMaterials();
  /// A sprite below has changed: it may need the other grey.
  void OnSpriteChanged();

  void Release() override { RestoreMaterials(); }
  void OnEnable() override { OnSpriteChanged(); }
  void OnDestroy() override { Release(); }
  static void Describe(engine::ComponentDescription<MaterialSaver>& type);

 private:
  std::vector<Ref<engine::Graphic>> _graphics;
};

/// The same for one class of components; what a material means to them is up to the derived class.
template <class T>
class GraphicMaterialSaver : public BrimBehaviour, protected GraySwitch {
 public:
  void Init() {
    if (_restoreComponents.empty()) {
      for (T* component : Object().template GetAllInChildren<T>(true)) {
        _restoreComponents.emplace_back(component, component->GetMaterial());
      }
    }
  }

  void ReplaceMaterial(const std::string& materialPath, const std::string& materialPathEct1) {
    Init();
    if (TakeMaterials(materialPath, materialPathEct1)) {
      for (const auto& [component, material] : _restoreComponents) {
        if (component) {
          UpdateMaterial(*component, _gray, _grayEtc1);
        }
      }
    }
  }

  void RestoreMaterials() {
    if (Forget()) {
      for (const auto& [component, material] : _restoreComponents) {
        if (component) {
          UpdateMaterial(*component, material, nullptr);
          OnRestoreMaterial(*component);
        }
      }
    }
  }

  void OnSpriteChanged() {
    if (IsGray()) {
      ReplaceMaterial(std::string(_commonGray), std::string(_etc1Gray));
    }
  }

  void Release() override { RestoreMaterials(); }
  void OnEnable() override { OnSpriteChanged(); }
  void OnDestroy() override { Release(); }

 protected:
  virtual void UpdateMaterial(T& t, const std::shared_ptr<engine::Material>& mat,
                              const std::shared_ptr<engine::Material>& matEct1) = 0;
  virtual void OnRestoreMaterial(T&) {}

  std::vector<std::pair<Ref<T>, std::shared_ptr<engine::Material>>> _restoreComponents;
};

}  // namespace Brimwork
