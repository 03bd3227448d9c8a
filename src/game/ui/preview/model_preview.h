// Previews: one model, loaded by its path, in a window or on the map.
//
// In a window the preview is the child of an engine::ModelView, which shows the model as large as it fits.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/delegate.h"
#include "engine/scene/routine.h"
#include "engine/scene/transform.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/core/brim_object.h"

namespace Brimwork {
class CharacterCustomization;
}

class ModelPreview : public engine::Component {
 public:
  using Callback = Delegate<void(engine::SceneObject* model)>;

  float m_StartOffset = 35;  // the yaw of a new model in degrees; 0 faces the viewer
  std::string m_Layer = "UI3D";

  /// Replaces the model. The callback is called only when the new one stands there.
  void SetModel(const std::string& modelPath, engine::Vector3 localPos = engine::Vector3(0),
                engine::Vector3 localScale = engine::Vector3(1), Callback callback = {});
  /// The path of the model that is shown or still loading; empty when there is none.
  const std::string& ModelPath() const { return _modelPath; }
  bool Has3DModel() const { return static_cast<bool>(_3DModel); }
  engine::Transform* GetRoot() const { return _3DModel ? &_3DModel->Place() : nullptr; }
  /// Turns the model about the vertical axis, by degrees.
  void Rotate(float angle);
  /// Makes the preview's own scale in the scene 1.
  void FixScale();
  /// Destroys the model, and cancels whatever is still loading.
  virtual void Clear();
  void Release() { Clear(); }

  static void Describe(engine::ComponentDescription<ModelPreview>& type);

 protected:
  /// Loads an object, puts it below the preview and on its layer, and hands it to `setUp`. When that throws,
  /// the object is destroyed.
  void Create(const std::string& path, std::function<void(engine::SceneObject&)> setUp);

 private:
  void ApplyLayer();

  std::string _modelPath;
  Ref<engine::SceneObject> _3DModel;
  GameObjectCreateHelper _helper;
  engine::RoutineId _load = 0;
};

/// A model with parts that are loaded on their own and follow its skeleton: armour, weapons.
class CustomizationPreview : public ModelPreview {
 public:
  Delegate<void(engine::SceneObject* part)> OnCustomizationCreated;

  /// The part is loaded once the model is there.
  void AddCustomization(std::string partPath) { _first.paths.push_back(std::move(partPath)); }
  const std::vector<Ref<CharacterCustomization>>& GetCustomizations() const { return _first.customizations; }
  void Clear() override;

  void OnFrame() override;

 protected:
  /// Parts that come and go together. A derived preview may keep a second set.
  struct PartSet {
    std::vector<std::string> paths;  // waiting to be loaded
    std::vector<Ref<engine::SceneObject>> parts;
    std::vector<Ref<CharacterCustomization>> customizations;
    int clearings = 0;  // a part that was still loading at one of them is not wanted any more
  };

  /// The set must be a member of the preview.
  void CreateWaitingParts(PartSet& set);
  static void ClearParts(PartSet& set);

 private:
  void AttachPart(engine::SceneObject& part, PartSet& set);

  PartSet _first;
};

/// The preview of a hero, which can undo the scale of the canvas around it.
class SkeletonPreview : public ModelPreview {
 public:
  bool fixScale = false;  // is cleared in the frame that fixes it

  void OnFrame() override;
  static void Describe(engine::ComponentDescription<SkeletonPreview>& type);
};
