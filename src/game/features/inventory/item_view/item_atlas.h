// ItemAtlasComponent: a titled grid of item icons, of which the player chooses one. It can be folded away.
#pragma once

#include <string>
#include <typeinfo>
#include <vector>

#include "game/ui/icons/icon_choice_cell.h"

class HudPriorityPoint;

using ItemViewAction = Delegate<void(const DataObject& entry)>;

/// A feature's cell draws its entry in OnFeedData, with ShowIcon, and says when it wears a red or yellow
/// point.
class ItemViewAtlasCell : public IconChoiceCell {
 public:
  using Self = ItemViewAtlasCell;
  static void Describe(WindowDescription<Self>& cell);

  void FeedData(const DataObject& data) override;
  const DataObject& Data() const { return _data; }

  ItemViewAction _onCenterItemClick;

 protected:
  virtual void ShowHudPoint() = 0;
  void OnToggleValueChanged() override;

  Ref<HudPriorityPoint> _hudPoint;

 private:
  DataObject _data;
};

/// Atlases below one ToggleGroup share their choice.
class ItemAtlasComponent : public BaseComponent {
 public:
  using Self = ItemAtlasComponent;
  static void Describe(WindowDescription<Self>& atlas);

  /// Before the first entries: the registered class of its cells.
  void SetCellClass(const std::type_info& cell);
  void SetText(const std::string& typeName, const std::string& hintText);
  void SetAtlasData(const std::vector<DataObject>& datas);
  /// Gives the rectangle of the entry's cell; null when it has none.
  engine::RectTransform* SetFocusOnData(const DataObject& data);
  void OnExpandClicked();

  ItemViewAction _onCenterItemClick;

 private:
  ItemViewAtlasCell& CellAt(size_t index);
  void ShowExpanded(bool isExpanded);

  Ref<engine::Text> _typeName;
  Ref<engine::Image> _chevron;
  Ref<engine::SceneObject> _noItemCase;
  Ref<engine::Text> _noItemHintText;
  Ref<engine::Transform> _itemLayout;

  std::string _cellTemplate;
  std::vector<Ref<ItemViewAtlasCell>> _cells;
  size_t _activeCount = 0;  // the first cells are in use
  bool _isExpanded = true;
};
