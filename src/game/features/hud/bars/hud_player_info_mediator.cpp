// HudPlayerInfoMediator: the player's portrait, level, experience, stamina, powers and VIP level on the main
// screen.
#include "data/db/user_info.h"
#include "data/db/user_info_ext.h"
#include "engine/animation/tween.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/base/city_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/stamina/stamina_module.h"
#include "game/features/hud/power_addition_module.h"
#include "game/features/player/player_module.h"
#include "game/features/player/profile/lord_experience.h"
#include "game/features/player/profile/parameters.h"
#include "game/features/player/vip/parameters.h"
#include "game/features/player/vip/vip_module.h"
#include "game/ui/kit.h"

// Draws the portrait corner of the main screen and keeps it in step with the player's data.
// Describe lays out the panes and binds the fields, then OnOpen subscribes to both user tables and
// the stamina event and fills everything once. A change of the player's own rows runs UpdateUI,
// which writes all but the stamina. Stamina goes its own way through OnStaminaChanged and a tween.
// The cached powers decide whether a new value is written directly or handed to the power effect.
class HudPlayerInfoMediator : public Window<> {
 public:
  using Self = HudPlayerInfoMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  using PowerType = PowerAdditionModule::PowerType;

  void OnOpen() override;
  void UpdateUI();
  /// The first value is shown at once, a change through the effect for gains.
  static void UpdatePowerValue(PowerType type, const Ref<engine::Text>& text, int64_t& shown, int64_t value);
  void OnStaminaChanged();
  void OnPlayerPortrait();
  void OnVipButtonClick() { Open<VipUIMediator>(); }

  Ref<engine::Image> _panel;
  Ref<engine::Text> _textLevel;
  Ref<engine::Slider> _sliderExp;
  Ref<engine::Image> _imageIcon;
  Ref<engine::Slider> _stamina;
  Ref<engine::Text> _economicPower;
  Ref<engine::Text> _combatPower;
  Ref<engine::Button> _vipButton;
  Ref<engine::Text> _vipValue;

  // Not 0, because 0 can be a real power: a first value of 500 would then count as a gain of 500
  // and play the effect on opening.
  static constexpr int64_t NothingShown = INT64_MAX;
  int64_t cacheBattlePower = NothingShown;
  int64_t cacheEconomicPower = NothingShown;
  engine::Tween curTweenr;    // of the stamina gauge
  // Whole points, written by each step of the tween and read only when another change interrupts
  // it.
  int64_t tweeningValue = 0;  // what it shows meanwhile
};

REGISTER_WINDOW(HudPlayerInfoMediator);

void HudPlayerInfoMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud);
  Pane corner = window.Stack().Size(324, 104).At(Edge::TopLeft, {8, 6}).Light().Bold().Small().AlignLeft();
  corner.Stack().Size(262, 84).At(Edge::TopLeft, {58, 5}).Cover(BIND(_panel), "sp_panel_dark_solid");

  // The names of the powers are hidden: beside the portrait there is only room for their pictures.
  const auto addPower = [&corner](Binding value, const char* picture, const char* name, const char* label,
                                  float y) {
    corner.Image(picture).Size(24, 24).At(Edge::TopLeft, {104, y});
    corner.Text(std::move(value)).Size(124, 24).At(Edge::TopLeft, {134, y});
    corner.Text(label).Name(name).Size(10, 10).At(Edge::TopLeft, {134, y}).Hidden();
  };
  addPower(BIND(_combatPower, "p_text_player_power_combat_value"), "sp_hud_icon_combat_power",
           "p_text_battle_power", "id_battle_power", 10);
  addPower(BIND(_economicPower, "p_text_player_power_economy_value"), "sp_hud_icon_economy_power",
           "p_text_economic_power", "id_economic_power", 34);
  const auto addGauge = [&corner](Binding bar, const char* picture, const char* fill, float y) {
    corner.Bar(std::move(bar)).On(fill).Size(178, 12).At(Edge::TopLeft, {130, y});
    // The picture is 18 high and the bar 12, so 3 units up centres them on each other: a bar at 60
    // covers 60 to 72, its picture 57 to 75.
    corner.Image(picture).Size(18, 18).At(Edge::TopLeft, {108, y - 3});
  };
  addGauge(BIND(_sliderExp, "p_progress_bar_player_exp"), "sp_icon_player_exp", "sp_bar_yellow", 60);
  addGauge(BIND(_stamina, "p_progress_bar_player_vit"), "sp_icon_resource_lord_stamina", "sp_bar_green", 74);

  Pane avatar = corner.Stack()
                    .Name("p_btn_avatar")
                    .Size(96, 96)
                    .At(Edge::TopLeft, {0, 0})
                    .OnClick(&Self::OnPlayerPortrait);
  avatar.Cover({}, "sp_item_frame_5");
  avatar.Image(BIND(_imageIcon, "p_image_avatar")).Size(78, 78).At(Edge::Middle, {0, 0});
  Pane level = corner.Stack().Size(42, 30).At(Edge::TopLeft, {64, 70}).Centered();
  level.Cover({}, "sp_price_plate");
  level.Text(BIND(_textLevel, "p_text_exp_value"));

  Pane vip = corner.Stack(BIND(_vipButton, "p_btn_vip")).Size(62, 34).At(Edge::TopRight, {10, 12}).Centered();
  vip.OnClick(&Self::OnVipButtonClick).Cover({}, "sp_btn_yellow");
  vip.Text(BIND(_vipValue, "p_text_vip_value")).Size(54, 24).At(Edge::Middle, {0, 0});
}

