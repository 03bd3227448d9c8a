// Copies the hidden part that is the list's first child.
#include "framework/ui/kit/part_list.h"

#include "framework/ui/scrolling_table.h"

namespace Brimwork {

constexpr float LeastHeightForPicture = 230;

REGISTER_COMPONENT(PartList);
REGISTER_COMPONENT(EmptyHint);

void PartList::Clear() {
  for (; _count > 0; --_count) {
    AttributeHelper& copy = *_copies[_count - 1];
    copy.Release();
    copy.Object().SetActive(false);
  }
}

AttributeHelper& PartList::Next() {
  if (_count == _copies.size()) {
    const engine::SceneObject& source = *Place().Children().front();
    engine::SceneObject& copy = engine::Instantiate(source, &Place());
    copy.SetName(source.Name());
    _copies.emplace_back(copy.Get<AttributeHelper>());
  }
  AttributeHelper& copy = *_copies[_count++];
  copy.Object().SetActive(true);
  copy.Bind();  // the list may lie on a page that has never been shown
  return copy;
}

void EmptyHint::OnLateFrame() {
  const auto* table = Get<ScrollingTable>();
  const bool isEmpty = table ? table->numChild() == 0 : Get<PartList>()->Count() == 0;
  _hint->Object().SetActive(isEmpty);
  for (const auto& picture : _hint->Children()) {  // above the text, where a list is high enough
    picture->SetActive(_hint->Size().y > LeastHeightForPicture);
  }
}

void EmptyHint::Describe(engine::ComponentDescription<EmptyHint>& type) {
  type.Field("hint", &EmptyHint::_hint);
}

}  // namespace Brimwork
