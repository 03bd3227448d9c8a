// Behaviours that fill themselves from a path when the game runs, so that a layout can name its content
// instead of holding it.
#pragma once

#include <string>

#include "base/delegate.h"
#include "engine/ui/image.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/assets/visual_effect.h"

/// An object from a template.
class UIPrefabAutoGenerator : public engine::Component {
 public:
  using Callback = Delegate<void(engine::SceneObject* asset)>;

  /// Takes the place of the object that is there; an empty path leaves none.
  void SetPrefab(std::string newPath, Callback onCreated = {});

  void OnFrame() override;
  static void Describe(engine::ComponentDescription<UIPrefabAutoGenerator>& type);

 private:
  void Generate();
  void OnCreated(engine::SceneObject* created);

  std::string path;
  bool generate = true;
  GameObjectCreateHelper _helper;
  Ref<engine::SceneObject> _asset;
  Callback onCreatedAction;
};

/// A visual effect, drawn over its canvas.
class UIVfxAutoGenerator : public engine::Component {
 public:
  std::string path;
  std::string pool;
  Delegate<void(IVisualEffect* effect)> createdCallBack;

  void OnAwake() override;
  static void Describe(engine::ComponentDescription<UIVfxAutoGenerator>& type);

 private:
  void OnCreated(IVisualEffect* effect);

  Ref<IVisualEffect> _uiVfx;
};

/// A sprite. The derived classes differ in what they show while it is missing.
class UIImageAutoGenerator : public engine::Component {
 public:
  std::string path;
  Ref<engine::Image> image;

  void SetPath(const std::string& imagePath);
  void OnAwake() override { SetPath(path); }
  static void Describe(engine::ComponentDescription<UIImageAutoGenerator>& type);

 protected:
  virtual const char* DefaultSprite() const { return "sp_icon_missing"; }
};

class UIImageAutoLoader : public UIImageAutoGenerator {
 protected:
  const char* DefaultSprite() const override { return "sp_icon_missing_2"; }
};
