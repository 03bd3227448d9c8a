// CommonLockUIMediator: tells how a limit of a feature can be raised, and leads to whatever is still missing.
#pragma once

#include <string>

#include "framework/ui/ui_mediator.h"
#include "game/ui/widgets/advanced_component.h"

class BenefitUpConfigCell;

/// One condition: met, or with a way to meet it.
class CommonLockComponent : public AdvancedComponent {
 public:
  using Self = CommonLockComponent;
  struct LockConditionData {
    Delegate<bool(const BenefitUpConfigCell&)> conditionFunc;  // true: not met yet
    Delegate<void(const BenefitUpConfigCell&)> callBack;
    const BenefitUpConfigCell* config_cell = nullptr;
  };
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnGoto();

  Ref<engine::Text> requirement;
  Ref<engine::Text> state_unlock;
  Ref<engine::Button> state_goto;
  Ref<engine::Text> text_goto;
  LockConditionData _data;
};

class CommonLockUIMediator : public UIMediator {
 public:
  using Self = CommonLockUIMediator;
  class Parameter : public UIParameter {
   public:
    std::string FunctionGroup;  // a name of CommonLockConstant
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override { CallBaseComponentsRelease(); }
  static void Describe(WindowDescription<Self>& window);

 private:
  static bool IsLocked(const BenefitUpConfigCell& condition);
  void GoTo(const BenefitUpConfigCell& condition);

  Ref<engine::Text> ui_title;
  Ref<engine::Text> panel_title;
  Ref<engine::Transform> item_mount;
  Ref<CommonLockComponent> item_template;
};
