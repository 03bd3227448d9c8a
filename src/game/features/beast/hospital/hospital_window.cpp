// BeastHospitalUIMeidator: the beast that is being treated, and those that could be next.
#include "data/db/city_tile.h"
#include "engine/animation/tween.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/growth/beast_level_bar.h"
#include "game/features/beast/parameters.h"
#include "game/features/beast/parts/beast_icon_component.h"
#include "game/features/city/window_parameters.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/ui/costs/ask_for_diamonds.h"

// Runs the hospital: a list of the player's beasts on one side, the patient and its treatment on
// the other. UpdateUI sorts the list and finds the patient, on opening and when the beast data
// change; UpdateBeastInHospital runs each frame and chooses the ward's state from the patient and
// the hospital's job. A cell reports a choice through onSelect to the window, which checks the
// beast, asks the player and sends the request. The clicks don't alter the view themselves; it
// follows the data.
struct HospitalBeastData {
  BeastPointer beast;
  BeastIconComponent::Callback onSelect;
};

class HospitalBeastComponent : public ListCell<HospitalBeastData> {
 public:
  using Self = HospitalBeastComponent;
  static void Describe(WindowDescription<Self>& cell) {
    Pane card = cell.Size(0, 126).CardRow();
    card.Part(BIND(_beastIconComponent));
    Pane facts = card.Column();
    facts.Heading(BIND(_textBeastName));
    facts.Bar(BIND(_sliderEnergy)).Caption(BIND(_textEnergy, "p_value_stamina"));
    card.Stack()
        .Size(170, 60)
        .Button(BIND(_buttonSelect, "p_btn_select"), "id_uppercase_heal", &Self::OnButtonSelectClicked)
        .Green()
        .Grow();
  }

 private:
  void OnFeed(const HospitalBeastData& entry) override {
    const BeastDatabaseCell& beast = *entry.beast;
    const int32_t full = ModuleRefer::BeastModule().GetMaxStamina();
    _beastIconComponent->SetData(entry.beast, entry.onSelect);
    _textBeastName->SetText(Beasts::NameOf(beast.i_beast));
    _sliderEnergy->SetValue(Beasts::Share(beast.stamina, full));
    _textEnergy->SetText(ProgressText(beast.stamina, full));
    // The button is there only for a beast that can be treated now, such as one at home with 60 of
    // 100 stamina. The icon gets the same callback without this condition, which is why
    // OnSelectButtonClicked makes its own checks.
    SetVisible(_buttonSelect, beast.is_healing == 0 && beast.march_id == 0 && beast.stamina < full);
  }
  void OnButtonSelectClicked() { Item().onSelect(Item().beast); }

  Ref<BeastIconComponent> _beastIconComponent;
  Ref<engine::Text> _textBeastName;
  Ref<engine::Slider> _sliderEnergy;
  Ref<engine::Text> _textEnergy;
  Ref<engine::Button> _buttonSelect;
};

REGISTER_PART(HospitalBeastComponent);

class BeastHospitalUIMeidator : public Window<> {
 public:
  using Self = BeastHospitalUIMeidator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // The order matches the three cards that Describe adds to _ward: the hint, the running treatment
  // and the healed beast. A new state needs its card in the same place.
  enum class Ward { NotInUse, Healing, Healed };

  void OnOpen() override;
  void UpdateUI();
  void UpdateBeastInHospital();
  std::shared_ptr<IJob> Treatment() const;
  void OnSelectButtonClicked(const BeastPointer& beast);
  void OnButtonSpeedUpClicked();
  void OnButtonInstantHealClicked();
  void OnButtonCollectClicked();

  Ref<engine::Image> _imageHospital;
  Ref<BeastIconComponent> _currentSelectBeastIcon;
  Ref<StateSwitch> _ward;
  Ref<engine::Image> _imageOnGoning;
  Ref<engine::Slider> _sliderLeftTime;
  Ref<engine::Text> _textLeftTime;
  Ref<engine::Button> _buttonInstantHeal;
  Ref<PriceTag> _textDiamondInstantCost;
  Ref<engine::Button> _buttonCollect;
  Ref<TableView> _beasts;
  // The patient as of the last UpdateUI, or null. The frame update and the buttons read it instead
  // of searching the beasts again.
  BeastPointer _beastInHospital;
};

