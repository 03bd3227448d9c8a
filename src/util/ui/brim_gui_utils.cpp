// Everyday work on scene objects and widgets.
#include "util/ui/brim_gui_utils.h"

#include <algorithm>
#include <cstdio>

#include "engine/effects/particle_system.h"
#include "engine/render/sprite.h"
#include "engine/render/sprite_renderer.h"
#include "engine/ui/widgets.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/assets/material_saver.h"
#include "util/scene/object_helpers.h"

namespace Brimwork::BrimGUIUtils {

using engine::Color;
using engine::Color32;
using engine::RectTransform;
using engine::SceneObject;
using engine::Transform;
using engine::Vector2;
using engine::Vector3;

namespace {

// Stateless helpers that attach, reuse, search, grey out and measure scene objects. Both ways of
// attaching go through PutBelow, which sets the parent, clears rotation and scale, and hands the
// parent's layer down. Inactive children serve as a pool: HideAllChild fills it, and
// GetFirstInvisiableChild finds the next spare one for the functions that reuse or copy children.
// The grey look either fades a bare sign or swaps materials through a MaterialSaver, so SetGray
// and ResetGray have to choose by the same test.
void PutBelow(SceneObject& parent, SceneObject& child) {
  child.Place().SetParent(&parent.Place());
  child.Place().SetLocalRotation(engine::noRotation);
  child.Place().SetLocalScale(Vector3(1));
  SetLayer(child, parent.Layer());
}

/// The picture of a button that is a sign without a surface. Grey, it would only be darker.
engine::Image* BareSignOf(SceneObject& button) {
  auto* image = button.Get<engine::Image>();
  const bool isSign = image && image->GetSprite() && image->GetSprite()->Name().starts_with("sp_sign_");
  return isSign ? image : nullptr;
}

}  // namespace

SceneObject* AddChild(SceneObject* parent, const SceneObject* prefab) {
  return prefab ? AddChildProcess(parent, &engine::Instantiate(*prefab)) : nullptr;
}

// Without a parent the child comes back as it was, neither moved nor stretched.
SceneObject* AddChildProcess(SceneObject* parent, SceneObject* child) {
  if (parent && child) {
    PutBelow(*parent, *child);
    if (RectTransform* rect = engine::RectOf(*child)) {
      rect->Stretch();
    }
  }
  return child;
}

SceneObject* AttachChild(SceneObject* parent, const SceneObject* prefab) {
  return prefab ? AttachChildPostProcess(parent, &GameObjectCreateHelper::Instantiate(*prefab)) : nullptr;
}

// Unlike AddChildProcess, this activates the child and leaves the size of its rectangle alone.
SceneObject* AttachChildPostProcess(SceneObject* parent, SceneObject* child) {
  if (parent && child) {
    child->SetActive(true);
    PutBelow(*parent, *child);
  }
  return child;
}

std::string GetColoredText(std::string_view color, std::string_view text) {
  return "<color=" + std::string(color) + ">" + std::string(text) + "</color>";
}

std::string GetColoredText(Color color, std::string_view text) {
  return GetColoredText(GetRGBAFromColor(color), text);
}

std::string GetColoredText(Color32 color, std::string_view text) {
  return GetColoredText(GetTintString(color), text);
}

std::string GetRGBAFromColor(Color color) {
  const Color32 bytes = color;
  // Room for "#", eight digits and the closing zero: opaque red gives "#FF0000FF".
  char text[10];
  std::snprintf(text, sizeof(text), "#%02X%02X%02X%02X", bytes.r, bytes.g, bytes.b, bytes.a);
  return text;
}

std::string GetTintString(Color32 color) {
  char text[9];
  std::snprintf(text, sizeof(text), "%02X", GetRGBFromColor32(color));
  return text;
}

// Expects 0xRRGGBB: 0xFF8000 gives red 1, green 128/255 and blue 0. Red is not masked, so bits
// above the lower 24 would push it past 1.
Color GetColorFromHex(uint32_t hex) {
  return Color(static_cast<float>(hex >> 16) / 255, static_cast<float>(hex >> 8 & 0xFF) / 255,
               static_cast<float>(hex & 0xFF) / 255);
}

uint32_t GetARGBFromColor32(Color32 color) {
  // Widened before the shift, because an alpha of 128 or more would reach the sign bit of an int.
  // Half-transparent red, alpha 128, gives 0x80FF0000.
  return uint32_t{color.a} << 24 | GetRGBFromColor32(color);
}

uint32_t GetRGBFromColor32(Color32 color) {
  return uint32_t{color.r} << 16 | uint32_t{color.g} << 8 | color.b;
}

void SetGray(SceneObject& gameobj) {
  if (engine::Image* sign = BareSignOf(gameobj)) {
    sign->SetAlpha(0.35f);
    return;
  }
  auto* saver = gameobj.Get<MaterialSaver>();
  if (!saver) {
    saver = &gameobj.Add<MaterialSaver>();
    // Init runs only for a saver added here; one that the object already carries is used as it is.
    saver->Init();
  }
  saver->ReplaceMaterial("UI_Gray", "UI_GrayEtc1");
}

// Does not stop after the sign as SetGray does: the button's sprite may have changed since it was
// greyed, and a saver from that time must still give its materials back.
void ResetGray(SceneObject& gameobj) {
  if (engine::Image* sign = BareSignOf(gameobj)) {
    sign->SetAlpha(1);
  }
  if (auto* saver = gameobj.Get<MaterialSaver>()) {
    saver->RestoreMaterials();
  }
}

void ButtonEnable(engine::Button& button, bool enable) {
  // The look changes only together with the state, so a button that is already disabled is not
  // greyed by another call with false.
  if (button.IsEnabled() != enable) {
    button.SetEnabled(enable);
    enable ? ResetGray(button.Object()) : SetGray(button.Object());
  }
}

Transform* GetFirstInvisiableChild(Transform& parent, ChildFilter type) {
  for (const auto& child : parent.Children()) {
    // The test takes in the ancestors too, so the parent must be active for it to tell spare
    // children from used ones.
    if (!child->ActiveInHierarchy() && (!type || type(*child))) {
      return &child->Place();
    }
  }
  return nullptr;
}

// The caller has to activate the child before asking again, or the same one is handed out twice.
// Renaming matters for a reused child, which may have borne another name; moving it to the end
// keeps the children in the order of the calls.
Transform& GetFirstInvisiableChildOrCreated(Transform& parent, const SceneObject& prefab, ChildFilter type) {
  Transform* child = GetFirstInvisiableChild(parent, type);
  if (!child) {
    child = &engine::Instantiate(prefab, &parent).Place();
  }
  child->Object().SetName(prefab.Name());
  child->SetAsLastSibling();
  return *child;
}

void HideAllChild(Transform& parent, ChildFilter type) {
  for (const auto& child : parent.Children()) {
    if (child->ActiveInHierarchy() && (!type || type(*child))) {
      child->SetActive(false);
    }
  }
}

void DestroyAllChild(Transform& parent) {
  // A copy, since detaching empties the parent's own list. Detaching first leaves the parent
  // without children at once, whenever the objects themselves end.
  const auto children = parent.Children();
  parent.DetachChildren();
  for (const auto& child : children) {
    engine::Destroy(Ref<SceneObject>(child.get()));
  }
}

void AddChildText(Transform& parent, std::string_view content) {
  Transform* child = GetFirstInvisiableChild(parent);
  // With no spare child the first one is copied as the template; a parent without children stays
  // empty and the text is dropped.
  if (!child && parent.ChildCount() > 0) {
    child = &engine::Instantiate(parent.Child(0).Object(), &parent).Place();
  }
  if (child) {
    child->Object().SetActive(true);
    if (auto* text = child->Get<engine::Text>()) {
      text->SetText(content);
    }
  }
}

SceneObject* FindChild(SceneObject* go, std::string_view name) {
  return Utils::FindChild(go, name);
}

// Adds to findList without clearing it, and does not test tm itself.
void FindTransformByName(Transform& tm, std::string_view name, std::vector<Ref<SceneObject>>& findList) {
  const auto isInsideMask = [](const SceneObject& object) {
    const auto* mask = object.GetInParents<engine::Mask>();
    if (!mask) {
      return true;
    }
    const engine::Rect& area = engine::RectOf(mask->Object())->GetRect();
    // The rectangle is in the mask's own space, so the position is converted first. Only this
    // point counts, not the object's size: with a mask from -50 to 50, an object at 50 is found
    // and one at 51 is not.
    const Vector3 point = mask->Place().ToLocal(object.Place().Position());
    return point.x >= area.XMin() && point.x <= area.XMax() && point.y >= area.YMin() &&
           point.y <= area.YMax();
  };
  // Two passes put matches among the direct children ahead of deeper ones; the second skips
  // inactive branches whole.
  for (const auto& child : tm.Children()) {
    if (child->ActiveInHierarchy() && child->Name() == name && isInsideMask(*child)) {
      findList.emplace_back(child.get());
    }
  }
  for (const auto& child : tm.Children()) {
    if (child->ActiveInHierarchy()) {
      FindTransformByName(child->Place(), name, findList);
    }
  }
}

engine::Bounds CalculateRectTransformBounds(const RectTransform& rectTransform) {
  const auto corners = rectTransform.WorldCorners();
  // Centre and size from opposite corners: (0,0) and (4,2) give centre (2,1) and size (4,2).
  return engine::Bounds((corners[0] + corners[2]) * 0.5f, corners[2] - corners[0]);
}

void EncloseSpriteToRect(engine::SpriteRenderer& renderer, const engine::Rect& textRect) {
  if (const auto& sprite = renderer.GetSprite()) {
    // A sprite 200 wide at 100 pixels per unit covers 2 units, so a rectangle 3 wide needs a scale
    // of 3 * 100 / 200 = 1.5. Each axis is scaled by itself, so proportions may change.
    const Vector2 size = textRect.Size() * sprite->PixelsPerUnit() / sprite->Size();
    renderer.Place().SetLocalScale({size, 1});
  }
}

void SetChildParticleVisibleInMask(Transform& parent) {
  for (auto* particles : parent.Object().GetAllInChildren<engine::ParticleSystem>(true)) {
    particles->maskMode = engine::ParticleSystem::MaskMode::VisibleInside;
  }
}

bool IsVisable(const SceneObject& gameObject) {
  // An object without renderers counts as not visible.
  return std::ranges::any_of(gameObject.GetAllInChildren<engine::SceneRenderer>(),
                             &engine::SceneRenderer::IsVisible);
}

}  // namespace Brimwork::BrimGUIUtils
