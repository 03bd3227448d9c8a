// Copies a part that only the template has.
#include "framework/ui/kit/part_list.h"

#include "engine/time.h"
#include "engine/ui/text.h"
#include "framework/ui/kit/part_source.h"
#include "framework/ui/scrolling_table.h"

namespace Brimwork {

REGISTER_COMPONENT(PartSource);
REGISTER_COMPONENT(PartList);
REGISTER_COMPONENT(EmptyHint);

void PartSource::Connect(engine::SceneObject& windowTemplate) {
  for (PartList* list : windowTemplate.GetAllInChildren<PartList>(true)) {
    engine::SceneObject& part = list->Place().Child(0).Object();
    part.SetTag("TemplateOnly");
    list->Object().GetOrAdd<PartSource>().part = &part;
  }
}

void PartList::Clear() {
  for (; _count > 0; --_count) {
    AttributeHelper& copy = *_copies[_count - 1];
    copy.Release();
    copy.Object().SetActive(false);
  }
}

AttributeHelper& PartList::Next() {
  if (_count == _copies.size()) {
    engine::SceneObject& copy = engine::Instantiate(*Object().GetOrAdd<PartSource>().part, &Place());
    copy.SetTag({});
    copy.SetLayer(Object().Layer(), true);  // a window below a full screen isn't drawn, nor is what joins it
    _copies.emplace_back(copy.Get<AttributeHelper>());
  }
  AttributeHelper& copy = *_copies[_count++];
  copy.Object().SetActive(true);
  copy.Bind();  // the list may lie on a page that has never been shown
  return copy;
}

/// Where the list is high enough for the picture, too. Without it the text stands in the middle.
static void PlaceAbove(engine::RectTransform& text, engine::RectTransform& picture) {
  const float size = picture.Size().y;
  const float height = std::max(size, (text.Get<engine::Text>()->PreferredHeight() + size) / 2 + 8);
  picture.SetAnchoredPosition({0, height});
  const bool hasRoom = text.Size().y > 2 * height + 0.9f * size;
  picture.Object().SetActive(hasRoom);
  text.SetAnchoredPosition({text.AnchoredPosition().x, hasRoom ? -size / 2 : 0});
}

/// Since when a list has been shown with nothing in it.
class EmptyTime : public engine::Component {
 public:
  void OnEnable() override { begin = engine::Time::Now(); }
  float begin = 0;
};

/// What the server is asked for gets a moment to arrive.
void EmptyHint::OnLateFrame() {
  constexpr float Patience = 0.5f;
  const auto isEmptyNow = [this](const auto& list, size_t count) {
    return count == 0 && (list.IsFilled() || !_isAwaited);
  };
  const auto* table = Get<ScrollingTable>();
  const auto* parts = Get<PartList>();
  const bool isEmpty =
      table ? isEmptyNow(*table, static_cast<size_t>(table->numChild())) : isEmptyNow(*parts, parts->Count());
  float& emptySince = Object().GetOrAdd<EmptyTime>().begin;
  emptySince = isEmpty ? emptySince : engine::Time::Now();
  const bool isShown = engine::Time::Now() - emptySince >= Patience;
  _hint->Object().SetActive(isShown);
  if (!isShown) {
    return;
  }
  for (const auto& picture : _hint->Children()) {
    PlaceAbove(*_hint, *picture->Get<engine::RectTransform>());
  }
}

void EmptyHint::Describe(engine::ComponentDescription<EmptyHint>& type) {
  type.Field("hint", &EmptyHint::_hint);
  type.Field("isAwaited", &EmptyHint::_isAwaited);
}

}  // namespace Brimwork
