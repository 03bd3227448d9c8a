// Three windows that open an area of the city: for resources, for things, or by a fight.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/core/event_manager.h"
#include "framework/core/scene_contracts.h"
#include "framework/service/service_response.h"
#include "framework/ui/table_view.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/city/window_parameters.h"
#include "game/features/economy/resources/formula_helper.h"

// Declares three windows that are each opened with a RuralUnlockParameter, and the table cells
// that some of them fill. In the resource window, a resource event leads to UpdateRows, and its
// answer handler takes the outcome of the unlock request. The item window splits its drawing
// between ShowItem and ShowBuildings and has an answer handler of the same shape. The monster
// window has an attack button and no answer handler.
class BaseIcon;
class RuralSlotGroupConfigCell;

struct RequireItemData {
  std::string IconPath;
  std::string RequireDesc;
  // False until set, so a row whose condition nobody has checked counts as not met.
  bool IsConditionSatisfield = false;
  Delegate<void()> onGetMoreHandler;
};

class RequireItemTableCell : public TableViewCellBase {
 public:
  using Self = RequireItemTableCell;
  void OnFeedData(const DataObject& data) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnButtonClick();

  Ref<engine::Image> _icon;
  Ref<engine::Text> _requireDesc;
  Ref<engine::Image> _iconTick;
  Ref<engine::Image> _iconCross;
  Ref<engine::Button> _button;
  Delegate<void()> getMoreActionHandler;
};

class RuralResUnlockUIMediator : public UIMediator, public IFocusable {
 public:
  using Self = RuralResUnlockUIMediator;
  using Parameter = RuralUnlockParameter;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  // The scene position and the UI object form a pair for IFocusable: a place in the city and the
  // widget that goes with it. The position is zero until it is set.
  engine::Vector3 ObjInScenePosition() const override { return _objInScenePosition; }
  engine::SceneObject* ObjInUI() const override { return _objInUI.Get(); }
  static void Describe(WindowDescription<Self>& window);

 private:
  void UpdateRows();
  // The event's content is ignored. The rows are worked out anew whichever resource changed, so
  // UpdateRows must not rely on being told what is different.
  void OnResourceChanged(const IEvent&) { UpdateRows(); }
  Amounts Lacking() const;
  void OnUnlockClick();
  void Send(bool isAgreed);
  void OnUnlocked(bool result, const BaseServiceResponse& response);

  Ref<engine::SceneObject> _objInUI;
  Ref<TableView> _table;
  Ref<engine::Button> _btnUnlock;
  std::shared_ptr<Parameter> _params;
  // A plain pointer to a config row that this window doesn't own. It is null until a group has
  // been set, so check it before use.
  const RuralSlotGroupConfigCell* _group = nullptr;
  engine::Vector3 _objInScenePosition{0};
};

/// One kind of building that the area has room for.
class RuralUnlockCell : public TableViewCellBase {
 public:
  using Self = RuralUnlockCell;
  void OnFeedData(const DataObject& data) override;  // a BuildingTypeConfigCell
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Image> _image;
  Ref<engine::Text> _name;
};

class RuralItemUnlockUIMediator : public UIMediator {
 public:
  using Self = RuralItemUnlockUIMediator;
  using Parameter = RuralUnlockParameter;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void ShowItem(const RuralSlotGroupConfigCell& group);
  void ShowBuildings();
  void OnGetMoreClick();
  void OnUnlockClick();
  void OnUnlocked(bool result, const BaseServiceResponse& response);

  Ref<engine::RectTransform> _iconRoot;
  Ref<engine::Text> _iconName;
  Ref<engine::Text> _amountText;
  Ref<engine::Text> _description;
  Ref<TableView> _tableView;
  Ref<engine::Button> _getMoreButton;
  Ref<engine::Button> _unlockButton;
  std::shared_ptr<Parameter> _params;
};

class RuralMonsterUnlockUIMediator : public UIMediator {
 public:
  using Self = RuralMonsterUnlockUIMediator;
  using Parameter = RuralUnlockParameter;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  // Nothing is undone here. A listener added to OnOpen of this window would need its removal in
  // this body.
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnAttackClick();

  Ref<engine::Text> _title;
  Ref<engine::Image> _monster;
  Ref<engine::Text> _recommendPowerValue;
  Ref<engine::Button> _attackBtn;
  std::shared_ptr<Parameter> _params;
};
