// Switches the parts of a bubble.
#include "game/features/city/overlays/city_bubble_component.h"

#include "engine/animation/animation.h"
#include "engine/scene/component_type.h"
#include "util/mesh/u2d_sprite_mesh.h"
#include "util/mesh/u2d_text_mesh.h"
#include "util/scene/rotate_this.h"
#include "util/sprites/sprite_manager.h"

// Gives bubble views simple switches for the icon, timer, busy sign and animation of a bubble
// object. Bind looks the parts up by name and stores them, and the other methods use those
// pointers unchecked, so it has to run before any of them.
REGISTER_COMPONENT(CityBubbleComponent);

void CityBubbleComponent::Bind() {
  BaseComponent::Bind();
  _bubbleBaseIcon = GetWithUniqueName<U2DSpriteMesh>("p_bubbleIcon");
  _bubbleIcon = GetWithUniqueName<U2DSpriteMesh>("p_icon");
  _timerRoot = GetWithUniqueName<U2DSpriteMesh>("p_timer_root");
  _timerText = GetWithUniqueName<U2DTextMesh>("p_timer_text");
  _rotate = GetWithUniqueName<RotateThis>("p_busy");
}

void CityBubbleComponent::SetIcon(const std::string& icon) {
  SpriteManager::Instance().LoadSprite(icon, _bubbleIcon, "sp_icon_missing");
}

engine::Transform* CityBubbleComponent::GetIconTransfrom() const {
  return &_bubbleIcon->Place();
}
void CityBubbleComponent::SetScale(engine::Vector3 scale) {
  _bubbleBaseIcon->Place().SetLocalScale(scale);
}
void CityBubbleComponent::SetIconScale(engine::Vector3 scale) {
  _bubbleIcon->Place().SetLocalScale(scale);
}

void CityBubbleComponent::ShowIcon() {
  // Toggles the object of p_bubbleIcon, not that of p_icon, whose sprite SetIcon changes.
  _bubbleBaseIcon->Object().SetActive(true);
}
void CityBubbleComponent::HideIcon() {
  _bubbleBaseIcon->Object().SetActive(false);
}

void CityBubbleComponent::ShowTimer() {
  _timerRoot->Object().SetActive(true);
}
void CityBubbleComponent::HideTimer() {
  _timerRoot->Object().SetActive(false);
}

void CityBubbleComponent::SetTimerText(const std::string& timeLeft) {
  // Setting a text also shows the timer, so callers needn't call ShowTimer first.
  ShowTimer();
  _timerText->SetText(timeLeft);
}

void CityBubbleComponent::SetTimerColor(engine::Color color) {
  _timerText->SetColor(color);
}

void CityBubbleComponent::ShowLocker() {
  // Activated before the rotation starts; HideLocker goes the other way round and stops it before
  // switching the object off.
  _rotate->Object().SetActive(true);
  _rotate->PlayRotate();
}

void CityBubbleComponent::HideLocker() {
  _rotate->StopRotate();
  _rotate->Object().SetActive(false);
}

void CityBubbleComponent::EnableAnimation(bool isOn) {
  if (auto* animation = _bubbleBaseIcon->Get<engine::Animation>()) {
    if (!isOn) {
      // Rewound before it is disabled, so the bubble doesn't freeze in the middle of a movement. A
      // bubble without an animation is left alone.
      animation->Rewind();
    }
    animation->SetEnabled(isOn);
  }
}
