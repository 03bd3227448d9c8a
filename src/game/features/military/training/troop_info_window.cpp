// TrainingTroopInfoUIMediator: what a kind of troops is good for, and dismissing some of them.
#include "data/config/troops.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/military/training/parameters.h"
#include "game/features/military/training/training_module.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/kit.h"

/// One rated property, as a bar.
class TroopInfoPropertyItem : public BaseComponent {
 public:
  using Self = TroopInfoPropertyItem;
  static void Describe(WindowDescription<Self>& part);

  void SetData(std::string_view propertyNameKey, float propertyValue, float maxPropertyValue);

 private:
  Ref<engine::Text> _textPropertyName;
  Ref<engine::Slider> _progressBar;
  Ref<engine::Text> _textPropertyValue;
};

REGISTER_PART(TroopInfoPropertyItem);

void TroopInfoPropertyItem::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Text(BIND(_textPropertyName));
  row.Bar(BIND(_progressBar)).Caption(BIND(_textPropertyValue));
}

void TroopInfoPropertyItem::SetData(std::string_view propertyNameKey, float propertyValue,
                                    float maxPropertyValue) {
  _textPropertyName->SetText(Utils::I18N(propertyNameKey));
  _textPropertyValue->SetText(Format("{0}", propertyValue));
  // The bar takes a fraction while the caption shows the plain value: 5 of 20 gives 0.25. The
  // maximum must not be 0.
  _progressBar->SetValue(propertyValue / maxPropertyValue);
}

// The figures and ratings come from the unit's configuration, while the slider and the button
// depend on how many of the unit are in the city. UpdateUI refreshes both parts, on opening, on
// goods changes and after a dismissal.
class TrainingTroopInfoUIMediator : public Window<TrainingTroopInfoParameter> {
 public:
  using Self = TrainingTroopInfoUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUI();
  void ShowProperties(const UnitStatsConfigCell& unit);
  void UpdateButtonState();
  void OnButtonDismissClicked();

  Ref<engine::Text> _title;
  Ref<engine::Image> _imageTroop;
  Ref<engine::Text> _textTypeValue;
  Ref<engine::Text> _textPowerValue;
  Ref<engine::Text> _textLoadValue;
  Ref<engine::Text> _textSpeedValue;
  Ref<PartList> _properties;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Button> _buttonDismiss;
};

REGISTER_WINDOW(TrainingTroopInfoUIMediator);

void TrainingTroopInfoUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title)).Sample([] {
    return TrainingTroopInfoParameter{.UnitInternalId = ConfigRefer::UnitStatsConfig().s2i("infantry_t1")};
  });
  auto [picture, figures, ratings] = window.Columns(2, 3, 3);
  picture.Stage().Image(BIND(_imageTroop));

  Pane general = figures.Card().Grow();
  general.Heading("training_general");
  general.Figure("id_type", BIND(_textTypeValue));
  general.Figure("id_power", BIND(_textPowerValue));
  general.Figure("id_load", BIND(_textLoadValue));
  general.Figure("id_speed", BIND(_textSpeedValue));

  Pane combat = ratings.Card().Grow();
  combat.Heading("training_in_battle");
  combat.Repeat<TroopInfoPropertyItem>(BIND(_properties));

  Pane dismiss = window.Card();
  dismiss.Heading("training_dismiss_heading");
  dismiss.Part(BIND(_slider));
  window.Foot().Button(BIND(_buttonDismiss), "id_uppercase_dismiss", &Self::OnButtonDismissClicked).Red();
}

void TrainingTroopInfoUIMediator::OnOpen() {
  Listen().Event<GoodsChangedEvent>(&Self::UpdateUI);
  // Every move of the slider rechecks the button, so it turns grey again when the count returns to
  // 0.
  Listen().On(_slider->valueChanged, &Self::UpdateButtonState);
  UpdateUI();
}

void TrainingTroopInfoUIMediator::UpdateUI() {
  if (const auto* unit = ConfigRefer::UnitStatsConfig().Find(Given().UnitInternalId)) {
    ShowProperties(*unit);
  }
  const int32_t unit = Given().UnitInternalId;
  // Uses the units in the city and not the total owned that the training window displays, so the
  // two numbers can differ. This runs even if the unit has no configuration cell, as it needs only
  // the id.
  _slider->SetupFor(unit, 0, 0, ModuleRefer::TrainingModule().GetUnitCountInCity(unit));
  // Called explicitly, so the button is right even when setting up the slider does not report a
  // change.
  UpdateButtonState();
}

void TrainingTroopInfoUIMediator::ShowProperties(const UnitStatsConfigCell& unit) {
  const auto* troopClass = unit.TroopClass2Cell();
  _title->SetText(unit.LocName());
  ShowSprite(_imageTroop, unit.ImagePath());
  // A unit without a class gets an empty text, which also removes whatever was there before.
  _textTypeValue->SetText(troopClass ? Utils::I18N(troopClass->Name) : "");
  _textPowerValue->SetText(AmountFormat::Short(unit.BattlePower));
  _textLoadValue->SetText(Utils::BigNumberString(unit.Load));
  _textSpeedValue->SetText(std::to_string(unit.SpeedLevel));

  // The level that fills a bar completely; level 10 fills half of it.
  constexpr float HighestLevel = 20;
  // Pairs each label key with its level; the order here is the order of the bars.
  const std::pair<const char*, int32_t> levels[] = {{"id_health", unit.HealthLevel},
                                                    {"id_attack", unit.AttackLevel},
                                                    {"id_defense", unit.DefenseLevel},
                                                    {"id_lethality", unit.DamageLevel}};
  // UpdateUI can run many times while the window is open, and without this each run would append
  // four more bars.
  _properties->Clear();
  for (const auto& [name, level] : levels) {
    _properties->Add<TroopInfoPropertyItem>().SetData(name, static_cast<float>(level), HighestLevel);
  }
}

void TrainingTroopInfoUIMediator::UpdateButtonState() {
  // This changes how the button looks; the click handler makes the same test itself and does not
  // rely on the grey state.
  SetGray(_buttonDismiss, _slider->CurCount() <= 0);
}

void TrainingTroopInfoUIMediator::OnButtonDismissClicked() {
  if (_slider->CurCount() <= 0) {
    return;
  }
  // Kept as a copy for both the question and the request, so the amount sent is the one the player
  // confirmed, even if the slider or the stock changes while the question is open.
  const int64_t count = _slider->CurCount();
  // The unit's name is taken from the title, which ShowProperties has set, so no second
  // configuration lookup is needed.
  Ask("id_uppercase_dismiss_troops", "hospital_dismiss_troops_confirm", "0", _title->GetText(), "1",
      AmountFormat::Whole(count))
      .Risky()
      .OnYes(this, [this, count] {
        ModuleRefer::TrainingModule()
            .SendDismissRequest(Given().UnitInternalId, count, _buttonDismiss)
            .Then(this, [this] {
              // The chosen count is spent, so it goes back to 0 before UpdateUI sets the slider up
              // with the new number in the city.
              _slider->SetCurCount(0);
              UpdateUI();
            });
      });
}