void HudPlayerInfoMediator::OnOpen() {
  _panel->raycastTarget = true;  // a tap beside its buttons is none on the city
  // Forgets the powers of an earlier opening, so that the next values are written at once instead
  // of being played as a change.
  cacheBattlePower = cacheEconomicPower = NothingShown;
  // Generic, since the two tables have different row types. Rows of other players are passed over
  // by their uid.
  const auto update = [this](const auto& row) {
    if (row->uid == ModuleRefer::PlayerModule().Uid()) UpdateUI();
  };
  Listen().On(DBRefer::UserInfoDatabase().OnModify, update);
  Listen().On(DBRefer::UserInfoExtDatabase().OnModify, update);
  Listen().Event(EventConstant::STAMINA_CHANGED, &Self::OnStaminaChanged);
  UpdateUI();
  // UpdateUI leaves the stamina alone, so the gauge gets its starting value here, without a tween.
  _stamina->SetValue(ModuleRefer::StaminaModule().NormalizedValue());
}

void HudPlayerInfoMediator::UpdateUI() {
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  const auto& more = ModuleRefer::PlayerModule().UserInfoExt();
  if (user) {
    CustomIconLoader::Instance().RequestCustomIcon(_imageIcon.Get(), user->ImagePath(), user->icon);
    _textLevel->SetText(std::to_string(user->level));
  }
  // Experience and powers wait for both rows, while the level above needs only the first. Until
  // then the caches stay at NothingShown, so the first powers to arrive still count as first
  // values.
  if (user && more) {
    _sliderExp->SetValue(LordExperience::OfPlayer().Share());
    UpdatePowerValue(PowerType::Battle, _combatPower, cacheBattlePower, more->battle_power);
    UpdatePowerValue(PowerType::Economic, _economicPower, cacheEconomicPower, more->economic_power);
  }
  const VipModule& vip = ModuleRefer::VipModule();
  _vipValue->SetText(Utils::I18N("id_vip_num", "0", vip.UserVipLevel()));
  SetGray(_vipButton, !vip.IsVipActive());
}

// Passes the effect the signed difference and a callback that writes the new total: from 1000 to
// 1200 it gets 200, from 1000 to 900 it gets -100. An equal value does nothing, which matters
// because UpdateUI also runs for changes that leave the powers as they were.
void HudPlayerInfoMediator::UpdatePowerValue(PowerType type, const Ref<engine::Text>& text, int64_t& shown,
                                             int64_t value) {
  // Captures copies, not the parameters by reference, because the effect keeps this callback and
  // may run it after the call has returned. The text is tested for the same reason.
  const auto show = [text, value] {
    if (text) {
      text->SetText(AmountFormat::Whole(value));
    }
  };
  if (shown == NothingShown) {
    show();
  } else if (value != shown) {
    ModuleRefer::PowerAdditionModule().ShowEffect(
        std::make_shared<PowerAdditionModule::Data>(type, value - shown, show));
  }
  // Stored at once, even if the effect has yet to write the text. Changes from 1000 to 1200 and
  // then to 1250 are thus played as 200 and 50, not as 200 and 250.
  shown = value;
}

void HudPlayerInfoMediator::OnStaminaChanged() {
  const StaminaModule& stamina = ModuleRefer::StaminaModule();
  // Continues from what the gauge shows, to avoid a jump. If a tween from 50 to 80 is interrupted
  // at 62 by a new value of 90, the next one runs from 62 to 90. This must be read before the old
  // tween is stopped.
  const int64_t from = curTweenr.IsPlaying() ? tweeningValue : stamina.GetLastStamina();
  // At least 1, since it is the divisor below.
  const auto maximum = static_cast<float>(std::max<int64_t>(stamina.GetMaxStamina(), 1));
  const auto show = [this, maximum](float value) {
    // Cuts off the fraction, so the gauge moves in whole points: 62.7 of 100 is shown as 0.62.
    tweeningValue = static_cast<int64_t>(value);
    _stamina->SetValue(static_cast<float>(tweeningValue) / maximum);
  };
  // Two running tweens would write the same slider and tweeningValue in turn.
  curTweenr.Stop();
  curTweenr = engine::TweenValue(this, static_cast<float>(from),
                                 static_cast<float>(stamina.GetCurrentStamina()), 2, show);
}

void HudPlayerInfoMediator::OnPlayerPortrait() {
  RaiseEvent(SpecialButtonClickEvent(UINameConstant::HudPlayerInfoMediator, "p_btn_avatar"));
  Open<PlayerProfileUIMediator>();
}