REGISTER_WINDOW(BeastHospitalUIMeidator);

namespace {

/// Those who need the hospital most come first, its patient last.
int PlaceInQueue(const BeastDatabaseCell& beast, int32_t maxStamina) {
  const bool isOutside = beast.is_healing == 0;
  if (isOutside && beast.stamina <= 0) return 1;
  if (isOutside && beast.stamina < maxStamina) return 2;
  if (beast.is_defend != 0) return 4;
  if (beast.march_id != 0) return 5;
  if (isOutside) return 3;
  // Only beasts with is_healing set get this far, so 7 is left for negative values.
  return beast.is_healing >= 1 ? 6 : 7;
}

}  // namespace

void BeastHospitalUIMeidator::Describe(WindowDescription<Self>& window) {
  window.Screen("beast_hospital_title");
  auto [left, right] = window.Columns(4, 5);
  Pane stage = left.Stage();
  stage.Image(BIND(_imageHospital), "sp_building_beast_hospital");
  stage.Part(BIND(_currentSelectBeastIcon)).At(Edge::TopLeft, {16, 16});
  Pane ward = left.States(BIND(_ward)).Size(0, 170).Centered();
  ward.Card().Paragraph("beast_hospital_hint");
  Pane healing = ward.Card();
  Pane time = healing.Row();
  time.Image(BIND(_imageOnGoning), "sp_icon_heal").Size(44, 44);
  time.Bar(BIND(_sliderLeftTime)).Caption(BIND(_textLeftTime, "p_text_left_time"));
  Pane buttons = healing.Foot();
  buttons
      .Button(BIND(_buttonInstantHeal, "p_btn_instant"), "id_uppercase_instant_recovery",
              &Self::OnButtonInstantHealClicked)
      .Yellow()
      .Price(BIND(_textDiamondInstantCost));
  buttons.Button("id_uppercase_speed_up", &Self::OnButtonSpeedUpClicked).Name("p_btn_speed_up");
  Pane healed = ward.Card();
  healed.Heading("beast_hospital_healed");
  healed.Foot().Button(BIND(_buttonCollect, "p_btn_collect"), "id_uppercase_collect",
                       &Self::OnButtonCollectClicked);
  right.List<HospitalBeastComponent>(BIND(_beasts)).Empty("beast_no_beasts_description");
}

void BeastHospitalUIMeidator::OnOpen() {
  // Without a hospital the window closes before the tween and the listeners are set up.
  if (!ModuleRefer::BeastModule().GetBeastHospital()) {
    NLogger::Error("can not find beast hospital in city.");
    return CloseSelf();
  }
  // Fades to 0.3 and back without end, since -1 sets no limit to the loops and Yoyo runs every
  // second one backwards.
  engine::TweenAlpha(*_imageOnGoning, 0.3f, 1)
      .SetEase(engine::Ease::Linear)
      .SetLoops(-1, engine::Tween::Loop::Yoyo);
  UpdateUI();
  Listen().On(DBRefer::BeastDatabase().OnChanged, &Self::UpdateUI);
  // The time left and the price move with the clock and not with the beast data, so they need a
  // refresh each frame. It also turns the ward to Healed once the job is gone.
  Listen().EveryFrame(&Self::UpdateBeastInHospital);
}

void BeastHospitalUIMeidator::UpdateUI() {
  auto beasts = DBRefer::BeastDatabase().GetAllBeastsByUid(Beasts::PlayerUid());
  std::ranges::sort(beasts, {},
                    [full = ModuleRefer::BeastModule().GetMaxStamina()](const BeastPointer& beast) {
                      // The beast's id settles ties, so beasts with the same place don't swap rows
                      // from one update to the next.
                      return std::pair(PlaceInQueue(*beast, full), beast->i_beast);
                    });
  std::vector<HospitalBeastData> entries;
  // Reset first, or a beast that has left the hospital would remain its patient.
  _beastInHospital = nullptr;
  for (const BeastPointer& beast : beasts) {
    entries.push_back({beast, To<&Self::OnSelectButtonClicked>(this)});
    // A beast that isn't healing leaves the patient found so far in place.
    _beastInHospital = beast->is_healing != 0 ? beast : _beastInHospital;
  }
  _beasts->SetItems(entries);
  const BeastConfigCell* patient = _beastInHospital ? Beasts::RowOf(_beastInHospital->i_beast) : nullptr;
  ShowSprite(_imageHospital, patient ? patient->ImageBig : "sp_building_beast_hospital");
  SetVisible(_currentSelectBeastIcon, _beastInHospital != nullptr);
  _currentSelectBeastIcon->SetData(_beastInHospital);
  // Called here too, so that the ward fits the new patient at once and not only from the next
  // frame on.
  UpdateBeastInHospital();
}

