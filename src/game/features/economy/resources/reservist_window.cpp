// ReservistDetialUIMediator: how fast reservists come, and filling them up for diamonds.
#include "game/base/module_refer.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/kit.h"
#include "net/requests/city.h"

// Shows how many reservists there are, how fast they grow and when they are full, and sells
// filling them up at once. OnOpen sets the speed, draws the rest and has UpdateReservist repeat
// each second, so amounts, time and price stay current. A click on the button asks for diamonds
// first; agreeing sends the request, and its success comes back to OnFullReservistCallback.
class ReservistDetialUIMediator : public Window<> {
 public:
  using Self = ReservistDetialUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateReservist();
  void OnInstantRecoverClick();
  void OnFullReservistCallback();
  // The price is that of the time still to wait until the reservists are full, so it comes from
  // the same recover time that the window displays.
  static int64_t Price() {
    return FormulaHelper::Time2Diamond(
        static_cast<float>(ModuleRefer::ResourceModule().ReservistRecoverTime()), TimeCategory::Reservist);
  }

  Ref<engine::Image> _statusIcon;
  Ref<engine::Text> _recoverSpeed;
  Ref<engine::Slider> _slider;
  Ref<engine::Text> _reservistAmount;
  Ref<engine::Text> _recoverInfo;
  Ref<engine::Button> _btnInstant;
  Ref<PriceTag> _amount;
};
REGISTER_WINDOW(ReservistDetialUIMediator);

void ReservistDetialUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_reservists");
  Pane stage = window.Stage().Size(0, 170);
  stage.Image(BIND(_statusIcon, "p_icon_status"));
  window.Paragraph("reservists_explanation");
  Pane card = window.Card().Centered();
  card.Text(BIND(_recoverSpeed, "p_text_speed")).Bold();
  card.Bar(BIND(_slider, "p_progress")).Caption(BIND(_reservistAmount, "p_text_amount"));
  card.Text(BIND(_recoverInfo, "p_text_recover"));
  window.Foot()
      .Button(BIND(_btnInstant, "p_btn_instant"), "id_uppercase_fill_up", &Self::OnInstantRecoverClick)
      .Price(BIND(_amount));
}

void ReservistDetialUIMediator::OnOpen() {
  // The multiple is written on opening and isn't part of the refresh each second, unlike the icon,
  // which UpdateReservist chooses anew.
  _recoverSpeed->SetText(
      Format("{0} {1}", Utils::I18N("id_reservist_multiplier"),
             NumUtils::Format(FormulaHelper::GetResevistProductionUnitRatio(),
                              NumRuleType::SHOW_ORIGINAL_NUMBERS, RoundOffType::TRUNC_MANTISSA)));
  UpdateReservist();
  Listen().EverySecond(&Self::UpdateReservist);
  Listen().Success<CityFullReservistParameter>(&Self::OnFullReservistCallback);
}

void ReservistDetialUIMediator::UpdateReservist() {
  const ResourceModule& resources = ModuleRefer::ResourceModule();
  _reservistAmount->SetText(Format("{0}/{1}", AmountFormat::Short(resources.Reservist()),
                                   AmountFormat::Short(resources.ReservistMax())));
  _recoverInfo->SetText(Format("{0} {1}", Utils::I18N("id_reservist_time_full"),
                               Utils::FormatSimpleTime(resources.ReservistRecoverTime())));
  _slider->SetValue(resources.reservistProgress());
  ShowSprite(_statusIcon, FormulaHelper::GetReservistIcon());
  _amount->ShowDiamonds(Price());
  // With the reservists at their maximum there is nothing to fill up, so the button is disabled
  // until the amount falls below it.
  BrimGUIUtils::ButtonEnable(*_btnInstant, resources.Reservist() < resources.ReservistMax());
}

void ReservistDetialUIMediator::OnInstantRecoverClick() {
  NLogger::Trace("OnInstantRecoverClick");
  // The price is captured at the click. The request thus carries the amount of that moment, even
  // if the refresh has changed the price tag while the player was thinking.
  const auto recover = [this, price = Price()] {
    ModuleRefer::ResourceModule().SendFullReservistRequest(
        std::make_shared<CityFullReservistParameter>(price), _btnInstant->Get<engine::RectTransform>());
  };
  // The order is bound weakly to the window because it needs the window's button when it runs.
  AskForDiamonds("id_uppercase_confirm", Utils::I18N("reservists_enlist_instant_confirm"), Price(),
                 Weakly(this, recover));
}

void ReservistDetialUIMediator::OnFullReservistCallback() {
  // Draws the new amount at once instead of leaving the old one until the next second.
  UpdateReservist();
  Toast("toast_recovery_max_fill_success");
}
