// Four buttons of one shape: a picture that may glow, above a line of text.
#include "game/features/shop/entries/shop_buttons.h"

#include "data/config/purchase.h"
#include "data/db/city_ext.h"
#include "data/db/user_info_ext.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/feature_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/hud/entries/day_mark.h"
#include "game/features/hud/entries/entry_look.h"
#include "game/features/shop/gifts/level_gift_module.h"
#include "game/features/shop/gifts/parameters.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/features/shop/iap/parameters.h"
#include "game/features/shop/prize_pool/parameters.h"
#include "game/features/shop/prize_pool/prize_pool_module.h"
#include "game/features/shop/saving_pot/saving_pot_module.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/red_point_badges.h"

REGISTER_PART(HudPackageBtn);
REGISTER_PART(HudSavingPotBtn);
REGISTER_PART(HudLevelGiftBtn);
REGISTER_PART(HudActivitiesPrizePoolComponent);

namespace {

// Read by UpdateIap to light the red point and cleared when the player opens the offers.
constexpr DayMark PackageMark("redpoint_package");

}  // namespace

void HudPackageBtn::Describe(WindowDescription<Self>& part) {
  Pane button = EntryLook::Button(part, BIND(_iapPackageButton, "p_btn_package"), &Self::OnIapPackageClick);
  EntryLook::Glow(button, {});
  // Stays an empty slot until UpdateIap has the icon of the recommended package made in it.
  EntryLook::PictureSlot(button, BIND(_iapRoot, "p_iap_package"));
  EntryLook::Caption(button, BIND(_iapValidTime, "p_value_time"));
  EntryLook::Point(button, BIND(_packageRedPoint, "p_notification_package"));
}

void HudPackageBtn::OnShow() {
  Listen().Event(EventConstant::IAP_LIST_UPDATE, &Self::UpdateIap);
  // The mark goes by days, so a new day has to ask it again.
  Listen().Event<DayChangedEvent>(&Self::UpdateIap);
  Listen().EverySecond(&Self::UpdateIapTime);
  UpdateIap();
}

// An icon may still be in the making when the button is hidden, so creation is cancelled along
// with the listeners. OnShow starts it again through UpdateIap.
void HudPackageBtn::OnHide() {
  Listen().End();
  _createHelper.CancelAllCreate();
  _packageRedPoint->Release();
}

void HudPackageBtn::UpdateIap() {
  _packageRedPoint->FeedData(HudRedPointId::ID_IAP_PACKAGE, PackageMark.IsDue() ? 1 : 0, true);
  const auto package = ModuleRefer::IAPModule().GetRecommondPackageData();
  const IapPackageGroupConfigCell* group = package ? package->IapPackageGroupCell() : nullptr;
  // Without a package, a group or an icon name, the former icon stays in its slot; whether the
  // button can be seen is settled in UpdateIapTime.
  if (group != nullptr && !group->Icon.empty()) {
    _createHelper.CreateGameObject(group->Icon, _iapRoot.Get(),
                                   Weakly<engine::SceneObject*>(this, &Self::ShowIcon));
  }
  UpdateIapTime();
}

void HudPackageBtn::ShowIcon(engine::SceneObject* icon) {
  if (icon != nullptr) {
    // The new icon is stored first and the former one handed to Destroy, so the slot holds one
    // icon however often the list is updated. If creation gave null, the former icon stays.
    engine::Destroy(std::exchange(_iapVfx, icon));
    icon->SetActive(true);
    icon->Place().SetLocalPosition(engine::Vector3(0));
    icon->Place().SetLocalScale(engine::Vector3(1));
  }
}

// Runs every second, and at the end of UpdateIap so that the text is right at once. While the
// feature is closed, package stays null, which hides the button.
void HudPackageBtn::UpdateIapTime() {
  IAPModule& catalogue = ModuleRefer::IAPModule();
  const bool isOpen = ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::IAP_DAILY_RECHARGE);
  const auto package = isOpen ? catalogue.GetRecommondPackageData() : nullptr;
  SetVisible(_iapPackageButton, package != nullptr);
  // Tests for null first; the left time below is asked for only if this holds.
  const bool isTimed = package && package->IsTimeLimtPackage();
  _iapValidTime->SetText(isTimed ? Utils::FormatSimpleTime(package->GetLeftTime())
                                 : Utils::I18N("iap_package_firstpay_tip"));
  if (isOpen) {
    catalogue.ReloadWhenAnyExpired();
  }
}

