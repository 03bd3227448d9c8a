// Filling layouts from paths.
#include "util/devtools/auto_generators.h"

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/ui/canvas.h"
#include "framework/core/n_logger.h"
#include "util/sprites/sprite_manager.h"
#include "util/ui/ui_extension.h"

// Layout components that turn a stored path into content at run time: an object from a template, a
// visual effect or a sprite. Creation reports back through callbacks, where the result is attached
// to the component's own place and handed to whoever asked. If that receiver throws, the error is
// logged and the new object or effect is destroyed again.
REGISTER_COMPONENT(UIPrefabAutoGenerator);
REGISTER_COMPONENT(UIVfxAutoGenerator);
REGISTER_COMPONENT(UIImageAutoGenerator);
REGISTER_COMPONENT(UIImageAutoLoader);

void UIPrefabAutoGenerator::Describe(engine::ComponentDescription<UIPrefabAutoGenerator>& type) {
  type.Field("path", &UIPrefabAutoGenerator::path);
}

void UIPrefabAutoGenerator::OnFrame() {
  // The flag starts out true, so the first frame generates from the described path, and the
  // exchange keeps later frames from repeating it.
  if (std::exchange(generate, false)) {
    Generate();
  }
}

void UIPrefabAutoGenerator::SetPrefab(std::string newPath, Callback onCreated) {
  path = std::move(newPath);
  onCreatedAction = std::move(onCreated);
  // Lowered because Generate runs right here; otherwise the next OnFrame could build the object a
  // second time.
  generate = false;
  Generate();
}

// The present object and pending requests are both dropped before a new request, so that a late
// result of an old path does not join the new one.
void UIPrefabAutoGenerator::Generate() {
  GameObjectCreateHelper::DestoryGameObject(_asset.Get());
  _asset = nullptr;
  _helper.CancelAllCreate();
  if (!path.empty()) {
    _helper.CreateGameObject(path, To<&UIPrefabAutoGenerator::OnCreated>(this));
  }
}

void UIPrefabAutoGenerator::OnCreated(engine::SceneObject* created) {
  if (created == nullptr) {
    return;
  }
  try {
    created->SetActive(true);
    UIExtension::SetParentEx(created->Place(), &Place());
    created->Place().SetLocalRotation(engine::noRotation);
    // Stored before the callback runs, so that a SetPrefab made inside it finds this object and
    // replaces it.
    _asset = created;
    onCreatedAction(created);
  } catch (const std::exception& problem) {
    NLogger::Error("[UIPrefabAutoGenerator]{0}: {1}", path, problem.what());
    GameObjectCreateHelper::DestoryGameObject(created);
    _asset = nullptr;
  }
}

void UIVfxAutoGenerator::Describe(engine::ComponentDescription<UIVfxAutoGenerator>& type) {
  type.Field("path", &UIVfxAutoGenerator::path);
  type.Field("pool", &UIVfxAutoGenerator::pool);
}

void UIVfxAutoGenerator::OnAwake() {
  if (path.empty()) {
    return;
  }
  // The effect may be ready after this component has gone. The lambda tests this reference then,
  // and hands an effect without an owner back to the manager.
  const Ref<UIVfxAutoGenerator> self = this;
  VisualEffectManager::Instance().Create(
      path, pool, &Place(),
      [self](bool isCreated, IVisualEffect* effect) {
        if (!isCreated) {
          return;
        }
        if (self) {
          self->OnCreated(effect);
        } else {
          VisualEffectManager::Instance().Destroy(effect);
        }
      },
      false);
}

void UIVfxAutoGenerator::OnCreated(IVisualEffect* effect) {
  _uiVfx = effect;
  effect->AttachedObject()->Place().SetParent(&Place());
  // Particles go one step above the surrounding canvas: order 10 there gives 11 here. Without a
  // canvas their order is left as it is.
  if (const engine::Canvas* canvas = engine::Canvas::Around(Object())) {
    for (auto* system : effect->AttachedObject()->GetAllInChildren<engine::ParticleSystem>(true)) {
      system->sortingOrder = canvas->SortingOrder() + 1;
    }
  }
  try {
    createdCallBack(effect);
  } catch (const std::exception& problem) {
    NLogger::Error("[UIVfxAutoGenerator]{0}: {1}", path, problem.what());
    VisualEffectManager::Instance().Destroy(effect);
    _uiVfx = nullptr;
  }
}

void UIImageAutoGenerator::Describe(engine::ComponentDescription<UIImageAutoGenerator>& type) {
  type.Field("path", &UIImageAutoGenerator::path);
  type.Field("image", &UIImageAutoGenerator::image);
}

// Does nothing when no image is bound. The path field keeps its value, and the fallback sprite
// comes from the virtual DefaultSprite, so derived classes choose their own.
void UIImageAutoGenerator::SetPath(const std::string& imagePath) {
  if (image) {
    SpriteManager::Instance().LoadSprite(imagePath, image.Get(), DefaultSprite());
  }
}
