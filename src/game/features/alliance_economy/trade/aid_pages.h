// AllianceAidComponent: resources among allies. On the first page the player asks for one, on the second he
// answers the others' requests.
#pragma once

#include "game/features/alliance_economy/parameters.h"
#include "game/features/alliance_economy/trade/alliance_trade_module.h"
#include "game/ui/kit.h"

class AllianceAidResourceItem;
class AllianceAidSelfItem;

/// Asks for a resource, or shows how the player's request is doing.
class AllianceAidSelfPage : public BaseComponent {
 public:
  using Self = AllianceAidSelfPage;
  static void Describe(WindowDescription<Self>& part);

  void Refill();

 private:
  enum class Case { Form, Running, Nothing };

  void OnBound() override;
  void OnLimitsChanged();
  void SetBeforeData();
  void ShowGoldLimit();
  void OnSelectedItem(int32_t i_resource);
  void OnRequestButtonCallBack();

  Ref<StateSwitch> _cases;
  Ref<PartList> res_grid;
  Ref<engine::SceneObject> _goldLimit;  // shown while gold is chosen
  Ref<engine::Text> before_gold_hit_value;
  Ref<engine::Button> request_button;
  Ref<AllianceAidSelfItem> self_item;
  int32_t selected_i_resource = 0;
};

/// The others' requests.
class AllianceAidAlliancePage : public BaseComponent {
 public:
  using Self = AllianceAidAlliancePage;
  static void Describe(WindowDescription<Self>& part);

  void Refill();

 private:
  void OnBound() override;

  Ref<TableView> tableView;
};

class AllianceAidComponent : public BaseComponent {
 public:
  using Self = AllianceAidComponent;
  static void Describe(WindowDescription<Self>& part);

  void Show(AllianceAidPage page) { toggle_list->Select(page); }
  /// Shows the present page anew.
  void Refill();

 private:
  void OnToggleChnage(int /*page*/) { Refill(); }

  Ref<TabPages> toggle_list;
  Ref<AllianceAidSelfPage> left_root;
  Ref<AllianceAidAlliancePage> right_root;
};

struct AllianceAidConfirmParameter {
  std::string title;        // the key of the window's title
  std::string limit_title;  // and of the limit's label
  bool isRequest = false;   // asks for the resource; else it is sent to `uid`
  int64_t uid = 0;
  int32_t id_use_item = 0;
  int64_t today_limit = 0;
  int64_t today_allready = 0;  // of the limit, when asking
  int64_t timer = 0;           // seconds that the caravan takes
  Delegate<void(bool isDone)> callBack;
};
DECLARE_WINDOW(AllianceAidConfirmUIMediator, AllianceAidConfirmParameter);
