// The outline of a phone over the screen.
#include "util/devtools/scenes/phone_mask.h"

#include "engine/scene/component_type.h"

// Pushes the component's fields onto the parts of an overlay each time OnFrame runs: first the
// rotation, then what is shown, then the width of the margins. Nothing is remembered between two
// runs, so a changed field takes effect at the next OnFrame. A part that was not assigned is
// skipped, so an incomplete overlay works too.
REGISTER_COMPONENT(PhoneMask);

void PhoneMask::Describe(engine::ComponentDescription<PhoneMask>& type) {
  type.Field("device", &PhoneMask::device);
  type.Field("orientation", &PhoneMask::orientation);
  type.Field("marginSize", &PhoneMask::marginSize);
  type.Field("showMask", &PhoneMask::showMask);
  type.Field("showZones", &PhoneMask::showZones);
  type.Field("showHomeBar", &PhoneMask::showHomeBar);
  type.Field("showReferenceZone", &PhoneMask::showReferenceZone);
  type.Field("showMargins", &PhoneMask::showMargins);
  type.Field("homeBar", &PhoneMask::homeBar);
  type.Field("mask", &PhoneMask::mask);
  type.Field("referenceZoneBackground", &PhoneMask::referenceZoneBackground);
  type.Field("leftMargin", &PhoneMask::leftMargin);
  type.Field("rightMargin", &PhoneMask::rightMargin);
  type.Field("statusBarZone", &PhoneMask::statusBarZone);
  type.Field("homeBarZone", &PhoneMask::homeBarZone);
  type.Field("safeZone", &PhoneMask::safeZone);
  type.Field("margins", &PhoneMask::margins);
  type.Field("maskZone", &PhoneMask::maskZone);
  type.Field("referenceZone", &PhoneMask::referenceZone);
}

void PhoneMask::OnFrame() {
  // Stays 0 for Portrait, Unknown and AutoRotation, so going back to one of them also undoes an
  // earlier turn.
  float turn = 0;
  switch (orientation) {
    case ScreenOrientation::PortraitUpsideDown:
      turn = 180;
      break;
    case ScreenOrientation::LandscapeLeft:
      turn = -90;
      break;
    case ScreenOrientation::LandscapeRight:
      turn = 90;
      break;
    default:
      break;
  }
  for (const auto& part : {mask, referenceZoneBackground}) {
    if (part) {
      part->SetLocalEulerAngles({0, 0, turn});
    }
  }
  // Generic, so that it takes any handle that can be tested and switched; a null one is passed
  // over.
  const auto show = [](const auto& part, bool isShown) {
    if (part) {
      part->SetActive(isShown);
    }
  };
  show(maskZone, showMask);
  show(statusBarZone, showZones);
  show(safeZone, showZones);
  show(homeBarZone, showZones);
  show(margins, showMargins);
  show(referenceZone, showReferenceZone);
  if (homeBar) {
    // homeBar is held as a transform, so it is switched through its object and cannot go through
    // show.
    homeBar->Object().SetActive(showHomeBar);
  }
  for (const auto& margin : {leftMargin, rightMargin}) {
    if (margin) {
      margin->SetSizeDelta({marginSize, 0});
    }
  }
}
