// HudCityPveUIMediator: the player and his military orders over the expedition's map.
// CityPVEHeadUIMediator: a sign over a place of the city that counts a special level down and leads there.
// CityPVEGuideUIMediator: asks whether to go to a special level that has just come up.
#include "data/config/lord.h"
#include "data/config/resources.h"
#include "data/db/user_info.h"
#include "data/db/user_info_ext.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/base/module_refer.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/expedition/countdown.h"
#include "game/features/expedition/parameters.h"
#include "game/features/player/player_module.h"
#include "game/features/player/profile/parameters.h"
#include "game/features/player/vip/parameters.h"
#include "game/features/player/vip/vip_module.h"
#include "game/shell/goto_utils.h"
#include "game/ui/kit.h"
#include "game/ui/scene/scene_ui_mediator.h"

class HudCityPveUIMediator : public Window<> {
 public:
  using Self = HudCityPveUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUi();
  void UpdateExp();
  void UpdateCityPveStamina();
  void OnAvatarClick() { Open<PlayerProfileUIMediator>(); }
  void OnVipClick() { Open<VipUIMediator>(); }
  void OnAddPveStaminaClick() { Open<CityPveStaminaUseUIMediator>(); }

  Ref<engine::Image> _avatarImage;
  Ref<engine::Slider> _expSlider;
  Ref<engine::Text> _levelText;
  Ref<engine::Button> _vipButton;
  Ref<engine::Text> _vipText;
  Ref<engine::Text> _pveStaminaText;
};
REGISTER_WINDOW(HudCityPveUIMediator);

void HudCityPveUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Plain();
  Pane all = window.Stack().Grow();
  Pane player = all.Row().On("sp_panel_dark").Size(400, 104).At(Edge::TopLeft, {12, 12}).Light();
  // The whole portrait is the button; the picture inside it is filled in later by UpdateUi.
  Pane portrait =
      player.Stack().Size(84, 84).On("sp_btn_round").Name("p_btn_avatar").OnClick(&Self::OnAvatarClick);
  portrait.Image(BIND(_avatarImage, "p_image_avatar")).Size(72, 72).At(Edge::Middle, {});
  Pane facts = player.Column().Spacing(6);
  // Despite its object's name, the caption shows the player's level; the experience is seen only
  // in how full the bar is.
  facts.Bar(BIND(_expSlider, "p_progress_bar_player_exp")).Caption(BIND(_levelText, "p_text_exp_value"));
  Pane row = facts.Row();
  row.Button(BIND(_vipButton, "p_btn_vip"), "", &Self::OnVipClick)
      .Caption(BIND(_vipText, "p_text_vip_value"))
      .Yellow()
      .Size(84, 40);
  row.Amount("sp_icon_military_orders", BIND(_pveStaminaText, "p_value_military_orders"));
  row.IconButton({}, "sp_btn_plus", &Self::OnAddPveStaminaClick).Name("p_btn_plus").Size(36, 36);
}

// Fills everything once by hand, since the listeners only bring later changes. Either database
// triggers a full refresh, because the level comes from one record and the experience from the
// other.
void HudCityPveUIMediator::OnOpen() {
  UpdateUi();
  Listen().On(DBRefer::UserInfoDatabase().OnChanged, &Self::UpdateUi);
  Listen().On(DBRefer::UserInfoExtDatabase().OnChanged, &Self::UpdateUi);
  // The clock refreshes only the military orders; the rest waits for a change in a database.
  Listen().EverySecond(&Self::UpdateCityPveStamina);
}

void HudCityPveUIMediator::UpdateUi() {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // Until there is a user record the picture stays as it is, while the other parts are still
  // updated.
  if (const auto& user = player.UserInfo()) {
    CustomIconLoader::Instance().RequestCustomIcon(_avatarImage.Get(), user->ImagePath(), user->icon, false);
  }
  UpdateExp();
  const auto& more = player.UserInfoExt();
  // Without the extended record the VIP level is shown as 0.
  _vipText->SetText(
      Utils::I18N("id_vip_num", "0", more ? ConfigRefer::VipConfig().GetVipLevel(more->vip_points) : 0));
  SetGray(_vipButton, !ModuleRefer::VipModule().IsVipActive());
  UpdateCityPveStamina();
}