void HudPackageBtn::OnIapPackageClick() {
  Open<IAPRecommendUIMediator>();
  PackageMark.Clear();
  // Clearing the mark doesn't redraw the point, so it is set to 0 here rather than at the next
  // UpdateIap.
  _packageRedPoint->FeedData(HudRedPointId::ID_IAP_PACKAGE, 0, true);
}

void HudSavingPotBtn::Describe(WindowDescription<Self>& part) {
  Pane button = EntryLook::Button(part, {}, &Self::OnButtonClick).Name("p_btn_activity_diamonds");
  EntryLook::Glow(button, BIND(effect_root, "p_effect_root"));
  EntryLook::Picture(button.Image(BIND(image_icon, "p_icon_activity_diamonds"), "sp_icon_saving_pot"));
  EntryLook::Caption(button, {}, "id_saving_pot");
}

void HudSavingPotBtn::OnShow() {
  Listen().On(DBRefer::UserInfoExtDatabase().OnChanged, &Self::UpdateUI);
  UpdateUI();
}

void HudSavingPotBtn::UpdateUI() {
  const int64_t score = SavingPotModule::CurrentScore();
  // The first score seen only fills the cache. After that a rise from 120 to 150 shows +30, while
  // a fall shows nothing. OnHide keeps the cache, so points gained while the button was hidden are
  // shown on its return.
  if (const int64_t before = std::exchange(cacheScore, score); before != -1 && score > before) {
    PlayTextEffect(score - before);
  }
  // Needed as an argument for GetCDTime; its text isn't used here.
  std::string time;
  SetVisible(effect_root, SavingPotModule::IsFull());
  _pulse.Run(*image_icon, SavingPotModule::IsFull() && !SavingPotModule::GetCDTime(time));
}

void HudSavingPotBtn::PlayTextEffect(int64_t value) {
  // Runs once the label has been made, and does nothing if there is no label or it has no text.
  const auto rise = [this, value](engine::SceneObject* label) {
    if (auto* text = label ? label->Get<engine::Text>() : nullptr) {
      text->SetText("+" + AmountFormat::Shortest(value));
      label->SetActive(true);
      const engine::Vector3 middle(engine::RectOf(Object())->GetRect().Center(), 0);
      label->Place().SetLocalPosition(middle);
      // Axis 1 is y: from a centre at y = 0 the label rises to 200 with the default moveDeltaY. It
      // is destroyed on arrival, or the labels would pile up under the button.
      engine::TweenLocalAxis(label->Place(), 1, middle.y + moveDeltaY, moveDuration)
          .OnComplete([made = Ref<engine::SceneObject>(label)] { engine::Destroy(made); });
    }
  };
  _createHelper.CreateGameObject("resource_add_label", &Place(), Weakly<engine::SceneObject*>(this, rise));
}

void HudSavingPotBtn::OnButtonClick() {
  Open<SavingPotUIMediator>();
}

void HudLevelGiftBtn::Describe(WindowDescription<Self>& part) {
  Pane button = EntryLook::Button(part, BIND(_button, "p_btn_level_gift"), &Self::OnButtonClick);
  EntryLook::Glow(button, BIND(_vfxObj, "p_vfx"));
  EntryLook::Picture(button.Image("sp_icon_gift"));
  EntryLook::Caption(button, {}, "id_progress_path2").Name("p_text_level_gift");
  EntryLook::Point(button, BIND(_levelGiftPoint, "p_notification_level_gift"));
}

void HudLevelGiftBtn::OnShow() {
  Listen().Event(EventConstant::LEVEL_GIFT_HUD_POINT_UPDATE, &Self::TryShowLevelGiftBtn);
  // The record of claimed gifts is kept in this database, so a claim can hide the button.
  Listen().On(DBRefer::CityExtDatabase().OnChanged, &Self::TryShowLevelGiftBtn);
  // Runs without a condition, as the visibility of the whole button is decided in
  // TryShowLevelGiftBtn.
  _pulse.Run(*_vfxObj, true);
  TryShowLevelGiftBtn();
}

