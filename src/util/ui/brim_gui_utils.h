// BrimGUIUtils: attaching, finding, hiding and destroying scene objects, grey looks and colour tags.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/shapes.h"
#include "engine/rect.h"
#include "engine/render/color.h"
#include "engine/scene/transform.h"
#include "util/ui/brim_utils.h"

namespace engine {
class Button;
class SpriteRenderer;
}  // namespace engine

namespace Brimwork::BrimGUIUtils {

// New objects below a parent; null when there is no template or no parent.
/// Stretched over the parent.
engine::SceneObject* AddChild(engine::SceneObject* parent, const engine::SceneObject* prefab);
engine::SceneObject* AddChildProcess(engine::SceneObject* parent, engine::SceneObject* child);
/// Active, with the parent's layer, not turned and not scaled.
engine::SceneObject* AttachChild(engine::SceneObject* parent, const engine::SceneObject* prefab);
template <class T>
T* AttachChild(engine::SceneObject* parent, const engine::SceneObject* prefab) {
  engine::SceneObject* child = AttachChild(parent, prefab);
  return child ? child->Get<T>() : nullptr;
}
engine::SceneObject* AttachChildPostProcess(engine::SceneObject* parent, engine::SceneObject* child);

inline void SetLayer(engine::SceneObject& gameObject, int layer) {
  gameObject.SetLayer(layer, true);
}
inline void ApplyLayerMask(engine::SceneObject& obj, int mask, bool recurse) {
  obj.SetLayer(mask, recurse);
}

/// "<color=#FF0000FF>text</color>"
std::string GetColoredText(std::string_view color, std::string_view text);
std::string GetColoredText(engine::Color color, std::string_view text);
std::string GetColoredText(engine::Color32 color, std::string_view text);
/// "#" and two hexadecimal digits for each of red, green, blue and alpha.
std::string GetRGBAFromColor(engine::Color color);
std::string GetTintString(engine::Color32 color);
engine::Color GetColorFromHex(uint32_t hex);
uint32_t GetARGBFromColor32(engine::Color32 color);
uint32_t GetRGBFromColor32(engine::Color32 color);

void SetGray(engine::SceneObject& gameobj);
void ResetGray(engine::SceneObject& gameobj);
/// A button that is switched off is grey.
void ButtonEnable(engine::Button& button, bool enable);

/// Which children count, such as `&Carries<engine::Text>`; without one all do.
using ChildFilter = bool (*)(const engine::SceneObject& child);
template <class T>
bool Carries(const engine::SceneObject& child) {
  return child.Get<T>() != nullptr;
}

// Children that are kept for reuse are the inactive ones.
engine::Transform* GetFirstInvisiableChild(engine::Transform& parent, ChildFilter type = nullptr);
/// Taken or copied, it has the template's name and is the last child; the caller activates it.
engine::Transform& GetFirstInvisiableChildOrCreated(engine::Transform& parent,
                                                    const engine::SceneObject& prefab,
                                                    ChildFilter type = nullptr);
void HideAllChild(engine::Transform& parent, ChildFilter type = nullptr);
template <class T>
void HideAllChild(engine::Transform& parent) {
  HideAllChild(parent, &Carries<T>);
}
void DestroyAllChild(engine::Transform& parent);
void AddChildText(engine::Transform& parent, std::string_view content);

/// The object itself or the first one below it with that name; null when there is none.
engine::SceneObject* FindChild(engine::SceneObject* go, std::string_view name);
/// All active objects below with that name that their masks don't cut off.
void FindTransformByName(engine::Transform& tm, std::string_view name,
                         std::vector<Ref<engine::SceneObject>>& findList);

/// From the lower left to the upper right corner in the scene.
engine::Bounds CalculateRectTransformBounds(const engine::RectTransform& rectTransform);
void EncloseSpriteToRect(engine::SpriteRenderer& renderer, const engine::Rect& textRect);

/// Lets all particles below an object show only inside a mask.
void SetChildParticleVisibleInMask(engine::Transform& parent);
/// Whether a camera sees anything of the object or of what is active below it.
bool IsVisable(const engine::SceneObject& gameObject);

}  // namespace Brimwork::BrimGUIUtils

using namespace Brimwork;