// Null without a hospital, and also when the job module has no job under the hospital's id. With a
// patient present, the callers take the second case as the end of the treatment.
std::shared_ptr<IJob> BeastHospitalUIMeidator::Treatment() const {
  const auto hospital = ModuleRefer::BeastModule().GetBeastHospital();
  return hospital ? ModuleRefer::JobModule().GetUserJob(hospital->task_job_id) : nullptr;
}

void BeastHospitalUIMeidator::UpdateBeastInHospital() {
  const auto job = _beastInHospital ? Treatment() : nullptr;
  // The beast stays a patient after its job has gone, until its data change. That state, a patient
  // without a job, is the one in which it can be collected.
  _ward->Show(!_beastInHospital ? Ward::NotInUse : job ? Ward::Healing : Ward::Healed);
  if (job) {
    // Measures what is left and not what is done, so the bar runs down as the treatment goes on.
    _sliderLeftTime->SetValue(Beasts::Share(job->LeftTime(), job->Duration()));
    _textLeftTime->SetText(Utils::FormatSimpleTime(job->LeftTime()));
    _textDiamondInstantCost->ShowDiamonds(
        FormulaHelper::Time2Diamond(static_cast<float>(job->LeftTime()), TimeCategory::BeastHealing));
  }
}

void BeastHospitalUIMeidator::OnSelectButtonClicked(const BeastPointer& beast) {
  BeastModule& beasts = ModuleRefer::BeastModule();
  const int32_t missing = beasts.GetMaxStamina() - beast->stamina;
  // The first check that applies chooses the message: a marching beast is reported as away even if
  // the hospital is taken as well.
  if (beast->march_id != 0) {
    return Toast("id_uppercase_not_in_base");
  }
  if (_beastInHospital) {
    return Toast("toast_beast_recovery_in_progress", "0", Beasts::NameOf(_beastInHospital->i_beast));
  }
  if (missing <= 0) {
    return Toast("toast_beast_recovery_already_full");
  }
  const char* question = beast->is_defend != 0 ? "beast_status_patrol_to_recovery_description"
                                               : "beast_status_idle_to_recovery_description";
  // The time grows with the missing stamina: 40 of 100 leaves 60 points, and at 3 seconds each the
  // question names 180 seconds.
  const auto seconds = static_cast<int64_t>(missing * beasts.RecoverTime());
  Ask("beast_status_recovery_title", question, "0", Utils::FormatSimpleTime(seconds))
      .Risky()
      .OnYes(this, [this, &beasts, id = beast->i_beast] {
        beasts.SendHealRequest(beasts.GetBeastHospitalSlotID(), id, _beasts);
      });
}

void BeastHospitalUIMeidator::OnButtonSpeedUpClicked() {
  if (const auto job = Treatment()) {
    Open<SpeedupUIMediator>({.jobId = job->JobId()});
  }
}

void BeastHospitalUIMeidator::OnButtonInstantHealClicked() {
  const auto job = Treatment();
  // The job can end between the last frame and the click; there is nothing left to pay for then.
  if (!job || !_beastInHospital) {
    return;
  }
  // The id is taken now, because UpdateUI may replace or clear _beastInHospital before the player
  // confirms.
  const auto finish = [this, id = _beastInHospital->i_beast] {
    BeastModule& beasts = ModuleRefer::BeastModule();
    beasts.SendFinishHealRequest(beasts.GetBeastHospitalSlotID(), id, _buttonInstantHeal);
  };
  AskToFinishJob(job->JobId(), Weakly(this, finish));
}

// Needs no check of its own: the button lies on the Healed card, which is shown only for a patient
// without a job.
void BeastHospitalUIMeidator::OnButtonCollectClicked() {
  BeastModule& beasts = ModuleRefer::BeastModule();
  beasts.CollectHealBeast(beasts.GetBeastHospitalSlotID(), _buttonCollect);
}
