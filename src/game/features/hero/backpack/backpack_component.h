// HeroBackpackComponent: the grid of heroes and chips, with tabs for the seats of the council.
//
// Its window is an IHeroBackpack. With single selection one item is always chosen; otherwise every tap adds
// or takes away one, and the window decides which it accepts.
#pragma once

#include <memory>
#include <vector>

#include "game/features/hero/parameters.h"
#include "game/ui/kit.h"

class HeroIcon;

struct HeroBackpackCellData {
  std::shared_ptr<BaseHeroicItemData> data;
  bool selected = false;
  Delegate<void(const std::shared_ptr<HeroBackpackCellData>&)> onSelectCell = {};
};

class IHeroBackpack {
 public:
  using Cell = std::shared_ptr<HeroBackpackCellData>;

  virtual ~IHeroBackpack() = default;
  virtual void OnSelectItem(const Cell& cell) = 0;  // null when the tab is empty
  virtual void OnCancelSelectItem(const Cell& cell) = 0;
  virtual void OnSelectItems(const std::vector<Cell>& cells) = 0;
  virtual void OnCancelSelectItems(const std::vector<Cell>& cells) = 0;
  virtual void CheckEmpty(bool isEmpty) = 0;
  virtual bool CanSelect(const HeroBackpackCellData& cell) = 0;
};

struct HeroBackpackData {
  std::vector<std::shared_ptr<BaseHeroicItemData>> items;
  bool IsSingleSelection = false;
  IHeroBackpack* handler = nullptr;
  HeroDefaultSelectType defaultSelectType = HeroDefaultSelectType::None;
  std::shared_ptr<BaseHeroicItemData> defaultSelectData;  // for UpgradeHero
};

/// Whoever feeds it again keeps the player's tab and what he has chosen.
class HeroBackpackComponent : public Part<HeroBackpackData> {
 public:
  using Self = HeroBackpackComponent;
  using Data = HeroBackpackData;
  using Cell = IHeroBackpack::Cell;
  static void Describe(WindowDescription<Self>& part);

  void SelectItem(const std::shared_ptr<BaseHeroicItemData>& item);
  void CancelSelectItem(const std::shared_ptr<BaseHeroicItemData>& item);
  /// All of the current tab that the window accepts.
  void SelectAll();
  void CancelSelectAll();
  /// Draws every cell again.
  void UpdateList() { _tableView->UpdateAllData(); }

 private:
  void OnFeed(const Data& data) override;
  void OnTabChosen(int tab);
  void Reload(bool isNewTab);
  bool IsInTab(const BaseHeroicItemData& item) const;
  void SelectDefault(bool isNewTab);
  void OnSelectSingle(const Cell& cell);
  void OnSelectMultiple(const Cell& cell);
  void DeselectAll();
  Cell FindShown(const std::shared_ptr<BaseHeroicItemData>& item) const;

  Ref<TabPages> _tabs;
  Ref<TableView> _tableView;
  int _tab = -1;
  HeroDefaultSelectType _defaultSelectType = HeroDefaultSelectType::None;
  std::vector<Cell> _cellDatas;    // all, in their order
  std::vector<Cell> _filterDatas;  // those of the current tab
};
