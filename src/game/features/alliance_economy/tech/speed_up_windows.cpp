// AllianceTechSpeedupUIMediator: shortens the running research for the alliance's funds.
// AllianceTechClearCDUIMediator: ends the player's own wait between donations for diamonds.
#include "data/db/alliance_job.h"
#include "game/features/alliance_economy/economy_kit.h"
#include "game/features/alliance_economy/tech/alliance_tech_module.h"
#include "game/features/economy/resources/formula_helper.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/shop_links.h"
#include "net/requests/alliance_tech.h"

namespace {

/// The research that the alliance is at, or one made up for the sample.
int64_t SampleResearch() {
  // The id under which a made-up research is stored when the alliance has none running, so the
  // sample has a row to look up.
  constexpr int64_t MadeUpJob = 1;
  const auto alliance = ModuleRefer::PlayerModule().AllianceExt();
  // A running research is preferred, so the sample shows real times where there are some. Zero in
  // tech_job_id means that nothing is being researched.
  if (alliance && alliance->tech_job_id != 0) {
    return alliance->tech_job_id;
  }
  const int64_t now = ServerTime::Now();
  // The span is 9000 with 2000 of it gone, so the sample opens on a bar that is partly filled and
  // still has time left to shorten.
  const Json job = Json::Object({{"alliance_id", ModuleRefer::PlayerModule().AllianceID()},
                                 {"job_id", MadeUpJob},
                                 {"time_start", now - 2000},
                                 {"time_end", now + 7000}});
  DBRefer::AllianceJobDatabase().ReceiveData(Json::Array({job}),
                                             ServerTime::Instance().ServerTimestampInMilliseconds());
  return MadeUpJob;
}

}  // namespace

// The window looks its research up once by the given id and works on that copy. Time is the
// business of UpdateTimeSlider, the chosen number of units that of UpdateUI, and FollowLimit ties
// the two together when the limit moves. A speedup that went through leads to OnSpedUp, which
// fetches a new copy, because the old one doesn't learn of the shortened end.
class AllianceTechSpeedupUIMediator : public Window<ResearchToSpeedUp, MembersOnly> {
 public:
  using Self = AllianceTechSpeedupUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ResearchToSpeedUp& given) override;
  void SetupSlider();
  int64_t MostUnits() const;
  void FollowLimit();
  void UpdateTimeSlider();
  void UpdateUI();
  void Tick();
  void OnSpedUp();
  void OnUseClick();

  Ref<engine::Slider> _progressBar;
  Ref<engine::Text> _timeText;
  Ref<engine::Text> _credits;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Text> _speedupTimeText;
  Ref<engine::Button> _useButton;

  std::shared_ptr<IJob> _job;
  // Filled by SetupSlider together with the cost. MostUnits and UpdateUI count with both, so
  // neither may run before it.
  int32_t _speedupUnitTime = 0;  // seconds
  int32_t _speedupUnitCost = 0;
};

REGISTER_WINDOW(AllianceTechSpeedupUIMediator);

void AllianceTechSpeedupUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_speedup").Sample([] { return ResearchToSpeedUp{SampleResearch()}; });
  window.Bar(BIND(_progressBar, "p_progress_bar_time")).Caption(BIND(_timeText, "p_progress_bar_time_value"));
  window.Text(BIND(_speedupTimeText, "p_text_total_time")).Bold().Centered();
  window.Part(BIND(_slider, "p_slider_widget"));
  window.Text(BIND(_credits, "p_text_alliance_credits")).Centered();
  window.Foot().Button(BIND(_useButton, "p_btn_use"), "id_uppercase_use", &Self::OnUseClick);
}

