// The three-page view of items that are forged from drawings: owners on the left, two atlases in the centre,
// the chosen entry on the right. docs/item_view.md shows what a feature adds.
#pragma once

#include <cstdint>
#include <vector>

#include "framework/ui/kit/late_pages.h"
#include "framework/ui/table_view.h"
#include "framework/ui/window_description.h"
#include "game/features/inventory/item_view/item_atlas.h"
#include "game/features/inventory/item_view/item_view_cases.h"

struct ItemViewParameter {
  int32_t activeInternalId = 0;  // of the left entry to choose; below 0 for the first one
};

class ItemViewLeftPage : public BaseComponent {
 public:
  using Self = ItemViewLeftPage;
  template <class Cell>
  static void DescribeWith(Pane page) {
    page.List<Cell>(BIND(_tableView, "p_item_table"));
  }

  void OnOpen(ItemViewAction onItemClick);
  void FocusData(const DataObject& data);
  void UpdateAllData() { _tableView->UpdateAllData(true); }
  virtual DataObject GetData(int32_t internalId) = 0;
  virtual void AutoFocusData();

 protected:
  virtual void InitTableView() { _tableView->clear(); }

  Ref<TableView> _tableView;
  /// What a row calls with its data when it is tapped. It also keeps `isSelected` of each ToggleCellData
  /// true.
  ItemViewAction _onItemClick;

 private:
  void MarkSelected(const DataObject& data);
};

class ItemViewCenterPage : public BaseComponent {
 public:
  using Self = ItemViewCenterPage;
  using Entries = std::vector<DataObject>;
  static void Describe(WindowDescription<Self>& page);

  virtual void OnOpen(ItemViewAction onCenterItemClick);
  virtual DataObject GetData(int32_t internalId, bool isInUsed) = 0;
  void SetLeftActiveItem(const DataObject& activeLeftItem);
  void AutoFocusData();
  void SetFocusData(const DataObject& activeMidItem);
  /// Lists anew what the chosen owner has. The player's choice, his folds and his place in the list stay; of
  /// an item that has become something else, that is chosen.
  void Update(const DataObject& activeLeftItem, const DataObject& activeMidItem);

 protected:
  /// The entry for what the chosen item is now: itself, its next level, or the same in the bag or the slot.
  /// One that has gone is followed by an item beside it in the bag or by a drawing, never by the one in use.
  DataObject HeirOf(const IDrawingItem& chosen, const Entries& before);
  /// The registered class of the atlases' cells.
  virtual const std::type_info& CellClass() const = 0;
  virtual Entries GetOwnerItemsFor(const DataObject& /*activeLeftItem*/) { return {}; }
  virtual Entries GetBaseItemsFor(const DataObject& /*activeLeftItem*/) { return {}; }

  Ref<ItemAtlasComponent> _ownerAtlas;
  Ref<ItemAtlasComponent> _baseAtlas;
  Entries _ownerDataList;
  Entries _baseDataList;
  ItemViewAction _onCenterItemClick;

 private:
  DataObject NeighbourOf(const IDrawingItem& gone, const Entries& before);

  Ref<engine::ScrollView> _scrollView;
};

class ItemViewRightPage : public BaseComponent {
 public:
  using Self = ItemViewRightPage;
  /// Gives the stack of the case pages, to which a feature with locked drawings adds its
  /// ItemViewRightPageCase0.
  template <class Case1, class Case2>
  static Pane DescribeWith(Pane page) {
    Pane cases = page.Stack(BIND(_cases)).Grow();
    cases.Part({}).Name("p_case_1").With<Case1>().Hidden();
    cases.Part({}).Name("p_case_2").With<Case2>().Hidden();
    cases.Card(BIND(_caseEmpty, "p_case_empty")).Centered().Paragraph("item_view_empty_tip");
    return cases;
  }

  virtual void SetCenterActiveItem(const DataObject& /*activeCenterItem*/) {}

 protected:
  /// Shows one of the case pages, or the empty state for null.
  void ShowOnly(const BaseComponent* page);
  // Each shows its case alone and feeds it.
  void ShowLockedDrawing(const IDrawingItemConfig& level);
  void ShowDrawing(const IDrawingItemConfig& level);
  void ShowOwnedItem(std::shared_ptr<IDrawingItem> item);

  // Each is made when it is first shown.
  Ref<ItemViewRightPageCase0> _case0Page;
  Ref<ItemViewRightPageCase1> _case1Page;
  Ref<ItemViewRightPageCase2> _case2Page;
  Ref<engine::SceneObject> _caseEmpty;

 private:
  template <class Page>
  void ShowCase(Ref<Page>& page, const DataObject& entry);

  Ref<LatePages> _cases;
};

class ItemViewComponent : public BaseComponent {
 public:
  using Self = ItemViewComponent;
  using Param = ItemViewParameter;
  /// Puts the view with a feature's pages into its window; `view` binds a Ref<ItemViewComponent>.
  template <class Left, class Center, class Right>
  static void DescribeIn(Pane window, Binding view) {
    Pane pages = window.Row(std::move(view)).Grow();
    pages.Part({}).Name("p_content_left").With<Left>().Share(29);
    pages.Part({}).Name("p_content_center").With<Center>().Share(45);
    pages.Part({}).Name("p_content_right").With<Right>().Share(46);
  }

  /// Null when the window was opened without a parameter.
  void OnOpen(const ItemViewParameter* param);
  /// After any change, whoever has made it.
  void Update();
  /// After a drawing has been forged from: what was made is chosen, unless the player has gone on meanwhile.
  void ShowMade(const IDrawingItemConfig& made);
  const DataObject& ActiveLeftItem() const { return _activeLeftItem; }

  void OnLeftItemClick(const DataObject& item);
  void OnCenterItemClick(const DataObject& item);

 private:
  void OnBound() override;

  Ref<ItemViewLeftPage> _leftPage;
  Ref<ItemViewCenterPage> _centerPage;
  Ref<ItemViewRightPage> _rightPage;
  DataObject _activeLeftItem;
  DataObject _activeCenterItem;
  bool _isUpdating = false;
};
