// PhoneMask: lays a phone's notch, safe zone and margins over the screen, to check layouts without the phone.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/transform.h"

class PhoneMask : public engine::Component {
 public:
  enum class Device { IPHONE_X = 0 };
  enum class ScreenOrientation {
    Unknown,
    Portrait,
    PortraitUpsideDown,
    LandscapeLeft,
    LandscapeRight,
    AutoRotation
  };

  Device device = Device::IPHONE_X;
  ScreenOrientation orientation = ScreenOrientation::LandscapeLeft;
  float marginSize = 0;
  bool showMask = true;
  bool showZones = false;
  bool showHomeBar = false;
  bool showReferenceZone = false;
  bool showMargins = false;

  // The parts of the overlay.
  Ref<engine::RectTransform> homeBar, mask, referenceZoneBackground, leftMargin, rightMargin;
  Ref<engine::SceneObject> statusBarZone, homeBarZone, safeZone, margins, maskZone, referenceZone;

  void OnFrame() override;
  static void Describe(engine::ComponentDescription<PhoneMask>& type);
};
