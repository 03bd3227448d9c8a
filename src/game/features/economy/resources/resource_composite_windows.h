// ResourceCompositeUIMediator: a factory makes weapons and armour out of other resources, one order at a
// time. ResourceDecomposeUIMediator: takes them apart again.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/core/event_manager.h"
#include "framework/core/ticker.h"
#include "framework/service/service_response.h"
#include "framework/ui/table_view.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/city/window_parameters.h"
#include "game/features/economy/resources/formula_helper.h"

// Declares the parts of two windows: one that picks a resource from a table and orders it made,
// and a smaller one that splits a resource. In the first, a ResourceCompositeItemData is shared
// between the window's itemDatas and the cell showing it, and its delegate carries the chosen data
// object itself. The amount panel reports through two delegates whose arguments match OnCompose
// and OnInstant, so the window, not the panel, has the methods that send. Config cells are held as
// plain pointers throughout, so nothing here owns them.
class BaseSliderComponent;
class CityTileDatabaseCell;
class IJob;
class ResourceMainConfigCell;
class ResourceRequirementItem;

struct ResourceCompositeItemData {
  bool isSelected = false;
  bool isLocked = false;
  bool isOngoing = false;
  // Not owned, and null until the row is filled; whoever reads it relies on the config cell
  // outliving this data.
  const ResourceMainConfigCell* resourceConfigCell = nullptr;
  // Takes the shared pointer rather than an index, so the receiver can keep the row's data even
  // after the list has been rebuilt.
  Delegate<void(const std::shared_ptr<ResourceCompositeItemData>&)> onSelectedHandler;
};

class ResourceCompositeItem : public TableViewCellBase {
 public:
  using Self = ResourceCompositeItem;
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnClick();

  Ref<engine::Button> _button;
  Ref<engine::SceneObject> _selected;
  Ref<engine::Image> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _tier;
  Ref<engine::Image> _ongoing;
  Ref<engine::Image> _locked;
  // Shared with the list that fed it, so the data stays alive as long as this cell still refers to
  // it.
  std::shared_ptr<ResourceCompositeItemData> _data;
};

/// Chooses how much to make.
class ResourceCompositeNormalComponent : public BaseComponent {
 public:
  using Self = ResourceCompositeNormalComponent;
  using OrderHandler =
      Delegate<void(int32_t i_resource, int64_t count, int64_t diamond, Ref<engine::RectTransform> lockable)>;
  // Passes the chosen count and diamond amount along with a transform to lock, so the receiver
  // needs to ask the panel for nothing.
  OrderHandler onComposeHandler;
  OrderHandler onInstantHandler;

  void OnFeedData(const DataObject& data) override;  // a ResourceMainConfigCell
  static void Describe(WindowDescription<Self>& part);

 private:
  int64_t GetRecommandCount() const;
  Amounts GetLackResources() const;
  int64_t GetTotalSeconds() const;
  int64_t GetInstantDiamond() const;
  void UpdateUI();
  void OnSliderChanged(int64_t count);
  void OnComposeClicked();
  void OnInstantClicked();

  Ref<ResourceRequirementItem> _resourceRequireItem;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Text> _compositeTime;
  Ref<engine::Button> _btnInstant;
  Ref<engine::Text> _instantDiamondText;
  Ref<engine::Button> _btnComposite;
  // Borrowed from the config and null until data is fed in, so methods that can run earlier must
  // allow for null.
  const ResourceMainConfigCell* _cell = nullptr;
  int64_t _count = 0;
};

class ResourceCompositeUIMediator : public UIMediator, public ISecondTicker {
 public:
  using Self = ResourceCompositeUIMediator;
  using Parameter = BuildingWorkParameter;
  /// Goes with an order.
  struct CompositeSender {
    // False stands for an ordinary order, so only an instant one has to set it.
    bool instant = false;
  };
  /// Goes with a request to end the order now.
  struct SpeedupSender {};

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void Tick(float delta) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  using Item = std::shared_ptr<ResourceCompositeItemData>;

  std::shared_ptr<IJob> RunningJob() const;
  void UpdateDatas();
  void OnItemSelectedHandler(const Item& item);
  void UpdateResourceInfoArea();
  // Takes the arguments of OnCompose and OnInstant plus isInstant, the one thing that tells the
  // two kinds of order apart.
  void SendOrder(int32_t i_resource, int64_t count, int64_t diamond, bool isInstant,
                 const Ref<engine::RectTransform>& lockable);
  void OnCompose(int32_t i_resource, int64_t count, int64_t diamond, Ref<engine::RectTransform> lockable);
  void OnInstant(int32_t i_resource, int64_t count, int64_t diamond, Ref<engine::RectTransform> lockable);
  void OnInfoClicked();
  void OnCancelClicked();
  void OnSpeedUpClicked();
  void OnGoUpgradeClicked();
  void OnCombined(bool result, const BaseServiceResponse& response);
  void OnSpedUp(bool result, const BaseServiceResponse& response);
  void OnBuildingChanged(const IEvent& event);
  // Ignores which resource changed and refreshes the info area only; the table's data is not
  // rebuilt from here.
  void OnResourceChanged(const IEvent&) { UpdateResourceInfoArea(); }

  Ref<engine::Text> _fullScreenTitle;
  Ref<engine::Image> _resPreview;
  Ref<engine::Text> _resTitle;
  Ref<engine::Text> _resAmount;
  Ref<engine::Text> _resDescription;
  Ref<TableView> _tableView;
  Ref<ResourceCompositeNormalComponent> _normalCaseComponent;
  Ref<engine::SceneObject> _lockedCase;
  Ref<engine::Text> _lockedDescription;
  Ref<engine::SceneObject> _ongoingCase;
  Ref<engine::Text> _ongoingDescription;
  Ref<engine::Slider> _ongoingProgress;
  Ref<engine::Text> _textLeftTime;
  Ref<engine::Button> _btnCancel;
  Ref<engine::Button> _btnSpeedUp;
  Ref<engine::Text> _textSpeedUpCost;

  std::shared_ptr<Parameter> _parameter;
  std::shared_ptr<CityTileDatabaseCell> _buildingData;
  std::vector<Item> itemDatas;
  // Shares ownership with an entry of itemDatas. Replacing that vector does not clear it, so it
  // can go on pointing to a row data object that is no longer in the list.
  Item _selectedCellData;
};

class ResourceDecomposeUIMediator : public UIMediator {
 public:
  using Self = ResourceDecomposeUIMediator;

  class Parameter : public UIParameter {
   public:
    // Must be set before the window is opened; 0 is also the id that ResourceModule skips when it
    // reads amounts.
    int32_t i_resource = 0;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnSliderChanged(int64_t count);
  void OnSplitClicked();
  void OnSplit(bool result, const BaseServiceResponse& response);

  Ref<engine::Text> _title;
  Ref<engine::Image> _icon;
  Ref<ResourceRequirementItem> _gains;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Button> _btnSplit;
  const ResourceMainConfigCell* _cell = nullptr;
};
