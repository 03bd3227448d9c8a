// CityBubbleComponent: the parts of a bubble's template - its base with the icon, a countdown and a spinner.
#pragma once

#include <string>

#include "engine/render/color.h"
#include "framework/ui/base_component.h"

class RotateThis;
class U2DSpriteMesh;
class U2DTextMesh;

class CityBubbleComponent : public BaseComponent {
 public:
  void Bind() override;

  void SetIcon(const std::string& icon);
  engine::Transform* GetIconTransfrom() const;
  void SetScale(engine::Vector3 scale);
  void SetIconScale(engine::Vector3 scale);

  // Of the whole bubble but its time.
  void ShowIcon();
  void HideIcon();
  void ShowTimer();
  void HideTimer();
  /// Shows the timer too.
  void SetTimerText(const std::string& timeLeft);
  void SetTimerColor(engine::Color color);

  // The spinner says that a request is on its way.
  void ShowLocker();
  void HideLocker();

  void EnableAnimation(bool isOn);

 private:
  Ref<U2DSpriteMesh> _bubbleBaseIcon;  // holds the icon
  Ref<U2DSpriteMesh> _bubbleIcon;
  Ref<U2DSpriteMesh> _timerRoot;  // holds the text
  Ref<U2DTextMesh> _timerText;
  Ref<RotateThis> _rotate;
};