void AllianceTechSpeedupUIMediator::OnOpen(const ResearchToSpeedUp& given) {
  _job = ModuleRefer::AllianceJobModule().GetAllianceJob(given.techJobId);
  // Leaving here also skips the listeners. Tick, FollowLimit and MostUnits use _job without asking
  // whether it's there, so they must not be registered without one.
  if (!_job) {
    BrimGUIUtils::ButtonEnable(*_useButton, false);
    return;
  }
  // The slider comes first: UpdateUI reads its count and the two unit fields that SetupSlider
  // fills.
  SetupSlider();
  UpdateTimeSlider();
  UpdateUI();
  Listen().EverySecond(&Self::Tick);
  Listen().On(_slider->valueChanged, &Self::UpdateUI);
  Listen().On(DBRefer::AllianceExtDatabase().OnBatchChanged, &Self::FollowLimit);
}

void AllianceTechSpeedupUIMediator::SetupSlider() {
  // The constant is in minutes while the job's times are compared in seconds, so 5 becomes 300.
  _speedupUnitTime = EconomyConstant(GameConfigNameConstant::ALLIANCE_RESEARCH_DURATION_SPEEDUP_TIME) * 60;
  _speedupUnitCost = EconomyConstant(GameConfigNameConstant::ALLIANCE_RESEARCH_DURATION_SPEEDUP_CREDIT_COST);
  // Must follow the two assignments above, since MostUnits divides by them and gives 0 as long as
  // either is 0.
  const int64_t units = MostUnits();
  _slider->SetupFor(Given().techJobId, units, 0, units);
}

/// As many as the research still takes and the alliance can pay.
int64_t AllianceTechSpeedupUIMediator::MostUnits() const {
  // Besides keeping zero out of the divisions, this catches a research with no time left: the
  // rounding below would turn 0 seconds into 1 unit.
  if (_speedupUnitTime <= 0 || _speedupUnitCost <= 0 || _job->LeftTime() <= 0) return 0;
  // The time is rounded up, so that the last unit may be used only in part. With units of 300
  // seconds, 601 seconds left give 600 / 300 + 1 = 3 units, and 600 seconds give 599 / 300 + 1 =
  // 2. The funds are rounded down: 2500 at 1000 a unit pay for 2. The smaller number wins.
  return std::min((_job->LeftTime() - 1) / _speedupUnitTime + 1, OwnFund() / _speedupUnitCost);
}

/// Members give to the funds, other officers spend them, and the research goes on. What the player has chosen
/// stays, as far as it's still possible.
void AllianceTechSpeedupUIMediator::FollowLimit() {
  // This runs every second, so the slider is set up again only when the limit differs from the one
  // it has. The texts are renewed either way, as the funds can change without moving the limit.
  if (MostUnits() != _slider->MaxCount()) {
    SetupSlider();
  }
  UpdateUI();
}

void AllianceTechSpeedupUIMediator::UpdateTimeSlider() {
  _progressBar->SetValue(_job->PastPercent());
  _timeText->SetText(Utils::FormatSimpleTime(_job->LeftTime()));
}

void AllianceTechSpeedupUIMediator::UpdateUI() {
  // Price and time both come from this one count: 3 units of 300 seconds at 1000 each show a price
  // of 3000 and 15 minutes. It's 64 bits wide, so the products are too.
  const int64_t units = _slider->CurCount();
  _credits->SetText(Utils::I18N("id_alliance_funds_num", "0", AmountFormat::Whole(units * _speedupUnitCost),
                                "1", AmountFormat::Whole(OwnFund())));
  _speedupTimeText->SetText(
      Utils::I18N("id_total_speedup_time_num", "0", Utils::FormatSimpleTime(units * _speedupUnitTime)));
  // The count is 0 when the player has chosen nothing, and also when the funds don't cover a
  // single unit.
  BrimGUIUtils::ButtonEnable(*_useButton, units > 0);
}

void AllianceTechSpeedupUIMediator::Tick() {
  // The row goes with the research, and the window's own copy keeps its last times.
  if (_job->IsFinished()) {
    CloseSelf();
    return;
  }
  UpdateTimeSlider();
  // The limit shrinks with time alone, without a change in the funds: it drops by one whenever
  // another whole unit no longer fits into the rest.
  FollowLimit();
}

