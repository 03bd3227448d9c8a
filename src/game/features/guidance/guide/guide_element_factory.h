// GuideElementFactory: from a type of GotoConfig to the element that leads there.
//
// The file of an element's class adds it:
//   const bool areKnown = GuideElementFactory::Add({{"iap", &GuideElementFactory::Make<GuideIAPElement>}});
#pragma once

#include <initializer_list>
#include <memory>
#include <string_view>
#include <utility>

#include "game/features/guidance/guide/guide_element.h"

class GuideElementFactory {
 public:
  using Maker = std::shared_ptr<GuideElement> (*)();
  using Entry = std::pair<std::string_view, Maker>;

  // Null for no row, an unknown type, and a speed-up when nothing is there to be sped up.
  static std::shared_ptr<GuideElement> Create(const GotoConfigCell* cell, int32_t gotoId);
  static std::shared_ptr<GuideElement> CreateByType(std::string_view type);

  static bool Add(std::initializer_list<Entry> entries);
  template <class Element>
  static std::shared_ptr<GuideElement> Make() {
    return std::make_shared<Element>();
  }
};
