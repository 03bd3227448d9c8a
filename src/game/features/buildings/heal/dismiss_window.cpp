// DismissUIMediator: asks how many wounded or damaged units to give up.
#include "data/config/resources.h"
#include "data/config/troops.h"
#include "data/db/alliance_hospital.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/alliance_territory/hospital/alliance_hospital_module.h"
#include "game/features/buildings/heal/parameters.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/kit.h"

// Asks how many units of one kind to give up, has the player confirm, and sends the request. The
// heal type in the parameter steers each step: where the name and picture come from, which count
// limits the slider, and which module method sends the request. The limit is worked out again
// whenever goods or the alliance hospital's rows change while the window is open.
class DismissUIMediator : public Window<DismissParameter> {
 public:
  using Self = DismissUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("id_uppercase_dismiss_troops").Sample([] {
      const auto& wounded = ModuleRefer::HealModule().HealUnitsDict(HealType::Hospital);
      // The sample takes the first wounded unit of the city hospital, and falls back on
      // infantry_t1 when nobody is wounded.
      return DismissParameter{.unitId = wounded.empty() ? ConfigRefer::UnitStatsConfig().s2i("infantry_t1")
                                                        : wounded.begin()->first};
    });
    Pane row = window.Row();
    row.Stage().Size(150, 150).Image(BIND(_picture));
    row.Paragraph(BIND(_description, "p_text_description"));
    window.Card().Part(BIND(_slider, "p_group_slider"));
    window.Foot()
        .Button(BIND(_dismissBtn, "p_btn_dismiss"), "id_uppercase_dismiss", &Self::OnDismissClick)
        .Red();
  }

 private:
  using HealType = HealModule::HealType;

  void OnOpen(const DismissParameter& given) override;
  void ShowLimit();
  // A count of zero leaves nothing to dismiss, so the button is off until the slider is moved.
  void OnValueChanged(int64_t count) { BrimGUIUtils::ButtonEnable(*_dismissBtn, count > 0); }
  void OnDismissClick();
  SentRequest Dismiss(int64_t amount);

  Ref<engine::Image> _picture;
  Ref<engine::Text> _description;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Button> _dismissBtn;
};
REGISTER_WINDOW(DismissUIMediator);

namespace {

/// The name and the picture.
std::pair<std::string, std::string> LookOf(const DismissParameter& given) {
  // For this type unitId is the id of a resource, not of a troop, so it has to be looked up in
  // another table. An id that is not found gives an empty name and picture in both branches.
  if (given.HealType == HealModule::HealType::RecyleCenter) {
    const auto* resource = ConfigRefer::ResourceMainConfig().Find(given.unitId);
    return resource ? std::pair(resource->LocName(), resource->Icon) : std::pair<std::string, std::string>();
  }
  const auto* troop = ConfigRefer::UnitStatsConfig().Find(given.unitId);
  return troop ? std::pair(troop->LocName(), troop->ImagePath()) : std::pair<std::string, std::string>();
}

/// Those who are being treated stay.
int64_t UnitsToDismiss(const DismissParameter& given) {
  // The alliance hospital keeps its own counts, which are not part of HealUnitsDict.
  if (given.HealType == HealModule::HealType::AllianceHospital) {
    return ModuleRefer::AllianceHospitalModule().UntreatedOf(given.unitId);
  }
  const HealUnits units = ModuleRefer::HealModule().HealUnitsDict(given.HealType).Get(given.unitId);
  // With 120 units in all and 45 under treatment, 75 can be dismissed.
  return units.total - units.healing;
}

}  // namespace

void DismissUIMediator::OnOpen(const DismissParameter& given) {
  const auto [name, picture] = LookOf(given);
  _description->SetText(Utils::I18N("hospital_dismiss_troops_description", "0", name));
  ShowSprite(_picture, picture);
  ShowLimit();
  Listen().On(_slider->valueChanged, &Self::OnValueChanged);
  Listen().Event<GoodsChangedEvent>(&Self::ShowLimit);  // it also tells of the city's wounded
  Listen().On(DBRefer::AllianceHospitalDatabase().OnBatchChanged, &Self::ShowLimit);
}

// Also runs as a listener, so it reads the count afresh each time. OnValueChanged is called by
// hand so that the button fits the slider's count even if setting the slider up sends no signal.
void DismissUIMediator::ShowLimit() {
  _slider->SetupFor(Given().unitId, 0, 0, UnitsToDismiss(Given()));
  OnValueChanged(_slider->CurCount());
}

void DismissUIMediator::OnDismissClick() {
  // Read before the question is asked and captured by value. The slider may be set up again while
  // the question is open, and the number sent must be the one the player confirmed.
  const int64_t amount = _slider->CurCount();
  Ask("id_uppercase_dismiss_troops", "hospital_dismiss_troops_confirm", "0", LookOf(Given()).first, "1",
      AmountFormat::Whole(amount))
      .Risky()
      .OnYes(this, [this, amount] { Dismiss(amount).Then(this, &Self::CloseSelf); });
}

SentRequest DismissUIMediator::Dismiss(int64_t amount) {
  HealModule& heal = ModuleRefer::HealModule();
  const int32_t unit = Given().unitId;
  switch (Given().HealType) {
    case HealType::RecyleCenter:
      return heal.SendDiscardRepairUnits(unit, amount, _dismissBtn);
    case HealType::AllianceHospital:
      return ModuleRefer::AllianceHospitalModule().SendDismissTroopsRequest(unit, amount, _dismissBtn);
    // The city hospital is handled here, together with any type not named above.
    default:
      return heal.SendDismissHealUnits(unit, amount, _dismissBtn);
  }
}