// Runs after the request has succeeded. The window stays open for a further speedup as long as the
// research is still there and the funds cover at least one more unit.
void AllianceTechSpeedupUIMediator::OnSpedUp() {
  _job = ModuleRefer::AllianceJobModule().GetAllianceJob(Given().techJobId);
  if (!_job || OwnFund() < _speedupUnitCost) {
    CloseSelf();
    return;
  }
  // Set up without comparing limits, unlike in FollowLimit, because the job is a new one and its
  // time has jumped.
  SetupSlider();
  UpdateTimeSlider();
  UpdateUI();
}

// Only the number of units is handed over, not the job. Nothing on the window changes here; the
// new times appear once OnSpedUp has fetched them.
void AllianceTechSpeedupUIMediator::OnUseClick() {
  ModuleRefer::AllianceTechModule()
      .RequestAllianceTechSpeedup(_slider->CurCount(), _useButton)
      .Then(this, &Self::OnSpedUp);
}

// Keeps no time or price of its own. UpdateUI asks the module anew each second, shows what is left
// and closes the window when there is nothing to skip any more.
class AllianceTechClearCDUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceTechClearCDUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUI();
  void OnButtonClick();

  Ref<engine::Text> _CDValue;
  Ref<engine::Button> _button;
  Ref<PriceTag> _diamondValue;
};

REGISTER_WINDOW(AllianceTechClearCDUIMediator);

void AllianceTechClearCDUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_confirm").Sample([] {
    const int64_t end = ServerTime::Now() + 3000;
    // The window takes no parameter and reads the wait from the module, so the sample has to put
    // one there. The value is the moment at which the wait ends, not its length.
    ModuleRefer::AllianceTechModule().SetTechCd(AllianceTechCD{.cd = static_cast<int32_t>(end)});
    return NoParameter();
  });
  window.Paragraph("donate_cooldown_clear_wait_confirm").Name("p_text_discription").Centered();
  window.Card().Figure("id_cooldown", BIND(_CDValue, "p_text_remaining_time_value"), "sp_icon_time");
  window.Foot()
      .Button(BIND(_button, "p_btn"), "id_uppercase_skip_the_wait", &Self::OnButtonClick)
      .Price(BIND(_diamondValue, "p_value_diamond"));
}

void AllianceTechClearCDUIMediator::OnOpen() {
  Listen().EverySecond(&Self::UpdateUI);
  UpdateUI();
}

void AllianceTechClearCDUIMediator::UpdateUI() {
  const AllianceTechModule& module = ModuleRefer::AllianceTechModule();
  const int32_t left = module.LeftTime();
  // Closes the window when the wait runs out while it's open, and equally when it's opened without
  // a wait that needs clearing, since OnOpen calls this at once.
  if (left < 1 || !module.NeedClearCD()) {
    CloseSelf();
    return;
  }
  _CDValue->SetText(Utils::FormatSimpleTime(left));
  // The price is worked out from the remaining seconds on each update, so it follows the countdown
  // instead of staying at what it was on opening.
  _diamondValue->ShowDiamonds(
      FormulaHelper::Time2Diamond(static_cast<float>(left), TimeCategory::AllianceDonationClearCD));
}

void AllianceTechClearCDUIMediator::OnButtonClick() {
  // Without enough diamonds no request is sent; the player is taken to the shop instead, and this
  // branch leaves the window open.
  if (_diamondValue->IsLacking()) {
    Utils::OpenIAPDefaultShop();
  } else {
    // Closing hangs on the request's success, so after a failure the window is still there to try
    // again.
    ModuleRefer::AllianceTechModule().RequestAllianceTechClearCD(_button).Then(this, &Self::CloseSelf);
  }
}
