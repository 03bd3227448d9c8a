// The icon comes with the event's theme.
#include "game/features/daily/lottery/lottery_button.h"

#include "data/config/lottery.h"
#include "data/db/city_tile.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/feature_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/daily/lottery/diy_lottery_module.h"
#include "game/features/hud/entries/entry_look.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/particles_above_window.h"

// Shows the way into the lottery while the feature is open and the lottery runs, with the time
// left and the icon of the event's theme. Evaluate is the one place that decides this; events,
// city changes and a tick each second all lead to it. It asks for an icon once per theme, and
// ShowThemeIcon puts the icon in place when it has been created. Hiding forgets the theme, so the
// next show asks anew.
REGISTER_PART(HudActivitiesDiyLotteryBtn);

void HudActivitiesDiyLotteryBtn::Describe(WindowDescription<Self>& part) {
  Pane button = EntryLook::Button(part, BIND(_diyLotteryEntrance, "p_btn_diy_lottery"), &Self::OnButtonClick);
  EntryLook::PictureSlot(button, BIND(_diyLotteryVFX, "p_diy_lottery"));
  EntryLook::Caption(button, BIND(_diyLotteryTimeText, "p_value_diy_lottery_time"));
}

void HudActivitiesDiyLotteryBtn::OnShow() {
  Listen().Event(EventConstant::LOTTERY_ENABLE_STATE_CHANGE, &Self::Evaluate);
  Listen().Event(EventConstant::LOTTERY_INFO_READY, &Self::Evaluate);
  Listen().On(DBRefer::CityTileDatabase().OnBatchChanged, &Self::Evaluate);  // a level may open the lottery
  // The start and end of the lottery depend on server time alone, so the tick finds them, and it
  // also moves the countdown.
  Listen().EverySecond(&Self::Evaluate);
  Evaluate();
}

void HudActivitiesDiyLotteryBtn::OnHide() {
  Listen().End();
  // A cancelled icon never arrives. If the theme were still remembered, Evaluate would take it as
  // on its way and not ask again.
  _createHelper.CancelAllCreate();
  _theme.clear();
}

void HudActivitiesDiyLotteryBtn::Evaluate() {
  const DiyLotteryModule& lottery = ModuleRefer::DiyLotteryModule();
  const bool isOpen =
      ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::DIY_LOTTERY) && lottery.IsRunning();
  SetVisible(_diyLotteryEntrance, isOpen);
  if (!isOpen) {
    return;
  }
  // Info cannot be null here, as IsRunning has just required it.
  _diyLotteryTimeText->SetText(Utils::FormatSimpleTime(lottery.Info()->GetLeftTime()));
  const auto* group = lottery.GetDiyLotteryGroupConfigCell();
  // The theme is stored before the icon is asked for, so the next tick finds no difference and
  // does not ask a second time.
  if (group != nullptr && std::exchange(_theme, group->Theme) != group->Theme) {
    _createHelper.CreateGameObject(group->Theme, _diyLotteryVFX.Get(),
                                   Weakly<engine::SceneObject*>(this, &Self::ShowThemeIcon));
  }
}

void HudActivitiesDiyLotteryBtn::ShowThemeIcon(engine::SceneObject* icon) {
  // The former icon and its effect stay when no new one could be made.
  if (icon == nullptr) {
    return;
  }
  // The effect hangs on the former icon, so it goes before that icon is destroyed.
  effect.Destroy();
  engine::Destroy(std::exchange(_diyLotteryIconObj, icon));
  icon->SetActive(true);
  icon->Place().SetLocalPosition(engine::Vector3(0));
  icon->Place().SetLocalScale(engine::Vector3(1));
  const auto lift =
      Weakly(this, [this] { ParticlesAboveWindow::Follow(*Object().GetInParents<UIMediator>()); });
  effect.Create(PrefabPathConstant::VFX_UI_DIY_LOTTERY_PLAY_1, PoolUsage::HUD, &icon->Place(), lift, false);
}

void HudActivitiesDiyLotteryBtn::OnButtonClick() {
  ModuleRefer::DiyLotteryModule().EnterLotteryUI();
}
