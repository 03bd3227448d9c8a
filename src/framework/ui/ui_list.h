// UIList: one object for each item of a short list, all made at once. Items may expand. New windows use
// PartList.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "framework/ui/base_component.h"

namespace Brimwork {

/// A window that owns a list; its items ask it.
struct IUIListOwner {
  virtual ~IUIListOwner() = default;
  virtual DataObject GetListParam() = 0;
  virtual void RefreshList() = 0;
  virtual void Close() = 0;
};

/// Root of the interfaces through which the items of one list speak to their window.
struct IUIListItemDelegate {
  virtual ~IUIListItemDelegate() = default;
};

class UIListItem : public BaseComponent {
 public:
  /// None hides the item.
  void FeedData(const DataObject& data) override;
  void Release() override;
  virtual void OnDataBound() = 0;

  void SetOwner(IUIListOwner* owner) { _owner = owner; }
  void SetDelegate(IUIListItemDelegate* itemDelegate) { _delegate = itemDelegate; }
  void Show() { Object().SetActive(true); }
  void Hide() { Object().SetActive(false); }

 protected:
  DataObject _data;
  IUIListOwner* _owner = nullptr;
  IUIListItemDelegate* _delegate = nullptr;
};

class UIListExpandableItem : public UIListItem {
 public:
  // Set by the item's template.
  Ref<engine::SceneObject> _expandView;
  Ref<engine::SceneObject> _expandCusor;
  Ref<engine::SceneObject> _normalCusor;

  void SwitchExpandState();
  void UpdateExpandUI();
  static void Describe(engine::ComponentDescription<UIListExpandableItem>& type);

 protected:
  bool _isExpand = false;
};

class UIList : public AttributeHelper {
 public:
  using Self = UIList;

  /// What the items are copied from.
  Ref<engine::SceneObject> _itemPrefab;

  template <class T>
  void SetData(const std::vector<T>& list) {
    Show({list.begin(), list.end()});
  }
  // For the items made from now on.
  void SetOwner(IUIListOwner* owner) { _owner = owner; }
  void SetItemDDelegate(IUIListItemDelegate* itemDelegate) { _delegate = itemDelegate; }
  /// Begins a new list of items after a Release.
  void InitItems();
  void CheckItems(size_t count);
  UIListItem* CreateItem();
  std::span<const Ref<UIListItem>> Items() const;

  void Bind() override;
  void OnEnable() override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);
  static void Describe(engine::ComponentDescription<Self>& type);

 private:
  void Show(std::vector<DataObject> list);

  Ref<engine::RectTransform> _contentRoot;
  IUIListOwner* _owner = nullptr;
  IUIListItemDelegate* _delegate = nullptr;
  std::optional<std::vector<Ref<UIListItem>>> _items{std::in_place};  // none after a Release
};

}  // namespace Brimwork
