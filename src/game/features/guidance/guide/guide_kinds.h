// GuideKind: what each type of GotoConfig leads to.
#pragma once

#include <string_view>

#include "game/features/guidance/guide/guide_element.h"

struct GuideKind {
  const char* type;
  void (*build)(GuideElement&);  // adds the steps, once the scene is there
  GuideElement::Scene scene = GuideElement::Scene::City;
  bool closesWindows = true;

  /// Null for an unknown type.
  static const GuideKind* Find(std::string_view type);
};
