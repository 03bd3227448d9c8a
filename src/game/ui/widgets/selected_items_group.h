// SelectedItemsGroup: a few labelled choices, of which one is chosen.
//
//   pane.Part(BIND(_times));
//   _times->Feed({{.Data = 300, .Label = "5 min"}, {.Data = 600, .Label = "10 min"}});
//   const int seconds = std::any_cast<int>(_times->GetSelectedData());
#pragma once

#include <any>
#include <string>
#include <vector>

#include "game/ui/kit.h"

struct SelectedItemData {
  std::any Data;
  std::string Label;
};

class SelectedItemRenderer : public Part<SelectedItemData> {
 public:
  using Self = SelectedItemRenderer;

  Delegate<void(SelectedItemRenderer&)> OnSelectedItem;  // when it becomes the chosen one

  bool Selected() const { return _selected; }
  void SetSelected(bool isSelected);
  const std::any& GetData() const { return Item().Data; }
  void Release() override { OnSelectedItem = {}; }
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const SelectedItemData& choice) override;
  void OnButtonClick() { SetSelected(true); }

  Ref<engine::Button> _selectedButton;
  Ref<engine::Image> _selectedImg;
  Ref<engine::Text> _label;
  bool _selected = false;
};

/// Feeding adds choices to those that it has. The first of them is chosen unless another one is.
class SelectedItemsGroup : public Part<std::vector<SelectedItemData>> {
 public:
  using Self = SelectedItemsGroup;

  Delegate<void()> OnItemChanged;

  /// Empty while nothing is chosen.
  std::any GetSelectedData() const { return _selectedItem ? _selectedItem->GetData() : std::any(); }
  void ClearSelected();
  /// Takes all choices away.
  void Release() override;
  static void Describe(WindowDescription<Self>& part) { part.Repeat<SelectedItemRenderer>(BIND(_totals), 2); }

 private:
  void OnFeed(const std::vector<SelectedItemData>& choices) override;
  SelectedItemRenderer& GetItem() { return _totals->Add<SelectedItemRenderer>(); }
  void OnItemClick(SelectedItemRenderer& item);

  Ref<PartList> _totals;
  Ref<SelectedItemRenderer> _selectedItem;
};
