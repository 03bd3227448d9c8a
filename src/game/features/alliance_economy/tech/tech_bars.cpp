// Fills the bars, and puts a technology's benefit into words.
#include "game/features/alliance_economy/tech/tech_bars.h"

#include "data/config/alliance_research.h"
#include "data/db/alliance_economy.h"
#include "game/features/alliance_economy/economy_kit.h"
#include "game/features/economy/benefits/benefit_text.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/hud/jobs/job_trace_data.h"

std::string BenefitOfLevel(const AllianceResearchMainConfigCell* level) {
  // Both cases give an empty text, which callers may pass on as it is. The check for an empty list
  // is also what makes front() below valid.
  if (!level || level->Benefit.empty()) {
    return "";
  }
  // A level may carry several benefits, but only the first is put into words.
  const Benefit& first = level->Benefit.front();
  return BenefitExtension::GetBenefitDescription(first.benefit_id, first.benefit_value, true, true);
}

// Either half may be missing. An unknown group adds nothing, and a null level leaves the
// description alone, which is how a technology without a reached level is shown.
std::string DescribeTechnology(int32_t i_research_group, const AllianceResearchMainConfigCell* level) {
  const auto* group = ConfigRefer::AllianceResearchGroupConfig().Find(i_research_group);
  const std::string benefit = BenefitOfLevel(level);
  // The space belongs to the benefit, so a description without one doesn't end in a blank.
  return (group ? group->LocDesc() : "") + (benefit.empty() ? "" : " " + benefit);
}

REGISTER_PART(AllianceDonateBar);

void AllianceDonateBar::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row().Spacing(2);
  row.Bar(BIND(_progress1, "p_progress_bar_donate_fill_1"));
  row.Bar(BIND(_progress2, "p_progress_bar_donate_fill_2"));
  row.Bar(BIND(_progress3, "p_progress_bar_donate_fill_3"));
  row.Bar(BIND(_progress4, "p_progress_bar_donate_fill_4"));
  row.Bar(BIND(_progress5, "p_progress_bar_donate_fill_5"));
  row.Text(BIND(_donateValue, "p_progress_bar_donate_value")).Size(110, 0).Small().AlignRight();
}

// The order matters: OnFeed pairs the part at index i with the i-th donation threshold of the
// level.
std::array<engine::Slider*, 5> AllianceDonateBar::Parts() const {
  return {_progress1.Get(), _progress2.Get(), _progress3.Get(), _progress4.Get(), _progress5.Get()};
}

// Fills the parts from the left up to the donation. With thresholds of 100, 300 and 600 and a
// donation of 150, the first part is full, the second stands at (150 - 100) / (300 - 100) = 0.25,
// the third is empty, and the text reads "150/300".
void AllianceDonateBar::OnFeed(const AllianceDonateBarData& data) {
  const auto& levels = ConfigRefer::AllianceResearchMainConfig();
  const auto tech = DBRefer::AllianceTechDatabase().FindCell(ModuleRefer::PlayerModule().AllianceID(),
                                                             data.i_research_group);
  // Without a row nobody has donated yet, so the group's lowest level sets the thresholds and the
  // donation counts as 0.
  const auto* level =
      tech ? levels.Find(tech->i_research) : levels.GetMinimumLevelCell(data.i_research_group);
  const int64_t donation = tech ? tech->donation : 0;
  // A missing level is treated as endless. The loop relies on this: it asks level for its parts
  // only when isEndless is false.
  const bool isEndless = !level || level->IsUnlimit();
  const int64_t ends[] = {level ? level->Exp1 : 0, level ? level->Exp2 : 0, level ? level->Exp3 : 0,
                          level ? level->Exp4 : 0, level ? level->Exp5 : 0};

  // For a level with an end this is the text for a full bar. The loop replaces it at the first
  // part that isn't full, so it stays only if there is none.
  _donateValue->SetText(isEndless ? AmountFormat::Whole(donation) + "/∞" : Utils::I18N("id_full_donation"));
  int64_t start = 0;
  bool isPartial = false;  // the parts behind the one that is being filled are empty
  for (size_t i = 0; i < std::size(ends); ++i) {
    engine::Slider& part = *Parts()[i];
    SetVisible(part, isEndless || static_cast<int32_t>(i) < level->PartAmount());
    part.SetValue(isEndless || isPartial ? 0 : 1);
    if (!isEndless && !isPartial && donation < ends[i]) {
      // The parts before this one were full, so the donation is at least start and below ends[i].
      // That keeps the divisor above zero and the share under 1.
      part.SetValue(static_cast<float>(donation - start) / static_cast<float>(ends[i] - start));
      _donateValue->SetText(AmountFormat::Whole(donation) + "/" + AmountFormat::Whole(ends[i]));
      isPartial = true;
    }
    start = ends[i];
  }
}

REGISTER_PART(AllianceResearchingBar);

void AllianceResearchingBar::Describe(WindowDescription<Self>& part) {
  Pane column = part.Column().Spacing(2);
  column.Text(BIND(_researchingDesc, "p_text_researching")).Bold();
  column.Bar(BIND(_slider, "p_progress_bar_time")).Caption(BIND(_researchingTime, "p_value_researching"));
}

void AllianceResearchingBar::OnFeed(const AllianceResearchingBarData& data) {
  _job = ModuleRefer::AllianceJobModule().GetAllianceJob(data.i_job);
  const auto trace = AllianceTechTraceData::GetData(_job);
  // Without a trace there's no level to name, and the description is hidden even if the caller
  // asked for it.
  const auto* level = trace ? ConfigRefer::AllianceResearchMainConfig().Find(trace->i_research) : nullptr;
  SetVisible(_researchingDesc, data.showDesc && level);
  if (data.showDesc && level) {
    _researchingDesc->SetText(
        Format("Lv.{0} {1}", level->Level, DescribeTechnology(trace->i_research_group, level)));
  }
  // Called once by hand, or the bar would show old values until the first second has passed.
  Tick();
  Listen().EverySecond(&Self::Tick);
}

void AllianceResearchingBar::Tick() {
  // Without a job the bar and the time keep what they showed last, so hiding them is up to the
  // owner.
  if (_job) {
    _slider->SetValue(_job->PastPercent());
    _researchingTime->SetText(Utils::FormatSimpleTime(_job->LeftTime()));
  }
}
