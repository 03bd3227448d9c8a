// Items of short lists.
#include "framework/ui/ui_list.h"

#include "engine/scene/component_type.h"
#include "framework/ui/window_description.h"

namespace Brimwork {

// Shows a short list by copying a prefab once per entry. Show makes the missing items and feeds
// them; surplus ones are hidden and used again for a longer list. Release destroys the items and
// leaves `_items` without a value, which blocks CreateItem until InitItems gives it a new list.
REGISTER_PART(UIList);

void UIListItem::FeedData(const DataObject& data) {
  // Stored before OnDataBound, which takes no argument and finds the entry in `_data`.
  _data = data;
  if (!data) {
    Hide();
    return;
  }
  Show();
  // Items are fed repeatedly but bound once.
  if (!initialized) {
    Bind();
  }
  OnDataBound();
}

void UIListItem::Release() {
  BaseComponent::Release();
  // The whole scene object goes with the item, so references to it must be checked afterwards.
  engine::Destroy(Ref<engine::SceneObject>(&Object()));
}

void UIListExpandableItem::Describe(engine::ComponentDescription<UIListExpandableItem>& type) {
  type.Field("expandView", &UIListExpandableItem::_expandView);
  type.Field("expandCusor", &UIListExpandableItem::_expandCusor);
  type.Field("normalCusor", &UIListExpandableItem::_normalCusor);
}

void UIListExpandableItem::SwitchExpandState() {
  _isExpand = !_isExpand;
  UpdateExpandUI();
}

void UIListExpandableItem::UpdateExpandUI() {
  const auto show = [](const Ref<engine::SceneObject>& object, bool isShown) {
    if (object) {
      object->SetActive(isShown);
    }
  };
  show(_expandView, _isExpand);
  show(_expandCusor, _isExpand);
  show(_normalCusor, !_isExpand);
}

void UIList::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(_contentRoot), "p_item_content");
}

void UIList::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("itemPrefab", &Self::_itemPrefab);
}

void UIList::Bind() {
  if (initialized) {
    return;
  }
  AttributeHelper::Bind();
  // A prefab that lies in the scene would otherwise appear as an extra entry; FeedData shows the
  // copies.
  if (_itemPrefab && !_itemPrefab->IsTemplate()) {
    _itemPrefab->SetActive(false);
  }
}

void UIList::OnEnable() {
  for (const Ref<UIListItem>& item : Items()) {
    if (item && _contentRoot) {
      item->Place().SetParent(_contentRoot.Get());
      item->Place().SetLocalScale(engine::Vector3(1));
    }
  }
}

void UIList::Release() {
  for (const Ref<UIListItem>& item : Items()) {
    if (item) {
      item->Release();
    }
  }
  _items.reset();
  AttributeHelper::Release();
}

std::span<const Ref<UIListItem>> UIList::Items() const {
  // Lets callers loop after a Release without a check of their own.
  return _items ? *_items : std::span<const Ref<UIListItem>>();
}

void UIList::InitItems() {
  if (!_items) {
    _items.emplace();
  }
}

void UIList::Show(std::vector<DataObject> list) {
  InitItems();
  CheckItems(list.size());
  for (size_t i = 0; i < Items().size(); ++i) {  // an item may release the list while it is fed
    if (const Ref<UIListItem> item = Items()[i]) {
      // With five items and three entries, items 0 to 2 are fed and 3 and 4 hidden.
      i < list.size() ? item->FeedData(list[i]) : item->Hide();
    }
  }
}

void UIList::CheckItems(size_t count) {
  // A failed CreateItem must end the loop, since the size would never grow.
  while (_items && _items->size() < count && CreateItem() != nullptr) {
  }
}

UIListItem* UIList::CreateItem() {
  if (!_itemPrefab || !_contentRoot || !_items) {
    return nullptr;
  }
  engine::SceneObject& object = engine::Instantiate(*_itemPrefab, _contentRoot.Get());
  object.SetLayer(Object().Layer(), true);
  object.Place().SetLocalScale(engine::Vector3(1));
  auto* item = object.Get<UIListItem>();
  if (item == nullptr) {
    // A prefab without a UIListItem leaves no stray copy behind.
    engine::Destroy(Ref<engine::SceneObject>(&object));
    return nullptr;
  }
  // Set before the item is fed, so OnDataBound can already use both.
  item->SetOwner(_owner);
  item->SetDelegate(_delegate);
  _items->emplace_back(item);
  return item;
}

}  // namespace Brimwork