// Shows how far the player is between the total needed for his level and the total needed for the
// next. If either record is absent, both the bar and the level keep what they showed before.
void HudCityPveUIMediator::UpdateExp() {
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  const auto& more = ModuleRefer::PlayerModule().UserInfoExt();
  if (!user || !more) {
    return;
  }
  const auto& levels = ConfigRefer::LordLevelConfig();
  const auto level = static_cast<int32_t>(user->level);
  const auto* own = levels.FindByLevel(level);
  // At the highest level there is no next one to measure against, so this stays null and the bar
  // is shown full.
  const auto* next = level >= levels.MaxLevel() ? nullptr : levels.FindByLevel(level + 1);
  // The next total must be greater than the own one, or the division below would be by zero or by
  // a negative number. A level that is not in the config also ends up with a full bar.
  const bool isGrowing = own && next && next->TotalExperience > own->TotalExperience;
  // With 1000 needed for this level, 1500 for the next and 1200 gathered, this is 200 / 500 = 0.4.
  // The casts keep the division from being cut to a whole number.
  _expSlider->SetValue(isGrowing ? static_cast<float>(more->xp - own->TotalExperience) /
                                       static_cast<float>(next->TotalExperience - own->TotalExperience)
                                 : 1);
  _levelText->SetText(std::to_string(level));
}

void HudCityPveUIMediator::UpdateCityPveStamina() {
  // `user` is the extended record here, not the plain one as in UpdateUi. Without it the text
  // stays unchanged.
  if (const auto& user = ModuleRefer::PlayerModule().UserInfoExt()) {
    _pveStaminaText->SetText(AmountFormat::Whole(user->MilitaryOrders()) + "/" +
                             AmountFormat::Whole(user->MaxMilitaryOrders()));
  }
}

// ---- The sign in the city ----

class CityPVEHeadUIMediator : public Window<CityHeadUIMediator::CityHeadUIParameter, CityHeadUIMediator> {
 public:
  using Self = CityPVEHeadUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void ShowTime();
  void OnClick() { ModuleRefer::CityPVEModule().GotoSpecialLevel(); }

  Ref<engine::Text> _leftTimeTxt;
};
REGISTER_WINDOW(CityPVEHeadUIMediator);

void CityPVEHeadUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::SceneUI).Plain().Sample([] {
    OfferSampleTreasure();
    return CityHeadUIMediator::CityHeadUIParameter();
  });
  Pane sign = window.Column().On("sp_bubble").Size(150, 120).Centered().Spacing(0).Name("p_btn_collect");
  // The click lies on the whole bubble, so the icon and the time react as well.
  sign.OnClick(&Self::OnClick);
  sign.Image("sp_icon_pve_city_specific_missions").Size(64, 64);
  sign.Text(BIND(_leftTimeTxt, "p_value_time")).Small().Bold();
}

void CityPVEHeadUIMediator::OnOpen() {
  // Called at once so the sign has its time before the first second has passed. If the special
  // level is already over, the sign closes right here.
  ShowTime();
  Listen().EverySecond(&Self::ShowTime);
}

void CityPVEHeadUIMediator::ShowTime() {
  const int64_t left = ModuleRefer::CityPVEModule().GetSpecialLeftTime();
  // Zero counts as over: at 1 the time is still written, at 0 the sign closes itself.
  if (left > 0) {
    _leftTimeTxt->SetText(ExpeditionCountdown::Text(left));
  } else {
    CloseSelf();
  }
}

// ---- The question ----

class CityPVEGuideUIMediator : public Window<> {
 public:
  using Self = CityPVEGuideUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("id_uppercase_trail_treasure").Size(720, 0).Scene("CityPVEScene");
    Pane talk = window.CardRow();
    talk.Image("sp_portrait_merlow").Size(150, 150);
    talk.Paragraph("trail_treasure_description").Name("p_text_talk");
    Pane foot = window.Foot();
    foot.Button("id_uppercase_not_now", &Self::Later).Name("p_btn_later");
    foot.Button("id_uppercase_go_to", &Self::Now).Name("p_btn_now");
  }

 private:
  void OnOpen() override {
    // The check runs each second as well as on opening, so the question also goes away when the
    // level ends while the player is still thinking.
    Listen().EverySecond(&Self::CloseWhenGone);
    CloseWhenGone();
  }
  /// It may have waited for a long time until the player was free.
  void CloseWhenGone() {
    if (ModuleRefer::CityPVEModule().GetSpecialLeftTime() <= 0) CloseSelf();
  }
  // The answer is not recorded here; the window just closes.
  void Later() { CloseSelf(); }
  void Now() {
    // The question is closed before the jump starts, so it does not stay in the way of what
    // GotoSpecialLevel does.
    CloseSelf();
    ModuleRefer::CityPVEModule().GotoSpecialLevel();
  }
};
REGISTER_WINDOW(CityPVEGuideUIMediator);
