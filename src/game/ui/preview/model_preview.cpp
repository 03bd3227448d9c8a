// Loading the model of a preview, and its parts.
#include "game/ui/preview/model_preview.h"

#include <bit>

#include "engine/camera/camera.h"
#include "engine/log.h"
#include "engine/scene/layers.h"
#include "framework/core/coroutine_manager.h"
#include "util/scene/delayed_actions.h"
#include "util/skeleton/share_skeleton.h"

// Loads a model by its path below a preview, places it, and destroys it when another is asked for.
// SetModel clears, waits past the first frame and then calls Create, which models and parts share:
// it sets the parent and the layer, then runs the caller's set-up. CustomizationPreview lets its
// part paths wait until OnFrame finds the model there, as the parts bind to its skeleton. SetModel
// also clears those paths through the virtual Clear, so parts have to be added after it.
REGISTER_COMPONENT(ModelPreview);
REGISTER_COMPONENT(CustomizationPreview);
REGISTER_COMPONENT(SkeletonPreview);

namespace {

/// A window that opens between two frames has its first one still before it.
engine::Routine AfterFirstFrame(Delegate<void()> load) {
  co_await engine::EndOfFrame();
  co_await engine::NextFrame();
  load();
}

/// What is destroyed lasts until the frame ends, and its successor may be there before.
void HideAndDestroy(const Ref<engine::SceneObject>& object) {
  if (object) {
    object->SetActive(false);
    GameObjectCreateHelper::DestoryGameObject(object.Get());
  }
}

}  // namespace

void ModelPreview::Describe(engine::ComponentDescription<ModelPreview>& type) {
  type.Field("m_StartOffset", &ModelPreview::m_StartOffset);
  type.Field("m_Layer", &ModelPreview::m_Layer);
}

/// A window opens without its model, which follows in its second frame: the first one is long enough. A
/// hidden preview gets its model, too, so that it stands there when it is shown.
void ModelPreview::SetModel(const std::string& modelPath, engine::Vector3 localPos,
                            engine::Vector3 localScale, Callback callback) {
  Clear();
  _modelPath = modelPath;
  ApplyLayer();
  // The preview may be destroyed during the wait, so the Ref is tested before it is used. Clear
  // stops the routine by the id kept here.
  _load = CoroutineManager::Start(AfterFirstFrame([=, self = Ref(this)] {
    if (self) {
      self->Create(modelPath, [=](engine::SceneObject& model) {
        self->_3DModel = &model;
        model.Place().SetLocalPosition(localPos);
        model.Place().SetLocalRotation(engine::Euler({0, self->m_StartOffset, 0}));
        model.Place().SetLocalScale(localScale);
        if (callback) {
          callback(&model);
        }
      });
    }
  }));
}

void ModelPreview::ApplyLayer() {
  // A layer name that isn't known leaves the object on the layer it has.
  Object().SetLayer(engine::LayerByName(m_Layer).value_or(Object().Layer()), true);
  const engine::Transform* eye = Place().Find("HeroCameraShadow");
  const engine::Camera* camera = eye ? eye->Get<engine::Camera>() : nullptr;
  const engine::Transform* map = Place().Find("ShadowMap");
  // The lowest bit set in the camera's mask gives the layer: a mask of 0b100000 gives 5. An empty
  // mask would give the number of its bits, which is no layer in it.
  if (camera != nullptr && camera->layers != 0 && map != nullptr) {
    map->Object().SetLayer(std::countr_zero(camera->layers));
  }
}

void ModelPreview::Create(const std::string& path, std::function<void(engine::SceneObject&)> setUp) {
  _helper.CreateGameObject(path, [self = Ref(this), setUp = std::move(setUp)](engine::SceneObject* created) {
    // The object stays only if it was created, the preview still exists and the set-up didn't
    // throw. A creation that failed ends here, too, as HideAndDestroy ignores null.
    const bool isSetUp = created && self && engine::Guarded("preview", [&] {
                           created->Place().SetParent(&self->Place(), false);
                           created->SetLayer(self->Object().Layer(), true);
                           setUp(*created);
                         });
    if (!isSetUp) {
      HideAndDestroy(created);
    }
  });
}

void ModelPreview::Rotate(float angle) {
  if (engine::Transform* root = GetRoot()) {
    // The new turn stands on the left, so it goes about the parent's vertical axis, however the
    // model is tilted. Normalizing keeps rounding errors from adding up over many small turns.
    root->SetLocalRotation(glm::normalize(engine::Euler({0, angle, 0}) * root->LocalRotation()));
  }
}

void ModelPreview::FixScale() {
  // With its own scale at 1, the preview's scale in the scene is that of its parents alone.
  // Parents at 0.5 give 2, and 2 * 0.5 is 1. An axis at 0 or below keeps 1, which avoids a
  // division by zero.
  Place().SetLocalScale(engine::Vector3(1));
  const engine::Vector3 outer = Place().LossyScale();
  const auto undo = [](float scale) { return scale > 0 ? 1 / scale : 1; };
  Place().SetLocalScale({undo(outer.x), undo(outer.y), undo(outer.z)});
}

void ModelPreview::Clear() {
  // Both the waiting routine and the creations under way have to end, or an old model could still
  // arrive after the clearing.
  Utils::StopCoroutine(std::exchange(_load, 0));
  _helper.CancelAllCreate();
  _modelPath.clear();
  HideAndDestroy(std::exchange(_3DModel, nullptr));
}

void CustomizationPreview::OnFrame() {
  CreateWaitingParts(_first);
}

void CustomizationPreview::Clear() {
  ModelPreview::Clear();
  ClearParts(_first);
}

void CustomizationPreview::ClearParts(PartSet& set) {
  std::ranges::for_each(std::exchange(set.parts, {}), HideAndDestroy);
  set.paths.clear();
  set.customizations.clear();
  // ClearParts cancels no loading itself. A part asked for at 3 finds 4 here when it arrives, and
  // is destroyed instead of attached.
  ++set.clearings;
}

void CustomizationPreview::CreateWaitingParts(PartSet& set) {
  if (!Has3DModel()) {
    return;
  }
  const int clearings = set.clearings;
  // The paths are taken out before the loop, so the next frame doesn't ask for the same parts
  // again.
  for (const std::string& path : std::exchange(set.paths, {})) {
    Create(path, [this, &set, clearings](engine::SceneObject& part) {
      if (set.clearings == clearings) {
        AttachPart(part, set);
      } else {
        HideAndDestroy(&part);
      }
    });
  }
}

void CustomizationPreview::AttachPart(engine::SceneObject& part, PartSet& set) {
  part.Place().SetLocalPosition(engine::Vector3(0));
  part.Place().SetLocalRotation(engine::noRotation);
  part.Place().SetLocalScale(engine::Vector3(1));
  set.parts.emplace_back(&part);
  if (auto* customization = part.Get<CharacterCustomization>()) {
    customization->BindSkeleton(GetRoot());
    set.customizations.emplace_back(customization);
  }
  if (OnCustomizationCreated) {
    OnCustomizationCreated(&part);
  }
}

void SkeletonPreview::Describe(engine::ComponentDescription<SkeletonPreview>& type) {
  type.Base<ModelPreview>();
  type.Field("fixScale", &SkeletonPreview::fixScale);
}

void SkeletonPreview::OnFrame() {
  // The flag is taken back as it is read, so the scale is fixed once for each time it is set.
  if (std::exchange(fixScale, false)) {
    FixScale();
  }
}
