// SpeedupUIMediator: shortens a running job with items.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/core/ticker.h"
#include "framework/service/service_response.h"
#include "framework/ui/table_view.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/city/window_parameters.h"

// Declares the window, the cell that draws one item, and SpeedupItemData, the entry that both
// share. The window owns the list of entries and hands them to the table; a cell reports a click
// through the entry's onSelectAction. The entry's selected flag is the state the two have in
// common: the window or the cell sets it, and the window clears it.
class BaseIcon;
class BaseSliderComponent;
class ItemlistConfigCell;

struct SpeedupItemData {
  const ItemlistConfigCell* itemConfig = nullptr;
  bool selected = false;
  // Filled by UpdateItems with the window's OnSelected; the cell calls it when an entry not yet
  // selected is clicked.
  Delegate<void(const std::shared_ptr<SpeedupItemData>&)> onSelectAction;

  int64_t GetRealtimeItemAmount() const;
};

class SpeedupUIMediator : public UIMediator, public ISecondTicker {
 public:
  using Self = SpeedupUIMediator;
  using Parameter = SpeedupParameter;
  /// Goes with a request of this window.
  struct SpeedupSender {
    // Read in OnUsed to find the used item in the list.
    int32_t itemId = 0;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void Tick(float delta) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  using Item = std::shared_ptr<SpeedupItemData>;

  void UpdateItems();
  // An index beyond the list selects the first entry.
  void UpdateView(size_t selection);
  void OnSelected(const Item& item);
  void SetupSlider();
  void OnSliderChanged(int64_t amount);
  void UpdateTotalTime();
  void UpdateProgress();
  /// The seconds that items still have to cover.
  float NeededTime() const;
  // With mustSelect the need counts as at least 1; the result never exceeds what the player has.
  int64_t GetMaxUseAmount(const Item& item, bool mustSelect) const;
  void OnUse();
  void OnUsed(bool result, const BaseServiceResponse& response);

  Ref<engine::Slider> _timeSlider;
  Ref<engine::Text> _countdownText;
  Ref<engine::Text> _useHintText;
  Ref<engine::SceneObject> _arrowRoot;
  Ref<TableView> _table;
  Ref<engine::SceneObject> _sliderZone;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Text> _totalTimeText;
  Ref<engine::Button> _useButton;

  int64_t _jobId = 0;
  std::vector<Item> _useableItemsList;
  // Null before the first choice and while the list is being rebuilt; otherwise an entry of
  // _useableItemsList.
  Item _selectedItem;
  int64_t _selectedAmount = 0;
  // The slider's upper end as of the last SetupSlider; Tick compares the shrinking need with it.
  int64_t _maxCanUseAmount = 0;
};

class SpeedupItemCell : public TableViewCellBase {
 public:
  using Self = SpeedupItemCell;
  void OnFeedData(const DataObject& data) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnItemClick();

  Ref<engine::Button> _clickArea;
  Ref<engine::SceneObject> _selectedUI;
  Ref<engine::RectTransform> _iconRoot;
  Ref<engine::Text> _iconName;
  Ref<engine::SceneObject> _allianceSpeed;
  Ref<engine::SceneObject> _allianceSpeedPlus;
  // Created by the first OnFeedData and kept for later ones.
  Ref<BaseIcon> _baseIcon;
  std::shared_ptr<SpeedupItemData> _itemData;
};
