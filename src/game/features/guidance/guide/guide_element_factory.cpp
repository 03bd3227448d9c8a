// The types that are known.
#include "game/features/guidance/guide/guide_element_factory.h"

#include <map>

#include "data/config/dialog.h"

namespace {
std::map<std::string_view, GuideElementFactory::Maker>& Makers() {
  // Made on first use, so that Add works while the globals of other files are being set up, in
  // whatever order. The keys are views, and their text must outlive the map.
  static std::map<std::string_view, GuideElementFactory::Maker> makers;
  return makers;
}
}  // namespace

bool GuideElementFactory::Add(std::initializer_list<Entry> entries) {
  // A type that is already there keeps its first maker.
  Makers().insert(entries.begin(), entries.end());
  return true;
}

std::shared_ptr<GuideElement> GuideElementFactory::Create(const GotoConfigCell* cell, int32_t gotoId) {
  auto element = cell == nullptr ? nullptr : CreateByType(cell->Type);
  if (element) {
    element->i_goto = gotoId;
  }
  return element;
}

std::shared_ptr<GuideElement> GuideElementFactory::CreateByType(std::string_view type) {
  const auto found = Makers().find(type);
  return found == Makers().end() ? nullptr : found->second();
}
