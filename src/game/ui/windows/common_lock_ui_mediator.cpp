// Conditions of a limit.
#include "game/ui/windows/common_lock_ui_mediator.h"

#include "base/parse_number.h"
#include "data/config/benefits.h"
#include "data/config/config_refer.h"
#include "data/db/db_refer.h"
#include "data/db/rewards.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/player_module.h"
#include "game/features/player/vip/vip_module.h"
#include "game/ui/required_data.h"
#include "game/ui/shop_links.h"
#include "util/localization/i18n.h"
#include "util/ui/ui_extension.h"

// Lists the conditions that belong to a feature's limit. OnOpen finds the group by name and makes
// one copy of the template for each of its conditions, handing it IsLocked as the test and GoTo as
// the way out. The component shows either the text for a met condition or a button, and the button
// leads through OnGoto back to GoTo, which opens the fitting window and closes this one.
REGISTER_WINDOW(CommonLockUIMediator);
REGISTER_PART(CommonLockComponent);

namespace {

// These are compared with the Type of a condition. A new type needs a branch in both IsLocked and
// GoTo: without them it counts as met and leads nowhere.
constexpr const char* kFirstCharge = "first_charge";
constexpr const char* kVip = "vip";
constexpr const char* kMonthCard = "month_card";

}  // namespace

void CommonLockUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup);
  window.Bind(FIELD(ui_title), "p_text_title");
  window.Bind(FIELD(panel_title), "p_text_panel_heading");
  window.Child<engine::ScrollView>("p_scroll");
  window.Bind(FIELD(item_mount), "p_mount").In("p_scroll");
  // Stays hidden, since it serves only as the source of the copies; each copy is activated in
  // OnOpen.
  window.Bind(FIELD(item_template), "p_template").Hidden();
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->FunctionGroup = CommonLockConstant::BEAST_DUNGEON;
    return parameter;
  });
}

void CommonLockUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const Parameter& lock = Required<Parameter>(parameter);
  UIExtension::DestroyChilds(*item_mount, {"p_text_requirement", "p_text_unlocked", "p_divide_line"});
  const auto* group = ConfigRefer::BenefitUpGroupConfig().Find(lock.FunctionGroup);
  // An unknown group leaves the window open, with its titles unset and no conditions.
  if (!group) {
    return;
  }
  ui_title->SetText(Utils::I18N(group->Title));
  panel_title->SetText(Utils::I18N(group->Tip));
  // The parameter names the group, but conditions refer to it by InternalId, hence the lookup
  // before this loop.
  for (const auto* row : ConfigRefer::BenefitUpConfig().All(
           [group](const BenefitUpConfigCell& each) { return each.FunctionGroup == group->InternalId; })) {
    engine::SceneObject& object = engine::Instantiate(item_template->Object(), item_mount.Get());
    object.SetActive(true);
    // Lives only for this pass of the loop. That is enough because OnFeedData copies it; the copy
    // still points to the config row, which must outlast the component.
    const CommonLockComponent::LockConditionData data{&CommonLockUIMediator::IsLocked, To<&Self::GoTo>(this),
                                                      row};
    object.Get<CommonLockComponent>()->FeedData(&data);
  }
}

bool CommonLockUIMediator::IsLocked(const BenefitUpConfigCell& condition) {
  if (condition.Type == kFirstCharge) {
    return !ModuleRefer::PlayerModule().IsPay();
  }
  if (condition.Type == kVip) {
    const auto& vip = ModuleRefer::VipModule();
    // With a Param of 5, level 4 is locked and level 5 is met. While VIP is inactive the condition
    // is locked at any level.
    return !vip.IsVipActive() || vip.UserVipLevel() < ParseInt(condition.Param);
  }
  // True only for a month card condition without a valid card; a type that none of the branches
  // knows gives false and is shown as met.
  return condition.Type == kMonthCard && !DBRefer::UserMonthCardDatabase().HaveValidMonthCard();
}

void CommonLockUIMediator::GoTo(const BenefitUpConfigCell& condition) {
  if (condition.Type == kFirstCharge) {
    Utils::OpenIAPPackageShop();
  } else if (condition.Type == kVip) {
    UIManager::Instance().Open(UINameConstant::VipUIMediator);
  } else if (condition.Type == kMonthCard) {
    UIManager::Instance().Open(UINameConstant::DailyMonthIAPUIMediator);
  }
  // Runs for every type, so the window closes even if no branch has opened another.
  CloseSelf();
}

void CommonLockComponent::Describe(WindowDescription<Self>& part) {
  part.Horizontal();
  part.Bind(FIELD(requirement), "p_text_condition");
  part.Bind(FIELD(state_unlock), "p_text_met").Label("id_unlocked");
  part.Bind(FIELD(state_goto), "p_btn_goto").Click(&Self::OnGoto);
  part.Bind(FIELD(text_goto), "p_text_goto").Label("id_uppercase_goto");
}

void CommonLockComponent::OnFeedData(const DataObject& data) {
  const auto* condition = data.As<LockConditionData>();
  // Without a config row the component keeps its former data and texts.
  if (!condition || !condition->config_cell) {
    return;
  }
  _data = *condition;
  const BenefitUpConfigCell& row = *_data.config_cell;
  // Without a test the condition counts as met, and the button stays hidden.
  const bool isLocked = _data.conditionFunc && _data.conditionFunc(row);
  state_unlock->Object().SetActive(!isLocked);
  state_goto->Object().SetActive(isLocked);
  // Param goes in as the second argument, after a fixed 0, so a description has to refer to it in
  // that position.
  requirement->SetText(row.Param.empty()
                           ? Utils::I18N(row.Description)
                           : Utils::I18N(row.Description, std::vector<std::string>{"0", row.Param}));
}

void CommonLockComponent::OnGoto() {
  // A callback can only have come from OnFeedData, which refuses data without a config row, so
  // config_cell is set here.
  if (_data.callBack) {
    _data.callBack(*_data.config_cell);
  }
}
