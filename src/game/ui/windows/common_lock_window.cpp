// One card for each way to raise the limit: it is open already, or its button leads there.
#include "game/ui/windows/common_lock_window.h"

#include "base/parse_number.h"
#include "data/config/benefits.h"
#include "data/db/rewards.h"
#include "framework/ui/waiting_popups.h"
#include "game/base/common_constant.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/daily/month_card/parameters.h"
#include "game/features/player/player_module.h"
#include "game/features/player/vip/parameters.h"
#include "game/features/player/vip/vip_module.h"
#include "game/ui/kit.h"
#include "game/ui/shop_links.h"

// Turns the benefit rows of one group into cards that show either an unlocked label or a button.
// The window builds one LockConditionData for each row, holding IsLocked, GoTo bound to the window
// and a pointer to the row. A card calls the first while it is fed and the second when its button
// is pressed. Both functions branch on the row's Type string, so a new type needs a branch in
// each. BenefitsChangedEvent builds the cards again while the window listens.
struct LockConditionData {
  Delegate<bool(const BenefitUpConfigCell&)> conditionFunc;  // true: not met yet
  Delegate<void(const BenefitUpConfigCell&)> callBack;
  // Borrowed from the config table. It has to be set before the card is fed, because OnFeed and
  // OnGoto dereference it without a check.
  const BenefitUpConfigCell* config_cell = nullptr;
};

class CommonLockComponent : public Part<LockConditionData> {
 public:
  using Self = CommonLockComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const LockConditionData& condition) override;
  void OnGoto() { Item().callBack(*Item().config_cell); }

  Ref<engine::Text> requirement;
  Ref<engine::Text> state_unlock;
  Ref<engine::Button> state_goto;
};

class CommonLockUIMediator : public Window<CommonLockParameter> {
 public:
  using Self = CommonLockUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const CommonLockParameter& given) override;
  void ShowConditions();
  static bool IsLocked(const BenefitUpConfigCell& condition);
  void GoTo(const BenefitUpConfigCell& condition);

  Ref<engine::Text> ui_title;
  Ref<engine::Text> panel_title;
  Ref<PartList> item_mount;
};

REGISTER_PART(CommonLockComponent);
REGISTER_WINDOW(CommonLockUIMediator);

namespace {

constexpr const char* FirstCharge = "first_charge";
constexpr const char* Vip = "vip";
constexpr const char* MonthCard = "month_card";

}  // namespace

void CommonLockComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.CardRow();
  card.Paragraph(BIND(requirement, "p_text_condition"));
  card.Text(BIND(state_unlock, "p_text_met"), "id_unlocked").Bold().Fit();
  card.Button(BIND(state_goto, "p_btn_goto"), "id_uppercase_goto", &Self::OnGoto);
}

void CommonLockComponent::OnFeed(const LockConditionData& condition) {
  const BenefitUpConfigCell& row = *condition.config_cell;
  // Evaluated once per feed, so a visible card changes its state when ShowConditions feeds the
  // list again.
  const bool isLocked = condition.conditionFunc(row);
  SetVisible(state_unlock, !isLocked);
  SetVisible(state_goto, isLocked);
  // Param has two uses: here it goes into the text lookup with the description, and for a VIP row
  // IsLocked parses it as the level to reach.
  requirement->SetText(row.Param.empty() ? Utils::I18N(row.Description)
                                         : Utils::I18NEX(row.Description, 0, row.Param));
}

void CommonLockUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(ui_title, "p_text_title")).Sample([] {
    return CommonLockParameter{.FunctionGroup = CommonLockConstant::BEAST_DUNGEON};
  });
  window.Heading(BIND(panel_title, "p_text_panel_heading")).Centered();
  window.Repeat<CommonLockComponent>(BIND(item_mount, "p_mount"));
}

void CommonLockUIMediator::OnOpen(const CommonLockParameter& given) {
  const auto* group = ConfigRefer::BenefitUpGroupConfig().Find(given.FunctionGroup);
  // An unknown group name ends here, before the texts, the cards and the listener are set up.
  if (!group) {
    return;
  }
  ui_title->SetText(Utils::I18N(group->Title));
  panel_title->SetText(Utils::I18N(group->Tip));
  ShowConditions();
  // ShowConditions takes no argument and reads the group name from Given() again, which lets it
  // serve both as the first fill and as the event handler.
  Listen().Event<BenefitsChangedEvent>(&Self::ShowConditions);  // VIP begins and ends
}

void CommonLockUIMediator::ShowConditions() {
  // Rows name their group by number while the parameter carries a string, so the name is converted
  // once, before the filter runs.
  const int32_t group = ConfigRefer::BenefitUpGroupConfig().s2i(Given().FunctionGroup);
  std::vector<LockConditionData> conditions;
  for (const auto* row : ConfigRefer::BenefitUpConfig().All(
           [group](const BenefitUpConfigCell& each) { return each.FunctionGroup == group; })) {
    conditions.push_back({&CommonLockUIMediator::IsLocked, To<&Self::GoTo>(this), row});
  }
  item_mount->SetItems(conditions);
}

// True while the condition is still to be met. A Type that equals none of the three constants
// gives false, so its card shows the unlocked label.
bool CommonLockUIMediator::IsLocked(const BenefitUpConfigCell& condition) {
  if (condition.Type == FirstCharge) {
    return !ModuleRefer::PlayerModule().IsPay();
  }
  if (condition.Type == Vip) {
    const auto& vip = ModuleRefer::VipModule();
    // An inactive VIP is locked whatever its level. With Param "3", an active level 2 is locked (2
    // < 3) and level 3 is not.
    return !vip.IsVipActive() || vip.UserVipLevel() < ParseInt(condition.Param);
  }
  return condition.Type == MonthCard && !DBRefer::UserMonthCardDatabase().HaveValidMonthCard();
}

void CommonLockUIMediator::GoTo(const BenefitUpConfigCell& condition) {
  if (condition.Type == FirstCharge) {
    Utils::OpenIAPPackageShop();
  } else if (condition.Type == Vip) {
    ComeBackAfter([] { Open<VipUIMediator>(); });
  } else if (condition.Type == MonthCard) {
    ComeBackAfter([] { Open<DailyMonthIAPUIMediator>(); });
  }
  // Reached from each branch, and also when no Type matches, so pressing the button closes this
  // window in any case.
  CloseSelf();
}