void HudLevelGiftBtn::TryShowLevelGiftBtn() {
  const LevelGiftModule& gifts = ModuleRefer::LevelGiftModule();
  // Button and point go by different rules: a gift ready to claim shows the button, but the point
  // is lit only for a package the player should be reminded of.
  SetVisible(_button, gifts.HasGiftCanOpen() || gifts.HasPackageCanBuy());
  _levelGiftPoint->FeedData(HudPriorityPointId::ID_LEVEL_GIFT, gifts.ShouldRemindPackageCanBuy() ? 1 : 0, 0);
}

// Resets the display alone. The module isn't told, so the next TryShowLevelGiftBtn asks it again
// and may light the point once more.
void HudLevelGiftBtn::ClearPoint() {
  _levelGiftPoint->FeedData(HudPriorityPointId::ID_LEVEL_GIFT, 0, 0);
}

void HudLevelGiftBtn::OnButtonClick() {
  Open<LevelGiftUIMediator>();
  ClearPoint();
}

void HudActivitiesPrizePoolComponent::Describe(WindowDescription<Self>& part) {
  Pane button = EntryLook::Button(part, BIND(_compensationBtn, "p_btn_pay_activity"), &Self::OnButtonClick);
  // Two glows lie on the same button; UpdateData shows the first while the pool runs and the
  // second once it is ending.
  EntryLook::Glow(button, BIND(_efffect1, "vfx_ui_hud_activities_pay_activity_1"));
  EntryLook::Glow(button, BIND(_efffect2, "vfx_ui_hud_activities_pay_activity_2"), {1, 0.35f, 0.2f, 1});
  EntryLook::Picture(button.Image(BIND(_animation, "icon_pay_activity"), "sp_icon_prize_pool"));
  EntryLook::Caption(button, BIND(_compensationTime, "p_value_wounded_compensation_time"));
}

void HudActivitiesPrizePoolComponent::OnShow() {
  Listen().Event<IapPrizePoolStatusChangedEvent>(
      [this](const IapPrizePoolStatusChangedEvent& event) { UpdateData(event.data); });
  Listen().Event<IapPrizePoolInfoChangedEvent>(
      [this](const IapPrizePoolInfoChangedEvent& event) { UpdateData(event.data); });
  // Whether the feature is open is asked again when the stronghold changes.
  Listen().Event(EventConstant::CITY_STRONG_HOLD_CHANGED, &Self::AskForData);
  Listen().EverySecond(&Self::Tick);
  AskForData();
}

/// What is known shows at once, so that its neighbours don't move when the answer comes.
void HudActivitiesPrizePoolComponent::AskForData() {
  const bool isUnlocked =
      ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::ACTIVITY_CYCLE_DIAMOND_DISPLAY);
  // While the feature is locked, null hides the button and no request is sent.
  UpdateData(isUnlocked ? ModuleRefer::IapPrizePoolModule().data() : nullptr);
  if (isUnlocked) {
    ModuleRefer::IapPrizePoolModule().GetInfo();
  }
}

void HudActivitiesPrizePoolComponent::UpdateData(IapPrizePoolGetInfoData::Pointer data) {
  _data = std::move(data);
  // Guards the lines below: _data is read only if this is true, so null data simply hides
  // everything.
  const bool isRunning = _data && _data->IsOpening();
  SetVisible(_compensationBtn, isRunning);
  SetVisible(_efffect1, isRunning && !_data->IsEnding());
  SetVisible(_efffect2, isRunning && _data->IsEnding());
  _pulse.Run(*_animation, isRunning && _data->IsEnding());
  // Writes the time now instead of leaving the old text for up to a second.
  Tick();
}

void HudActivitiesPrizePoolComponent::Tick() {
  constexpr int64_t MINUTE_5 = 300;
  // With no time left the text stays as it was; hiding the button is up to UpdateData.
  if (const int64_t left = _data && _data->IsOpening() ? _data->RemainTime() : 0; left > 0) {
    // The limit itself belongs to the last five minutes: 301 is still white, 300 already has the
    // other colour.
    _compensationTime->SetColor(left > MINUTE_5 ? engine::Color(1, 1, 1) : engine::Color(0, 1, 0));
    _compensationTime->SetText(Utils::FormatSimpleTime(left));
  }
}

void HudActivitiesPrizePoolComponent::OnButtonClick() {
  // The window opens at once with what is known, and the answer to the request follows as an
  // event.
  Open<IapPrizePoolMainUIMediator>({.data = _data});
  ModuleRefer::IapPrizePoolModule().GetInfo();  // others have bought since
}
